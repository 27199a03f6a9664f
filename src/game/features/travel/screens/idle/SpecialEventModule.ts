/*
 * Lists one option for each pet of the idle record and reports the chosen one. A click leads to
 * `pick`, which looks up the reward type, closes the panel and calls `endCallback`; sending the
 * request is left to whoever opened the panel.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { EventBtnGui, TravelSpecialEventViewUIGui } from '#src/gen/gui/Travel';
import type { AnimalInfo } from '#src/gen/messages';
import { TravelCfg } from '../../TravelCfg';
import { mtravelConst } from '../../TravelConst';
import { TravelLogic } from '../../TravelLogic';

type Data = OpenData<'SpecialEventModule'>;

const TEXT_HEIGHT = 245;
const OPTION_HEIGHT = 80;

/** A special item found on the road: the player picks the pet that deals with it. */
@fClass('SpecialEventModule')
export class SpecialEventModule extends CompPanelUIBase<TravelSpecialEventViewUIGui, Data> {
  override guiCls = TravelSpecialEventViewUIGui;
  override binderCls = SpecialEventBinder;
}

@fClass('SpecialEventBinder')
class SpecialEventBinder extends FViewBinder<SpecialEventModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_closeBtn);
  }

  override update({ data }: Data): void {
    const { m_bg, m_contentLabel, m_items } = this.guiComp;
    const object = TravelCfg.getAfkObjectCfg(data.itemId);
    const pets = TravelLogic.instance.hangUpInfo?.animalList ?? [];
    m_items.removeChildren(true);
    m_contentLabel.text = object?.Text ?? '';
    // Three pets give 245 + 80 * 3 = 485.
    m_bg.height = TEXT_HEIGHT + OPTION_HEIGHT * pets.length;
    // An item without a config row leaves an empty text and no options to click.
    if (!object) return;
    pets.forEach((pet, i) => {
      const option = m_items.addChild(EventBtnGui.createInstance());
      option.width = m_items.width;
      option.setXY(0, OPTION_HEIGHT * i);
      option.title = mstring.replaceString(object.Option, TravelCfg.getAfkPetCfg(pet.itemId)?.PetName ?? '');
      option.onClick(() => this.pick(object, pet));
    });
  }

  private pick({ RewardID1 }: Row<'afk_object'>, pet: AnimalInfo): void {
    // Each entry has the pet's id first and the reward type third. A pet that is not listed gets
    // `ITEM`.
    const rewardType = RewardID1.find(([petId]) => petId === pet.itemId)?.[2] ?? mtravelConst.HANGUP_REWARD_TYPE.ITEM;
    // Read before `hide`, so the call does not depend on what closing does to the module's data.
    const { endCallback } = this.moduleData;
    this.module.hide();
    endCallback?.(pet.uuid, rewardType);
  }
}

/*
 * Turns a tap on a chest into a request for its box. update allows the tap, open blocks further
 * ones while the chest animation plays, and claim allows them again and either sends the request
 * or hides the module. After sending, the module stays up until the UPDATE_TRAVEL_BOX event hides
 * it.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { openChest } from '#src/game/widgets/motion/openChest';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { TravelResultAniUIGui } from '#src/gen/gui/Travel';
import { TravelCfg } from '../../TravelCfg';
import { CHEST_SPINE, NO_NEXT_NODE } from '../../TravelConst';
import { mtravelEvent } from '../../TravelEvent';
import { TravelLogic } from '../../TravelLogic';
import { mtravelProto } from '../../TravelProto';

/** The chest at the end of a chapter; opening it claims the chapter's box. It goes when that is handed over. */
@fClass('TravelResultAniModule')
export class TravelResultAniModule extends CompPanelUIBase<TravelResultAniUIGui, OpenData<'TravelResultAniModule'>> {
  override guiCls = TravelResultAniUIGui;
  override binderCls = TravelResultAniBinder;
  override soundId = SoundId.PUB_SUCC;
  override isMoment = true;
}

@fClass('TravelResultAniBinder')
class TravelResultAniBinder extends FViewBinder<TravelResultAniModule> {
  /**
   * False from the tap until the animation calls back, so a second tap cannot start another
   * opening meanwhile.
   */
  private canOpen = false;

  override addEvents(): void {
    this.guiComp.m_chestArea.onClick(() => this.open());
    this.listen(TravelLogic.instance, mtravelEvent.TRAVEL_EVENT_ID.UPDATE_TRAVEL_BOX, () => this.module.hide());
  }

  override update(): void {
    this.canOpen = true;
    this.guiComp.m_ani.play();
    mspineUtil.setSpine(BundleName.Travel, CHEST_SPINE, this.guiComp.m_3dIcon, 'idle');
  }

  private open(): void {
    if (!this.canOpen) return;
    this.canOpen = false;
    AudioLogic.instance.playById(SoundId.OPEN_REWARD);
    openChest(this.module, this.guiComp.m_3dIcon, () => this.claim());
  }

  /** Only the box of a passed node can be claimed. Where that is refused, the next tap tries again. */
  private claim(): void {
    // The callback comes after the animation, when the module may already be hidden or gone; then
    // nothing is sent.
    if (!this.module?.isShow()) return;
    this.canOpen = true;
    const { travelId } = this.moduleData;
    const { traveId } = TravelLogic.instance.mazeData;
    // For a box at travelId 20, a traveId of 21 shows that the node is passed. On the last node
    // there is no later id to reach, so NO_NEXT_NODE admits the claim there.
    if (traveId > travelId || TravelCfg.getTravelCfg(traveId)?.NextTravelID === NO_NEXT_NODE)
      mtravelProto.getRewaveBox(travelId);
    else this.module.hide();
  }
}

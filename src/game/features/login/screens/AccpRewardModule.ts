/*
 * Lists the items from the box, with the box in a cell of its own, and leads on to
 * TravelMazeModule when the button is tapped. The renderer is set in addEvents, and update fills
 * the list by its count.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { AccpRewardUIGui } from '#src/gen/gui/AccompanyGift';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { LoginLogic } from '../LoginLogic';
import { fade, type OpeningRewards } from '../OpeningConst';

const { CHANGE_MODULE_TIME } = mcommonConst;

/** What was in the box; from here the story begins. */
@fClass('AccpRewardModule')
export class AccpRewardModule extends CompPanelUIBase<AccpRewardUIGui, OpeningRewards> {
  override guiCls = AccpRewardUIGui;
  override binderCls = AccpRewardBinder;
  override depLogic = LoginLogic;
}

@fClass('AccpRewardBinder')
class AccpRewardBinder extends FViewBinder<AccpRewardModule> {
  override addEvents(): void {
    const { m_list, m_getRewardBtn } = this.guiComp;
    const show = (cell: AccpRewardUIGui['m_rewardBoxItem'], itemId: number) =>
      mitemUtil.setItemNameInfo(cell, itemId, 1, 5, true, true);
    // Looks the id up when a cell is drawn, so the cells follow the data the module holds at that
    // moment.
    m_list.itemRenderer = (i, cell) => show(cell, this.moduleData.itemIds[i]!);
    m_getRewardBtn.onClick(() => this.goOn());
  }

  override update({ itemIds, accompanyBoxId }: OpeningRewards): void {
    mitemUtil.setItemNameInfo(this.guiComp.m_rewardBoxItem, accompanyBoxId, 1, 5, true, true);
    this.guiComp.m_list.numItems = itemIds.length;
  }

  private goOn(): void {
    const { m_changeModuleBg } = this.guiComp;
    // The question screen has stayed open underneath until now.
    mmodule.hideModule(ModuleName.AccompanyGiftModule);
    m_changeModuleBg.visible = true;
    fade(m_changeModuleBg, 0, 1, CHANGE_MODULE_TIME);
    const leave = () => mmodule.showGuiModule(ModuleName.TravelMazeModule, { isPrologue: true, isNewPlayer: true });
    // Twice the fade time: if that were 0.5 s, the cover would be opaque at 0.5 s and the maze
    // would open at 1 s.
    this.module.timer.scheduleOnce(this, leave, 2 * CHANGE_MODULE_TIME);
  }
}

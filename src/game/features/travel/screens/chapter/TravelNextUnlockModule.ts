/*
 * Announces the functions and chest that come with the chapter after a given travel node. The
 * binder's update finds that chapter through the node's NextTravelID and fills functions, which
 * feeds the list. The module's beforeShow reads the same array to decide whether to appear, so
 * update has to run before it. Hiding the panel turns guides on again.
 */
import { fClass, FViewBinder, mlang, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { GuideCfg } from '#src/game/features/guide/GuideCfg';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { TravelNextUnlockUIGui } from '#src/gen/gui/Travel';
import { TravelCfg } from '../../TravelCfg';
import { showRoadReward } from '../showRoadReward';

type Data = OpenData<'TravelNextUnlockModule'>;

/** What the next chapter opens, and what its chest holds. */
@fClass('TravelNextUnlockModule')
export class TravelNextUnlockModule extends CompPanelUIBase<TravelNextUnlockUIGui, Data> {
  override guiCls = TravelNextUnlockUIGui;
  override binderCls = TravelNextUnlockBinder;
  override defData: PanelOptions = { emptyClose: true };

  /** With nothing to announce it closes before it is seen. */
  protected override beforeShow(): void {
    // A binder that does not exist yet counts as having nothing to announce, because of the
    // optional chaining.
    if (this.binder?.functions.length) super.beforeShow();
    else this.hideImmediately();
  }
}

@fClass('TravelNextUnlockBinder')
class TravelNextUnlockBinder extends FViewBinder<TravelNextUnlockModule> {
  /**
   * Not private, as the module's beforeShow checks its length; the list's renderer indexes it too.
   */
  functions: readonly Row<'scene_function'>[] = [];

  override initViews(): void {
    const { m_unlockList } = this.guiComp;
    m_unlockList.itemRenderer = (i, row) => {
      const { FunctionIcon, FunctionName, UnlockType, UnlockProgress } = this.functions[i]!;
      const unlock = UnlockLogic.instance;
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, FunctionIcon, row.m_icon);
      row.m_title.text = FunctionName;
      // A level may have opened it before its chapter.
      row.m_desc.text = unlock.isUnlock(UnlockType, UnlockProgress)
        ? mlang.text('GUIDE').OPENED
        : unlock.getUnlockTipByUnlockType(UnlockType, UnlockProgress);
    };
    m_unlockList.setVirtual();
  }

  override update({ travelId }: Data): void {
    const { m_unlockList, m_mlist } = this.guiComp;
    const nodes = TravelCfg.getTravelCfg();
    // Goes from the node to its successor and takes that one's Section: if node 30 has
    // NextTravelID 31 and node 31 is in Section 4, the result is 4. A missing node or link falls
    // back to key 0.
    const section = nodes?.[nodes[travelId]?.NextTravelID ?? 0]?.Section;
    // Without a section the list is empty, which keeps the panel closed. The spread below copies
    // the array, so sorting does not reorder the one that GuideCfg returned.
    const functions = (section && GuideCfg.getFunctionCfgBySection()?.[section]) || [];
    // By nodes first, then by levels.
    this.functions = [...functions].sort((a, b) => b.UnlockType - a.UnlockType || a.UnlockProgress - b.UnlockProgress);
    m_unlockList.reset();
    m_unlockList.numItems = this.functions.length;
    m_mlist.reset();
    // The chest is that of the first node in the chapter with a RewardID above 0.
    if (section)
      showRoadReward(m_mlist, TravelCfg.getTravelCfgSections(section)?.find(node => node.RewardID > 0)?.RewardID);
  }

  /** Guides were held back since the chapter's box appeared. */
  override onHide(): void {
    GuideLogic.instance.updateIsHasGuide(true);
  }
}

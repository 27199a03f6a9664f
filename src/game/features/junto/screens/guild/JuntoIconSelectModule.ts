/*
 * Lists the guild badges, marks those still locked, and hands the id of a chosen one to the
 * callback that the opener passed in. It stores no choice itself. The renderer and the click
 * handler both look a badge up by its index in the same config array, so a tap concerns the badge
 * drawn in that cell.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { JuntoIconSelectUIGui } from '#src/gen/gui/Junto';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst } from '../../JuntoConst';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoUIUtil } from '../../JuntoUIUtil';
import { JuntoPanel } from '../juntoScreens';

const badges = () => JuntoCfg.getJuntoIconCfgArray() ?? [];
/**
 * The flag is false while cells are drawn and true at a tap, so that drawing a list with many
 * locked badges does not ask for a message for each.
 */
const isUnlocked = (badge: Row<'club_badge'>, toast: boolean): boolean =>
  UnlockLogic.instance.isUnlock(badge.TargetTypeID, badge.ProgressParam, undefined, toast);

/** Chooses a guild's badge. */
@fClass('JuntoIconSelectModule')
export class JuntoIconSelectModule extends JuntoPanel<JuntoIconSelectUIGui, OpenData<'JuntoIconSelectModule'>> {
  override guiCls = JuntoIconSelectUIGui;
  override binderCls = JuntoIconSelectBinder;
}

@fClass('JuntoIconSelectBinder')
class JuntoIconSelectBinder extends FViewBinder<JuntoIconSelectModule> {
  override initViews(): void {
    this.guiComp.m_listJunToIcon.itemRenderer = (i, cell) => {
      const badge = badges()[i]!;
      mjuntoUIUtil.setJuntoLogo(badge.Id, cell.m_loaderIcon);
      // One test drives both marks, so a grey icon and the lock go together.
      cell.m_loaderIcon.grayed = cell.m_groupLock.visible = !isUnlocked(badge, false);
      cell.m_lblUnlock.text = mstring.replaceString(this.mLang.CREATE.LEVEL_TIP, badge.ProgressParam);
    };
  }

  override addEvents(): void {
    this.guiComp.m_listJunToIcon.onClickItem(i => {
      const badge = badges()[i]!;
      // A locked badge ends here: the callback is not called and the view stays open for another
      // choice.
      if (!isUnlocked(badge, true)) return;
      this.moduleData.selCb(badge.Id);
      this.module.hide();
    });
  }

  override updateLang(): void {
    this.guiComp.m_lblTittle.text = this.mLang.CREATE.JUNTO_BADGE;
  }

  override beforeShow(): void {
    const level = JuntoLogic.instance.getBuildingLevel(mjuntoConst.BUILD_ID.JUYI);
    this.guiComp.m_lblJunToLevel.text = mstring.replaceString(this.mLang.CREATE.JUNTO_LEVEL, level);
    this.guiComp.m_listJunToIcon.numItems = badges().length;
  }
}

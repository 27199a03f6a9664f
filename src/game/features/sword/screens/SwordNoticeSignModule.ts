/*
 * Shows a notice with a countdown and a button that leads to the main screen. `showType` picks the
 * entry of `NOTICES`, which ties together the storage key, the two texts and the field of the
 * season info that holds the end time. Both modules share one binder, so they differ just in name
 * and in the data they are opened with.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { lastTimes } from '#src/game/player/lastTimes';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { SwordNoticeUIGui } from '#src/gen/gui/Sword';
import { mstorageKeyConst, mswordConst } from '../SwordConst';
import { SwordLogic } from '../SwordLogic';
import { mswordUtil } from '../SwordUtil';

/** By `showType`. */
const NOTICES = [
  { key: mstorageKeyConst.SwordSignNoticeTime, tip: 'SIGN_TIP', timer: 'SIGN_TIMER', end: 'scoreMatchOpenTime' },
  { key: mstorageKeyConst.SwordMatchNoticeTime, tip: 'MATCH_TIP', timer: 'MATCH_TIMER', end: 'scoreMatchEndTime' },
] as const;

/** The town's daily call to sign up, or to fight. */
@fClass('SwordNoticeSignModule')
export class SwordNoticeSignModule extends CompPanelUIBase<SwordNoticeUIGui, OpenData<'SwordNoticeSignModule'>> {
  override guiCls = SwordNoticeUIGui;
  override binderCls = SwordNoticeSignBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

/** The same panel under the name by which the call to fight is queued. */
@fClass('SwordNoticeMatchModule')
export class SwordNoticeMatchModule extends SwordNoticeSignModule {}

@fClass('SwordNoticeSignBinder')
class SwordNoticeSignBinder extends FViewBinder<SwordNoticeSignModule> {
  /**
   * `showType` must be 0 for signing up or 1 for the match, as the index is not checked.
   */
  private get notice() {
    return NOTICES[this.moduleData.showType]!;
  }

  override addEvents(): void {
    this.guiComp.m_btnGo.onClick(() => {
      this.module.hide();
      mmodule.showGuiModule(ModuleName.SwordMainModule);
    });
  }

  override beforeShow(): void {
    const { m_showType, m_richTipContent } = this.guiComp;
    // The controller's pages must stay in the order of `NOTICES`, since one index serves both.
    m_showType.selectedIndex = this.moduleData.showType;
    // Noted as soon as the notice is shown, so closing it without the button counts as well.
    lastTimes.note(this.notice.key);
    m_richTipContent.text = this.mLang.NOTICE[this.notice.tip];
    // Without season info the end time is 0.
    const end = SwordLogic.instance.getSwordScenceInfo()?.[this.notice.end] ?? 0;
    mswordUtil.countDown(this.guiComp.m_richTipTime, end, this.mLang.NOTICE[this.notice.timer]);
  }
}

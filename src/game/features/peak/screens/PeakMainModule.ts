/*
 * Runs the contest's main screen, from the request for its data to the buttons that lead on.
 * Showing the screen sends the request, and `PEAK_ENROLL` then brings the winners and the player's
 * rank to `draw`, which ends by drawing the phase. `drawPhase` picks buttons and texts from the
 * state in `PeakLogic` and sets a wait for the contest's end or a countdown to its start. When
 * either runs out, the screen may ask the server again, which closes the circle. Past podiums are
 * requested by a button and open their own screen when `PEAK_HISTORY` arrives.
 */
import {
  countDown,
  fClass,
  type FutureTime,
  FViewBinder,
  mmodule,
  mstring,
  mtime,
  mtrace,
  secondsUntil,
} from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { SpecificSetCfg } from '#src/game/features/profile/SpecificSetCfg';
import { askAt } from '#src/game/net/askAt';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mpersonalUtil } from '#src/game/widgets/heroes/PersonalUtil';
import { mroleQUtil } from '#src/game/widgets/heroes/RoleQUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { PeakMainUIGui, type PeakWinnerItemGui } from '#src/gen/gui/Peak';
import type { PeakEnrollSC, PeakHistoryRankSC, PeakPlayerInfo } from '#src/gen/messages';
import { PeakCfg } from '../PeakCfg';
import { mpeakConst } from '../PeakConst';
import { mpeakEvent } from '../PeakEvent';
import { PeakLogic } from '../PeakLogic';
import { mpeakProto } from '../PeakProto';
import { fillPodium, setMedal } from './podium';

const { PEAK_CONST, ROLE_SCALE } = mpeakConst;
const { UNBEGIN, READYING, OPENED, END } = mpeakConst.PEAK_OPEN_STATE;
const { ARENA_COMBAT } = mcommonConst.FORMATION_FID;

/** The last contest's winners, the player's group, and the way into tonight's. */
@fClass('PeakMainModule')
export class PeakMainModule extends CompPanelUIBase<PeakMainUIGui> {
  override guiCls = PeakMainUIGui;
  override binderCls = PeakMainBinder;
  override depLogic = PeakLogic;
  override langKey = mpeakConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };

  protected override beforeShow(): void {
    super.beforeShow();
    mpeakProto.getMainDataReq();
  }
}

@fClass('PeakMainBinder')
class PeakMainBinder extends FViewBinder<PeakMainModule> {
  /**
   * The wait for the contest's end, set only while the phase is OPENED. `drawPhase` stops the old
   * one before it sets another, so repeated draws don't pile up waits. The handle is kept after a
   * stop, so `stop` can be called on it more than once.
   */
  private ending: FutureTime | undefined;

  override initViews(): void {
    // An empty list hides all three places until the first `PEAK_ENROLL`, and the empty callback
    // is not called.
    fillPodium(this.guiComp, [], () => {});
  }

  override addEvents(): void {
    const view = this.guiComp;
    view.m_toGameBtn.onClick(() => mmodule.showGuiModule(ModuleName.PeakGroupModule, { isHistory: false }));
    view.m_historyBtn.onClick(() => this.openFinished());
    view.m_historyRankBtn.onClick(() => mpeakProto.getHistoryRankDataReq());
    view.m_comBatBtn.onClick(() => mmodule.showGuiModule(ModuleName.FormationFSRoleModule, { fid: ARENA_COMBAT }));
    view.m_lockBtn.onClick(() => mpopupUtil.toast(this.mLang.FORMATION_LOCK_TIP));
    view.m_helpBtn.onClick(() =>
      mmodule.showGuiModule(ModuleName.CommonHelperModule, { content: PeakCfg.text(PEAK_CONST.PEAK_DESC) }),
    );
    this.listen(PeakLogic.instance, mpeakEvent.PEAK_ENROLL, this.draw);
    this.listen(PeakLogic.instance, mpeakEvent.PEAK_HISTORY, this.openPodiums);
  }

  override beforeShow(): void {
    const { m_raceDecLab, m_raceTimeLab, m_rankPlate, m_rankLab, m_toGameBtn, m_historyBtn } = this.guiComp;
    // The label's text doubles as a flag: without a rank text the plate stays hidden, and `draw`
    // shows it once there is one.
    m_rankPlate.visible = !!m_rankLab.text;
    const startTime = PeakCfg.text(PEAK_CONST.START_TIME);
    m_raceDecLab.text = mstring.replaceString(PeakCfg.text(PEAK_CONST.ENTER_DESC), startTime);
    m_raceTimeLab.text = mstring.replaceString(this.mLang.START_TIME, startTime);
    // `drawPhase` takes everything but OPENED as a reason to show `m_historyBtn`, an undefined
    // state included. So both buttons are hidden here, and the phase waits for `draw`.
    if (PeakLogic.instance.getActivityState() === undefined) m_toGameBtn.visible = m_historyBtn.visible = false;
    else this.drawPhase();
  }

  override onHide(): void {
    this.ending?.stop();
  }

  private draw({ playerInfos, curRank }: PeakEnrollSC): void {
    const { m_rankPlate, m_rankLab, m_isBeSlelected } = this.guiComp;
    const logic = PeakLogic.instance;
    // Three cases follow. A selected player reads his group and rank, so a group must exist then.
    // A rank above 0 that was not selected is shown beside the number of seats. A rank of 0 means
    // that there is none to show, and gets the plain text.
    const isSelected = logic.isBeSlelected(curRank);
    fillPodium(this.guiComp, playerInfos, (place, player, i) => this.drawWinner(place, player, i));
    m_rankPlate.visible = true;
    m_isBeSlelected.selectedPage = yesNo(isSelected);
    m_rankLab.text = isSelected
      ? mstring.replaceString(this.mLang.GROUP_DEC_SELECTED, logic.getMyGruop()!.gruopName, curRank)
      : curRank > 0
        ? mstring.replaceString(this.mLang.GROUP_DEC_TOO_LOW, curRank, logic.seats)
        : this.mLang.GROUP_DEC_NO_SELECTED;
    this.drawPhase();
  }

  private drawWinner(place: PeakWinnerItemGui, player: PeakPlayerInfo, index: number): void {
    const { m_honoraryTitle, m_spineRole, m_playerName, m_iconRankIdx } = place;
    const { playerId, serverId, personal, name } = player;
    const image = personal[UserInfoConst.PersonalSetType.IMAGE];
    mpersonalUtil.setComHonoTitle(m_honoraryTitle, PeakCfg.numbers(PEAK_CONST.PEAK_SHOW_TITLE)[index]);
    // Without an image the figure, name and medal are hidden, and the rest is skipped after the
    // log. They are switched in both directions, because the same place is drawn again with each
    // `PEAK_ENROLL`.
    m_spineRole.visible = m_playerName.visible = m_iconRankIdx.visible = !!image;
    if (!image) return mtrace.error('personal IMAGE is undefind');
    // An image without a configured `SurfacePic` falls back to an empty list: `figure` is
    // undefined and no figure is set, but medal and name are still drawn. With only one entry,
    // `animation` becomes null.
    const [figure, animation = null] = SpecificSetCfg.getPersonalSurfaceById(image)?.SurfacePic ?? [];
    if (figure) mroleQUtil.setRoleQSpine(figure, m_spineRole.m_3dIcon, animation, true, null, ROLE_SCALE);
    setMedal(index, m_iconRankIdx);
    m_playerName.text = name;
    m_playerName.setClick(() => {
      if (!playerId || !serverId) return mtrace.error('not set playerId or not set serverId!!!!');
      mmodule.showGuiModule(ModuleName.UserInfoModule, { playerId, serverId, formationId: ARENA_COMBAT });
    });
  }

  /**
   * Can run any number of times, after a reply as well as after a timer. OPENED offers the way
   * into the contest. Other phases show the history button, grayed for UNBEGIN and READYING, where
   * `openFinished` answers a click with a toast. Outside OPENED the label counts down while
   * `secondsUntil(start)` is not 0; at 0 it reads ENDED for END and UNBEGAIN_RACE for the rest.
   */
  private drawPhase(): void {
    const { m_toGameBtn, m_historyBtn, m_isPeakIng, m_lockNode, m_disTimeLab } = this.guiComp;
    const { mLang } = this;
    const logic = PeakLogic.instance;
    const phase = logic.getActivityState();
    const start = logic.getActivityTime('start');
    mtrace.log('离开赛时间--->', secondsUntil(start));
    mtrace.log('activitySate--->', phase);
    m_toGameBtn.visible = m_lockNode.visible = phase === OPENED;
    m_historyBtn.visible = phase !== OPENED;
    m_historyBtn.grayed = phase === UNBEGIN || phase === READYING;
    m_historyBtn.title = phase === READYING ? mLang.HISORY_BTN_TITLE_1 : mLang.HISORY_BTN_TITLE_2;
    m_isPeakIng.selectedPage = yesNo(phase === OPENED);
    this.ending?.stop();
    // At the end a screen on top asks the server, and the resulting `PEAK_ENROLL` redraws it. A
    // covered one only redraws from the state already known.
    if (phase === OPENED) {
      // Who asks counts as having seen the podium.
      this.ending = askAt(this, logic.getActivityTime('end'), () =>
        this.isOnTop ? mpeakProto.getMainDataReq() : this.drawPhase(),
      );
      m_disTimeLab.text = mLang.PEAKING;
    } else if (!secondsUntil(start)) m_disTimeLab.text = phase === END ? mLang.ENDED : mLang.UNBEGAIN_RACE;
    else
      countDown(
        m_disTimeLab,
        start,
        seconds => mLang.PEAK_TIME + mtime.convertSec2HHMMSS(seconds),
        () => {
          this.drawPhase();
          // Only the server can say that the contest has begun.
          mpeakProto.getMainDataReq();
        },
      );
  }

  /**
   * An undefined phase does nothing, as no contest state is known yet.
   */
  private openFinished(): void {
    const phase = PeakLogic.instance.getActivityState();
    if (phase === UNBEGIN) mpopupUtil.toast(this.mLang.NO_HISTORY_TIP);
    else if (phase === READYING) mpopupUtil.toast(this.mLang.READYING);
    else if (phase !== undefined) mmodule.showGuiModule(ModuleName.PeakGroupModule, { isHistory: true });
  }

  private openPodiums(history: PeakHistoryRankSC): void {
    // The reply may come after another screen has opened on top, and is then dropped. Otherwise
    // the whole message becomes the data of the podium screen, which thus opens with at least one
    // contest.
    if (!this.isOnTop) return;
    if (history.historyRanks.length) mmodule.showGuiModule(ModuleName.PeakHistoryRankModule, history);
    else mpopupUtil.toast(this.mLang.NO_HISTORY_TIP);
  }
}

/*
 * Shows the matches of one stage under a countdown to its next turning point. start draws the
 * phase and asks for the matches; the reply comes back as an event to _onPeakDetail, which sorts
 * them, fills the list and sets an alarm for the next request. A countdown that runs out calls
 * start again, so one phase leads to the next while the panel stays open. beforeShow has to find
 * the schedule first, as the drawing depends on it.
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
  type OpenData,
  secondsUntil,
} from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { askAt } from '#src/game/net/askAt';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { PeakDetailUIGui } from '#src/gen/gui/Peak';
import type { PeakBattleInfo, PeakCheerSC, PeakCompetitionSC, PeakScheduleInfo } from '#src/gen/messages';
import { PeakCfg } from '../PeakCfg';
import { mpeakConst } from '../PeakConst';
import { mpeakEvent } from '../PeakEvent';
import { PeakLogic } from '../PeakLogic';
import { mpeakProto } from '../PeakProto';
import { isOf, mpeakUtils } from '../PeakUtils';
import type { CompPeakItemExt } from './CompPeakItemExt';

const { BETS_TYPE } = mpeakConst;
const { BEFORE, PROCESS, AFTER } = mpeakConst.MATCH_STATUS;

/** The matches of one stage. It asks again at the times the server names, when cheering closes and after the end. */
@fClass('PeakDetailModule')
export class PeakDetailModule extends CompPanelUIBase<PeakDetailUIGui, OpenData<'PeakDetailModule'>> {
  override guiCls = PeakDetailUIGui;
  override binderCls = PeakDetailBinder;
  override langKey = mpeakConst.LANG_KEY;
  override defData: PanelOptions = { showChatBtn: false, emptyClose: true };
}

@fClass('PeakDetailBinder')
class PeakDetailBinder extends FViewBinder<PeakDetailModule> {
  /**
   * Looked up anew in beforeShow; null means the stage is unknown, and the panel then hides
   * itself.
   */
  private schedule: PeakScheduleInfo | null = null;
  private matches: PeakBattleInfo[] = [];
  /**
   * At most one alarm is pending: a new request stops the old one, and so does a reply before it
   * sets the next.
   */
  private refresh: FutureTime | undefined;

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => this._onItemRender(i, row);
    m_list.setVirtual();
  }

  override addEvents(): void {
    this.listen(PeakLogic.instance, mpeakEvent.PEAK_DETAIL, this._onPeakDetail);
    this.listen(PeakLogic.instance, mpeakEvent.PEAK_BETS_SUCCESS, this.onCheered);
    this.listen(PeakLogic.instance, mpeakEvent.PEAK_DETAIL_REFRESH, this.sendDetailReq);
  }

  override beforeShow(): void {
    const { groupId, scheduleId } = this.moduleData;
    const { m_list, m_title, m_countdown } = this.guiComp;
    // Clears the rows of the stage looked at before, which would otherwise stand under the new
    // title until the reply arrives.
    m_list.numItems = 0;
    m_list.reset();
    this.schedule = PeakLogic.instance.getDetailInfo(groupId, scheduleId);
    if (!this.schedule) {
      mtrace.error(`没有找到这个赛程, groupId: ${groupId}, scheduleId: ${scheduleId}`);
      return this.module.hide();
    }
    m_title.text = PeakCfg.getRaceAdvanceCfgById(scheduleId)?.Name || 'NONE';
    m_countdown.text = '';
    this.start();
  }

  /**
   * Being hidden stopped the alarm, so the phase is drawn and the matches are asked for again on
   * return.
   */
  override onBeVisible(): void {
    if (this.schedule) this.start();
  }

  override onBeHide(): void {
    this.refresh?.stop();
  }
  override onHide(): void {
    this.refresh?.stop();
  }

  private start(): void {
    this.drawPhase();
    this.sendDetailReq();
  }

  private sendDetailReq(): void {
    const { groupId, scheduleId } = this.moduleData;
    this.refresh?.stop();
    mpeakProto.getStageReq({ groupId, scheduleId });
  }

  private _onPeakDetail({ battleInfos, refreshTime }: PeakCompetitionSC): void {
    if (!this.schedule) return mtrace.error("#PeakDetailBinder can't find #info");
    // The bracket below asks for matches too.
    if (battleInfos.some(one => !isOf(one, this.moduleData))) return;
    // Sorted as a copy, because the bracket listens to the same event and gets the same array.
    // Groups come first, then the index within a group.
    this.matches = [...battleInfos].sort((a, b) => a.groupId - b.groupId || a.index - b.index);
    this.guiComp.m_list.numItems = this.matches.length;
    this.refresh?.stop();
    // No new alarm is set without a time from the server, while the panel is out of sight, or once
    // the stage is over.
    if (!refreshTime || !this.module.visible || mpeakUtils.toMatchStatus(this.schedule) === AFTER) return;
    this.refresh = askAt(this, refreshTime, this.sendDetailReq);
  }

  /** Shows the cheer at once: the new list with its odds takes another moment. */
  private onCheered({ battleId, orientation, placeBet }: PeakCheerSC): void {
    // A match that is not in this list gives -1, which leaves side undefined, and the cheer is
    // passed over.
    const index = this.matches.findIndex(match => match.battleId === battleId);
    const side = this.matches[index]?.[orientation === BETS_TYPE.ATK ? 'attacking' : 'defending'];
    if (!side) return;
    // Written into the match object that the row reads again when it is refreshed.
    Object.assign(side, { placeStatus: 1, placeBet });
    this.guiComp.m_list.refresh(index);
  }

  private _onItemRender(index: number, row: CompPeakItemExt): void {
    row.updateUI(this.matches[index]!, this.schedule!);
  }

  private drawPhase(): void {
    const { m_countdown, m_isover } = this.guiComp;
    const { DETAIL_OVER, DETAIL_COUNTDOWN2, DETAIL_COUNTDOWN3 } = this.mLang;
    const { starTime, cheerTime, endTime } = this.schedule!;
    const status = mpeakUtils.toMatchStatus(this.schedule!);
    // Whichever countdown is set, its end leads back to start, which picks the next phase and asks
    // the server again.
    const count = (end: number, text: string) =>
      countDown(
        m_countdown,
        end,
        seconds => mstring.replaceString(text, mtime.convertSec2HHMMSS(seconds)),
        () => this.start(),
      );
    // Before the stage begins the countdown runs with an empty text: it is there to call start at
    // starTime, not to show a time.
    if (secondsUntil(starTime)) return count(starTime, '');
    // BEFORE is the phase counted down to cheerTime, so with a later status an open bet panel has
    // nothing more to offer.
    if (status !== BEFORE) mmodule.hideModule(ModuleName.PeakBetsModule);
    m_isover.selectedPage = yesNo(status === AFTER);
    if (status === AFTER) m_countdown.text = DETAIL_OVER;
    else if (status === PROCESS) count(endTime, DETAIL_COUNTDOWN3);
    else count(cheerTime, DETAIL_COUNTDOWN2);
  }
}

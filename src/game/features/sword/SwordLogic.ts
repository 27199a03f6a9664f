/*
 * Holds the client's picture of the tournament, filled from server messages, and reports changes
 * through events fired on itself. The season info feeds both the phase checks, which compare its
 * times with the clock, and the timers that announce the sign-up's start and end. For tasks, the
 * sorted lists carry the states, while the last message carries the attendance rewards already
 * taken. Until season info arrives, the phase checks are false and the setters of its counts do
 * nothing.
 */
import { fClass, fSingle, FSingleBase, FutureTimeManager, mtime } from '#src/framework';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { SoundId } from '#src/game/config/SoundConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { askAt } from '#src/game/net/askAt';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type * as msg from '#src/gen/messages';
import { SwordCfg } from './SwordCfg';
import { mswordConst } from './SwordConst';
import { mswordEvent } from './SwordEvent';
import { mswordProto } from './SwordProto';
import { mswordUtil } from './SwordUtil';

const { TASKS_TATE_1, TASKS_TATE_2, TASKS_TATE_3 } = mswordConst.TASK_STATE;
/**
 * The position in this list is the sort key: done but unclaimed tasks (2) come first, then those
 * in progress (1), then the claimed (3).
 */
const TASK_ORDER: readonly number[] = [TASKS_TATE_2, TASKS_TATE_1, TASKS_TATE_3];

/** The player's heroes at the tournament's level and power. */
interface HeroCopies {
  roleUIdMap: Record<string, LineupHero>;
  roleIdMap: Record<number, LineupHero>;
  roleList: LineupHero[];
}

/** The sword tournament: its season, and what the player does in it. */
@fSingle
@fClass('SwordLogic')
export class SwordLogic extends FSingleBase {
  private swordScenceInfo: msg.HuaShanSwordFightSceneInfoSC | null = null;
  private taskInfo: msg.HuaShanSwordFightTaskInfoSC | null = null;
  /** By task type, in the order in which they are shown. */
  private readonly taskLists = new Map<number, msg.HuaShanSwordFightTaskInfo[]>();
  /** By config id. */
  private readonly roleViews = new Map<number, msg.HuaShanSwordFightRoleInfo>();
  private copies: HeroCopies = { roleUIdMap: {}, roleIdMap: {}, roleList: [] };

  constructor() {
    super();
    // The season is only told anew when the main screen opens.
    this.listen(DayDataUpLogic.instance, mcommonEvent.DAY_DATA_REFRESH, () => this.setRevengeCount(0));
  }

  static override get instance(): SwordLogic {
    return this.single();
  }

  // ---- the season ----

  setSwordScenceInfo(info: msg.HuaShanSwordFightSceneInfoSC): void {
    // The windows of the tournament's leaderboard add up, so those of an earlier season would stay on it.
    if (this.swordScenceInfo && this.swordScenceInfo.scoreMatchEndTime !== info.scoreMatchEndTime)
      RankLogic.instance.clearRankIdList();
    this.swordScenceInfo = info;
    // Timers set for the previous info have to go first, or a second message would leave both sets
    // running and fire the events twice.
    FutureTimeManager.stopByTarget(this);
    // A start that has already passed gets no timer, so a later message does not announce it
    // again.
    if (!this.isOpen())
      FutureTimeManager.time(this, info.actOpenTime, () => this.dispatchEventWith(mswordEvent.SIGN_BEGUN));
    if (this.isSignTime())
      FutureTimeManager.time(this, info.scoreMatchOpenTime, () => this.dispatchEventWith(mswordEvent.SIGN_OVER));
    // At the season's end the info is asked for anew; an end time of 0 asks for nothing.
    if (info.scoreMatchEndTime) askAt(this, info.scoreMatchEndTime, () => mswordProto.toGetScenceInfoReq());
  }
  getSwordScenceInfo(): msg.HuaShanSwordFightSceneInfoSC | null {
    return this.swordScenceInfo;
  }

  isOpen(): boolean {
    return !!this.swordScenceInfo && mtime.getTime() >= this.swordScenceInfo.actOpenTime;
  }
  /** Players may still join a group. */
  isSignTime(): boolean {
    // Looks only at the start of the matches, so it is already true before `actOpenTime`; `isOpen`
    // tells whether that time has come.
    return !!this.swordScenceInfo && mtime.getTime() < this.swordScenceInfo.scoreMatchOpenTime;
  }
  isMatchIng(): boolean {
    return this.isBetween('scoreMatchOpenTime', 'scoreMatchCloseTime');
  }
  isMatchCloseNotEnd(): boolean {
    return this.isBetween('scoreMatchCloseTime', 'scoreMatchEndTime');
  }

  /**
   * The start belongs to the span and the end does not, so at exactly `scoreMatchCloseTime`
   * `isMatchIng` is false and `isMatchCloseNotEnd` true.
   */
  private isBetween(from: `scoreMatch${'Open' | 'Close'}Time`, to: `scoreMatch${'Close' | 'End'}Time`): boolean {
    const now = mtime.getTime();
    return !!this.swordScenceInfo && this.swordScenceInfo[from] <= now && now < this.swordScenceInfo[to];
  }

  onSignSucc(reply: msg.HuaShanSwordFightGroupApplySC): void {
    // Stored before the event is fired, so listeners that read the season info find the new group.
    if (this.swordScenceInfo) this.swordScenceInfo.groupId = reply.groupId;
    this.dispatchEventWith(mswordEvent.SWORD_SIGN_COMPLETE, reply);
    AudioLogic.instance.playById(SoundId.PUB_SUCC);
    mpopupUtil.toast(mswordUtil.lang.SIGN.SIGN_COMPLETE);
  }
  onSwordFightSucc(): void {
    // The count may be missing from the info, in which case the first fight makes it 1.
    if (this.swordScenceInfo) this.swordScenceInfo.battleCount = (this.swordScenceInfo.battleCount ?? 0) + 1;
  }
  setRevengeCount(count: number): void {
    if (this.swordScenceInfo) this.swordScenceInfo.revengeCount = count;
  }

  // ---- heroes ----

  setMaxLevelRoleListInfo({ roles }: msg.HuaShanSwordFightRoleViewSC): void {
    // This map is added to, so heroes of earlier replies stay in it, whereas the copies below are
    // replaced as a whole.
    for (const role of roles) this.roleViews.set(role.cfgId, role);
    // A role for which no hero can be made is dropped from the copies but keeps its entry in
    // `roleViews`.
    const roleList = roles.flatMap(role => mswordUtil.createERoleByInfo(role) ?? []);
    this.copies = {
      roleUIdMap: Object.fromEntries(roleList.map(copy => [copy.roleUId, copy])),
      roleIdMap: Object.fromEntries(roleList.map(copy => [copy.roleId, copy])),
      roleList,
    };
  }
  getRoleInfoByRoleId(cfgId: number): msg.HuaShanSwordFightRoleInfo | undefined {
    return this.roleViews.get(cfgId);
  }
  getRoleMap(): HeroCopies {
    return this.copies;
  }

  // ---- tasks ----

  /** The first message decides which tasks are listed; later ones only change them. */
  setSwordTaskInfo(info: msg.HuaShanSwordFightTaskInfoSC): void {
    this.taskInfo = info;
    const told = (id: number) => info.tasks.find(({ taskId }) => taskId === id);
    for (const type of SwordCfg.getTaskTypes()) {
      const rows = SwordCfg.getSwordFightTaskCfg(type) ?? [];
      // With tasks 1 and 2 listed, a message about 2 and 3 keeps 1, replaces 2 and ignores 3. A
      // list that began empty stays empty, since only a missing one is built from the table.
      const known = this.taskLists.get(type)?.map(task => told(task.taskId) ?? task);
      this.taskLists.set(type, known ?? rows.flatMap(({ TaskID }) => told(TaskID) ?? []));
    }
    this.sortSwordTask();
    this.dispatchEventWith(mswordEvent.SWORD_TASK_INFO);
  }
  updataSwordTaskInfo({ task: { taskId, state } }: msg.HuaShanSwordFightTaskRewardSC): void {
    // The entry is changed in place, so the lists need sorting again. An unknown id changes
    // nothing, yet the event is still fired.
    for (const task of [...this.taskLists.values()].flat()) if (task.taskId === taskId) task.state = state;
    this.sortSwordTask();
    this.dispatchEventWith(mswordEvent.SWORD_TASK_INFO);
  }
  setSwordTaskInfoData({ taskType }: msg.HuaShanSwordFightTaskAttendanceRewardSC): void {
    if (this.taskInfo) this.taskInfo.attendanceRewards = [...this.taskInfo.attendanceRewards, taskType];
    this.dispatchEventWith(mswordEvent.SWORD_TASK_INFO);
  }

  /**
   * The sort is stable, so tasks in the same state keep their order from before.
   */
  private sortSwordTask(): void {
    for (const list of this.taskLists.values())
      list.sort((a, b) => TASK_ORDER.indexOf(a.state) - TASK_ORDER.indexOf(b.state));
  }

  getSwordTaskInfo(): ReadonlyMap<number, readonly msg.HuaShanSwordFightTaskInfo[]> {
    return this.taskLists;
  }
  getSwordTaskInfoData(): msg.HuaShanSwordFightTaskInfoSC | null {
    return this.taskInfo;
  }

  /** Of the reward for claiming all tasks of a type: not yet earned, waiting, or taken. */
  getAttendanceState(taskType: number): 'no' | 'yes' | 'ywc' {
    // A type without a list gives 'no', but an empty list passes `every` and counts as fully
    // claimed.
    if (!this.taskLists.get(taskType)?.every(({ state }) => state === TASKS_TATE_3)) return 'no';
    return this.getSwordTaskInfoData()?.attendanceRewards.includes(taskType) ? 'ywc' : 'yes';
  }

  // ---- reports, which only their screen keeps ----

  setADRecord(reply: msg.HuaShanSwordFightRecordSC): void {
    this.dispatchEventWith(mswordEvent.SWORD_AD_RECORD, reply);
  }
  setADRecordData(reply: msg.HuaShanSwordFightStatisticsSC): void {
    this.dispatchEventWith(mswordEvent.SWORD_AD_REC_DATA, reply);
  }
  setADRecordFightData(reply: msg.HuaShanSwordFightBackSC): void {
    this.dispatchEventWith(mswordEvent.SWORD_AD_FIGHT_DATA, reply);
  }
  setADRecordRevengeData(reply: msg.HuaShanSwordFightRevengeSC): void {
    this.dispatchEventWith(mswordEvent.SWORD_AD_REVENGE_DATA, reply);
  }
  setADRevengetTargetData(reply: msg.HuaShanSwordFightRevengeTargetSC): void {
    this.dispatchEventWith(mswordEvent.SWORD_AD_REVENGE_TARGET, reply);
  }
}

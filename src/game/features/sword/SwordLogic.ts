import { fClass, fSingle, FSingleBase, mtime } from '#src/framework';
import type {
  HuaShanSwordFightRoleInfo,
  HuaShanSwordFightSceneInfoSC,
  HuaShanSwordFightTaskInfo,
  HuaShanSwordFightTaskInfoSC,
} from '#src/gen/messages';
import { SwordCfg } from './SwordCfg';
import { mswordEvent } from './SwordEvent';

/** The sword tournament: its season, and what the player does in it. */
@fSingle
@fClass('SwordLogic')
export class SwordLogic extends FSingleBase {
  /** None before the server has told it. */
  swordScenceInfo: HuaShanSwordFightSceneInfoSC | null = null;
  private taskInfo: HuaShanSwordFightTaskInfoSC = { tasks: [], attendanceRewards: [] };
  /** The copies of the player's heroes that fight in the tournament, by config id. */
  private readonly roleViews = new Map<number, HuaShanSwordFightRoleInfo>();

  static override get instance(): SwordLogic {
    return this.single();
  }

  setSwordScenceInfo(info: HuaShanSwordFightSceneInfoSC): void {
    this.swordScenceInfo = info;
    this.dispatchEventWith(mswordEvent.SWORD_SCENCE_INFO_UPDATE);
  }

  isOpen(): boolean {
    return !!this.swordScenceInfo && mtime.getTime() >= this.swordScenceInfo.actOpenTime;
  }
  /** Players may still join a group. */
  isSignTime(): boolean {
    return !!this.swordScenceInfo && mtime.getTime() < this.swordScenceInfo.scoreMatchOpenTime;
  }

  addRoleViews(roles: readonly HuaShanSwordFightRoleInfo[]): void {
    for (const role of roles) this.roleViews.set(role.cfgId, role);
  }
  getRoleInfoByRoleId(cfgId: number): HuaShanSwordFightRoleInfo | undefined {
    return this.roleViews.get(cfgId);
  }

  setSwordTaskInfo(info: HuaShanSwordFightTaskInfoSC): void {
    this.taskInfo = info;
  }
  updataSwordTaskInfo({ taskId, state }: HuaShanSwordFightTaskInfo): void {
    const task = this.taskInfo.tasks.find(one => one.taskId === taskId);
    if (task) task.state = state;
    this.dispatchEventWith(mswordEvent.SWORD_TASK_INFO);
  }
  setSwordTaskInfoData(taskType: number): void {
    this.taskInfo.attendanceRewards = [...this.taskInfo.attendanceRewards, taskType];
    this.dispatchEventWith(mswordEvent.SWORD_TASK_INFO);
  }

  getTasks(taskType: number): HuaShanSwordFightTaskInfo[] {
    const rows = SwordCfg.getSwordFightTaskCfg(taskType) ?? [];
    return rows.flatMap(({ TaskID }) => this.taskInfo.tasks.find(({ taskId }) => taskId === TaskID) ?? []);
  }
  hasAttendanceReward(taskType: number): boolean {
    return this.taskInfo.attendanceRewards.includes(taskType);
  }
}

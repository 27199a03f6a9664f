/*
 * Keeps the last full message about the bounty boards and patches it in place as tasks, levels and
 * lent heroes change. Every lookup starts from that one object, and until it arrives they give
 * null, false or 0. Tasks belong to one board each, while dispatched and lent heroes are lists
 * shared by both. Only a new full message and a level rise fire an event here; the other updates
 * change the data silently.
 */
import type {
  AssistOfferTaskSC,
  DrawOfferTaskSC,
  OfferTaskInfo,
  ReceiveOfferTaskSC,
  SendAssistRoleInfoSC,
  SendOfferTaskInfo,
  SendOfferTaskSC,
  SendUnAssistRoleSC,
  UpLvOfferTaskSC,
} from '#src/gen/messages';
import { JuntoCfg } from './JuntoCfg';
import { ASSIST, ASSIST_CHANGE, mjuntoConst } from './JuntoConst';
import { mjuntoEvent } from './JuntoEvent';
import type { JuntoLogic } from './JuntoLogic';

const { PERSONAL, GANG } = mjuntoConst.OFFER_REWARD_TYPE;
const { JUNTO_OFFER_EVET: OFFER } = mjuntoEvent;

/**
 * Returns a new array and leaves the old one alone, so callers must assign the result. Ids that
 * match no hero are ignored.
 */
const without = <Hero extends { roleUId: string }>(heroes: Hero[], ids: string[]): Hero[] =>
  heroes.filter(({ roleUId }) => !ids.includes(roleUId));

/** The bounty boards of `JuntoLogic`. A change that arrives before the boards is dropped. */
export class BountyStore {
  private _offerRewardInfo: SendOfferTaskSC | null = null;

  constructor(private readonly logic: JuntoLogic) {}

  updateOfferRewardInfo(message: SendOfferTaskSC): void {
    this._offerRewardInfo = message;
    this.logic.dispatchEventWith(OFFER.UPDATE_OFFER_REWARD, message);
  }
  getAllOfferRewardInfo(): SendOfferTaskSC | null {
    return this._offerRewardInfo;
  }
  /** The player's own board, or the guild's. */
  getOfferRewardInfo(type: number): SendOfferTaskInfo | null {
    return this._offerRewardInfo?.sendOfferTaskInfos.find(board => board.type === type) ?? null;
  }
  getOfferTaskInfo(type: number, taskUId: string): OfferTaskInfo | null {
    return this.getOfferRewardInfo(type)?.taskInfos.find(task => task.taskUId === taskUId) ?? null;
  }

  // ---- tasks ----

  receiveOfferTask({ taskInfo, roleUIds }: ReceiveOfferTaskSC): void {
    const { taskType, taskUId } = taskInfo;
    const task = this.getOfferTaskInfo(taskType, taskUId);
    if (!task) return;
    // Merges into the task object that the board already holds, so its place in the list is kept.
    Object.assign(task, taskInfo);
    // A task was found, so the boards are surely there. Each hero gets a record: heroes 'a' and
    // 'b' on task 't' add two entries with taskUId 't'.
    this._offerRewardInfo!.roleDispatchs.push(...roleUIds.map(roleUId => ({ roleUId, taskUId })));
  }

  overOfferTask({ taskType, taskUIds, roleUIds, qualityNum }: DrawOfferTaskSC): void {
    const [all, board] = [this._offerRewardInfo, this.getOfferRewardInfo(taskType)];
    if (!all || !board) return;
    board.qualityNum = qualityNum;
    board.taskInfos = board.taskInfos.filter(({ taskUId }) => !taskUIds.includes(taskUId));
    // The heroes are freed here too, since checks on their dispatch read this shared list and not
    // the board's tasks.
    all.roleDispatchs = without(all.roleDispatchs, roleUIds);
  }

  /** Only the player's own board rises this way. */
  updateAssistLvInfo({ level }: UpLvOfferTaskSC): void {
    const board = this.getOfferRewardInfo(PERSONAL);
    if (!board) return;
    // A rise starts the count of qualityNum again from 0, while the tasks on the board stay.
    Object.assign(board, { level, qualityNum: 0 });
    this.logic.dispatchEventWith(OFFER.UPDATE_OFFER_REWARD_LEVEL);
  }

  // ---- lent heroes ----

  updateMyAssistInfo({ type, myRoleInfos, unRoleUIds }: AssistOfferTaskSC): void {
    const all = this._offerRewardInfo;
    if (!all) return;
    if (type === ASSIST.LEND) all.myRoleInfos.push(...myRoleInfos);
    else all.myRoleInfos = without(all.myRoleInfos, unRoleUIds);
  }

  updateGangAssistInfo({ type, gangRoleInfos: told }: SendAssistRoleInfoSC): void {
    const all = this._offerRewardInfo;
    if (!all) return;
    // Added heroes are appended without a check for duplicates. Otherwise a hero is replaced where
    // roleUId matches, in the same position, and one that is not in the list yet is ignored.
    if (type === ASSIST_CHANGE.ADDED) all.gangRoleInfos.push(...told);
    else all.gangRoleInfos = all.gangRoleInfos.map(old => told.find(({ roleUId }) => roleUId === old.roleUId) ?? old);
  }

  offGangAssistInfo({ unRoleUIds }: SendUnAssistRoleSC): void {
    const all = this._offerRewardInfo;
    if (all) all.gangRoleInfos = without(all.gangRoleInfos, unRoleUIds);
  }

  checkRoleOnAssist(roleUId: string): boolean {
    return !!this._offerRewardInfo?.myRoleInfos.some(hero => hero.roleUId === roleUId);
  }

  /** How many heroes the player may lend. */
  getAssistLimit(): number {
    const board = this.getOfferRewardInfo(GANG);
    // Gives 0 without boards, without a guild board, or when its level has no row.
    return (board && JuntoCfg.getOfferRewardGuildByTaskId(board.level)?.AssistNum) ?? 0;
  }
}

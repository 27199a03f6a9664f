/*
 * Keeps the client's state of the cross-server stages: whether the entrance is open, which stage
 * is current, and the records and rankings received so far. Replies from the server are written in
 * through the update methods, and screens read through the getters. Only the entrance and the
 * rankings fire their event here; after the other updates the caller has to fire it.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import type { GiveItemSC, ServerGiveInfo, UnlockCrossGiveRankSC, UnlockCrossStageInfo } from '#src/gen/messages';
import { mcrossServerEvent } from './CrossServerEvent';

/**
 * A stage value that opens the entrance without naming a stage.
 */
const ALWAYS = -1;

export const isMyServer = ({ serverId }: ServerGiveInfo): boolean => serverId === LoginLogic.instance.selServer.id;

/** The stages of the cross-server unlock. */
@fSingle
@fClass('CrossServerLogic')
export class CrossServerLogic extends FSingleBase {
  private _isCrossOpen = false;
  private _nowStage = 0;
  /** By stage. The screens hold the same records, and see what is changed in them. */
  private readonly _crossInfoMap = new Map<number, UnlockCrossStageInfo>();
  private readonly _mRankInfo = new Map<number, UnlockCrossGiveRankSC['rankList']>();

  static override get instance(): CrossServerLogic {
    return this.single();
  }

  updateCrossOpen(stage: number): void {
    // Stage 2 opens the entrance and becomes the current stage. Both -1 and 0 leave the current
    // stage alone, but -1 opens the entrance and 0 closes it.
    this._isCrossOpen = stage > 0 || stage === ALWAYS;
    if (stage > 0) this._nowStage = stage;
    this.dispatchEventWith(mcrossServerEvent.CROSSSERVER_OPEN);
  }
  getCrossOpen(): boolean {
    return this._isCrossOpen;
  }

  updateNowStage(stage: number): void {
    this._nowStage = stage;
  }
  getNowStage(): number {
    return this._nowStage;
  }

  /** Stages that the list lacks keep their records. */
  updateCrossInfo(list: readonly UnlockCrossStageInfo[]): void {
    // A new record replaces the old object, so a screen that still holds the old one must fetch it
    // again.
    for (const info of list) this._crossInfoMap.set(info.stage, info);
  }
  getCrossInfoByStage(stage: number): UnlockCrossStageInfo | null {
    return this._crossInfoMap.get(stage) ?? null;
  }
  getNowCrossInfo(): UnlockCrossStageInfo | null {
    return this.getCrossInfoByStage(this._nowStage);
  }

  updateCrossUnlockRw(stage: number): void {
    const info = this.getCrossInfoByStage(stage);
    // Marks the record in place, so that holders of it see the change before the server sends the
    // list again.
    if (info) info.reward = 1;
  }

  updateCrossGiveItem({ stage, myScore, totalScore }: GiveItemSC): void {
    const info = this.getCrossInfoByStage(stage);
    if (!info) return;
    info.myScore = myScore;
    // If the player's server is not in the list, only the personal score is updated; no entry is
    // added for it.
    const own = info.serverGiveList.find(isMyServer);
    if (own) own.totalScore = totalScore;
  }

  setRankInfo(reply: UnlockCrossGiveRankSC): void {
    // Stored before the event fires, so a listener can already read it through `getRankInfo`.
    this._mRankInfo.set(reply.challengeId, reply.rankList);
    this.dispatchEventWith(mcrossServerEvent.RANK_INFO, reply);
  }
  getRankInfo(challengeId: number): UnlockCrossGiveRankSC['rankList'] | undefined {
    return this._mRankInfo.get(challengeId);
  }
}

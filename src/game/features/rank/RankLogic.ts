import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { ProgressInfo, RankProgressInfoSC, RankProgressRewardSC } from '#src/gen/messages';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { RankCfg } from './RankCfg';
import { mrankEvent } from './RankEvent';

const CLAIMABLE = 0;
const CLAIMED = 1;

/** The leaderboards, and the rewards for how far players have come on them. */
@fSingle
@fClass('RankLogic')
export class RankLogic extends FSingleBase {
  /** Boards with something to claim. */
  private readonly red = new Set<number>();
  private readonly progress = new Map<number, ProgressInfo[]>();

  static override get instance(): RankLogic {
    return this.single();
  }

  get hasRed(): boolean {
    return this.red.size > 0;
  }
  getRankHasRed(rankId: number): boolean {
    return this.red.has(rankId);
  }

  setRankRed(rankIds: readonly number[]): void {
    this.red.clear();
    for (const id of rankIds) this.mark(id, true);
    this.dispatchEventWith(mrankEvent.RANK_RED_UPDATE);
  }

  setRankProgress({ rankId, infos }: RankProgressInfoSC): void {
    this.progress.set(rankId, infos);
  }

  setRankProgressRew(message: RankProgressRewardSC): void {
    const infos = this.progress.get(message.rankId);
    if (!infos) return;
    for (const info of infos) if (message.progressIds.includes(info.progressId)) info.count = CLAIMED;
    this.mark(
      message.rankId,
      infos.some(({ count }) => count === CLAIMABLE),
    );
    this.dispatchEventWith(mrankEvent.RANK_RED_UPDATE);
    this.dispatchEventWith(mrankEvent.RANK_PROGRESS_REW_UPDATE, message);
  }

  /** A board that is not open yet has no dot. */
  private mark(rankId: number, flag: boolean): void {
    const row = flag && RankCfg.getRankListCfg(rankId);
    if (row && UnlockLogic.instance.isUnlockByCfg(row)) this.red.add(rankId);
    else this.red.delete(rankId);
  }
}

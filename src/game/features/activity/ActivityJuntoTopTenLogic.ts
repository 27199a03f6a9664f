/*
 * Stores the guild board as received and answers a like by raising the counters inside that same
 * object. Whoever holds the board from the getter therefore sees the new counts without fetching
 * it again.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { Gang10RankSC, GiveGangLikeSC } from '#src/gen/messages';
import { ActiviyEvent } from './ActiviyEvent';

/** The board of the ten best guilds. */
@fSingle
@fClass('ActivityJuntoTopTenLogic')
export class ActivityJuntoTopTenLogic extends FSingleBase {
  private _juntoTopTenInfo: Gang10RankSC | null = null;

  static override get instance(): ActivityJuntoTopTenLogic {
    return this.single();
  }

  setJuntoTopTenData(board: Gang10RankSC): void {
    this._juntoTopTenInfo = board;
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_JUNTO_TOP_TEN_UPDATE);
  }

  /** Until the next board comes, the likes are counted here. */
  setJuntoTopTenLikeData(reply: GiveGangLikeSC): void {
    const board = this._juntoTopTenInfo;
    if (!board) return;
    // Ranks start at 1, so rank 1 reads index 0. A rank beyond the list counts nothing, but the
    // event is still dispatched.
    const place = board.rankList[reply.rank - 1];
    if (place) {
      board.likesTimes++;
      place.gotLikes++;
    }
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_JUNTO_TOP_TEN_LIKE_UPDATE, reply);
  }

  getJuntoTopTenData(): Gang10RankSC | null {
    return this._juntoTopTenInfo;
  }
}

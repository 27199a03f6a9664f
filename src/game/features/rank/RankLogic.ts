/*
 * Keeps the client's copy of the leaderboards: ranked lists, first places by group, likes left,
 * progress rewards and red dots. Server replies enter through the setters, which decode packed
 * entries where there are some, store the result and then dispatch an event, so a listener that
 * reads back through the getters finds the new state. The getters hand out the stored objects
 * themselves, and later likes and claims change those in place. A red dot needs both the board's
 * id in `red` and an unlocked board.
 */
import { fClass, fSingle, FSingleBase, mtrace } from '#src/framework';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { PACKET_PACKAGE } from '#src/game/net/PacketID';
import type {
  RankGroupTypeListSC,
  RankInfoSC,
  RankLikeSC,
  RankPlayInfoSC,
  RankProgressInfoSC,
  RankProgressRewardSC,
} from '#src/gen/messages';
import { RankCfg } from './RankCfg';
import { entryMessageOf, extensionOf, mrankConst } from './RankConst';
import { mrankEvent } from './RankEvent';
import type { RankEntry, RankFirsts, RankIdList, RankProgressRecord } from './RankType';

const { CROSS_FLAG, PRO_REW_STATE, RANK_ID } = mrankConst;

type Packed = RankInfoSC['myRank'];

/** The registry logs what it cannot decode and hands the bytes back. */
function unpack<T>(name: string, packed: Packed): T | null {
  const message: unknown = ProtoManager.decodeBytes2MsgByPackage(PACKET_PACKAGE.LOGIN, name, packed.value);
  // Bytes that come back undecoded are a typed array, so the view check turns them into null. The
  // cast itself checks nothing at run time.
  return message && !ArrayBuffer.isView(message) ? (message as T) : null;
}

/** The leaderboards, and the rewards for how far players have come on them. */
@fSingle
@fClass('RankLogic')
export class RankLogic extends FSingleBase {
  /** By board, then by cross flag. */
  private readonly lists = new Map<number, Map<number, RankIdList>>();
  private readonly firsts = new Map<number, RankFirsts>();
  /**
   * By board. A progress reply replaces the record, while a claim changes the counts inside it.
   */
  private readonly progress = new Map<number, RankProgressRecord>();
  /** Boards with something to claim. */
  private readonly red = new Set<number>();
  private likeLeft?: RankPlayInfoSC;

  static override get instance(): RankLogic {
    return this.single();
  }

  // ---- lists ----

  /** The board decides the message, whatever type name the entry carries. */
  decodeInfoByRankId(rankId: number, packed: Packed): RankEntry | null {
    const entry = unpack<RankEntry>(entryMessageOf(rankId), packed);
    const extension = extensionOf(rankId);
    if (!entry || !extension) return entry;
    // The extension comes packed inside the entry and is overwritten by its decoded form, or by
    // null if that fails, so readers must allow for null.
    if (entry.extendData) entry.extendData = unpack(extension, entry.extendData as unknown as Packed);
    else mtrace.error('rank no extendData!!!!', rankId);
    return entry;
  }

  /** A reply replaces its list. Only the sword tournament's windows add up. */
  setRankIdListInfo(reply: RankInfoSC): void {
    const { rankId } = reply;
    const cross = reply.cross ?? CROSS_FLAG.THIS_SERVER;
    // The sword board goes on with its stored array: places 1 to 24 followed by 13 to 36 leave 1
    // to 36, the later reply winning where they overlap. Another board would keep just 13 to 36.
    const ranks = rankId === RANK_ID.SWORD ? this.getListByRankId(rankId, cross).ranks : [];
    for (const packed of reply.ranks) {
      const entry = this.decodeInfoByRankId(rankId, packed);
      // The rank sets the index, not the order of arrival: rank 13 goes to index 12. A rank below
      // 1 has no index and is dropped.
      if (entry && entry.rank >= 1) ranks[entry.rank - 1] = entry;
    }
    const lists = this.lists.get(rankId) ?? new Map<number, RankIdList>();
    lists.set(cross, { rankId, myRank: this.decodeInfoByRankId(rankId, reply.myRank), ranks });
    this.lists.set(rankId, lists);
    this.dispatchEventWith(mrankEvent.RANK_IDLIST_UPDATE, reply);
  }
  getListByRankId(rankId: number, cross: number): RankIdList {
    return this.lists.get(rankId)?.get(cross) ?? { rankId, myRank: null, ranks: [], empty: true };
  }
  clearRankIdList(): void {
    this.lists.clear();
  }

  setRankTypeList(reply: RankGroupTypeListSC): void {
    const firsts: RankFirsts = {};
    for (const { rankId, rank } of reply.infos)
      firsts[rankId] = { rankId, rank: this.decodeInfoByRankId(rankId, rank) };
    this.firsts.set(reply.groupType, firsts);
    this.dispatchEventWith(mrankEvent.RANK_TYPE_UPDATE, reply);
  }
  getRankTypeFirst(rankType: number): RankFirsts | undefined {
    return this.firsts.get(rankType);
  }

  // ---- likes ----

  /** The count is the true one also when the like has failed. */
  setRankLikeInfo(reply: RankLikeSC): void {
    // The player may stand in both the this-server and the all-server list, so each stored list of
    // the board is searched. `find` also visits gaps, hence the `?.`.
    for (const { ranks } of this.lists.get(reply.rankId)?.values() ?? []) {
      const liked = ranks.find(entry => entry?.info?.playerId === reply.targetId);
      if (liked) liked.like = reply.likeCount;
    }
    this.dispatchEventWith(mrankEvent.RANK_LIKE_UPDATE, reply);
  }
  setRankLikeLeft(reply: RankPlayInfoSC): void {
    this.likeLeft = reply;
    this.dispatchEventWith(mrankEvent.RANK_LIKELEFT_UPDATE);
  }
  getLikeLeft(): RankPlayInfoSC | undefined {
    return this.likeLeft;
  }

  // ---- progress rewards ----

  setRankProgress(reply: RankProgressInfoSC): void {
    const { rankId, infos: list } = reply;
    // `list` and `map` share the same info objects, so a claim marked through one is seen through
    // the other.
    this.progress.set(rankId, { rankId, list, map: Object.fromEntries(list.map(info => [info.progressId, info])) });
    this.dispatchEventWith(mrankEvent.RANK_PROGRESS_UPDATE, reply);
  }
  setRankProgressRew(reply: RankProgressRewardSC): void {
    const list = this.progress.get(reply.rankId)?.list;
    // Without a loaded record there is nothing to mark, and neither event is fired.
    if (!list) return;
    for (const info of list) if (reply.progressIds.includes(info.progressId)) info.count = PRO_REW_STATE.GETED;
    // Counts of 1 and 1 put the dot out; 1 and 0, or 1 and a missing count, keep it lit.
    if (list.every(({ count }) => count)) this.red.delete(reply.rankId);
    else this.red.add(reply.rankId);
    this.dispatchEventWith(mrankEvent.RANK_RED_UPDATE);
    this.dispatchEventWith(mrankEvent.RANK_PROGRESS_REW_UPDATE, reply);
  }
  getRankPro(rankId: number): RankProgressRecord | undefined {
    return this.progress.get(rankId);
  }
  getProRewState(rankId: number, progressId: number): number {
    return rewardState(this.progress.get(rankId), progressId);
  }
  clearRankPro(): void {
    this.progress.clear();
  }

  // ---- red dots ----

  setRankRed(rankIds: readonly number[]): void {
    // The reply is the whole set, so boards it leaves out lose their dot.
    this.red.clear();
    for (const id of rankIds) this.red.add(id);
    this.dispatchEventWith(mrankEvent.RANK_RED_UPDATE);
  }
  get hasRed(): boolean {
    return [...this.red].some(isOpen);
  }
  getRankHasRed(rankId: number): boolean {
    return this.red.has(rankId) && isOpen(rankId);
  }
  getRankTypeHasRed(rankType: number): boolean {
    return !!RankCfg.getRankCfgByType()?.[rankType]?.some(({ RankID }) => this.getRankHasRed(RankID));
  }
}

/** A board that is not open yet has no dot. */
function isOpen(rankId: number): boolean {
  const row = RankCfg.findRankCfg(rankId);
  return !!row && UnlockLogic.instance.isUnlockByCfg(row);
}

/**
 * A point without info gives -1, info without a count gives 0, and otherwise the count itself is
 * the state, 1 after a claim.
 */
export function rewardState(record: RankProgressRecord | undefined, progressId: number): number {
  const info = record?.map[progressId];
  return info ? (info.count ?? PRO_REW_STATE.CAN_GET) : PRO_REW_STATE.NOT_OVER;
}

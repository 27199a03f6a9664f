/*
 * Holds what the server tells about the battle pass tracks and derives from it the levels, button
 * states and reward sums that the screens show. The server's data comes in through
 * setBattlePassAll, insetGotList and unlockSenior, which announce changes with one shared event.
 * The score is not stored here: scoreOf counts an item in the bag, so every derived value is
 * worked out anew on each call. The level tables are read on first use and then kept. Their rows
 * must rise by score, because several methods treat the number of reached levels as a position.
 */
import { fClass, fSingle, FSingleBase, mtrace } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import type { WarOrderGotInfo, WarOrderInfo, WarOrderUnlockHighSC } from '#src/gen/messages';
import type { Index } from '#src/gen/tables';
import type { RewardPair } from './ActivityBattlePassConst';

const { DAILY, MAZE, ARENA, CLUB } = mactivityConst.WARORDER_TYPE;
const { GRAY, GET, CONTINUE, ALL, GOT } = mactivityConst.BTN_STATE;

export type PassLevel = Row<'battlepass_daily'>;
type Levels = Index<PassLevel> | null;

/** The battle pass: four tracks of levels, each level with a normal and a senior reward. */
@fSingle
@fClass('ActivityBattlePassLogic')
export class ActivityBattlePassLogic extends FSingleBase {
  /**
   * Keyed by track type. The entries are the server's own message objects, and unlockSenior
   * changes them in place.
   */
  private readonly _mapWarOrder = new Map<number, WarOrderInfo>();
  /** By track and level, the kinds that are claimed: 1 normal, 2 senior. */
  private _mapGotInfo = new Map<number, Map<number, number[]>>();
  /**
   * The four tables stay null until their getter is first called.
   */
  private _battlepassDailyConfig: Levels = null;
  private _battlepassMazeConfig: Levels = null;
  private _battlepassArenaConfig: Levels = null;
  private _battlepassClubConfig: Levels = null;
  private _mapBattlePassBase: ReadonlyMap<number, Row<'battle_pass'>> | null = null;

  static override get instance(): ActivityBattlePassLogic {
    return this.single();
  }

  // ---- what the server tells ----

  setBattlePassAll(list: readonly WarOrderInfo[]): void {
    this._mapGotInfo = new Map();
    for (const track of list) {
      track.unlockHighWarOrderTime ||= 0;
      this._mapWarOrder.set(track.type, track);
      // The empty map has to be in place before insetGotList runs, since that method looks it up
      // by type and drops the records if it finds none. Passing false holds back its event, so
      // listeners hear once, after the last track.
      this._mapGotInfo.set(track.type, new Map());
      this.insetGotList(track.type, track.gotList, false);
    }
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_BATTLE_PASS_UDATE);
  }

  /**
   * Merges claim records into what is known of a track. A record without a rewardId counts as
   * level 0, and records for an unknown track are ignored.
   */
  insetGotList(type: number, records: readonly WarOrderGotInfo[], notify: boolean): void {
    const claims = this._mapGotInfo.get(type);
    for (const { rewardId, gotList } of records) {
      const level = rewardId ?? 0;
      const known = claims?.get(level);
      // Each kind has a fixed slot, kind 1 at position 0 and kind 2 at position 1. So [1] merged
      // with [2] becomes [1, 2], and a repeated 1 does not lengthen the list, whose length
      // getCanGetCnt relies on.
      if (known) for (const kind of gotList) known[kind - 1] = kind;
      else claims?.set(level, gotList);
    }
    if (notify) this.dispatchEventWith(ActiviyEvent.ACTIVITY_BATTLE_PASS_UDATE);
  }

  unlockSenior({ type, unlockHighWarOrderTime }: WarOrderUnlockHighSC): void {
    const track = this._mapWarOrder.get(type);
    if (!track) return;
    track.unlockHighWarOrderTime = unlockHighWarOrderTime;
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_BATTLE_PASS_UDATE);
  }

  /** By track type. */
  getBattlePassAll(): ReadonlyMap<number, WarOrderInfo> {
    return this._mapWarOrder;
  }

  /**
   * The unlock time serves as the flag: 0 or an unknown track means the senior row is not bought.
   */
  hasUnlockSenior(type: number): boolean {
    return (this._mapWarOrder.get(type)?.unlockHighWarOrderTime ?? 0) > 0;
  }

  /**
   * Null means that nothing is recorded for the level, which getCanGetCnt reads as still to be
   * claimed.
   */
  getBattlePassGotInfo(type: number, level: number): readonly number[] | null {
    return this._mapGotInfo.get(type)?.get(level) ?? null;
  }

  /** Positions, so one less than the levels. */
  getNormalGotLevels(type: number): number[] {
    return [...(this._mapGotInfo.get(type)?.keys() ?? [])].map(level => level - 1);
  }

  /**
   * Needs both word from the server about the track and a met unlock condition from its table row.
   */
  bpIsUnlock(type: number): boolean {
    const row = this._mapWarOrder.has(type) && this.getBattlePassBase().get(type);
    return !!row && UnlockLogic.instance.isUnlock(row.UnlockCondition, row.UnlockParam);
  }

  // ---- the tables ----

  getBattlepassDailyCfg(): Levels {
    return (this._battlepassDailyConfig ??= ActivityCfg.getBattlepassDaily());
  }
  getBattlepassMazeCfg(): Levels {
    return (this._battlepassMazeConfig ??= ActivityCfg.getBattlepassMaze());
  }
  getBattlepassArenaCfg(): Levels {
    return (this._battlepassArenaConfig ??= ActivityCfg.getBattlepassArena());
  }
  getBattlepassClubCfg(): Levels {
    return (this._battlepassClubConfig ??= ActivityCfg.getBattlepassClub());
  }

  /** The levels of a track, the lowest first. */
  getCurrCfg(type: number): PassLevel[] {
    // Functions rather than values, so that asking for one track does not load the tables of the
    // other three.
    const read = {
      [DAILY]: () => this.getBattlepassDailyCfg(),
      [MAZE]: () => this.getBattlepassMazeCfg(),
      [ARENA]: () => this.getBattlepassArenaCfg(),
      [CLUB]: () => this.getBattlepassClubCfg(),
    }[type];
    if (!read) mtrace.log('错误的战令类型', type);
    // An unknown type gives an empty list, which the callers here handle without a special case.
    return Object.values(read?.() ?? {});
  }

  getBattlePassBase(): ReadonlyMap<number, Row<'battle_pass'>> {
    return this._mapBattlePassBase ?? this.setBattlePassBase();
  }

  private setBattlePassBase(): ReadonlyMap<number, Row<'battle_pass'>> {
    const rows = Object.values(ActivityCfg.getBattlepass() ?? {});
    return (this._mapBattlePassBase = new Map(rows.map(row => [row.BattlePassID, row])));
  }

  /** The item that is each track's score. */
  getBattlePassIdMap(): Map<number, number> {
    return new Map([...this.getBattlePassBase()].map(([type, row]) => [type, row.BattlePassScore]));
  }

  // ---- what follows from the score ----

  private reachedLevels(type: number): PassLevel[] {
    // The length of this list doubles as the position of the next level, which holds as long as
    // the rows rise by score.
    const score = this.scoreOf(type);
    return this.getCurrCfg(type).filter(({ BattlePassScore }) => BattlePassScore <= score);
  }

  private scoreOf(type: number): number {
    const itemId = this.getBattlePassIdMap().get(type);
    return itemId ? BagLogic.instance.getItemNumById(itemId) : 0;
  }

  /** The position of the highest level reached; 0 also while none is. */
  getBpLevel(type: number): number {
    // With thresholds 100, 200 and 300 and a score of 250, two levels are reached and the position
    // is 1.
    return Math.max(0, this.reachedLevels(type).length - 1);
  }

  getMaxBpScore(type: number): number {
    return this.getCurrCfg(type).at(-1)?.BattlePassScore ?? 0;
  }

  /** What is missing to the next level; -1 at the top. */
  getBuyScoreCost(type: number): number {
    // With thresholds 100, 200 and 300 and a score of 250, two are reached, so the row at position
    // 2 is next and 50 is missing.
    const next = this.getCurrCfg(type)[this.reachedLevels(type).length];
    return next ? next.BattlePassScore - this.scoreOf(type) : -1;
  }

  /** How many levels can be claimed, the button state of each, and the row to scroll to. */
  getCanGetCnt(type: number): [count: number, states: number[], scrollTo: number] {
    const score = this.scoreOf(type);
    const states = this.getCurrCfg(type).map(({ BattlePassLevel, BattlePassScore }): number => {
      if (BattlePassScore > score) return GRAY;
      const claimed = this.getBattlePassGotInfo(type, BattlePassLevel);
      // The number of claimed kinds picks the state: one gives CONTINUE, two give GOT. A level
      // with no record at all is GET.
      return claimed ? ([GRAY, CONTINUE, GOT][claimed.length] ?? GRAY) : GET;
    });
    // A level whose normal reward is taken has something left only for players who bought the
    // senior row.
    const isDue = (state: number) => state === GET || (state === CONTINUE && this.hasUnlockSenior(type));
    const count = states.filter(isDue).length;
    // The row after the last finished one, held within the list. Without a finished row it is 0,
    // and for an empty track it is -1.
    const scrollTo = Math.min(states.length - 1, states.lastIndexOf(GOT) + 1);
    // ALL replaces the state of due rows once there are two or more. CONTINUE, GET, GET, GRAY
    // without the senior row counts 2 and becomes CONTINUE, ALL, ALL, GRAY.
    return [count, states.map(state => (count > 1 && isDue(state) ? ALL : state)), scrollTo];
  }

  /** The senior rewards of the whole track, or else all that unlocking them lets the player claim at once. */
  getSeniorRewardList(type: number, all: boolean): RewardPair[] {
    const claimed = this.getNormalGotLevels(type);
    // getBpLevel gives 0 both for no level and for the first, so the two cases are told apart by
    // the length; otherwise a track at its start would promise its first row.
    const reached = this.reachedLevels(type).length ? this.getBpLevel(type) + 1 : 0;
    const sums = new Map<number, number>();
    for (const [position, { PayReward, NormalReward }] of this.getCurrCfg(type).entries()) {
      if (!all && position >= reached) break;
      // The normal reward joins the sum only where it is still unclaimed. Matching by position
      // relies on levels being numbered from 1 without gaps.
      const lists = all || claimed.includes(position) ? [PayReward] : [PayReward, NormalReward];
      // Equal items from different levels are added up, so each item appears once in the result.
      for (const { itemId, num } of lists.flatMap(toItemNums)) sums.set(itemId, (sums.get(itemId) ?? 0) + num);
    }
    return [...sums];
  }
}

/*
 * Keeps a record for each achievement and gift, and derives the red dots from their status. The
 * init methods build the records from the tables and the server's full lists; the update methods
 * then change those records in place and announce it on the event bus, which the init methods do
 * not. Updates that arrive before the init find no records and change nothing. Gifts on sale also
 * have a seen mark, kept in the player's storage, which silences their dot without touching their
 * status.
 */
import { fClass, fSingle, FSingleBase, mevent } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { keptJson } from '#src/game/player/keptJson';
import { muser } from '#src/game/player/UserData';
import type {
  AchieveGiftInfoSC,
  AchieveGiftUpdateSC,
  AchievesInfoSC,
  AchievesUpdateSC,
  PickAchieveGiftSC,
  PickAchieveSC,
} from '#src/gen/messages';
import { AchievementCfg } from './AchievementCfg';
import { machievementConst } from './AchievementConst';
import { machievementEvent } from './AchievementEvent';

const { ALREADY_GET, NOT_GET, WAIT_GET } = machievementConst.AHIEVEMENT_STATUS;
/**
 * The storage key for the ids of gifts already looked at, saved as a JSON list.
 */
const SEEN_KEY = 'ACHIEVE_GIFTS_SEEN';
const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;

/** `progress` is never above `totalProgress`. */
export interface Standing {
  progress: number;
  totalProgress: number;
  /**
   * One of the values of AHIEVEMENT_STATUS; only WAIT_GET causes a red dot.
   */
  status: number;
}
type AchievementRecord = Standing & { achId: number };
type AchievementGiftRecord = Standing & { giftId: number };
type ById<T> = Map<number, T>;

/** The player's achievement progress in each game system. */
@fSingle
@fClass('AchievementLogic')
export class AchievementLogic extends FSingleBase {
  /** By system, then by the counter that the server keeps, then by id. */
  private readonly achieveMapByAchieveType: ById<ById<ById<AchievementRecord>>> = new Map();
  /** The same records by system and id. */
  readonly achieveMap: ById<ById<AchievementRecord>> = new Map();
  /** By system and id. */
  readonly giftMap: ById<ById<AchievementGiftRecord>> = new Map();
  /** The gifts on sale that the player has looked at: they cost something, so they call him only once. */
  private readonly seenGifts = new Set((keptJson(SEEN_KEY) as number[] | null) ?? []);

  static override get instance(): AchievementLogic {
    return this.single();
  }

  // ---- achievements ----

  initAllRewardData(message: AchievesInfoSC): void {
    for (const [system, rows] of Object.entries(AchievementCfg.getAchieveCfgBySysType() ?? {}))
      this.achieveMapByAchieveType.set(Number(system), this.initRewardData(rows, message));
    // Must follow the loop, as it derives the map by id from what was just built.
    this.transformRewardMap();
  }

  /**
   * Groups one system's rows by counter, because a progress update names the counter and not the
   * single achievements. Several achievements can share a counter with different targets.
   */
  private initRewardData(rows: readonly Row<'achieve_main'>[], { achievesMap, canPickList }: AchievesInfoSC) {
    const byType: ById<ById<AchievementRecord>> = new Map();
    for (const { ID, AchieveSysType: type, ProgressParam } of rows) {
      // A counter that the server doesn't mention counts as 0.
      const standing = standingOf(achievesMap[type], ProgressParam, canPickList[type]?.canPickList.includes(ID));
      byType.set(type, (byType.get(type) ?? new Map()).set(ID, { achId: ID, ...standing }));
    }
    return byType;
  }

  /**
   * Only the maps are new, the records are shared: progress set through the counter shows up by
   * id, and a claim made by id shows up under the counter.
   */
  private transformRewardMap(): void {
    for (const [system, byType] of this.achieveMapByAchieveType)
      this.achieveMap.set(system, new Map([...byType.values()].flatMap(records => [...records])));
  }

  updateRewardData({ sysType, achieveType, progress, canPickList }: AchievesUpdateSC): void {
    // An unknown system or counter changes no record, but the event is still sent.
    for (const record of this.achieveMapByAchieveType.get(sysType)?.get(achieveType)?.values() ?? [])
      advance(record, progress, canPickList.includes(record.achId));
    mevent.dispatchFEventWith(UPDATE_CHIEVEN_DATA);
  }

  updateRewardDataGetStatus({ achieveId }: PickAchieveSC): void {
    // The message gives only the id, so the table has to tell the system. An id without a record
    // is ignored and sends no event.
    const record = this.achieveMap.get(AchievementCfg.getAchieveCfg(achieveId)?.SysType ?? 0)?.get(achieveId);
    if (!record) return;
    record.status = ALREADY_GET;
    mevent.dispatchFEventWith(UPDATE_CHIEVEN_DATA);
  }

  // ---- gifts ----

  initAllGiftData(message: AchieveGiftInfoSC): void {
    for (const [system, rows] of Object.entries(AchievementCfg.getAchieveGiftCfgBySysType() ?? {}))
      this.giftMap.set(Number(system), this.initGiftData(rows, message, Number(system)));
  }

  /**
   * Gifts have one count per system, where achievements have one per counter; all gifts of the
   * system are measured against it.
   */
  private initGiftData(rows: readonly Row<'achieve_gift'>[], message: AchieveGiftInfoSC, sysType: number) {
    const [count, onSale] = [message.giftMap[sysType], message.canPickList[sysType]?.canPickList];
    return new Map(
      rows.map(({ ID, ProgressParam }) => [
        ID,
        { giftId: ID, ...standingOf(count, ProgressParam, onSale?.includes(ID)) },
      ]),
    );
  }

  updateGiftData({ sysType, progress, canPickList }: AchieveGiftUpdateSC): void {
    // Each gift compares the same progress with its own target.
    for (const record of this.giftMap.get(sysType)?.values() ?? [])
      advance(record, progress, canPickList.includes(record.giftId));
    mevent.dispatchFEventWith(UPDATE_GIFT_DATA);
  }

  updateGiftDataGetStatus({ giftId }: PickAchieveGiftSC): void {
    const record = this.giftMap.get(AchievementCfg.getAchieveGiftCfg(giftId)?.SysType ?? 0)?.get(giftId);
    if (!record) return;
    record.status = ALREADY_GET;
    mevent.dispatchFEventWith(UPDATE_GIFT_DATA);
  }

  /**
   * Marks the waiting gifts of a system as seen. If there is nothing new it returns early, so that
   * neither the storage is written nor an event sent.
   */
  seeGifts(sysType: number): void {
    const unseen = this.unseenGifts(sysType);
    if (!unseen.length) return;
    for (const { giftId } of unseen) this.seenGifts.add(giftId);
    // The whole set is written, since it replaces the stored value and covers all systems. Without
    // storage the marks last only as long as this object.
    muser.myData.localStorage?.setItem(SEEN_KEY, JSON.stringify([...this.seenGifts]));
    mevent.dispatchFEventWith(UPDATE_GIFT_DATA);
  }

  private unseenGifts(sysType: number): AchievementGiftRecord[] {
    // Seen gifts keep the status WAIT_GET and can still be bought; they are only left out of the
    // dot.
    const waiting = waitingOf(this.giftMap.get(sysType));
    return waiting.filter(({ giftId }) => !this.seenGifts.has(giftId));
  }

  // ---- red dots ----

  isShowAchieventDot(sysType: number): boolean {
    // Achievements keep their dot until they are claimed, however often they are looked at.
    return waitingOf(this.achieveMap.get(sysType)).length > 0;
  }
  isShowAchieventGiftDot(sysType: number): boolean {
    return this.unseenGifts(sysType).length > 0;
  }
  achieventDot(sysType: number): boolean {
    return this.isShowAchieventDot(sysType) || this.isShowAchieventGiftDot(sysType);
  }
}

/**
 * A system without records gives an empty list, and so no dot.
 */
const waitingOf = <T extends Standing>(records?: ReadonlyMap<number, T>): T[] =>
  [...(records?.values() ?? [])].filter(({ status }) => status === WAIT_GET);

/** What is reached and not listed as claimable has been claimed. */
function standingOf(count = 0, totalProgress: number, isListed = false): Standing {
  // A count of 0 is never reached, even if the target is 0.
  if (!count || count < totalProgress) return { progress: count, totalProgress, status: NOT_GET };
  // With a count of 15 and a target of 10 the progress is 10 of 10, waiting if the server lists
  // the id and claimed if not.
  return { progress: totalProgress, totalProgress, status: isListed ? WAIT_GET : ALREADY_GET };
}

/**
 * Unlike standingOf, this never concludes that something was claimed: a record that is reached but
 * not listed keeps its status, and only the claim messages set ALREADY_GET.
 */
function advance(record: Standing, progress: number, isListed: boolean): void {
  record.progress = Math.min(progress, record.totalProgress);
  if (progress >= record.totalProgress && isListed) record.status = WAIT_GET;
}

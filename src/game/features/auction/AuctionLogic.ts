/*
 * Keeps the client's picture of both auction houses and tells the screens when it changes. A full
 * message replaces the houses it names and the records; later updates change single lots or add
 * deals. Each change is stored first and announced afterwards, so listeners can read the new state
 * at once. Timers announce the opening and closing hours, which no message needs to bring.
 */
import { fClass, fSingle, FSingleBase, FutureTimeManager, mtime } from '#src/framework';
import type {
  AuctionHouseInfo,
  AuctionLotInfo,
  DealRecordInfo,
  SendAuctionHouseSC,
  SendDealRecordUpdateSC,
} from '#src/gen/messages';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mauctionConst } from './AuctionConst';
import { AuctionEvent } from './AuctionEvent';

/**
 * An item without a config row counts as quality 0, so it sorts behind the others of equal price.
 */
const qualityOf = ({ itemId }: AuctionLotInfo): number => ItemCfg.getItemCfgById(itemId)?.ItemQuality ?? 0;

/**
 * Sorts a copy, since `sort` works in place and the input may be a message's own array.
 */
const newest = (records: readonly DealRecordInfo[]): DealRecordInfo[] =>
  [...records].sort((a, b) => b.time - a.time).slice(0, mauctionConst.MOST_RECORDS);

/** The two auction houses, their open lots, and the guild's deals. */
@fSingle
@fClass('AuctionLogic')
export class AuctionLogic extends FSingleBase {
  private readonly houses = new Map<number, AuctionHouseInfo>();
  /** By house type, then by lot id. */
  private readonly openLots = new Map<number, Map<number, AuctionLotInfo>>();
  private records: DealRecordInfo[] = [];

  static override get instance(): AuctionLogic {
    return this.single();
  }

  setAuctionData({ auctionHouseInfo, dealRecordInfos }: SendAuctionHouseSC): void {
    for (const house of auctionHouseInfo) {
      this.houses.set(house.type, house);
      // A new map drops lots left from an earlier message, and any lot with a status other than 0
      // stays out.
      this.openLots.set(house.type, new Map(house.lots.filter(lot => !lot.status).map(lot => [lot.lotId, lot])));
    }
    this.records = newest(dealRecordInfos);
    this.watchHours();
  }

  private watchHours(): void {
    const tell = () => this.dispatchEventWith(AuctionEvent.AUCTION_HOURS);
    // The old timers go first; otherwise every full message would add another set, and the hours
    // would be announced several times.
    FutureTimeManager.stopByTarget(this);
    // Hours already past get no timer. With a house from 100 to 200 and the time at 150, only 200
    // is watched.
    for (const time of [...this.houses.values()].flatMap(house => [house.startTime, house.endTime]))
      if (time > mtime.getTime()) FutureTimeManager.time(this, time, tell);
    // Announced at once as well, because the new data may itself have opened or closed a house.
    tell();
  }

  getAuctionDataByType(type: number): AuctionHouseInfo | undefined {
    return this.houses.get(type);
  }

  /** The open lots: those that the player leads first, then the dearest. */
  getAuctionLotDataByType(type: number): AuctionLotInfo[] {
    // The spread makes a fresh array, so callers may filter or reorder it without touching the
    // map. The lower item id decides last.
    return [...(this.openLots.get(type)?.values() ?? [])].sort(
      (a, b) => b.mine - a.mine || b.baseBid - a.baseBid || qualityOf(b) - qualityOf(a) || a.itemId - b.itemId,
    );
  }

  filterAuctionLotDataByBagType(lots: readonly AuctionLotInfo[], bagType: number): AuctionLotInfo[] {
    return lots.filter(({ itemId }) => ItemCfg.getItemCfgById(itemId)?.BagType === bagType);
  }

  updateAuctionLotInfoByType(type: number, changed: readonly AuctionLotInfo[]): void {
    const lots = this.openLots.get(type) ?? new Map<number, AuctionLotInfo>();
    this.openLots.set(type, lots);
    for (const lot of changed) {
      if (!lot.status) lots.set(lot.lotId, lot);
      else {
        // A list that still shows it tells how it ended.
        Object.assign(lots.get(lot.lotId) ?? {}, lot);
        // The shared object is changed before its entry goes, because the map is the only way to
        // find it here.
        lots.delete(lot.lotId);
      }
    }
    this.dispatchEventWith(AuctionEvent.AUCTION_LOT_INFO);
  }

  deleteAuctionLotInfo(type: number, lotId: number): void {
    // Silent when the lot is already gone, so a repeated call causes no further redraw.
    if (this.openLots.get(type)?.delete(lotId)) this.dispatchEventWith(AuctionEvent.AUCTION_LOT_INFO);
  }

  /** Newest first. */
  getAuctionRecord(): readonly DealRecordInfo[] {
    return this.records;
  }

  updateAuctionRecord({ dealRecordInfos }: SendDealRecordUpdateSC): void {
    this.records = newest([...this.records, ...dealRecordInfos]);
    this.dispatchEventWith(AuctionEvent.AUCTION_RECORD);
  }

  /** The house is open. */
  showRed(type: number): boolean {
    const house = this.getAuctionDataByType(type);
    const now = mtime.getTime();
    // The start belongs to the opening hours and the end does not: from 100 to 200 it is open at
    // 100 and closed at 200.
    return !!house && house.startTime <= now && now < house.endTime;
  }
}

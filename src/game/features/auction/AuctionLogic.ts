import { fClass, fSingle, FSingleBase, mtime } from '#src/framework';
import type { AuctionHouseInfo, SendAuctionHouseSC } from '#src/gen/messages';

@fSingle
@fClass('AuctionLogic')
export class AuctionLogic extends FSingleBase {
  private readonly houses = new Map<number, AuctionHouseInfo>();

  static override get instance(): AuctionLogic {
    return this.single();
  }

  setAuctionData({ auctionHouseInfo }: SendAuctionHouseSC): void {
    for (const house of auctionHouseInfo) this.houses.set(house.type, house);
  }

  /** The house is open. */
  showRed(type: number): boolean {
    const house = this.houses.get(type);
    const now = mtime.getTime();
    return !!house && house.startTime <= now && now < house.endTime;
  }
}

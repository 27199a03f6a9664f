import type { Point } from '../../engine';
import { fClass, fSingle, FSingleBase } from '../../framework';

/** What is said in the game, by channel. */
@fSingle
@fClass('ChatLogic')
export class ChatLogic extends FSingleBase {
  private unread = new Map<number, object[]>();
  private lastBtnPos: Point | null = null;

  static override get instance(): ChatLogic {
    return this.single();
  }

  /** Of one channel, or of all. */
  getTotalUnReadMsg(channel?: number): object[] {
    return channel === undefined ? [...this.unread.values()].flat() : (this.unread.get(channel) ?? []);
  }

  /** Where the player last dragged the chat button; every screen shows it there. */
  get chatBtnPos(): Point | null {
    return this.lastBtnPos;
  }
  setChatBtnLasPos(point: Point): void {
    this.lastBtnPos = point;
  }
}

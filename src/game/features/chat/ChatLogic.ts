import type { Point } from '#src/engine';
import { type EventWith, fClass, fSingle, FSingleBase } from '#src/framework';
import type { BaseChatInfo } from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { openShareLink } from '#src/game/features/reward/shareLinks';
import { ChatChannel } from './ChatConst';
import { mchatEvent } from './ChatEvent';

const { MESSAGE_ADD_SYSTEM, MESSAGE_ADD_WORLD, MESSAGE_ADD_GANG, MESSAGE_ADD_LOCAL, MESSAGE_UPDATE_UNREADED } =
  mchatEvent.CHAT_MESSAGE;

const ADDED: Readonly<Record<number, EventWith<BaseChatInfo>>> = {
  [ChatChannel.System]: MESSAGE_ADD_SYSTEM,
  [ChatChannel.World]: MESSAGE_ADD_WORLD,
  [ChatChannel.Gang]: MESSAGE_ADD_GANG,
  [ChatChannel.Local]: MESSAGE_ADD_LOCAL,
};

const CHANNELS = Object.keys(ADDED).length;

/** Lines by channel. */
type Lines = Map<number, BaseChatInfo[]>;

/** What is said in the game. A line is unread until it has been drawn. */
@fSingle
@fClass('ChatLogic')
export class ChatLogic extends FSingleBase {
  private _unreadMessages: Lines = new Map();
  private _readedMessages: Lines = new Map();
  /** Of all channels together, for the strip over full screens. */
  private _windowUnreadTotalMessages: BaseChatInfo[] = [];
  private _windowReadedTotalMessages: BaseChatInfo[] = [];
  private _lastBtnPos: Point | null = null;

  static override get instance(): ChatLogic {
    return this.single();
  }

  /** One line is news; several are what was said before the player came. */
  onReceiveMessage(lines: readonly BaseChatInfo[]): void {
    const isHistory = lines.length > 1;
    for (const line of lines) {
      const event = ADDED[line.channelId];
      if (!event) continue;
      linesOf(this._unreadMessages, line.channelId).push(line);
      this._windowUnreadTotalMessages.push(line);
      if (isHistory) this.setMessageReaded(line);
      else this.dispatchEventWith(event, line);
    }
    if (isHistory) this.dispatchEventWith(MESSAGE_ADD_SYSTEM, lines.at(-1)!);
  }

  /** False where it was read before. */
  setMessageReaded(line: BaseChatInfo, channel?: number): boolean {
    const channelId = channel || line.channelId;
    const unread = this._unreadMessages.get(channelId) ?? [];
    const at = unread.indexOf(line);
    if (at < 0) return false;
    unread.splice(at, 1);
    linesOf(this._readedMessages, channelId).push(line);
    const inWindow = this._windowUnreadTotalMessages.indexOf(line);
    if (inWindow >= 0) this._windowReadedTotalMessages.push(...this._windowUnreadTotalMessages.splice(inWindow, 1));
    this.dispatchEventWith(MESSAGE_UPDATE_UNREADED);
    return true;
  }

  /** Of one channel, or of all. */
  getTotalUnReadMsg(channel?: number): BaseChatInfo[] {
    return channel === undefined
      ? [...this._unreadMessages.values()].flat()
      : [...(this._unreadMessages.get(channel) ?? [])];
  }

  /** Nobody waits for an answer to what the game says. */
  get unreadTalk(): number {
    return this.getTotalUnReadMsg().length - this.getTotalUnReadMsg(ChatChannel.System).length;
  }

  /** The latest of all that was read; the rest is forgotten. */
  refreshReadedMsgQueue(): void {
    const most = CHANNELS * Number(CommonCfg.getGlobalId(GLOBAL_ID.CHAT_MAX_NUM)?.Value[0]);
    this._windowReadedTotalMessages = this._windowReadedTotalMessages.slice(-most);
  }
  /** Read lines, then those that nobody has seen. */
  getWindowsTotalMsg(): BaseChatInfo[] {
    return [...this._windowReadedTotalMessages, ...this._windowUnreadTotalMessages];
  }

  /** A share link was tapped; `data` is its decoded payload. */
  showDetail(data: unknown, shareType: number): void {
    openShareLink(data, shareType);
  }

  /** Where the player last dragged the chat button; every screen shows it there. */
  get chatBtnPos(): Point | null {
    return this._lastBtnPos;
  }
  setChatBtnLasPos(point: Point): void {
    this._lastBtnPos = point;
  }
}

function linesOf(all: Lines, channel: number): BaseChatInfo[] {
  const lines = all.get(channel) ?? [];
  all.set(channel, lines);
  return lines;
}

import type { Point } from '#src/engine';
import { type EventWith, fClass, fSingle, FSingleBase, mmodule } from '#src/framework';
import type { BaseChatInfo, MarqueeSC } from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitCfg } from '#src/game/features/activity/ActivityLimitCfg';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import { openShareLink } from '#src/game/features/reward/shareLinks';
import { muser } from '#src/game/player/UserData';
import { MarqueeLogic } from '#src/game/shell/toasts/MarqueeLogic';
import { ChatChannel, ShareMsgType } from './ChatConst';
import { mchatEvent } from './ChatEvent';
import { ChatUtils } from './ChatUtils';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { ChatDrafts } from './ChatDrafts';

const { MESSAGE_ADD_SYSTEM, MESSAGE_ADD_WORLD, MESSAGE_ADD_GANG, MESSAGE_ADD_LOCAL, MESSAGE_UPDATE_UNREADED } =
  mchatEvent.CHAT_MESSAGE;

const { FUNC_ID } = mfunctionUnlockConst;
const BANQUET_ID = mactivityConst.ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_201;
/** The strip keeps this many times the lines of one channel. */
const WINDOW_FACTOR = 4;

/** Lines by channel. */
type Lines = Map<number, BaseChatInfo[]>;

/** The chat history. A line is unread until it has been drawn. */
@fSingle
@fClass('ChatLogic')
export class ChatLogic extends FSingleBase {
  private _unreadMessages: Lines = new Map();
  private _readedMessages: Lines = new Map();
  /** Of all channels together, for the strip over full screens. */
  private _windowUnreadTotalMessages: BaseChatInfo[] = [];
  private _windowReadedTotalMessages: BaseChatInfo[] = [];
  private _lastBtnPos: Point | null = null;
  readonly drafts = new ChatDrafts();
  private readonly arrivals = new WeakMap<BaseChatInfo, number>();
  private received = 0;

  private readonly _receiveMsgFuncs: Readonly<Record<number, (line: BaseChatInfo, isHistory: boolean) => void>> = {
    [ChatChannel.System]: this.onSystemMessagePush.bind(this),
    [ChatChannel.World]: this.onWorldMessagePush.bind(this),
    [ChatChannel.Gang]: this.onGangMessagePush.bind(this),
    [ChatChannel.Local]: this.onLocalMessagePush.bind(this),
  };

  private readonly _oShowFunc: Readonly<Record<number, (params: readonly string[]) => void>> = {
    [FUNC_ID.CHAT_FULL_UI]: type => munlockUIUtil.showGuiModuleByFunctionId(FUNC_ID.CHAT_FULL_UI, { type }),
    [FUNC_ID.JUNTO]: ([gid]) => this.showDetail({ gid }, ShareMsgType.JoinJunto),
    [FUNC_ID.AUCTION_JUNTO]: ([lotId]) => showHouse(0, lotId),
    [FUNC_ID.AUCTION_WORLD]: ([lotId]) => showHouse(1, lotId),
    [FUNC_ID.PEAK_MAIN]: () => mmodule.showGuiModule(ModuleName.PeakMainModule),
    // The call to table is still in the chat when the banquet is over.
    [FUNC_ID.BANQUET]: () =>
      ActivityLimitLogic.instance.showModuleByActivityLimitData(ActivityLimitCfg.getActivityLimitCfg(BANQUET_ID)!),
  };

  constructor() {
    super();
    this.listen(GameProxy.instance, mserverEvent.REFUSED, packetId => {
      if (packetId !== PacketID.WS_MSG_CHAT_PUBLISH) return;
      this.drafts.refused();
      this.dispatchEventWith(mchatEvent.LINE_REFUSED);
    });
  }

  static override get instance(): ChatLogic {
    return this.single();
  }

  // ---- from the server ----

  /** A single line is new; a batch of several is history, which counts as read. */
  onReceiveMessage(lines: readonly BaseChatInfo[]): void {
    const isHistory = lines.length > 1;
    for (const line of lines) this._receiveMsgFuncs[line.channelId]?.(line, isHistory);
    if (isHistory) this.dispatchEventWith(MESSAGE_ADD_SYSTEM, lines.at(-1)!);
  }

  onSystemMessagePush(line: BaseChatInfo, isHistory = false): void {
    this.receive(line, ChatChannel.System, isHistory ? null : MESSAGE_ADD_SYSTEM);
  }
  onWorldMessagePush(line: BaseChatInfo, isHistory = false): void {
    this.receive(line, ChatChannel.World, isHistory ? null : MESSAGE_ADD_WORLD);
  }
  onGangMessagePush(line: BaseChatInfo, isHistory = false): void {
    this.receive(line, ChatChannel.Gang, isHistory ? null : MESSAGE_ADD_GANG);
  }
  onLocalMessagePush(line: BaseChatInfo, isHistory = false): void {
    this.receive(line, ChatChannel.Local, isHistory ? null : MESSAGE_ADD_LOCAL);
  }

  /** Without an event the line is read at once, and so are the player's own. */
  private receive(line: BaseChatInfo, channel: number, event: EventWith<BaseChatInfo> | null): void {
    this.arrivals.set(line, this.received++);
    linesOf(this._unreadMessages, channel).push(line);
    this._windowUnreadTotalMessages.push(line);
    const isOwn = this.isMySelf(line);
    if (isOwn) this.drafts.heard(channel);
    if (event) this.dispatchEventWith(event, line);
    if (!event || isOwn) this.setMessageReaded(line, channel);
  }

  onMarqueeMessage(push: MarqueeSC): void {
    const { content } = ChatUtils.formatMarqueText(push);
    if (content) MarqueeLogic.instance.addData({ content });
  }

  // ---- reading ----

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

  /** Fires no event and leaves the strip's lists alone. */
  addMessagesReaded(channel: number = ChatChannel.System): void {
    const unread = this._unreadMessages.get(channel)?.splice(0) ?? [];
    this._readedMessages.set(channel, linesOf(this._readedMessages, channel).concat(unread));
  }

  /** Drops the oldest read lines of a channel, or without one those of the strip. */
  refreshReadedMsgQueue(channel?: number): void {
    const most = CommonCfg.getGlobalNumber(GLOBAL_ID.CHAT_MAX_NUM);
    if (channel !== undefined) {
      const read = this._readedMessages.get(channel);
      if (read) this._readedMessages.set(channel, this.inArrivalOrder(read).slice(-most));
      return;
    }
    // Lines that were read with their whole channel are still in the strip's unread list, which is never trimmed.
    const unread = new Set(this.getTotalUnReadMsg());
    const read = this.inArrivalOrder(this.getWindowsTotalMsg().filter(line => !unread.has(line)));
    this._windowUnreadTotalMessages = this._windowUnreadTotalMessages.filter(line => unread.has(line));
    this._windowReadedTotalMessages = read.slice(-most * WINDOW_FACTOR);
  }

  /** What was said in a guild stays there when the player leaves. */
  forgetGuildLines(): void {
    for (const lines of [this._unreadMessages, this._readedMessages]) lines.delete(ChatChannel.Gang);
    const isKept = ({ channelId }: BaseChatInfo) => channelId !== ChatChannel.Gang;
    this._windowUnreadTotalMessages = this._windowUnreadTotalMessages.filter(isKept);
    this._windowReadedTotalMessages = this._windowReadedTotalMessages.filter(isKept);
    this.dispatchEventWith(mchatEvent.CATCH_UP);
  }

  // ---- queries; without a channel they cover all ----

  getTotalUnReadMsg(channel?: number): BaseChatInfo[] {
    return copyOf(this._unreadMessages, channel);
  }
  getTotalReadedMsg(channel?: number): BaseChatInfo[] {
    return copyOf(this._readedMessages, channel);
  }
  getTotalMsg(channel?: number): BaseChatInfo[] {
    return this.getTotalReadedMsg(channel).concat(this.getTotalUnReadMsg(channel));
  }

  /** The number on the chat buttons, which leaves out the system channel. */
  get unreadTalk(): number {
    return this.getTotalUnReadMsg().length - this.getTotalUnReadMsg(ChatChannel.System).length;
  }

  /** Sorts in place. The queues are in reading order, which differs once a view has jumped over unread lines. */
  inArrivalOrder(lines: BaseChatInfo[]): BaseChatInfo[] {
    return lines.sort((a, b) => this.arrivals.get(a)! - this.arrivals.get(b)!);
  }

  isMySelf(line: BaseChatInfo): boolean {
    return line.chatInfo?.playerId === muser.myData.attrInfo.playerId;
  }

  /** Read lines, then those that nobody has seen. */
  getWindowsTotalMsg(): BaseChatInfo[] {
    return [...this._windowReadedTotalMessages, ...this._windowUnreadTotalMessages];
  }

  // ---- taps ----

  /** A share link was tapped; `data` is its decoded payload. */
  showDetail(data: unknown, shareType: number): void {
    openShareLink(data, shareType);
  }

  /** The link of a system line was tapped. */
  jumpModule(functionParams: readonly string[], functionId: number): void {
    const open = this._oShowFunc[functionId];
    if (open) open(functionParams);
    else munlockUIUtil.showGuiModuleByFunctionId(functionId, { type: functionParams[0] });
  }

  /** Where the player last dragged the chat button; every screen shows it there. */
  get chatBtnPos(): Point | null {
    return this._lastBtnPos;
  }
  setChatBtnLasPos(point: Point): void {
    this._lastBtnPos = point;
  }
}

const showHouse = (index: number, lotId?: string): void =>
  mmodule.showGuiModule(ModuleName.AuctionMainModule, { index, ...(lotId && { lotId: Number(lotId) }) });

function linesOf(all: Lines, channel: number): BaseChatInfo[] {
  const lines = all.get(channel) ?? [];
  all.set(channel, lines);
  return lines;
}

const copyOf = (all: Lines, channel?: number): BaseChatInfo[] =>
  channel === undefined ? [...all.values()].flat() : [...(all.get(channel) ?? [])];

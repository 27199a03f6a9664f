import { fClass, FViewBinder, mmodule, mstring } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mjuntoEvent } from '#src/game/features/junto/JuntoEvent';
import { mjuntoUIUtil } from '#src/game/features/junto/JuntoUIUtil';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { muser } from '#src/game/player/UserData';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { isAtEnd } from '#src/game/widgets/lists/isAtEnd';
import { ChatFullUIGui, type ChatTabGui } from '#src/gen/gui/Chat';
import type { BaseChatInfo } from '#src/gen/messages';
import { UI_EVENT, type UiList } from '#src/uikit';
import { ChatChannel, mchatConst, mchatType } from '../ChatConst';
import { LINES_ADDED, mchatEvent } from '../ChatEvent';
import { ChatLogic } from '../ChatLogic';
import { ChatUtils } from '../ChatUtils';
import { ChatInputBar } from './ChatInputBar';
import { drawRow, rowKindOf } from './chatRows';

const { System, World, Gang, Local } = ChatChannel;
const { HasJunto } = mchatType;
const { JUYI_EVENT, MY_JUNTO_UPDATE } = mjuntoEvent;

/** The four channels, a list each, above the input bar. */
@fClass('ChatFullUIModule')
export class ChatFullUIModule extends CompFullUIBase<ChatFullUIGui> {
  override guiCls = ChatFullUIGui;
  override binderCls = ChatFullUIBinder;
  override depLogic = ChatLogic;
  override langKey = mchatConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true, showChatBtn: false };

  override hideOther(): boolean {
    return false;
  }
}

@fClass('ChatFullUIBinder')
class ChatFullUIBinder extends FViewBinder<ChatFullUIModule> {
  /** By channel, like `lists`. */
  private _channelBtns: ChatTabGui[] = [];
  private lists: UiList[] = [];
  /** The shown channel's lines. The other channels' lists are kept empty. */
  private lines: BaseChatInfo[] = [];
  private input!: ChatInputBar;
  private isAttachPending = false;

  getCurChannel(): number {
    return this.guiComp.m_channelState.selectedIndex;
  }

  private get list(): UiList {
    return this.lists[this.getCurChannel()]!;
  }

  private get showsJoinTip(): boolean {
    return this.getCurChannel() === Gang && this.guiComp.m_hasJunto.selectedIndex === HasJunto.no;
  }

  override initViews(): void {
    const gui = this.guiComp;
    this._channelBtns = [gui.m_btnSys, gui.m_btnWorld, gui.m_btnGang, gui.m_btnLocal];
    for (const button of this._channelBtns) ChatUtils.setChannelBtnNum(button, 0);
    this.lists = [gui.m_listSys, gui.m_worldListMsg, gui.m_juntoListMsg, gui.m_localListMsg] as unknown as UiList[];
    for (const list of this.lists) {
      list.itemProvider = i => rowKindOf(this.lines[i]!);
      list.itemRenderer = (i, row) => {
        const line = this.lines[i]!;
        drawRow(row, line);
        if (ChatLogic.instance.setMessageReaded(line, this.getCurChannel())) this.updateBtnNum(line.channelId);
      };
      list.setVirtual();
      this.keepEndInView(list);
    }
    gui.m_channelState.selectedIndex = Local;
    this.input = new ChatInputBar(gui.m_input, this.module, () => this.getCurChannel());
  }

  override addEvents(): void {
    const { m_channelState, m_tipBg, m_joinTip, m_input } = this.guiComp;
    // The lists end above the open panel, so that it hides no line.
    m_input.m_openState.on(UI_EVENT.STATUS_CHANGED, () => {
      this.guiComp.m_panelOpen.selectedPage = m_input.m_openState.selectedPage;
    });
    this.module.addMenu(m_input.m_btnClose, () => this.input._closeItemState());
    m_channelState.on(UI_EVENT.STATUS_CHANGED, () => this.showChannel());
    m_tipBg.onClick(() => {
      ChatLogic.instance.addMessagesReaded(this.getCurChannel());
      this.list.scrollPane.scrollBottom();
      this.updateBtnNum(this.getCurChannel());
    });
    m_joinTip.m_join.onClick(() => {
      if (UnlockLogic.instance.isUnlockModule(ModuleName.JuntoMainModule, true))
        mmodule.showGuiModule(ModuleName.JuntoListModule);
    });
    this.listen(ChatLogic.instance, LINES_ADDED, this.onLinesAdded);
    this.listen(ChatLogic.instance, mchatEvent.LINE_REFUSED, () => this.input.lineRefused());
    this.listen(JuntoLogic.instance, mjuntoEvent.RED_PACKET_EVENT.GET_PACKETINFO, mjuntoUIUtil.showRedPacket);
    this.listen(JuntoLogic.instance, [MY_JUNTO_UPDATE, JUYI_EVENT.DRIVE_OUT_PLAYER, JUYI_EVENT.QUIT_JUNTO], () => {
      this.refreshMessages();
      this.onLinesAdded();
    });
  }

  override beforeShow(): void {
    this.isAttachPending = false; // the timer stopped when the screen closed
    this.refreshView();
  }

  override onBeVisible(): void {
    this.attachMessage();
  }

  override onHide(): void {
    ChatLogic.instance.dispatchEventWith(mchatEvent.CATCH_UP);
  }

  refreshView(): void {
    this.selectChannel();
    this.showChannel();
    this.input.itemPicker.initList();
  }

  selectChannel(): void {
    if (this.getCurChannel() < 0) this.guiComp.m_channelState.selectedIndex = World;
  }

  private showChannel(): void {
    for (const list of this.lists) list.reset();
    this.input._closeItemState();
    this.input._updateInputLimit();
    ChatLogic.instance.refreshReadedMsgQueue(this.getCurChannel());
    this.refreshMessages(true);
  }

  /** The open panel and a lower window leave less room for the lines. */
  private keepEndInView(list: UiList): void {
    let { height } = list;
    list.on(UI_EVENT.SIZE_CHANGED, () => {
      const wasAtEnd = isAtEnd({ scrollPane: list.scrollPane, height });
      height = list.height;
      if (wasAtEnd) list.scrollPane.scrollBottom();
    });
  }

  refreshMessages(scroll = false): void {
    this.input.updateInputStatus();
    this.guiComp.m_hasJunto.selectedIndex = muser.myData.checkIsInJunto() ? HasJunto.yes : HasJunto.no;
    if (scroll) {
      this.fill(true);
      this.readAll();
    }
    this.updateBtnNum();
  }

  /** Several lines in one frame draw once. */
  private onLinesAdded(): void {
    if (!this.isAttachPending) this.module.timer.scheduleOnce(this, () => this.attachMessage());
    this.isAttachPending = true;
  }

  attachMessage(): void {
    this.isAttachPending = false;
    if (!this.module.isActive()) return; // covered: the lines stay unread
    const wasAtEnd = isAtEnd(this.list);
    const shown = this.list.numItems;
    this.fill(wasAtEnd);
    const hasSpoken = this.lines.slice(shown).some(line => ChatLogic.instance.isMySelf(line));
    if (hasSpoken) this.list.scrollPane.scrollBottom();
    if (wasAtEnd || hasSpoken) this.readAll();
    this.updateBtnNum();
  }

  /** At its end a channel has been read, also the lines that scrolled past without being drawn. */
  private readAll(): void {
    const [logic, channel] = [ChatLogic.instance, this.getCurChannel()];
    if (!this.showsJoinTip) for (const line of logic.getTotalUnReadMsg(channel)) logic.setMessageReaded(line, channel);
  }

  private fill(toEnd: boolean): void {
    const logic = ChatLogic.instance;
    const lines = this.showsJoinTip ? [] : logic.inArrivalOrder(logic.getTotalMsg(this.getCurChannel()));
    const isSame = lines.length === this.list.numItems && lines.at(-1) === this.lines.at(-1);
    this.lines = lines;
    this.guiComp.m_emptyTip.visible = !lines.length && !this.showsJoinTip;
    if (isSame) return; // a line of another channel
    this.list.renew(lines.length);
    if (toEnd) this.list.scrollPane.scrollBottom();
  }

  /** The shown channel counts its unread lines in the tip, the others on their tabs. The system tab has no badge. */
  updateBtnNum(channel?: number): void {
    const { m_tipBg } = this.guiComp;
    if (this.getCurChannel() === System) m_tipBg.visible = false;
    for (const one of channel ? [channel] : [World, Gang, Local]) {
      const count = ChatLogic.instance.getTotalUnReadMsg(one).length;
      const isShown = one === this.getCurChannel();
      if (!isShown || !count) ChatUtils.setChannelBtnNum(this._channelBtns[one]!, count);
      if (!isShown) continue;
      m_tipBg.visible = count > 0;
      m_tipBg.m_unreadNum.text = count ? mstring.replaceString(this.mLang.NEW_MSG, count) : '';
    }
  }
}

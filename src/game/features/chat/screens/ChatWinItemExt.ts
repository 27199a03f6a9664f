import { fClass, JTimer, mmodule } from '#src/framework';
import { type ChatSysItemGui, ChatWinItemGui } from '#src/gen/gui/Chat';
import type { BaseChatInfo } from '#src/gen/messages';
import { UI_EVENT, type UiObject, UiTween } from '#src/uikit';
import { ModuleName } from '#src/game/config/ModuleName';
import { ListenerBase } from '#src/game/widgets/components/ListenerBase';
import { isAtEnd } from '#src/game/widgets/lists/isAtEnd';
import { LINES_ADDED, mchatEvent } from '../ChatEvent';
import { ChatLogic } from '../ChatLogic';
import { ChatUtils } from '../ChatUtils';
import { showText } from './chatRows';

const DOUBLE_TAP_SECONDS = 0.5;
const TIP_ALPHA = 150 / 255;
const FAINT = 0.08;

/** The strip with the newest lines. A double tap opens the chat; a single tap shows a hint. */
@fClass('ChatWinItemExt')
export class ChatWinItemExt extends ListenerBase(ChatWinItemGui) {
  private lines: BaseChatInfo[] = [];
  private taps = 0;
  private tapTimer: JTimer | null = null;

  protected override onConstruct(): void {
    super.onConstruct();
    const { m_listChat, m_btnMsg, m_chatBorder, m_chatClickTip } = this.m_compWin;
    for (const hint of [m_chatBorder, m_chatClickTip]) hint.visible = false;
    m_listChat.setVirtual();
    m_listChat.itemRenderer = (i, row) => this.drawLine(row, this.lines[i]!);
    m_listChat.on(UI_EVENT.CLICK, () => this.onTap());
    m_btnMsg.onClick(() => this.openChat(), this);
    const logic = ChatLogic.instance;
    this.listen(logic, LINES_ADDED, () => this.onAdded());
    this.listen(logic, mchatEvent.CATCH_UP, () => this.catchUp());
    this.listen(logic, mchatEvent.CHAT_MESSAGE.MESSAGE_UPDATE_UNREADED, () => this.count());
  }

  protected override onEnable(): void {
    this.catchUp();
    super.onEnable();
  }

  protected override onDispose(): void {
    this.tapTimer?.stop();
    super.onDispose();
  }

  /** The full chat does not hide the screen below it, whose strip would mark lines read unseen. */
  private get isBelowChat(): boolean {
    const chat = mmodule.getManager().getModule(ModuleName.ChatFullUIModule);
    return !!chat && chat.isShow() && chat.isActive();
  }

  private catchUp(): void {
    if (this.isBelowChat) return;
    ChatLogic.instance.refreshReadedMsgQueue();
    this.m_compWin.m_listChat.reset();
    this.show(true);
  }

  private onAdded(): void {
    if (!this.isBelowChat) this.show(isAtEnd(this.m_compWin.m_listChat));
  }

  private drawLine({ m_lblContent: label }: ChatSysItemGui, line: BaseChatInfo): void {
    showText(label, line, true);
    // The row clips a longer text to its first two lines.
    label.y = Math.max(0, (this.m_compWin.m_listChat.height - label.textHeight) / 2);
    ChatLogic.instance.setMessageReaded(line);
  }

  private show(toEnd: boolean): void {
    const { m_listChat } = this.m_compWin;
    const logic = ChatLogic.instance;
    this.lines = logic.inArrivalOrder(logic.getWindowsTotalMsg());
    m_listChat.numItems = this.lines.length;
    if (toEnd) m_listChat.scrollPane.scrollBottom();
    this.count();
  }

  private count(): void {
    ChatUtils.setChannelBtnNum(this.m_compWin.m_btnMsg, ChatLogic.instance.unreadTalk);
  }

  private openChat(): void {
    mmodule.showGuiModule(ModuleName.ChatFullUIModule);
  }

  private onTap(): void {
    this.tapTimer?.stop();
    this.tapTimer = null;
    if (++this.taps === 2) {
      this.taps = 0;
      return this.openChat();
    }
    this.tapTimer = JTimer.scheduleOnce(
      this,
      () => {
        this.taps = 0;
        this.tapTimer = null;
        const { m_listChat, m_chatClickTip, m_chatBorder } = this.m_compWin;
        // The hint lets the lines through, and two texts on each other can't be read.
        if (!m_chatClickTip.visible) fadeAndBack(m_listChat, 1, FAINT);
        flash(m_chatClickTip, TIP_ALPHA);
        flash(m_chatBorder, 1);
      },
      DOUBLE_TAP_SECONDS,
    );
  }
}

/** Fades in, stays briefly, and fades out. */
function flash(hint: UiObject, alpha: number): void {
  if (hint.visible) return;
  hint.visible = true;
  fadeAndBack(hint, 0, alpha, () => (hint.visible = false));
}

function fadeAndBack(object: UiObject, from: number, to: number, done?: () => void): void {
  object.alpha = from;
  // A list stops the tweens that it owns when a line comes in.
  const owner = object.parent;
  const back = () =>
    UiTween.to(to, from, 1.5)
      .setTarget(object, 'alpha')
      .setOwner(owner)
      .setDelay(1)
      .onComplete(() => done?.());
  UiTween.to(from, to, 0.5)
    .setTarget(object, 'alpha')
    .setOwner(owner)
    .onComplete(() => void back());
}

import { fClass, JTimer, mmodule } from '#src/framework';
import { ChatWinItemGui } from '#src/gen/gui/Chat';
import { UI_EVENT, type UiObject, UiTween } from '#src/uikit';
import { ModuleName } from '#src/game/config/ModuleName';
import { ListenerBase } from '#src/game/widgets/components/ListenerBase';
import { mchatEvent } from '../ChatEvent';
import { ChatLogic } from '../ChatLogic';
import { ChatUtils } from '../ChatUtils';

const { MESSAGE_ADD_SYSTEM, MESSAGE_ADD_WORLD, MESSAGE_ADD_GANG, MESSAGE_ADD_LOCAL, MESSAGE_UPDATE_UNREADED } =
  mchatEvent.CHAT_MESSAGE;
const DOUBLE_TAP_SECONDS = 0.5;
/** So near to the end a reader still follows what is said. */
const NEAR_END = 50;

/** The strip with the newest lines. Two taps open the chat; one tells so. */
@fClass('ChatWinItemExt')
export class ChatWinItemExt extends ListenerBase(ChatWinItemGui) {
  private taps = 0;
  private tapTimer: JTimer | null = null;

  protected override onConstruct(): void {
    super.onConstruct();
    const { m_listChat, m_btnMsg, m_chatBorder, m_chatClickTip } = this.m_compWin;
    for (const hint of [m_chatBorder, m_chatClickTip]) hint.visible = false;
    m_listChat.setVirtual();
    m_listChat.itemRenderer = (i, row) => {
      const line = ChatLogic.instance.getWindowsTotalMsg()[i]!;
      row.m_lblContent.text = ChatUtils.formatText(line, true);
      ChatLogic.instance.setMessageReaded(line);
    };
    m_listChat.on(UI_EVENT.CLICK, () => this.onTap());
    m_btnMsg.onClick(() => this.openChat(), this);
    const logic = ChatLogic.instance;
    this.listen(logic, [MESSAGE_ADD_SYSTEM, MESSAGE_ADD_WORLD, MESSAGE_ADD_GANG, MESSAGE_ADD_LOCAL], () =>
      this.onAdded(),
    );
    this.listen(logic, MESSAGE_UPDATE_UNREADED, () => this.count());
  }

  protected override onEnable(): void {
    ChatLogic.instance.refreshReadedMsgQueue();
    this.show(true); // which reads lines, and need not hear of that
    super.onEnable();
  }

  protected override onDispose(): void {
    this.tapTimer?.stop();
    super.onDispose();
  }

  private onAdded(): void {
    const { scrollPane, height } = this.m_compWin.m_listChat;
    this.show(scrollPane.posY + height > scrollPane.contentHeight - NEAR_END);
  }

  private show(toEnd: boolean): void {
    const { m_listChat } = this.m_compWin;
    m_listChat.numItems = ChatLogic.instance.getWindowsTotalMsg().length;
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
        flash(this.m_compWin.m_chatClickTip);
        flash(this.m_compWin.m_chatBorder);
      },
      DOUBLE_TAP_SECONDS,
    );
  }
}

/** Comes, stays a moment, and goes. */
function flash(hint: UiObject): void {
  if (hint.visible) return;
  hint.visible = true;
  UiTween.to(0, 1, 0.5)
    .setTarget(hint, 'alpha')
    .onComplete(() => {
      UiTween.to(1, 0, 1.5)
        .setTarget(hint, 'alpha')
        .setDelay(1)
        .onComplete(() => (hint.visible = false));
    });
}

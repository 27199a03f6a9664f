/*
 * Keeps a draggable chat button inside this component's area and shows on it how many messages are
 * unread. ChatLogic holds the button's last position, so the place survives this component.
 * Listeners are added once on construction, switched on and off with the component, and removed
 * when it is disposed.
 */
import { fClass, mmodule } from '../../framework';
import { CompBtnChatItemGui } from '../../gen/gui/Common';
import { UI_EVENT } from '../../uikit';
import { ChatChannel, mchatEvent } from '../chat/ChatConst';
import { ChatLogic } from '../chat/ChatLogic';
import { ChatUtils } from '../chat/ChatUtils';
import { ModuleName } from '../config/ModuleName';

/** The way into the chat that floats over the screens; the player drags it where it is not in the way. */
@fClass('CompBtnChatItemExt')
export class CompBtnChatItemExt extends CompBtnChatItemGui {
  protected override onConstruct(): void {
    super.onConstruct();
    const { m_btn } = this;
    m_btn.draggable = true;
    m_btn.on(UI_EVENT.DRAG_END, () => ChatLogic.instance.setChatBtnLasPos({ x: m_btn.x, y: m_btn.y }), this);
    m_btn.onClick(() => mmodule.showGuiModule(ModuleName.ChatFullUIModule), this);
    for (const name of Object.values(mchatEvent.CHAT_MESSAGE)) ChatLogic.instance.addEvent(this, name, this.recount);
  }

  protected override onEnable(): void {
    super.onEnable();
    const chat = ChatLogic.instance;
    chat.enableTarget(this, true);
    this.limitDragging();
    // Messages may have come while the listeners were off, so the count is taken anew.
    this.recount();
    if (chat.chatBtnPos) this.m_btn.setXY(chat.chatBtnPos.x, chat.chatBtnPos.y);
  }

  protected override onDisable(): void {
    // Takes the logic only if it exists, so closing down neither needs nor creates one.
    ChatLogic.instanceJustGet()?.enableTarget(this, false);
    super.onDisable();
  }

  protected override onSizeChanged(): void {
    super.onSizeChanged();
    this.limitDragging();
  }

  protected override onDispose(): void {
    ChatLogic.instanceJustGet()?.removeByTarget(this);
    super.onDispose();
  }

  private limitDragging(): void {
    // Passes over a size change that comes before the button is there.
    if (this.m_btn) this.m_btn.dragBounds = { x: 0, y: 0, width: this.width, height: this.height };
  }

  /** What the system says is no talk. */
  private recount(): void {
    const chat = ChatLogic.instance;
    // With 7 unread messages, 2 of them from the system, the button shows 5.
    ChatUtils.setChannelBtnNum(this.m_btn, chat.getTotalUnReadMsg().length - chat.getTotalUnReadMsg(ChatChannel.System).length);
  }
}

import { fClass, mmodule } from '#src/framework';
import { CompBtnChatItemGui } from '#src/gen/gui/Common';
import { UI_EVENT } from '#src/uikit';
import { mchatEvent } from '#src/game/features/chat/ChatEvent';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { ModuleName } from '#src/game/config/ModuleName';
import { ListenerBase } from './ListenerBase';

/** The way into the chat that floats over the screens; the player drags it where it is not in the way. */
@fClass('CompBtnChatItemExt')
export class CompBtnChatItemExt extends ListenerBase(CompBtnChatItemGui) {
  protected override onConstruct(): void {
    super.onConstruct();
    const { m_btn } = this;
    m_btn.draggable = true;
    m_btn.on(UI_EVENT.DRAG_END, () => ChatLogic.instance.setChatBtnLasPos({ x: m_btn.x, y: m_btn.y }), this);
    m_btn.onClick(() => mmodule.showGuiModule(ModuleName.ChatFullUIModule), this);
    this.listen(ChatLogic.instance, Object.values(mchatEvent.CHAT_MESSAGE), this.recount);
  }

  protected override onEnable(): void {
    super.onEnable();
    const { chatBtnPos } = ChatLogic.instance;
    this.limitDragging();
    this.recount();
    if (chatBtnPos) this.m_btn.setXY(chatBtnPos.x, chatBtnPos.y);
  }

  protected override onSizeChanged(): void {
    super.onSizeChanged();
    this.limitDragging();
  }

  private limitDragging(): void {
    if (this.m_btn) this.m_btn.dragBounds = { x: 0, y: 0, width: this.width, height: this.height };
  }

  private recount(): void {
    ChatUtils.setChannelBtnNum(this.m_btn, ChatLogic.instance.unreadTalk);
  }
}

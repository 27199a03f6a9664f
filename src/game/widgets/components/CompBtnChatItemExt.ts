import { fClass, mmodule } from '#src/framework';
import { CompBtnChatItemGui } from '#src/gen/gui/Common';
import { UI_EVENT } from '#src/uikit';
import { mchatEvent } from '#src/game/features/chat/ChatEvent';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { ModuleName } from '#src/game/config/ModuleName';
import type { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import type { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '../yesNo';
import { ListenerBase } from './ListenerBase';

/** The floating chat button, which the player can drag anywhere. */
@fClass('CompBtnChatItemExt')
export class CompBtnChatItemExt extends ListenerBase(CompBtnChatItemGui) {
  protected override onConstruct(): void {
    super.onConstruct();
    const { m_btn } = this;
    m_btn.draggable = true;
    m_btn.on(UI_EVENT.DRAG_END, () => ChatLogic.instance.setChatBtnLasPos({ x: m_btn.x, y: m_btn.y }), this);
    m_btn.onClick(() => mmodule.showGuiModule(ModuleName.ChatFullUIModule), this);
    this.listen(ChatLogic.instance, [...Object.values(mchatEvent.CHAT_MESSAGE), mchatEvent.CATCH_UP], this.recount);
  }

  protected override onEnable(): void {
    super.onEnable();
    this.findPlace();
    this.recount();
  }

  /** Again whenever a screen has come or gone, for the strip may lie on another one then. */
  findPlace(): void {
    this.m_overStrip.selectedPage = yesNo(showsChatStrip(this.parent as CompPanelUIBase | null));
    this.place();
  }

  protected override onSizeChanged(): void {
    super.onSizeChanged();
    if (this.m_btn) this.place();
  }

  /** Where the player last dragged it, as far as that is still on the screen. */
  private place(): void {
    const { m_btn, width, height } = this;
    m_btn.dragBounds = { x: 0, y: 0, width, height };
    const at = ChatLogic.instance.chatBtnPos;
    if (at) m_btn.setXY(Math.min(at.x, width - m_btn.width), Math.min(at.y, height - m_btn.height));
  }

  private recount(): void {
    ChatUtils.setChannelBtnNum(this.m_btn, ChatLogic.instance.unreadTalk);
  }
}

/** Whether the chat strip of the screen below shows and can be tapped. The button then covers the strip's own. */
function showsChatStrip(owner: CompPanelUIBase | null): boolean {
  if (owner?.bg || (owner?.compBack && !owner.hideOther())) return false;
  const screens = (mmodule.getManager().getLayerModule() ?? []) as CompFullUIBase[];
  return !!screens.findLast(screen => screen.isShow() && (screen.compBack || screen.hideOther()))?.compChatWin;
}

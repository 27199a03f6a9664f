import type { UiObject } from '../../uikit';
import { CommonCfg } from '../config/CommonCfg';
import { GLOBAL_ID } from '../config/GlobalId';

export const ChatUtils = {
  /** What a button says of unread lines: nothing, how many, or that there are too many to count. */
  setChannelBtnNum(button: { m_red: UiObject; m_lblCount: UiObject }, count: number): void {
    button.m_red.visible = button.m_lblCount.visible = count > 0;
    if (count <= 0) return;
    const most = Number(CommonCfg.getGlobalId(GLOBAL_ID.CHAT_UNREAD_MAX_NUM)?.Value[0]);
    button.m_lblCount.text = count > most ? `${most}+` : String(count);
  },
};

import type { LangTable } from '../../gen/lang';
import type { UiObject, UiRichText } from '../../uikit';
import { Platform } from '../platform/Platform';
import { FuncIsOpenConst } from '../platform/PlatformConst';
import { muiUtil } from '../shell/UIUtil';

/** Whether the platform wants the player's consent and the rules of conduct on our screens. */
export const showIfProtocol = (...objects: UiObject[]): void => {
  for (const object of objects) object.visible = Platform.checkFuncIsOpen(FuncIsOpenConst.PROTOCOL);
};

export function sayIndulge(text: UiRichText, lang: LangTable['LOGIN']): void {
  text.text = lang.INDULGE_AGREE;
  text.setLink('onClickIndulge', () => muiUtil.openIndulge());
}

import type { LangTable } from '#src/gen/lang';
import type { UiObject, UiRichText } from '#src/uikit';
import { Platform } from '#src/game/platform/Platform';
import { FuncIsOpenConst } from '#src/game/platform/PlatformConst';
import { muiUtil } from '#src/game/shell/UIUtil';

/** Whether the platform wants the player's consent and the rules of conduct on our screens. */
export const showIfProtocol = (...objects: UiObject[]): void => {
  for (const object of objects) object.visible = Platform.checkFuncIsOpen(FuncIsOpenConst.PROTOCOL);
};

export function sayIndulge(text: UiRichText, lang: LangTable['LOGIN']): void {
  text.text = lang.INDULGE_AGREE;
  text.setLink('onClickIndulge', () => muiUtil.openIndulge());
}

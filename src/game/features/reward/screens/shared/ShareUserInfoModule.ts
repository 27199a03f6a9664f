import { fClass, FViewBinder } from '#src/framework';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';

/** A reserved name: it has no layout, and nothing opens it. */
@fClass('ShareUserInfoModule')
export class ShareUserInfoModule extends CompPanelUIBase {}

/** Reserved like the screen. */
@fClass('ShareUserInfoBinder')
export class ShareUserInfoBinder extends FViewBinder<ShareUserInfoModule> {}

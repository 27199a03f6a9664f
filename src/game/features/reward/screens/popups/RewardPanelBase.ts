import { mfGlobal } from '#src/framework';
import type { UiComponent } from '#src/uikit';
import { mcommonConst } from '#src/game/config/CommonConst';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import type { RewardItem } from '../../RewardConst';

export const DEFAULT_TITLE = 'ui://Common/T_gj_title';
/** With the debug switch on, this key holds the milliseconds before a tap may close the popup. */
const DEBUG_DELAY = { key: 'rt', default: 700 };

/** What the reward popups share: a tap beside them closes them, and heroes among the gains are presented first. */
export class RewardPanelBase<Gui extends UiComponent, Data extends object> extends CompPanelUIBase<Gui, Data> {
  override bundles = [...mcommonConst.COMMON_BUNDLES];
  override defData: PanelOptions = { emptyClose: true };

  /** The list whose heroes are being presented. */
  protected presenting: readonly RewardItem[] | null = null;

  override checkCanCloseByEmpty(): boolean {
    if (this.presenting) return false;
    if (!mfGlobal.isDebug()) return super.checkCanCloseByEmpty();
    return Date.now() - this.showTime >= Number(mfGlobal.localStorage?.getItem(DEBUG_DELAY.key) ?? DEBUG_DELAY.default);
  }

  /** While heroes are presented, the popup is transparent but still blocks taps. */
  protected presentHeroes(list: readonly RewardItem[], done: () => void): void {
    this.presenting = list;
    this.alpha = 0;
    this.setOpaque(true);
    CommonEventLogic.instance.showDisView(list, () => {
      if (this.presenting !== list) return;
      this.presenting = null;
      if (this.isOpening) done();
    });
  }
}

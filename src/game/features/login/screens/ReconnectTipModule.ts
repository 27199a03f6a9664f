/*
 * Shows the reconnect text with growing dots and a running animation for as long as the panel is
 * open.
 */
import { fClass, FViewBinder, type JTimer } from '#src/framework';
import { CompReconnectTipUIGui } from '#src/gen/gui/Common';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';

const SECONDS = 0.5;
const MOST_DOTS = 3;

/** Covers everything during a reconnect. */
@fClass('ReconnectTipModule')
export class ReconnectTipModule extends CompPanelUIBase<CompReconnectTipUIGui> {
  override guiCls = CompReconnectTipUIGui;
  override binderCls = ReconnectTipBinder;
  override langKey = 'NET' as const;
  override defData: PanelOptions = { showMask: false, showChatBtn: false };
}

@fClass('ReconnectTipBinder')
class ReconnectTipBinder extends FViewBinder<ReconnectTipModule> {
  private _timer: JTimer | null = null;

  override update(): void {
    // update can run more than once; without this stop, the old timer would go on writing its own
    // count of dots.
    this._timer?.stop();
    let dots = 0;
    this._timer = this.module.timer.schedule(this, SECONDS, () => {
      // Runs 1, 2, 3 and then 1 again, as 3 % 3 + 1 = 1.
      dots = (dots % MOST_DOTS) + 1;
      this.guiComp.m_lblTip.text = this.mLang.CONNECT_ING + '.'.repeat(dots);
    });
    this.guiComp.m_aniZhuan.play({ times: -1 });
  }
}

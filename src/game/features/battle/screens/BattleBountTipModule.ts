/*
 * Plays one spine animation picked by the index of the current bout and hides the panel when it
 * completes. The skeleton is loaded first, then set on the holder, then played. A failed load or
 * an animation that does not start leads to the same close step, so whoever waits for the panel to
 * close is not left hanging.
 */
import type { Skeleton } from '#src/engine';
import { fClass, mload } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { BattleTipFightBountUIGui } from '#src/gen/gui/Battle';
import { mbattleConst } from '../BattleConst';
import { BattleLogic } from '../BattleLogic';

const SPINE = 'Spine/ui_hslj_changci/ui_hslj_changci';

/** Announces the number of a bout and closes by itself. */
@fClass('BattleBountTipModule')
export class BattleBountTipModule extends CompPanelUIBase<BattleTipFightBountUIGui> {
  override guiCls = BattleTipFightBountUIGui;
  override depLogic = BattleLogic;
  override langKey = mbattleConst.LANG_KEY;
  override defData: PanelOptions = { showMask: false, noShowAni: true, noHideAni: true, showChatBtn: false };

  protected override beforeShow(): void {
    super.beforeShow();
    const holder = this.guiComp.m_icon3d;
    // Noted before the holder takes the figure's size, which would move a centred one.
    holder.srcPos ??= { x: holder.x, y: holder.y };
    // The index counts from 0 and the animation names from 1, so index 0 plays 'play1'.
    const ani = `play${this.logic!.curTeamIdx + 1}`;
    // Nothing is scheduled once the holder is disposed.
    const close = () => void (holder.disposed || this.timer.timeOut(this, 0, () => this.hide()));
    const play = (figure: Skeleton) => {
      figure.onComplete = close;
      if (!figure.play(ani)) close();
    };
    const show = () => mspineUtil.setSpine(BundleName.Battle, SPINE, holder, null, false, play);
    mload.loadSpine(BundleName.Battle, SPINE, show, close);
  }
}

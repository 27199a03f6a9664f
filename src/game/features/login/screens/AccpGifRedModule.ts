/*
 * Flies the closed box to the place of the chest, waits for a tap, plays the opening and hands the
 * same rewards on to AccpRewardModule. Taps count only once the flight of half a second is over,
 * as the handler is added at its end.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { AccpGetGiftUIGui } from '#src/gen/gui/AccompanyGift';
import { UiTween } from '#src/uikit';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { openChest } from '#src/game/widgets/motion/openChest';
import { LoginLogic } from '../LoginLogic';
import type { OpeningRewards } from '../OpeningConst';

/** Over the spot where it opens. */
const ABOVE = 20;

/** The box with what the choices brought, still closed. */
@fClass('AccpGifRedModule')
export class AccpGifRedModule extends CompPanelUIBase<AccpGetGiftUIGui, OpeningRewards> {
  override guiCls = AccpGetGiftUIGui;
  override binderCls = AccpGifRedBinder;
  override depLogic = LoginLogic;
}

@fClass('AccpGifRedBinder')
class AccpGifRedBinder extends FViewBinder<AccpGifRedModule> {
  override onShow(): void {
    const { m_boxBtn, m_3dIcon } = this.guiComp;
    // Centred above the icon: with the icon at (360, 640) and a button of 100 × 80, the goal is
    // (310, 540).
    const [x, y] = [m_3dIcon.x - m_boxBtn.width / 2, m_3dIcon.y - m_boxBtn.height - ABOVE];
    UiTween.to2(m_boxBtn.x, m_boxBtn.y, x, y, 0.5)
      .setTarget(m_boxBtn, m_boxBtn.setXY)
      .onComplete(() => this.guiComp.onClick(() => m_boxBtn.visible && this.open())); // its words open it too
  }

  private open(): void {
    const { m_boxBtn, m_3dIcon } = this.guiComp;
    // Also the lock: the tap handler checks visible, so further taps cannot open the chest again.
    m_boxBtn.visible = false;
    openChest(this.module, m_3dIcon, () => this.showRewards());
  }

  private showRewards(): void {
    const { itemIds, accompanyBoxId } = this.moduleData;
    mmodule.showGuiModule(ModuleName.AccpRewardModule, { itemIds, accompanyBoxId });
    mmodule.hideModule(ModuleName.AccpGifRedModule);
  }
}

import { fClass, FViewBinder, mmodule } from '#src/framework';
import { AccpGetGiftUIGui } from '#src/gen/gui/AccompanyGift';
import { UiTween } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { LoginLogic } from '../LoginLogic';
import type { OpeningRewards } from '../OpeningConst';

const CHEST = 'spine/jinbaoxiang_fx/jinbaoxiang_fx';
/** Over the spot where it opens. */
const ABOVE = 20;
/** The story goes on even where the chest can't be shown. */
const PATIENCE = 4;

/** The box with what the choices brought, still closed. */
@fClass('AccpGifRedModule')
export class AccpGifRedModule extends CompPanelUIBase<AccpGetGiftUIGui, OpeningRewards> {
  override guiCls = AccpGetGiftUIGui;
  override binderCls = AccpGifRedBinder;
  override depLogic = LoginLogic;
}

@fClass('AccpGifRedBinder')
class AccpGifRedBinder extends FViewBinder<AccpGifRedModule> {
  private opened = false;

  override onShow(): void {
    const { m_boxBtn, m_3dIcon } = this.guiComp;
    const [x, y] = [m_3dIcon.x - m_boxBtn.width / 2, m_3dIcon.y - m_boxBtn.height - ABOVE];
    UiTween.to2(m_boxBtn.x, m_boxBtn.y, x, y, 0.5)
      .setTarget(m_boxBtn, m_boxBtn.setXY)
      .onComplete(() => m_boxBtn.onClick(() => this.open()));
  }

  private open(): void {
    const { m_boxBtn, m_3dIcon } = this.guiComp;
    m_boxBtn.visible = false;
    mspineUtil.setSpine(BundleName.Travel, CHEST, m_3dIcon, 'show', false, null, 1, null, false, () =>
      this.showRewards(),
    );
    this.module.timer.scheduleOnce(this, () => this.showRewards(), PATIENCE);
  }

  private showRewards(): void {
    if (this.opened) return;
    this.opened = true;
    const { itemIds, accompanyBoxId } = this.moduleData;
    mmodule.showGuiModule(ModuleName.AccpRewardModule, { itemIds, accompanyBoxId });
    mmodule.hideModule(ModuleName.AccpGifRedModule);
  }
}

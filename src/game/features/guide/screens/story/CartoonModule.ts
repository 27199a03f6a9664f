/*
 * Shows one cartoon picture, chosen by its id, and keeps it open for at least two seconds. The
 * picture comes either from a package at once or from a bundle after loading, and each kind has
 * its own view object.
 */
import { fClass, FViewBinder, mload, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { ComCartoonUIGui } from '#src/gen/gui/Prop';

const PACKAGE_PICTURE = 1;
/** Seconds for which no tap closes the picture. */
const LEAST_SECONDS = 2;

/** One picture in the middle of a story. */
@fClass('CartoonModule')
export class CartoonModule extends CompPanelUIBase<ComCartoonUIGui, OpenData<'CartoonModule'>> {
  override guiCls = ComCartoonUIGui;
  override binderCls = CartoonBinder;
  override defData: PanelOptions = { showChatBtn: false };
}

@fClass('CartoonBinder')
class CartoonBinder extends FViewBinder<CartoonModule> {
  override update(data: OpenData<'CartoonModule'>): void {
    const { m_icon, m_img, m_ani } = this.guiComp;
    const row = CommonCfg.getCartoon(data.cartoonID);
    this.allowClose(false);
    this.module.timer.scheduleOnce(this, () => this.allowClose(true), LEAST_SECONDS);
    m_icon.visible = row?.CartoonType === PACKAGE_PICTURE;
    m_img.visible = false;
    // An unknown id shows no picture, but the panel can still be closed after the two seconds.
    if (!row) return;
    if (m_icon.visible) return mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Prop, row.CartoonPic, m_icon);
    mload.loadSpriteFrameFromBundle(BundleName.Comics, row.CartoonPic, frame => {
      // The panel may have been opened with other data while the picture loaded; a late frame must
      // not replace the newer one.
      if (this.moduleData !== data) return;
      m_img.frame = frame;
      m_img.visible = true;
      m_ani.play();
    });
  }

  /**
   * The title appears together with the permission to close, so it is hidden as long as taps do
   * nothing.
   */
  private allowClose(flag: boolean): void {
    this.module.defData.emptyClose = this.guiComp.m_title.visible = flag;
  }
}

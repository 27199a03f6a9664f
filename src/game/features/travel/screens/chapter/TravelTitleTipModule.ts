/*
 * Shows a chapter's title once and then closes itself. The three pictures go into loaders first;
 * when they have loaded, the skeleton starts, and `fillSlots` moves their frames from the loaders
 * into its slots. Two things can close the panel, whichever comes first: the end of the animation
 * or the timer of `LONGEST` seconds.
 */
import type { Skeleton } from '#src/engine';
import { fClass, FViewBinder, mtrace, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { TravelTitleTipUIGui } from '#src/gen/gui/Travel';
import { UiPackage } from '#src/uikit';

type Data = OpenData<'TravelTitleTipModule'>;

/** `delay` is the second at which the picture is put into its slot. */
const PICTURES = [
  { prefix: 'Z_zj_img_', loader: 'm_img1', slot: 'slot1', delay: 0 },
  { prefix: 'Z_zj_gx_', loader: 'm_img2', slot: 'slot2', delay: 0.1 },
  { prefix: 'Z_zj_title_', loader: 'm_img3', slot: 'slot3', delay: 0.3 },
] as const;

/** The road goes on after so many seconds, even if the title's figure has not loaded. */
const LONGEST = 8;

/** The title of a chapter, played once over the road. */
@fClass('TravelTitleTipModule')
export class TravelTitleTipModule extends CompPanelUIBase<TravelTitleTipUIGui, Data> {
  override guiCls = TravelTitleTipUIGui;
  override binderCls = TravelTitleTipBinder;
  override soundId = SoundId.OPEN_REWARD;
  override defData: PanelOptions = { showMask: false, showChatBtn: false };
}

@fClass('TravelTitleTipBinder')
class TravelTitleTipBinder extends FViewBinder<TravelTitleTipModule> {
  override update({ titlePic }: Data): void {
    const { guiComp, module } = this;
    // The figure of an earlier title goes first, or it would stand there while the new pictures
    // load.
    guiComp.m_3dIcon.clear();
    if (!UiPackage.get(PkgBundleName.Travel)?.item(PICTURES[0].prefix + titlePic)) {
      mtrace.error('章节名资源找不到 titlePic == ', titlePic);
      // Closing goes through the timer, so that the panel is not hidden while `update` is still
      // running.
      return void module.timer.scheduleOnce(this, () => module.hide());
    }
    for (const { prefix, loader } of PICTURES)
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Travel, prefix + titlePic, guiComp[loader]);
    module.timer.scheduleOnce(this, () => module.hide(), LONGEST);
    UiPackage.whenPictured(() => {
      // The timer may have closed the panel while the pictures loaded; the animation must not
      // start on a hidden panel.
      if (!module.isShow()) return;
      const fill = (figure: Skeleton) => this.fillSlots(figure);
      mspineUtil.setSpine(
        BundleName.Travel,
        'zhangjie_mingzi_fx',
        guiComp.m_3dIcon,
        'zhangjie_mingzi',
        false,
        fill,
        1,
        null,
        false,
        () => module.hide(),
      );
    });
  }

  private fillSlots(figure: Skeleton): void {
    for (const { loader, slot, delay } of PICTURES) {
      // The frame is taken when the figure arrives, not when the delay ends. A loader without a
      // frame leaves its slot as the skeleton has it.
      const { frame } = this.guiComp[loader];
      const put = () => void (frame && mspineUtil.replaceSlotBySpriteFrame(frame, figure, slot));
      // `slot1` is filled at once, `slot2` after 0.1 and `slot3` after 0.3 seconds.
      if (delay) this.module.timer.scheduleOnce(this, put, delay);
      else put();
    }
  }
}

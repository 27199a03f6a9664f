/*
 * Plays an animation that covers the stage, opens the target beneath it, then plays the one that
 * uncovers, and hides itself. Without a target it uncovers at once and ends with endCallBack.
 */
import { fClass, FViewBinder, mmodule, type ModuleShowData, type OpenData } from '#src/framework';
import { CompTransitionAniGui } from '#src/gen/gui/Common';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';

type Data = OpenData<'TransitionAniModule'>;

const FIGURE = 'Ani/Transeffects/transeffects';
const COVER = 'transeffects_01';
const UNCOVER = 'transeffects_02';

/** Covers everything while one screen takes another's place. */
@fClass('TransitionAniModule')
export class TransitionAniModule extends CompPanelUIBase<CompTransitionAniGui, Data> {
  override guiCls = CompTransitionAniGui;
  override binderCls = TransitionAniBinder;
  override soundId = SoundId.TRANSITION;
  override defData: PanelOptions = { showChatBtn: false, showMask: false, noShowAni: true, noHideAni: true };
}

@fClass('TransitionAniBinder')
class TransitionAniBinder extends FViewBinder<TransitionAniModule> {
  override update({ moduleName, data, endCallBack }: Data): void {
    const { m_3dIcon1, m_3dIcon2 } = this.guiComp;
    m_3dIcon1.visible = true;
    m_3dIcon2.visible = false;
    const uncover = (then?: (() => void) | null) => this.play(UNCOVER, () => this.end(then));
    this.play(COVER, () => (moduleName ? this.showTarget(moduleName, data, uncover) : uncover(endCallBack)));
  }

  /** The cover is also removed if the target is refused or fails to load. */
  private showTarget(moduleName: string, data: ModuleShowData, uncover: (then?: (() => void) | null) => void): void {
    // Three ways lead to the uncovering: the target shows, closes, or isn't there after the call.
    // The first one wins, and a callback brought by a later one is dropped.
    let isCovered = true;
    const once = (then?: (() => void) | null) => {
      if (isCovered) uncover(then);
      isCovered = false;
    };
    const closeCallback = () => {
      once();
      data.closeCallback?.();
    };
    mmodule.showGuiModule(moduleName, {
      ...(data as object),
      // The opener's showCallback waits until the uncovering has ended, so it runs later than the
      // showing itself. Both callbacks stand after the spread, or those in data would replace
      // them.
      showCallback: () => once(data.showCallback),
      closeCallback,
    });
    if (!mmodule.isShowByModule(moduleName)) once();
  }

  private play(animation: string, done: () => void): void {
    // The ink cover holds its last frame until it is removed.
    mspineUtil.updateSpine(
      BundleName.Common,
      FIGURE,
      this.guiComp.m_3dIcon1,
      animation,
      false,
      figure => (figure.onComplete = done),
    );
  }

  private end(callback?: (() => void) | null): void {
    // The module may no longer be active when the animation ends. The callback runs all the same.
    if (this.module?.isActive()) mmodule.hideModule(ModuleName.TransitionAniModule);
    callback?.();
  }
}

/*
 * Shows either a picture or a queue of spine animations on one figure that is created once and
 * reused. For a figure, a finished load leads to the first animation, each completion starts the
 * next, and the end of the queue hides the panel and reports to the opener. The load callbacks
 * compare the module's current data with the data they were started for, so a late asset cannot
 * disturb a newer showing.
 */
import { SceneNode, Skeleton } from '#src/engine';
import { fClass, FViewBinder, mload, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { CompAnimationUIGui } from '#src/gen/gui/Common';

type Data = OpenData<'AnimationModule'>;

/** Plays one animation or several in a row, or shows a picture, over the current screen. */
@fClass('AnimationModule')
export class AnimationModule extends CompPanelUIBase<CompAnimationUIGui, Data> {
  override guiCls = CompAnimationUIGui;
  override binderCls = AnimationBinder;
  override defData: PanelOptions = { showMask: false, showChatBtn: false };

  protected override beforeShow(): void {
    // Set before the base class runs its own step; `!!` writes false again when the next opening
    // leaves the option out.
    this.defData.opaque = !!this.moduleData.opaque;
    super.beforeShow();
  }
}

@fClass('AnimationBinder')
class AnimationBinder extends FViewBinder<AnimationModule> {
  private figure!: Skeleton;

  override initViews(): void {
    const node = new SceneNode('spine');
    this.guiComp.container.addChild(node);
    this.figure = node.addComponent(Skeleton);
  }

  override update(data: Data): void {
    const { type, bundle = BundleName.Animation, aniPath } = data;
    const { m_picLoader } = this.guiComp;
    this.figure.reset();
    m_picLoader.visible = type !== mcommonConst.ANIMATION_TYPE.SPINE;
    // A picture never reaches `end`, so autoHide and complete have no effect on it.
    if (m_picLoader.visible) return mspriteUtil.setSpriteFrameFromBundle(bundle, aniPath, m_picLoader);
    const isWanted = () => this.moduleData === data && this.module.isShow();
    mload.loadSpine(
      bundle,
      aniPath,
      asset => {
        if (!isWanted()) return;
        this.figure.data = asset;
        this.start(data);
      },
      // The loader has logged it. The opener waits for the end, behind a panel that may catch all taps.
      () => isWanted() && this.end(data),
    );
  }

  private start(data: Data): void {
    const { figure, guiComp } = this;
    const { listenEvt, speedMult } = data;
    figure.node.setPosition(guiComp.width / 2, -guiComp.height / 2);
    // A missing speed or 0 plays at normal speed.
    figure.timeScale = speedMult || 1;
    figure.onEvent = name => {
      if (typeof listenEvt === 'function') listenEvt(name, figure);
      else if (listenEvt?.name === name) listenEvt.cb();
    };
    this.play(data, 0);
  }

  private play(data: Data, index: number): void {
    const { figure } = this;
    // One name or a list both work. With two names, index 2 finds nothing and ends the queue.
    const name = [data.aniName].flat()[index];
    if (!name) return this.end(data);
    // A single vMirror value flips only the first animation, since later indexes read undefined.
    figure.node.setScale(1, [data.vMirror].flat()[index] ? -1 : 1);
    figure.onComplete = () => this.play(data, index + 1);
    // A name that does not start would never complete, so the queue moves on at once.
    if (!figure.play(name)) this.play(data, index + 1);
  }

  private end({ autoHide = true, complete }: Data): void {
    this.figure.stop();
    if (autoHide) this.module.hide();
    complete?.(this.figure);
  }

  /** When closed from outside, the completion callback does not run. */
  override beforeHide(): void {
    this.figure.stop();
  }
}

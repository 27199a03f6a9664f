import { type UiComponent, type UiObject, UiPackage, UiTween } from '#src/uikit';
import { fClass } from '../core/decorators';
import { mfConst } from '../core/mfConst';
import { mfGlobal } from '../core/mfGlobal';
import { mevent } from '../events/EventManager';
import type { AssetEntry, BundleLoadEntry } from '../load/entries';
import { Loader } from '../load/Loader';
import { loadScreen } from '../load/loadScreen';
import { mfpkg } from '../load/mfpkg';
import { mrelease } from '../load/mrelease';
import { mtrace } from '../log/mtrace';
import { mscreen } from '../utils/mscreen';
import { mview } from '../utils/mview';
import type { FViewBinder } from './FViewBinder';
import type { GameLayer } from './GameLayer';
import { ModuleEvent } from './ModuleEvent';
import { ModuleManager } from './ModuleManager';
import type { ModuleShowData } from './ScreenData';
import { ScreenState } from './ScreenState';
import { StepTimes } from './StepTimes';

const { FM_STATE: STATE, FM_SHOW_STEP: STEP } = mfConst;

type Hook = 'update' | 'beforeShow' | 'onShow' | 'beforeHide' | 'onHide' | 'onBeHide' | 'onBeVisible' | 'onDispose';

interface BinderClass {
  new (): FViewBinder;
  readonly prototype: FViewBinder;
}

/** The registry class of a UI package: tells the toolkit the package's component classes. */
interface GuiBinder {
  bindAll(): void;
}

/**
 * A screen: loads what it needs, builds its component from a UI package, shows itself on a layer, is covered and
 * uncovered, hidden and shown again. What its buttons do and what it draws is its binder's. Opened by name through
 * `mmodule`; games extend the bases of the shell, never this class.
 */
@fClass('FViewModule')
export class FViewModule<Gui extends UiComponent = UiComponent, Data extends object = object> extends ScreenState {
  // Settings for subclasses.
  bundleName = '';
  guiPackageName = '';
  /** A component's name in the package, or its "ui://" address. */
  guiResName = '';
  /** Loaded before the screen's own bundle. */
  bundles: BundleLoadEntry[] = [];
  assets: AssetEntry[] = [];
  binderCls: BinderClass | null = null;
  guiBinderCls: GuiBinder | null = null;
  /** Releases the asset list when the screen is disposed. */
  isReleaseAsset = false;
  /** For a page that is a screen of its own: the screens that may show it. It lies right above the one that does. */
  hostNames: readonly string[] = [];
  /** It celebrates something of its own: other popups wait until it has closed. */
  isMoment = false;
  /** The screen's section of the language table, set by the bases. */
  mLang: unknown = undefined;

  /** Built when first shown; none before that and once disposed. */
  guiComp!: Gui;
  /** An instance of `binderCls`; none before the screen is built and once it is disposed. */
  binder: NonNullable<this['binderCls']>['prototype'] | null = null;
  guiParent: UiComponent | null = null;
  moduleData = {} as Data & ModuleShowData;
  openAsset: AssetEntry[] | null = null;
  /** Larger means opened later; a page comes right after its host. */
  showIdx = 0;
  /** The screen whose page this is at the moment. */
  host: FViewModule | undefined;

  private readonly steps = mfGlobal.isFMStepTime ? new StepTimes() : null;
  private bCovered = false;
  private thisNew = true;
  /** Only one load runs at a time; opens requested meanwhile share it. */
  private loading = false;
  private built = false;
  private blocker: FViewModule | null = null;
  /** Set for a touch blocker, whose removal is not reported to the manager. */
  private standsIn = false;

  constructor() {
    super();
    this.steps?.mark(STEP.NEW);
  }

  /** A second construction step, when every constructor has run. */
  ctor(): void {}

  // ---- what the manager sets ----

  setShowIdx(index: number): void {
    this.showIdx = index;
    if (this.blocker) this.blocker.showIdx = index;
  }
  /** Whether the manager made the object for this open. */
  setThisNew(isNew: boolean): void {
    this.thisNew = isNew;
  }

  // ---- what a kind of screen answers ----

  /** Covers the screens below. */
  hideOther(): boolean {
    return false;
  }
  /** A full screen above may hide this one. */
  fullCanHideMe(): boolean {
    return true;
  }
  /** The manager counts it among the opening screens. */
  isAddOpenIng(): boolean {
    return true;
  }

  // ---- show ----

  show(layer: UiComponent, data: Data & ModuleShowData = {} as Data & ModuleShowData): void {
    this.warnModule('show', data);
    this.instanceName = data.instanceName;
    this.guiParent = layer;
    this.moduleData = data;
    this.setFlag(mfConst.MODULE_DATA_UPDATE);
    if (this.isOpening) {
      this.warnModule('show module is open ing!!!');
      return this.updateUIDataIfUIInit(); // a screen that is still opening shows the latest data
    }
    if (this.isDispose) return this.warnModule('show module has disposed or disposeing should not call this!!!');
    if (this.isCloseing) {
      this.warnModule('call show but module is close ing!!!,should stop hide animation now');
      this.stopHideAnimation();
    }
    this.nState = STATE.OPENING;
    this.bCovered = false;
    this.setFlag(mfConst.MODULE_SHOW_NOW | mfConst.MODULE_SHOW_ANI_OVER);
    if (this.built) return this.step(() => this.onUIInit())();
    this.addSwallowTouch();
    this.loadAssets();
  }

  /** Adds a placeholder to the layer that blocks all touches while the screen loads. */
  protected addSwallowTouch(): void {
    this.removeSwallowTouch();
    const blocker = new FViewModule();
    blocker.standsIn = blocker.opaque = true;
    blocker.node.name = blocker.name = blocker.moduleName = this.moduleName;
    blocker.showIdx = this.showIdx;
    blocker.onClick(() => this.warnModule('is open ing ,can not touch through###'));
    this.guiParent!.addChild(blocker);
    mview.setSizeByParent(blocker);
    this.blocker = blocker;
  }

  /** Nothing of it is to be seen yet. */
  get isLoading(): boolean {
    return this.isOpening && !!this.blocker;
  }

  private removeSwallowTouch(): void {
    this.blocker?.dispose();
    this.blocker = null;
  }

  // ---- loading, one step after another; each answers once ----

  private loadAssets(): void {
    if (this.loading) return;
    this.loading = true;
    this.steps?.mark(STEP.CFG_START);
    if (this.hasFlag(mfConst.MODULE_ASSET_OVER)) return this.checkBundleLoaded();
    this.setFlag(mfConst.MODULE_ASSET_ING);
    Loader.get().load(
      this.getFormatAsset(),
      this.step(() => this.onAssetLoadOver()),
      this.step((percent: number, done: number, total: number) => this.onLoadAssetProgress(percent, done, total)),
      this.step((error: Error) => this.openFailed('assets', error)),
    );
  }

  /** The asset list, made once and kept for its release. */
  protected getFormatAsset(): AssetEntry[] {
    return (this.openAsset ??= this.assets.slice());
  }

  protected onLoadAssetProgress(_progress: number, _completedCount: number, _totalCount: number): void {}

  protected onAssetLoadOver(): void {
    this.steps?.mark(STEP.CFG_END);
    this.clearFlag(mfConst.MODULE_ASSET_ING);
    this.setFlag(mfConst.MODULE_ASSET_OVER);
    this.checkBundleLoaded();
  }

  private checkBundleLoaded(): void {
    if (!this.bundleName || !this.guiPackageName || !this.guiResName) {
      return this.openFailed('not define module bundleName guiPackageName or guiResName!!!');
    }
    this.steps?.mark(STEP.BUNDLE_START);
    loadScreen(
      this,
      this.step((share: number, done: number, total: number) => this.onLoadAssetProgress(share, done, total)),
      this.step(() => this.createGui()),
      this.step((error: Error) => this.openFailed('bundles', error)),
    );
  }

  private createGui(): void {
    this.steps?.mark(STEP.BUNDLE_END);
    if (!this.isOpening) {
      this.loading = false; // hidden meanwhile: the next show builds
      return;
    }
    this.steps?.mark(STEP.CREATE_UI_START);
    this.guiBinderCls?.bindAll();
    const gui = mfpkg.createFromPkg<Gui>(this.guiPackageName, this.guiResName);
    if (!gui) return this.openFailed('component');
    gui.node.name = gui.item?.name ?? gui.node.name;
    this.guiComp = gui;
    const { width, height } = mscreen.stageSize;
    this.setSize(width, height);
    this.addChild(gui);
    this.initDefViews();
  }

  /** Bases build their own parts first, then call this. One that cannot build them calls `openFailed`. */
  protected initDefViews(): void {
    this.onDefViewOver();
  }

  protected onDefViewOver(): void {
    this.step(() => {
      this.initViews();
      this.adjustUIToCenter();
      if (this.binderCls) this.binder ??= new this.binderCls();
      this.bindViews();
      this.addEvents();
      UiPackage.whenPictured(this.step(() => this.onBuilt()));
    })();
  }

  private onBuilt(): void {
    this.loading = false;
    this.built = true;
    this.onUIInit();
  }

  /** Reports the failure, removes the screen and unblocks touches. The next open starts from scratch. */
  protected openFailed(reason: string, error?: Error): void {
    mtrace.error(this.moduleName, 'open failed:', reason, error ?? '');
    const { moduleName, moduleData, guiParent, isOpening } = this;
    this.attempt('hide', () => this.hide()); // callers waiting for the close are still notified
    this.dispose();
    if (error && isOpening)
      ModuleManager.instanceJustGet()?.dispatchEventWith(ModuleEvent.MODULE_LOAD_FAILED, {
        moduleName,
        moduleData,
        layer: guiParent!.name as GameLayer,
      });
  }

  protected initViews(): void {}

  private adjustUIToCenter(): void {
    mview.setSizeByParent(this.guiComp);
    const top = (this.guiComp as { m_topNode?: UiObject }).m_topNode;
    if (top) mview.lower(top);
  }

  protected bindViews(): void {
    this.binder?.bindView(this);
  }

  protected addEvents(): void {}

  protected removeEvents(): void {
    mevent.removeEvent(this);
  }

  // ---- on stage ----

  private onUIInit(): void {
    if (!this.hasFlag(mfConst.MODULE_SHOW_NOW) || !this.isOpening) {
      this.logModule('not open ing or not isShowNow!!! will remove self==>');
      return takeOff(this);
    }
    this.setFlag(mfConst.MODULE_UI_INIT);
    this.steps?.mark(STEP.CREATE_UI_END);
    this.addToParent();
    this.updateZIndex();
    this.updateUIDataIfUIInit();
    if (this.isOpening) this.beforeShow(); // with nothing to show it closes while it is filled
  }

  protected addToParent(): void {
    this.removeSwallowTouch();
    if (!this.isOpening) return this.warnModule('not opening will return');
    this.guiParent!.addChild(this);
    this.visible = true;
    mview.setSizeByParent(this);
  }

  protected updateZIndex(): void {
    this.parent?.setChildIndex(this, this.parent.numChildren - 1);
  }

  private updateUIDataIfUIInit(): void {
    const ready = mfConst.MODULE_ASSET_OVER | mfConst.MODULE_DATA_UPDATE | mfConst.MODULE_UI_INIT;
    if ((this.nFlag & ready) !== ready) return;
    this.clearFlag(mfConst.MODULE_DATA_UPDATE);
    this.tell('update');
    this.updateUIData();
  }

  /** Redraws from `moduleData`. */
  protected updateUIData(): void {}

  protected beforeShow(): void {
    this.steps?.mark(STEP.SHOW_ANI_START);
    this.tell('beforeShow');
    this.clearFlag(mfConst.MODULE_SHOW_ANI_OVER);
    this.playShowAnimation();
  }

  /** Ends in `onShowAnimationComplete`. */
  protected playShowAnimation(): void {
    if (!this.isOpening) {
      this.logModule('is not opening will close self');
      return this.hideImmediately();
    }
    this.onShowAnimationComplete();
  }

  protected onShowAnimationComplete(): void {
    if (!this.isOpening) return this.warnModule('not open ing will hide and return');
    this.setFlag(mfConst.MODULE_SHOW_ANI_OVER);
    this.onShow();
  }

  /** Leaves the screen as it stands at that moment. */
  protected stopShowAnimation(): void {
    UiTween.killOf(this);
    this.setFlag(mfConst.MODULE_SHOW_ANI_OVER);
  }

  /** Puts the screen where its show animation would have ended. */
  protected skipShowAnimation(): void {
    this.alpha = 1;
  }

  protected onShow(): void {
    this.steps?.mark(STEP.SHOW_ANI_END);
    this.nState = STATE.OPENED;
    this.warnModule('onShow');
    const manager = ModuleManager.instanceJustGet();
    manager?.removeFromOpenIng(this);
    this.steps?.print(this.logger, this.who, this.thisNew);
    this.tell('onShow');
    this.attempt('showCallback', () => this.moduleData.showCallback?.());
    manager?.moduleOnShow(this);
  }

  // ---- hide ----

  /** With `skipCloseCb`, the close callback never runs. */
  hide(skipCloseCb = false): void {
    if (this.isCloseOrDispose) return this.warnModule('is close ing!!! will return==>');
    this.removeSwallowTouch();
    this.warnModule('hide');
    this.stopShowAnimation();
    this.stopHideAnimation();
    this.nState = STATE.CLOSEING;
    this.killTweenTargets();
    this.beforeHide();
    if (!this.isCloseing) return; // a listener has opened it again
    if (skipCloseCb) this.moduleData.closeCallback = null;
    this.hideViews();
  }

  protected beforeHide(): void {
    this.tell('beforeHide');
    UiTween.killOf(this);
    ModuleManager.instanceJustGet()?.moduleBeforeHide(this);
  }

  protected hideViews(): void {
    this.clearFlag(mfConst.MODULE_SHOW_NOW);
    this.playHideAnimation();
  }

  /** Ends in `onHideAnimationComplete`. */
  protected playHideAnimation(): void {
    this.onHideAnimationComplete();
  }

  protected stopHideAnimation(): void {}

  protected onHideAnimationComplete(): void {
    if (!this.isCloseing) return;
    const data = this.moduleData; // a listener may open the screen again, with data of its own
    takeOff(this);
    this.onHide();
    this.callCloseCb(data);
  }

  protected onHide(): void {
    this.nState = STATE.CLOSED;
    this.warnModule('onHide');
    const manager = ModuleManager.instanceJustGet();
    manager?.removeFromOpenIng(this);
    this.timers.stopAll();
    this.bCovered = false;
    this.tell('onHide');
    manager?.moduleOnHide(this);
  }

  /** Without animation, without its close callback, and without uncovering what lies below. */
  hideImmediately(): void {
    if (this.isCloseOrDispose) return;
    this.warnModule('hideImmediately');
    this.removeSwallowTouch();
    this.stopShowAnimation();
    this.stopHideAnimation();
    this.moduleData.closeCallback = null;
    this.nState = STATE.CLOSEING;
    this.onHideAnimationComplete();
  }

  /** Takes it off its layer; it may be shown again. */
  removeSelf(): void {
    this.warnModule('removeSelf');
    takeOff(this);
  }

  protected callCloseCb(data: ModuleShowData = this.moduleData): void {
    const { closeCallback, closeTarget } = data;
    if (!closeCallback) return;
    data.closeCallback = null;
    if (closeTarget && !closeTarget.isValid) this.warnModule('closeTarget is not valid');
    else this.attempt('closeCallback', closeCallback);
  }

  // ---- covered by a full screen ----

  setBeFullCover(isCovered: boolean): void {
    this.warnModule('setBeFullCover', isCovered, 'bCovered:', this.bCovered);
    if (isCovered === this.bCovered) return;
    this.bCovered = isCovered;
    if (!isCovered) {
      this.visible = true;
      return this.onBeVisible();
    }
    if (this.isCloseing) {
      this.stopHideAnimation();
      return this.onHideAnimationComplete();
    }
    if (!this.fullCanHideMe()) return;
    if (this.isOpening) {
      if (this.hasFlag(mfConst.MODULE_SHOW_ANI_OVER)) {
        this.bCovered = false; // still opening: it is covered once it has shown
        return;
      }
      this.warnModule('showAni not over will kill and set complete');
      this.stopShowAnimation();
      this.skipShowAnimation();
      this.onShowAnimationComplete();
    }
    // A show listener may have closed the screen.
    if (!this.bCovered || !this.isOpened) return;
    this.visible = false;
    this.onBeHide();
  }

  protected onBeVisible(): void {
    this.warnModule('onBeVisible');
    this.tell('onBeVisible');
  }

  protected onBeHide(): void {
    this.warnModule('onBeHide');
    this.tell('onBeHide');
  }

  // ---- end ----

  override dispose(): void {
    if (this.isDispose) return this.warnModule('is dispose ing!!! will return==>');
    this.removeSwallowTouch();
    this.nState = STATE.DISPOSEING;
    this.killTweenTargets();
    this.beforeDispose();
    this.warnModule('dispose 是否销毁资源=>', this.isReleaseAsset);
    this.binder?.dispose();
    this.removeEvents();
    super.dispose();
    this.releaseAssets();
    this.callCloseCb();
    this.openAsset = this.binder = this.guiParent = null;
    this.host = undefined;
    this.guiComp = undefined!;
    this.moduleData = {} as Data & ModuleShowData;
    if (!this.standsIn) ModuleManager.instanceJustGet()?.moduleOnDispose(this);
  }

  protected beforeDispose(): void {
    ModuleManager.instanceJustGet()?.moduleBeforeDispose(this);
  }

  protected releaseAssets(): void {
    if (this.isReleaseAsset && this.openAsset) mrelease.releaseEntries(this.openAsset);
  }

  /** The toolkit calls this from within the disposal, when the children have gone. */
  protected override onDispose(): void {
    this.warnModule('onDispose');
    if (!this.standsIn) ModuleManager.instanceJustGet()?.removeFromOpenIng(this);
    this.timers.stopAll();
    this.tell('onDispose');
    this.nState = STATE.DISPOSED;
    this.nFlag = 0;
  }

  /** Wraps an opening step: it is skipped if the screen is gone, and an exception ends the opening state. */
  private step<Args extends unknown[]>(fn: (...args: Args) => void): (...args: Args) => void {
    return (...args) => {
      if (this.isValid && !this.attempt('opening', () => fn(...args)) && (this.isOpening || this.loading))
        this.openFailed('a step broke');
    };
  }

  private tell(hook: Hook): void {
    const { binder } = this;
    if (binder) this.attempt(hook, () => binder[hook](this.moduleData));
  }
}

/** A hidden screen does not follow its layer's size. */
function takeOff(screen: FViewModule): void {
  screen.removeFromParent();
  screen.clearRelations();
}

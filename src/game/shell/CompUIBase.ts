import {
  type AnyEventFunc,
  type EventFunc,
  type CapturedTouch,
  fClass,
  type FSingleBase,
  FViewModule,
  LangManager,
  Listeners,
  mapplicationEvent,
  mclass,
  mevent,
  mfpkg,
  mfunc,
  mlang,
  mlangConst,
  mmoduleEvent,
  mtrace,
  mview,
  type PropertyFunc,
} from '#src/framework';
import type { CompBottomWithBackGui } from '#src/gen/gui/Loading';
import type { LangTable } from '#src/gen/lang';
import { type UiComponent, type UiEvent, type UiObject, UiPackage } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { GUIDE_EVENT_ID } from '#src/game/features/guide/GuideEvent';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import type { CompTopExt } from '#src/game/widgets/components/CompTopExt';
import { muiUtil } from './UIUtil';

/** A screen's options. Each is read when it is needed, so a screen may change it later. */
export interface ScreenOptions {
  /** Taps on empty areas stop here; true unless set. */
  opaque?: boolean;
  /** While the screen loads, its layer takes no taps; true unless set. */
  openTouchSwallow?: boolean;
  /** The floating chat button, once chat is unlocked; true unless set. */
  showChatBtn?: boolean;
  /** The player's bar. */
  showLobbyTop?: boolean;
  /** The player's bar shows only the amounts. */
  notShowHead?: boolean;
  /** The back button. */
  showBack?: boolean;
  /** A tap on the bare background closes the screen. */
  emptyClose?: boolean;
  /** Closes at once when a full screen covers it. */
  disableHide?: boolean;
}

/** A component's generated class. */
export interface GuiClass<Gui extends UiComponent> {
  new (): Gui;
  readonly URL: string;
  readonly PKG: string;
}

/** Builds one standard part; calls back when the part exists or is not wanted. */
export type PartStep = (next: () => void) => void;

/** Hooks that other parts of the game run for every screen. */
type ScreenHook = (screen: CompUIBase) => void;
type UnlockHook = (screen: { fClassName: string; guiComp: UiComponent }) => void;

/**
 * The base of all game screens: standard parts, listeners that pause and end with the screen, texts and sounds.
 * Screens extend `CompFullUIBase` or `CompPanelUIBase`.
 */
@fClass('CompUIBase')
export class CompUIBase<Gui extends UiComponent = UiComponent, Data extends object = object> extends FViewModule<
  Gui,
  Data
> {
  /** Called when a screen starts to show. */
  static showHook: ScreenHook | null = null;
  /** Called when the back button is tapped. */
  static clickCloseHook: ScreenHook | null = null;
  /** Locks and hides the functions of a screen that are not open yet. */
  static updataUnlockHook: UnlockHook | null = null;

  // Settings for subclasses.
  /** Says which component of which package the screen shows; a bundle of the same name holds the package. */
  guiCls: GuiClass<Gui> | null = null;
  defData: ScreenOptions = {};
  /** The class of the feature's logic. */
  depLogic: { readonly instance: FSingleBase } | null = null;
  /** The section of the language table. */
  langKey: keyof LangTable | '' = '';
  /** Played whenever the screen shows. */
  soundId = 0;

  declare mLang: (LangTable & { '': undefined })[this['langKey']];
  /** The instance of `depLogic`. */
  logic: NonNullable<this['depLogic']>['instance'] | null = null;
  logicMap: Map<string, FSingleBase> | null = null;
  showTime = 0;
  emptyCloseMS = 350;

  compTop: CompTopExt | null = null;
  compBack: CompBottomWithBackGui | null = null;
  btnBack: UiObject | null = null;
  compChatBtn: UiObject | null = null;

  /** Its own buttons that lead back. */
  readonly exits: UiObject[] = [];
  /** Parts that open over the rest of it, as a menu does, and how they close. */
  readonly menus = new Map<UiObject, () => void>();
  /** For a question, whose buttons all answer it: what leaving it means. */
  leave: (() => void) | null = null;

  private readonly listeners = new Listeners(this);
  /** Listens to a logic while the screen is shown, covered or not. Call it in `addLogicEvents`. */
  protected readonly listen = this.listeners.listen;

  private renderComplete = true;
  /** Standard parts that are being built. */
  private onTheirWay = new Set<string>();
  /** The loading screen shows until this one does. */
  private ownsLoading = false;

  override ctor(): void {
    super.ctor();
    this.logicMap = new Map();
    const { defData, guiCls } = this;
    this.bundleName ||= guiCls?.PKG ?? '';
    this.guiPackageName ||= guiCls?.PKG ?? '';
    this.guiResName ||= guiCls?.URL ?? '';
    defData.opaque ??= true;
    defData.showChatBtn ??= true;
    defData.openTouchSwallow ??= true;
    if (!this.depLogic) return;
    this.logic = this.depLogic.instance;
    this.keepSource(this.logic);
  }

  // ---- opening ----

  override show(layer: UiComponent, data?: Parameters<FViewModule<Gui, Data>['show']>[1]): void {
    if (data?.showLoading) {
      this.ownsLoading = data.autoHideLoading ??= true;
      muiUtil.showLoading({});
    }
    super.show(layer, data);
  }

  private endLoading(): void {
    if (this.ownsLoading) muiUtil.hideLoading();
    this.ownsLoading = false;
  }

  protected override addSwallowTouch(): void {
    if (this.defData.openTouchSwallow && !this.moduleData.comesUnasked) super.addSwallowTouch();
  }

  protected override onLoadAssetProgress(progress: number, completedCount: number, totalCount: number): void {
    super.onLoadAssetProgress(progress, completedCount, totalCount);
    if (this.moduleData.showLoading)
      mevent.dispatchFEventWith(mmoduleEvent.LOAD_MODULE_ASSET_PROGRESS, { progress, completedCount, totalCount });
  }

  protected override initDefViews(): void {
    const parts: PartStep[] = [
      next => this.initDefTop(next),
      next => this.initDefBack(next),
      next => this.initChatBtn(next),
    ];
    mfunc.pipe(false, () => super.initDefViews(), parts);
  }

  protected initDefTop(next: () => void): void {
    const { showLobbyTop, notShowHead } = this.defData;
    if (!showLobbyTop) return next();
    const top = mfpkg.createFromPkg<CompTopExt>(PkgBundleName.Common, 'CompTop');
    if (!top) return this.openFailed('top bar');
    top.node.name = 'CompTop';
    this.addChild(top);
    this.compTop = top;
    // Without the head, the screen's own title stands there, which the shade would dim.
    top.m_role.visible = top.m_shade.visible = !notShowHead;
    top.addLogicEvt();
    mview.setSizeByParent(top);
    mview.lower(top.m_topNode);
    next();
  }

  protected initDefBack(next: () => void): void {
    if (!this.defData.showBack) return next();
    this.addPart<CompBottomWithBackGui>(BundleName.Loading, 'CompBottomWithBack', next, part => {
      this.compBack = part;
      this.btnBack = part.m_btnBack;
      part.m_btnBack.onClick(this.onClickBack, this);
    });
  }

  /** Tried at every show: chat may open while the screen exists. */
  protected initChatBtn(next: () => void = () => {}): void {
    const wanted = this.defData.showChatBtn && !this.compChatBtn;
    if (!wanted || !UnlockLogic.instance.isUnlockByGlobalId(GLOBAL_ID.CHAT_UNLOCK)) return next();
    this.addPart(BundleName.Common, 'CompBtnChatItem', next, part => (this.compChatBtn = part));
  }

  /** Builds a part over several frames and lays it over the screen, as large as that. Without it the screen still opens. */
  protected addPart<T extends UiObject>(
    bundle: string,
    component: string,
    next: () => void,
    take: (part: T) => void,
  ): void {
    if (this.onTheirWay.has(component)) return next();
    this.onTheirWay.add(component);
    const done = (part?: T) => {
      this.onTheirWay.delete(component);
      if (part) {
        mview.setSizeByParent(part);
        take(part);
      }
      next();
    };
    mfpkg.createFromBPAndParent<T>(bundle, bundle, component, this, done, true, () => done());
  }

  protected override bindViews(): void {
    this.initLang();
    super.bindViews();
    this.binder?.updateLang();
    // Not in `addEvents` or `addLogicEvents`, so that an override of those needs no `super`.
    this.addClick();
    this.listen(LangManager.instance, mlangConst.LANG_CHANGE, this.onLangChange);
    this.addLogicEvents();
  }

  protected initLang(): void {
    if (this.langKey) this.mLang = mlang.text(this.langKey) as typeof this.mLang;
  }

  protected onLangChange(): void {
    this.initLang();
    this.binder?.updateLang();
  }

  protected addClick(): void {
    this.onClick(this.onClicKSelf, this, 0, undefined, true);
  }

  /** Where the module listens to logics. Runs once, after the binder's `addEvents`. */
  protected addLogicEvents(): void {}

  protected override updateUIData(): void {
    super.updateUIData();
    this.updateTopData();
  }

  updateTopData(): void {
    this.compTop?.updateData();
  }

  protected override beforeShow(): void {
    this.showTime = Date.now();
    this.setOpaque(!!this.defData.opaque);
    this.enableListeners(true);
    UiPackage.whenPictured(() => this.endLoading());
    this.initChatBtn();
    super.beforeShow();
    this.updateUIUnlock();
    CompUIBase.showHook?.(this);
  }

  setOpaque(flag: boolean): void {
    this.opaque = flag;
    if (this.guiComp) this.guiComp.opaque = flag;
  }

  updateUIUnlock(): void {
    const { fClassName, guiComp } = this;
    if (guiComp) CompUIBase.updataUnlockHook?.({ fClassName, guiComp });
  }

  // ---- covered, uncovered ----

  protected override onBeVisible(): void {
    super.onBeVisible();
    this.updateUIUnlock();
  }

  protected override onBeHide(): void {
    super.onBeHide();
    if (this.defData.disableHide) this.onDisableHide();
  }

  protected onDisableHide(): void {
    this.warnModule('onDisableHide', this.isCloseing, this.isClosed);
    this.hideImmediately();
  }

  // ---- closing ----

  /** It hears of taps on everything in it, but only those on the bare background are meant for it. */
  override get takesClicks(): boolean {
    return false;
  }

  protected onClicKSelf(event: UiEvent): void {
    const { initiator } = event;
    const isBare = initiator === this || initiator === this.guiComp;
    if (isBare && this.closesBeside) this.onClickEmptyClose();
  }

  /** Whether a tap on the bare background leaves it. */
  get closesBeside(): boolean {
    return !!(this.defData.emptyClose || this.moduleData.emptyClose);
  }

  checkCanCloseByEmpty(): boolean {
    return Date.now() - this.showTime >= this.emptyCloseMS;
  }

  protected onClickEmptyClose(): void {
    if (this.checkCanCloseByEmpty()) this.hide();
  }

  protected onClickBack(): void {
    mevent.dispatchFEventWith(GUIDE_EVENT_ID.UPDATE_GUIDE_NEXT);
    CompUIBase.clickCloseHook?.(this);
    this.hide();
  }

  /** The button leaves the screen, and so does Escape: never give it to one that does more than that. */
  leaveBy(button: UiObject, leave = (): void => this.hide()): void {
    button.onClick(() => leave());
    this.exits.push(button);
  }

  /** While the part is seen, going back closes it and not the screen. */
  addMenu(part: UiObject, close = (): void => void (part.visible = false)): void {
    this.menus.set(part, close);
  }

  protected override hideViews(): void {
    this.endLoading(); // it may never have shown
    this.enableListeners(false);
    super.hideViews();
  }

  override hideImmediately(): void {
    this.endLoading();
    this.enableListeners(false);
    super.hideImmediately();
  }

  // ---- listeners on logics: on while the screen shows, gone with it ----

  private enableListeners(flag: boolean): void {
    for (const source of this.logicMap?.values() ?? []) {
      source.enableTarget(this, flag);
      if (this.binder) source.enableTarget(this.binder, flag);
    }
    this.listeners.enable(flag);
    this.binder?.listeners.enable(flag);
    this.compTop?.enableEvt(flag);
  }

  /** The long form of `listen`: the handler gets the event itself, and can be removed again. */
  addLogicEvt<Name extends string>(
    source: FSingleBase | null,
    target: object,
    name: Name,
    handler: EventFunc<Name>,
  ): void {
    if (!source) return mtrace.error('addLogicEvt logic should not be null!!!');
    source.addEvent(target, name, handler);
    this.keepSource(source);
  }

  removeLogicEvt(source: FSingleBase | null, target: object, name: string, handler: AnyEventFunc): void {
    if (!source) return mtrace.error('removeLogicEvt logic should not be null!!!');
    source.removeEvent(target, name, handler);
    this.forgetSource(source, target);
  }

  /** For values that change one by one, as the player's attributes; the handler gets the new value. */
  addLogicPropertyEvt<Value = number>(
    source: FSingleBase | null,
    key: string,
    target: object,
    id: string | number,
    handler: PropertyFunc<Value>,
  ): void {
    if (!source) return mtrace.error('addLogicPropertyEvt logic should not be null!!!');
    source.addPropertyChangeFunc(key, id, handler, target);
    this.keepSource(source);
  }

  removeLogicPropertyEvt(
    source: FSingleBase | null,
    key: string,
    target: object,
    id: string | number,
    handler: AnyEventFunc,
  ): void {
    if (!source) return mtrace.error('removeLogicPropertyEvt logic should not be null!!!');
    source.removePropertyChangeFunc(key, id, handler, target);
    this.forgetSource(source, target);
  }

  private keepSource(source: FSingleBase): void {
    this.logicMap?.set(mclass.getClassName(source), source);
  }
  private forgetSource(source: FSingleBase, target: object): void {
    if (!source.hasEventByTarget(target)) this.logicMap?.delete(mclass.getClassName(source));
  }

  /** Listens to every touch of that type anywhere on the stage, until the screen is disposed. */
  addAnyTouchCapture(touchType: string, handler: (data: CapturedTouch) => void, target: unknown): void {
    mevent.addEvent(this, mapplicationEvent.CAPTURE_TOUCH, event => {
      if (event.data.evt.type === touchType) handler.call(target, event.data);
    });
  }

  // ---- whether a screen that fills itself over several frames is done ----

  isRenderComplete(): boolean {
    return this.renderComplete;
  }
  setRenderNotStart(): void {
    this.renderComplete = false;
  }
  setRenderComplete(): void {
    this.renderComplete = true;
  }

  // ---- end ----

  override dispose(): void {
    if (!this.isDispose) this.clearClick();
    super.dispose();
  }

  protected override removeEvents(): void {
    super.removeEvents();
    for (const source of this.logicMap?.values() ?? []) {
      source.enableTarget(this, false);
      source.removeByTarget(this);
    }
    this.listeners.clear();
    this.compTop?.removeEvent();
    this.logicMap?.clear();
  }

  protected override onDispose(): void {
    super.onDispose();
    this.logic = null;
    this.logicMap = null;
  }
}

declare module '#src/framework/screen/ScreenData' {
  interface ModuleShowData {
    /** The loading screen shows until this one does. */
    showLoading?: boolean;
    /** False leaves the loading screen up. */
    autoHideLoading?: boolean;
    /** A tap on the bare background closes the screen this time. */
    emptyClose?: boolean;
    /** No tap led to it, so taps still reach what lies below until it shows. */
    comesUnasked?: boolean;
    /** Of a panel's dim layer, this time. */
    bgAlpha?: number;
  }
}

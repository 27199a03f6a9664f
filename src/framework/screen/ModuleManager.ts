import { type SceneNode, Sprite } from '#src/engine';
import type { UiComponent } from '#src/uikit';
import { Application } from '../core/Application';
import { fClass, fSingle } from '../core/decorators';
import { FMap } from '../core/FMap';
import { FSingleBase } from '../core/FSingleBase';
import { mclass } from '../core/mclass';
import { mtrace } from '../log/mtrace';
import type { FViewModule } from './FViewModule';
import { GameLayer } from './GameLayer';
import { ModuleEvent } from './ModuleEvent';
import type { ModuleShowData, OpenData } from './ScreenData';

export type CanShowHook = (name: string, instanceName?: string) => boolean;

const keyOf = (name: string, instanceName = ''): string => name + instanceName;
const keyOfScreen = (screen: FViewModule): string => keyOf(screen.moduleName, screen.instanceName);

/** Opens, finds and closes screens by name, and covers those below a full one. Tells its listeners `ModuleEvent`s. */
@fSingle
@fClass('ModuleManager')
export class ModuleManager extends FSingleBase {
  private _mAllModules = new Map<string, FViewModule>();
  private _mOpenIngMap = new FMap<FViewModule>();
  private _nShowIdx = 0;
  private _canShowHook: CanShowHook | null = null;
  /** Replaced screens. They are disposed in the next frame, because their own handler may still be running. */
  private replaced: FViewModule[] = [];

  static override get instance(): ModuleManager {
    return this.single();
  }

  get modules(): ReadonlyMap<string, FViewModule> {
    return this._mAllModules;
  }

  /** Asked before every open. */
  setCanShowHook(hook: CanShowHook | null): void {
    this._canShowHook = hook;
  }

  // ---- open ----

  showGuiModule<Name extends string>(
    name: Name,
    data?: OpenData<Name> | null,
    layer?: GameLayer | null,
    bNew = false,
  ): void {
    if (!Application.scene) return;
    const shown: ModuleShowData = data ?? {};
    const { instanceName } = shown;
    const key = keyOf(name, instanceName);
    if (this._canShowHook && !this._canShowHook(name, instanceName)) return mtrace.log('该模块当前不可显示', name);
    const parent = this.layer(layer ?? GameLayer.UI);
    if (!parent) return;
    const old = this.getModule(name, instanceName);
    if (bNew && old) {
      mtrace.log('bNew will hide exist module', name, instanceName);
      this.drop(key, old);
      if (!this.replaced.length) this.timer.scheduleOnce(this, this.disposeReplaced);
      this.replaced.push(old);
    }
    const screen = this.newIfNotExist(name, instanceName);
    if (!screen) return mtrace.log('未找到模块====>', name);
    const left = this.panelsOver(screen);
    this.place(screen);
    mtrace.warn('showGuiModule===>', name, 'layer:', layer, 'idx:', screen.showIdx);
    if (screen.isAddOpenIng()) {
      this.dispatchEventWith(ModuleEvent.MODULE_ON_BEFORE_SHOW, name);
      this._mOpenIngMap.add(key, screen);
    }
    screen.show(parent, shown);
    // It may have declined. One that was closed before has nothing to close then, and reports nothing.
    if (!screen.isOpening && this._mOpenIngMap.get(key) === screen) this._mOpenIngMap.remove(key);
    for (const panel of left) panel.hide();
  }

  /**
   * A full screen that is open already comes up from below the panels that lie over it. They close, or they would wait
   * over whatever is seen when it closes.
   */
  private panelsOver(screen: FViewModule): FViewModule[] {
    if (!screen.isOpened || !screen.hideOther()) return [];
    const above = (this.getLayerModule() ?? []).filter(other => other.showIdx > screen.showIdx);
    above.sort((a, b) => a.showIdx - b.showIdx);
    const full = above.findIndex(other => other.hideOther());
    return above.slice(0, full < 0 ? undefined : full).filter(({ host }) => host !== screen);
  }

  /**
   * On top, with its open pages. A page goes right above its host and the host's other pages instead, below whatever
   * has opened over them.
   */
  private place(screen: FViewModule, host = this.hostFor(screen)): void {
    const screens = [...this._mAllModules.values()];
    const pagesOf = (one: FViewModule) => screens.filter(s => s.host === one && s !== screen && s.isShow());
    const index = 1 + (host ? Math.max(...[host, ...pagesOf(host)].map(s => s.showIdx)) : this._nShowIdx);
    this._nShowIdx++;
    for (const other of screens) if (other.showIdx >= index) other.setShowIdx(other.showIdx + 1);
    screen.host = host;
    screen.setShowIdx(index);
    for (const page of pagesOf(screen).sort((a, b) => a.showIdx - b.showIdx)) this.place(page, screen);
  }

  /** The topmost of the open screens that may show this page. */
  private hostFor({ hostNames }: FViewModule): FViewModule | undefined {
    const hosts = [...this._mAllModules.values()].filter(s => s.isShow() && hostNames.includes(s.moduleName));
    return hosts.sort((a, b) => b.showIdx - a.showIdx)[0];
  }

  newIfNotExist(name: string, instanceName?: string): FViewModule | null {
    const known = this.getModule(name, instanceName);
    known?.setThisNew(false);
    return known ?? this.newModule(name, instanceName);
  }

  newModule(name: string, instanceName?: string): FViewModule | null {
    const cls = mclass.getClassByName(name) as (new () => FViewModule) | null;
    if (!cls) {
      mtrace.error('not find class by name!!!', name);
      return null;
    }
    const screen = new cls();
    screen.ctor();
    screen.setThisNew(true);
    screen.instanceName = instanceName;
    this._mAllModules.set(keyOf(name, instanceName), screen);
    return screen;
  }

  // ---- find ----

  getModule(name: string, instanceName?: string): FViewModule | undefined {
    return this._mAllModules.get(keyOf(name, instanceName));
  }
  hasModule(name: string, instanceName?: string): boolean {
    return this._mAllModules.has(keyOf(name, instanceName));
  }
  /** On a layer and visible. */
  isModuleShow(name: string, instanceName?: string): boolean {
    return !!this.getModule(name, instanceName)?.isActive();
  }
  /** Neither closed nor closing; it may be loading, or covered. */
  isShowByModule(name: string, instanceName?: string): boolean {
    return !!this.getModule(name, instanceName)?.isShow();
  }
  isModuleOpened(name: string, instanceName?: string): boolean {
    return !!this.getModule(name, instanceName)?.isOpened;
  }
  isModuleOpenIng(name: string, instanceName?: string): boolean {
    return this._mOpenIngMap.has(keyOf(name, instanceName));
  }
  hasModuleOpenIng(layerName?: GameLayer): boolean {
    const opening = this._mOpenIngMap.array;
    return layerName ? opening.some(screen => screen.guiParent?.name === layerName) : opening.length > 0;
  }

  /** The screens of which nothing is to be seen yet. */
  get loading(): FViewModule[] {
    return this._mOpenIngMap.array.filter(screen => screen.isLoading);
  }

  isModuleTop(name: string, instanceName?: string, layer: GameLayer = GameLayer.UI): boolean {
    const top = this.getTopModule(layer);
    return top?.moduleName === name && (!instanceName || top.instanceName === instanceName);
  }
  getTopModule(layer: GameLayer = GameLayer.UI): FViewModule | undefined {
    return this.getLayerModule(layer)?.at(-1);
  }
  /** The n-th from the top, where the layer holds more than n. */
  getTopModuleByIndex(layer: GameLayer = GameLayer.UI, n = 1): FViewModule | undefined {
    const screens = this.getLayerModule(layer) ?? [];
    return screens.length > n ? screens.at(-n) : undefined;
  }
  /** A layer's screens from the lowest up, including those still loading. */
  getLayerModule(layer: GameLayer = GameLayer.UI): FViewModule[] | undefined {
    return Application.scene ? (this.layer(layer)?.children as FViewModule[] | undefined) : undefined;
  }

  private layer(name: GameLayer): UiComponent | undefined {
    const layer = Application.scene?.getGuiLayer(name);
    if (!layer) mtrace.error('not find layer!!!', name);
    return layer;
  }

  // ---- close ----

  hideModule(name: string, instanceName?: string): void {
    const screen = this.getModule(name, instanceName);
    if (!Application.scene || !screen?.isShow()) return;
    mtrace.log('hideModule===>', name);
    screen.hide();
  }

  disposeModule(name: string, instanceName?: string): void {
    const screen = this.getModule(name, instanceName);
    if (!screen || screen.isDispose) return;
    this.dispatchEventWith(ModuleEvent.MODULE_ON_BEFORE_HIDE, name);
    mtrace.log('disposeModule===>', name, 'intanceName', instanceName);
    screen.dispose();
  }

  /** Closes a whole layer at once; its screens stay registered. */
  removeLayerModule(layer: GameLayer = GameLayer.UI, exceptNames: string[] = []): void {
    mtrace.log('removeLayerModule===>layer:', layer, 'excepts:', exceptNames);
    for (const screen of this.getLayerModule(layer)?.slice().reverse() ?? [])
      if (!exceptNames.includes(screen.moduleName)) screen.hideImmediately();
  }

  /** Ends every screen but these. */
  hideAllModuleExcepts(exceptKeys: string[] = []): void {
    mtrace.log('hideAllModuleExcepts===>allModules:', [...this._mAllModules.keys()], 'excepts:', exceptKeys);
    for (const [key, screen] of [...this._mAllModules].reverse()) {
      if (exceptKeys.includes(key)) continue;
      mtrace.log('will hide Module===>', key);
      this.drop(key, screen);
      screen.dispose();
    }
  }

  removeAllOpenIng(): void {
    mtrace.log('removeAllOpenIng===>ings:', this._mOpenIngMap.keys);
    for (const screen of this._mOpenIngMap.array.slice().reverse()) screen.hideImmediately();
    this._mOpenIngMap.clear();
  }

  removeAllModule(): void {
    mtrace.log('removeAllModule===>');
    this.disposeReplaced();
    this.hideAllModuleExcepts();
  }

  /** Unlike `removeAllModule`, this calls the screens' close callbacks. */
  disposeAllModule(): void {
    mtrace.log('disposeAllModule===>');
    for (const screen of [...this._mAllModules.values()]) screen.dispose();
  }

  /** Closes a screen that is being replaced in the registry or removed from it. */
  private drop(key: string, screen: FViewModule): void {
    this._mAllModules.delete(key);
    screen.hideImmediately();
  }

  private disposeReplaced(): void {
    for (const screen of this.replaced.splice(0)) screen.dispose();
  }

  // ---- what screens report ----

  removeFromOpenIng(screen: FViewModule): void {
    const key = keyOfScreen(screen);
    if (screen.isDispose && this._mOpenIngMap.get(key) !== screen) return; // its successor may be opening
    this._mOpenIngMap.remove(key);
  }

  moduleOnShow(screen: FViewModule): void {
    if (screen.isOpened) this.cover(screen); // it may have closed itself as soon as it had shown
    this.dispatchEventWith(ModuleEvent.MODULE_ON_SHOW, screen.moduleName);
  }

  moduleBeforeHide(screen: FViewModule): void {
    this.dispatchEventWith(ModuleEvent.MODULE_ON_BEFORE_HIDE, screen.moduleName);
    this.uncover(screen);
  }

  moduleOnHide(screen: FViewModule): void {
    mtrace.log('模块已关闭=====>', screen.moduleName);
    this.dispatchEventWith(ModuleEvent.MODULE_ON_HIDE, {
      moduleName: screen.moduleName,
      moduleData: screen.moduleData,
    });
  }

  moduleBeforeDispose(screen: FViewModule): void {
    const key = keyOfScreen(screen);
    if (this._mAllModules.get(key) !== screen) return; // already removed
    this._mAllModules.delete(key);
    mtrace.log('模块已移除=====>', screen.moduleName, 'instanceName', screen.instanceName);
    this.uncover(screen);
  }

  moduleOnDispose(screen: FViewModule): void {
    mtrace.log('模块已销毁=====>', screen.moduleName);
    this.dispatchEventWith(ModuleEvent.MODULE_ON_DISPOSE, { moduleName: screen.moduleName });
  }

  // ---- cover ----

  /** Screens of the UI layer lie in the order of their opening, and a full one hides all below it. */
  private cover(screen: FViewModule): void {
    const layer = Application.scene?.getGuiLayer(GameLayer.UI);
    if (!layer) return;
    const screens = layer.children as FViewModule[];
    if (screens.some((s, i) => i > 0 && s.showIdx < screens[i - 1]!.showIdx)) {
      screens.sort((a, b) => a.showIdx - b.showIdx);
      layer.rebuildOrder();
    }
    if (screen.hideOther()) {
      mtrace.log('full ui show will hide other uis--->', screen.moduleName);
      for (const other of this.below(screen, screens)) other.setBeFullCover(true);
    }
    // One that took long to load may arrive below a full screen that was opened after it.
    if (screen.parent === layer && this.isCovered(screen, screens)) screen.setBeFullCover(true);
  }

  /** Shows what lies below a full screen that goes, down to the next full one. */
  private uncover(screen: FViewModule): void {
    const layer = Application.scene?.getGuiLayer(GameLayer.UI);
    if (!layer || !screen.hideOther()) return;
    const screens = layer.children as FViewModule[];
    if (this.isCovered(screen, screens)) return;
    mtrace.log('full ui close will show other uis --->', screen.moduleName);
    for (const other of this.below(screen, screens)) {
      other.setBeFullCover(false);
      if (other.hideOther()) break;
    }
  }

  /** From the top down. Returns a copy, because screens may open and close during the iteration. */
  private below(screen: FViewModule, screens: FViewModule[]): FViewModule[] {
    return screens.filter(s => s !== screen && s.showIdx < screen.showIdx).reverse();
  }

  private isCovered(screen: FViewModule, screens: FViewModule[]): boolean {
    return screens.some(s => s !== screen && s.showIdx > screen.showIdx && s.isOpened && s.hideOther());
  }

  // ---- other ----

  print(): void {
    mtrace.log('---ModuleManager-begin---');
    for (const key of this._mAllModules.keys()) mtrace.log('Modules===>', key);
    mtrace.log('---ModuleManager-end---', this._mAllModules.size);
  }

  /** Logs each drawn node of a screen. Neighbours share a draw call while their hash, shader and blend mode, is the same. */
  printAllMaterialHash(name: string): void {
    const print = (node: SceneNode): void => {
      const [part] = node.view.parts;
      if (part) {
        const hash = `${part.batcherName}/${part.blendMode}`;
        const frame = node.getComponent(Sprite)?.frame;
        const file = frame ? `${frame.bundle}/${frame.path}` : '';
        mtrace.log('name---->', node.name, 'hash:', hash, 'texture:', part.texture.source.uid, 'fileName:', file);
      }
      node.children.forEach(print);
    };
    const screen = this.getModule(name);
    if (screen) print(screen.node);
  }

  override dispose(): void {
    this.removeAllModule();
    super.dispose();
  }
}

/*
 * Holds which functions are open, applies that to screens and buttons, and evaluates table
 * conditions. Rows of the function table become entries that are built on demand once the tables
 * are loaded, and the maps by screen, module and id point at the same entry objects, so opening
 * one shows in all of them. Conditions take another path: a raw row is parsed into a list, and
 * each item is judged by the model of its type. Creating the instance also installs hooks in the
 * module manager and the screen base class.
 */
import { fClass, fSingle, FSingleBase, ModuleManager, mtrace } from '#src/framework';
import type { FunctionInfo } from '#src/gen/messages';
import type { UiComponent, UiController, UiObject } from '#src/uikit';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { CompUIBase } from '#src/game/shell/CompUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { mfunctionUnlockConst } from './FunctionUnlockConst';
import { GuideCfg } from './GuideCfg';
import { GUIDE_EVENT_ID } from './GuideEvent';
import type { UnlockCfgData, UnlockPair } from './UnlockConst';
import { UNLOCK_MODELS } from './UnlockModels';
import { munlockUtil, type UnlockCell } from './UnlockUtil';

const { WITH_LOCK, NOT_VISIBLE } = mfunctionUnlockConst.UNLOCK_SHOW_TYPE;

/** The unlock condition that many tables share. */
export interface UnlockRow {
  /**
   * May hold several conditions joined by |, matched by position with the other columns:
   * '1001|1000' with '29|3' asks for 29 of type 1001 and 3 of type 1000.
   */
  UnlockType?: UnlockCell;
  UnlockProgress?: UnlockCell;
  UnlockParam?: UnlockCell;
}

/** A function and whether it is open. All screens and buttons of the function share it. */
export interface FuncUnlockEntry {
  /**
   * Changed in place and only from false to true; no code here closes a function again.
   */
  isUnlock: boolean;
  cfg: Row<'scene_function'>;
}

type Lockable = UiObject & { setUnlock?(flag: boolean): void; m_isDefUnlock?: UiController<'yes' | 'no'> };

/**
 * Function unlocks. The server decides which functions are open; the conditions in tables are evaluated here from the
 * player's progress.
 */
@fSingle
@fClass('UnlockLogic')
export class UnlockLogic extends FSingleBase {
  private readonly panels = new Map<string, FuncUnlockEntry[]>();
  private readonly modules = new Map<string, FuncUnlockEntry>();
  private readonly functions = new Map<number, FuncUnlockEntry>();
  /**
   * What the server has listed, including ids without a row in the table.
   */
  private readonly serverMap = new Map<number, FunctionInfo>();
  /** By screen and button. */
  private readonly buttons = new Map<string, { btn: UiObject; data: FuncUnlockEntry }>();
  private _allUnlock = false;
  private built = false;

  constructor() {
    super();
    // Only the name is passed on, so the toast default of isUnlockModule applies and a refused
    // screen tells the player why.
    ModuleManager.instance.setCanShowHook(name => this.isUnlockModule(name));
    CompUIBase.updataUnlockHook = screen => this.updateUIUnlock(screen);
  }

  static override get instance(): UnlockLogic {
    return this.single();
  }

  /** The screen gate is removed until the next login. */
  override dispose(): void {
    ModuleManager.instanceJustGet()?.setCanShowHook(null);
    CompUIBase.updataUnlockHook = null;
    super.dispose();
  }

  // ---- conditions ----

  /** A condition type without a model counts as met. */
  isUnlock(type: number, progress: number, param?: readonly UnlockPair[] | string | null, toast = false): boolean {
    if (!type) return true;
    // A target of 0 would be met by anyone, so it is logged and refused instead.
    if (!progress) {
      mtrace.error('unlockType or unlockProgress undefined!', type, 'unlockProgress', progress);
      return false;
    }
    const model = UNLOCK_MODELS[type];
    const pairs = typeof param === 'string' ? toPairs(param) : param;
    // With pairs the model judges them itself. Without, the target is compared with the player's
    // value: at level 29 a target of 29 is met and 30 is not.
    if (!model || (pairs ? model.checkFunc(pairs, progress) : progress <= model.typeVFunc())) return true;
    if (toast) mpopupUtil.toast(model.tipTxtFunc(pairs ?? undefined, progress));
    return false;
  }

  isUnlockByFmt(conditions: readonly UnlockCfgData[], toast = false): boolean {
    // The single checks run without a toast, so the player gets one message that lists all
    // conditions, even those already met, and not just the first that fails.
    if (
      conditions.every(({ unlockType, unlockProgress, unlockParam }) =>
        this.isUnlock(unlockType, unlockProgress, unlockParam),
      )
    )
      return true;
    if (toast) mpopupUtil.toast(this.getAllUnlockTip(conditions));
    return false;
  }

  /** An unreadable condition counts as not met. */
  isUnlockByCfg(row: UnlockRow, toast = false): boolean {
    // Rows without a condition must not reach the parser, whose failure would count as closed.
    if (isOpenFromStart(row)) return true;
    const conditions = munlockUtil.parseUnlockCfgData(row.UnlockType, row.UnlockProgress, row.UnlockParam);
    return !!conditions && this.isUnlockByFmt(conditions, toast);
  }

  /** By a condition of the global values; nothing is open before they are there. */
  isUnlockByGlobalId(id: number, toast = false): boolean {
    if (!GameCfg.isAllInited) return false;
    // Without a value both numbers become NaN, which isUnlock treats like type 0: no condition, so
    // open.
    const [type, progress] = CommonCfg.getGlobalId(id)?.Value ?? [];
    return this.isUnlock(Number(type), Number(progress), null, toast);
  }

  getUnlockTipByUnlockType(type: number, progress: number, param?: readonly UnlockPair[]): string {
    const model = UNLOCK_MODELS[type];
    // Stricter than isUnlock: a type without a model is met there, but here it is logged and gets
    // a fallback text.
    if (model && progress) return model.tipTxtFunc(param, progress);
    mtrace.error('------>>>>解锁类型异常 ==', type, 'unlockProgress', progress);
    return '解锁类型异常';
  }

  getUnlockTipByCfg(row: UnlockRow): string {
    // A row that can't be parsed ends up as an empty tip and a logged error.
    return this.getAllUnlockTip(
      munlockUtil.parseUnlockCfgData(row.UnlockType, row.UnlockProgress, row.UnlockParam) ?? [],
    );
  }

  /** Only the last tip keeps the closing word that all tips share. */
  getAllUnlockTip(conditions: readonly UnlockCfgData[]): string {
    if (!conditions.length) mtrace.error('should not with empty condition!!!');
    const tips = conditions.map(({ unlockType, unlockProgress, unlockParam }) =>
      this.getUnlockTipByUnlockType(unlockType, unlockProgress, unlockParam),
    );
    // Cuts two characters, so a model's tip has to end in 解锁: '声望等级达到30级解锁' and '开服第3天解锁' become
    // '声望等级达到30级,开服第3天解锁'.
    return tips.map((tip, i) => (i < tips.length - 1 ? tip.slice(0, -2) : tip)).join(',');
  }

  // ---- functions ----

  /** Makes an entry for each function, once their table is there. */
  private build(): void {
    // Before the tables are in, this returns without setting the flag, so a later lookup tries
    // again.
    if (this.built || !GameCfg.isAllInited) return;
    this.built = true;
    for (const cfg of Object.values(GuideCfg.getFunctionCfgByFunctionId() ?? {})) {
      // The condition itself is not evaluated here: a function that has one stays closed until the
      // server lists it or everything is unlocked.
      const entry = { isUnlock: this._allUnlock || isOpenFromStart(cfg), cfg };
      this.functions.set(cfg.FunctionID, entry);
      this.panels.set(cfg.Panel, [...(this.panels.get(cfg.Panel) ?? []), entry]);
      for (const name of cfg.Module.filter(Boolean)) {
        // The first row that names a screen keeps it; later ones are logged and do not gate that
        // screen.
        const other = this.modules.get(name);
        if (other)
          mtrace.error(
            'cfg error,one module should just one function !!!!',
            name,
            'funcId',
            cfg.FunctionID,
            'beforeFuncId',
            other.cfg.FunctionID,
          );
        else this.modules.set(name, entry);
      }
    }
  }

  updateAllUnlock(list: readonly FunctionInfo[]): void {
    for (const info of list) {
      this.serverMap.set(info.functionId, info);
      this.updateFuncIdUnlock(info.functionId);
    }
    // Sent once after the whole list, so listeners see all its functions open.
    this.dispatchEventWith(GUIDE_EVENT_ID.UPDATE_UNLOCK);
  }

  updateFuncIdUnlock(functionId: number): void {
    this.build();
    const entry = this.functions.get(functionId);
    if (!entry) return;
    entry.isUnlock = true;
    // Redraws the button at once if its screen is up; otherwise updateUIUnlock does it when the
    // screen asks through the hook.
    const panel = ModuleManager.instance.getModule(entry.cfg.Panel);
    if (panel?.guiComp) this.unlockFunction(entry, panel.guiComp);
  }

  /** Permanent; functions added later are open too. */
  setAllUnlock(flag: boolean): void {
    // False only stops entries built later from starting open; those already opened stay so.
    // Buttons are not redrawn here, and no event is sent.
    this._allUnlock = flag;
    if (flag) for (const entry of this.functions.values()) entry.isUnlock = true;
  }
  get allUnlock(): boolean {
    return this._allUnlock;
  }

  /** Checked before any screen opens. */
  isUnlockModule(name: string, toast = true): boolean {
    this.build();
    return this.isOpen(this.modules.get(name), toast);
  }

  isUnlockByFunctionId(functionId: number, toast = false): boolean {
    this.build();
    return this.serverMap.has(functionId) || this.isOpen(this.functions.get(functionId), toast);
  }

  isFuncIdsUnlock(functionIds?: readonly number[] | null, toast = false): boolean {
    // Stops at the first closed function, so at most one toast appears. No list, or an empty one,
    // counts as open.
    return functionIds?.every(id => this.isUnlockByFunctionId(id, toast)) ?? true;
  }

  /** The button's name is that of the layout, without "m_". */
  isUnlockBtn(panel: string, name: string, toast = false): boolean {
    // Known only after unlockFunction has walked the button's screen; until then the button counts
    // as open.
    const button = this.buttons.get(`${panel}m_${name}`);
    if (!button) mtrace.warn('not unlock and no unlock cfg !!!', panel, name);
    return this.isOpen(button?.data, toast);
  }

  showNotUnlockTip(functionId: number): void {
    const tip = this.getFunctionTip(functionId);
    if (tip) mpopupUtil.toast(tip);
  }

  /** What opens the function. */
  getFunctionTip(functionId: number): string {
    // Does not build the entries itself, so before the first build the tip is empty.
    const entry = this.functions.get(functionId);
    return entry ? this.getUnlockTipByCfg(entry.cfg) : '';
  }

  /** A screen or button without a function is always open. */
  private isOpen(entry: FuncUnlockEntry | undefined, toast: boolean): boolean {
    if (!entry || entry.isUnlock) return true;
    if (toast) this.showNotUnlockTip(entry.cfg.FunctionID);
    return false;
  }

  // ---- their buttons ----

  updateUIUnlock({ fClassName, guiComp }: { fClassName: string; guiComp: UiComponent }): void {
    this.build();
    for (const entry of this.panels.get(fClassName) ?? []) this.unlockFunction(entry, guiComp);
  }

  unlockFunction(entry: FuncUnlockEntry, guiComp: UiComponent | null): void {
    const { layer, Panel, FunctionID, UnlockShow } = entry.cfg;
    const path = layer.filter(Boolean);
    if (!guiComp || !path.length) return;
    let btn: Lockable = guiComp;
    // Walks down from the screen: m_cellar, then m_door inside it. A missing node ends the walk,
    // and the button is not registered.
    for (const name of path) {
      const next = (btn as unknown as Record<string, Lockable | undefined>)[name];
      if (!next)
        return mtrace.error('------>>>节点异常 nodeName == ', name, ',functionId == ', FunctionID, ' layer:', layer);
      btn = next;
    }
    // The key is the screen plus the last node name, such as 'Innm_door', and has to match the one
    // in isUnlockBtn.
    this.buttons.set(Panel + path.at(-1), { btn, data: entry });
    // With any other UnlockShow the button keeps its looks, but it is registered all the same, so
    // callers can still ask for it.
    if (UnlockShow === NOT_VISIBLE) btn.visible = entry.isUnlock;
    else if (UnlockShow === WITH_LOCK) setLock(btn, entry.isUnlock);
  }

  /** For a way to a function whose own button is on another screen. */
  drawLock(button: Lockable, functionId: number): void {
    // The button is not remembered, so the caller has to draw it again when the function opens.
    setLock(button, this.isUnlockByFunctionId(functionId));
  }
}

function setLock(button: Lockable, isUnlock: boolean): void {
  // A button's own setUnlock goes before the controller; one with neither is left alone silently.
  if (button.setUnlock) button.setUnlock(isUnlock);
  else if (button.m_isDefUnlock) button.m_isDefUnlock.selectedPage = yesNo(isUnlock);
}

/**
 * A table cell can say "no condition" as nothing or 0, as the text '0', or as an empty list.
 */
const isOpenFromStart = ({ UnlockType }: UnlockRow): boolean =>
  !UnlockType || UnlockType === '0' || (Array.isArray(UnlockType) && !UnlockType.length);
/**
 * If the parser yields nothing, the result is still a list, so isUnlock asks the model's checkFunc
 * and does not fall back to comparing the bare target.
 */
const toPairs = (text: string): readonly UnlockPair[] => (text ? (munlockUtil.parseUnlockParam(text) ?? []) : []);

// Installs the screen gate before the first screen opens.
msessionSteps.bind({
  // Reading the property is enough: it creates the instance, whose constructor sets the hooks.
  login: () => void UnlockLogic.instance,
  unlockAll: () => UnlockLogic.instance.setAllUnlock(true),
});

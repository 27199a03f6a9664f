import { reportCaught } from '#src/engine';
import {
  Application,
  fClass,
  fSingle,
  FSingleBase,
  type GameLayer,
  mmodule,
  ModuleEvent,
  ModuleManager,
  type ModuleShowData,
  mtrace,
} from '#src/framework';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { ModuleName } from '#src/game/config/ModuleName';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { muser } from '#src/game/player/UserData';
import { msessionSteps } from '#src/game/net/SessionSteps';

/** Larger is shown earlier; any number will do. */
export const POPUP_ZINDEX = { LOWER: 0, ORDINARY: 1, HEIGHT: 5 } as const;

/** A popup that waits for its turn. */
export interface PopupEntry {
  moduleName: string;
  data: ModuleShowData | null;
  gameLayer: GameLayer | null;
  zindex: number;
  /** Asked at its turn; where it says no, the popup is dropped. */
  showCheckFunc: (() => boolean) | null;
}

const NAMES = new Set<string>(Object.values(ModuleName));
/** The delay before the level-up popup, so that the player first sees what caused it. */
const LEVEL_UP_DELAY = 0.1;

/** The popups left unshown by a lost connection, and the player they belong to. */
let left: { playerId: string; entries: PopupEntry[] } | null = null;

/**
 * Shows popups one at a time by priority, and none during a guide step, a dialogue, a fight or a loading screen. The
 * queue is checked again whenever a screen closes.
 */
@fSingle
@fClass('PopupLogic')
export class PopupLogic extends FSingleBase {
  private dataList: PopupEntry[] = [];
  /** The popup that is shown or opening. */
  private current: PopupEntry | null = null;
  private currentSeen = false;
  /** What the last connection left unshown, for as long as the new login has not asked for it again. */
  private carried: PopupEntry[] = [];
  private playerId = muser.myData?.attrInfo?.playerId ?? '';

  constructor() {
    super();
    if (left?.playerId === this.playerId) {
      this.dataList = left.entries;
      this.carried = left.entries.slice();
    }
    left = null;
    const manager = ModuleManager.instance;
    this.listen(manager, ModuleEvent.MODULE_ON_SHOW, name => {
      if (name === this._curShowAlertName) this.currentSeen = true;
    });
    this.listen(manager, ModuleEvent.MODULE_ON_HIDE, ({ moduleName }) => this.onGone(moduleName));
    this.listen(manager, ModuleEvent.MODULE_ON_DISPOSE, ({ moduleName }) => this.onGone(moduleName));
  }

  static override get instance(): PopupLogic {
    return this.single();
  }

  private get _curShowAlertName(): string | null {
    return this.current?.moduleName ?? null;
  }

  showPop(
    moduleName: string,
    data: ModuleShowData | null,
    gameLayer: GameLayer | null,
    zindex: number,
    showCheckFunc: PopupEntry['showCheckFunc'],
  ): void {
    if (!NAMES.has(moduleName)) return mtrace.error(' moduleName is not available:', moduleName);
    const entry = { moduleName, data, gameLayer, zindex, showCheckFunc };
    if (moduleName === ModuleName.UserLvUpgradeModule)
      this.timer.scheduleOnce(this, () => this._addQueue(entry), LEVEL_UP_DELAY);
    else this._addQueue(entry);
  }

  private _addQueue(entry: PopupEntry): void {
    if (this.isRepeated(entry)) return;
    if (entry.moduleName === ModuleName.PropModule && this.currentSeen && !this.isHeld() && this.isCurrentUp())
      return this.showReward(entry);
    this.dataList.push(entry);
    this.dataList.sort((a, b) => b.zindex - a.zindex);
    this.timer.scheduleOnce(this, () => this.showFirstPop());
  }

  /** A greeting comes with each login: it takes the place of the one left over, or is dropped if that was shown. */
  private isRepeated(entry: PopupEntry): boolean {
    const index = this.carried.findIndex(other => isSame(other, entry));
    const [former] = index < 0 ? [] : this.carried.splice(index, 1);
    const place = former ? this.dataList.indexOf(former) : -1;
    if (place >= 0) this.dataList.splice(place, 1);
    return !!former && place < 0;
  }

  /** Rewards skip the queue. The close callback of an earlier reward list still runs. */
  private showReward({ moduleName, data, gameLayer }: PopupEntry): void {
    const shown = mmodule.isModuleShow(moduleName) ? mmodule.getManager().getModule(moduleName)?.moduleData : null;
    const before = shown?.closeCallback;
    const after = data?.closeCallback;
    const closeCallback = before ? () => (before(), after?.()) : after;
    mmodule.showGuiModule(moduleName, { ...data, closeCallback }, gameLayer);
  }

  /** If no popup can show, a guide may start. */
  showFirstPop(): void {
    if (this.isCanShow()) this.showPopModule();
    else GuideLogic.instance.checkGuide();
  }

  private isCanShow(): boolean {
    if (this.isHeld()) return false;
    if (!this.isCurrentUp()) this.current = null;
    // The next one also waits while its screen shows something that was opened past the queue.
    const [next] = this.dataList;
    return !this.current && !!next && !isUp(next.moduleName);
  }

  /** While the line is lost, all logics are switched off. */
  private isHeld(): boolean {
    return (
      !this.isEnable() ||
      mmodule.isShowByModule(ModuleName.LoadingMainModule) ||
      GuideLogic.instance.isGuideIng() ||
      !CommonEventLogic.instance.isEventEnd() ||
      BattleLogic.instance.isFightIng
    );
  }

  /** It may have been refused, failed to load, or lie under a full screen. */
  private isCurrentUp(): boolean {
    const name = this._curShowAlertName;
    return !!name && isUp(name);
  }

  private showPopModule(): void {
    const entry = this.dataList.shift()!;
    if (!isWanted(entry)) return this.showFirstPop();
    this.current = entry;
    this.currentSeen = false;
    entry.data ??= {};
    mmodule.showGuiModule(entry.moduleName, entry.data as Record<string, unknown>, entry.gameLayer);
  }

  /** In the next frame: screens often go in groups, and the last of them may end this logic. */
  private onGone(moduleName: string): void {
    if (moduleName === this._curShowAlertName) this.timer.scheduleOnce(this, () => this.showFirstPop());
    else if (this.dataList.length) this.timer.scheduleOnce(this, () => this.isCanShow() && this.showPopModule());
  }

  override dispose(): void {
    const unseen = this.current && !this.currentSeen ? [this.current] : [];
    // A restart drops all; after a reconnect the same player goes on.
    left = Application.scene ? { playerId: this.playerId, entries: [...unseen, ...this.dataList] } : null;
    super.dispose();
  }
}

/** Rewards are told once, so two equal ones are two. */
const isSame = (a: PopupEntry, b: PopupEntry): boolean =>
  a.moduleName === b.moduleName &&
  a.moduleName !== ModuleName.PropModule &&
  JSON.stringify(a.data ?? {}) === JSON.stringify(b.data ?? {});

const isUp = (name: string): boolean => mmodule.isModuleShow(name) || mmodule.isModuleOpenIng(name);

function isWanted({ moduleName, showCheckFunc }: PopupEntry): boolean {
  try {
    return showCheckFunc?.() !== false;
  } catch (error) {
    reportCaught(error, 'check of a popup failed', moduleName);
    return false;
  }
}

msessionSteps.bind({ login: () => void PopupLogic.instance });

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
import { canJoin, joined } from '#src/game/features/reward/joinRewards';
import type { RewardPopupData } from '#src/game/features/reward/RewardConst';
import { uiTouch } from '#src/uikit';
import { muser } from '#src/game/player/UserData';
import { GameProxy } from '#src/game/net/GameProxy';
import { msessionSteps } from '#src/game/net/SessionSteps';
import type { CompPanelUIBase } from '../CompPanelUIBase';

/**
 * Larger is shown earlier; any number will do. `AT_ONCE` waits for nothing but the reward list that is up, `POWER` and
 * `TASK` for everything else that the same action has brought.
 */
export const POPUP_ZINDEX = { TASK: -2, POWER: -1, LOWER: 0, ORDINARY: 1, HEIGHT: 5, AT_ONCE: 1000 } as const;

/** A popup that waits for its turn. */
export interface PopupEntry {
  moduleName: string;
  data: ModuleShowData | null;
  gameLayer: GameLayer | null;
  zindex: number;
  /** Asked at its turn; where it says no, the popup is dropped. */
  showCheckFunc: (() => boolean) | null;
}

const { PropModule, CompHangupRewardModule, TaskTipsModule, UserLvUpgradeModule } = ModuleName;
const NAMES = new Set<string>(Object.values(ModuleName));
/** A guide step may ask for them, and the next one speaks of what they brought. */
const REWARDS: readonly string[] = [PropModule, CompHangupRewardModule];
/**
 * They greet the player in the town, and wait while another screen covers it or is about to. Of each kind only the latest
 * waits.
 */
const GREETINGS: readonly string[] = [
  ModuleName.PeakPreviousNoticeModule,
  ModuleName.ActivityPushModule,
  ModuleName.ActivityMonthlyCardModule,
  ModuleName.SwordNoticeSignModule,
  ModuleName.SwordNoticeMatchModule,
  ModuleName.ActivitySpurtTop3Module,
  ModuleName.ActivityLoginModule,
  ModuleName.FirstChargeMainUIModule,
];
/** They come when the player has closed his panels, and has seen what these brought. */
const INVITATIONS: readonly string[] = [
  ModuleName.WorldBossActLimitTip,
  ModuleName.JuntoDinnerActLimitTip,
  ModuleName.AuctionActLimitTip,
];
/**
 * Seconds until they join the queue. The player first sees what caused a new level; and before a finished task comes the
 * fight power, which waits for two seconds for more to rise.
 */
const DELAYS: Partial<Record<string, number>> = { [UserLvUpgradeModule]: 0.1, [TaskTipsModule]: 2.1 };
/** From one strip about a finished task to the next popup. The strip takes no taps and is still leaving then. */
const TASK_SECONDS = 1.37;

/** The popups left unshown by a lost connection, and the player they belong to. */
let left: { playerId: string; entries: PopupEntry[] } | null = null;

/**
 * Shows popups one at a time by priority, and none during a guide step, a dialogue, a fight, a loading screen or the
 * celebration of another screen. The queue is checked again whenever a screen closes. Gains that come while a reward
 * list is up or waits join it.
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
      else if (GREETINGS.includes(name)) this.drop(name); // the player has looked at it himself
    });
    this.listen(manager, ModuleEvent.MODULE_ON_BEFORE_SHOW, name => {
      if (manager.getModule(name)?.isMoment) this.endPower();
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
    const delay = DELAYS[moduleName];
    if (delay) this.timer.scheduleOnce(this, () => this._addQueue(entry), delay);
    else this._addQueue(entry);
  }

  private _addQueue(entry: PopupEntry): void {
    if (this.isRepeated(entry)) return;
    if (entry.moduleName === PropModule && this.takeReward(entry)) return;
    if (GREETINGS.includes(entry.moduleName)) this.drop(entry.moduleName);
    // What is tapped again until the list shows was meant for what has just been claimed.
    const top = ModuleManager.instance.getTopModule();
    if (top && REWARDS.includes(entry.moduleName) && !this.isHeld(entry)) uiTouch.changed(top);
    this.dataList.push(entry);
    this.dataList.sort((a, b) => b.zindex - a.zindex);
    this.timer.scheduleOnce(this, () => this.showFirstPop());
  }

  private drop(name: string): void {
    this.dataList = this.dataList.filter(({ moduleName }) => moduleName !== name);
  }

  /** A greeting comes with each login: it takes the place of the one left over, or is dropped if that was shown. */
  private isRepeated(entry: PopupEntry): boolean {
    const index = this.carried.findIndex(other => isSame(other, entry));
    const [former] = index < 0 ? [] : this.carried.splice(index, 1);
    const place = former ? this.dataList.indexOf(former) : -1;
    if (place >= 0) this.dataList.splice(place, 1);
    return !!former && place < 0;
  }

  /** One is up, or opens as soon as the last has closed. What goes by itself and takes no taps doesn't count. */
  get isPresenting(): boolean {
    const shown = this.isCurrentUp() ? this.current : null;
    const isMeant = (entry: PopupEntry) => entry === shown || !this.isHeld(entry);
    return (
      isUp(PropModule) ||
      [shown, ...this.dataList].some(entry => entry && entry.zindex > POPUP_ZINDEX.POWER && isMeant(entry))
    );
  }

  /** False if the reward has to wait for its turn. */
  private takeReward(entry: PopupEntry): boolean {
    const data = entry.data as RewardPopupData;
    const list = mmodule.getManager().getModule(PropModule);
    if (list?.isShow()) {
      const shown = list.moduleData as RewardPopupData;
      if (canJoin(shown, data)) open({ ...entry, data: joined(shown, data) });
      return canJoin(shown, data);
    }
    if (isUp(PropModule)) return false; // it is closing
    const isAnswered = this.currentSeen && this.isCurrentUp() && !this.isHeld(entry);
    if (isAnswered || entry.zindex === POPUP_ZINDEX.AT_ONCE) {
      this.endPower();
      open(entry);
      return true;
    }
    const { zindex } = entry;
    const waiting = this.dataList.find(
      one => one.moduleName === PropModule && one.zindex === zindex && canJoin(one.data as RewardPopupData, data),
    );
    if (waiting) waiting.data = joined(waiting.data as RewardPopupData, data);
    return !!waiting;
  }

  /** It would lie over what is celebrated now. */
  private endPower(): void {
    if (this.current?.zindex === POPUP_ZINDEX.POWER) mmodule.hideModule(this.current.moduleName);
  }

  /** If no popup can show, a guide may start. */
  showFirstPop(): void {
    if (!this.showNext()) GuideLogic.instance.checkGuide();
  }

  private showNext(): boolean {
    const next = this.next();
    if (next) this.showPopModule(next);
    return !!next;
  }

  private next(): PopupEntry | undefined {
    if (!this.isCurrentUp()) this.current = null;
    if (this.current || isUp(PropModule)) return undefined;
    const next = this.dataList.find(entry => !this.isHeld(entry));
    // It also waits while its screen shows something that was opened past the queue.
    return next && !isUp(next.moduleName, next.data?.instanceName) ? next : undefined;
  }

  /** While the line is lost, all logics are switched off. */
  private isHeld({ moduleName, zindex }: PopupEntry): boolean {
    if (zindex === POPUP_ZINDEX.AT_ONCE) return false;
    return (
      !this.isEnable() ||
      mmodule.isShowByModule(ModuleName.LoadingMainModule) ||
      (GuideLogic.instance.isGuideIng() && !REWARDS.includes(moduleName)) ||
      !CommonEventLogic.instance.isEventEnd() ||
      BattleLogic.instance.isFightIng ||
      isCelebrating() ||
      (GREETINGS.includes(moduleName) && !isInTown()) ||
      (INVITATIONS.includes(moduleName) && this.isPlayerBusy())
    );
  }

  /** In a panel, on the way to a screen, or waiting for what a tap has asked for. */
  private isPlayerBusy(): boolean {
    const top = ModuleManager.instance.getTopModule() as CompPanelUIBase | undefined;
    return (
      (!!top && (!top.isOpened || !!top.defData.showMask)) ||
      GameProxy.instance.isWaiting ||
      GameProxy.instance.isScreenAwaited ||
      this.dataList.some(({ moduleName }) => REWARDS.includes(moduleName))
    );
  }

  /** It may have been refused, failed to load, or lie under a full screen. */
  private isCurrentUp(): boolean {
    const { current } = this;
    return !!current && isUp(current.moduleName, current.data?.instanceName);
  }

  private showPopModule(entry: PopupEntry): void {
    this.dataList.splice(this.dataList.indexOf(entry), 1);
    if (!isWanted(entry)) return this.showFirstPop();
    this.current = entry;
    this.currentSeen = false;
    open({ ...entry, data: { ...entry.data, comesUnasked: !REWARDS.includes(entry.moduleName) } });
    if (!this.isCurrentUp()) return this.onGone(entry.moduleName); // refused, or with nothing to show
    if (entry.zindex === POPUP_ZINDEX.TASK) this.timer.scheduleOnce(this, () => this.endTurn(entry), TASK_SECONDS);
  }

  private endTurn(entry: PopupEntry): void {
    if (this.current !== entry) return;
    this.current = null;
    this.showFirstPop();
  }

  /** In the next frame: screens often go in groups, and the last of them may end this logic. */
  private onGone(moduleName: string): void {
    if (moduleName === this._curShowAlertName) this.timer.scheduleOnce(this, () => this.showFirstPop());
    else if (this.dataList.length)
      // One frame later than the town, which greets only while nothing covers it.
      this.timer.scheduleOnce(this, () => this.timer.scheduleOnce(this, () => this.showNext()));
  }

  override dispose(): void {
    const unseen = this.current && !this.currentSeen ? [this.current] : [];
    // The login tells the fight power as it is then.
    const entries = [...unseen, ...this.dataList].filter(({ zindex }) => zindex !== POPUP_ZINDEX.POWER);
    // A restart drops all; after a reconnect the same player goes on.
    left = Application.scene ? { playerId: this.playerId, entries } : null;
    super.dispose();
  }
}

/** Rewards are told once, so two equal ones are two. */
const isSame = (a: PopupEntry, b: PopupEntry): boolean =>
  a.moduleName === b.moduleName &&
  a.moduleName !== PropModule &&
  JSON.stringify(a.data ?? {}) === JSON.stringify(b.data ?? {});

const isUp = (name: string, instance?: string): boolean =>
  ModuleManager.instance.isModuleShow(name, instance) || ModuleManager.instance.isModuleOpenIng(name, instance);

const open = ({ moduleName, data, gameLayer }: PopupEntry): void =>
  mmodule.showGuiModule(moduleName, data as Record<string, unknown>, gameLayer);

/** And not on the way to a screen that opens with its answer. */
const isInTown = (): boolean =>
  ModuleManager.instance.isModuleTop(ModuleName.MainSceneModule) && !GameProxy.instance.isScreenAwaited;

/** Some screen shows a moment of its own. */
const isCelebrating = (): boolean =>
  [...ModuleManager.instance.modules.values()].some(
    screen => screen.isMoment && isUp(screen.moduleName, screen.instanceName),
  );

function isWanted({ moduleName, showCheckFunc }: PopupEntry): boolean {
  try {
    return showCheckFunc?.() !== false;
  } catch (error) {
    reportCaught(error, 'check of a popup failed', moduleName);
    return false;
  }
}

msessionSteps.bind({ login: () => void PopupLogic.instance });

import { reportCaught } from '#src/engine';
import { UiComponent, UiTween } from '#src/uikit';
import type { JTimer } from '../core/FSingleBase';
import { mfConst } from '../core/mfConst';
import { LOG_LEVEL, mtrace } from '../log/mtrace';
import { TimerSet } from '../timers/TimerSet';

const { FM_STATE: STATE } = mfConst;

/** What a screen keeps of itself: its name and state, its log, and the timers and tweens that end with its showing. */
export abstract class ScreenState extends UiComponent {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  moduleName: string;
  instanceName: string | undefined;

  protected readonly logger = mtrace.newTag('UI', LOG_LEVEL.INFO);
  protected nState: number = STATE.NEW;
  protected nFlag: number = mfConst.MODULE_NEW;
  protected timers = new TimerSet();
  private tweenTargets: object[] = [];

  constructor() {
    super();
    this.node.name = this.name = this.moduleName = this.fClassName;
  }

  get isOpening(): boolean {
    return this.nState === STATE.OPENING;
  }
  get isOpened(): boolean {
    return this.nState === STATE.OPENED;
  }
  get isCloseing(): boolean {
    return this.nState === STATE.CLOSEING;
  }
  get isDisposeing(): boolean {
    return this.nState === STATE.DISPOSEING;
  }
  get isDisposed(): boolean {
    return this.nState === STATE.DISPOSED;
  }
  get isClosed(): boolean {
    return this.nState === STATE.CLOSED || this.isDisposed;
  }
  get isDispose(): boolean {
    return this.nState >= STATE.DISPOSEING;
  }
  get isCloseOrDispose(): boolean {
    return this.nState >= STATE.CLOSEING;
  }
  isShow(): boolean {
    return !this.isCloseOrDispose;
  }
  /** On a layer and visible. */
  isActive(): boolean {
    return !!this.parent && this.visible;
  }

  protected hasFlag(flag: number): boolean {
    return (this.nFlag & flag) !== 0;
  }
  protected setFlag(flag: number): void {
    this.nFlag |= flag;
  }
  protected clearFlag(flag: number): void {
    this.nFlag &= ~flag;
  }

  // ---- timers and tweens ----

  /** A new timer that stops when the screen hides; start it with one of its schedule operations. */
  get timer(): JTimer {
    return this.timers.make();
  }

  /** Tweens on the target end when the screen hides. */
  addAutoKillTweenTarget(target: object): void {
    if (!this.isCloseOrDispose) this.tweenTargets.push(target);
  }

  protected killTweenTargets(): void {
    for (const target of this.tweenTargets) UiTween.killOf(target);
    this.tweenTargets = [];
  }

  // ---- log ----

  /** Runs an external callback; its exception does not abort the step. */
  protected attempt(what: string, action: () => void): boolean {
    try {
      action();
      return true;
    } catch (error) {
      reportCaught(error, this.moduleName, what, 'failed');
      return false;
    }
  }

  protected get who(): string {
    return `${this.moduleName}${this.instanceName ?? ''}==>${mfConst.FM_STATE_DESC[this.nState] ?? '销毁中'}`;
  }
  protected logModule(...values: unknown[]): void {
    this.logger.log(this.who, ...values);
  }
  protected warnModule(...values: unknown[]): void {
    this.logger.warn(this.who, ...values);
  }
}

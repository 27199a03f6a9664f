import { fClass, fSingle, FSingleBase, GameLayer, mmodule, mtrace } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { type LogType, mlogConst } from './LogConst';

export interface LogEntry {
  type: LogType;
  /** The time, the logger's tag, and what was logged. */
  msg: unknown[];
}

/** The last lines of the log, for the console in the game. */
@fSingle
@fClass('LogLogic')
export class LogLogic extends FSingleBase {
  readonly nMax = 100;
  private aInfo: LogEntry[] = [];
  private bEnable = false;
  private onAddData: ((entry: LogEntry) => void) | null = null;

  static override get instance(): LogLogic {
    return this.single();
  }

  get logList(): readonly LogEntry[] {
    return this.aInfo;
  }

  start(enable = true): void {
    this.bEnable = enable;
    mtrace.setLogHook(
      enable
        ? (_logger, method, time, tag, ...values) => this.addData(mlogConst.LOG_METHOD[method], [time, tag, ...values])
        : null,
    );
  }

  /** The console lies over all screens, unseen until the player asks for it. */
  initUI(): void {
    const { LogModule } = ModuleName;
    if (!this.bEnable) mmodule.hideModule(LogModule);
    else mmodule.showGuiModule(LogModule, null, GameLayer.Top);
  }

  addData(type: LogType, msg: unknown[]): void {
    if (this.aInfo.length >= this.nMax) this.aInfo.shift();
    const entry = { type, msg };
    this.aInfo.push(entry);
    this.onAddData?.(entry);
  }

  clearData(): void {
    this.aInfo = [];
  }

  setOnAddData(func: ((entry: LogEntry) => void) | null): void {
    this.onAddData = func;
  }
}

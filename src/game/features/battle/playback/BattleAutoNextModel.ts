/*
 * Counts down in seconds after a fight and then leaves it for the next one, or for the lobby when
 * no next function is set. The switch, the timer and the seconds left are held here, while the
 * length and the next step come from the logic's prepare data. Each tick stores the seconds left
 * and announces them by event, so a listener reads the field.
 */
import { type JTimer, mmodule, mtrace } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mbattleEvent } from '../BattleEvent';
import type { BattleLogic } from '../BattleLogic';

const RESULTS = [ModuleName.BattleWinModule, ModuleName.BattleMTResultModule];
const isResultCovered = (): boolean => RESULTS.some(name => mmodule.isModuleShow(name) && !mmodule.isModuleTop(name));

/** Counts down after a won fight and then starts the mode's next one. */
export class BattleAutoNextModel {
  autoNext: boolean;
  autoLeftSec = 0;
  private timer: JTimer | null = null;

  constructor(private readonly logic: BattleLogic) {
    this.autoNext = !!logic.prepareData?.selAutoNext;
  }

  setAutoNext(flag: boolean): void {
    if (flag === this.autoNext) return;
    this.stopNextCountdown();
    this.autoNext = flag;
    const { prepareData } = this.logic;
    // A replay makes a new model from the prepare data.
    if (prepareData) prepareData.selAutoNext = flag;
    prepareData?.nextChange?.(flag);
    if (flag) this.startNextCountdown();
  }

  /** Runs in real time, whatever the battle speed; it waits while something lies over the result. */
  startNextCountdown(): void {
    this.stopNextCountdown();
    if (!this.autoNext) return;
    let seconds = this.logic.prepareData?.autoSec ?? 0;
    this.timer = this.logic.timer.schedule(this.logic, 1, () => {
      if (isResultCovered()) return;
      // With 3 seconds the player sees 3, 2, 1 and the third tick leaves; with 0 the first tick
      // already does.
      if (--seconds > 0) this.tell(seconds);
      else this.doNext();
    });
    this.tell(seconds);
  }

  private tell(seconds: number): void {
    this.autoLeftSec = seconds;
    this.logic.dispatchEventWith(mbattleEvent.BATTLE_EVENT.AUTO_NEXT_LEFT);
  }

  stopNextCountdown(): void {
    this.timer?.stop();
    this.timer = null;
  }

  doNext(): void {
    const { logic } = this;
    if (logic.isFightIng) return mtrace.warn('战斗中,不自动战斗####');
    this.stopNextCountdown();
    // Taken before the end callback and the disposal, so the choice below does not depend on what
    // they leave in the prepare data.
    const nextFunc = logic.prepareData?.nextFunc;
    logic.battleData.battleEndFunc?.(logic.isBattleWin());
    logic.disposeBattle();
    if (nextFunc) nextFunc();
    else muiUtil.toLobby();
  }

  cleanNextAndEndFunc(): void {
    mtrace.log('cleanNextAndEndFunc=================>');
    this.logic.setFightEndFunc(null);
  }
}

import { fClass, fSingle, FSingleBase } from '#src/framework';

/** The way into every fight, and the state of the one that runs. */
@fSingle
@fClass('BattleLogic')
export class BattleLogic extends FSingleBase {
  private fighting = false;

  static override get instance(): BattleLogic {
    return this.single();
  }

  /** From a fight's start to its result. */
  get isFightIng(): boolean {
    return this.fighting;
  }

  startBattle(): void {
    this.fighting = true;
  }
  endBattleByResult(): void {
    this.fighting = false;
  }
}

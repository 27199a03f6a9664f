import { fClass, fSingle, FSingleBase } from '#src/framework';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { marenaConst } from './ArenaConst';
import { marenaEvent } from './ArenaEvent';

/** What calls the player to the arena. */
@fSingle
@fClass('ArenaRedLogic')
export class ArenaRedLogic extends FSingleBase {
  /** Defences that were lost. */
  private attacked: string[] = [];

  constructor() {
    super();
    BagLogic.instance.addItemChangeFunc(marenaConst.TicketID, this.onTicketChange, this);
    this.addRelationLogic(BagLogic.instance);
  }

  static override get instance(): ArenaRedLogic {
    return this.single();
  }

  /** No more tickets come until some are used. */
  getTicketRed(): boolean {
    const most = Number(String(CommonCfg.getGlobalId(GLOBAL_ID.ARENA_COMBAT_TICKET)?.Value[0]).split('_')[3]);
    return BagLogic.instance.getItemNumById(marenaConst.TicketID) >= most;
  }

  /** The same wherever it shows. */
  getAttackedRed(_node?: string): boolean {
    return this.attacked.length > 0;
  }
  addAttackedId(id: string): void {
    this.attacked.push(id);
    this.dispatchEventWith(marenaEvent.ARENA_BE_ATTACKED);
  }
  clearAttackedIds(): void {
    this.attacked = [];
    this.dispatchEventWith(marenaEvent.ARENA_BE_ATTACKED);
  }

  private onTicketChange(): void {
    if (this.getTicketRed()) this.dispatchEventWith(marenaEvent.ARENA_BE_ATTACKED);
  }
}

/*
 * Keeps the two reasons for a red mark: a full stock of tickets, asked of ArenaLogic each time,
 * and lost defences, listed here until they are cleared. Changes to either are told by the same
 * event, so a listener has to ask the getters again.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { marenaEvent } from './ArenaEvent';
import { ArenaLogic } from './ArenaLogic';

/** What calls the player to the arena. */
@fSingle
@fClass('ArenaRedLogic')
export class ArenaRedLogic extends FSingleBase {
  /** Defences that were lost. */
  private attacked: string[] = [];

  constructor() {
    super();
    BagLogic.instance.addItemChangeFunc(ArenaLogic.instance.globalTicket[0], this.onTicketChange, this);
    this.addRelationLogic(BagLogic.instance);
  }

  static override get instance(): ArenaRedLogic {
    return this.single();
  }

  /** No more tickets come until some are used. */
  getTicketRed(): boolean {
    return this.isTicketMax();
  }
  isTicketMax(): boolean {
    return ArenaLogic.instance.checkTicketMax();
  }

  /** The same wherever it shows. */
  getAttackedRed(_node?: string): boolean {
    return this.attacked.length > 0;
  }
  /**
   * An id added twice does no harm, as only the list's being empty or not is read.
   */
  addAttackedId(id: string): void {
    this.attacked.push(id);
    this.dispatchEventWith(marenaEvent.ARENA_BE_ATTACKED);
  }
  clearAttackedIds(): void {
    this.attacked = [];
    this.dispatchEventWith(marenaEvent.ARENA_BE_ATTACKED);
  }

  private onTicketChange(): void {
    if (this.isTicketMax()) this.dispatchEventWith(marenaEvent.ARENA_BE_ATTACKED);
  }
}

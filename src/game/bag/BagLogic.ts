import { fClass, fSingle, FSingleBase } from '../../framework';
import type { ItemListInfo } from '../../gen/messages';
import { muser } from '../player/UserData';

/** What the player owns. */
@fSingle
@fClass('BagLogic')
export class BagLogic extends FSingleBase {
  private stacks = new Map<string, ItemListInfo>();

  static override get instance(): BagLogic {
    return this.single();
  }

  /** Currencies are no stacks: the player's data tells their amount. */
  getItemNumById(itemId: number): number {
    const own = [...this.stacks.values()].filter(stack => stack.itemId === itemId);
    return own.length ? own.reduce((sum, { num }) => sum + num, 0) : muser.myData.getPlayerAttrByItemId(itemId);
  }
}

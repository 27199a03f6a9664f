// What boxes hold. The local server reads the same rules, so that a preview and its result agree.
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import type { Row } from '#src/game/config/GameCfg';

const MINUTES_AN_HOUR = 60;

/** A box is worth `Param1` hours of idle income, of the items in `Param2` to `Param5`. */
export function idleIncomeOfBox(
  box: Row<'item'>,
  rate: Row<'afk_reward'> | null | undefined,
  count: number,
): ItemNum[] {
  const perMinute = rate ? [rate.Reward1, rate.Reward2, rate.Reward3] : [];
  return [box.Param2, box.Param3, box.Param4, box.Param5]
    .flatMap(wanted => perMinute.filter(([itemId]) => itemId === wanted))
    .map(([itemId, amount]) => ({ itemId: itemId!, num: amount! * MINUTES_AN_HOUR * box.Param1 * count }));
}

/** The reward row that an optional box offers to a player of that side. */
export const optionalRewardId = (box: Row<'item'>, isHonest: boolean): number =>
  Number(isHonest ? box.Param2 : box.Param3);

/** How many of the stack one pick uses up. */
export const piecesPerPick = ({ ItemType, Param4 }: Row<'item'>): number =>
  ItemType === ITEM_TYPE.OPTIONAL_FRAG_BOX ? Math.max(1, Number(Param4)) : 1;

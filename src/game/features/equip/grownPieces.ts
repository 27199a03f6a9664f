/*
 * Finds the pieces with stars or levels among those about to be used up, and asks the player to
 * confirm by name. `askForGrown` returns true once it has asked, and the action then runs only
 * through `yesFunc`. On false the caller has to go on by itself.
 */
import { mlang, mstring } from '#src/framework';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { mpopupUtil } from '#src/game/shell/PopupUtil';

type Piece = Pick<BagStack, 'type' | 'extData' | 'cfg' | 'itemId'>;

/** Longer lists end in "…". */
const MOST_NAMED = 3;

/**
 * Missing or unreadable values count as 0.
 */
const starsOf = ({ extData }: Piece): number => Number(extData.star) || 0;
const levelOf = ({ extData }: Piece): number => Number(extData.slv) || 0;

const isGrown = (piece: Piece): boolean => piece.type === ITEM_TYPE.EQUIP && (starsOf(piece) || levelOf(piece)) > 0;

/** The least upgraded first. */
export const byGrowth = (a: Piece, b: Piece): number =>
  starsOf(a) - starsOf(b) || levelOf(a) - levelOf(b) || a.itemId - b.itemId;

function nameOf(piece: Piece): string {
  const [stars, level] = [starsOf(piece), levelOf(piece)];
  // Zero parts drop out: five stars without a level give （5星）.
  const grown = [stars && `${stars}星`, level && `+${level}`].filter(Boolean);
  return `${piece.cfg.ItemName}（${grown.join(' ')}）`;
}

/** Asks before equipment is used up that has stars or levels, and names it. False where there is none. */
export function askForGrown(pieces: readonly Piece[], yesFunc: () => void): boolean {
  // `filter` makes a new array, so sorting leaves the caller's list alone. The most upgraded come
  // first and survive the cut.
  const grown = pieces.filter(isGrown).sort(byGrowth).reverse();
  if (!grown.length) return false;
  const names = grown.slice(0, MOST_NAMED).map(nameOf).join('、') + (grown.length > MOST_NAMED ? '…' : '');
  mpopupUtil.alert({ msg: mstring.replaceString(mlang.text('KNIGHT').EQUIP.USES_UP_GROWN, names), yesFunc });
  return true;
}

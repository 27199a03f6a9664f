// Using, opening, composing and converting items. The stacks themselves are kept in base/stacks.
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { toNumbers } from '#src/game/config/ItemNum';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { idleIncomeOfBox, optionalRewardId, piecesPerPick } from '#src/game/features/bag/boxRules';
import { PacketID } from '#src/game/net/PacketID';
import { character } from '../base/character';
import { grantLookOfItem } from '../base/looks';
import { stackOf, takeFromStack } from '../base/stacks';
import type { Feature } from '../core/Feature';
import { type Goods, rewardGoods, rollReward, times, toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { type Row, tables } from '../core/Tables';

/**
 * Using an item takes two phases. A handler, found by item id in `itemUses` or else by type in
 * `USES_BY_TYPE`, checks the request and returns a function that delivers the result; the items
 * leave the stack between the two, so a refusal in the first phase costs nothing. `gives` builds
 * such handlers from functions that only work out a list of goods. Composing and converting are
 * simpler and spend before they give. Uses and compositions are then reported with `player.did`,
 * under the deeds declared here.
 */
declare module '../core/Feature' {
  interface Deeds {
    itemUsed: Goods;
    itemComposed: Goods;
  }
}

const {
  REWARD_TYPE_PLAYERSEL_BOX,
  REWARD_TYPE_RANDOM_BOX,
  REWARD_TYPE_ROLE_FRAGMENT_BOX,
  REWARD_TYPE_TRAVEL_TIME_BOX,
} = mwinTypeConst;

/**
 * `num` counts the items that leave the stack. For merged pieces and fragment boxes it is not the
 * number of rewards.
 */
interface Use {
  player: Player;
  item: Row<'item'>;
  num: number;
  param: string;
}

/** Checks a use and may refuse it. What it returns runs after the items have left the bag. */
export type ItemUse = (use: Use) => () => void;

const repeat = (count: number, roll: () => Goods[]): Goods[] => Array.from({ length: count }, roll).flat();

const gives =
  (windType: number, goodsOf: (use: Use) => Goods[]): ItemUse =>
  use => {
    // The goods, random rolls included, are settled before the items are taken, so an empty result
    // can still be refused without loss.
    const goods = goodsOf(use);
    if (!goods.length) refuse('现在还用不上');
    return () => void use.player.give(goods, windType);
  };

/** At the rate of the last finished node. */
const idleIncome = ({ player, item, num }: Use): Goods[] =>
  idleIncomeOfBox(item, tables.find('afk_reward', 'TravelID', character.of(player).travelId - 1), num);

/** `param` holds "itemId_picks" for each chosen reward, and the picks must add up. */
function picked({ player, item, param }: Use, total: number): Goods[] {
  // The reward row offered depends on the player's `MORAL` count, with zero treated like a
  // positive count.
  const offers = rewardGoods(optionalRewardId(item, player.count(ITEM_ID.MORAL) >= 0));
  const picks = param.split(',').map(entry => {
    const [itemId, count = 0] = toNumbers(entry);
    const offer = offers.find(one => one.itemId === itemId) ?? refuse('匣子里没有这样东西');
    return { offer, count };
  });
  // Each count is checked as well as the sum, since "501_5,502_-2" would also add up to 3. An
  // entry without a count falls back to 0 and is refused here.
  const isWhole = picks.every(({ count }) => Number.isInteger(count) && count > 0);
  if (!isWhole || picks.reduce((sum, { count }) => sum + count, 0) !== total) refuse('数目不对');
  return picks.flatMap(({ offer, count }) => times([offer], count));
}

/** `Param1` pieces bring one entry of the reward row `Param2`. */
function mergedAtRandom({ player, item, num }: Use): Goods[] {
  // With `Param1` at 10, 30 pieces bring three separate picks, and 25 are refused rather than
  // rounded down.
  if (num % item.Param1) refuse('数目不对');
  return repeat(num / item.Param1, () => [player.random.pick(rewardGoods(item.Param2))]);
}

const wholeBoxes = ({ player, item, num }: Use): Goods[] => repeat(num, () => rollReward(player.random, item.Param1));
const optionalBox = gives(REWARD_TYPE_PLAYERSEL_BOX, use => picked(use, use.num));
const look: ItemUse =
  ({ player, item, num }) =>
  () => {
    for (let i = 0; i < num; i++) grantLookOfItem(player, item);
    player.toast(`已使用${item.ItemName}`);
  };

/**
 * A type without an entry cannot be used directly. A fragment box divides its pieces by those
 * needed for a pick: 30 at 10 each ask for picks adding up to 3, while 25 give 2.5, which whole
 * counts cannot reach.
 */
const USES_BY_TYPE: Readonly<Partial<Record<number, ItemUse>>> = {
  [ITEM_TYPE.REWARD_BOX]: gives(REWARD_TYPE_TRAVEL_TIME_BOX, idleIncome),
  [ITEM_TYPE.ITEM_MERGE_NUM_RANDOM]: gives(REWARD_TYPE_RANDOM_BOX, mergedAtRandom),
  [ITEM_TYPE.NO_PREVIEW_TREASURE_BOX]: gives(REWARD_TYPE_RANDOM_BOX, wholeBoxes),
  [ITEM_TYPE.RANDOM_TREASURE_BOX]: gives(REWARD_TYPE_RANDOM_BOX, ({ player, item, num }) =>
    repeat(num, () => [player.random.pick(rewardGoods(item.Param1))]),
  ),
  [ITEM_TYPE.OPTIONAL_TREASURE_BOX]: optionalBox,
  [ITEM_TYPE.PRE_CAMP_BOX]: optionalBox,
  [ITEM_TYPE.OPTIONAL_FRAG_BOX]: gives(REWARD_TYPE_ROLE_FRAGMENT_BOX, use =>
    picked(use, use.num / piecesPerPick(use.item)),
  ),
  // This does not go through `gives`, because the client is also sent the list that `give`
  // returns. The boxes are therefore rolled in the second phase, after the items have left.
  [ITEM_TYPE.ACCOMPANY_ITEM]: use => () => {
    const itemList = use.player.give(wholeBoxes(use));
    use.player.push(PacketID.WS_MSG_USE_ACCOMPANY_GIFT, { itemId: use.item.ItemID, itemList });
  },
  [ITEM_TYPE.PERSONAL_TITLE]: look,
  [ITEM_TYPE.PERSONAL_BUBBLE]: look,
  [ITEM_TYPE.PERSONAL_HEAD]: look,
  [ITEM_TYPE.PERSONAL_HEAD_BOX]: look,
  [ITEM_TYPE.PERSONAL_IMAGE]: look,
};

/** By item id. A feature whose item is used from the bag adds it here. */
export const itemUses = new Map<number, ItemUse>();

function checkCount(num: number): void {
  // A negative count would pass the comparison with the stack's size and turn a cost into a gain,
  // so this check has to come before any goods move.
  if (!Number.isInteger(num) || num < 1) refuse('数目不对');
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_ITEM_USE]: (player, { uuid, num, param = '' }) => {
      const stack = stackOf(player, uuid);
      const item = tables.row('item', 'ItemID', stack.itemId);
      checkCount(num);
      if (num > stack.num) refuse(`${item.ItemName}不够`);
      const use = itemUses.get(item.ItemID) ?? USES_BY_TYPE[item.ItemType] ?? refuse('这样东西不能直接使用');
      // Whatever may refuse the use has to do so in this call; `takeEffect` runs when the items
      // are already gone.
      const takeEffect = use({ player, item, num, param });
      takeFromStack(player, uuid, num);
      takeEffect();
      player.did('spent', { itemId: item.ItemID, num });
      player.did('itemUsed', { itemId: item.ItemID, num });
      return { retCode: 0 };
    },

    [PacketID.WS_MSG_ITEM_COMPOSE]: (player, { itemId, num }) => {
      const recipe = tables.find('item_compose', 'ItemID', itemId) ?? refuse('没有这个配方');
      checkCount(num);
      // The recipe's cost is for one piece, so it is multiplied by the count, and it is paid
      // before the result is given.
      player.spend(times(toGoods(recipe.Cost), num));
      player.give([{ itemId, num }]);
      player.did('itemComposed', { itemId, num });
      return { retCode: 0, itemId, num };
    },

    /** No table says what an item breaks down into. */
    [PacketID.WS_MSG_ITEM_DECOMPOSE]: () => refuse('这样东西拆不开'),

    /** Spare ingots become ingots, one for one. */
    [PacketID.WS_MSG_ITEM_CONVERT]: (player, { sourceItemId, targetItemId, num }) => {
      // Both ids must match, which leaves a single direction: ingots cannot be turned back into
      // spare ones.
      if (sourceItemId !== ITEM_ID.INGOT_NEW || targetItemId !== ITEM_ID.INGOT) refuse('这两样不能兑换');
      checkCount(num);
      player.spend([{ itemId: sourceItemId, num }]);
      player.give([{ itemId: targetItemId, num }]);
      return {};
    },

    [PacketID.WS_MSG_ITEM_CHECK]: () => {}, // only a note that something was lacking
  },
};

// Titles, the moral floor that a title sets, reputation tiers, and the boxes of the prestige levels.
import { ITEM_ID } from '#src/game/config/ItemId';
import { CAMP } from '#src/game/config/SharedConst';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import { attrsFrom } from '../../base/attributes';
import { campOf, character, levelOf } from '../../base/character';
import { powerOf, refreshHeroes } from '../../base/heroes';
import { amountOf, setAmount } from '../../base/wallet';
import type { Feature } from '../../core/Feature';
import { type Goods, merged, rewardGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

/**
 * Raises and resets titles, pays their rewards, and keeps the moral value from falling below what
 * the held title requires. Changes to the moral item arrive through `keeper` and end in
 * `changeMoralWithinTitle`. The title itself lives in `character`, while the claimed rewards are
 * kept in `titles` and outlast a reset. Title and moral tier both feed `heroShare`, so a change in
 * either must be followed by `refreshHeroes`.
 */
const { HONEST } = CAMP;
const VETERAN_UNCLAIMED_BOXES = 2;

/**
 * Returned whole as the answer to `WS_MSG_ROLE_TITLE_DATA`, so the field names of the lists must
 * match that message.
 */
export const titles = new PlayerState('titles', () => ({
  gotExpRewardList: [] as number[],
  gotGoodTitleRewardList: [] as number[],
  gotEvilTitleRewardList: [] as number[],
  hasMetFloor: false,
}));

const titleRow = (level: number) => tables.row('title_config', 'TitleLevel', level);
const titleOf = (player: Player): number => character.of(player).title;
export const moralOf = (player: Player): number => amountOf(player, ITEM_ID.MORAL);
/**
 * Takes the first row whose minimum the moral value reaches, which relies on the rows running from
 * the highest minimum down. Below the lowest one there is no tier.
 */
const tierOf = (player: Player) => tables.rows('justval_gain').find(row => row.JusticeValMin <= moralOf(player));
/**
 * An empty pair or an item id of 0 means free and gives an empty list.
 */
const costOf = ([itemId, num = 0]: readonly number[]): Goods[] => (itemId ? [{ itemId, num }] : []);
/**
 * 3 gives 1, 2, 3. A count of zero or less gives an empty list.
 */
const upTo = (count: number): number[] => Array.from({ length: count }, (_, i) => i + 1);

/**
 * Level 7 pays 3500 silver and 10 ingots; level 10, like every tenth, pays 100 ingots beside its
 * 5000 silver.
 */
const boxOf = (level: number): Goods[] => [
  { itemId: ITEM_ID.SILVER, num: 500 * level },
  { itemId: ITEM_ID.INGOT, num: level % 10 ? 10 : 100 },
];

/** The size of the moral value that leads out of a level, on the player's side. */
function moralToLeave(player: Player, level: number): number {
  const { JusticeValGood, JusticeValEvil } = titleRow(level);
  return Math.abs(campOf(player) === HONEST ? JusticeValGood : JusticeValEvil);
}

/** A title keeps the moral value on its side, and at least as large as it took to earn the title. */
function changeMoralWithinTitle(player: Player, by: number): void {
  // Both must be read before `setAmount`, as the tier is compared with the new one afterwards.
  const [before, tier] = [moralOf(player), tierOf(player)];
  const side = before >= 0 ? 1 : -1;
  // Take a title earned at 500, a moral value of -620 and a change of +200: the side is -1 and the
  // floor 500, the result would have size 420, so it stops at -500. The minimum with the present
  // size keeps a stop from raising a value already below the floor. Without a title nothing is
  // held back, and the value may cross zero.
  const floor = titleOf(player) ? Math.min(moralToLeave(player, titleOf(player) - 1), side * before) : -Infinity;
  // Only movement towards zero can be stopped. Landing exactly on the floor counts as stopped too,
  // and so triggers the tip.
  const isStopped = side * by < 0 && side * (before + by) <= floor;
  setAmount(player, ITEM_ID.MORAL, isStopped ? side * floor : before + by);
  // Compares table rows by identity: heroes are refreshed just when the value enters another tier.
  if (tierOf(player) !== tier) refreshHeroes(player);
  if (!isStopped) return;
  const own = titles.of(player);
  // The first stop sends one tip and later stops send the other.
  player.push(own.hasMetFloor ? PacketID.WS_MSG_MORAL_MINIMIZE_AGAIN_TIP : PacketID.WS_MSG_MORAL_MINIMIZE_TIP, {});
  own.hasMetFloor = true;
}

/** Each side's reward for a title is paid once, also after a reset. */
function payTitleReward(player: Player, level: number): Goods[] {
  const isGood = campOf(player) === HONEST;
  // The camp at this moment picks the list, so the same level can be paid once for each side.
  const paid = titles.of(player)[isGood ? 'gotGoodTitleRewardList' : 'gotEvilTitleRewardList'];
  if (paid.includes(level)) return [];
  paid.push(level);
  player.push(PacketID.WS_MSG_ROLE_TITLE_DATA_UPDATA, {
    [isGood ? 'gotGoodTitleReward' : 'gotEvilTitleReward']: level,
  });
  return player.give(rewardGoods(titleRow(level)[isGood ? 'TitleRewardGood' : 'TitleRewardEvil']));
}

/**
 * The heroes draw attributes from the title's row, so write the title here rather than directly.
 */
function setTitle(player: Player, level: number): void {
  character.of(player).title = level;
  refreshHeroes(player);
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_ROLE_TITLE_DATA]: player => titles.of(player),

    [PacketID.WS_MSG_GET_EXP_REWARDS]: (player, { rewardList }) => {
      const claimed = titles.of(player).gotExpRewardList;
      // Repeated levels are dropped, or one request could be paid twice for the same box.
      const levels = [...new Set(rewardList)];
      // One unreached or already claimed level refuses the whole request before anything is
      // recorded.
      if (levels.some(level => level < 1 || level > levelOf(player))) refuse('声望还没到这一级');
      if (levels.some(level => claimed.includes(level))) refuse('已经领过了');
      claimed.push(...levels);
      player.give(levels.flatMap(boxOf), mwinTypeConst.REWARD_TYPE_PLAYER_EXP_UP);
      player.push(PacketID.WS_MSG_ROLE_TITLE_DATA_UPDATA, { gotExpRewardList: levels });
    },

    [PacketID.WS_MSG_ROLE_TITLE_LEVEL_UP]: player => {
      // The row of the title now held carries the moral value, power and cost of the next step, so
      // level 0 needs a row as well.
      const held = titleRow(titleOf(player));
      const level = held.TitleLevel + 1;
      if (!tables.find('title_config', 'TitleLevel', level)) refuse('头衔已经到顶了');
      if (Math.abs(moralOf(player)) < moralToLeave(player, held.TitleLevel)) refuse('道德值还不够');
      if (powerOf(player) < held.Power) refuse('战力还不够');
      player.spend(costOf(held.UpgradeCost));
      setTitle(player, level);
      return { level, itemList: payTitleReward(player, level) };
    },

    [PacketID.WS_MSG_ROLE_TITLE_RESET]: player => {
      const level = titleOf(player) || refuse('还没有头衔');
      player.spend(costOf(titleRow(level).ResetCost));
      setTitle(player, 0);
      // Gives back what the climb cost: from title 3 these are the upgrade costs in rows 0, 1 and
      // 2.
      const paid = merged(upTo(level).flatMap(reached => costOf(titleRow(reached - 1).UpgradeCost)));
      return { itemList: player.give(paid), goodOrEvil: campOf(player) };
    },
  },

  keeper: {
    // Claims the moral item alone, so that its changes respect the floor.
    keeps: itemId => itemId === ITEM_ID.MORAL,
    count: amountOf,
    change: (player, _itemId, by) => changeMoralWithinTitle(player, by),
  },

  // A bot's strength follows from its heroes alone.
  powerShare: player => (player.isBot ? 0 : titleRow(titleOf(player)).PowerAdd),
  heroShare: {
    of(player) {
      if (player.isBot) return [];
      // A text such as `12_30,14_5` becomes the pairs 12, 30 and 14, 5. No tier adds nothing.
      const ofTier = tierOf(player)?.GainProperty.split(',') ?? [];
      return attrsFrom([...titleRow(titleOf(player)).AttributeAdd, ...ofTier.map(entry => entry.split('_'))]);
    },
  },

  veteran(player) {
    const own = titles.of(player);
    // A level 30 veteran has boxes 1 to 28 marked as claimed and can still open 29 and 30.
    own.gotExpRewardList = upTo(levelOf(player) - VETERAN_UNCLAIMED_BOXES);
    own.gotGoodTitleRewardList = upTo(titleOf(player));
    refreshHeroes(player);
  },
};

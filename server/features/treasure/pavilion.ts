// Challenges, the talents that they pay for, and the two gift shops.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { GIFT_SHOP_TYPE_DRAW, GIFT_SHOP_TYPE_GIFT } from '#src/game/features/treasure/TreasureEquipConst';
import { PacketID } from '#src/game/net/PacketID';
import type { GiftInfo, GiftTypeInfo } from '#src/gen/fields';
import { playAffair } from '../../base/affairs';
import { requireFunction } from '../../base/functions';
import { refreshHeroes } from '../../base/heroes';
import type { Answers } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';
import { learnedTalents, rowOf, treasureOf, treasures } from './collection';
import { tallyOf } from './draws';

/**
 * The two kinds of row are told apart by the `DrawNum` column, which only the tiers of the draw
 * shop may have.
 */
type Tier = Row<'treasure_gift'> | Row<'treasure_draw_gift'>;

const FUNCTION = { TALENTS: 4032, CHALLENGES: 4033 };

/** Tiers taken, by gift id; the two shops have no id in common. */
export const treasureGifts = new PlayerState('treasureGifts', () => ({ taken: {} as Record<number, number> }));

/**
 * Points are not stored but worked out anew: what the won challenges pay, less the cost of the
 * learned talents. Wins worth 3 and 5 with talents that cost 2 and 4 leave 2.
 */
function talentInfo(player: Player) {
  const { active, talentId } = treasures.of(player);
  const won = active.flatMap(({ modelId, challenges }) =>
    tables.where('treasure_challenge', 'TreasureID', modelId).filter(row => challenges.includes(row.Challenge_star)),
  );
  const earned = won.reduce((sum, row) => sum + row.Challenge1_Talent, 0);
  return { talentId, talentValue: learnedTalents(player).reduce((left, row) => left - row.Talent_Cast, earned) };
}

/**
 * Gives the tiers of all gifts of the type, in table order. Several rows may share a `GiftID`;
 * they are the successive tiers of one gift.
 */
function tiersOf({ shopType, giftType }: GiftTypeInfo): readonly Tier[] {
  if (shopType === GIFT_SHOP_TYPE_DRAW) return tables.where('treasure_draw_gift', 'GiftType', giftType);
  return shopType === GIFT_SHOP_TYPE_GIFT
    ? tables.where('treasure_gift', 'GiftType', giftType)
    : refuse('没有这家铺子');
}

/** Draws of a type, or active treasures of an area and a quality, where 0 stands for any. */
function progressOf(player: Player, tier: Tier): number {
  if ('DrawNum' in tier) return tallyOf(player, tier.DrawType).total;
  // A pair of 2 and 0 counts the active treasures of area 2 in any quality, and 0 and 5 those of
  // quality 5 in any area. Two zeros count them all.
  const [area, quality] = tier.UnlockParam;
  const rows = treasures.of(player).active.map(rowOf);
  return rows.filter(row => (!area || row.TreasureType === area) && (!quality || row.Quality === quality)).length;
}

const giftInfo = (player: Player, tier: Tier): GiftInfo => ({
  giftId: tier.GiftID,
  progress: progressOf(player, tier),
  receiveOrder: treasureGifts.of(player).taken[tier.GiftID] ?? 0,
});

export const pavilionAnswers: Answers = {
  [PacketID.WS_MSG_TREASURE_CHALLENGE]: (player, { modelId, star, dlgId, option, param }) => {
    requireFunction(player, FUNCTION.CHALLENGES);
    const own = treasureOf(player, modelId);
    const row =
      tables.where('treasure_challenge', 'TreasureID', modelId).find(one => one.Challenge_star === star) ??
      refuse('没有这场试炼');
    if (own.star < star) refuse(`珍宝${star}星才能试炼`);
    // Each star's challenge is won once. A second entry would not add points, since `talentInfo`
    // goes by the rows, but the affair would be played again.
    if (own.challenges.includes(star)) refuse('这场试炼已经过了');
    const result = playAffair(player, row.Challenge1_AffairID, { dlgId, option, para: param });
    // Without the flag nothing is recorded, so the same star can be played on or tried again. A
    // win is stored first and then pushed, as the points are worked out from the stored list.
    if (result.eventFlag) {
      own.challenges.push(star);
      player.push(PacketID.WS_MSG_TREASURE_TALENT, talentInfo(player));
    }
    return { modelId, star, result, success: result.eventFlag ? 1 : 0 };
  },

  [PacketID.WS_MSG_TREASURE_TALENT]: talentInfo,

  [PacketID.WS_MSG_TREASURE_ACT_TALENT]: (player, { talentId }) => {
    requireFunction(player, FUNCTION.TALENTS);
    const own = treasures.of(player);
    const row = tables.find('treasure_talent', 'Talent_ID', talentId) ?? refuse('没有这项天赋');
    // Only the next id is allowed, without gaps. `learnedTalents` counts every id up to the stored
    // one, so a skipped talent would take effect and be charged as well.
    if (talentId !== own.talentId + 1) refuse('天赋要一项一项学');
    if (talentInfo(player).talentValue < row.Talent_Cast) refuse('天赋点不足');
    // No points are deducted by hand: raising the id makes `talentInfo` subtract this talent's
    // cost from now on. The heroes are refreshed afterwards, since talents feed the effects in
    // their share.
    own.talentId = talentId;
    refreshHeroes(player);
    player.push(PacketID.WS_MSG_TREASURE_TALENT, talentInfo(player));
  },

  [PacketID.WS_MSG_TREASURE_GIFT]: (player, { typeInfo }) => {
    // Keeps one entry for each gift id, as the tiers of a gift share their id. A later tier
    // replaces an earlier one but keeps its place in the list.
    const gifts = new Map(tiersOf(typeInfo).map(tier => [tier.GiftID, tier]));
    return { typeInfo, giftInfos: [...gifts.values()].map(tier => giftInfo(player, tier)) };
  },

  [PacketID.WS_MSG_TREASURE_DRAW_GIFT]: (player, { typeInfo, giftId }) => {
    const { taken } = treasureGifts.of(player);
    const order = taken[giftId] ?? 0;
    // The number of tiers taken is the index of the next one: after two, the third is offered.
    // Past the last tier there is no row, and the request is refused.
    const tier = tiersOf(typeInfo).filter(row => row.GiftID === giftId)[order] ?? refuse('这份礼已经没有了');
    // Reaching the goal does not use it up. Draws and treasures stay counted, so one total can
    // satisfy several tiers in turn.
    if (progressOf(player, tier) < ('DrawNum' in tier ? tier.DrawNum : tier.UnlockProgress)) refuse('还差一点');
    player.spend([{ itemId: ITEM_ID.INGOT, num: tier.Cast }]);
    // Stored before the reply is built, so that `receiveOrder` in it already includes this tier.
    taken[giftId] = order + 1;
    player.give(toGoods(tier.Reward), mwinTypeConst.REWARD_BAG_TYPE);
    return { typeInfo, giftInfo: giftInfo(player, tier) };
  },
};

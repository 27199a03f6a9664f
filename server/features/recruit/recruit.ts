/*
 * Serves the recruitment requests: draws of heroes from three pools, prayers for a chosen target,
 * wish lists, and rewards exchanged for draws made. They all share the `recruitment` state. A draw
 * from a hero pool passes its checks and pays first. Then `drawWithPity` picks the heroes one by
 * one and moves the counters, `countDraws` credits score, coin and exchange progress, and
 * `dealAll` hands the heroes over. A prayer pays in the same way but touches neither pity nor
 * wishes. Wishes and the record of realized ones last until a new week, while pity and totals
 * carry on.
 */
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { mrecruitConst } from '#src/game/features/recruit/RecruitConst';
import { PacketID } from '#src/game/net/PacketID';
import { campOf, levelOf } from '../../base/character';
import { announce } from '../../base/chat';
import { requireFunction } from '../../base/functions';
import { findHero, heroItem } from '../../base/heroes';
import { hasPrivilegeGift } from '../../base/privileges';
import { recharges } from '../../base/recharges';
import { weekStart } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { type Goods, merged, PLAIN_REWARD_WINDOW, times, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { vip } from '../vip';
import { recruitLuck } from '../activity/monthCards';
import { campOfHero, drawHero, drawPrayer, goodsOf, RARE, wishableHeroes } from './pools';

const { RECRUIT_XS, RECRUIT_XK, RECRUIT_JHL, RECRUIT_MX } = mrecruitConst.RECRUIT_TYPE;
const { JUSTICE, EVIL, NEUTRAL } = mrecruitConst.RECRUIT_CAMP_TYPE;
const { RECRUIT_ONCE, RECRUIT_TEN } = mrecruitConst.RECRUIT_NUM;

/** The row of `system_message` that announces a hero. */
const ANNOUNCEMENT = 1001;
const SHOP_COIN_A_DRAW = { itemId: ITEM_ID.COIN_XM, num: 2 };
/** What a hero adds to a draw's luck value, by quality. */
const LUCK: Readonly<Record<number, number>> = { 3: 1, 4: 4, 5: 16, 6: 28, 7: 40 };

export const recruitment = new PlayerState('recruit', () => ({
  /**
   * `total` is the draws from the novice pool, which closes after so many; `pity` the draws from it and the knight pool
   * since the last rare hero.
   */
  common: { total: 0, pity: 0 },
  famous: { total: 0, pity: 0 },
  ingotsSpent: 0,
  target: 0,
  /** Hero ids by slot, for each camp that has been saved. */
  wishes: {} as Record<number, number[]>,
  realized: [] as number[],
  /** Draws towards the exchange reward, by pool. */
  exchange: {} as Record<number, number>,
  /** Heroes of the last draws that the client may still have announced. */
  unannounced: [] as number[],
  /** The last ten-draw, until it has been shown in the chat. */
  unshared: null as { cfgId: number[]; oValue: number } | null,
}));

/**
 * A player of any camp but EVIL's opponent is barred from JUSTICE, so this yields one of those two
 * and never NEUTRAL.
 */
const barredCamp = (player: Player): number => (campOf(player) === JUSTICE ? EVIL : JUSTICE);
const exchangeRow = (type: number) => tables.find('summon_scoreexchange', 'SummonType', type) ?? refuse('没有这种招募');

/** Every famous-knight draw names a camp, so those two sets of counters are the same. */
function countersOf(player: Player) {
  const { common, famous, ingotsSpent } = recruitment.of(player);
  return {
    commTimes: common.pity,
    commTotalTimes: common.total,
    moneyTimes: famous.pity,
    moneyTotalTimes: famous.total,
    moneyConsume: ingotsSpent,
    campTimes: famous.pity,
    campTotalTimes: famous.total,
  };
}

/**
 * A camp without a saved list is shown as empty slots, one zero for each of its `WishNum`. These
 * zeros are built for the reply and not stored.
 */
function wishesOf(player: Player) {
  const listOf = (camp: number) =>
    recruitment.of(player).wishes[camp] ?? Array<number>(tables.row('summon_wish', 'Camp', camp).WishNum).fill(0);
  return { justRoles: listOf(JUSTICE), villainRoles: listOf(EVIL), neutralRoles: listOf(NEUTRAL) };
}

const wishInfo = (player: Player) => ({
  ...wishesOf(player),
  realizedRoles: recruitment.of(player).realized,
  wishRefreshTime: weekStart(player.game.clock.now(), 1),
});

function requirePool(player: Player, type: number): void {
  requireFunction(player, mfunctionUnlockConst.FUNC_ID.RECRUIT);
  const { OpenLv, UnlockProgress, SummonName } = tables.row('summon_base', 'SummonType', type);
  // For the prayer pool a high enough VIP level replaces the hero pool's level condition; for
  // other types `UnlockProgress` plays no part here.
  const isOpenByVip = type === RECRUIT_JHL && vip.of(player).level >= UnlockProgress;
  if (levelOf(player) < OpenLv && !isOpenByVip) refuse(`${SummonName}还没有开放`);
}

/** The ways to pay for so many draws, in the order of preference. */
function pricesOf(player: Player, type: number, num: number): Goods[] {
  // This check also bounds `num` for the callers, which use it afterwards as the number of draws
  // to make, so it has to run before any drawing.
  if (num !== RECRUIT_ONCE && num !== RECRUIT_TEN) refuse('只能招募一次或十次');
  const hasDiscount =
    type === RECRUIT_XK && num === RECRUIT_TEN && hasPrivilegeGift(player, mactivityConst.PRIVILEGE_GIFT_TYPE.RECRUIT);
  // The discount applies to the ingot price of the whole ten-draw, after multiplying, so rounding
  // happens once and not per draw. Other ways to pay keep their full price.
  return times(toGoods(tables.row('summon_base', 'SummonType', type).Cast), num).map(price =>
    hasDiscount && price.itemId === ITEM_ID.INGOT
      ? { ...price, num: Math.round(price.num * mrecruitConst.PRIVILEGE_PRICE) }
      : price,
  );
}

/** Gives the hero, or a duplicate's materials, and returns the card. */
function deal(player: Player, roleId: number) {
  // Must be read before the hero is given, because afterwards `findHero` would no longer tell a
  // new hero from a duplicate. If one ten-draw brings the same new hero twice, the first card is
  // new and the second lists materials.
  const isNew = findHero(player, roleId) ? 0 : 1;
  const received = player.give([heroItem(roleId)]);
  return { roleId, isNew, showMark: tables.row('role', 'RoleID', roleId).ShowMark, disItems: isNew ? [] : received };
}

function dealAll(player: Player, roleIds: number[]) {
  const own = recruitment.of(player);
  const roleList = roleIds.map(roleId => deal(player, roleId));
  // Keeps the newest heroes of up to two ten-draws, so the list stays bounded even if the client
  // never asks for an announcement.
  own.unannounced = [...own.unannounced, ...roleIds].slice(-2 * RECRUIT_TEN);
  return { roleList, disItems: merged(roleList.flatMap(card => card.disItems)) };
}

/**
 * Stores the new count and pushes it at once, so the client's figure follows both the draws that
 * raise it and the rewards that lower it.
 */
function setExchange(player: Player, type: number, count: number): void {
  recruitment.of(player).exchange[type] = count;
  player.push(PacketID.WS_MSG_RECRUIT_SCORE_EXCHANGE_UPDATE, { type, times: count });
}

/** A paid draw earns a point of the pool's score and some of the shop's coin, and counts towards its exchange reward. */
function countDraws(player: Player, type: number, num: number): Goods[] {
  // A row may leave out either part: without a first number in `CostScore` the pool gives no
  // score, and with a zero `SummonNum` it keeps no exchange count. The coin comes regardless, 20
  // for ten draws.
  const { CostScore, SummonNum } = exchangeRow(type);
  const earned = player.give([
    ...(CostScore[0] ? [{ itemId: CostScore[0], num }] : []),
    ...times([SHOP_COIN_A_DRAW], num),
  ]);
  if (SummonNum) setExchange(player, type, (recruitment.of(player).exchange[type] ?? 0) + num);
  countDeed(player, PROGRESS.RECRUITS, num);
  return earned;
}

/** `camp` is 0 outside the famous-knight pool. */
function drawWithPity(player: Player, type: number, camp: number): number {
  const own = recruitment.of(player);
  const counter = type === RECRUIT_MX ? own.famous : own.common;
  // Realized wishes lose their extra weight. The list is built anew for each draw, so a wish that
  // comes true on the third of ten draws no longer counts on the fourth.
  const wishes = (own.wishes[camp] ?? []).filter(roleId => !own.realized.includes(roleId));
  // The draw about to be made is included. With a `PityNum` of 10, nine draws without a rare hero
  // make the tenth a rare one.
  const onlyRare = counter.pity + 1 >= tables.row('summon_base', 'SummonType', type).PityNum;
  const { RoleID: roleId, RoleQuality } = drawHero(player.random, type, {
    onlyRare,
    camp,
    wishes,
    luck: recruitLuck(player),
  });
  // The knight pool shares the pity of `common` but must leave its total alone, since the novice
  // pool's limit is checked against that total.
  if (type !== RECRUIT_XK) counter.total++;
  counter.pity = RoleQuality >= RARE ? 0 : counter.pity + 1;
  if (wishes.includes(roleId)) {
    own.realized.push(roleId);
    player.push(PacketID.WS_MSG_RECRUIT_WISH_ADD_COMPLETED_ROLE, { roleId });
  }
  return roleId;
}

/**
 * Zeros stand for empty slots: they count towards the required length but are exempt from the
 * other checks. For a camp with four slots, [a, 0, b, 0] passes if a and b differ and are both
 * wishable, while [a, b] fails on its length.
 */
function checkWishes(camp: number, roleIds: readonly number[]): number[] {
  const named = roleIds.filter(Boolean);
  const wishable = wishableHeroes(camp);
  if (roleIds.length !== tables.row('summon_wish', 'Camp', camp).WishNum) refuse('心愿单的格数不对');
  if (new Set(named).size < named.length) refuse('一位侠客只能写一次');
  if (!named.every(roleId => wishable.includes(roleId))) refuse('这位侠客不能写进这张心愿单');
  return [...roleIds];
}

/**
 * The target must be listed in `select_pool` and must not belong to the camp opposed to the
 * player's. Both saving a target and praying for one go through here.
 */
function checkTarget(player: Player, roleId: number): void {
  if (!tables.find('select_pool', 'RoleID', roleId)) refuse('不能为这位侠客祈愿');
  if (campOfHero(roleId) === barredCamp(player)) refuse('道不同，请不动这位侠客');
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_RECRUIT_BD]: countersOf,
    [PacketID.WS_MSG_RECRUIT_ROLE]: (player, { type, num, camp }) => {
      const own = recruitment.of(player);
      const isFamous = type === RECRUIT_MX;
      if (type !== RECRUIT_XS && type !== RECRUIT_XK && !isFamous) refuse('没有这种招募');
      requirePool(player, type);
      // The chosen camp decides whose heroes come and which wish list applies, so only the neutral
      // camp and the player's own are accepted.
      if (isFamous && camp !== NEUTRAL && camp !== campOf(player)) refuse('道不同，请不动那边的侠客');
      // The whole request has to fit under the limit. If the limit were 50, a player with 45 draws
      // could still make five single ones, but not a ten-draw.
      if (type === RECRUIT_XS && own.common.total + num > tables.globalNumber(GLOBAL_ID.XIAKE_DISAPPEARED))
        refuse('新客招募剩下的次数不够了');
      const prices = pricesOf(player, type, num);
      // Takes the first price the player can pay in full; prices are not mixed. If none can be
      // paid, the last one is passed to `spend`.
      const price = prices.find(one => player.canPay([one])) ?? prices.at(-1)!;
      player.spend([price]);
      if (isFamous && price.itemId === ITEM_ID.INGOT) own.ingotsSpent += price.num;

      // The draws run in order and each moves the counters before the next, so pity can fall due,
      // or start over, in the middle of a ten-draw.
      const roleIds = Array.from({ length: num }, () => drawWithPity(player, type, isFamous ? camp : 0));
      // Adds up the luck value by quality, counting 1 for a quality that `LUCK` lacks. Eight
      // heroes of quality 3, one of 4 and one of 5 give 8 + 4 + 16 = 28.
      const oValue = roleIds.reduce((sum, id) => sum + (LUCK[tables.row('role', 'RoleID', id).Quality] ?? 1), 0);
      if (num === RECRUIT_TEN) own.unshared = { cfgId: roleIds, oValue };
      const earned = countDraws(player, type, num);
      player.push(PacketID.WS_MSG_RECRUIT_BD, countersOf(player));
      const { roleList, disItems } = dealAll(player, roleIds);
      return { roleList, disItems: merged([...disItems, ...earned]), oValue };
    },
    [PacketID.WS_MSG_RECRUIT_REQ_MARQUEE]: (player, { roleCfgId }) => {
      const { unannounced } = recruitment.of(player);
      // Each announcement uses up one entry of the list, so a hero drawn once is announced at most
      // once, however often the client names him. The entry goes even if his position earns no
      // announcement.
      for (const roleId of roleCfgId) {
        if (!unannounced.includes(roleId)) continue;
        unannounced.splice(unannounced.indexOf(roleId), 1);
        const { RoleName, Position } = tables.row('role', 'RoleID', roleId);
        if (mrecruitConst.MARQUEE_POSITION[Position])
          announce(player.game, ANNOUNCEMENT, { values: [RoleName, player.name], marquee: true });
      }
    },

    [PacketID.WS_MSG_RECRUIT_JHL_GET]: player => ({ roleId: recruitment.of(player).target }),
    [PacketID.WS_MSG_RECRUIT_JHL_SAVE]: (player, { roleId }) => {
      // A zero skips the check and clears the saved target.
      if (roleId) checkTarget(player, roleId);
      recruitment.of(player).target = roleId;
      return { roleId };
    },
    [PacketID.WS_MSG_RECRUIT_JHL]: (player, { roleId, num, moneyType }) => {
      requirePool(player, RECRUIT_JHL);
      // The hero prayed for is the one named in this request; the saved target is not consulted.
      checkTarget(player, roleId);
      const withIngots = moneyType === mrecruitConst.MONEY_TYPE.INGOT;
      // The client picks the currency here, so there is no falling back to another price. If none
      // matches the choice, the request is refused before anything is drawn.
      const price = pricesOf(player, RECRUIT_JHL, num).find(({ itemId }) => (itemId === ITEM_ID.INGOT) === withIngots);
      player.spend([price ?? refuse('不能这样付账')]);

      const draws = Array.from({ length: num }, () => drawPrayer(player.random));
      // A null draw stands for the target, so each one deals that same hero again: three of them
      // give a new player of his one new card and two duplicates.
      const roleList = draws.filter(goods => !goods).map(() => deal(player, roleId));
      const goods = player.give(draws.flatMap(one => one ?? []));
      const earned = countDraws(player, RECRUIT_JHL, num);
      return { roleList, items: merged([...roleList.flatMap(card => card.disItems), ...goods, ...earned]) };
    },

    [PacketID.WS_MSG_RECRUIT_WISH_ROLE]: wishInfo,
    [PacketID.WS_MSG_RECRUIT_WISH_SET_ROLE]: (player, { justRoles, villainRoles, neutralRoles }) => {
      const own = recruitment.of(player);
      if (own.famous.total < tables.globalNumber(GLOBAL_ID.XiaKeUnlockWish)) refuse('心愿单还没有开放');
      // All three lists are checked before the assignment, so one bad list leaves the saved wishes
      // as they were. Realized heroes are not cleared by saving again.
      own.wishes = {
        [JUSTICE]: checkWishes(JUSTICE, justRoles),
        [EVIL]: checkWishes(EVIL, villainRoles),
        [NEUTRAL]: checkWishes(NEUTRAL, neutralRoles),
      };
      return wishesOf(player);
    },

    [PacketID.WS_MSG_RECRUIT_REQ_SCORE_EXCHANGE_INFO]: player => ({ times: recruitment.of(player).exchange }),
    /** One rare hero of the pool. It earns no score and moves no counter. */
    [PacketID.WS_MSG_RECRUIT_REQ_SCORE_RECRUIT]: (player, { type }) => {
      const { RechargeNum, CostScore } = exchangeRow(type);
      if (!RechargeNum) refuse('这里不能用缘分招募');
      requirePool(player, type);
      if (recharges.of(player).total < RechargeNum) refuse(`累计充值${RechargeNum}元后开放`);
      player.spend(goodsOf(CostScore));
      countDeed(player, PROGRESS.RECRUITS);
      // Calls `drawHero` directly, without camp, wishes or luck, so among rare heroes the pool's
      // own chances decide.
      return dealAll(player, [drawHero(player.random, type, { onlyRare: true }).RoleID]);
    },
    [PacketID.WS_MSG_RECRUIT_REQ_EXCHANGE_REWARD]: (player, { type }) => {
      const { SummonNum, SummonReward } = exchangeRow(type);
      const count = recruitment.of(player).exchange[type] ?? 0;
      if (!SummonNum || count < SummonNum) refuse('招募的次数还不够');
      // Only the price of one reward is taken off and the rest stays. With 82 draws and a
      // `SummonNum` of 50, 32 remain.
      setExchange(player, type, count - SummonNum);
      player.give(goodsOf(SummonReward), PLAIN_REWARD_WINDOW);
    },
  },

  // Counters, target and exchange progress stay; only the wishes and their realized heroes start
  // over.
  onNewWeek: player => void Object.assign(recruitment.of(player), { wishes: {}, realized: [] }),

  veteran(player) {
    const [first = 0, second = 0] = wishableHeroes(JUSTICE);
    Object.assign(recruitment.of(player), {
      common: { total: 212, pity: 2 },
      famous: { total: 64, pity: 1 },
      ingotsSpent: 6000,
      target: tables.rows('select_pool')[2]!.RoleID,
      wishes: { [JUSTICE]: [first, second, 0, 0] },
      realized: [second],
      exchange: { [RECRUIT_XK]: 82, [RECRUIT_JHL]: 12, [RECRUIT_MX]: 64 },
    });
    const { common, famous } = recruitment.of(player);
    // Reports the totals set above as the deed, 212 + 64 = 276, so that progress agrees with the
    // counters.
    countDeed(player, PROGRESS.RECRUITS, common.total + famous.total);
  },
};

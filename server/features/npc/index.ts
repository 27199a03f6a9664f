// The characters of the world: gifts and favour, requests for help, challenges, the wheel, stalls and exchanges.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { COMMON_EVENTFLAG } from '#src/game/config/SharedConst';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { bonusOf, favourAfter, moralBonus } from '#src/game/features/npc/favour';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldType } from '#src/game/features/world/WorldType';
import { PacketID } from '#src/game/net/PacketID';
import type { GiftData } from '#src/gen/fields';
import { playAffair } from '../../base/affairs';
import { challengeMission } from '../../base/fights/fight';
import { buyGoods, shopInfo } from '../../base/shops';
import type { Feature } from '../../core/Feature';
import { rewardGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { moralOf } from '../profile/titles';
import { optionOf } from '../world/places';
import {
  canMeet,
  favourCount,
  hasWheel,
  isIntroduced,
  isUnlocked,
  type Npc,
  npcOf,
  npcs,
  openOption,
  openOptions,
  pendingAffair,
  placeOf,
  type Relation,
  relationOf,
  stagesOf,
  trackOf,
} from './relations';

const { GIFT, BATTLE, BATTLE2, SHOP } = mworldType.WORLD_OPTION_TYPE;
const { NPC_EVT_RET, BUILD_POS_ZERO } = mworldConst;
const [ADDED, REMOVED] = [1, 2];
const WHEEL_BOX_REWARD = 3000730;
/** A won challenge pays the items that its stage shows: so many of each, times the layer. Of other items, one. */
const STAGE_AMOUNTS: Partial<Record<number, number>> = { [ITEM_ID.KNIGHT_EXP]: 1500, [ITEM_ID.INGOT]: 10 };
/**
 * Winning a stage of this degree earns two turns of the wheel instead of one.
 */
const LAST_DEGREE = 100;
const TOO_EARLY = '交情还没到';

/** `npcId` is checked where the request names one. */
function visit(player: Player, { optId, npcId }: { optId: number; npcId?: number }): { npc: Npc; own: Relation } {
  // The option leads to its character through AffairID, the same link that placeOf follows the
  // other way.
  const option = tables.find('world_option', 'OptionID', optId);
  const npc = option && tables.find('world_npc', 'NpcID', option.AffairID);
  // Without an `npcId` the character is compared with itself and the check passes. A known
  // character is still refused while the player has not got the building they are in.
  if (!npc || (npcId ?? npc.NpcID) !== npc.NpcID || !canMeet(player, npc)) return refuse('这位不在这儿');
  return { npc, own: relationOf(player, npc.NpcID) };
}

function challengeOf(npc: Npc, { stage }: Relation) {
  const stages = stagesOf(npc);
  // Once every stage is won, the last one stays on show: with three stages and `stage` 3, the
  // reply has the layer and degree of the third and chOver 1. A character with no stages gets
  // zeros and chOver 0.
  const { Layer = 0, Degree = 0 } = stages[stage] ?? stages.at(-1) ?? {};
  return { chNum: Layer, chDegree: Degree, chOver: stages.length && stage >= stages.length ? 1 : 0 };
}

/** Their number, if all are of accepted kinds. */
function countGifts(gifts: readonly GiftData[], accepted: readonly number[]): number {
  // Each entry must hold at least one, so that no entry can lower the total. An empty list passes
  // both checks and counts as 0, which the callers have to refuse themselves.
  if (gifts.some(({ num }) => num < 1)) refuse('数目不对');
  if (gifts.some(({ itemId }) => !accepted.includes(itemId))) refuse('这个不收，别硬塞');
  return gifts.reduce((sum, { num }) => sum + num, 0);
}

/**
 * Takes the last row for the highest level, so the track's rows must be in rising order and there
 * must be at least one.
 */
const isAtTop = (npc: Npc, { favLv }: Relation): boolean => favLv >= trackOf(npc).at(-1)!.IntimacyLevel;

// ---- what the client has been told ----

const npcState = (player: Player, npcId: number) => {
  const npc = npcOf(npcId);
  return {
    isUnlock: Number(isUnlocked(player, npc)),
    isOpen: Number(isIntroduced(player, npc)),
    evtId: pendingAffair(player, npc),
  };
};

function newsOf(player: Player) {
  // Characters the player cannot meet yet are left out, so the size of the map grows as buildings
  // are added.
  const met = tables.rows('world_npc').filter(npc => canMeet(player, npc));
  return new Map(
    met.map(npc => {
      const state = npcState(player, npc.NpcID);
      // An unlocked character calls for one of three reasons: the first meeting is still to be
      // played, a request for help is waiting, or turns of the wheel are left. A locked one stays
      // dark even with turns in hand.
      const isRed = !!state.isUnlock && (!state.isOpen || !!state.evtId || relationOf(player, npc.NpcID).drawNum > 0);
      return [npc, { state, isRed }];
    }),
  );
}

/**
 * The news as last sent, by player. There is no entry until the client has asked for the red dots,
 * and pushNews stays silent until then. The weak keys let an entry go together with its player.
 */
const told = new WeakMap<Player, ReturnType<typeof newsOf>>();

/** Those who belong to no faction. */
const wanderers = (met: Iterable<Npc>) => ({
  rndNPCMaps: [...met]
    .filter(npc => optionOf(placeOf(npc).optId).RefreshValue[0] === BUILD_POS_ZERO)
    .map(npc => ({ npcId: npc.NpcID, ...placeOf(npc) })),
});

/**
 * Compares the present news with what the client was last told and pushes the differences. It runs
 * after requests, so handlers need not announce changes of state or dots themselves.
 */
function pushNews(player: Player): void {
  const before = told.get(player);
  if (!before) return;
  const now = newsOf(player);
  told.set(player, now);
  // A change in the number of characters sends the whole list of wanderers again, before the
  // pushes about single characters.
  if (now.size !== before.size) player.push(PacketID.WS_MSG_WORLD_NPC_LIST, wanderers(now.keys()));
  for (const [npc, { state, isRed }] of now) {
    const old = before.get(npc);
    // The states are fresh objects on each call, so `!==` on them would report a change every
    // time. Their text can be compared because npcState writes the keys in a fixed order. Someone
    // newly met has no old state and gets no unlock push.
    if (old && JSON.stringify(old.state) !== JSON.stringify(state)) {
      const place = placeOf(npc);
      const npcInfo = { npcId: npc.NpcID, ...place, ...state };
      player.push(PacketID.WS_MSG_WORLD_NPC_UNLOCK, { npcOpens: [{ ...place, npcInfo }] });
    }
    // Someone newly met counts as having been dark, so a lit dot is announced as added and an
    // unlit one sends nothing.
    if (isRed !== !!old?.isRed)
      player.push(PacketID.WS_MSG_WORLD_NPC_UPDATE_RED_DOT, {
        changeType: isRed ? ADDED : REMOVED,
        activeNPC: placeOf(npc),
      });
  }
}

function veteran(player: Player): void {
  const friends: Record<number, Partial<Relation>> = {
    1021301: { favLv: 5 },
    1020101: { favLv: 3, favExp: 180, stage: 2, drawNum: 4, drawBoxPro: 48 },
    1020402: { favLv: 3, favExp: 40 },
    1020401: { favLv: 2, favExp: 90 },
    1029012: { favExp: 35 },
  };
  // Only the named fields are overwritten. The rest keep the values of a new relation, so 1021301
  // has favour level 5 but no challenge won.
  for (const [npcId, relation] of Object.entries(friends)) Object.assign(relationOf(player, Number(npcId)), relation);
  countDeed(player, PROGRESS.NPC_GIFTS, 60);
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_WORLD_NPC_LIST]: player => wanderers(newsOf(player).keys()),

    [PacketID.WS_MSG_WORLD_NPC_RED_DOT]: player => {
      const news = newsOf(player);
      // From here on the client has a known starting point, and pushNews begins to send
      // differences.
      told.set(player, news);
      return { activeNPCList: [...news].filter(([, { isRed }]) => isRed).map(([npc]) => placeOf(npc)) };
    },

    [PacketID.WS_MSG_WORLD_NPC_INFO]: (player, asked) => {
      const { npc, own } = visit(player, asked);
      // Without an open stall this is undefined, and so is `shop` in the reply.
      const stall = openOption(player, npc, SHOP);
      return {
        npcId: npc.NpcID,
        ...own,
        ...challengeOf(npc, own),
        npcDlgs: openOptions(player, npc).map(option => option.OptionId),
        shop: stall && shopInfo(player, stall.OptionValue[0]!),
      };
    },

    [PacketID.WS_MSG_WORLD_NPC_GIFT]: (player, { gifts, ...asked }) => {
      const { npc, own } = visit(player, asked);
      // The first option value is the number of gifts taken in a day. An option without values
      // gives 0, so every gift is then too many.
      const [cap = 0] = (openOption(player, npc, GIFT) ?? refuse(TOO_EARLY)).OptionValue;
      const count = countGifts(gifts, npc.Favor);
      if (isAtTop(npc, own)) refuse('自家人，不用再送了');
      if (!count) refuse('先挑一样再送');
      // With a cap of 10 and 8 given today, 2 more are accepted and 3 are refused as a whole.
      // Nothing is taken in part.
      if (own.givingNum + count > cap) refuse('今天收得够多了');
      // The checks come first and the relation changes only afterwards, so a payment that fails
      // leaves the favour as it was.
      player.spend(gifts);
      // Param2 of the item is the favour one piece brings: three pieces at 20 make 60, before the
      // moral bonus.
      const gained = gifts.reduce(
        (sum, { itemId, num }) => sum + num * Number(tables.row('item', 'ItemID', itemId).Param2),
        0,
      );
      const percent = moralBonus(tables.rows('justval_gain'), moralOf(player), npc.Justval);
      const bonus = bonusOf(gained, percent);
      // Must be read before the assignment below, which overwrites the level in place. The level
      // gifts depend on the difference.
      const before = own.favLv;
      // The day's count comes last in the assignment, so it holds whatever favourAfter returns.
      Object.assign(own, favourAfter(trackOf(npc), own, gained + bonus), { givingNum: own.givingNum + count });
      countDeed(player, PROGRESS.NPC_GIFTS, count);
      player.push(PacketID.WS_MSG_WORLD_NPC_GIFT, { npcId: npc.NpcID, ...own });
      player.toast(`好感度+${gained}，道德加成+${bonus}`);
      // One gift can pass several levels, and each pays its own present. From level 2 to 4, the
      // rows for 3 and 4 match, and the client is told of 2 to 3 and then 3 to 4.
      for (const { IntimacyLevel: nFavLv, IntimacyGift: giftId } of trackOf(npc))
        if (nFavLv > before && nFavLv <= own.favLv) {
          player.give(rewardGoods(giftId));
          player.push(PacketID.WS_MSG_WORLD_NPC_FAVOR_UP, { npcId: npc.NpcID, oFavLv: nFavLv - 1, nFavLv, giftId });
        }
    },

    [PacketID.WS_MSG_WORLD_NPC_GIVING]: (player, { gifts, ...asked }) => {
      const { npc, own } = visit(player, asked);
      const [units, perDay = 0] = tables.global(GLOBAL_ID.WORLD_NPC_FAVOR_EXCHANGE).map(Number);
      // Exchanges are for characters without a wheel, and only at the top of their track, where
      // gifts are no longer taken.
      if (hasWheel(npc) || !isAtTop(npc, own)) refuse(TOO_EARLY);
      if (own.exchangeNum >= perDay) refuse('今天换够了');
      // The number must match exactly, since one request is one exchange. More than `units` is
      // refused too, so nothing is spent beyond the price.
      if (countGifts(gifts, npc.Exchange) !== units) refuse(`凑齐${units}样再来换`);
      player.spend(gifts);
      player.give(rewardGoods(player.random.pick(npc.ExchangeGift)), mwinTypeConst.REWARD_TYPE_NPC_EXCHANGE);
      return { npcId: npc.NpcID, exchangeNum: ++own.exchangeNum };
    },

    [PacketID.WS_MSG_WORLD_NPC_EVT]: (player, { optId, ...step }) => {
      const { npc, own } = visit(player, { optId });
      // pendingAffair gives 0 when there is nothing to do, or when today's request is already
      // fulfilled, and 0 leads to the refusal.
      const result = playAffair(player, pendingAffair(player, npc) || refuse('今天没有要帮忙的了'), step);
      // Any other flag leaves this false, so the request stays pending and can be played again the
      // same day. Success closes it until onNewDay, which limits the extra turn to one a day.
      own.isHelped = result.eventFlag === COMMON_EVENTFLAG.YES;
      if (own.isHelped && hasWheel(npc)) own.drawNum++;
      const evtRet = own.isHelped ? NPC_EVT_RET.SUCC : NPC_EVT_RET.FAIL;
      return { npcId: npc.NpcID, optId, drawNum: own.drawNum, result, evtRet };
    },

    [PacketID.WS_MSG_WORLD_NPC_BATTLE]: (player, asked) => {
      const { npc, own } = visit(player, asked);
      if (!openOption(player, npc, BATTLE, BATTLE2)) refuse(TOO_EARLY);
      // `stage` is the number of wins and so the index of the next stage. After the last win it
      // points past the end, which is refused.
      const { MissionId, RewardShow, Layer, Degree } = stagesOf(npc)[own.stage] ?? refuse('会的都教给你了');
      const { info, won } = challengeMission(player, FIGHT_TYPE.WORLD_NPC, MissionId);
      // A lost fight changes nothing in the relation, and the same stage can be tried again.
      if (won) {
        own.stage++;
        if (hasWheel(npc)) own.drawNum += Degree === LAST_DEGREE ? 2 : 1;
        // At layer 3 a stage that shows KNIGHT_EXP, INGOT and another item pays 4500, 30 and 3.
        info.rewardList = player.give(
          RewardShow.map(itemId => ({ itemId, num: (STAGE_AMOUNTS[itemId] ?? 1) * Layer })),
        );
      }
      // challengeOf reads the raised `stage`, so after a win the reply already describes the next
      // challenge.
      return { npcId: npc.NpcID, drawNum: own.drawNum, ...challengeOf(npc, own), fightInfo: info };
    },

    [PacketID.WS_MSG_WORLD_NPC_TURNTA]: (player, asked) => {
      const { npc, own } = visit(player, asked);
      // Picks the last row at or below the level, so the track must be in rising order and begin
      // no higher than the player's level.
      const boxOf = (level: number) => rewardGoods(trackOf(npc).findLast(row => row.IntimacyLevel <= level)!.RewardID);
      // Infinity selects the top row. Its goods can be won only if the box of the present level
      // has the same item, so the level decides which items are lit while the amounts come from
      // the top row.
      const prizes = boxOf(Infinity).filter(({ itemId }) => boxOf(own.favLv).some(lit => lit.itemId === itemId));
      if (!own.drawNum) refuse('抽奖次数不够');
      if (!prizes.length) refuse(TOO_EARLY);
      // The wheel shows the prize when it has stopped.
      const drawItems = [player.random.pick(prizes)];
      player.give(drawItems);
      // Both counters are changed before they are read, so the reply has the state after this
      // turn. Each turn spent brings the box one step nearer.
      return { npcId: npc.NpcID, drawNum: --own.drawNum, drawBoxPro: ++own.drawBoxPro, drawItems };
    },

    [PacketID.WS_MSG_WORLD_NPC_BOX]: (player, asked) => {
      const { npc, own } = visit(player, asked);
      const limit = tables.globalNumber(GLOBAL_ID.TURNTABLE_NUM);
      if (own.drawBoxPro < limit) refuse('匣子还没攒满');
      // Subtracting keeps what was turned beyond the limit: with a limit of 50, a count of 53
      // leaves 3 towards the next box.
      own.drawBoxPro -= limit;
      const drawItems = player.give(rewardGoods(WHEEL_BOX_REWARD), mwinTypeConst.REWARD_TYPE_NPC_DRAW_BOX);
      return { npcId: npc.NpcID, drawBoxPro: own.drawBoxPro, drawItems };
    },

    [PacketID.WS_MSG_WORLD_NPC_PAY]: (player, { ShopID, num, ...asked }) => {
      const { npc } = visit(player, asked);
      const [shopType] = (openOption(player, npc, SHOP) ?? refuse(TOO_EARLY)).OptionValue;
      const { REWARD_TYPE_NPC_SHOP_BUY } = mwinTypeConst;
      // The condition ties the purchase to this character's own shop type, so a ShopID from
      // another shop does not match.
      const [shopItem] = buyGoods(
        player,
        [{ ShopID, num }],
        shop => shop.ShopType === shopType,
        REWARD_TYPE_NPC_SHOP_BUY,
      );
      return { npcId: npc.NpcID, shopItem: shopItem! };
    },
  },

  after: ['world/index'],
  npcState,
  measures: { [PROGRESS.NPC_FAVOUR]: favourCount },
  veteran,
  // A client that logs in again has been told nothing yet. Without this it would get differences
  // from a state it never received.
  atLogin: player => void told.delete(player),
  afterRequest: pushNews,
  // Only today's counters are cleared. Level, stages won, turns and the box carry over. Characters
  // without a stored relation need nothing, as theirs begins with these values.
  onNewDay(player) {
    for (const own of Object.values(npcs.of(player).relations))
      Object.assign(own, { givingNum: 0, exchangeNum: 0, isHelped: false });
  },
};

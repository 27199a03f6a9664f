// Idle income, quick hang-ups, and the special items that pets fetch. All of it is worked out from the clock when asked.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { GetHangUpRewardSC, HangUpInfoSC } from '#src/gen/fields';
import { character } from '../../base/character';
import { requireFunction } from '../../base/functions';
import { hasPrivilegeGift } from '../../base/privileges';
import { dayStart, HOUR, MINUTE } from '../../core/calendar';
import type { Answers } from '../../core/Feature';
import { type Goods, merged, rewardGoods, times } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { incomeFactor } from '../treasure/collection';
import { privilegeValue } from '../vip';

const { HANGUP_EXP, HANGUP_MONEY, HANGUP_TIME } = mlevelPriConst.LVEL_PRIVILEGE_TYPE;
const { INCOME, ITEM } = mtravelConst.HANGUP_REWARD_TYPE;

/** What the privilege gifts add: a share of the copper, and quick hang-ups a day. */
const GIFT = { COPPER: { id: 3, share: 0.1 }, SPEED_UPS: { id: 5, count: 2 } };
/** The income starts with this much, so that the chest is not empty when it is first opened. */
const HEAD_START = 10 * MINUTE;
const HOURLY_REWARD = 7000003;
/** Plus the reward type that the chosen pet brings. */
const SPECIAL_REWARDS = 7000000;
const SPECIAL_EVERY = 3 * HOUR;

export const idle = new PlayerState('idle', () => ({
  /** When the income began to accrue; 0 until the first node is passed. */
  since: 0,
  /** Minutes already collected of the hour that the next hourly reward is for. */
  hourBegun: 0,
  /** Today's quick hang-ups; the first is free. */
  speedUps: 0,
  /** One more paid use was asked for today. */
  extended: false,
  specials: [] as { uuid: string; itemId: number }[],
  /** When the last special item was due. */
  specialAt: 0,
}));

const passedNode = (player: Player): number => character.of(player).travelId - 1;
const capOf = (player: Player): number => privilegeValue(player, HANGUP_TIME) * HOUR;

/** The state, brought up to now. */
function current(player: Player) {
  const own = idle.of(player);
  const now = player.game.clock.now();
  if (!passedNode(player)) return own;
  own.since ||= now - HEAD_START;
  own.specialAt ||= now;
  for (; own.specialAt + SPECIAL_EVERY <= now; own.specialAt += SPECIAL_EVERY)
    if (own.specials.length < mtravelConst.PROP_MAX)
      own.specials.push({
        uuid: String(own.specialAt),
        itemId: player.random.pick(tables.rows('afk_object')).SpeItemID,
      });
  return own;
}

const minutesAccrued = (player: Player): number =>
  passedNode(player)
    ? Math.floor(Math.min(player.game.clock.now() - current(player).since, capOf(player)) / MINUTE)
    : 0;

/** At the rates of the last node passed. `extra` is the share of the privilege gift. */
function incomeOf(player: Player, minutes: number, hourBegun = 0): { income: Goods[]; extra: Goods[] } {
  const row = tables.find('afk_reward', 'TravelID', passedNode(player));
  if (!row) return { income: [], extra: [] };
  const over = ([itemId, rate]: readonly number[], factor = 1): Goods => ({
    itemId: itemId!,
    num: Math.floor(rate! * factor) * minutes,
  });
  const copper = over(row.Reward3, privilegeValue(player, HANGUP_MONEY) * incomeFactor(player, ITEM_ID.SILVER));
  const hourly = times(rewardGoods(HOURLY_REWARD), Math.floor((hourBegun + minutes) / 60));
  return {
    income: merged([over(row.Reward1), over(row.Reward2, privilegeValue(player, HANGUP_EXP)), copper, ...hourly]),
    extra: merged(times([copper], hasPrivilegeGift(player, GIFT.COPPER.id) ? GIFT.COPPER.share : 0)),
  };
}

function pay(player: Player, minutes: number, hourBegun = 0) {
  const { income, extra } = incomeOf(player, minutes, hourBegun);
  return [...player.give(extra).map(goods => ({ ...goods, privile: 1 })), ...player.give(income)];
}

/** The first pet follows everybody who has set out; the others must be owned. */
const petsOf = (player: Player) =>
  tables
    .rows('afk_pet')
    .filter(({ AfkPetID }, i) => (i ? player.count(AfkPetID) : passedNode(player)))
    .map(({ AfkPetID }) => ({ uuid: `pet${AfkPetID}`, itemId: AfkPetID }));

export function speedUpCounts(player: Player) {
  const { speedUps, extended } = idle.of(player);
  const prices = tables.rows('quickafk_cost');
  const perDay =
    1 + prices.length + Number(extended) + (hasPrivilegeGift(player, GIFT.SPEED_UPS.id) ? GIFT.SPEED_UPS.count : 0);
  return {
    speedNumber: Math.max(0, perDay - speedUps),
    freeNumber: speedUps ? 0 : 1,
    buyNumber: Math.max(0, speedUps - 1),
    costNum: prices.slice(0, speedUps).at(-1)?.Cost ?? 0,
  };
}

function clockOf(player: Player): { diffTime: number; currTime: number } {
  return {
    diffTime: passedNode(player) ? current(player).since + capOf(player) : 0,
    currTime: player.game.clock.now(),
  };
}

function idleInfo(player: Player): HangUpInfoSC {
  const { income, extra } = incomeOf(player, minutesAccrued(player), idle.of(player).hourBegun);
  return {
    ...speedUpCounts(player),
    ...clockOf(player),
    HangUpList: [
      { itemType: INCOME, itemList: income },
      { itemType: ITEM, itemList: current(player).specials.map(item => ({ ...item, num: 1 })) },
    ],
    PrivilegeList: [{ itemType: INCOME, itemList: extra }],
    traveId: passedNode(player),
    restTime: dayStart(player.game.clock.now(), 1),
    animalList: petsOf(player),
  };
}

export const pushIdleInfo = (player: Player): void => player.push(PacketID.WS_MSG_GET_HANGUP_INFO, idleInfo(player));

/** A minute that has begun is kept, unless the cap was reached. */
function collect(player: Player): GetHangUpRewardSC {
  if (!passedNode(player)) return { retCode: 1, ...clockOf(player) };
  const own = current(player);
  const now = player.game.clock.now();
  const minutes = minutesAccrued(player);
  own.since = now - own.since >= capOf(player) ? now : own.since + minutes * MINUTE;
  const itemList = pay(player, minutes, own.hourBegun);
  own.hourBegun = (own.hourBegun + minutes) % 60;
  if (minutes) countDeed(player, PROGRESS.IDLE_COLLECTIONS);
  else player.toast('箱子还空着，过一会儿再来');
  return { retCode: 0, ...clockOf(player), rewardInfo: { sunTime: minutes * MINUTE, itemList } };
}

/** The table says what the pet brings, whatever reward type was sent. */
function fetchSpecial(player: Player, uuid: string, petUuid: string): GetHangUpRewardSC {
  const own = current(player);
  const item = own.specials.find(one => one.uuid === uuid) ?? refuse('东西已经不在了');
  const pet = petsOf(player).find(one => one.uuid === petUuid) ?? refuse('没有这个伙伴');
  const { RewardID1 } = tables.row('afk_object', 'SpeItemID', item.itemId);
  own.specials = own.specials.filter(one => one !== item);
  player.give(
    rewardGoods(SPECIAL_REWARDS + (RewardID1.find(([petId]) => petId === pet.itemId)?.[2] ?? ITEM)),
    mwinTypeConst.REWARD_TRAVEL_TYPE,
  );
  return { retCode: 0, ...clockOf(player), uuid };
}

export const idleAnswers: Answers = {
  [PacketID.WS_MSG_GET_HANGUP_INFO]: idleInfo,

  /** The client empties its income list on any success, so the true record follows the reply. */
  [PacketID.WS_MSG_GET_HANGUP_REWARD]: (player, { uuid, animalUuid }) => {
    player.push(PacketID.WS_MSG_GET_HANGUP_REWARD, uuid ? fetchSpecial(player, uuid, animalUuid) : collect(player));
    pushIdleInfo(player);
  },

  [PacketID.WS_MSG_OP_SPEEDUP]: player => {
    requireFunction(player, mfunctionUnlockConst.FUNC_ID.TRAVEL_HANGUP);
    const before = speedUpCounts(player);
    if (!before.speedNumber) return { retCode: 1, ...before };
    player.spend([{ itemId: ITEM_ID.INGOT, num: before.costNum }]);
    idle.of(player).speedUps++;
    const itemList = pay(player, tables.row('quick_afk', 'TravelID', passedNode(player)).Minutes);
    return { retCode: 0, ...speedUpCounts(player), itemList };
  },

  /** Once a day, when none is left, it allows one more use at the highest price. */
  [PacketID.WS_MSG_PAY_SPEEDUP]: player => {
    const own = idle.of(player);
    const isAllowed = !own.extended && !speedUpCounts(player).speedNumber;
    own.extended ||= isAllowed;
    const { speedNumber, freeNumber, buyNumber } = speedUpCounts(player);
    return { retCode: isAllowed ? 0 : 1, speedNumber, freeNumber, buyNumber };
  },
};

export const resetSpeedUps = (player: Player): void =>
  void Object.assign(idle.of(player), { speedUps: 0, extended: false });

export function idleVeteran(player: Player): void {
  const now = player.game.clock.now();
  Object.assign(idle.of(player), { since: now - 20 * MINUTE, specialAt: now - 2 * SPECIAL_EVERY });
  countDeed(player, PROGRESS.IDLE_COLLECTIONS, 64);
}

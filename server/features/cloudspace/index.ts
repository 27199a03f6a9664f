// The dungeon above the clouds: cycles, the roster, fights, items and kill tasks.
import { mcloudSpaceConst } from '#src/game/features/cloudspace/CloudSpaceConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { PacketID } from '#src/game/net/PacketID';
import type { FightSC, SingledOutAllSC } from '#src/gen/fields';
import { requireFunction } from '../../base/functions';
import { heroesOf, heroOf, heroPower } from '../../base/heroes';
import { sendLeftOvers } from '../../base/mail';
import { dayStart } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { type Goods, merged, PLAIN_REWARD_WINDOW, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { isReached, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { canFight, duel, foeInfo, walkerInfo } from './duels';
import { beat, enterFloor, floorRow, layoutOf, leftBehind, openCell, setTopFloor, takeCell, targetOf } from './floors';
import {
  cloud,
  constant,
  DRUM,
  type Foe,
  isDungeonItem,
  itemsOf,
  newRun,
  POISON,
  SALVE,
  startedRun,
  useItem,
  type Walker,
} from './run';
import { buy, callTrader, stockShop } from './shop';

/**
 * Answers the dungeon's packets and starts and ends its cycles. Choosing a roster opens the run
 * and sweeps the low floors; after that, duels, poison and quick fights all end in `settle`, which
 * beats the foes and pushes the result. Everything lasting sits in the player's `cloud` state,
 * which `recordOf` turns into the client's view. Until a roster is chosen, `startedRun` refuses
 * the actions of a run. On the first new day after the end time, unclaimed rewards are mailed
 * before the state is reset.
 */
const { AFFAIR_ID, BATTLE_RESULT, DEATH_TYPE, G_ID, UNLOCK_NAME } = mcloudSpaceConst;
/** Of a hero's full life. */
const SALVE_SHARE = 0.5;
/** A drum lies on every floor whose number is a multiple of this. */
const DRUM_FLOORS = 3;

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_CLOUD_SPACE_ALL]: recordOf,

    [PacketID.WS_MSG_CLOUD_CHOOSE_ROLE]: (player, { roleUIdList }) => {
      requireFunction(player, mfunctionUnlockConst.FUNC_ID.CLOUD_SAPCE);
      if (cloud.of(player).roster.length) refuse('这一轮的侠客已经上云了');
      // A set drops duplicates, so a hero named twice makes the sizes differ: two entries, one
      // distinct id.
      const count = new Set(roleUIdList).size;
      if (!count || count !== roleUIdList.length || count > constant(G_ID.ROLE_MAX)) refuse('上阵的侠客不对');
      setRoster(player, roleUIdList);
      return { rewardList: sweep(player) };
    },

    [PacketID.WS_MSG_CLOUD_SPACE_FSTART]: (player, { monsterId, roleUId }) => {
      const foe = targetOf(startedRun(player), monsterId);
      const { won, info } = duel(player, livingWalker(player, roleUId), foe);
      settle(player, [foe], won, DEATH_TYPE.NORMAL, info);
    },

    [PacketID.WS_MSG_CLOUD_USE_ITEM_FOR_MONSTER]: (player, { itemId, itemNum, roleIdList }) => {
      // The monster's id travels in `roleIdList`, the field that holds a hero's id when a salve is
      // used.
      if (itemId !== POISON || itemNum !== 1 || roleIdList.length !== 1) refuse('一包药只放得倒一位');
      const foe = targetOf(startedRun(player), roleIdList[0]);
      // Spent only after `targetOf` has accepted the monster, so a wrong target costs nothing.
      useItem(player, POISON, G_ID.POISON_USE_MAX);
      // Counts as won without a fight, so the monster falls whatever its health.
      settle(player, [foe], true, DEATH_TYPE.POISON);
    },

    [PacketID.WS_MSG_CLOUD_FAST_FIGHTTING]: player => {
      const run = startedRun(player);
      if (!offersQuickFight(player)) refuse('这一层得自己动手');
      run.quickFights++;
      // Guards already beaten are left out, or they would pay and count twice. The boss is
      // included without `targetOf`, as all fall together.
      const standing = run.foes.filter(foe => foe.health);
      player.showReward(settle(player, standing, true, DEATH_TYPE.NORMAL), PLAIN_REWARD_WINDOW);
    },

    [PacketID.WS_MSG_CLOUD_TO_NEXT_FLOOR]: player => {
      const run = startedRun(player);
      if (run.foes.some(foe => foe.health)) refuse('先打倒这一层的层主');
      const next = tables.find('singledout_floor', 'Floor', run.floor + 1);
      // The floor table and the cycle's own limit both cap the climb.
      if (!next || next.Floor > constant(G_ID.CYCLE_LAYER)) return refuse('已经到云顶了，下一轮再来');
      // Types and progress values are paired by position, and all must be reached. A floor without
      // conditions is open.
      if (!next.UnlockType.every((type, i) => isReached(player, Number(type), Number(next.UnlockProgress[i]))))
        refuse('上面风大，练练再来');
      // Must run before `enterFloor`, which replaces the foes whose cells hold these things.
      const goods = player.give(leftBehind(player));
      enterFloor(player, next.Floor);
      // The reply tells of dungeon items.
      player.showReward(
        goods.filter(one => !isDungeonItem(one)),
        PLAIN_REWARD_WINDOW,
      );
      // Given before the record is read, so the reply's `itemList` counts the drum. Floor 6 has
      // one, floor 7 does not.
      if (next.Floor % DRUM_FLOORS === 0) player.give([{ itemId: DRUM, num: 1 }]);
      const { curFloor, monsterList, quickFight, itemList } = recordOf(player);
      return { curFloor, monsterList, quickFight, itemList };
    },

    [PacketID.WS_MSG_CLOUD_CHOOSE_GRID]: (player, { gridId }) => {
      const { reply, goods } = openCell(player, startedRun(player), gridId);
      // Has to follow `openCell`, so that the pushed record counts what was just gained.
      recount(player, goods);
      return reply;
    },

    [PacketID.WS_MSG_CLOUD_TRADER]: (player, { gridId }) => {
      const run = startedRun(player);
      // A trader found in a cell costs no drum. `takeCell` is evaluated first, so its refusal
      // comes before the trader is called.
      if (gridId) return { grid: takeCell(run, gridId, [AFFAIR_ID.TRADER]), itemList: callTrader(player) };
      player.spend([{ itemId: DRUM, num: 1 }]);
      return { itemList: callTrader(player), itemId: DRUM, itemNum: player.count(DRUM) };
    },

    [PacketID.WS_MSG_CLOUD_BUY]: (player, { id, num }) => {
      // Called only for its refusal when no roster has been chosen.
      startedRun(player);
      const { reply, goods } = buy(player, id, num);
      if (id !== POISON) recount(player, goods);
      player.showReward(goods, PLAIN_REWARD_WINDOW);
      return reply;
    },

    [PacketID.WS_MSG_CLOUD_USE_ITEM_FOR_SELF]: (player, { itemId, itemNum, roleIdList }) => {
      if (itemId !== SALVE || itemNum !== 1 || roleIdList.length !== 1) refuse('一罐药只够敷一位');
      // Refuses the fallen, so a salve heals wounds but does not revive.
      const walker = livingWalker(player, roleIdList[0]);
      if (walker.health >= 1) refuse('这位侠客没有受伤');
      const useNum = useItem(player, SALVE, G_ID.MEDICIAL_USE_MAX);
      // Adds half of full life and stops at full: 0.45 becomes 0.95, and 0.8 becomes 1.
      walker.health = Math.min(1, walker.health + SALVE_SHARE);
      return { roleList: [walkerInfo(player, walker)], itemId, lastNum: player.count(SALVE), useNum };
    },

    [PacketID.WS_MSG_CLOUD_GET_REWARD]: (player, { id }) => {
      // A missing or zero `id` claims everything that is due.
      const due = killRewardsDue(player).filter(({ TaskID }) => !id || TaskID === id);
      if (!due.length) refuse('没有可领的奖励');
      const gotList = due.map(row => row.TaskID);
      // Marks the rows as claimed, which keeps `killRewardsDue` from listing them again.
      cloud.of(player).claimed.push(...gotList);
      player.give(
        due.flatMap(row => toGoods(row.TaskReward)),
        PLAIN_REWARD_WINDOW,
      );
      return { gotList };
    },

    [PacketID.WS_MSG_CLOUD_AUTORECEVIE_SET]: (player, { val }) => {
      // Any value but 1 switches it off, and so does a missing unlock, without a refusal.
      cloud.of(player).spinsByItself = val === 1 && isUnlocked(player, UNLOCK_NAME.AUTO_TURNTABLE_UNLOCK);
    },
  },

  measures: { [PROGRESS.CLOUD_FLOOR]: player => cloud.of(player).topFloor },

  newcomer: startCycle,

  onNewDay(player) {
    // A state whose `endTime` is still 0 passes this check and gets its first cycle.
    if (player.game.clock.now() < cloud.of(player).endTime) return;
    const kills = killRewardsDue(player).flatMap(row => toGoods(row.TaskReward));
    // Both lists must be gathered before `startCycle`, which clears the kill counts, the claims
    // and the foes.
    sendLeftOvers(player, '云间客', [...kills, ...leftBehind(player)]);
    startCycle(player);
  },

  /** Has been up to the seventh floor, and now stands among the guards of the sixth. */
  veteran(player) {
    const strongest = heroesOf(player)
      .toSorted((a, b) => heroPower(player, b) - heroPower(player, a))
      .slice(0, constant(G_ID.ROLE_MAX));
    startCycle(player);
    // Set before `sweep`, which derives its starting floor from the highest one.
    setTopFloor(player, 7);
    setRoster(
      player,
      strongest.map(hero => hero.roleUId),
    );
    sweep(player);
    // `sweep` counts only the floors below its start. With a quick-fight limit of 3 it covers 1 to
    // 3, and these two complete the count below the sixth.
    countCleared(player, [4, 5]);
    // Replaces the floor that `sweep` entered. The highest floor stays at 7, as `enterFloor` only
    // raises it.
    enterFloor(player, 6);
    const { roster, foes } = cloud.of(player);
    // Needs a roster of at least two heroes.
    roster[1]!.health = 0.45;
    // Called directly and not through `settle`, so no fight result is pushed.
    beat(player, foes[0]!);
    // Leaves at most three of each: of five, two are spent; of two, none.
    player.spend([SALVE, POISON, DRUM].map(itemId => ({ itemId, num: Math.max(0, player.count(itemId) - 3) })));
  },
};

/** Only the highest floor, the items and the wheel's setting outlast a cycle. */
export function startCycle(player: Player): void {
  // Copies the fresh values into the existing state. `topFloor` and `spinsByItself` are not among
  // them and so survive. `endTime` comes last to replace the 0 from `newRun`.
  Object.assign(cloud.of(player), newRun(), { endTime: dayStart(player.game.clock.now(), constant(G_ID.RESET_DAY)) });
  // Comes after the reset, which empties the shop.
  stockShop(player);
}

/**
 * Guards and bosses count together: with 10 guards and 2 bosses beaten, a row asking for 12 is due
 * and one asking for 13 is not. Claimed rows are left out.
 */
function killRewardsDue(player: Player) {
  const { claimed, guardsBeaten, bossesBeaten } = cloud.of(player);
  return tables
    .rows('singledout_reward')
    .filter(row => !claimed.includes(row.TaskID) && row.UnlockProgress <= guardsBeaten + bossesBeaten);
}

function setRoster(player: Player, roleUIds: readonly string[]): void {
  // Everyone starts unhurt. The role id is copied now because it can't be looked up once the hero
  // is gone.
  cloud.of(player).roster = roleUIds.map(roleUId => ({ roleUId, roleId: heroOf(player, roleUId).roleId, health: 1 }));
}

function livingWalker(player: Player, roleUId: string | undefined): Walker {
  const walker = startedRun(player).roster.find(one => one.roleUId === roleUId) ?? refuse('这位侠客不在云上');
  return canFight(player, walker) ? walker : refuse('侠客已阵亡');
}

/** Clears the floors that lie so far below the highest one that the quick fights reach the rest. */
function sweep(player: Player): Goods[] {
  // With a highest floor of 10 and a limit of 3, the run starts on floor 7 and floors 1 to 6 are
  // swept. A newcomer's 0 is raised to floor 1, and nothing is swept.
  const start = Math.max(1, cloud.of(player).topFloor - constant(G_ID.QUICK_FIGHT_USE_MAX));
  const swept = Array.from({ length: start - 1 }, (_, i) => i + 1);
  countCleared(player, swept);
  enterFloor(player, start);
  // Swept floors pay their fixed `RaidsReward`; their cells are not dealt or opened.
  return player.give(swept.flatMap(floor => toGoods(floorRow(floor).RaidsReward as [number, number][])));
}

function countCleared(player: Player, floors: readonly number[]): void {
  const run = cloud.of(player);
  for (const floor of floors) run.guardsBeaten += layoutOf(floor).Axis1.length;
  // One boss for each floor.
  run.bossesBeaten += floors.length;
}

function isUnlocked(player: Player, name: string): boolean {
  const { UnlockType, UnlockProgress } = tables.row('singledout_unlock', 'Name', name);
  return isReached(player, UnlockType, UnlockProgress);
}

/** On floors that were passed in an earlier cycle. Before the roster is chosen it tells that there will be one. */
function offersQuickFight(player: Player): boolean {
  const { floor, topFloor, quickFights, roster, foes } = cloud.of(player);
  // Strictly below the highest floor, so the highest one itself must be fought by hand.
  const isEarned = floor < topFloor && isUnlocked(player, UNLOCK_NAME.QUICK_FIGHT_UNLOCK);
  const canBeFought = roster.some(walker => canFight(player, walker)) && foes.some(foe => foe.health);
  // The empty roster matters only for the record, since the quick fight itself has passed
  // `startedRun` before asking.
  return isEarned && quickFights < constant(G_ID.QUICK_FIGHT_USE_MAX) && (!roster.length || canBeFought);
}

function recordOf(player: Player): SingledOutAllSC {
  const run = cloud.of(player);
  return {
    curFloor: run.floor,
    endTime: run.endTime,
    monsterList: run.foes.map(foeInfo),
    roleList: run.roster.map(walker => walkerInfo(player, walker)),
    gotList: run.claimed,
    buff: run.buffs,
    itemList: itemsOf(player),
    shop: Object.fromEntries(run.shop.map(entry => [entry.uuid, entry])),
    quickFight: Number(offersQuickFight(player)),
    killMonsterNum: run.guardsBeaten,
    killBossNum: run.bossesBeaten,
    topFloor: run.topFloor,
    toxicPotionBuyTimes: run.poisonsBought,
  };
}

function pushRecord(player: Player): void {
  // A player who is offline gets no push and sees the new state when the record is next asked for.
  if (player.isOnline) player.push(PacketID.WS_MSG_CLOUD_SPACE_ALL, recordOf(player));
}

/** The replies to wheels and purchases carry no counts, so a dungeon item gained there is told with the record. */
function recount(player: Player, goods: readonly Goods[]): void {
  if (goods.some(isDungeonItem)) pushRecord(player);
}

/** Sends the result of a fight, a poison or a quick fight, all under the fight's id. Returns the monsters' rewards. */
function settle(player: Player, foes: readonly Foe[], won: boolean, deathType: number, fightInfo?: FightSC): Goods[] {
  // Beating comes before `recordOf`, so the pushed counts, buffs and items include the spoils. A
  // lost fight has none, and the function returns an empty list.
  const spoils = won ? foes.map(foe => beat(player, foe)) : [];
  const { roleList, killMonsterNum, killBossNum, buff, itemList } = recordOf(player);
  player.push(PacketID.WS_MSG_CLOUD_SPACE_FSTART, {
    result: won ? BATTLE_RESULT.SUCCESS : BATTLE_RESULT.DEFEDTED,
    monsterList: foes.map(foeInfo),
    roleList,
    killMonsterNum,
    killBossNum,
    buff,
    itemList,
    fightInfo,
    deathType,
  });
  // Wheel results follow the fight's result, one message for each wheel that spun by itself.
  for (const message of spoils.flatMap(({ spins }) => spins)) player.push(PacketID.WS_MSG_CLOUD_CHOOSE_GRID, message);
  return merged(spoils.flatMap(({ reward }) => reward));
}

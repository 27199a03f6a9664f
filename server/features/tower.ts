// The main tower and the four sub-towers: floors, sweeps, stage and progress rewards, gifts, clear records.
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { TOWER_BOARDS } from '#src/game/features/rank/RankConst';
import { ALL_TOWERS, FLOOR_TABLES, mtowerConst, SUB_TOWERS } from '#src/game/features/tower/TowerConst';
import { PacketID } from '#src/game/net/PacketID';
import type { InfiniteTowerInfo } from '#src/gen/fields';
import { reportScore } from '../base/boards';
import { announce } from '../base/chat';
import { clearDetail, clearRecords, noteClear, type Stage } from '../base/fights/clearRecords';
import { challengeMission, type Fight } from '../base/fights/fight';
import { isFunctionOpen, requireFunction } from '../base/functions';
import { saveTeams, strongestTeams, teamsOf } from '../base/lineups';
import { dayStart, weekday } from '../core/calendar';
import type { Feature } from '../core/Feature';
import { type Goods, merged, rewardGoods, rollReward, times, toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { countDeed, PROGRESS } from '../core/progress';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';

type Tower = Row<'tower_global'>;

const { TOWER_ID, TOWER_UNLOCK_STATUS, TOWERID_2_FIGHTTYPE } = mtowerConst;
/**
 * Together the limit of a day: the first two sweeps are free, the third to fifth cost the tower's
 * PayCost, and a sixth is refused.
 */
const FREE_SWEEPS = 2;
const BOUGHT_SWEEPS = 3;
/** A sweep brings this share of a floor's first-clear reward. */
const SWEEP_SHARE = 0.5;
/** A sweep goes over one of the last floors, because each pays in the keepsakes of another faction. */
const SWEPT_FLOORS = 4;
/**
 * Bounds the one-key challenge, since each floor is a full fight inside a single request.
 */
const MOST_FLOORS_AT_ONCE = 10;
/** The chat tells of every tenth floor of the main tower. */
const NEWS = { MESSAGE: 1101, EVERY: 10 };

interface Climb {
  /** The highest cleared. */
  floor: number;
  /** Floors whose stage reward was taken. */
  claimed: number[];
  /**
   * Free and paid sweeps together; the price is decided by how far this has got.
   */
  sweepsToday: number;
  /**
   * Losses are not counted, so they cost no challenge.
   */
  winsToday: number;
}

/**
 * `progressTaken` grows in table order, so its length points at the next reward. `gifts` holds the
 * main tower's floors whose gift was bought.
 */
const towers = new PlayerState('tower', () => ({
  climbs: {} as Partial<Record<number, Climb>>,
  progressTaken: [] as number[],
  gifts: [] as number[],
}));

/**
 * Creates the record on first use and returns the stored object, so callers change the player's
 * state by writing to it.
 */
export const climbOf = (player: Player, towerId: number): Climb =>
  (towers.of(player).climbs[towerId] ??= { floor: 0, claimed: [], sweepsToday: 0, winsToday: 0 });

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_TOWER_INFO]: towerList,

    [PacketID.WS_MSG_TOWER_ALL_INFO]: player => ({
      towerListInfo: towerList(player),
      stageRewardList: ALL_TOWERS.map(towerId => ({ towerId, stageRewardList: climbOf(player, towerId).claimed })),
      initeTowerList: { buyRewardList: towers.of(player).gifts },
    }),

    [PacketID.WS_MSG_TOWER_FIGHT]: (player, { towerId, currLayer }) => {
      const tower = openTower(player, towerId);
      // Only the next floor is accepted, so a repeated request for a floor just won is refused and
      // cannot pay twice.
      if (currLayer !== climbOf(player, towerId).floor + 1) refuse('楼要一层一层爬');
      // The fight comes before infoOf, so that the reply shows the new floor and the challenges
      // left.
      const { info } = fightNextFloor(player, tower);
      return { ...infoOf(player, tower), fightResult: info, rewardList: info.rewardList };
    },

    [PacketID.WS_MSG_TOWER_MOPUP]: (player, { towerId, challenge }) => {
      const tower = openTower(player, towerId);
      const rewardList = challenge ? fightUntilDefeat(player, tower) : sweep(player, tower);
      return { towerInfo: infoOf(player, tower), rewardList };
    },

    // Going through towerRow refuses an unknown id before climbOf could store a record for it.
    [PacketID.WS_MSG_TOWER_PERIOD_REW_INFO]: (player, { towerId }) => ({
      towerId,
      stageRewardList: climbOf(player, towerRow(towerId).TowerID).claimed,
    }),

    [PacketID.WS_MSG_TOWER_GET_PERIOD_REW]: (player, { towerId, currLayer, status }) => {
      const { floor, claimed } = climbOf(player, towerRow(towerId).TowerID);
      // With a truthy `status` all due floors are taken at once, otherwise just `currLayer`. At
      // floor 12 with key rewards on 5, 10 and 15 and 5 claimed, only 10 is due.
      const due = floorsOf(towerId)
        .filter(({ TierNumber, KeyRewardID }) => KeyRewardID && TierNumber <= floor && !claimed.includes(TierNumber))
        .filter(({ TierNumber }) => status || TierNumber === currLayer);
      if (!due.length) refuse('没有可领的奖励');
      // `claimed` is the stored list, so the reply below already includes these floors.
      claimed.push(...due.map(row => row.TierNumber));
      const rewardList = player.give(due.flatMap(row => rewardGoods(row.KeyRewardID)));
      return { towerId, currLayer, stageRewardList: claimed, rewardList };
    },

    [PacketID.WS_MSG_TOWER_GIFT_INFO]: player => ({ buyRewardList: towers.of(player).gifts }),

    [PacketID.WS_MSG_TOWER_GIFT_BUY]: (player, { id }) => {
      const { gifts } = towers.of(player);
      // A gift is named by its floor in the main tower, and only floors with a RewardID have one.
      const row =
        tables.rows('main_tower').find(one => one.TierNumber === id && one.RewardID) ?? refuse('没有这份礼包');
      if (climbOf(player, TOWER_ID.MAIN).floor < id) refuse('还没爬到这一层');
      if (gifts.includes(id)) refuse('这份礼包已经买过了');
      // Paid before it is noted and given, so a payment that throws leaves no gift behind.
      player.spend(toGoods([row.CurrentPrice as [number, number]]));
      gifts.push(id);
      return { id, rewardList: player.give(rewardGoods(row.RewardID)) };
    },

    [PacketID.WS_MSG_TOWER_SUB_PROGRESS_REW_GET]: (player, { id }) => {
      const { progressTaken } = towers.of(player);
      // Rewards are taken strictly in table order: with two taken, only the third row will do.
      // Past the last row there is none, and the comparison refuses that as well.
      const row = tables.rows('subtower_progress')[progressTaken.length];
      if (row?.TierNumber !== id) return refuse('没有可领的奖励');
      // The slowest sub-tower decides: floors 7, 5, 6 and 5 are enough for a reward at 5 but not
      // for one at 6.
      if (SUB_TOWERS.some(towerId => climbOf(player, towerId).floor < id)) refuse('还有塔没爬到这一层');
      progressTaken.push(id);
      return { id, rewardList: player.give(rewardGoods(row.RewardID)) };
    },

    [PacketID.WS_MSG_TOWER_PASS_RECORD_INFO]: ({ game }, { towerId, layerId }) => ({
      towerId,
      layerId,
      recordList: clearRecords(game, stageOf(towerRow(towerId), layerId)),
    }),

    [PacketID.WS_MSG_TOWER_PASS_RECORD_ID_INFO]: ({ game }, { towerId, layerId, recordId }) => ({
      towerId,
      layerId,
      ...clearDetail(game, stageOf(towerRow(towerId), layerId), recordId),
    }),
  },

  measures: { [PROGRESS.TOWER_FLOOR]: player => climbOf(player, TOWER_ID.MAIN).floor },

  onNewDay(player) {
    // Just the day's counts start over; the floor and the claimed rewards stay.
    for (const towerId of ALL_TOWERS) Object.assign(climbOf(player, towerId), { sweepsToday: 0, winsToday: 0 });
  },

  veteran(player) {
    // Floors are given in the order of ALL_TOWERS, so the first tower gets 12. reachFloor puts
    // them on the boards too.
    [12, 7, 5, 6, 5].forEach((floor, i) => reachFloor(player, ALL_TOWERS[i]!, floor));
    for (const towerId of ALL_TOWERS) {
      climbOf(player, towerId).claimed = [5];
      // One fight is counted for each cleared floor, as if none had been lost.
      countDeed(player, PROGRESS.TOWER_FIGHTS, climbOf(player, towerId).floor);
      // The first floor stands for all, because who is admitted depends on the tower and not on
      // the floor.
      const teams = strongestTeams(player, 1, stageOf(towerRow(towerId), 1).admits);
      saveTeams(player, FORMATION_FID.TOWER, teams, towerId);
    }
  },
};

const towerRow = (towerId: number): Tower => tables.find('tower_global', 'TowerID', towerId) ?? refuse('没有这座塔');
/**
 * Expects a known tower id; callers with an id from the client check it through towerRow.
 */
const floorsOf = (towerId: number) => tables.rows(FLOOR_TABLES[towerId]!);
/** The towers' functions and boards are numbered in the order of the towers. */
const indexOf = (towerId: number): number => towerId - TOWER_ID.MAIN;
/**
 * The main tower has index 0, so the third tower's function is TOWER_MAIN plus 2.
 */
const functionOf = ({ TowerID }: Tower): number => mfunctionUnlockConst.FUNC_ID.TOWER_MAIN + indexOf(TowerID);

/**
 * An empty OpenDay means open on every day of the week.
 */
const isOpenToday = ({ game }: Player, { OpenDay }: Tower): boolean =>
  !OpenDay.length || OpenDay.includes(weekday(game.clock.now()));

/** A `MaxTier` of 0 stands for no limit. */
const hasChallenges = (player: Player, { TowerID, MaxTier }: Tower): boolean =>
  !MaxTier || climbOf(player, TowerID).winsToday < MaxTier;

/**
 * The gate for fights and sweeps alike: the tower must exist, its function must be unlocked, and
 * today must be one of its days.
 */
function openTower(player: Player, towerId: number): Tower {
  const tower = towerRow(towerId);
  requireFunction(player, functionOf(tower));
  return isOpenToday(player, tower) ? tower : refuse(`${tower.TowerName}今天不开门`);
}

function infoOf(player: Player, tower: Tower): InfiniteTowerInfo {
  const { floor, sweepsToday, winsToday } = climbOf(player, tower.TowerID);
  const isOpen = isFunctionOpen(player, functionOf(tower)) && isOpenToday(player, tower);
  // After no sweeps this gives 2 free and 3 to buy; after three, 0 free and 2 to buy; after five,
  // none of either. A tower without a limit reports 0 challenges, as its MaxTier is 0.
  return {
    towerId: tower.TowerID,
    currLayer: floor,
    freeTimes: Math.max(FREE_SWEEPS - sweepsToday, 0),
    buyTimes: Math.min(FREE_SWEEPS + BOUGHT_SWEEPS - sweepsToday, BOUGHT_SWEEPS),
    challengeTimes: Math.max(tower.MaxTier - winsToday, 0),
    refreshTime: dayStart(player.game.clock.now(), 1),
    unlockStatus: isOpen ? TOWER_UNLOCK_STATUS.UNLOCK : TOWER_UNLOCK_STATUS.LOCK,
  };
}

function towerList(player: Player) {
  return {
    towerList: tables.rows('tower_global').map(tower => infoOf(player, tower)),
    progressList: towers.of(player).progressTaken,
  };
}

/**
 * Gathers what a fight and its clear records need to know of a floor, and refuses a floor that the
 * tower does not have. The score is the floor itself, which fightNextFloor reads back as the floor
 * reached.
 */
function stageOf({ TowerID, FactionID }: Tower, floor: number): Required<Stage> {
  const row = floorsOf(TowerID).find(one => one.TierNumber === floor) ?? refuse('没有这一层');
  return {
    missionId: row.MissionID,
    type: TOWERID_2_FIGHTTYPE[TowerID]!,
    board: TOWER_BOARDS[indexOf(TowerID)]!,
    score: floor,
    // A tower without factions admits every hero.
    admits: ({ roleId }) => !FactionID.length || FactionID.includes(tables.row('role', 'RoleID', roleId).FactionID),
  };
}

const rewardIdOf = ({ missionId }: Stage): number => tables.row('mission', 'MissionID', missionId).RewardID;

/**
 * Sets the floor without comparing it to the old one, so callers must pass a higher one. The board
 * hears of it in the same step and stays level with the climb.
 */
export function reachFloor(player: Player, towerId: number, floor: number): void {
  climbOf(player, towerId).floor = floor;
  reportScore(player.game, TOWER_BOARDS[indexOf(towerId)]!, player.id, floor);
}

/** Only a win uses up one of a sub-tower's challenges. */
function fightNextFloor(player: Player, tower: Tower): Fight {
  const { TowerID } = tower;
  const climb = climbOf(player, TowerID);
  // All refusals stand before the fight, so a refused request changes no count.
  if (climb.floor >= tower.MaxTower) refuse('已经到顶了');
  if (!hasChallenges(player, tower)) refuse('今天的挑战次数用完了');
  const stage = stageOf(tower, climb.floor + 1);
  const lineup = teamsOf(player, FORMATION_FID.TOWER, TowerID).flat();
  if (!lineup.every(({ hero }) => stage.admits(hero))) refuse('先点“挑战”，给这座塔排一队侠客');
  const fight = challengeMission(player, stage.type, stage.missionId, TowerID);
  if (fight.won) {
    climb.winsToday++;
    reachFloor(player, TowerID, stage.score);
    // The reward is put into the fight's own info, where both the single fight and the one-key
    // challenge pick it up for their replies.
    fight.info.rewardList = player.give(rollReward(player.random, rewardIdOf(stage)));
    noteClear(player, stage, fight);
    if (TowerID === TOWER_ID.MAIN && stage.score % NEWS.EVERY === 0)
      announce(player.game, NEWS.MESSAGE, { values: [player.name, stage.score] });
  }
  // Counts lost fights as well, unlike `winsToday`.
  countDeed(player, PROGRESS.TOWER_FIGHTS);
  return fight;
}

/** The one-key challenge: real fights with the saved line-up, which nobody watches. */
function fightUntilDefeat(player: Player, tower: Tower): Goods[] {
  const climb = climbOf(player, tower.TowerID);
  // From floor 12 the run ends at 22 at the latest, or at 15 if the tower has only 15 floors.
  const last = Math.min(climb.floor + MOST_FLOORS_AT_ONCE, tower.MaxTower);
  const fights: Fight[] = [];
  // The first fight is always tried, so its refusals reach the player. The loop's condition then
  // tests the top and the challenges itself, because a refusal after some wins would throw away
  // the reply with their rewards.
  do fights.push(fightNextFloor(player, tower));
  while (fights.at(-1)!.won && climb.floor < last && hasChallenges(player, tower));
  // A loss at the start has nothing to show and is told as a refusal; the floor has not moved, so
  // the next one is the one that was lost. A loss after a win simply ends the run.
  if (!fights[0]!.won) refuse(`第${climb.floor + 1}层这回没打过`);
  // A lost fight may carry no reward list and then adds nothing; equal goods from several floors
  // are put together.
  return merged(fights.flatMap(({ info }) => (info.rewardList ?? []) as Goods[]));
}

function sweep(player: Player, tower: Tower): Goods[] {
  const climb = climbOf(player, tower.TowerID);
  if (!climb.floor) refuse('先打过第一层');
  if (climb.sweepsToday >= FREE_SWEEPS + BOUGHT_SWEEPS) refuse('今天的扫荡次数用完了');
  // Reached with two or more sweeps behind, so the third is the first to cost. Payment precedes
  // the count, and if it throws, no sweep is used up.
  if (climb.sweepsToday >= FREE_SWEEPS) player.spend(toGoods([tower.PayCost as [number, number]]));
  climb.sweepsToday++;
  countDeed(player, PROGRESS.TOWER_SWEEPS);
  // At floor 12 the bounds are 9 and 12; at floor 2 the lower one would be -1 and is held at 1.
  const floor = player.random.int(Math.max(climb.floor - SWEPT_FLOORS + 1, 1), climb.floor);
  // Starts from the same mission reward that a first clear rolls, cut down to the sweep's share.
  return player.give(merged(times(rewardGoods(rewardIdOf(stageOf(tower, floor))), SWEEP_SHARE)));
}

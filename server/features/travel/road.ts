// The nodes of the road with their rooms, the chapter boxes and the stage rewards.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { CAMP } from '#src/game/config/SharedConst';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { PacketID } from '#src/game/net/PacketID';
import type { StageRecordInfo, StageRewardInfo, TravelInfoSC } from '#src/gen/fields';
import { markAffairDone, playAffair } from '../../base/affairs';
import { ownAttributes } from '../../base/cards';
import { campOf, character, levelOf, roadEnd, setRoadNode } from '../../base/character';
import { heroItem } from '../../base/heroes';
import { setAmount } from '../../base/wallet';
import type { Answers } from '../../core/Feature';
import { type Goods, rollReward } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';
import { pushIdleInfo } from './idle';

const { HERO, ITEM } = mtravelConst.TRAVEL_STAGE_REWARD_TYPE;
const { HONEST } = CAMP;

export const road = new PlayerState('road', () => ({
  /** The completed rooms of the current node, in order. */
  rooms: [] as number[],
  /** Nodes whose chapter box is unopened. */
  boxes: [] as number[],
  /** Stage rewards by their type. */
  claimed: { [HERO]: [], [ITEM]: [] } as Record<number, StageRecordInfo[]>,
}));

/** A finished road is told as its last node, with a flag. */
function progressOf(player: Player): TravelInfoSC {
  const { travelId } = character.of(player);
  const { rooms, boxes } = road.of(player);
  // roadEnd is the first id past the last node: if it is 101, a player at 101 is told as node 100
  // with lastTraveId 1.
  const isFinished = travelId >= roadEnd();
  return {
    traveId: isFinished ? roadEnd() - 1 : travelId,
    lastTraveId: Number(isFinished),
    cmptMazeNode: rooms,
    rewardBoxList: boxes,
  };
}

/** A room of the current node that is revealed and not completed. */
function openRoom(player: Player, mazeId: number): { node: Row<'travel'>; room: Row<'maze_travel'> } {
  const { rooms, boxes } = road.of(player);
  const room = tables.find('maze_travel', 'MazeId', mazeId);
  // An id without a row fails here too, since undefined differs from the travelId; below this line
  // the room is known to exist.
  if (room?.TravelId !== character.of(player).travelId) refuse('这里已经走过，或者还没走到');
  const node = tables.row('travel', 'TravelID', room.TravelId);
  if (boxes.length) refuse('先打开这一章的宝箱');
  if (levelOf(player) < node.LevelRequire) refuse(`声望等级要到 ${node.LevelRequire} 级`);
  if (rooms.includes(mazeId)) refuse('这里的事已经了了');
  // One completed predecessor is enough, and a 0 among them opens the room from the start: [0] is
  // open at once, [12, 13] after either. An empty list would never open.
  if (!room.PreMazeid.some(before => !before || rooms.includes(before))) refuse('路还没通到这里');
  return { node, room };
}

function finishNode(player: Player, { TravelID, RewardID }: Row<'travel'>): void {
  // The box is recorded before the node moves on, so that progress told for the new node already
  // lists it. A RewardID of 0 leaves no box.
  if (RewardID) road.of(player).boxes.push(TravelID);
  setRoadNode(player, TravelID + 1);
}

export function onNodeReached(player: Player): void {
  // Rooms are cleared before the push because progressOf sends them; the idle info follows since
  // its rates depend on the last node passed.
  road.of(player).rooms = [];
  player.push(PacketID.WS_MSG_AFFAIR_INFO, progressOf(player));
  pushIdleInfo(player);
}

/** The client learns of its stamina only from the whole attribute message. */
const pushStamina = (player: Player): void => player.push(PacketID.WS_MSG_PLAYER_ATTR, ownAttributes(player));

export function restoreStamina(player: Player): void {
  const full = tables.globalNumber(GLOBAL_ID.USER_INIT_POWER);
  // Stamina above the full amount is left as it is: if full were 100, 40 would become 100 and 130
  // would stay.
  if (player.count(ITEM_ID.HEALTH) >= full) return;
  setAmount(player, ITEM_ID.HEALTH, full);
  pushStamina(player);
}

/**
 * Any type but HERO falls to the item table, so a type sent by the client must first be checked
 * against the claimed lists, as the callers do.
 */
const stageRows = (type: number) => tables.rows(type === HERO ? 'travel_reward_hero' : 'travel_reward_item');

/** A track is hidden once all of it is claimed. */
function stageInfo(player: Player, type: number): StageRewardInfo {
  const infos = road.of(player).claimed[type] ?? refuse('没有这种奖励');
  return { type, infos, hide: Number(infos.length >= stageRows(type).length) };
}

function stageGoods(player: Player, type: number, travelId: number): Goods[] {
  const side = campOf(player) === HONEST ? 'Justice' : 'Evil';
  const row = stageRows(type).find(one => one.TravelID === travelId) ?? refuse('这一关没有奖励');
  // The column's presence tells the two tables apart: a hero row yields one hero item, a bundle
  // row a rolled reward.
  return 'JusticeRoleID' in row ? [heroItem(row[`${side}RoleID`])] : rollReward(player.random, row[`${side}RewardID`]);
}

export const roadAnswers: Answers = {
  [PacketID.WS_MSG_AFFAIR_INFO]: progressOf,

  /** The exit is answered by the new progress. Stamina is spent when a room is completed. */
  [PacketID.WS_MSG_GET_MAZE_EVENT]: (player, { nodeId, ...step }) => {
    const { node, room } = openRoom(player, nodeId);
    // A room without an affair is the exit: it costs no stamina, is not counted, and needs one
    // completed predecessor, not every room of the node.
    if (!room.AffairID) return finishNode(player, node);
    const stamina = [{ itemId: ITEM_ID.HEALTH, num: node.EnergyConsume }];
    // Checked at each step before the affair is played, so that it is not brought to its end
    // without the stamina to pay for it.
    if (!player.canPay(stamina)) refuse('体力不足，无法游历迷宫');
    const result = playAffair(player, room.AffairID, step);
    if (result.eventFlag) {
      road.of(player).rooms.push(nodeId);
      player.spend(stamina);
      if (node.EnergyConsume) pushStamina(player);
      countDeed(player, PROGRESS.ROAD_EVENTS);
    }
    return { nodeId, result };
  },

  [PacketID.WS_MSG_OPT_GET_REWAVE_BOX]: (player, { traveId }) => {
    const own = road.of(player);
    if (!own.boxes.includes(traveId)) refuse('这里没有宝箱可开');
    // The box is taken off the list before the reward is given, so a repeated request is refused.
    own.boxes = own.boxes.filter(id => id !== traveId);
    const rewardList = player.give(rollReward(player.random, tables.row('travel', 'TravelID', traveId).RewardID));
    const gained = (itemId: number) => rewardList.find(one => one.itemId === itemId)?.num ?? 0;
    return { traveId, rewardList, addProfile: gained(ITEM_ID.POPULARITY), addJust: gained(ITEM_ID.MORAL) };
  },

  [PacketID.WS_MSG_TRAVEL_STAGE_REWARD]: (player, { types }) => ({
    rewardInfos: [...new Set(types)].map(type => stageInfo(player, type)),
  }),

  [PacketID.WS_MSG_TRAVEL_GET_STAGE_REWARD]: (player, { type, travelId }) => {
    // This is the stored array itself, so the push below is the record of the claim, and the
    // stageInfo at the end already counts it.
    const claimed = road.of(player).claimed[type] ?? refuse('没有这种奖励');
    if (travelId >= character.of(player).travelId) refuse('还没走到这一关');
    if (claimed.some(record => record.travelId === travelId)) refuse('已经领过了');
    // Found before the claim is recorded, so a node without a reward row refuses without leaving a
    // claim behind.
    const goods = stageGoods(player, type, travelId);
    claimed.push({ travelId, camp: campOf(player) });
    player.give(goods, mwinTypeConst.REWARD_TYPE_TRAVEL_STAGE_REWARD);
    return { rewardInfo: stageInfo(player, type) };
  },
};

/** The last hero and the last two bundles that were earned are still to be claimed. */
export function roadVeteran(player: Player): void {
  const { travelId } = character.of(player);
  // Takes the rows of passed nodes and drops the last few: with ten earned and left at 2, eight
  // are marked claimed. left must be at least 1, since slice(0, -0) is empty.
  const allBut = (type: number, left: number) =>
    stageRows(type)
      .filter(row => row.TravelID < travelId)
      .slice(0, -left)
      .map(row => ({ travelId: row.TravelID, camp: HONEST }));
  road.of(player).claimed = { [HERO]: allBut(HERO, 1), [ITEM]: allBut(ITEM, 2) };
  // Exits have no affair and are left out, just as they are not counted when a node is played.
  const rooms = tables.rows('maze_travel').filter(room => room.AffairID && room.TravelId < travelId);
  for (const { AffairID } of rooms) markAffairDone(player, AffairID);
  countDeed(player, PROGRESS.ROAD_EVENTS, rooms.length);
}

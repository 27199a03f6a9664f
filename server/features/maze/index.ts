// Treasure hunts: maps open mazes for some hours. What is found there is paid at once; the maze's bag only lists it.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { COMMON_EVENTFLAG } from '#src/game/config/SharedConst';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { MAZE_OPTION_TYPE, OPTIONS } from '#src/game/features/guide/CommonEventConst';
import { BOX_TAKEN, FULLY_EXPLORED } from '#src/game/features/maze/WorldMazeConst';
import { recoverFreeRefreshes } from '#src/game/features/store/freeRefreshes';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { PacketID } from '#src/game/net/PacketID';
import type { MazeShopCS } from '#src/gen/fields';
import { playAffair } from '../../base/affairs';
import { isFunctionOpen, requireFunction } from '../../base/functions';
import { sendLeftOvers } from '../../base/mail';
import { buyGoods, shopInfo } from '../../base/shops';
import { HOUR, MINUTE } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { type Goods, merged, rewardGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { itemUses } from '../bag';
import { privilegeValue } from '../vip';
import { regionOf, world } from '../world/places';
import {
  canEnter,
  detailOf,
  difficultiesOf,
  expeditions,
  infoOf,
  isLive,
  layoutOf,
  type Maze,
  mazesOf,
  openMaze,
  optionOf,
  processOf,
  randomRooms,
  settlementOf,
} from './expeditions';

const { LOW, HIGH } = mworldConst.MAZE_TYPE;
const HUNT_FUNCTION = 4005;
const GONE = '迷宫已经散了';

/**
 * Splits on both separators, so `1_3` and `1,3` each give [1, 3]. `String` lets a cell that is
 * already a number pass, and an empty cell gives [0], not an empty list.
 */
const numbersOf = (cell: unknown): number[] => String(cell).split(/[_,]/).map(Number);

/**
 * Each entry of the global is a type and its daily limit. A type without an entry has a limit of
 * 0, so nothing can be opened for it.
 */
function timesLeft(player: Player, mazeType: number): number {
  const limits = tables.global(GLOBAL_ID.WORLD_MAZE_LOW_MAX).map(numbersOf);
  return (limits.find(([type]) => type === mazeType)?.[1] ?? 0) - (expeditions.of(player).used[mazeType] ?? 0);
}

// ---- free expeditions, which come back like the market's free refreshes ----

/** With the player, his VIP level adds to the most that can be saved up. */
function freeRule(player?: Player): { most: number; hours: number } {
  // The first entry holds both numbers, the most that can be saved and the hours for one to come
  // back.
  const [most = 0, hours = 0] = numbersOf(tables.global(GLOBAL_ID.WORLD_MAZE_TREASURE_HELPER_CONFIG_ID)[0]);
  return { most: most + (player ? privilegeValue(player, mlevelPriConst.LVEL_PRIVILEGE_TYPE.TRE_LOW_NUM) : 0), hours };
}

/**
 * No player is at hand when the state is made, so the start is the table's amount without the VIP
 * addition.
 */
export const freeHunts = new PlayerState('freeHunts', () => ({
  freeRefreshTimes: freeRule().most,
  replenishmentTime: 0,
}));

/**
 * Brings the saved count up to date before reading it, so even a plain query changes the state.
 * The recovery takes its interval in minutes: 2 hours become 120. It also runs while the function
 * is closed, when the answer is 0.
 */
function freeCount(player: Player): number {
  const { most, hours } = freeRule(player);
  recoverFreeRefreshes(freeHunts.of(player), most, (hours * HOUR) / MINUTE, player.game.clock.now());
  return isFunctionOpen(player, HUNT_FUNCTION) ? freeHunts.of(player).freeRefreshTimes : 0;
}

/**
 * Takes one without a check, so `freeCount` has to come first, both to recover what is due and to
 * see that one is left.
 */
function useFreeHunt(player: Player): void {
  const [free, { most, hours }] = [freeHunts.of(player), freeRule(player)];
  // Compares the count from before the decrement. With a most of 3, going from 3 to 2 starts the
  // timer, while going from 2 to 1 leaves the running one alone. Restarting it at each use would
  // push back a hunt that is already on its way.
  if (free.freeRefreshTimes-- >= most) free.replenishmentTime = player.game.clock.now() + hours * HOUR;
}

const freeInfo = (player: Player) => ({ infos: [{ type: LOW, freeCount: freeCount(player) }] });

// ---- the end box ----

function boxOf({ mazeId, difficult }: Maze): Goods[] {
  // Difficulties count from 1 and the rows from 0, so this relies on the rows standing in order of
  // difficulty. A maze without one has 0, looks up index -1, finds nothing and takes its box from
  // the `maze` table.
  const { BoxRewardID } = difficultiesOf(mazeId)[difficult - 1] ?? tables.row('maze', 'MazeID', mazeId);
  return rewardGoods(BoxRewardID);
}

/**
 * A random maze whose difficulty is not chosen has no rooms and a process of 0, so no box is due
 * for it.
 */
const isBoxDue = (maze: Maze): boolean => !maze.isBoxTaken && processOf(maze) >= FULLY_EXPLORED;

/** For a maze that goes. */
function sendBox(player: Player, maze: Maze): void {
  if (!isBoxDue(maze)) return;
  // An expired maze stays in the state and comes through here again with each list. The flag is
  // what keeps its box to a single mail.
  maze.isBoxTaken = true;
  sendLeftOvers(player, '阿盏', boxOf(maze));
}

// ---- the list ----

/**
 * The id of the maze that a player is in. A list makes the client forget the rooms, so none is pushed to him, and what has
 * been entered stays open until he leaves.
 */
const inside = new WeakMap<Player, number>();

/**
 * Sending the list counts as leaving, so `inside` is cleared first. Callers that must not throw a
 * player out of his maze go through `refreshList`.
 */
function pushList(player: Player): void {
  inside.delete(player);
  for (const maze of mazesOf(player)) if (!isLive(player, maze)) sendBox(player, maze);
  const mazeDefList = [LOW, HIGH].map(mazeType => {
    const maze = expeditions.of(player).mazes[mazeType];
    // An expired maze is still stored, but the list shows its type as empty, with the times that
    // are left.
    const mazeInfoData = maze && isLive(player, maze) ? infoOf(player, maze) : undefined;
    return { mazeType, times: timesLeft(player, mazeType), mazeInfoData };
  });
  player.push(PacketID.WS_MSG_WORLD_MAZE_LIST, { mazeDefList });
}

/**
 * Whoever is inside gets the list later, when his exit pushes it.
 */
function refreshList(player: Player): void {
  if (!inside.has(player)) pushList(player);
}

// ---- checks ----

function ownMaze(player: Player, mazeId: number): Maze {
  // Time being up is no obstacle here, so the box, the settlement and the exit still work
  // afterwards. Requests that need an open maze use `liveMaze`.
  const maze = mazesOf(player).find(one => one.mazeId === mazeId) ?? refuse(GONE);
  countTime(player, maze);
  return maze;
}

/** Only between two requests from inside, so that neither a pause nor a lost connection adds to it. */
function countTime(player: Player, maze: Maze): void {
  // Capped at the end of the maze, so a player who lingers past it gathers no more time.
  const now = Math.min(player.game.clock.now(), maze.until);
  const { spent = 0, seenAt = now } = maze;
  // If the last request came at minute 10 and this one at 13, a player inside gains 3 minutes. One
  // who is outside gains nothing, but `seenAt` still moves on, so the gap is not added later. On
  // the first request `seenAt` defaults to now and the difference is 0.
  maze.spent = spent + (inside.has(player) ? now - seenAt : 0);
  maze.seenAt = now;
}

function liveMaze(player: Player, mazeId: number): Maze {
  const maze = ownMaze(player, mazeId);
  // An expired maze stays usable just for the player who is inside this very one; after a list or
  // an exit it is refused.
  return isLive(player, maze) || inside.get(player) === mazeId ? maze : refuse(GONE);
}

/**
 * Runs after `liveMaze` has counted the time, so the stretch before entering is left out. The
 * process at this moment is kept for the settlement, which reports it beside the final one.
 */
function enter(player: Player, maze: Maze) {
  inside.set(player, maze.mazeId);
  maze.lastProcess = processOf(maze);
  return detailOf(player, maze);
}

/** An option that the player can take now. */
function offered(player: Player, { mazeId, mazeRoomId, optionId }: Omit<MazeShopCS, 'dlgId'>) {
  const maze = liveMaze(player, mazeId);
  // An opened room has a list even when nothing is done in it, so a missing list means that the
  // room is still closed.
  const done = maze.done[mazeRoomId] ?? refuse('这间还没走到');
  // The ids come from the client, so the option must be listed in that very room before its row is
  // used.
  const isHere = maze.rooms.some(room => room.mazeRoomId === mazeRoomId && room.optList.includes(optionId));
  const option = isHere ? optionOf(optionId) : refuse('这里没有这回事');
  // Options without `isHide`, such as merchants and ways out, can be taken again and again.
  if (option.isHide && done.includes(optionId)) refuse('这件事办过了');
  return { maze, done, option };
}

/** The shop type of the merchant who speaks that line. */
function merchantAt(player: Player, asked: MazeShopCS): number {
  const dialogueId = tables.find('affair_base', 'AffairID', offered(player, asked).option.AffairID)?.DialogueID ?? 0;
  const line = tables.where('affair_dialogue', 'DialogueID', dialogueId).find(one => one.DialogueOrder === asked.dlgId);
  // The number of the first option of merchant type also picks its parameter column below. Without
  // a line nothing matches and the request is refused, so `line` exists once `n` is found.
  const n = OPTIONS.find(i => line?.[`OptionType${i}`] === MAZE_OPTION_TYPE.MAZE_MERCHANT) ?? refuse('这里没人摆摊');
  return Number(line![`OptionParam${n}`]);
}

const bagOf = (maze: Maze) => ({ mazeId: maze.mazeId, process: processOf(maze), rewardList: maze.bag });

function finish(player: Player, maze: Maze): void {
  const { cleared } = expeditions.of(player);
  // The maximum keeps an easier run from lowering the record, which decides the difficulty that
  // can be chosen next.
  cleared[maze.mazeId] = Math.max(cleared[maze.mazeId] ?? 0, maze.difficult);
  countDeed(player, PROGRESS.MAZES_FINISHED);
  player.push(PacketID.WS_MSG_WORLD_MAZE_RESULT, settlementOf(maze));
}

// The checks run at once and the change waits in the returned function, so a refusal leaves the
// count as it was.
itemUses.set(ITEM_ID.WORLD_MAZE_RESET, ({ player, num }) => {
  const { used } = expeditions.of(player);
  if (num > 1) refuse('一次用一个就够了');
  if (!used[LOW]) refuse('今天还没做过普通探宝，留着吧');
  return () => {
    used[LOW] = 0;
    refreshList(player);
    player.toast('今天的普通探宝次数回来了');
  };
});

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_WORLD_MAZE_LIST]: pushList,
    [PacketID.WS_MSG_WORLD_MAZE_FREE_TREASURE]: freeInfo,

    [PacketID.WS_MSG_WORLD_MAZE_USE_TREASURE]: (player, { itemId }) => {
      requireFunction(player, HUNT_FUNCTION);
      const { LOW_TREASURE_MAP, HIGH_TREASURE_MAP } = ITEM_ID;
      const type = itemId === LOW_TREASURE_MAP ? LOW : itemId === HIGH_TREASURE_MAP ? HIGH : refuse('这不是藏宝图');
      if (timesLeft(player, type) <= 0) refuse('今天探够了，明天再来');
      // An ordinary hunt uses up a saved free one before it costs a map; a high one costs its map
      // each time.
      if (type === LOW && freeCount(player)) useFreeHunt(player);
      else player.spend([{ itemId, num: 1 }]);
      const { used, mazes } = expeditions.of(player);
      used[type] = (used[type] ?? 0) + 1;
      // Must come before `openMaze`, which overwrites the maze of this type and with it the claim
      // to an unopened box.
      if (mazes[type]) sendBox(player, mazes[type]);
      const { MazeID } = player.random.pick(
        tables.rows(type === LOW ? 'maze_normal' : 'maze_advance'),
        row => row.Weight,
      );
      // Picks among the player's maps whose region has no `MapType`.
      const mapId = player.random.pick(world.of(player).maps.filter(id => !regionOf(id).MapType));
      const singleMazeInfo = infoOf(player, openMaze(player, MazeID, mapId));
      // First the list, which removes the maze that this one replaces.
      pushList(player);
      player.push(PacketID.WS_MSG_WORLD_MAZE_FREE_TREASURE, freeInfo(player));
      return { singleMazeInfo };
    },

    [PacketID.WS_MSG_WORLD_MAZE_DETAIL]: (player, { mazeId }) => {
      const maze = liveMaze(player, mazeId);
      // A random maze has no rooms until its difficulty is chosen, so it is first entered through
      // that request.
      return maze.rooms.length ? enter(player, maze) : refuse('先挑一个难度');
    },

    [PacketID.WS_MSG_WORLD_MAZE_RAND_DIFFICULTY]: (player, { mazeId, difficult }) => {
      const maze = liveMaze(player, mazeId);
      const row = difficultiesOf(mazeId).find(one => one.Difficulty === difficult) ?? refuse('没有这个难度');
      const { maxDifficulty, maxPassDifficulty } = infoOf(player, maze);
      if (maze.difficult && maze.difficult !== difficult) refuse('进去过了，难度就定了');
      // One step beyond the best cleared, within what is unlocked: with 2 cleared and 5 unlocked,
      // 3 is the highest allowed.
      if (difficult > Math.min(maxDifficulty, maxPassDifficulty + 1)) refuse('这个难度还进不去');
      // The rooms are drawn once. Choosing the same difficulty again just enters, with the layout
      // and the deeds kept.
      if (!maze.difficult)
        Object.assign(maze, { difficult, rooms: randomRooms(player.random, numbersOf(row.OptionID)) });
      return { mazeInfo: enter(player, maze) };
    },

    [PacketID.WS_MSG_WORLD_MAZE_RAND_CFG]: (player, { mazeId }) => {
      const maze = liveMaze(player, mazeId);
      return maze.difficult ? { mazeList: layoutOf(maze) } : refuse('先挑一个难度');
    },

    [PacketID.WS_MSG_WORLD_MAZE_GRID_OPEN]: (player, { mazeId, mazeRoomId }) => {
      const maze = liveMaze(player, mazeId);
      const room = maze.rooms.find(one => one.mazeRoomId === mazeRoomId);
      if (!room || !canEnter(maze, room)) refuse('这间还走不到');
      // The empty list is what marks the room as open, also for `canEnter`. Opening it again keeps
      // what was done there.
      maze.done[mazeRoomId] ??= [];
      return { mazeId, mazeRoomId };
    },

    [PacketID.WS_MSG_WORLD_MAZE_EVENT]: (player, asked) => {
      const { mazeId, mazeRoomId, optionId } = asked;
      const { maze, done, option } = offered(player, asked);
      const isFirst = !done.includes(optionId);
      const difficulty = maze.difficult || 1;
      // A repeat is played with an empty reward list, so the option does not pay twice. Mazes
      // without a difficulty count as 1.
      const result = playAffair(player, option.AffairID, asked, { difficulty, reward: isFirst ? undefined : [] });
      // An affair that does not report YES leaves the option undone, so it can be tried again as a
      // first time.
      const isNews = isFirst && result.eventFlag === COMMON_EVENTFLAG.YES;
      if (isNews) done.push(optionId);
      player.push(PacketID.WS_MSG_WORLD_MAZE_EVENT, { mazeId, mazeNodeList: { mazeRoomId, affairList: done }, result });
      if (!isNews) return;
      maze.bag = merged([...maze.bag, ...result.rewardList]);
      player.push(PacketID.WS_MSG_WORLD_MAZE_ROOM, bagOf(maze));
      // The `isHide` test matters once everything is explored: a first visit to a merchant is news
      // too, and would otherwise finish the maze a second time.
      if (option.isHide && processOf(maze) === FULLY_EXPLORED) finish(player, maze);
    },

    [PacketID.WS_MSG_WORLD_MAZE_SHOP]: (player, asked) => ({
      ...asked,
      shop: shopInfo(player, merchantAt(player, asked)),
    }),

    [PacketID.WS_MSG_WORLD_MAZE_SHOP_BUY]: (player, { ShopID, num, ...asked }) => {
      const shopType = merchantAt(player, asked);
      const { REWARD_TYPE_SHOP_BUY } = mwinTypeConst;
      // The filter limits the purchase to goods of this merchant's shop type, whatever `ShopID`
      // was asked for. One request goes in, so the first result is the one to return.
      const [shopItem] = buyGoods(player, [{ ShopID, num }], shop => shop.ShopType === shopType, REWARD_TYPE_SHOP_BUY);
      return { ...asked, shopItem: shopItem! };
    },

    [PacketID.WS_MSG_WORLD_MAZE_ROOM]: (player, { mazeId }) => bagOf(ownMaze(player, mazeId)),
    [PacketID.WS_MSG_WORLD_MAZE_RESULT]: (player, { mazeId }) => settlementOf(ownMaze(player, mazeId)),

    [PacketID.WS_MSG_WORLD_MAZE_BOSS_BOX]: (player, { mazeId }) => {
      const maze = ownMaze(player, mazeId);
      if (!isBoxDue(maze)) refuse(maze.isBoxTaken ? '匣子已经空了' : '还有地方没走到');
      const rewardList = player.give(boxOf(maze));
      maze.isBoxTaken = true;
      // The bag lists what `give` returned, so the settlement shows the box's contents as well.
      maze.bag = merged([...maze.bag, ...rewardList]);
      return { mazeId, boxId: BOX_TAKEN, rewardList };
    },

    [PacketID.WS_MSG_WORLD_MAZE_EXIT]: (player, { mazeId }) => {
      const maze = ownMaze(player, mazeId);
      if (!isLive(player, maze)) sendBox(player, maze);
      // A live maze whose box is untaken stays and can be entered again. The rest are dropped,
      // after an expired one has had its due box mailed.
      if (maze.isBoxTaken || !isLive(player, maze)) delete expeditions.of(player).mazes[maze.mazeType];
      player.push(PacketID.WS_MSG_WORLD_MAZE_EXIT, { mazeId });
      pushList(player);
    },
  },

  alarms: [
    {
      // Times up to `after` are left out, so a maze that has just rung does not ring again. With
      // none left, the minimum of nothing is Infinity.
      next: (game, after) =>
        Math.min(
          ...game.online.flatMap(player => mazesOf(player).map(maze => maze.until)).filter(time => time > after),
        ),
      ring(game) {
        // The refresh is also what mails the due boxes of expired mazes. Players inside are passed
        // over until they leave.
        for (const player of game.online) if (mazesOf(player).some(maze => !isLive(player, maze))) refreshList(player);
      },
    },
  ],

  // Just the counts start anew; open mazes run on to their own end.
  onNewDay: player => void (expeditions.of(player).used = {}),

  veteran(player) {
    const maze = openMaze(player, 202, 2);
    // The deeds are written directly, without playing the affairs, so the bag and the time are
    // filled in by hand to match.
    maze.done = { 20201: [2020101], 20202: [2020201] };
    maze.spent = 6 * MINUTE;
    maze.bag = merged([...rewardGoods(4000210), ...rewardGoods(4000210)]);
    expeditions.of(player).cleared[401] = 1;
    countDeed(player, PROGRESS.MAZES_FINISHED, 6);
  },
};

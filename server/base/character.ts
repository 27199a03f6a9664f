// The player's own figures: level, title and place on the road.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import { daysBetween } from '../core/calendar';
import type { Feature } from '../core/Feature';
import { globalGoods, times } from '../core/goods';
import type { Player } from '../core/Player';
import { countDeed, PROGRESS } from '../core/progress';
import { nearest, PlayerState } from '../core/State';
import { tables } from '../core/Tables';
import { BOARD, reportScore } from './boards';
import { amountOf, setAmount } from './wallet';

declare module '../core/Feature' {
  interface Deeds {
    levelChanged: { from: number; to: number };
    roadNodeReached: { travelId: number };
  }
}

const VETERAN_LEVEL = 50;
/** The fifth chapter begins here. */
const VETERAN_NODE = 25;

export const character = new PlayerState(
  'character',
  () => ({
    level: 1,
    sign: '',
    /** Row of `title_config`. */
    title: 0,
    /** The node being played, so one more than the last finished. Up to 1 the prologue is ahead. */
    travelId: 1,
    gotOpeningReward: 0,
  }),
  saved => {
    saved.level = nearest(saved.level, 1, topLevel());
    saved.title = nearest(saved.title, 0, tables.rows('title_config').at(-1)!.TitleLevel);
    // Nobody has to live through the prologue again.
    saved.travelId = nearest(saved.travelId || 2, 1, roadEnd());
  },
);

export const levelOf = (player: Player): number => character.of(player).level;

export const topLevel = (): number => tables.rows('faction_upgrade').at(-1)!.Level;

/** The `travelId` of a player who has finished the road; no row has it. */
export const roadEnd = (): number => tables.rows('travel').at(-1)!.TravelID + 1;

/** 1 righteous, 2 evil. */
export const campOf = (player: Player): number => (amountOf(player, ITEM_ID.MORAL) >= 0 ? 1 : 2);

/** Without the gift that earning a level brings. */
export function setLevel(player: Player, to: number): void {
  const from = levelOf(player);
  if (to === from) return;
  character.of(player).level = to;
  player.push(PacketID.WS_MSG_PUSH_PLAY_ATTR, { attrType: GLOBAL_ID.USER_LEVEL, value: String(to) });
  player.did('levelChanged', { from, to });
}

/** Pushing the road's new state is left to whoever listens to the deed. */
export function setRoadNode(player: Player, travelId: number): void {
  character.of(player).travelId = travelId;
  reportScore(player.game, BOARD.ROAD, player.id, travelId - 1);
  player.did('roadNodeReached', { travelId });
}

/** For tests and the gallery: the player begins in the town. Nothing is paid or announced. */
export function passPrologue(player: Player): void {
  const own = character.of(player);
  own.travelId = Math.max(own.travelId, 2);
}

/** Reputation counts towards the next level and is used up by reaching it. */
function changeReputation(player: Player, by: number): void {
  const from = levelOf(player);
  let level = from;
  let left = amountOf(player, ITEM_ID.POPULARITY) + by;
  for (; level < topLevel(); level++) {
    const needed = tables.row('faction_upgrade', 'Level', level).ExpNum;
    if (left < needed) break;
    left -= needed;
  }
  setAmount(player, ITEM_ID.POPULARITY, left);
  setLevel(player, level);
  player.give(times(globalGoods(GLOBAL_ID.UPGRADE_REWARD), level - from), mwinTypeConst.REWARD_TYPE_PLAYER_LVUP);
}

export const feature: Feature = {
  keeper: {
    keeps: itemId => itemId === ITEM_ID.POPULARITY,
    count: amountOf,
    change: (player, _itemId, by) => changeReputation(player, by),
  },
  measures: {
    [PROGRESS.SERVER_DAY]: player => daysBetween(player.data.since, player.game.clock.now()) + 1,
    [PROGRESS.LEVEL]: levelOf,
    [PROGRESS.ROAD_NODE]: player => character.of(player).travelId - 1,
  },
  /** For each player the server opened on the day of the first visit, so that everybody sees the opening events. */
  atLogin(player) {
    const { lastLogin, since } = player.data;
    if (daysBetween(lastLogin, player.game.clock.now())) countDeed(player, PROGRESS.LOGIN_DAYS);
    const { travelId, gotOpeningReward } = character.of(player);
    return { travelId, gotOpeningReward, gameServerOpenTime: since };
  },
  onNewDay(player) {
    if (!player.isOnline) return;
    player.data.lastLogin = player.game.clock.now();
    countDeed(player, PROGRESS.LOGIN_DAYS);
  },
  veteran(player) {
    Object.assign(character.of(player), { title: 3, sign: '屋顶还漏，人都在。', gotOpeningReward: 1 });
    setLevel(player, VETERAN_LEVEL);
    setAmount(
      player,
      ITEM_ID.POPULARITY,
      Math.floor(tables.row('faction_upgrade', 'Level', VETERAN_LEVEL).ExpNum * 0.6),
    );
    setRoadNode(player, VETERAN_NODE);
  },
};

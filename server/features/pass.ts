// The battle pass: four tracks whose scores lie in the wallet, in seasons that count from the player's first day.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { ALL_LEVELS } from '#src/game/features/pass/ActivityBattlePassConst';
import { PacketID } from '#src/game/net/PacketID';
import { sendMail } from '../base/mail';
import { setAmount } from '../base/wallet';
import { DAY, dayStart, daysBetween } from '../core/calendar';
import type { Feature } from '../core/Feature';
import { type Goods, toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { isReached, PROGRESS } from '../core/progress';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';

const BATTLE_PASS = 602;
const SEASON_DAYS = 28;
const [NORMAL, SENIOR] = [1, 2];
const LEFT_OVER_MAIL = 1309;
/**
 * The order matters: levelsOf picks the table by BattlePassID minus 1.
 */
const LEVEL_TABLES = ['battlepass_daily', 'battlepass_maze', 'battlepass_arena', 'battlepass_club'] as const;
/** The score of each deed. That of the daily track is in the tasks' boxes. */
const EARNINGS: Readonly<Record<number, Goods>> = {
  [PROGRESS.MAZES_FINISHED]: { itemId: ITEM_ID.BP_MAZE, num: 60 },
  [PROGRESS.ARENA_FIGHTS]: { itemId: ITEM_ID.BP_ARENA, num: 20 },
  [PROGRESS.GUILD_DONATIONS]: { itemId: ITEM_ID.BP_CLUB, num: 30 },
  [PROGRESS.BOUNTIES]: { itemId: ITEM_ID.BP_CLUB, num: 15 },
};

type Track = Row<'battle_pass'>;

/** `got` has the claimed kinds by level. */
interface Standing {
  /**
   * The time at which the senior rewards were unlocked, or 0 while they are not.
   */
  seniorSince: number;
  got: Record<number, number[]>;
}

export const passes = new PlayerState('pass', () => ({
  /** Of this season, by track. */
  tracks: {} as Record<number, Standing>,
  /** How many tracks the client knows; null until it has asked. */
  told: null as number | null,
}));

export const feature: Feature = {
  activityKinds: {
    [BATTLE_PASS]: {
      // The tracks have a list of their own.
      detail() {},
      hint: player => running(player).some(track => dueOf(player, track).length > 0),
      hasBox: (player, _activity, boxId) => running(player).some(track => track.BattlePassID === boxId),
      offer(player, _activity, rechargeId) {
        const track = running(player).find(({ RechargeID }) => RechargeID === rechargeId) ?? refuse('这条战令还没开');
        const standing = standingOf(player, track);
        if (standing.seniorSince) refuse('已经解锁过了');
        // The offer leaves the track locked. It is unlocked when `deliver` is called, and the time
        // is taken then.
        const deliver = () => {
          standing.seniorSince = player.game.clock.now();
          const unlock = { type: track.BattlePassID, unlockHighWarOrderTime: standing.seniorSince };
          player.push(PacketID.WS_MSG_ACTIVITY_WARORDER_UNLOCK_HIGH, unlock);
        };
        return { rechargeId, deliver };
      },
    },
  },

  answers: {
    [PacketID.WS_MSG_ACTIVITY_WARORDER_ALL]: tellAll,

    [PacketID.WS_MSG_ACTIVITY_WARORDER_PICK_REWARD]: (player, { type, rewardId }) => {
      const track = requireTrack(player, type);
      // ALL_LEVELS claims everything due at once, any other value just that level. With the senior
      // track unlocked, one level can hold two rewards.
      const due = dueOf(player, track).filter(({ level }) => rewardId === ALL_LEVELS || level === rewardId);
      if (!due.length) refuse('没有可领的奖励');
      const standing = standingOf(player, track);
      // Marked as claimed before the goods are given, so that dueOf no longer lists them while
      // `give` sets off its own events.
      for (const { level, kind } of due) (standing.got[level] ??= []).push(kind);
      player.give(
        due.flatMap(({ goods }) => goods),
        mwinTypeConst.REWARD_TYPE_WAR_ORDER,
      );
      // Sends only the levels touched, but each with its full list: if the normal reward of level
      // 1 was claimed earlier and the senior one now, its record is [1, 2].
      const gotList = recordsOf(standing).filter(record => due.some(({ level }) => level === record.rewardId));
      player.push(PacketID.WS_MSG_ACTIVITY_WARORDER_UPDATE, { type, gotList });
    },

    [PacketID.WS_MSG_ACTIVITY_WARORDER_SCORE_BUY]: (player, { type }) => {
      const track = requireTrack(player, type);
      // Scores are sold only in the last BuyDay days of the season: with 7, from the start of its
      // 22nd day.
      if (seasonOf(player).endTime - player.game.clock.now() > track.BuyDay * DAY) refuse('还没到买积分的时候');
      if (!standingOf(player, track).seniorSince) refuse('先解锁高级战令');
      const score = player.count(track.BattlePassScore);
      // Finds the first level above the score, so the level rows must be in rising order. A score
      // equal to a level has reached it, and the next one is sold.
      const next = levelsOf(track).find(level => level.BattlePassScore > score) ?? refuse('积分已经满了');
      const num = next.BattlePassScore - score;
      // Pays for exactly what is missing, rounded up to whole ingots: from 140 to 200 at 8 points
      // each, 60 / 8 = 7.5 costs 8.
      player.spend([{ itemId: ITEM_ID.INGOT, num: Math.ceil(num / track.BattlePassConversion) }]);
      player.give([{ itemId: track.BattlePassScore, num }]);
    },
  },

  on: {
    counted(player, { type, by }) {
      const earning = EARNINGS[type];
      // A veteran's history is counted before the first login, and belongs to no season.
      if (earning && player.data.lastLogin && runsScore(player, earning.itemId))
        player.give([{ ...earning, num: earning.num * by }]);
    },
    // An open screen redraws its rows only for a claim record.
    gained(player, { itemId }) {
      const track = tables.find('battle_pass', 'BattlePassScore', itemId);
      if (track) player.push(PacketID.WS_MSG_ACTIVITY_WARORDER_UPDATE, { type: track.BattlePassID, gotList: [] });
    },
  },

  // Null keeps afterRequest silent until the client has asked for the list in this session.
  atLogin: player => void (passes.of(player).told = null),

  afterRequest(player) {
    const { told } = passes.of(player);
    // A different number means that a track has opened since the last list, so the full list is
    // sent again, which also updates `told`.
    if (told !== null && told !== running(player).length) tellAll(player);
  },

  onNewDay(player) {
    // Goes on only when today is the first day of a season; on other days the scores and claims
    // stay.
    if (seasonOf(player).startTime !== dayStart(player.game.clock.now())) return;
    // Must come before the resets below, because dueOf reads both the scores and the claims.
    // Afterwards nothing would be left to send.
    const goods = running(player).flatMap(track => dueOf(player, track).flatMap(due => due.goods));
    if (goods.length) sendMail(player, LEFT_OVER_MAIL, { goods });
    // All tracks are set to zero, including those that are not open to the player.
    for (const track of tables.rows('battle_pass')) setAmount(player, track.BattlePassScore, 0);
    // This drops the senior unlock together with the claims, so it has to be bought anew each
    // season.
    passes.of(player).tracks = {};
  },

  veteran(player) {
    setAmount(player, ITEM_ID.BP_DAILY, 330);
    setAmount(player, ITEM_ID.BP_MAZE, 60);
    setAmount(player, ITEM_ID.BP_ARENA, 140);
    setAmount(player, ITEM_ID.BP_CLUB, 90);
    // The first normal reward of the daily track is already claimed, while others within the score
    // remain due.
    standingOf(player, tables.row('battle_pass', 'BattlePassScore', ITEM_ID.BP_DAILY)).got[1] = [NORMAL];
  },
};

const running = (player: Player): Track[] =>
  tables.rows('battle_pass').filter(track => isReached(player, track.UnlockCondition, track.UnlockParam));

/** Whether the track that counts this item is open to the player. */
export const runsScore = (player: Player, itemId: number): boolean =>
  running(player).some(track => track.BattlePassScore === itemId);

const requireTrack = (player: Player, type: number): Track =>
  running(player).find(track => track.BattlePassID === type) ?? refuse('这条战令还没开');

const levelsOf = (track: Track) => tables.rows(LEVEL_TABLES[track.BattlePassID - 1]!);

/**
 * Creates the standing on first use and returns the stored object, so changes to it need no
 * writing back.
 */
const standingOf = (player: Player, track: Track): Standing =>
  (passes.of(player).tracks[track.BattlePassID] ??= { seniorSince: 0, got: {} });

const recordsOf = ({ got }: Standing) =>
  Object.entries(got).map(([level, gotList]) => ({ rewardId: Number(level), gotList }));

function seasonOf({ data: { since }, game }: Player) {
  // Rounds the days since the first one down to whole seasons: 30 days on, floor(30 / 28) * 28 is
  // 28, and the season runs from day 28 to day 56. The end is the start of the next season, so the
  // two never overlap.
  const firstDay = Math.floor(daysBetween(since, game.clock.now()) / SEASON_DAYS) * SEASON_DAYS;
  return { startTime: dayStart(since, firstDay), endTime: dayStart(since, firstDay + SEASON_DAYS) };
}

/** The rewards that are reached and not claimed; of a level, the normal one first. */
function dueOf(player: Player, track: Track) {
  const { seniorSince, got } = standingOf(player, track);
  // A level is reached when the score equals its threshold, not only above it.
  const reached = levelsOf(track).filter(row => row.BattlePassScore <= player.count(track.BattlePassScore));
  // Unlocking the senior track late loses nothing: the senior rewards of all levels reached so far
  // become due at once. If level 1 has [NORMAL] claimed, only its senior reward is listed.
  return reached.flatMap(({ BattlePassLevel: level, NormalReward, PayReward }) =>
    (seniorSince ? [NORMAL, SENIOR] : [NORMAL])
      .filter(kind => !got[level]?.includes(kind))
      .map(kind => ({ level, kind, goods: toGoods(kind === NORMAL ? NormalReward : PayReward) })),
  );
}

function tellAll(player: Player): void {
  const warOrderList = running(player).map(track => {
    const standing = standingOf(player, track);
    const record = { unlockHighWarOrderTime: standing.seniorSince, gotList: recordsOf(standing) };
    return { type: track.BattlePassID, ...seasonOf(player), ...record };
  });
  // Remembers how many tracks were sent, which afterRequest compares with the number that are
  // open.
  passes.of(player).told = warOrderList.length;
  player.push(PacketID.WS_MSG_ACTIVITY_WARORDER_ALL, { warOrderList });
}

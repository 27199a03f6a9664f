// The leaderboards, their likes and their progress rewards. Other features fill them with `reportScore`.
import { CAMP } from '#src/game/config/SharedConst';
import {
  entryMessageOf,
  extensionOf,
  LAST_PLACE,
  LIKE_STATUS,
  mrankConst,
  TOWER_BOARDS,
  TRIAL_BOARDS,
} from '#src/game/features/rank/RankConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Fields } from '#src/gen/fields';
import { boardSeenBy, placeOf, reportScore, type Score, seenScores, standings } from '../base/boards';
import { cardOf, SERVER } from '../base/cards';
import { zealOf } from '../base/botDays';
import { campOf, character, levelOf, topLevel } from '../base/character';
import { isFunctionOpen } from '../base/functions';
import { allGuilds, guildOf, membersOf } from '../base/guilds';
import { powerOf, strongestHero } from '../base/heroes';
import type { Feature } from '../core/Feature';
import type { GameServer } from '../core/GameServer';
import { PLAIN_REWARD_WINDOW, rewardGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { isReached } from '../core/progress';
import { refuse } from '../core/Refusal';
import { PlayerState, SharedState } from '../core/State';
import { type Row, tables } from '../core/Tables';

/**
 * Shows scores held in `boards`, or derived from them and from players' power, as ranked lists,
 * and handles likes and progress rewards. `scoresOf` builds a board best first, `listOf` cuts a
 * stretch out of it, and `entryOf` packs each entry into the board's own message. After each
 * request `noteFirsts` records who leads at newly reached progress points. Those records decide
 * which rewards can be claimed and which boards show a red dot. For bots, scores are seeded with
 * the world and climb day by day.
 */
const { PRO_REW_STATE, RANK_ID, RANK_ID_TO_STYLE, RANK_STYLE } = mrankConst;
const LIKES_A_DAY = 10;
const PODIUM = 3;
/** The leaderboards' row in `scene_function`. */
const HUB_FUNCTION = 2008;
const { HONEST, EVIL } = CAMP;
/** They show the power of one camp's players. */
const CAMP_BOARDS: readonly number[] = [RANK_ID.HONEST_FIGHT, RANK_ID.EVIL_FIGHT, RANK_ID.HONEST_TIT, RANK_ID.EVIL_TIT];

/**
 * Firsts are checked against existing players, since the progress answer builds a card from the
 * stored id.
 */
const shared = new SharedState(
  'rank',
  () => ({
    /** By `likeKey`. */
    likes: {} as Partial<Record<string, number>>,
    /** Who reached each progress point first. */
    firsts: {} as Partial<Record<number, string>>,
  }),
  ({ firsts }, game, sift) => sift(firsts, id => !!game.playerById(id)),
);
/**
 * `claimed` holds progress points by `RateID` and is not cleared on a new day, unlike
 * `likedToday`.
 */
const ranking = new PlayerState('rank', () => ({
  likedToday: [] as string[],
  claimed: [] as number[],
  /** The red dots as last sent; null until the client has asked. */
  toldRed: null as string | null,
}));

export const feature: Feature = {
  answers: {
    // There is one server, so a list across servers holds the same entries.
    [PacketID.WS_MSG_RANKID_LIST_INFO]: (player, asked) =>
      listOf(
        player,
        seenScores(player, asked.rankId) ?? scoresOf(player.game, boardSeenBy(player, boardRow(asked.rankId).RankID)),
        asked,
      ),

    [PacketID.WS_MSG_RANK_TYPE_INFO]: (player, { groupType }) => ({
      groupType,
      infos: tables.rows('ranklist').flatMap(row => {
        // The cheap tests stand first, so scores are not built for boards of another group or for
        // locked ones. Boards without entries are left out.
        const first =
          row.RankType === groupType && row.Open && isOpen(player, row) && scoresOf(player.game, row.RankID)[0];
        return first ? [{ rankId: row.RankID, rank: entryOf(player.game, row.RankID, first, 1) }] : [];
      }),
    }),

    // Likes go only to the three leaders at the time of the request; the checks run before
    // anything is counted.
    [PacketID.WS_MSG_RANK_LIKE_INFO]: (player, { rankId, targetId }) => {
      if (!openBoard(player, rankId).IfLikes) refuse('这张榜不能点赞');
      if (
        !scoresOf(player.game, rankId)
          .slice(0, PODIUM)
          .some(({ id }) => id === targetId)
      )
        refuse('这位已经不在前三了');
      if (targetId === player.id) refuse('自己夸自己不算数');
      const { likedToday } = ranking.of(player);
      // The key includes the board, so one player can be liked on two boards on the same day.
      const key = likeKey(rankId, targetId);
      if (likedToday.includes(key)) refuse('今天已经赞过这位了');
      if (likedToday.length >= LIKES_A_DAY) refuse('今天的赞用完了');
      likedToday.push(key);
      // Read the count before storing it: a bot that starts with 26 likes is stored with 27, and
      // from then on the stored total replaces the starting value.
      const likeCount = likesOf(player.game, rankId, targetId) + 1;
      shared.of(player.game).likes[key] = likeCount;
      player.push(PacketID.WS_MSG_RANK_LIKELEFT_INFO, likesLeft(player));
      return { rankId, targetId, status: LIKE_STATUS.SUCCESS, likeCount };
    },

    [PacketID.WS_MSG_RANK_LIKELEFT_INFO]: likesLeft,

    // `reachedPoints` lets through just points with a recorded first, which is why the lookup of
    // that player is asserted.
    [PacketID.WS_MSG_RANK_PROGRESS_INFO]: (player, { rankId }) => ({
      rankId,
      infos: reachedPoints(player.game, rankId).map(({ RateID }) => ({
        progressId: RateID,
        info: cardOf(player.game.playerById(shared.of(player.game).firsts[RateID]!)!),
        count: ranking.of(player).claimed.includes(RateID) ? PRO_REW_STATE.GETED : PRO_REW_STATE.CAN_GET,
      })),
    }),

    // Everyone may claim a point that somebody has reached; the first to reach it gets the extra reward with it.
    [PacketID.WS_MSG_RANK_PROGRESS_REW]: (player, { rankId, progressIds }) => {
      // Called for its refusal alone when the board is locked or unknown.
      openBoard(player, rankId);
      // An empty list of ids asks for everything claimable on this board. Ids already claimed or
      // not yet reached are silently left out.
      const points = claimable(player, rankId).filter(
        ({ RateID }) => !progressIds.length || progressIds.includes(RateID),
      );
      if (!points.length) refuse('没有可领的奖励');
      const { firsts } = shared.of(player.game);
      const ids = points.map(({ RateID }) => RateID);
      // Marks the points before the goods are given, so they are no longer claimable from here on.
      ranking.of(player).claimed.push(...ids);
      const goods = points.flatMap(({ RateID, RewardID, ChampiontRewardID }) => [
        ...rewardGoods(RewardID),
        ...(firsts[RateID] === player.id ? rewardGoods(ChampiontRewardID) : []),
      ]);
      player.give(goods, PLAIN_REWARD_WINDOW);
      return { rankId, progressIds: ids };
    },

    [PacketID.WS_MSG_RANK_RED]: player => {
      const rankIds = redBoards(player);
      // No red boards give an empty string, which differs from null and so still counts as told.
      ranking.of(player).toldRed = rankIds.join();
      return { rankIds };
    },
  },

  // Until the client asks again, null keeps `afterRequest` from pushing dots.
  atLogin: player => void (ranking.of(player).toldRed = null),
  onNewDay: player => void (ranking.of(player).likedToday = []),

  afterRequest(player) {
    // Must run before the dots are worked out: the request may have raised a score past a progress
    // point, and claimable rewards follow from the firsts.
    noteFirsts(player.game);
    const own = ranking.of(player);
    if (own.toldRed === null) return;
    const rankIds = redBoards(player);
    // Pushes only when the set of boards has changed since it was last sent.
    if (own.toldRed !== rankIds.join()) player.push(PacketID.WS_MSG_RANK_RED, { rankIds });
    own.toldRed = rankIds.join();
  },

  world(game) {
    // Bots and guilds are seeded before `noteFirsts`, so that the progress points they reach have
    // a first from the start.
    for (const bot of game.bots) seedScores(bot);
    for (const guild of allGuilds(game)) {
      // A guild's seed is the sum of its members' levels times 90: ten members of level 20 give
      // 18_000.
      const levels = membersOf(game, guild).reduce((sum, member) => sum + levelOf(member), 0);
      seed(game, RANK_ID.WORLDBOSS_JUNTO, String(guild.id), levels * 90);
    }
    noteFirsts(game);
  },
  onWorldsNewDay: game => game.bots.forEach(climb),
};

// ---- lists ----

const boardRow = (rankId: number): Row<'ranklist'> => tables.find('ranklist', 'RankID', rankId) ?? refuse('没有这张榜');

/** Several conditions are joined by "|" and must all hold. */
function isOpen(player: Player, { UnlockType, UnlockProgress }: Row<'ranklist'>): boolean {
  // Types and thresholds pair up by position: `1|3` with `10|5` asks for 10 in type 1 and 5 in
  // type 3.
  const needed = String(UnlockProgress).split('|');
  return String(UnlockType)
    .split('|')
    .every((type, i) => isReached(player, Number(type), Number(needed[i])));
}

function openBoard(player: Player, rankId: number): Row<'ranklist'> {
  // Returns the row, so callers can check and read the board in one step.
  const row = boardRow(rankId);
  return isOpen(player, row) ? row : refuse(`${row.Name}还没有开放`);
}

const isGuildBoard = (rankId: number): boolean => RANK_ID_TO_STYLE[rankId] === RANK_STYLE.JUNTO;
const guildById = (game: GameServer, id: string) => allGuilds(game).find(guild => String(guild.id) === id);
/**
 * Sorts the array it is given, so pass a fresh list and not a stored one.
 */
const bestFirst = (scores: Score[]): Score[] => scores.sort((a, b) => b.score - a.score);
const likeKey = (rankId: number, playerId: string): string => `${rankId}:${playerId}`;

/** A bot starts with some. */
function likesOf(game: GameServer, rankId: number, playerId: string): number {
  const player = game.playerById(playerId)!;
  // A level 20 bot on board 5 starts with 20 + (100 % 47) = 26 likes, the same at every reading
  // while its level stays.
  const atFirst = player.isBot ? levelOf(player) + ((levelOf(player) * rankId) % 47) : 0;
  return shared.of(game).likes[likeKey(rankId, playerId)] ?? atFirst;
}

function likesLeft(player: Player) {
  return { remainCount: LIKES_A_DAY - ranking.of(player).likedToday.length };
}

/** Best first. The boards of camps, titles, heroes and guild power follow from the players' power. */
export function scoresOf(game: GameServer, rankId: number): Score[] {
  const playerOf = ({ id }: Score) => game.playerById(id)!;
  const titleOf = (score: Score) => character.of(playerOf(score)).title;
  // Filters the total power board, so its order carries over to the camp's list.
  const inCamp = (camp: number) => scoresOf(game, RANK_ID.TOT_FIGHT).filter(score => campOf(playerOf(score)) === camp);
  switch (rankId) {
    case RANK_ID.HONEST_FIGHT:
    case RANK_ID.EVIL_FIGHT:
      return inCamp(rankId === RANK_ID.HONEST_FIGHT ? HONEST : EVIL);
    case RANK_ID.HONEST_TIT:
    case RANK_ID.EVIL_TIT:
      // Players without a title drop out. The sort is stable, so equal titles stay in order of
      // power, which also remains the score shown.
      return inCamp(rankId === RANK_ID.HONEST_TIT ? HONEST : EVIL)
        .filter(titleOf)
        .sort((a, b) => titleOf(b) - titleOf(a));
    case RANK_ID.KNIGHT:
      // One entry per player, for the strongest hero; players without heroes have none.
      return bestFirst(scoresOf(game, RANK_ID.TOT_FIGHT).flatMap(score => bestOfHeroes(playerOf(score))));
    case RANK_ID.JUNTO_FIGHT:
      return bestFirst(
        allGuilds(game).map(guild => ({
          id: String(guild.id),
          score: membersOf(game, guild).reduce((sum, member) => sum + powerOf(member), 0),
        })),
      );
    default:
      // Leaves out empty scores and, on guild boards, entries whose guild no longer exists.
      return standings(game, rankId).filter(
        ({ id, score }) => score > 0 && (!isGuildBoard(rankId) || guildById(game, id)),
      );
  }
}

/** The same as in `scoresOf`, without making the whole list. */
export function ownScore(player: Player, rankId: number): number {
  const scores = rankId === RANK_ID.KNIGHT ? bestOfHeroes(player) : standings(player.game, rankId);
  return scores.find(({ id }) => id === player.id)?.score ?? 0;
}

/** A stretch of the scores, and the player's own entry. */
export function listOf(player: Player, scores: readonly Score[], asked: Fields['RankInfoCS']): Fields['RankInfoSC'] {
  const { rankId, startIndex, endIndex } = asked;
  // Places count from 1, so a start of 0 or less is read as 1.
  const from = Math.max(startIndex, 1);
  // Asking for 11 to 20 slices indexes 10 to 19. However large `endIndex` is, at most `LAST_PLACE`
  // entries are returned.
  const window = scores.slice(from - 1, Math.min(endIndex, from - 1 + LAST_PLACE));
  // Without a guild the id becomes the text `undefined`, which matches no numeric guild id, and
  // the own entry is sent as unranked.
  const ownId = isGuildBoard(rankId) ? String(guildOf(player)?.id) : player.id;
  // An index of -1 means not listed: `unranked` is shown, and the place becomes 0.
  const own = scores.findIndex(({ id }) => id === ownId);
  const unranked = { id: ownId, score: CAMP_BOARDS.includes(rankId) ? powerOf(player) : 0 };
  return {
    ...asked,
    ranks: window.map((score, i) => entryOf(player.game, rankId, score, from + i)),
    myRank: entryOf(player.game, rankId, scores[own] ?? unranked, own + 1),
  };
}

function bestOfHeroes(player: Player): Score[] {
  const best = strongestHero(player);
  return best ? [{ id: player.id, score: best.power, extra: { roleId: best.roleId } }] : [];
}

/** Fields that the board's message lacks are not sent. */
function entryOf(game: GameServer, rankId: number, { id, score, extra }: Score, rank: number): Fields['Any'] {
  if (isGuildBoard(rankId)) {
    // The guild can be missing, as in the own entry of a player without one; ids and counts then
    // fall back to 0 and names to empty text.
    const guild = guildById(game, id);
    const masterName = guild ? game.playerById(guild.leaderId)!.name : '';
    const info = { ...SERVER, gangId: guild?.id ?? 0, headId: guild?.badge ?? 0, name: guild?.name ?? '', masterName };
    // A member count reported with the score takes precedence over the guild's present one.
    const entry = { rank, score, info, memberNum: extra?.memberNum ?? guild?.memberIds.length ?? 0 };
    return game.protocol.pack(entryMessageOf(rankId), entry);
  }
  const info = cardOf(game.playerById(id)!);
  const extension = extensionOf(rankId);
  // The zeros and the card's power are defaults that the score's own extras override. A board
  // without an extension sends none.
  const extendData = extension && game.protocol.pack(extension, { level: 0, roleId: 0, fight: info.fight, ...extra });
  const entry = { rank, score, info, extendData, gangName: info.gangName, like: likesOf(game, rankId, id) };
  return game.protocol.pack(entryMessageOf(rankId), entry);
}

// ---- progress rewards ----

function noteFirsts(game: GameServer): void {
  const { firsts } = shared.of(game);
  for (const { RankID, RateID, Rate } of tables.rows('rank_rate_reward')) {
    // Looks at reported standings, not at `scoresOf`, so boards that are derived on the fly do not
    // reach points here.
    const [best] = standings(game, RankID);
    // `??=` keeps the name already recorded, so a later leader cannot take over the extra reward.
    if (best && best.score >= Rate) firsts[RateID] ??= best.id;
  }
}

const reachedPoints = (game: GameServer, rankId: number) =>
  tables.rows('rank_rate_reward').filter(({ RankID, RateID }) => RankID === rankId && shared.of(game).firsts[RateID]);

/**
 * Being claimable does not depend on the board being open; callers check that themselves.
 */
const claimable = (player: Player, rankId: number) =>
  reachedPoints(player.game, rankId).filter(({ RateID }) => !ranking.of(player).claimed.includes(RateID));

/** None while the hub is locked. */
const redBoards = (player: Player): number[] =>
  !isFunctionOpen(player, HUB_FUNCTION)
    ? []
    : tables
        .rows('ranklist')
        .filter(row => claimable(player, row.RankID).length && isOpen(player, row))
        .map(({ RankID }) => RankID);

// ---- bots ----

/** What a feature has reported itself stays. */
function seed(game: GameServer, rankId: number, id: string, score: number, extra?: Score['extra']): void {
  // Scores below 1 are not reported, and a board where the id already has a place is left alone.
  if (score >= 1 && !placeOf(game, rankId, id)) reportScore(game, rankId, id, Math.floor(score), extra);
}

/** Where scores count steps that stay done. */
const CLIMBS: readonly number[] = [...TOWER_BOARDS, ...TRIAL_BOARDS, RANK_ID.CLOUD_SPACE, RANK_ID.WUJI];
/** Of the whole way, what the keenest bot adds in a day. */
const CLIMBED_A_DAY = 0.2 / 30;

/**
 * Relies on the last row of a board holding its highest point. A board without rows gives 0, which
 * keeps bots from climbing there.
 */
const lastPoint = (rankId: number): number =>
  tables.rows('rank_rate_reward').findLast(row => row.RankID === rankId)?.Rate ?? 0;

function extraOf(rankId: number, score: number): Score['extra'] {
  if (rankId !== RANK_ID.WUJI) return undefined;
  const stages = tables.rows('starchallenge_level');
  // Three points make one stage: a score of 7 gives index 2, the third stage. The minimum keeps a
  // score past the end on the last stage.
  return { level: stages[Math.min(Math.floor(score / 3), stages.length - 1)]!.LevelID };
}

function climb(bot: Player): void {
  const { game, id, random } = bot;
  for (const rankId of CLIMBS) {
    const last = lastPoint(rankId);
    // A bot without a score starts at 1; otherwise it gains a single step per day.
    const next = 1 + (standings(game, rankId).find(one => one.id === id)?.score ?? 0);
    // With 60 as the last point, the chance is 60 × 0.2 / 30 = 0.4, multiplied by the bot's zeal.
    // At the last point it stops.
    if (next <= last && random.chance(last * CLIMBED_A_DAY * zealOf(bot)))
      reportScore(game, rankId, id, next, extraOf(rankId, next));
  }
}

/** A bot has come about as far in each mode as its level suggests, with a slant that differs by board. */
function seedScores(bot: Player): void {
  const { game, id } = bot;
  // Runs from 0.7 to 1 in steps of a fortieth. The first bot on board 5 gets 0.7 + 5 / 40 = 0.825.
  // It depends on the bot's position in the list, not on chance.
  const slant = (rankId: number) => 0.7 + (((game.bots.indexOf(bot) + 1) * rankId) % 13) / 40;
  const share = (rankId: number) => (levelOf(bot) / topLevel()) * slant(rankId);
  // A share of 0.5 on a board ending at 60 gives 30 points.
  const reach = (rankId: number) => Math.floor(share(rankId) * lastPoint(rankId));
  for (const rankId of CLIMBS) seed(game, rankId, id, reach(rankId), extraOf(rankId, reach(rankId)));
  seed(game, RANK_ID.WORLDBOSS_PERSONAL, id, share(RANK_ID.WORLDBOSS_PERSONAL) * 5000);

  const points = reach(RANK_ID.ARENA);
  // Takes the last segment whose minimum the points reach, so the rows must run upward and the
  // lowest must admit 0 points.
  const segment = tables.rows('arena_rank').findLast(row => row.RankScore <= points)!;
  seed(game, RANK_ID.ARENA, id, points, { level: segment.RankID });
}

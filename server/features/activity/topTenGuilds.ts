// The ten strongest guilds: a contest by fight power, then some days in which its winners are shown and liked.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mjuntoConst } from '#src/game/features/junto/JuntoConst';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { PacketID } from '#src/game/net/PacketID';
import { activitiesOf, type Activity, requireActivity } from '../../base/activities';
import type { Score } from '../../base/boards';
import { cardOf } from '../../base/cards';
import { allGuilds, type Guild, guildOf, postOf } from '../../base/guilds';
import { sendMail } from '../../base/mail';
import { daysBetween } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState, SharedState } from '../../core/State';
import { tables } from '../../core/Tables';
import { scoresOf } from '../rank';

/**
 * Runs one activity in two stages, told apart by the days left until it ends. During the contest
 * the places come from the live fight power board; on a new day in the display stage each player's
 * state takes a copy of that board, and the prize for the guild's place is mailed. After that
 * `placesOf` answers from the copy, for the list, the likes and the prize alike. Likes are counted
 * for the whole server per guild and run, while the daily allowance is kept per player.
 */
const { BANG_ZHU, BANG_ZHONG } = mjuntoConst.POST;
const TOP_TEN = 1101;
const [CONTEST, DISPLAY] = [1, 2];
const DISPLAY_DAYS = 4;
const [PLACES, PODIUM] = [10, 3];
const LIKES_A_DAY = 3;
const LIKE_REWARD = [{ itemId: ITEM_ID.SILVER, num: 1000 }];
const PRIZE_MAIL = 1310;

/** By `likeKey`. */
const likes = new SharedState('topTenGuilds', () => ({ got: {} as Partial<Record<string, number>> }));
/** Each contest has its own. */
const likeKey = ({ startTime }: Activity, { id }: Guild): string => `${startTime}:${id}`;
const topTen = new PlayerState('topTenGuilds', () => ({
  /** The board as it stood when the contest of the run that began at `startTime` ended. */
  result: null as { startTime: number; scores: Score[] } | null,
  likedToday: 0,
}));

export const feature: Feature = {
  activityKinds: {
    [TOP_TEN]: {
      detail(player, activity) {
        const places = placesOf(player, activity);
        const own = guildOf(player);
        // The search covers all places, not just the ten shown, so a guild in place 14 still
        // learns its rank and score. A player without a guild matches none and is sent zeros.
        const ownPlace = places.find(({ guild }) => guild === own);
        player.push(PacketID.WS_MSG_ACTIVITY_JUNTO_TOP_TEN, {
          actId: activity.id,
          rankList: places
            .slice(0, PLACES)
            .map(({ guild, ...place }) => ({
              ...place,
              gangData: gangDataOf(player, guild),
              gotLikes: likes.of(player.game).got[likeKey(activity, guild)] ?? 0,
            })),
          stage: stageOf(player, activity),
          likesTimes: topTen.of(player).likedToday,
          likesMax: LIKES_A_DAY,
          sgId: own?.id ?? 0,
          sgName: own?.name,
          sgBadge: own?.badge,
          sgScore: ownPlace?.score ?? 0,
          sgRank: ownPlace?.rank ?? 0,
        });
      },
    },
  },

  answers: {
    [PacketID.WS_MSG_ACTIVITY_JUNTO_TOP_TEN_LIKE]: (player, { actId, rank }) => {
      const activity = requireActivity(player, actId, TOP_TEN);
      const own = topTen.of(player);
      if (stageOf(player, activity) !== DISPLAY) refuse('名次还没定，先别急着赞');
      if (own.likedToday >= LIKES_A_DAY) refuse('今天的赞用完了');
      // Only the first three can be liked. A rank of 0 or 4 reads outside the slice, gives
      // undefined and is refused like an empty place.
      const { guild } = placesOf(player, activity).slice(0, PODIUM)[rank - 1] ?? refuse('这个位子还空着');
      const { got } = likes.of(player.game);
      const key = likeKey(activity, guild);
      got[key] = (got[key] ?? 0) + 1;
      own.likedToday++;
      player.give(LIKE_REWARD, mwinTypeConst.REWARD_TYPE_GANG_RANK10_LIKES);
      return { actId, rank, likesTimes: own.likedToday, likesMax: LIKES_A_DAY };
    },
  },

  onNewDay(player) {
    const own = topTen.of(player);
    // This comes before the early return, because the allowance must be renewed on every new day,
    // whatever the stage.
    own.likedToday = 0;
    const [activity] = activitiesOf(player, TOP_TEN);
    // A stored result with the same start time means this run's prize has been dealt with, so the
    // rest happens once per run. A new run has another start time and passes.
    if (!activity || stageOf(player, activity) !== DISPLAY || own.result?.startTime === activity.startTime) return;
    // The copy is stored before the prize is worked out, as `placesOf` reads it.
    own.result = { startTime: activity.startTime, scores: liveScores(player) };
    sendPrize(player, activity);
  },
};

const liveScores = ({ game }: Player): Score[] => scoresOf(game, mrankConst.RANK_ID.JUNTO_FIGHT);

/**
 * With 5 days left it is still the contest; with 4 or fewer it is the display.
 */
const stageOf = ({ game }: Player, { endTime }: Activity): number =>
  daysBetween(game.clock.now(), endTime) <= DISPLAY_DAYS ? DISPLAY : CONTEST;

/** A guild that has been dissolved gives up its place. */
function placesOf(player: Player, { startTime }: Activity): { guild: Guild; score: number; rank: number }[] {
  const { result } = topTen.of(player);
  // A copy left from an earlier run is ignored, and the live board is used until this run has its
  // own.
  return (result?.startTime === startTime ? result.scores : liveScores(player))
    .flatMap(({ id, score }) => {
      // Board entries carry ids as strings, guilds carry them as numbers or the like, hence the
      // conversion.
      const guild = allGuilds(player.game).find(one => String(one.id) === id);
      return guild ? [{ guild, score }] : [];
    })
    .map((place, i) => ({ ...place, rank: i + 1 }));
}

function gangDataOf({ game }: Player, { id, name, badge, leaderId }: Guild) {
  // The leader must be a player the game still knows; the card is read without a check.
  const card = cardOf(game.playerById(leaderId)!);
  const boss = { bossId: leaderId, bossName: card.name, bossServerId: card.serverId, bossServerName: card.serverName };
  // The order matters: the guild's `name` and `badge` overwrite the leader's from the card, whose
  // name has already been kept as `bossName`.
  return { ...card, ...boss, gangId: id, name, badge, bossHeadId: 0, bossFrameId: 0 };
}

function sendPrize(player: Player, activity: Activity): void {
  const place = placesOf(player, activity).find(({ guild }) => guild === guildOf(player));
  if (!place) return;
  const prize = tables.rows('activity_cluborder').find(({ OrderRank }) => {
    // OrderRank is a single place or a range: '4-10' gives 4 to 10, and '3' gives 3 to 3 because
    // `to` falls back to `from`.
    const [from = 0, to = from] = String(OrderRank).split('-').map(Number);
    return from <= place.rank && place.rank <= to;
  });
  if (!prize) return;
  const post = postOf(place.guild, player.id);
  // Any post other than the two named here gets `RwardId2`.
  const pair = post === BANG_ZHU ? prize.RwardId1 : post === BANG_ZHONG ? prize.RwardId3 : prize.RwardId2;
  sendMail(player, PRIZE_MAIL, { values: [place.guild.name, place.rank], goods: toGoods([pair as [number, number]]) });
}

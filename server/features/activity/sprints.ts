// Races up the leaderboards in a player's first days. Days are counted as the client counts the server's.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { LAST_PLACE } from '#src/game/features/rank/RankConst';
import { PacketID } from '#src/game/net/PacketID';
import { activitiesOf, endingNow, requireActivity } from '../../base/activities';
import { isOfSomebody, type Score } from '../../base/boards';
import { sendLeftOvers, sendMail } from '../../base/mail';
import { DAY, dayStart } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';
import { listOf, ownScore, scoresOf } from '../rank';

/**
 * Gives each player a personal timetable of sprints, counted from the moment of creation. While a
 * sprint runs, its board and the player's score are read live; at its end an alarm stores a copy
 * of the board, and from then on places and targets are judged by that copy. `reachedOf` finds the
 * targets met and `dueOf` takes away those claimed, which feeds the hint, the claim and the mail
 * of left-overs. A prize for the final place goes out by mail when the alarm settles the sprint.
 */
const SPRINTS = 1801;
const RESULT_MAIL = 1301;
const PODIUM = 3;

type Sprint = Row<'ranksprint'>;

const sprints = new PlayerState(
  'sprints',
  () => ({
    /** The board of each sprint as it stood at the end. */
    results: {} as Partial<Record<number, Score[]>>,
    /** Ids of targets. */
    claimed: [] as number[],
  }),
  ({ results }, { game }, sift) => {
    for (const list of Object.values(results)) sift(list!, entry => isOfSomebody(game, entry));
  },
);

export const feature: Feature = {
  activityKinds: {
    [SPRINTS]: {
      // The screen asks for what it needs.
      detail() {},
      hint: player => tables.rows('ranksprint').some(sprint => dueOf(player, sprint).length > 0),
      period: Infinity,
    },
  },

  answers: {
    [PacketID.WS_MSG_ACTIVITY_SPRINT_INFO]: (player, { actId }) => {
      requireActivity(player, actId, SPRINTS);
      const { claimed } = sprints.of(player);
      const infos = tables
        .rows('ranksprint')
        .map(sprint => ({
          sprintId: sprint.SprintID,
          infos: reachedOf(player, sprint).map(({ SprintRateRewardID: id }) => ({
            rateRewardId: id,
            count: claimed.includes(id) ? 1 : 0,
          })),
        }));
      return { actId, infos };
    },

    [PacketID.WS_MSG_ACTIVITY_SPRINT_REWARD]: (player, { actId, sprintId, progressIds }) => {
      // An empty `progressIds` claims everything due. Otherwise ids that are not due are dropped
      // silently, and the answer lists the ones really paid.
      const due = dueOf(player, requireSprint(player, actId, sprintId)).filter(
        target => !progressIds.length || progressIds.includes(target.SprintRateRewardID),
      );
      if (!due.length) refuse('没有可领的奖励');
      const ids = due.map(target => target.SprintRateRewardID);
      // Claimed ids are what `dueOf` filters by, so a repeated request finds nothing left.
      sprints.of(player).claimed.push(...ids);
      player.give(
        due.flatMap(target => toGoods(target.Reward)),
        mwinTypeConst.REWARD_TYPE_FESTIVAL_GIFT,
      );
      return { actId, sprintId, progressIds: ids };
    },

    [PacketID.WS_MSG_ACTIVITY_SPRINT_TOP3]: (player, { actId, sprintId }) => {
      const { ranks } = boardOf(player, requireSprint(player, actId, sprintId), PODIUM);
      return { actId, sprintId, ranks };
    },

    [PacketID.WS_MSG_ACTIVITY_SPRINT_RANK]: (player, { actId, sprintId }) => ({
      actId,
      sprintId,
      rankInfo: boardOf(player, requireSprint(player, actId, sprintId), LAST_PLACE),
    }),
  },

  onNewDay(player) {
    // Left-overs are gathered from every sprint at once, and only when the activity itself is
    // ending.
    if (!endingNow(player, SPRINTS).length) return;
    const due = tables.rows('ranksprint').flatMap(sprint => dueOf(player, sprint));
    sendLeftOvers(
      player,
      '排行榜',
      due.flatMap(target => toGoods(target.Reward)),
    );
  },

  alarms: [
    {
      // Ends already past count as Infinity, so they never win the minimum. With no players at all
      // the minimum is Infinity too.
      next: (game, after) => Math.min(...endsOf(game).map(({ end }) => (end > after ? end : Infinity))),
      ring(game) {
        // The ends are worked out afresh and must equal the clock exactly. Several players or
        // sprints can share one moment, so all of them are looked at.
        for (const { player, sprint, end } of endsOf(game)) if (end === game.clock.now()) settle(player, sprint);
      },
    },
  ],
};

/** The second day begins at the daily reset for a player created before it, otherwise 24 hours after creation. */
function dayBegins({ data: { since } }: Player, day: number): number {
  if (day <= 1) return since;
  const reset = dayStart(since, 1);
  // Comparing the day of the month is enough, as the two moments lie close together. Were the
  // reset at 05:00, a player created at 03:00 would start day 2 at 05:00 the same date, and one
  // created at 20:00 would start it at 20:00 the next date.
  const isEarly = new Date(reset).getDate() === new Date(since).getDate();
  return (isEarly ? reset : since + DAY) + (day - 2) * DAY;
}

/**
 * The end is the start of the first day after the sprint: with OpenDay 2 and SprintDays 3 it
 * covers days 2, 3 and 4 and ends as day 5 begins.
 */
const endsOf = (game: GameServer) =>
  [...game.players.values()].flatMap(player =>
    tables
      .rows('ranksprint')
      .map(sprint => ({ player, sprint, end: dayBegins(player, sprint.OpenDay + sprint.SprintDays) })),
  );

function settle(player: Player, { SprintID, RankID, Name }: Sprint): void {
  // The board is stored even if no prize follows, because `boardOf` and `reachedOf` switch to it
  // as soon as it exists.
  const scores = (sprints.of(player).results[SprintID] = scoresOf(player.game, RankID));
  // A player who is not on the board gets place 0, which lies outside any range that starts at 1.
  const place = scores.findIndex(({ id }) => id === player.id) + 1;
  const prize = tables
    .where('ranksprint_reward', 'SprintID', SprintID)
    .find(({ RankingRange: [from = 0, to = 0] }) => from <= place && place <= to);
  if (prize && activitiesOf(player, SPRINTS).length)
    sendMail(player, RESULT_MAIL, { values: [Name, place], goods: toGoods(prize.Reward) });
}

function requireSprint(player: Player, actId: number, sprintId: number): Sprint {
  requireActivity(player, actId, SPRINTS);
  return tables.find('ranksprint', 'SprintID', sprintId) ?? refuse('没有这场比赛');
}

function boardOf(player: Player, { SprintID, RankID }: Sprint, endIndex: number) {
  // The stored board wins over the live one, so the ranking no longer moves after the end.
  const scores = sprints.of(player).results[SprintID] ?? scoresOf(player.game, RankID);
  return listOf(player, scores, { rankId: RankID, startIndex: 1, endIndex, cross: 0 });
}

/** None before the sprint opens; after its end, by the final score. */
function reachedOf(player: Player, { SprintID, RankID, OpenDay }: Sprint) {
  if (player.game.clock.now() < dayBegins(player, OpenDay)) return [];
  const { results, claimed } = sprints.of(player);
  const result = results[SprintID];
  // Once there is a result, a player missing from it scores 0, whatever the live score is now.
  const score = result ? (result.find(({ id }) => id === player.id)?.score ?? 0) : ownScore(player, RankID);
  // A claimed target stays listed even if the score has since dropped below its rate, so the
  // client still sees it as taken.
  return tables
    .where('ranksprint_rate_reward', 'SprintID', SprintID)
    .filter(target => target.Rate <= score || claimed.includes(target.SprintRateRewardID));
}

const dueOf = (player: Player, sprint: Sprint) =>
  reachedOf(player, sprint).filter(target => !sprints.of(player).claimed.includes(target.SprintRateRewardID));

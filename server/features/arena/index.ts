// The ranked duel: fights, revenges, reports, and the rewards of the day and the season.
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { PacketID } from '#src/game/net/PacketID';
import type { ArenaBattleSC, ArenaFightSC, ArenaRecordSC } from '#src/gen/fields';
import { announce } from '../../base/chat';
import { DUEL, DuelBook, noReports } from '../../base/fights/duels';
import { challenge, fight } from '../../base/fights/fight';
import { missionSide, playerSide } from '../../base/fights/sides';
import { isFunctionOpen, requireFunction } from '../../base/functions';
import { teamsOf } from '../../base/lineups';
import { sendMail } from '../../base/mail';
import { setAmount } from '../../base/wallet';
import { HOUR } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { letBotsDuel } from './botDuels';
import { changeScore, duelist, gainFor, scoreOf, seasonEnd, setScore, stakeOf, tierOf } from './ladder';
import { drawOffers, guardCard, offers, targetsOf } from './opponents';
import { buyTickets, spendTicket, stockOf, tickets } from './tickets';

/**
 * Both ways to fight, against a drawn offer or in revenge, pass through `duel`, which spends the
 * ticket, moves the scores, counts the deeds and files the report. The callers then only mark the
 * offer beaten or the grudge settled. A foe is either a player, whose score moves as well and who
 * is told of the attack, or a guard named by its id, which has no score. Scores and tiers live in
 * the ladder module, so the daily mail and the season's end read the tier from there.
 */
const { ARENA } = mfunctionUnlockConst.FUNC_ID;
const RULES = { type: FIGHT_TYPE.ARENA_COMBAT, missionId: marenaConst.DUEL_MISSION };
const TIERS_LOST_AT_SEASON_END = 2;
/** The chat tells of every fifth win in a row. */
const NEWS = { MESSAGE: 1103, EVERY: 5 };

const reports = new PlayerState('arenaReports', noReports);
const book = new DuelBook(reports);

/**
 * Attack and defence use separate formations, so changing one does not touch the other.
 */
const attackers = (player: Player) => playerSide(player, teamsOf(player, FORMATION_FID.ARENA_COMBAT));
const defenders = (player: Player) => playerSide(player, teamsOf(player, FORMATION_FID.ARENA_DEFEND));
const tierRow = (tier: number) => tables.row('arena_rank', 'RankID', tier);

const standingOf = (player: Player): ArenaBattleSC => ({
  score: scoreOf(player),
  rankId: tierOf(player).RankID,
  winStreak: duelist.of(player).streak,
  closeTime: seasonEnd(player.game.clock.now()),
  targets: targetsOf(player),
});

const recordsOf = (player: Player): ArenaRecordSC => ({
  infos: Object.values(DUEL).map(type => ({
    type,
    infos: book.reports(player, type).map(info => ({ info, robot: Number(!!info.isGuard) })),
  })),
});

function tellDefender(player: Player, held: boolean): void {
  const standing = { score: scoreOf(player), rankId: tierOf(player).RankID };
  player.push(PacketID.WS_MSG_ARENA_SYNC_SCORE, { ...standing, defendWin: Number(held) });
  // A loss suffered offline is remembered until the player next asks for the arena's play info.
  // Telling it again while the player is online clears the flag; a defence that held leaves it
  // alone.
  if (!held) duelist.of(player).hasUnseenLoss = !player.isOnline;
}

/** Against a player's defence, or against the guard with that id. */
function duel(player: Player, foe: Player | string, foeTier: number): { reply: ArenaFightSC; won: boolean } {
  const side = attackers(player);
  // This is checked before the ticket is spent, so a refusal costs nothing.
  if (!side.teams.flat().length) refuse('先派一位侠客上阵');
  spendTicket(player);
  const own = duelist.of(player);
  const missionId = typeof foe === 'string' ? guardCard(foe).missionId : RULES.missionId;
  const foeSide = typeof foe === 'string' ? missionSide(missionId) : defenders(foe);
  const result = challenge(player, side, foeSide, { ...RULES, missionId });
  const { won, info } = result;
  // Read before anything changes: the gain depends on the tier and streak the player brought into
  // the fight.
  const { amount, bonus } = gainFor(tierOf(player).RankID, foeTier, own.streak);
  const extraSocre = won ? bonus : 0;
  // `stakeOf` sets what a defeat costs, and the streak bonus counts only for a win.
  const gain = changeScore(player, won ? amount + bonus : -stakeOf(player));
  own.hasDuelled = true;
  // One defeat ends the streak, while `bestStreak` keeps its highest value.
  own.streak = won ? own.streak + 1 : 0;
  own.bestStreak = Math.max(own.bestStreak, own.streak);
  if (won && own.streak % NEWS.EVERY === 0) announce(player.game, NEWS.MESSAGE, { values: [player.name, own.streak] });
  countDeed(player, PROGRESS.ARENA_FIGHTS);
  countDeed(player, won ? PROGRESS.ARENA_WINS : PROGRESS.ARENA_LOSSES);

  if (typeof foe === 'string') book.fileAgainstGuard(player, guardCard(foe), result, gain);
  else {
    // The defender's change follows its own stake, not the attacker's gain, so the two amounts can
    // differ.
    book.file(player, foe, result, { gain, loss: changeScore(foe, won ? -stakeOf(foe) : stakeOf(foe)) });
    tellDefender(foe, !won);
  }
  // The reward comes from the row of the foe's tier, and a defeat earns one too.
  info.rewardList = player.give(toGoods(tierRow(foeTier)[won ? 'WinScore' : 'FailureScore']));
  player.push(PacketID.WS_MSG_ARENA_PLAY_INFO, stockOf(player));
  const standing = { rankId: tierOf(player).RankID, curScore: scoreOf(player), winStreak: own.streak };
  // The bonus is shown apart: with a gain of 25 that includes a bonus of 5, `addScore` is 20 and
  // `extraSocre` 5. After a defeat it is the size of the loss, without its sign.
  return { won, reply: { ...standing, addScore: Math.abs(gain) - extraSocre, extraSocre, fightInfo: info } };
}

function fallBack(player: Player): void {
  // The score is set to the base of the tier two below: from tier 5 to tier 3. Tier 1 is the
  // floor, so tier 2 falls to 1.
  setScore(player, tierRow(Math.max(1, tierOf(player).RankID - TIERS_LOST_AT_SEASON_END)).RankScore);
}

function closeSeason(player: Player): void {
  const own = duelist.of(player);
  if (own.hasDuelled) {
    // The mail must be chosen before `fallBack`, which lowers the tier that it is read from.
    sendMail(player, tierOf(player).SeasonMialID);
    fallBack(player);
    // Clearing `hasDuelled` also stops the daily mail until the next duel. Players who did not
    // duel keep their score and skip this whole block.
    Object.assign(own, { hasDuelled: false, streak: 0 });
  }
  if (player.isOnline && isFunctionOpen(player, ARENA))
    player.push(PacketID.WS_MSG_ARENA_CHALLENGE_INFO, standingOf(player));
}

/** A few of the veteran's last duels, against bots of every strength. */
function fileHistory(player: Player): void {
  const { bots, clock } = player.game;
  const past = [
    [30, DUEL.ATTACK, 27],
    [0, DUEL.DEFEND, 20],
    [22, DUEL.DEFEND, 5],
    [18, DUEL.ATTACK, 2],
  ] as const;
  for (const [index, type, hoursAgo] of past) {
    // The attacker comes first, so the same lines below serve both attacks and defences.
    const [a, b] = type === DUEL.ATTACK ? [player, bots[index]!] : [bots[index]!, player];
    const defence = defenders(b);
    // The strongest bot attacks a defence of only two heroes, so that the veteran has a defeat to avenge.
    if (index === 0) defence.teams[0]!.splice(2);
    // The seed is the bot's index, a fixed number for each of these fights.
    const result = fight(attackers(a), defence, { ...RULES, seed: index });
    const { amount } = gainFor(tierOf(a).RankID, tierOf(b).RankID, 0);
    // These amounts go into the report only; no score is changed here.
    const [gain, loss] = result.won ? [amount, -stakeOf(b)] : [-stakeOf(a), stakeOf(b)];
    book.file(a, b, result, { gain, loss, time: clock.now() - hoursAgo * HOUR });
  }
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_ARENA_PLAY_INFO]: player => {
      requireFunction(player, ARENA);
      // The missed news is sent before the answer, and sending it clears the flag if the player
      // counts as online.
      if (duelist.of(player).hasUnseenLoss) tellDefender(player, false);
      return stockOf(player);
    },
    [PacketID.WS_MSG_ARENA_CHALLENGE_INFO]: player => {
      requireFunction(player, ARENA);
      return standingOf(player);
    },
    [PacketID.WS_MSG_ARENA_REFRESH]: player => {
      requireFunction(player, ARENA);
      drawOffers(player);
      player.push(PacketID.WS_MSG_ARENA_CHALLENGE_INFO, standingOf(player));
    },
    [PacketID.WS_MSG_ARENA_BUY_TICKET]: (player, { count }) => {
      requireFunction(player, ARENA);
      buyTickets(player, count);
      player.push(PacketID.WS_MSG_ARENA_PLAY_INFO, stockOf(player));
    },

    [PacketID.WS_MSG_ARENA_FIGHT]: (player, { targetId }) => {
      const offer = offers.of(player).list.find(({ id }) => id === targetId) ?? refuse('这位对手已经走了');
      if (offer.isBeaten) refuse('该目标已挑战');
      // The tier is the one noted in the offer when it was drawn, not the foe's tier of this
      // moment.
      const { reply, won } = duel(player, offer.isGuard ? targetId : player.game.playerById(targetId)!, offer.tier);
      // After a defeat the offer stays open and can be tried again for another ticket.
      offer.isBeaten = won;
      return reply;
    },
    [PacketID.WS_MSG_ARENA_REVENGE]: (player, { type, reportId }) => {
      const foe = book.grudge(player, type, reportId);
      // A revenge has no offer behind it, so the foe's present tier is used.
      const { reply, won } = duel(player, foe, tierOf(foe).RankID);
      // Counted whether the revenge succeeds or not; only a win settles the report.
      countDeed(player, PROGRESS.ARENA_REVENGES);
      if (won) {
        book.settle(player, reportId);
        // The client marks whoever it has just beaten, however they met.
        for (const offer of offers.of(player).list) offer.isBeaten ||= offer.id === foe.id;
      }
      // The result is pushed under the ordinary fight's id, followed by the records, which now
      // show the new report.
      player.push(PacketID.WS_MSG_ARENA_FIGHT, reply);
      player.push(PacketID.WS_MSG_ARENA_RECOREDS, recordsOf(player));
    },

    [PacketID.WS_MSG_ARENA_RECOREDS]: recordsOf,
    [PacketID.WS_MSG_ARENA_FIGHT_STATISTICS]: (player, { reportId }) => ({
      reportId,
      fightRecordList: book.fightOf(player, reportId).fightRecordList,
    }),
    [PacketID.WS_MSG_ARENA_FIGHT_BACK]: (player, { reportId }) => ({
      reversal: 0,
      fightInfo: book.fightOf(player, reportId),
    }),
  },

  measures: {
    // Opening the arena already counts as tier 1, even before any better tier is reached.
    [PROGRESS.ARENA_TIER]: player => Math.max(duelist.of(player).bestTier, Number(isFunctionOpen(player, ARENA))),
    [PROGRESS.ARENA_STREAK]: player => duelist.of(player).bestStreak,
  },
  onNewDay(player) {
    tickets.of(player).boughtToday = 0;
    // Sent only to those who have duelled since the season began, by their tier of this moment.
    if (duelist.of(player).hasDuelled) sendMail(player, tierOf(player).DayMialID);
  },
  onWorldsNewDay: letBotsDuel,
  alarms: [
    {
      next: (_game, after) => seasonEnd(after),
      ring(game) {
        game.players.forEach(closeSeason);
        // Bots fall back without condition, as `hasDuelled` is not asked of them.
        game.bots.forEach(fallBack);
      },
    },
  ],

  veteran(player) {
    const { CombatScoreID, TicketID } = marenaConst;
    setAmount(player, CombatScoreID, 4200);
    // The veteran stands 15 points short of tier 6.
    setScore(player, tierRow(6).RankScore - 15);
    Object.assign(duelist.of(player), { streak: 3, bestStreak: 6 });
    // The change is the difference to 6: a stock of 2 gets 4 more, a stock of 9 loses 3.
    player.game.keeperOf(TicketID).change(player, TicketID, 6 - player.count(TicketID));
    // The ticket clock is set 20 minutes back.
    tickets.of(player).since = player.game.clock.now() - HOUR / 3;
    // The total matches the wins and losses below: 66 + 18 = 84.
    countDeed(player, PROGRESS.ARENA_FIGHTS, 84);
    countDeed(player, PROGRESS.ARENA_WINS, 66);
    countDeed(player, PROGRESS.ARENA_LOSSES, 18);
    countDeed(player, PROGRESS.ARENA_REVENGES, 4);
    // This comes last because the filed gains depend on the tier set above.
    fileHistory(player);
  },
};

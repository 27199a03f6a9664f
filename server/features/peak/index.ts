// The peak contest as players see it: standing, brackets, matches, cheers and notices.
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { mpeakConst } from '#src/game/features/peak/PeakConst';
import { PacketID } from '#src/game/net/PacketID';
import type { PeakBattleInfo, PeakBattlePlayerInfo } from '#src/gen/fields';
import { storedFight } from '../../base/fights/replays';
import { isFunctionOpen, requireFunction } from '../../base/functions';
import { eventAlarm, LIMITED_EVENT } from '../../base/limitedEvents';
import { SECOND } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import {
  battleIdOf,
  begin,
  constantList,
  type Contest,
  contestOf,
  fillHistory,
  type GroupMatch,
  isWon,
  matchOf,
  nextSettlement,
  oddsOf,
  peak,
  qualified,
  settle,
  withOdds,
} from './contest';
import { FINAL, hoursOf, STAGES, timesOf } from './schedule';

const { BANNER_STATUS, BATTLE_STATUS, BETS_ITEM_ID, BETS_MUL, BETS_TYPE, ENROLL_STATUS, PEAK_CONST } = mpeakConst;
const { PEAK_MAIN } = mfunctionUnlockConst.FUNC_ID;
const { WS_MSG_PEAK_COMPETITION: PAIRS, WS_MSG_PEAK_COMPETITION_FINAL: FINAL_PAIRS } = PacketID;
type PairsPacket = typeof PAIRS | typeof FINAL_PAIRS;
const REFRESH_AFTER = 30 * SECOND;
/** Bots who cheer at each match. */
const ONLOOKERS = 40;

/** The starts of the last contests of which the player had each notice. */
const notices = new PlayerState('peakNotices', () => ({ invited: 0, toldResult: 0 }));

/**
 * Before tonight's start this is still the last contest, so its pairs can be looked at all day. It
 * refuses only when there is no contest at all.
 */
const tonight = (player: Player): Contest => contestOf(player.game) ?? refuse('今晚的巅峰会还没开始');
const betsOf = (contest: Contest, { id }: Player) => contest.bets.filter(({ playerId }) => playerId === id);
const hasBegun = ({ game }: Player, contest: Contest, stage: number): boolean =>
  game.clock.now() >= timesOf(contest.start, stage).starTime;

/**
 * One match as this player may see it now. `oddsOf` plays the trials on the spot where they are
 * still unknown, so whoever asks for many matches goes through `withOdds` first, as `tellPairs`
 * does.
 */
function battleOf(player: Player, contest: Contest, match: GroupMatch): PeakBattleInfo {
  const { attacker, defender, stage, index, group, winner } = match;
  const battleId = battleIdOf(match);
  const side = (id: string): PeakBattlePlayerInfo => {
    const { rate, share } = oddsOf(player.game, match, id);
    const bets = contest.bets.filter(bet => bet.battleId === battleId && bet.on === id);
    const own = bets.find(({ playerId }) => playerId === player.id);
    // The shares of both sides add up to 1. If the attacker won 3 of the 5 trials, it has 4/7 of
    // the 40 onlookers, so 23 at a rate of 125, and the defender has 17 at 170. Players' own bets
    // come on top.
    const cheers = { cheerRate: rate, cheerNum: Math.round(ONLOOKERS * share) + bets.length };
    return { playerInfo: contest.entrants[id]!, ...cheers, placeStatus: Number(!!own), placeBet: own?.stake };
  };
  const told = { battleId, index, groupId: group, scheduleId: stage, attacking: side(attacker) };
  // A bye has no second side and no fight, so it goes out without a defender, a result or a fight
  // id, whatever the time.
  if (!defender) return { ...told, status: BATTLE_STATUS.BYE };
  const now = player.game.clock.now();
  const { cheerTime, endTime } = timesOf(contest.start, stage);
  const status = now < cheerTime ? BATTLE_STATUS.WAITING : now < endTime ? BATTLE_STATUS.BEGUN : BATTLE_STATUS.ENDED;
  // The winner is stored long before the stage ends, so it is held back until `endTime`. `win` is
  // 0 for the attacker and 1 for the defender; before the end the spread of `false` adds neither
  // field.
  const result = status === BATTLE_STATUS.ENDED && { win: Number(winner === defender), fightId: battleId };
  return { ...told, status, defending: side(defender), ...result };
}

/** Answers as soon as the odds are known. The pairs of a later stage would give away the results before it. */
function tellPairs(player: Player, packetId: PairsPacket, stage: number, group?: number): void {
  const contest = tonight(player);
  if (!hasBegun(player, contest, stage)) refuse('这一轮还没开始');
  // A function, because `playFights` puts a new array in `contest.matches` while the trials are
  // awaited; the list is read again when the answer is built. Without a group the matches of all
  // groups pass.
  const matches = () =>
    contest.matches.filter(match => match.stage === stage && (group ?? match.group) === match.group);
  // The answer is pushed, not returned, since it may come some clock steps later. If another
  // contest has taken this one's place by then, `withOdds` drops the callback and nothing is sent.
  withOdds(player.game, contest, matches(), () =>
    player.push(packetId, {
      battleInfos: matches().map(match => battleOf(player, contest, match)),
      refreshTime: player.game.clock.now() + REFRESH_AFTER,
    }),
  );
}

/**
 * Byes, unknown ids and stages that haven't begun get the same refusal, so a guessed id of a later
 * match gives nothing away. `tonight` has already settled the contest, so when `isFought` is true
 * the fight has been played. That moment, `cheerTime`, both closes the betting and opens the
 * replay.
 */
function openMatch(player: Player, battleId: string): { contest: Contest; match: GroupMatch; isFought: boolean } {
  const contest = tonight(player);
  const match = matchOf(contest, battleId);
  if (!match?.defender || !hasBegun(player, contest, match.stage)) return refuse('没有这一场');
  return { contest, match, isFought: player.game.clock.now() >= timesOf(contest.start, match.stage).cheerTime };
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_PEAK_MAIN]: player => {
      const { game } = player;
      const now = game.clock.now();
      const { prepare, start, end } = hoursOf(now);
      // Null before the start, and then the rank below comes from the present ladder. Afterwards
      // it comes from the seeds, which stay as they were when the contest began.
      const contest = begin(game);
      const ids = contest?.seeds ?? qualified(game).map(({ id }) => id);
      // `begin` doesn't settle, so the end of the hours isn't enough: the final must also have
      // been paid, which is when its podium enters the history.
      const hasEnded = now >= end && contest?.settled === FINAL;
      // Before `prepare` an earlier contest shows as ended. From `prepare` on the status is
      // STARTED, even before the start itself, until tonight's final is settled.
      const canLookBack = now < prepare && !!contestOf(game);
      // The screen shows the podium itself.
      if (hasEnded) notices.of(player).toldResult = start;
      // Whoever isn't among the ids has rank -1: `indexOf` gives -1, adding 1 makes 0, and `||`
      // turns that into -1.
      return {
        playerInfos: fillHistory(game)[0]?.playerInfos,
        curRank: ids.indexOf(player.id) + 1 || -1,
        status:
          hasEnded || canLookBack ? ENROLL_STATUS.ENDED : now < prepare ? ENROLL_STATUS.WAITING : ENROLL_STATUS.STARTED,
        waitTime: start,
      };
    },
    [PacketID.WS_MSG_PEAK_HISTORY]: ({ game }) => ({ historyRanks: fillHistory(game) }),

    [PacketID.WS_MSG_PEAK_INFO]: player => {
      const contest = contestOf(player.game);
      if (!contest) return { bonus: 0, bonusRounds: 0, cheerWin: 0 };
      const { matches, start, bonus, bonusRounds, prizePlayers } = contest;
      // All the player's matches, including those of stages still to come. `isIn` therefore also
      // asks `hasBegun`, or it would show early that the player survives.
      const own = matches.filter(({ attacker, defender }) => [attacker, defender].includes(player.id));
      const groupInfos = [...new Set(matches.map(({ group }) => group))].map(groupId => ({
        groupId,
        schedule: STAGES.map(stage => ({
          scheduleId: stage,
          isIn: Number(
            hasBegun(player, contest, stage) && own.some(one => one.group === groupId && one.stage === stage),
          ),
          ...timesOf(start, stage),
        })),
      }));
      // Bets on a stage that isn't settled yet don't count, even if the fight is already decided.
      const cheerWin = betsOf(contest, player).filter(bet => isWon(contest, bet)).length;
      return { groupInfos, bonus, bonusRounds, prizePlayers, cheerWin };
    },
    [PAIRS]: (player, { groupId, scheduleId }) => tellPairs(player, PAIRS, scheduleId, groupId),
    // No group is given, so this brings the finals and the third-place matches of all groups.
    [FINAL_PAIRS]: player => tellPairs(player, FINAL_PAIRS, FINAL),
    [PacketID.WS_MSG_PEAK_FIGHT_PROGRESS]: (player, { battleId }) => {
      const { contest, match, isFought } = openMatch(player, battleId);
      if (!isFought) refuse('还没开打');
      const fightInfo = storedFight(player.game, battleId);
      return { fightId: battleId, fightInfo, battleInfo: battleOf(player, contest, match) };
    },

    [PacketID.WS_MSG_PEAK_CHEER]: (player, asked) => {
      requireFunction(player, PEAK_MAIN);
      const { battleId, orientation, placeBet: stake } = asked;
      const { contest, match, isFought } = openMatch(player, battleId);
      const { stage, group } = match;
      const grades = constantList(PEAK_CONST.STAKE_GRADE);
      if (isFought) refuse('已经开打，不能再押了');
      // The final takes bets in every group; earlier stages only where the group's row allows
      // them.
      if (stage !== FINAL && !tables.row('peak_group', 'Group', group).IfCanStake) refuse('这一层只看不押');
      // The stake must be exactly one of the listed grades. The side is checked here because the
      // choice below takes anything but ATK as the defender.
      if (!grades.includes(stake) || !Object.values<number>(BETS_TYPE).includes(orientation)) refuse('没有这种押法');
      if (betsOf(contest, player).some(bet => bet.battleId === battleId)) refuse('这一场你已经押过了');
      const on = orientation === BETS_TYPE.ATK ? match.attacker : match.defender!;
      // A stake of 0 is a free cheer with a fixed reward by stage. Otherwise the prize is worked
      // out now and kept in the bet, and settlement pays that stored sum.
      const prize = stake
        ? Math.floor((oddsOf(player.game, match, on).rate * stake) / BETS_MUL)
        : tables.row('peak_advance', 'AdvancedStage', stage).FreeStakeReward;
      // A side that won four or five of its five trials has the lowest rate, 100 hundredths, which
      // returns no more than the stake.
      if (prize <= stake) refuse('押中也不赚，不押也罢');
      // Spending comes after every check above, so a refused bet costs nothing.
      player.spend([{ itemId: BETS_ITEM_ID, num: stake }]);
      contest.bets.push({ playerId: player.id, battleId, stage, on, stake, prize });
      return asked;
    },
    [PacketID.WS_MSG_PEAK_CHEER_INFO]: player => {
      const contest = contestOf(player.game);
      // Without a stage each bet is compared with its own stage, so all pass. `winBet` adds up
      // whole prizes, with the stakes in them, and is not the net gain.
      const sums = (stage?: number) => {
        const bets = contest ? betsOf(contest, player).filter(bet => bet.stage === (stage ?? bet.stage)) : [];
        const won = bets.filter(bet => isWon(contest!, bet));
        return {
          cheerNum: bets.length,
          cheerBet: bets.reduce((sum, { stake }) => sum + stake, 0),
          winNum: won.length,
          winBet: won.reduce((sum, { prize }) => sum + prize, 0),
        };
      };
      const all = sums();
      return {
        totalCheerNum: all.cheerNum,
        totalCheerBet: all.cheerBet,
        totalWinNum: all.winNum,
        totalWinBet: all.winBet,
        statistics: STAGES.map(scheduleId => ({ scheduleId, ...sums(scheduleId) })),
      };
    },
  },

  alarms: [
    // Of the evenings of a pause only tonight's counts, so it begins by the present time.
    eventAlarm(LIMITED_EVENT.PEAK, 'start', game => game.clock.after(0, () => void begin(game))),
    { next: nextSettlement, ring: settle },
  ],

  /** One invitation while a contest runs, and its podium at the first login after it. */
  afterRequest(player) {
    const { game } = player;
    if (!isFunctionOpen(player, PEAK_MAIN)) return;
    const own = notices.of(player);
    const now = game.clock.now();
    const { start, end } = hoursOf(now);
    // Read directly, because `contestOf` would begin and settle contests after any request.
    const { contest } = peak.of(game);
    if (start <= now && now < end) {
      if (own.invited === start) return;
      // `begin` can't give null here, as the start has passed. Its start is what the check above
      // compares, so the banner comes once a night.
      own.invited = begin(game)!.start;
      player.push(PacketID.WS_MSG_PEAK_POST_BANNER, { status: BANNER_STATUS.RUNNING });
    } else if (
      contest?.settled === FINAL &&
      own.toldResult < contest.start &&
      player.data.lastLogin >= hoursOf(contest.start).end
    ) {
      // Whoever stayed online past the end gets here only after logging in again. Opening the main
      // screen after the end sets the same mark, and then this banner is left out.
      own.toldResult = contest.start;
      const { playerInfos } = fillHistory(game)[0]!;
      player.push(PacketID.WS_MSG_PEAK_POST_BANNER, { status: BANNER_STATUS.FIRST_LOGIN, playerInfos });
    }
  },
};

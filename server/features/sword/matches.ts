// Matching, fights and revenge.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { FIGHT_TYPE, WIN_STATE } from '#src/game/features/battle/FightConst';
import { mswordConst } from '#src/game/features/sword/SwordConst';
import { PacketID } from '#src/game/net/PacketID';
import type { HuaShanSwordFightMatchInfo, HuaShanSwordFightSC } from '#src/gen/fields';
import { reportScore, standings } from '../../base/boards';
import { cardOf } from '../../base/cards';
import { DUEL } from '../../base/fights/duels';
import { challenge, type Fight, fight } from '../../base/fights/fight';
import { playerSide, type Side } from '../../base/fights/sides';
import type { Answers } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { boardOf, entrant, type Group, groupById, phaseOf, reports, scoreOf } from './season';
import { countFight, countScore, periodOf } from './tasks';
import { fieldedTeams, SWORD_ATTACK, SWORD_DEFEND, teamPower } from './teams';

/** An opponent is drawn from so many who are nearest in score. */
const NEIGHBOURS = 6;
/**
 * Losing a fight does not take a score from above this value to below it.
 */
const LOWEST_SCORE = 100;
/**
 * Shared by asked and staged fights. A staged one adds its own seed.
 */
const RULES = { type: FIGHT_TYPE.SWORD_ATTACK };

/** The board shows the power of the attack line-up beside the score. */
export function setScore(player: Player, group: Group, score: number): void {
  // The power is worked out at each report, so the board keeps the value from the last change of
  // score, not from the last change of line-up.
  const fight = teamPower(player, fieldedTeams(player, SWORD_ATTACK, group).flat());
  reportScore(player.game, boardOf(group.GroupID), player.id, score, { fight });
  // Bots get a score on the board but no progress in tasks.
  if (!player.isBot) countScore(player, score);
}

export function neighboursOf(player: Player, { GroupID }: Group): Player[] {
  // Sorts by distance from the player's own score, above or below. The filter has already made a
  // new array, so the order of the board is not touched. The result is empty when nobody else is
  // in the group.
  const own = scoreOf(player, GroupID);
  return standings(player.game, boardOf(GroupID))
    .filter(({ id }) => id !== player.id)
    .sort((a, b) => Math.abs(a.score - own) - Math.abs(b.score - own))
    .slice(0, NEIGHBOURS)
    .map(({ id }) => player.game.playerById(id)!);
}

const sidesOf = (challenger: Player, defender: Player, group: Group): [Side, Side] => [
  playerSide(challenger, fieldedTeams(challenger, SWORD_ATTACK, group)),
  playerSide(defender, fieldedTeams(defender, SWORD_DEFEND, group)),
];

/** The winner gains 10 to 60, the more the higher the loser stood; the loser gives up half as much. */
function settle(challenger: Player, defender: Player, group: Group, result: Fight): HuaShanSwordFightSC {
  const [winner, loser] = result.won ? [challenger, defender] : [defender, challenger];
  // Both scores are read before either is written, so the order of the two reports below does not
  // affect the amounts.
  const [winnerScore, loserScore] = [scoreOf(winner, group.GroupID), scoreOf(loser, group.GroupID)];
  // A winner at 1000 over a loser at 1200 gains 30 + 10 = 40. A winner at 1800 over a loser at
  // 1000 would get 30 − 40 = −10, which is raised to 10.
  const up = Math.min(60, Math.max(10, Math.round(30 + (loserScore - winnerScore) / 20)));
  // For a gain of 40 the loser gives up 20. At a score of 105 only 5 are taken, because the floor
  // is 100.
  const down = Math.max(LOWEST_SCORE - loserScore, -Math.round(up / 2));
  setScore(winner, group, winnerScore + up);
  setScore(loser, group, loserScore + down);
  // Seen from the challenger's side: gain is the challenger's change and loss the defender's, so
  // gain is zero or below after a lost attack.
  const [gain, loss] = result.won ? [up, down] : [down, up];
  reports.file(challenger, defender, result, { gain, loss });
  return { addSocre: gain, targetAddSocre: loss, fightSC: result.info };
}

/** A fight that nobody asked for, and so is no deed. Tells whether the challenger won. */
export function stageFight(challenger: Player, defender: Player, group: Group): boolean {
  // The seed is drawn from the game's random source. Here fight is used in place of challenge,
  // which attack uses for a player's own request.
  const result = fight(...sidesOf(challenger, defender, group), { ...RULES, seed: challenger.game.random.seed() });
  settle(challenger, defender, group, result);
  return result.won;
}

function attack(player: Player, foe: Player, group: Group, isRevenge: boolean): HuaShanSwordFightSC {
  const [own, other] = sidesOf(player, foe, group);
  // An empty line-up is refused before the cost is taken.
  if (!own.teams.flat().length) refuse('先派一位侠客上阵');
  // Paid before the fight, so a defeat costs as much as a win.
  player.spend([{ itemId: group.MatchCost[0]!, num: group.MatchCost[1]! }]);
  const result = challenge(player, own, other, RULES);
  const reply = settle(player, foe, group, result);
  entrant.of(player).battleCount++;
  // Counted after settle, once both scores are set and the report is filed. The isRevenge flag
  // sets a revenge apart from a matched fight.
  countFight(player, { won: result.won, isRevenge });
  return reply;
}

/** Refuses unless the player has signed up and the matches are on. */
function playingGroup(player: Player): Group {
  const group = groupById(entrant.of(player).groupId) ?? refuse('这一赛季你没有报名');
  const phase = phaseOf(player.game);
  return phase === 'matches' ? group : refuse(phase === 'settlement' ? '积分赛已经结束' : '积分赛还没有开始');
}

/** The later half of the opponent's teams stays hidden. */
function matchInfo(player: Player, foe: Player, group: Group): HuaShanSwordFightMatchInfo {
  const { name, personal, fight } = cardOf(foe);
  // With TeamNum 3 the first two teams are shown, as the half is rounded up. Their numbers start
  // at 1.
  const infos = fieldedTeams(foe, SWORD_DEFEND, group)
    .slice(0, Math.ceil(group.TeamNum / 2))
    .map((team, i) => ({
      teamId: i + 1,
      power: teamPower(foe, team),
      posMap: Object.fromEntries(team.map(({ pos, hero }) => [pos, hero])),
    }));
  return {
    targetName: name,
    targetPersonal: personal,
    targetFight: fight,
    targetScore: scoreOf(foe, group.GroupID),
    myScore: scoreOf(player, group.GroupID),
    targetFormation: { fid: SWORD_DEFEND, subId: group.GroupID, name, playerId: foe.id, infos },
  };
}

export const revengesToday = (player: Player): number => periodOf(player, mswordConst.TASK_TYPE.DAILY).counts.revenges;

function revengeFoe(player: Player, type: number, reportId: string): Player {
  // Both the preview of a revenge and the fight itself come through here, so once the daily limit
  // is reached neither is possible.
  if (revengesToday(player) >= tables.globalNumber(GLOBAL_ID.SWORD_REVENGE_DAY_LIMIT)) refuse('今天的复仇次数用完了');
  return reports.grudge(player, type, reportId);
}

/**
 * The match request stores an opponent in foeId, and the fight request uses it up. Revenge goes by
 * a report instead and leaves foeId alone. Handlers that show or fight an opponent call
 * playingGroup first, while those that read reports work in every phase.
 */
export const matchAnswers: Answers = {
  // Asking again gives the same opponent until the fight, which is what costs the coin.
  [PacketID.WS_MSG_SWORD_FIGHT_MATCH]: player => {
    const group = playingGroup(player);
    const own = entrant.of(player);
    const rivals = neighboursOf(player, group);
    if (!rivals.length) refuse('这一组还没有别人');
    // A stored opponent is kept even if the scores have since moved and they are no longer among
    // the nearest.
    const foe = player.game.playerById(own.foeId) ?? player.random.pick(rivals);
    own.foeId = foe.id;
    return { matchInfo: matchInfo(player, foe, group) };
  },

  [PacketID.WS_MSG_SWORD_FIGHT_REQ]: player => {
    const group = playingGroup(player);
    const own = entrant.of(player);
    const reply = attack(player, player.game.playerById(own.foeId) ?? refuse('还没有匹配到对手'), group, false);
    // Cleared only after attack has returned. If it refuses, for instance because the line-up is
    // empty, the same opponent stays matched.
    own.foeId = '';
    return reply;
  },

  [PacketID.WS_MSG_SWORD_AD_TARGET]: (player, { type, reportId }) => {
    const group = playingGroup(player);
    return { type, reportId, matchInfo: matchInfo(player, revengeFoe(player, type, reportId), group) };
  },

  [PacketID.WS_MSG_SWORD_AD_REC_REVENGE]: (player, { type, reportId }) => {
    const group = playingGroup(player);
    const fightSC = attack(player, revengeFoe(player, type, reportId), group, true);
    // The report is settled only by a win, so after a defeat the same revenge can be tried again
    // within the daily limit. The outer fightSC is the whole reply, and the inner one is the
    // fight.
    if (fightSC.fightSC.result?.result === WIN_STATE) reports.settle(player, reportId);
    // Read after the attack, so that the number reflects the fight just counted.
    return { fightSC, revengeCount: revengesToday(player) };
  },

  // Gives one list for each kind of duel, even when it is empty.
  [PacketID.WS_MSG_SWORD_AD_REC]: player => ({
    infos: Object.values(DUEL).map(type => ({ type, infos: reports.reports(player, type).map(info => ({ info })) })),
  }),

  [PacketID.WS_MSG_SWORD_AD_REC_DATA]: (player, { reportId }) => ({
    reportId,
    fightRecordList: reports.fightOf(player, reportId).fightRecordList,
  }),

  [PacketID.WS_MSG_SWORD_AD_FIGHT_DATA]: (player, { reportId }) => {
    const fightInfo = reports.fightOf(player, reportId);
    // Is 1 when the player was not the fighter recorded as idA, and 0 otherwise.
    return { fightInfo, reversal: Number(fightInfo.idA !== player.id) };
  },
};

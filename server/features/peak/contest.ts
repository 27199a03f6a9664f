// A night's contest. All its fights are played in its first seconds, which locks the line-ups; each result is told only
// when its stage has come.
import { ITEM_ID } from '#src/game/config/ItemId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { mpeakConst } from '#src/game/features/peak/PeakConst';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import type { PeakHistoryRank, PeakPlayerInfo } from '#src/gen/fields';
import { standings } from '../../base/boards';
import { cardOf } from '../../base/cards';
import { announce } from '../../base/chat';
import { type Fight, fight } from '../../base/fights/fight';
import { storeFight } from '../../base/fights/replays';
import { playerSide } from '../../base/fights/sides';
import { isFunctionOpen } from '../../base/functions';
import { heroPower } from '../../base/heroes';
import { teamsOf } from '../../base/lineups';
import { grantLook, ownsLook } from '../../base/looks';
import { sendMail } from '../../base/mail';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { Random } from '../../core/Random';
import { SharedState, type Sift } from '../../core/State';
import { tables } from '../../core/Tables';
import { LADDER } from '../arena/ladder';
import { type Match, playBracket, podiumOf } from './bracket';
import { FINAL, hoursOf, STAGES, timesOf } from './schedule';

const { HONORARY_TITILE } = UserInfoConst.PersonalSetType;
const KEPT_PODIUMS = 10;
const FIGHTS_AT_ONCE = 4;
const PAUSE_SECONDS = 0.1;
const POOL_OF_A_NIGHT = 60;
const TRIALS = 5;
const MESSAGE = { BEGUN: 3002, CHAMPION: 3004 };
const MAIL = { BET_WON: 1303, BET_LOST: 1304 };

export type GroupMatch = Match & { group: number };

export interface Bet {
  playerId: string;
  battleId: string;
  stage: number;
  /** The id of whom the player backs. */
  on: string;
  stake: number;
  /** What it pays if that side wins. */
  prize: number;
}

export interface Contest {
  start: number;
  /** The entrants' ids by their rank at the start. */
  seeds: string[];
  entrants: Record<string, PeakPlayerInfo>;
  matches: GroupMatch[];
  bets: Bet[];
  /** The last stage whose cheers have been paid. */
  settled: number;
  /** The pool that is played for, and the contests over which it has grown. */
  bonus: number;
  bonusRounds: number;
  prizePlayers: string[];
}

/** Where a contest's fights are being played in turns. */
const isPlaying = new WeakSet<GameServer>();

export const peak = new SharedState(
  'peak',
  () => ({
    contest: null as Contest | null,
    /** The latest first. */
    history: [] as Required<PeakHistoryRank>[],
    /** How many of the trials before a match its attacker has won. */
    trialsWon: {} as Record<string, number>,
  }),
  ({ contest }, game, sift) => contest && mend(contest, game, sift),
);

/** Seeds and entrants name the same players, and a match that is lost is played again. */
function mend(contest: Contest, game: GameServer, sift: Sift): void {
  const { entrants, matches } = contest;
  sift(contest.seeds, id => !!game.playerById(id));
  sift(entrants, (_card, id) => !!game.playerById(id));
  for (const id of new Set([...contest.seeds, ...Object.keys(entrants)]))
    if (entrants[id]?.playerId !== id) entrants[id] = entrantCard(game.playerById(id)!);
  contest.seeds.push(...Object.keys(entrants).filter(id => !contest.seeds.includes(id)));
  const count = matches.length;
  sift(matches, ({ attacker, defender, winner }) => [attacker, defender, winner].every(id => !id || id in entrants));
  if (matches.length < count) contest.matches = pairUp(contest.seeds, matches);
  sift(
    contest.bets,
    ({ playerId, battleId, on }) => !!game.playerById(playerId) && !!matchOf(contest, battleId) && on in entrants,
  );
}

/** Also the name of its stored fight, which the next contest's takes over. */
export const battleIdOf = ({ group, stage, index }: Omit<GroupMatch, 'winner'>): string =>
  `peak-${group}-${stage}-${index}`;

/** A `PEAK_CONST` whose value is a list of numbers. */
export const constantList = (id: number): number[] =>
  String(tables.row('peak_constant', 'Id', id).Value)
    .split(',')
    .map(Number);

const teamOf = (player: Player) => teamsOf(player, FORMATION_FID.ARENA_COMBAT);

function entrantCard(player: Player): PeakPlayerInfo {
  const { playerId, name, serverId, personal, title, camp } = cardOf(player);
  const heroes = teamOf(player)
    .flat()
    .map(({ hero }) => ({ roleId: hero.roleId, power: heroPower(player, hero) }))
    .sort((a, b) => b.power - a.power);
  const fightValue = heroes.reduce((sum, { power }) => sum + power, 0);
  return { playerId, name, serverId, personal, title, camp, fightValue, maxPowerRole: heroes[0]?.roleId ?? 0 };
}

/** In the order of the arena's ladder. */
export const qualified = (game: GameServer): Player[] =>
  standings(game, LADDER)
    .map(({ id }) => game.playerById(id)!)
    .filter(one => one.isBot || isFunctionOpen(one, mfunctionUnlockConst.FUNC_ID.PEAK_MAIN));

/** The attacker's chance, judged by power. */
const chanceOf = (a: PeakPlayerInfo, b: PeakPlayerInfo): number =>
  1 / (1 + ((b.fightValue + 1) / (a.fightValue + 1)) ** 8);

const hasResult = ({ winner }: GroupMatch): boolean => winner !== '';

/** The matches of all groups as far as their pairs are known, with the results that `before` has. */
function pairUp(seeds: readonly string[], before: readonly GroupMatch[] = []): GroupMatch[] {
  const decided = new Map(before.filter(hasResult).map(match => [battleIdOf(match), match]));
  const groups = tables.rows('peak_group');
  return groups.flatMap(({ Group: group, Eligibility, LoserFinal }, i) =>
    playBracket(seeds.slice(groups[i - 1]?.Eligibility ?? 0, Eligibility), !!LoserFinal, match => {
      const known = decided.get(battleIdOf({ ...match, group }));
      return known && known.winner === match.attacker;
    }).map(match => ({ ...match, group })),
  );
}

function playMatch(game: GameServer, { attacker, defender }: GroupMatch): Fight {
  const [a, b] = [attacker, defender!].map(id => {
    const player = game.playerById(id)!;
    return playerSide(player, teamOf(player));
  });
  return fight(a!, b!, { type: FIGHT_TYPE.PEAK_RECORD, seed: game.random.seed() });
}

/**
 * What a side's backers get back, in hundredths, and its share of them. Power tells too little: the same line-ups meet
 * again, and whoever remembers how that ended would win against odds that don't know it.
 */
export function oddsOf(game: GameServer, match: GroupMatch, id: string): { rate: number; share: number } {
  if (!match.defender) return { rate: 100, share: 1 };
  const { trialsWon } = peak.of(game);
  const won = (trialsWon[battleIdOf(match)] ??= Array.from({ length: TRIALS }).filter(
    () => playMatch(game, match).won,
  ).length);
  const own = 1 + (id === match.attacker ? won : TRIALS - won);
  // Of 100 staked 85 come back, and all on a sure winner, who brings nothing.
  return { rate: Math.min(500, Math.max(100, 5 * Math.floor((17 * (TRIALS + 1)) / own))), share: own / (TRIALS + 2) };
}

/** Calls back once the odds of these matches are known. The trials are played one match's at a time, so that nobody else waits. */
export function withOdds(game: GameServer, contest: Contest, matches: readonly GroupMatch[], then: () => void): void {
  const state = peak.of(game);
  const next = matches.find(match => match.defender && !(battleIdOf(match) in state.trialsWon));
  if (!next) return then();
  game.clock.after(0, () => {
    if (peak.of(game).contest !== contest) return;
    oddsOf(game, next, next.attacker);
    withOdds(game, contest, matches, then);
  });
}

/** Plays the fights whose pairs are known, or about so many of them. */
function playFights(game: GameServer, most = Infinity): void {
  const contest = peak.of(game).contest!;
  let played = 0;
  for (const match of contest.matches) {
    if (hasResult(match)) continue;
    if (played >= most) break;
    const { info, won } = playMatch(game, match);
    played++;
    storeFight(game, info, battleIdOf(match));
    match.winner = won ? match.attacker : match.defender!;
    // Bots keep their line-ups for the night, so their odds can wait until somebody asks.
    if ([match.attacker, match.defender!].every(id => game.playerById(id)!.isBot)) continue;
    oddsOf(game, match, match.attacker);
    played += TRIALS;
  }
  contest.matches = pairUp(contest.seeds, contest.matches);
}

/** Plays on a little at a time, so that nobody waits for it. */
function playInTurns(game: GameServer): void {
  isPlaying.add(game);
  game.clock.after(PAUSE_SECONDS, () => {
    isPlaying.delete(game);
    playFights(game, FIGHTS_AT_ONCE);
    if (peak.of(game).contest!.matches.every(hasResult)) settle(game);
    else playInTurns(game);
  });
}

function hold(game: GameServer, start: number): Contest {
  const players = qualified(game).slice(0, tables.rows('peak_group').at(-1)!.Eligibility);
  const seeds = players.map(({ id }) => id);
  const last = peak.of(game).contest;
  const carried = last && !last.prizePlayers.length ? last : { bonus: 0, bonusRounds: 0 };
  return {
    start,
    seeds,
    entrants: Object.fromEntries(players.map(one => [one.id, entrantCard(one)])),
    matches: pairUp(seeds),
    bets: [],
    settled: 0,
    bonus: carried.bonus + POOL_OF_A_NIGHT,
    bonusRounds: carried.bonusRounds + 1,
    prizePlayers: [],
  };
}

/** Tonight's contest, from its start to the daily reset. In its first seconds the fights are still being played. */
export function begin(game: GameServer): Contest | null {
  const state = peak.of(game);
  const now = game.clock.now();
  const { start, end } = hoursOf(now);
  if (now < start) return null;
  if (state.contest?.start !== start) {
    fillHistory(game);
    state.contest = hold(game, start);
    state.trialsWon = {};
    if (now < end)
      announce(game, MESSAGE.BEGUN, { values: [tables.row('peak_advance', 'AdvancedStage', 1).Name], until: end });
    playInTurns(game);
  }
  return state.contest;
}

/** The same, or the last one until tonight's begins, with every result that can be asked for by now. */
export function contestOf(game: GameServer): Contest | null {
  const contest = begin(game) ?? peak.of(game).contest;
  if (contest) settle(game);
  return contest;
}

/**
 * Past contests without a player can no longer be watched, so their matches are decided at random instead of fought.
 */
export function fillHistory(game: GameServer): Required<PeakHistoryRank>[] {
  const { history } = peak.of(game);
  const nights = Array.from({ length: KEPT_PODIUMS }, (_, i) => hoursOf(game.clock.now(), i - KEPT_PODIUMS).end);
  const missed = nights.filter(end => end > (history[0]?.rankTime ?? 0));
  if (!missed.length) return history;
  const bots = qualified(game).filter(({ isBot }) => isBot);
  const cards = new Map(bots.slice(0, 2 ** FINAL).map(bot => [bot.id, entrantCard(bot)]));
  for (const end of missed) {
    const random = new Random({ seed: end / 1000 });
    const matches = playBracket([...cards.keys()], true, ({ attacker, defender }) =>
      random.chance(chanceOf(cards.get(attacker)!, cards.get(defender)!)),
    );
    notePodium(
      game,
      end,
      podiumOf(matches).map(id => cards.get(id)!),
    );
  }
  return history;
}

function notePodium(game: GameServer, rankTime: number, playerInfos: PeakPlayerInfo[]): void {
  const { history } = peak.of(game);
  history.unshift({ rankTime, playerInfos });
  history.splice(KEPT_PODIUMS);
}

export const matchOf = (contest: Contest, battleId: string): GroupMatch | undefined =>
  contest.matches.find(match => battleIdOf(match) === battleId);

/** Known once its stage has ended. */
export const isWon = (contest: Contest, bet: Bet): boolean =>
  bet.stage <= contest.settled && matchOf(contest, bet.battleId)!.winner === bet.on;

const settlementOf = ({ start, settled }: Contest): number =>
  settled < FINAL ? timesOf(start, settled + 1).endTime : Infinity;

/** When the next stage is to be paid. */
export function nextSettlement(game: GameServer): number {
  const { contest } = peak.of(game);
  return contest && !isPlaying.has(game) ? settlementOf(contest) : Infinity;
}

/** Sees to it that every fight which can be watched by now has been played, and pays the stages that have ended. */
export function settle(game: GameServer): void {
  const contest = peak.of(game).contest!;
  const now = game.clock.now();
  while (contest.matches.some(match => !hasResult(match) && timesOf(contest.start, match.stage).cheerTime <= now))
    playFights(game);
  while (settlementOf(contest) <= now) {
    const stage = ++contest.settled;
    for (const bet of contest.bets.filter(one => one.stage === stage)) {
      const player = game.playerById(bet.playerId)!;
      const values = [contest.entrants[bet.on]!.name];
      if (isWon(contest, bet)) sendMail(player, MAIL.BET_WON, { values, goods: ingots(bet.prize) });
      else sendMail(player, MAIL.BET_LOST, { values });
    }
    if (stage === FINAL) close(game, contest);
  }
}

const ingots = (num: number) => [{ itemId: ITEM_ID.INGOT, num }];
const letter = (title: string, content: string) => ({ title, content, sender: '巅峰会' });

function close(game: GameServer, contest: Contest): void {
  const podium = podiumOf(contest.matches.filter(({ group }) => group === 1)).map(id => contest.entrants[id]!);
  notePodium(game, hoursOf(contest.start).end, podium);
  if (podium[0]) announce(game, MESSAGE.CHAMPION, { values: [podium[0].name] });

  const players = [...game.players.values()];
  const titles = constantList(mpeakConst.PEAK_CONST.PEAK_SHOW_TITLE);
  for (const player of players) {
    const title = titles[podium.findIndex(({ playerId }) => playerId === player.id)];
    if (title && !ownsLook(player, HONORARY_TITILE, title)) grantLook(player, HONORARY_TITILE, title);
  }
  const seers = players.filter(({ id }) =>
    STAGES.every(stage => contest.bets.some(bet => bet.playerId === id && bet.stage === stage && isWon(contest, bet))),
  );
  contest.prizePlayers = seers.map(({ name }) => name);
  for (const seer of seers) {
    const goods = ingots(Math.ceil(contest.bonus / seers.length));
    sendMail(seer, letter('彩池开了', '五轮，你轮轮都押中。\n下回坐前排吧。'), { goods });
  }
  for (const player of players) payEntrant(contest, player);
}

/** Ingots for each stage survived; the last three stages each add one of the other shown rewards. */
function payEntrant(contest: Contest, player: Player): void {
  const own = contest.matches.filter(({ attacker, defender }) => [attacker, defender].includes(player.id));
  if (!own.length) return;
  const lost = own.find(({ winner }) => winner !== player.id);
  const survived = lost ? lost.stage - 1 : FINAL;
  const extras = constantList(mpeakConst.PEAK_CONST.REWARD_SHOW).filter(itemId => itemId !== ITEM_ID.INGOT);
  const goods = [
    ...ingots(Math.round((40 * (survived + 1)) / own[0]!.group)),
    ...extras.slice(FINAL - survived).map(itemId => ({ itemId, num: 1 })),
  ];
  const floor = tables.row('peak_group', 'Group', own[0]!.group).Name;
  const text = lost ? '今晚在{0}，你走到了{1}。\n瓜子给你留了一把。' : '今晚在{0}，没人赢过你。\n下楼慢些。';
  const stage = lost ? tables.row('peak_advance', 'AdvancedStage', lost.stage).Name : '';
  sendMail(player, letter('巅峰会散场', text), { values: [floor, stage], goods });
}

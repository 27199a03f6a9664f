// The world boss: fights for score, snatches, the box, the bots' evening and the rewards at its end.
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { FIGHT_TYPE, WIN_STATE } from '#src/game/features/battle/FightConst';
import { BOX_FIGHTS, difficultyOn, LOG_TYPE } from '#src/game/features/worldboss/WorldBossConst';
import { PacketID } from '#src/game/net/PacketID';
import type { FightSC, LootInfo } from '#src/gen/fields';
import { ATTR } from '../../base/attributes';
import { BOARD, placeOf, standings } from '../../base/boards';
import { cardOf, lineupPower, otherPlayer } from '../../base/cards';
import { announce } from '../../base/chat';
import { challenge, fight } from '../../base/fights/fight';
import { missionSide, playerSide } from '../../base/fights/sides';
import { requireFunction } from '../../base/functions';
import { guildOf } from '../../base/guilds';
import { eventAlarm, eventWindow, requireEvent } from '../../base/limitedEvents';
import { teamsOf } from '../../base/lineups';
import { sendLeftOvers, sendMail } from '../../base/mail';
import { DAY, dayStart, MINUTE, SECOND } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import { parseGoods, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { Random } from '../../core/Random';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { consign } from '../auction/lots';
import { isCrossPlayOpen } from '../crossserver';
import {
  addLog,
  addScore,
  bossChance,
  bossParam,
  EVENT,
  GUILDS,
  lastingObstacle,
  PERSONAL,
  rateOf,
  resetSession,
  resetTurn,
  scoreOf,
  settleSnatch,
  snatchObstacle,
  turns,
} from './session';

const FUNCTION = 4202;
const OPENS_MESSAGE = 3001;
const MAIL = { PERSONAL: 1302, GUILD: 1312 };
const REWARD_TYPE = { PERSONAL: 1, GUILD: 2 };
const WINDOW = mwinTypeConst.REWARD_TYPE_WORLD_BOSS;

/** Times the hit points of its row, so that no line-up brings it down. */
const BOSS_LIFE = 200;
const BOSS_ROUNDS = 8;
const FIGHT_COOLDOWN = 60 * SECOND;
const DAMAGE_PER_POINT = 100;
const TARGETS = 8;
/** Of the places above the player's and below it, from which targets are drawn. */
const TARGET_REACH = 10;

/** Bots play in rounds; their boss fights are not played but scored by their power. */
const BOT = { ROUND: MINUTE, FIGHT_CHANCE: 0.25, POWER_PER_POINT: 250 };

/**
 * Snatching goes through three requests in turn: the list draws candidates, the refresh checks one
 * of them before the line-up is set, and the fight checks again and settles. The alarms run beside
 * them, with open clearing the evening's state and close paying out from it.
 */
export const feature: Feature = {
  answers: {
    // This also answers outside the window, where rateOf gives 0 for both the multiplier and the
    // next change.
    [PacketID.WS_MSG_WORLD_BOSS_INFO]: (player, { actId }) => {
      if (actId !== EVENT) refuse('没有这场活动');
      const own = turns.of(player);
      const crossServer = Number(isCrossPlayOpen(player));
      return { actInfo: { ...own, ...rateOf(player.game), actId, crossServer }, logs: own.logs };
    },

    [PacketID.WS_MSG_WORLD_BOSS_FIGHT]: player => {
      requireOpen(player);
      const { game } = player;
      const own = turns.of(player);
      if (own.nextFightTime > game.clock.now()) refuse('歇一歇，他也要歇');
      const missionId = difficultyOf(player).MissionID;
      const boss = missionSide(missionId);
      // A row with 1,000 hit points enters the fight with 200,000. The multiplied value has to be
      // in place before challenge runs, and each unit of the boss must have an HP attribute.
      for (const { attrs } of boss.teams.flat()) attrs.set(ATTR.HP, attrs.get(ATTR.HP)! * BOSS_LIFE);
      const rules = { type: FIGHT_TYPE.WORLD_BOSS, missionId, maxRounds: BOSS_ROUNDS };
      const { info, bouts } = challenge(player, sideOf(player), boss, rules);
      // The player's side is passed to challenge first, so its results are under a in every bout,
      // and the damage of all its heroes is added up.
      const harmTotal = bouts.flatMap(bout => bout.a).reduce((sum, { dealt }) => sum + dealt, 0);
      // Damage of 12,345 is 123.45 points, rounded up to 124, and gives 248 while the multiplier
      // is 2. A fight without any damage still counts as 1 point before multiplying. The
      // multiplier is 0 outside the window, which is why requireOpen comes first.
      const score = Math.max(1, Math.ceil(harmTotal / DAMAGE_PER_POINT)) * rateOf(game).scoreRate;
      own.battleCount++;
      own.nextFightTime = game.clock.now() + FIGHT_COOLDOWN;
      addScore(player, score);
      addLog(player, LOG_TYPE.BOSS, { win: 1, score });
      return { harmTotal, score, fightSC: asWon(info) };
    },

    // There is no check of the window here, so a box earned in the evening can still be opened
    // after the end, until the new day resets the turn.
    [PacketID.WS_MSG_WORLD_BOSS_BOX_REWARD]: player => {
      const own = turns.of(player);
      if (own.battleCount < BOX_FIGHTS) refuse('打满三场再来开箱');
      if (own.getAwardCount) refuse('今天的箱子已经开过了');
      own.getAwardCount++;
      player.give(boxGoods(), WINDOW);
      return { getAwardCount: own.getAwardCount };
    },

    [PacketID.WS_MSG_WORLD_BOSS_SNATCH_LIST]: player => {
      const { game } = player;
      // Only lasting obstacles sort a target out. One that is shielded for the moment stays in the
      // list, and its canLootTime tells the client how long to wait.
      const others = standings(game, PERSONAL).filter(
        ({ id }) => id !== player.id && !lastingObstacle(player, game.playerById(id)!),
      );
      const above = others.filter(({ score }) => score > scoreOf(player)).length;
      // Picks a stretch of 20 places around the player and shifts it at the ends of the list. With
      // 50 others, 30 of them above, it starts at 20 and holds ten from each side. With 3 above it
      // starts at 0, and with 48 above at 30, so that it stays full. This relies on standings
      // running from the highest score down.
      const from = Math.max(0, Math.min(above - TARGET_REACH, others.length - 2 * TARGET_REACH));
      // Shuffling before the cut draws the eight from the whole stretch, so the reply is not in
      // order of score.
      const chosen = player.random.shuffled(others.slice(from, from + 2 * TARGET_REACH)).slice(0, TARGETS);
      return { infos: chosen.map(({ id }) => lootInfo(game.playerById(id)!)) };
    },

    /** Asked for a single target before the line-up is set. Whether that was just snatched from, its record tells. */
    [PacketID.WS_MSG_WORLD_BOSS_SNATCH_REFRESH]: (player, { playerIds }) => {
      const targets = playerIds.slice(0, TARGETS).map(id => otherPlayer(player, id));
      const [target] = targets;
      // A target whose shield still runs skips the check and is returned with its canLootTime.
      // Once the shield is over, the remaining obstacles refuse the request, the player's own
      // cool-down among them. With several ids nothing is checked.
      if (targets.length === 1 && turns.of(target!).canLootTime <= player.game.clock.now()) {
        const obstacle = snatchObstacle(player, target!);
        if (obstacle) refuse(obstacle);
      }
      return { infos: targets.map(lootInfo) };
    },

    [PacketID.WS_MSG_WORLD_BOSS_SNATCH_FIGHT]: (player, { playerId }) => {
      requireOpen(player);
      const target = otherPlayer(player, playerId);
      // The same check as in the refresh is repeated, since scores, shields and cool-downs may
      // have changed since the client asked.
      const obstacle = snatchObstacle(player, target);
      if (obstacle) refuse(obstacle);
      const rules = { type: FIGHT_TYPE.WORLD_BOSS_SNATCH };
      const { info, won, bouts } = challenge(player, sideOf(player), sideOf(target), rules);
      // Counts the target's heroes that ended a bout with no hit points, over all bouts.
      const roleDeadNum = bouts.flatMap(bout => bout.b).filter(({ hp }) => !hp).length;
      // A lost fight settles too: the score is 0, but the snatcher's cool-down starts all the
      // same.
      return { roleDeadNum, score: settleSnatch(player, target, won), fightSC: info };
    },
  },

  on: {
    signedUp(player, { eventId }) {
      if (eventId === EVENT) player.give(toGoods(tables.row('activity_limit', 'ActivityID', EVENT).SignReward), WINDOW);
    },
  },

  alarms: [
    eventAlarm(EVENT, 'start', open),
    { next: nextBotRound, ring: letBotsPlay },
    eventAlarm(EVENT, 'end', close),
  ],

  onNewDay(player) {
    const { battleCount, getAwardCount } = turns.of(player);
    // Must run before resetTurn, which sets both counters to 0 and would lose the claim to an
    // earned but unopened box.
    if (battleCount >= BOX_FIGHTS && !getAwardCount) sendLeftOvers(player, '武馆', boxGoods());
    resetTurn(player);
  },

  /** Yesterday's place, which the lists show until tonight. */
  veteran: player => addScore(player, 2860),
};

function requireOpen(player: Player): void {
  requireFunction(player, FUNCTION);
  requireEvent(player, EVENT);
}

const boxGoods = () => parseGoods(bossParam('BoxReward'));
const bossId = (): number => tables.row('world_boss', 'ActivityID', EVENT).BossID;
const sideOf = (player: Player) => playerSide(player, teamsOf(player, FORMATION_FID.WORLD_BOSS));

/** Days count from the player's first, as the client is told at login. */
function difficultyOf({ game, data }: Player) {
  const rows = tables.rows('world_boss_difficulty').filter(row => row.BossID === bossId());
  // Counting from the start of the first day makes the number change with the calendar day, not 24
  // hours after joining. Someone who joined late in the evening is on day 2 as soon as the next
  // day starts.
  return difficultyOn(rows, Math.floor((game.clock.now() - dayStart(data.since)) / DAY) + 1)!;
}

/** The boss cannot be beaten, only hurt. The client shows damage and score on the victory screen alone. */
function asWon(info: FightSC): FightSC {
  const [own, boss] = info.fightRecordList!;
  if (own!.win === WIN_STATE) return info;
  // Swaps the win fields of the two records, so that the player's carries the boss's victory. Both
  // are copied and the info passed in stays as it was.
  const fightRecordList = [
    { ...own!, win: boss!.win, teamWins: boss!.teamWins },
    { ...boss!, win: own!.win, teamWins: own!.teamWins },
  ];
  return { ...info, result: { result: WIN_STATE, star: 1 }, fightRecordList };
}

function lootInfo(target: Player): LootInfo {
  const power = lineupPower(target, FORMATION_FID.WORLD_BOSS);
  const rank = placeOf(target.game, PERSONAL, target.id);
  return { ...cardOf(target), power, score: scoreOf(target), rank, canLootTime: turns.of(target).canLootTime };
}

// ---- the evening ----

function open(game: GameServer): void {
  // The reset has to come before the bots' round, or it would wipe the scores they have just made.
  resetSession(game);
  announce(game, OPENS_MESSAGE, { until: eventWindow(game, EVENT).end });
  // The opening plays the first round itself, because nextBotRound gives one minute after the
  // start at the earliest.
  letBotsPlay(game);
}

function nextBotRound(game: GameServer, after: number): number {
  const { start, end } = eventWindow(game, EVENT);
  // Gives the next full minute strictly after the given time: 2.5 minutes into the window leads to
  // minute 3, and exactly minute 3 leads to minute 4, so a round does not ring twice. A time
  // before the start is raised to minute 1.
  const next = start + Math.max(1, Math.floor((after - start) / BOT.ROUND) + 1) * BOT.ROUND;
  return next < end ? next : Infinity;
}

function letBotsPlay(game: GameServer): void {
  const random = new Random(bossChance.of(game));
  const powers = new Map(standings(game, BOARD.POWER).map(({ id, score }) => [id, score]));
  const powerOf = ({ id }: Player) => powers.get(id) ?? 0;
  const { scoreRate } = rateOf(game);
  // A power of 100,000 is worth 400 points, which a draw of 0.5 leaves as they are and a draw of 0
  // lowers to 280, before the multiplier. A bot missing from the power board adds 0.
  for (const bot of game.bots)
    if (random.chance(BOT.FIGHT_CHANCE))
      addScore(bot, Math.ceil((powerOf(bot) / BOT.POWER_PER_POINT) * (0.7 + 0.6 * random.next())) * scoreRate);

  // Read after the bots have scored, so those that joined the board in this round can be drawn as
  // targets.
  const present = standings(game, PERSONAL).map(({ id }) => game.playerById(id)!);
  if (!present.length) return;
  const [snatcher, target] = [random.pick(game.bots), random.pick(present)];
  // There is no second draw: if this pair is not allowed, the round passes without a snatch.
  if (snatchObstacle(snatcher, target)) return;
  // Between two bots the higher power decides and a tie goes to the target. Against a real player
  // the fight is played, with a seed drawn from the bots' own chance.
  const won = target.isBot
    ? powerOf(snatcher) > powerOf(target)
    : fight(sideOf(snatcher), sideOf(target), { type: FIGHT_TYPE.WORLD_BOSS_SNATCH, seed: random.seed() }).won;
  settleSnatch(snatcher, target, won);
}

/** Mails each player who took part the rewards of both lists, and puts their guilds' spoils up for auction. */
function close(game: GameServer): void {
  // Several members of one guild may have taken part, but the spoils are put up once. The first
  // such member in the loop decides the difficulty they are taken from.
  const consigned = new Set<number>();
  for (const player of game.players.values()) {
    const { battleCount, snatched } = turns.of(player);
    // The bots' scored fights do not raise battleCount, so the bots' rounds let a bot through here
    // only if it has won a snatch.
    if (!battleCount && !snatched.length) continue;
    mailPlace(player, MAIL.PERSONAL, REWARD_TYPE.PERSONAL, placeOf(game, PERSONAL, player.id));
    const guild = guildOf(player);
    if (!guild) continue;
    mailPlace(player, MAIL.GUILD, REWARD_TYPE.GUILD, placeOf(game, GUILDS, String(guild.id)));
    if (consigned.has(guild.id)) continue;
    consigned.add(guild.id);
    const spoils = toGoods(difficultyOf(player).RewardShow);
    consign(game, guild.id, spoils);
  }
}

function mailPlace(player: Player, mailId: number, type: number, place: number): void {
  // Both ends of a row's range count. A place that no row covers brings no mail.
  const reward = tables
    .rows('world_boss_rank_reward')
    .find(row => row.BossID === bossId() && row.RewardType === type && row.RankStart <= place && place <= row.RankEnd);
  if (reward) sendMail(player, mailId, { values: [place], goods: parseGoods(reward.RewardItem) });
}

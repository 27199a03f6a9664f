// One evening of the world boss: scores, cool-downs, the log, and what a snatch does to them.
import { mrankConst } from '#src/game/features/rank/RankConst';
import { LOG_TYPE } from '#src/game/features/worldboss/WorldBossConst';
import { PacketID } from '#src/game/net/PacketID';
import type { LogInfo } from '#src/gen/fields';
import { clearScores, reportScore, standings } from '../../base/boards';
import { character } from '../../base/character';
import { guildOf } from '../../base/guilds';
import { eventWindow, isEventIn, LIMITED_EVENT } from '../../base/limitedEvents';
import { SECOND } from '../../core/calendar';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { PlayerState, SharedState } from '../../core/State';
import { tables } from '../../core/Tables';

export const EVENT = LIMITED_EVENT.WORLD_BOSS;
export const { WORLDBOSS_PERSONAL: PERSONAL, WORLDBOSS_JUNTO: GUILDS } = mrankConst.RANK_ID;

/** The multiplier rises by one with each such part of the window. */
const RATES = 3;
const SNATCH_SHARE = 0.1;
const SNATCH_COOLDOWN = 90 * SECOND;
/** How long a target is safe after losing score. */
const SHIELD = 60 * SECOND;
const SNATCHES_PER_TARGET = 2;
const LARGE_SNATCH = 500;
const LOG_LINES = 30;

const newTurn = () => ({
  battleCount: 0,
  getAwardCount: 0,
  nextFightTime: 0,
  nextLootTime: 0,
  canLootTime: 0,
  /** The targets that lost score to this player, once for each time. */
  snatched: [] as string[],
  logs: [] as LogInfo[],
});

export const turns = new PlayerState('worldboss', newTurn);
/** The bots' chance is kept apart, so that their play changes nobody else's. */
export const bossChance = new SharedState('worldboss', () => ({ seed: EVENT as number }));

export const bossParam = (name: string): string => String(tables.row('world_boss_base', 'PacketParam', name).Value);

export const resetTurn = (player: Player): void => void Object.assign(turns.of(player), newTurn());

export function resetSession(game: GameServer): void {
  clearScores(game, PERSONAL);
  clearScores(game, GUILDS);
  game.everyone.forEach(resetTurn);
}

/** Both are 0 outside the window. */
export function rateOf(game: GameServer): { scoreRate: number; nextFreshTime: number } {
  if (!isEventIn(game, EVENT)) return { scoreRate: 0, nextFreshTime: 0 };
  const { start, end } = eventWindow(game, EVENT);
  const part = (end - start) / RATES;
  const scoreRate = Math.floor((game.clock.now() - start) / part) + 1;
  return { scoreRate, nextFreshTime: scoreRate < RATES ? Math.ceil(start + scoreRate * part) : 0 };
}

export const scoreOf = ({ game, id }: Player): number =>
  standings(game, PERSONAL).find(entry => entry.id === id)?.score ?? 0;

/** A guild's score is that of its members who took part. */
export function addScore(player: Player, by: number): void {
  const { game } = player;
  reportScore(game, PERSONAL, player.id, scoreOf(player) + by);
  const guild = guildOf(player);
  if (!guild) return;
  const members = standings(game, PERSONAL).filter(({ id }) => guild.memberIds.includes(id));
  const total = members.reduce((sum, { score }) => sum + score, 0);
  reportScore(game, GUILDS, String(guild.id), total, { memberNum: members.length });
}

export function addLog(reader: Player, type: number, log: LogInfo['log']): void {
  if (reader.isBot) return;
  const own = turns.of(reader);
  own.logs = [...own.logs, { type, log }].slice(-LOG_LINES);
  reader.push(PacketID.WS_MSG_WORLD_BOSS_LOG_ADD, { logs: [{ type, log }] });
}

/** Why the one may not snatch from the other now, if there is a reason. */
export function snatchObstacle(snatcher: Player, target: Player): string | undefined {
  const now = snatcher.game.clock.now();
  if (target === snatcher) return '自己的积分不用抢';
  if (turns.of(snatcher).nextLootTime > now) return '刚抢过，歇一会儿';
  if (turns.of(target).canLootTime > now) return '这位刚被抢过，等一会儿';
  return lastingObstacle(snatcher, target);
}

/** One that no waiting removes. */
export function lastingObstacle(snatcher: Player, target: Player): string | undefined {
  if (character.of(target).title - character.of(snatcher).title >= Number(bossParam('RobTitleLimit')))
    return '这位的头衔太高，抢不得';
  if (scoreOf(target) <= Number(bossParam('RobProtect'))) return '这位的积分太少了';
  if (turns.of(snatcher).snatched.filter(id => id === target.id).length >= SNATCHES_PER_TARGET)
    return '同一个人，别抢第三回';
  return undefined;
}

/** Returns the score that changed hands. */
export function settleSnatch(snatcher: Player, target: Player, won: boolean): number {
  const { game } = snatcher;
  const score = won ? Math.ceil(scoreOf(target) * SNATCH_SHARE) : 0;
  const log = { win: Number(won), score, lootName: snatcher.name, lootedName: target.name };
  turns.of(snatcher).nextLootTime = game.clock.now() + SNATCH_COOLDOWN;
  if (won) {
    turns.of(snatcher).snatched.push(target.id);
    turns.of(target).canLootTime = game.clock.now() + SHIELD;
    addScore(target, -score);
    addScore(snatcher, score);
    for (const other of game.online)
      if (other !== snatcher && other !== target)
        addLog(other, score >= LARGE_SNATCH ? LOG_TYPE.OTHERS_LARGE : LOG_TYPE.OTHERS, log);
  }
  addLog(snatcher, LOG_TYPE.SNATCH, log);
  addLog(target, LOG_TYPE.SNATCHED, log);
  return score;
}

// What one member has just changed, the others may not have seen yet. Until they have, none of them decides on it anew.
import type { Guild } from '../../base/guilds';
import { SECOND } from '../../core/calendar';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';

/** By then everybody has seen it, also on a slow line, and the taps that were meant for what was there before have arrived. */
const SPREADS = 10 * SECOND;
/** Whoever was refused has been told. By then a new request of his is no second tap in the same haste. */
const SINKS_IN = 4 * SECOND;

interface News {
  from: string;
  until: number;
  /** From when on the player decides with open eyes, where that is before the end. */
  knownFrom: Map<Player, number>;
}

const news = new WeakMap<Guild, Map<string, News>>();

/** `subject` is whatever is decided on as a whole: a building, a member's post. */
export function noteNews(guild: Guild, subject: string, from: Player): void {
  const known = news.get(guild) ?? new Map<string, News>();
  const until = from.game.clock.now() + SPREADS;
  news.set(guild, known.set(subject, { from: from.name, until, knownFrom: new Map([[from, 0]]) }));
}

/** Refuses a player to whom this is still news. `told` says what has happened, and gets the name of whoever did it. */
export function requireSeen(player: Player, guild: Guild, subject: string, told: (name: string) => string): void {
  const latest = news.get(guild)?.get(subject);
  if (!latest) return;
  const { from, until, knownFrom } = latest;
  const now = player.game.clock.now();
  if (now >= (knownFrom.get(player) ?? until)) return;
  if (!knownFrom.has(player)) knownFrom.set(player, Math.min(now + SINKS_IN, until));
  refuse(told(from));
}

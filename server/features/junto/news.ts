// What one member has just changed, the others may not have seen yet. Until they have, none of them decides on it anew.
import type { Guild } from '../../base/guilds';
import { SECOND } from '../../core/calendar';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';

/** By then everybody has seen it, also on a slow line, and the taps that were meant for what was there before have arrived. */
const SPREADS = 10 * SECOND;

const news = new WeakMap<Guild, Map<string, { from: Player; until: number }>>();

/** `subject` is whatever is decided on as a whole: a building, a member's post. */
export function noteNews(guild: Guild, subject: string, from: Player): void {
  const known = news.get(guild) ?? new Map<string, { from: Player; until: number }>();
  news.set(guild, known.set(subject, { from, until: from.game.clock.now() + SPREADS }));
}

/** Refuses a player to whom this is still news. `told` says what has happened, and gets the name of whoever did it. */
export function requireSeen(player: Player, guild: Guild, subject: string, told: (name: string) => string): void {
  const latest = news.get(guild)?.get(subject);
  if (latest && latest.from !== player && player.game.clock.now() < latest.until) refuse(told(latest.from.name));
}

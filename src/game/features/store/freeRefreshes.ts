// Also used by the local server, so that both count alike.

export interface FreeRefreshes {
  freeRefreshTimes: number;
  /** When the next one is gained. Once all are held it stays in the past. */
  replenishmentTime: number;
}

/** Adds the market's free refreshes that have recovered by `now`: one every `minutes`, up to `max`. */
export function recoverFreeRefreshes(held: FreeRefreshes, max: number, minutes: number, now: number): void {
  if (held.freeRefreshTimes >= max || now < held.replenishmentTime) return;
  const period = minutes * 60_000;
  const gained = Math.floor((now - held.replenishmentTime) / period) + 1;
  held.freeRefreshTimes = Math.min(max, held.freeRefreshTimes + gained);
  if (held.freeRefreshTimes < max) held.replenishmentTime += gained * period;
}

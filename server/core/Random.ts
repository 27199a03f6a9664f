/** Seeded chance. It advances the seed of the object it is given, so a saved run goes on where it stopped. */
export class Random {
  constructor(private state: { seed: number }) {}

  /** From 0 to below 1. */
  next(): number {
    const seed = (this.state.seed = (this.state.seed + 0x6d2b79f5) >>> 0);
    let t = Math.imul(seed ^ (seed >>> 15), seed | 1);
    t ^= t + Math.imul(t ^ (t >>> 7), t | 61);
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  }

  /** Both ends included. */
  int(min: number, max: number): number {
    return min + Math.floor(this.next() * (max - min + 1));
  }

  /** For another generator. */
  seed(): number {
    return this.int(0, 2 ** 32 - 1);
  }

  chance(probability: number): boolean {
    return this.next() < probability;
  }

  /** One entry; all are equally likely unless weighted. */
  pick<T>(list: readonly T[], weightOf: (entry: T) => number = () => 1): T {
    let left = this.next() * list.reduce((sum, entry) => sum + weightOf(entry), 0);
    for (const entry of list) if ((left -= weightOf(entry)) < 0) return entry;
    throw new Error('nothing to pick from');
  }

  shuffled<T>(list: readonly T[]): T[] {
    const result = [...list];
    for (let i = result.length - 1; i > 0; i--) {
      const j = this.int(0, i);
      [result[i], result[j]] = [result[j]!, result[i]!];
    }
    return result;
  }
}

/** A seed of its own for each name. */
export const seedOf = (name: string, seed: number): number =>
  [...name].reduce((hash, char) => Math.imul(hash ^ char.charCodeAt(0), 0x01000193) >>> 0, seed >>> 0);

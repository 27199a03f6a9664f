/** How full the line above and below a level's mark is, from 0 to 1. Each half reaches midway to the neighbour. */
export function levelFills(score: number, threshold: number, previous = threshold, next = threshold): [number, number] {
  const share = (from: number, to: number) =>
    from === to ? Number(score >= threshold) : Math.max(0, Math.min(1, (score - from) / (to - from)));
  return [share((previous + threshold) / 2, threshold), share(threshold, (threshold + next) / 2)];
}

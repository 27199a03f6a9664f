/** Maps elapsed time to progress, both from 0 to 1. Some curves overshoot in between. */
export type Ease = (t: number) => number;

const BACK = 1.70158;

function bounceOut(t: number): number {
  if (t < 1 / 2.75) return 7.5625 * t * t;
  if (t < 2 / 2.75) return 7.5625 * (t -= 1.5 / 2.75) * t + 0.75;
  if (t < 2.5 / 2.75) return 7.5625 * (t -= 2.25 / 2.75) * t + 0.9375;
  return 7.5625 * (t -= 2.625 / 2.75) * t + 0.984375;
}

/** The ease-in curves; the out and in-out forms are derived from them. */
const starts = {
  quad: t => t * t,
  cubic: t => t * t * t,
  quart: t => t ** 4,
  quint: t => t ** 5,
  sine: t => 1 - Math.cos((t * Math.PI) / 2),
  circ: t => 1 - Math.sqrt(Math.max(0, 1 - t * t)),
  back: t => t * t * ((BACK + 1) * t - BACK),
  bounce: t => 1 - bounceOut(1 - t),
} satisfies Record<string, Ease>;

type Shape = keyof typeof starts;
export type EaseName = 'linear' | 'smooth' | `${Shape}${'In' | 'Out' | 'InOut'}`;

const out =
  (start: Ease): Ease =>
  t =>
    1 - start(1 - t);

const inOut =
  (start: Ease): Ease =>
  t =>
    t < 0.5 ? start(t * 2) / 2 : 1 - start(2 - t * 2) / 2;

export const eases = {
  linear: t => t,
  /** Slow at both ends, as node actions move by default. */
  smooth: t => t * t * (3 - 2 * t),
} as Record<EaseName, Ease>;

const byText = new Map<string, Ease>();
for (const [shape, start] of Object.entries(starts) as [Shape, Ease][]) {
  eases[`${shape}In`] = start;
  eases[`${shape}Out`] = out(start);
  eases[`${shape}InOut`] = inOut(start);
  for (const way of ['In', 'Out', 'InOut'] as const)
    byText.set(`${way}${shape}`.toLowerCase(), eases[`${shape}${way}`]);
}
for (const [name, ease] of Object.entries(eases)) byText.set(name.toLowerCase(), ease);

/** Reads "backOut", "easeOutSine" and the like; a bare shape, as "sine", goes in and out. Nothing for other words. */
export function easeByName(name: string): Ease | undefined {
  const word = name.toLowerCase().replace(/^ease-?/, '');
  return byText.get(word) ?? byText.get(`${word}inout`);
}

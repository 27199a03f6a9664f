// The river crossing of the cross-server unlock: the bridge half built and whole by day, and lit by night.
import { burst, ring, sprite } from '../../lib/effects.mjs';
import {
  birds,
  boat,
  fog,
  garland,
  hall,
  MOOD,
  mountains,
  pagoda,
  ripples,
  scene,
  sky,
  willow,
} from '../../lib/scenery.mjs';
import { oval } from '../../lib/shapes.mjs';
import { mix, path, r, stroke, svg, T, times } from '../../lib/svg.mjs';
import { ground, shape } from './props.mjs';

/**
 * Draws one river scene in three states, and the scroll that unrolls behind a result. The span is
 * built plank by plank along a curve given by deckAt, with a predicate choosing between a finished
 * plank and scaffolding. The finished span, with its boat or its lamps, goes into crossing as one
 * layer between the water and the near banks.
 */
const { ink, gold, cinnabar } = T;
/**
 * Indices given to isLaid run from 0 to 25. The gap in the half-built bridge is written in these
 * indices, so a new count moves it.
 */
const PLANKS = 26;
const WATER = 330;

/**
 * Share runs from 0 at the left end to 1 at the right. The deck is at y = 340 at both ends and
 * rises to 340 - 420 * 0.25 = 235 in the middle, at x = 375.
 */
const deckAt = share => [40 + 670 * share, 340 - 420 * share * (1 - share)];

/** `isLaid` says which planks are there; scaffolding stands in for the others. */
function span(isLaid) {
  return times(PLANKS, i => {
    // Plank i ends on the very point where plank i + 1 starts, rounded in the same way, so the
    // deck has no gaps.
    const [[x0, y0], [x1, y1]] = [deckAt(i / PLANKS), deckAt((i + 1) / PLANKS)].map(point => point.map(r));
    if (!isLaid(i))
      return stroke(`M${x0} ${y0 - 14}V385M${x0} ${y0 + 30}L${x1} ${y1 + 70}M${x0} ${y0 + 50}H${x1}`, '#8a6a3a', 2.5);
    // Planks 1, 5, 9 and so on up to 25 get a post. It is painted first and starts 10 below the
    // deck line, so the plank, 18 thick, hides its top.
    return (
      (i % 4 === 1 ? stroke(`M${x0} ${y0 + 10}V388`, '#3a2418', 10) : '') +
      stroke(`M${x0} ${y0}v-32M${x0} ${y0 - 26}L${x1} ${y1 - 26}M${x0} ${y0 - 13}L${x1} ${y1 - 13}`, cinnabar[500], 4) +
      oval(x0, y0 - 34, 4, 4, gold[300]) +
      shape(`M${x0} ${y0}L${x1} ${y1}v18L${x0} ${y0 + 18}Z`, i % 2 ? '#9a6b3c' : '#875a30')
    );
  }).join('');
}

/**
 * The near banks and the willow follow onWater so that they overlap the ends of the bridge.
 */
const crossing = (m, onWater) => [
  sky(m, 560, 130, 48, 750),
  mountains('far', 'river', 750, 300, 190, m.far, m.haze),
  fog('mist', 375, 318, 520, 40, m.haze),
  pagoda(690, 320, 60, m, { t: 0.35 }),
  hall(60, 318, 150, m, { t: 0.3 }),
  ground(WATER, mix(m.far, m.haze, 0.4), m.near),
  ripples(0, 750, WATER + 10, 470, '#ffffff', 'river', 30),
  onWater,
  path('M0 322Q70 326 110 392Q60 420 0 424ZM750 322Q680 326 640 392Q690 420 750 424Z', m.near),
  willow(16, 340, 190, m.near),
];

/**
 * Takes the predicate first and the mood later, which gives scene a function of the mood alone.
 */
const byDay = isLaid => m => crossing(m, birds(300, 130, m.near) + span(isLaid) + boat(420, 402, 0.5, m.near));

/**
 * The glow lies under the span, and the garlands hang between masts at x = 90, 375 and 660, whose
 * tops are at 170, 120 and 170.
 */
const lit = m =>
  crossing(
    m,
    oval(375, 390, 320, 40, 'url(#lamp)', 'opacity=".7"') +
      span(() => true) +
      stroke('M90 312V170M375 236V120M660 312V170', ink[800], 5) +
      garland(90, 172, 375, 122, 40, 4, 0.6) +
      garland(375, 122, 660, 172, 40, 4, 0.6),
  );

/**
 * Planks 11 to 16 are absent in the first scene, which leaves six places for scaffolding.
 */
export const pictures = {
  'scene/cross-building': scene(
    MOOD.spring,
    byDay(i => i < 11 || i > 16),
  ),
  'scene/cross-built': scene(
    MOOD.spring,
    byDay(() => true),
  ),
  'scene/cross-lit': scene(MOOD.night, lit),
};

/** A length of scroll with the river at night on it, between two gold edges. */
const band = () =>
  svg(
    750,
    600,
    path('M0 0H750V600H0Z', ink[700]) +
      path('M0 470Q70 380 150 440T330 420T540 430T750 390V600H0Z', ink[900], 'opacity=".18"') +
      path('M0 530Q110 460 230 520T500 510T750 490V600H0Z', ink[900], 'opacity=".28"') +
      garland(-20, 10, 130, 10, 44, 2, 0.6) +
      garland(620, 10, 770, 10, 44, 2, 0.6) +
      stroke('M0 1H750M0 599H750', gold[400], 2),
  );

export const effects = {
  /** The ground of a hand-in's result unrolls. */
  'Common/Ani/ui_TBtanchuang/ui_TBtanchuang': () => ({
    play1: [
      sprite(band(), { pixels: 0.5, seconds: 0.45, stay: true, scaleY: [0.05, [1, 'out']] }),
      ring({ size: 700, seconds: 0.45 }),
      burst({ size: 520, seconds: 0.45 }),
    ],
  }),
};

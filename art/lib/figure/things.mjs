// Small things that people carry or have beside them. Each has the place it is held by, or stands on, at 0, 0.
import { lantern } from '../scenery/buildings.mjs';
import { disc, oval, pen } from '../shapes.mjs';
import { mix, path, rad, stroke, svg, T, times } from '../svg.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
const WOOD = '#7a5230';
const shape = pen(2.2);
const line = (d, color = ink[900], width = 2.2) => stroke(d, color, width, 'stroke-linejoin="round"');

/** A drawing that reaches so far to the left, up, right and down of its place. */
const thing =
  (left, up, right, down, body, defs = '') =>
  () => ({
    svg: svg(left + right, up + down, `<g transform="translate(${left} ${up})">\n${body}</g>`, defs),
    size: [left + right, up + down],
    pivot: [left, up],
  });

const steam = (x, y) =>
  stroke(`M${x} ${y}q-5 -7 0 -13t0 -13M${x + 10} ${y + 2}q-4 -6 0 -11t0 -11`, paper[50], 2.2, 'opacity=".75"');

const bowl = color =>
  steam(-5, -18) +
  shape('M-17 -14H17Q15 1 6 3H-6Q-15 1 -17 -14Z', color) +
  oval(0, -14, 17, 4.5, paper[50], `stroke="${ink[900]}" stroke-width="2"`) +
  line('M-13 -7Q0 -2 13 -7', mix(color, ink[900], 0.4), 1.8);

const glow = rad('lamp', [
  [0, '#ffcf7a', 0.7],
  [1, '#ffcf7a', 0],
]);

const kite =
  shape('M0 -62L40 -14L0 54L-40 -14Z', paper[100]) +
  path('M0 -62L40 -14H-40Z', cinnabar[400], 'opacity=".8"') +
  line('M0 -62V54M-40 -14H40', WOOD, 2.4) +
  line('M0 54q12 12 0 24t2 22', ink[700], 2) +
  path('M-7 78l14 6l-2 -12ZM-5 96l13 5l-2 -11Z', cinnabar[400]);

export const THINGS = {
  porridge: thing(20, 48, 20, 6, bowl(celadon[400])),
  medicine: thing(20, 48, 20, 6, bowl('#7a4a2c')),
  lamp: thing(30, 8, 30, 66, line('M0 -4V12', WOOD, 3) + lantern(0, 32, 0.88), glow),
  potato: thing(
    14,
    36,
    18,
    6,
    steam(-2, -14) +
      shape('M-12 -4Q-12 -14 0 -13Q15 -12 15 -4Q13 4 0 4Q-11 4 -12 -4Z', '#9a4f3a') +
      line('M2 -12q5 5 12 5', gold[300], 3),
  ),
  letter: thing(
    22,
    30,
    22,
    6,
    shape('M-18 -26H18V2H-18Z', paper[100]) +
      line('M-18 -26L0 -10L18 -26', ink[600], 1.8) +
      disc(0, -9, 4.5, cinnabar[500]),
  ),
  book: thing(
    26,
    34,
    26,
    8,
    shape('M-22 -28Q-10 -34 0 -26Q10 -34 22 -28V2Q10 -3 0 4Q-10 -3 -22 2Z', '#2f4a63') +
      path(
        'M-20 -30Q-10 -35 0 -28Q10 -35 20 -30L20 -26Q10 -31 0 -24Q-10 -31 -20 -26Z',
        paper[50],
        `stroke="${ink[900]}" stroke-width="1.6"`,
      ) +
      line('M0 -25V3', ink[900], 1.8) +
      path('M5 -18h10v12h-10Z', paper[200]),
  ),
  moth: thing(
    20,
    34,
    22,
    4,
    shape('M0 -12Q-20 -30 -16 -10Q-12 0 0 -6Q14 0 17 -10Q20 -30 0 -12Z', paper[200]) +
      shape('M-2.4 -16H2.4V-2Q0 2 -2.4 -2Z', ink[500]) +
      line('M-1 -16q-3 -7 -7 -8M1 -16q3 -7 7 -8', ink[900], 1.5) +
      disc(-9, -13, 2, celadon[500]) +
      disc(10, -13, 2, celadon[500]),
  ),
  scales: thing(
    36,
    10,
    36,
    60,
    line('M0 -2V14', ink[700], 1.8) +
      line('M-28 14H28', gold[500], 3) +
      line('M-26 14L-34 40M-26 14L-18 40M26 14L18 34M26 14L34 34', ink[700], 1.6) +
      shape('M-35 40H-17Q-19 48 -26 48Q-33 48 -35 40Z', gold[400]) +
      shape('M17 34H35Q33 42 26 42Q19 42 17 34Z', gold[400]) +
      disc(26, 31, 4, cinnabar[400], `stroke="${ink[900]}" stroke-width="1.6"`),
  ),
  glass: thing(
    18,
    44,
    18,
    6,
    shape('M-10 -34H10Q10 -22 2 -17Q10 -12 10 0H-10Q-10 -12 -2 -17Q-10 -22 -10 -34Z', '#cfdcd8') +
      path('M-8 -26H8Q6 -21 0 -18Q-6 -21 -8 -26ZM-8 -1Q0 -12 8 -1Z', gold[400]) +
      shape('M-14 -40H14V-34H-14ZM-14 0H14V5H-14Z', WOOD),
  ),
  candy: thing(
    12,
    42,
    12,
    8,
    line('M0 6V-12', WOOD, 2.6) +
      times(
        3,
        i =>
          disc(0, -34 + i * 10, 6, cinnabar[400], `stroke="${ink[900]}" stroke-width="2"`) +
          disc(-2, -36 + i * 10, 1.6, paper[50]),
      ).join(''),
  ),
  coil: thing(
    22,
    18,
    22,
    34,
    `<g fill="none" stroke-linecap="round">${[ink[900], '#a8713f']
      .map(
        (color, i) =>
          `<path d="M-14 8A14 17 0 1 1 -13 12M-9 8A10 13 0 1 1 -8 12M0 -12V-4" stroke="${color}" stroke-width="${i ? 3.4 : 7}"/>`,
      )
      .join('')}</g>\n`,
  ),
  kite: thing(46, 66, 46, 106, kite),
  /** To sit on: 78 high. */
  box: thing(
    52,
    82,
    52,
    4,
    shape('M-46 -70H46V-8H-46Z', WOOD) +
      shape('M-50 -78H50V-66H-50Z', mix(WOOD, paper[200], 0.25)) +
      line('M-46 -48H46M-46 -28H46', mix(WOOD, ink[900], 0.45), 2) +
      shape('M-9 -68H9V-48L0 -42L-9 -48Z', gold[400]) +
      shape('M-40 -8H-26L-29 0H-37ZM40 -8H26L29 0H37Z', mix(WOOD, ink[900], 0.3)),
  ),
  anchor: thing(
    44,
    128,
    44,
    4,
    [
      [ink[900], 13],
      ['#6d7f84', 8],
    ]
      .map(([color, width]) => line('M0 -104V-8M-18 -88H18M-32 -34Q-28 -6 0 -6Q28 -6 32 -34', color, width))
      .join('') +
      shape('M-32 -46L-22 -30H-42ZM32 -46L42 -30H22Z', '#6d7f84') +
      `<circle cx="0" cy="-113" r="9" fill="none" stroke="${ink[900]}" stroke-width="8"/><circle cx="0" cy="-113" r="9" fill="none" stroke="#6d7f84" stroke-width="4"/>\n` +
      line('M8 -108Q30 -96 20 -70T34 -40', '#c9a36a', 4),
  ),
  pails: thing(
    96,
    6,
    96,
    74,
    [-82, 82]
      .map(
        x =>
          line(`M${x} 0L${x - 13} 40M${x} 0L${x + 13} 40`, ink[700], 1.8) +
          shape(`M${x - 16} 40H${x + 16}L${x + 12} 68H${x - 12}Z`, WOOD) +
          shape(`M${x - 18} 34H${x + 18}V42H${x - 18}Z`, mix(WOOD, paper[200], 0.3)) +
          line(`M${x - 14} 54H${x + 14}`, gold[500], 2.4),
      )
      .join(''),
  ),
};

// What a hero carries, and the signs behind him.
import { r, mix } from '../svg.mjs';
import { INK, OUT, p, s } from '../ink.mjs';

/* ---------- things carried on the back ---------- */
const hilt = (x, y, a, c, g) =>
  `<g transform="translate(${x} ${y}) rotate(${a})">\n` +
  p('M-7 0H7V150H-7Z', mix(c, '#000000', 0.35), OUT) +
  p('M-5 -74H5V-8H-5Z', '#3a2a20', OUT) +
  s('M-5 -62L5 -54M-5 -48L5 -40M-5 -34L5 -26', g, 2) +
  p('M-22 -10Q0 -20 22 -10L16 2H-16Z', g, OUT) +
  p('M0 -92A10 10 0 1 1 0 -72A10 10 0 1 1 0 -92Z', g, OUT) +
  s('M2 -90Q26 -84 20 -50M2 -90Q34 -92 34 -58', '#b8402c', 4) +
  '</g>\n';
export const WEAPON = {
  none: () => '',
  sword: (c, g) => hilt(306, 196, 32, c, g),
  twin: (c, g) => hilt(306, 206, 34, c, g) + hilt(96, 206, -34, c, g),
  knife: (c, g) => hilt(98, 220, -30, c, g),
  blade: (c, g) =>
    `<g transform="translate(312 300) rotate(24)">\n` +
    p('M-14 60L-16 -120Q-18 -196 26 -232Q22 -160 14 60Z', '#aeb6b6', OUT) +
    p('M2 60V-130Q4 -190 24 -226Q22 -160 14 60Z', '#e6ebe8') +
    s('M-14 -60L-24 -66M-15 -90L-25 -96M-16 -120L-25 -128', g, 4) +
    '</g>\n',
  axe: () =>
    `<g transform="translate(318 330) rotate(18)">\n` +
    p('M-6 -240H6V120H-6Z', '#4a3323', OUT) +
    p('M6 -226Q64 -236 74 -176Q50 -150 6 -160Z', '#c4ccca', OUT) +
    p('M6 -226Q-34 -226 -44 -190Q-28 -166 6 -168Z', '#8f9a9a', OUT) +
    '</g>\n',
  spear: () =>
    `<g transform="translate(322 300) rotate(12)">\n` +
    p('M-5 -200H5V240H-5Z', '#5b3a26', OUT) +
    p('M0 -292Q20 -240 8 -204H-8Q-20 -240 0 -292Z', '#dfe5e2', OUT) +
    p('M-12 -204H12Q24 -160 14 -128Q8 -150 2 -130Q-4 -152 -14 -126Q-24 -160 -12 -204Z', '#b8402c', OUT) +
    '</g>\n',
  hook: () =>
    `<g transform="translate(316 300) rotate(20)">\n` +
    p('M-6 -190H6V240H-6Z', '#5b3a26', OUT) +
    p('M-6 -186Q-8 -262 46 -258Q76 -246 66 -206Q50 -236 26 -228Q8 -220 8 -186Z', '#cfd8d5', OUT) +
    '</g>\n',
  staff: (c, g) =>
    `<g transform="translate(326 300) rotate(10)">\n` +
    p('M-7 -236H7V240H-7Z', '#7a5230', OUT) +
    p('M-9 -236H9V-206H-9ZM-9 -196H9V-188H-9Z', g, OUT) +
    s('M0 -250A20 20 0 1 1 1 -250M-16 -262L-22 -238M16 -262L22 -238', g, 5) +
    '</g>\n',
  whisk: () =>
    `<g transform="translate(312 250) rotate(28)">\n` +
    p('M-5 -130H5V120H-5Z', '#5b3a26', OUT) +
    p('M-8 -132H8Q40 -120 52 -30Q36 -60 34 -20Q22 -60 18 -26Q8 -90 -8 -118Z', '#f3efe3', OUT) +
    '</g>\n',
  bow: () =>
    `<g transform="translate(300 250) rotate(16)">\n` +
    s('M-10 -180Q70 -120 46 0Q70 120 -10 180', INK, 15) +
    s('M-10 -180Q70 -120 46 0Q70 120 -10 180', '#8a5a30', 9) +
    s('M-10 -180L-10 180', '#efe6d0', 2) +
    '</g>\n' +
    `<g transform="translate(110 210) rotate(-24)">\n` +
    p('M-20 -30H20L16 130H-16Z', '#5b3a26', OUT) +
    s('M-10 -30V-74M0 -30V-84M10 -30V-70', '#d8c69f', 3) +
    p('M-16 -90L-10 -60L-4 -74ZM-6 -100L0 -70L6 -100ZM4 -76L10 -56L16 -84Z', '#b8402c', OUT) +
    '</g>\n',
  umbrella: c =>
    p(
      'M118 190Q150 30 318 40Q392 60 396 168Q372 150 344 168Q312 146 280 168Q240 150 204 176Q160 160 118 190Z',
      mix(c, '#ffffff', 0.18),
      OUT,
    ) +
    s('M304 40L280 166M304 40L344 166M304 40L204 174M304 40L394 166', INK, 2, 'opacity=".5"') +
    s('M304 22V40', INK, 8),
  gourd: () =>
    `<g transform="translate(322 330) rotate(14)">\n` +
    p(
      'M0 -110Q22 -110 22 -88Q22 -74 14 -66Q44 -50 44 -14Q44 28 0 28Q-44 28 -44 -14Q-44 -50 -14 -66Q-22 -74 -22 -88Q-22 -110 0 -110Z',
      '#b5763a',
      OUT,
    ) +
    p('M-6 -126H6V-108H-6Z', '#6b4424', OUT) +
    s('M-16 -66H16', '#a83523', 7) +
    p('M-26 -30Q-20 -44 -8 -46Q-20 -34 -20 -12Z', '#e7b479') +
    '</g>\n',
  whip: (c, g) =>
    `<g transform="translate(318 300)">\n` +
    s('M0 -60A44 44 0 1 1 -1 -60M8 -46A34 34 0 1 1 -8 -46M-30 20Q-60 70 -20 110', INK, 15) +
    s('M0 -60A44 44 0 1 1 -1 -60M8 -46A34 34 0 1 1 -8 -46M-30 20Q-60 70 -20 110', '#9a5f34', 9) +
    p('M-8 -98H8V-50H-8Z', g, OUT) +
    '</g>\n',
  fan: () => '',
  flute: () => '',
  brush: () => '',
};
/* ---------- things held in front ---------- */
export const HELD = {
  fan: c =>
    `<g transform="translate(262 500) rotate(14)">\n` +
    p('M0 0L-92 -84Q-60 -142 0 -146Q62 -142 94 -84Z', '#f3ead2', OUT) +
    s('M0 0L-62 -112M0 0L-30 -134M0 0L0 -144M0 0L32 -134M0 0L64 -110', '#8a6a40', 2.5) +
    p('M-40 -48L-92 -84Q-60 -142 0 -146Q62 -142 94 -84L42 -48Q0 -74 -40 -48Z', c, 'opacity=".28"') +
    '</g>\n',
  flute: (c, g) =>
    `<g transform="translate(230 420) rotate(-28)">\n` +
    p('M-130 -8H130V8H-130Z', '#7fa06a', OUT) +
    p('M-60 -9H-50V9H-60ZM40 -9H50V9H40Z', g) +
    [0, 1, 2, 3, 4].map(i => p(`M${-20 + i * 15} -3a3.5 3.5 0 1 0 .1 0Z`, INK)).join('') +
    s('M126 4Q150 40 136 84', '#b8402c', 4) +
    '</g>\n',
  brush: () =>
    `<g transform="translate(280 430) rotate(26)">\n` +
    p('M-6 -130H6V40H-6Z', '#6b4424', OUT) +
    p('M-9 40H9Q10 70 0 96Q-10 70 -9 40Z', '#2a2523', OUT) +
    '</g>\n',
};
/* ---------- signs behind the hero ---------- */
export const SIGN = {
  sun: c => `<circle cx="200" cy="190" r="150" fill="${c}" opacity=".5"/>\n`,
  moon: c => p('M320 90A150 150 0 1 0 330 300A128 128 0 1 1 320 90Z', c, 'opacity=".6"'),
  lotus: c =>
    [-60, -30, 0, 30, 60]
      .map(
        a =>
          `<path transform="rotate(${a} 200 330)" d="M200 330Q130 190 200 40Q270 190 200 330Z" fill="${c}" opacity=".22"/>\n`,
      )
      .join(''),
  cloud: c =>
    s(
      'M20 180Q70 130 120 170Q150 120 200 150Q260 100 300 160Q350 140 390 180M10 250Q60 220 90 250M310 250Q350 216 396 250',
      c,
      9,
      'opacity=".55"',
    ),
  flame: c =>
    p(
      'M70 330Q20 230 90 160Q90 200 112 210Q100 110 190 30Q180 100 226 130Q240 90 232 60Q320 130 300 220Q322 210 326 180Q380 260 330 330Z',
      c,
      'opacity=".42"',
    ),
  wave: c =>
    [0, 1, 2]
      .map(i => s(`M-10 ${150 + i * 52}q50 -64 100 0t100 0t100 0t120 0`, c, 9, `opacity="${0.55 - i * 0.12}"`))
      .join(''),
  kite: c =>
    p('M296 30L362 104L296 214L230 104Z', c, 'opacity=".5"') +
    s('M296 30V214M230 104H362M296 214Q330 260 300 300Q270 340 310 390', c, 5, 'opacity=".6"') +
    p('M60 70L92 104L60 160L28 104Z', c, 'opacity=".35"') +
    s('M60 160Q80 190 60 220', c, 4, 'opacity=".45"'),
  leaf: c =>
    [
      [90, 120, -30],
      [320, 100, 40],
      [60, 240, -70],
      [345, 230, 80],
      [130, 60, 0],
    ]
      .map(
        ([x, y, a]) =>
          `<path transform="translate(${x} ${y}) rotate(${a})" d="M0 -56Q30 0 0 56Q-30 0 0 -56Z" fill="${c}" opacity=".45"/>\n`,
      )
      .join(''),
  bamboo: c =>
    s('M70 0V340M330 0V340', c, 13, 'opacity=".42"') +
    s('M62 90H78M62 210H78M322 140H338M322 260H338', INK, 3, 'opacity=".4"') +
    [
      [74, 90, 60],
      [74, 96, 100],
      [70, 210, -50],
      [330, 140, -60],
      [330, 146, -100],
      [330, 260, 50],
    ]
      .map(
        ([x, y, a]) =>
          `<path transform="translate(${x} ${y}) rotate(${a})" d="M0 0Q14 -40 0 -84Q-14 -40 0 0Z" fill="${c}" opacity=".5"/>\n`,
      )
      .join(''),
  plum: () =>
    s('M400 40Q300 60 250 30M330 52Q300 110 330 170M30 260Q70 200 50 130', INK, 7, 'opacity=".5"') +
    [
      [300, 52],
      [330, 170],
      [318, 112],
      [258, 32],
      [52, 140],
      [56, 210],
      [362, 46],
    ]
      .map(
        ([x, y]) =>
          [0, 72, 144, 216, 288]
            .map(
              a =>
                `<circle cx="${r(x + 10 * Math.cos(a / 57.3))}" cy="${r(y + 10 * Math.sin(a / 57.3))}" r="8.5" fill="#d9614a" opacity=".85"/>`,
            )
            .join('') + `<circle cx="${x}" cy="${y}" r="4" fill="#f3e2b3"/>\n`,
      )
      .join(''),
};

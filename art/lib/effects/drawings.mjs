// The drawings that the stock effects move. Each takes a colour as `tone` does.
import { glyphs } from '../glyph.mjs';
import { disc } from '../shapes.mjs';
import { lin, mix, notch, path, r, rad, rng, stroke, svg, T, times } from '../svg.mjs';
import { tone } from './tones.mjs';

const polar = (middle, radius, turns) =>
  `${r(middle + radius * Math.cos(turns * 2 * Math.PI))} ${r(middle + radius * Math.sin(turns * 2 * Math.PI))}`;
/** A gradient from the picture's middle to its edges, whatever it fills. */
const fromMiddle = (id, middle, stops) => rad(id, stops, middle, middle, middle, 'userSpaceOnUse');
const blur = (id, by) =>
  `<filter id="${id}" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="${by}"/></filter>`;
/** Frays edges as paper does with wet ink. */
const fray = (id, frequency, by, seed = 1) =>
  `<filter id="${id}" x="-10%" y="-20%" width="120%" height="140%"><feTurbulence type="fractalNoise" baseFrequency="${frequency}" numOctaves="3" seed="${seed}"/><feDisplacementMap in="SourceGraphic" scale="${by}" xChannelSelector="R" yChannelSelector="G"/></filter>`;
const soft = ({ core, light, main }) => [
  [0, core, 1],
  [0.12, light, 0.85],
  [0.3, main, 0.5],
  [0.55, main, 0.18],
  [0.8, main, 0.04],
  [1, main, 0],
];

export const halo = color => svg(128, 128, disc(64, 64, 64, 'url(#h)'), rad('h', soft(tone(color))));

/** A glint with four long points and four short ones. */
export function star(color) {
  const c = tone(color);
  const cross = (long, waist) => `M${times(8, i => polar(96, i % 2 ? waist : long, i / 8)).join('L')}Z`;
  const body =
    disc(96, 96, 62, 'url(#h)') +
    path(cross(52, 6), 'url(#s)', 'transform="rotate(45 96 96)" opacity=".7"') +
    path(cross(96, 13), c.main, 'filter="url(#b)" opacity=".6"') +
    path(cross(96, 8), 'url(#s)');
  return svg(
    192,
    192,
    body,
    rad('h', soft(c)) +
      fromMiddle('s', 96, [
        [0.15, c.core],
        [0.5, c.light, 0.95],
        [1, c.main, 0.6],
      ]) +
      blur('b', 3),
  );
}

export function diamond(color) {
  const c = tone(color);
  return svg(
    40,
    40,
    disc(20, 20, 20, 'url(#h)', 'opacity=".7"') +
      path('M20 7L27 20L20 33L13 20Z', c.light) +
      path('M20 12L24 20L20 28L16 20Z', c.core),
    rad('h', soft(c)),
  );
}

/** A needle of light along x. */
export function streak(color) {
  const c = tone(color);
  const lens = half => `M2 16Q128 ${16 - half * 2} 254 16Q128 ${16 + half * 2} 2 16Z`;
  return svg(
    256,
    32,
    '<ellipse cx="128" cy="16" rx="128" ry="16" fill="url(#h)"/>' +
      path(lens(6), c.main) +
      path(lens(3.6), c.light) +
      path(lens(1.8), c.core),
    rad('h', soft(c)),
  );
}

/** The front of a wave: sharp outside, fading inwards. */
export function shock(color) {
  const { core, light, main } = tone(color);
  const stops = [
    [0.55, main, 0],
    [0.8, main, 0.16],
    [0.9, main, 0.5],
    [0.935, light, 0.95],
    [0.95, core, 1],
    [0.965, main, 0.4],
    [1, main, 0],
  ];
  return svg(256, 256, disc(128, 128, 128, 'url(#r)'), rad('r', stops));
}

/** A circle made in one stroke of the brush, which runs dry towards its end. */
export function circle(color) {
  const c = tone(color);
  const random = rng('circle');
  const hair = (radius, from, to, width) => {
    const side = sign =>
      times(41, i =>
        polar(
          128,
          radius - i * 0.1 + sign * width * Math.sin(Math.PI * (i / 40) ** 0.45),
          from + ((to - from) * i) / 40,
        ),
      );
    return `M${side(1).join('L')}L${side(-1).reverse().join('L')}Z`;
  };
  const hairs = times(9, i =>
    path(hair(104 + i * 2.2, random.in(0, 0.05), random.in(0.62, 1.02), random.in(0.9, 2)), i % 3 ? c.main : c.deep),
  );
  return svg(256, 256, hairs.join('') + path(hair(113, 0, 0.7, 7), c.main));
}

/** Looks the same after a sixth of a turn. */
export function fan(color, seed) {
  const { core, light, main } = tone(color);
  const random = rng(seed);
  const sixth = times(4, i => ({
    at: (i + random.in(-0.15, 0.15)) / 24,
    half: i % 2 ? random.in(0.003, 0.006) : random.in(0.008, 0.012),
    long: i % 2,
  }));
  const ray = ({ at, half, long }, turn) =>
    path(
      `M256 256L${polar(256, 256, at + turn / 6 - half)}L${polar(256, 256, at + turn / 6 + half)}Z`,
      `url(#${long ? 'a' : 'b'})`,
    );
  const stops = reach => [
    [0, core, 0.9],
    [0.25 * reach, light, 0.6],
    [0.6 * reach, main, 0.22],
    [reach, main, 0],
  ];
  return svg(
    512,
    512,
    `<g filter="url(#s)">${times(6, turn => sixth.map(one => ray(one, turn)).join('')).join('')}</g>`,
    fromMiddle('a', 256, stops(0.8)) + fromMiddle('b', 256, stops(1)) + blur('s', 0.9),
  );
}

export function spikes(color, seed) {
  const { core, light, main } = tone(color);
  const random = rng(seed);
  const spike = i => {
    const at = (i + random.in(-0.35, 0.35)) / 22;
    const long = i % 2 ? random.in(70, 120) : random.in(125, 190);
    return `M192 192L${polar(192, long * 0.3, at - 0.014)}L${polar(192, long, at)}L${polar(192, long * 0.3, at + 0.014)}Z`;
  };
  return svg(
    384,
    384,
    path(times(22, spike).join(''), 'url(#s)'),
    fromMiddle('s', 192, [
      [0, core, 1],
      [0.18, light, 0.95],
      [0.45, main, 0.9],
      [1, main, 0.5],
    ]),
  );
}

/** Ink thrown on paper: a pale wash, the blot, and the runs that shoot out of it. */
export function blot(color, seed) {
  const { main } = tone(color);
  const random = rng(seed);
  const lumps = (count, far, least, most) =>
    times(count, i => {
      const [turn, away] = [((i + random()) / count) * 2 * Math.PI, random.in(far * 0.5, far)];
      return disc(192 + away * Math.cos(turn), 192 + away * Math.sin(turn), random.in(least, most), main);
    }).join('');
  const run = i => {
    const [at, long, wide] = [(i + random.in(-0.4, 0.4)) / 17, random.in(105, 172), random.in(0.02, 0.045)];
    const [x, y] = polar(192, long, at).split(' ');
    return (
      path(
        `M${polar(192, 66, at - wide)}Q${polar(192, 92, at)} ${x} ${y}Q${polar(192, 92, at)} ${polar(192, 66, at + wide)}Z`,
        main,
        `stroke="${main}" stroke-width="2"`,
      ) + disc(+x, +y, random.in(2, 7), main)
    );
  };
  const wash = `<g filter="url(#w)" opacity=".3">${lumps(9, 70, 40, 62)}</g>`;
  return svg(
    384,
    384,
    `${wash}<g filter="url(#f)">${disc(192, 192, 74, main)}${lumps(11, 72, 14, 32)}${times(17, run).join('')}${lumps(22, 180, 1, 3.5)}</g>`,
    fray('f', 0.06, 9) + fray('w', 0.025, 46, 4),
  );
}

/** Flies towards +x. */
export const drop = color => svg(40, 20, path('M1 10Q18 7 27 2.5A8 8 0 1 1 27 17.5Q18 13 1 10Z', tone(color).main));

/** A curl of dust or smoke, as clouds are drawn on a scroll. */
export function puff(color) {
  const { main, light } = tone(color);
  const shade = mix(main, T.ink[600], 0.45);
  const body =
    'M26 84A21 21 0 0 1 24 43A27 27 0 0 1 70 22A24 24 0 0 1 106 44A21 21 0 0 1 104 84Q84 94 64 86Q44 94 26 84Z';
  const curls =
    'M24 43Q44 40 48 56Q48 68 37 67Q30 64 35 57M106 44Q88 40 82 54Q80 66 91 67Q98 65 94 58M70 22Q60 30 63 42';
  return svg(
    128,
    100,
    path(body, 'url(#p)') + stroke(curls, shade, 2.4, 'opacity=".55"'),
    lin('p', [
      [0, light],
      [0.55, main, 0.95],
      [1, shade, 0.25],
    ]),
  );
}

/** The trail of a blade around the picture's middle, going with the clock; its head is at the right. */
export function crescent(color) {
  const { core, light, main } = tone(color);
  const random = rng('crescent');
  const trail = (radius, from, to, width) => {
    const side = inner =>
      times(41, i =>
        polar(192, radius - inner * width * Math.sin(Math.PI * (i / 40) ** 2.2), from + ((to - from) * i) / 40),
      );
    return `M${side(0).join('L')}L${side(1).reverse().join('L')}Z`;
  };
  const hairs = times(7, i =>
    path(
      trail(160 - i * 9, random.in(-0.46, -0.3), random.in(-0.06, 0.02), random.in(2, 5)),
      light,
      `opacity="${r(0.8 - i * 0.09)}"`,
    ),
  );
  const body =
    path(trail(178, -0.46, 0.07, 64), main, 'filter="url(#b)" opacity=".75"') +
    hairs.join('') +
    path(trail(176, -0.48, 0.07, 34), light, 'opacity=".8"') +
    path(trail(176, -0.44, 0.07, 15), core);
  return svg(384, 384, body, blur('b', 5));
}

/** Stands on the lower edge. */
export function column(color) {
  const { core, light, main } = tone(color);
  const across = [
    [0, main, 0],
    [0.2, main, 0.14],
    [0.38, main, 0.55],
    [0.46, light, 0.9],
    [0.5, core, 1],
  ];
  const defs =
    lin(
      'a',
      [
        ...across,
        ...across
          .slice(0, -1)
          .reverse()
          .map(([at, ...rest]) => [1 - at, ...rest]),
      ],
      'h',
    ) +
    lin('d', [
      [0, '#fff', 0],
      [0.6, '#fff', 0.8],
      [0.92, '#fff', 1],
      [1, '#fff', 0],
    ]);
  return svg(
    64,
    128,
    '<rect width="64" height="128" fill="url(#a)" mask="url(#m)"/>',
    `${defs}<mask id="m"><rect width="64" height="128" fill="url(#d)"/></mask>`,
  );
}

export function tongue(color) {
  const { core, light, main } = tone(color);
  const shape = 'M36 4Q30 26 44 44Q60 66 52 80Q44 93 30 92Q10 90 10 70Q10 58 20 46Q21 56 26 57Q18 26 36 4Z';
  return svg(
    64,
    96,
    path(shape, 'url(#t)', 'filter="url(#b)"'),
    rad(
      't',
      [
        [0, core],
        [0.3, light],
        [0.6, main, 0.85],
        [1, main, 0.3],
      ],
      0.48,
      0.8,
      0.8,
    ) + blur('b', 1.2),
  );
}

/** A broad stroke of a dry brush, from left to right. */
export function band(w, h, color = 'ink', seed = 'band') {
  const { main } = tone(color);
  const random = rng(seed);
  const count = 34;
  const ragged = Math.min(w * 0.16, h * 0.9);
  const hair = i => {
    const edge = Math.abs((2 * i) / (count - 1) - 1) ** 3;
    const [y, half] = [h * (0.07 + (0.86 * i) / (count - 1)), h * random.in(0.02, 0.036)];
    const [from, to] = [
      8 + ragged * (random.in(0, 0.45) + edge * 0.55),
      w - 8 - ragged * (random.in(0, 0.7) + edge * 0.3),
    ];
    return `M${r(from)} ${r(y)}l${r(ragged * 0.2)} ${r(-half)}H${r(to - ragged * 0.5)}L${r(to)} ${r(y)}l${r(-ragged * 0.5)} ${r(half)}H${r(from + ragged * 0.2)}Z`;
  };
  return svg(
    w,
    h,
    path(times(count, hair).join(''), main, 'filter="url(#f)"'),
    fray('f', '.012 .09', Math.min(12, h * 0.07)),
  );
}

/** Brush letters of a triumph: pale, with a vermilion edge. */
export function lettering(text, size = 84, color = 'gold') {
  const { core, light } = tone(color);
  const [w, h] = [Math.round(size * ([...text].length * 1.1 + 0.3)), Math.round(size * 1.4)];
  const { d } = glyphs(text, { size, x: w / 2, y: h / 2, gap: size * 0.1 });
  const edge = (fill, width) =>
    path(d, fill, `stroke="${fill}" stroke-width="${r(size * width)}" stroke-linejoin="round"`);
  return svg(
    w,
    h,
    edge(T.ink[900], 0.15) + edge(T.cinnabar[600], 0.1) + path(d, 'url(#l)'),
    lin('l', [
      [0.2, core],
      [1, light],
    ]),
  );
}

/** The print of a seal, worn where the paste was thin. Up to three letters stand in a row, four in two columns. */
export function print(text, color) {
  const { main } = tone(color);
  const letters = [...text];
  const square = letters.length === 1 || letters.length === 4;
  const [w, h] = square ? [200, 200] : [letters.length * 84 + 56, 136];
  const write = (part, place) => glyphs(part.join(''), { x: w / 2, y: h / 2, ...place }).d;
  const d =
    letters.length === 4
      ? write(letters.slice(0, 2), { size: 76, x: 137, vertical: true }) +
        write(letters.slice(2), { size: 76, x: 63, vertical: true })
      : write(letters, { size: square ? 150 : 86 });
  const random = rng(text);
  const wear = times(46, () =>
    disc(random.in(8, w - 8), random.in(8, h - 8), random.in(0.5, 1.9), T.paper[100], 'opacity=".55"'),
  ).join('');
  const body =
    `<rect x="6" y="6" width="${w - 12}" height="${h - 12}" rx="14" fill="url(#p)"/>` +
    stroke(notch(17, 17, w - 34, h - 34, 9), T.paper[50], 3.5) +
    path(d, T.paper[50], `stroke="${T.paper[50]}" stroke-width="1.5"`) +
    wear;
  return svg(
    w,
    h,
    `<g filter="url(#f)">${body}</g>`,
    fray('f', 0.09, 4.5) +
      lin(
        'p',
        [
          [0, main],
          [1, mix(main, '#300804', 0.3)],
        ],
        'd',
      ),
  );
}

/** Small things that fly or fall, by name. */
export const BITS = {
  diamond,
  star,
  dot: halo,
  petal: color =>
    svg(
      40,
      40,
      path('M20 37Q2 24 9 9Q14 2 20 9Q26 2 31 9Q38 24 20 37Z', 'url(#p)'),
      lin('p', [
        [0, tone(color).core],
        [1, tone(color).main],
      ]),
    ),
  leaf: color =>
    svg(
      40,
      40,
      path('M3 37Q8 10 38 2Q30 28 3 37Z', tone(color).main) + stroke('M3 37Q18 18 32 8', tone(color).deep, 1.2),
    ),
  coin: color => {
    const { core, main, deep } = tone(color);
    const d = 'M20 3a17 17 0 1 0 .01 0ZM15.5 15.5h9v9h-9Z';
    return svg(
      40,
      40,
      path(d, 'url(#c)', `fill-rule="evenodd" stroke="${deep}" stroke-width="2"`) +
        disc(20, 20, 13, 'none', `stroke="${deep}" stroke-opacity=".5"`),
      lin(
        'c',
        [
          [0, core],
          [0.6, main],
        ],
        'd',
      ),
    );
  },
  rain: color =>
    svg(
      40,
      40,
      path('M19.6 0h.8l.3 40h-1.4Z', 'url(#r)'),
      lin('r', [
        [0, tone(color).light, 0],
        [1, tone(color).core, 0.8],
      ]),
    ),
};

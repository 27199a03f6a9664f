// Pictures of the chat and the comments: the teahouse, the wall of slips, speech bubbles and the emojis.
import { bamboo, birds, fog, garland, hall, lampDef, lantern, MOOD, mountains, roof, willow } from '../lib/scenery.mjs';
import { disc, pen, word } from '../lib/shapes.mjs';
import { lin, mix, path, rad, stroke, svg, T, times } from '../lib/svg.mjs';
import { fadedFoot } from '../lib/wash.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
const WATER = '#7fc1e3';

const shape = pen(2.5);
const line = (d, color = ink[900], width = 2.6) => stroke(d, color, width);
const place = (x, y, scale, body, angle = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${scale})">\n${body}</g>\n`;
const mirrored = body => `<g transform="scale(-1 1)">\n${body}</g>\n`;
const both = body => body + mirrored(body);

/** With its sky. */
const header = (mood, ...parts) =>
  fadedFoot(
    750,
    360,
    0.78,
    {
      defs:
        lampDef(mood) +
        lin('sky', [
          [0, mood.sky[0]],
          [0.35, mood.sky[1]],
          [0.7, mood.sky[2]],
        ]),
    },
    path('M0 0H750V360H0Z', 'url(#sky)'),
    ...parts,
  );

// ---- tea ----

/** Stands on the origin, 190 wide. */
const pot = () =>
  line('M-50 -66C-96 -80 -96 -20 -50 -26', ink[900], 13) +
  line('M-50 -66C-96 -80 -96 -20 -50 -26', celadon[400], 7) +
  shape('M50 -26C80 -28 78 -62 98 -76L84 -82C66 -74 70 -56 52 -58Z', celadon[400], 3) +
  shape('M-34 0C-72 -20 -68 -84 -26 -90H26C68 -84 72 -20 34 0Z', celadon[400], 3) +
  line('M-44 -58Q-40 -76 -22 -80', celadon[300], 5) +
  shape('M-30 -90Q0 -114 30 -90Z', celadon[500], 3) +
  shape('M-8 -102A9 9 0 1 1 8 -102Z', gold[300], 3) +
  word('茶', 0, -44, 50, paper[100]);
const cup = () =>
  shape('M-22 -26H22Q20 -2 9 0H-9Q-20 -2 -22 -26Z', paper[100], 3) + line('M-17 -17H17', celadon[400], 3);
const steam = (x, y) => stroke(`M${x} ${y}q-9 -12 0 -22t0 -22`, paper[100], 3, 'opacity=".5"');

const teapot = () =>
  svg(
    300,
    200,
    place(120, 180, 1.15, pot()) + place(250, 180, 1.1, cup()) + steam(250, 140) + line('M10 183H290', gold[500], 4),
  );

/** A seated guest facing right, on the origin. */
const guest = (robe, hat) =>
  shape('M-30 0Q-34 -50 -8 -62H8Q22 -54 26 -40L52 -50L56 -40L26 -22L30 0Z', robe, 2) +
  line('M-6 -60L12 -34M-28 -16H27', paper[200], 2.5) +
  shape('M-14 -76A15 16 0 1 1 -14 -75Z', '#e8c39a', 2) +
  disc(8, -76, 1.8, ink[900]) +
  (hat
    ? shape('M-32 -82L0 -104L34 -82Z', gold[400], 2)
    : path('M-15 -70Q-20 -94 2 -93Q14 -92 16 -82Q0 -86 -6 -70Z', ink[900]) + disc(-5, -97, 7, ink[900]));

function teahouse() {
  const mood = MOOD.dusk;
  const remark = (x, y, text) =>
    place(
      x,
      y,
      1,
      shape(
        'M-14 -18H14Q24 -18 24 -8V8Q24 18 14 18H6L0 27L-5 18H-14Q-24 18 -24 8V-8Q-24 -18 -14 -18Z',
        paper[50],
        1.5,
      ) + word(text, 0, 0, 26, ink[800]),
    );
  return header(
    mood,
    '<circle cx="410" cy="130" r="170" fill="url(#lamp)" opacity=".5"/>\n' + disc(410, 126, 62, mood.sun),
    mountains('far', 'tea3', 750, 240, 120, mix(mood.far, mood.haze, 0.15), mood.haze, { len: 150 }),
    fog('mist', 300, 240, 420, 30, mood.haze, 0.7),
    willow(40, 280, 190, mood.near, 4),
    hall(650, 272, 250, mood, { floors: 2 }),
    path('M0 266H750V360H0Z', mood.near),
    garland(300, 20, 560, 84, 34, 4, 0.6),
    line('M506 268V126M506 134H476', ink[800], 4) +
      shape('M478 136H504V196L491 187L478 196Z', cinnabar[500], 1.5) +
      word('茶', 491, 160, 23, paper[50]),
    place(196, 268, 0.95, guest(cinnabar[500], true)) + place(392, 268, 0.95, mirrored(guest(celadon[400], false))),
    shape('M238 238H350V246H340V268H332V246H256V268H248V246H238Z', gold[500], 2),
    place(290, 237, 0.27, pot()) + place(330, 237, 0.36, cup()) + place(252, 237, 0.36, cup()) + steam(316, 210),
    remark(226, 138, '听') + remark(358, 142, '哦'),
  );
}

function slipWall() {
  const mood = MOOD.dusk;
  const slips = ['好用', '再练', '值了', '路过', '同上', '未必', '妙'].map((text, i) => {
    const isRed = i % 3 === 1;
    const letters = [...text].map((one, k) =>
      word(one, 0, (text.length > 1 ? 28 : 44) + k * 32, 30, isRed ? paper[50] : ink[800]),
    );
    const slip =
      shape('M-22 0H22V88H-22Z', isRed ? cinnabar[500] : paper[50], 1.5) + letters.join('') + disc(0, 5, 3, gold[500]);
    return place(270 + i * 60, 160 + (i % 2) * 16, 1, slip, ((i * 5) % 9) - 4);
  });
  return header(
    mood,
    disc(620, 70, 44, mood.sun),
    mountains('far', 'wall2', 750, 200, 120, mood.far, mood.haze, { len: 160 }),
    birds(420, 50, mood.near, 0.7),
    path('M190 136H710V300H190Z', mix(paper[300], mood.far, 0.3)),
    ...times(2, i => shape(`M${184 + i * 516} 136h16V300h-16Z`, mood.wall, 1.5)),
    roof(450, 142, 600, 46, mood.roof, gold[400]),
    ...slips,
    lantern(222, 170, 0.7) + lantern(680, 170, 0.7),
    bamboo(10, 150, 310, 210, mood.near, 6),
    path('M0 292H750V360H0Z', mood.near),
  );
}

// ---- chat bubbles; the tail is on the left ----

const BUBBLES = {
  plain: [paper[50], gold[400]],
  letter: [mix(celadon[300], paper[50], 0.62), celadon[400]],
  peach: ['#f8dfdb', cinnabar[400]],
  sky: ['#dbe8f3', '#4a6f9b'],
  ledger: [paper[300], ink[500]],
};

function speechBubble(kind = 'plain') {
  const [fill, edge] = BUBBLES[kind];
  const outline =
    'M14 12A10 10 0 0 0 24 2H88A10 10 0 0 0 98 12V56A10 10 0 0 0 88 66H24A10 10 0 0 0 14 56V34L2 22L14 20Z';
  return svg(100, 68, path(outline, fill, `stroke="${edge}" stroke-width="1.5"`));
}

// ---- emojis: a steamed bun with faces, then words on seals ----

const dotEye = disc(10, 3, 3, ink[900]);
const EYES = {
  dots: both(dotEye),
  glad: both(line('M6 4Q10 -3 15 4')),
  shut: both(line('M6 2Q10 7 15 2')),
  wink: line('M15 0L7 3L15 6') + mirrored(dotEye),
  tight: both(line('M15 -1L7 3L15 7')),
  wide: both(shape('M5 2A5.5 5.5 0 1 1 5 2.1Z', '#fff', 1.6) + disc(10.5, 2, 2, ink[900])),
  cross: both(line('M5 0L16 -5') + disc(10, 4, 2.6, ink[900])),
  sad: both(line('M6 -5L16 -1', ink[900], 2) + disc(10, 4, 2.6, ink[900])),
  aside: line('M5 0H17M-17 0H-5') + disc(14, 3, 2.6, ink[900]) + disc(-8, 3, 2.6, ink[900]),
  out: both(line('M6 -1L14 7M14 -1L6 7')),
  hearts: both(path('M11 9C0 2 6 -6 11 0C16 -6 22 2 11 9Z', cinnabar[400])),
  coins: both(shape('M4 2A6.5 6.5 0 1 1 4 2.1Z', gold[300], 1.5) + path('M8.5 0h4v4h-4Z', ink[900])),
};
const MOUTHS = {
  smile: line('M-7 12Q0 19 7 12'),
  laugh: shape('M-9 11H9Q8 22 0 22T-9 11Z', cinnabar[500], 2),
  flat: line('M-6 15H6'),
  frown: line('M-7 17Q0 11 7 17'),
  round: shape('M-4 16A4 5 0 1 1 -4 16.1Z', cinnabar[600], 2),
  smirk: line('M-6 15Q4 18 9 10'),
  tongue: shape('M-2 14V19Q3 25 7 19V13Z', cinnabar[400], 1.6) + line('M-8 12Q0 17 9 12'),
  wave: line('M-9 15q3 -4 6 0t6 0t6 0', ink[900], 2.2),
  teeth: shape('M-9 12H9V19H-9Z', '#fff', 1.8) + line('M-3 12V19M3 12V19', ink[900], 1.2),
};
const EXTRAS = {
  tears: both(line('M12 9V22', WATER, 5)),
  sweat: shape('M23 -20Q32 -6 23 -5Q15 -6 23 -20Z', WATER, 1.5),
  anger: line('M15 -20Q20 -19 20 -25M25 -25Q25 -19 30 -20M30 -15Q25 -16 25 -10M20 -10Q20 -16 15 -15', cinnabar[400], 3),
  hat: shape('M-30 -8L0 -29L30 -8Z', gold[400]) + line('M0 -28L-11 -9M0 -28L11 -9', gold[500], 1.5),
  mask: shape('M-27 8H27Q24 26 0 27T-27 8Z', ink[600]),
  band: shape('M-21 -14H21L26 -6H-26Z', cinnabar[500], 2),
  tea: place(16, 29, 0.6, cup()),
  ask: word('？', 27, -17, 28, cinnabar[400]),
  sleep: line('M16 -26H27L16 -15H27', celadon[400], 3),
};
const FACES =
  `dots smile, glad laugh, tight laugh tears, wink tongue, hearts laugh, glad smile, wide round, glad teeth sweat,
  sad frown, aside smirk, shut round tears, cross teeth anger, aside flat, dots flat ask, shut round sleep, out wave,
  coins laugh, dots smirk hat, cross flat mask, cross laugh band, shut smile tea, sad wave sweat, wink smile, tight tongue,
  wide teeth, shut flat, cross frown, sad smile tears, out tongue, shut smile hat`.split(/,\s+/);
const SEALS = [...'赞好谢服请冲妙溜'];

function emoji(index) {
  const face = FACES[index];
  if (!face) {
    const seal = shape('M-21 -26H21L26 -21V21L21 26H-21L-26 21V-21Z', index % 2 ? celadon[400] : cinnabar[500]);
    return svg(64, 64, place(32, 32, 1, seal + word(SEALS[index - FACES.length], 0, 0, 42, paper[50]), -6));
  }
  const [eyes, mouth, extra] = face.split(' ');
  const bun =
    shape(
      'M-6 -22Q-4 -30 0 -26Q4 -30 6 -22C22 -18 29 -4 29 8C29 24 14 27 0 27S-29 24 -29 8C-29 -4 -22 -18 -6 -22Z',
      'url(#dough)',
    ) +
    line('M-5 -20L-11 -13M0 -20V-12M5 -20L11 -13', gold[500], 1.6) +
    both(disc(20, 11, 4.5, '#f0a58c'));
  const dough = rad(
    'dough',
    [
      [0, paper[50]],
      [1, '#f2d48f'],
    ],
    0.4,
    0.3,
    0.8,
  );
  return svg(64, 64, place(32, 33, 1, bun + EYES[eyes] + MOUTHS[mouth] + (EXTRAS[extra] ?? '')), dough);
}

const likeHeart = state =>
  svg(
    40,
    36,
    path(
      'M20 33C-8 16 8 -6 20 9C32 -6 48 16 20 33Z',
      state === 'on' ? cinnabar[400] : 'none',
      `stroke="${cinnabar[500]}" stroke-width="2.5" stroke-linejoin="round"`,
    ),
  );

export const pictures = {
  teahouse: { size: [750, 360], scale: 1.5, large: true, draw: teahouse },
  'slip-wall': { size: [750, 360], scale: 1.5, large: true, draw: slipWall },
  teapot: { size: [300, 200], scale: 1.5, draw: teapot },
  'speech-bubble': { size: [100, 68], slice: [38, 24, 20, 34], draw: speechBubble },
  emoji: { size: [64, 64], scale: 1.5, draw: emoji },
  'like-heart': { size: [40, 36], draw: likeHeart },
};

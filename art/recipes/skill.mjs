// The retreat in which skills break through and meridians open, and the lights of study.
import * as fx from '../lib/effects.mjs';
import { bamboo, cloud, crag, fog, MOOD, mountains, scene, sky } from '../lib/scenery.mjs';
import { disc, mirrored } from '../lib/shapes.mjs';
import { lin, mix, path, rad, stroke, svg, T } from '../lib/svg.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
const SKIN = '#ecc9a4';

/**
 * Returns bare attributes as text, for the last argument of `path` and `disc`.
 */
const edge = (color, width) => `stroke="${color}" stroke-width="${width}" stroke-linejoin="round"`;
const inked = (d, fill) => path(d, fill, edge(ink[900], 4));

/**
 * The dark sheet dims all the pieces listed before it. The foot comes after it and is not dimmed:
 * its ink goes from clear at the first stop to solid at 0.35, so the lower part of the scene ends
 * in plain ink. That last piece carries both `defs` and `body`, which keeps the gradient next to
 * the shape that needs it.
 */
const retreat = m => [
  sky(m, 375, 470, 215, 750),
  mountains('far', 'retreat2', 750, 700, 260, mix(m.far, m.haze, 0.4), m.haze, { len: 160 }),
  cloud(120, 300, 0.7, mix(m.haze, m.sun, 0.3), 0.5),
  cloud(650, 380, 0.6, mix(m.haze, m.sun, 0.3), 0.5),
  mountains('near', 'retreat7', 750, 860, 220, mix(m.far, m.near, 0.4), m.haze, { len: 230 }),
  fog('low', 375, 820, 700, 80, m.haze, 0.7),
  crag(375, 716, 440, 460, m),
  bamboo(-20, 70, 1000, 620, m.near, 3),
  bamboo(690, 770, 1000, 540, m.near, 8),
  path('M0 -150H750V1624H0Z', ink[900], 'opacity=".35"'),
  {
    defs: lin('foot', [
      [0, ink[900], 0],
      [0.35, ink[900]],
    ]),
    body: path('M0 800H750V1480H0Z', 'url(#foot)'),
  },
];

/** 400 x 440: somebody sitting cross-legged, with the channels of the body drawn on the robe. */
function meditator() {
  // A broad faint stroke below a thin one makes the line seem to shine.
  const channel = d => stroke(d, gold[200], 9, 'opacity=".22"') + stroke(d, gold[200], 2.5);
  const point = (x, y, radius = 5) => disc(x, y, radius, gold[200], edge(ink[900], 1.5));
  // Just the left side is written here; `mirrored` below adds the right, so the point at x 62
  // appears again at 338. Anything on the middle line, x 200, must stay out of this, or it would
  // be painted twice.
  const half =
    channel('M200 208Q160 184 136 200Q100 246 98 298Q122 334 168 340') +
    channel('M200 304Q170 372 62 384') +
    [point(136, 200), point(107, 252), point(104, 308), point(62, 384), point(128, 370)].join('');
  // The order builds the body from back to front: legs, trunk, neck, collar, belt, sleeves, hands,
  // head. The topknot comes before the face and hair, which cover its lower edge. Channels and
  // points follow the robe because they have to lie on top of it. The middle channel ends at y
  // 304, where the largest point sits and where the second side channel begins.
  return svg(
    400,
    440,
    inked(
      'M200 330Q90 318 30 368Q4 394 30 418Q110 440 200 424Q290 440 370 418Q396 394 370 368Q310 318 200 330Z',
      celadon[500],
    ) +
      stroke('M70 412Q150 380 250 416M330 412Q280 392 226 398', ink[900], 3) +
      inked('M172 158Q132 168 118 190L140 350H260L282 190Q268 168 228 158Z', 'url(#robe)') +
      inked('M182 126H218V166L200 190L182 166Z', SKIN) +
      inked('M170 156L182 150L206 196L196 212ZM230 156L218 150L166 256L180 262Z', paper[100]) +
      inked('M136 276H264V296H136Z', cinnabar[500]) +
      mirrored(
        400,
        inked('M128 178Q100 196 84 250Q70 290 72 318Q96 366 166 364L174 322Q134 312 126 292L142 220Z', 'url(#robe)'),
      ) +
      inked('M166 334Q200 322 234 334Q238 354 200 358Q162 354 166 334Z', SKIN) +
      disc(200, 26, 20, ink[800], edge(ink[900], 4)) +
      stroke('M166 30L236 22', gold[300], 5) +
      inked('M158 88Q158 42 200 42Q242 42 242 88Q242 130 200 142Q158 130 158 88Z', SKIN) +
      inked('M156 96Q148 38 200 38Q252 38 244 96Q232 72 200 62Q168 72 156 96Z', ink[800]) +
      mirrored(
        400,
        stroke('M172 99Q181 106 191 99', ink[900], 3) + stroke('M171 87Q181 83 191 86', ink[800], 2.5) + half,
      ) +
      stroke('M193 123Q200 127 207 123', cinnabar[600], 3) +
      channel('M200 176V304') +
      [176, 208, 244].map(y => point(200, y)).join('') +
      point(200, 304, 10) +
      disc(200, 78, 4, cinnabar[400]),
    lin('robe', [
      [0, celadon[400]],
      [1, celadon[500]],
    ]),
  );
}

function acupoint(state) {
  const isLit = state === 'lit';
  // The halo has radius 42 and so fills the picture of 84 to its edges. The face keeps radius 35
  // in both states, so a point does not change size when it lights up. A state other than `lit` is
  // drawn dark.
  return svg(
    84,
    84,
    (isLit ? disc(42, 42, 42, gold[200], 'opacity=".3"') : '') +
      disc(42, 42, 35, 'url(#face)', edge(ink[900], 5)) +
      disc(42, 42, 33, 'none', edge(isLit ? paper[50] : gold[500], 2)),
    rad(
      'face',
      [
        [0, isLit ? paper[50] : ink[600]],
        [1, isLit ? gold[400] : ink[800]],
      ],
      0.5,
      0.35,
    ),
  );
}

/**
 * Both states run from edge to edge along y 8, the middle of the height, so one can replace the
 * other without a shift. The lit glow, 14 wide, just fits into the 16. The unlit thread is dashed,
 * 6 drawn and 9 left out.
 */
const qiLine = state =>
  svg(
    200,
    16,
    state === 'lit'
      ? stroke('M0 8H200', gold[200], 14, 'opacity=".28"') + stroke('M0 8H200', gold[200], 5)
      : stroke('M0 8H200', ink[900], 7, 'opacity=".6"') + stroke('M0 8H200', paper[400], 3, 'stroke-dasharray="6 9"'),
  );

/** Qi that runs with the clock, or against it. */
function qiTurn(dir) {
  const color = dir === 'order' ? celadon[400] : cinnabar[500];
  // The arc starts at the lower right and runs clockwise by the left side to the upper right,
  // where the arrowhead sits. The flags `1 1` choose the long way round; other flags would no
  // longer lead into the arrowhead from behind.
  const body =
    disc(85, 85, 80, paper[200], edge(gold[400], 2)) +
    stroke('M124 124A55 55 0 1 1 124 46', color, 13) +
    path('M143 72L106 60L138 32Z', color) +
    disc(85, 85, 17, gold[300], edge(ink[800], 3));
  // The other direction is a mirror image, not a second drawing: x becomes 170 - x, so the arc's
  // ends move from 124 to 46. The discs are centred on 85 and stay where they are.
  return svg(170, 170, dir === 'order' ? body : `<g transform="translate(170 0) scale(-1 1)">${body}</g>`);
}

/**
 * The cover is drawn whole, but the page and its four columns are written for the left side and
 * mirrored about x 110.
 */
const openBook = () =>
  svg(
    220,
    110,
    inked('M6 26L110 40L214 26V94L110 106L6 94Z', cinnabar[600]) +
      mirrored(
        220,
        inked('M16 12Q70 2 110 28V98Q70 76 16 84Z', paper[100]) +
          stroke('M34 26V68M52 25V60M70 27V70M88 33V64', ink[500], 4),
      ),
  );

export const pictures = {
  'scene/retreat': scene(MOOD.night, retreat),
  meditator: { size: [400, 440], scale: 1.5, draw: meditator },
  acupoint: { size: [84, 84], draw: acupoint },
  'qi-line': { size: [200, 16], draw: qiLine },
  'qi-turn': { size: [170, 170], draw: qiTurn },
};

const { burst, gather, glow, held, into, loop, motes, rays, ring, sparks, sprite, sweep, title, wave } = fx;

/**
 * In `wushu` the five gatherings start at 0, 1.1, 2.2, 3.3 and 4.4 seconds and last one second
 * each. The last ends at 5.4, inside the book's 6 seconds; a sixth at 5.5 would outlast the book.
 * Their seeds differ, so they do not repeat one another.
 */
export const effects = {
  'Knight/Ani/innerQi': () => ({
    box: [-250, -250, 500, 500],
    play1: loop(
      6,
      glow({ size: 150, y: 32, beats: 2 }),
      motes({ w: 420, h: 420, color: 'jade', count: 12, bit: 'dot', size: 20 }),
    ),
  }),
  'Knight/Ani/KnightSkillStudyAnim/wushu': () => ({
    wushu: [
      sprite(openBook(), { seconds: 6, stay: true, y: wave(70, 84), alpha: { 0: 0, 0.06: 1 } }),
      ...[0, 1, 2, 3, 4].map(i => gather({ size: 640, y: -40, at: i * 1.1, seconds: 1, seed: `study${i}` })),
    ],
  }),
  // "zi" is the heading, "di" the light behind the skill.
  'Common/Ani/SkillLearnSucc/jiandi': () => {
    const heading = title('研习成功');
    const light = loop(6, rays({ size: 640 }), motes({ w: 560, h: 420 }));
    // The start and idle entries share `heading` and `light`. An idle has to show what its start
    // ended with, or the picture would jump at the change.
    return {
      start1_zi: [heading],
      idle1_zi: loop(2, held(heading)),
      start2_di: [into(light), burst({ size: 520 })],
      idle2_di: light,
    };
  },
  'Knight/Ani/KnightSkillUpdradeAnim/tunshi_fx_01': () => ({
    tunshi01: [ring({ size: 240, color: 'cinnabar', brush: true }), sparks({ size: 300 })],
  }),
  'Common/Ani/AttChangeAnim/tunshi_fx_02': () => ({ tunshi_02: [sweep({ w: 580, h: 46 })] }),
};

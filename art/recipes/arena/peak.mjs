// The peak contest: the roof at night, the tiers of the bracket, the floors' signs and the clash of a running match.
import { burst, glow, loop, sprite, wave } from '../../lib/effects.mjs';
import {
  cloud,
  fog,
  garland,
  hall,
  join,
  lampDef,
  lantern,
  MOOD,
  mountains,
  roof,
  scene,
  sky,
  terrace,
} from '../../lib/scenery.mjs';
import { oval, word } from '../../lib/shapes.mjs';
import { brush, lin, mix, notch, path, r, stroke, svg, T, times } from '../../lib/svg.mjs';
import { table } from '../../lib/tables.mjs';
import { crowd, fade, shape } from './props.mjs';

/**
 * Draws the peak contest's roof, tower, bracket floors, signs and cloths, and animates two
 * crossing sabres. Names on the floors and signs are read from the tables peak_advance and
 * peak_group when a picture is drawn, so a picture depends on the row for its argument. Arguments
 * for these lookups are made numbers first, because rows are matched with strict equality. Widths
 * of the bracket floors come from the stage number, which lets separately drawn pictures stack
 * into one tower.
 */
const { ink, gold, cinnabar } = T;

/** The ridge of the great roof under a full moon, `h` high. Winners stand 100 above its lower edge. */
function rooftop(h) {
  const m = MOOD.dream;
  // The moon and its glow sit behind the mountains, and the roof comes after the clouds. Most
  // heights are taken from h, while the garlands keep to the top edge.
  const { body, defs } = join(
    { defs: lampDef(m) + fade('heaven', m.sky[0], m.sky[3]), body: path(`M0 0H700V${h}H0Z`, 'url(#heaven)') },
    oval(350, h * 0.44, 280, 280, 'url(#lamp)', 'opacity=".5"') + oval(350, h * 0.44, 150, 150, m.sun),
    mountains('far', 'roof', 700, h - 130, 170, m.far, m.haze),
    cloud(110, h * 0.34, 0.7, m.haze, 0.6) + cloud(600, h * 0.26, 0.55, m.haze, 0.6),
    roof(350, h + 40, 1240, 140, m.roof, gold[500]),
    shape(`M262 ${h - 104}l14 -46h148l14 46Z`, cinnabar[600]) + stroke(`M274 ${h - 150}h152`, gold[300], 5),
    garland(-10, 60, 190, -10, 30, 2, 0.7) + garland(510, -10, 710, 60, 30, 2, 0.7),
  );
  const outline = notch(2, 2, 696, h - 4, 13);
  return svg(
    700,
    h,
    `<g clip-path="url(#card)">${body}</g>` +
      shape(outline, 'none', 4) +
      stroke(notch(7, 7, 686, h - 14, 12), gold[400], 2),
    `${defs}<clipPath id="card"><path d="${outline}"/></clipPath>`,
  );
}

/**
 * The dark sheet dims what is listed before it: sky, mountains, hall and fog. The crowd and floor
 * that follow are solid ink, and the lanterns at the end stay bright. The floor starts at 956,
 * above the crowd's line at 960, so no seam shows between them.
 */
const tower = m => [
  sky(m, 375, 190, 84, 750),
  mountains('far', 'tower', 750, 640, 300, m.far, m.haze),
  hall(375, 980, 640, m, { floors: 4, t: 0.55, tall: 0.3, lit: false }),
  fog('mist', 375, 900, 600, 120, m.haze, 0.6),
  path('M0 -145H750V1480H0Z', ink[900], 'opacity=".66"'),
  crowd(0, 750, 960, ink[900]),
  path('M0 956H750V1480H0Z', ink[900]),
  terrace(m),
  lantern(50, 190, 1) + lantern(700, 190, 1),
];

/** A closed floor of the tower, 720 x 72: eaves, lit windows and the stage's name. The floors grow downwards. */
function tier(stage) {
  const m = MOOD.night;
  // Each further stage is 56 narrower: 704 for stage 1, 536 for stage 4.
  const w = 760 - stage * 56;
  // Stage must be a number for the comparison to match. A stage without a row throws, because find
  // returns undefined.
  const name = table('peak_advance').find(row => row.AdvancedStage === stage).Name;
  const inner = w * 0.84;
  // A whole number of panes near 44 wide; step then stretches them to fill the wall. Stage 1 has
  // an inner width of 591.36, so 13 panes with a step of 45.5.
  const panes = Math.round(inner / 44);
  const step = inner / panes;
  const windows = times(panes, i => {
    // Half of the gap of 10 between neighbouring windows goes on each side.
    const x = 360 - inner / 2 + i * step + 5;
    return shape(`M${r(x)} 36H${r(x + step - 10)}V66H${r(x)}Z`, mix(gold[400], ink[800], 0.62), 2);
  }).join('');
  // The sign is painted after the windows and the eaves and covers the panes in the middle, from x
  // = 272 to 448.
  return svg(
    720,
    72,
    path(
      `M${r(360 - inner / 2)} 26H${r(360 + inner / 2)}V72H${r(360 - inner / 2)}Z`,
      mix(cinnabar[600], ink[800], 0.6),
    ) +
      windows +
      roof(360, 30, w - 40, 24, m.roof, gold[500]) +
      shape(notch(272, 26, 176, 46, 8), ink[800], 2, gold[400]) +
      word(name, 360, 49, 34, gold[200]),
  );
}

function floorSign(group) {
  // The group is converted here rather than in the pictures table. An unknown group throws when
  // Name is taken from undefined.
  const { Name } = table('peak_group').find(row => row.Group === +group);
  const body =
    stroke('M150 96V130', gold[300], 3) +
    shape(notch(50, 34, 200, 68, 9), 'url(#board)', 3, gold[300]) +
    roof(150, 34, 250, 24, MOOD.night.roof, gold[400]) +
    word(`${Name}魁首`, 150, 69, 42, gold[200], 4);
  return svg(300, 130, body, fade('board', cinnabar[500], cinnabar[700]));
}

/** The cloth behind one side of a match; it fades towards the middle. */
const cloth = color =>
  svg(
    300,
    150,
    path(brush(0, 4, 300, 142, color, 50), 'url(#cloth)'),
    lin(
      'cloth',
      [
        [0, T[color][600]],
        [0.6, mix(T[color][600], ink[800], 0.4), 0.9],
        [1, ink[800], 0],
      ],
      'h',
    ),
  );

/**
 * The grip is at the lower end, from 99 to 127, so the pivot that swing sets at 0.9 of the height,
 * y = 117, falls inside it.
 */
const sabre = () =>
  svg(
    28,
    130,
    shape('M9 92V18Q10 6 20 2V92Z', '#e8eef0') +
      shape('M2 92H26V99H2Z', gold[400]) +
      shape('M10 99H18V127H10Z', cinnabar[600]),
  );

const beam = () =>
  svg(
    220,
    420,
    path('M70 0H150L220 420H0Z', 'url(#beam)'),
    lin('beam', [
      [0, gold[200], 0],
      [1, gold[200], 0.4],
    ]),
  );

export const pictures = {
  'scene/peak-tower': scene(MOOD.night, tower),
  'peak-roof': { size: [700, 600], scale: 1.25, large: true, draw: () => rooftop(600) },
  'peak-tier': { size: [720, 72], scale: 1.5, draw: stage => tier(+stage) },
  'peak-floor': { size: [300, 130], scale: 1.5, draw: floorSign },
  'peak-cloth': { size: [300, 150], scale: 1, draw: cloth },
  'peak-beam': { size: [220, 420], scale: 0.5, draw: beam },
};

/**
 * Side is -1 or 1 and flips position, drawing and angle together, so the sabres mirror each other.
 * For 1, x is 34 and the angle moves between -44 and -20; for -1, x is -34 and it moves between 44
 * and 20.
 */
const swing = side =>
  sprite(sabre(), { pivot: [0.5, 0.9], x: 34 * side, y: 44, scaleX: -side, angle: wave(-44 * side, -20 * side) });

export const effects = {
  'Common/Ani/ui_bsxq_duizhan/ui_bsxq_duizhan': () => ({
    play1: loop(
      0.9,
      glow({ size: 170, color: 'fire' }),
      swing(-1),
      swing(1),
      burst({ size: 130, y: -10, seconds: 0.5 }),
    ),
  }),
};

// Pictures of the profile: a view at the head of each page, the prestige emblems, and small controls.
import {
  bamboo,
  birds,
  boat,
  bridge,
  cloud,
  fog,
  garland,
  gate,
  hall,
  join,
  lampDef,
  MOOD,
  mountains,
  pagoda,
  pine,
  ripples,
} from '../lib/scenery.mjs';
import { disc, pen, word } from '../lib/shapes.mjs';
import { lin, mix, notch, path, stroke, svg, T, times } from '../lib/svg.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
/**
 * The width that all the views share; their heights are given one by one in pictures.
 */
const W = 660;

const shape = pen(2);
/**
 * Spreads the colours evenly: five of them stop at 0, 0.25, 0.5, 0.75 and 1. It takes at least
 * two, as a single one would divide 0 by 0.
 */
const fade = (id, colors, direction) =>
  lin(
    id,
    colors.map((color, i) => [i / (colors.length - 1), color]),
    direction,
  );
/**
 * Relies on the lamp paint that view puts into the defs. Without ry the glow is round;
 * dressingTerrace passes 170 and 34 for a flat pool of light on the floor.
 */
const light = (x, y, rx, ry = rx) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="url(#lamp)" opacity="0.6"/>\n`;
/**
 * The glow comes first and reaches 2.4 times as far as the disc: a radius of 72 gives 172.8.
 */
const moon = (m, x, y, radius) => light(x, y, radius * 2.4) + disc(x, y, radius, m.sun);
/**
 * Ordered from back to front, so the fog veils the foot of the far mountains and the near ones, 70
 * lower, stand before it. It returns a list, which callers spread into their own.
 */
const ranges = (m, seed, y) => [
  mountains('far', `${seed}-far`, W, y, 150, mix(m.far, m.haze, 0.2), m.haze, { len: 150 }),
  fog('mist', W / 2, y + 10, 460, 40, m.haze),
  mountains('near', `${seed}-near`, W, y + 70, 110, mix(m.far, m.near, 0.6), m.far, { len: 200 }),
];

/** A view in a frame with scooped corners. */
const view = (height, m, parts) => ({
  size: [W, height],
  scale: 1,
  large: true,
  // The parts are built only when the picture is drawn. They may be plain markup or objects with
  // defs and body; join gathers both kinds, keeping their order as the order of painting.
  draw() {
    // One outline serves as clip, sky and border. It is inset by 2 because the border is 3 wide
    // and needs 1.5 outside the line.
    const outline = notch(2, 2, W - 4, height - 4, 12);
    const { body, defs } = join(
      { defs: `${lampDef(m)}${fade('sky', m.sky)}<clipPath id="frame"><path d="${outline}"/></clipPath>` },
      path(outline, 'url(#sky)'),
      ...parts(m),
    );
    // The border stays outside the clipped group, which would cut off its outer half.
    return svg(W, height, `<g clip-path="url(#frame)">\n${body}</g>${stroke(outline, gold[500], 3)}`, defs);
  },
});

/** The player's figure stands on the rock at the right. */
const lookout = m => [
  moon(m, 548, 120, 72),
  ...ranges(m, 'lookout', 220),
  birds(400, 60, m.near, 0.7),
  path('M430 300Q446 270 490 264H620Q650 268 660 280V300Z', m.near),
  pine(668, 280, 0.7, m.near, 3),
];

/**
 * The water ends at 300, the height with which pictures calls this view; a taller frame would show
 * sky beneath it. Bridge, boat and hall come after the water in order to stand on it.
 */
const river = m => [
  moon(m, 470, 84, 40),
  ...ranges(m, 'river', 170),
  path(`M0 232H${W}V300H0Z`, mix(m.near, m.far, 0.35)),
  ripples(200, 640, 240, 296, m.sun, 'river', 22),
  bridge(150, 400, 214, m),
  boat(520, 268, 0.7, m.near),
  hall(80, 244, 170, m),
  bamboo(600, 670, 300, 270, m.near, 3),
];

/**
 * Built around 330, half of W: moon and gate stand there, and the two garlands mirror each other
 * across it.
 */
const archway = m => [
  moon(m, 330, 130, 70),
  ...ranges(m, 'archway', 190),
  path(`M0 278H${W}V300H0Z`, m.near),
  gate(330, 286, 270, m),
  garland(-10, 40, 190, 90, 24, 3, 0.55),
  garland(470, 90, 670, 40, 24, 3, 0.55),
];

/**
 * The glow of this moon has a radius of 360 and runs past both sides of the frame, where the clip
 * trims it.
 */
const heights = m => [
  moon(m, 330, 230, 150),
  cloud(110, 110, 0.8, paper[50], 0.6),
  cloud(570, 170, 0.7, paper[50], 0.6),
  ...ranges(m, 'heights', 400),
  pagoda(590, 470, 62, m, { t: 0.3 }),
  pine(30, 500, 1, m.near, 5),
  birds(470, 70, m.near, 0.8),
];

/** A railing along the far edge of a stone terrace. */
const terrace = (m, y, height) => [
  stroke(`M0 ${y - 46}H${W}M0 ${y - 20}H${W}`, m.wall, 6),
  stroke(times(9, i => `M${18 + i * 78} ${y}v-56`).join(''), mix(m.wall, m.near, 0.35), 9),
  path(`M0 ${y}H${W}V${height}H0Z`, mix(m.near, m.haze, 0.22)),
  stroke(`M0 ${y}H${W}M0 ${y + 30}H${W}M0 ${y + 72}H${W}`, m.near, 2, 'opacity=".5"'),
];

/** The figure stands before the moon; its description is written on the hanging at the right. */
const dressingTerrace = m => [
  moon(m, 200, 230, 124),
  cloud(70, 150, 0.7, paper[50], 0.5),
  birds(300, 80, m.near, 0.8),
  ...ranges(m, 'dressing', 350),
  pagoda(362, 400, 44, m, { t: 0.35 }),
  ...terrace(m, 420, 520),
  bamboo(-10, 60, 440, 380, m.near, 3),
  light(200, 462, 170, 34),
  garland(-10, 20, 400, 10, 36, 4, 0.6),
  stroke('M440 0V62M608 0V62', gold[500], 2),
  path('M396 62H652V418H396Z', ink[800], 'opacity=".92"'),
  stroke(notch(404, 76, 240, 328, 8), gold[500], 1.5),
  stroke('M394 62H654M394 418H654', cinnabar[600], 10),
];

/** A head is tried on in the glow; the dark terrace carries its effect. */
const moonTerrace = m => [
  moon(m, 478, 84, 30),
  light(W / 2, 122, 150),
  ...ranges(m, 'looks', 170),
  hall(92, 226, 150, m, { t: 0.15 }),
  pagoda(560, 222, 40, m, { t: 0.25 }),
  pine(660, 240, 0.7, m.near, 3),
  path(`M0 224H${W}V270H0Z`, m.near),
  garland(-10, 14, 220, 4, 26, 3, 0.5),
  garland(440, 4, 670, 14, 26, 3, 0.5),
];

/**
 * Name and colour for each layer, the lowest first. The place in the list is the layer minus one,
 * so a new rank belongs at the end, and a layer without an entry makes emblem throw.
 */
const RANKS = [
  ['初识', '#7d6a4c'],
  ['小成', celadon[500]],
  ['扬名', '#3b5586'],
  ['服众', '#6a4180'],
  ['宗师', '#9a6a1e'],
  ['传说', cinnabar[500]],
];

/** Each layer has more petals than the one before. */
function emblem(layer) {
  const [name, color] = RANKS[layer - 1];
  // From 6 petals on layer 1 to 16 on layer 6.
  const count = 4 + 2 * layer;
  // Each petal is drawn upright and turned around 130, 122, the centre of the discs. With 6 petals
  // they stand 60 degrees apart.
  const petal = i =>
    `<g transform="rotate(${(360 * i) / count} 130 122)">${shape('M130 4Q160 30 152 56H108Q100 30 130 4Z', 'url(#gold)')}</g>\n`;
  // The ribbons lie at the back. The petals begin 66 from the centre, so the disc of radius 88
  // must come after them to hide their inner ends.
  const body =
    shape('M92 190L70 256L98 244L114 258L126 200ZM168 190L190 256L162 244L146 258L134 200Z', cinnabar[500]) +
    times(count, petal).join('') +
    disc(130, 122, 88, 'url(#gold)', `stroke="${ink[900]}" stroke-width="3"`) +
    disc(130, 122, 78, 'url(#face)', `stroke="${ink[900]}" stroke-width="2"`) +
    disc(130, 122, 70, 'none', `stroke="${gold[300]}" stroke-width="1.5"`) +
    word(name, 130, 122, 60, gold[200]);
  return svg(260, 260, body, fade('gold', [gold[200], gold[500]]) + fade('face', [color, mix(color, ink[900], 0.6)]));
}

const editBrush = () =>
  svg(
    52,
    52,
    disc(26, 26, 24, ink[800], `stroke="${gold[400]}" stroke-width="2"`) +
      stroke('M37 14L25 27', gold[300], 5) +
      path('M22 25L28 31Q24 39 13 39Q18 35 18 30Q19 26 22 25Z', paper[50]),
  );

/**
 * The part before the slash is only a piece of the key. The emblem is the one entry whose draw
 * takes an argument, the layer, and Number lets it come as text.
 */
export const pictures = {
  'profile-view/info': view(300, MOOD.dusk, lookout),
  'profile-view/settings': view(300, MOOD.night, river),
  'profile-view/title': view(300, MOOD.dusk, archway),
  'profile-view/prestige': view(500, MOOD.dawn, heights),
  'profile-view/looks': view(270, MOOD.dusk, moonTerrace),
  'profile-view/figure': view(520, MOOD.dusk, dressingTerrace),
  'prestige-emblem': { size: [260, 260], scale: 1.25, draw: layer => emblem(Number(layer)) },
  'edit-brush': { size: [52, 52], draw: editBrush },
};

// The buildings of the regions, and the rooms inside them.
import { dust, sparks } from '../../lib/effects.mjs';
import { bamboo, banner, boat, garland, gate, hall, lampDef, lantern, MOOD, pine } from '../../lib/scenery.mjs';
import { feature } from '../../lib/icons.mjs';
import { lin, mix, notch, path, placed, stroke, svg, T } from '../../lib/svg.mjs';
import { building } from '../travel/buildings.mjs';
import { fence, reeds, rock } from '../travel/lands.mjs';
import { floatingGround, room as roadRoom } from '../travel/things.mjs';
import * as p from './props.mjs';

/**
 * Scales a prop around its foot before moving it, so x and y say where the foot lands whatever k
 * is, and enlarging a prop does not lift it off its ground line.
 */
const { at } = p;
const { dawn, dusk, dream, night, snow, spring } = MOOD;
const { ink, gold, paper, cinnabar, celadon } = T;

/** 240 x 208, standing on the lower edge. */
export const BUILDINGS = {
  // SVG paints in document order, so a later term in a sum covers the earlier ones: here the well
  // stands in front of the tree. Entries are functions, so a building is drawn when asked for and
  // not on import.
  Build_Well: () => at(150, 184, 1.3, p.blossom('#9fc47c', 5)) + at(84, 190, 1.4, p.well()),
  Build_Peddler: () => at(110, 192, 1.3, p.stall(celadon[400])) + at(206, 196, 0.9, p.crate()),
  Build_Congee: () => at(96, 192, 1.4, p.stall()) + at(196, 196, 0.8, p.stove()),
  Build_Yard: () =>
    gate(120, 176, 170, dusk) + fence(14, 196, 226, 196, 7, '#6b5236') + banner(12, 198, 170, cinnabar[500], '武'),
  Build_Booth: () => at(120, 192, 1.3, p.stage()),
  // A gear is centred on its point instead of standing on it, and its teeth reach 6 past the
  // radius: with 34 it spans 140 to 220 across and 44 to 124 down. The hall comes after it and
  // hides what it overlaps.
  Build_Clock: () =>
    at(180, 84, 1, p.gear(34)) + hall(112, 182, 160, dawn, { floors: 2 }) + at(44, 198, 0.7, p.waterClock()),
  Build_Kite: () => at(112, 194, 1.3, p.pavilion()) + at(60, 34, 0.9, p.kite('#6f8fc9')) + at(206, 96, 0.7, p.kite()),
  // Spreading the mood into a new object leaves the shared one as it is for the other buildings.
  // The wall has to follow the spread, or a wall in the mood would win.
  Build_Herb: () =>
    hall(116, 180, 176, { ...spring, wall: '#5f7f6f' }) + at(200, 198, 0.7, p.stove()) + at(28, 198, 0.9, p.jar()),
  Build_Garden: () => hall(80, 150, 110, spring) + at(130, 192, 1.6, p.beds()) + fence(10, 198, 70, 198, 4, '#6b5236'),
  Build_Library: () =>
    hall(120, 174, 164, dawn, { floors: 2 }) + at(46, 198, 0.8, p.rack()) + at(196, 198, 0.8, p.rack()),
  Build_Lane: () => at(160, 180, 1.2, p.townHouse()) + at(76, 196, 1.5, p.townHouse()) + lantern(146, 150, 0.7),
  Build_Pavilion: () => `<circle cx="176" cy="52" r="36" fill="#fdf3dc"/>` + at(116, 194, 1.5, p.pavilion(dream.roof)),
  Build_Stage: () => at(120, 194, 1.55, p.stage()),
  Build_Diver: () =>
    hall(120, 160, 150, dawn) + gate(120, 198, 200, { ...dawn, wall: '#4f6f7a' }) + rock(30, 198, 0.5, '#858a76'),
  // The pier brings its own water and boat, so no pond is added. Its pond is scaled twice, 1.2
  // times 1.2, which makes it about 202 wide around x 131 and keeps it inside the 240.
  Build_Dock: () => at(110, 170, 1.3, p.pavilion('#6b5236')) + at(112, 184, 1.2, p.pier()),
  Build_Beacon: () => hall(170, 182, 110, snow) + at(84, 196, 1.25, p.beacon()),
  // Steam takes its place directly, without at: the wisps rise 36 from y 62 to y 26. They come
  // before the hall so that its roof can cover their lower ends.
  Build_Stove: () => p.steam(150, 62) + hall(120, 182, 176, snow, { tall: 0.4 }) + at(26, 198, 0.8, p.crate()),
  Build_Tent: () => at(180, 172, 1, p.tent()) + at(92, 192, 1.6, p.tent()),
  Build_Market: () => at(90, 184, 1.3, p.stall('#d98f5c')) + at(176, 198, 1.2, p.camel()),
  Build_Moth: () =>
    hall(120, 182, 160, { ...night, roof: '#2f5546' }, { floors: 2 }) +
    at(34, 80, 1.2, p.moth()) +
    at(208, 56, 1, p.moth()),
  // The moths are joined into one string, since adding a bare array to a string would put commas
  // between the drawings.
  Build_Cocoon: () =>
    at(120, 192, 1.7, p.tent()) +
    [
      [36, 90],
      [196, 70],
      [96, 36],
      [214, 140],
    ]
      .map(([x, y]) => at(x, y, 1.1, p.moth()))
      .join(''),
  Build_Night: () => hall(116, 166, 170, night, { lit: false }) + boat(130, 186, 1.3, ink[800]),
  // The pavilion's stone base runs from y 180.4 to 192 (8 high, times 1.45), so a table with its
  // foot at 184 stands on the base, in front of the pillars.
  Build_Tea: () =>
    at(104, 192, 1.45, p.pavilion('#8f7a44')) +
    at(104, 184, 0.7, p.table()) +
    banner(192, 198, 160, celadon[500], '茶'),
  // The stalls overlap in the middle. The one with the lower foot is nearer and so comes second.
  Build_Swap: () => at(76, 186, 1.1, p.stall('#6f8fc9')) + at(166, 198, 1.1, p.stall(gold[400])),
  Build_Stele: () => pine(168, 190, 0.85, dawn.near, 3) + at(92, 196, 1.6, p.stele()),
  // Shares its hall and banner geometry with the next entry; the two differ by mood, banner colour
  // and character, so move or resize them together to keep them a pair.
  Build_Hall: () => hall(120, 182, 180, spring, { floors: 2, tall: 0.3 }) + banner(8, 198, 150, celadon[500], '同'),
  Build_Hall2: () => hall(120, 182, 180, dream, { floors: 2, tall: 0.3 }) + banner(8, 198, 150, ink[700], '异'),
};

const [BOARDS, GRASS, PAVED, SAND, SNOW] = ['#b58d5c', '#a9bb84', '#aaa48f', '#d3c290', '#e8eeee'];
/**
 * Puts the back wall behind the furniture and returns the pair that the entries of ROOMS must
 * give: floor colour, then drawing. The wall's foot is at y 138, so a thing with a larger y stands
 * on the floor in front of it.
 */
const indoors = (...things) => [BOARDS, at(140, 138, 1, p.wall()) + things.join('')];

/** The colour of the floor, and what stands on it. The middle stays free for the player's figure. */
const ROOMS = {
  // The table covers x 30 to 122 and the jar begins near 198, which leaves the gap around the
  // middle of the 280 wide room.
  table: () => indoors(at(76, 168, 0.95, p.table()), at(216, 166, 1, p.jar()), lantern(56, 76, 0.6)),
  stove: () => indoors(at(76, 166, 0.95, p.stove()), at(206, 164, 1.1, p.jar('#5f6f6a')), at(232, 170, 0.7, p.jar())),
  books: () => indoors(at(78, 152, 0.95, p.shelf(1)), at(204, 152, 0.95, p.shelf(2))),
  // The first crate stands at 164 and is 34 high, so its top is at 130: that is the foot of the
  // second one, which rests on it. Moving or scaling the lower crate means recalculating the
  // upper.
  attic: () => indoors(at(66, 164, 1, p.crate()), at(72, 130, 0.8, p.crate()), at(212, 166, 1.1, p.crate())),
  well: () => [GRASS, at(90, 156, 1.1, p.well()) + at(216, 156, 0.8, p.jar())],
  grove: () => [
    GRASS,
    at(76, 152, 1.2, p.blossom()) + fence(150, 128, 244, 146, 5, '#6b5236') + rock(216, 170, 0.4, '#8f9884'),
  ],
  gate: () => [PAVED, pine(44, 152, 0.55, dawn.near, 2) + gate(140, 146, 190, dawn)],
  bell: () => [PAVED, at(100, 148, 1.15, p.bell()) + pine(224, 156, 0.55, dawn.near, 4)],
  stall: () => [PAVED, at(104, 146, 1.2, p.stall()) + at(220, 162, 0.9, p.crate())],
  pier: () => [SAND, at(136, 142, 1.15, p.pier()) + reeds(70, 136, 6, '#55693f')],
  bridge: () => [GRASS, at(140, 150, 1.5, p.pond()) + at(140, 124, 1.7, p.arch())],
  stage: () => [BOARDS, at(140, 142, 1.25, p.stage())],
  // The two gears mesh: their centres are 60 apart, their rims 32 and 18 from them, and the teeth
  // add 6 each, so the tips overlap by 2.
  clock: () => [PAVED, at(176, 92, 1, p.gear(32)) + at(224, 128, 1, p.gear(18)) + at(88, 156, 1.05, p.waterClock())],
  pond: () => [GRASS, at(140, 150, 1.45, p.pond()) + rock(70, 136, 0.8, '#8f9884') + reeds(200, 136, 7, '#55693f')],
  racks: () => [PAVED, at(84, 150, 1.05, p.rack()) + at(200, 144, 0.9, p.rack())],
  pavilion: () => [PAVED, at(222, 150, 1, p.blossom('#d9683f')) + at(112, 146, 1.2, p.pavilion())],
  beacon: () => [SNOW, at(92, 156, 1, p.beacon()) + banner(206, 156, 110, cinnabar[500], '灯')],
  tent: () => [SAND, at(94, 150, 1.2, p.tent()) + at(212, 158, 0.9, p.camel())],
  jars: () => [
    GRASS,
    at(70, 160, 1.5, p.jar('#5fa37a')) +
      at(210, 158, 1.2, p.jar()) +
      at(130, 84, 1.2, p.moth()) +
      at(186, 60, 1, p.moth()),
  ],
  stele: () => [PAVED, pine(214, 152, 0.65, dawn.near, 3) + at(90, 152, 1.15, p.stele())],
  snow: () => [SNOW, pine(80, 150, 0.7, snow.near, 1) + rock(204, 150, 0.6, '#c5ced0')],
  leaf: () => [GRASS, bamboo(70, 210, 136, 120, '#4f7d4a', 4) + rock(220, 160, 0.4, '#8f9884')],
  book: () => [BOARDS, at(84, 148, 1, p.shelf(3)) + at(200, 150, 0.9, p.rack())],
  water: () => [SAND, at(140, 152, 1.6, p.pond()) + rock(210, 138, 0.5, '#989a86')],
  box: () => [BOARDS, at(76, 152, 1.2, p.crate()) + at(206, 152, 1, p.crate()) + garland(40, 60, 240, 60, 8, 3, 0.6)],
};

/**
 * Cuts the prefix to find the key, so 'Room_attic' looks up 'attic'. An entry in ROOMS wins and is
 * spread into floor colour and drawing; a name without one goes on whole to the travel recipe.
 */
function room(name) {
  const own = ROOMS[name.slice('Room_'.length)];
  return own ? floatingGround(...own()) : roadRoom(name);
}

/**
 * Keyed by the full picture name, unlike ROOMS, because roomPath looks the name up as it comes.
 */
const PATHS = {
  Path_dust: '#d3bf8e',
  Path_plank: '#a87c4c',
  Path_stone: '#aaa48f',
  Path_snow: '#e8eeee',
  Path_leaf: '#9fb076',
};

/** Stretches both ways. */
const roomPath = name =>
  svg(
    28,
    28,
    path('M1 1H27V27H1Z', mix(PATHS[name], ink[800], 0.7)) +
      path('M4 4H24V24H4Z', mix(PATHS[name], ink[800], 0.2)) +
      path('M7 7H21V21H7Z', PATHS[name]),
  );

/**
 * Strokes one ellipse twice, a wide faint line for the halo and a narrow solid one over it. The
 * arc ends .01 short of its start because SVG drops an arc whose ends coincide. With half the
 * halo's width added, the ring fills 2 to 202 across and 2 to 78 down.
 */
const ring = (color = 'gold') =>
  svg(
    204,
    80,
    [
      [12, 0.25],
      [4, 1],
    ]
      .map(([width, alpha]) =>
        stroke('M8 40a94 32 0 1 0 0 -.01Z', T[color][color === 'cinnabar' ? 400 : 300], width, `opacity="${alpha}"`),
      )
      .join(''),
  );

/**
 * The colour must be a palette in T with a 500 step, as both gradient stops derive from it. The
 * gold line runs 4 inside the outer edge on all sides.
 */
const plate = (color = 'cinnabar') =>
  svg(
    190,
    56,
    path(notch(2, 2, 186, 52, 9), 'url(#p)', `stroke="${ink[900]}" stroke-width="3"`) +
      stroke(notch(6, 6, 178, 44, 8), gold[300], 1.6),
    lin('p', [
      [0, T[color][500]],
      [1, mix(T[color][500], ink[900], 0.45)],
    ]),
  );

/** A pin that tells from afar what waits in a room. */
const sign = (name, stuff) =>
  svg(
    84,
    96,
    path('M42 94L26 70A36 36 0 1 1 58 70Z', ink[800], `stroke="${ink[900]}" stroke-width="4"`) +
      stroke('M42 87L28.5 67.5A32 32 0 1 1 55.5 67.5Z', gold[300], 2.5) +
      placed(feature(name, 84, stuff), { x: 16, y: 12, w: 52 }),
  );

/** A street of shops, for the head of the earnings popup. */
const countingHouse = () =>
  svg(
    610,
    176,
    stroke('M10 168H600', paper[300], 4) +
      hall(305, 152, 170, dawn, { tall: 0.4 }) +
      at(140, 168, 1.1, p.stall()) +
      at(474, 168, 1.1, p.stall(celadon[400])) +
      at(48, 168, 0.9, p.blossom()) +
      at(566, 168, 1, p.jar()) +
      at(214, 168, 0.7, p.crate()),
    lampDef(dawn),
  );

/**
 * The sizes repeat the width and height that the drawing functions pass to svg, so change both
 * together. A building without an entry reaches building with undefined as its drawing, because
 * the optional call yields that instead of throwing. The squares of a room path begin at 1, 4 and
 * 7, inside the 10 of its slice, so its edging stays out of the stretched middle.
 */
export const pictures = {
  'world-building': { size: [240, 208], scale: 1.5, draw: name => building(name, BUILDINGS[name]?.()) },
  'world-room': { size: [280, 260], scale: 1.25, draw: room },
  'room-path': { size: [28, 28], slice: [10, 10, 10, 10], draw: roomPath },
  'room-ring': { size: [204, 80], draw: ring },
  'room-sign': { size: [84, 96], scale: 1.5, draw: sign },
  'place-plate': { size: [190, 56], draw: plate },
  'counting-house': { size: [610, 176], scale: 1.5, draw: countingHouse },
};

/**
 * The second cloud of play1 has its own seed so that it need not repeat the first. The sparks of
 * play2 are over within its half second of dust.
 */
export const effects = {
  // The player's figure leaves a room, and lands in the next.
  'Common/Ani/sz_yidong_yanchen/sz_yidong_yanchen': () => ({
    play1: [dust({ size: 170, seconds: 0.25 }), dust({ size: 120, y: -50, seconds: 0.25, seed: 'body' })],
    play2: [dust({ size: 210, seconds: 0.5 }), sparks({ size: 150, y: -40, count: 6, seconds: 0.4 })],
  }),
};

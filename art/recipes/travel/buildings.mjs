// The buildings that stand beside the road.
import { banner, bridge, garland, gate, hall, lampDef, lantern, MOOD, pagoda, pine } from '../../lib/scenery.mjs';
import { rad, stroke, svg, T, times } from '../../lib/svg.mjs';
import { at, jar, rack, stove } from '../world/props.mjs';
import { ellipse, rock } from './lands.mjs';

/**
 * Two wisps that rise from (x, y), the second 14 to the right, 4 lower and thinner. The curves use
 * relative steps, so they keep their shape anywhere. The first climbs 50: from 56 above the elixir
 * house it ends at 6, just inside the picture.
 */
const smoke = (x, y) =>
  stroke(`M${x} ${y}q-16 -14 2 -26t4 -24`, '#e9f0cf', 9, 'opacity=".75"') +
  stroke(`M${x + 14} ${y + 4}q-12 -12 4 -22t2 -20`, '#c9dda0', 6, 'opacity=".75"');

/** Herbs that dry on round trays, one above the other. */
const trays = () =>
  stroke('M-38 0L-30 -92M38 0L30 -92', '#6b5236', 5) +
  times(
    3,
    i =>
      ellipse(0, -22 - i * 30, 44 - i * 4, 10, '#b8965a') +
      ellipse(0, -24 - i * 30, 37 - i * 4, 7, ['#7f9a5a', '#b5693f', '#8fae7c'][i]),
  ).join('');

/** Each is 240 x 208 and stands on its lower edge. */
const BUILDINGS = {
  // `building` calls these functions without an argument, so the mood given as default is the one
  // used.
  Build_Inn: (m = MOOD.dawn) =>
    hall(112, 184, 168, m, { floors: 2 }) + banner(194, 198, 150, T.cinnabar[500], '客栈') + lantern(34, 150, 0.6),
  // The mood is spread into a new object before its wall is changed, so `MOOD.spring` stays as it
  // is for the others that share it.
  Build_Temple: (m = { ...MOOD.spring, wall: '#b8863b' }) =>
    pine(36, 190, 0.7, m.near, 0) + pagoda(132, 184, 128, m, { floors: 3, tall: 0.36 }),
  Build_Ferry: (m = MOOD.dawn) => hall(110, 184, 170, m, { tall: 0.4 }) + banner(192, 198, 160, T.celadon[500], '渡'),
  // Only the left part of the bridge is shown. Scaled by .4 and moved by 22, it would reach from
  // 66 to 218, but the ragged edge cuts it between 142 and 164. The clip sits on the outer group,
  // so its numbers are pixels of the picture and not scaled ones. The rocks come after that group
  // and stay whole.
  Build_Bridge: (m = MOOD.dawn) =>
    `<clipPath id="half"><path d="M0 0H150L164 110L142 136L158 160L146 208H0Z"/></clipPath><g clip-path="url(#half)"><g transform="translate(22 112) scale(.4)">${bridge(110, 490, 150, { ...m, near: '#c9cf9a' })}</g></g>` +
    rock(180, 198, 0.36, '#8b8879') +
    rock(216, 192, 0.26, '#8b8879'),
  Build_Bowl: (m = MOOD.dusk) =>
    hall(120, 186, 150, m, { floors: 3, tall: 0.3 }) + garland(22, 126, 218, 126, 6, 4, 0.45),
  Build_Pawn: (m = MOOD.dusk) => hall(108, 184, 170, m, { tall: 0.44 }) + banner(192, 198, 160, T.ink[700], '当'),
  Build_Archive: (m = MOOD.dusk) => hall(120, 176, 190, m, { lit: false, tall: 0.42 }) + gate(120, 200, 130, m),
  // The smoke comes first, so the hall covers whatever part of it lies behind the roof; jar and
  // stove come last and stand in front.
  Build_Elixir: (m = { ...MOOD.spring, wall: '#5f7f6f' }) =>
    smoke(176, 56) + hall(116, 182, 164, m, { floors: 2 }) + at(26, 196, 0.9, jar()) + at(206, 198, 0.72, stove()),
  Build_Drying: (m = MOOD.spring) =>
    hall(92, 168, 128, m, { tall: 0.4 }) + at(176, 194, 0.9, trays()) + at(44, 198, 0.8, jar('#5f7f6f')),
  Build_Airing: (m = MOOD.dawn) =>
    hall(120, 176, 166, m, { floors: 2, lit: false }) + at(42, 198, 0.8, rack()) + at(198, 198, 0.8, rack()),
  Build_Watergate: (m = MOOD.dawn) => gate(120, 196, 210, { ...m, wall: '#5f7a80' }),
};

/** `drawing` is for buildings that don't stand on the road. */
export const building = (name, drawing = BUILDINGS[name]()) =>
  svg(
    240,
    208,
    '<ellipse cx="120" cy="194" rx="120" ry="14" fill="url(#soil)"/>' + drawing,
    lampDef(MOOD.dusk) +
      rad('soil', [
        [0, '#000000', 0.45],
        [1, '#000000', 0],
      ]),
  );

/**
 * `draw` takes the name of a building, and a drawing as second argument replaces the lookup in
 * `BUILDINGS`. The soil is painted beneath either one.
 */
export const pictures = { 'road-building': { size: [240, 208], scale: 1.5, draw: building } };

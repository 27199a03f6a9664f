// Pictures of the VIP screen: the inn's best room, and the crest that holds the level.
import { cloud, lampDef, lantern, lattice, MOOD, mountains, pine } from '../lib/scenery.mjs';
import { mirrored, pen } from '../lib/shapes.mjs';
import { lin, mix, path, stroke, svg, T, times } from '../lib/svg.mjs';
import { fadedFoot } from '../lib/wash.mjs';

const { ink, gold, cinnabar } = T;

const shape = pen(3);

/** Curtains before a round window. */
function bestRoom() {
  const mood = MOOD.dusk;
  const hills = mountains('far', 'best room', 750, 330, 150, mood.far, mood.haze, { len: 120 });
  const side =
    times(3, row => lattice(66, 96 + row * 112, 96, 106, mix(mood.lamp, ink[900], 0.45), ink[900])).join('') +
    shape('M-4 -4H230C190 90 120 190 44 270C70 350 76 420 70 504H-4Z', cinnabar[600]) +
    stroke('M170 0C140 100 90 190 34 266M104 0C90 100 60 190 24 264M30 284C44 350 46 420 40 500', '#4a130c', 5) +
    stroke('M-4 282L50 268', gold[400], 9) +
    lantern(184, 176, 1);
  const body =
    path('M0 0H750V500H0Z', '#2b1a12') +
    `<g clip-path="url(#window)">${path('M0 0H750V500H0Z', 'url(#sky)')}${hills.body}${pine(520, 360, 1, mood.near, 2)}</g>\n` +
    `<circle cx="375" cy="220" r="176" fill="none" stroke="${ink[900]}" stroke-width="20"/>\n` +
    `<circle cx="375" cy="220" r="170" fill="none" stroke="${gold[500]}" stroke-width="3"/>\n` +
    mirrored(750, side);
  const defs =
    lampDef(mood) +
    hills.defs +
    lin(
      'sky',
      mood.sky.slice(0, 4).map((color, i) => [0.1 + i * 0.17, color]),
    ) +
    `<clipPath id="window"><circle cx="375" cy="220" r="172"/></clipPath>`;
  return fadedFoot(750, 500, 0.78, { body, defs });
}

/** 300 x 220: a golden flower around a red disc, on clouds. */
function crest() {
  const petal = i =>
    `<g transform="rotate(${i * 30} 150 108)">${shape('M128 44Q128 18 150 6Q172 18 172 44Z', 'url(#gold)')}</g>\n`;
  const body =
    times(12, petal).join('') +
    `<circle cx="150" cy="108" r="78" fill="url(#gold)" stroke="${ink[900]}" stroke-width="3"/>\n` +
    `<circle cx="150" cy="108" r="66" fill="url(#red)" stroke="${ink[900]}" stroke-width="2"/>\n` +
    mirrored(300, cloud(74, 196, 0.5, gold[200], 1));
  return svg(
    300,
    220,
    body,
    lin('gold', [
      [0, gold[200]],
      [1, gold[500]],
    ]) +
      lin('red', [
        [0, cinnabar[400]],
        [1, cinnabar[600]],
      ]),
  );
}

export const pictures = {
  'vip-room': { size: [750, 500], scale: 1.2, large: true, draw: bestRoom },
  'vip-crest': { size: [300, 220], scale: 1.5, draw: crest },
};

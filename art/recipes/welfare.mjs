// The banners of the welfare pages, and the light of the selected tab.
import { drawings, glow, loop, motes } from '../lib/effects.mjs';
import { person } from '../lib/people.mjs';
import { hero } from '../lib/portrait.mjs';
import { garland, hall, join, lampDef, MOOD, mountains } from '../lib/scenery.mjs';
import { lin, mix, notch, path, placed, stroke, svg, T } from '../lib/svg.mjs';

/** Heading, time of day and host of each page. */
const BANNERS = {
  streak: ['常来常往', MOOD.dawn, 1021304],
  daily: ['今日加菜', MOOD.ember, 1020401],
  rebate: ['礼尚往来', MOOD.night, 1021316],
};

/** 720 x 320. The lower left is left free for the page's own texts. */
function banner(page) {
  const [heading, mood, host] = BANNERS[page];
  const frame = notch(2, 2, 716, 316, 12);
  const { body, defs } = join(
    {
      defs:
        lampDef(mood) +
        lin(
          'sky',
          mood.sky.map((color, i) => [i / mood.sky.length, color]),
        ),
    },
    path(frame, 'url(#sky)'),
    mountains('far', page, 720, 250, 130, mix(mood.far, mood.haze, 0.2), mood.haze, { len: 140 }),
    mountains('near', `${page} near`, 720, 320, 100, mix(mood.far, mood.near, 0.6), mood.far),
    hall(420, 330, 220, mood),
    garland(380, -6, 730, 10, 36, 5),
    placed(hero(person(host)), { x: 456, y: 2, w: 250 }),
    placed(drawings.band(440, 100), { x: 8, y: 16 }),
    placed(drawings.lettering(heading, 72), { x: 56, y: 14, w: 340 }),
  );
  const framed = `<g clip-path="url(#frame)">\n${body}</g>\n${stroke(frame, T.gold[400], 3)}`;
  return svg(720, 320, framed, `${defs}<clipPath id="frame"><path d="${frame}"/></clipPath>`);
}

export const pictures = { 'welfare-banner': { size: [720, 320], scale: 1.2, draw: banner } };

export const effects = {
  // "play2" lies behind the tab's picture, "play1" over it.
  'Common/Ani/shanghao/ui_mrtm': () => ({
    play1: loop(3, motes({ w: 110, h: 80, count: 6 })),
    play2: loop(2.4, glow({ size: 130 })),
  }),
};

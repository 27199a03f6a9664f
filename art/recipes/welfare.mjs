// The banners of the welfare pages, and the light of the selected tab.
import { drawings, glow, loop, motes } from '../lib/effects.mjs';
import { person } from '../lib/people.mjs';
import { hero } from '../lib/portrait.mjs';
import { lin, notch, path, placed, stroke, svg, T } from '../lib/svg.mjs';
import { offerPlace } from './places/offers.mjs';

/** Heading, place and host of each page. */
const BANNERS = {
  streak: ['常来常往', 'threshold', 1021304],
  daily: ['今日加菜', 'steamers', 1020401],
  rebate: ['礼尚往来', 'presents', 1021316],
};

/** 720 x 320. The lower left is left free for the page's own texts. */
function banner(page) {
  const [heading, name, host] = BANNERS[page];
  const frame = notch(2, 2, 716, 316, 12);
  const { body, defs } = offerPlace(name);
  const shade = lin(
    'shade',
    [
      [0, T.ink[900], 0.7],
      [0.6, T.ink[900], 0],
    ],
    'h',
  );
  const parts =
    `<g transform="scale(.96) translate(0 -78)">\n${body}</g>` +
    path(frame, 'url(#shade)') +
    placed(hero({ ...person(host), seal: false, back: false }), { x: 456, y: 2, w: 250 }) +
    placed(drawings.band(440, 100), { x: 8, y: 16 }) +
    placed(drawings.lettering(heading, 72), { x: 56, y: 14, w: 340 });
  const framed = `<g clip-path="url(#frame)">\n${parts}</g>\n${stroke(frame, T.gold[400], 3)}`;
  return svg(720, 320, framed, `${defs}${shade}<clipPath id="frame"><path d="${frame}"/></clipPath>`);
}

export const pictures = { 'welfare-banner': { size: [720, 320], scale: 1.2, draw: banner } };

export const effects = {
  // "play2" lies behind the tab's picture, "play1" over it.
  'Common/Ani/shanghao/ui_mrtm': () => ({
    play1: loop(3, motes({ w: 110, h: 80, count: 6 })),
    play2: loop(2.4, glow({ size: 130 })),
  }),
};

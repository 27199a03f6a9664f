// Pictures of the mailbox: the post station with its kites, envelopes, the parcel, the wash on a sheet of letter paper.
import { disc, pen, word } from '../lib/shapes.mjs';
import { lin, mix, stroke, svg, T } from '../lib/svg.mjs';
import { fadedFoot, wash } from '../lib/wash.mjs';
import { birds, fog, hall, lampDef, lantern, MOOD, mountains, pine } from '../lib/scenery.mjs';

const { ink, paper, gold, cinnabar, celadon, mist } = T;

const shape = pen(3);
const place = (x, y, scale, angle, body, opacity = 1) =>
  `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${scale})" opacity="${opacity}">\n${body}</g>\n`;

/** An upright envelope with a red address strip, centred on the origin. */
const cover = (top = -42) =>
  shape(`M-27 ${top}H27V42H-27Z`, paper[200]) +
  shape(`M-12 ${top + 10}H12V33H-12Z`, cinnabar[500], 0) +
  word('信', 0, (top + 43) / 2, 24, paper[50]);

/** A swallow kite, 200 wide, centred on the origin. */
function kite(color) {
  const half =
    shape('M2 14L14 10Q24 50 42 88Q14 70 0 36Z', ink[700], 2) +
    stroke('M11 32Q18 54 30 73', paper[100], 3) +
    shape('M6 -24C34 -48 74 -48 100 -30C88 4 46 18 10 10Z', paper[50], 2) +
    shape('M6 -24C34 -48 74 -48 100 -30L96 -20C68 -34 38 -32 10 -12Z', ink[700], 0) +
    stroke('M90 -16L70 -20M82 -7L64 -14M71 0L58 -8', ink[700], 4) +
    disc(38, -9, 13, color) +
    disc(38, -9, 5, gold[200]);
  return (
    `${half}<g transform="scale(-1 1)">\n${half}</g>\n` +
    shape('M0 -58C18 -56 18 -34 15 -22C20 0 12 26 0 38C-12 26 -20 0 -15 -22C-18 -34 -18 -56 0 -58Z', paper[50], 2) +
    shape('M0 -58C14 -57 17 -45 16 -36Q8 -50 0 -40Q-8 -50 -16 -36C-17 -45 -14 -57 0 -58Z', ink[700], 0) +
    disc(-7, -36, 3, ink[900]) +
    disc(7, -36, 3, ink[900]) +
    shape('M-4 -30H4L0 -22Z', cinnabar[400], 0) +
    stroke('M-12 -6Q0 2 12 -6M-10 6Q0 14 10 6M-6 18Q0 24 6 18', color, 4)
  );
}
const courier = color =>
  kite(color) + stroke('M0 36Q4 70 -4 98', cinnabar[400], 2) + place(-10, 124, 0.62, 14, cover());

function postStation() {
  const mood = MOOD.dusk;
  const string = d => stroke(d, paper[100], 1.2);
  return fadedFoot(
    750,
    480,
    0.76,
    {
      defs:
        lampDef(mood) +
        lin('dusk', [
          [0, mood.sky[0]],
          [0.3, mood.sky[1]],
          [0.58, mood.sky[2]],
          [0.78, mood.sky[3]],
        ]),
    },
    '<path d="M0 0H750V480H0Z" fill="url(#dusk)"/>\n',
    '<circle cx="392" cy="150" r="190" fill="url(#lamp)" opacity=".55"/>\n' + disc(392, 150, 84, mood.sun),
    mountains('far', 'post2', 750, 330, 170, mix(mood.far, mood.haze, 0.25), mood.haze, { len: 150 }),
    fog('mist', 330, 338, 460, 44, mood.haze, 0.9),
    mountains('near', 'post5', 750, 410, 150, mix(mood.far, mood.near, 0.55), mood.far, { len: 210 }),
    birds(60, 200, mood.near, 0.8),
    string('M372 134Q470 270 590 262') + string('M196 168Q360 320 590 266') + string('M560 66Q548 170 596 230'),
    place(196, 168, 0.42, -20, courier(celadon[400]), 0.9),
    place(560, 66, 0.3, 10, courier(gold[400]), 0.8),
    place(372, 134, 0.92, -14, courier(cinnabar[400])),
    shape('M430 480Q440 400 486 376Q560 352 750 356V480Z', mood.near, 0),
    pine(738, 350, 1.05, mood.near, 3),
    hall(630, 358, 190, mood, { floors: 2 }),
    lantern(546, 312, 0.7) + lantern(714, 312, 0.7),
    stroke('M494 384V250M494 262H452', ink[800], 4),
    shape('M454 264H488V330L471 320L454 330Z', cinnabar[500], 1.5) + word('驿', 471, 291, 28, paper[50]),
  );
}

/** 104 x 104; `state` is "sealed" or "open". */
function envelope(state) {
  const sealed =
    cover() +
    shape('M-27 -42H27L20 -34H-20Z', paper[300], 2) +
    disc(19, 29, 12, ink[900]) +
    disc(19, 29, 9.5, gold[300]) +
    disc(19, 29, 4, gold[500]);
  const sheet =
    shape('M-23 -32H23V28H-23Z', paper[50]) + stroke('M13 -23V10M4 -23V4M-5 -23V12M-14 -23V-6', ink[500], 2.5);
  const open = place(4, -11, 1, 9, sheet) + cover(-12);
  return svg(104, 104, place(52, 52, 1, state === 'open' ? -6 : 10, state === 'open' ? open : sealed));
}

/** 72 x 72: a knotted cloth bundle. */
const parcel = () =>
  svg(
    72,
    72,
    shape('M34 24C22 22 12 14 14 6C26 4 33 14 36 21C39 14 46 4 58 6C60 14 50 22 38 24Z', cinnabar[400], 2.5) +
      shape('M30 24C14 28 4 42 7 54C10 66 26 67 36 67S62 66 65 54C68 42 58 28 42 24Z', cinnabar[500], 2.5) +
      stroke('M31 28Q18 36 15 50M41 28Q54 36 57 50', cinnabar[300], 2) +
      shape('M29 20H43L42 29H30Z', gold[300], 2) +
      shape('M36 37L48 49L36 61L24 49Z', gold[300], 1.5) +
      word('礼', 36, 49, 15, cinnabar[600]),
  );

const letterWash = () =>
  wash(
    632,
    260,
    '.42',
    [
      [0, '#000'],
      [0.08, '#fff'],
      [0.45, '#fff'],
      [0.9, '#000'],
    ],
    disc(236, 96, 26, cinnabar[300]),
    mountains('far', 'sheet1', 632, 170, 120, mist[300], paper[100], { len: 110 }),
    mountains('near', 'sheet4', 632, 205, 80, mist[500], paper[100], { len: 140 }),
    birds(290, 90, mist[600], 0.7),
  );

export const pictures = {
  'post-station': { size: [750, 480], scale: 1.5, large: true, draw: postStation },
  'letter-wash': { size: [632, 260], scale: 1, draw: letterWash },
  envelope: { size: [104, 104], scale: 2.5, draw: envelope },
  parcel: { size: [72, 72], draw: parcel },
};

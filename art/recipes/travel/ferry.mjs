// The landing where somebody waits when nobody comes along.
import { birds, boat, fog, hall, lantern, MOOD, mountains, ripples, scene, sky, willow } from '../../lib/scenery.mjs';
import { lin, mix, path, r, stroke, T, times } from '../../lib/svg.mjs';

const { ink, paper } = T;
/**
 * The mountains, the mist, the river and the ripples hang on this height. The pier, the boats and
 * the hall have numbers of their own and don't follow when it changes.
 */
const SHORE = 610;

/** Planks that run from the viewer out into the river, with posts on both sides. */
function pier(m) {
  const [far, near] = [760, 1480];
  // The x of the pier's edge at height y, with side -1 for left and 1 for right. Half the width
  // grows from 90 at the far end to 320 at the near one; at y = 1120 it is 205, so the edges lie
  // at 170 and 580.
  const at = (y, side) => 375 + side * (90 + ((y - far) / (near - far)) * 230);
  const wood = mix('#8a6a48', m.near, 0.25);
  // The power above 1 widens the gaps towards the viewer: the first joints lie at 760, 772 and
  // 795, the last at 1409.
  const rows = times(15, i => far + (near - far) * (i / 15) ** 1.5);
  // Dividing by 4.6 and not by 4 keeps the last pair well short of the near end, at about 1156.
  // The pairs run from far to near, so nearer posts cover farther ones.
  const posts = times(4, i => far + (near - far) * (i / 4.6) ** 1.4).flatMap((y, i) =>
    [-1, 1].map(side => {
      // The scale rises by 0.45 a pair, from 1 to 2.35, so the posts grow from 18 to about 42
      // wide.
      const [x, k] = [at(y, side), 1 + i * 0.45];
      return path(
        `M${r(x - 9 * k)} ${r(y + 50 * k)}V${r(y - 44 * k)}q${r(9 * k)} ${r(-9 * k)} ${r(18 * k)} 0V${r(y + 50 * k)}Z`,
        mix(wood, ink[900], 0.35),
        `stroke="${ink[900]}" stroke-width="3"`,
      );
    }),
  );
  return (
    path(`M${at(far, -1)} ${far}H${at(far, 1)}L${at(near, 1)} ${near}H${at(near, -1)}Z`, wood) +
    stroke(rows.map(y => `M${r(at(y, -1))} ${r(y)}H${r(at(y, 1))}`).join(''), mix(wood, ink[900], 0.55), 3) +
    posts.join('')
  );
}

/**
 * Painted from the sky forwards. The narrow band of ripples from 380 to 560 is the sun's
 * reflection and has its middle at 470, the sun's own x, so the two move together. The lantern
 * hangs at the end of the pole's arm, at 292, and the willow closes the view in front of
 * everything.
 */
const ferry = m => [
  sky(m, 470, 430, 108, 750),
  mountains('far', 'ferry', 750, SHORE, 250, m.far, m.haze, { len: 240 }),
  birds(210, 350, m.near),
  fog('mist', 375, SHORE, 700, 70, m.haze),
  {
    defs: lin('river', [
      [0, mix(m.sky[3], m.far, 0.25)],
      [0.4, mix(m.far, m.sky[1], 0.4)],
      [1, mix(m.near, m.far, 0.35)],
    ]),
  },
  path(`M0 ${SHORE}H750V1480H0Z`, 'url(#river)'),
  ripples(380, 560, SHORE + 6, 960, m.sun, 'sun', 70),
  ripples(0, 750, SHORE + 20, 1300, paper[100], 'ferry', 60),
  boat(120, 700, 0.9, m.near),
  boat(640, 660, 0.5, mix(m.near, m.far, 0.4)),
  path(`M520 800Q620 730 760 740V900Q620 880 520 800Z`, mix(m.near, m.far, 0.3)),
  hall(690, 780, 230, m, { t: 0.08 }),
  pier(m),
  stroke('M246 800V560H292', mix(m.near, ink[900], 0.4), 8),
  lantern(290, 566, 1.1),
  willow(30, 20, 560, mix(m.near, '#5b7d5a', 0.35), 7, 30),
];

export const pictures = { 'scene/ferry': scene(MOOD.dawn, ferry) };

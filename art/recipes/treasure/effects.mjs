// The light of treasures: on their cards, as they grow, and as they are drawn.
import { beam, burst, flame, gather, glint, glow, into, loop, motes, rays, ring, sparks } from '../../lib/effects.mjs';

/** `play2` lies behind an activated treasure, `play1` over an awakened one. */
const cardLight = color => () => ({
  play2: loop(4, glow({ size: 210, color, alpha: 0.6 })),
  play1: loop(4, motes({ w: 170, h: 150, color, count: 7, size: 26, rise: 30 })),
});

const activation = () =>
  Object.fromEntries(
    Object.entries({ lu: 'q2', lan: 'q3', zi: 'q4', huan: 'q5' }).flatMap(([name, color]) => {
      const light = loop(6, rays({ size: 460, color }), motes({ w: 300, color, count: 10 }));
      return [
        [`${name}1`, [into(light), burst({ size: 420, color })]],
        [`${name}2`, light],
      ];
    }),
  );

/** Drawn large, since the screen scales it by the quality, down to a tenth. It must show within 0.15 s. */
const find = (color, size) => [
  burst({ size, color, seconds: 0.6 }),
  glow({ size: size * 0.5, color, seconds: 1.5 }),
  glint({ size: size * 0.5, color, seconds: 1.5 }),
];

export const effects = {
  'TreasureEquip/Ani/juexingtubiao_lan': cardLight('q3'),
  'TreasureEquip/Ani/juexingtubiao_zi': cardLight('q4'),
  'TreasureEquip/Ani/juexingtubiao_huan': cardLight('q5'),
  'TreasureEquip/Ani/zhenbaojihuo': activation,
  // A lamp is lit, a lamp burns, and the five pour into the treasure.
  'TreasureEquip/Ani/zhenbaoshengjijiemian': () => ({
    p1: [burst({ size: 150, color: 'fire', y: -16, seconds: 0.25 })],
    p2: loop(2, glow({ size: 110, color: 'fire', y: -18 }), flame({ size: 54 })),
    p3: [
      gather({ size: 560, color: 'fire', seconds: 0.45 }),
      beam({ y: 120, h: 420, at: 0.35, seconds: 0.6 }),
      ring({ size: 560, at: 0.4 }),
      sparks({ size: 520, at: 0.4, seconds: 0.55 }),
    ],
  }),
  'TreasureEquip/Ani/tanbaojiemian': () => ({
    play_lv: find('q2', 1500),
    play_lan: find('q3', 1000),
    play_zi: find('q4', 700),
    play_huang: find('q5', 760),
    play_fense: find('q6', 760),
    play_hongse: find('q7', 860),
  }),
  'TreasureEquip/Ani/dust': () => ({
    box: [-345, -320, 690, 640],
    idle: loop(8, motes({ w: 620, h: 520, count: 14, size: 22, rise: 50 })),
  }),
};

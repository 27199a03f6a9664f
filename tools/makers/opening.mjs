// The moving pictures of the opening choices: the place behind them, the rain, the questions, the spark of a chosen
// answer, and the chest that opens at their end.
import fs from 'node:fs';
import { svg, T } from '../../art/lib/svg.mjs';
import { draw } from '../lib/art.mjs';
import { pack } from '../lib/atlas.mjs';

const BUNDLE = 'AccompanyGift';
const DROPS = 16;

const rain = svg(4, 90, `<path d="M2 0V90" stroke="${T.paper[50]}" stroke-width="2" opacity=".5"/>`);
const spark = svg(
  440,
  110,
  `<path d="M14 30Q120 4 220 12T426 34Q440 60 420 84Q300 106 190 98T18 84Q2 56 14 30Z" fill="${T.gold[200]}" opacity=".8"/>`,
);
/**
 * Twelve wedges, each turned 30 degrees further about the middle at 210, 210, so they close the
 * full circle.
 */
const rays = svg(
  420,
  420,
  Array.from(
    { length: 12 },
    (_, i) =>
      `<path d="M210 210L198 4H222Z" fill="${T.gold[200]}" opacity=".5" transform="rotate(${i * 30} 210 210)"/>`,
  ).join(''),
);

const key = (slot, prop, keys) => ({ slot, prop, keys });
/**
 * Both axes get the same keys, so a picture keeps its proportions.
 */
const scale = (bone, keys, ease) => ['scaleX', 'scaleY'].map(prop => ({ bone, prop, keys, ease }));

/**
 * Writes five skeletons one after another, four into BUNDLE and the chest into Travel, each
 * through figure with its pictures and its data.
 */
export async function make(output) {
  // From the name of a question's picture to its text. Rows that repeat a TitleIcon fall together
  // and the last text wins, so each picture is drawn once.
  const questions = new Map(
    JSON.parse(fs.readFileSync('assets/JsonConfig/tables/beforehand.json', 'utf8')).map(row => [
      row.TitleIcon,
      row.TitleText,
    ]),
  );
  // The keys of pictures must be the names that the slots in data use. The pack is named by the
  // last part of the path: "Ani/piantou_bg" gives "piantou_bg".
  const figure = async (bundle, path, pictures, data) => {
    await pack(
      output,
      bundle,
      path.split('/').at(-1),
      Object.entries(pictures).map(([name, picture]) => ({ path: `${path}/${name}`, ...picture })),
    );
    output.put(bundle, path, 'skeleton', 'json', JSON.stringify(data));
  };
  const place = async name => ({ svg: await draw(`scene/${name}`), scale: 1, alone: true });

  // The court is set from the start and stays; only the snow changes. play1 fades the snow out and
  // then empties its slot, play2 sets it again and fades it in. The keys address the snow as slot
  // 1, so the order of the two names matters.
  await figure(
    BUNDLE,
    'Ani/piantou_bg',
    { court: await place('court'), snow: await place('snow') },
    {
      box: [-375, -812, 750, 1624],
      bones: [{ name: 'place' }],
      slots: ['court', 'snow'].map((name, i) => ({
        name,
        bone: 0,
        ...(i ? {} : { picture: name }),
        pictures: { [name]: { w: 750, h: 1624 } },
      })),
      animations: {
        play1: {
          seconds: 0.5,
          tracks: [
            key(1, 'picture', [
              [0, 'snow'],
              [0.5, null],
            ]),
            key(1, 'alpha', [
              [0, 1],
              [0.5, 0],
            ]),
          ],
        },
        play2: {
          seconds: 0.5,
          tracks: [
            key(1, 'picture', [[0, 'snow']]),
            key(1, 'alpha', [
              [0, 0],
              [0.5, 1],
            ]),
          ],
        },
      },
    },
  );

  // Steps of 277 within 720 scatter the drops without chance, so each build gives the same rain:
  // the first four stand at -360, -83, 194 and -249. No x leaves the range -360 to 359, inside the
  // box of 375 to each side.
  const drops = Array.from({ length: DROPS }, (_, i) => ({ name: `drop${i}`, x: -360 + ((i * 277) % 720), y: 760 }));
  await figure(
    BUNDLE,
    'Ani/piantou_hj',
    { drop: { svg: rain } },
    {
      box: [-375, -812, 750, 1624],
      bones: drops,
      slots: drops.map(({ name }, bone) => ({ name, bone, picture: 'drop', pictures: { drop: { w: 4, h: 90 } } })),
      animations: { play1: { seconds: 1.6, tracks: drops.map((_, bone) => fall(bone)) } },
    },
  );

  // The text finds the recipe, as "question/" and the text, while TitleIcon names the picture and,
  // below, its animation.
  const written = await Promise.all(
    [...questions].map(async ([name, text]) => [name, { svg: await draw(`question/${text}`) }]),
  );
  // One slot serves all questions and is empty at rest. Each animation puts in the picture of its
  // own name, so a question is shown by playing its TitleIcon.
  await figure(BUNDLE, 'Ani/piantou_bt', Object.fromEntries(written), {
    box: [-350, -60, 700, 120],
    bones: [{ name: 'line' }],
    slots: [
      {
        name: 'words',
        bone: 0,
        pictures: Object.fromEntries([...questions.keys()].map(name => [name, { w: 700, h: 120 }])),
      },
    ],
    animations: Object.fromEntries(
      [...questions.keys()].map(name => [
        name,
        {
          seconds: 0.5,
          tracks: [
            key(0, 'picture', [[0, name]]),
            ...scale(
              0,
              [
                [0, 1.08],
                [0.5, 1],
              ],
              'quadOut',
            ),
          ],
        },
      ]),
    ),
  });

  // The spark grows from 0.8 to 1.25 of its size while it fades to nothing, so the end of the
  // animation leaves nothing to be seen.
  await figure(
    BUNDLE,
    'Ani/piantou_bq',
    { spark: { svg: spark } },
    {
      box: [-220, -55, 440, 110],
      bones: [{ name: 'spark' }],
      slots: [{ name: 'spark', bone: 0, picture: 'spark', pictures: { spark: { w: 440, h: 110 } }, add: 1 }],
      animations: {
        play1: {
          seconds: 0.6,
          tracks: [
            ...scale(
              0,
              [
                [0, 0.8],
                [0.6, 1.25],
              ],
              'quadOut',
            ),
            key(0, 'alpha', [
              [0, 1],
              [0.6, 0],
            ]),
          ],
        },
      },
    },
  );

  // The chest rocks until 0.6 and then swells to 1.15 and settles at 1.1. Its scale has a key of 1
  // at 0.6 to hold the size while it rocks, and the alpha of the rays has a key of 0 there to keep
  // them hidden until then. The rays turn by 30 degrees, the space between two of them. Both bones
  // sit at 160, the middle of a box that is 320 high.
  await figure(
    'Travel',
    'spine/jinbaoxiang_fx/jinbaoxiang_fx',
    { chest: { svg: await draw('treasure/宝箱') }, rays: { svg: rays } },
    {
      box: [-160, 0, 320, 320],
      bones: [
        { name: 'rays', y: 160 },
        { name: 'chest', y: 160 },
      ],
      slots: [
        { name: 'rays', bone: 0, pictures: { rays: { w: 420, h: 420 } }, add: 1 },
        { name: 'chest', bone: 1, picture: 'chest', pictures: { chest: { w: 320, h: 320 } } },
      ],
      animations: {
        show: {
          seconds: 1.4,
          tracks: [
            {
              bone: 1,
              prop: 'angle',
              keys: [
                [0, 0],
                [0.15, 5],
                [0.3, -5],
                [0.45, 4],
                [0.6, 0],
              ],
              ease: 'sineInOut',
            },
            ...scale(
              1,
              [
                [0, 1],
                [0.6, 1],
                [0.8, 1.15],
                [1.4, 1.1],
              ],
              'backOut',
            ),
            key(0, 'picture', [[0.6, 'rays']]),
            key(0, 'alpha', [
              [0, 0],
              [0.6, 0],
              [0.9, 1],
              [1.4, 0.8],
            ]),
            {
              bone: 0,
              prop: 'angle',
              keys: [
                [0.6, 0],
                [1.4, 30],
              ],
            },
          ],
        },
      },
    },
  );
}

/** Each begins somewhere else on its way down, and starts again at the top. */
function fall(bone) {
  // Twice the 760 at which the drops' bones stand, so a fall ends as far below the middle as it
  // began above.
  const way = 1520;
  // The share of the way already behind the drop at time 0. Steps of 37 within 100 give the 16
  // drops different shares: 0, 0.37, 0.74, 0.11 and so on.
  const begun = ((bone * 37) % 100) / 100;
  // When the drop reaches the bottom, in hundredths of a second. For drop 1 that is 0.63 of 1.6
  // seconds, rounded to 1.01.
  const turn = Math.round((1 - begun) * 160) / 100;
  // Drop 1 runs from -562 to -1520 at 1.01, is back at 0 a thousandth later, so that the way up is
  // not seen, and is at -562 again at 1.6, where the animation can repeat without a jump.
  return {
    bone,
    prop: 'y',
    keys: [
      [0, -way * begun],
      [turn, -way],
      [turn + 0.001, 0],
      [1.6, -way * begun],
    ].map(([t, y]) => [t, Math.round(y)]),
  };
}

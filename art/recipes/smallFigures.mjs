// The small figures on maps and in lists: the player's looks, people on the road, and the pets.
import { group, loop, sprite, wave } from '../lib/effects.mjs';
import { figure } from '../lib/figure.mjs';
import { person } from '../lib/people.mjs';
import { INK } from '../lib/ink.mjs';
import { hero } from '../lib/portrait.mjs';
import { lin, path, stroke, svg, T } from '../lib/svg.mjs';

const FOLDER = 'Common/Ani/pet';

const keeper = () => person(1020001);
/**
 * Fields of `look` that are not named keep the values of `who`. Both objects are new, so the
 * person passed in is not changed.
 */
const like = (who, look, color = who.color) => ({ ...who, color, look: { ...who.look, ...look } });

/** Code shows these at a fifth of their size. */
const PLAYERS = {
  player_m: keeper,
  player_f: () => like(keeper(), { body: 'woman', hat: 'flower', mood: 1 }, '#c9604f'),
  player_road: () => like(keeper(), { hat: 'straw', robe: 'rag', weapon: 'staff', long: false }, '#a8894f'),
};

/** Code shows these at half their size. */
const PEOPLE = {
  // This figure and the next are described in place; the rest of the list comes from `person` by
  // number. All are functions, so nobody is looked up before a figure is drawn.
  laodao: () => ({
    faction: 2,
    seed: '1gfts',
    color: '#8fa6b8',
    look: { body: 'elder', hat: 'crown', weapon: 'gourd', hair: 'white', mood: 0 },
  }),
  daozai: () => ({
    faction: 5,
    seed: '7v2w',
    look: { body: 'man', hat: 'band', robe: 'rag', weapon: 'blade', beard: 'stubble', mood: 2, long: false },
  }),
  ...Object.fromEntries(
    Object.entries({
      huamurongQ: 1020602,
      hanningziQ: 1020202,
      huaqingyuanQ: 1020601,
      lanfenghuanQ: 1020801,
      lingyunwuQ: 1021102,
      luogangQ: 1020701,
      muwanqingQ: 1020702,
      susuQ: 1021304,
      temuerQ: 1021101,
      wangrongQ: 1021002,
      xiaolengQ: 1020501,
      zhaohaoQ: 1021201,
      chongrenzhenrenQ: 1020201,
      chenghuanQ: 1020301,
    }).map(([name, id]) => [name, () => person(id)]),
  ),
};

/**
 * Returns pairs of a path and a function, and the figure is built when that function is called.
 * `options` is spread last and could override `small`.
 */
const small = (people, options) =>
  Object.entries(people).map(([name, who]) => [`${FOLDER}/${name}`, () => figure(who(), { small: true, ...options })]);

/** Places over the head for a name and a title, which hold still while the figure moves. */
function withPlates(made) {
  // These arrays belong to the finished figure and are extended in place, so a second call on the
  // same figure would add the plates twice. The heights 690 and 800 clear the 640 given to the
  // players. Up is positive here, while the sprites of the pets count it as negative.
  const { bones, slots } = made.skeleton;
  for (const [name, y] of Object.entries({ bn_name: 690, bn_title: 800 })) {
    // The slot must be added before its bone: `bones.length` is then the index that the bone is
    // about to get. With 20 bones, `bn_name` gets 20 and `bn_title` 21. The new bones name no
    // parent, which is why they do not follow the body.
    slots.push({ name, bone: bones.length });
    bones.push({ name, x: 0, y, angle: 0 });
  }
  return made;
}

/**
 * Players get plates, other people do not. The wrapper calls `make` inside its own function, so
 * building still waits until the figure is wanted.
 */
export const figures = Object.fromEntries([
  ...small(PLAYERS, { height: 640, pixels: 1.6 }).map(([name, make]) => [name, () => withPlates(make())]),
  ...small(PEOPLE, { height: 256, pixels: 1.1 }),
]);

/**
 * `draw` receives a key of `PLAYERS`, and a name that is not there would throw. The spread goes
 * first so that `head` and `seal` win over the person's own values.
 */
export const pictures = {
  'player-face': { size: [120, 120], scale: 1.5, draw: name => hero({ ...PLAYERS[name](), head: true, seal: false }) },
};

const EDGE = `stroke="${INK}" stroke-width="2.4" stroke-linejoin="round"`;
const [FUR, SHADE, CREAM] = ['#dc9c4e', '#a9692c', T.paper[50]];
/**
 * The body and the head are separate SVG documents and both fill with `url(#fur)`, so both need
 * this definition passed in.
 */
const coat = lin('fur', [
  [0, '#e8b066'],
  [1, '#c9843a'],
]);

/**
 * Parts that come in one colour are finished drawings, made once. `leg` and `ear` are functions of
 * the fill because the far side of the dog uses a darker one.
 */
const DOG = {
  body: svg(
    104,
    64,
    path('M8 30Q8 6 40 8L74 6Q98 8 98 34Q96 58 70 58H34Q8 56 8 30Z', 'url(#fur)', EDGE) +
      path('M36 56Q52 42 74 44Q84 30 96 32Q95 56 70 56.5Z', CREAM),
    coat,
  ),
  // The outline is a separate open stroke and not `EDGE`: it leaves out the top, so no line
  // crosses the place where the leg meets the body.
  leg: fill =>
    svg(
      30,
      44,
      path('M5 6Q13 -1 21 6L20 30Q28 32 27 41H7Z', fill) +
        path('M7 30H20Q28 32 27 41H7Z', CREAM) +
        stroke('M5 10L7 41H27Q28 32 20 30L21 10', INK, 2.4, 'stroke-linejoin="round"'),
    ),
  tail: svg(
    48,
    50,
    path('M30 47Q4 42 4 22Q6 3 26 4Q44 6 43 21Q40 33 28 30Q30 38 40 38Z', FUR, EDGE) +
      path('M26 6Q42 8 41 21Q38 30 29 28Q20 22 26 6Z', CREAM) +
      stroke('M28 30Q20 26 24 18', INK, 2),
  ),
  ear: fill =>
    svg(
      32,
      36,
      path('M3 33Q2 12 14 3Q28 14 29 33Z', fill, EDGE) + path('M10 30Q10 18 15 12Q21 19 22 30Z', T.cinnabar[300]),
    ),
  head: svg(
    96,
    84,
    path('M6 40Q6 6 44 5Q74 5 80 32Q93 36 92 48Q90 72 48 73Q6 72 6 40Z', 'url(#fur)', EDGE) +
      path('M24 54Q38 40 56 44Q66 32 80 34Q91 38 90.5 48Q88 71 48 71.5Q28 70 24 54Z', CREAM) +
      [42, 68]
        .map(
          x =>
            `<ellipse cx="${x}" cy="33" rx="4.4" ry="5.6" fill="${INK}"/><circle cx="${x + 1.4}" cy="31" r="1.7" fill="#fff"/><ellipse cx="${x - 1}" cy="20" rx="4.5" ry="3" fill="${CREAM}"/>`,
        )
        .join('') +
      path('M63 57Q63 70 70 70Q77 69 75 56Z', T.cinnabar[300], `stroke="${INK}" stroke-width="1.6"`) +
      path('M68 41Q76 38 82 41Q80 49 75 49Q70 48 68 41Z', INK) +
      stroke('M75 49Q72 60 56 54M75 49Q78 58 85 53', INK, 2) +
      `<ellipse cx="32" cy="47" rx="7" ry="4" fill="${T.cinnabar[400]}" opacity=".3"/>`,
    coat,
  ),
  scarf: svg(
    64,
    44,
    path('M4 4Q30 18 58 6L56 16L38 41L8 18Z', T.cinnabar[400], EDGE) +
      `<circle cx="38" cy="23" r="6.5" fill="${T.gold[300]}" ${EDGE}/>` +
      stroke('M38 24V29', INK, 1.6),
  ),
};

/** Looks to the right, as the people do. `stride`, `bounce` and `wags` are for one round of the loop. */
function dog({ stride, bounce, wags, nod }) {
  const part = (drawing, options, ...children) => sprite(drawing, { pixels: 2, ...options }, ...children);
  // The pivot lies close to the top of the drawing, so the leg swings from the hip. `phase` shifts
  // it within the round, and a `stride` of 0 holds it still.
  const leg = (x, fill, phase) =>
    part(DOG.leg(fill), { x, y: -40, pivot: [0.45, 0.05], angle: wave(-stride, stride, 1, phase) });
  // The swing runs from the resting angle to twice the nod below it: the far ear, with a nod of 4,
  // moves between 22 and 14 degrees. The phase of 0.2 keeps it out of step with the head.
  const ear = (x, fill, angle) =>
    part(DOG.ear(fill), { x, y: -50, pivot: [0.5, 0.85], angle: wave(angle, angle - nod * 2, 1, 0.2) });
  // The far legs come first, so the body covers their tops; the near legs follow the body. Front
  // and hind leg of one side are half a round apart, and the far side runs 0.1 behind the near
  // one. The inner group turns scarf, ears and head as one, and the head is last in it to hide
  // where the others join.
  return group(
    { y: wave(0, -bounce), angle: wave(bounce / 3, -bounce / 3, 1, 0.25) },
    leg(-20, SHADE, 0.1),
    leg(32, SHADE, 0.6),
    part(DOG.tail, { x: -40, y: -62, pivot: [0.72, 0.88], angle: wave(-14, 12, wags) }),
    part(DOG.body, { x: -2, y: -52, scaleY: wave(1, 1.03) }),
    leg(-32, FUR, 0),
    leg(20, FUR, 0.5),
    group(
      { x: 32, y: -66, angle: wave(-nod, nod) },
      part(DOG.scarf, { x: 2, y: 14 }),
      ear(22, SHADE, 22),
      ear(-18, FUR, -16),
      part(DOG.head, { x: 6, y: -26 }),
    ),
  );
}

/**
 * As with the dog's coat, body, neck and head are separate drawings, and each is given this
 * gradient for its `url(#down)`.
 */
const down = lin('down', [
  [0, '#fffdf4'],
  [1, '#ddd3bd'],
]);
const [BEAK, WEB] = ['#e8973a', '#c9732a'];

const GOOSE = {
  body: svg(
    108,
    68,
    path('M4 20Q18 30 32 15Q54 3 80 9Q103 17 102 38Q96 64 58 64Q16 62 4 20Z', 'url(#down)', EDGE) +
      path('M34 27Q58 15 82 28Q80 50 52 50Q34 46 34 27Z', '#efe7d4', EDGE) +
      stroke('M46 41Q58 44 70 36M44 33Q58 36 74 29', INK, 1.6),
    down,
  ),
  neck: svg(36, 70, path('M5 67Q3 34 10 4H27Q25 34 32 65Z', 'url(#down)', EDGE), down),
  head: svg(
    72,
    46,
    path('M4 25Q4 4 25 4Q42 4 44 19Q43 40 23 41Q5 40 4 25Z', 'url(#down)', EDGE) +
      path('M41 17Q66 19 68 27Q62 34 42 32Q46 24 41 17Z', BEAK, EDGE) +
      `<circle cx="30" cy="18" r="4" fill="${INK}"/><circle cx="31.2" cy="16.6" r="1.4" fill="#fff"/>` +
      stroke('M24 10Q30 8 35 12', INK, 2),
    down,
  ),
  leg: fill => svg(30, 32, path('M11 3H17V18L28 28H4L11 18Z', fill, EDGE)),
};

/** As the dog, but it looks down on everybody. */
function goose({ stride, bounce, nod }) {
  const part = (drawing, options, ...children) => sprite(drawing, { pixels: 2, ...options }, ...children);
  const leg = (x, fill, phase) =>
    part(GOOSE.leg(fill), { x, y: -28, pivot: [0.45, 0.05], angle: wave(-stride, stride, 1, phase) });
  // Neck and head come before the body, which covers the foot of the neck. The head turns by the
  // opposite of its group's angle: when the group is at -4 the head is at 4, so it stays level
  // while the neck sways. The two legs are half a round apart.
  return group(
    { y: wave(0, -bounce), angle: wave(-bounce / 2, bounce / 2, 1, 0.25) },
    leg(8, WEB, 0.5),
    leg(-8, BEAK, 0),
    group(
      { x: 27, y: -62, angle: wave(-nod, nod) },
      part(GOOSE.neck, { y: -24 }),
      part(GOOSE.head, { x: 8, y: -66, angle: wave(nod, -nod) }),
    ),
    part(GOOSE.body, { x: -4, y: -54, scaleY: wave(1, 1.03) }),
  );
}

export const effects = {
  // With `stride` and `bounce` at 0 the legs and the trunk rest, while tail, ears, head and
  // breathing go on. Four wags in 1.6 seconds make 0.4 seconds each, close to the single wag in
  // the 0.44 seconds of a run. `wags` should stay a whole number so that the tail ends a round
  // where it began.
  [`${FOLDER}/baichier`]: () => ({
    idle: loop(1.6, dog({ stride: 0, bounce: 0, wags: 4, nod: 3 })),
    run: loop(0.44, dog({ stride: 38, bounce: 9, wags: 1, nod: 4 })),
  }),
  // `goose` has no tail to move and takes no `wags`. Its nod is larger when it runs, 7 against 4.
  [`${FOLDER}/dae`]: () => ({
    idle: loop(2.2, goose({ stride: 0, bounce: 0, nod: 4 })),
    run: loop(0.5, goose({ stride: 34, bounce: 6, nod: 7 })),
  }),
};

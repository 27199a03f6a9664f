// The buildings of the world map. The words in a building's name choose what it looks like.
import { bridge, gate, hall, lampDef, lantern, MOOD, pagoda, pine } from '../lib/scenery.mjs';
import { lin, mix, path, rad, rng, stroke, svg } from '../lib/svg.mjs';

const mood = MOOD.dusk;
const { near, far, haze } = mood;
const SIZE = [300, 260];
/** Where the ground is on which they stand. */
const FLOOR = 206;

/** A hall below a crag. */
function crag(random) {
  const rock = mix(far, near, 0.3);
  const j = () => random.in(-9, 9);
  const outline = `M12 212L${48 + j()} ${150 + j()}L74 ${128 + j()}L${112 + j()} 44L${134 + j()} 30L${158 + j()} 66L176 ${112 + j()}L${204 + j()} 96L${230 + j()} 120L288 212Q150 236 12 212Z`;
  const cracks =
    'M118 60Q100 110 70 150M136 50Q140 100 120 160M160 80Q176 130 168 176M206 110Q214 150 240 186M92 130Q90 160 60 190';
  const light = lin('crag', [
    [0, rock],
    [1, mix(rock, haze, 0.55)],
  ]);
  return svg(
    ...SIZE,
    path(outline, 'url(#crag)') +
      stroke(cracks, mix(rock, '#000000', 0.4), 4, 'opacity=".35"') +
      hall(196, 204, 92, mood) +
      pine(108, 212, 0.62, near),
    `${light}\n${lampDef(mood)}`,
  );
}

const soil = rad('soil', [
  [0, near, 0.8],
  [1, near, 0],
]);
const onSoil = body =>
  svg(...SIZE, `<ellipse cx="150" cy="222" rx="148" ry="26" fill="url(#soil)"/>\n${body}`, lampDef(mood) + soil);

const grove = () =>
  pine(62, FLOOR, 0.8, near, 1) +
  pine(236, FLOOR, 0.9, near, 2) +
  hall(150, FLOOR, 130, mood) +
  pine(96, FLOOR + 10, 0.5, near, 3);

const house = (random, width) =>
  hall(150, FLOOR, width, mood, { floors: random() < 0.5 ? 2 : 1 }) +
  (random() < 0.7 ? pine(random() < 0.5 ? 44 : 256, FLOOR + 8, 0.6, near) : '') +
  lantern(70, 150, 0.6) +
  lantern(230, 150, 0.6);

/** The first whose words are in the name. */
const KINDS = [
  [/塔|阁|楼/, () => onSoil(pagoda(150, FLOOR, 128, mood, { floors: 3, tall: 0.42 }))],
  [/门|关|牌坊/, () => onSoil(gate(150, FLOOR, 210, mood))],
  [/桥|渡|湖|江/, () => onSoil(`<g transform="translate(38 128) scale(.4)">\n${bridge(110, 490, 150, mood)}</g>\n`)],
  [/山|崖|峰|谷|洞/, crag],
  [/林|竹|园|村/, () => onSoil(grove())],
  [/^/, (random, width) => onSoil(house(random, width))],
];

function building(name) {
  const random = rng(name);
  const width = random.in(170, 210);
  return KINDS.find(([words]) => words.test(name))[1](random, width);
}

export const pictures = { building: { size: SIZE, draw: building } };

import { bridge, gate, hall, lampDef, lantern, MOOD, pagoda, pine } from '../lib/scenery.mjs';
import { lin, mix, path, rad, rng, stroke, svg } from '../lib/svg.mjs';

/** A building of the world map, 300 x 260, chosen by the words in its name. */
function building(name, m = MOOD.dusk) {
  const R = rng(name),
    w = R.in(170, 210),
    n = m.near,
    y = 206;
  let o;
  if (/塔|阁|楼/.test(name)) o = pagoda(150, y, 128, m, { floors: 3, tall: 0.42 });
  else if (/门|关|牌坊/.test(name)) o = gate(150, y, 210, m);
  else if (/桥|渡|湖|江/.test(name))
    o = `<g transform="translate(38 128) scale(.4)">\n${bridge(110, 490, 150, m)}</g>\n`;
  else if (/山|崖|峰|谷|洞/.test(name)) {
    const c = mix(m.far, m.near, 0.3),
      j = () => R.in(-9, 9);
    o =
      path(
        `M12 212L${48 + j()} ${150 + j()}L74 ${128 + j()}L${112 + j()} 44L${134 + j()} 30L${158 + j()} 66L176 ${112 + j()}L${204 + j()} 96L${230 + j()} 120L288 212Q150 236 12 212Z`,
        'url(#crag)',
      ) +
      stroke(
        `M118 60Q100 110 70 150M136 50Q140 100 120 160M160 80Q176 130 168 176M206 110Q214 150 240 186M92 130Q90 160 60 190`,
        mix(c, '#000000', 0.4),
        4,
        'opacity=".35"',
      ) +
      hall(196, 204, 92, m) +
      pine(108, 212, 0.62, n);
    return svg(
      300,
      260,
      o,
      lin('crag', [
        [0, c],
        [1, mix(c, m.haze, 0.55)],
      ]) +
        '\n' +
        lampDef(m),
    );
  } else if (/林|竹|园|村/.test(name))
    o = pine(62, y, 0.8, n, 1) + pine(236, y, 0.9, n, 2) + hall(150, y, 130, m) + pine(96, y + 10, 0.5, n, 3);
  else
    o =
      hall(150, y, w, m, { floors: R() < 0.5 ? 2 : 1 }) +
      (R() < 0.7 ? pine(R() < 0.5 ? 44 : 256, y + 8, 0.6, n) : '') +
      lantern(70, 150, 0.6) +
      lantern(230, 150, 0.6);
  return svg(
    300,
    260,
    `<ellipse cx="150" cy="222" rx="148" ry="26" fill="url(#soil)"/>\n` + o,
    lampDef(m) +
      rad('soil', [
        [0, m.near, 0.8],
        [1, m.near, 0],
      ]),
  );
}

export const pictures = { building: { size: [300, 260], draw: name => building(name) } };

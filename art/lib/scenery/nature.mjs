// Sky, hills, water, plants and what moves among them.
import { lin, mix, path, r, rad, rng, stroke, times, T } from '../svg.mjs';

const { ink } = T;

/** A craggy skyline. Returns {d, tops}: closed path down to `foot`, and points to hang brush marks on. */
export function ridge(seed, W, y, amp, foot, { step = 13, len = 230, sharp = 1.7 } = {}) {
  const R = rng(seed),
    k = [];
  for (let i = 0; i < 80; i++) k.push(R());
  const noise = x => {
    const i = Math.floor(x),
      t = x - i,
      u = t * t * (3 - 2 * t),
      a = k[((i % 80) + 80) % 80],
      b = k[(((i + 1) % 80) + 80) % 80];
    return a + (b - a) * u;
  };
  let d = `M-4 ${foot}`,
    tops = [];
  for (let x = -4; x <= W + step; x += step) {
    const h =
      Math.pow(1 - Math.abs(2 * noise(x / len) - 1), sharp) * 0.72 +
      noise((x / len) * 3.1 + 9) * 0.2 +
      noise((x / len) * 9 + 4) * 0.08;
    const yy = y - amp * h;
    tops.push([x, yy, h]);
    d += `L${r(x)} ${r(yy)}`;
  }
  return { d: d + `V${foot}Z`, tops };
}

/** A whole mountain row: wash that thins out into mist, and dry strokes down the slopes. */
export function mountains(id, seed, W, y, amp, color, hazeColor, { fade = 0.85, marks = 0.5, ...o } = {}) {
  const foot = y + amp * 0.7,
    m = ridge(seed, W, y, amp, foot, o),
    R = rng(seed + 'm');
  let cun = '';
  m.tops.forEach(([x, yy, h], i) => {
    // each stroke runs down the slope it starts on
    const dip = (m.tops[i + 1]?.[1] ?? yy) - (m.tops[i - 1]?.[1] ?? yy);
    if (h < 0.22 || Math.abs(dip) < 5 || R() > marks) return;
    const l = amp * R.in(0.08, 0.3) * h,
      q = Math.sign(dip) * R.in(0.25, 0.7) * l,
      o = R.in(8, amp * 0.16);
    cun += `M${r(x + Math.sign(dip) * o * 0.25)} ${r(yy + o)}q${r(q * 0.15)} ${r(l * 0.45)} ${r(q)} ${r(l)}`;
  });
  return {
    body: path(m.d, `url(#${id})`) + (cun ? stroke(cun, mix(color, '#000000', 0.35), 3, `opacity=".2"`) : ''),
    defs:
      lin(id, [
        [0, color],
        [0.45, mix(color, hazeColor, 0.45)],
        [fade, hazeColor, 0],
      ]) + '\n',
  };
}

export const fog = (id, x, y, w, h, c, a = 0.8) => ({
  body: `<ellipse cx="${x}" cy="${y}" rx="${w}" ry="${h}" fill="url(#${id})"/>\n`,
  defs:
    rad(id, [
      [0, c, a],
      [0.55, c, a * 0.55],
      [1, c, 0],
    ]) + '\n',
});

export function pine(x, y, k, c, seed = x) {
  const R = rng('pine' + seed);
  let o = stroke(
    `M${x} ${y}q${r(-8 * k)} ${r(-50 * k)} ${r(10 * k)} ${r(-90 * k)}q${r(14 * k)} ${r(-34 * k)} ${r(-6 * k)} ${r(-70 * k)}`,
    c,
    9 * k,
  );
  for (let i = 0; i < 6; i++) {
    const yy = y - (70 + i * 20) * k,
      xx = x + R.in(-44, 48) * k * (1 - i * 0.11),
      w = R.in(40, 62) * k * (1 - i * 0.08);
    o +=
      stroke(`M${x + 4 * k} ${r(yy + 10 * k)}L${r(xx)} ${r(yy + 4 * k)}`, c, 4 * k) +
      path(
        `M${r(xx - w)} ${r(yy + 6 * k)}Q${r(xx - w * 0.8)} ${r(yy - 12 * k)} ${r(xx - w * 0.4)} ${r(yy - 9 * k)}Q${r(xx - w * 0.1)} ${r(yy - 24 * k)} ${r(xx + w * 0.3)} ${r(yy - 13 * k)}Q${r(xx + w * 0.9)} ${r(yy - 12 * k)} ${r(xx + w)} ${r(yy + 6 * k)}Q${r(xx)} ${r(yy + 13 * k)} ${r(xx - w)} ${r(yy + 6 * k)}Z`,
        c,
      );
  }
  return o;
}

export function willow(x, y, h, c, seed = x, n = 26) {
  const R = rng('willow' + seed);
  let d = '',
    l = '';
  for (let i = 0; i < n; i++) {
    const sx = x + R.in(-150, 150),
      sy = y + Math.abs(sx - x) * 0.28,
      hh = h * R.in(0.45, 1),
      q = R.in(-26, 26);
    d += `M${r(sx)} ${r(sy)}q${r(q)} ${r(hh * 0.5)} ${r(q * 0.6)} ${r(hh)}`;
    for (let j = 2; j < 9; j++)
      l += `M${r(sx + q * (j / 9) * 0.9)} ${r(sy + (hh * j) / 9)}q${r(R.in(-12, 12))} 7 ${r(R.in(-5, 5))} 17`;
  }
  return stroke(d, c, 2.4) + stroke(l, c, 5, 'opacity=".85"');
}

export function ripples(x0, x1, y0, y1, c, seed, n = 40) {
  const R = rng('w' + seed);
  let d = '';
  for (let i = 0; i < n; i++) {
    const t = R(),
      y = y0 + (y1 - y0) * t,
      l = 20 + 90 * t * R();
    const x = R.in(x0, x1 - l);
    d += `M${r(x)} ${r(y)}q${r(l / 2)} ${r(-3 - 3 * t)} ${r(l)} 0`;
  }
  return stroke(d, c, 2.2, 'opacity=".5"');
}

export const birds = (x, y, c, k = 1) =>
  stroke(
    [
      [0, 0],
      [34, -14],
      [62, 6],
      [96, -22],
    ]
      .map(
        ([a, b]) =>
          `M${r(x + a * k)} ${r(y + b * k)}q${r(7 * k)} ${r(-8 * k)} ${r(11 * k)} 0q${r(5 * k)} ${r(-8 * k)} ${r(12 * k)} ${r(-1 * k)}`,
      )
      .join(''),
    c,
    2.4 * k,
  );

export const boat = (x, y, k, c) =>
  path(
    `M${r(x - 70 * k)} ${r(y - 10 * k)}Q${r(x)} ${r(y + 20 * k)} ${r(x + 76 * k)} ${r(y - 14 * k)}Q${r(x + 40 * k)} ${r(y + 16 * k)} ${r(x)} ${r(y + 16 * k)}Q${r(x - 46 * k)} ${r(y + 14 * k)} ${r(x - 70 * k)} ${r(y - 10 * k)}Z`,
    c,
  ) +
  path(
    `M${r(x - 30 * k)} ${r(y + 4 * k)}Q${r(x - 28 * k)} ${r(y - 34 * k)} ${r(x + 4 * k)} ${r(y - 34 * k)}Q${r(x + 34 * k)} ${r(y - 34 * k)} ${r(x + 36 * k)} ${r(y + 2 * k)}Z`,
    c,
  ) +
  stroke(`M${r(x + 50 * k)} ${r(y - 4 * k)}L${r(x + 56 * k)} ${r(y - 48 * k)}`, c, 5 * k) +
  path(`M${r(x + 36 * k)} ${r(y - 44 * k)}L${r(x + 56 * k)} ${r(y - 62 * k)}L${r(x + 78 * k)} ${r(y - 44 * k)}Z`, c);

export const sky = (m, sunX, sunY, sunR, W) => ({
  body: `<rect x="0" y="-145" width="${W}" height="1624" fill="url(#sky)"/>\n<circle cx="${sunX}" cy="${sunY}" r="${sunR * 3.2}" fill="url(#halo)"/>\n<circle cx="${sunX}" cy="${sunY}" r="${sunR}" fill="${m.sun}" opacity=".92"/>\n`,
  defs:
    lin('sky', [
      [0, m.sky[0]],
      [0.2, m.sky[1]],
      [0.38, m.sky[2]],
      [0.52, m.sky[3]],
      [1, m.sky[4]],
    ]) +
    '\n' +
    rad('halo', [
      [0, m.sun, 0.6],
      [0.35, m.sun, 0.25],
      [1, m.sun, 0],
    ]) +
    '\n',
});

/** Stone slabs in perspective from the line y0 down. */
export const slabs = (y0, c, a = 0.3) => {
  let d = '';
  for (let i = 0; i < 12; i++) d += `M0 ${r(y0 + 4 + i * i * 6.4)}H750`;
  for (let i = -9; i <= 9; i++) d += `M${r(375 + i * 46)} ${y0 + 4}L${r(375 + i * 150)} 1480`;
  return stroke(d, c, 2, `opacity="${a}"`);
};

/** A grove of stalks `h` high that stand on y between x0 and x1. */
export function bamboo(x0, x1, y, h, c, count = 6) {
  const R = rng(`bamboo${x0}${y}`);
  const leaf = (x, at, angle, long) =>
    path(
      `M0 0Q${r(long * 0.35)} -7 ${r(long)} 0Q${r(long * 0.35)} 7 0 0Z`,
      c,
      `transform="translate(${r(x)} ${r(at)}) rotate(${r(angle)})"`,
    );
  const stalk = i => {
    const [foot, lean, width, joint] = [
      x0 + ((i + R()) / count) * (x1 - x0),
      R.in(-0.07, 0.07),
      R.in(8, 17),
      R.in(90, 130),
    ];
    const joints = Math.round((h * R.in(0.8, 1)) / joint);
    return times(joints, n => {
      const [x, top] = [foot + lean * joint * (n + 1), y - joint * (n + 1)];
      const side = R() < 0.5 ? 0 : 180;
      const twig = (side ? -1 : 1) * R.in(20, 46);
      const leaves =
        n < joints * 0.4
          ? ''
          : stroke(`M${r(x)} ${r(top)}l${r(twig)} -14`, c, 2) +
            times(4, k =>
              leaf(x + twig, top - 14, side + (side ? -1 : 1) * (k * 27 - 14 + R.in(-8, 8)), R.in(48, 84)),
            ).join('');
      return (
        path(
          `M${r(x - lean * joint)} ${r(top + joint)}L${r(x)} ${r(top + 4)}`,
          'none',
          `stroke="${c}" stroke-width="${r(width * (1 - (0.5 * n) / joints))}"`,
        ) + leaves
      );
    }).join('');
  };
  return times(count, stalk).join('');
}

/** A crooked tree on x, y whose crown is dabbed in `crown`: plum, maple. At k = 1 it is about 260 high. */
export function tree(x, y, k, c, crown, seed = x) {
  const R = rng(`tree${seed}`);
  let [wood, dabs] = ['', ''];
  const branch = (fromX, fromY, angle, long, depth) => {
    const [toX, toY] = [fromX + Math.sin(angle) * long, fromY - Math.cos(angle) * long];
    const bend = long * R.in(-0.22, 0.22);
    wood += stroke(
      `M${r(fromX)} ${r(fromY)}Q${r((fromX + toX) / 2 + bend)} ${r((fromY + toY) / 2)} ${r(toX)} ${r(toY)}`,
      c,
      r(15 * k * 0.6 ** depth),
    );
    const dab = () =>
      `<circle cx="${r(toX + R.in(-24, 24) * k)}" cy="${r(toY + R.in(-15, 15) * k)}" r="${r(R.in(2.5, 7) * k)}" fill="${mix(crown, R.pick(['#fff6e6', c]), R.in(0, 0.3))}" opacity=".85"/>`;
    if (depth > 1) dabs += times(11, dab).join('');
    if (depth < 4)
      for (const side of [-1, 1]) branch(toX, toY, angle + side * R.in(0.3, 0.7), long * R.in(0.62, 0.82), depth + 1);
  };
  branch(x, y, R.in(-0.2, 0.2), 90 * k, 0);
  return wood + dabs;
}

/** A ledge of rock `w` wide to stand on: its top is at y, and it narrows over `h` downwards. */
export function crag(x, y, w, h, m, t = 0) {
  const R = rng(`crag${x}${y}`);
  const c = mix(mix(m.near, m.far, 0.3), m.haze, t);
  const side = sign =>
    times(
      7,
      i => `${r(x + sign * w * (0.5 - (i / 6) ** 1.6 * 0.42 + (i ? R.in(-0.04, 0.03) : 0)))} ${r(y + (h * i) / 6)}`,
    );
  const cracks = times(
    9,
    i =>
      `M${r(x + (i - 4) * w * 0.09)} ${r(y + h * R.in(0.12, 0.25))}q${r(R.in(-10, 10))} ${r(h * 0.2)} ${r((4 - i) * w * 0.025)} ${r(h * R.in(0.25, 0.5))}`,
  );
  return (
    path(`M${side(1).join('L')}L${side(-1).reverse().join('L')}Z`, c) +
    stroke(cracks.join(''), mix(c, '#000000', 0.4), 3, 'opacity=".4"') +
    `<ellipse cx="${x}" cy="${y}" rx="${w / 2}" ry="${r(w * 0.07)}" fill="${mix(c, m.haze, 0.35)}"/>\n`
  );
}

/** A curled cloud, about 240 wide at k = 1. */
export const cloud = (x, y, k, c, opacity = 0.85) =>
  `<g transform="translate(${x} ${y}) scale(${k})" opacity="${opacity}">\n` +
  path(
    'M-130 18Q-96 14 -80 4A26 26 0 0 1 -44 -24A36 36 0 0 1 24 -26A25 25 0 0 1 62 -2Q84 14 126 12Q70 34 20 26Q-50 36 -130 18Z',
    c,
  ) +
  stroke(
    'M-44 -24Q-24 -22 -22 -4Q-24 10 -37 8Q-45 3 -39 -4M24 -26Q6 -20 7 -3Q11 11 24 8Q31 3 26 -4',
    mix(c, ink[700], 0.3),
    2.4,
  ) +
  '</g>\n';

// Parts of ink-wash scenes: mountains, mist, roofs, water, trees. A part is SVG text, or {body, defs}; `id` names its
// gradient and differs within a scene.
// Heights: the picture is 1624 high; y 0 to 1334 is the design screen, the rest is spare for tall phones.
import { glyphs } from './glyph.mjs';
import { lin, mix, path, r, rad, rng, stroke, svg, T, times } from './svg.mjs';
const { ink, gold } = T;

export const canvas = (w, body, defs, h = 1624) => svg(w, h, `<g transform="translate(0 145)">\n${body}</g>`, defs);

/** Mood of a scene: sky from top to horizon, the haze far things fade into, lamp light, roof and wall colours. */
export const MOOD = {
  dusk: {
    sky: ['#1f3541', '#45606a', '#a79c86', '#ecc98f', '#f3dcae'],
    haze: '#b9ad95',
    far: '#6f8386',
    near: '#1d2a2d',
    lamp: '#ffcf7a',
    roof: '#2c4148',
    wall: '#7a3426',
    sun: '#fff0c4',
  },
  dawn: {
    sky: ['#8fa9ab', '#b9c7c0', '#e2ddc8', '#f2e6cb', '#f6ecd4'],
    haze: '#e4dfcc',
    far: '#8ea3a2',
    near: '#34474b',
    lamp: '#ffdc94',
    roof: '#3d5157',
    wall: '#8a4a38',
    sun: '#e26a4c',
  },
  night: {
    sky: ['#0e171d', '#182831', '#27404a', '#3e5a60', '#5c7672'],
    haze: '#4d666a',
    far: '#35505a',
    near: '#0d1518',
    lamp: '#ffc766',
    roof: '#1b2b32',
    wall: '#5a261d',
    sun: '#f3edd4',
  },
  spring: {
    sky: ['#6f9c98', '#9dbcae', '#cfdcc2', '#e8ead0', '#f1edd6'],
    haze: '#d5dfc6',
    far: '#7fa391',
    near: '#22392f',
    lamp: '#ffe2a0',
    roof: '#3a5750',
    wall: '#8a4a38',
    sun: '#fffbe6',
  },
  ember: {
    sky: ['#2a1214', '#5a211c', '#a8482a', '#e69450', '#f2c27e'],
    haze: '#c98a5c',
    far: '#7c4034',
    near: '#1e0f0e',
    lamp: '#ffc766',
    roof: '#33201f',
    wall: '#7a2a1c',
    sun: '#ffe3a8',
  },
  dream: {
    sky: ['#191733', '#37315c', '#73608c', '#c79fa8', '#ecd0bc'],
    haze: '#a592ac',
    far: '#5f5885',
    near: '#17142a',
    lamp: '#ffd99a',
    roof: '#2c2948',
    wall: '#66303f',
    sun: '#fdf3dc',
  },
  snow: {
    sky: ['#6d8390', '#98aab0', '#c5ced0', '#e3e6e3', '#eeeee8'],
    haze: '#dfe3e2',
    far: '#9fb0b6',
    near: '#3a4a52',
    lamp: '#ffcf7a',
    roof: '#dfe6e8',
    wall: '#6f3a2e',
    sun: '#fffdf2',
  },
};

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

/* ---------- buildings ---------- */
/** One sweeping roof: eaves width w, height h, its eaves line at y. */
export function roof(x, y, w, h, c, edge) {
  const e = w / 2,
    t = e * 0.52,
    up = h * 0.34;
  const d = `M${r(x - t)} ${r(y - h)}H${r(x + t)}Q${r(x + t + (e - t) * 0.35)} ${r(y - h * 0.25)} ${r(x + e + 8)} ${r(y - up)}Q${r(x + e * 0.96)} ${r(y + 3)} ${r(x + e * 0.8)} ${r(y + 2)}H${r(x - e * 0.8)}Q${r(x - e * 0.96)} ${r(y + 3)} ${r(x - e - 8)} ${r(y - up)}Q${r(x - t - (e - t) * 0.35)} ${r(y - h * 0.25)} ${r(x - t)} ${r(y - h)}Z`;
  let tiles = '';
  const n = Math.max(5, Math.round(w / 17));
  for (let i = 1; i < n; i++) {
    const q = (i / n) * 2 - 1;
    tiles += `M${r(x + q * t)} ${r(y - h + 4)}Q${r(x + q * (t + (e - t) * 0.3))} ${r(y - h * 0.3)} ${r(x + q * e * 0.86)} ${r(y)}`;
  }
  return (
    path(d, c) +
    stroke(tiles, mix(c, '#000000', 0.4), 1.6, 'opacity=".55"') +
    stroke(
      `M${r(x - e - 8)} ${r(y - up)}Q${r(x - e * 0.96)} ${r(y + 3)} ${r(x - e * 0.8)} ${r(y + 2)}H${r(x + e * 0.8)}Q${r(x + e * 0.96)} ${r(y + 3)} ${r(x + e + 8)} ${r(y - up)}`,
      edge,
      3,
    ) +
    stroke(
      `M${r(x - t - 4)} ${r(y - h - 9)}Q${r(x - t + 2)} ${r(y - h - 1)} ${r(x - t + 10)} ${r(y - h)}H${r(x + t - 10)}Q${r(x + t - 2)} ${r(y - h - 1)} ${r(x + t + 4)} ${r(y - h - 9)}`,
      mix(c, edge, 0.35),
      6,
    )
  );
}
export const lattice = (x, y, w, h, lamp, dark) => {
  // a paper window lit from inside
  let l = '';
  for (let i = 1; i < 4; i++) l += `M${r(x + (w * i) / 4)} ${r(y)}v${r(h)}`;
  for (let i = 1; i < 3; i++) l += `M${r(x)} ${r(y + (h * i) / 3)}h${r(w)}`;
  return (
    `<rect x="${r(x)}" y="${r(y)}" width="${r(w)}" height="${r(h)}" fill="${lamp}"/>\n` +
    stroke(l, dark, 1.8, 'opacity=".75"')
  );
};
/** A hall of one or more floors standing on the line y. m = mood, t = how far it fades into the haze (0 near, 1 gone). */
export function hall(x, y, w, m, { floors = 1, t = 0, tall = 0.36, lit = true, top = false } = {}) {
  const f = c => mix(c, m.haze, t),
    wall = f(m.wall),
    dark = f(mix(m.wall, '#000000', 0.6)),
    rc = f(m.roof),
    edge = f(mix(m.roof, m.lamp, 0.35)),
    lamp = lit ? mix(m.lamp, m.haze, t * 0.6) : f('#cbb894');
  let o = '',
    base = y,
    ww = w;
  o +=
    path(
      `M${r(x - w * 0.5)} ${r(y + 3)}H${r(x + w * 0.5)}L${r(x + w * 0.54)} ${r(y + 16)}H${r(x - w * 0.54)}Z`,
      f('#8b8879'),
    ) + stroke(`M${r(x - w * 0.52)} ${r(y + 10)}H${r(x + w * 0.52)}`, f('#5f5d52'), 1.5);
  for (let i = 0; i < floors; i++) {
    const h = w * tall * (i ? 0.62 : 1),
      bw = ww * 0.78,
      by = base - h,
      cols = Math.max(bw < 50 ? 1 : 2, Math.round(bw / 42)),
      cw = bw / cols;
    o += `<rect x="${r(x - bw / 2)}" y="${r(by)}" width="${r(bw)}" height="${r(h + 4)}" fill="${dark}"/>\n`;
    for (let c = 0; c < cols; c++) {
      const cx = x - bw / 2 + c * cw;
      o +=
        i === 0 && cols % 2 && c === (cols - 1) / 2
          ? path(
              `M${r(cx + 6)} ${r(base + 4)}V${r(by + h * 0.25)}H${r(cx + cw - 6)}V${r(base + 4)}Z`,
              mix(lamp, wall, 0.25),
            )
          : cw > 26
            ? lattice(cx + 6, by + h * 0.28, cw - 12, h * (i ? 0.5 : 0.46), lamp, dark)
            : `<rect x="${r(cx + 4)}" y="${r(by + h * 0.3)}" width="${r(cw - 8)}" height="${r(h * 0.5)}" fill="${lamp}"/>\n`;
    }
    let post = '';
    for (let c = 0; c <= cols; c++) post += `M${r(x - bw / 2 + c * cw)} ${r(by)}V${r(base + 2)}`;
    o +=
      stroke(post, wall, 6) + stroke(`M${r(x - bw / 2)} ${r(by + h * 0.14)}H${r(x + bw / 2)}`, mix(edge, wall, 0.4), 5);
    const rh = ww * (i === floors - 1 ? 0.27 : 0.15);
    o += roof(x, by + 2, ww * 1.08, rh, rc, edge);
    base = by - rh + 6;
    ww *= 0.74;
  }
  if (top)
    o += stroke(
      `M${r(x)} ${r(base - 2)}v${r(-w * 0.2)}M${r(x - w * 0.05)} ${r(base - w * 0.08)}h${r(w * 0.1)}M${r(x - w * 0.035)} ${r(base - w * 0.13)}h${r(w * 0.07)}`,
      edge,
      3.5,
    );
  return o;
}
export const pagoda = (x, y, w, m, o = {}) => hall(x, y, w, m, { floors: 5, tall: 0.5, top: true, ...o });
/** Street gate of three bays. */
export function gate(x, y, w, m, t = 0) {
  const f = c => mix(c, m.haze, t),
    c = f(m.wall),
    h = w * 0.52,
    e = f(mix(m.roof, m.lamp, 0.35));
  return (
    stroke(
      `M${r(x - w * 0.46)} ${r(y)}v${r(-h * 0.7)}M${r(x - w * 0.2)} ${r(y)}v${r(-h)}M${r(x + w * 0.2)} ${r(y)}v${r(-h)}M${r(x + w * 0.46)} ${r(y)}v${r(-h * 0.7)}`,
      c,
      w * 0.035,
    ) +
    `<rect x="${r(x - w * 0.2)}" y="${r(y - h * 0.98)}" width="${r(w * 0.4)}" height="${r(h * 0.2)}" fill="${f(ink[800])}" stroke="${e}" stroke-width="2"/>\n` +
    stroke(`M${r(x - w * 0.48)} ${r(y - h * 0.62)}H${r(x + w * 0.48)}`, c, w * 0.03) +
    roof(x - w * 0.34, y - h * 0.68, w * 0.36, w * 0.09, f(m.roof), e) +
    roof(x + w * 0.34, y - h * 0.68, w * 0.36, w * 0.09, f(m.roof), e) +
    roof(x, y - h, w * 0.56, w * 0.13, f(m.roof), e)
  );
}
export const lantern = (x, y, k = 1, c = '#d8452f') =>
  stroke(`M${r(x)} ${r(y - 26 * k)}V${r(y - 14 * k)}M${r(x)} ${r(y + 14 * k)}V${r(y + 32 * k)}`, gold[400], 2) +
  `<circle cx="${r(x)}" cy="${r(y)}" r="${r(34 * k)}" fill="url(#lamp)"/>\n<ellipse cx="${r(x)}" cy="${r(y)}" rx="${r(15 * k)}" ry="${r(13 * k)}" fill="${c}"/>\n` +
  stroke(
    `M${r(x - 6 * k)} ${r(y - 12 * k)}Q${r(x - 9 * k)} ${r(y)} ${r(x - 6 * k)} ${r(y + 12 * k)}M${r(x + 6 * k)} ${r(y - 12 * k)}Q${r(x + 9 * k)} ${r(y)} ${r(x + 6 * k)} ${r(y + 12 * k)}`,
    '#ffb27a',
    1.5,
    'opacity=".8"',
  ) +
  stroke(
    `M${r(x - 8 * k)} ${r(y - 13 * k)}h${r(16 * k)}M${r(x - 8 * k)} ${r(y + 13 * k)}h${r(16 * k)}`,
    gold[300],
    3 * k,
  );
/** Lanterns on a rope from (x0, y0) to (x1, y1). */
export function garland(x0, y0, x1, y1, sag, n, k = 0.8) {
  const cx = (x0 + x1) / 2,
    cy = (y0 + y1) / 2 + sag * 2;
  let o = stroke(`M${x0} ${y0}Q${cx} ${cy} ${x1} ${y1}`, ink[700], 2.5);
  for (let i = 1; i <= n; i++) {
    const t = i / (n + 1),
      u = 1 - t;
    o += lantern(u * u * x0 + 2 * u * t * cx + t * t * x1, u * u * y0 + 2 * u * t * cy + t * t * y1 + 26 * k, k);
  }
  return o;
}
export const lampDef = m =>
  rad('lamp', [
    [0, m.lamp, 0.65],
    [1, m.lamp, 0],
  ]) + '\n';

/** Moon bridge over water between two grassy banks. */
export function bridge(x0, x1, y, m) {
  const c = (x0 + x1) / 2,
    w = x1 - x0,
    st = mix('#77735f', m.haze, 0.12);
  let o = '',
    post = '';
  o += `<ellipse cx="${c}" cy="${y + 46}" rx="${r(w * 0.34)}" ry="26" fill="#0d1a1d" opacity=".45"/>\n`;
  o +=
    path(
      `M${x0 - 30} ${y + 6}Q${c} ${y - 176} ${x1 + 30} ${y + 6}V${y + 44}H${r(x1 - w * 0.14)}Q${c} ${y - 96} ${r(x0 + w * 0.14)} ${y + 44}H${x0 - 30}Z`,
      st,
    ) +
    stroke(`M${r(x0 + w * 0.14)} ${y + 44}Q${c} ${y - 96} ${r(x1 - w * 0.14)} ${y + 44}`, mix(st, '#000000', 0.35), 7) +
    stroke(`M${x0 - 30} ${y + 6}Q${c} ${y - 176} ${x1 + 30} ${y + 6}`, mix(st, m.lamp, 0.3), 6);
  for (let i = 0; i <= 10; i++) {
    const x = x0 + (w * i) / 10,
      t = (x - x0 + 30) / (w + 60),
      yy = y + 6 - 182 * 2 * t * (1 - t);
    post += `M${r(x)} ${r(yy)}v-38`;
  }
  o +=
    stroke(post, mix(st, m.lamp, 0.15), 9) +
    stroke(`M${x0 - 20} ${y - 40}Q${c} ${y - 212} ${x1 + 20} ${y - 40}`, mix(st, m.lamp, 0.15), 7);
  const g = mix(m.near, '#4b5a3c', 0.45);
  for (const [x, k] of [
    [x0 - 40, 1],
    [x1 + 40, -1],
  ])
    o +=
      path(
        `M${x - 120} ${y + 56}Q${x - 90} ${y + 2} ${x - 20 * k} ${y - 2}Q${x + 70} ${y - 4} ${x + 120} ${y + 56}Q${x} ${y + 74} ${x - 120} ${y + 56}Z`,
        g,
      ) +
      stroke(
        `M${x - 70} ${y + 20}q-4 -18 -12 -24M${x - 60} ${y + 16}q2 -20 8 -28M${x + 50} ${y + 14}q-2 -18 -8 -26M${x + 60} ${y + 18}q6 -16 12 -22`,
        mix(g, m.lamp, 0.25),
        3,
      );
  return o;
}

/* ---------- plants, water, birds ---------- */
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
export const join = (...a) => ({
  body: a.map(x => (typeof x === 'string' ? x : (x.body ?? ''))).join(''),
  defs: a.map(x => x.defs ?? '').join(''),
});

/** Stone slabs in perspective from the line y0 down. */
export const slabs = (y0, c, a = 0.3) => {
  let d = '';
  for (let i = 0; i < 12; i++) d += `M0 ${r(y0 + 4 + i * i * 6.4)}H750`;
  for (let i = -9; i <= 9; i++) d += `M${r(375 + i * 46)} ${y0 + 4}L${r(375 + i * 150)} 1480`;
  return stroke(d, c, 2, `opacity="${a}"`);
};

/** The recipe of a full-screen scene. `parts` takes the mood and gives the parts from back to front. */
export const scene = (mood, parts) => ({
  size: [750, 1624],
  scale: 1,
  large: true,
  draw() {
    const { body, defs } = join({ defs: lampDef(mood) }, ...parts(mood));
    return canvas(750, body, defs);
  },
});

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

/** A pole `h` high on x, y with a hanging flag, and perhaps a few letters on it. */
export function banner(x, y, h, c, text = '') {
  const [w, top, foot] = [h * 0.2, y - h * 0.93, y - h * 0.38];
  const cloth = `M${r(x + 6)} ${r(top)}h${r(w)}Q${r(x + w)} ${r((top + foot) / 2)} ${r(x + w + 14)} ${r(foot)}l${r(-w / 2)} ${r(-w * 0.3)}l${r(-w / 2)} ${r(w * 0.36)}Q${x} ${r((top + foot) / 2)} ${r(x + 6)} ${r(top)}Z`;
  const letters =
    text && path(glyphs(text, { size: w * 0.68, x: x + 6 + w / 2, y: top + h * 0.24, vertical: true }).d, T.paper[100]);
  return (
    stroke(`M${x} ${y}v${-h}M${x - 6} ${r(top)}h${r(w + 20)}`, ink[800], r(h * 0.018)) +
    path(cloth, c, `stroke="${gold[400]}" stroke-width="2"`) +
    letters
  );
}

/** The inside of a hall, 750 wide: pillars, lit windows on both sides of a bare middle, and a floor from `floor` down. */
export function room(m, floor = 820) {
  const dark = mix(m.wall, '#000000', 0.62);
  const box = (x, y, w, h, fill) => path(`M${x} ${y}h${w}v${h}h${-w}Z`, fill);
  const pane = (x, row) => lattice(x, floor - 520 + row * 122, 104, 116, mix(m.lamp, dark, 0.3 + row * 0.08), dark);
  const pillar = x =>
    box(x - 19, -145, 38, floor + 165, 'url(#pillar)') + box(x - 27, floor + 4, 54, 26, mix('#77735f', m.near, 0.45));
  return {
    body:
      box(0, -145, 750, floor + 145, 'url(#wall)') +
      [44, 602].flatMap(x => times(3, row => pane(x, row))).join('') +
      box(0, floor - 120, 750, 120, dark) +
      stroke(
        `M0 ${floor - 120}H750${times(8, i => `M${i * 94 + 12} ${floor - 98}h70v76h-70Z`).join('')}`,
        mix(dark, m.lamp, 0.16),
        3,
      ) +
      box(0, floor, 750, 1480 - floor, 'url(#boards)') +
      slabs(floor, '#000000', 0.3) +
      `<ellipse cx="375" cy="${floor + 110}" rx="380" ry="120" fill="url(#lamp)" opacity=".45"/>\n` +
      [floor - 680, floor - 590]
        .map(y => box(0, y, 750, 34, dark) + stroke(`M0 ${y + 34}H750`, gold[500], 2))
        .join('') +
      [8, 184, 566, 742].map(pillar).join(''),
    defs:
      lin('wall', [
        [0, m.near],
        [0.55, mix(m.haze, dark, 0.55)],
        [1, mix(m.haze, dark, 0.4)],
      ]) +
      lin('boards', [
        [0, mix('#6b4a2c', m.near, 0.3)],
        [1, m.near],
      ]) +
      lin(
        'pillar',
        [
          [0, dark],
          [0.35, m.wall],
          [1, dark],
        ],
        'h',
      ),
  };
}

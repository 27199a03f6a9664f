// Houses, bridges and rooms, with their lanterns and banners.
import { box, lettered } from '../shapes.mjs';
import { lin, mix, path, r, rad, stroke, T, times } from '../svg.mjs';
import { slabs } from './nature.mjs';

const { ink, gold } = T;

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

export const lantern = (x, y, k = 1) =>
  stroke(`M${r(x)} ${r(y - 26 * k)}V${r(y - 14 * k)}M${r(x)} ${r(y + 14 * k)}V${r(y + 32 * k)}`, gold[400], 2) +
  `<circle cx="${r(x)}" cy="${r(y)}" r="${r(34 * k)}" fill="url(#lamp)"/>\n<ellipse cx="${r(x)}" cy="${r(y)}" rx="${r(15 * k)}" ry="${r(13 * k)}" fill="#d8452f"/>\n` +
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

/** A pole `h` high on x, y with a hanging flag, and perhaps a few letters on it. */
export function banner(x, y, h, c, text = '') {
  const [w, top, foot] = [h * 0.2, y - h * 0.93, y - h * 0.38];
  const cloth = `M${r(x + 6)} ${r(top)}h${r(w)}Q${r(x + w)} ${r((top + foot) / 2)} ${r(x + w + 14)} ${r(foot)}l${r(-w / 2)} ${r(-w * 0.3)}l${r(-w / 2)} ${r(w * 0.36)}Q${x} ${r((top + foot) / 2)} ${r(x + 6)} ${r(top)}Z`;
  const letters =
    text && lettered(text, { size: w * 0.68, x: x + 6 + w / 2, y: top + h * 0.24, vertical: true }, T.paper[100]);
  return (
    stroke(`M${x} ${y}v${-h}M${x - 6} ${r(top)}h${r(w + 20)}`, ink[800], r(h * 0.018)) +
    path(cloth, c, `stroke="${gold[400]}" stroke-width="2"`) +
    letters
  );
}

/** The inside of a hall, 750 wide: pillars, lit windows at the given x, and a floor from `floor` down. */
export function room(m, floor = 820, windows = [44, 602]) {
  const dark = mix(m.wall, '#000000', 0.62);
  const pane = (x, row) => lattice(x, floor - 520 + row * 122, 104, 116, mix(m.lamp, dark, 0.3 + row * 0.08), dark);
  const pillar = x =>
    box(x - 19, -145, 38, floor + 165, 'url(#pillar)') + box(x - 27, floor + 4, 54, 26, mix('#77735f', m.near, 0.45));
  return {
    body:
      box(0, -145, 750, floor + 145, 'url(#wall)') +
      windows.flatMap(x => times(3, row => pane(x, row))).join('') +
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

/** A terrace before the bottom bar. Only tall phones have room to show it, below the panels. */
export function terrace(m) {
  const [stone, edge, y] = [mix(m.near, m.haze, 0.2), mix(m.near, m.haze, 0.42), 1232];
  const posts = times(9, i => {
    const x = -12 + i * 97;
    return path(`M${x - 9} ${y + 58}V${y - 6}h18v64Z`, stone) + path(`M${x - 12} ${y - 6}h24l-5 -12h-14Z`, edge);
  });
  return {
    defs:
      lin('terrace', [
        [0, stone, 0],
        [0.3, stone, 0.7],
        [1, stone, 0.9],
      ]) + '\n',
    body:
      path('M0 1190H750V1479H0Z', 'url(#terrace)') +
      stroke(`M0 ${y + 8}H750M0 ${y + 36}H750`, edge, 7) +
      posts.join('') +
      stroke(`M0 ${y + 60}H750`, edge, 3) +
      stroke(
        [-700, -460, -270, -110, 0, 110, 270, 460, 700]
          .map(dx => `M${375 + dx * 0.6} ${y + 62}L${375 + dx * 1.5} 1479`)
          .join(''),
        edge,
        2,
        'opacity=".5"',
      ) +
      stroke(`M0 ${y + 92}H750M0 ${y + 150}H750M0 ${y + 220}H750`, edge, 2, 'opacity=".5"') +
      lantern(84, y + 14, 1.1) +
      lantern(666, y + 14, 1.1),
  };
}

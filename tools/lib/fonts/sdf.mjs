// From a letter's outline to its distance field: drawn eight times as large, then measured from each pixel's middle to
// the nearest place on the other side of the edge.
const FINE = 8;
const CURVE_STEPS = 8;
const FAR = 1e6;

/**
 * glyph as art/lib/faces.mjs gives it; distance: how many pixels outside and inside the letter the field tells.
 * {left, top, width, height, pixels}: the corner from the pen's place on the baseline, y downward; null for blank letters.
 */
export function distanceField({ path, box }, size, [outside, inside]) {
  if (!(box.maxX > box.minX)) return null;
  const left = Math.floor(box.minX * size) - outside;
  const top = Math.floor(-box.maxY * size) - outside;
  const width = Math.ceil(box.maxX * size) + outside - left;
  const height = Math.ceil(-box.minY * size) + outside - top;
  const w = width * FINE;
  const h = height * FINE;
  const filled = fill(
    edges(
      path,
      x => (x * size - left) * FINE,
      y => (-y * size - top) * FINE,
    ),
    w,
    h,
  );
  const toInk = columnDistances(filled, w, h, 1);
  const toBlank = columnDistances(filled, w, h, 0);
  const pixels = Buffer.alloc(width * height);
  const sums = new Float64Array(width);
  for (let y = 0; y < height; y++) {
    sums.fill(0);
    // The middle of a pixel lies between four fine ones.
    for (const row of [y * FINE + FINE / 2 - 1, y * FINE + FINE / 2]) {
      const out = rowDistances(toInk, w, row);
      const into = rowDistances(toBlank, w, row);
      for (let x = 0; x < width; x++)
        for (const i of [x * FINE + FINE / 2 - 1, x * FINE + FINE / 2])
          sums[x] += filled[row * w + i] ? Math.sqrt(into(i)) - 0.5 : 0.5 - Math.sqrt(out(i));
    }
    for (let x = 0; x < width; x++) {
      const share = (sums[x] / 4 / FINE + outside) / (outside + inside);
      pixels[y * width + x] = Math.round(Math.max(0, Math.min(1, share)) * 255);
    }
  }
  return { left, top, width, height, pixels };
}

/** Straight edges x0, y0, x1, y1 of an outline. */
function edges(path, toX, toY) {
  const out = [];
  let [x, y, startX, startY] = [0, 0, 0, 0];
  const line = (nextX, nextY) => {
    if (nextY !== y) out.push(x, y, nextX, nextY);
    [x, y] = [nextX, nextY];
  };
  for (const { command, args } of path) {
    const p = args.map((v, i) => (i % 2 ? toY(v) : toX(v)));
    if (command === 'moveTo') [x, y] = [startX, startY] = p;
    else if (command === 'lineTo') line(...p);
    else if (command === 'closePath') line(startX, startY);
    else {
      const points = [x, y, ...p];
      for (let i = 1; i <= CURVE_STEPS; i++) line(...curve(points, i / CURVE_STEPS));
    }
  }
  return out;
}

/** A place on a curve of any degree, by halving its control points away. */
function curve(points, t) {
  while (points.length > 2) points = points.slice(2).map((v, i) => points[i] + (v - points[i]) * t);
  return points;
}

/** Uses the non-zero winding rule, so that strokes may overlap. */
function fill(lines, w, h) {
  const turns = new Int8Array((w + 1) * h);
  for (let i = 0; i < lines.length; i += 4) {
    let [x0, y0, x1, y1] = [lines[i], lines[i + 1], lines[i + 2], lines[i + 3]];
    const way = y0 < y1 ? 1 : -1;
    if (way < 0) [x0, y0, x1, y1] = [x1, y1, x0, y0];
    const slope = (x1 - x0) / (y1 - y0);
    for (let y = Math.max(0, Math.ceil(y0 - 0.5)); y < h && y + 0.5 < y1; y++) {
      const x = Math.ceil(x0 + (y + 0.5 - y0) * slope - 0.5);
      turns[y * (w + 1) + Math.max(0, Math.min(w, x))] += way;
    }
  }
  const filled = new Uint8Array(w * h);
  for (let y = 0; y < h; y++)
    for (let x = 0, n = 0; x < w; x++) if ((n += turns[y * (w + 1) + x])) filled[y * w + x] = 1;
  return filled;
}

/** How far up or down the nearest pixel of a kind lies. */
function columnDistances(filled, w, h, kind) {
  const out = new Float32Array(w * h);
  for (let x = 0; x < w; x++) {
    let near = FAR;
    for (let i = x; i < w * h; i += w) out[i] = near = filled[i] === kind ? 0 : near + 1;
    near = FAR;
    for (let i = x + w * (h - 1); i >= 0; i -= w)
      if ((near = filled[i] === kind ? 0 : near + 1) < out[i]) out[i] = near;
  }
  return out;
}

/** Squared distances along a row, to be asked from left to right: the lower hull of one parabola for each column. */
function rowDistances(columns, w, row) {
  const at = row * w;
  const roots = new Uint16Array(w);
  const starts = new Float64Array(w + 1);
  const height = i => columns[at + i] ** 2;
  let last = 0;
  starts[0] = -Infinity;
  for (let i = 1; i < w; i++) {
    const own = height(i) + i * i;
    let start;
    do {
      const r = roots[last];
      start = (own - height(r) - r * r) / (2 * (i - r));
    } while (start <= starts[last] && --last >= 0);
    roots[++last] = i;
    starts[last] = start;
  }
  starts[last + 1] = Infinity;
  let k = 0;
  return i => {
    while (starts[k + 1] < i) k++;
    return height(roots[k]) + (i - roots[k]) ** 2;
  };
}

// Gives every element of a component its box and tells how that box follows when what is around it grows.
import { groundOf, picture, pictureSize, textStyle } from './looks.mjs';
import { measure } from './measure.mjs';
import { conditions, number, numbers, value } from './read.mjs';
import {
  ACROSS,
  ASIDE,
  componentOf,
  componentSize,
  DOWN,
  find,
  FLOWS,
  isComponent,
  pagesOf,
  problem,
  WRAPS,
} from './sheet.mjs';

/** @typedef {[near: number, far: number, size?: number, middle?: number, nudge?: number]} Axis */

/** What an input keeps free on both sides of the picture it is written in. */
const INPUT_MARGIN = 22;
const SMALLEST_TEXT = 18;

/** How far each edge of a box moves when its owner grows by one unit. */
const FIRST = [0, 0];
const MIDDLE = [0.5, 0.5];
const LAST = [1, 1];
const BOTH = [0, 1];
const LOWER_HALF = [0.5, 1];

/**
 * One axis: distances to the parent's edges, size, place of the middle, nudge. What is not said is centred.
 * @param {Axis} given
 * @returns {[start: number, size: number, edges: number[]]}
 */
function axis([near, far, size, middle, nudge = 0], room, own, stretches) {
  const whole = near != null && far != null;
  const edges =
    size == null && (whole || stretches)
      ? BOTH
      : near != null
        ? FIRST
        : far != null
          ? LAST
          : middle != null
            ? FIRST
            : MIDDLE;
  size ??= whole || stretches ? room - (near ?? 0) - (far ?? 0) : own;
  const start = near ?? (far != null ? room - far - size : (middle ?? room / 2) - size / 2);
  return [start + nudge, size, edges];
}
/**
 * A text without a width gets all the room on its side, so that it can grow.
 * @param {Axis} given
 * @returns {[start: number, size: number, edges: number[]]}
 */
function textAxis([near, far, , middle, nudge = 0], room) {
  if (near != null) return [near + nudge, room - near, BOTH];
  if (far != null) return [nudge, room - far, BOTH];
  const half = middle == null ? room / 2 : Math.min(middle, room - middle);
  return [(middle ?? room / 2) - half + nudge, 2 * half, middle == null ? BOTH : FIRST];
}
const silent = numbersOf => numbersOf.slice(0, 4).every(v => v == null);
const within = ([from, to], edges) => edges.map(edge => from + (to - from) * edge);

/** Rotates a box around the centre of its rotated parent. */
function turned(box, { rotation, middle }) {
  if (!rotation) return box;
  const angle = (rotation * Math.PI) / 180;
  const dx = box.x + box.w / 2 - middle[0];
  const dy = box.y + box.h / 2 - middle[1];
  const [x, y] = [dx * Math.cos(angle) - dy * Math.sin(angle), dx * Math.sin(angle) + dy * Math.cos(angle)];
  return { ...box, x: middle[0] + x - box.w / 2, y: middle[1] + y - box.h / 2 };
}

/**
 * The children in order. `is`: the condition of the <when> elements that apply; without it, the component as it is
 * before any does. `ground`: what a component written in place lies on.
 *
 * An element hangs on its owner: the nearest group with a name, or picture that code or pages may change, around it;
 * what that does it does too. Everything else around it leaves only numbers.
 * @type {(sheet: any, root: any, options?: {is?: string, ground?: string}) => any}
 */
export function place(sheet, root, { is, ground } = {}) {
  const room = { x: 0, y: 0, w: number(root, 'w') ?? 750, h: number(root, 'h') ?? 1334 };
  const rootGround = value(root, 'on') ?? ground ?? (root.tag === 'screen' ? 'picture' : 'ink');
  const pages = Object.fromEntries(pagesOf(root).map(([name, ...all]) => [name, all]));
  const list = [];

  /** What lies at a point on the first pages that fulfil these conditions. */
  function groundAt(x, y, conditions) {
    const now = Object.fromEntries(Object.entries(pages).map(([name, all]) => [name, all[0]]));
    for (const c of conditions) now[c.name] = pages[c.name]?.find(page => c.pages.includes(page) !== c.not);
    const shows = c => c.visible && c.all.every(({ name, pages, not }) => pages.includes(now[name]) !== not);
    const covers = c => c.ground && x >= c.x && x <= c.x + c.w && y >= c.y && y <= c.y + c.h && shows(c);
    return list.findLast(covers)?.ground ?? rootGround;
  }

  /** The element with its page overrides applied. */
  function present(n) {
    const at = { ...n.at };
    let text = n.text;
    for (const k of n.kids)
      if (k.tag === 'when' && value(k, 'is') === is) {
        Object.assign(at, k.at);
        text = value(k, 'text') ?? text;
      }
    return { ...n, at, text };
  }

  /** An element's intrinsic size, before positioning. */
  function ownSize(n, under) {
    const scale = number(n, 'scale') ?? 1;
    if (FLOWS.includes(n.tag)) return flow(n, under).size;
    if (n.tag === 'text' || n.tag === 'rich') return measure(textStyle(sheet, n, under), n.text);
    if (n.tag === 'image') {
      const component = isComponent(value(n, 'look')) && find(sheet, value(n, 'look'), n);
      return (component ? componentSize(component) : pictureSize(sheet, n)).map(side => side * scale);
    }
    const component = componentOf(sheet, n);
    return (component ? componentSize(component) : [0, 0]).map((side, i) => (number(n, 'wh'[i]) ?? side) * scale);
  }

  /** Members of a row, column or grid with their boxes. */
  function flow(n, under) {
    const kids = n.kids.filter(k => !ASIDE.includes(k.tag)).map(present);
    const sizes = kids.map(k => ownSize(k, under).map((own, i) => number(k, 'wh'[i]) ?? own));
    const [gx = 0, gy = gx] = numbers(value(n, 'gap'));
    const [w, h] = [0, 1].map(i => Math.max(0, ...sizes.map(size => size[i])));
    const columns = number(n, 'columns') ?? 1;
    let [x, y] = [0, 0];
    const boxes = sizes.map((size, i) => {
      const cell = { x: (i % columns) * (w + gx), y: Math.floor(i / columns) * (h + gy), w, h };
      const box = { row: { x, y: 0, w: size[0], h }, column: { x: 0, y, w, h: size[1] }, grid: cell }[n.tag];
      x += size[0] + gx;
      y += size[1] + gy;
      return box;
    });
    const size = [Math.max(0, ...boxes.map(b => b.x + b.w)), Math.max(0, ...boxes.map(b => b.y + b.h))];
    for (const b of boxes) {
      if (value(n, 'from') === 'right') b.x = size[0] - b.x - b.w;
      if (value(n, 'from') === 'bottom') b.y = size[1] - b.y - b.h;
    }
    return { kids, size, boxes };
  }

  /** room: the box of the parent, or of the cell in a row; up: what the parent hands down. */
  function put(written, room, up) {
    if (ASIDE.includes(written.tag)) return;
    const n = present(written);
    const look = value(n, 'look');
    const name = value(n, 'name');
    const isText = n.tag === 'text' || n.tag === 'rich';
    const isPicture = n.tag === 'image' && !isComponent(look);
    const isWrap = WRAPS.includes(n.tag);
    const across = distances(n, ACROSS, [3, 1], up);
    const down = distances(n, DOWN, [0, 2], up);

    const own = ownSize(n, up.under);
    const hollow = !own[0] && !isText; // has no size of its own and fills the available space
    const strip = !up.cell && (n.tag === 'progress' || n.tag === 'slider' || (isPicture && picture(sheet, look).slice)); // as wide as its parent by default
    const free = isText && !up.cell && across[2] == null && (across[0] == null || across[1] == null);
    const [x, w, edgesX] = free
      ? textAxis(across, room.w)
      : axis(across, room.w, own[0], hollow || (strip && silent(across)));
    const rows = isText || n.tag === 'input' ? number(n, 'lines') : undefined;
    const wraps = isText && (n.tag === 'rich' || !!rows || n.text.includes('\n'));
    const style = isText || n.tag === 'input' ? textStyle(sheet, n, up.under, 'ink') : null;
    const height = wraps ? Math.max(measure(style, n.text, w)[1], (rows ?? 1) * style.size * style.line) : own[1];
    const [y, h, edgesY] = axis(down, room.h, height, hollow || (strip && silent(across) && silent(down) && isPicture));

    const box = turned({ x: room.x + x, y: room.y + y, w, h }, up);
    const shown = conditions(value(n, 'show'));
    const child = {
      ...box,
      n,
      written,
      look,
      name,
      kind: isWrap ? 'group' : n.tag,
      owner: up.owner,
      edges: [within(up.edges[0], edgesX), within(up.edges[1], edgesY)],
      rotation: up.rotation + (number(n, 'rotation') ?? 0),
      scale: number(n, 'scale') ?? 1,
      alpha: up.alpha * (number(n, 'alpha') ?? 1),
      grey: up.grey || value(n, 'grey') === 'yes',
      visible: up.visible && value(n, 'visible') !== 'no',
      show: [...up.show, ...shown],
      all: [...up.all, ...shown],
    };
    if (style) write(child, down, { wraps, under: up.under, cell: up.cell, own });
    else if (isPicture && look) child.ground = groundOf(sheet, look);
    else child.below = groundAt(box.x + w / 2, box.y + h / 2, child.all);
    if (!isWrap) list.push(child);

    const inner = n.kids.filter(k => !ASIDE.includes(k.tag));
    if (isWrap || n.tag === 'image') {
      const hand = handDown(child, up, isWrap ? !!name : !!name || written.kids.some(k => k.tag === 'when'));
      if (isPicture && look) hand.under = look;
      if (FLOWS.includes(n.tag)) {
        const { kids, size, boxes } = flow(n, up.under);
        const start = { x: box.x + (w - size[0]) / 2, y: box.y + (h - size[1]) / 2 };
        hand.edges = hand.edges.map(edges => within(edges, MIDDLE));
        kids.forEach((k, i) =>
          put(
            k,
            { ...boxes[i], x: start.x + boxes[i].x, y: start.y + boxes[i].y },
            { ...hand, cell: value(n, 'from') ?? 'left' },
          ),
        );
      } else for (const k of inner) put(k, box, hand);
    }
    if (isWrap && name) list.push(child); // a group stands after its members
  }

  function handDown(child, up, owns) {
    const { rotation, all, x, y, w, h } = child;
    const common = { rotation, all, middle: [x + w / 2, y + h / 2], under: up.under };
    if (owns) return { ...common, owner: child, edges: [BOTH, BOTH], show: [], alpha: 1, grey: false, visible: true };
    const { owner, edges, show, alpha, grey, visible } = child;
    return { ...common, owner, edges, show, alpha, grey, visible };
  }

  /** @type {(child: any, down: Axis, how: any) => void} */
  function write(child, [top, bottom], { wraps, under, cell, own }) {
    const { n, x, y, w, h } = child;
    const long = n.tag === 'input' || (n.tag === 'rich' && own[0] > w);
    const align = value(n, 'align') ?? (n.at.x ? 'left' : n.at.right ? 'right' : long ? 'left' : 'center');
    const width = Math.min(own[0], w);
    const middle = { left: x + width / 2, right: x + w - width / 2, center: x + w / 2 }[align];
    const ground = value(n, 'on') ?? groundAt(middle, y + h / 2, child.all);
    Object.assign(child, {
      align,
      wraps,
      style: textStyle(sheet, n, under, ground),
      free: cell && !n.at.w ? cell : '',
    });
    const isField = n.tag === 'input' && n.at.lines; // one is typed into from its top
    child.valign = isField ? 'top' : !wraps ? 'middle' : top != null ? 'top' : bottom != null ? 'bottom' : 'middle';
    const fit = wraps || n.tag === 'input' ? 1 : Math.min(1, (w + 1) / own[0]);
    const size = Math.floor(fit * child.style.size);
    if (size < SMALLEST_TEXT && fit < 1)
      problem(
        sheet,
        n,
        `"${n.text}" is ${Math.ceil(own[0])} px wide and has ${Math.floor(w)}; it would shrink to ${size} px`,
      );
  }

  const start = {
    owner: null,
    edges: [BOTH, BOTH],
    show: [],
    all: [],
    alpha: 1,
    grey: false,
    visible: true,
    rotation: 0,
  };
  for (const k of root.kids) put(k, room, { ...start, edges: [BOTH, hangs(root, k)] });
  return list;
}

/** On a screen, these groups keep to their edge, and with them all that lies in them. */
function hangs(root, k) {
  if (root.tag !== 'screen') return BOTH;
  const middle = value(k, 'bottom') == null ? MIDDLE : LOWER_HALF;
  return { topNode: FIRST, centerNode: middle, bottomNode: LAST }[value(k, 'name')] ?? BOTH;
}

/**
 * The five numbers of an axis; the margin holds where no distance is said.
 * @returns {Axis}
 */
function distances(n, [near, far, size, middle, nudge], sides, up) {
  const margin = numbers(value(n, 'margin'));
  const [top, right = top, bottom = top, left = right] = margin;
  const around = [top, right, bottom, left];
  /** @type {Axis} */
  const numbersOf = [number(n, near), number(n, far), number(n, size), number(n, middle), number(n, nudge)];
  if (margin.length) sides.forEach((side, i) => (numbersOf[i] ??= around[side]));
  else if (n.tag === 'input' && up.under && near === 'x' && silent(numbersOf)) return [INPUT_MARGIN, INPUT_MARGIN];
  return numbersOf;
}

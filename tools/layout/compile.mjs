// Turns a component's source into what the toolkit builds from (ComponentData in src/uikit/packages/PackageData.ts), and lists
// its members for the component's class.
import { color, picture } from './looks.mjs';
import { membersOf } from './members.mjs';
import { place } from './place.mjs';
import { clean, conditions, number, numbers, value, words } from './read.mjs';
import { ASIDE, componentOf, expand, find, id, isComponent, isInPlace, pagesOf, ROOTS } from './sheet.mjs';
import { transitions, turning } from './transitions.mjs';

/**
 * Stands for a missing outline, so that pages with and without one can be compared and changed
 * like any other colour.
 */
const CLEAR = '#00000000';
/** Scale of a button while it is pressed. */
const PRESS = 0.96;
/** The default value of each property. */
const PLAIN = {
  scale: 1,
  rotation: 0,
  alpha: 1,
  gray: 0,
  touch: 1,
  text: '',
  src: '',
  title: '',
  icon: '',
  color: '#ffffff',
};
/** Names are cut rather than smaller than this. */
const LEAST_NAME = 20;
/**
 * An owner's page change moves or stretches these by itself, so difference subtracts that share
 * before it records a change.
 */
const CARRIED = ['x', 'y', 'w', 'h'];

/**
 * The two ids follow each other without a separator.
 */
export const url = (sheet, { pkg, id }) => `ui://${sheet.packages[pkg].id}${id}`;
/** A picture's package is known only after all components are compiled; until then its address names the look. */
const PICTURE = 'look:';

/**
 * [{component, data, members, uses}]: the component, then those written in place inside it. `uses` tells the pictures:
 * {look: "file:line"}.
 */
export function compile(sheet, component, ground) {
  const made = [];
  // A component written in place brings its expanded root along from inPlace; expanding is for
  // roots read from a file.
  const root = component.expanded ?? expand(sheet, component.root);
  const kind = root.tag === 'screen' ? 'component' : root.tag;
  const uses = {};
  const pages = pagesOf(root);
  // Conditions and sets refer to a controller by its index in this list, so its order must stay
  // that of the pages in data.
  const names = pages.map(([name]) => name);
  const turns = turning(root);

  const base = place(sheet, root, { ground });
  // The component is placed once more for each different condition text. Every list must have the
  // children in the order of base, because child compares entries by index.
  const variants = [...new Set(whens(root))].map(is => ({ is, list: place(sheet, root, { is, ground }) }));
  // Keyed by the placed objects of base themselves; an owner taken from a variant's list would not
  // be found.
  const indexOf = new Map(base.map((c, i) => [c, i]));

  function pictureUrl(look, n) {
    // The first use is kept, so a picture named in several places is told with the earliest one
    // compiled.
    uses[look] ??= `${n.file}:${n.at.look?.line ?? n.line}`;
    return PICTURE + look;
  }
  /** Address of what a look names: a component or a picture. */
  function address(look, n) {
    if (!look) return undefined;
    if (!isComponent(look)) return pictureUrl(look, n);
    const found = find(sheet, look, n);
    // A component that is not found gives undefined rather than an address.
    return found && url(sheet, found);
  }

  /** The properties of a child that pages may change. */
  function props(c) {
    const { n, scale, style } = c;
    const pivot = pivotOf(c);
    // The placed size is what the child takes up after scaling. A 48 px picture at scale 0.5 takes
    // 24, and 24 / 0.5 gives back the 48 that data needs beside its scale.
    const [w, h] = [c.w / scale, c.h / scale];
    const flip = value(n, 'flip') ?? '';
    const p = { w: Math.round(w), h: Math.round(h) };
    // Scaling happens around the pivot, which shifts the visible corner. With w 48, scale 0.5 and
    // a pivot in the middle, the corner would move by 12, so 12 is taken off first. A text free to
    // the right has its pivot on the right edge, and x is that edge.
    p.x = Math.round(c.x + (c.free === 'right' ? c.w : -pivot[0] * w * (1 - scale)));
    p.y = Math.round(c.y - pivot[1] * h * (1 - scale));
    if (scale !== 1 || flip)
      p.scale = flip ? [flip.includes('x') ? -scale : scale, flip.includes('y') ? -scale : scale] : scale;
    // Properties at their default are left out from here on; difference fills the gaps from PLAIN
    // when it compares two pages.
    if (c.rotation) p.rotation = c.rotation;
    if (c.alpha !== 1) p.alpha = +c.alpha.toFixed(3);
    if (c.grey) p.gray = 1;
    if (value(n, 'touch') === 'no') p.touch = 0;
    if (style) {
      p.size = style.size;
      p.color = color(sheet, style.color);
      p.outline = style.edge ? color(sheet, style.outline) : CLEAR;
      // An input's text is its prompt, which special writes, and so it is not a property here.
      if (n.tag !== 'input') p.text = n.text;
    } else if (n.tag === 'image') {
      p.src = address(c.look, n);
      p.color = color(sheet, value(n, 'color'));
    } else if (n.tag === 'skeleton') {
      p.src = c.look;
      p.play = value(n, 'play');
    } else if (kindOf(c) === 'component') {
      p.title = n.text || undefined;
      p.icon = address(value(n, 'icon'), n);
      p.value = number(n, 'value');
      p.max = number(n, 'max');
    }
    return p;
  }
  function pivotOf({ n, rotation, free }) {
    if (free === 'right') return [1, 0];
    if (n.at.pivot) return numbers(value(n, 'pivot'));
    // What is rotated, mirrored or turned by a transition does so around its middle, so it stays
    // where it was placed; the rest keeps the upper left corner.
    return rotation || n.at.flip || turns.has(value(n, 'name')) ? [0.5, 0.5] : [0, 0];
  }

  function child(c, i) {
    const { n, owner, style } = c;
    const kind = kindOf(c);
    const now = props(c);
    /** @type {Record<string, any>} */
    const data = { kind, name: c.name?.replace(/^m_m_/, 'm_'), ...now };
    const pivot = pivotOf(c);
    if (pivot[0] || pivot[1]) data.pivot = pivot;
    if (c.free === 'right') data.anchored = 1;
    if (!c.visible) data.visible = 0;
    // Otherwise a tap on a dialog's paper would count as a tap beside it, and close it.
    if (kind === 'image' && /^panel-(paper|ink)$/.test(c.look)) data.solid = 1;
    // The index in base is also the index in data.children, as parts are mapped in the same order.
    if (owner) data.group = indexOf.get(owner);
    if (c.show.length) data.show = c.show.map(condition);
    // The target -1 is the component itself; a child with an owner is tied to that owner instead.
    data.ties = ties(c, owner ? indexOf.get(owner) : -1);

    const changes = variants.map(({ is, list }) => ({
      if: conditions(is).map(condition),
      set: difference(now, c, list[i]),
    }));
    // Conditions that change nothing for this child are dropped, and without a remaining one there
    // is no when.
    data.when = some(changes.filter(({ set }) => Object.keys(set).length));
    if (style) {
      // The font is written once for all pages, so it takes the widest edge of any of them. The
      // outline's colour can still change by page, down to CLEAR where there is none.
      const edge = Math.max(style.edge, ...variants.map(({ list }) => list[i].style.edge));
      data.font = fontOf(c, edge && [now.outline, edge]);
      delete data.outline;
    }
    // A shared component is looked up first. Otherwise inPlace compiles the parts and adds them to
    // made, so it must run once for each child.
    const component = kind === 'component' ? (componentOf(sheet, n) ?? inPlace(c)) : undefined;
    return { data: clean({ ...data, ...special(c, kind, component) }), component };
  }

  /** The child's properties under other pages, without the changes inherited from its owner. */
  function difference(now, before, after) {
    const next = props(after);
    const set = {};
    // Keys of both pages are needed, because props omits defaults: an alpha of 0.5 that returns to
    // 1 is missing from the second set.
    for (const key of new Set([...Object.keys(now), ...Object.keys(next)])) {
      const [a, b] = [now[key] ?? PLAIN[key], next[key] ?? PLAIN[key]];
      if (CARRIED.includes(key)) {
        // On a panel that moves from 0 to 40, a dot goes from 10 to 50: 50 - 10 - 40 leaves 0, and
        // nothing is recorded.
        const own = b - a - carried(key, before, after);
        // The child's own share is added to its first value, leaving the owner's share out. Less
        // than a pixel is taken for rounding.
        if (Math.abs(own) >= 1) set[key] = a + Math.round(own);
      } else if (`${a}` !== `${b}`) set[key] = b;
    }
    return set;
  }

  function fontOf({ n, name, style, align, valign, wraps, free }, outline) {
    const font = {};
    if (style.brush) font.face = 'brush';
    if (outline) font.outline = outline;
    if (align !== 'left') font.align = align;
    if (valign !== 'top') font.valign = valign;
    if (wraps && style.line !== 1.25) font.line = style.line;
    if (style.least) font.least = style.least;
    // Applies to a single line of limited width, when its name contains "name" in any case or
    // cut="yes" asks for it.
    if (n.tag === 'text' && !wraps && !free && (/name/i.test(name) || yes(n, 'cut'))) font.cut = LEAST_NAME;
    if (style.space) font.space = +style.space.toFixed(2);
    // The order decides: a free text fits both ways, then comes the single line; of the wrapping
    // ones, a rich text without h grows in height and the others keep their box.
    if (n.tag !== 'input') font.fit = free ? 'both' : !wraps ? 'one' : n.tag === 'rich' && !n.at.h ? 'height' : 'box';
    return font;
  }

  /** The properties specific to the child's kind. */
  function special({ n, look }, kind, component) {
    if (n.tag === 'input')
      return {
        input: clean({
          prompt: n.text || undefined,
          max: number(n, 'max'),
          password: yes(n, 'password'),
          lines: n.at.lines && 1,
        }),
      };
    // A picture with slices can stretch without distorting its edges, so it fills the place unless
    // fit says otherwise.
    if (kind === 'loader') return { fit: value(n, 'fit') ?? (picture(sheet, look).slice ? 'stretch' : 'contain') };
    if (kind === 'list') return { list: listOf(n) };
    if (kind !== 'component') return {};
    // The first condition and its first page count here: with the pages a and b, sets="tabs:b"
    // becomes [0, 1].
    const [tab] = conditions(value(n, 'sets'));
    return {
      src: component && url(sheet, component),
      pages: startPages(n),
      selected: yes(n, 'selected'),
      sets: tab && [names.indexOf(tab.name), pageIndex(tab.name, tab.pages[0])],
    };
  }

  function listOf(n) {
    const row = find(sheet, value(n, 'item'), n);
    // Missing sides follow the earlier ones, in the order top, right, bottom, left: "8" gives 8 on
    // each side, and "12 16" gives 12, 16, 12, 16.
    const [top = 0, right = top, bottom = top, left = right] = numbers(value(n, 'pad'));
    const [gx = 0, gy = gx] = numbers(value(n, 'gap'));
    return clean({
      item: row ? url(sheet, row) : '',
      columns: number(n, 'columns'),
      flow: value(n, 'flow'),
      gap: gx || gy ? [gx, gy] : undefined,
      pad: top || right || bottom || left ? [top, right, bottom, left] : undefined,
      select: value(n, 'select'),
      rows: some(n.kids.filter(k => !ASIDE.includes(k.tag)).map(k => fixedRow(k, row))),
    });
  }
  function fixedRow(n, usual) {
    const component = componentOf(sheet, n);
    // A row names its component when it differs from the list's usual one; otherwise item stays
    // undefined.
    return clean({
      name: value(n, 'name'),
      item: component && component !== usual ? url(sheet, component) : undefined,
      title: n.text || undefined,
      icon: address(value(n, 'icon'), n),
      pages: startPages(n),
    });
  }
  const startPages = n =>
    n.at.pages ? Object.fromEntries(conditions(value(n, 'pages')).map(p => [p.name, p.pages[0]])) : undefined;

  /** An inline component, used only here. */
  function inPlace(c) {
    const { n, scale } = c;
    if (!isInPlace(n)) return undefined;
    // Without a name the child's index serves, so a new sibling before it changes the key from
    // which the id is made, and the class name too.
    const part = c.name ?? `${indexOf.get(c)}`;
    const key = `${component.key}/${part}`;
    // The size is fixed as placed, before scaling, and overrides w and h as written, because the
    // inner root has no parent to be measured against.
    const size = { w: { v: `${Math.round(c.w / scale)}` }, h: { v: `${Math.round(c.h / scale)}` } };
    const sub = {
      key,
      pkg: component.pkg,
      name: `${component.name}/${part}`,
      id: id(key, 7),
      className: `${classOf(component)}${part[0].toUpperCase()}${part.slice(1)}`,
    };
    // The whens are left out because their conditions name pages of the outer component, which
    // applies them to this child.
    sub.expanded = { ...n, at: { ...n.at, ...size }, kids: n.kids.filter(k => k.tag !== 'when') };
    made.push(...compile(sheet, sub, c.below));
    return sub;
  }

  // Each entry of pages begins with the controller's name, so the first page is found at 1 and
  // must become 0.
  const pageIndex = (name, page) => pages.find(p => p[0] === name)?.indexOf(page) - 1;
  function condition({ not, name, pages: chosen }) {
    const all = pages.find(p => p[0] === name)?.slice(1) ?? [];
    // Each page is a bit: with the pages a, b, c, choosing b and c gives 2 + 4 = 6, and the
    // negation gives 1. The flag not must be a real boolean, as comparing with undefined would set
    // every bit.
    return [names.indexOf(name), all.reduce((bits, page, i) => bits + (chosen.includes(page) !== not ? 2 ** i : 0), 0)];
  }

  // Must come before the result is built: mapping the children also fills uses and made.
  const parts = base.map(child);
  const data = clean({
    kind: kind === 'component' ? undefined : kind,
    w: number(root, 'w') ?? 750,
    h: number(root, 'h') ?? 1334,
    opaque: value(root, 'opaque') === 'no' ? 0 : undefined,
    clip: yes(root, 'clip'),
    scroll: value(root, 'scroll'),
    pages: some(pages),
    children: parts.map(part => part.data),
    transitions: some(
      transitions(
        sheet,
        root,
        base.map(c => c.name),
      ),
    ),
  });
  // The index of the first child with a mask; an outside mask is the same index with inverted
  // added.
  const mask = base.findIndex(c => c.n.at.mask);
  if (mask >= 0) Object.assign(data, { mask }, value(base[mask].n, 'mask') === 'outside' ? { inverted: 1 } : {});
  if (kind === 'button' || kind === 'combo')
    data.button = clean({ mode: value(root, 'mode'), press: number(root, 'press') ?? PRESS });
  if (kind === 'progress' || kind === 'slider') data.bar = barOf(root, data.children);
  if (kind === 'combo')
    data.combo = { items: words(value(root, 'items')), popup: address(value(root, 'list'), root) ?? '' };
  // The component comes first, then those written in place, each followed by its own inner ones.
  return [{ component, kind, ext: value(root, 'ext'), data, members: membersOf(data, parts), uses }, ...made];
}

export const classOf = component => component.className ?? component.name;
const some = list => (list.length ? list : undefined);
const yes = (n, key) => (value(n, key) === 'yes' ? 1 : undefined);

function kindOf({ kind, name, look, n }) {
  if (kind === 'image')
    return !look && n.at.color ? 'graph' : name || n.at.fit || isComponent(look) ? 'loader' : 'image';
  return isComponent(kind) || ROOTS.includes(kind) ? 'component' : kind;
}

/** The conditions under which something of this component changes; what lies in components written in place is theirs. */
function whens(n) {
  // For a component in place, just the whens directly on it count, since deeper ones refer to its
  // own pages.
  return n.kids.flatMap(k =>
    k.tag === 'when'
      ? [value(k, 'is') ?? '']
      : isInPlace(k)
        ? whens({ kids: k.kids.filter(w => w.tag === 'when') })
        : whens(k),
  );
}

/** How far the owner's page change moves or stretches its members. */
function carried(key, before, after) {
  if (!before.owner) return 0;
  const [from, to] = [before.owner, after.owner];
  const side = key === 'x' || key === 'w' ? ['x', 'w', 0] : ['y', 'h', 1];
  // near and far are the parts of the owner's growth that the child's two edges follow: 0 stays, 1
  // moves along fully.
  const [near, far] = before.edges[side[2]];
  const growth = to[side[1]] - from[side[1]];
  // Take an owner that moves by 10 and grows by 60. A child with both edges at 1 moves by 70 and
  // keeps its width; with edges at 0 and 1 it moves by 10 and widens by 60.
  return key === side[1] ? (far - near) * growth : to[side[0]] - from[side[0]] + near * growth;
}

/** Relations to the owner, from how far the edges move with its size. */
function ties({ edges: [[left, right], [top, bottom]] }, target) {
  // Edges at 0 and 1 give width, both at 1 right-right, and other equal ones center-center. Both
  // at 0 need no relation, as the child then stays at the near side.
  const relations = [];
  if (right - left === 1) relations.push('width');
  else if (left === right && left) relations.push(left === 1 ? 'right-right' : 'center-center');
  if (bottom - top === 1) relations.push('height');
  else if (top === bottom && top) relations.push(top === 1 ? 'bottom-bottom' : 'middle-middle');
  else if (top === 0.5 && bottom === 1) relations.push('middle-middle', 'bottomExt-middle');
  return relations.length ? [[target, ...relations]] : undefined;
}

function barOf(root, children) {
  // The parts are recognised by the names bar and grip, and are passed on as indices into
  // children.
  const [fill, grip] = ['bar', 'grip'].map(name => children.findIndex(c => c.name === name));
  return clean({
    value: number(root, 'value') ?? 100,
    max: number(root, 'max') ?? 100,
    fill,
    grip: grip >= 0 ? grip : undefined,
    up: yes(root, 'up'),
  });
}

// Finds what is wrong in the sources, as file:line: what is wrong and what was expected.
import { recipe } from '../lib/art.mjs';
import { conditions, value, words } from './read.mjs';
import {
  ACROSS,
  componentOf,
  DOWN,
  expand,
  find,
  FLOWS,
  isComponent,
  isInPlace,
  packageOf,
  pagesOf,
  problem,
  ROOTS,
} from './sheet.mjs';

/**
 * These keys must hold plain numbers, which attributes tests on elements, whens and tracks alike,
 * so a key whose value is a word does not belong here.
 */
const PLACE = [...ACROSS, ...DOWN, 'margin'];
const EVERY = [...PLACE, ...words('name times show visible touch alpha grey scale rotation flip pivot')];
const ROOT = words('id w h on ext opaque clip scroll');
/** The attributes allowed where a component or button is used. */
const USED = words('look icon selected sets pages value max');
const TEXT = words('look face size color outline edge space align line lines cut on');
/** The attributes that pages may change. */
const CHANGES = [
  ...PLACE,
  ...words('scale rotation flip alpha grey touch look color size outline edge icon value max play'),
];
const TRACK = words('of at x y w h alpha scale rotation color visible play label ease');
/**
 * An entry is what makes a tag known to walk: an empty list is still truthy, so a label passes,
 * while a tag that has none and names no component is reported. A tag of ROOTS needs an entry too,
 * because checkComponent spreads it.
 */
const OWN = {
  screen: [],
  component: [],
  button: words('mode press'),
  label: [],
  progress: words('value max up'),
  slider: words('value max'),
  combo: words('items list'),
  image: words('look color fit mask'),
  text: TEXT,
  rich: TEXT,
  input: [...TEXT, 'max', 'password'],
  list: words('item columns gap flow pad select'),
  skeleton: words('look play'),
  group: [],
  row: words('gap from'),
  column: words('gap from'),
  grid: words('gap columns'),
};
/** Attributes that know only these values. */
const CHOICES = {
  align: words('left center right'),
  clip: words('yes no'),
  fit: words('none contain cover stretch'),
  flow: words('right'),
  grey: words('yes no'),
  mask: words('inside outside'),
  mode: words('check tab'),
  opaque: words('yes no'),
  scroll: words('down right both'),
  select: words('one'),
  touch: words('yes no'),
  visible: words('yes no'),
};
/**
 * Each value completes the words "write …". It is looked up after a key was refused and wins over
 * the guess by spelling, so visible can stand here although a track may carry it.
 */
const HABITS = {
  left: 'x',
  top: 'y',
  width: 'w',
  height: 'h',
  src: 'look',
  url: 'look',
  class: 'look',
  style: 'look',
  rotate: 'rotation',
  opacity: 'alpha',
  if: 'show',
  visible: 'show on the element itself',
  title: 'it between the tags',
  text: 'it between the tags',
};

/** The elements allowed in package.xml. */
export function checkPackage(sheet, pkg) {
  for (const n of pkg.pictures) {
    const look = value(n, 'look');
    if (n.tag !== 'picture' || !n.at.name || !look)
      problem(sheet, n, 'a <package> holds pictures that code names: <picture name="Faction1" look="faction-1"/>');
    else if (!sheet.pictures[look] && !recipe(look))
      problem(sheet, n, `no picture ${look}${alike(look, Object.keys(sheet.pictures))}`, 'look');
  }
}

export const check = (sheet, component) => checkComponent(sheet, expand(sheet, component.root));

/**
 * Runs for the file's root and again for each component written in place. Each run has its own
 * pages and members, shared by the helpers below, so the same name may occur in the outer and the
 * inner component.
 */
function checkComponent(sheet, root) {
  const pages = controllers(root);
  const members = {};
  const say = (n, what, key) => problem(sheet, n, what, key);

  // Nothing more is checked under a wrong root, since OWN may have no entry to spread for its tag.
  if (!ROOTS.includes(root.tag)) return say(root, `a file begins with ${ROOTS.join(', ')} or template`);
  if (root.tag !== 'screen' && !(root.at.w && root.at.h))
    say(root, 'a component says its size with w and h; a full screen is a <screen>');
  attributes(root, root.tag, [...ROOT, ...OWN[root.tag], ...EVERY, ...USED]);
  if (root.at.list && !find(sheet, value(root, 'list'), root)) noComponent(root, value(root, 'list'), 'list');
  for (const k of root.kids) walk(k, root);
  // Tracks wait until walk has gathered the names they point to. The transitions' own names are
  // added last, so a track cannot refer to a transition, but a name shared with an element is
  // still reported.
  const transitions = root.kids.filter(k => k.tag === 'transition');
  for (const k of transitions) k.kids.forEach(track);
  for (const k of transitions) if (k.at.name) name(k);

  function walk(n, up) {
    // These three are checked elsewhere: pages through controllers, transitions after the walk,
    // and each when together with the element that holds it.
    if (n.tag === 'pages' || n.tag === 'transition' || n.tag === 'when') return;
    // True for an element that stands for a component kept elsewhere: a component's own tag, or a
    // root tag such as button whose parts are not written in place.
    const used = isComponent(n.tag) || (ROOTS.includes(n.tag) && !isInPlace(n));
    const allowed = isComponent(n.tag)
      ? [...EVERY, ...USED]
      : OWN[n.tag] && [...EVERY, ...OWN[n.tag], ...(ROOTS.includes(n.tag) ? [...USED, ...ROOT] : [])];
    if (!allowed)
      return say(n, `no element <${n.tag}>${alike(n.tag, [...Object.keys(OWN), ...Object.keys(sheet.templates)])}`);
    attributes(n, n.template ?? n.tag, allowed);
    place(n, up);
    condition(n, 'show');
    // What sets names belongs to the component being checked, unlike the pages attribute, which
    // component compares with the controllers of the component used.
    condition(n, 'sets');
    if (used) component(n);
    if (value(n, 'name')) name(n);
    if (n.tag === 'list') list(n);
    if (n.tag === 'image' && !n.at.look && !n.at.color && !n.at.name)
      say(n, 'an <image> says its look; only one with a name may wait for code to give it a picture');
    for (const k of n.kids.filter(k => k.tag === 'when')) {
      // A when may change what its element allows and CHANGES lists. The element's tag still
      // chooses the rules, so a look is judged as that element's look, while the message speaks of
      // the when.
      attributes(k, n.tag, [...allowed.filter(key => CHANGES.includes(key)), 'is', 'text'], 'when');
      if (!k.at.is) say(k, 'a <when> says its pages: is="redState"');
      condition(k, 'is');
    }
    // Its whens speak of the outer component's pages and were checked just above, so they do not
    // go along into the inner check.
    if (isInPlace(n)) checkComponent(sheet, { ...n, kids: n.kids.filter(k => k.tag !== 'when') }); // pages and names of its own
    else for (const k of n.kids) walk(k, n);
  }

  // The tag chooses which rules apply; written is the name shown when a key is refused, and
  // differs from it for a when.
  function attributes(n, tag, allowed, written = tag) {
    for (const key in n.at)
      if (!allowed.includes(key))
        say(n, `<${written}> has no ${key}${HABITS[key] ? `; write ${HABITS[key]}` : alike(key, allowed)}`, key);
    // Several numbers with single spaces pass, so margin="12 16" is accepted; in "4px" the digit
    // is followed by neither a space nor the end, and it is reported.
    for (const key of PLACE)
      if (n.at[key] && !/^(-?\d+(\.\d+)?( |$))+$/.test(value(n, key)))
        say(n, `${key}="${value(n, key)}": pixels were expected, as a plain number`, key);
    // A track lists one value for each time, such as visible="yes no", which would never equal a
    // single choice.
    for (const key in tag === 'track' ? {} : CHOICES)
      if (n.at[key] && !CHOICES[key].includes(value(n, key)))
        say(n, `${key}="${value(n, key)}": ${CHOICES[key].join(' or ')} was expected`, key);
    if (tag === 'image') picture(n, 'look');
    else look(n, tag);
    picture(n, 'icon');
    const color = value(n, 'color');
    // Six or eight hex digits are accepted in either case, so a short form like #fff is looked up
    // as a name and reported unless the sheet has it.
    if (color && !/^#([0-9a-f]{6}|[0-9a-f]{8})$/i.test(color) && !sheet.colors[color])
      say(n, `no colour ${color}${alike(color, Object.keys(sheet.colors))}`, 'color');
  }
  function picture(n, key) {
    const look = value(n, key);
    // A missing look is no mistake here. Otherwise it may be a drawn picture, a recipe, or the
    // name of a component, which the lines below look up.
    if (!look || sheet.pictures[look] || recipe(look)) return;
    if (!isComponent(look)) say(n, `no picture ${look}${alike(look, Object.keys(sheet.pictures))}`, key);
    else if (!find(sheet, look, n)) noComponent(n, look, key);
  }
  function look(n, tag) {
    // Rich texts and inputs share the looks of text. A kind for which the sheet has no looks
    // yields an empty list, and then its look is not judged.
    const all = Object.keys(sheet.looks[{ rich: 'text', input: 'text' }[tag] ?? tag] ?? {});
    const look = value(n, 'look');
    if (look && all.length && !all.includes(look)) say(n, `no ${tag} look ${look}${alike(look, all)}`, 'look');
  }
  function place(n, up) {
    // In a parent 400 wide, x="4" and right="4" already give a width of 392, so w="60" would
    // contradict them.
    for (const [near, far, size] of [ACROSS, DOWN])
      if (n.at[near] && n.at[far] && n.at[size])
        say(n, `${near}, ${far} and ${size}: two of them settle the third`, size);
    // A row or column settles the place along its direction, and a grid along both. The first such
    // key is reported, and just for direct children, because up is the parent.
    const lost =
      FLOWS.includes(up.tag) &&
      words({ row: 'x right cx', column: 'y bottom cy', grid: 'x right cx y bottom cy' }[up.tag]).find(
        key => n.at[key],
      );
    if (lost) say(n, `${lost} has no effect in a ${up.tag}; use its gap, or dx and dy for a nudge`, lost);
  }
  function condition(n, key, of = pages) {
    for (const c of conditions(value(n, key))) {
      // For an unknown controller this finds a page as well, so the missing controller must be
      // tested first; the other branch would fail on joining its pages.
      const wrong = c.pages.find(p => !of[c.name]?.includes(p));
      if (!of[c.name])
        say(n, `no controller ${c.name}; this component has ${Object.keys(of).join(', ') || 'none'}`, key);
      else if (wrong !== undefined) say(n, `${c.name} has the pages ${of[c.name].join(', ')}; not ${wrong}`, key);
    }
  }
  function component(n) {
    const file = componentOf(sheet, n);
    if (file) condition(n, 'pages', controllers(file.root));
    else if (isComponent(n.tag)) noComponent(n, n.tag);
    else say(n, `a <${n.tag}> names its look, or holds its parts${alike('', Object.keys(sheet.looks[n.tag] ?? {}))}`);
  }
  function noComponent(n, name, key) {
    // A name without a dot is sought from the package of n, hence the package in the message. The
    // guess compares the last part of the name with components of all packages: Cells leads to
    // Shop.Cell.
    say(
      n,
      `no component ${name}${name.includes('.') ? '' : ` in ${packageOf(sheet, n)}`}${alike(name.split('.').at(-1), Object.keys(sheet.components))}`,
      key,
    );
  }
  function list(n) {
    if (!n.at.item) say(n, 'a list names the component of its rows: item="BagRewardItem"');
    else if (!find(sheet, value(n, 'item'), n)) noComponent(n, value(n, 'item'), 'item');
  }
  function name(n) {
    const name = value(n, 'name');
    const first = members[name];
    // A single m_ is refused, while m_m_ passes, because compile takes one m_ off again and leaves
    // a member that really begins with m_.
    if (/^m_(?!m_)/.test(name))
      say(
        n,
        `name="${name}": leave out m_, the field gets it by itself (a member really called ${name} is written m_${name})`,
        'name',
      );
    if (first) say(n, `${name} is already the <${first.tag}> of line ${first.line}`, 'name');
    // The first owner of a name is kept, so a third use is also told against the first line.
    members[name] ??= n;
  }
  function track(n) {
    if (n.tag !== 'track') return say(n, `a <transition> holds <track>s; this is <${n.tag}>`);
    attributes(n, 'track', TRACK);
    // Values are counted by words: at="0 1 2" has three and alpha="0 1" has two, so that pair is
    // reported.
    const count = key => words(value(n, key)).length;
    if (n.at.of && !members[value(n, 'of')])
      say(n, `no member ${value(n, 'of')}${alike(value(n, 'of'), Object.keys(members))}`, 'of');
    for (const key of words('x y w h alpha scale rotation color visible'))
      if (n.at[key] && count(key) !== count('at'))
        say(n, `at has ${count('at')} times, ${key} has ${count(key)} values`, key);
  }
}

const controllers = root => Object.fromEntries(pagesOf(root).map(([name, ...pages]) => [name, pages]));

/** "; did you mean …?", or the whole choice when it is small. */
function alike(word, all) {
  // Only the part after the last dot is compared, ignoring case. With nothing to choose from, near
  // is undefined.
  const near = all
    .map(a => [a, distance(word.toLowerCase(), a.split('.').at(-1).toLowerCase())])
    .sort((a, b) => a[1] - b[1])[0];
  // Two edits are allowed for short words and a third of the length for longer ones, so txet, two
  // edits from text, still finds it. An empty word skips the guess and gets the list, if that has
  // fewer than 16 entries.
  if (word && near && near[1] <= Math.max(2, word.length / 3)) return `; did you mean ${near[0]}?`;
  return all.length && all.length < 16 ? `; there are ${all.join(', ')}` : '';
}
function distance(a, b) {
  // The row holds the edits that turn the letters of a read so far into each beginning of b. It
  // starts with an empty a, where reaching j letters takes j insertions.
  let row = [...Array(b.length + 1).keys()];
  for (let i = 1; i <= a.length; i++) {
    const next = [i];
    for (let j = 1; j <= b.length; j++)
      next[j] = Math.min(row[j] + 1, next[j - 1] + 1, row[j - 1] + (a[i - 1] === b[j - 1] ? 0 : 1));
    row = next;
  }
  return row.at(-1);
}

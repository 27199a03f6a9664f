// All layout sources together, and from what is written to what is meant: templates, series of names, shared elements.
import fs from 'node:fs';
import path from 'node:path';
import { hash } from '../lib/output.mjs';
import { theme } from '../lib/art.mjs';
import { valuesOf } from '../lib/valuesOf.mjs';
import { readLooks } from './looks.mjs';
import { parse, plain, value, words } from './read.mjs';
import { fromTables } from './tablePictures.mjs';

/** @type {[string, string, string, string, string]} */
export const ACROSS = ['x', 'right', 'w', 'cx', 'dx'];
/** @type {[string, string, string, string, string]} */
export const DOWN = ['y', 'bottom', 'h', 'cy', 'dy'];
export const FLOWS = ['row', 'column', 'grid'];
export const WRAPS = ['group', ...FLOWS];
/** Elements that are no children. */
export const ASIDE = ['pages', 'when', 'transition'];
export const { COMPONENT_KINDS } = await valuesOf('src/uikit/packages/componentKinds.ts');
export const ROOTS = ['screen', ...Object.keys(COMPONENT_KINDS)];

export const isComponent = tag => /^[A-Z]|\./.test(tag ?? '');

const parsed = new Map();

/**
 * {packages, components, templates, pictures, looks, colors, problems}. Components are found as "Common.CompTop":
 * {key, pkg, name, id, root, source}, where `source` is the element as it stands in the file. Mistakes gather in `problems`, as "file:line: what is wrong and what was expected".
 */
export async function loadSheet(dir = 'assets') {
  const sheet = {
    dir,
    packages: {},
    components: {},
    templates: {},
    pictures: { ...(await theme()) },
    problems: new Set(),
    looks: { text: {}, on: {}, paper: new Set() },
    colors: readColors(JSON.parse(fs.readFileSync('art/tokens.json', 'utf8'))),
  };
  for (const file of files(dir)) {
    const [pkg, name] = [file.split('/')[0], path.basename(file, '.xml')];
    const root = read(sheet, path.join(dir, file));
    if (root?.tag === 'looks') readLooks(root, sheet.looks, sheet.pictures, look => svg(sheet, root, look));
    else if (root?.tag === 'template') sheet.templates[name] = root;
    else if (root?.tag === 'package')
      sheet.packages[pkg] = {
        name: pkg,
        id: value(root, 'id') ?? id(pkg, 8),
        bundle: value(root, 'bundle') ?? pkg,
        pictures: fromTables(dir, root.kids, (n, what) => problem(sheet, n, what)),
      };
    else if (root) add(sheet, pkg, name, root);
  }
  for (const { pkg } of Object.values(sheet.components))
    sheet.packages[pkg] ??= { name: pkg, id: id(pkg, 8), bundle: pkg, pictures: [] };
  for (const tag of ROOTS) share(sheet, tag);
  return sheet;
}

function files(dir) {
  const list = folder =>
    (fs.existsSync(path.join(dir, folder)) ? fs.readdirSync(path.join(dir, folder)) : [])
      .filter(f => f.endsWith('.xml'))
      .map(f => `${folder}/${f}`);
  const packages = fs.readdirSync(dir, { withFileTypes: true }).filter(d => d.isDirectory() && d.name !== 'theme');
  return [...list('theme'), ...packages.flatMap(d => list(`${d.name}/ui`))].sort();
}

function read(sheet, file) {
  const { mtimeMs } = fs.statSync(file);
  let known = parsed.get(file);
  if (known?.mtimeMs !== mtimeMs) {
    known = { mtimeMs, problems: [] };
    known.root = parse(
      file,
      fs.readFileSync(file, 'utf8'),
      (line, what) => void known.problems.push(`${file}:${line}: ${what}`),
    );
    parsed.set(file, known);
  }
  for (const p of known.problems) sheet.problems.add(p);
  return known.root;
}

function add(sheet, pkg, name, root) {
  const key = `${pkg}.${name}`;
  return (sheet.components[key] = { key, pkg, name, id: value(root, 'id') ?? id(key, 7), root, source: root });
}

/** A stable id derived from the name. */
export const id = (name, length) =>
  BigInt(`0x${hash(name)}`)
    .toString(36)
    .slice(-length)
    .padStart(length, '0');

function svg(sheet, root, look) {
  const file = path.join(sheet.dir, 'theme', `${look}.svg`);
  if (fs.existsSync(file)) return fs.readFileSync(file, 'utf8');
  problem(sheet, root, `no picture ${file}`);
  return '<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>';
}

function readColors(tokens) {
  const colors = {};
  for (const [group, shades] of Object.entries(tokens))
    for (const [shade, value] of Object.entries(shades))
      if (typeof value === 'string') colors[`${group}-${shade}`] = value;
  for (const [quality, { text }] of Object.entries(tokens.quality)) colors[`q${quality}`] = text;
  return colors;
}

export function problem(sheet, n, what, key) {
  const used = n.used ? ` (used in ${n.used})` : '';
  sheet.problems.add(`${n.file}:${n.at?.[key]?.line ?? n.line}: ${what}${used}`);
}

/* ---------- elements of the theme ---------- */

/**
 * Makes a component of the package Loading for each look: writes <button look="primary" as="CompBtn" …/> into CompBtn, as
 * {picture}, {down}, {off}, {text} …
 */
function share(sheet, tag) {
  const looks = sheet.looks[tag] ?? {};
  for (const [look, at] of Object.entries(looks)) {
    const file = sheet.components[`Loading.${at.as}`];
    if (!file) continue;
    const first = file.root === file.source;
    const root = fill(file.source, { ...faces(sheet, at), ...at, text: at.text ?? '' });
    if (first) file.root = root;
    else {
      delete root.at.id;
      Object.assign(add(sheet, 'Loading', `${file.name}-${look}`, root), { like: file.key, source: file.source });
    }
    at.component = first ? file.key : `${file.key}-${look}`;
  }
}
function faces({ pictures }, { picture }) {
  if (!picture) return {};
  const [w, h] = pictures[picture]?.size ?? [];
  const other = (end, or = '') => (pictures[`${picture}-${end}`] ? `${picture}-${end}` : or);
  return {
    w,
    h,
    down: other('down'),
    off: other('off', picture.startsWith('btn-') && pictures[picture]?.slice ? 'btn-off' : ''),
    on: other('on'),
  };
}

/** The element with {words} replaced; an attribute that ends up empty is none. */
function fill(n, given) {
  const write = text => text.replace(/\{(\w+)\}/g, (_, key) => given[key] ?? '');
  const at = Object.fromEntries(
    Object.entries(n.at)
      .map(([key, a]) => [key, { ...a, v: write(a.v) }])
      .filter(([, a]) => a.v),
  );
  return { ...n, at, text: write(n.text), kids: n.kids.map(k => fill(k, given)) };
}

/** The component that an element stands for: one of its own name, or that of its look. */
export function componentOf(sheet, n) {
  if (isComponent(n.tag)) return find(sheet, n.tag, n);
  const looks = sheet.looks[n.tag];
  if (!ROOTS.includes(n.tag) || !looks || isInPlace(n)) return undefined;
  const usual = n.tag === 'button' ? '' : Object.keys(looks)[0];
  return sheet.components[looks[value(n, 'look') ?? usual]?.component];
}
/** An inline component. */
export const isInPlace = n => ROOTS.includes(n.tag) && n.kids.some(k => k.tag !== 'when');
export const find = (sheet, name = '', n) =>
  sheet.components[name] ?? sheet.components[`${packageOf(sheet, n)}.${name}`];
/** The package whose folder an element is written in. */
export const packageOf = (sheet, n) => path.relative(sheet.dir, n.file).split(path.sep)[0];

/* ---------- templates and series ---------- */

/** Unfolds templates, name="layer1..5" and times="5". */
export function expand(sheet, n) {
  const template = sheet.templates[n.tag];
  if (template) n = unfold(n, template);
  const kids = n.kids.flatMap(k =>
    series(value(k, 'name') ?? '').flatMap(name => Array(+(value(k, 'times') ?? 1)).fill(name ? rename(k, name) : k)),
  );
  return { ...n, kids: kids.map(k => expand(sheet, k)).flatMap(handOverTransitions) };
}
/** The transitions of a template belong to its user. */
function handOverTransitions(n) {
  const isTransition = k => n.template && k.tag === 'transition';
  return [{ ...n, kids: n.kids.filter(k => !isTransition(k)) }, ...n.kids.filter(isTransition)];
}
const rename = (n, name) => ({ ...n, at: { ...n.at, name: { ...n.at.name, v: name } } });
function series(name) {
  const [, before, from, to, after] = name.match(/^(.*?)(\d+)\.\.(\d+)(.*)$/) ?? [];
  return to ? Array.from({ length: to - from + 1 }, (_, i) => before + (+from + i) + after) : [name];
}
function unfold(n, template) {
  const given = { ...plain(template.at), ...plain(n.at), text: n.text };
  const used = n.used ?? `${n.file}:${n.line}`;
  const place = k => (k.tag === 'slot' ? n.kids : [{ ...k, used, kids: k.kids.flatMap(place) }]);
  const at = { ...n.at };
  for (const key in template.at) if (![...ACROSS, ...DOWN].includes(key)) delete at[key]; // the template's parameters do not apply beyond here
  for (const [near, far, size, middle, nudge] of [ACROSS, DOWN]) {
    // The template's position applies unless the caller gives one.
    at[size] ??= template.at[size];
    if (![near, far, middle, nudge].some(key => n.at[key]))
      for (const key of [near, far, middle, nudge]) at[key] = template.at[key];
  }
  for (const key in at) if (!at[key]) delete at[key];
  return {
    ...n,
    tag: 'group',
    template: n.tag,
    at,
    text: '',
    kids: template.kids.map(k => fill(k, given)).flatMap(place),
  };
}

/** Controllers with their pages. A button has one of its own for its state. */
export function pagesOf(root) {
  const pages = root.kids
    .filter(k => k.tag === 'pages')
    .flatMap(k => Object.entries(k.at).map(([name, a]) => [name, ...words(a.v)]));
  const state = ['button', 'up', 'down', ...(root.at.mode ? ['on', 'onDown'] : [])];
  return ['button', 'combo'].includes(root.tag) && !pages.some(([name]) => name === 'button')
    ? [state, ...pages]
    : pages;
}

/** [width, height] that a component has by itself. */
export const componentSize = component => ['w', 'h'].map((side, i) => +(value(component.root, side) ?? [750, 1334][i]));

// Where each picture lies. What the first screens need comes with Loading, what configuration names with Icon, what
// others share with Common.
import { value } from './read.mjs';

const FIRST = ['Loading', 'Login'];

/** {look: {pkg, at}}; `at` tells the first place that names it. Code may name every piece of the theme, so all have a home. */
export function homes(sheet, made) {
  const users = {};
  const use = (pkg, look, at) => (users[look] ??= { at, packages: new Set() }).packages.add(pkg);
  for (const [pkg, components] of Object.entries(made))
    for (const { uses } of components) for (const [look, at] of Object.entries(uses)) use(pkg, look, at);
  for (const { name, pictures } of Object.values(sheet.packages))
    for (const n of pictures) use(name, value(n, 'look'), `${n.file}:${n.line}`);
  const home = {};
  for (const look of new Set([...Object.keys(sheet.pictures), ...Object.keys(users)])) {
    const { at, packages = new Set() } = users[look] ?? {};
    const shared = packages.size !== 1 || sheet.pictures[look];
    // Icon's pages are large: the two coins of the top bar must not load the page of all items.
    const pkg = sheet.pictures[look] || packages.has('Common') || !packages.has('Icon') ? 'Common' : 'Icon';
    home[look] = { at, pkg: FIRST.some(first => packages.has(first)) ? 'Loading' : shared ? pkg : [...packages][0] };
  }
  return home;
}

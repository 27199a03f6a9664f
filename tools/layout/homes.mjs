// Where each picture lies. What the first screens need comes with Loading, what others share with Common.

const FIRST = ['Loading', 'Login'];

/** {look: {pkg, at}}; `at` tells the first place that names it. Code may name every piece of the theme, so all have a home. */
export function homes(sheet, made) {
  const users = {};
  for (const [pkg, components] of Object.entries(made))
    for (const { uses } of components)
      for (const [look, at] of Object.entries(uses)) (users[look] ??= { at, packages: new Set() }).packages.add(pkg);
  const home = {};
  for (const look of new Set([...Object.keys(sheet.pictures), ...Object.keys(users)])) {
    const { at, packages = new Set() } = users[look] ?? {};
    const own = packages.size === 1 && !sheet.pictures[look];
    home[look] = { at, pkg: FIRST.some(pkg => packages.has(pkg)) ? 'Loading' : own ? [...packages][0] : 'Common' };
  }
  return home;
}

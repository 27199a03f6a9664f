import type { Feature } from './Feature';

/** The features in their given order, except that each follows those it names in `after`. */
export function inHookOrder(features: Readonly<Record<string, Feature>>): Map<string, Feature> {
  const ordered = new Map<string, Feature>();
  const visit = (name: string, way: readonly string[]): void => {
    const feature = features[name];
    if (!feature) throw new Error(`${way.at(-1)} comes after ${name}, which is no feature`);
    if (way.includes(name)) throw new Error(`features wait for each other: ${[...way, name].join(' > ')}`);
    if (ordered.has(name)) return;
    for (const earlier of feature.after ?? []) visit(earlier, [...way, name]);
    ordered.set(name, feature);
  };
  for (const name of Object.keys(features)) visit(name, []);
  return ordered;
}

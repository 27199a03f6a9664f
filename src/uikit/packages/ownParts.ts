import type { ComponentKind } from './PackageData';

/** The parts that the toolkit manages itself, by the kind of their component. They get no field, and the publisher types none. */
export const OWN_PARTS: Readonly<Record<ComponentKind, readonly string[]>> = {
  component: [],
  button: ['title', 'icon', 'button'],
  label: ['title', 'icon'],
  progress: ['bar', 'title'],
  slider: ['bar', 'grip', 'title'],
  combo: ['title', 'icon', 'button'],
};

/*
 * Finds nodes below a parent by name or dotted path, optionally returning a component of the node
 * found, and controls how far touches travel. A failed search gives null.
 */
import type { Component, SceneNode } from '#src/engine';
import { mtrace } from '../log/mtrace';

type Cls<T extends Component> = abstract new () => T;

function search(parent: SceneNode, name: string): SceneNode | null {
  for (const child of parent.children) {
    // A child's whole subtree is searched before its next sibling, so the first match in depth
    // wins.
    const found = child.name === name ? child : search(child, name);
    if (found) return found;
  }
  return null;
}

/** A child's name, or a dot-separated path of names. */
function findNodeByName(parent: SceneNode | null, name: string): SceneNode | null;
function findNodeByName<T extends Component>(parent: SceneNode | null, name: string, cls: Cls<T>): T | null;
function findNodeByName<T extends Component>(
  parent: SceneNode | null,
  name: string,
  cls?: Cls<T>,
): SceneNode | T | null {
  if (!parent?.children.length || !name) {
    mtrace.warn('parent should not null or empty string or childrenCount<=0');
    return null;
  }
  // With the first dot at index 0 or 1 the text is taken as one name: 'a.b' is not split,
  // 'top.list' is.
  const node = name.indexOf('.') >= 2 ? findNodeByMultLevel(parent, name) : search(parent, name);
  return cls ? (node?.getComponent(cls) ?? null) : node;
}

function findNodeByMultLevel(root: SceneNode, path: string): SceneNode | null {
  // Each part may lie at any depth below the one before.
  return path.split('.').reduce<SceneNode | null>((node, name) => node && findNodeByName(node, name), root);
}

const catchTouch = (): void => {};

/** Makes the node take touches, and says whether they end there or also reach what lies below it. */
function setSwallowTouch(node: SceneNode, swallow: boolean): void {
  if (!node.hearsTouches) node.on('touchstart', catchTouch);
  node.swallowTouches = swallow;
}

export const mnode = { findNodeByName, findNodeByMultLevel, setSwallowTouch };

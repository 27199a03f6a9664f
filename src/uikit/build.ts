import { log } from '../engine';
import type { ChildData, ComponentData, ComponentKind } from './PackageData';
import { PageSwitch } from './PageSwitch';
import { ScrollPane } from './ScrollPane';
import { Transition } from './Transition';
import { UiButton } from './UiButton';
import { UiComponent } from './UiComponent';
import { UiController } from './UiController';
import { UiGroup } from './UiGroup';
import { UiImage } from './UiImage';
import { UiLabel } from './UiLabel';
import { UiList } from './UiList';
import { UiLoader } from './UiLoader';
import { UiObject } from './UiObject';
import { UiPackage, type UiClass, type UiItem } from './UiPackage';
import { UiProgress } from './UiProgress';
import { UiSlider } from './UiSlider';
import { UiText } from './UiText';

/** Components being built now, outermost first: one that holds itself would never end. */
const building: UiItem[] = [];

/** Built already, for the next component children in their order; whatever is missing is built on the way. */
export type Ready = (UiObject | null)[];

/** Builds a component with all it holds, or a picture. */
export function buildItem(item: UiItem, ready?: Ready): UiObject | null {
  const { component } = item.data;
  if (!component) {
    const image = new UiImage();
    image.item = item;
    image.node.name = item.name;
    image.src = item.url;
    return image;
  }
  if (isInside(item, building)) return null;
  building.push(item);
  try {
    const object = new (UiPackage.classOf(item) ?? defaultClass(component.kind))();
    object.item = item;
    object.node.name = item.name;
    if (object instanceof UiComponent) fill(object, component, ready);
    else log.error(`${item.name} is a component, but the class registered for it is not`);
    object.construct();
    return object;
  } catch (error) {
    log.error(`${item.pkg.name}.${item.name} could not be built`, error);
    return null;
  } finally {
    building.pop();
  }
}

/** Whether a component would hold itself; logged. */
export function isInside(item: UiItem, outer: readonly UiItem[]): boolean {
  if (!outer.includes(item)) return false;
  log.error(`${item.pkg.name}.${item.name} holds itself: ${[...outer, item].map(i => i.name).join(' > ')}`);
  return true;
}

/** What bears an address; logged where nothing does. */
export function itemOf(url: string, user?: UiItem): UiItem | undefined {
  const item = UiPackage.itemByUrl(url);
  if (!item) log.error(`${user ? `${user.pkg.name}.${user.name}: ` : ''}nothing bears the address ${url}`);
  return item;
}

function defaultClass(kind: ComponentKind = 'component'): UiClass {
  switch (kind) {
    case 'button':
      return UiButton;
    case 'label':
      return UiLabel;
    case 'progress':
      return UiProgress;
    case 'slider':
      return UiSlider;
    default:
      return UiComponent;
  }
}

function fill(object: UiComponent, data: ComponentData, ready?: Ready): void {
  object.setSize(data.w, data.h);
  object.opaque = data.opaque !== 0;
  for (const [name, ...pages] of data.pages ?? []) object.controllers.push(new UiController(object, name, pages));
  for (const child of data.children) object.addChild(buildChild(child, ready));
  data.children.forEach((child, i) => tie(object, child, object.children[i]!));
  object.clips = !!data.clip;
  if (data.scroll) object.scrollPane = new ScrollPane(object, data.scroll);
  for (const transition of data.transitions ?? []) object.transitions.push(new Transition(object, transition));
  object.setup(data);
  bindMembers(object, data);
}

/** Never nothing: members are counted, so a child that cannot be built leaves an empty object in its place. */
function buildChild(data: ChildData, ready?: Ready): UiObject {
  const object = data.kind === 'component' ? buildPart(data, ready) : new (childClass(data.kind))();
  if (data.name) object.name = object.node.name = data.name;
  if (data.pivot) object.setPivot(data.pivot[0], data.pivot[1], !!data.anchored);
  if (data.visible === 0) object.visible = false;
  object.setupChild(data);
  return object;
}

function buildPart(data: ChildData, ready?: Ready): UiObject {
  const made = ready?.length ? ready.shift() : undefined;
  if (made !== undefined) return made ?? new UiObject();
  const item = itemOf(data.src ?? '', building.at(-1));
  return (item && buildItem(item)) ?? new UiObject();
}

function childClass(kind: Exclude<ChildData['kind'], 'component'>): UiClass {
  switch (kind) {
    case 'image':
      return UiImage;
    case 'text':
    case 'rich':
    case 'input':
      return UiText;
    case 'loader':
      return UiLoader;
    case 'group':
      return UiGroup;
    case 'list':
      return UiList;
    default:
      return UiObject;
  }
}

/** What needs the other children to be there. */
function tie(parent: UiComponent, data: ChildData, object: UiObject): void {
  const group = parent.children[data.group ?? -1];
  if (group instanceof UiGroup) group.join(object);
  for (const [target, ...relations] of data.ties ?? []) {
    const other = target < 0 ? parent : parent.children[target];
    if (other) object.addRelation(other, ...relations);
  }
  const sets = data.sets && parent.controllers[data.sets[0]];
  if (sets && object instanceof UiButton) object.standFor(sets, data.sets![1]);
  if (data.show || data.when) object.pageSwitch = new PageSwitch(object, data, parent.controllers);
}

/**
 * The fields by which code reaches a component's parts: controllers, then children, then transitions. What a
 * button or label reaches by itself gets none, and a name that is taken gets a number.
 */
function bindMembers(object: UiComponent, data: ComponentData): void {
  const fields = object as unknown as Record<string, unknown>;
  const own = data.kind === 'button' || data.kind === 'label' ? ['title', 'icon'] : [];
  const taken = new Set<string>();
  const bind = (name: string, value: unknown) => {
    let field = name;
    for (let n = 2; taken.has(field); n++) field = `${name}_${n}`;
    taken.add(field);
    fields[`m_${field}`] = value;
  };
  for (const c of object.controllers) if (data.kind !== 'button' || c.name !== 'button') bind(c.name, c);
  for (const c of object.children) if (c.name && !own.includes(c.name)) bind(c.name, c);
  for (const t of object.transitions) bind(t.name, t);
}

/*
 * Turns component data into live objects, recursing through nested components. The class is chosen
 * first, then controllers and children are created, then the children are linked to each other,
 * and `construct` runs last. The data refers to siblings and controllers by array position, so
 * each child entry must yield exactly one object, in order. A module-level stack holds the
 * components under way, which stops endless nesting and lets an error name the component that
 * asked. A nested component that fails does not stop its parent, which puts an empty object in its
 * place.
 */
import { log, reportCaught } from '#src/engine';
import { COMPONENT_KINDS, type ComponentKind } from './componentKinds';
import type { ChildData, ComponentData } from './PackageData';
import { PageSwitch } from '../layout/PageSwitch';
import { ScrollPane } from '../lists/ScrollPane';
import { Transition } from '../motion/Transition';
import { UiButton } from '../objects/UiButton';
import { UiComboBox } from '../objects/UiComboBox';
import { UiComponent } from '../objects/UiComponent';
import { UiController } from '../layout/UiController';
import { UiGraph } from '../objects/UiGraph';
import { UiGroup } from '../objects/UiGroup';
import { UiImage } from '../objects/UiImage';
import { UiInput } from '../text/UiInput';
import { UiLabel } from '../objects/UiLabel';
import { UiList } from '../lists/UiList';
import { UiLoader } from '../objects/UiLoader';
import { UiObject } from '../objects/UiObject';
import { UiPackage, type UiClass, type UiItem } from './UiPackage';
import { UiProgress } from '../objects/UiProgress';
import { UiRichText } from '../text/UiRichText';
import { UiSkeleton } from '../objects/UiSkeleton';
import { UiSlider } from '../objects/UiSlider';
import { UiText } from '../text/UiText';

/** The components being built, outermost first; used to detect a component that contains itself. */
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
  // Pushed just before the `try`, so the pop in `finally` matches it even after a throw. A
  // leftover entry would make the next build of this component look as if it held itself.
  building.push(item);
  try {
    // A class registered for this item wins over the stock class of its kind.
    const object = new (UiPackage.classOf(item) ?? defaultClass(component.kind))();
    object.item = item;
    object.node.name = item.name;
    if (object instanceof UiComponent) fill(object, component, ready);
    else log.error(`${item.name} is a component, but the class registered for it is not`);
    // Comes after `fill`, so children, controllers and the `m_` fields are in place by now.
    object.construct();
    return object;
  } catch (error) {
    reportCaught(error, `${item.pkg.name}.${item.name} could not be built`);
    return null;
  } finally {
    building.pop();
  }
}

/** Whether the component contains itself; logs an error if so. */
export function isInside(item: UiItem, outer: readonly UiItem[]): boolean {
  if (!outer.includes(item)) return false;
  // With A and B under way and A met again, the path reads A > B > A.
  log.error(`${item.pkg.name}.${item.name} holds itself: ${[...outer, item].map(i => i.name).join(' > ')}`);
  return true;
}

/** The item at an address; logs an error if there is none. */
export function itemOf(url: string, user?: UiItem): UiItem | undefined {
  const item = UiPackage.itemByUrl(url);
  if (!item) log.error(`${user ? `${user.pkg.name}.${user.name}: ` : ''}nothing bears the address ${url}`);
  return item;
}

function defaultClass(kind: ComponentKind = 'component'): UiClass {
  // There is no default branch, so under strict type checks a new kind without a case here does
  // not compile.
  switch (kind) {
    case 'component':
      return UiComponent;
    case 'button':
      return UiButton;
    case 'label':
      return UiLabel;
    case 'progress':
      return UiProgress;
    case 'slider':
      return UiSlider;
    case 'combo':
      return UiComboBox;
  }
}

function fill(object: UiComponent, data: ComponentData, ready?: Ready): void {
  object.setSize(data.w, data.h);
  // A missing value counts as opaque; only 0 turns it off.
  object.opaque = data.opaque !== 0;
  // An entry is a name followed by its pages. Controllers must exist before `tie` runs, which
  // looks them up by index.
  for (const [name, ...pages] of data.pages ?? []) object.controllers.push(new UiController(object, name, pages));
  for (const child of data.children) object.addChild(buildChild(child, ready));
  // A separate pass, because a child may refer to a sibling that comes later in the list.
  data.children.forEach((child, i) => tie(object, child, object.children[i]!));
  for (const child of object.children) child.pageSwitch?.refresh(); // positions are final only from here on
  object.clips = !!data.clip;
  if (data.scroll) object.scrollPane = new ScrollPane(object, data.scroll);
  for (const transition of data.transitions ?? []) object.transitions.push(new Transition(object, transition));
  object.setup(data);
  bindMembers(object, data);
}

/** Children are referred to by index, so one that cannot be built is replaced by an empty object. */
function buildChild(data: ChildData, ready?: Ready): UiObject {
  const object = data.kind === 'component' ? buildPart(data, ready) : new (childClass(data.kind))();
  if (data.name) object.name = object.node.name = data.name;
  if (data.pivot) object.setPivot(data.pivot[0], data.pivot[1], !!data.anchored);
  if (data.visible === 0) object.visible = false;
  object.setupChild(data);
  return object;
}

/**
 * Takes from the front of the caller's array, which is used up on the way. Here null and undefined
 * differ: null stands for a part that could not be made and gives an empty object, while undefined
 * means build it now. With [a, null] and three component children, the first is a, the second is
 * empty and the third is built here. Children of other kinds take nothing from the array, and
 * neither do components nested deeper.
 */
function buildPart(data: ChildData, ready?: Ready): UiObject {
  const made = ready?.length ? ready.shift() : undefined;
  if (made !== undefined) return made ?? new UiObject();
  // The top of the stack is the component being filled, so the error names the one that holds the
  // bad address.
  const item = itemOf(data.src ?? '', building.at(-1));
  return (item && buildItem(item)) ?? new UiObject();
}

function childClass(kind: Exclude<ChildData['kind'], 'component'>): UiClass {
  switch (kind) {
    case 'image':
      return UiImage;
    case 'text':
      return UiText;
    case 'rich':
      return UiRichText;
    case 'input':
      return UiInput;
    case 'graph':
      return UiGraph;
    case 'loader':
      return UiLoader;
    case 'group':
      return UiGroup;
    case 'list':
      return UiList;
    case 'skeleton':
      return UiSkeleton;
  }
}

/** Applies the data that refers to sibling objects. */
function tie(parent: UiComponent, data: ChildData, object: UiObject): void {
  if (data.group !== undefined) parent.children[data.group]?.carry(object);
  for (const [target, ...relations] of data.ties ?? []) {
    // A negative index means the parent itself, others a sibling; an index with no object behind
    // it is skipped.
    const other = target < 0 ? parent : parent.children[target];
    if (other) object.addRelation(other, ...relations);
  }
  const sets = data.sets && parent.controllers[data.sets[0]];
  if (sets && object instanceof UiButton) object.standFor(sets, data.sets![1]);
  if (data.show || data.when) object.pageSwitch = new PageSwitch(object, data, parent.controllers);
}

/** Assigns the `m_` fields of a component. Parts that the toolkit manages itself get none. */
function bindMembers(object: UiComponent, data: ComponentData): void {
  const fields = object as unknown as Record<string, unknown>;
  const { ownParts } = COMPONENT_KINDS[data.kind ?? 'component'];
  for (const c of object.controllers) if (!ownParts.includes(c.name)) fields[`m_${c.name}`] = c;
  // The field name may differ from the object's name, but the check for own parts goes by the
  // object's name: in a label, a child named `title` gets no field whatever its `field` says.
  // Children are assigned after controllers and before transitions, so where names clash the later
  // one stays.
  data.children.forEach(({ name, field = name }, i) => {
    if (name && !ownParts.includes(name)) fields[`m_${field}`] = object.children[i];
  });
  for (const t of object.transitions) if (t.name) fields[`m_${t.name}`] = t;
}

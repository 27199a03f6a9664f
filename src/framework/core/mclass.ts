/*
 * Holds two registries, classes by name and classes by tag, and runs bulk operations over them.
 * The class decorators fill both while modules load: the name is stored on the class as
 * `fClassName`, and tagging then checks that it is there. A bulk run walks the classes of a tag in
 * the order of tagging and applies a list of steps to each class itself, so the steps reach static
 * members.
 */
import { mtrace } from '../log/mtrace';

// oxlint-disable-next-line typescript/no-explicit-any -- any class may be registered, whatever it is made of
export type AnyClass = abstract new (...args: any[]) => any;
/** A class, an object or a registered name. */
export type Named = AnyClass | object | string;

export const PROP_CLASS_NAME = 'fClassName';
export const TAG = { SINGLE: 'Single', CONFIG: 'Config', GUI_BINDER: 'GuiBinder' } as const;
export const PROP_TYPE = { FUNC: 'function', PROP: 'property' } as const;

/** One step of a bulk operation: call the member with `v`, or set it to `v`. */
export interface PropStep {
  propName: string;
  type: string;
  v?: unknown;
}

const classes = new Map<string, AnyClass>();
const tags = new Map<string, AnyClass[]>();

/**
 * This also finds an inherited name: a class without its own registration answers with that of its
 * base.
 */
const ownName = (value: unknown): string | undefined => (value as Record<string, string | undefined>)[PROP_CLASS_NAME];

/**
 * The first class keeps the name; a second one is reported and not stored.
 */
function registerClass(name: string, cls: AnyClass): void {
  if (classes.has(name)) mtrace.error('has register class named ', name);
  else classes.set(name, cls);
}

function getClassByName<T extends AnyClass = AnyClass>(name: string): T | null {
  const cls = classes.get(name);
  if (!cls) mtrace.error('not find class name!!!', name);
  return (cls as T) ?? null;
}

function getClassName(value: unknown): string {
  if (value === null || value === undefined) {
    mtrace.error('value is null or undeined');
    return '';
  }
  // The registered name wins over the constructor's. A plain object, or one without a constructor,
  // gives an empty string.
  const name = ownName(value);
  if (name) return name;
  const cls = typeof value === 'function' ? value : (value as object).constructor;
  return !cls || cls === Object ? '' : cls.name;
}

function addClassToTag(tag: string, cls: AnyClass, required: string[] = []): void {
  if (!tag) return mtrace.error('registerClassByTag tag not correct ');
  const list = tags.get(tag) ?? [];
  if (list.includes(cls)) return mtrace.error('tag class has registered!!!', tag, getClassName(cls));
  // Only own properties count, so a subclass of a registered class must be registered itself
  // before it can be tagged.
  const lacking = required.find(prop => !Object.hasOwn(cls, prop));
  if (lacking) return mtrace.error('class must have property named ', lacking, cls);
  list.push(cls);
  tags.set(tag, list);
}

function runPropOnClsObj(target: object, steps: PropStep[]): void {
  const members = target as Record<string, unknown>;
  for (const { propName, type, v } of steps) {
    // `call` keeps `this`: the step `destroy` on the class Kettle runs as `Kettle.destroy()`. A
    // missing member throws, which also ends a bulk run; a step of another type is skipped.
    if (type === PROP_TYPE.FUNC) (members[propName] as (v: unknown) => void).call(target, v);
    else if (type === PROP_TYPE.PROP) members[propName] = v;
  }
}

const getClassNames = (list: Named[]): string[] => list.map(v => (typeof v === 'string' ? v : (ownName(v) ?? '')));

function runOnTagCls(tag: string, steps: PropStep[], exclusions: Named[] = []): void {
  const out = new Set(getClassNames(exclusions));
  // The copy keeps classes tagged during the run out of it. An unnamed exclusion becomes an empty
  // string, so an unnamed class is looked up as '\0' and is not excluded by accident.
  for (const cls of tags.get(tag)?.slice() ?? []) if (!out.has(ownName(cls) ?? '\0')) runPropOnClsObj(cls, steps);
}

/** Classes by the name they were given, and by tag. Entries live as long as the process. */
export const mclass = {
  PROP_CLASS_NAME,
  TAG,
  PROP_TYPE,
  registerClass,
  getClassByName,
  hasClass: (name: string) => classes.has(name),
  getClassName,
  getClassNames,
  addClassToTag,
  runOnTagCls,
  runPropOnClsObj,
  isValid: (value: { isValid: boolean }) => value.isValid,
};

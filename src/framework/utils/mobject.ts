/*
 * Copies objects and attaches callbacks to an object's methods and properties. Both kinds of hook
 * share one table on the object, under a symbol that the copying functions do not see; a wrapper
 * is installed once and looks up its callback there at each use.
 */
import { mtrace } from '../log/mtrace';

type Bag = Record<string, unknown>;
const HOOKS = Symbol('hooks');
type Hooks = Record<string, ((value: unknown) => void) | null>;

function copyProps<T extends object>(dst: T, src: object, skipNullish = true, skipFunctions = true): T {
  for (const [key, value] of Object.entries(src)) {
    if (skipNullish && (value === null || value === undefined)) continue;
    if (skipFunctions && typeof value === 'function') continue;
    (dst as Bag)[key] = value;
  }
  return dst;
}

function keys2NumArray(obj: object): number[] {
  return Object.keys(obj).map(key => {
    // A key such as '12a' reads as 12; one without leading digits is logged and leaves NaN in the
    // result.
    const n = parseInt(key, 10);
    if (Number.isNaN(n)) mtrace.error('map keys to number array error!!!', key);
    return n;
  });
}

function deepCopy<T>(value: T): T {
  if (typeof value !== 'object' || value === null) return value;
  const copy: Bag | unknown[] = Array.isArray(value) ? [] : {};
  // Includes non-enumerable properties; getters are read and become plain values, and the
  // prototype is not carried over.
  for (const key of Object.getOwnPropertyNames(value)) {
    if (Array.isArray(value) && key === 'length') continue;
    // A getter that throws costs its own key, not the whole copy.
    try {
      const item = (value as Bag)[key];
      if (typeof item !== 'function') (copy as Bag)[key] = deepCopy(item);
    } catch (error) {
      mtrace.error('deepCopy error!!!', key, error);
    }
  }
  return copy as T;
}

/** After each call of the object's own method, fn runs with the object; hooking again only replaces fn. */
function hookMethod<T extends object>(obj: T, name: keyof T & string, fn: (this: T, obj: T) => void): void {
  const method = obj[name];
  if (typeof method !== 'function') return mtrace.error('not find src func named!!!', name);
  const hooks = ((obj as { [HOOKS]?: Hooks })[HOOKS] ??= {});
  if (!(name in hooks)) {
    (obj as Bag)[name] = function (this: T, ...args: unknown[]) {
      const result = method.apply(this, args) as unknown;
      // Not reached if the method throws.
      hooks[name]?.call(obj, obj);
      return result;
    };
  }
  hooks[name] = fn as Hooks[string];
}

function hookProperty<T extends object>(obj: T, name: keyof T & string, fn: (value: unknown) => void): void {
  const hooks = ((obj as { [HOOKS]?: Hooks })[HOOKS] ??= {});
  if (!(name in hooks)) {
    let value: unknown = obj[name];
    Object.defineProperty(obj, name, {
      configurable: true,
      enumerable: true,
      get: () => value,
      set(next: unknown) {
        // Stored first, so that a callback reading the property sees the new value.
        value = next;
        hooks[name]?.(next);
      },
    });
  }
  hooks[name] = fn;
}

function unhook(obj: object, name: string): void {
  const hooks = (obj as { [HOOKS]?: Hooks })[HOOKS];
  // Null rather than deleted: the name marks the wrapper as installed, and without it the next
  // hook would wrap again.
  if (hooks && name in hooks) hooks[name] = null;
}

export const mobject = {
  copyProps,
  keys2NumArray,
  deepCopy,
  hookMethod,
  unHookMethod: unhook,
  hookProperty,
  unHookProperty: unhook,
};

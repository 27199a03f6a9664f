export interface TraceOptions {
  background?: string;
  color?: string;
  /** Prints a stack trace with each call; on by default. */
  stack?: boolean;
  /** Methods to leave alone, besides the constructor and `update`. */
  ignores?: string[];
  /** The label of an object that has no class. */
  tag?: string;
}

type Method = (...args: unknown[]) => unknown;

/** A class decorator that prints every call of the class's methods to a browser's console. */
export const traceClass =
  (options?: TraceOptions) =>
  (cls: { name: string; prototype: object }, _context?: ClassDecoratorContext): void =>
    traceMethods(cls.prototype, cls.name, options);

/** Traces the object's class, and so all its instances; of a plain object, its own functions. */
export function traceObject(object: object, options?: TraceOptions): void {
  const prototype = Object.getPrototypeOf(object) as object | null;
  if (prototype && prototype !== Object.prototype) traceMethods(prototype, object.constructor.name, options);
  else traceMethods(object, options?.tag ?? 'unknown', options);
}

function traceMethods(target: object, label: string, options: TraceOptions = {}): void {
  if (!globalThis.document) return; // only a browser's console shows styles and groups
  const { background = 'rgb(43, 152, 255)', color = 'white', stack = true, ignores = [] } = options;
  const ignored = new Set(['constructor', 'update', ...ignores]);
  for (const [name, { value }] of Object.entries(Object.getOwnPropertyDescriptors(target))) {
    if (typeof value !== 'function' || ignored.has(name)) continue;
    const header = [`%c - [${label}] ${name} `, `background:${background};color:${color}`];
    (target as Record<string, Method>)[name] = function (...args) {
      printCall(header, args, stack);
      return (value as Method).apply(this, args);
    };
  }
}

function printCall(header: string[], args: unknown[], stack: boolean): void {
  if (!args.length && !stack) return console.log(...header);
  group(header, () => {
    for (const arg of args) {
      if (typeof arg === 'function') group(['function'], () => console.log(arg));
      else console.log(arg);
    }
    if (stack) group(['stack'], () => console.trace());
  });
}

function group(header: string[], print: () => void): void {
  console.groupCollapsed(...header);
  print();
  console.groupEnd();
}

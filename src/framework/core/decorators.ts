import { type AnyClass, mclass, PROP_CLASS_NAME, TAG } from './mclass';

const GONE = Symbol('disposed');

/** The members that `fClass` adds to every instance, whether or not the class declares them. */
export interface Registered {
  readonly fClassName: string;
  /** True until its disposal begins. */
  readonly isValid: boolean;
}

/** Registers the class under its name and marks its instances invalid when their disposal begins. */
export function fClass(name: string) {
  return <T extends AnyClass>(cls: T, _context?: ClassDecoratorContext<T>): void => {
    const own = { value: name, writable: false, enumerable: false, configurable: true };
    Object.defineProperty(cls, PROP_CLASS_NAME, own);
    const proto = cls.prototype as { dispose?: (...args: unknown[]) => unknown };
    Object.defineProperty(proto, PROP_CLASS_NAME, own);
    Object.defineProperty(proto, 'isValid', {
      configurable: true,
      get(this: { [GONE]?: boolean }) {
        return !this[GONE];
      },
    });
    const dispose = proto.dispose;
    proto.dispose = function (this: { [GONE]?: boolean }, ...args: unknown[]) {
      this[GONE] = true;
      return dispose?.apply(this, args);
    };
    mclass.registerClass(name, cls);
  };
}

export function fTagCls(tag: string, required: string[] = []) {
  return <T extends AnyClass>(cls: T, _context?: ClassDecoratorContext<T>): void =>
    mclass.addClassToTag(tag, cls, required);
}

// Decorators run bottom-up: write these above `fClass`, because they need the name that it registers.
export const fSingle = fTagCls(TAG.SINGLE, [PROP_CLASS_NAME]);
export const fConfig = fTagCls(TAG.CONFIG, [PROP_CLASS_NAME]);

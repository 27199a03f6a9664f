import { type UiComponent, type UiObject, UiPackage } from '#src/uikit';
import type { Registered } from '../core/decorators';
import { mtrace } from '../log/mtrace';
import type { Fail, Ok } from './entries';
import { mload } from './mload';

const retained = new Set<string>();

/** Screens report their own validity; any other object is valid until it is disposed. */
const isValid = (object: UiObject): boolean => (object as Partial<Registered>).isValid ?? !object.disposed;

/** Builds a package's component, by its name there or by its address; made over several frames where `async`. */
function createFromPkg<T extends UiObject = UiObject>(
  pkgOrName: UiPackage | string,
  resNameOrUrl: string,
  cb?: Ok<T>,
  async = false,
  onErr?: Fail,
): T | null {
  const fail = (...said: unknown[]) => {
    mtrace.error(...said);
    onErr?.(new Error(said.join(' ')));
    return null;
  };
  const pkg = typeof pkgOrName === 'string' ? UiPackage.get(pkgOrName) : pkgOrName;
  if (!pkg) return fail('can not find pkg !!!', resNameOrUrl);
  const url = resNameOrUrl.startsWith('ui://') ? resNameOrUrl : `ui://${pkg.data.name}/${resNameOrUrl}`;
  const take = (object: UiObject | null) => {
    if (!object) return fail('create component error!!!', resNameOrUrl, pkg.data.name);
    cb?.(object as T);
    return object as T;
  };
  if (!async) return take(UiPackage.create(url));
  UiPackage.createAsync(url, take);
  return null;
}

/** Loads the package if needed. If the guard has been disposed by then, the new object is disposed too. */
function createFromBundleAndPkg<T extends UiObject = UiObject>(
  bundleName: string,
  pkgName: string,
  resName: string,
  cb?: Ok<T>,
  async = false,
  guard: { readonly isValid: boolean } | null = null,
  onErr?: Fail,
): void {
  const take = (object: T) => {
    if (guard && !guard.isValid) object.dispose();
    else cb?.(object);
  };
  mload.loadGuiPkgFromBundle(bundleName, pkgName, pkg => createFromPkg(pkg, resName, take, async, onErr), onErr);
}

/** The new object becomes the parent's last child, unless the parent has gone meanwhile. */
function createFromBPAndParent<T extends UiObject = UiObject>(
  bundleName: string,
  pkgName: string,
  resName: string,
  parent: UiComponent,
  cb?: Ok<T>,
  async = false,
  onErr?: Fail,
): void {
  const take = (object: T) => {
    if (!isValid(parent)) {
      mtrace.warn('parent is not valid####', resName);
      return object.dispose();
    }
    object.node.name = object.item?.name ?? object.node.name;
    parent.addChild(object);
    cb?.(object);
  };
  createFromBundleAndPkg(bundleName, pkgName, resName, take, async, null, onErr);
}

/** UI objects from packages. Packages stay until the restart. */
export const mfpkg = {
  createFromPkg,
  createFromBundleAndPkg,
  createFromBPAndParent,

  setPkgRetain: (name: string, flag: boolean): void => void (flag ? retained.add(name) : retained.delete(name)),
  removePkgRetain: (name: string): void => void retained.delete(name),
  removeAllPkgRetain: (): void => retained.clear(),
  removePackage: (name: string): void => {
    if (name && !retained.has(name) && UiPackage.get(name)) UiPackage.remove(name);
  },

  packageCache: (): ReadonlyMap<string, UiPackage> => UiPackage.all,

  init: (): void => retained.clear(),
  destroy(): void {
    retained.clear();
    UiPackage.reset();
  },
};

import type { Bundle } from '../engine';
import type { ItemData, PackageData } from './PackageData';
import type { UiObject } from './UiObject';

/** Something in a package that can be built or drawn. */
export interface UiItem {
  readonly id: string;
  readonly name: string;
  /** "ui://" + package id + item id */
  readonly url: string;
  readonly pkg: UiPackage;
  readonly data: ItemData;
}

export type UiClass = new () => UiObject;

const missing = (): never => {
  throw new Error('the package registry is not built yet');
};

/** A published package, and the registry of all that are loaded. */
export class UiPackage {
  constructor(
    readonly data: PackageData,
    readonly bundle: Bundle,
  ) {}

  /** By name or by id. */
  static get(_nameOrId: string): UiPackage | undefined {
    return missing();
  }
  /** Adds a package from a loaded bundle; requests for one package share one load. */
  static load(_bundle: Bundle, _name: string, _done: (error: Error | null, pkg: UiPackage | null) => void): void {
    missing();
  }
  /** Takes "ui://" + package id + item id, and "ui://" + package name + "/" + item name. */
  static itemByUrl(_url: string): UiItem | undefined {
    return missing();
  }
  /** The form with ids, under which classes are registered; the address as it is where nothing bears it. */
  static normalizeUrl(_url: string): string {
    return missing();
  }
  /** Builds the object of an address now; logs and gives none where it cannot. */
  static create(_url: string): UiObject | null {
    return missing();
  }
  /** Builds it over several frames. */
  static createAsync(_url: string, _done: (object: UiObject | null) => void): void {
    missing();
  }
  /** Objects of this address are built as this class from now on, wherever it appears. */
  static extend(_url: string, _cls: UiClass): void {
    missing();
  }
  static remove(_name: string): void {
    missing();
  }
  /** Forgets all packages and classes. */
  static reset(): void {
    missing();
  }

  item(_name: string): UiItem | undefined {
    return missing();
  }
}

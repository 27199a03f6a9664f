import type { AssetClass, Bundle } from '#src/engine';

/** A bundle to load with some of what it holds. */
export interface BundleLoadEntry {
  bundleName: string;
  pkgNames?: readonly string[];
  resPaths?: readonly ResPath[];
}

export type ResPath = string | { path: string; type?: AssetClass | null };

/** One asset of a list that belongs to a screen or to the scene. */
export interface AssetEntry {
  path: string;
  type?: AssetClass | null;
  /** "resources" where absent. */
  bundle?: Bundle | null;
  /** Not released with its owner. */
  notRelease?: boolean;
  name?: string;
}

/** An asset, or a UI package where `gui` names one. */
export interface ResLoadEntry {
  bundle: string;
  path: string;
  type?: AssetClass | null;
  gui?: { pkg?: string };
}

export type Ok<T> = ((result: T) => void) | null;
export type Fail = ((error: Error) => void) | null;

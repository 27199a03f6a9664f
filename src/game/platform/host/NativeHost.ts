import { mapp, type NativeBridge } from '../../../framework';

/**
 * What the game asks of a native application besides calls of its classes. Paths are whole, and folders end in "/".
 * What can't be done fails with an error.
 */
export interface NativeHost extends NativeBridge {
  keepScreenOn(on: boolean): void;
  /** Ends all code that runs, and reads it anew. */
  restart(): void;

  /** Where the resources lie that the application was installed with. */
  readonly resourceRoot: string;
  /** Where we may write. */
  readonly writablePath: string;
  /** Folders in which resources are looked for, one after the other. */
  searchPaths: string[];

  /** Of files and folders. */
  exists(path: string): boolean;
  readFile(path: string): Uint8Array;
  /** Makes the folders on its way. */
  writeFile(path: string, bytes: Uint8Array): void;
  /** A folder with all in it, in one step: it is never in both places, or half in each. */
  renameFolder(from: string, to: string): void;
  /** Not in one step. A folder that isn't there is no error. */
  removeFolder(path: string): void;
  /** A file that doesn't come whole is an error. */
  download(url: string): Promise<Uint8Array>;
}

/** None in a browser and in mini-games. */
export const nativeHost = (): NativeHost | null => mapp.bridge as NativeHost | null;

import { localStore, type TextStore } from '#src/engine';
import { mapp, type NativeBridge } from '#src/framework';
import { type SecretStore, secretStore } from '../secretStore';

/**
 * What the game asks of a native application besides calls of its classes. Paths are whole, and folders end in "/".
 * What can't be done fails with an error.
 */
export interface NativeHost extends NativeBridge {
  keepScreenOn(on: boolean): void;
  /** Restarts the script engine and reloads all code. */
  restart(): void;

  /** The native start code reads it too. */
  readonly store: TextStore;
  readonly secrets: SecretStore;

  /** Where the resources lie that the application was installed with. */
  readonly resourceRoot: string;
  /** Where we may write. */
  readonly writablePath: string;
  /** Folders in which resources are looked for, one after the other. */
  searchPaths: string[];

  /** Of files and folders. */
  exists(path: string): boolean;
  readFile(path: string): Uint8Array;
  /** Creates missing parent folders. */
  writeFile(path: string, bytes: Uint8Array): void;
  /** Renames a folder atomically. */
  renameFolder(from: string, to: string): void;
  /** Not atomic. A missing folder is no error. */
  removeFolder(path: string): void;
  /** An incomplete download is an error. */
  download(url: string): Promise<Uint8Array>;
}

declare global {
  /** The application puts itself there before any of our code runs. */
  var nativeGameHost: NativeHost | undefined;
}

/** From now on the game uses what the application offers, if it runs in one. */
export function findNativeHost(): void {
  const host = nativeHost();
  if (!host) return;
  mapp.bridge = host;
  localStore.current = host.store;
  secretStore.current = host.secrets;
}

/** None in a browser and in mini-games. */
export const nativeHost = (): NativeHost | null => globalThis.nativeGameHost ?? null;

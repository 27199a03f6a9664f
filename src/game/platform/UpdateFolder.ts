import type { NativeHost } from './host/NativeHost';
import { MANIFEST_FILE } from './UpdateManifest';

/** The native start code reads it before any of ours runs. */
const SEARCH_PATHS = 'HotUpdateSearchPaths';

/**
 * The folder whose files go before those that the application was installed with. It comes and goes by renaming only: at
 * every moment it holds one whole update, or isn't there.
 */
export class UpdateFolder {
  readonly path: string;
  /** Where the next update is put together. It stays after a cut. */
  readonly next: string;
  /** On its way out. */
  private readonly old: string;

  constructor(private host: NativeHost) {
    const name = `${host.writablePath}.txtj`;
    this.path = `${name}/`;
    this.next = `${name}_temp/`;
    this.old = `${name}_old/`;
    host.removeFolder(this.old); // a cut may have left it
  }

  get manifest(): string {
    return this.path + MANIFEST_FILE;
  }

  /** Puts the next update in the place of this one. */
  replace(): void {
    const { host, path, next, old } = this;
    // First of all, lest an update lies there and nobody looks for it.
    host.searchPaths = [path, ...host.searchPaths.filter(other => other !== path)];
    host.store.setItem(SEARCH_PATHS, JSON.stringify(host.searchPaths));
    this.putAway();
    try {
      host.renameFolder(next, path);
    } catch (error) {
      if (host.exists(old)) host.renameFolder(old, path);
      throw error;
    }
    host.removeFolder(old);
  }

  /** Tells whether there was an update. */
  remove(): boolean {
    const { host, old, next } = this;
    this.putAway();
    const was = host.exists(old);
    host.removeFolder(old);
    host.removeFolder(next);
    return was;
  }

  private putAway(): void {
    const { host, path, old } = this;
    if (host.exists(path)) host.renameFolder(path, old);
  }
}

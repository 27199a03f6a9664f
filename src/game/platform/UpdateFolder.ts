import type { NativeHost } from './host/NativeHost';
import { MANIFEST_FILE } from './UpdateManifest';

/** The native start code reads it before any of ours runs. */
const SEARCH_PATHS = 'HotUpdateSearchPaths';

/**
 * The folder whose files override the installed ones. It is only ever replaced by renaming, so it either holds one
 * complete update or does not exist.
 */
export class UpdateFolder {
  readonly path: string;
  /** The staging folder of the next update. It survives an interrupted download. */
  readonly next: string;
  /** The old update, while it is being deleted. */
  private readonly old: string;

  constructor(private host: NativeHost) {
    const name = `${host.writablePath}.txtj`;
    this.path = `${name}/`;
    this.next = `${name}_temp/`;
    this.old = `${name}_old/`;
    host.removeFolder(this.old); // left over from an interrupted update
  }

  get manifest(): string {
    return this.path + MANIFEST_FILE;
  }

  /** Puts the next update in the place of this one. */
  replace(): void {
    const { host, path, next, old } = this;
    // Registered first, so that an interruption cannot leave an update that is never searched.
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

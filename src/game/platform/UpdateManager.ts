import { mstring, mtrace } from '#src/framework';
import type { NativeHost } from './host/NativeHost';
import type { UpdateFolder } from './UpdateFolder';
import { MANIFEST_FILE, type ManifestAsset, readManifest, readVersion, type UpdateManifest } from './UpdateManifest';

const AT_ONCE = 6;

/** Verifies a file against the manifest. */
export type VerifyFile = (path: string, asset: ManifestAsset) => boolean;

/**
 * Downloads the newest version from the addresses in the current manifest. Files from the previous version or from an
 * interrupted attempt are reused. The update takes effect only when all files are present.
 */
export class UpdateManager {
  totalBytes = 0;
  downloadedBytes = 0;
  private remote: UpdateManifest | null = null;
  private remoteBytes: Uint8Array = new Uint8Array();
  private failures = 0;
  private stopped = false;

  constructor(
    private host: NativeHost,
    private folder: UpdateFolder,
    /** What the application was installed with. */
    private installed: UpdateManifest,
    private current: UpdateManifest,
    private verify: VerifyFile,
  ) {}

  /** Tells whether there is a newer version. */
  async check(): Promise<boolean> {
    const { host, current } = this;
    const isNewer = (version: string) => mstring.verCmp(version, current.version) > 0;
    if (!isNewer(readVersion(await host.download(current.remoteVersionUrl)))) return false;
    this.remoteBytes = await host.download(current.remoteManifestUrl);
    this.remote = readManifest(this.remoteBytes);
    return isNewer(this.remote.version);
  }

  /** After a check that found one. Fails where a file is missing in the end; the next attempt keeps the others. */
  async update(onProgress: () => void): Promise<void> {
    const { installed, remote } = this;
    const wanted = Object.entries(remote!.assets).filter(([path, { md5 }]) => installed.assets[path]?.md5 !== md5);
    this.totalBytes = wanted.reduce((sum, [, { size }]) => sum + size, 0);
    this.clearOther();
    const work = async () => {
      for (let next = wanted.pop(); next && !this.stopped; next = wanted.pop()) {
        await this.bring(...next);
        if (!this.stopped) onProgress();
      }
    };
    await Promise.all(Array.from({ length: AT_ONCE }, work));
    if (this.stopped) return;
    if (this.failures) throw new Error(`${this.failures} files are missing`);
    this.folder.replace();
  }

  /** Cancels the update; downloads that finish later are ignored. */
  stop(): void {
    this.stopped = true;
  }

  /** Staged files of another version must be removed. */
  private clearOther(): void {
    const { host, folder, remoteBytes } = this;
    const manifest = folder.next + MANIFEST_FILE;
    const begun = host.exists(manifest) ? host.readFile(manifest) : null;
    if (begun?.length === remoteBytes.length && begun.every((byte, i) => byte === remoteBytes[i])) return;
    host.removeFolder(folder.next);
    host.writeFile(manifest, remoteBytes);
  }

  private addressOf(path: string): string {
    return `${this.current.packageUrl.replace(/\/$/, '')}/${path}`;
  }

  private async bring(path: string, asset: ManifestAsset): Promise<void> {
    const { host, folder } = this;
    const target = folder.next + path;
    const isHere = (file: string) => host.exists(file) && this.verify(file, asset);
    try {
      if (!isHere(target)) {
        const before = folder.path + path;
        const bytes = isHere(before) ? host.readFile(before) : await host.download(this.addressOf(path));
        if (this.stopped) return;
        host.writeFile(target, bytes);
        if (!this.verify(target, asset)) throw new Error('not the file that the manifest means');
      }
      this.downloadedBytes += asset.size;
    } catch (error) {
      this.failures++;
      mtrace.error('a file of the update failed', path, error);
    }
  }
}

import type { Reader } from '../assets/Downloader';
import { isTransient, TransientError } from '../assets/fetchFile';
import { engine } from '../engine';
import type { MiniGameRuntime } from './MiniGameRuntime';

/** What tools/minigame.mjs writes as manifest.json into the first package. */
export interface PackageManifest {
  /** Where the files that no package holds were uploaded; ends with a slash. */
  address: string;
  /** The package of each packaged file, by its path below the assets' base; empty for the first package. */
  files: Record<string, string>;
}

type Fail = (error: { errMsg?: string }) => void;

/** Wraps a callback-style function of the mini-game host in a promise. */
const ask = <Result>(call: (success: (result: Result) => void, fail: Fail) => void): Promise<Result> =>
  new Promise((resolve, reject) =>
    call(resolve, error => reject(new Error(error?.errMsg ?? 'the mini-game host refused'))),
  );

/** The line may be better the next time. */
const lost = (error: Error): never => {
  throw new TransientError(error.message, { cause: error });
};

/** Loads packages of the game by name, each once; a failed one is asked for again. */
export function packageLoader(host: MiniGameRuntime): (name: string) => Promise<unknown> {
  const packages = new Map<string, Promise<unknown>>();
  return name => {
    const known = packages.get(name);
    if (known) return known;
    const loading = ask((success, fail) => host.loadSubpackage({ name, success, fail })).catch(lost);
    packages.set(name, loading);
    loading.catch(() => packages.delete(name));
    return loading;
  };
}

/** Reads a file from its package, which is loaded when first needed, or else from the edition's address. */
export function packageReader(host: MiniGameRuntime, loadPackage: (name: string) => Promise<unknown>): Reader {
  const files = host.getFileSystemManager();
  const readFile = async (filePath: string) => {
    const { data } = await ask<{ data: ArrayBuffer }>((success, fail) => files.readFile({ filePath, success, fail }));
    return new Uint8Array(data);
  };
  const download = async (url: string) => {
    const { statusCode, data } = await ask<{ statusCode: number; data: unknown }>((success, fail) =>
      host.request({ url, method: 'GET', responseType: 'arraybuffer', dataType: 'text', success, fail }),
    ).catch(lost);
    if (statusCode !== 200) throw new (isTransient(statusCode) ? TransientError : Error)(`status ${statusCode}`);
    return new Uint8Array(data as ArrayBuffer);
  };
  let manifest: PackageManifest | undefined;
  return async url => {
    const { base } = engine.assets;
    if (!url.startsWith(base)) return download(url);
    manifest ??= JSON.parse(new TextDecoder().decode(await readFile('manifest.json'))) as PackageManifest;
    const file = url.slice(base.length);
    const name = manifest.files[file];
    if (name === undefined) {
      if (!manifest.address) throw new Error('it is in no package, and the edition has no assetsUrl');
      return download(manifest.address + encodeURI(file));
    }
    if (name) await loadPackage(name);
    return readFile(url);
  };
}

import type { Reader } from '../assets/Downloader';
import { engine } from '../engine';
import type { MiniGameRuntime } from './MiniGameRuntime';

type Fail = (error: { errMsg?: string }) => void;

/** A promise of what one of the mini-game host's functions answers. */
const ask = <Result>(call: (success: (result: Result) => void, fail: Fail) => void): Promise<Result> =>
  new Promise((resolve, reject) =>
    call(resolve, error => reject(new Error(error?.errMsg ?? 'the mini-game host refused'))),
  );

/** Loads packages of the game by name, each once; a failed one is asked for again. */
export function packageLoader(host: MiniGameRuntime): (name: string) => Promise<unknown> {
  const packages = new Map<string, Promise<unknown>>();
  return name => {
    const known = packages.get(name);
    if (known) return known;
    const loading = ask((success, fail) => host.loadSubpackage({ name, success, fail }));
    packages.set(name, loading);
    loading.catch(() => packages.delete(name));
    return loading;
  };
}

/** Reads files of the game's packages, each of which holds one bundle and comes when it is needed, and those of the net. */
export function packageReader(host: MiniGameRuntime, loadPackage: (name: string) => Promise<unknown>): Reader {
  const files = host.getFileSystemManager();
  const readFile = async (filePath: string) => {
    const { data } = await ask<{ data: ArrayBuffer }>((success, fail) => files.readFile({ filePath, success, fail }));
    return new Uint8Array(data);
  };
  const download = async (url: string) => {
    const { statusCode, data } = await ask<{ statusCode: number; data: unknown }>((success, fail) =>
      host.request({ url, method: 'GET', responseType: 'arraybuffer', dataType: 'text', success, fail }),
    );
    if (statusCode !== 200) throw new Error(`status ${statusCode}`);
    return new Uint8Array(data as ArrayBuffer);
  };
  return url => {
    const { base } = engine.assets;
    if (!url.startsWith(base)) return download(url);
    const bundle = url.slice(base.length).split('/')[0]!;
    // What the first package holds is there already.
    return readFile(url).catch(() => loadPackage(bundle).then(() => readFile(url)));
  };
}

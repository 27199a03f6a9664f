/*
 * Runs the package reader and loader together against a fake host kept in memory. The host logs
 * the packages asked for and the addresses requested, and a test can switch it offline between
 * reads. Every call to minigame() builds a new host, loader and reader, so neither the manifest
 * nor loaded packages carry over from one test to another.
 */
import { expect, test } from 'vitest';
import { TransientError } from '#src/engine/assets/fetchFile';
import type { MiniGameRuntime } from '#src/engine/minigame/MiniGameRuntime';
import { packageLoader, type PackageManifest, packageReader } from '#src/engine/minigame/openPackages';

/** A mini-game host with some files, each there once its package is. */
function minigame(address = 'https://files.test/') {
  const files = { 'resources/global.json': '', 'Login/bundle.json': 'Login', 'Login/a.webp': 'Login' };
  const manifest = new TextEncoder().encode(JSON.stringify({ address, files } satisfies PackageManifest));
  const requested: string[] = [];
  // Only the first package's file is readable at the start. Login's files join the set when its
  // package succeeds, so reading them too early fails.
  const there = new Set(['assets/resources/global.json']);
  const asked: string[] = [];
  const state = { offline: false };
  const host = {
    loadSubpackage({ name, success, fail }: Parameters<MiniGameRuntime['loadSubpackage']>[0]) {
      asked.push(name);
      // Answers after the caller has gone on, so a second read can arrive while the package is
      // still loading.
      queueMicrotask(() => {
        if (state.offline) return fail!({ errMsg: 'offline' });
        there.add(`assets/${name}/bundle.json`).add(`assets/${name}/a.webp`);
        success!({});
      });
    },
    getFileSystemManager: () => ({
      readFile({
        filePath,
        success,
        fail,
      }: Parameters<ReturnType<MiniGameRuntime['getFileSystemManager']>['readFile']>[0]) {
        if (filePath === 'manifest.json') success!({ data: manifest.buffer });
        else if (there.has(filePath)) success!({ data: new Uint8Array([filePath.length]).buffer });
        else fail!({ errMsg: `no such file ${filePath}` });
      },
    }),
    request({ url, success, fail }: Parameters<MiniGameRuntime['request']>[0]) {
      if (state.offline) return void fail!({ errMsg: 'offline' });
      requested.push(url);
      // An address that ends in three digits chooses its own status, so /503 answers 503; others
      // answer 200.
      success!({ statusCode: Number(/\d{3}$/.exec(url)?.[0] ?? 200), data: new Uint8Array([7]).buffer });
    },
  } as unknown as MiniGameRuntime;
  return { asked, requested, state, read: packageReader(host, packageLoader(host)) };
}

test('a package comes with the first of its files that is wanted, and once', async () => {
  const { asked, read } = minigame();
  expect([...(await read('assets/resources/global.json'))]).toEqual([28]);
  expect(asked).toEqual([]);
  // Both reads want the package before it has come, so the second must share the pending promise
  // instead of asking again.
  await Promise.all([read('assets/Login/bundle.json'), read('assets/Login/a.webp')]);
  expect(asked).toEqual(['Login']);
});

test('a package that did not come is asked for again', async () => {
  const { asked, state, read } = minigame();
  state.offline = true;
  await expect(read('assets/Login/bundle.json')).rejects.toThrow('offline');
  // The failed promise has left the loader's map by now, so the next read starts a new load.
  state.offline = false;
  await read('assets/Login/bundle.json');
  expect(asked).toEqual(['Login', 'Login']);
});

test('a file that no package holds comes from the address of the edition', async () => {
  const { asked, requested, read } = minigame();
  expect([...(await read('assets/Login/剑.webp'))]).toEqual([7]);
  // Login is a package, but the manifest doesn't list this file, so no package is loaded and the
  // encoded path goes onto the address.
  expect([asked, requested]).toEqual([[], ['https://files.test/Login/%E5%89%91.webp']]);
  await expect(minigame('').read('assets/Bag/a.webp')).rejects.toThrow('no assetsUrl');
});

test('whole addresses lead to the net', async () => {
  const { read } = minigame();
  expect([...(await read('https://host.test/configs.zip'))]).toEqual([7]);
});

test('what may come the next time is told from what is gone', async () => {
  const { read, state } = minigame();
  // Turns a failure into whether it is a TransientError; a read that succeeds would give its bytes
  // and match neither boolean.
  const kindOf = (url: string) => Promise.resolve(read(url)).catch((error: Error) => error instanceof TransientError);
  expect(await kindOf('https://host.test/404')).toBe(false);
  expect(await kindOf('https://host.test/503')).toBe(true);
  state.offline = true;
  expect(await kindOf('https://host.test/a')).toBe(true);
  expect(await kindOf('assets/Login/bundle.json')).toBe(true);
});

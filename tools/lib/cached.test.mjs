/*
 * Checks the build cache from outside: each build is a Node process of its own, started inside a
 * temporary repository, that asks for one entry, prints it and then prunes. Separate processes are
 * needed because the tests kill a build midway and let two compete for the same entry. What a
 * build prints tells whether the entry was made anew or came from the cache, which lies in the
 * main tree's .git folder.
 */
import { execFile } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { promisify } from 'node:util';
import { expect, onTestFinished, test } from 'vitest';

/** A repository and a work tree of it, laid out as git does. */
function workTrees() {
  const root = fs.mkdtempSync(path.join(os.tmpdir(), '江湖 cache-'));
  onTestFinished(() => fs.rmSync(root, { recursive: true }));
  const [main, other] = [path.join(root, 'main'), path.join(root, 'other')];
  const own = path.join(main, '.git/worktrees/other');
  for (const folder of [own, other]) fs.mkdirSync(folder, { recursive: true });
  // Relative to the work tree's own git folder, this leads back to main/.git, which both trees
  // share.
  fs.writeFileSync(path.join(own, 'commondir'), '../..\n');
  fs.writeFileSync(path.join(other, '.git'), `gitdir: ${own}\n`);
  return [main, other];
}

async function build(cwd, make, key = 'key') {
  const output = JSON.stringify(new URL('output.mjs', import.meta.url));
  // The key and the source of make are pasted in as code, so make cannot use variables of the
  // test.
  const code = `const { cached, pruneCache } = await import(${output});
    console.log(await cached('test', '${key}', ${make}));
    pruneCache();`;
  return (await promisify(execFile)(process.execPath, ['--input-type=module', '-e', code], { cwd })).stdout.trim();
}

test('builds in two work trees make an entry once, also after one was killed while making it', async () => {
  const trees = workTrees();
  await expect(build(trees[0], `() => process.kill(process.pid, 'SIGKILL')`)).rejects.toThrow();
  // The value is the id of the process that made it, so two builds that each made the entry would
  // print different numbers.
  const slowly = '() => new Promise(done => setTimeout(done, 500, process.pid))';
  const [first, second] = await Promise.all(trees.map(tree => build(tree, slowly)));
  expect(first).toMatch(/^\d+$/);
  expect(second).toBe(first);
});

test('entries unused for weeks are removed, and old ones still in use stay', async () => {
  const [tree] = workTrees();
  for (const key of ['used', 'unused']) await build(tree, `() => 'old'`, key);
  const cache = path.join(tree, '.git/build-cache');
  const longAgo = new Date('2020-01-01');
  for (const name of fs.readdirSync(cache, { recursive: true, encoding: 'utf8' }))
    fs.utimesSync(path.join(cache, name), longAgo, longAgo);
  const after = [];
  // The first build uses one entry and prunes the other, which is then made anew; the third shows
  // that the used one outlived both prunings.
  for (const key of ['used', 'unused', 'used']) after.push(await build(tree, `() => 'new'`, key));
  expect(after).toEqual(['old', 'new', 'old']);
});

test('an entry that a power cut left empty is made again', async () => {
  const [tree] = workTrees();
  await build(tree, `() => 'first'`);
  const folder = path.join(tree, '.git/build-cache/test');
  for (const name of fs.readdirSync(folder)) fs.writeFileSync(path.join(folder, name), '');
  expect(await build(tree, `() => 'second'`)).toBe('second');
});

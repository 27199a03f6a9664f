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
  fs.writeFileSync(path.join(own, 'commondir'), '../..\n');
  fs.writeFileSync(path.join(other, '.git'), `gitdir: ${own}\n`);
  return [main, other];
}

async function build(cwd, make) {
  const output = JSON.stringify(new URL('output.mjs', import.meta.url));
  const code = `console.log(await (await import(${output})).cached('test', 'key', ${make}))`;
  return (await promisify(execFile)(process.execPath, ['--input-type=module', '-e', code], { cwd })).stdout.trim();
}

test('builds in two work trees make an entry once, also after one was killed while making it', async () => {
  const trees = workTrees();
  await expect(build(trees[0], `() => process.kill(process.pid, 'SIGKILL')`)).rejects.toThrow();
  const slowly = '() => new Promise(done => setTimeout(done, 500, process.pid))';
  const [first, second] = await Promise.all(trees.map(tree => build(tree, slowly)));
  expect(first).toMatch(/^\d+$/);
  expect(second).toBe(first);
});

// Letters as distance fields, each made once. They are kept in blocks of neighbours, so that one new letter costs one block.
import fs from 'node:fs';
import { availableParallelism } from 'node:os';
import { Worker } from 'node:worker_threads';
import { face } from '../../art/lib/faces.mjs';
import { cached, hash } from './output.mjs';

const BLOCK = 64;

/** Changes with all that decides how a letter looks. */
const FONTS = ['lxgw-wenkai', 'ma-shan-zheng'].map(name => `../../node_modules/@fontsource/${name}/package.json`);
export const glyphVersion = hash(
  ...['sdf.mjs', '../../art/lib/faces.mjs', ...FONTS].map(file => fs.readFileSync(new URL(file, import.meta.url))),
);

/**
 * style: {size, distance}, as distanceField in sdf.mjs takes them. For each code {advance, left, top, width, height, pixels},
 * blank letters without the last five, or null where the face lacks the letter.
 */
export async function glyphs(name, codes, style) {
  const blocks = new Map();
  for (const code of [...codes].sort((a, b) => a - b)) {
    const block = Math.floor(code / BLOCK);
    if (blocks.has(block)) blocks.get(block).push(code);
    else blocks.set(block, [code]);
  }
  const pool = new Pool(new URL('glyphWorker.mjs', import.meta.url));
  const found = new Map();
  await Promise.all(
    Array.from(blocks.values(), async block => {
      const made = await cached('glyphs', [glyphVersion, name, style, block], () =>
        pool.run(() => ({ outlines: block.map(code => face(name).glyph(code)), ...style })),
      );
      made.forEach((glyph, i) =>
        found.set(block[i], glyph && { ...glyph, pixels: Buffer.from(glyph.pixels, 'base64') }),
      );
    }),
  );
  pool.end();
  return found;
}

/** Threads that take one job after another, each made when a thread is free for it. None is started before there is work. */
class Pool {
  idle = [];
  waiting = [];
  all = [];

  constructor(file) {
    this.file = file;
  }

  async run(job) {
    const worker = this.idle.pop() ?? (await this.hire());
    try {
      return await new Promise((resolve, reject) => {
        worker.removeAllListeners().once('message', resolve).once('error', reject);
        worker.postMessage(job());
      });
    } finally {
      const next = this.waiting.shift();
      if (next) next(worker);
      else this.idle.push(worker);
    }
  }

  hire() {
    if (this.all.length >= availableParallelism()) return new Promise(resolve => this.waiting.push(resolve));
    this.all.push(new Worker(this.file));
    return this.all.at(-1);
  }

  end() {
    for (const worker of this.all) void worker.terminate();
  }
}

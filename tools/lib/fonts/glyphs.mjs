// Letters as distance fields, each made once. They are cached in blocks of like frequency, so one new letter costs at most
// one block.
import fs from 'node:fs';
import { availableParallelism } from 'node:os';
import { Worker } from 'node:worker_threads';
import { face } from '../../../art/lib/faces.mjs';
import { rankOf } from './fontPages.mjs';
import { cached, hash } from '../output.mjs';

const BLOCK = 64;

/** A cache key covering everything that affects how a letter is drawn. */
const FONTS = ['lxgw-wenkai', 'ma-shan-zheng'].map(name => `../../../node_modules/@fontsource/${name}/package.json`);
export const glyphVersion = hash(
  ...['sdf.mjs', '../../../art/lib/faces.mjs', ...FONTS].map(file => fs.readFileSync(new URL(file, import.meta.url))),
);

/** The letters of one face, drawn or read from the cache when they are first asked for. */
export class GlyphSet {
  codesByBlock = new Map();
  blocks = new Map();
  pool = new Pool(new URL('glyphWorker.mjs', import.meta.url));

  /** codes: all that may be asked for. style: {size, distance}, as distanceField in sdf.mjs takes them. */
  constructor(faceName, codes, style) {
    this.face = faceName;
    this.style = style;
    for (const code of [...new Set(codes)].sort((a, b) => a - b)) {
      const block = blockOf(code);
      if (this.codesByBlock.has(block)) this.codesByBlock.get(block).push(code);
      else this.codesByBlock.set(block, [code]);
    }
  }

  /** {id, advance, left, top, width, height, pixels} for each code that the face has; blank letters have no size. */
  async get(codes) {
    const glyphs = await Promise.all(codes.map(async id => (await this.block(blockOf(id))).get(id)));
    return glyphs.filter(Boolean).map(glyph => ({ ...glyph, pixels: Buffer.from(glyph.pixels, 'base64') }));
  }

  close() {
    this.pool.end();
  }

  block(block) {
    if (!this.blocks.has(block)) this.blocks.set(block, this.draw(this.codesByBlock.get(block)));
    return this.blocks.get(block);
  }

  async draw(codes) {
    const job = () => ({ outlines: codes.map(code => face(this.face).glyph(code)), ...this.style });
    const made = await cached('glyphs', [glyphVersion, this.face, this.style, codes], () => this.pool.run(job));
    return new Map(codes.map((id, i) => [id, made[i] && { id, ...made[i] }]));
  }
}

const blockOf = code => Math.floor(rankOf(code) / BLOCK);

/** A pool of worker threads, started on demand. Each job is created only when a thread is free. */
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

// Where makers put what they made: files under dist/assets, and each bundle's list of them.
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';

const ROOT = 'dist/assets';
const CACHE = '.cache';

export const hash = (...parts) => {
  const sum = createHash('sha256');
  for (const part of parts)
    sum.update(
      typeof part === 'string' || Buffer.isBuffer(part) || part instanceof Uint8Array ? part : JSON.stringify(part),
    );
  return sum.digest('hex').slice(0, 16);
};

export class Output {
  bundles = {};
  problems = [];

  bundle(name) {
    return (this.bundles[name] ??= { name, version: '', assets: {} });
  }

  /** Adds a file; its name bears a hash of its content. Type is one of AssetType in src/engine/assets/BundleData.ts. */
  put(bundle, at, type, ext, data) {
    const file = `${at}.${hash(data).slice(0, 8)}.${ext}`;
    write(path.join(ROOT, bundle, file), data);
    (this.bundle(bundle).assets[at] ??= []).push({ type, file });
    return file;
  }

  /** A file that is listed elsewhere, as pages of pictures are. */
  file(bundle, file, data) {
    write(path.join(ROOT, bundle, file), data);
  }

  /** Reported together at the end; any of them fails the build. Say file, line and what was expected. */
  problem(text) {
    this.problems.push(text);
  }
}

/**
 * Writes the bundles' lists, removes files nobody lists any more, and tells whether a list changed. After a problem, all
 * stays as the last good run left it.
 */
export function finish(outputs) {
  const problems = outputs.flatMap(o => o.problems);
  if (problems.length) throw new Error(`\n${problems.join('\n')}\n`);
  const listed = new Set();
  let changed = false;
  for (const [name, data] of Object.entries(join(outputs))) {
    data.assets = Object.fromEntries(Object.entries(data.assets).sort(([a], [b]) => (a < b ? -1 : 1)));
    data.version = hash(data);
    if (write(path.join(ROOT, name, 'bundle.json'), JSON.stringify(data))) changed = true;
    listed.add(path.join(name, 'bundle.json'));
    for (const list of Object.values(data.assets)) for (const { file } of list) listed.add(path.join(name, file));
    for (const { file } of data.pages ?? []) listed.add(path.join(name, file));
  }
  for (const file of fs.existsSync(ROOT) ? fs.readdirSync(ROOT, { recursive: true }) : [])
    if (!listed.has(file) && fs.statSync(path.join(ROOT, file)).isFile()) fs.rmSync(path.join(ROOT, file));
  return changed;
}

/** Several makers may add to one bundle; pictures find their pages by number. */
export function join(outputs) {
  const bundles = {};
  for (const { name, assets, frames, pages } of outputs.flatMap(o => Object.values(o.bundles))) {
    const data = (bundles[name] ??= { name, version: '', assets: {} });
    for (const [at, list] of Object.entries(assets)) data.assets[at] = [...(data.assets[at] ?? []), ...list];
    if (!pages) continue;
    const first = (data.pages ??= []).length;
    data.pages.push(...pages);
    for (const [at, frame] of Object.entries(frames)) (data.frames ??= {})[at] = { ...frame, page: first + frame.page };
  }
  return bundles;
}

/** Tells whether the file was another before. Whoever is ended in the middle leaves no half file. */
export function write(file, data) {
  if (fs.existsSync(file) && Buffer.from(data).equals(fs.readFileSync(file))) return false;
  fs.mkdirSync(path.dirname(file), { recursive: true });
  const part = `${file}.${process.pid}.part`;
  fs.writeFileSync(part, data);
  fs.renameSync(part, file);
  return true;
}

/** What `make` gives for this key, made once: a buffer, or anything JSON can hold. Name every input in the key. */
export async function cached(name, key, make) {
  const file = path.join(CACHE, name, hash(key));
  if (fs.existsSync(`${file}.bin`)) return fs.readFileSync(`${file}.bin`);
  if (fs.existsSync(`${file}.json`)) return JSON.parse(fs.readFileSync(`${file}.json`, 'utf8'));
  const made = await make();
  write(Buffer.isBuffer(made) ? `${file}.bin` : `${file}.json`, Buffer.isBuffer(made) ? made : JSON.stringify(made));
  return made;
}

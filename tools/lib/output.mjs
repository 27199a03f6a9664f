// Where makers put what they made: files under dist/assets, and each bundle's list of them.
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { withProgress } from './progress.mjs';
import { SourceError } from './SourceError.mjs';

export const ROOT = 'dist/assets';
export const CACHE = cacheFolder();
const POLL_MS = 200;
/** A lock older than this is ignored: its owner is suspended, or its process id belongs to another program by now. */
const LOCK_TIMEOUT_MS = 180_000;
const DAY_MS = 86_400_000;
const UNUSED_DAYS = 14;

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
  if (problems.length) throw new SourceError(problems.join('\n'));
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
  for (const file of fs.existsSync(ROOT) ? fs.readdirSync(ROOT, { recursive: true, encoding: 'utf8' }) : [])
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

/** Writes atomically, so an interrupted build leaves no partial file. Returns whether the content changed. */
export function write(file, data) {
  if (fs.existsSync(file) && Buffer.from(data).equals(fs.readFileSync(file))) return false;
  fs.mkdirSync(path.dirname(file), { recursive: true });
  const part = `${file}.${process.pid}.part`;
  fs.writeFileSync(part, data);
  fs.renameSync(part, file);
  return true;
}

/**
 * What `make` gives for this key, made once: a buffer, or anything JSON can hold. Other branches and builds that run at
 * the same time share the result, so name every input in the key, and change the key along with the code of `make`.
 */
export async function cached(name, key, make) {
  const file = path.join(CACHE, name, hash(key));
  return readEntry(file) ?? withProgress(name, () => makeEntry(file, make));
}

function readEntry(file) {
  const bytes = readUsed(`${file}.bin`);
  if (bytes) return bytes;
  const text = readUsed(`${file}.json`);
  return text && JSON.parse(text.toString());
}

/** Keeps a file's time within a day of its last use. Nothing where it is missing, or empty after a power cut. */
function readUsed(file) {
  const days = ageInDays(file);
  if (days === undefined) return undefined;
  if (days > 1) fs.utimesSync(file, new Date(), new Date());
  const data = fs.readFileSync(file);
  return data.length ? data : undefined;
}

function ageInDays(file) {
  const stat = fs.statSync(file, { throwIfNoEntry: false });
  return stat?.isFile() ? (Date.now() - stat.mtimeMs) / DAY_MS : undefined;
}

/** Removes the entries that no build has used for two weeks. Looks at most once a day. */
export function pruneCache() {
  const mark = path.join(CACHE, 'pruned');
  if (ageInDays(mark) < 1) return;
  write(mark, new Date().toISOString());
  for (const name of fs.readdirSync(CACHE, { recursive: true, encoding: 'utf8' })) {
    const file = path.join(CACHE, name);
    if (ageInDays(file) > UNUSED_DAYS) fs.rmSync(file, { force: true });
  }
}

/** The lock only saves work: entries are renamed into place, so two builds that do make the same one cause no harm. */
async function makeEntry(file, make) {
  const lock = `${file}.lock`;
  fs.mkdirSync(path.dirname(file), { recursive: true });
  while (!tryLock(lock)) await sleep(POLL_MS);
  try {
    const known = readEntry(file);
    if (known !== undefined) return known;
    const made = await make();
    if (Buffer.isBuffer(made)) write(`${file}.bin`, made);
    else write(`${file}.json`, JSON.stringify(made));
    return made;
  } finally {
    fs.rmSync(lock, { force: true });
  }
}

function tryLock(lock) {
  try {
    fs.writeFileSync(lock, String(process.pid), { flag: 'wx' });
    return true;
  } catch (error) {
    if (error.code !== 'EEXIST') throw error;
    if (isStale(lock)) fs.rmSync(lock, { force: true });
    return false;
  }
}

function isStale(lock) {
  try {
    const owner = Number(fs.readFileSync(lock, 'utf8'));
    if (owner === process.pid) return false;
    if (owner) process.kill(owner, 0);
    return Date.now() - fs.statSync(lock).mtimeMs > LOCK_TIMEOUT_MS;
  } catch (error) {
    return error.code !== 'ENOENT'; // no such process of ours; a lock that has just gone is not stale
  }
}

/** In the repository's own folder, which all its work trees share; without a repository, in the project. */
function cacheFolder() {
  const git = fs.statSync('.git', { throwIfNoEntry: false });
  if (git?.isDirectory()) return path.join('.git', 'build-cache');
  const own = git && fs.readFileSync('.git', 'utf8').replace('gitdir:', '').trim();
  const link = own && path.join(own, 'commondir');
  if (!link || !fs.existsSync(link)) return '.cache';
  return path.resolve(own, fs.readFileSync(link, 'utf8').trim(), 'build-cache');
}

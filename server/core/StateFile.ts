import fs from 'node:fs';
import path from 'node:path';
import { crc32 } from 'node:zlib';
import { fits, isRecord, mended, mendedAt, type Shape, shapeAt } from './Shape';

/** A value to be saved, and the names that lead to it in the state. */
export interface Part {
  place: readonly string[];
  value: object;
  /** Its fields that are records are saved entry by entry. */
  isSplit?: boolean;
  /** A change of it alone is no reason to save. */
  canWait?: boolean;
}

/** What the file can't know of its rows. */
export interface RowRules {
  /** Of the whole state. */
  shape: Shape;
  /** Whether the row is there for good, so that a file without it is damaged. */
  stays(place: readonly string[]): boolean;
  /** Older servers saved the state as one object. */
  upgrade(old: object): object;
}

/** One a day, as the file was when it was last written anew. */
const MOST_COPIES = 3;
/** The file is written anew once changes have made it so much larger. */
const MOST_GROWTH = { factor: 2, least: 8 * 1024 * 1024 };
const WRITING = { mode: 0o600, flush: true } as const;
/** The first row names the copy that was made of the file, by its time. Earlier servers wrote none. */
const COPY = '["copy"]';
/** Earlier servers gave only the day, with `.world-2` before it once a world had been lost. */
const COPY_ENDING = /^(\.world-\d+)?\.\d{4}-\d\d-\d\d(T[\d-]+Z)?$/;
const OLD_WORLD = /\.world-(\d+)(\.[\d-]+)$/;

/**
 * A text file of rows. A line has a place and a value, such as `["players","100001"]	{…}`, a checksum of the place and one
 * of both, all with tabs between them; one without checksums is believed. The last row of a place holds, and one without a
 * value removes it. A save appends the rows that have changed, and an empty line. A save without that line was interrupted,
 * and does not count.
 */
export class StateFile {
  /** The text of every row by its place, for each part. */
  private parts = new Map<string, Map<string, string>>();
  /** The rows that are not in the file yet. */
  private changes = new Map<string, string>();
  private isDue = false;
  /** In bytes. Before the first save it is 0. */
  private size = 0;
  private wholeSize = 0;
  private copiedOn = '';

  constructor(
    readonly file: string,
    private rules: RowRules = { shape: 'any', stays: () => false, upgrade: old => old },
  ) {}

  /**
   * The state in the file or in one of its copies. A missing row or a damaged value comes from the latest save that has it
   * in order; what none has is left out. `damaged` says where.
   */
  read(source = this.file): { state: object; damaged: string[] } {
    const { shape, stays, upgrade } = this.rules;
    const text = fs.readFileSync(source, 'utf8');
    const damaged: string[] = [];
    if (text.startsWith('{')) {
      const state = mended(shape, [upgrade(JSON.parse(text) as object)], at => damaged.push(at.join(' ')));
      return { state: state as object, damaged };
    }
    const saved = readRows(text);
    if (!saved.rows.size) throw new Error('it has no row that can be read');
    const all = this.copies();
    const copies = all.slice(all.indexOf(source) + 1).map(copy => lazy(() => readRows(fs.readFileSync(copy, 'utf8'))));
    const state = new Map<string, unknown>();
    const load = (place: string, [latest, ...older]: readonly Version[]) => {
      const [names, value] = [placeIn(place)!, valueOf(latest!)];
      if (value !== undefined && fits(shapeAt(shape, names), value)) return void state.set(place, value);
      const others = [older, ...copies.map(copy => copy().rows.get(place) ?? [])].flat();
      // Where no save has the row in order, most of a damaged one may still be right.
      const doubtful = [latest!, ...others].filter(one => one.isSound === false).map(({ text }) => parsed(text));
      const note = (at: readonly string[]) => damaged.push([place, ...at].join(' '));
      state.set(place, mendedAt(shape, names, [value, ...others.map(valueOf), ...doubtful], note));
    };
    for (const [place, versions] of saved.rows) if (versions.length) load(place, versions);
    if (saved.lostLines) damaged.push(`${saved.lostLines} line${saved.lostLines > 1 ? 's' : ''}`);
    const mayLack = damaged.length && isTorn(saved) ? () => true : stays;
    for (const copy of copies) {
      for (const [place, versions] of copy().rows) {
        if (!versions.length || saved.rows.has(place) || state.has(place) || !mayLack(placeIn(place)!)) continue;
        damaged.push(place);
        load(place, versions);
      }
      // Still older ones would bring back what has been removed since.
      if (!damaged.length || !isTorn(copy())) break;
    }
    return { state: assemble(state), damaged };
  }

  /** Writes what has changed in these parts. After a failure the next call tries again. */
  write(parts: Iterable<Part>): void {
    for (const part of parts) this.compare(part);
    if (!this.isDue) return;
    const isLong = this.size > Math.max(MOST_GROWTH.least, MOST_GROWTH.factor * this.wholeSize);
    const isIntact = this.size > 0 && fs.statSync(this.file, { throwIfNoEntry: false })?.size === this.size;
    if (isIntact && !isLong && this.copiedOn === today()) this.append();
    else
      try {
        this.writeWhole();
      } catch (error) {
        if (!isIntact && this.changes.size && !this.resume()) throw error;
        // A nearly full disk may have room for the changes. The whole is tried again tomorrow, or at twice this size.
        [this.copiedOn, this.wholeSize] = [today(), this.size];
        this.append();
      }
    this.isDue = false;
  }

  /** From the latest. */
  copies(): string[] {
    return this.neighbours(COPY_ENDING).sort().reverse();
  }

  /**
   * Renames the copies that can't be read or aren't earlier states of the file, so that nothing looks at them again. Gives
   * their new names.
   */
  setAside(): string[] {
    const all = this.copies();
    const last = this.lastCopy() ?? all[0] ?? '';
    const others = all.filter(copy => copy > last || worldOf(copy) !== worldOf(last) || !isReadable(copy));
    const names = others.map(copy => freeName(`${copy}.old`));
    for (const [i, copy] of others.entries()) fs.renameSync(copy, names[i]!);
    // The time tells them from copies that the lost world made on the same day.
    for (const copy of this.copies()) fs.renameSync(copy, copy.replace(OLD_WORLD, '$2T$1Z'));
    return names;
  }

  /** Copies the file to a name that no save will replace, and returns that name. */
  keep(): string {
    const kept = freeName(`${this.file}.unreadable`);
    fs.copyFileSync(this.file, kept);
    return kept;
  }

  /** Temporary files of a process that was killed while it saved. */
  removeLeftovers(): void {
    for (const file of this.neighbours(/^(\.\d+)?\.tmp$/)) fs.rmSync(file);
  }

  /** None where there is no file; nothing where it doesn't say. */
  private lastCopy(): string | undefined {
    if (!fs.existsSync(this.file)) return '';
    const [place, value = '', , check] = fs.readFileSync(this.file, 'utf8').split(/\r?\n/, 1)[0]!.split('\t');
    return place === COPY && check === checkOf(COPY + value) ? this.file + (JSON.parse(value) as string) : undefined;
  }

  private neighbours(ending: RegExp): string[] {
    const [folder, name] = [path.dirname(this.file), path.basename(this.file)];
    const names = fs.existsSync(folder) ? fs.readdirSync(folder) : [];
    return names
      .filter(other => other.startsWith(name) && ending.test(other.slice(name.length)))
      .map(other => path.join(folder, other));
  }

  private compare(part: Part): void {
    const name = JSON.stringify(part.place);
    const [old, rows] = [this.parts.get(name), new Map(rowsOf(part))];
    const changed = [...rows].filter(([place, text]) => old?.get(place) !== text);
    const removed = [...(old?.keys() ?? [])].filter(place => !rows.has(place));
    if (!changed.length && !removed.length) return;
    for (const [place, text] of changed) this.changes.set(place, text);
    for (const place of removed) this.changes.set(place, '');
    this.parts.set(name, rows);
    this.isDue ||= !part.canWait;
  }

  private append(): void {
    const bytes = bytesOf(this.changes);
    try {
      fs.appendFileSync(this.file, bytes, WRITING);
    } catch (error) {
      fs.truncateSync(this.file, this.size);
      throw error;
    }
    this.size += bytes.length;
    this.changes.clear();
  }

  /** Before the first save every row is a change. Leaves those that the file lacks, if they can be appended to it. */
  private resume(): boolean {
    if (this.size || !fs.existsSync(this.file)) return false;
    const text = fs.readFileSync(this.file, 'utf8');
    const { rows, lostLines } = readRows(text);
    if (!rows.size || lostLines || !text.endsWith('\n\n')) return false;
    for (const [place, [saved]] of rows) {
      if (saved?.isSound && saved.text === this.changes.get(place)) this.changes.delete(place);
      else if (saved && !this.changes.has(place)) this.changes.set(place, '');
    }
    this.size = fs.statSync(this.file).size;
    return true;
  }

  /** The file is replaced at once, so that a crash leaves either the old one or the new. */
  private writeWhole(): void {
    const copy = `.${new Date().toISOString().replace(/[:.]/g, '-')}`;
    const bytes = bytesOf([[COPY, JSON.stringify(copy)], ...[...this.parts.values()].flatMap(rows => [...rows])]);
    fs.mkdirSync(path.dirname(this.file), { recursive: true });
    this.replace(this.file, temporary => fs.writeFileSync(temporary, bytes, WRITING));
    this.size = this.wholeSize = bytes.length;
    this.changes.clear();
    this.copy(this.file + copy);
  }

  /** A full disk gets back what the attempt has taken. */
  private replace(file: string, write: (temporary: string) => void): void {
    const temporary = `${this.file}.tmp`;
    try {
      write(temporary);
      fs.renameSync(temporary, file);
    } catch (error) {
      fs.rmSync(temporary, { force: true });
      throw error;
    }
  }

  private copy(copy: string): void {
    const others = this.copies();
    this.replace(copy, temporary => fs.copyFileSync(this.file, temporary));
    this.copiedOn = today();
    const day = `${this.file}.${this.copiedOn}`;
    // Those of later days were made before the machine's clock was set back. They go once there are enough others.
    const kept = others
      .filter(other => !other.startsWith(day))
      .sort((a, b) => Number(a > day) - Number(b > day))
      .slice(0, MOST_COPIES - 1);
    for (const other of others) if (other !== copy && !kept.includes(other)) fs.rmSync(other);
  }
}

const today = (): string => new Date().toISOString().slice(0, 10);

function freeName(start: string): string {
  let number = 1;
  while (fs.existsSync(`${start}-${number}`)) number++;
  return `${start}-${number}`;
}

function isReadable(file: string): boolean {
  try {
    fs.readFileSync(file);
    return true;
  } catch {
    return false;
  }
}

const worldOf = (copy: string): string | undefined => OLD_WORLD.exec(copy)?.[1];

const checkOf = (text: string): string => crc32(text).toString(36);

const lineOf = ([place, text]: [string, string]): string =>
  `${[place, text, checkOf(place), checkOf(place + text)].join('\t')}\n`;

const bytesOf = (rows: Iterable<[string, string]>): Buffer => Buffer.from([...rows].map(lineOf).join('') + '\n');

function* rowsOf({ place, value, isSplit }: Part): Iterable<[string, string]> {
  if (!isSplit) return yield [JSON.stringify(place), JSON.stringify(value)];
  const fields = Object.entries(value);
  const frame = Object.fromEntries(fields.map(([name, field]) => [name, isRecord(field) ? {} : field]));
  yield [JSON.stringify(place), JSON.stringify(frame)];
  for (const [name, field] of fields)
    for (const [key, entry] of isRecord(field) ? Object.entries(field) : [])
      if (entry !== undefined) yield [JSON.stringify([...place, name, key]), JSON.stringify(entry)];
}

/** Nothing where the text is damaged. */
function parsed(text: string): unknown {
  try {
    return JSON.parse(text) as unknown;
  } catch {
    return undefined;
  }
}

/** The names in it. */
function placeIn(text: string): string[] | undefined {
  const names = parsed(text);
  return Array.isArray(names) && names.length && names.every(name => typeof name === 'string') ? names : undefined;
}

interface Version {
  text: string;
  /** Not known where there is no checksum: earlier servers wrote none. */
  isSound?: boolean;
}

const valueOf = ({ text, isSound }: Version): unknown => (isSound === false ? undefined : parsed(text));

interface Saves {
  /** The versions of each row, from the latest; none once it was removed. */
  rows: Map<string, Version[]>;
  lostLines: number;
}

function readRows(text: string): Saves {
  const rows = new Map<string, Version[]>();
  let lostLines = 0;
  let save: string[] = [];
  const take = () => {
    for (const row of save) {
      const [place = '', value = '', placeCheck, check, ...rest] = row.split('\t');
      const version = { text: value, isSound: check === undefined ? undefined : check === checkOf(place + value) };
      const versions = rows.get(place);
      const isKnown = placeCheck === undefined ? versions || placeIn(place) : placeCheck === checkOf(place);
      // More than a row are two, of which the second is lost.
      if (!isKnown || rest.length) lostLines++;
      if (!isKnown) continue;
      if (!value && version.isSound !== false) rows.set(place, []);
      else if (versions) versions.unshift(version);
      else rows.set(place, [version]);
    }
    save = [];
  };
  // What follows the last line break is the rest of an interrupted save.
  for (const line of text.split(/\r?\n/).slice(0, -1)) {
    if (line) save.push(line);
    else take();
  }
  // The first save is never interrupted: its end was lost later, as in an editor that trims files.
  if (!rows.size && save.length) {
    take();
    lostLines++;
  }
  rows.delete(COPY);
  return { rows, lostLines };
}

/** Then a row that is missing may have been on a line that can't be read. */
const isTorn = ({ rows, lostLines }: Saves): boolean =>
  lostLines > 0 ||
  [...rows.values()].some(([latest]) => latest && latest.isSound === undefined && parsed(latest.text) === undefined);

function lazy<T>(make: () => T): () => T {
  let made: { value: T } | undefined;
  return () => (made ??= { value: make() }).value;
}

function assemble(rows: Map<string, unknown>): object {
  const state: Record<string, unknown> = {};
  const placed = [...rows].map(([place, value]) => ({ place: JSON.parse(place) as string[], value }));
  // A part comes before its entries.
  for (const { place, value } of placed.sort((a, b) => a.place.length - b.place.length)) {
    if (value === undefined) continue;
    let at = state;
    for (const name of place.slice(0, -1)) {
      if (!isRecord(at[name])) at[name] = {};
      at = at[name] as typeof at;
    }
    // An account may be called __proto__, which an assignment would lose.
    Object.defineProperty(at, place.at(-1)!, { value, configurable: true, enumerable: true, writable: true });
  }
  return state;
}

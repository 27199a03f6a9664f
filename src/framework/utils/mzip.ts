/*
 * Reads a zip archive held in memory. The constructor finds the end record, walks the directory it
 * points to and notes where the packed bytes of each entry lie; `read` later unpacks one entry by
 * its index in `names`. `zipGetData` wraps this for callers that want callbacks instead of
 * exceptions. The given bytes are kept and not copied, so they must stay unchanged while the
 * archive is in use.
 */
import { inflateSync } from 'fflate';
import { mtrace } from '../log/mtrace';

const SIGNATURE = { END: 0x06054b50, ENTRY: 0x02014b50, DATA: 0x04034b50 };
const END_SIZE = 22;
const LONGEST_COMMENT = 0xffff;
const METHOD = { STORED: 0, DEFLATED: 8 };
/** The limit on the total declared size of all entries; a larger archive is rejected. */
const MOST_BYTES = 1 << 28;

interface ZipEntry {
  name: string;
  method: number;
  /** Of the packed bytes. */
  start: number;
  length: number;
  /** Of the unpacked ones. */
  size: number;
}

/** The entries of a zip archive in its order. Each is unpacked only when it is read. */
export class ZipArchive {
  private entries: ZipEntry[] = [];
  private view: DataView;

  constructor(private bytes: Uint8Array) {
    // The array may be a window into a larger buffer, so its offset and length are passed on.
    this.view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
    const end = this.findEnd();
    let at = this.view.getUint32(end + 16, true);
    for (let left = this.view.getUint16(end + 10, true); left > 0; left--) at = this.addEntry(at);
    const total = this.entries.reduce((sum, entry) => sum + entry.size, 0);
    if (total > MOST_BYTES) throw new Error(`the archive claims ${total} bytes`);
  }

  get names(): string[] {
    return this.entries.map(entry => entry.name);
  }

  read(index: number): Uint8Array {
    const { name, method, start, length, size } = this.entries[index]!;
    const packed = this.bytes.subarray(start, start + length);
    // A stored entry comes back as a view of the archive's own bytes, so writing to it would
    // change the archive.
    const data = method === METHOD.STORED ? packed : inflateSync(packed, { out: new Uint8Array(size) });
    if (data.length !== size) throw new Error(`${name} holds ${data.length} bytes, not ${size}`);
    return data;
  }

  private findEnd(): number {
    // The end record takes 22 bytes and may be followed by a comment, so the search runs backwards
    // from the last place where it fits. Input shorter than 22 bytes skips the loop and throws.
    const last = this.bytes.length - END_SIZE;
    for (let at = last; at >= Math.max(0, last - LONGEST_COMMENT); at--)
      if (this.view.getUint32(at, true) === SIGNATURE.END) return at;
    throw new Error('this is no zip archive');
  }

  /** Returns the offset of the next entry. */
  private addEntry(at: number): number {
    const short = (offset: number) => this.view.getUint16(at + offset, true);
    const long = (offset: number) => this.view.getUint32(at + offset, true);
    const data = long(42);
    // An offset beyond the bytes makes `DataView` throw a RangeError, so a truncated archive fails
    // too.
    if (long(0) !== SIGNATURE.ENTRY || this.view.getUint32(data, true) !== SIGNATURE.DATA)
      throw new Error('the list of entries is broken');
    // The lengths of name and extra field are read from the data header itself, as they may differ
    // from the directory's. With a name of 5 bytes and no extra field the data starts 35 bytes
    // after `data`.
    const start = data + 30 + this.view.getUint16(data + 26, true) + this.view.getUint16(data + 28, true);
    const names = at + 46;
    const entry = {
      name: new TextDecoder().decode(this.bytes.subarray(names, names + short(28))),
      method: short(10),
      start,
      length: long(20),
      size: long(24),
    };
    if (!Object.values(METHOD).includes(entry.method)) throw new Error(`${entry.name} is packed in a way unknown here`);
    this.entries.push(entry);
    // Name, extra field and comment vary in length, and the next entry follows all three.
    return names + short(28) + short(30) + short(32);
  }
}

/** An exception in `onOk` is reported as a failure of the archive. */
function zipGetData(bytes: Uint8Array, onOk: (archive: ZipArchive, names: string[]) => void, onErr?: () => void): void {
  try {
    const archive = new ZipArchive(bytes);
    onOk(archive, archive.names);
  } catch (error) {
    mtrace.error('configs.zip解压失败', error);
    onErr?.();
  }
}

export const mzip = { zipGetData };

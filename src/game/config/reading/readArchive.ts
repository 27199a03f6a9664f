import { JTimer, mapp, mjson, mtime, mtrace, mzip, type ZipArchive } from '#src/framework';
import { fillConfigs } from './fillConfigs';
import { formatTable, type TableRecord } from './formatTable';
import { GameCfg, type TableDict } from '../GameCfg';

/** The XOR mask of every byte after the header; the tool that packs the tables uses the same. */
const MASK = 0x5c;
/** Tables read in one frame. */
const BATCH = 5;

/** Gives the entries of an archive one after another. */
interface EntryReader {
  totNum: number;
  next(): { fileName: string; fileContent: string };
  close(): void;
}

/** What a native host may offer to unpack faster. */
interface UnzipExtend {
  unzipBuffer(bytes: Uint8Array): number;
  getNextZipFile(): { fileName: string; fileContent: string };
  unzipClose(): void;
}

/** XORs the bytes from `start` on with the mask, in place; applying it twice restores them. */
export function decodeCfgZipBuffer(start: number, bytes: Uint8Array): Uint8Array {
  for (let i = start; i < bytes.length; i++) bytes[i]! ^= MASK;
  return bytes;
}

/**
 * Reads the config archive, a few tables a frame, and hands all of them over in one go. Whatever is wrong with the
 * bytes is logged and ends in `onErr`; no table is filled then.
 */
export function readArchive(bytes: Uint8Array, onOk: () => void, onErr?: () => void): void {
  // The loaded bytes stay as they are: the next login may read them again.
  const zip = mjson.validHeader(bytes) ? decodeCfgZipBuffer(0, bytes.slice(mjson.headTotLen)) : bytes;
  const start = (reader: EntryReader) =>
    readTables(
      reader,
      tables => {
        mtrace.warn('configs.zip解压完成', mtime.getTime());
        if (!fillConfigs(tables)) return onErr?.();
        GameCfg.setAllInit(true);
        onOk();
      },
      onErr,
    );
  const Native = mapp.bridge && (globalThis as { UnzipExtend?: new () => UnzipExtend }).UnzipExtend;
  mtrace.warn(Native ? 'configs.zip: the host unpacks' : 'configs.zip: unpacking', mtime.getTime());
  if (!Native) return mzip.zipGetData(zip, archive => start(_prepareCfgBinJs(archive)), onErr);
  let reader: EntryReader;
  try {
    reader = _prepareCfgBinCpp(new Native(), zip);
  } catch (error) {
    mtrace.error('configs.zip解压失败', error);
    return onErr?.();
  }
  start(reader);
}

function _prepareCfgBinCpp(host: UnzipExtend, zip: Uint8Array): EntryReader {
  return { totNum: host.unzipBuffer(zip), next: () => host.getNextZipFile(), close: () => host.unzipClose() };
}

function _prepareCfgBinJs(archive: ZipArchive): EntryReader {
  const { names } = archive;
  const decoder = new TextDecoder();
  let i = 0;
  return {
    totNum: names.length,
    next: () => ({ fileName: names[i]!, fileContent: decoder.decode(archive.read(i++)) }),
    close() {},
  };
}

/** Formats each table as it comes, so that little is left for the frame in which all are handed over. */
function readTables(reader: EntryReader, onOk: (tables: TableDict) => void, onErr?: () => void): void {
  const tables = Object.create(null) as Record<string, TableRecord>;
  let left = reader.totNum;
  let file = '';
  const end = () => {
    timer.stop();
    reader.close();
  };
  const readBatch = () => {
    try {
      if (!left) throw new Error('the archive is empty');
      for (const rest = Math.max(0, left - BATCH); left > rest; left--) {
        const { fileName, fileContent } = reader.next();
        file = fileName;
        const name = fileName.split('.')[0]!;
        const table = formatTable(name, JSON.parse(fileContent));
        if (table) tables[name] = table;
      }
    } catch (error) {
      end();
      mtrace.error('config table can not be read!!!', file, error);
      return onErr?.();
    }
    if (left) return;
    end();
    onOk(tables);
  };
  const timer = JTimer.schedule(reader, 0, readBatch);
  readBatch();
}

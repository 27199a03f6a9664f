import { type CompressedSupport, engine, type TranscodedPicture } from '#src/engine';
import { mtrace } from '../log/mtrace';
import { chooseTarget, TARGET_INFO, type TargetInfo } from './basis/targets';
import { loadTranscoder, type Transcoder } from './basis/Transcoder';

export interface BasisRecord extends TranscodedPicture {
  /** The name of the step that failed. */
  _err: string | null;
  toInfo: TargetInfo;
}

export interface BasisOptions {
  /** Set to the WebGL constant of the chosen format. */
  format?: number;
}

interface ImageDesc {
  origWidth: number;
  origHeight: number;
  alphaFlag: boolean;
}

/** How the encoder's files begin: signature, format version, header length. Also the mask of a packed file's tail. */
const head = new Uint8Array([0x73, 0x42, 0x13, 0x00, 0x4d, 0x00]);
const HEADER = 77;
/** Byte offsets in the header, and in the record of the first slice. */
const AT = { dataLength: 8, flags: 21, firstSlice: 65, sliceWidth: 5, sliceHeight: 7 };
const HAS_ALPHA = 4;

const SUPPORT_COMPRESS_WEBGL: ReadonlySet<number> = new Set([
  ...[0x83f0, 0x83f1, 0x83f2, 0x83f3, 0x8d64],
  ...[0x9270, 0x9271, 0x9272, 0x9273, 0x9274, 0x9275, 0x9276, 0x9277, 0x9278, 0x9279],
  ...[0x93b0, 0x8c00, 0x8c01, 0x8c02, 0x8c03, 0x8e8c, 0x8e8d, 0x8e8e, 0x8e8f],
]);

const support: CompressedSupport = { s3tc: false, etc1: false, etc2: false, pvrtc: false, astc: false, bptc: false };

let transcoder: Promise<Transcoder> | null = null;

/** A little-endian number; bytes beyond the end count as 0. */
const numberAt = (bytes: Uint8Array, at: number, length: number): number =>
  bytes.subarray(at, at + length).reduceRight((value, byte) => value * 256 + byte, 0);

/** Read from the header, so that the format is chosen here also when a worker transcodes. */
function getImageDesc(bytes: Uint8Array): ImageDesc {
  const slice = numberAt(bytes, AT.firstSlice, 4);
  return {
    origWidth: numberAt(bytes, slice + AT.sliceWidth, 2),
    origHeight: numberAt(bytes, slice + AT.sliceHeight, 2),
    alphaFlag: (numberAt(bytes, AT.flags, 2) & HAS_ALPHA) !== 0,
  };
}

/** Uncompressed pixels come at the picture's own size. Its last column and row are repeated, as in compressed blocks. */
function pad(data: Uint8Array, { origWidth, origHeight }: ImageDesc, width: number, height: number): Uint8Array {
  if (origWidth === width && origHeight === height) return data;
  const row = data.length / origHeight;
  const pixel = row / origWidth;
  const padded = new Uint8Array(width * height * pixel);
  for (let y = 0; y < height; y++) {
    const from = Math.min(y, origHeight - 1) * row;
    const to = y * width * pixel;
    padded.set(data.subarray(from, from + row), to);
    for (let i = to + row; i < to + width * pixel; i++) padded[i] = padded[i - pixel]!;
  }
  return padded;
}

/** Loaded by the first texture; after a failed load the next texture tries again. */
function getTranscoder(): Promise<Transcoder> {
  if (transcoder) return transcoder;
  const loading = loadTranscoder(mbasis.useWorker());
  loading.catch(() => {
    if (transcoder === loading) transcoder = null;
  });
  return (transcoder = loading);
}

async function transcode(bytes: Uint8Array): Promise<BasisRecord> {
  const desc = getImageDesc(bytes);
  const width = (desc.origWidth + 3) & ~3;
  const height = (desc.origHeight + 3) & ~3;
  const target = chooseTarget(support, width, height, desc.alphaFlag);
  const toInfo = TARGET_INFO[target]!;
  const format = { _basis: toInfo.format, _compressed: SUPPORT_COMPRESS_WEBGL.has(toInfo.format), toInfo };
  const level = await (await getTranscoder()).transcode(bytes, target);
  if (typeof level === 'string') return { ...format, _err: level, _data: null, width: 0, height: 0 };
  return { ...format, _err: null, _data: toInfo.uncompressed ? pad(level, desc, width, height) : level, width, height };
}

/** Packed textures, which the transcoder turns into what the device draws best. */
export const mbasis = {
  head,
  /** Families of compressed textures that the device draws. */
  support,
  SUPPORT_COMPRESS_WEBGL,
  /** Whether to transcode off the main thread; asked when the transcoder is loaded. */
  useWorker: (): boolean => false,

  validHeader(bytes: Uint8Array | null | undefined): boolean {
    if (!bytes || bytes.length <= HEADER || head.some((value, i) => bytes[i] !== value)) return false;
    return bytes.length === HEADER + numberAt(bytes, AT.dataLength, 4);
  },

  /** Reads what the device can draw. The transcoder itself is not loaded before a texture needs it. */
  initBasis(done: () => void): void {
    Object.assign(support, engine.painter?.compressedSupport);
    done();
  },

  /** Takes the file with its tail unmasked. The record is null where the transcoder could not run. */
  parse(
    bytes: Uint8Array,
    options: BasisOptions,
    callback: (error: Error | string | null, record: BasisRecord | null) => void,
  ): void {
    transcode(bytes).then(
      record => {
        options.format = record._basis;
        callback(record._err, record);
      },
      (error: Error) => {
        mtrace.error('basis transcode error!!!', error);
        callback(error, null);
      },
    );
  },

  /** Gives up the transcoder with its memory and its worker. */
  destroy(): void {
    // A failed load was reported to the texture that asked for it.
    transcoder?.then(
      running => running.destroy(),
      () => {},
    );
    transcoder = null;
  },
};

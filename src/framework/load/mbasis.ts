import type { TranscodedPicture } from '#src/engine';
import { mtrace } from '../log/mtrace';

/** A packed texture opened by the transcoder. */
export interface BasisFile {
  getImageDesc(image: number): { origWidth: number; origHeight: number; alphaFlag: boolean };
  startTranscoding(): boolean;
  getImageTranscodedSizeInBytes(image: number, level: number, target: number): number;
  transcodeImage(
    out: Uint8Array,
    image: number,
    level: number,
    target: number,
    unused: number,
    getAlpha: number,
  ): boolean;
  close(): void;
  delete(): void;
}

export interface BasisRecord extends TranscodedPicture {
  _err: string | null;
  toInfo: Target;
}

export interface BasisOptions {
  /** Set to the WebGL constant of the chosen format. */
  format?: number;
}

type Done = (error: string | null, record: BasisRecord | null) => void;

interface Target {
  format: number;
  name: string;
  type?: number;
  uncompressed?: true;
}

export interface WorkerMessage {
  action: 'transcode';
  id: number;
  imgData: ArrayBufferLike;
}

/** Opens packed textures and masks their tail; the tool that writes them uses the same bytes. */
const head = new Uint8Array([0x73, 0x42, 0xe1, 0x1d, 0x4d, 0xb5]);
const HEADER = 77;

const SUPPORT_COMPRESS_WEBGL: ReadonlySet<number> = new Set([
  ...[0x83f0, 0x83f1, 0x83f2, 0x83f3, 0x8d64],
  ...[0x9270, 0x9271, 0x9272, 0x9273, 0x9274, 0x9275, 0x9276, 0x9277, 0x9278, 0x9279],
  ...[0x93b0, 0x8c00, 0x8c01, 0x8c02, 0x8c03, 0x8e8c, 0x8e8d, 0x8e8e, 0x8e8f],
]);

/** The transcoder's numbers for what it can make. */
export const BASIS_TARGET = {
  cTFETC1_RGB: 0,
  cTFETC2_RGBA: 1,
  cTFBC1_RGB: 2,
  cTFBC3_RGBA: 3,
  cTFBC7_RGBA: 6,
  cTFPVRTC1_4_RGB: 8,
  cTFPVRTC1_4_RGBA: 9,
  cTFASTC_4x4_RGBA: 10,
  cTFRGBA32: 13,
  cTFRGB565: 14,
} as const;

const TARGETS: Record<number, Target> = {
  [BASIS_TARGET.cTFBC1_RGB]: { format: 0x83f0, name: 'COMPRESSED_RGB_S3TC_DXT1_EXT' },
  [BASIS_TARGET.cTFBC3_RGBA]: { format: 0x83f3, name: 'COMPRESSED_RGBA_S3TC_DXT5_EXT' },
  [BASIS_TARGET.cTFBC7_RGBA]: { format: 0x8e8c, name: 'COMPRESSED_RGBA_BPTC_UNORM_EXT' },
  [BASIS_TARGET.cTFETC1_RGB]: { format: 0x8d64, name: 'COMPRESSED_RGB_ETC1_WEBGL' },
  [BASIS_TARGET.cTFETC2_RGBA]: { format: 0x9278, name: 'COMPRESSED_RGBA8_ETC2_EAC' },
  [BASIS_TARGET.cTFASTC_4x4_RGBA]: { format: 0x93b0, name: 'COMPRESSED_RGBA_ASTC_4x4_KHR' },
  [BASIS_TARGET.cTFPVRTC1_4_RGB]: { format: 0x8c00, name: 'COMPRESSED_RGB_PVRTC_4BPPV1_IMG' },
  [BASIS_TARGET.cTFPVRTC1_4_RGBA]: { format: 0x8c02, name: 'COMPRESSED_RGBA_PVRTC_4BPPV1_IMG' },
  [BASIS_TARGET.cTFRGBA32]: { format: 0x1908, type: 0x1401, name: 'UNSIGNED_BYTE', uncompressed: true },
  [BASIS_TARGET.cTFRGB565]: { format: 0x1907, type: 0x8363, name: 'UNSIGNED_SHORT_5_6_5', uncompressed: true },
};

/** Families of compressed textures that the device draws; the platform sets them. */
const support = { s3tc: false, etc1: false, etc2: false, pvrtc: false, astc: false, bptc: false };

function chooseTarget(width: number, height: number, alpha: boolean): number {
  const T = BASIS_TARGET;
  if (support.astc) return T.cTFASTC_4x4_RGBA;
  if (support.etc2) return T.cTFETC2_RGBA;
  if (support.bptc) return T.cTFBC7_RGBA;
  if (support.s3tc) return alpha ? T.cTFBC3_RGBA : T.cTFBC1_RGB;
  if (support.pvrtc) {
    const odd = (size: number) => (size & (size - 1)) !== 0;
    if (odd(width) || odd(height)) mtrace.error('ERROR: PVRTC1 requires square power of 2 textures');
    if (width !== height) mtrace.error('ERROR: PVRTC1 requires square power of 2 textures');
    return alpha ? T.cTFPVRTC1_4_RGBA : T.cTFPVRTC1_4_RGB;
  }
  if (support.etc1) return T.cTFETC1_RGB;
  return alpha ? T.cTFRGBA32 : T.cTFRGB565;
}

function transcode(bytes: Uint8Array): BasisRecord {
  const file = mbasis.openFile?.(bytes);
  const desc = file?.getImageDesc(0) ?? { origWidth: 0, origHeight: 0, alphaFlag: false };
  const width = (desc.origWidth + 3) & ~3;
  const height = (desc.origHeight + 3) & ~3;
  const target = chooseTarget(width, height, desc.alphaFlag);
  const toInfo = TARGETS[target]!;
  const record: BasisRecord = {
    _data: null,
    _basis: toInfo.format,
    _err: null,
    _compressed: !toInfo.uncompressed,
    toInfo,
    width: 0,
    height: 0,
  };
  if (!file?.startTranscoding()) record._err = 'startTranscoding';
  else {
    const data = new Uint8Array(file.getImageTranscodedSizeInBytes(0, 0, target));
    if (file.transcodeImage(data, 0, 0, target, 1, 0)) Object.assign(record, { _data: data, width, height });
    else record._err = 'transcodeImage';
  }
  file?.close();
  file?.delete();
  return record;
}

let lastId = -1;
const waiting = new Map<number, { options: BasisOptions; callback: Done }>();

function finish(record: BasisRecord, options: BasisOptions, callback: Done): void {
  options.format = record._basis;
  callback(record._err, record);
}

/** Packed textures, which the transcoder turns into what the device draws best. */
export const mbasis = {
  head,
  support,
  SUPPORT_COMPRESS_WEBGL,
  /** The platform's transcoder. Without one no packed texture opens. */
  openFile: null as ((file: Uint8Array) => BasisFile) | null,
  /** Set where the platform wants transcoding off the main thread; answers come back through `onWorkerAnswer`. */
  toWorker: null as ((message: WorkerMessage) => void) | null,

  validHeader(bytes: Uint8Array | null | undefined): boolean {
    if (!bytes || bytes.length <= HEADER || head.some((value, i) => bytes[i] !== value)) return false;
    return bytes.length === HEADER + new DataView(bytes.buffer, bytes.byteOffset).getUint32(8, true);
  },

  initBasis(done: () => void): void {
    done();
  },

  /** Takes the file with its tail unmasked. */
  parse(bytes: Uint8Array, options: BasisOptions, callback: Done): void {
    if (!mbasis.toWorker) return finish(transcode(bytes), options, callback);
    waiting.set(++lastId, { options, callback });
    mbasis.toWorker({ action: 'transcode', id: lastId, imgData: bytes.buffer });
  },

  onWorkerAnswer(id: number, error: unknown, record: BasisRecord | null): void {
    const request = waiting.get(id);
    waiting.delete(id);
    if (!request) return;
    if (record) return finish(record, request.options, request.callback);
    mtrace.error('basis transcode error!!!', error);
    request.callback('transcodeImage', null);
  },

  destroy(): void {},
};

/*
 * Picks the output format for a texture from what the device supports, and holds the WebGL values
 * for uploading it. chooseTarget tries the compressed families in a fixed order, takes the first
 * that fits, and falls back to plain pixels. The number it returns is the key into TARGET_INFO.
 */
import type { CompressedSupport } from '#src/engine';
import { mtrace } from '../../log/mtrace';

/** The transcoder's numbers for its output formats. */
export const BASIS_TARGET = {
  cTFETC1_RGB: 0,
  cTFETC2_RGBA: 1,
  cTFBC1_RGB: 2,
  cTFBC3_RGBA: 3,
  cTFBC4_R: 4,
  cTFBC5_RG: 5,
  cTFBC7_RGBA: 6,
  cTFPVRTC1_4_RGB: 8,
  cTFPVRTC1_4_RGBA: 9,
  cTFASTC_4x4_RGBA: 10,
  cTFRGBA32: 13,
  cTFRGB565: 14,
  cTFBGR565: 15,
  cTFRGBA4444: 16,
  cTFTotalTextureFormats: 22,
} as const;

/** How an output format is uploaded, in WebGL constants. */
export interface TargetInfo {
  format: number;
  name: string;
  /**
   * Given only for uncompressed formats, whose upload needs a pixel type.
   */
  type?: number;
  uncompressed?: true;
}

/**
 * Not all numbers above have an entry, but each one that chooseTarget can return must: its caller
 * uses the entry without checking for undefined.
 */
export const TARGET_INFO: Record<number, TargetInfo> = {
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
  [BASIS_TARGET.cTFRGBA4444]: { format: 0x1908, type: 0x8033, name: 'UNSIGNED_SHORT_4_4_4_4', uncompressed: true },
};

/** The best format that the device can draw for a texture of this size, a multiple of 4. */
export function chooseTarget(support: CompressedSupport, width: number, height: number, alpha: boolean): number {
  const T = BASIS_TARGET;
  // The ASTC, ETC2 and BC7 targets all carry alpha, so one format serves both kinds of texture.
  if (support.astc) return T.cTFASTC_4x4_RGBA;
  if (support.etc2) return T.cTFETC2_RGBA;
  if (support.bptc) return T.cTFBC7_RGBA;
  if (support.s3tc) return alpha ? T.cTFBC3_RGBA : T.cTFBC1_RGB;
  // The size is tested only when PVRTC is the family about to be used, so other devices log no
  // errors about it.
  if (support.pvrtc && fitsPvrtc(width, height)) return alpha ? T.cTFPVRTC1_4_RGBA : T.cTFPVRTC1_4_RGB;
  if (support.etc1) return T.cTFETC1_RGB;
  // At 32 x 32 pixels this is 4096 bytes with alpha and 2048 without.
  return alpha ? T.cTFRGBA32 : T.cTFRGB565;
}

/** Logs an error for each rule that the size breaks. */
function fitsPvrtc(width: number, height: number): boolean {
  // Subtracting 1 flips the lowest set bit and those below it: 64 & 63 is 0, but 60 & 59 is 56.
  const isPowerOfTwo = (size: number) => (size & (size - 1)) === 0;
  // Both rules are evaluated before any logging, so 60 x 64 logs twice, while 64 x 32 and 60 x 60
  // log once.
  const rules = [isPowerOfTwo(width) && isPowerOfTwo(height), width === height];
  for (const holds of rules) if (!holds) mtrace.error('ERROR: PVRTC1 requires square power of 2 textures');
  return rules.every(Boolean);
}

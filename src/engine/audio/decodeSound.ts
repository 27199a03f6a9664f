import { soundPlatform } from './soundPlatform';

// Sounds are WAV files with one channel of IMA ADPCM: four bits a sample, a quarter of the plain size. Browsers
// don't open these by themselves, and unlike their own formats these loop without a gap.

const INDEX = [-1, -1, -1, -1, 2, 4, 6, 8];
const STEPS = [
  7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50, 55, 60, 66, 73, 80, 88, 97, 107, 118,
  130, 143, 157, 173, 190, 209, 230, 253, 279, 307, 337, 371, 408, 449, 494, 544, 598, 658, 724, 796, 876, 963, 1060,
  1166, 1282, 1411, 1552, 1707, 1878, 2066, 2272, 2499, 2749, 3024, 3327, 3660, 4026, 4428, 4871, 5358, 5894, 6484,
  7132, 7845, 8630, 9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767,
];
const ADPCM = 0x11;

interface SoundFile {
  /** Samples a second. */
  rate: number;
  /** Number of samples. */
  length: number;
  /** Bytes in a block, which starts with a sample and a step of its own. */
  block: number;
  data: Uint8Array;
}

export function decodeSound(file: Uint8Array): { buffer: AudioBuffer | null; duration: number } {
  const sound = readSound(file);
  const duration = sound.length / sound.rate;
  const buffer = soundPlatform.current?.newBuffer(sound.length, sound.rate) ?? null;
  buffer?.getChannelData(0).set(samplesOf(sound));
  return { buffer, duration };
}

export function readSound(file: Uint8Array): SoundFile {
  const at = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const chunks: Record<string, number> = {};
  for (let o = 12; o + 8 <= file.length; o += 8 + at.getUint32(o + 4, true) + (at.getUint32(o + 4, true) & 1)) {
    chunks[String.fromCharCode(...file.subarray(o, o + 4))] = o + 8;
  }
  const { 'fmt ': format, fact, data } = chunks;
  if (!format || !fact || !data || at.getUint16(format, true) !== ADPCM || at.getUint16(format + 2, true) !== 1)
    throw new Error('not a sound of this game');
  return {
    rate: at.getUint32(format + 4, true),
    length: at.getUint32(fact, true),
    block: at.getUint16(format + 12, true),
    data: file.subarray(data, data + at.getUint32(data - 4, true)),
  };
}

/** From -1 to 1. */
export function samplesOf({ length, block, data }: SoundFile): Float32Array<ArrayBuffer> {
  const samples = new Float32Array(length);
  let n = 0;
  for (let start = 0; start < data.length && n < length; start += block) {
    let value = ((data[start]! | (data[start + 1]! << 8)) << 16) >> 16;
    let index = data[start + 2]!;
    samples[n++] = value / 32768;
    for (let i = start + 4; i < Math.min(start + block, data.length); i++) {
      for (let shift = 0; shift < 8 && n < length; shift += 4) {
        const code = (data[i]! >> shift) & 15;
        const step = STEPS[index]!;
        const change = (step >> 3) + (code & 4 ? step : 0) + (code & 2 ? step >> 1 : 0) + (code & 1 ? step >> 2 : 0);
        value = Math.max(-32768, Math.min(32767, code & 8 ? value - change : value + change));
        index = Math.max(0, Math.min(88, index + INDEX[code & 7]!));
        samples[n++] = value / 32768;
      }
    }
  }
  return samples;
}

// Writes sounds as WAV files with four bits a sample (IMA ADPCM); src/engine/audio/decodeSound.ts reads them.
const INDEX = [-1, -1, -1, -1, 2, 4, 6, 8];
const STEPS = [
  7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50, 55, 60, 66, 73, 80, 88, 97, 107, 118,
  130, 143, 157, 173, 190, 209, 230, 253, 279, 307, 337, 371, 408, 449, 494, 544, 598, 658, 724, 796, 876, 963, 1060,
  1166, 1282, 1411, 1552, 1707, 1878, 2066, 2272, 2499, 2749, 3024, 3327, 3660, 4026, 4428, 4871, 5358, 5894, 6484,
  7132, 7845, 8630, 9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767,
];
const BLOCK = 512;
/**
 * Four bytes of a block are its header, which holds the first sample whole; the other 508 hold two
 * samples each, so 1017.
 */
const PER_BLOCK = (BLOCK - 4) * 2 + 1;

/** Samples from -1 to 1. */
export function wav(samples, rate) {
  const blocks = Math.ceil(samples.length / PER_BLOCK);
  // The zeros matter: encode() joins two codes into a byte with |=.
  const file = Buffer.alloc(60 + blocks * BLOCK);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(20, 16);
  for (const [at, value] of [
    [20, 0x11],
    [22, 1],
    [32, BLOCK],
    [34, 4],
    [36, 2],
    [38, PER_BLOCK],
  ])
    file.writeUInt16LE(value, at);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(Math.round((rate * BLOCK) / PER_BLOCK), 28);
  file.write('fact', 40);
  file.writeUInt32LE(4, 44);
  // The true count, as the last block is filled up with silence.
  file.writeUInt32LE(samples.length, 48);
  file.write('data', 52);
  file.writeUInt32LE(blocks * BLOCK, 56);
  let index = 0;
  // The step index carries over from block to block, so blocks must be encoded in order.
  for (let b = 0; b < blocks; b++) index = encode(samples, b * PER_BLOCK, file, 60 + b * BLOCK, index);
  return file;
}

function encode(samples, from, file, at, index) {
  const sample = i => Math.max(-32768, Math.min(32767, Math.round((samples[from + i] ?? 0) * 32767)));
  let value = sample(0);
  file.writeInt16LE(value, at);
  file[at + 2] = index;
  for (let i = 1; i < PER_BLOCK; i++) {
    const step = STEPS[index];
    // Measured from the value a decoder has rebuilt so far, not from the previous input sample, so
    // rounding errors do not add up.
    const wanted = sample(i) - value;
    let best = null;
    // The nearest of the eight steps in the right direction.
    for (let code = 0; code < 8; code++) {
      // With step 7, codes 0 to 7 give 0, 1, 3, 4, 7, 8, 10 and 11. A wanted change of 10 takes
      // code 6, and the index rises by 6.
      const change = (step >> 3) + (code & 4 ? step : 0) + (code & 2 ? step >> 1 : 0) + (code & 1 ? step >> 2 : 0);
      const error = Math.abs(Math.abs(wanted) - change);
      if (!best || error < best.error) best = { code, change, error };
    }
    value = Math.max(-32768, Math.min(32767, value + (wanted < 0 ? -best.change : best.change)));
    index = Math.max(0, Math.min(88, index + INDEX[best.code]));
    // Bit 8 is the sign. Samples 1 and 2 share the first byte after the header, the earlier one in
    // its low half.
    file[at + 4 + ((i - 1) >> 1)] |= (wanted < 0 ? best.code | 8 : best.code) << (i & 1 ? 0 : 4);
  }
  return index;
}

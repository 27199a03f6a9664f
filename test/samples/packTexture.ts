/** An encoder's file as it is shipped: its last six bytes are masked with its first six. */
export function packTexture(file: Uint8Array): Uint8Array {
  const packed = Uint8Array.from(file);
  for (let i = 0; i < 6; i++) packed[packed.length - 6 + i]! ^= file[i]!;
  return packed;
}

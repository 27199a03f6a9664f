/*
 * Feeds chunks of bytes to a parser that expects masked frames and notes each event as a line of
 * text, so a case is a list of buffers and the lines they must give. One test cuts the same bytes
 * in two ways and wants the same events; the other goes through fragments, closing and broken
 * frames.
 */
import { expect, test } from 'vitest';
import { frame, FrameParser, OP } from '#server/core/FrameParser';

/**
 * Four different bytes, so that unmasking from a wrong offset garbles the payload.
 */
const MASK = Uint8Array.from([1, 2, 3, 4]);
/**
 * Above 65536, so the longest message of the first test still fits.
 */
const MOST = 70_000;

function parse(chunks: Uint8Array[]): string[] {
  const got: string[] = [];
  const parser = new FrameParser(true, MOST, {
    message: (data, isText) =>
      got.push(isText ? `text ${data.toString()}` : `${data.length} bytes, last ${data.at(-1)}`),
    ping: data => got.push(`ping ${data.toString()}`),
    close: code => got.push(`close ${code}`),
    fault: code => got.push(`fault ${code}`),
  });
  for (const chunk of chunks) parser.push(Buffer.from(chunk));
  return got;
}

/** A frame whose first byte says something else. */
const first = (byte: number, text: string): Buffer => {
  // Only the first byte changes; length, mask and payload stay valid. 0x01 is text without the
  // final bit, 0x80 a final continuation, 0xc1 final text with a reserved bit.
  const data = frame(OP.TEXT, Buffer.from(text), MASK);
  data[0] = byte;
  return data;
};

// The lengths lie at the borders of the three encodings: 125 is the last in the second byte, 126
// the first in two more bytes, 65536 the first in eight.
test.each([0, 1, 125, 126, 65535, 65536])('a message of %i bytes arrives whole, however it is cut', length => {
  const data = Uint8Array.from({ length }, (_, i) => i);
  const sent = Buffer.concat([frame(OP.BINARY, data, MASK), frame(OP.TEXT, Buffer.from('后'), MASK)]);
  const expected = [`${length} bytes, last ${data.at(-1)}`, 'text 后'];
  // Short messages come byte by byte, which cuts headers and masks too; 65536 gives steps of 9362.
  const step = Math.max(1, Math.floor(length / 7));
  const chunks = Array.from({ length: Math.ceil(sent.length / step) }, (_, i) =>
    sent.subarray(i * step, (i + 1) * step),
  );
  expect(parse([sent])).toEqual(expected);
  expect(parse(chunks)).toEqual(expected);
});

test.each([
  {
    name: 'fragments with a ping between them',
    data: [first(0x01, '半'), first(0x89, 'p'), first(0x00, '截'), first(0x80, '桥')],
    got: ['ping p', 'text 半截桥'],
  },
  {
    name: 'a close, and what comes after it',
    data: [frame(OP.CLOSE, Uint8Array.from([3, 232]), MASK), first(0x81, 'a')],
    got: ['close 1000'],
  },
  { name: 'an unmasked frame', data: [frame(OP.TEXT, Buffer.from('a'))], got: ['fault 1002'] },
  { name: 'a reserved bit', data: [first(0xc1, 'a')], got: ['fault 1002'] },
  { name: 'an unknown kind', data: [first(0x83, 'a')], got: ['fault 1002'] },
  { name: 'a continuation of nothing', data: [first(0x80, 'a')], got: ['fault 1002'] },
  { name: 'a message inside another', data: [first(0x01, 'a'), first(0x81, 'b')], got: ['fault 1002'] },
  { name: 'a ping in pieces', data: [first(0x09, 'a')], got: ['fault 1002'] },
  { name: 'a close of one byte', data: [first(0x88, 'a')], got: ['fault 1002'] },
  { name: 'text that is none', data: [frame(OP.TEXT, Uint8Array.from([0xc3, 0x28]), MASK)], got: ['fault 1007'] },
  {
    name: 'a length beyond the limit, before the rest arrives',
    data: [frame(OP.BINARY, new Uint8Array(MOST + 1), MASK).subarray(0, 14)],
    got: ['fault 1009'],
  },
  { name: 'fragments beyond the limit', data: [first(0x02, 'a'.repeat(MOST)), first(0x80, 'b')], got: ['fault 1009'] },
])('$name', ({ data, got }) => {
  expect(parse(data)).toEqual(got);
});

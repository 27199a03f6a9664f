/*
 * Runs followMarker on one text whose marker fills indexes 2 to 5. A deletion that breaks the
 * marker takes its remains along, typing inside leaves plain text, and edits before it shift its
 * start.
 */
import { expect, test } from 'vitest';
import { followMarker } from './shareMarker';

test.each([
  ['deleting the closing bracket', '看看[旧剑吧', '看看吧', -1],
  ['deleting the opening bracket', '看看旧剑]吧', '看看吧', -1],
  ['deleting a letter of the name', '看看[剑]吧', '看看吧', -1],
  ['deleting across its start', '看剑]吧', '看吧', -1],
  ['deleting across its end', '看看[旧', '看看', -1],
  ['typing inside', '看看[旧的剑]吧', '看看[旧的剑]吧', -1],
  ['typing before', '快来看看[旧剑]吧', '快来看看[旧剑]吧', 4],
  ['deleting before', '看[旧剑]吧', '看[旧剑]吧', 1],
])('a share marker after %s', (_, edited, text, startIdx) => {
  expect(followMarker({ str: '[旧剑]', startIdx: 2, len: 4 }, '看看[旧剑]吧', edited)).toEqual({ text, startIdx });
});

/*
 * Checks shorten on small lists, and generate on the real page and feature folders of the
 * repository, so a new folder fails here until its name is written in the page.
 */
import { expect, test } from 'vitest';
import { generate, shorten } from './features.mjs';

test('names that begin alike become one, unless other features have such names too', () => {
  expect(shorten(['MAIL_LIST', 'MAIL_PUSH', 'GM'], ['MAILBOX'])).toEqual(['MAIL_*', 'GM']);
  expect(shorten(['shop', 'shop_type', 'shop_refresh'], [])).toEqual(['shop', 'shop_*']);
  expect(shorten(['WORLD_INFO', 'WORLD_MAP_INFO', 'WORLD_MAP_OPEN'], ['WORLD_BOSS_INFO'])).toEqual([
    'WORLD_INFO',
    'WORLD_MAP_*',
  ]);
  expect(shorten(['task', 'task_tips'], ['task_base', 'task'])).toEqual(['task', 'task_tips']);
});

test('docs/features.md says of every feature what the game calls it', () => {
  // A folder without a name gets a question mark in its second cell.
  expect(generate()[0].text.match(/^\| `\w+` \| \? .*/gm)).toBeNull();
});

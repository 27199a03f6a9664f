/*
 * Runs checkTableAssets on one row at a time of a table named club. A case passes when exactly one
 * problem comes back that contains the given text, or none at all where the text is null.
 */
import { expect, test } from 'vitest';
import { checkTableAssets } from './tableAssets.mjs';

const made = {
  pictures: new Set(['Badge_1']),
  sounds: new Set(['common/open']),
  animationsOf: figure => ({ 'Common/pet/dog': ['idle'] })[figure],
};

test.each([
  [{ Icon: 'Badge_1', Sound: 'common/open', Pet: 'dog,idle', Module: 'BagModule', Name: '铜币', Cost: '1_2' }, null],
  [{ Icon: 'Badge_1,Badge_2' }, 'club.json:2: Icon names the picture Badge_2, which'],
  [{ Sound: 'common/shut' }, 'the sound common/shut'],
  [{ Pet: 'cat,idle' }, 'the figure Common/pet/cat'],
  [{ Pets: 'dog,cat' }, 'names the figure Common/pet/cat,'],
  [{ Pet: 'dog,run' }, 'the animation of Common/pet/dog run'],
])('the row %j: %s', (row, problem) => {
  const rules = {
    sounds: ['club.Sound'],
    figures: { 'club.Pet': 'Common/pet/{}' },
    figureLists: { 'club.Pets': 'Common/pet/{}' },
    other: ['club.Module'],
  };
  const problems = checkTableAssets([{ name: 'club', file: 'club.json', rows: [row] }], rules, made);
  expect(problems).toEqual(problem ? [expect.stringContaining(problem)] : []);
});

import { UiPackage, UiRoot } from '#src/uikit/index';
import { asPlayer } from '../../test/asPlayer';
import { giveHeroes, openEditor } from '../../test/lineupEditor';
import type { GalleryEntry } from './GalleryEntry';
import { loadPackages } from './loadPackages';

const seconds = (s: number) => new Promise(done => setTimeout(done, s * 1000));

/** The editor over the ground on which the battle will show it. Heroes are numbers, from the strongest on. */
async function open(...teams: number[][]) {
  await asPlayer();
  await loadPackages('Gallery');
  UiRoot.inst.addChild(UiPackage.create('ui://Gallery/LineupSheet')!);
  const heroes = giveHeroes();
  return openEditor(...teams.map(team => team.map(n => heroes[n]!)));
}

export const entries: GalleryEntry[] = [
  {
    screen: 'lineup',
    async open() {
      await open([0, 3, 5, 4, 14], [1, 2, 30]);
      await seconds(1);
    },
  },
  {
    screen: 'lineup empty',
    async open() {
      (await open([])).oFilterRole.onClickCamp(1);
      await seconds(0.3);
    },
  },
];

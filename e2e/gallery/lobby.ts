/*
 * Logs a player in, unlocks the features and opens the main scene, then gives it a second to
 * settle.
 */
import { ActivityLogic } from '#src/game/activity/ActivityLogic';
import { UnlockLogic } from '#src/game/guide/UnlockLogic';
import { asPlayer } from '../../test/asPlayer';
import type { GalleryEntry } from './GalleryEntry';
import { openScreen } from './openScreen';

const seconds = (s: number) => new Promise(done => setTimeout(done, s * 1000));

export const entries: GalleryEntry[] = [
  {
    screen: 'MainSceneModule',
    async open() {
      await asPlayer();
      // Done before the scene opens, so that it is built with everything unlocked.
      UnlockLogic.instance.setAllUnlock(true);
      ActivityLogic.instance;
      await openScreen('MainSceneModule');
      await seconds(1);
    },
  },
];

/*
 * Lists pictures of three gift screens. Each entry logs a player in before it opens its screen,
 * and some then wait for the content to appear.
 */
import { asPlayer } from '#test/asPlayer';
import type { GalleryEntry } from './GalleryEntry';
import { openScreen } from './openScreen';
import { seconds } from './until';

/**
 * Shared by the two reward screens, so both show the same items and box.
 */
const rewards = { itemIds: [3061001, 3140005, 3070001], accompanyBoxId: 3080017 };

export const entries: GalleryEntry[] = [
  {
    screen: 'AccompanyGiftModule',
    async open() {
      await asPlayer();
      await openScreen('AccompanyGiftModule');
      await seconds(2.5); // the answers come one after the other
    },
  },
  {
    screen: 'AccpGifRedModule',
    async open() {
      await asPlayer();
      await openScreen('AccpGifRedModule', rewards);
      await seconds(0.8);
    },
  },
  {
    screen: 'AccpRewardModule',
    async open() {
      await asPlayer();
      await openScreen('AccpRewardModule', rewards);
    },
  },
];

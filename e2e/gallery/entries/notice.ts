import { picture } from '../GalleryEntry';
import type { GalleryGame } from '../GalleryGame';

async function readRules(game: GalleryGame): Promise<void> {
  await game.logIn();
  await game.tap('店里的规矩');
}

export const entries = [
  picture('NoticeMainModule', { as: 'visitor', play: game => game.logIn() }),
  picture('NoticeMainModule long', { as: 'visitor', play: readRules, tall: true }),
];

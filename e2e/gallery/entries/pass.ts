/*
 * Lists the gallery pictures of the pass: its main screen, the arena side, and the windows for
 * unlocking, buying and help that are tapped open from it.
 */
import type { Player } from '#server/core/Player';
import { passes } from '#server/features/pass';
import { DAY, picture } from '../GalleryEntry';

const PASS = 'ActBPModule';

function senior(player: Player): void {
  // The record of track 1 is replaced as a whole, so nothing collected on it earlier remains.
  passes.of(player).tracks[1] = { seniorSince: 1, got: { 1: [1], 2: [1, 2] } };
}

export const entries = [
  picture('ActBPModule'),
  picture('ActBPModule senior', { arrange: senior, tall: true }),
  picture('ActBPModule arena', { steps: [PASS, `${PASS}.m_btnArena`] }),
  picture('ActBPSeniorModule', { steps: [PASS, `${PASS}.m_btnUnlockSenior`] }),
  picture('ActBPBuyModule', { arrange: senior, later: 24 * DAY, steps: [PASS, `${PASS}.m_btnBuy`] }),
  picture('ActBPHelperModule', { steps: [PASS, `${PASS}.m_helperBtn`] }),
];

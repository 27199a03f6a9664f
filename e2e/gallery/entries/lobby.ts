/*
 * Pictures the lobby at several scroll offsets and states, and one screen reached from it.
 */
import { mmodule } from '#src/framework';
import type { MainSceneModule } from '#src/game/features/lobby/screens/MainSceneModule';
import { HOUR, picture } from '../GalleryEntry';

/**
 * Looked up at each call, because the module exists only once the lobby is open; the cast gives
 * access to its scrolling.
 */
const lobby = () => mmodule.getManager().getModule('MainSceneModule') as MainSceneModule;

export const entries = [
  picture('MainSceneModule'),
  picture('MainSceneModule right', { play: () => lobby().updateScrollViewOffset(800) }),
  picture('MainSceneModule tall', { play: () => lobby().updateScrollViewOffset(1100), tall: true }),
  picture('MainSceneModule new', { as: 'newcomer', wait: 9 }),
  picture('DinnerMaskModule', { later: 8 * HOUR + 50 * 60, steps: ['MainSceneModule.m_left.m_optionList.0'] }),
  picture('LobbyRandomBuildModule empty'),
];

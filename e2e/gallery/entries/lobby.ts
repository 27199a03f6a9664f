import { mmodule } from '#src/framework';
import type { MainSceneModule } from '#src/game/features/lobby/screens/MainSceneModule';
import { picture } from '../GalleryEntry';

const lobby = () => mmodule.getManager().getModule('MainSceneModule') as MainSceneModule;

export const entries = [
  picture('MainSceneModule'),
  picture('MainSceneModule tall', { play: () => lobby().updateScrollViewOffset(1100), tall: true }),
  picture('MainSceneModule new', { as: 'newcomer', wait: 9 }),
  picture('DinnerMaskModule', { data: () => ({ btn: lobby().guiComp.m_left.m_optionList.getChildAt(0)! }) }),
  picture('LobbyRandomBuildModule'),
];

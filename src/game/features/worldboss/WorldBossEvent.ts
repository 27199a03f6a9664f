import { withData } from '#src/framework';
import type { FreshLootInfosSC } from '#src/gen/messages';

/** Fired on `WorldBossLogic`. */
export const mworldBossEvent = {
  WORLD_BOSS_INFO: 'WORLD_BOSS_INFO',
  WORLD_BOSS_SNATCH_LIST: 'WORLD_BOSS_SNATCH_LIST',
  WORLD_BOSS_SNATCH_PLAYER_UPDATE: withData<FreshLootInfosSC>('WORLD_BOSS_SNATCH_PLAYER_UPDATE'),
  WORLD_BOSS_BOX_REWARD: 'WORLD_BOSS_BOX_REWARD',
  WORLD_BOSS_FIGHT_LOG_ADD: 'WORLD_BOSS_FIGHT_LOG_ADD',
} as const;

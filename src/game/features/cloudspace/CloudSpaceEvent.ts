import { withData } from '#src/framework';
import type {
  SingledOutCallShopSC,
  SingledOutChooseGridSC,
  SingledOutFightSC,
  SingledOutPickRewardSC,
  SoGrid,
} from '#src/gen/messages';
import type { CloudShopEntry } from './CloudSpaceLogic';

/** Fired on `CloudSpaceLogic`. */
export const mcloudSpaceEvent = {
  /** The whole record or a new floor arrived. */
  CLOUD_SPACE_ALL_DATA: 'CLOUD_SPACE_ALL_DATA',
  /** A fight's result arrived; it may not be applied yet. */
  CLOUD_SPACE_BATTLE_RES: withData<SingledOutFightSC>('CLOUD_SPACE_BATTLE_RES'),
  CLOUD_SPACE_BATTLE_END: withData<SingledOutFightSC>('CLOUD_SPACE_BATTLE_END'),
  GET_DISSHOP_INFO: withData<SingledOutCallShopSC>('GET_DISSHOP_INFO'),
  GET_SHOP_INFO: 'GET_SHOP_INFO',
  GET_SHOP_BUY: withData<CloudShopEntry>('GET_SHOP_BUY'),
  /** The pre-battle panel chose the hero at this position. */
  CLOUD_ROLE_IDX: withData<number>('CLOUD_ROLE_IDX'),
  CLOUD_EVT_REWARD: withData<SingledOutChooseGridSC>('CLOUD_EVT_REWARD'),
  /** One cell changed or, without one, only the item counts. */
  CLOUD_GRID_UPDATE: withData<SoGrid | null | undefined>('CLOUD_GRID_UPDATE'),
  /** Kill tasks were claimed, or the kill count changed. */
  GET_REWARD: withData<SingledOutPickRewardSC | SingledOutFightSC>('GET_REWARD'),
  UPDATE_ITEM: 'UPDATE_ITEM',
  UPDATE_HERO_HP: 'UPDATE_HERO_HP',
} as const;

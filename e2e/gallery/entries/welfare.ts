/*
 * Lists pictures of the welfare tabs; tab(2), for example, opens the main screen and then taps
 * m_list.2, after arrange has recorded a recharge.
 */
import type { Player } from '#server/core/Player';
import { picture } from '../GalleryEntry';

const arrange = (player: Player) => player.did('recharged', { yuan: 4 });
const tab = (index: number) => ['WelfareMainModule', `WelfareMainModule.m_list.${index}`];

export const entries = [
  picture('WelfareMainModule', { steps: tab(0), tall: true }),
  picture('WelfChargingModule', { arrange, steps: tab(0) }),
  picture('WelfDailyOverModule', { arrange, steps: tab(1) }),
  picture('WelfareRebateModule', { arrange, steps: tab(2) }),
];

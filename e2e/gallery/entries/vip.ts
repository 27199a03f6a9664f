/*
 * Lists pictures of the VIP screens at different amounts of VIP experience, which withExp gives to
 * the player before login.
 */
import type { Player } from '#server/core/Player';
import { ITEM_ID } from '#src/game/config/ItemId';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { picture } from '../GalleryEntry';

const withExp = (num: number) => (player: Player) => void player.give([{ itemId: ITEM_ID.VIP_EXP, num }]);

export const entries = [
  picture('VipMainModule', { arrange: withExp(2600) }),
  picture('VipMainModule newcomer', { as: 'newcomer' }),
  picture('VipMainModule top', { arrange: withExp(130_000), tall: true }),
  picture('VipMainModule sold out', {
    arrange: withExp(130_000),
    steps: ['VipMainModule', 'VipMainModule.m_compBtn2'],
    wait: 8,
  }),
  picture('VipTipsModule', {
    arrange: withExp(400),
    // Goes straight to the client's logic; an entry with play and no data is not opened by
    // reachScreen.
    play: () => VipLogic.instance.updataVipLevel({ level: 3 }),
    wait: 2,
  }),
];

// Sells the privilege gifts. What they do is up to the features that they serve.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import { hasPrivilegeGift, privilegeGifts } from '../../base/privileges';
import { dayStart, daysBetween } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';
import { recruitment } from '../recruit/recruit';
import { pushIdleInfo } from '../travel/idle';

const PRIVILEGE_GIFTS = 603;
const [INACTIVE, ACTIVE] = [0, 1];
const FOR_EVER = Number.MAX_SAFE_INTEGER;

/** The gift that returns a share of the ingots spent on recruiting, also of those spent before it was bought. */
const REFUND = { id: 4, share: 0.1 };
/** The cards offer a renewal in a gift's last days. */
const RENEWABLE_DAYS = 3;

export const refunds = new PlayerState('recruitRefunds', () => ({ paid: 0 }));

type Gift = Row<'privilege_gift'>;

export const feature: Feature = {
  activityKinds: {
    [PRIVILEGE_GIFTS]: {
      detail: pushRecords,
      offer(player, _activity, privilegeId) {
        const gift = giftOnSale(player, privilegeId);
        if (!gift.RechargeID) refuse('这项特权用元宝买');
        return { rechargeId: gift.RechargeID, deliver: () => activate(player, gift) };
      },
    },
  },

  answers: {
    [PacketID.WS_MSG_ACTIVITY_PRIVILEGE_GIFT_INFO]: pushRecords,
    [PacketID.WS_MSG_ACTIVITY_ACTIVATION_PRIVILEGE_GIFT]: (player, { privilegeId }) => {
      const gift = giftOnSale(player, privilegeId);
      if (!gift.Price) refuse('这项特权要付钱才有');
      player.spend([{ itemId: ITEM_ID.INGOT, num: gift.Price }]);
      activate(player, gift);
    },
  },

  afterRequest(player) {
    const own = refunds.of(player);
    const num = Math.floor(recruitment.of(player).ingotsSpent * REFUND.share) - own.paid;
    if (num <= 0 || !hasPrivilegeGift(player, REFUND.id)) return;
    own.paid += num;
    player.give([{ itemId: ITEM_ID.INGOT, num }]);
    pushRecords(player);
  },
};

function giftOnSale(player: Player, privilegeId: number): Gift {
  const gift = tables.find('privilege_gift', 'PrivilegeID', privilegeId) ?? refuse('没有这项特权');
  const isHeld =
    hasPrivilegeGift(player, privilegeId) && (!gift.PrivilegeTime || daysLeft(player, gift) > RENEWABLE_DAYS);
  return isHeld ? refuse('这项特权已经有了') : gift;
}

function daysLeft(player: Player, { PrivilegeID, PrivilegeTime }: Gift): number {
  if (!PrivilegeTime || !hasPrivilegeGift(player, PrivilegeID)) return 0;
  return daysBetween(player.game.clock.now(), privilegeGifts.of(player).until[PrivilegeID]!);
}

function activate(player: Player, gift: Gift): void {
  const days = daysLeft(player, gift) + gift.PrivilegeTime;
  privilegeGifts.of(player).until[gift.PrivilegeID] = days ? dayStart(player.game.clock.now(), days) : FOR_EVER;
  player.give(toGoods(gift.FreeGift), mwinTypeConst.REWARD_TYPE_PRIVILEGE_GIFT);
  pushRecords(player);
  pushIdleInfo(player); // two of them add to it
}

/** One that has run out is told as inactive: the cards take any other status for a gift that is held. */
function pushRecords(player: Player): void {
  const privilegeGiftInfos = tables
    .rows('privilege_gift')
    .map(gift => ({
      privilegeId: gift.PrivilegeID,
      status: hasPrivilegeGift(player, gift.PrivilegeID) ? ACTIVE : INACTIVE,
      remainingDay: daysLeft(player, gift),
      params: gift.PrivilegeID === REFUND.id ? [String(refunds.of(player).paid)] : [],
    }));
  player.push(PacketID.WS_MSG_ACTIVITY_PRIVILEGE_GIFT_INFO, { privilegeGiftInfos });
}

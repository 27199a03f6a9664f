/*
 * Turns recharged yuan into VIP experience, experience into a level, and the level into privileges
 * and gifts for sale. A recharge just gives the experience item; the `gained` handler then calls
 * `raiseLevel`, so the level follows the amount held and not the recharge itself. Level and bought
 * gifts are kept in `vip`, while privileges are worked out from the table when asked for.
 */
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { PlayerVipGiftInfo } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import { toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';

const EXP_A_YUAN = 10;

export const vip = new PlayerState('vip', () => ({ level: 0, gifts: [] as PlayerVipGiftInfo[] }));

/** A level's row lists only what that level adds. Of two of a kind the later one counts. */
const privilegesOf = (player: Player): number[] =>
  tables.rows('vip_upgrade').flatMap(row => (row.Level <= vip.of(player).level ? row.PrivilegeID : []));

/** What the player's VIP level makes of a level privilege; factors are 1 without a bonus. */
export function privilegeValue(player: Player, type: number): number {
  const { PrivilegeInitial, unit } = tables.row('vip_privilege_function', 'FunctionID', type);
  const held = privilegesOf(player);
  const best = held.map(id => tables.row('vip_privilege', 'PrivilegeID', id)).findLast(row => row.FunctionID === type);
  // An initial value of 100 with a `Param` of 20 gives 1.2 if `unit` is set and 120 if not.
  return (PrivilegeInitial + (best?.Param ?? 0)) / (unit ? 100 : 1);
}

/** A row's `ExpNum` is the total that reaches the next level. A level is never lost. */
function raiseLevel(player: Player): void {
  const own = vip.of(player);
  const exp = player.count(ITEM_ID.VIP_EXP);
  // With totals 100, 300 and -1, an experience of 100 lands in the second row, since 100 < 100
  // fails. A negative total matches whatever the experience is, so the search relies on such a row
  // at the end.
  const { Level: level } = tables.rows('vip_upgrade').find(row => row.ExpNum < 0 || exp < row.ExpNum)!;
  if (level <= own.level) return;
  // Set before the pushes, because `privilegesOf` reads the level from the state.
  own.level = level;
  player.push(PacketID.WS_MSG_GET_LEVEL_PRIVILEGE, { privilegeList: privilegesOf(player) });
  player.push(PacketID.WS_MSG_VIP_GRADE, { level });
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_VIP_INFO]: player => vip.of(player),
    [PacketID.WS_MSG_GET_LEVEL_PRIVILEGE]: player => ({ privilegeList: privilegesOf(player) }),
    [PacketID.WS_MSG_VIP_BUY]: (player, { level }) => {
      const own = vip.of(player);
      if (level > own.level) refuse(`到了至尊${level}才能拿`);
      if (own.gifts.some(gift => gift.level === level)) refuse('这份已经拿过了');
      const { GiftCost, LevelGift } = tables.row('vip_upgrade', 'Level', level);
      // Costs of 0 are dropped. Payment comes before the gift is noted, so a throw here leaves it
      // unclaimed.
      player.spend(toGoods(GiftCost).filter(cost => cost.num));
      const giftInfo = { level, count: 1 };
      own.gifts.push(giftInfo);
      player.give(toGoods(LevelGift), mwinTypeConst.REWARD_TYPE_PRIVILEGE_GIFT);
      return { giftInfo };
    },
  },
  on: {
    recharged: (player, { yuan }) =>
      void player.give([{ itemId: ITEM_ID.VIP_EXP, num: Math.round(yuan * EXP_A_YUAN) }]),
    gained(player, { itemId }) {
      if (itemId === ITEM_ID.VIP_EXP) raiseLevel(player);
    },
  },
};

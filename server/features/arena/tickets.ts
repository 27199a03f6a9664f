// Tickets come back with time, and can be bought.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { toNumbers } from '#src/game/config/ItemNum';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import type { ArenaItemSC } from '#src/gen/fields';
import { HOUR } from '../../core/calendar';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { privilegeValue } from '../vip';

export const tickets = new PlayerState('arenaTickets', () => ({
  boughtToday: 0,
  /** When the next ticket began to regenerate. At 0 the first request finds a full stock. */
  since: 0,
}));

/** The setting holds the item, the hours for one ticket and the purchases of a day. */
function setting() {
  const [itemId, hours, maxBuyCount] = toNumbers(tables.global(GLOBAL_ID.ARENA_COMBAT_TICKET)[0]!);
  return { itemId: itemId!, interval: hours! * HOUR, maxBuyCount: maxBuyCount! };
}

const missing = (player: Player): number =>
  Math.max(
    0,
    privilegeValue(player, mlevelPriConst.LVEL_PRIVILEGE_TYPE.ARENA_TICKET_MAX) - player.count(setting().itemId),
  );

/** Gives the tickets that have regenerated. */
function restock(player: Player): void {
  const own = tickets.of(player);
  const { itemId, interval } = setting();
  const now = player.game.clock.now();
  // The clock may have been set back a little.
  const num = Math.min(missing(player), Math.max(0, Math.floor((now - own.since) / interval)));
  player.give([{ itemId, num }]);
  own.since = missing(player) ? own.since + num * interval : now;
}

export function stockOf(player: Player): ArenaItemSC {
  restock(player);
  const { boughtToday, since } = tickets.of(player);
  const { interval, maxBuyCount } = setting();
  const left = missing(player);
  return {
    buyCount: boughtToday,
    maxBuyCount,
    nextRecoverTime: left && since + interval,
    allRecoverTime: left && since + left * interval,
  };
}

export function spendTicket(player: Player): void {
  restock(player);
  player.spend([{ itemId: setting().itemId, num: 1 }]);
}

export function buyTickets(player: Player, count: number): void {
  const own = tickets.of(player);
  const { itemId, maxBuyCount } = setting();
  if (count < 1) refuse('数目不对');
  if (own.boughtToday + count > maxBuyCount) refuse('今天的演武帖卖完了');
  const priceOf = (nth: number) =>
    tables.rows('arena_price').find(({ ByeStart, ByeEnd }) => ByeStart <= nth && nth <= ByeEnd)?.Price ?? 0;
  restock(player);
  player.spend(
    Array.from({ length: count }, (_, i) => ({ itemId: ITEM_ID.INGOT, num: priceOf(own.boughtToday + i + 1) })),
  );
  own.boughtToday += count;
  player.give([{ itemId, num: count }], mwinTypeConst.REWARD_TYPE_ARENA_BUY);
}

// What a player gained without seeing it, because the line was lost or he was away, is told at the next login.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { SECOND } from '../core/calendar';
import type { Feature } from '../core/Feature';
import { type Goods, merged } from '../core/goods';
import type { Player } from '../core/Player';
import { PlayerState } from '../core/State';

const { REWARD_TYPE_REPEAT_LOGIN_AWARD, REWARD_TYPE_NO_REPEAT_LOGIN_AWARD } = mwinTypeConst;
/** Scores and tickets that grow beside another deed; the screen to which they belong counts them. */
export const COUNTED: readonly number[] = [
  ...[ITEM_ID.BP_DAILY, ITEM_ID.BP_MAZE, ITEM_ID.BP_ARENA, ITEM_ID.BP_CLUB, ITEM_ID.VIP_EXP],
  ...[ITEM_ID.TREASURE_DRAW_SCORE, ITEM_ID.EQUIP_DRAW_SCORE, ITEM_ID.EXQUISITE_DRAW_SCORE],
  marenaConst.TicketID,
];
/** After this long an answer has arrived, also on a slow line. */
const ON_THE_WAY = 3 * SECOND;

interface Gain {
  at: number;
  goods: readonly Goods[];
  /** The player was not there. */
  away: boolean;
}

const gains = new PlayerState('untoldGains', () => ({ list: [] as Gain[] }));
/** By player, what the login is about to tell, with the window for each. */
const due = new WeakMap<Player, (readonly [windType: number, list: Gain[]])[]>();

function choose(player: Player): void {
  const own = gains.of(player);
  const { lastLogin, lastLeft = 0 } = player.data;
  const now = player.game.clock.now();
  // A line that lasted until this login replaced it may have been dead since the last request.
  const isReplaced = lastLeft === now;
  const seenUntil = isReplaced ? 0 : lastLeft - ON_THE_WAY;
  const isNews = ({ at, away }: Gain) => away || (isReplaced && now - at > ON_THE_WAY);
  const list = lastLogin ? own.list.filter(gain => gain.away || gain.at > seenUntil) : [];
  due.set(player, [
    [REWARD_TYPE_REPEAT_LOGIN_AWARD, list.filter(gain => !isNews(gain))],
    [REWARD_TYPE_NO_REPEAT_LOGIN_AWARD, list.filter(isNews)],
  ]);
  own.list = list.map(gain => ({ ...gain, at: now })); // this line may be lost too
}

export const feature: Feature = {
  on: {
    received(player, all) {
      const goods = all.filter(({ itemId }) => !COUNTED.includes(itemId));
      if (goods.length) gains.of(player).list.push({ at: player.game.clock.now(), goods, away: !player.isOnline });
    },
  },
  atLogin: choose,
  afterRequest(player) {
    const own = gains.of(player);
    const now = player.game.clock.now();
    own.list = own.list.filter(({ at }) => now - at < ON_THE_WAY);
    for (const [windType, list] of due.get(player) ?? [])
      player.showReward(merged(list.flatMap(({ goods }) => goods)), windType);
    due.delete(player);
  },
};

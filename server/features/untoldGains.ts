// What a player gained without seeing it, because the line was lost or he was away, is told at the next login.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { SECOND } from '../core/calendar';
import type { Feature } from '../core/Feature';
import { type Goods, merged } from '../core/goods';
import type { Player } from '../core/Player';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';

const { REWARD_TYPE_REPEAT_LOGIN_AWARD, REWARD_TYPE_NO_REPEAT_LOGIN_AWARD } = mwinTypeConst;
/** Scores and tickets that grow beside another deed; the screen to which they belong counts them. */
export const COUNTED: readonly number[] = [
  ...[ITEM_ID.BP_DAILY, ITEM_ID.BP_MAZE, ITEM_ID.BP_ARENA, ITEM_ID.BP_CLUB, ITEM_ID.VIP_EXP],
  ...[ITEM_ID.TREASURE_DRAW_SCORE, ITEM_ID.EQUIP_DRAW_SCORE, ITEM_ID.EXQUISITE_DRAW_SCORE],
  marenaConst.TicketID,
];
/** After this long an answer has arrived, also on a slow line. */
const ON_THE_WAY = 3 * SECOND;
/** Their answers are cards that the player turns when he likes. */
const DRAWS: readonly (number | undefined)[] = [
  PacketID.WS_MSG_RECRUIT_ROLE,
  PacketID.WS_MSG_RECRUIT_JHL,
  PacketID.WS_MSG_RECRUIT_REQ_SCORE_RECRUIT,
  PacketID.WS_MSG_TREASURE_DRAW,
];
/** Sent without the player's doing, or while he turns his cards. */
const BESIDE: readonly (number | undefined)[] = [
  undefined,
  PacketID.WS_MSG_HEART_BEAT,
  PacketID.WS_MSG_RECRUIT_REQ_MARQUEE,
];

interface Gain {
  at: number;
  goods: readonly Goods[];
  /** The player was not there. */
  away: boolean;
  /** Shown after a fight, or card by card: the player has seen it when he asks for something else. */
  isHidden?: boolean;
}

const gains = new PlayerState(
  'untoldGains',
  () => ({ list: [] as Gain[] }),
  ({ list }, _player, sift) =>
    sift(list, ({ goods }) => goods.every(({ itemId }) => !!tables.find('item', 'ItemID', itemId))),
);
/** By player, what the login is about to tell, with the window for each. */
const due = new WeakMap<Player, (readonly [windType: number, list: Gain[]])[]>();
/** Whose present request has begun a fight. */
const fighting = new WeakSet<Player>();

/** A line that lasted until this login replaced it may have been dead since the last request. */
function choose(player: Player, replacesLine: boolean): void {
  const own = gains.of(player);
  const { lastLogin, lastLeft = 0 } = player.data;
  const now = player.game.clock.now();
  const seenUntil = replacesLine ? 0 : lastLeft - ON_THE_WAY;
  const isNews = ({ at, away, isHidden }: Gain) => away || (replacesLine && !isHidden && now - at > ON_THE_WAY);
  const list = lastLogin ? own.list.filter(gain => gain.away || gain.isHidden || gain.at > seenUntil) : [];
  due.set(player, [
    [REWARD_TYPE_REPEAT_LOGIN_AWARD, list.filter(gain => !isNews(gain))],
    [REWARD_TYPE_NO_REPEAT_LOGIN_AWARD, list.filter(isNews)],
  ]);
  own.list = list.map(gain => ({ ...gain, at: now, isHidden: false })); // this line may be lost too
}

export const feature: Feature = {
  on: {
    fought: player => void fighting.add(player),
    received(player, all) {
      const goods = all.filter(({ itemId }) => !COUNTED.includes(itemId));
      if (goods.length) gains.of(player).list.push({ at: player.game.clock.now(), goods, away: !player.isOnline });
    },
  },
  atLogin: choose,
  afterRequest(player, packetId) {
    const own = gains.of(player);
    const now = player.game.clock.now();
    const hides = fighting.delete(player) || DRAWS.includes(packetId);
    for (const gain of own.list) gain.isHidden ??= hides;
    own.list = own.list.filter(({ at, isHidden }) => now - at < ON_THE_WAY || (isHidden && BESIDE.includes(packetId)));
    for (const [windType, list] of due.get(player) ?? [])
      player.showReward(merged(list.flatMap(({ goods }) => goods)), windType);
    due.delete(player);
  },
};

/*
 * Pays goods for codes sent as lines of text and remembers which ones a player has used. An empty
 * or overlong list is refused as a whole. Otherwise each code gets its own result, so a wrong one
 * does not hold up the others.
 */
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../../core/Feature';
import type { Goods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

const [ACCEPTED, REFUSED] = [1, 2];
const [INVITATION, BAMBOO_FRAME] = [3010031, 3120098];

/** Public welcome codes; every player may use each once. */
const GIFTS = new Map<string, Goods[]>([
  ['JIANGHU', [{ itemId: ITEM_ID.INGOT, num: 188 }]],
  [
    'BANSHAN',
    [
      { itemId: ITEM_ID.SILVER, num: 20_000 },
      { itemId: INVITATION, num: 2 },
    ],
  ],
  ['ZHUMIE', [{ itemId: BAMBOO_FRAME, num: 1 }]],
]);

/**
 * Codes are stored in upper case, as `redeem` compares them.
 */
const redeemed = new PlayerState('giftCodes', () => ({ codes: [] as string[] }));

/**
 * Upper-casing first means `jianghu` and `JIANGHU` count as one code. The code is noted before the
 * goods are given, so a repeat within the same request is refused as well.
 */
function redeem(player: Player, cdKey: string) {
  const code = cdKey.toUpperCase();
  const { codes } = redeemed.of(player);
  const goods = GIFTS.get(code);
  if (!goods || codes.includes(code)) return { state: REFUSED, cdKey };
  codes.push(code);
  return { state: ACCEPTED, cdKey, items: player.give(goods) };
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_USER_INFO_CDKEY]: (player, { cdKey }) => {
      // Blank lines drop out, because an empty string turns into an empty list: a code, a blank
      // line and another code give two codes.
      const codes = cdKey.split('\n').flatMap(line => line.trim() || []);
      if (!codes.length) refuse('还没有写礼包码');
      if (codes.length > tables.globalNumber(GLOBAL_ID.CDKEY_INPUT_LIMIT_TIP)) refuse('一次写得太多了');
      return { infos: codes.map(code => redeem(player, code)) };
    },
  },
};

import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import { Refusal } from '../core/Feature';
import { profile } from './profile';

const FIRST_IDS_BELOW = 200;

const ids = (text: unknown): number[] =>
  String(text || '')
    .split(',')
    .filter(Boolean)
    .map(Number);

export const feature: Feature = {
  answers: {
    /** Each choice must follow from the one before. What they bring is given once. */
    [PacketID.WS_MSG_ACCOMPANY_GIFT]: (player, { optionList }) => {
      const own = profile.of(player);
      if (own.gotOpeningReward) throw new Refusal('已经选过了');
      const rows = optionList.map(id => player.server.tables.row('beforehand', 'OptionID', id));
      const follows = rows.every(
        (row, i) =>
          row &&
          (i ? ids(rows[i - 1]!.ActiveOption).includes(Number(row.OptionID)) : Number(row.OptionID) < FIRST_IDS_BELOW),
      );
      if (!rows.length || !follows || ids(rows.at(-1)!.ActiveOption).length) throw new Refusal('这条路走不通');
      own.gotOpeningReward = 1;
      player.give(rows.flatMap(row => ids(row!.RewardId)).map(itemId => ({ itemId, num: 1 })));
    },
  },
};

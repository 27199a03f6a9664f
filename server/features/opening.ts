/*
 * Takes the whole chain of choices made at the opening in one request, checks it against the
 * `beforehand` table and gives one of each reward along it.
 */
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import { refuse } from '../core/Refusal';
import { character } from '../base/character';
import { tables } from '../core/Tables';

const FIRST_IDS_BELOW = 200;

export const feature: Feature = {
  answers: {
    /** Each choice must follow from the one before. What they bring is given once. */
    [PacketID.WS_MSG_ACCOMPANY_GIFT]: (player, { optionList }) => {
      const own = character.of(player);
      if (own.gotOpeningReward) refuse('已经选过了');
      const rows = optionList.map(id => tables.find('beforehand', 'OptionID', id));
      const follows = rows.every(
        (row, i) => row && (i ? rows[i - 1]!.ActiveOption.includes(row.OptionID) : row.OptionID < FIRST_IDS_BELOW),
      );
      // The last choice must offer no further one, so a path that stops halfway is refused, as is
      // an empty one.
      if (!rows.length || !follows || rows.at(-1)!.ActiveOption.length) refuse('这条路走不通');
      own.gotOpeningReward = 1;
      player.give(rows.flatMap(row => row!.RewardId).map(itemId => ({ itemId, num: 1 })));
    },
  },
};

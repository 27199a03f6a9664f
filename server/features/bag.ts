import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_ITEM_CHECK]: () => {}, // only a note that something was lacking
  },
};

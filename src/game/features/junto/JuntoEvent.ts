import { withData } from '#src/framework';
import type { DrawRedPacketSC, SendOfferTaskSC } from '#src/gen/messages';

export const mjuntoEvent = {
  /** The player's guild is another, or known anew. */
  MY_JUNTO_UPDATE: 'MY_JUNTO_UPDATE',
  RED_PACKET_EVENT: {
    /** The lists of packets have changed. */
    PACKET_VIEW: 'PACKET_VIEW',
    /** What was in a packet. */
    GET_PACKETINFO: withData<DrawRedPacketSC>('GET_PACKETINFO'),
    /** The lists are there, or have changed. */
    PLAY_REDPACKET: 'PLAY_REDPACKET',
  },
  JUNTO_OFFER_EVET: {
    /** The whole bounty board. */
    UPDATE_OFFER_REWARD: withData<SendOfferTaskSC>('UPDATE_OFFER_REWARD'),
  },
} as const;

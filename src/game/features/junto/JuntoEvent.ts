export const mjuntoEvent = {
  /** The player's guild is another, or known anew. */
  MY_JUNTO_UPDATE: 'MY_JUNTO_UPDATE',
  RED_PACKET_EVENT: {
    /** The lists of packets have changed. */
    PACKET_VIEW: 'PACKET_VIEW',
    /** What was in a packet, with the server's message. */
    GET_PACKETINFO: 'GET_PACKETINFO',
    /** The lists are there, or have changed. */
    PLAY_REDPACKET: 'PLAY_REDPACKET',
  },
  JUNTO_OFFER_EVET: {
    /** The whole bounty board, with the server's message. */
    UPDATE_OFFER_REWARD: 'UPDATE_OFFER_REWARD',
  },
} as const;

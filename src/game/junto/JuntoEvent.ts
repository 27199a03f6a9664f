export const mjuntoEvent = {
  RED_PACKET_EVENT: {
    /** The lists of packets have changed. */
    PACKET_VIEW: 'PACKET_VIEW',
    /** What was in a packet, with the server's message. */
    GET_PACKETINFO: 'GET_PACKETINFO',
  },
} as const;

export const muniqueEvent = {
  UNIQUE_EVENT_ID: {
    UPDATE_ALL_ROOMS: 'UPDATE_ALL_ROOMS',
    /** With the server's message. */
    UPDATE_ONE_ROOM: 'UPDATE_ONE_ROOM',
  },
} as const;

export const marenaConst = { TicketID: 3010053 } as const;

/** Where the mark of an attack shows. */
export const ArenaRedNode = { Lobby: 'lobby', Arena: 'arena', Combat: 'combat' } as const;

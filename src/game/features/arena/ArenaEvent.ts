export const marenaEvent = { ARENA_BE_ATTACKED: 'ARENA_BE_ATTACKED' } as const;

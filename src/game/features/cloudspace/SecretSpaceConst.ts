/**
 * Holds the secret space's one constant, its language key.
 */
export const msecretSpaceConst = { LANG_KEY: 'SECRETSPACE' } as const;

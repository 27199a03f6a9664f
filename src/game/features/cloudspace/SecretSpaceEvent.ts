/** The secret space fires no events yet. */
export const SecretSpaceEvent = {} as const;

/** Only ends what hangs: a busy machine must not reach it. */
export const PATIENCE_MS = 180_000;

/** The server can't run with its saved state. The message is for whoever started it. */
export class StateError extends Error {}

/** Ends a request; the player is shown the message. */
export class Refusal extends Error {}

/** For expressions: `find(id) ?? refuse('…')`. */
export function refuse(message: string): never {
  throw new Refusal(message);
}

import { asPlayer } from './asPlayer';
import { World } from './world';

/** A client with tables, texts and a player who is in the game, but without its start and without a server. */
export async function openShell(): Promise<World> {
  const world = new World();
  let failed: unknown;
  let done = false;
  asPlayer().then(
    () => (done = true),
    (error: unknown) => (failed = error),
  );
  for (let frames = 600; frames && !done && !failed; frames--) await world.run(1 / 30);
  if (!done) throw new Error('the player did not come in', { cause: failed });
  return world;
}

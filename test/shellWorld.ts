import { SDF_LABEL, SDFLabel } from '#src/engine';
import { mload } from '#src/framework';
import { asPlayer } from './asPlayer';
import { World } from './world';

const FONTS = { bundleName: SDF_LABEL.BUNDLE_NAME, resPaths: [SDF_LABEL.FONT_PATH, SDF_LABEL.BRUSH_PATH] };

/** A client with letters, texts, tables and a player who is in the game, but without its start and without a server. */
export async function openShell(): Promise<World> {
  const world = new World();
  await until(
    world,
    new Promise((done, fail) => mload.loadBundlesAndPkgs([FONTS], () => done(SDFLabel.initDefault()), undefined, fail)),
  );
  await until(world, asPlayer());
  return world;
}

/** Loading goes on with the frames. */
async function until(world: World, loading: Promise<void>): Promise<void> {
  const state = { done: false };
  const end = loading.finally(() => (state.done = true));
  end.catch(() => {}); // told below
  for (let frames = 600; frames && !state.done; frames--) await world.run(1 / 30);
  if (!state.done) throw new Error('the player did not come in');
  await end;
}

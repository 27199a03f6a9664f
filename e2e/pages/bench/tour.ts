import { engine, SceneNode, TextureAsset } from '#src/engine';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { board, type GalleryEntry } from '../../gallery/GalleryEntry';
import type { GalleryGame } from '../../gallery/GalleryGame';
import { mark } from './marks';

const MB = 1e6;
const BUDGET = engine.assets.pictures.budget;
const TOWN = ModuleName.MainSceneModule;

/** Whether the entry's screen opens over the veteran's town as it is. */
export const isPlain = ({ screen, as, arrange, later, greeted, guided, steps, play }: GalleryEntry): boolean =>
  !!screen && !(as || arrange || later || greeted || guided || steps || play);

/** Opens and closes screen after screen, and gives the most bytes of pictures that were decoded meanwhile. */
async function visitAll(game: GalleryGame, entries: GalleryEntry[], timed = false): Promise<number> {
  let most = 0;
  for (const { screen, data } of entries) {
    if (timed) game.openings?.watch(screen!);
    const openData = (typeof data === 'function' ? data() : data) as Record<string, unknown>;
    mmodule.getManager().showGuiModule(screen!, openData);
    await game.shown(screen!);
    await game.finishLoading();
    engine.tick(0);
    most = Math.max(most, engine.assets.pictures.used);
    await game.openings?.repeat(game);
    for (const name of game.screens) if (name !== TOWN) mmodule.hideModule(name);
    await game.run(0.2);
  }
  return most;
}

/** All these screens in one game, three times: in the second tour, rows and widgets may still be made. */
export const tour = (entries: GalleryEntry[]): GalleryEntry =>
  board('tour', async game => {
    engine.assets.pictures.budget = BUDGET;
    await game.open(TOWN);
    const most = await visitAll(game, entries, true);
    await visitAll(game, entries);
    const before = { nodes: SceneNode.alive, textures: TextureAsset.live };
    await visitAll(game, entries);
    const count = (name: string, value: number, unit: string, limit: number) =>
      mark('count', { name: `a tour of ${entries.length} screens: ${name}`, value, unit, limit });
    count('pictures in memory', most / MB, 'MB', 200);
    count('nodes more after another one', SceneNode.alive - before.nodes, '', 0);
    count('pages of pictures more after another one', TextureAsset.live - before.textures, '', 0);
  });

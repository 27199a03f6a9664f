import { engine, SceneNode, TextureAsset } from '#src/engine';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { entries } from '#src/gen/gallery';
import { type GalleryEntry, picture } from '../../gallery/GalleryEntry';
import type { GalleryGame } from '../../gallery/GalleryGame';
import { mark } from './marks';
import { withoutGraphics } from './measure';

const MB = 1e6;
const TOWN = ModuleName.MainSceneModule;
const BUDGET = engine.assets.pictures.budget;

/** Those that open over the veteran's town as it is. */
const isPlain = ({ screen, as, arrange, later, greeted, guided, steps, play }: GalleryEntry): boolean =>
  !!screen && !(as || arrange || later || greeted || guided || steps || play);
const plain = Object.values(entries).flat().filter(isPlain);

async function visitAll(game: GalleryGame): Promise<number> {
  let most = 0;
  for (const { screen, data } of plain) {
    const manager = mmodule.getManager();
    manager.showGuiModule(screen!, (typeof data === 'function' ? data() : data) as Record<string, unknown>);
    await game.shown(screen!);
    await game.finishLoading();
    engine.tick(0);
    most = Math.max(most, engine.assets.pictures.used);
    for (const name of game.screens) if (name !== TOWN) mmodule.hideModule(name);
    await game.run(0.2);
  }
  return most;
}

/** Opens and closes screen after screen in one game, again and again. Rows and widgets may still be made in the second tour. */
async function measure(game: GalleryGame): Promise<void> {
  engine.assets.pictures.budget = BUDGET;
  const most = await visitAll(game);
  await visitAll(game);
  const before = { nodes: SceneNode.alive, textures: TextureAsset.live };
  await visitAll(game);
  const tour = `a tour of ${plain.length} screens`;
  const count = (name: string, value: number, unit: string, limit: number) =>
    mark('count', { name: `${tour}: ${name}`, value, unit, limit });
  count('pictures in memory', most / MB, 'MB', 200);
  count('nodes more after another one', SceneNode.alive - before.nodes, '', 0);
  count('pages of pictures more after another one', TextureAsset.live - before.textures, '', 0);
  await game.arrive();
}

export const tour = [picture('MainSceneModule tour', { play: game => withoutGraphics(() => measure(game)) })];

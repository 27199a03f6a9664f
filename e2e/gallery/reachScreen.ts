// The way to an entry's screen, for its picture and for walks that begin there.
import { passPrologue } from '#server/base/character';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { seeded } from '#test/random';
import type { ServedGame } from '#test/ServedGame';
import type { GalleryEntry } from './GalleryEntry';

/** What comes before the login. */
export function prepare({ as, arrange, later, guided }: GalleryEntry, { player, server }: ServedGame): void {
  GuideLogic.isOff = !guided;
  if (as !== 'visitor') passPrologue(player);
  arrange?.(player);
  if (later) server.clock.forward(later);
}

/** From the login screen. */
export async function reachScreen(entry: GalleryEntry, game: ServedGame): Promise<void> {
  const { screen, as, greeted, steps, play, data, wait = 1 } = entry;
  if (as !== 'visitor') {
    await game.enter();
    const isLoading = () => !LoginLogic.instance.isLoginSucc || mmodule.isShowByModule(ModuleName.LoadingMainModule);
    await game.until('the way into the game', () => !isLoading());
    if (!greeted) await game.arrive();
  }
  Math.random = seeded(1); // a change on the way in leaves the picture as it was
  if (!screen) mmodule.getManager().hideAllModuleExcepts();
  for (const step of steps ?? []) await (/^\w+$/.test(step) ? game.open(step) : game.tap(step));
  await play?.(game);
  if (screen && (data || !(greeted || steps || play || mmodule.isModuleOpened(screen))))
    await game.open(screen, (typeof data === 'function' ? data() : data) as Record<string, unknown>);
  await game.run(wait);
}

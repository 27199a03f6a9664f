import { passPrologue } from '#server/base/character';
import { engine } from '#src/engine';
import { mmodule, mtrace } from '#src/framework';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { seeded } from '#test/random';
import { drawsAnything, stageFaults } from '#test/stageFaults';
import { ACCOUNT, type GalleryEntry, type GalleryPage } from './GalleryEntry';
import { GalleryGame } from './GalleryGame';
import { graphics } from '../pages/bench/graphics';
import { OpeningClock } from './OpeningClock';
import { OrderedLoads } from './OrderedLoads';
import { openPageServer } from './pageServer';
import { fixTimeAndChance, startGame, tab } from './startPage';

const HEIGHT = { PHONE: 1334, TALL: 1624 };
/** Warnings of something missing, which the game itself passes over. */
const MISSING = /^no sound with the id|^skeleton not find ani/;

/** Starts server and game in this page, plays the entry, and draws the one frame that is ever drawn. */
export async function takePicture(entry: GalleryEntry, timed = false): ReturnType<GalleryPage['take']> {
  const { as = 'veteran', tall, height = tall ? HEIGHT.TALL : HEIGHT.PHONE, detail = 1 } = entry;
  const loads = new OrderedLoads();
  const { server, clock, log } = openPageServer(await tab.sources);
  fixTimeAndChance(server.clock);
  const player = server.createPlayer(ACCOUNT.username, as === 'veteran' ? as : 'newcomer');
  const canvas = await startGame(loads, height, detail);
  if (timed) graphics.turnOff();
  const openings = timed ? new OpeningClock(server) : undefined;
  openings?.watch(entry.screen ?? '');
  const game = new GalleryGame(server, player, clock, loads, openings);
  const errors: string[] = [];
  // The log's hook is the game's own.
  mtrace.warn = (...values) => void (MISSING.test(String(values[0])) && errors.push(values.join(' ')));
  GuideLogic.isOff = !entry.guided;
  try {
    if (as !== 'visitor') passPrologue(player);
    entry.arrange?.(player);
    if (entry.later) server.clock.forward(entry.later);
    await game.booted();
    if (as !== 'visitor') await game.enter();
    if (as !== 'visitor' && !entry.greeted) await game.arrive();
    Math.random = seeded(1); // a change on the way in leaves the picture as it was
    await play(entry, game);
    await game.finishLoading();
    if (entry.screen && !isSeen(entry.screen)) errors.push(`${entry.screen} is not shown`);
    errors.push(...stageFaults());
  } catch (error) {
    errors.push((error as Error).stack ?? String(error));
  }
  engine.tick(0);
  const png = timed ? '' : canvas.toDataURL().split(',')[1]!;
  errors.push(...mtrace.faults, ...log);
  await openings?.repeat(game);
  return { png, errors: [...new Set(errors)].filter(line => !entry.logs?.test(line)) };
}

async function play({ screen, greeted, steps, play, data, wait = 1 }: GalleryEntry, game: GalleryGame): Promise<void> {
  if (!screen) mmodule.getManager().hideAllModuleExcepts();
  for (const step of steps ?? []) await (/^\w+$/.test(step) ? game.open(step) : game.tap(step));
  await play?.(game);
  if (screen && (data || !(greeted || steps || play || mmodule.isModuleOpened(screen))))
    await game.open(screen, (typeof data === 'function' ? data() : data) as Record<string, unknown>);
  await game.run(wait);
}

function isSeen(name: string): boolean {
  return [...mmodule.getModules().values()].some(
    screen => screen.moduleName === name && screen.isOpened && screen.isActive() && drawsAnything(screen.guiComp.node),
  );
}

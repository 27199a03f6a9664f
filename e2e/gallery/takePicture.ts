/*
 * Plays one gallery entry in this page, with the server and the game side by side, and gives back
 * a PNG in base64 with the complaints gathered on the way. The clock is fixed first, then the
 * player is created, the game started, the entry's screen reached and loading finished, and only
 * then is a frame drawn. A timed run skips the picture and has the openings repeated instead.
 */
import { engine } from '#src/engine';
import { mmodule, mtrace } from '#src/framework';
import { drawsAnything, stageFaults } from '#test/stageFaults';
import { ACCOUNT, type Device, type GalleryEntry, type GalleryPage } from './GalleryEntry';
import { GalleryGame } from './GalleryGame';
import { graphics } from '../pages/bench/graphics';
import { OpeningClock } from './OpeningClock';
import { OrderedLoads } from './OrderedLoads';
import { openPageServer } from './pageServer';
import { prepare, reachScreen } from './reachScreen';
import { fixTimeAndChance, startGame, tab } from './startPage';

/** Warnings of something missing, which the game itself passes over. */
const MISSING = /^no sound with the id|^skeleton not find ani/;

/** Starts server and game in this page, plays the entry, and draws the one frame that is ever drawn. */
export async function takePicture(entry: GalleryEntry, timed = false): ReturnType<GalleryPage['take']> {
  const { as = 'veteran', detail, device } = entry;
  const loads = new OrderedLoads();
  const { server, clock, log } = openPageServer(await tab.sources);
  // Done before the player and the game exist, so that neither takes a date or a random number
  // from the machine.
  fixTimeAndChance(server.clock);
  server.createPlayer(ACCOUNT.username, as === 'veteran' ? as : 'newcomer');
  const canvas = await startGame(loads, entry);
  if (timed) graphics.turnOff();
  const openings = timed ? new OpeningClock(server) : undefined;
  openings?.watch(entry.screen ?? '');
  const game = new GalleryGame(server, clock, loads, openings);
  const errors: string[] = [];
  // The log's hook is the game's own.
  mtrace.warn = (...values) => void (MISSING.test(String(values[0])) && errors.push(values.join(' ')));
  try {
    prepare(entry, game);
    await game.booted();
    await reachScreen(entry, game);
    await game.finishLoading();
    if (entry.screen && !isSeen(entry.screen)) errors.push(`${entry.screen} is not shown`);
    errors.push(...stageFaults(detail));
  } catch (error) {
    // A failed entry still goes on to the drawing below, so its picture can show how far it came.
    errors.push((error as Error).stack ?? String(error));
  }
  engine.tick(0);
  // Read in the same task as the tick that draws, since a WebGL canvas need not keep its picture
  // any longer.
  const png = timed ? '' : (device ? shrunk(canvas, device) : canvas).toDataURL().split(',')[1]!;
  errors.push(...mtrace.faults, ...log);
  await openings?.repeat(game);
  // Repeated lines are told once, and lines that the entry expects by its `logs` pattern are
  // dropped; without a pattern all stay.
  return { png, errors: [...new Set(errors)].filter(line => !entry.logs?.test(line)) };
}

/** As a browser shows a canvas that is finer than the device. */
function shrunk(canvas: HTMLCanvasElement, { height, ratio }: Device): HTMLCanvasElement {
  const shown = document.createElement('canvas');
  shown.height = Math.round(height * ratio);
  // Keeps the proportions: a canvas of 1500 by 3200 for a height of 800 at ratio 2 becomes 750 by
  // 1600.
  shown.width = (canvas.width * shown.height) / canvas.height;
  shown.getContext('2d')!.drawImage(canvas, 0, 0, shown.width, shown.height);
  return shown;
}

function isSeen(name: string): boolean {
  return [...mmodule.getModules().values()].some(
    screen => screen.moduleName === name && screen.isOpened && screen.isActive() && drawsAnything(screen.guiComp.node),
  );
}

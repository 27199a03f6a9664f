import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import type { WorldMainUIGui } from '#src/gen/gui/World';
import './game';
import { time } from './timeFrames';

/** Pixels a frame: a quick finger. */
const SPEED = 30;

async function measureScroll(): Promise<number> {
  const screen = mmodule.getManager().getModule(ModuleName.WorldMainModule)!.guiComp as WorldMainUIGui;
  const pane = screen.m_mapLayer.scrollPane!;
  const range = pane.contentWidth - pane.viewWidth;
  const frame = (i: number) => {
    pane.posX = Math.abs(((i * SPEED) % (2 * range)) - range);
    engine.tick(0.016);
  };
  return (await time([frame]))[0]!;
}

Object.assign(window, { measureScroll });

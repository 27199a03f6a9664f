import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import type { WorldMainUIGui } from '#src/gen/gui/World';
import { finger } from '#test/touch';
import './game';
import { time } from './timeFrames';

/** Pixels a frame: a quick finger. */
const SPEED = 30;
/** Frames to a stroke. */
const STROKE = 20;

async function measureScroll(): Promise<number> {
  // What greets a veteran in the town may have opened over the map.
  mmodule.getManager().removeLayerModule(undefined, [ModuleName.MainSceneModule, ModuleName.WorldMainModule]);
  const screen = mmodule.getManager().getModule(ModuleName.WorldMainModule)!.guiComp as WorldMainUIGui;
  const pane = screen.m_mapLayer.scrollPane!;
  const range = pane.contentWidth - pane.viewWidth;
  const { width, height } = engine.screen.size;
  const at = { x: 0, y: height / 2 };
  let [step, frames, turns] = [SPEED, 0, 0];
  // Stroke after stroke across the screen, turning round at the ends of the scroll.
  const frame = () => {
    if (frames++ % STROKE === 0) {
      finger.up();
      if (step > 0 ? pane.posX <= 0 : pane.posX >= range) [step, turns] = [-step, turns + 1];
      at.x = (width - step * STROKE) / 2;
      finger.down(at);
    }
    at.x += step;
    finger.move(at);
    engine.tick(0.016);
  };
  const [ms] = await time([frame]);
  if (turns < 2) throw new Error('the finger did not move the map from end to end');
  return ms!;
}

Object.assign(window, { measureScroll });

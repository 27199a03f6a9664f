import { startBrowser } from '../../engine/browser';
import { engine } from '../../engine/engine';
import type { BootView } from './BootView';
import { MainSceneLoad } from './MainSceneLoad';
import { scripts } from './scripts';

/** The engine on the page's canvas, with the boot scene. */
export async function start(view: BootView): Promise<void> {
  engine.assets.scripts = scripts;
  MainSceneLoad.view = view;
  const started = await startBrowser(document.querySelector('canvas')!, root => void root.addComponent(MainSceneLoad));
  if (!started) view.draw(); // clears the way for the reason
}

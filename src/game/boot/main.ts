import { startBrowser } from '#src/engine/startBrowser';
import { engine } from '#src/engine/engine';
import { BootPage } from './BootPage';
import { MainSceneLoad } from './MainSceneLoad';
import { scripts } from './scripts';

engine.assets.scripts = scripts;
const page = (MainSceneLoad.view = new BootPage());
const started = await startBrowser(document.querySelector('canvas')!, root => void root.addComponent(MainSceneLoad));
if (!started) page.draw(); // removes the boot view so that the error message is visible

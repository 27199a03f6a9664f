// The first code of the mini-game, after the edition's own.
import { engine } from '#src/engine/engine';
import { packageLoader, packageReader } from '#src/engine/minigame/openPackages';
import { startMiniGame } from '#src/engine/minigame/startMiniGame';
import { BootDrawing } from './BootDrawing';
import { MainSceneLoad } from './MainSceneLoad';

const NOT_STARTED = '游戏画面没能打开，请更新应用后再来。';

const { api } = globalThis.miniGameHost!;
const loadPackage = packageLoader(api);
// The reader gets the same loadPackage that the Script entry below calls, so both go through one
// loader.
engine.assets.read = packageReader(api, loadPackage);
// The keys must equal the bundle names that MainSceneLoad passes to loadBundle.
engine.assets.scripts = { Framework: () => import('./miniGameFramework'), Script: () => loadPackage('Script') };
// Set before the start, because the component draws on this static view as soon as it is enabled.
MainSceneLoad.view = new BootDrawing(api);
void startMiniGame(api, root => void root.addComponent(MainSceneLoad)).then(started => {
  if (!started) api.showModal({ title: '', content: NOT_STARTED, showCancel: false, success: () => {} });
});

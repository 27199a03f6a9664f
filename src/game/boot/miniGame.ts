// The first code of the mini-game, after the edition's own.
import { engine } from '#src/engine/engine';
import { packageLoader, packageReader } from '#src/engine/minigame/openPackages';
import { startMiniGame } from '#src/engine/minigame/startMiniGame';
import { BootDrawing } from './BootDrawing';
import { MainSceneLoad } from './MainSceneLoad';

const NO_WEBGL = '这个版本的应用画不出游戏画面（缺少 WebGL 2），请更新后再来。';

const { api } = globalThis.miniGameHost!;
const loadPackage = packageLoader(api);
engine.assets.read = packageReader(api, loadPackage);
engine.assets.scripts = { Framework: () => import('./miniGameFramework'), Script: () => loadPackage('Script') };
MainSceneLoad.view = new BootDrawing(api);
void startMiniGame(api, root => void root.addComponent(MainSceneLoad)).then(started => {
  if (!started) api.showModal({ title: '', content: NO_WEBGL, showCancel: false, success: () => {} });
});

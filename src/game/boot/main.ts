import { engine, SDFLabel } from '../../engine';
import { startBrowser } from '../../engine/browser';
import { mload } from '../../framework';
import { UiPackage, UiRoot } from '../../uikit';

await startBrowser(document.querySelector('canvas')!, showLogin);

function showLogin(): void {
  const packages = ['Loading', 'Common', 'Login'].map(bundleName => ({ bundleName, pkgNames: [bundleName] }));
  mload.loadBundlesAndPkgs(packages, () =>
    engine.assets.getBundle('Loading')!.loadDir('', null, () => {
      SDFLabel.initDefault();
      const screen = UiPackage.create('ui://Login/LoginMain');
      if (screen) UiRoot.inst.addChild(screen);
    }),
  );
}

import { engine } from '../../engine';
import { startBrowser } from '../../engine/browser';
import { mtrace } from '../../framework';
import { UiPackage, UiRoot } from '../../uikit';

const canvas = document.querySelector('canvas')!;
await startBrowser(canvas, showFirstScreen);

function showFirstScreen(): void {
  load(['Loading', 'Common', 'Login'], () => {
    const screen = UiPackage.create('ui://Login/LoginMain');
    if (screen) UiRoot.inst.addChild(screen);
  });
}

function load([name, ...rest]: string[], done: () => void): void {
  if (!name) return done();
  engine.assets.loadBundle(name, (error, bundle) => {
    if (!bundle) return mtrace.error(`${name} did not load`, error);
    UiPackage.load(bundle, name, () => load(rest, done));
  });
}

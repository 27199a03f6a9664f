import { Component } from '#src/engine/Component';
import { engine } from '#src/engine/engine';
import { log } from '#src/engine/log';
import { SceneNode } from '#src/engine/SceneNode';
import { bootTexts } from './bootTexts';
import { BootView } from './BootView';

const BAR_WIDTH = 694;
/** The share of the bar that stands for our own code, in hundredths. */
const SCRIPT_SHARE = 30;
const STEP_SECONDS = 0.1;
const PAUSE_SECONDS = 0.1;
/** After this many failures in a row, an error is shown and retries slow down. */
const PATIENCE = 5;
const LONG_PAUSE_SECONDS = 2;

/** The boot scene's own component: shows the bar and loads the game's code, which then goes on by itself. */
export class MainSceneLoad extends Component {
  /** Where the bar is shown. */
  static view = new BootView();

  private scriptProgress = 0;
  private rate = 0.5;
  private time = 0;
  /** The delayed action, and the time left until it runs. */
  private later: { seconds: number; run: () => void } | null = null;
  private failures = 0;

  override onLoad(): void {
    engine.assets.maxDownloads = 6;
    engine.assets.maxRequestsPerFrame = 2;
    // Behind all screens: a picture, and films.
    for (const name of ['spBg', 'nodeVideo']) this.node.addChild(new SceneNode(name));
  }

  override onEnable(): void {
    const { view } = MainSceneLoad;
    view.shown = true;
    view.trouble = null;
    this.showLoadingProgress(0, 1);
    this.loadSubScript(() => {
      this.rate = 2;
      this.node.addComponent('MainScene');
    });
  }

  override update(dt: number): void {
    const { later } = this;
    if (later && (later.seconds -= dt) <= 0) {
      this.later = null;
      later.run();
    }
    if (this.scriptProgress >= SCRIPT_SHARE) return;
    for (this.time += dt; this.time >= STEP_SECONDS; this.time -= STEP_SECONDS) this.creep();
  }

  private creep(): void {
    this.scriptProgress = Math.min(SCRIPT_SHARE, this.scriptProgress + this.rate);
    if (this.rate < 1) this.showLoadingProgress(0, 1);
  }

  showLoadingProgress(value: number, max: number): void {
    if (value >= max) this.scriptProgress = SCRIPT_SHARE;
    const ratio = ((value / max) * (100 - SCRIPT_SHARE) + this.scriptProgress) / 100;
    const { view } = MainSceneLoad;
    view.width = BAR_WIDTH * ratio;
    view.desc = `${bootTexts.loading}${Math.floor(100 * ratio)}/100`;
    view.draw();
  }

  hideLoading(): void {
    MainSceneLoad.view.shown = false;
    MainSceneLoad.view.draw();
  }

  /** Retries after an error was shown to the player. */
  showLoading(): void {
    MainSceneLoad.view.shown = true;
    MainSceneLoad.view.draw();
  }

  /** Says what went wrong; the player decides when it is tried again. */
  showTrouble(text: string, again: () => void): void {
    MainSceneLoad.view.trouble = { text, again };
    MainSceneLoad.view.draw();
  }

  private loadSubScript(done: () => void): void {
    this.localScriptArray(['Framework', 'Script'], done);
  }

  /** Loads in order; a failed bundle is retried after the others. */
  private localScriptArray(names: string[], done: () => void): void {
    const [name, ...rest] = names;
    if (!name) return done();
    this.localScriptByName(name, failed => {
      if (!failed) return this.localScriptArray(rest, done);
      const seconds = this.failures < PATIENCE ? PAUSE_SECONDS : LONG_PAUSE_SECONDS;
      this.later = { seconds, run: () => this.localScriptArray([...rest, name], done) };
    });
  }

  private localScriptByName(name: string, done: (failed: boolean) => void): void {
    engine.assets.loadBundle(name, error => {
      if (this.destroyed) return;
      if (error) {
        log.warn(`load subpackage fail, name=${name}`, error.message);
        if (++this.failures === PATIENCE) this.showTrouble(bootTexts.noCode, () => globalThis.location?.reload());
      } else if (this.failures) {
        this.failures = 0;
        MainSceneLoad.view.trouble = null;
        MainSceneLoad.view.draw();
      }
      done(!!error);
    });
  }
}

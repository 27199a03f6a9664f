import { ActionList } from './actions/ActionList';
import { AssetManager } from './assets/AssetManager';
import { AudioEngine } from './audio/AudioEngine';
import { Frame } from './Frame';
import { errorOnce } from './log';
import type { Painter } from './render/Painter';
import { SceneNode } from './SceneNode';
import { Screen } from './Screen';
import { TouchInput } from './TouchInput';

/**
 * The running engine. One object for the whole process: a restart empties it and runs the boot function again.
 * Without a painter it works all the same, with `frame.step` called by hand.
 */
class Engine {
  readonly frame = new Frame();
  readonly screen = new Screen();
  readonly input = new TouchInput();
  readonly assets = new AssetManager(this.frame.service);
  readonly audio = new AudioEngine(this.frame.service);
  readonly actions = new ActionList();
  painter: Painter | null = null;
  root: SceneNode | null = null;

  private boot: ((root: SceneNode) => void) | null = null;

  /** Makes the scene's root and lets `boot` fill it, now and at every restart. */
  start(boot: (root: SceneNode) => void): void {
    this.boot = boot;
    const root = new SceneNode('Scene');
    root.setAnchor(0, 0);
    const fit = () => root.setSize(this.screen.size.width, this.screen.size.height);
    fit();
    this.screen.on('resize', fit, root);
    this.root = root;
    this.painter?.show(root);
    this.frame.tween.add(this.stepActions);
    root.enterTree(true);
    boot(root);
  }

  /** Clears the scene, all frame steps and all listeners. Bundles and sounds must be released by their owners. */
  stop(): void {
    this.root?.destroy();
    this.root = null;
    this.frame.clear();
    this.actions.clear();
    this.input.reset();
    this.screen.offAll();
  }

  restart(): void {
    const boot = this.boot;
    this.stop();
    if (boot) this.start(boot);
  }

  private stepActions = (dt: number): void => this.actions.step(dt);

  /** Runs one frame: updates, then drawing. */
  tick(dt: number): void {
    this.frame.step(dt);
    // The last picture stays up for the few frames in which released pages are decoded again.
    if (this.assets.pictures.decoding) return;
    try {
      this.painter?.draw();
    } catch (error) {
      errorOnce('drawing failed', error);
    }
  }
}

export const engine = new Engine();

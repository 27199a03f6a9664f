import { Component, engine, type SceneNode } from '#src/engine';
import { type UiComponent, UiLayer, UiRoot, uiSlots } from '#src/uikit';
import { Application } from '../core/Application';
import { fClass } from '../core/decorators';
import { mapplicationEvent } from '../core/mapplicationEvent';
import { mfConst } from '../core/mfConst';
import { mevent } from '../events/EventManager';
import { mscreen } from '../utils/mscreen';
import { mview } from '../utils/mview';
import { FMediator } from './FMediator';
import { GameLayer } from './GameLayer';

/** The scene's own component: makes the toolkit's root and the layers on it, and starts the mediator. */
@fClass('FScene')
export class FScene extends Component {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  static readonly layerNames = Object.values(GameLayer);

  layers: Partial<Record<GameLayer, UiComponent>> = {};
  mediator: FMediator | null = null;
  gRoot!: UiRoot;
  /** The picture behind everything, if the scene has one. */
  bgSpNode: SceneNode | null = null;

  override onLoad(): void {
    Application.setCurrentScene(this);
    this.bgSpNode = this.node.child('spBg') ?? null;
    this.createGRoot();
    this.createLayers();
  }

  /** Also called by a scene that sets its mediator later. */
  override start(): void {
    if (!this.mediator) return;
    this.mediator.sceneName = this.node.name;
    this.mediator.startMediator();
  }

  protected createGRoot(): void {
    const root = new UiRoot(this.node);
    root.name = root.node.name = 'Root';
    root.container.name = 'Root_container';
    this.gRoot = root;
    uiSlots.touched = (evt, downTargets) =>
      mevent.dispatchFEventWith(mapplicationEvent.CAPTURE_TOUCH, { owner: root, evt, downTargets });
    engine.screen.on('resize', () => this.onWinSizeChange(), this);
  }

  protected createLayers(): void {
    this.cut();
    for (const name of FScene.layerNames) {
      const layer = new UiLayer();
      layer.name = layer.node.name = name;
      layer.container.name = `${name}_container`;
      this.gRoot.addChild(layer);
      mview.setSizeByParent(layer);
      this.layers[name] = layer;
    }
  }

  /** The node that holds a layer's children. */
  getLayer(name: GameLayer): SceneNode | undefined {
    return this.layers[name]?.container;
  }
  getGuiLayer(name: GameLayer): UiComponent | undefined {
    return this.layers[name];
  }

  /** Removes all children of the layers, without running their hide steps or disposing them. */
  removeAllLayerChildren(): void {
    for (const layer of Object.values(this.layers)) layer.removeChildren();
  }

  showBgSp(show: boolean): void {
    if (this.bgSpNode) this.bgSpNode.drawn = show;
  }

  getMediator(): FMediator | null {
    return this.mediator;
  }

  /** What the scene is opened with: its mediator, or a callback for when it is there. */
  onGetSceneData(data?: FMediator | { completeCb?(): void } | null): void {
    if (data instanceof FMediator) this.mediator = data;
    else data?.completeCb?.();
  }

  /** The root has its new size by now. */
  protected onWinSizeChange(): void {
    mscreen.onWinSizeChange();
    this.cut();
    mevent.dispatchFEventWith(mapplicationEvent.ON_WIN_RESIZE);
  }

  /** Nothing is drawn outside the stage: on wide windows there are bars beside it. */
  private cut(): void {
    const { width, height } = mscreen.stageSize;
    if (mfConst.CUT_SCREEN) this.gRoot.node.setClip({ x: 0, y: -height, width, height });
  }

  override onDisable(): void {
    engine.screen.offAll(this);
    uiSlots.touched = null;
    this.gRoot?.dispose();
    mevent.removeEvent(this);
    this.mediator?.dispose();
    this.mediator = null;
    this.layers = {};
  }

  override onDestroy(): void {
    Application.onCurrentSceneDestroy();
  }
}

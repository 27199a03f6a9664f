import { clamp, ClipBox, eases, moveTo, repeatForever, SceneNode, Scroller, sequence } from '#src/engine';
import { fClass, mscreen } from '#src/framework';
import type { UiComponent, UiObject } from '#src/uikit';

/** A wide background: five layers, nearest first, and an arrow at each side that leads to more. */
export interface WideGround extends UiComponent {
  m_layer0: UiObject;
  m_layer1: UiObject;
  m_layer2: UiObject;
  m_layer3: UiObject;
  m_layer4: UiObject;
  m_imgArrowLeft: UiObject;
  m_imgArrowRight: UiObject;
}

interface Range {
  min: number;
  max: number;
}

const BOUNCE_SECONDS = 0.3;
const WHEEL_UNITS_PER_DEGREE = 10;
const GLIDE_SECONDS = 0.4;
/** What a tap on an arrow uncovers, as a share of the view. */
const ARROW_STEP = 0.6;

const narrowed = ({ min, max }: Range, by: number): Range => ({ min: min + by, max: max - by });

/**
 * Lets the player drag a wide background sideways. A finger moves an invisible strip behind it, and each layer follows
 * in proportion to its width, the near ones fastest. Both ends can be overscrolled and spring back.
 */
@fClass('MainBgMoveModel')
export class MainBgMoveModel {
  /** The overscroll distance at either end. */
  private readonly _nFogKeepX = 25;
  /** The distance from the resting end at which an arrow switches on or off. */
  private readonly _nArrowX = 50;
  private readonly _nArrowOffsetX = 20;
  private readonly _fScrollTime = 1;
  private readonly _nLayerNum = 5;

  private readonly _aLayers: UiObject[];
  /** How much wider than the ground each layer is. */
  private readonly _aLayerWidth: number[];
  /** The strip's full range of x: `max` shows the left end, `min` the right end. */
  private readonly _oFogScollPosX: Range;
  /** Where the strip may rest without a finger on it. */
  private readonly _oFogViewPosX: Range;
  /** Outside this range an arrow shows. */
  private readonly _oFogViewArrowPosX: Range;
  private readonly _imgScrollArrowLeft: UiObject;
  private readonly _imgScrollArrowRight: UiObject;
  private _bFogTouchEnd = true;
  private _bCheckFogMode = false;
  private readonly strip = new SceneNode('content');
  /** Where the arrows' pictures are at rest. */
  private readonly arrowPlaces: Map<UiObject, number>;
  private readonly scroller: Scroller;

  constructor(
    private readonly bg: WideGround,
    private readonly onScrollViewUpdate: (() => void) | null = null,
  ) {
    this._aLayers = Array.from({ length: this._nLayerNum }, (_, i) => bg[`m_layer${i}` as 'm_layer0']);
    this._aLayerWidth = this._aLayers.map(layer => layer.width - bg.width);
    this._oFogScollPosX = { min: bg.width - bg.m_layer0.width, max: 0 };
    this._oFogViewPosX = narrowed(this._oFogScollPosX, this._nFogKeepX);
    this._oFogViewArrowPosX = narrowed(this._oFogViewPosX, this._nArrowX);
    this._imgScrollArrowLeft = bg.m_imgArrowLeft;
    this._imgScrollArrowRight = bg.m_imgArrowRight;
    this.arrowPlaces = new Map([bg.m_imgArrowLeft, bg.m_imgArrowRight].map(arrow => [arrow, arrow.node.x]));
    this.scroller = this.buildSurface();
    this.hideArrows();
    this.listen();
  }

  private buildSurface(): Scroller {
    const { width, height } = mscreen.designSize;
    const surface = new SceneNode('moveScrollView');
    const view = new SceneNode('view');
    for (const node of [surface, view, this.strip]) {
      node.setAnchor(0, 0);
      node.setSize(node === this.strip ? this.bg.m_layer0.width : width, height);
    }
    surface.setPosition(0, -height);
    view.addComponent(ClipBox);
    view.addChild(this.strip);
    surface.addChild(view);
    this.bg.container.insertChild(surface, 0);
    const scroller = surface.addComponent(Scroller);
    scroller.content = this.strip;
    scroller.vertical = false;
    scroller.elastic = false; // the strip itself gives way at its ends
    this.strip.setPosition(-this._nFogKeepX, 0);
    return scroller;
  }

  private listen(): void {
    const { strip, scroller } = this;
    strip.on('position', this.onMove, this);
    scroller.node
      .on('touchstart', this.onTouchStart, this)
      .on('touchend', this.onTouchEnd, this)
      .on('touchcancel', this.onTouchEnd, this);
    scroller.node.on('wheel', this.onWheel, this);
    const step = this.bg.width * ARROW_STEP;
    this._imgScrollArrowLeft.onClick(() => this.glide(-step));
    this._imgScrollArrowRight.onClick(() => this.glide(step));
    // The scroller moves the strip by this call alone.
    strip.setPosition = (x, y) => {
      if (this.accepts(x)) this.place(x, y);
    };
  }

  private place(x: number, y = this.strip.y): void {
    SceneNode.prototype.setPosition.call(this.strip, x, y);
  }

  /** The overscroll range is allowed only while dragging and while springing back. */
  private accepts(x: number): boolean {
    if (this._bCheckFogMode) return true;
    const { min, max } = this._bFogTouchEnd ? this._oFogViewPosX : this._oFogScollPosX;
    return min <= x && x <= max;
  }

  /** How far from the left end; -25 stands for the left end itself. */
  setScrollViewOffset(offset: number): void {
    this.scroller.stop();
    this.place(-this._nFogKeepX);
    if (offset !== -this._nFogKeepX) this.scroller.scrollToOffset({ x: offset, y: 0 });
  }

  private onMove(): void {
    const range = this.bg.m_layer0.width - this.bg.width;
    const share = range > 0 ? this.strip.x / range : 0;
    this._aLayers.forEach((layer, i) => (layer.x = this._aLayerWidth[i]! * share));
    this.checkNeedShowArrow();
    this.onScrollViewUpdate?.();
  }

  private onWheel(degrees: number): void {
    if (this._bFogTouchEnd) this.glide(degrees * WHEEL_UNITS_PER_DEGREE);
  }

  /** Wheel turns and taps in quick succession add up. */
  private glide(by: number): void {
    const { scroller } = this;
    const { min, max } = this._oFogViewPosX;
    const x = clamp(scroller.destination.x + by, -max, -min);
    scroller.scrollToOffset({ x, y: 0 }, GLIDE_SECONDS);
  }

  private onTouchStart(): void {
    this._bCheckFogMode = false;
    this._bFogTouchEnd = false;
  }

  private onTouchEnd(): void {
    this._bCheckFogMode = false;
    this._bFogTouchEnd = true;
    if (this.scroller.dragging) return;
    const { min, max } = this._oFogViewPosX;
    const { x } = this.strip;
    if (min <= x && x <= max) return;
    this._bCheckFogMode = true;
    this.scroller.scrollToOffset({ x: x < min ? -min : -max, y: 0 }, this._fScrollTime);
  }

  // ---- arrows ----

  checkNeedShowArrow(): void {
    const { min, max } = this._oFogViewArrowPosX;
    const { x } = this.strip;
    if (x >= max) this.showArrow(this._imgScrollArrowRight, -this._nArrowOffsetX);
    else if (x <= min) this.showArrow(this._imgScrollArrowLeft, this._nArrowOffsetX);
    else this.hideArrows();
  }

  /** The arrow bobs towards the middle. */
  private showArrow(arrow: UiObject, by: number): void {
    if (arrow.visible) return;
    arrow.visible = true;
    const { node } = arrow;
    const { y } = node;
    const x = this.arrowPlaces.get(arrow)!;
    node.setPosition(x, y);
    const to = (place: number) => moveTo(BOUNCE_SECONDS, place, y, eases.smooth);
    node.runAction(repeatForever(sequence(to(x + by), to(x))));
  }

  private hideArrows(): void {
    for (const arrow of [this._imgScrollArrowLeft, this._imgScrollArrowRight]) {
      if (!arrow.visible) continue;
      arrow.visible = false;
      arrow.node.stopAllActions();
    }
  }
}

/*
 * Paints the boot view on a canvas node of the engine, for platforms without a page. Whoever
 * changes the state of BootView calls `draw`, which opens the node if need be and repaints all of
 * it, or destroys it once `shown` is false. The ground picture arrives later than the first
 * drawing may, so its arrival draws again.
 */
import { engine } from '#src/engine/engine';
import { log } from '#src/engine/log';
import { Drawing } from '#src/engine/minigame/Drawing';
import type { MiniGameRuntime } from '#src/engine/minigame/MiniGameRuntime';
import { openImage } from '#src/engine/minigame/openImage';
import { SceneNode } from '#src/engine/SceneNode';
import { bootTexts } from './bootTexts';
import { BootView } from './BootView';

/** Above all screens. */
const ORDER = 1e6;
/** The ground with the logo on it, as the build draws it. */
const GROUND = 'boot.webp';

const BAR = { width: 700, height: 20, below: 420 };
const BUTTON = { width: 220, height: 84, below: 508 };
const COLORS = { ground: '#14110d', rim: '#987437', front: '#c19c55', text: '#fbf5e6' };

/** The boot view where there is no page: the engine draws it, above everything else. */
export class BootDrawing extends BootView {
  private node: SceneNode | null = null;
  private ground: HTMLImageElement | null = null;

  constructor(host: Pick<MiniGameRuntime, 'createImage'>) {
    super();
    openImage(host, GROUND).then(image => {
      this.ground = image;
      this.draw();
    }, log.warn);
  }

  override draw(): void {
    if (!this.shown) {
      this.node?.destroy();
      this.node = null;
    } else if (engine.root) this.open(engine.root).paint(context => this.paint(context));
  }

  /** A restart of the engine takes the node with it. */
  private open(root: SceneNode): Drawing {
    let { node } = this;
    // A node that was destroyed along with its root is still referenced here, so `isValid`
    // decides, not null alone. The size below is set at each drawing and so follows the root.
    if (!node?.isValid) {
      node = this.node = new SceneNode('boot');
      node.setAnchor(0, 0);
      node.addComponent(Drawing);
      node.on('touchend', () => this.goOn());
      root.addChild(node, ORDER);
    }
    node.setSize(root.width, root.height);
    return node.getComponent(Drawing)!;
  }

  private goOn(): void {
    const { trouble } = this;
    if (!trouble) return;
    // Cleared before `again` runs, because that may fail at once and set a new trouble, which must
    // stay. It also makes a second touch do nothing.
    this.trouble = null;
    this.draw();
    trouble.again();
  }

  private paint(context: CanvasRenderingContext2D): void {
    const { width, height } = context.canvas;
    const box = (color: string, w: number, h: number, y: number, x = (width - w) / 2) => {
      context.fillStyle = color;
      context.fillRect(x, y, w, h);
    };
    const line = (text: string, size: number, y: number) => {
      context.font = `${size}px serif`;
      context.lineWidth = 4;
      context.strokeStyle = COLORS.ground;
      context.fillStyle = COLORS.text;
      context.strokeText(text, width / 2, y);
      context.fillText(text, width / 2, y);
    };
    context.textAlign = 'center';
    context.textBaseline = 'middle';
    context.lineJoin = 'round';
    box(COLORS.ground, width, height, 0);
    const { ground } = this;
    if (ground) context.drawImage(ground, (width - ground.width) / 2, (height - ground.height) / 2);

    const top = height / 2 + BAR.below;
    const left = (width - BAR.width) / 2;
    box(COLORS.rim, BAR.width, BAR.height, top);
    box(COLORS.ground, BAR.width - 4, BAR.height - 4, top + 2);
    // At full progress `width` is 694: with 3 units left free on either side, that fills the 700
    // of the bar.
    box(COLORS.front, this.width, BAR.height - 6, top + 3, left + 3);
    // A trouble takes the place of the status line, 472 units below the middle: 420 + 20 + 32.
    line(this.trouble?.text ?? this.desc, 26, top + BAR.height + 32);
    if (!this.trouble) return;
    box(COLORS.rim, BUTTON.width, BUTTON.height, height / 2 + BUTTON.below);
    line(bootTexts.again, 36, height / 2 + BUTTON.below + BUTTON.height / 2);
  }
}

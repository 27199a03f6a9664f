import { Color } from '#src/engine';
import { UiComponent, type UiObject, UiPackage, UiRoot, UiText } from '#src/uikit';

const EDGE = 24;
const GAP = 22;

/** How wide the board is; it shrinks to a phone's width. */
const WIDTH = 1000;

/** A ground on which widgets stand in rows, each row under a word of what it shows. */
export class Board {
  private x = EDGE;
  private y = 12;
  private tallest = 0;

  private readonly sheet = new UiComponent();

  constructor(private look: 'ink' | 'paper') {
    UiRoot.inst.addChild(this.sheet);
    const scale = UiRoot.inst.width / WIDTH;
    this.sheet.setScale(scale);
    const ground = UiPackage.create(`ui://Common/${look === 'ink' ? 'CompCommonBg4' : 'CompCommonBg3'}`)!;
    ground.setSize(WIDTH, UiRoot.inst.height / scale);
    this.sheet.addChild(ground);
  }

  row(title: string): void {
    this.x = EDGE;
    this.y += this.tallest + (this.tallest ? 14 : 0);
    this.tallest = 0;
    const text = new UiText();
    text.fontSize = 20;
    text.color = Color.hex(this.look === 'ink' ? '#b9a376' : '#5f5444');
    text.text = title;
    this.sheet.addChild(text);
    text.setXY(this.x, this.y);
    this.y += 30;
  }

  /** Builds a component of the package Common, lets it be drawn, and puts it next in the row. */
  add<T extends UiObject>(name: string, draw?: (widget: T) => void, gap = GAP): T {
    const widget = UiPackage.create(`ui://Common/${name}`) as T | null;
    if (!widget) throw new Error(`no component ${name}`);
    this.sheet.addChild(widget);
    draw?.(widget);
    if (this.x + widget.width > WIDTH - EDGE / 2) {
      this.x = EDGE;
      this.y += this.tallest + 14;
      this.tallest = 0;
    }
    widget.setXY(this.x, this.y);
    this.x += widget.width + gap;
    this.tallest = Math.max(this.tallest, widget.height);
    return widget;
  }
}

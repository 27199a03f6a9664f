/*
 * Fits a fill child, and a grip where there is one, to the place of the value between minimum and
 * maximum. Setup takes numbers and distances from the layout once; after that the setters and
 * every change of size end in refresh, which works out title, fill length and grip position anew
 * from the stored state. An upright bar grows from its lower edge, any other from the left.
 */
import type { BarData, ChildProps, ComponentData, Relation } from '../packages/PackageData';
import { UiComponent } from './UiComponent';
import type { UiObject } from './UiObject';

/**
 * Relations that act along the bar. Setup takes them off fill and grip, while those across it stay
 * and still follow a resize.
 */
const ALONG: Relation[] = ['width', 'right-right', 'center-center', 'rightExt-right'];
const ALONG_UP: Relation[] = ['height', 'bottom-bottom', 'middle-middle', 'bottomExt-bottom'];

/** The format of the number on a bar. */
export type ProgressTitle = 'valueAndMax' | 'percent' | 'value' | 'max';

/** A bar that fills with its value; a child called "title" tells the number. */
export class UiProgress extends UiComponent {
  #value = 0;
  #min = 0;
  #max = 100;
  #titleType: ProgressTitle = 'valueAndMax';
  protected bar: BarData | null = null;
  /** The margins around the full bar, from the layout. */
  private margin = 0;
  private start = 0;
  private gripGap = 0;

  get value(): number {
    return this.#value;
  }
  set value(value: number) {
    // Stored as given, even outside the range; only the share is clamped, so a later, larger max
    // can still bring the full value to light.
    this.#value = value;
    this.refresh();
  }

  get min(): number {
    return this.#min;
  }
  set min(value: number) {
    this.#min = value;
    this.refresh();
  }

  get max(): number {
    return this.#max;
  }
  set max(value: number) {
    this.#max = value;
    this.refresh();
  }

  get titleType(): ProgressTitle {
    return this.#titleType;
  }
  set titleType(value: ProgressTitle) {
    this.#titleType = value;
    this.refresh();
  }

  get titleObject(): UiObject | undefined {
    return this.getChild('title');
  }

  /** The value's position between minimum and maximum, from 0 to 1. */
  get share(): number {
    const span = this.#max - this.#min;
    // An empty or reversed range counts as 0, which also avoids dividing by zero.
    return span > 0 ? Math.max(0, Math.min(1, (this.#value - this.#min) / span)) : 0;
  }

  override setup(data: ComponentData): void {
    super.setup(data);
    const bar = data.bar;
    const fill = bar && this.children[bar.fill];
    if (!bar || !fill) return;
    this.bar = bar;
    // Written past the setters, since a refresh here would resize the fill before its full length
    // has been measured below.
    this.#value = bar.value;
    this.#max = bar.max;
    this.#min = bar.min ?? 0;
    this.margin = bar.up ? this.rawHeight - fill.rawHeight : this.rawWidth - fill.rawWidth;
    this.start = bar.up ? this.rawHeight - fill.y - fill.rawHeight : fill.x;
    const grip = this.grip;
    // Usually negative: a grip at 190 on a fill from 0 to 200 gives -10, so at half value it
    // stands at 100 - 10 = 90.
    if (grip) this.gripGap = bar.up ? grip.y - fill.y : grip.x - fill.x - fill.rawWidth;
    for (const part of [fill, grip]) part?.removeRelation(part.group ?? this, ...(bar.up ? ALONG_UP : ALONG)); // the value decides there
    this.refresh();
  }

  override applyProps(p: ChildProps): void {
    super.applyProps(p);
    if (p.max !== undefined) this.max = p.max;
    if (p.value !== undefined) this.value = p.value;
  }

  override readProps(): ChildProps {
    return { ...super.readProps(), value: this.#value, max: this.#max };
  }

  protected get grip(): UiObject | undefined {
    return this.children[this.bar?.grip ?? -1];
  }

  /** Length of the full bar. */
  protected get full(): number {
    return (this.bar?.up ? this.rawHeight : this.rawWidth) - this.margin;
  }

  protected override onSizeChanged(): void {
    this.refresh();
  }

  private refresh(): void {
    const title = this.titleObject;
    // Comes before the check for a fill, so a title is kept up to date even without one.
    if (title) title.text = this.describe();
    const fill = this.bar && this.children[this.bar.fill];
    if (!fill) return;
    const length = this.full * this.share;
    if (this.bar!.up) {
      // Since y runs downwards, a height of 200, a start of 3 and a length of 50 put the top at
      // 147.
      const top = this.rawHeight - this.start - length;
      fill.setSize(fill.rawWidth, length);
      fill.y = top;
      if (this.grip) this.grip.y = top + this.gripGap;
    } else {
      fill.setSize(length, fill.rawHeight);
      if (this.grip) this.grip.x = this.start + length + this.gripGap;
    }
  }

  private describe(): string {
    const value = Math.floor(this.#value);
    switch (this.#titleType) {
      case 'percent':
        return `${Math.floor(this.share * 100)}%`;
      case 'value':
        return `${value}`;
      case 'max':
        return `${this.#max}`;
      default:
        // A value of 900 with a max of 100 reads "100/100", whereas the format "value" would show
        // 900.
        return `${Math.min(value, this.#max)}/${this.#max}`;
    }
  }
}

import type { ChildProps, TextData } from './PackageData';
import { UiObject } from './UiObject';

export type TextFit = NonNullable<TextData['fit']>;

/** A box that may follow the text in it. Its size is right as soon as anybody looks, and others may hang on it. */
export abstract class UiTextBox extends UiObject {
  #fit: TextFit = 'both';

  /** Lays the text out now, if anything has changed, and gives the box its size. */
  protected abstract layoutText(): void;

  /** How text and box go together; see the package's format. */
  get fit(): TextFit {
    return this.#fit;
  }
  set fit(value: TextFit) {
    this.#fit = value;
    this.onFit();
    this.measure();
  }

  protected abstract onFit(): void;

  protected get follows(): boolean {
    return this.#fit === 'both' || this.#fit === 'height';
  }

  /** After a change: a box that nobody sees or follows waits until it is asked. */
  protected measure(): void {
    if (this.followers.length || this.onStage) this.settle();
  }

  private settle(): void {
    if (this.follows) this.layoutText();
  }

  /** The box as it is, without a look at the text. */
  protected get boxWidth(): number {
    return super.width;
  }
  protected get boxHeight(): number {
    return super.height;
  }

  override get width(): number {
    this.settle();
    return super.width;
  }
  override set width(value: number) {
    super.width = value;
  }
  override get height(): number {
    this.settle();
    return super.height;
  }
  override set height(value: number) {
    super.height = value;
  }
  override get rawWidth(): number {
    this.settle();
    return super.rawWidth;
  }
  override get rawHeight(): number {
    this.settle();
    return super.rawHeight;
  }

  override readProps(): ChildProps {
    this.settle();
    return super.readProps();
  }
}

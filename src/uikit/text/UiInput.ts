import { type Color, lettersOf } from '#src/engine';
import type { ChildData } from '../packages/PackageData';
import { PageField } from './PageField';
import type { TypingField } from './TypingField';
import { UI_EVENT, UiEvent } from '../UiEvent';
import { UiComponent } from '../objects/UiComponent';
import type { Hit, UiObject } from '../objects/UiObject';
import { uiTouch } from '../touch/UiTouch';
import { UiText } from './UiText';

/** The prompt is fainter than what was typed. */
const PROMPT_ALPHA = 140;
const DOT = '●';

type Autofill = 'off' | 'username' | 'current-password' | 'new-password';

/**
 * A field for the player to type in. Fires `textChanged` at the player's edits alone; a listener may set the text
 * again.
 */
export class UiInput extends UiText {
  /** Platforms without a DOM set their own field here. */
  static field: TypingField = PageField;

  /** The greatest length of the text, in UTF-16 units as servers count them; 0 for no limit. */
  maxLength = 0;
  lines = false;
  #value = '';
  #prompt = '';
  #password = false;
  #autofill: Autofill = 'off';
  #enabled = true;
  #focused = false;

  override get text(): string {
    return this.#value;
  }
  override set text(value: string) {
    this.#value = this.cut(String(value ?? ''));
    UiInput.field.update(this);
    this.refresh();
  }

  get prompt(): string {
    return this.#prompt;
  }
  set prompt(value: string) {
    this.#prompt = value;
    this.refresh();
  }

  get password(): boolean {
    return this.#password;
  }
  set password(value: boolean) {
    this.#password = value;
    this.refresh();
  }

  /** What the device may fill in. */
  get autofill(): Autofill {
    return this.#autofill;
  }
  set autofill(value: Autofill) {
    this.#autofill = value;
    this.offer();
  }

  /** Whether the player may type. */
  get enabled(): boolean {
    return this.#enabled;
  }
  set enabled(value: boolean) {
    this.#enabled = value;
    if (!value) this.blur();
  }

  get focused(): boolean {
    return this.#focused;
  }

  focus(): void {
    if (this.#focused || !this.#enabled || !this.onStage) return;
    this.#focused = true;
    this.refresh();
    UiInput.field.open(this);
    this.emit(UI_EVENT.FOCUS_IN, new UiEvent(UI_EVENT.FOCUS_IN, this));
  }

  /** `focusOut` tells whether the player has backed out of typing, as Escape does. */
  blur(backsOut = false): void {
    if (!this.#focused) return;
    this.#focused = false;
    UiInput.field.close(this);
    this.refresh();
    this.emit(UI_EVENT.FOCUS_OUT, new UiEvent(UI_EVENT.FOCUS_OUT, this, -1, 0, 0, backsOut));
  }

  /** Moves on to the next input that the player could tap, in reading order; after the last comes the first. */
  focusNext(backwards = false): void {
    const inputs = inputsIn(uiTouch.root)
      .map(input => ({ input, box: input.rectTo(null) }))
      .filter(
        ({ input, box }) => input === this || uiTouch.objectAt(box.x + box.width / 2, box.y + box.height / 2) === input,
      )
      .sort((a, b) => a.box.y - b.box.y || a.box.x - b.box.x)
      .map(({ input }) => input);
    const next = inputs.at((inputs.indexOf(this) + (backwards ? -1 : 1)) % inputs.length);
    if (!next || next === this) return;
    this.blur();
    next.focus();
  }

  /** Enter was pressed. In a field of several lines it only begins the next one. */
  submit(): void {
    if (!this.lines) this.emit(UI_EVENT.SUBMIT, new UiEvent(UI_EVENT.SUBMIT, this));
  }

  /** Applies an edit made by the player. */
  edit(text: string): void {
    const value = this.cut(text);
    const changed = value !== this.#value;
    this.text = value;
    if (changed) this.emit(UI_EVENT.TEXT_CHANGED, new UiEvent(UI_EVENT.TEXT_CHANGED, this));
  }

  override get color(): Color {
    return super.color.withAlpha(255);
  }
  override set color(value: Color) {
    super.color = value;
    this.refresh();
  }

  override setupChild(data: ChildData): void {
    super.setupChild(data);
    const { prompt = '', max = 0, password, lines } = data.input ?? {};
    this.maxLength = max;
    this.lines = !!lines;
    this.#password = !!password;
    this.label.overflow = 'clamp';
    this.label.enableWrapText = this.lines;
    this.prompt = prompt;
  }

  override hitTest(x: number, y: number): Hit {
    return this.covers(x, y) ? this : null;
  }

  override get takesClicks(): boolean {
    return true;
  }

  override receive(event: UiEvent): void {
    if (event.type === UI_EVENT.CLICK) this.focus();
    super.receive(event);
  }

  override onNodeActive(active: boolean): void {
    if (!active) this.blur();
    super.onNodeActive(active);
    this.offer();
  }

  private offer(): void {
    if (this.onStage && this.#autofill !== 'off') UiInput.field.offer?.(this);
    else UiInput.field.withdraw?.(this);
  }

  private cut(text: string): string {
    const flat = this.lines ? text : text.replace(/[\r\n]+/g, ' ');
    if (!this.maxLength || flat.length <= this.maxLength) return flat;
    let room = this.maxLength;
    const letters = lettersOf(flat);
    const end = letters.findIndex(letter => (room -= letter.length) < 0);
    return letters.slice(0, end).join('');
  }

  private refresh(): void {
    const shown = this.#password ? DOT.repeat([...this.#value].length) : this.#value;
    const prompting = !this.#value;
    super.text = this.#focused && UiInput.field.covers ? '' : prompting ? this.#prompt : shown;
    super.color = super.color.withAlpha(prompting ? PROMPT_ALPHA : 255);
  }
}

function inputsIn(object: UiObject | null): UiInput[] {
  if (!object?.onStage) return [];
  if (object instanceof UiInput) return object.enabled ? [object] : [];
  return object instanceof UiComponent ? object.children.flatMap(inputsIn) : [];
}

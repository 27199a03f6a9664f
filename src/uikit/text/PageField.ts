import { engine } from '#src/engine';
import type { UiInput } from './UiInput';

type Field = HTMLInputElement | HTMLTextAreaElement;

const fields: { one?: Field; many?: Field } = {};

/**
 * The page's own text field, laid over the input that the player edits: only with a real one do keyboards, input
 * methods and the clipboard work. There is one for single lines and one for several; without a page there is none.
 */
export class PageField {
  private static current: PageField | null = null;

  private readonly field: Field;

  private constructor(private readonly input: UiInput) {
    this.field = input.lines ? (fields.many ??= make('textarea')) : (fields.one ??= make('input'));
    if (this.field instanceof HTMLInputElement) this.field.type = input.password ? 'password' : 'text';
    this.field.autocomplete = input.autofill;
    this.field.name = input.autofill === 'off' ? '' : input.autofill;
    this.field.value = input.text;
    this.field.addEventListener('input', this.typed);
    this.field.addEventListener('compositionend', this.typed);
    this.field.addEventListener('blur', this.left);
    this.field.addEventListener('keydown', this.pressed);
    document.addEventListener('pointerdown', this.touched, true);
    engine.frame.late.add(this.follow);
    this.follow();
    this.field.style.display = 'block';
    this.field.focus();
    this.field.setSelectionRange(input.text.length, input.text.length);
  }

  static get covers(): boolean {
    return typeof document !== 'undefined';
  }

  static open(input: UiInput): void {
    if (!this.covers) return;
    this.current?.close();
    this.current = new PageField(input);
  }

  static close(input: UiInput): void {
    if (this.current?.input === input) this.current.close();
  }

  static update(input: UiInput): void {
    const field = this.current?.input === input ? this.current.field : null;
    if (field && field.value !== input.text) field.value = input.text;
  }

  close(): void {
    PageField.current = null;
    this.field.removeEventListener('input', this.typed);
    this.field.removeEventListener('compositionend', this.typed);
    this.field.removeEventListener('blur', this.left);
    this.field.removeEventListener('keydown', this.pressed);
    document.removeEventListener('pointerdown', this.touched, true);
    engine.frame.late.remove(this.follow);
    this.field.blur();
    this.field.style.display = 'none';
  }

  /** Ignores text that an input method is still composing. */
  private readonly typed = (event: Event): void => {
    if ((event as InputEvent).isComposing) return;
    this.input.edit(this.field.value);
  };

  private readonly pressed = (event: Event): void => {
    const { key, isComposing, shiftKey } = event as KeyboardEvent;
    if (isComposing) return;
    if (key === 'Enter' && !this.input.lines) this.input.blur();
    if (key !== 'Tab') return;
    event.preventDefault(); // the page has no other field to go to
    this.input.focusNext(shiftKey);
  };

  private readonly left = (): void => this.input.blur();

  private readonly touched = (event: Event): void => {
    if (event.target !== this.field) this.input.blur();
  };

  private readonly follow = (): void => {
    const { screen } = engine;
    const { input, field } = this;
    const box = input.rectTo(null);
    const top = screen.frame.height - screen.bottom - screen.size.height * screen.scale;
    const { r, g, b } = input.color;
    const px = (value: number) => `${value * screen.scale}px`;
    Object.assign(field.style, {
      left: `${screen.left + box.x * screen.scale}px`,
      top: `${top + box.y * screen.scale}px`,
      width: px(box.width),
      height: px(box.height),
      fontSize: px((input.fontSize * box.height) / (input.height || 1)),
      textAlign: input.align,
      color: `rgb(${r},${g},${b})`,
    });
  };
}

function make(tag: 'input' | 'textarea'): Field {
  const field = document.createElement(tag);
  field.style.cssText =
    'position:fixed;display:none;box-sizing:border-box;margin:0;padding:0;border:0;outline:0;resize:none;background:transparent;font-family:sans-serif;line-height:1.25';
  document.body.append(field);
  return field;
}

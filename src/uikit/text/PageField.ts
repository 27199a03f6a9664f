import { engine, type Rect } from '#src/engine';
import { uiTouch } from '../touch/UiTouch';
import type { UiInput } from './UiInput';

type Field = HTMLInputElement | HTMLTextAreaElement;

/** The code of a key that went to the input method; one that ends a word may come when `isComposing` is over. */
const COMPOSING = 229;

const fields: { one?: Field; many?: Field } = {};
let form: HTMLFormElement | undefined;

/**
 * The page's own text field, laid over the input that the player edits: only with a real one do keyboards, input
 * methods and the clipboard work. There is one for single lines and one for several; without a page there is none.
 * Inputs that the browser may fill in have fields of their own for as long as they are on the stage, since password
 * managers look for them before the player taps. These take the taps themselves, but the input shows the text meanwhile.
 */
export class PageField {
  private static current: PageField | null = null;
  private static readonly offered = new Map<UiInput, PageField>();

  private constructor(
    private readonly input: UiInput,
    private readonly field: Field,
  ) {
    if (field instanceof HTMLInputElement) field.type = input.password ? 'password' : 'text';
    field.autocomplete = input.autofill;
    field.name = input.autofill === 'off' ? '' : input.autofill;
    field.value = input.text;
    field.addEventListener('input', this.typed);
    field.addEventListener('compositionend', this.typed);
    engine.frame.late.add(this.follow);
    this.follow();
    field.style.display = 'block';
  }

  static get covers(): boolean {
    return typeof document !== 'undefined';
  }

  static open(input: UiInput): void {
    if (!this.covers) return;
    this.current?.close();
    const shared = () => (input.lines ? (fields.many ??= make('textarea')) : (fields.one ??= make('input')));
    this.current = this.offered.get(input) ?? new PageField(input, shared());
    this.current.begin();
  }

  static close(input: UiInput): void {
    if (this.current?.input === input) this.current.close();
  }

  static update(input: UiInput): void {
    const field = (this.current?.input === input ? this.current : this.offered.get(input))?.field;
    if (field && field.value !== input.text) field.value = input.text;
  }

  static offer(input: UiInput): void {
    if (!this.covers || this.offered.has(input)) return;
    if (!form) {
      form = document.createElement('form');
      form.addEventListener('submit', event => event.preventDefault());
      document.body.append(form);
    }
    const field = make('input', form);
    field.tabIndex = -1;
    field.style.opacity = '0';
    field.addEventListener('focus', () => input.focus());
    this.offered.set(input, new PageField(input, field));
  }

  static withdraw(input: UiInput): void {
    const offered = this.offered.get(input);
    this.offered.delete(input);
    offered?.remove();
    offered?.field.remove();
  }

  static submit(): void {
    form?.requestSubmit?.(); // not in the oldest browsers, which may ask by themselves
  }

  begin(): void {
    const { field } = this;
    field.addEventListener('blur', this.left);
    field.addEventListener('keydown', this.pressed);
    document.addEventListener('pointerdown', this.touched, true);
    field.style.opacity = '1';
    field.focus();
    field.setSelectionRange(field.value.length, field.value.length);
  }

  close(): void {
    const { field, input } = this;
    PageField.current = null;
    field.removeEventListener('blur', this.left);
    field.removeEventListener('keydown', this.pressed);
    document.removeEventListener('pointerdown', this.touched, true);
    field.blur();
    if (PageField.offered.has(input)) field.style.opacity = '0';
    else this.remove();
  }

  private remove(): void {
    this.field.removeEventListener('input', this.typed);
    this.field.removeEventListener('compositionend', this.typed);
    engine.frame.late.remove(this.follow);
    this.field.style.display = 'none';
  }

  /** Ignores text that an input method is still composing. */
  private readonly typed = (event: Event): void => {
    if ((event as InputEvent).isComposing) return;
    this.input.edit(this.field.value);
  };

  private readonly pressed = (event: Event): void => {
    const { key, isComposing, keyCode, shiftKey } = event as KeyboardEvent;
    if (isComposing || keyCode === COMPOSING) return;
    if (key === 'Escape' || (key === 'Enter' && !this.input.lines)) this.input.blur(key === 'Escape');
    if (key === 'Enter') this.input.submit();
    if (key !== 'Tab') return;
    event.preventDefault(); // the page has no other field to go to
    this.input.focusNext(shiftKey);
  };

  /** Where only the window has lost the focus, the field gets it back together with the window. */
  private readonly left = (): void => {
    if (document.activeElement !== this.field) this.input.blur();
  };

  private readonly touched = (event: Event): void => {
    if (event.target !== this.field) this.input.blur();
  };

  private readonly follow = (): void => {
    const { screen } = engine;
    const { input, field } = this;
    const box = input.rectTo(null);
    const top = screen.frame.height - screen.bottom - screen.size.height * screen.scale;
    const { r, g, b } = input.color;
    const color = `rgb(${r},${g},${b})`;
    const px = (value: number) => `${value * screen.scale}px`;
    Object.assign(field.style, {
      left: `${screen.left + box.x * screen.scale}px`,
      top: `${top + box.y * screen.scale}px`,
      width: px(box.width),
      height: px(box.height),
      fontSize: px((input.fontSize * box.height) / (input.height || 1)),
      textAlign: input.align,
      webkitTextFillColor: color,
      caretColor: color,
      pointerEvents: input.focused || takesTap(input, box) ? 'auto' : 'none',
    });
  };
}

/** Where a screen covers it, the tap is for that. */
function takesTap(input: UiInput, { x, y, width, height }: Rect): boolean {
  const [middleX, middleY] = [x + width / 2, y + height / 2];
  return input.enabled && uiTouch.objectAt(middleX, middleY) === input && !uiTouch.hitsNew(middleX, middleY);
}

/** Clipped to the text, the colours that browsers give to what they have filled in are not seen. */
function make<Tag extends 'input' | 'textarea'>(tag: Tag, parent = document.body): HTMLElementTagNameMap[Tag] {
  const field = document.createElement(tag);
  field.style.cssText =
    'position:fixed;display:none;box-sizing:border-box;margin:0;padding:0;border:0;outline:0;resize:none;background:transparent;-webkit-background-clip:text;background-clip:text;font-family:sans-serif;line-height:1.25';
  parent.append(field);
  return field;
}

import type { MiniGameRuntime } from '#src/engine/minigame/MiniGameRuntime';
import type { TypingField } from './TypingField';
import type { UiInput } from './UiInput';

/** The host's keyboard requires a maximum length, so this stands for no limit. */
const ANY_LENGTH = 1000;

/** A mini-game host's keyboard, which shows the text above itself. */
export class KeyboardField implements TypingField {
  readonly covers = false;
  private current: UiInput | null = null;
  /** The keyboard's current text. */
  private text = '';
  /** Set when we closed the keyboard ourselves, so that its close event is ignored. */
  private closing = false;

  constructor(private host: MiniGameRuntime) {
    host.onKeyboardInput(({ value }) => {
      this.text = value;
      this.current?.edit(value);
    });
    host.onKeyboardConfirm(() => {
      const input = this.current;
      if (!input || input.lines) return;
      input.blur();
      input.submit();
    });
    host.onKeyboardComplete(() => {
      const input = this.current;
      if (this.closing || !input) this.closing = false;
      else {
        this.current = null; // there is nothing left to close
        input.blur();
      }
    });
  }

  open(input: UiInput): void {
    this.current?.blur();
    this.current = input;
    this.text = input.text;
    this.host.showKeyboard({
      defaultValue: input.text,
      maxLength: input.maxLength || ANY_LENGTH,
      multiple: input.lines,
      confirmHold: input.lines,
      confirmType: 'done',
    });
  }

  close(input: UiInput): void {
    if (input !== this.current) return;
    this.current = null;
    this.closing = true;
    this.host.hideKeyboard({});
  }

  update(input: UiInput): void {
    if (input !== this.current || input.text === this.text) return;
    this.text = input.text;
    this.host.updateKeyboard({ value: input.text });
  }
}

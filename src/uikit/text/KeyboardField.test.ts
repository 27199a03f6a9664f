/*
 * Drives real inputs through `KeyboardField` with a fake host keyboard. Hiding the fake only
 * counts a closing, and `tell` delivers the close events later, so the test can place them after
 * another field has opened.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { MiniGameRuntime } from '#src/engine/minigame/MiniGameRuntime';
import { UiInput } from '#src/uikit';
import { KeyboardField } from '#src/uikit/text/KeyboardField';
import { Stage } from '#test/stage';

/**
 * The field is static and shared by all inputs, so the original is kept here and put back after
 * the test.
 */
const { field } = UiInput;
let stage: Stage;
afterEach(() => {
  UiInput.field = field;
  vi.unstubAllGlobals();
  stage.close();
});

/** A keyboard that tells of its going a little later, as the mini-game host's does. */
class Keyboard {
  /** null while there is none. */
  text: string | null = null;
  private heard: Record<string, (event?: { value: string }) => void> = {};
  /**
   * Closings that the game has not heard of yet.
   */
  private gone = 0;

  readonly host = {
    showKeyboard: ({ defaultValue }) => void (this.text = defaultValue),
    updateKeyboard: ({ value }) => void (this.text = value),
    hideKeyboard: () => this.hide(),
    onKeyboardInput: hear => void (this.heard.input = hear as () => void),
    onKeyboardConfirm: hear => void (this.heard.confirm = hear),
    onKeyboardComplete: hear => void (this.heard.complete = hear),
  } as Partial<MiniGameRuntime> as MiniGameRuntime;

  type(text: string): void {
    this.text = text;
    this.heard.input!({ value: text });
  }
  confirm(): void {
    this.heard.confirm!();
  }
  hide(): void {
    // A keyboard that is already gone must not report a second closing.
    if (this.text === null) return;
    this.text = null;
    this.gone += 1;
  }
  /** The game hears of what went. */
  tell(): void {
    while (this.gone > 0) {
      this.gone -= 1;
      this.heard.complete!();
    }
  }
}

test('an input follows the keyboard, from one field to the next and to its end', () => {
  stage = new Stage();
  const keyboard = new Keyboard();
  UiInput.field = new KeyboardField(keyboard.host);
  vi.stubGlobal('document', {}); // some hosts have one
  const [name, word] = [0, 1].map(() => stage.root.addChild(new UiInput())) as [UiInput, UiInput];
  name.maxLength = 3;

  name.focus();
  // The edit is cut to "abc", which differs from the "abcd" the keyboard reported, so the shorter
  // text is sent back to it.
  keyboard.type('abcd');
  expect([name.text, name.label.string, keyboard.text]).toEqual(['abc', 'abc', 'abc']);
  // Opening the second field blurs the first, which hides its keyboard and leaves one close event
  // pending.
  word.focus();
  keyboard.tell(); // of the first field's keyboard, when the second has its own
  expect([name.focused, word.focused, keyboard.text]).toEqual([false, true, '']);
  keyboard.type('tea');
  keyboard.confirm();
  keyboard.tell();
  expect([word.text, word.focused, keyboard.text]).toEqual(['tea', false, null]);

  word.focus();
  keyboard.hide(); // by the player
  // This close was not asked for by the game, so it takes the focus away; the input must still be
  // able to open the keyboard again afterwards.
  keyboard.tell();
  expect(word.focused).toBe(false);
  word.focus();
  expect([word.focused, keyboard.text]).toEqual([true, 'tea']);
});

import type { UiInput } from './UiInput';

/** Where the player types what an input of the game then shows; one at a time. */
export interface TypingField {
  /** Whether it lies over the input, which then draws no text of its own. */
  readonly covers: boolean;
  open(input: UiInput): void;
  close(input: UiInput): void;
  /** Code has set another text while the player types. */
  update(input: UiInput): void;
}

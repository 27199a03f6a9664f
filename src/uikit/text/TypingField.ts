import type { UiInput } from './UiInput';

/** Where the player types what an input of the game then shows; one at a time. */
export interface TypingField {
  /** Whether it lies over the input, which then draws no text of its own. */
  readonly covers: boolean;
  open(input: UiInput): void;
  close(input: UiInput): void;
  /** Code has set another text while the player types. */
  update(input: UiInput): void;
  /** An input that the device may fill in is on the stage; until it is withdrawn. */
  offer?(input: UiInput): void;
  withdraw?(input: UiInput): void;
  /** What these inputs hold has been accepted: the device may keep it. */
  submit?(): void;
}

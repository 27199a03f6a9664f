/**
 * The start-up view: a progress bar, a status line and, after an error, a prompt. This class only holds the state;
 * subclasses draw it.
 */
export class BootView {
  shown = false;
  /** Of the bar's front, in units of the design. */
  width = 0;
  desc = '';
  /** An error message, and the action of the button below it. */
  trouble: { text: string; again: () => void } | null = null;

  /** Called after every change. */
  draw(): void {}
}

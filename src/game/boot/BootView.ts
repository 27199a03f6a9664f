/**
 * What the player sees before there are any screens: a bar, a sentence under it, and in trouble a question. This one
 * only remembers it; in browsers the page itself draws it.
 */
export class BootView {
  shown = false;
  /** Of the bar's front, in units of the design. */
  width = 0;
  desc = '';
  /** Something went wrong, and what the button under the sentence does. */
  trouble: { text: string; again: () => void } | null = null;

  /** Called after every change. */
  draw(): void {}
}

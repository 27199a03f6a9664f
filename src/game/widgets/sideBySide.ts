import type { UiText } from '#src/uikit';

const GAP = 8;

/** Moves a line's texts together, each as wide as its words; from the first one's place, or around a middle. */
export function sideBySide(texts: readonly UiText[], middle?: number): void {
  for (const text of texts) text.fit = 'both';
  const total = texts.reduce((sum, text) => sum + text.width + GAP, -GAP);
  let x = middle === undefined ? texts[0]!.x : middle - total / 2;
  for (const text of texts) {
    text.x = x;
    x += text.width + GAP;
  }
}

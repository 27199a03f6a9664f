const LINE_LENGTH = 20;
const PAGE_LINES = 14;

const chunks = <T>(items: readonly T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, i) => items.slice(i * size, (i + 1) * size));

/** Cuts a biography into pages of lines. Spaces and blank lines vanish. */
export function storyPages(story: string): string[][] {
  const paragraphs = story.replaceAll(' ', '').split('\n');
  const lines = paragraphs.flatMap(text => chunks(Array.from(text), LINE_LENGTH).map(line => line.join('')));
  return chunks(lines, PAGE_LINES);
}

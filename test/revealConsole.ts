// Also runs in the gallery's page.
import { engine } from '#src/engine';

/** Makes the log console's gesture: one finger stays down while others are added up to each of the counts. */
export function revealConsole(counts: readonly number[] = [5, 3, 6, 3, 5, 3, 6, 3]): void {
  const down = (id: number) => engine.input.begin(id, 300 + id, 2);
  // Moved away first, so that letting go taps nothing.
  const up = (id: number) => engine.input.end(id, 300 + id, -50);
  down(0);
  for (const count of counts) {
    for (let id = 1; id < count; id++) down(id);
    for (let id = 1; id < count; id++) up(id);
  }
  up(0);
}

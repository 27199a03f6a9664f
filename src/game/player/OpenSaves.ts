/**
 * Saves without an answer yet. The player sees at once what he saved last; the answer to an earlier save must not bring
 * that one back.
 */
export class OpenSaves {
  private readonly open = new Map<string, number>();

  sent(key: string): void {
    this.open.set(key, (this.open.get(key) ?? 0) + 1);
  }

  /** Whether no later save waits for its answer. */
  answered(key: string): boolean {
    const left = (this.open.get(key) ?? 1) - 1;
    if (left) this.open.set(key, left);
    else this.open.delete(key);
    return !left;
  }

  /** What was saved last may be what the server refused: everything has to be asked for again. */
  clear(): void {
    this.open.clear();
  }
}

/** Numbers fingers from 0. The platforms' own ids may grow without end. */
export class Fingers {
  private ids: (number | undefined)[] = [];

  down(id: number): number {
    this.up(id);
    const free = this.ids.indexOf(undefined);
    const finger = free < 0 ? this.ids.length : free;
    this.ids[finger] = id;
    return finger;
  }

  /** -1 for one that never came down. */
  of(id: number): number {
    return this.ids.indexOf(id);
  }

  up(id: number): number {
    const finger = this.of(id);
    if (finger >= 0) this.ids[finger] = undefined;
    return finger;
  }
}

/** Maps the platform's touch ids, which may grow without limit, to small numbers from 0. */
export class Fingers {
  private ids: (number | undefined)[] = [];

  down(id: number): number {
    this.up(id);
    const free = this.ids.indexOf(undefined);
    const finger = free < 0 ? this.ids.length : free;
    this.ids[finger] = id;
    return finger;
  }

  /** Returns -1 for an unknown touch id. */
  of(id: number): number {
    return this.ids.indexOf(id);
  }

  up(id: number): number {
    const finger = this.of(id);
    if (finger >= 0) this.ids[finger] = undefined;
    return finger;
  }
}

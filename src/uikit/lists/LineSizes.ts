/**
 * The positions of a list's lines. Every line has the default size until it is measured. The differences are kept in a
 * binary indexed tree (`sums`), so a lookup takes logarithmic time.
 */
export class LineSizes {
  count = 0;
  private usual = 1;
  /** Between two lines. */
  gap = 0;
  /** The capacity in lines; a power of two. */
  private room = 0;
  private own = new Float64Array();
  private sums = new Float64Array();

  /** Resets all lines to the default size. */
  reset(usual: number, gap: number): void {
    this.usual = Math.max(1, usual);
    this.gap = gap;
    this.room = 0;
  }

  get total(): number {
    return this.count ? this.offset(this.count) - this.gap : 0;
  }

  size(line: number): number {
    return this.usual + (line < this.room ? this.own[line]! : 0);
  }

  /** Returns the change in size. */
  setSize(line: number, size: number): number {
    const change = size - this.size(line);
    if (!change) return 0;
    if (line >= this.room) this.makeRoom();
    this.own[line]! += change;
    for (let i = line + 1; i <= this.room; i += i & -i) this.sums[i]! += change;
    return change;
  }

  offset(line: number): number {
    let sum = line * (this.usual + this.gap);
    for (let i = Math.min(line, this.room); i > 0; i -= i & -i) sum += this.sums[i]!;
    return sum;
  }

  /** The line at a place; the nearest where there is none. */
  at(place: number): number {
    let left = Math.max(0, place);
    let line = 0;
    const step = this.usual + this.gap;
    for (let half = this.room; half > 0; half >>= 1) {
      const length = half * step + (line + half <= this.room ? this.sums[line + half]! : Infinity);
      if (length > left) continue;
      left -= length;
      line += half;
    }
    if (line === this.room) line += Math.floor(left / step);
    return Math.max(0, Math.min(line, this.count - 1));
  }

  private makeRoom(): void {
    const { own } = this;
    const kept = this.room;
    this.room = 2 ** Math.ceil(Math.log2(Math.max(16, this.count)));
    this.own = new Float64Array(this.room);
    this.own.set(own.subarray(0, kept));
    this.sums = new Float64Array(this.room + 1);
    for (let i = 1; i <= this.room; i++) {
      this.sums[i]! += this.own[i - 1]!;
      const parent = i + (i & -i);
      if (parent <= this.room) this.sums[parent]! += this.sums[i]!;
    }
  }
}

import { engine } from '#src/engine';
import { readFrame } from '#src/framework/network/gameFrame';

/** In seconds; for a server that never answers. */
export const LONGEST_WAIT = 10;

interface Open {
  /** Any of these packets answers it. */
  answers: readonly number[];
  frame: Uint8Array;
  /** It claims or decides all at once. */
  isForAll: boolean;
  since: number;
}

/** The requests that are under way, of those that may be sent once only until they are answered. */
export class OpenRequests {
  private open: Open[] = [];

  /** False while an equal one is unanswered, or one of its kind that is for all. */
  add(answers: readonly number[], frame: Uint8Array, isForAll: boolean): boolean {
    this.forgetOld();
    const covers = (other: Open) => other.isForAll && idOf(other.frame) === idOf(frame);
    if (this.open.some(other => covers(other) || isSame(other.frame, frame))) return false;
    this.open.push({ answers, frame, isForAll, since: engine.frame.time });
    return true;
  }

  /** Answers come in the order of the requests, so it is the oldest that has its answer. */
  answered(packetId: number): void {
    this.close(({ answers }) => answers.includes(packetId));
  }

  refused(packetId: number): void {
    this.close(({ frame }) => idOf(frame) === packetId);
  }

  clear(): void {
    this.open = [];
  }

  /** Whether a request with one of these ids waits, whatever it asks for. */
  has(packetIds: readonly number[]): boolean {
    this.forgetOld();
    return this.open.some(({ frame }) => packetIds.includes(idOf(frame)));
  }

  get isEmpty(): boolean {
    this.forgetOld();
    return !this.open.length;
  }

  /** How long the oldest has waited, in seconds; 0 without any. */
  get waited(): number {
    this.forgetOld();
    return this.open.length ? engine.frame.time - this.open[0]!.since : 0;
  }

  private close(isMeant: (request: Open) => boolean): void {
    const index = this.open.findIndex(isMeant);
    if (index >= 0) this.open.splice(index, 1);
  }

  private forgetOld(): void {
    const { time } = engine.frame;
    this.open = this.open.filter(({ since }) => time - since < LONGEST_WAIT);
  }
}

const idOf = (frame: Uint8Array): number => readFrame(frame)!.packetId;
const isSame = (a: Uint8Array, b: Uint8Array): boolean => a.length === b.length && a.every((byte, i) => byte === b[i]);

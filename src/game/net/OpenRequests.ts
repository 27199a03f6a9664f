import { engine } from '#src/engine';
import { readFrame } from '#src/framework/network/gameFrame';

/**
 * For how many seconds the player is kept waiting for an answer. By then a dead line has been replaced, so it is the
 * server that does not answer.
 */
export const LONGEST_WAIT = 20;

interface Open {
  /** Any of these packets answers it. */
  answers: readonly number[];
  frame: Uint8Array;
  /** It claims or decides all at once. */
  isForAll: boolean;
  since: number;
}

/**
 * The requests that are under way, of those that may be sent once only until they are answered or the line is replaced.
 * However long that takes, the server may have carried them out.
 */
export class OpenRequests {
  private open: Open[] = [];

  /** False while an equal one is unanswered, or one of its kind that is for all. */
  add(answers: readonly number[], frame: Uint8Array, isForAll: boolean): boolean {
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
    return this.open.some(({ frame }) => packetIds.includes(idOf(frame)));
  }

  /** Whether no answer is awaited any more. */
  get isEmpty(): boolean {
    return !this.awaited.length;
  }

  /** How long the oldest has been awaited, in seconds; 0 without any. */
  get waited(): number {
    const [oldest] = this.awaited;
    return oldest ? engine.frame.time - oldest.since : 0;
  }

  private get awaited(): Open[] {
    return this.open.filter(({ since }) => engine.frame.time - since < LONGEST_WAIT);
  }

  private close(isMeant: (request: Open) => boolean): void {
    const index = this.open.findIndex(isMeant);
    if (index >= 0) this.open.splice(index, 1);
  }
}

const idOf = (frame: Uint8Array): number => readFrame(frame)!.packetId;
const isSame = (a: Uint8Array, b: Uint8Array): boolean => a.length === b.length && a.every((byte, i) => byte === b[i]);

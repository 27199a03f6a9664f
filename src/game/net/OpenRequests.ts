import { engine } from '#src/engine';
import { type FViewModule, ModuleManager } from '#src/framework';
import { readFrame } from '#src/framework/network/gameFrame';
import { ANSWERS_TO, MAY_COME_UNASKED, PacketID } from './PacketID';

/**
 * For how many seconds the player is kept waiting for an answer. By then a dead line has been replaced, so it is the
 * server that does not answer.
 */
export const LONGEST_WAIT = 20;

interface Request {
  packetId: number;
  /** Any of these packets answers it. */
  answers: readonly number[];
  /** Spends, claims, fights or changes something. */
  isDeed: boolean;
  /** It claims or decides all at once. */
  isForAll: boolean;
  frame: Uint8Array;
  since: number;
  /** A question belongs to the screen on top. A deed belongs to the full screen: its panel may close before the answer. */
  from: FViewModule | undefined;
  /** Since when the player has waited for the screen that the answer opens. */
  awaitedSince: number;
  /** An answer has come that no older request awaited. */
  isAnswered: boolean;
  /** A packet that may be the answer has come, whoever was meant. */
  wasTold: boolean;
  /** The server has answered a heartbeat that was sent later. */
  isPassed: boolean;
}

/**
 * The requests that are under way, in the order in which they are answered. Nothing tells an answer from the same packet
 * sent unasked. So a deed that such a packet answers has a heartbeat sent behind it, and is over when both have come.
 */
export class OpenRequests {
  private open: Request[] = [];
  /** What the packet that is being handled answers; null where nobody asked for it. */
  private current: Request | null = null;

  /**
   * Whether an equal request is under way, or one of its kind that is for all: however long that takes, the server may have
   * carried it out.
   */
  covers(frame: Uint8Array): boolean {
    const { packetId } = readFrame(frame)!;
    return this.open.some(other => (other.isForAll && other.packetId === packetId) || isSame(other.frame, frame));
  }

  add(frame: Uint8Array, isForAll: boolean): void {
    const { packetId } = readFrame(frame)!;
    const isDeed = packetId in ANSWERS_TO;
    this.open.push({
      packetId,
      answers: [packetId, ...(ANSWERS_TO[packetId] ?? [])],
      isDeed,
      isForAll,
      frame,
      since: engine.frame.time,
      from: topScreen(isDeed),
      awaitedSince: -Infinity,
      isAnswered: false,
      wasTold: false,
      isPassed: false,
    });
  }

  answered(packetId: number): void {
    const able = this.open.filter(({ answers }) => answers.includes(packetId));
    const current = (this.current = able.find(({ isAnswered }) => !isAnswered) ?? able[0] ?? null);
    if (!current) return;
    current.isAnswered = true;
    for (const one of able) one.wasTold = true;
    if (packetId === PacketID.WS_MSG_HEART_BEAT) this.pass(current);
    this.open = this.open.filter(({ packetId: id, isAnswered, wasTold, isPassed }) =>
      MAY_COME_UNASKED.has(id) ? !(wasTold && isPassed) : !isAnswered,
    );
  }

  refused(packetId: number): void {
    this.current = this.open.find(one => one.packetId === packetId) ?? null;
    this.open = this.open.filter(one => one !== this.current);
  }

  clear(): void {
    this.open = [];
    this.current = null;
  }

  /** Whether a request with one of these ids waits, whatever it asks for. */
  has(packetIds: readonly number[]): boolean {
    return this.open.some(({ packetId, isAnswered }) => !isAnswered && packetIds.includes(packetId));
  }

  /** Whether a deed waits for its answer. */
  get isDeedAwaited(): boolean {
    return this.deedWaits.length > 0;
  }
  /** The answer will open a screen over the one on which the player still is. */
  get isScreenAwaited(): boolean {
    return this.screenWaits.length > 0;
  }
  /** For how many seconds the player has waited for a deed or a screen; 0 without any. */
  get waited(): number {
    return Math.max(0, ...this.deedWaits, ...this.screenWaits);
  }

  /** The answers to these questions open a screen. */
  await(packetIds: readonly number[]): void {
    const { time } = engine.frame;
    for (const one of this.open)
      if (packetIds.includes(one.packetId) && time - one.awaitedSince >= LONGEST_WAIT) one.awaitedSince = time;
  }

  /** Tells, also later, whether the player is still on the screen from which he asked. */
  get isOnTop(): () => boolean {
    const { current } = this;
    return () => !current || current.from === topScreen(current.isDeed, current.from);
  }

  /** What the server has passed over for so long gets no answer any more. */
  private pass(heartbeat: Request): void {
    for (const one of this.open.slice(0, this.open.indexOf(heartbeat))) one.isPassed = true;
    this.open = this.open.filter(({ since }) => heartbeat.since - since < LONGEST_WAIT);
  }

  private get deedWaits(): number[] {
    return waits(this.open.filter(({ isDeed, isAnswered }) => isDeed && !isAnswered).map(({ since }) => since));
  }
  private get screenWaits(): number[] {
    const stayedFor = this.open.filter(({ from, isDeed, isAnswered }) => !isAnswered && from === topScreen(isDeed));
    return waits(stayedFor.map(({ awaitedSince }) => awaitedSince));
  }
}

const waits = (starts: readonly number[]): number[] =>
  starts.map(start => engine.frame.time - start).filter(seconds => seconds < LONGEST_WAIT);

const isSame = (a: Uint8Array, b: Uint8Array): boolean => a.length === b.length && a.every((byte, i) => byte === b[i]);

/** What celebrates an earlier deed covers the screen on which the next was done, yet the player hasn't left it. */
const topScreen = (isFull: boolean, asker?: FViewModule): FViewModule | undefined =>
  ModuleManager.instance
    .getLayerModule()
    ?.findLast(
      screen =>
        screen.isShow() && (!isFull || (screen.hideOther() && (!asker || screen === asker || !screen.isMoment))),
    );

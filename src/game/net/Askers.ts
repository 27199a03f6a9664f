import { engine } from '#src/engine';
import { type FViewModule, ModuleManager } from '#src/framework';
import { LONGEST_WAIT } from './OpenRequests';

interface Asked {
  packetIds: readonly number[];
  isDeed: boolean;
  from: FViewModule | undefined;
  times: number;
  /** Since when the player has waited for the screen that the answer opens. */
  awaitedSince: number;
}

/**
 * From which screen each request was last sent, while it has no answer. A question belongs to the screen on top. A deed,
 * which spends, claims, fights or changes something, belongs to the full screen: its panel may close before the answer.
 */
export class Askers {
  private readonly open = new Map<number, Asked>();
  /** Who asked for the answer that is being handled; null where nobody did. */
  private current: Asked | null = null;

  /** `answers`: the packets of which one answers a deed. */
  asked(packetId: number, answers?: readonly number[]): void {
    const packetIds = [packetId, ...(answers ?? [])];
    const isDeed = !!answers;
    const { times = 0, awaitedSince = -Infinity } = this.open.get(packetId) ?? {};
    const asked = { packetIds, isDeed, from: topScreen(isDeed), times: times + 1, awaitedSince };
    for (const id of packetIds) this.open.set(id, asked);
  }

  answered(packetId: number): void {
    const asked = (this.current = this.open.get(packetId) ?? null);
    if (asked && !--asked.times) for (const id of asked.packetIds) this.open.delete(id);
  }

  has(packetId: number): boolean {
    return this.open.has(packetId);
  }

  /** The answer to this question opens a screen. */
  await(packetId: number): void {
    const asked = this.open.get(packetId);
    if (asked && waitOf(asked) >= LONGEST_WAIT) asked.awaitedSince = engine.frame.time;
  }

  /** For how many seconds the player has waited for a screen, on the one from which he asked. */
  get waited(): number {
    return Math.max(0, ...this.waits);
  }
  get isScreenAwaited(): boolean {
    return this.waits.length > 0;
  }

  private get waits(): number[] {
    const stayedFor = [...this.open.values()].filter(({ from, isDeed }) => from === topScreen(isDeed));
    return stayedFor.map(waitOf).filter(seconds => seconds < LONGEST_WAIT);
  }

  clear(): void {
    this.open.clear();
    this.current = null;
  }

  /** Tells, also later, whether the player is still on the screen from which he asked. */
  get isOnTop(): () => boolean {
    const { current } = this;
    return () => !current || current.from === topScreen(current.isDeed, current.from);
  }
}

const waitOf = ({ awaitedSince }: Asked): number => engine.frame.time - awaitedSince;

/** What celebrates an earlier deed covers the screen on which the next was done, yet the player hasn't left it. */
const topScreen = (isFull: boolean, asker?: FViewModule): FViewModule | undefined =>
  ModuleManager.instance
    .getLayerModule()
    ?.findLast(
      screen =>
        screen.isShow() && (!isFull || (screen.hideOther() && (!asker || screen === asker || !screen.isMoment))),
    );

import { type FViewModule, ModuleManager } from '#src/framework';

interface Asked {
  packetIds: readonly number[];
  isDeed: boolean;
  from: FViewModule | undefined;
  times: number;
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
    const times = (this.open.get(packetId)?.times ?? 0) + 1;
    const asked = { packetIds, isDeed, from: topScreen(isDeed), times };
    for (const id of packetIds) this.open.set(id, asked);
  }

  answered(packetId: number): void {
    const asked = (this.current = this.open.get(packetId) ?? null);
    if (asked && !--asked.times) for (const id of asked.packetIds) this.open.delete(id);
  }

  clear(): void {
    this.open.clear();
    this.current = null;
  }

  get isOnTop(): boolean {
    return !this.current || this.current.from === topScreen(this.current.isDeed);
  }
}

const topScreen = (isFull: boolean): FViewModule | undefined =>
  ModuleManager.instance.getLayerModule()?.findLast(screen => screen.isShow() && (!isFull || screen.hideOther()));

import { type FViewModule, ModuleManager } from '#src/framework';

/** From which screen each question was last asked, while it has no answer. */
export class Askers {
  private readonly open = new Map<number, { screen: FViewModule | undefined; times: number }>();
  /** Who asked for the answer that is being handled; null where nobody did. */
  private current: FViewModule | undefined | null = null;

  asked(packetId: number): void {
    this.open.set(packetId, { screen: topScreen(), times: (this.open.get(packetId)?.times ?? 0) + 1 });
  }

  answered(packetId: number): void {
    const question = this.open.get(packetId);
    this.current = question ? question.screen : null;
    if (question && !--question.times) this.open.delete(packetId);
  }

  clear(): void {
    this.open.clear();
    this.current = null;
  }

  get isOnTop(): boolean {
    return this.current === null || this.current === topScreen();
  }
}

const topScreen = (): FViewModule | undefined =>
  ModuleManager.instance.getLayerModule()?.findLast(screen => screen.isShow());

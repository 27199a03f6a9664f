import type { Skeleton } from '#src/engine';
import { JTimer, mtrace } from '#src/framework';
import type { UiSkeleton } from '#src/uikit';
import { mspineUtil } from './SpineUtil';

export interface SpAniQueueStep {
  target: UiSkeleton;
  bundle: string;
  spPath: string;
  aniName: string;
  /** With the step's index, at its end. */
  callback?: (index: number) => void;
  loadCallback?: (figure: Skeleton) => void;
}

export interface SpAniQueueData {
  spAnis: SpAniQueueStep[];
  /** Seconds from step to step; where absent or -1, each waits for the end of the one before. */
  interval?: number;
  /** The next to start. */
  playingIndex?: number;
  /** After the last step. */
  callback?: (this: SpAniQueueData) => void;
}

const queues = new Map<string, SpAniQueueData>();
const keyOf = (module: string, key = ''): string => `${module}_${key}`;

function advance(name: string, queue: SpAniQueueData): void {
  const index = queue.playingIndex ?? 0;
  const step = queue.spAnis[index];
  if (!step) {
    queues.delete(name);
    return queue.callback?.();
  }
  queue.playingIndex = index + 1;
  // A stopped queue ignores its steps' completions, even if a new queue has taken its name.
  const end = () => {
    if (queues.get(name) !== queue || queue.playingIndex !== index + 1) return;
    step.callback?.(index);
    if (queues.get(name) === queue) advance(name, queue);
  };
  const { interval = -1 } = queue;
  if (interval >= 0) new JTimer().timeOut(queue, interval, end);
  mspineUtil.setSpine(step.bundle, step.spPath, step.target, step.aniName, false, figure => {
    if (interval < 0) figure.onComplete = end;
    step.loadCallback?.(figure);
  });
}

/** Queues of figure animations. Screen names and keys must not contain an underscore. */
export const spineQueues = {
  playSpAniQueue(module: string, key: string | undefined, queue: SpAniQueueData): void {
    if (!module) return mtrace.warn('playSpAniQueue error module is null!!');
    const name = keyOf(module, key);
    // A screen that was disposed while its queue played, as a reconnect does, leaves the queue behind.
    const isPlaying = queues.get(name)?.spAnis.every(({ target }) => !target.disposed);
    if (isPlaying) return mtrace.warn(`aniQueueMap already has cache the same key : ${name}`);
    if (!queue?.spAnis) return mtrace.warn('queueData is invalid !!');
    queue.playingIndex ??= 0;
    queues.set(name, queue);
    advance(name, queue);
  },

  /** Cancels the next step. The current one plays to its end without a callback. */
  stopSpAniQueue(module: string, key?: string, runCallback = false): void {
    if (!module) return mtrace.warn('stopSpAniQueue error module is null!!');
    const name = keyOf(module, key);
    const queue = queues.get(name);
    if (!queue) return;
    queues.delete(name);
    const next = queue.spAnis[queue.playingIndex ?? 0]?.target;
    if (next && !next.disposed) next.clear();
    if (runCallback) queue.callback?.();
  },

  stopModuleSpAniQueues(module: string): void {
    if (!module) return mtrace.warn('stopModuleSpAniQueues error module is null!!');
    for (const name of [...queues.keys()])
      if (name.startsWith(keyOf(module))) spineQueues.stopSpAniQueue(module, name.split('_')[1]);
  },
};

// What a request has completed is told in one message, so that the client shows the tips one after another.
import { PacketID } from '#src/game/net/PacketID';
import type { TaskCompletionTip } from '#src/gen/fields';
import type { Feature } from '../../core/Feature';
import type { Player } from '../../core/Player';

/** More than these would keep the player's view covered for too long. */
const MOST_TIPS = 3;

const waiting = new WeakMap<Player, TaskCompletionTip[]>();

/** `taskType` is a row of `task_completetips`. */
export function addTip(player: Player, taskType: number, taskDesc: string): void {
  waiting.set(player, [...(waiting.get(player) ?? []), { taskType, taskDesc }]);
}

export const feature: Feature = {
  after: ['task/tasks', 'task/achievements'],
  afterRequest(player) {
    const tips = waiting.get(player)?.slice(0, MOST_TIPS);
    if (tips) player.push(PacketID.WS_MSG_TASK_TIPS, { tips });
    waiting.delete(player);
  },
};

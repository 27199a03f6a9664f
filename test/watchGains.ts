import { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { COUNTED } from '#server/features/untoldGains';
import { engine } from '#src/engine';
import { screenOf } from '#src/framework';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import { UiObject } from '#src/uikit';
import type { PlayedGame } from './playedGame';
import { shownIn } from './touch';

interface Gain {
  packetId: number;
  /** Whatever stands for it in a screen's data: the item, the hero whom it brings, its name. */
  signs: readonly unknown[];
  time: number;
  /** The items that were on the stage already. */
  cells: readonly string[];
}

/** What they give is named before it is asked for. */
const NAMED: readonly number[] = [PacketID.WS_MSG_STOP_AUTOBUY, PacketID.WS_MSG_JUNTO_DINNER_BANGGONG];
/** Levels of a screen's data that are searched. */
const DEPTH = 5;
/** Seconds until a gain shows at the latest, if nothing covers the town. */
const PATIENCE = 3;

let onGain: ((player: Player, itemId: number) => void) | null = null;
const { give } = Player.prototype;
Player.prototype.give = function (this: Player, ...args: Parameters<typeof give>) {
  const received = give.apply(this, args);
  for (const { itemId } of received) onGain?.(this, itemId);
  return received;
};

/**
 * Watches whether the player is told of what his requests bring him: by a screen or a line that is opened with it, or by
 * a new item on the stage. Gives the names of what was never told; ask when the player is back in the town.
 */
export function watchGains(game: PlayedGame): { look(): void; untold(): string[] } {
  const { answers } = game.server as unknown as { answers: Map<number, (player: Player, asked: object) => unknown> };
  let asking = 0;
  let pending: Gain[] = [];
  for (const [id, answer] of answers)
    answers.set(id, (player, asked) => {
      const before = asking;
      asking = player === game.player ? id : 0;
      try {
        return answer(player, asked);
      } finally {
        asking = before;
      }
    });
  onGain = (player, itemId) => {
    if (!asking || player !== game.player || NAMED.includes(asking) || COUNTED.includes(itemId)) return;
    const { ItemType, Param1, ItemName } = tables.row('item', 'ItemID', itemId);
    const signs = [itemId, ItemName, ItemType === ITEM_TYPE.ITEM_ROLE ? Param1 : itemId];
    pending.push({ packetId: asking, signs, time: engine.frame.time, cells: cellsOnStage() });
  };
  game.onOpen = data => void (pending = pending.filter(({ signs }) => !tells(data, signs)));
  return {
    look() {
      if (!pending.length) return;
      const cells = cellsOnStage();
      pending = pending.filter(
        gain => !cells.some(cell => cell.endsWith(`/${gain.signs[0]}`) && !gain.cells.includes(cell)),
      );
    },
    untold() {
      const due = pending.filter(({ time }) => engine.frame.time - time > PATIENCE);
      pending = pending.filter(gain => !due.includes(gain));
      return due.map(({ packetId, signs }) => `packet ${packetId} gave ${signs[1]}, and nothing on the screen told it`);
    },
  };
}

function tells(data: unknown, signs: readonly unknown[], depth = 0): boolean {
  if (typeof data === 'string') return data.includes(String(signs[1]));
  if (typeof data !== 'object' || !data) return signs.includes(data);
  if (data instanceof UiObject) return false;
  return depth < DEPTH && Object.values(data).some(part => tells(part, signs, depth + 1));
}

/** Each as "screen/item id". */
const cellsOnStage = (): string[] =>
  shownIn().flatMap(object => {
    const { itemId } = object as { itemId?: number };
    return itemId ? `${screenOf(object)?.moduleName}/${itemId}` : [];
  });

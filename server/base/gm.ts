// Commands for those who try things out, typed where the server runs or into the GM screen.
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import type { GameServer } from '../core/GameServer';
import type { Player } from '../core/Player';
import { Refusal, refuse } from '../core/Refusal';
import { tables } from '../core/Tables';
import { roadEnd, setLevel, setRoadNode, topLevel } from './character';

/** Parameters that were left out are empty. */
type Command = (player: Player, ...params: string[]) => void;

declare module '../core/Feature' {
  interface Feature {
    /** GM commands by their word. */
    gm?: Readonly<Record<string, Command>>;
  }
}

/** The client sends these by itself, so they are obeyed on any address. */
const CLIENT_COMMANDS = ['fightTest2', 'goldPay'];
const MOST_HOURS = 24 * 366;

/** Reads a command's parameter, or refuses. */
export function gmNumber(text: string | undefined, min: number, max: number): number {
  const value = text ? Number(text) : NaN;
  return Number.isInteger(value) && value >= min && value <= max ? value : refuse(`要一个 ${min} 到 ${max} 的整数`);
}

function run(player: Player, word: string, params: readonly string[]): void {
  const commands = new Map(player.game.features.flatMap(({ gm = {} }) => Object.entries(gm)));
  const command = commands.get(word) ?? refuse(`可用的命令：${[...commands.keys()].join(' ')}`);
  command(player, ...params);
}

/** Runs a typed line for the player who came in last, and tells for whom, or why not. */
export function runTyped(game: GameServer, line: string): string {
  const player = game.online.at(-1);
  if (!player) return 'nobody is in the game yet';
  const [word = '', ...params] = line.trim().split(/\s+/);
  const who = `${player.name} (${player.data.account})`;
  try {
    run(player, word, params);
  } catch (error) {
    if (error instanceof Refusal) return `${who}: ${error.message}`;
    throw error;
  }
  game.followUp(player);
  return `${who}: ${line.trim()}`;
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_GM]: (player, { cmd, para1, para2, para3, para4, para5 }) => {
      if (!player.game.obeysGm && !CLIENT_COMMANDS.includes(cmd)) refuse('这里不听 GM 命令');
      run(player, cmd, [para1, para2, para3, para4, para5]);
      player.push(PacketID.WS_MSG_GM, null);
    },
  },
  gm: {
    item(player, id, count) {
      const item = tables.find('item', 'ItemID', id) ?? refuse('没有这样东西');
      // Each piece of equipment is a stack of its own.
      const num = gmNumber(count || '1', 1, item.ItemType === ITEM_TYPE.EQUIP ? 999 : 100_000_000);
      player.give([{ itemId: item.ItemID, num }], mwinTypeConst.REWARD_ADMIN_GM_SEND);
    },
    level: (player, level) => setLevel(player, gmNumber(level, 1, topLevel())),
    node: (player, travelId) => setRoadNode(player, gmNumber(travelId, 1, roadEnd())),
    time: (player, hours, minutes) =>
      player.game.clock.forward(gmNumber(hours, 0, MOST_HOURS) * 3600 + gmNumber(minutes || '0', 0, 59) * 60),
  },
};

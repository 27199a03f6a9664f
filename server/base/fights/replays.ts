import { deflateSync, inflateSync } from 'fflate';
import protobuf from 'protobufjs';
import { PacketID } from '#src/game/net/PacketID';
import type { FightSC } from '#src/gen/fields';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import { refuse } from '../../core/Refusal';
import { freeId, SharedState } from '../../core/State';

const MOST_RECENT = 500;
const { base64 } = protobuf.util;

/** Fights by id, encoded and compressed: as JSON a few of them would outweigh the rest of the saved world. */
const replays = new SharedState(
  'replays',
  () => ({ nextId: 1, fights: {} as Record<string, string> }),
  saved => {
    const numbers = Object.keys(saved.fights).filter(id => Number(id));
    saved.nextId = freeId(saved.nextId, numbers);
  },
);

/**
 * Keeps a fight for replay and gives its id. Only the latest 500 stay, except those stored under a name, such as
 * "tower-12-first": these stay until the name is used again.
 */
export function storeFight(game: GameServer, info: FightSC, name?: string): string {
  const stored = replays.of(game);
  const id = name ?? String(stored.nextId);
  if (name === undefined) delete stored.fights[stored.nextId++ - MOST_RECENT];
  const bytes = deflateSync(game.protocol.encode('FightSC', info), { level: 1 });
  stored.fights[id] = base64.encode(bytes, 0, bytes.length);
  return id;
}

/** Refuses where the fight is no longer kept. */
export const storedFight = (game: GameServer, id: string): FightSC =>
  findFight(game, id) ?? refuse('这场的记录找不到了');

export function findFight(game: GameServer, id: string): FightSC | undefined {
  const { fights } = replays.of(game);
  if (!Object.hasOwn(fights, id)) return undefined;
  const text = fights[id]!;
  const bytes = new Uint8Array(base64.length(text));
  base64.decode(text, bytes, 0);
  return game.protocol.decode('FightSC', inflateSync(bytes)) as FightSC;
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_FIGHT_RECORD_REPLAY_MSG]: (player, { fightId, fightType }) => ({
      fightId,
      fightType,
      fightInfo: storedFight(player.game, fightId),
    }),
  },
};

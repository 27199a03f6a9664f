import { HandClock } from '#server/core/Clock';
import { GameServer } from '#server/core/GameServer';
import { Player } from '#server/core/Player';
import { Protocol } from '#server/core/Protocol';
import { Tables } from '#server/core/Tables';
import { socketPlatform } from '#src/framework/network/socketPlatform';
import { features } from '#src/gen/serverFeatures';
import { MemorySocket } from '#test/MemorySocket';

/** A game server inside this page, with one player. Every connection of the client leads to it. */
export async function openPageServer(account: string, _isVeteran: boolean) {
  const clock = new HandClock();
  const log: string[] = [];
  const server = new GameServer({
    clock,
    protocol: new Protocol('assets/Proto/all'),
    tables: new Tables('assets/JsonConfig/tables'),
    admits: () => true,
    log: (text, error) => void log.push(error ? `${text}: ${(error as Error).stack}` : text),
  });
  for (const feature of features) server.register(feature);
  server.skipsPrologue = true;
  const player = new Player({ id: '100001', account, name: '凌小七', since: clock.now(), parts: {} }, server);
  server.players.set(account, player);
  socketPlatform.open = (_url, events) => new MemorySocket(server, events);
  return { server, clock, player, log };
}

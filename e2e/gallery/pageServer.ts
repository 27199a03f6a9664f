import { HandClock } from '#server/core/Clock';
import { GameServer } from '#server/core/GameServer';
import { Protocol } from '#server/core/Protocol';
import { tables } from '#server/core/Tables';
import { socketPlatform } from '#src/framework/network/socketPlatform';
import { MemorySocket } from '#test/standIns/MemorySocket';

/** The texts of the files that the game server reads, by name. */
export interface ServerSources {
  schemas: Record<string, string>;
  tables: Record<string, string>;
}

/** A game server inside this page. Every connection of the client leads to it. */
export function openPageServer(sources: ServerSources): { server: GameServer; clock: HandClock; log: string[] } {
  tables.readFrom(table => sources.tables[table]);
  const clock = new HandClock();
  const log: string[] = [];
  const server = new GameServer({
    clock,
    protocol: new Protocol(Object.values(sources.schemas)),
    loginFault: () => undefined,
    log: (text, error) => void log.push(error ? `${text}: ${(error as Error).stack}` : text),
  });
  socketPlatform.open = (_url, events) => new MemorySocket(server, events);
  return { server, clock, log };
}

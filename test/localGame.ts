import fs from 'node:fs';
import { HandClock } from '#server/core/Clock';
import { LocalServer } from '#server/core/network/LocalServer';
import { engine } from '#src/engine';
import { socketPlatform } from '#src/framework/network/socketPlatform';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { PACKET_PACKAGE, PACKETID_2_PROTO } from '#src/game/net/PacketID';
import { MemorySocket } from './standIns/MemorySocket';

const SCHEMAS = 'assets/Proto/all';

/** Fills the client's registry as its start does. */
export function loadSchemas(): void {
  if (ProtoManager.proto_packages.size) return;
  const texts = fs.readdirSync(SCHEMAS).map(name => ({ name, text: fs.readFileSync(`${SCHEMAS}/${name}`, 'utf8') }));
  ProtoManager.initAllProto(texts, PACKETID_2_PROTO, PACKET_PACKAGE);
}

export interface LocalGame {
  server: LocalServer;
  clock: HandClock;
  /** The faults that the server has logged. */
  log: string[];
  /** Moves the server's time and the client's frames. */
  run(seconds: number): void;
  /** Registers an account if need be and logs it in at the account service. */
  login(account: string): Promise<string>;
}

/** A local server in this process. From now on every connection of the client leads to it. */
export async function openLocalGame(): Promise<LocalGame> {
  loadSchemas();
  const clock = new HandClock();
  const log: string[] = [];
  const server = await LocalServer.open({
    clock,
    passwordCost: 2,
    log: (text, error) => void log.push(error ? `${text}: ${String(error)}` : text),
  });
  socketPlatform.open = (_url, events) => new MemorySocket(server.game, events);
  return {
    server,
    clock,
    log,
    run(seconds) {
      for (let left = seconds; left > 1e-9; left -= 0.1) {
        clock.advance(Math.min(left, 0.1));
        engine.frame.step(Math.min(left, 0.1));
      }
    },
    async login(account) {
      await server.accounts.call('/user/register', { username: account, password: '1' });
      const reply = await server.accounts.call('/user/login', { username: account, password: '1' });
      return reply!.data!.token as string;
    },
  };
}

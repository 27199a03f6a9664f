import type { GameServer } from '#server/core/GameServer';
import type { Player } from '#server/core/Player';
import { readFrame, writeFrame } from '#src/framework/network/gameFrame';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { PacketID, type PacketId, type Reply, type Request } from '#src/game/net/PacketID';
import type { LocalGame } from './localGame';

/** With the server's sentence. */
export class Refused extends Error {}

/** Most pushes are never looked at. */
const read = (packetId: number, body: Uint8Array): object => ProtoManager.decodeBytes2Msg(packetId, body);

/** A player without a client, who talks to the server in packets: the second player of a test, or a dishonest one. */
export class Guest {
  private received: { packetId: number; refused: boolean; body: Uint8Array }[] = [];
  private line: ReturnType<GameServer['open']>;

  private constructor(
    private server: GameServer,
    readonly account: string,
  ) {
    this.line = server.open({ send: bytes => this.receive(bytes), close: () => {}, cut: () => {} });
  }

  static async join(local: LocalGame, account: string): Promise<Guest> {
    return Guest.logIn(local.server.game, account, await local.login(account));
  }

  static logIn(server: GameServer, account: string, token: string): Guest {
    const guest = new Guest(server, account);
    guest.ask(PacketID.WS_MSG_LOGIN, { userName: account, token });
    return guest;
  }

  /** As the server keeps it. */
  get player(): Player {
    return this.server.players.get(this.account)!;
  }

  /** For requests that get no reply of their own. Throws the server's sentence where it refuses. */
  send<Id extends PacketId>(packetId: Id, fields?: Request<Id>): Reply<Id> | undefined {
    const before = this.received.length;
    const body = ProtoManager.encodeMsg2Bytes(packetId, fields);
    if (!body) throw new Error(`these fields make no request ${packetId}: ${JSON.stringify(fields)}`);
    this.line.receive(writeFrame(packetId, body));
    const reply = this.received.slice(before).findLast(one => one.packetId === packetId);
    if (!reply) return undefined;
    if (reply.refused) throw new Refused((read(PacketID.WS_MSG_ERR, reply.body) as { message: string }).message);
    return read(packetId, reply.body) as Reply<Id>;
  }

  /** Gives the reply. Throws the server's sentence where it refuses. */
  ask<Id extends PacketId>(packetId: Id, fields?: Request<Id>): Reply<Id> {
    const reply = this.send(packetId, fields);
    if (!reply) throw new Error(`no reply to packet ${packetId}`);
    return reply;
  }

  /** All that has arrived under this id, replies and pushes alike. */
  got<Id extends PacketId>(packetId: Id): Reply<Id>[] {
    const answers = this.received.filter(one => one.packetId === packetId && !one.refused);
    return answers.map(({ body }) => read(packetId, body) as Reply<Id>);
  }

  leave(): void {
    this.line.closed();
  }

  private receive(bytes: Uint8Array): void {
    const { packetId, flag, body } = readFrame(bytes)!;
    this.received.push({ packetId, refused: !!flag, body });
  }
}

/*
 * Talks to a server from outside, by HTTP for accounts and by WebSocket for packets. Registering
 * and logging in post the same name and password, and the token from the login is what entering
 * sends on a fresh connection. Requests and replies travel as game frames, matched by packet id
 * alone.
 */
import { on, once } from 'node:events';
import { type ClientOptions, WebSocket } from 'ws';
import { readFrame, writeFrame } from '#src/framework/network/gameFrame';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { PacketID, type PacketId, type Request } from '#src/game/net/PacketID';

interface AccountReply {
  code: number;
  data?: Record<string, string>;
}

const PASSWORD = '算盘';

/** Somebody who reaches a server through the network, as a browser does, but without a client. */
export class Visitor {
  /** `address` is that of the server's page. */
  constructor(
    private address: string,
    readonly account = '阿盏',
  ) {}

  async post(path: string, body: string, type = 'application/json') {
    const reply = await fetch(this.address + path, { method: 'POST', body, headers: { 'Content-Type': type } });
    // With any status other than 200 the body is left unread and null is given, so tests of
    // refusals look at the status.
    return { status: reply.status, body: reply.status === 200 ? ((await reply.json()) as AccountReply) : null };
  }

  register = () => this.call('user/register');
  logIn = async (): Promise<string> => (await this.call('user/login')).data!.token!;

  async connect(how: ClientOptions = {}): Promise<WebSocket> {
    const socket = new WebSocket(this.address.replace('http', 'ws'), how);
    // Rejects if the socket emits an error before it opens.
    await once(socket, 'open');
    return socket;
  }

  /** Logs in on a new connection and gives the reply. */
  async enter(token: string): Promise<object> {
    const socket = await this.connect();
    const reply = await this.ask(socket, PacketID.WS_MSG_LOGIN, { userName: this.account, token });
    socket.close();
    return reply;
  }

  send<Id extends PacketId>(socket: WebSocket, packetId: Id, fields?: Request<Id>): void {
    socket.send(writeFrame(packetId, ProtoManager.encodeMsg2Bytes(packetId, fields)));
  }

  /** Gives the next message of this kind, or the refusal. */
  async ask<Id extends PacketId>(socket: WebSocket, packetId: Id, fields?: Request<Id>, wanted: PacketId = packetId) {
    // Listening starts before the request is sent, and messages are queued from then on, so even
    // an immediate reply is not lost. Returning from the loop removes the listeners.
    const messages = on(socket, 'message') as AsyncIterable<[Buffer]>;
    this.send(socket, packetId, fields);
    for await (const [data] of messages) {
      const frame = readFrame(new Uint8Array(data))!;
      // Frames with other ids, such as pushes, are skipped. A set flag marks a refusal: the frame
      // still bears the wanted id, but its body is decoded as an error message.
      if (frame.packetId === wanted)
        return ProtoManager.decodeBytes2Msg(frame.flag ? PacketID.WS_MSG_ERR : wanted, frame.body) as object;
    }
    throw new Error('closed');
  }

  private async call(path: string): Promise<AccountReply> {
    return (await this.post(path, JSON.stringify({ username: this.account, password: PASSWORD }))).body!;
  }
}

import fs from 'node:fs';
import { ERROR_FLAG, readFrame, writeFrame } from '#src/framework/network/gameFrame';
import { PacketID, PACKETID_2_PROTO } from '#src/game/net/PacketID';
import type { Fields } from '#src/gen/fields';
import type { Messages } from '#src/gen/messages';
import type { Clock } from './Clock';
import { type Feature, type Keeper, Refusal } from './Feature';
import { Player, type PlayerData } from './Player';
import type { Protocol } from './Protocol';
import { type Line, Session } from './Session';
import type { Tables } from './Tables';

type AnyAnswer = (player: Player, asked: object) => object | null | void;

const SECONDS_TO_LOGIN = 15;
/** Requests are small; the largest save a few line-ups. */
export const MOST_REQUEST_BYTES = 64 * 1024;

export interface GameOptions {
  clock: Clock;
  protocol: Protocol;
  tables: Tables;
  /** Whether the token is the one this account was given. */
  admits(account: string, token: string): boolean;
  log(text: string, error?: unknown): void;
}

/** Answers packets for one plain object per player. What it knows of the game lies in server/features. */
export class GameServer {
  /** By account. */
  readonly players = new Map<string, Player>();
  /** Requests no feature answers, and how often each came; they get what the schema makes of them. */
  readonly unanswered = new Map<number, number>();
  /** How the server is told to misbehave. */
  readonly trouble = {
    /** Seconds by which everything leaves late. */
    late: 0,
    /** Packet id to what the player is told instead of an answer. */
    refused: new Map<number, string>(),
    /** Packet ids that get no answer at all. */
    silent: new Set<number>(),
    /** New connections never open. */
    deaf: false,
  };
  /** New players begin in the lobby, until the story's first maze can be played. */
  skipsPrologue = false;
  readonly clock: Clock;
  readonly tables: Tables;

  private sessions = new Set<Session>();
  private answers = new Map<number, AnyAnswer>();
  private keepers: Keeper[] = [];
  private features: Feature[] = [];

  constructor(private options: GameOptions) {
    this.clock = options.clock;
    this.tables = options.tables;
  }

  /** Reads every file in server/features. */
  async loadFeatures(): Promise<void> {
    const folder = new URL('../features/', import.meta.url);
    for (const file of fs.readdirSync(folder).sort())
      this.register(((await import(new URL(file, folder).href)) as { feature: Feature }).feature);
  }

  register(feature: Feature): void {
    this.features.push(feature);
    if (feature.keeper) this.keepers.push(feature.keeper);
    for (const [id, answer] of Object.entries(feature.answers)) {
      if (this.answers.has(Number(id))) throw new Error(`packet ${id} is answered twice`);
      this.answers.set(Number(id), answer as AnyAnswer);
    }
  }

  /** A client has connected. Tell what it sends, and when it is gone. */
  open(line: Line): { receive(bytes: Uint8Array): void; closed(): void } {
    const session = new Session(line, this.clock);
    this.sessions.add(session);
    this.clock.after(SECONDS_TO_LOGIN, () => {
      if (!session.player && this.sessions.has(session)) this.end(session);
    });
    return { receive: bytes => this.receive(session, bytes), closed: () => void this.sessions.delete(session) };
  }

  // ---- for features

  send(player: Player, packetId: number, fields: object | null): void {
    const session = this.sessionOf(player);
    if (session) this.reply(session, packetId, fields);
  }

  keeper(player: Player, itemId: number): Keeper {
    const keeper = this.keepers.find(k => k.keeps?.(player, itemId)) ?? this.keepers.find(k => !k.keeps);
    if (!keeper) throw new Error(`nobody keeps ${itemId}`);
    return keeper;
  }

  nameOf(itemId: number): string {
    return String(this.tables.row('item', 'ItemID', itemId)?.ItemName ?? itemId);
  }

  // ---- misbehaviour, besides `trouble`; to all lines, or to one player's

  /** Closes lines as a server does that goes away. */
  drop(player?: Player): void {
    for (const session of this.chosen(player)) this.end(session);
  }
  /** Breaks lines as a bad network does. */
  cut(player?: Player): void {
    for (const session of this.chosen(player)) {
      this.sessions.delete(session);
      session.line.cut();
    }
  }
  kick(hint: string, player?: Player): void {
    for (const session of this.chosen(player)) {
      this.reply(session, PacketID.WS_MSG_KICK_OFF, { hint });
      this.end(session);
    }
  }
  /** Sends any bytes, frames or not. */
  garble(bytes: Uint8Array<ArrayBuffer>, player?: Player): void {
    for (const session of this.chosen(player)) session.line.send(bytes);
  }

  // ---- saving

  save(): PlayerData[] {
    return [...this.players.values()].map(player => player.data);
  }
  restore(list: readonly PlayerData[]): void {
    for (const data of list) this.players.set(data.account, new Player(data, this));
  }

  private chosen(player?: Player): Session[] {
    return [...this.sessions].filter(session => !player || session.player === player);
  }
  private sessionOf(player: Player): Session | undefined {
    return this.chosen(player)[0];
  }

  /** What was sent before still arrives. */
  private end(session: Session): void {
    this.sessions.delete(session);
    this.later(() => session.line.close());
  }

  private receive(session: Session, bytes: Uint8Array): void {
    if (!this.sessions.has(session)) return;
    if (bytes.length > MOST_REQUEST_BYTES || !session.maySpeak()) {
      this.options.log('too much on one line, closed');
      return this.end(session);
    }
    const frame = readFrame(bytes);
    if (!frame) return this.options.log(`a frame of ${bytes.length} bytes`);
    const { packetId, body } = frame;
    try {
      this.answer(session, packetId, body);
    } catch (error) {
      if (!(error instanceof Refusal)) this.options.log(`packet ${packetId}`, error);
      this.refuse(session, packetId, error instanceof Refusal ? error.message : '店里忙乱，请再试一次');
    }
  }

  private answer(session: Session, packetId: number, body: Uint8Array): void {
    const { refused, silent } = this.trouble;
    if (silent.has(packetId)) return;
    const refusal = refused.get(packetId);
    if (refusal !== undefined) throw new Refusal(refusal);
    const asked = this.read(packetId, body);
    if (packetId === PacketID.WS_MSG_LOGIN) return this.login(session, asked as Messages['LoginCS']);
    const { player } = session;
    if (!player) throw new Refusal('请先登录');
    const answer = this.answers.get(packetId);
    if (!answer) return this.improvise(session, packetId, asked);
    const fields = answer(player, asked);
    if (fields) this.reply(session, packetId, fields);
  }

  private read(packetId: number, body: Uint8Array): object {
    const name = PACKETID_2_PROTO[packetId]?.C_S;
    if (!name || !this.options.protocol.has(name)) return body;
    try {
      return this.options.protocol.decode(name, body);
    } catch {
      throw new Refusal('这封信看不懂');
    }
  }

  private improvise(session: Session, packetId: number, asked: object): void {
    const entry = PACKETID_2_PROTO[packetId];
    if (!entry) return this.options.log(`no packet ${packetId}`);
    if (!this.unanswered.has(packetId)) this.options.log(`no feature answers packet ${packetId} yet`);
    this.unanswered.set(packetId, (this.unanswered.get(packetId) ?? 0) + 1);
    const { protocol } = this.options;
    if (!entry.S_C || !protocol.has(entry.S_C)) return;
    const known = entry.C_S && protocol.has(entry.C_S) ? { name: entry.C_S, fields: asked } : null;
    this.reply(session, packetId, protocol.answer(entry.S_C, known));
  }

  private login(session: Session, { userName, token }: Messages['LoginCS']): void {
    if (session.player) return;
    if (!this.options.admits(userName, token)) throw new Refusal('登录已失效，请重新登录');
    const known = this.players.get(userName);
    if (known) this.kick('你的账号在别处登录了', known);
    const player = known ?? this.create(userName);
    session.player = player;
    const now = this.clock.now();
    const reply: Fields['LoginSC'] = {
      playerId: player.data.id,
      playerName: player.data.name,
      isNew: known ? 0 : 1,
      currentTime: now,
    };
    for (const feature of this.features) Object.assign(reply, feature.atLogin?.(player));
    this.reply(session, PacketID.WS_MSG_LOGIN, reply);
  }

  private create(account: string): Player {
    const id = String(100001 + this.players.size);
    const player = new Player({ id, account, name: `掌柜${id.slice(-4)}`, since: this.clock.now(), parts: {} }, this);
    this.players.set(account, player);
    return player;
  }

  private refuse(session: Session, packetId: number, message: string): void {
    const bytes = writeFrame(packetId, this.options.protocol.encode('ErrorHintSC', { message }), ERROR_FLAG);
    this.later(() => session.line.send(bytes));
  }

  private reply(session: Session, packetId: number, fields: object | null): void {
    const name = PACKETID_2_PROTO[packetId]?.S_C;
    const bytes = writeFrame(packetId, name && fields ? this.options.protocol.encode(name, fields) : null);
    this.later(() => session.line.send(bytes));
  }

  private later(run: () => void): void {
    const { late } = this.trouble;
    if (late) this.clock.after(late, run);
    else run();
  }
}

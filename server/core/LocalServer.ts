/*
 * Puts accounts, game and static files behind one HTTP port: GET and HEAD go to the files, other
 * methods to the accounts as JSON, and an upgrade becomes a line to a game client. `open` restores
 * the saved state before anyone can connect, `listen` may be left out, and `close` saves before it
 * cuts the connections. Accounts and game ask each other questions through callbacks, so neither
 * needs the other when it is made.
 */
import fs from 'node:fs';
import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import path from 'node:path';
import { type AccountData, AccountService } from './AccountService';
import { type Clock, realClock } from './Clock';
import { GameServer, MOST_REQUEST_BYTES, type SavedGame } from './GameServer';
import { loadGameData } from './loadGameData';
import { StaticFiles } from './StaticFiles';
import { accept, WebSocketLine } from './WebSocketLine';

const MOST_BODY_BYTES = 16 * 1024;

export interface ServerOptions {
  clock?: Clock;
  /** The built game. */
  files?: string;
  /** Of a new world's chance. */
  seed?: number;
  /** Where the state is kept between runs; without it, it ends with the server. */
  state?: string;
  passwordCost?: number;
  log?(text: string, error?: unknown): void;
}

interface State {
  accounts: AccountData[];
  players: SavedGame;
}

/** Account service, game server and the game's files behind one port, or without any, inside a test. */
export class LocalServer {
  readonly accounts: AccountService;
  readonly game: GameServer;
  private files: StaticFiles;
  /**
   * Set only once listening has succeeded, and null again as soon as closing begins, so a second
   * `close` has no server to wait for.
   */
  private http: http.Server | null = null;
  private sockets = new Set<Socket>();
  /**
   * The text last written, which spares the disk when nothing has changed.
   */
  private saved = '';

  /** Ready once the features are in. */
  static async open(options: ServerOptions = {}): Promise<LocalServer> {
    const server = new LocalServer(options);
    server.restore();
    return server;
  }

  private constructor(private options: ServerOptions) {
    const { clock = realClock, log = (...what) => console.error('server:', ...what) } = options;
    this.accounts = new AccountService({
      clock,
      // Reads `this.game` only when called, since the game is made after the accounts.
      hasPlayer: account => this.game.players.has(account),
      cost: options.passwordCost,
    });
    this.game = new GameServer({
      clock,
      protocol: loadGameData(),
      seed: options.seed,
      admits: (account, token) => this.accounts.admits(account, token),
      log,
    });
    this.files = new StaticFiles(options.files ?? 'dist');
  }

  /** Port 0 takes any free one. Gives the address where the game runs. */
  async listen(port = 0, host = '127.0.0.1'): Promise<string> {
    const server = http.createServer((request, response) => void this.answer(request, response));
    server.on('connection', socket => {
      this.sockets.add(socket);
      socket.on('close', () => this.sockets.delete(socket));
    });
    server.on('upgrade', (request, socket, head) => {
      // Node takes its own listeners off an upgraded socket, and an error without a listener would
      // end the process.
      socket.on('error', () => socket.destroy());
      if (this.game.trouble.deaf || !accept(request, socket)) return;
      // The callbacks use `client`, which needs the line first. Bytes may therefore be fed only
      // after both exist; `head` holds those that came along with the upgrade request.
      const line = new WebSocketLine(
        socket,
        MOST_REQUEST_BYTES,
        bytes => client.receive(bytes),
        () => client.closed(),
      );
      const client = this.game.open(line);
      line.feed(head);
    });
    await new Promise<void>((resolve, reject) => void server.once('error', reject).listen(port, host, resolve));
    this.http = server;
    const { port: taken } = server.address() as AddressInfo;
    return `http://${host.includes(':') ? `[${host}]` : host}:${taken}/`;
  }

  async close(): Promise<void> {
    this.save();
    this.game.drop();
    const { http: server } = this;
    this.http = null;
    if (!server) return;
    // `server.close` takes no new connections but calls back only when the old ones have ended. So
    // it comes first, then the sockets are cut, and only then is it awaited; a hanging line would
    // otherwise hold it up forever.
    const closed = new Promise(resolve => void server.close(resolve));
    for (const socket of this.sockets) socket.destroySoon();
    await closed;
  }

  /** Writes the state, if there is a place for it; a crash in between leaves the old one whole. */
  save(): void {
    const { state: file } = this.options;
    if (!file) return;
    const text = JSON.stringify({ accounts: this.accounts.save(), players: this.game.save() } satisfies State);
    if (text === this.saved) return;
    fs.mkdirSync(path.dirname(file), { recursive: true });
    // Only the owner may read it, as it holds the accounts. It lies beside the real file, so that
    // the rename can replace that in one step.
    fs.writeFileSync(`${file}.new`, text, { mode: 0o600 });
    fs.renameSync(`${file}.new`, file);
    // Comes last, so that a write that failed is tried again at the next save.
    this.saved = text;
  }

  private restore(): void {
    const { state: file } = this.options;
    if (!file || !fs.existsSync(file)) return;
    const { accounts, players } = JSON.parse(fs.readFileSync(file, 'utf8')) as State;
    this.accounts.restore(accounts);
    this.game.restore(players);
  }

  private async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (request.method === 'GET' || request.method === 'HEAD') return this.files.answer(request, response);
    try {
      // Other sites' pages can't send this type without being asked for leave, which nobody gives.
      if (!request.headers['content-type']?.startsWith('application/json')) return void response.writeHead(415).end();
      const { pathname } = new URL(request.url ?? '', 'http://host');
      // The body is read and parsed before the path is looked up, so an unknown call with broken
      // JSON gets 400, not 404.
      const reply = await this.accounts.call(pathname, JSON.parse(await read(request)), request.headers.host);
      response.writeHead(reply ? 200 : 404, { 'Content-Type': 'application/json', 'Cache-Control': 'no-store' });
      response.end(reply ? JSON.stringify(reply) : '');
    } catch {
      // Part of a body that was too large may still be on its way, so the connection is not used
      // again.
      response.writeHead(400, { Connection: 'close' }).end();
    }
  }
}

async function read(request: IncomingMessage): Promise<string> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    // Counted as it arrives, so an endless body is not gathered first. Decoding waits for all
    // chunks, because a character may be split between two.
    size += chunk.length;
    if (size > MOST_BODY_BYTES) throw new Error('too large');
    chunks.push(chunk);
  }
  return Buffer.concat(chunks).toString();
}

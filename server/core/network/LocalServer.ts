import http, { type IncomingMessage, type RequestListener, type ServerResponse } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { type AccountData, AccountService } from './AccountService';
import { type Clock, realClock } from '../Clock';
import { GameServer, MOST_REQUEST_BYTES } from '../GameServer';
import { loadGameData } from '../loadGameData';
import { isFromLoopback, isLoopback } from './loopback';
import { StateFile } from '../StateFile';
import { staticFiles } from './staticFiles';
import { WebSocketLine } from './WebSocketLine';

const MOST_BODY_BYTES = 16 * 1024;
const SAVE_INTERVAL_MS = 500;
/** The server's own pages: the agreements. */
const PUBLIC_FOLDER = 'server/public';

export interface ServerOptions {
  clock?: Clock;
  /** The built game. */
  files?: string;
  /** The random seed of a new world. */
  seed?: number;
  /** Where the state is kept between runs; without it, it ends with the server. */
  state?: string;
  passwordCost?: number;
  log?(text: string, error?: unknown): void;
}

interface State {
  accounts: AccountData[];
  game: ReturnType<GameServer['save']>;
}

/** Account service, game server and the game's files behind one port, or without any, inside a test. */
export class LocalServer {
  readonly accounts: AccountService;
  readonly game: GameServer;
  private files: RequestListener;
  private log: NonNullable<ServerOptions['log']>;
  private webSockets = new WebSocketServer({
    noServer: true,
    clientTracking: false,
    autoPong: false,
    maxPayload: MOST_REQUEST_BYTES,
  });
  private onLoopback = false;
  private http: http.Server | null = null;
  private sockets = new Set<Socket>();
  private stateFile: StateFile | null = null;
  private saveTimer: NodeJS.Timeout | undefined;
  private saveFailed = false;

  /** Loads the saved state. A state that cannot be read is set aside, and the world starts empty. */
  static async open(options: ServerOptions = {}): Promise<LocalServer> {
    const server = new LocalServer(options);
    if (!options.state) return server;
    const file = new StateFile(options.state);
    try {
      server.restore(file.read() as State | undefined);
    } catch (error) {
      const reason = (error as Error).message;
      server.log(`${file.file} cannot be read (${reason}). It is kept as ${file.setAside()}; starting a new world.`);
      return LocalServer.open(options); // this one may hold a part of the state
    }
    server.stateFile = file;
    server.saveTimer = setInterval(() => server.save(), SAVE_INTERVAL_MS).unref();
    return server;
  }

  private constructor(options: ServerOptions) {
    const { clock = realClock, log = (...what) => console.error('server:', ...what) } = options;
    this.accounts = new AccountService({
      clock,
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
    this.files = staticFiles([options.files ?? 'dist', PUBLIC_FOLDER]);
    this.log = log;
  }

  /** Port 0 takes any free one. Gives the address where the game runs. */
  async listen(port = 0, host = '127.0.0.1'): Promise<string> {
    const server = http.createServer((request, response) => void this.answer(request, response));
    server.on('connection', socket => {
      this.sockets.add(socket);
      socket.on('close', () => this.sockets.delete(socket));
    });
    server.on('upgrade', (request, socket, head) => this.upgrade(request, socket, head));
    await new Promise<void>((resolve, reject) => void server.once('error', reject).listen(port, host, resolve));
    this.http = server;
    const { address, port: taken } = server.address() as AddressInfo;
    this.onLoopback = isLoopback(address);
    this.game.obeysGm = this.onLoopback;
    return `http://${host.includes(':') ? `[${host}]` : host}:${taken}/`;
  }

  async close(): Promise<void> {
    clearInterval(this.saveTimer);
    this.game.drop();
    this.save();
    const { http: server } = this;
    this.http = null;
    if (!server) return;
    const closed = new Promise(resolve => void server.close(resolve));
    for (const socket of this.sockets) socket.destroySoon();
    await closed;
  }

  /** Writes the state if it has changed. A failure is logged once, and the next call tries again. */
  save(): void {
    try {
      this.stateFile?.write({ accounts: this.accounts.save(), game: this.game.save() } satisfies State);
      this.saveFailed = false;
    } catch (error) {
      if (!this.saveFailed) this.log(`${this.stateFile?.file} cannot be written: progress is not being saved`, error);
      this.saveFailed = true;
    }
  }

  private restore(state: State | undefined): void {
    if (state === undefined) return;
    if (!Array.isArray(state?.accounts) || !state.game?.world) throw new Error('not a saved state');
    this.accounts.restore(state.accounts);
    this.game.restore(state.game);
  }

  private isForeign(request: IncomingMessage): boolean {
    return this.onLoopback && !isFromLoopback(request);
  }

  private upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    socket.on('error', () => socket.destroy());
    if (this.isForeign(request)) {
      socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n', () => socket.destroy());
    } else if (!this.game.trouble.deaf) {
      this.webSockets.handleUpgrade(request, socket, head, webSocket => {
        const line = new WebSocketLine(webSocket, socket);
        line.listen(this.game.open(line));
      });
    }
  }

  private async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (this.isForeign(request)) return void response.writeHead(403).end();
    if (request.method === 'GET' || request.method === 'HEAD') return this.files(request, response);
    try {
      // Another site's page needs a CORS preflight to send this type, and the preflight fails here.
      if (!request.headers['content-type']?.startsWith('application/json')) return void response.writeHead(415).end();
      const { pathname } = new URL(request.url ?? '', 'http://host');
      const reply = await this.accounts.call(pathname, JSON.parse(await read(request)), request.headers.host);
      if (pathname === '/user/register' && reply?.code === 0) this.save();
      response.writeHead(reply ? 200 : 404, { 'Content-Type': 'application/json', 'Cache-Control': 'no-store' });
      response.end(reply ? JSON.stringify(reply) : '');
    } catch {
      response.writeHead(400, { Connection: 'close' }).end();
    }
  }
}

async function read(request: IncomingMessage): Promise<string> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    if (size > MOST_BODY_BYTES) throw new Error('too large');
    chunks.push(chunk);
  }
  return Buffer.concat(chunks).toString();
}

import fs from 'node:fs';
import http, { type IncomingMessage, type RequestListener, type ServerResponse } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { savedFields } from '#src/gen/savedFields';
import { type AccountData, AccountService, passwordHash, type Reply } from './AccountService';
import { type Clock, realClock } from '../Clock';
import { GameServer, gameShape, type LoadedGame, MOST_REQUEST_BYTES } from '../GameServer';
import { loadGameData } from '../loadGameData';
import { isFromLoopback, isLoopback } from './loopback';
import type { PlayerData } from '../Player';
import { isRecord, loadedFields } from '../Shape';
import { StateError } from '../StateError';
import { type Part, type RowRules, StateFile } from '../StateFile';
import { StateLock } from '../StateLock';
import { staticFiles } from './staticFiles';
import { WebSocketLine } from './WebSocketLine';

const MOST_BODY_BYTES = 16 * 1024;
const SAVE_INTERVAL_MS = 500;
const UNSAFE = '存档写不进去，现在做的事可能留不住';
const NO_REGISTRATION: Reply = { code: 6, msg: '存档写不进去，暂时不收新客' };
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

/** What a damaged file has lost is missing. */
interface State {
  accounts?: { byName?: Record<string, AccountData> };
  /** Players by id. */
  game?: { world?: LoadedGame['world']; players?: Record<string, Partial<PlayerData>> };
}

const logError = (...what: unknown[]) => console.error('server:', ...what);

function* partsOf(accounts: Record<string, AccountData>, game: Iterable<Part>): Iterable<Part> {
  yield { place: ['accounts'], value: { byName: accounts }, isSplit: true };
  for (const part of game) yield { ...part, place: ['game', ...part.place] };
}

/** Lists became records. */
const keyed = (list: unknown, key: string): unknown =>
  Array.isArray(list) ? Object.fromEntries(list.filter(isRecord).map(one => [one[key], one])) : list;

/** Of the places that `partsOf` and `GameServer.changes` give. */
const rowRules: RowRules = {
  shape: loadedFields({
    accounts: loadedFields({ byName: { entries: { fields: savedFields.AccountData! } } }),
    game: gameShape,
  }),
  // Only accounts and entries of states are ever removed. An old clock would ring its alarms once more.
  stays: place => place[0] === 'game' && place.length <= 4 && place[2] !== 'clock',
  upgrade(old) {
    const { accounts, game } = old as Record<string, unknown>;
    return {
      accounts: Array.isArray(accounts) ? { byName: keyed(accounts, 'name') } : accounts,
      game: isRecord(game) ? { ...game, players: keyed(game.players, 'id') } : game,
    };
  },
};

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
    // One message of each line in turn, so that a flood holds up itself.
    allowSynchronousEvents: false,
    maxPayload: MOST_REQUEST_BYTES,
  });
  private onLoopback = false;
  private http: http.Server | null = null;
  private sockets = new Set<Socket>();
  private file: StateFile | null = null;
  private lock: StateLock | null = null;
  private saveTimer: NodeJS.Timeout | undefined;

  /** Throws a `StateError` if the state belongs to another server, or can be neither read nor written. */
  static async open(options: ServerOptions = {}): Promise<LocalServer> {
    if (!options.state) return new LocalServer(options);
    const file = new StateFile(options.state, rowRules);
    let lock: StateLock | undefined;
    try {
      lock = await StateLock.take(options.state);
      file.removeLeftovers();
      const server = LocalServer.load(options, file);
      Object.assign(server, { file, lock });
      server.save(true);
      server.saveTimer = setInterval(() => server.save(), SAVE_INTERVAL_MS).unref();
      return server;
    } catch (error) {
      lock?.release();
      const { code, message } = error as NodeJS.ErrnoException;
      throw code ? new StateError(`The state can't be kept in ${options.state}: ${message}`) : error;
    }
  }

  /** Starts from the file or, if it can't be read, from the latest copy that can. */
  private static load(options: ServerOptions, file: StateFile): LocalServer {
    const log = options.log ?? logError;
    const isMissing = !fs.existsSync(file.file);
    const copies = file.setAside();
    if (copies.length)
      log(
        `${isMissing ? `${file.file} is missing, so a new world begins. ` : ''}Copies that can't be read, or are of later days or other worlds, are now called ${copies.join(', ')}. To go back to one, stop the server and copy it over ${file.file}.`,
      );
    if (isMissing) return new LocalServer(options);
    loadGameData(); // some states have defaults from the tables
    let fault = '';
    for (const source of [file.file, ...file.copies()]) {
      try {
        const { state, damaged } = file.read(source);
        const server = new LocalServer(options, state);
        if (damaged.length)
          log(
            `${source} is damaged at ${damaged.join(', ')}. It is kept as ${file.keep()}; older records were taken, where there are any.`,
          );
        if (fault) log(`${fault}; going on with ${source}.`);
        return server;
      } catch (error) {
        // Whoever may not read the file can mend that, and must not find a new world instead.
        if (source === file.file && (error as NodeJS.ErrnoException).code) throw error;
        fault ||= `${file.file} cannot be read (${(error as Error).message}). It is kept as ${file.keep()}`;
      }
    }
    log(`${fault}; starting a new world.`);
    fs.rmSync(file.file);
    return LocalServer.load(options, file);
  }

  private constructor(options: ServerOptions, saved?: State) {
    const { clock = realClock, log = logError } = options;
    if (saved && !saved.game) throw new Error('it has no game');
    this.accounts = new AccountService({
      clock,
      hasPlayer: account => this.game.players.has(account),
      hash: passwordHash(options.passwordCost),
    });
    this.game = new GameServer({
      clock,
      protocol: loadGameData(),
      seed: options.seed,
      saved: saved?.game && {
        world: saved.game.world ?? {},
        players: Object.entries(saved.game.players ?? {}).map(([id, player]) => ({ ...player, id })),
      },
      loginFault: (account, token) => this.accounts.loginFault(account, token),
      log,
    });
    const accounts = Object.entries(saved?.accounts?.byName ?? {});
    this.accounts.restore(accounts.map(([name, account]) => ({ ...account, name })));
    this.files = staticFiles([options.files ?? 'dist', PUBLIC_FOLDER]);
    this.log = log;
  }

  /** Port 0 takes any free one. Gives the address where the game runs. */
  async listen(port = 0, host = '127.0.0.1'): Promise<string> {
    const server = http.createServer((request, response) => void this.answer(request, response));
    server.on('error', error => this.http && this.log('connections', error));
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
    const url = `http://${host.includes(':') ? `[${host}]` : host}:${taken}/`;
    this.lock?.tell(url);
    return url;
  }

  async close(): Promise<void> {
    clearInterval(this.saveTimer);
    this.game.drop();
    // From here on nobody can reach this server, but it still has the state.
    this.lock?.tell();
    const { http: server } = this;
    this.http = null;
    if (server) {
      const closed = new Promise(resolve => void server.close(resolve));
      for (const socket of this.sockets) socket.destroySoon();
      await closed;
    }
    this.end();
  }

  /** Saves for the last time, and leaves the state to others. */
  end(): void {
    if (!this.lock) return;
    this.save(true);
    this.lock.release();
    this.lock = this.file = null;
  }

  /**
   * Writes what has changed and tells whether the state is safe. `all` also finds what was changed past the features'
   * states. While saving fails, players are warned and nobody new can register.
   */
  save(all = false): boolean {
    if (!this.file) return true;
    const { game, accounts } = this;
    const wasSafe = !game.warning;
    try {
      this.lock?.renew();
      this.file.write(partsOf(accounts.save(), game.changes(all)));
      game.warning = '';
      if (!wasSafe) this.log(`${this.file.file} can be written again`);
    } catch (error) {
      game.warning = UNSAFE;
      if (wasSafe) this.log(`${this.file.file} cannot be written: progress is not being saved`, error);
    }
    return !game.warning;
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
    try {
      if (this.isForeign(request)) response.writeHead(403).end();
      else if (!isAddress(request)) response.writeHead(400, { Connection: 'close' }).end();
      else if (request.method === 'GET' || request.method === 'HEAD') this.files(request, response);
      else await this.answerCall(request, response);
    } catch (error) {
      this.log(`${request.method} ${request.url}`, error);
      if (response.headersSent) response.destroy();
      else response.writeHead(500, { Connection: 'close' }).end();
    }
  }

  private async answerCall(request: IncomingMessage, response: ServerResponse): Promise<void> {
    // Another site's page needs a CORS preflight to send this type, and the preflight fails here.
    if (!request.headers['content-type']?.startsWith('application/json')) return void response.writeHead(415).end();
    const body = await read(request).catch(() => undefined);
    if (body === undefined) return void response.writeHead(400, { Connection: 'close' }).end();
    const reply = await this.call(new URL(request.url!, 'http://host').pathname, body, request);
    response.writeHead(reply ? 200 : 404, { 'Content-Type': 'application/json', 'Cache-Control': 'no-store' });
    response.end(reply ? JSON.stringify(reply) : '');
  }

  /** An account is told of only once it is on the disk. */
  private async call(path: string, body: unknown, { socket, headers: { host } }: IncomingMessage) {
    const isNew = path === '/user/register';
    if (isNew && !this.save()) return NO_REGISTRATION;
    const reply = await this.accounts.call(path, body, host, socket.remoteAddress);
    if (!isNew || reply?.code !== 0 || this.save()) return reply;
    this.accounts.remove((body as { username: string }).username);
    return NO_REGISTRATION;
  }
}

const isAddress = ({ url = '', headers: { host } }: IncomingMessage): boolean =>
  URL.canParse(url, 'http://host') && URL.canParse(`http://${host}`);

/** Throws if it is too large or no JSON. */
async function read(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    if (size > MOST_BODY_BYTES) throw new Error('too large');
    chunks.push(chunk);
  }
  return JSON.parse(Buffer.concat(chunks).toString());
}

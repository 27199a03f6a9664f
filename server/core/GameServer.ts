import { ERROR_FLAG, readFrame, writeFrame } from '#src/framework/network/gameFrame';
import { PacketID, PACKETID_2_PROTO } from '#src/game/net/PacketID';
import type { Fields } from '#src/gen/fields';
import type { Messages } from '#src/gen/messages';
import { savedFields } from '#src/gen/savedFields';
import { serverFeatures } from '#src/gen/serverFeatures';
import { DAY } from './calendar';
import type { Clock } from './Clock';
import type { Feature, Keeper } from './Feature';
import { type ClockData, GameClock, mendedClock } from './GameClock';
import { inHookOrder } from './inHookOrder';
import { Player, type PlayerData, type PlayerKind } from './Player';
import type { Protocol } from './Protocol';
import { Random, seedOf } from './Random';
import { Refusal, refuse } from './Refusal';
import { type Line, Session } from './network/Session';
import { isRecord, loadedFields, type Shape } from './Shape';
import { PlayerState, SharedState } from './State';
import type { Part } from './StateFile';

type AnyAnswer = (player: Player, asked: object) => object | null | void;

const BOTS = 60;
const FIRST_ID = { player: 100001, bot: 900001 };
/** Players whose rows may be missing at the end of a damaged state. */
const MOST_LOST = 1000;
/** What each must have. */
const PLAYER_FIELDS = ['account', 'kind', 'name', 'since', 'lastLogin', 'seed', 'setUp', 'states'] as const;
/** Of veterans and bots. */
const DAYS_PLAYED = 30;
const SECONDS_TO_LOGIN = 15;
/** Requests are small; the largest save a few line-ups. */
export const MOST_REQUEST_BYTES = 64 * 1024;

export interface GameOptions {
  clock: Clock;
  protocol: Protocol;
  /** The random seed of a new world; the same seed gives the same run. */
  seed?: number;
  /** By name; those of server/base and server/features unless given. */
  features?: Readonly<Record<string, Feature>>;
  /** Continues this world instead of beginning a new one. */
  saved?: LoadedGame;
  /** Why the token does not let this account in; nothing if it does. */
  loginFault(account: string, token: string): string | undefined;
  log(text: string, error?: unknown): void;
}

/** All that is saved of the world but its players. */
export interface WorldData {
  seed: number;
  clock: ClockData;
  /** How many players there are, besides the bots. */
  players: number;
  /** The one-time hooks that have run. */
  setUp: string[];
  states: Record<string, object>;
}

export interface SavedGame {
  world: WorldData;
  players: PlayerData[];
}

/** What a damaged file has lost is missing. */
export interface LoadedGame {
  world: Partial<WorldData>;
  players: (Partial<PlayerData> & { id: string })[];
}

/** Without one of its entries a hook would run twice. */
const setUp: Shape = { list: 'string', isWhole: true };
/** Of the places that `changes` gives. */
export const gameShape = loadedFields({
  world: loadedFields({
    ...savedFields.WorldData,
    setUp,
    states: SharedState.shape,
    // An old time of the last alarm would ring some once more.
    clock: loadedFields({ ...savedFields.ClockData, rungUntil: 'any' }),
  }),
  players: { entries: loadedFields({ ...savedFields.PlayerData, setUp, states: PlayerState.shape }) },
});

function withoutFractions(value: unknown): unknown {
  if (typeof value === 'number') return Math.trunc(value);
  if (Array.isArray(value)) return value.map(withoutFractions);
  if (!isRecord(value) || value instanceof Uint8Array) return value;
  return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, withoutFractions(one)]));
}

const lastVisit = (saved?: LoadedGame): number =>
  saved?.players.reduce((last, { lastLeft = 0 }) => Math.max(last, lastLeft), 0) ?? 0;

/** Answers packets for one plain object per player. What it knows of the game lies in server/base and server/features. */
export class GameServer {
  /** By account; bots have none. */
  readonly players = new Map<string, Player>();
  /** From the strongest down. */
  readonly bots: Player[] = [];
  /** Simulated faults, for tests. */
  readonly trouble = {
    /** The delay of every outgoing packet, in seconds. */
    late: 0,
    /** Packet id to what the player is told instead of an answer. */
    refused: new Map<number, string>(),
    /** Packet ids that get no answer at all. */
    silent: new Set<number>(),
    /** New connections never open. */
    deaf: false,
  };
  /** What an account becomes at its first login. */
  startAs: 'newcomer' | 'veteran' = 'newcomer';
  /** Off while strangers can reach the server. */
  obeysGm = true;
  /** Shown once to everybody who plays while it stands. */
  warning = '';
  readonly data: WorldData;
  readonly clock: GameClock;
  readonly random: Random;
  readonly protocol: Protocol;
  /** In the order in which their hooks run. */
  readonly features: readonly Feature[];

  /** Names of shared states, and players. */
  private touched = new Set<string | Player>();
  private sessions = new Set<Session>();
  private byId = new Map<string, Player>();
  private answers = new Map<number, AnyAnswer>();
  private named: ReadonlyMap<string, Feature>;
  private keepers: readonly Keeper[];

  constructor(private options: GameOptions) {
    const { clock, protocol, seed = 1, features = serverFeatures, saved } = options;
    this.data = {
      seed,
      players: 0,
      setUp: [],
      states: {},
      ...saved?.world,
      clock: mendedClock(saved?.world.clock, clock.now(), lastVisit(saved)),
    };
    this.clock = new GameClock(clock, this);
    this.random = new Random(this.data);
    this.protocol = protocol;
    this.named = inHookOrder(features);
    this.features = [...this.named.values()];
    this.keepers = this.features.flatMap(feature => feature.keeper ?? []).reverse();
    for (const [name, { answers = {} }] of this.named)
      for (const [id, answer] of Object.entries(answers)) {
        if (this.answers.has(Number(id))) throw new Error(`${name} answers packet ${id}, which is answered already`);
        this.answers.set(Number(id), answer as AnyAnswer);
      }
    if (saved) this.restore(saved);
    this.start();
  }

  /** Makes the player that the account will log in as. */
  createPlayer(account: string, kind: 'newcomer' | 'veteran' = this.startAs): Player {
    if (this.players.has(account)) throw new Error(`${account} has a player already`);
    const id = FIRST_ID.player + this.data.players++;
    const player = this.add(this.blank(id, account, kind));
    this.setUpPlayer(player);
    return player;
  }

  /** Registers a new connection. The caller forwards its messages and reports its close. */
  open(line: Line): { receive(bytes: Uint8Array): void; closed(): void } {
    const session = new Session(line, this.options.clock);
    this.sessions.add(session);
    this.clock.after(SECONDS_TO_LOGIN, () => {
      if (!session.player && this.sessions.has(session)) this.end(session);
    });
    return { receive: bytes => this.receive(session, bytes), closed: () => this.forget(session) };
  }

  // ---- for features

  /** Players and bots. */
  get everyone(): Player[] {
    return [...this.byId.values()];
  }
  get online(): Player[] {
    return [...this.sessions].flatMap(session => session.player ?? []);
  }
  /** A player or a bot. */
  playerById(id: string): Player | undefined {
    return this.byId.get(id);
  }
  isOnline(player: Player): boolean {
    return !!this.sessionOf(player);
  }

  send(player: Player, packetId: number, fields: object | null): void {
    const session = this.sessionOf(player);
    if (session) this.reply(session, packetId, fields);
  }

  keeperOf(itemId: number): Keeper {
    const keeper = this.keepers.find(k => k.keeps?.(itemId)) ?? this.keepers.find(k => !k.keeps);
    if (!keeper) throw new Error(`nobody keeps ${itemId}`);
    return keeper;
  }

  log(text: string): void {
    this.options.log(text);
  }

  /** Logs a fault instead of throwing it, so that one feature's hook does not stop the others'. */
  guarded<T>(what: string, run: () => T): T | undefined {
    try {
      return run();
    } catch (error) {
      this.options.log(what, error);
      return undefined;
    }
  }

  // ---- misbehaviour, besides `trouble`; to all lines, or to one player's

  /** Closes connections cleanly, as on a server shutdown. */
  drop(player?: Player): void {
    for (const session of this.chosen(player)) this.end(session);
  }
  /** Drops connections as a network failure would. */
  cut(player?: Player): void {
    for (const session of this.chosen(player)) {
      this.forget(session);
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

  save(): SavedGame {
    return { world: this.data, players: this.everyone.map(player => player.data) };
  }

  /** Whoever asks for a state may change it until the next save. */
  touch(state: string | Player): void {
    this.touched.add(state);
  }

  touchAll(): void {
    this.touched = new Set([...Object.keys(this.data.states), ...this.everyone]);
  }

  /** For what changes nothing, and so gives no reason to save. */
  reading<T>(run: () => T): T {
    const { touched } = this;
    this.touched = new Set();
    try {
      return run();
    } finally {
      this.touched = touched;
    }
  }

  /** The parts that may have changed since the last call, or all. */
  *changes(all = false): Iterable<Part> {
    const { states, clock, ...world } = this.data;
    if (all) this.touchAll();
    const { touched } = this;
    this.touched = new Set();
    yield { place: ['world'], value: world };
    yield { place: ['world', 'clock'], value: clock, canWait: !all };
    for (const one of touched)
      yield typeof one === 'string'
        ? { place: ['world', 'states', one], value: states[one]!, isSplit: true }
        : { place: ['players', one.id], value: one.data };
  }

  /** Whatever is missing starts anew. Guilds and lists go on naming the players' ids, so each must be there. */
  private restore({ world, players }: LoadedGame): void {
    const { data, byId } = this;
    if (JSON.stringify(world.clock) !== JSON.stringify(data.clock))
      this.options.log(
        `the world's clock is damaged: ${JSON.stringify(world.clock)} became ${JSON.stringify(data.clock)}`,
      );
    if (!world.setUp && world.states) data.setUp = this.allHooks();
    for (const player of players) {
      const { account, ...others } = player;
      // The second player of an account has somebody else's.
      this.add(this.completed(account && this.players.has(account) ? others : player));
    }
    const known = Math.max(0, ...[...this.players.values()].map(({ id }) => Number(id) - FIRST_ID.player + 1));
    // Older servers did not count them, and a count that is far off is damaged itself.
    if (!(data.players >= known && data.players <= known + MOST_LOST)) data.players = known;
    for (let id = FIRST_ID.player; id < FIRST_ID.player + data.players; id++)
      if (!byId.has(String(id))) this.add(this.completed({ id: String(id) }));
  }

  /** Brings a new or restored world up to date. */
  private start(): void {
    for (let id = FIRST_ID.bot; id < FIRST_ID.bot + BOTS; id++)
      if (!this.byId.has(String(id))) this.add(this.blank(id, '', 'bot'));
    this.bots.sort((a, b) => Number(a.id) - Number(b.id));
    for (const bot of this.bots) this.once(bot.data, 'bot', feature => feature.bot!(bot));
    this.once(this.data, 'world', feature => feature.world!(this));
    for (const player of this.players.values()) this.setUpPlayer(player);
    this.clock.catchUp();
  }

  private blank(id: number, account: string, kind: PlayerKind): PlayerData {
    const since = this.clock.now() - (kind === 'newcomer' ? 0 : DAYS_PLAYED * DAY);
    const name = `掌柜${String(id).slice(-4)}`;
    return {
      id: String(id),
      account,
      kind,
      name,
      since,
      lastLogin: 0,
      seed: this.random.seed(),
      setUp: [],
      states: {},
    };
  }

  private completed(saved: LoadedGame['players'][number]): PlayerData {
    const { id, account, name, kind, states } = saved;
    const lost = PLAYER_FIELDS.filter(field => saved[field] === undefined);
    if (!lost.length) return saved as PlayerData;
    const fate = states ? `gets defaults for ${lost.join(', ')}` : 'starts anew';
    this.options.log(`player ${id} (${account ?? 'account unknown'}) is damaged and ${fate}`);
    const isBot = Number(id) >= FIRST_ID.bot;
    // Nobody can register the name of a lost account.
    const blank = this.blank(Number(id), isBot ? '' : account || `lost\n${id}`, isBot ? 'bot' : (kind ?? 'newcomer'));
    return states ? { ...blank, setUp: this.allHooks(), ...saved } : { ...blank, name: name ?? blank.name };
  }

  /** As if each had run. */
  private allHooks(): string[] {
    return [...this.named].flatMap(([name, feature]) => Object.keys(feature).map(hook => `${name}.${hook}`));
  }

  private add(data: PlayerData): Player {
    const player = new Player(data, this);
    this.byId.set(player.id, player);
    if (player.isBot) this.bots.push(player);
    else this.players.set(data.account, player);
    return player;
  }

  private setUpPlayer(player: Player): void {
    this.once(player.data, 'newcomer', feature => feature.newcomer!(player));
    if (player.data.kind === 'veteran') this.once(player.data, 'veteran', feature => feature.veteran!(player));
  }

  /**
   * Runs a hook of each feature that has it, unless it has run for this owner before. Each starts from its own seed, so
   * that adding a feature leaves the others' chance as it was.
   */
  private once(owner: WorldData | PlayerData, hook: keyof Feature, run: (feature: Feature) => void): void {
    const { setUp, seed } = owner;
    const worldSeed = this.data.seed;
    for (const [name, feature] of this.named) {
      const key = `${name}.${hook}`;
      if (!feature[hook] || setUp.includes(key)) continue;
      setUp.push(key);
      this.data.seed = seedOf(key, worldSeed + seed);
      owner.seed = seedOf(key, seed);
      this.guarded(key, () => run(feature));
    }
    this.data.seed = worldSeed;
    owner.seed = seed;
  }

  private chosen(player?: Player): Session[] {
    return [...this.sessions].filter(session => !player || session.player === player);
  }
  private sessionOf(player: Player): Session | undefined {
    return this.chosen(player)[0];
  }

  /** What was sent before still arrives. */
  private end(session: Session): void {
    this.forget(session);
    this.later(() => session.line.close());
  }

  private forget(session: Session): void {
    const { player } = session;
    if (!this.sessions.delete(session) || !player) return;
    player.data.lastLeft = this.clock.now();
    player.touch();
    for (const feature of this.features) this.guarded('atLeave', () => feature.atLeave?.(player));
  }

  private receive(session: Session, bytes: Uint8Array): void {
    if (!this.sessions.has(session)) return;
    if (bytes.length > MOST_REQUEST_BYTES || !session.maySpeak()) {
      this.options.log('too much on one line, closed');
      return this.end(session);
    }
    this.serve(session, bytes);
    session.served();
  }

  private serve(session: Session, bytes: Uint8Array): void {
    const frame = readFrame(bytes);
    if (!frame) return this.options.log(`a frame of ${bytes.length} bytes`);
    const { packetId, body } = frame;
    this.clock.keepUp();
    try {
      this.answer(session, packetId, body);
    } catch (error) {
      if (!(error instanceof Refusal)) this.options.log(`packet ${packetId}`, error);
      this.refuse(session, packetId, error instanceof Refusal ? error.message : '店里忙乱，请再试一次');
    }
    const { player } = session;
    if (!player) return;
    this.followUp(player, packetId);
    // From the first heartbeat on the client is in the game, and can show it.
    if (packetId === PacketID.WS_MSG_HEART_BEAT && session.warned !== this.warning) {
      session.warned = this.warning;
      if (this.warning) player.toast(this.warning);
    }
  }

  /** To be called after whatever a player has done or was given. */
  followUp(player: Player, packetId?: number): void {
    for (const feature of this.features) this.guarded('afterRequest', () => feature.afterRequest?.(player, packetId));
    this.clock.lookSoon();
  }

  private answer(session: Session, packetId: number, body: Uint8Array): void {
    const { refused, silent } = this.trouble;
    if (silent.has(packetId)) return;
    const refusal = refused.get(packetId);
    if (refusal !== undefined) refuse(refusal);
    const asked = this.read(packetId, body);
    if (packetId === PacketID.WS_MSG_LOGIN) return this.login(session, asked as Messages['LoginCS']);
    const { player } = session;
    if (!player) refuse('请先登录');
    const answer = this.answers.get(packetId);
    if (!answer) return this.turnAway(packetId);
    const fields = answer(player, asked);
    if (fields) this.reply(session, packetId, fields);
  }

  private read(packetId: number, body: Uint8Array): object {
    const name = PACKETID_2_PROTO[packetId]?.C_S;
    if (!name || !this.protocol.has(name)) return body;
    try {
      return this.protocol.decode(name, body);
    } catch {
      refuse('这封信看不懂');
    }
  }

  private turnAway(packetId: number): void {
    const name = Object.entries(PacketID).find(([, id]) => id === packetId)?.[0];
    if (!name) return this.options.log(`no packet ${packetId}`);
    this.options.log(`no feature answers packet ${packetId} (${name})`);
    refuse('店里不办这件事');
  }

  private login(session: Session, { userName, token }: Messages['LoginCS']): void {
    if (session.player) return;
    const fault = this.options.loginFault(userName, token);
    if (fault) refuse(fault);
    const player = this.players.get(userName) ?? this.createPlayer(userName);
    const replacesLine = this.isOnline(player);
    this.kick('你的账号在别处登录了', player);
    const { data } = player;
    const reply: Fields['LoginSC'] = {
      playerId: data.id,
      playerName: data.name,
      isNew: data.kind === 'newcomer' && !data.lastLogin ? 1 : 0,
      currentTime: this.clock.now(),
    };
    for (const { atLogin } of this.features) {
      const share = this.guarded('atLogin', () => atLogin?.(player, replacesLine));
      Object.assign(reply, share);
    }
    data.lastLogin = this.clock.now();
    session.player = player;
    this.reply(session, PacketID.WS_MSG_LOGIN, reply);
  }

  private refuse(session: Session, packetId: number, message: string): void {
    const bytes = writeFrame(packetId, this.protocol.encode('ErrorHintSC', { message }), ERROR_FLAG);
    this.later(() => session.line.send(bytes));
  }

  private reply(session: Session, packetId: number, fields: object | null): void {
    const name = PACKETID_2_PROTO[packetId]?.S_C;
    const bytes = writeFrame(packetId, name && fields ? this.encode(name, fields) : null);
    this.later(() => session.line.send(bytes));
  }

  /** A damaged state may have fractions that no message takes. */
  private encode(name: string, fields: object): Uint8Array {
    try {
      return this.protocol.encode(name, fields);
    } catch (error) {
      const bytes = this.protocol.encode(name, withoutFractions(fields) as object);
      this.options.log(`${name} loses its fractions`, error);
      return bytes;
    }
  }

  private later(run: () => void): void {
    const { late } = this.trouble;
    if (late) this.clock.after(late, run);
    else run();
  }
}

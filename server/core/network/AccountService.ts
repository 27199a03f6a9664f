import { createHash, randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { mloginConst } from '#src/game/features/login/LoginConst';
import { DAY, MINUTE } from '../calendar';
import type { Clock } from '../Clock';
import { nameFault } from '../names';
import { TurnQueue } from './TurnQueue';

type Hash = (password: string, salt: Buffer) => Promise<Buffer>;
const HASH_BYTES = 32;
const MOST_HASH_MEMORY = 64 * 1024 * 1024;
const scryptOf = promisify(scrypt) as (...call: [string, Buffer, number, object]) => Promise<Buffer>;
/** `cost` is a power of two. */
export const passwordHash =
  (cost = 2 ** 15): Hash =>
  (password, salt) =>
    scryptOf(password, salt, HASH_BYTES, { N: cost, r: 8, p: 1, maxmem: MOST_HASH_MEMORY });
/** Logins of unknown accounts take as long as those of known ones. */
const NOBODY = { salt: randomBytes(16).toString('hex'), hash: randomBytes(HASH_BYTES).toString('hex') };

const MOST_FAILURES = 10;
const FAILURES_LAST = MINUTE;
const LOGIN_LASTS = 30 * DAY;
/** Hashing is slow on purpose. It leaves threads for the files. */
const [MOST_HASHING, MOST_WAITING] = [2, 100];

export interface AccountData {
  name: string;
  salt: string;
  /** Of the password, hex. */
  hash: string;
  /** The last login: the hash of its token, and when it ends. */
  login?: { hash: string; until: number };
}

/** Without its password an account is free to be registered again, or its owner could never come back. */
const isComplete = ({ name, salt, hash }: AccountData): boolean => !!name && !!salt && !!hash;

export interface Reply {
  /** 0 is success. */
  code: number;
  msg?: string;
  data?: Record<string, unknown>;
}

export interface AccountOptions {
  clock: Clock;
  /** Whether the account has played here. */
  hasPlayer(account: string): boolean;
  hash: Hash;
}

const refusal = (code: number, msg: string): Reply => ({ code, msg });
const TAKEN = refusal(2, '这个账号有人用了，换个名字，或者返回去登录');
const TOO_BUSY = refusal(4, '门口人太多，歇一会儿再来');
const text = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The account service: JSON in, JSON out. */
export class AccountService {
  private accounts = new Map<string, AccountData>();
  /** By the caller's address and the account's name. */
  private failures = new Map<string, { count: number; until: number }>();
  private hashing = new TurnQueue(MOST_HASHING, MOST_WAITING);
  private calls: Record<
    string,
    (body: Record<string, unknown>, host: string, address: string) => Reply | Promise<Reply>
  > = {
    '/user/register': (body, _, address) => this.register(text(body.username), text(body.password), address),
    '/user/login': (body, _, address) => this.login(body, address),
    '/user/server_list': (body, host) => this.known(body) ?? this.serverList(text(body.username), host),
    '/user/sys_notice': body => this.known(body) ?? { code: 0, data: { notices: NOTICES } },
    '/user/client_version': body => this.known(body) ?? { code: 0, data: versions(text(body.version)) },
  };

  constructor(private options: AccountOptions) {}

  /** Nothing for a path it doesn't know. `host` is how the caller reaches the game server, `address` where he is. */
  async call(path: string, body: unknown, host = 'localhost:80', address = ''): Promise<Reply | null> {
    if (!Object.hasOwn(this.calls, path)) return null;
    if (typeof body !== 'object' || body === null) return refusal(3, '请求不对');
    return this.calls[path]!(body as Record<string, unknown>, host, address);
  }

  /** Only the token that this account was given last lets it in. */
  loginFault(account: string, token: string): string | undefined {
    const login = this.accounts.get(account)?.login;
    if (!login || login.until <= this.options.clock.now()) return '登录已失效，请重新登录';
    return same(login.hash, hashOfToken(token)) ? undefined : '账号在别处登录过，请重新登录';
  }

  save(): Record<string, AccountData> {
    return Object.fromEntries(this.accounts);
  }
  restore(list: readonly AccountData[]): void {
    for (const account of list) if (isComplete(account)) this.accounts.set(account.name, account);
  }

  /** Takes back a registration. */
  remove(name: string): void {
    this.accounts.delete(name);
  }

  private async register(name: string, password: string, address: string): Promise<Reply> {
    if (!name.trim() || name.length > 32) return refusal(3, '账号要 1 到 32 个字');
    if (this.accounts.has(name)) return TAKEN;
    const fault = nameFault(name, this.accounts.keys());
    if (fault) return refusal(3, fault);
    if (!password || password.length > 64) return refusal(3, '密码要 1 到 64 个字');
    const salt = randomBytes(16).toString('hex');
    const hashed = await this.hash(password, salt, `register ${address}`);
    if (!hashed) return TOO_BUSY;
    const account = { name, salt, hash: hashed };
    if (this.accounts.has(name)) return TAKEN; // registered by another request during the hashing
    this.accounts.set(name, account);
    return { code: 0 };
  }

  private async login({ username, password, version }: Record<string, unknown>, address: string): Promise<Reply> {
    const account = this.accounts.get(text(username));
    // Names that nobody has count as one, or each guess would have its own attempts.
    const key = `${address} ${account?.name ?? ''}`;
    if (!this.takeAttempt(key)) return refusal(4, '试得太勤，歇一会儿再来');
    const { salt, hash: expected } = account ?? NOBODY;
    const hashed = await this.hash(text(password), salt, `login ${address}`);
    if (!hashed) return TOO_BUSY;
    if (!account || !same(hashed, expected)) return refusal(1, '账号或密码不对');
    this.failures.delete(key);
    const token = randomBytes(24).toString('hex');
    account.login = { hash: hashOfToken(token), until: this.options.clock.now() + LOGIN_LASTS };
    return { code: 0, data: { token, pay: 1, ...versions(text(version)) } };
  }

  /** Counts the attempt as a failure before its password is hashed, so that guesses sent at once count too. */
  private takeAttempt(key: string): boolean {
    const now = this.options.clock.now();
    // The clock may have been set back.
    for (const [other, { until }] of this.failures)
      if (until <= now || until > now + FAILURES_LAST) this.failures.delete(other);
    const { count, until } = this.failures.get(key) ?? { count: 0, until: now + FAILURES_LAST };
    if (count >= MOST_FAILURES) return false;
    this.failures.set(key, { count: count + 1, until });
    return true;
  }

  /** Nothing if too many others wait for theirs. `owner` is whom a flood holds up. */
  private async hash(password: string, salt: string, owner: string): Promise<string | undefined> {
    const hashed = await this.hashing.run(owner, () => this.options.hash(password, Buffer.from(salt, 'hex')));
    return hashed?.toString('hex');
  }

  private known({ username, token }: Record<string, unknown>): Reply | null {
    const fault = this.loginFault(text(username), text(token));
    return fault ? refusal(5, fault) : null;
  }

  private serverList(account: string, host: string): Reply {
    const { hostname, port } = new URL(`ws://${host}`);
    const at = { ip_extranet: hostname, port: Number(port) || 80, protocol: 'ws' };
    const played = this.options.hasPlayer(account);
    // A closed server gets no address: at this one the player would enter the open server.
    const servers = SERVERS.map(server => (server.status === NORMAL ? { ...server, ...at } : server));
    return {
      code: 0,
      data: { zones: ZONES, servers, selfSvr: played ? [{ server_id: 1 }] : [], nSvr: played ? 1 : 0, newSvr: [1] },
    };
  }
}

/** No update is available. */
const versions = (version: string) => ({
  verion: version,
  jsonVerion: version,
  jsonAddr: '',
  resAddr: '',
  appVer: '',
  appUrl: '',
});

const ZONES = [
  { id: 1, name: '半山镇' },
  { id: 2, name: '柳汀渡' },
];
const { NORMAL, MAINTENANCE } = mloginConst.SERVER_STATUS;
const SERVERS = [
  { id: 1, zone_id: 1, name: '半山客栈', status: NORMAL, recommend: 1 },
  { id: 2, zone_id: 2, name: '候船棚', status: MAINTENANCE, recommend: 0 },
];
const NOTICES = [{ title: '客栈告示', content: '屋顶漏雨的地方，都放好盆了。\n楼上请走慢些。' }];

const hashOfToken = (token: string): string => createHash('sha256').update(token).digest('hex');

/** A constant-time comparison. */
function same(expected: string, given: string): boolean {
  const a = Buffer.from(expected);
  const b = Buffer.from(given);
  return a.length > 0 && a.length === b.length && timingSafeEqual(a, b);
}

import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { Clock } from '../Clock';
import { isPlainName } from '../isPlainName';

const hash = promisify(scrypt) as (password: string, salt: Buffer, length: number, options: object) => Promise<Buffer>;
const HASH_BYTES = 32;
const MOST_HASH_MEMORY = 64 * 1024 * 1024;
/** Logins of unknown accounts take as long as those of known ones. */
const NOBODY = { salt: randomBytes(16).toString('hex'), hash: randomBytes(HASH_BYTES).toString('hex') };

const MOST_FAILURES = 10;
const FAILURES_LAST = 60_000;

export interface AccountData {
  name: string;
  salt: string;
  /** Of the password, hex. */
  hash: string;
}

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
  /** The cost factor of the password hash, a power of two. Tests use a lower one. */
  cost?: number;
}

const refusal = (code: number, msg: string): Reply => ({ code, msg });
const text = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The account service: JSON in, JSON out. */
export class AccountService {
  private accounts = new Map<string, AccountData>();
  private tokens = new Map<string, string>();
  private failures = new Map<string, { count: number; until: number }>();
  private calls: Record<string, (body: Record<string, unknown>, host: string) => Reply | Promise<Reply>> = {
    '/user/register': ({ username, password }) => this.register(text(username), text(password)),
    '/user/login': ({ username, password, version }) => this.login(text(username), text(password), text(version)),
    '/user/server_list': (body, host) => this.known(body) ?? this.serverList(text(body.username), host),
    '/user/sys_notice': body => this.known(body) ?? { code: 0, data: { notices: NOTICES } },
    '/user/client_version': body => this.known(body) ?? { code: 0, data: versions(text(body.version)) },
  };

  constructor(private options: AccountOptions) {}

  /** Nothing for an address it doesn't know. `host` is how the caller reaches the game server. */
  async call(path: string, body: unknown, host = 'localhost:80'): Promise<Reply | null> {
    if (!Object.hasOwn(this.calls, path)) return null;
    if (typeof body !== 'object' || body === null) return refusal(3, '请求不对');
    return this.calls[path]!(body as Record<string, unknown>, host);
  }

  /** Whether the token is the one this account was given last. */
  admits(account: string, token: string): boolean {
    return same(this.tokens.get(account) ?? '', token);
  }

  save(): AccountData[] {
    return [...this.accounts.values()];
  }
  restore(list: readonly AccountData[]): void {
    for (const account of list) this.accounts.set(account.name, account);
  }

  private async register(name: string, password: string): Promise<Reply> {
    if (!name.trim() || name.length > 32) return refusal(3, '账号要 1 到 32 个字');
    if (!isPlainName(name)) return refusal(3, '账号首尾不能有空格，也不能有看不见的字符');
    if (!password || password.length > 64) return refusal(3, '密码要 1 到 64 个字');
    if (this.accounts.has(name)) return refusal(2, '这个账号有人用了');
    const salt = randomBytes(16).toString('hex');
    const account = { name, salt, hash: await this.hash(password, salt) };
    if (this.accounts.has(name)) return refusal(2, '这个账号有人用了'); // registered by another request during the hashing
    this.accounts.set(name, account);
    return { code: 0 };
  }

  private async login(name: string, password: string, version: string): Promise<Reply> {
    if (!this.takeAttempt(name)) return refusal(4, '试得太勤，歇一会儿再来');
    const account = this.accounts.get(name);
    const { salt, hash: expected } = account ?? NOBODY;
    const right = same(await this.hash(password, salt), expected);
    if (!account || !right) return refusal(1, '账号或密码不对');
    this.failures.delete(name);
    const token = randomBytes(24).toString('hex');
    this.tokens.set(name, token);
    return { code: 0, data: { token, pay: 1, ...versions(version) } };
  }

  /** Counts the attempt as a failure before its password is hashed, so that guesses sent at once count too. */
  private takeAttempt(name: string): boolean {
    if (!this.accounts.has(name)) return true;
    const now = this.options.clock.now();
    const failed = this.failures.get(name);
    const count = failed && failed.until > now ? failed.count : 0;
    if (count >= MOST_FAILURES) return false;
    this.failures.set(name, { count: count + 1, until: now + FAILURES_LAST });
    return true;
  }

  private async hash(password: string, salt: string): Promise<string> {
    const N = this.options.cost ?? 2 ** 15;
    return (
      await hash(password, Buffer.from(salt, 'hex'), HASH_BYTES, { N, r: 8, p: 1, maxmem: MOST_HASH_MEMORY })
    ).toString('hex');
  }

  private known({ username, token }: Record<string, unknown>): Reply | null {
    return this.admits(text(username), text(token)) ? null : refusal(5, '登录已失效，请重新登录');
  }

  private serverList(account: string, host: string): Reply {
    const { hostname, port } = new URL(`ws://${host}`);
    const at = { ip_extranet: hostname, port: Number(port) || 80, protocol: 'ws' };
    const played = this.options.hasPlayer(account);
    const servers = SERVERS.map(server => ({ ...server, ...at }));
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
const SERVERS = [
  { id: 1, zone_id: 1, name: '半山客栈', status: 1, recommend: 1 },
  { id: 2, zone_id: 2, name: '候船棚', status: 2, recommend: 0 },
];
const NOTICES = [{ title: '客栈告示', content: '屋顶漏雨的地方，都放好盆了。\n楼上请走慢些。' }];

/** A constant-time comparison. */
function same(expected: string, given: string): boolean {
  const a = Buffer.from(expected);
  const b = Buffer.from(given);
  return a.length > 0 && a.length === b.length && timingSafeEqual(a, b);
}

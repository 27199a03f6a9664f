import { localStore, type TextStore } from '#src/engine';
import { mapp, mcrypto, mstorage } from '#src/framework';
import { findNativeHost, type NativeHost } from '#src/game/platform/host/NativeHost';
import { secretStore } from '#src/game/platform/secretStore';

const encode = (text: string) => new TextEncoder().encode(text);

function whole(path: string): string {
  if (!path.startsWith('/')) throw new Error(`${path} is not a whole path`);
  return path;
}

function wholeFolder(path: string): void {
  if (!whole(path).endsWith('/')) throw new Error(`${path} is not a folder`);
}

/** A native application whose files are made up. It notes the calls of its classes, and can be switched off at any step. */
export class NativeStandIn implements NativeHost {
  readonly resourceRoot = '/app/';
  readonly writablePath = '/data/';
  searchPaths = ['/app/'];
  readonly files = new Map<string, Uint8Array>();
  /** What lies at which address. */
  readonly web = new Map<string, Uint8Array>();
  /** Method and arguments. */
  readonly calls: unknown[][] = [];
  /** What methods answer. */
  answers: Record<string, unknown> = {};
  /** What the application itself was asked for. */
  readonly did: string[] = [];
  /** The number of file changes and downloads left before a simulated power loss. */
  stepsLeft = Infinity;

  private readonly texts = new Map<string, string>();
  readonly store: TextStore = {
    getItem: key => this.texts.get(key) ?? null,
    setItem: (key, value) => {
      this.step();
      this.texts.set(key, value);
    },
    removeItem: key => void this.texts.delete(key),
    clear: () => this.texts.clear(),
  };
  readonly secrets = this.store;
  private readonly storeBefore = localStore.current;

  /** Installs this as the game's native host. */
  constructor(readonly os: 'android' | 'ios' | 'other') {
    globalThis.nativeGameHost = this;
    findNativeHost();
    mstorage.forget();
  }

  close(): void {
    globalThis.nativeGameHost = undefined;
    mapp.bridge = secretStore.current = null;
    localStore.current = this.storeBefore;
    mstorage.forget();
  }

  callStatic(_className: string, method: string, _signature: string | null, args: unknown[]): unknown {
    const name = method.replace(/:$/, '');
    if (name === 'md5') return mcrypto.getMD5String(this.readFile(args[0] as string));
    this.calls.push([method, ...args]);
    return this.answers[name];
  }

  /** The arguments of a method's calls, as objects where they are JSON. */
  said(method: string): unknown[] {
    const read = (arg: unknown) =>
      typeof arg === 'string' && arg.startsWith('{') ? (JSON.parse(arg) as unknown) : arg;
    return this.calls.filter(([name]) => name === method).flatMap(([, ...args]) => args.map(read));
  }

  /** Calls a global function of the game, as native classes answer. */
  tell(name: string, ...args: unknown[]): void {
    (globalThis as unknown as Record<string, (...args: unknown[]) => void>)[name.replace('window.', '')]!(...args);
  }

  keepScreenOn(on: boolean): void {
    this.did.push(`screen on ${on}`);
  }
  restart(): void {
    this.did.push('restart');
  }
  terminate(): void {
    this.did.push('end');
  }
  openUrl(url: string): void {
    this.did.push(url);
  }

  // ---- files ----

  put(path: string, content: string): void {
    this.files.set(path, encode(content));
  }
  exists(path: string): boolean {
    return this.under(whole(path)).length > 0;
  }
  readFile(path: string): Uint8Array {
    const bytes = this.files.get(whole(path));
    if (!bytes) throw new Error(`no file ${path}`);
    return bytes;
  }
  writeFile(path: string, bytes: Uint8Array): void {
    whole(path);
    this.files.set(path, bytes.slice(0, bytes.length / 2));
    this.step();
    this.files.set(path, bytes);
  }
  renameFolder(from: string, to: string): void {
    [from, to].forEach(wholeFolder);
    this.step();
    if (!this.exists(from)) throw new Error(`no folder ${from}`);
    if (this.exists(to)) throw new Error(`there is a ${to}`);
    for (const path of this.under(from)) {
      this.files.set(to + path.slice(from.length), this.files.get(path)!);
      this.files.delete(path);
    }
  }
  removeFolder(path: string): void {
    wholeFolder(path);
    for (const file of this.under(path)) {
      this.step();
      this.files.delete(file);
    }
  }
  async download(url: string): Promise<Uint8Array> {
    this.step();
    const bytes = this.web.get(url);
    if (!bytes) throw new Error(`nothing at ${url}`);
    return bytes;
  }

  private under(path: string): string[] {
    return [...this.files.keys()].filter(file => file === path || (path.endsWith('/') && file.startsWith(path)));
  }

  /** Every operation fails after the simulated power loss. */
  private step(): void {
    if (this.stepsLeft-- <= 0) throw new Error('no power');
  }

  /** What native code does before the game's: it looks for files where the last update said. */
  start(): void {
    this.stepsLeft = Infinity;
    this.searchPaths = JSON.parse(this.texts.get('HotUpdateSearchPaths') ?? '["/app/"]') as string[];
  }

  /** A resource as the game finds it. */
  find(name: string): string | undefined {
    const folder = this.searchPaths.find(path => this.files.has(path + name));
    return folder && new TextDecoder().decode(this.files.get(folder + name));
  }
}

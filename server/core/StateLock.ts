import { once } from 'node:events';
import fs from 'node:fs';
import net, { type AddressInfo } from 'node:net';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { StateError } from './StateError';

/** What a lock file says. One without a process is free. */
interface Holder {
  pid?: number;
  /** On the loopback address, open for as long as the process has the state. */
  port?: number;
  /** Where the game runs, once it does. */
  address?: string;
}

const [WAIT_MS, MOST_WAITS] = [50, 20];
const LOOPBACK = '127.0.0.1';

/**
 * Keeps two servers off one state. The locks are numbered files, and the one with the highest number counts. That one is
 * never removed, so of all who find its process gone only one can make the next.
 */
export class StateLock {
  private file = '';
  private address?: string;
  private guard = net.createServer(socket => socket.destroy()).unref();

  private constructor(private state: string) {}

  /** Throws if another server has the state. */
  static async take(state: string): Promise<StateLock> {
    const lock = new StateLock(state);
    lock.guard.listen(0, LOOPBACK);
    await once(lock.guard, 'listening');
    try {
      await lock.take();
      return lock;
    } catch (error) {
      lock.guard.close();
      throw error;
    }
  }

  private async take(): Promise<void> {
    const { state } = this;
    fs.mkdirSync(path.dirname(state), { recursive: true });
    for (let waits = 0; ;) {
      const last = numbers(state)[0] ?? 0;
      const holder = last ? read(lockFile(state, last)) : {};
      // Another server has just made it and not written it yet, unless it was killed right then.
      if (!holder && waits++ < MOST_WAITS) {
        await setTimeout(WAIT_MS);
        continue;
      }
      if (holder?.pid && (await isRunning(holder)))
        throw new StateError(
          holder.address
            ? `The game runs already, at ${holder.address} (process ${holder.pid})`
            : `Another server is just starting with ${state} (process ${holder.pid})`,
        );
      const file = lockFile(state, last + 1);
      if (!create(file, this.holder)) continue;
      const [highest, ...others] = numbers(state);
      if (highest === last + 1) {
        for (const number of others) fs.rmSync(lockFile(state, number), { force: true });
        this.file = file;
        return;
      }
      fs.rmSync(file, { force: true });
    }
  }

  /** Where the game runs; nothing while nobody can reach it. */
  tell(address?: string): void {
    this.address = address;
    if (this.isOurs()) write(this.file, this.holder);
  }

  /** Whoever has removed the folder has removed the lock. Throws if another server has the state since then. */
  renew(): void {
    if (this.isOurs()) return;
    fs.mkdirSync(path.dirname(this.state), { recursive: true });
    if (numbers(this.state).length || !create(this.file, this.holder))
      throw new StateError(`Another server has taken ${this.state}`);
  }

  release(): void {
    try {
      if (this.isOurs()) write(this.file, {});
    } catch {
      // The disk can't be written any more. Whoever comes next finds this process gone.
    }
    this.guard.close();
  }

  private get holder(): Holder {
    return { pid: process.pid, port: (this.guard.address() as AddressInfo).port, address: this.address };
  }

  private isOurs(): boolean {
    const { pid, port } = read(this.file) ?? {};
    return pid === process.pid && port === this.holder.port;
  }
}

const lockFile = (state: string, number: number): string => `${state}.lock-${number}`;

/** The highest first. */
function numbers(state: string): number[] {
  const start = path.basename(lockFile(state, 0)).slice(0, -1);
  return fs
    .readdirSync(path.dirname(state))
    .flatMap(name => (name.startsWith(start) ? Number(name.slice(start.length)) : []))
    .sort((a, b) => b - a);
}

const write = (file: string, holder: Holder, flag = 'w'): void =>
  fs.writeFileSync(file, JSON.stringify(holder), { flag });

function create(file: string, holder: Holder): boolean {
  try {
    write(file, holder, 'wx');
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EEXIST') return false;
    fs.rmSync(file, { force: true }); // a full disk leaves it empty
    throw error;
  }
}

function read(file: string): Holder | undefined {
  try {
    return JSON.parse(fs.readFileSync(file, 'utf8')) as Holder;
  } catch {
    return undefined;
  }
}

/** The system gives a number again, so a process alone proves nothing: its port must also be open. */
async function isRunning({ pid, port }: Holder): Promise<boolean> {
  try {
    process.kill(pid!, 0);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ESRCH') return false;
  }
  if (!port) return false;
  const socket = net.connect(port, LOOPBACK);
  const isRefused = await new Promise<boolean>(resolve => {
    socket.once('connect', () => resolve(false));
    socket.once('error', (error: NodeJS.ErrnoException) => resolve(error.code === 'ECONNREFUSED'));
    socket.setTimeout(2000, () => resolve(false));
  });
  socket.destroy();
  return !isRefused;
}

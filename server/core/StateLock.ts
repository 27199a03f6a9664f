import fs from 'node:fs';
import net from 'node:net';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { StateError } from './StateError';

/** What a lock file says. One without a process is free. */
interface Holder {
  pid?: number;
  /** Where the game runs, once it does. */
  address?: string;
}

const [WAIT_MS, MOST_WAITS] = [50, 20];
/** The locks of this process. */
const held = new Set<string>();

/**
 * Keeps two servers off one state. The locks are numbered files, and the one with the highest number counts. That one is
 * never removed, so of all who find its process gone only one can make the next.
 */
export class StateLock {
  private constructor(private file: string) {}

  /** Throws if another server has the state. */
  static async take(state: string): Promise<StateLock> {
    fs.mkdirSync(path.dirname(state), { recursive: true });
    for (let waits = 0; ;) {
      const last = numbers(state)[0] ?? 0;
      const holder = last ? read(lockFile(state, last)) : {};
      // Another server has just made it and not written it yet, unless it was killed right then.
      if (!holder && waits++ < MOST_WAITS) {
        await setTimeout(WAIT_MS);
        continue;
      }
      if (holder?.pid && (await isRunning(holder, lockFile(state, last))))
        throw new StateError(
          holder.address
            ? `The game runs already, at ${holder.address}`
            : `Another server is just starting with ${state} (process ${holder.pid})`,
        );
      const file = lockFile(state, last + 1);
      if (!create(file)) continue;
      const [highest, ...others] = numbers(state);
      if (highest === last + 1) {
        for (const number of others) fs.rmSync(lockFile(state, number), { force: true });
        held.add(file);
        return new StateLock(file);
      }
      fs.rmSync(file, { force: true });
    }
  }

  /** Where the game runs; nothing while nobody can reach it. */
  tell(address?: string): void {
    this.write({ pid: process.pid, address });
  }

  release(): void {
    held.delete(this.file);
    this.write({});
  }

  /** Whoever has removed the folder has removed the lock. */
  private write(holder: Holder): void {
    if (fs.existsSync(this.file)) write(this.file, holder);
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

function create(file: string): boolean {
  try {
    write(file, { pid: process.pid }, 'wx');
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EEXIST') return false;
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

/** The system gives a number again, so a process alone proves nothing: its server must also be there. */
async function isRunning({ pid, address }: Holder, file: string): Promise<boolean> {
  if (pid === process.pid && !held.has(file)) return false;
  try {
    process.kill(pid!, 0);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ESRCH') return false;
  }
  if (!address) return true;
  const { hostname, port } = new URL(address);
  const socket = net.connect(Number(port) || 80, hostname.replace(/[[\]]/g, ''));
  const isRefused = await new Promise<boolean>(resolve => {
    socket.once('connect', () => resolve(false));
    socket.once('error', (error: NodeJS.ErrnoException) => resolve(error.code === 'ECONNREFUSED'));
    socket.setTimeout(2000, () => resolve(false));
  });
  socket.destroy();
  return !isRefused;
}

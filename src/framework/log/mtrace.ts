/*
 * Prints tagged log lines to the console and keeps a record of errors. Each call on a TagLogger
 * either ends in an empty function or reaches one shared write step, which stamps the time,
 * records an error, calls the hook and prints if the switch, the logger's own flag and the tag
 * filter agree. The switch, hook, filter and registry are module state that all loggers share.
 * Loading the module also sends the engine's warnings and errors to the logger tagged Public.
 */
import { log as engineLog } from '#src/engine';
import { formatLogTime } from '../timers/formatLogTime';
import { traceClass, traceObject } from './traceMethods';

export const LOG_LEVEL = { LOG: 1, INFO: 2, WARN: 3, DEBUG: 4, ERROR: 5 } as const;
export type LogLevel = (typeof LOG_LEVEL)[keyof typeof LOG_LEVEL];

export const LOG_LEVEL_METHOD = { 1: 'log', 2: 'info', 3: 'warn', 4: 'debug', 5: 'error' } as const;
export type LogMethod = (typeof LOG_LEVEL_METHOD)[LogLevel];

export type LogHook = (
  logger: TagLogger,
  method: LogMethod,
  time: string,
  tag: string,
  ...values: unknown[]
) => unknown;

type Output = (...values: unknown[]) => void;
const silence: Output = () => {};
const METHODS = Object.values(LOG_LEVEL_METHOD);

/** The console as it was when the program began; switching the log off replaces its functions. */
const consoleSink = Object.fromEntries(METHODS.map(m => [m, console[m].bind(console)])) as Record<LogMethod, Output>;
const silentSink: Record<LogMethod, Output> = {
  log: silence,
  info: silence,
  warn: silence,
  debug: silence,
  error: consoleSink.error,
};

let tracing = true;
let sink = consoleSink;
let hook: LogHook | null = null;
/**
 * While empty it lets all tags through; once it holds a tag, only lines with a held tag are
 * printed.
 */
const filter = new Set<string>();
const loggers = new Map<string, TagLogger>();

/** Every error line since start, whatever the switch, the hook or a restart does: tests and the gallery read it. */
const faults: string[] = [];
const MOST_FAULTS = 1000;

export class TagLogger {
  private enabled = true;
  private outputs: Output[] = [];

  constructor(
    readonly tag: string,
    level: number,
  ) {
    this.setLevel(level);
  }

  isEnable(): boolean {
    return this.enabled;
  }

  setEnable(on: boolean): void {
    this.enabled = on;
  }

  /** Levels below get an empty function, so that a dropped line costs one call. */
  setLevel(level: number): void {
    // Clamped to 1 to 5: level 0 acts as 1 and level 9 as 5, so no level, however high, silences
    // errors.
    const least = Math.max(LOG_LEVEL.LOG, Math.min(LOG_LEVEL.ERROR, level));
    // Levels start at 1 and serve as indexes, so slot 0 is only a filler.
    this.outputs = [silence];
    for (const n of Object.values(LOG_LEVEL))
      this.outputs[n] = n < least ? silence : (...values) => write(this, LOG_LEVEL_METHOD[n], values);
  }

  log(...values: unknown[]): void {
    this.outputs[LOG_LEVEL.LOG]!(...values);
  }
  info(...values: unknown[]): void {
    this.outputs[LOG_LEVEL.INFO]!(...values, '@info@');
  }
  warn(...values: unknown[]): void {
    this.outputs[LOG_LEVEL.WARN]!(...values, '@warn@');
  }
  debug(...values: unknown[]): void {
    this.outputs[LOG_LEVEL.DEBUG]!(...values, '@debug@');
  }
  error(...values: unknown[]): void {
    this.outputs[LOG_LEVEL.ERROR]!(...values, '@error@');
  }
}

function write(logger: TagLogger, method: LogMethod, values: unknown[]): void {
  const time = formatLogTime();
  const tag = `[${logger.tag}]`;
  // Recorded before the hook and the print condition, so an error counts even when nothing is
  // printed. At 1000 entries further errors are left out until takeFaults empties the list.
  if (method === 'error' && faults.length < MOST_FAULTS)
    faults.push(`[${time}] ${tag} ${values.map(asText).join(' ')}`);
  hook?.(logger, method, time, tag, ...values);
  // The hook above has run by now, whatever this decides. With the switch off no line passes,
  // errors included; the silent sink's error function serves direct calls to console.error.
  if (tracing && logger.isEnable() && (!filter.size || filter.has(logger.tag)))
    sink[method](`[${time}]`, tag, ...values);
}

function asText(value: unknown): string {
  if (value instanceof Error) return value.stack ?? value.message;
  if (typeof value !== 'object' || value === null) return String(value);
  if (ArrayBuffer.isView(value)) return `${value.byteLength} bytes`;
  try {
    // A cyclic object or a BigInt inside makes stringify throw, hence the catch; a toJSON that
    // returns undefined gives an empty string.
    return JSON.stringify(value)?.slice(0, 500) ?? '';
  } catch {
    return Object.prototype.toString.call(value);
  }
}

/** The logger registered under the tag; an existing one keeps its level. */
function newTag(tag: string, level: number = LOG_LEVEL.LOG): TagLogger {
  let logger = loggers.get(tag);
  if (!logger) loggers.set(tag, (logger = new TagLogger(tag, level)));
  return logger;
}

const publicLogger = newTag('Public');

function logEnable(on: boolean): void {
  tracing = on;
  sink = on ? consoleSink : silentSink;
  // Direct console calls anywhere in the program are switched too. The sink was bound to the first
  // functions at load, so switching on restores them.
  for (const method of METHODS) console[method] = sink[method];
  publicLogger.setEnable(on);
  filter.clear();
}

export const mtrace = {
  faults: faults as readonly string[],
  log: (...values: unknown[]) => publicLogger.log(...values),
  info: (...values: unknown[]) => publicLogger.info(...values),
  warn: (...values: unknown[]) => publicLogger.warn(...values),
  debug: (...values: unknown[]) => publicLogger.debug(...values),
  error: (...values: unknown[]) => publicLogger.error(...values),
  newTag,
  filterTag: (tag: string) => void filter.add(tag),
  removeFilterTag: (tag: string) => void filter.delete(tag),
  setLogHook: (fn: LogHook | null) => void (hook = fn),
  logEnable,
  traceClass,
  traceObject,
  /** For tests, which check what one case caused. */
  takeFaults: () => faults.splice(0),
};

engineLog.warn = mtrace.warn;
engineLog.error = mtrace.error;

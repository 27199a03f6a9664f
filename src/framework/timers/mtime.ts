import { serverClock } from './serverClock';

export const ONE_HOUR_MILLSECS = 3600000;
export const ONE_DAY_MILLSECS = 86400000;

/** The month is lower-case, the minute upper-case. */
const TOKENS = {
  YEAR: 'yyyy',
  MONTH: 'mm',
  DAY: 'dd',
  HOUR: 'hh',
  MINUTE: 'MM',
  SECOND: 'ss',
  MILLISECONDS: 'S',
} as const;

const PATTERNS = {
  EYMD: 'yyyy.mm.dd',
  EYMDHM: 'yyyy-mm-dd hh:MM',
  EYMDHMS: 'yyyy-mm-dd hh:MM:ss',
  EHMS: 'hh:MM:ss',
  EMS: 'MM:ss',
  ZDHMS: 'dd天hh时MM分ss秒',
  ZDHM: 'dd天hh时MM分',
  ZDH: 'dd天hh小时',
  ZH: 'hh小时',
  ZHM: 'hh小时MM分钟',
  ZHMS: 'hh小时MM分ss秒',
  ZM: 'MM分钟',
  ZMS: 'MM分ss秒',
  ZD: 'dd天',
} as const;

/** Seconds of each unit, the largest first. */
const UNITS = [
  [TOKENS.YEAR, 31536000],
  [TOKENS.MONTH, 2592000],
  [TOKENS.DAY, 86400],
  [TOKENS.HOUR, 3600],
  [TOKENS.MINUTE, 60],
  [TOKENS.SECOND, 1],
] as const;

export type DateLike = Date | number | { year: number; month: number; day: number };

const two = (n: number): string => (n < 10 ? `0${n}` : String(n));

function toDate(time: DateLike): Date {
  if (time instanceof Date) return time;
  return typeof time === 'number' ? new Date(time) : new Date(time.year, time.month, time.day);
}

function formatDate(time: DateLike, pattern: string = PATTERNS.EYMDHM): string {
  const d = toDate(time);
  return pattern
    .replace(TOKENS.YEAR, String(d.getFullYear()))
    .replace(TOKENS.MONTH, two(d.getMonth() + 1))
    .replace(TOKENS.DAY, two(d.getDate()))
    .replace(TOKENS.HOUR, two(d.getHours()))
    .replace(TOKENS.MINUTE, two(d.getMinutes()))
    .replace(TOKENS.SECOND, two(d.getSeconds()))
    .replace(TOKENS.MILLISECONDS, String(d.getMilliseconds()));
}

/** Whole counts of the units whose tokens the pattern has; the largest takes everything above it. */
function secToInfo(seconds: number, pattern: string): Record<string, number> {
  const info: Record<string, number> = {};
  let rest = seconds;
  for (const [token, size] of UNITS) {
    if (!pattern.includes(token)) continue;
    info[token] = Math.floor(rest / size);
    rest -= info[token]! * size;
  }
  return info;
}

function secFormat(seconds: number, pattern: string = PATTERNS.EYMDHMS, pad = true): string {
  return Object.entries(secToInfo(seconds, pattern)).reduce(
    (text, [token, n]) => text.replace(token, pad ? two(n) : String(n)),
    pattern,
  );
}

const diffTimeStampFormat = (ms: number, pattern: string = PATTERNS.EYMDHMS, pad = true) =>
  secFormat(Math.ceil(ms / 1000), pattern, pad);
const getTime = () => serverClock.now();

function isDiffDay(a: number, b: number): boolean {
  return new Date(a).toDateString() !== new Date(b).toDateString();
}

function secToToday(ms: number, hour: number, minute = 0): number {
  return new Date(ms).setHours(hour, minute, 0, 0);
}

function timeToDate(text: string): Date | undefined {
  if (!text) return undefined;
  const [hour = 0, minute = 0, second = 0] = text.split(':').map(Number);
  return new Date(new Date(getTime()).setHours(hour, minute, second, 0));
}

function timesToDate(times: string[]): { startDate: Date | undefined; endDate: Date | undefined } | undefined {
  return times?.length ? { startDate: timeToDate(times[0]!), endDate: timeToDate(times[1] ?? '') } : undefined;
}

function diffServerTime(
  timestamp: number,
  withText = false,
  pattern: string = PATTERNS.EHMS,
): { left: number; str: string } {
  const ms = timestamp - getTime();
  return { left: Math.ceil(ms / 1000), str: withText ? diffTimeStampFormat(ms, pattern) : '' };
}

function timeToDHM(ms: number): string {
  const minutes = Math.floor(ms / 60000);
  if (minutes >= 1440) return `${Math.floor(minutes / 1440)}天`;
  if (minutes >= 60) return `${Math.floor(minutes / 60)}小时`;
  return minutes >= 1 ? `${minutes}分钟` : '';
}

function diffMillSecDesc(ms: number): string {
  const minutes = ms / 60000;
  if (minutes > 1440) return `${Math.min(7, Math.floor(minutes / 1440))}天前`;
  if (minutes > 60) return `${Math.floor(minutes / 60)}小时前`;
  return minutes < 1 ? '刚刚' : `${Math.floor(minutes)}分钟前`;
}

const join = (ms: number, separator: string) => {
  const d = new Date(ms);
  return [d.getFullYear(), d.getMonth() + 1, d.getDate()].join(separator);
};

/** The server's clock, and times and durations as texts. Milliseconds, unless a name says seconds. */
export const mtime = {
  ...TOKENS,
  ...PATTERNS,
  ONE_HOUR_MILLSECS,
  ONE_DAY_MILLSECS,

  setServerTimeStamp: (serverMs: number) => void (serverClock.offset = serverMs - Date.now()),
  getTime,
  getDiffFromServer: () => serverClock.offset,
  isTimeDiffLeft: (ms: number, timestamp: number) => timestamp - getTime() <= ms,

  formatDate,
  timeToYMD: (ms: number, separator = '/') => join(ms, separator),
  timeToMD: (ms: number) => `${new Date(ms).getMonth() + 1}月${new Date(ms).getDate()}日`,
  convert2HHMMSS: (ms: number) => formatDate(ms, PATTERNS.EHMS),
  nowToHHMMSS: () => formatDate(getTime(), PATTERNS.EHMS),
  isDiffDay,
  isDiffDayNow: (ms: number) => isDiffDay(ms, getTime()),
  secToToday,
  timeToDate,
  timesToDate,

  secToInfo,
  secFormat,
  diffTimeStampFormat,
  diffServerTime,
  diffServerToInfo: (timestamp: number, pattern: string = PATTERNS.EYMDHMS) =>
    secToInfo(Math.ceil((getTime() - timestamp) / 1000), pattern),
  convertSec2HHMM: (seconds: number, pad = true) => secFormat(seconds, PATTERNS.ZHM, pad),
  convertSec2HHMMSS: (seconds: number, pad = true) => secFormat(seconds, PATTERNS.EHMS, pad),
  conversionTime: (seconds: number, pattern: string = PATTERNS.ZHM, pad = true) => secFormat(seconds, pattern, pad),
  convertSec2Min: (seconds: number, pattern: string = PATTERNS.ZM) => secFormat(seconds, pattern),
  timeToDHM,
  diffMillSecByHour: (ms: number) =>
    secFormat(Math.floor(ms / 1000), ms < ONE_HOUR_MILLSECS ? PATTERNS.ZMS : PATTERNS.ZDH),
  diffMillSecDesc,
  diffServerDesc: (timestamp: number) => diffMillSecDesc(getTime() - timestamp),
};

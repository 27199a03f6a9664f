/*
 * Turns instants and durations into texts through patterns whose tokens are replaced by numbers.
 * An instant is first shifted by the server's zone, so that the UTC getters of the resulting Date
 * read the server's calendar; a duration is split into the units its pattern names. The current
 * time comes from `serverClock`, whose offset `setServerTimeStamp` sets, while `setDayStart` works
 * out the zone kept here. Until then the device's own zone is used, so calendar results may change
 * after that call.
 */
import { serverClock } from './serverClock';

export const ONE_MINUTE_MILLSECS = 60000;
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

/** Of the server, in milliseconds east of UTC; none while it is the device's own, or not known yet. */
let zone: number | null = null;
/**
 * getTimezoneOffset counts minutes behind UTC, hence the sign: at UTC+8 it gives -480, here
 * 28800000. It is asked for the time in question, since daylight saving may change it.
 */
const deviceZone = (time: number): number => -ONE_MINUTE_MILLSECS * new Date(time).getTimezoneOffset();
const zoneAt = (time: number): number => zone ?? deviceZone(time);
/** What calendar and clock show where the server stands: to be read with the UTC getters. */
const wall = (time: number): Date => new Date(time + zoneAt(time));

/** The server tells no time zone, but when its day begins; the hour is known. */
function setDayStart(time: number, hour: number): void {
  const QUARTER = ONE_HOUR_MILLSECS / 4;
  // Rounding to quarter hours removes a small deviation between the time told and the full hour.
  const ahead = Math.round((hour * ONE_HOUR_MILLSECS - (time % ONE_DAY_MILLSECS)) / QUARTER) * QUARTER;
  // With hour 0 and a day that begins at 16:00 UTC, `ahead` is -16 hours; adding a day gives
  // UTC+8.
  const told = ahead <= -ONE_DAY_MILLSECS / 2 ? ahead + ONE_DAY_MILLSECS : ahead;
  // Offsets a whole day apart show the same clock, so a device at UTC+13 matches a told -11 hours.
  // A match leaves null, and the device's zone then follows daylight saving by itself.
  zone = (told - deviceZone(time)) % ONE_DAY_MILLSECS ? told : null;
}

function toWall(time: DateLike): Date {
  if (time instanceof Date) return wall(time.getTime());
  // The object's fields are calendar values already, so no zone is added; its month counts from 0,
  // as in Date.UTC.
  return typeof time === 'number' ? wall(time) : new Date(Date.UTC(time.year, time.month, time.day));
}

function formatDate(time: DateLike, pattern: string = PATTERNS.EYMDHM): string {
  const d = toWall(time);
  // Each replace changes the first occurrence of its token; the digits put in contain no token
  // letters, so later steps cannot hit them.
  return pattern
    .replace(TOKENS.YEAR, String(d.getUTCFullYear()))
    .replace(TOKENS.MONTH, two(d.getUTCMonth() + 1))
    .replace(TOKENS.DAY, two(d.getUTCDate()))
    .replace(TOKENS.HOUR, two(d.getUTCHours()))
    .replace(TOKENS.MINUTE, two(d.getUTCMinutes()))
    .replace(TOKENS.SECOND, two(d.getUTCSeconds()))
    .replace(TOKENS.MILLISECONDS, String(d.getUTCMilliseconds()));
}

/** Whole counts of the units whose tokens the pattern has; the largest takes everything above it. */
function secToInfo(seconds: number, pattern: string): Record<string, number> {
  const info: Record<string, number> = {};
  let rest = seconds;
  // Needs the units from large to small: 90061 seconds in 'hh:MM:ss' give 25, 1 and 1, while a
  // pattern with days as well takes 1 day first and leaves 1 hour.
  for (const [token, size] of UNITS) {
    if (!pattern.includes(token)) continue;
    info[token] = Math.floor(rest / size);
    rest -= info[token]! * size;
  }
  return info;
}

/** Less than a day is told in hours, without "00天". */
function secFormat(seconds: number, pattern: string = PATTERNS.EYMDHMS, pad = true): string {
  // The day part is dropped only before hours other than zero: '00天05小时' becomes '05小时', but
  // '00天00小时' stays whole.
  return Object.entries(secToInfo(seconds, pattern))
    .reduce((text, [token, n]) => text.replace(token, pad ? two(n) : String(n)), pattern)
    .replace(/^0+天(?=0?[1-9]\d?小?时)/, '');
}

/** How long something still lasts: the pattern's smallest unit reads at least 1 until the last second. */
function timeLeft(seconds: number, pattern: string): string {
  // 120 seconds in a pattern ending in hours are raised to 3600 and read as 1 hour. Below one
  // second the value passes unraised, so that the end reads 0.
  const [, smallest] = UNITS.findLast(([token]) => pattern.includes(token)) ?? ['', 0];
  return secFormat(seconds < 1 ? seconds : Math.max(seconds, smallest), pattern);
}

const diffTimeStampFormat = (ms: number, pattern: string = PATTERNS.EYMDHMS, pad = true) =>
  secFormat(Math.ceil(ms / 1000), pattern, pad);
const getTime = () => serverClock.now();

function isDiffDay(a: number, b: number): boolean {
  return Math.floor(wall(a).getTime() / ONE_DAY_MILLSECS) !== Math.floor(wall(b).getTime() / ONE_DAY_MILLSECS);
}

function secToToday(ms: number, hour: number, minute = 0, second = 0): number {
  const time = wall(ms).setUTCHours(hour, minute, second, 0);
  // Leads back from wall clock to real time. The zone is asked for near the target, as daylight
  // saving may change between `ms` and that hour.
  return time - zoneAt(time - zoneAt(ms));
}

function timeToDate(text: string): Date | undefined {
  if (!text) return undefined;
  // Missing parts count as 0: '5:30' is 05:30:00 of the server's current day.
  const [hour = 0, minute = 0, second = 0] = text.split(':').map(Number);
  return new Date(secToToday(getTime(), hour, minute, second));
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

const diffMillSecByHour = (ms: number): string =>
  secFormat(Math.floor(ms / 1000), ms < ONE_HOUR_MILLSECS ? PATTERNS.ZMS : PATTERNS.ZDH);

/** When something begins: hours are rounded up, so that it has begun once they are over. */
const startsIn = (ms: number): string =>
  diffMillSecByHour(ms < ONE_HOUR_MILLSECS ? ms : Math.ceil(ms / ONE_HOUR_MILLSECS) * ONE_HOUR_MILLSECS);

/**
 * Names the largest unit alone, rounded down: 25 hours give '1天'. Less than a minute gives an
 * empty text.
 */
function timeToDHM(ms: number): string {
  const minutes = Math.floor(ms / 60000);
  if (minutes >= 1440) return `${Math.floor(minutes / 1440)}天`;
  if (minutes >= 60) return `${Math.floor(minutes / 60)}小时`;
  return minutes >= 1 ? `${minutes}分钟` : '';
}

/**
 * The limits themselves belong to the smaller unit: exactly 60 minutes read '60分钟前'. Days stop at
 * 7, and a time in the future reads '刚刚'.
 */
function diffMillSecDesc(ms: number): string {
  const minutes = ms / 60000;
  if (minutes > 1440) return `${Math.min(7, Math.floor(minutes / 1440))}天前`;
  if (minutes > 60) return `${Math.floor(minutes / 60)}小时前`;
  return minutes < 1 ? '刚刚' : `${Math.floor(minutes)}分钟前`;
}

const join = (ms: number, separator: string) => {
  const d = wall(ms);
  return [d.getUTCFullYear(), d.getUTCMonth() + 1, d.getUTCDate()].join(separator);
};

/** The server's clock and calendar, and times and durations as texts. Milliseconds, unless a name says seconds. */
export const mtime = {
  ...TOKENS,
  ...PATTERNS,
  ONE_HOUR_MILLSECS,
  ONE_DAY_MILLSECS,

  setServerTimeStamp: (serverMs: number) => void (serverClock.offset = serverMs - Date.now()),
  getTime,
  setDayStart,
  getDiffFromServer: () => serverClock.offset,
  // Also true for timestamps already past, whose difference is negative.
  isTimeDiffLeft: (ms: number, timestamp: number) => timestamp - getTime() <= ms,

  formatDate,
  timeToYMD: (ms: number, separator = '/') => join(ms, separator),
  timeToMD: (ms: number) => `${wall(ms).getUTCMonth() + 1}月${wall(ms).getUTCDate()}日`,
  convert2HHMMSS: (ms: number) => formatDate(ms, PATTERNS.EHMS),
  nowToHHMMSS: () => formatDate(getTime(), PATTERNS.EHMS),
  isDiffDay,
  isDiffDayNow: (ms: number) => isDiffDay(ms, getTime()),
  secToToday,
  timeToDate,
  timesToDate,

  secToInfo,
  secFormat,
  timeLeft,
  diffTimeStampFormat,
  diffServerTime,
  // Counts the time since the timestamp, the opposite direction to `diffServerTime`.
  diffServerToInfo: (timestamp: number, pattern: string = PATTERNS.EYMDHMS) =>
    secToInfo(Math.ceil((getTime() - timestamp) / 1000), pattern),
  convertSec2HHMM: (seconds: number, pad = true) => secFormat(seconds, PATTERNS.ZHM, pad),
  convertSec2HHMMSS: (seconds: number, pad = true) => secFormat(seconds, PATTERNS.EHMS, pad),
  conversionTime: (seconds: number, pattern: string = PATTERNS.ZHM, pad = true) => secFormat(seconds, pattern, pad),
  convertSec2Min: (seconds: number, pattern: string = PATTERNS.ZM) => secFormat(seconds, pattern),
  timeToDHM,
  diffMillSecByHour,
  startsIn,
  diffMillSecDesc,
  diffServerDesc: (timestamp: number) => diffMillSecDesc(getTime() - timestamp),
};

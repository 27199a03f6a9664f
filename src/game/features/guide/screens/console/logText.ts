import { SECRET_KEYS } from '#src/framework/log/withoutSecrets';

/** Objects nested deeper are left out: a logged screen or node leads to the whole scene. */
const MOST_DEPTH = 6;

/** The JSON text of anything, with passwords and tokens masked. */
export const safeJSONStringify = (value: unknown): string => JSON.stringify(toPlain(value, [])) ?? '';

function toPlain(value: unknown, holders: readonly object[]): unknown {
  if (typeof value === 'bigint' || value instanceof Error) return String(value);
  if (typeof value === 'function') return '[function]';
  if (typeof value !== 'object' || value === null) return value;
  if (ArrayBuffer.isView(value)) return `[${value.byteLength} bytes]`;
  if (holders.includes(value)) return '[circular]';
  if (holders.length >= MOST_DEPTH || 'node' in value || 'isValid' in value) return `[${value.constructor?.name}]`;
  const inner = [...holders, value];
  if (Array.isArray(value)) return value.map(one => toPlain(one, inner));
  return Object.fromEntries(
    Object.entries(value).map(([key, one]) => [key, SECRET_KEYS.has(key) ? '***' : toPlain(one, inner)]),
  );
}

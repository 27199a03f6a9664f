const SECRET = new Set(['password', 'token']);

/** A copy fit for the log. */
export function withoutSecrets(fields: unknown): unknown {
  if (typeof fields !== 'object' || fields === null || ArrayBuffer.isView(fields)) return fields;
  return Object.fromEntries(Object.entries(fields).map(([key, value]) => [key, SECRET.has(key) ? '***' : value]));
}

export const SECRET_KEYS: ReadonlySet<string> = new Set(['password', 'token']);

/** A copy fit for the log. */
export function withoutSecrets(value: unknown): unknown {
  if (typeof value !== 'object' || value === null || ArrayBuffer.isView(value)) return value;
  if (Array.isArray(value)) return value.map(withoutSecrets);
  return Object.fromEntries(
    Object.entries(value).map(([key, v]) => [key, SECRET_KEYS.has(key) ? '***' : withoutSecrets(v)]),
  );
}

/** `extraParam` is a login SDK's whole answer as text, its token included. */
export const SECRET_KEYS: ReadonlySet<string> = new Set(['password', 'token', 'extraParam']);

/** Returns a copy with its secrets masked, for logging. */
export function withoutSecrets(value: unknown): unknown {
  if (typeof value !== 'object' || value === null || ArrayBuffer.isView(value)) return value;
  if (Array.isArray(value)) return value.map(withoutSecrets);
  return Object.fromEntries(
    Object.entries(value).map(([key, v]) => [key, SECRET_KEYS.has(key) ? '***' : withoutSecrets(v)]),
  );
}

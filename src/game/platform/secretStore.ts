/** A place of the platform that keeps secrets safe, such as a phone's keychain. */
export interface SecretStore {
  getItem(name: string): string | null;
  setItem(name: string, value: string): void;
}

/** None in a browser, which offers by itself to remember a password. */
export const secretStore: { current: SecretStore | null } = { current: null };

export interface KeptLogin {
  account: string;
  password: string;
}

/** The part of the browser's credential storage that keeps passwords; not every browser has it. */
interface PasswordStore {
  get(options: { password: true; mediation: 'optional' }): Promise<{ id: string; password?: string } | null>;
  store(credential: object): Promise<unknown>;
}
type PasswordCredentialClass = new (data: { id: string; password: string }) => object;

const storage = (): { store: PasswordStore; Credential: PasswordCredentialClass } | null => {
  const Credential = (globalThis as { PasswordCredential?: PasswordCredentialClass }).PasswordCredential;
  const store = (globalThis.navigator as { credentials?: PasswordStore } | undefined)?.credentials;
  return store && Credential ? { store, Credential } : null;
};

/** The player's login in the browser's own protected storage. The browser asks him; the game keeps no password. */
export const keptLogin = {
  async read(): Promise<KeptLogin | null> {
    const found = await storage()
      ?.store.get({ password: true, mediation: 'optional' })
      .catch(() => null); // the player has refused, or the page may not ask
    return found?.password ? { account: found.id, password: found.password } : null;
  },

  async offer({ account, password }: KeptLogin): Promise<void> {
    const kept = storage();
    await kept?.store.store(new kept.Credential({ id: account, password })).catch(() => null);
  },
};

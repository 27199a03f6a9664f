import { UiInput } from '#src/uikit';

export interface KeptLogin {
  account: string;
  password: string;
}

/** The part of the browser's credential storage that keeps passwords; not every browser has it. */
interface PasswordStore {
  get(options: { password: true; mediation: 'silent' }): Promise<{ id: string; password?: string } | null>;
  store(credential: object): Promise<unknown>;
}
type PasswordCredentialClass = new (data: { id: string; password: string }) => object;

const storage = (): { store: PasswordStore; Credential: PasswordCredentialClass } | null => {
  const Credential = (globalThis as { PasswordCredential?: PasswordCredentialClass }).PasswordCredential;
  const store = (globalThis.navigator as { credentials?: PasswordStore } | undefined)?.credentials;
  return store && Credential ? { store, Credential } : null;
};

/**
 * The player's login in the browser's own protected storage; the game keeps no password. Most browsers fill the fields of
 * the login screen from there. What `read` adds asks the player nothing.
 */
export const keptLogin = {
  async read(): Promise<KeptLogin | null> {
    const found = await storage()
      ?.store.get({ password: true, mediation: 'silent' })
      .catch(() => null); // the page may not ask
    return found?.password ? { account: found.id, password: found.password } : null;
  },

  /** Once the login has been accepted, while its fields are still on the stage. */
  async offer({ account, password }: KeptLogin): Promise<void> {
    const kept = storage();
    if (!kept) return UiInput.field.submit?.();
    await kept.store.store(new kept.Credential({ id: account, password })).catch(() => null);
  },
};

import { reportCaught } from '#src/engine';

interface Steps {
  /** The common bundles have loaded, so widgets can be built in advance. */
  preloaded(): void;
  /** The game server let the player in, and nothing has been asked yet. Comes again after each reconnect. */
  login(): void;
  /** The account service has told, after a reconnect, which versions are the newest; they stand in the login record. */
  newVersions(): void;
  /** The page asks for every function to be open. */
  unlockAll(): void;
  /** Everything begins anew, with all bundles loaded afresh. The screens are gone, and have given back what they took. */
  restart(): void;
}

const bound: { [Name in keyof Steps]?: (() => void)[] } = {};

/** What features do at certain steps of the session. Each binds its own as it is defined, like its packets. */
export const msessionSteps = {
  bind(steps: Partial<Steps>): void {
    for (const [name, run] of Object.entries(steps)) (bound[name as keyof Steps] ??= []).push(run);
  },

  run(name: keyof Steps): void {
    for (const run of bound[name] ?? []) {
      try {
        run();
      } catch (error) {
        reportCaught(error, 'session step failed', name); // one feature's exception must not block the login
      }
    }
  },
};

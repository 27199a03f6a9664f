import { HandClock } from '#server/core/Clock';
import type { Feature } from '#server/core/Feature';
import { GameServer, type SavedGame } from '#server/core/GameServer';
import { loadGameData } from '#server/core/loadGameData';
import { serverFeatures } from '#src/gen/serverFeatures';
import { Guest } from './Guest';
import { loadSchemas } from './localGame';

const BASE = Object.fromEntries(Object.entries(serverFeatures).filter(([name]) => name.startsWith('base/')));

interface Options {
  clock?: HandClock;
  seed?: number;
  /** Goes through JSON, as on the disk. */
  saved?: SavedGame;
}

/** A game server with the base and only the given features: for tests of the core, which no feature should disturb. */
export function customGame(
  features: Record<string, Feature> = {},
  { clock = new HandClock(), seed, saved }: Options = {},
) {
  loadSchemas();
  const log: string[] = [];
  const game = new GameServer({
    clock,
    seed,
    protocol: loadGameData(),
    features: { ...BASE, ...features },
    loginFault: () => undefined,
    log: (text, error) => void log.push(`${text}: ${String(error)}`),
    saved: saved && (JSON.parse(JSON.stringify(saved)) as SavedGame),
  });
  const join = (account: string, kind?: 'veteran'): Guest => {
    if (kind) game.createPlayer(account, kind);
    return Guest.logIn(game, account, '');
  };
  return { game, clock, log, join };
}

import { ATTR } from '#server/base/attributes';
import type { Feature } from '#server/core/Feature';
import type { GameServer } from '#server/core/GameServer';

const FEEBLE: Feature = { armFighter: (_player, _hero, fighter) => void (fighter.attrs = new Map([[ATTR.HP, 1]])) };

/** For a play that must lose: players' heroes fight with one hit point and nothing else, until the result is called. */
export function enfeeble(server: GameServer): () => void {
  const features = server.features as Feature[];
  features.push(FEEBLE);
  return () => void features.splice(features.indexOf(FEEBLE), 1);
}

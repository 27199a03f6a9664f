/*
 * Shared steps around a hero's detail screen. Heroes and item counts are read from the client's
 * data, not the server's, so they show what the player would see.
 */
import { expect } from 'vitest';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { muser } from '#src/game/player/UserData';
import { PlayedGame } from '#test/playedGame';

const HUB = 'KnightDetailModule';

export const hero = (roleId: number) => muser.myData.getRoleInfoByRoleId(roleId)!;

export const held = (itemId: number) => BagLogic.instance.getItemNumById(itemId);

/**
 * The player has to own the hero, because the screen is opened by his roleUId. The taps follow in
 * the order given.
 */
export async function openHub(game: PlayedGame, roleId: number, ...taps: string[]): Promise<void> {
  await game.open(HUB, { roleUId: hero(roleId).roleUId, noArrow: true });
  for (const target of taps) await game.tap(target);
}

/** Success screens close on a tap once their animation has ended. */
export async function tapAway(game: PlayedGame, screen: string): Promise<void> {
  await game.run(4);
  await game.tap(screen);
  expect(game.screens).not.toContain(screen);
}

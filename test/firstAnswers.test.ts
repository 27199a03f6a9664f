/*
 * Opens three screens while the server answers late, and checks that a text which depends on the
 * answer is absent at first and that the screen holds more texts once the answer is in. Each case
 * can change the player before login and again after it, so what the client learnt at login may be
 * out of date by the time the screen opens.
 */
import { expect, test } from 'vitest';
import { guildOf } from '#server/base/guilds';
import type { Player } from '#server/core/Player';
import { auctions, recordDeal } from '#server/features/auction/lots';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PlayedGame } from './playedGame';

interface Case {
  screen: string;
  tap?: string;
  /** What only the answer can say. */
  hint: string;
  beforeLogin?: (player: Player) => void;
  afterLogin?: (player: Player) => void;
}

const forgetDeals = ({ game }: Player): void => void (auctions.of(game).deals = []);

/**
 * Runs after login, when the auction's deals have just been emptied, so "nothing sold yet" would
 * be untrue.
 */
function sellLot(player: Player): void {
  const deal = { itemId: ITEM_ID.SILVER, num: 1, amount: 90, status: 0, time: player.game.clock.now() };
  recordDeal(player.game, { ...deal, guildId: guildOf(player)!.id });
}

const CASES: Record<string, Case> = {
  'the records of the auction': {
    screen: 'AuctionRecordModule',
    hint: '帮里还没有拍过东西',
    beforeLogin: forgetDeals,
    afterLogin: sellLot,
  },
  'the finished deeds': { screen: 'WorldEventModule', tap: 'WorldEventModule.m_btnOver', hint: '暂无事记' },
  'the prize pool': { screen: 'PeakGroupModule', hint: '彩池' },
};

test.each(Object.entries(CASES))('on a slow line nothing is said of %s before the answer', async (_, one) => {
  const { screen, tap, hint } = one;
  const game = await PlayedGame.as('veteran', one.beforeLogin);
  one.afterLogin?.(game.player);
  // Set after login, so only the screen's own requests are slow; the 3 seconds run below outlast
  // these 2.5.
  game.server.trouble.late = 2.5;
  await game.open(screen);
  if (tap) await game.tap(tap);
  const early = game.texts(screen);
  expect(early).not.toContain(hint);
  await game.run(3);
  expect(game.texts(screen).length).toBeGreaterThan(early.length);
});

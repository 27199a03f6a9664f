import { expect, test } from 'vitest';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PlayedGame } from './playedGame';
import { reach, tapAt } from './touch';

const FIRST_GOODS = 'StoreMainModule.m_itemList.0';

test.each([0.1, 0.2, 0.25])(
  'taps on "buy" every %s s buy once, and nothing that lies beneath the dialog',
  async pause => {
    const game = await PlayedGame.as('veteran');
    const ingots = game.player.count(ITEM_ID.INGOT);
    await game.open('StoreMainModule', { storeType: 1, storeId: 3 });
    await game.run(1);
    await game.tap(FIRST_GOODS);
    const button = reach(game.find('BagDetailModule.m_playBtn'));
    const sent = game.sent.length;
    for (let i = 0; i < 8; i++) {
      tapAt(button);
      await game.run(pause);
    }
    await game.run(1);
    expect(game.sent.slice(sent)).toHaveLength(1);
    expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots);
    expect(game.screens).not.toContain('BagDetailModule');
  },
);

/** Taps one spot again and again until the game asks, as somebody does who goes on with what he began. */
async function tapUntilAsked(game: PlayedGame, button: string, gap: number, question = 'AlertPropCostModule') {
  const at = reach(game.find(button));
  for (let i = 0; i < 100 && !game.screens.includes(question); i++) {
    tapAt(at);
    await game.run(gap);
  }
  // The question stays however long the taps go on.
  for (let i = 0; i < 4; i++) {
    tapAt(at);
    await game.run(gap);
  }
  expect(game.screens).toContain(question);
}

test.each([
  [0.25, 0],
  [0.5, 0.3],
  [0.9, 0.3],
  [0.9, 2.5],
])('taps on "donate" every %s s stop where ingots would be next, with answers %s s late', async (gap, late) => {
  const game = await PlayedGame.as('veteran');
  await game.open('JuntoDonateModule');
  await game.run(1);
  const [silver, ingots] = [ITEM_ID.SILVER, ITEM_ID.INGOT].map(id => game.player.count(id));
  game.server.trouble.late = late;
  await tapUntilAsked(game, 'JuntoDonateModule.m_btnDonate', gap);
  expect(game.player.count(ITEM_ID.SILVER)).toBeLessThan(silver!);
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots);
  await game.tap('确定', late + 1);
  expect(game.player.count(ITEM_ID.INGOT)).toBeLessThan(ingots!);
});

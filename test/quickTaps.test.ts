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

test.each([0, 0.3, 2.5])(
  'quick taps on "donate" stop where ingots would be next, with answers %s s late',
  async late => {
    const game = await PlayedGame.as('veteran');
    await game.open('JuntoDonateModule');
    await game.run(1);
    const [silver, ingots] = [ITEM_ID.SILVER, ITEM_ID.INGOT].map(id => game.player.count(id));
    const button = reach(game.find('JuntoDonateModule.m_btnDonate'));
    game.server.trouble.late = late;
    for (let i = 0; i < 60; i++) {
      tapAt(button);
      await game.run(0.25);
    }
    expect(game.player.count(ITEM_ID.SILVER)).toBeLessThan(silver!);
    expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots);
    await game.run(0.5);
    await game.tap('捐献', late + 1);
    expect(game.player.count(ITEM_ID.INGOT)).toBeLessThan(ingots!);
  },
);

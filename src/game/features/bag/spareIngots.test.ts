/*
 * Drives a simulated game through its screens to check that INGOT_NEW makes up for missing INGOT
 * wherever a price is due. Each test sets both balances, opens screens, taps, and reads the
 * balances or the shown texts. Two tests delay the server's answers to check presses that overlap
 * an unanswered purchase.
 */
import { expect, test } from 'vitest';
import { setAmount } from '#server/base/wallet';
import { mtime } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { muser } from '#src/game/player/UserData';
import { PlayedGame } from '#test/playedGame';

const { INGOT, INGOT_NEW } = ITEM_ID;

test('spare ingots pay for whatever ingots buy', async () => {
  const game = await PlayedGame.as('veteran');
  const rename = async () => {
    await game.open('EditNicknameModule');
    game.type('EditNicknameModule.m_imputName', '换个名字');
    await game.tap('EditNicknameModule.m_btnSure');
  };
  // Each entry stops at the press that raises the convert question; the loop below confirms it for
  // all of them.
  const purchases: Record<string, () => Promise<unknown>> = {
    name: rename,
    title: async () => {
      await game.open('UserInfoModule', { pageIndex: 2 });
      await game.tap('晋升');
    },
    'title reset': async () => {
      await game.open('RoleTitleResetModule');
      await game.tap('重置头衔');
      await game.tap('确认');
    },
    'tower gift': async () => {
      await game.open('TowerGiftModule');
      await game.tap('购买');
    },
    'treasure gift': async () => {
      await game.open('TreasurePavilionModule', { shopType: 1, subPageIndex: 1 });
      await game.tap('TreasurePavilionModule.m_listGift.0.m_btnBuy');
    },
    'red packet': async () => {
      await game.open('JuntoHandPacketModule', { isMyPacket: true });
      await game.tap('JuntoHandPacketModule.m_LockBtn');
    },
  };
  const paid: Record<string, boolean> = {};
  for (const [name, buy] of Object.entries(purchases)) {
    // All purchases share one game, so the balances are set anew; otherwise an earlier payment
    // would count for the next.
    setAmount(game.player, INGOT, 10);
    setAmount(game.player, INGOT_NEW, 5000);
    await game.run(1);
    await buy();
    await game.tap('ItemConvertModule.m_btnOk', 2);
    // Both balances matter: converting 490 or more without spending it would lift INGOT from 10 to
    // at least 500 and fail.
    paid[name] = game.player.count(INGOT_NEW) < 5000 && game.player.count(INGOT) < 500;
    await game.dismiss(...game.screens.filter(screen => screen !== 'MainSceneModule'));
  }
  // Comparing whole maps names every purchase that was not paid, not just the first.
  expect(paid).toEqual(Object.fromEntries(Object.keys(purchases).map(name => [name, true])));
});

test('on a slow line the question after a second press goes once the first has paid', async () => {
  const game = await PlayedGame.as('veteran', player => {
    setAmount(player, INGOT, 10);
    setAmount(player, INGOT_NEW, 300);
  });
  await game.open('TowerGiftModule');
  // Set after the screen has opened, so only the purchase and what follows it are delayed.
  game.server.trouble.late = 2.5;
  await game.tap('购买');
  await game.tap('ItemConvertModule.m_btnOk');
  await game.tap('购买');
  expect(game.screens).toContain('ItemConvertModule');
  // Nobody answers the second question; it has to close by itself once the delayed reply is in.
  await game.run(6);
  expect(game.screens).not.toContain('ItemConvertModule');
});

test('on a slow line two purchases are both made, and a second tap on one pays once', async () => {
  const game = await PlayedGame.as('veteran', player => {
    setAmount(player, INGOT, 0);
    setAmount(player, INGOT_NEW, 1000);
  });
  // With the current time stored here no convert question is expected, so no tap on its button
  // follows.
  muser.myData.localStorage!.setItem(mstoreConst.ITEM_CONVERT_NOT_OPEN_AGAIN, mtime.getTime());
  // Counts the sum, so converting alone is no payment: 40 and 960 give 0, while 0 and 900 give
  // 100.
  const paid = () => 1000 - game.player.count(INGOT) - game.player.count(INGOT_NEW);
  await game.open('ActCycleGiftModule');
  game.server.trouble.late = 2.5;
  for (const gift of ['半桶磨刀水', '一摞旧笔记']) {
    await game.tap(gift);
    // A wait of 0.2 against a delay of 2.5 starts the second gift before the first is answered.
    await game.tap('ActivityCycleGiftTipModule.m_compBtn', 0.2);
  }
  await game.run(8);
  expect(paid()).toBe(50 + 50);

  await game.dismiss('PropModule', 'ActCycleGiftModule');
  await game.open('TowerGiftModule');
  const prices = game.texts('TowerGiftModule');
  for (let i = 0; i < 2; i++) await game.tap('购买', 0.3);
  await game.run(8);
  // The 100 spent on the gifts is taken off; the rest must equal one displayed price.
  expect(prices).toContain(String(paid() - 100));
});

test('every top bar and the list of titles count the same ingots', async () => {
  const game = await PlayedGame.as('veteran');
  setAmount(game.player, INGOT, 10);
  setAmount(game.player, INGOT_NEW, 5000);
  await game.run(1);
  const missing = [];
  const screens = ['BagMainModule', 'CombatMainModule', 'TowerGiftModule', 'KnightTrialMainModule'];
  for (const screen of [...screens, 'CloudSpaceShopModule']) {
    await game.open(screen);
    // Needs a text that is exactly the sum, 10 + 5000.
    if (!game.texts(screen).includes('5010')) missing.push(screen);
  }
  expect(missing).toEqual([]);
  await game.open('RoleTitlePreviewModule');
  await game.run(1);
  // Joined first, because here the sum is only part of a text, followed by a slash.
  expect(game.texts('RoleTitlePreviewModule').join(' ')).toContain('5010/');
});

/*
 * Checks every way of leaving a screen without its own button: escape, a tap beside the stage and
 * the browser's back button. Each test opens screens in a played game, triggers one of these and
 * compares the topmost screen, the last of `game.screens`, with the one expected. Questions get
 * special care, as leaving one must neither answer it unasked nor spend anything.
 */
import { expect, test, vi } from 'vitest';
import { amountOf, setAmount } from '#server/base/wallet';
import { backButton, engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import type { AlertData } from '#src/game/shell/alerts/AlertLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PlayedGame } from '#test/playedGame';
import { tapAt } from '#test/touch';

const { AlertModule, BagMainModule, EditNicknameModule, MailDetailModule, MailModule, MainSceneModule } = ModuleName;
const { JuntoAnswerTipsModule, RecruitMainModule, StoreMainModule, StoreValuableItemTipModule } = ModuleName;
const { WorldBuildModule, WorldGiftModule, WorldNpcChatModule } = ModuleName;

test('escape leaves one screen after the other, as its own button or a tap beside it would', async () => {
  const game = await PlayedGame.as('veteran');
  const press = async () => {
    engine.input.emit('keydown', 'Escape');
    await game.run(1);
    return game.screens.at(-1);
  };
  // With only the main scene open there is nothing to leave, and escape must not close it.
  expect(await press()).toBe(MainSceneModule);
  await game.open(BagMainModule);
  await game.open(EditNicknameModule);
  await game.open(MailModule);
  await game.tap('MailModule.m_listItem.0');
  expect(game.screens.at(-1)).toBe(MailDetailModule);
  // Array items are awaited one after the other, so these are five presses in a row. Four lead
  // back to the main scene; the fifth shows that it stays.
  const left = [await press(), await press(), await press(), await press(), await press()];
  expect(left).toEqual([MailModule, EditNicknameModule, BagMainModule, MainSceneModule, MainSceneModule]);
});

test.each([
  ['JuntoJuyiModule', 'm_btnManager', 'm_groupManager'],
  ['ChatFullUIModule', 'm_input.m_btnOpen', 'm_input.m_btnClose'],
] as const)('escape closes the menu of %s before the screen', async (screen, opener, menu) => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName[screen]);
  await game.tap(`${screen}.${opener}`);
  const look = async () => {
    engine.input.emit('keydown', 'Escape');
    await game.run(1);
    // Once the screen is closed its menu cannot be looked up, so the list of screens is asked
    // first.
    return [game.screens.at(-1), game.screens.includes(screen) && game.find(`${screen}.${menu}`).onStage];
  };
  expect(await look()).toEqual([screen, false]);
  expect(await look()).toEqual([MainSceneModule, false]);
});

test('escape leaves a question without an answer, unless the game needs one', async () => {
  const game = await PlayedGame.as('veteran');
  // Opens a question, presses escape and returns what was called: an empty list means it closed
  // without an answer, 'stays' that it is still open.
  const leave = async (data: Partial<AlertData>) => {
    const heard: string[] = [];
    // `data` is spread last, so a case can also take away a default, as `yesFunc: undefined` does
    // below.
    mpopupUtil.alert({ msg: '?', yesFunc: () => heard.push('yes'), noFunc: () => heard.push('no'), ...data });
    await game.run(1);
    engine.input.emit('keydown', 'Escape');
    await game.run(1);
    if (game.screens.includes(AlertModule)) heard.push('stays');
    // Removes a question that stayed, so that the next case starts without it.
    mmodule.hideModule(AlertModule);
    await game.run(1);
    return heard;
  };
  expect(await leave({})).toEqual([]);
  // `hideAct` names the answer that leaving stands for.
  expect(await leave({ hideAct: 'yes' })).toEqual(['yes']);
  expect(await leave({ mustAnswer: true })).toEqual(['stays']);
  // A single button with something to do has to be pressed; without a `yesFunc`, as in the next
  // case, nothing would be missed and escape may close it.
  expect(await leave({ justOne: true })).toEqual(['stays']);
  expect(await leave({ justOne: true, yesFunc: undefined })).toEqual([]);
});

test('escape spends nothing in the question about the wishes', async () => {
  const game = await PlayedGame.as('veteran', player => setAmount(player, ITEM_ID.FAMOUSXIA_POST, 10));
  await game.open(RecruitMainModule, { type: 4 });
  await game.tap('招募十次');
  expect(game.screens.at(-1)).toBe(AlertModule);
  engine.input.emit('keydown', 'Escape');
  await game.run(2);
  // Counted in the server's wallet: with the 10 posts given at the start still there, the ten
  // recruits were not bought.
  expect(amountOf(game.player, ITEM_ID.FAMOUSXIA_POST)).toBe(10);
});

test('escape cancels a dialog and leaves a talk, whatever their buttons are called', async () => {
  const game = await PlayedGame.as('veteran');
  const press = async () => {
    engine.input.emit('keydown', 'Escape');
    await game.run(1);
    return game.screens.at(-1);
  };
  await game.open(StoreMainModule);
  await game.tap('刷新');
  expect(game.screens.at(-1)).toBe(StoreValuableItemTipModule);
  // The first press closes just the dialog, and the shop below stays until the second.
  expect([await press(), await press()]).toEqual([StoreMainModule, MainSceneModule]);

  await game.open(WorldBuildModule, { mapId: 1 });
  await game.tap('WorldBuildModule.m_npcLayer.2', 1);
  await game.tap('送点东西', 1);
  expect(game.screens.at(-1)).toBe(WorldGiftModule);
  expect([await press(), await press()]).toEqual([WorldNpcChatModule, WorldBuildModule]);

  await game.open(JuntoAnswerTipsModule);
  // Opened over the building screen of the steps above, so that is where escape leads.
  expect(await press()).toBe(WorldBuildModule);
});

test('a tap beside the stage counts as one beside the panel, and touches nothing in the screen at the edge', async () => {
  const game = await PlayedGame.as('veteran');
  const { width, height } = engine.screen.size;
  const beside = async () => {
    // Taps down both sides every 30 units, 200 outside the stage. So many heights are tried
    // because a button near the edge might answer at one of them only.
    for (let y = 30; y < height; y += 30) for (const x of [-200, width + 200]) tapAt({ x, y });
    await game.run(1);
    return game.screens.at(-1);
  };
  expect(await beside()).toBe(MainSceneModule);
  await game.open(MailModule);
  await game.tap('MailModule.m_listItem.0');
  expect(game.screens.at(-1)).toBe(MailDetailModule);
  // The first sweep closes the detail panel, though many taps follow; neither they nor a second
  // sweep may close the mail screen or open anything in it.
  expect([await beside(), await beside()]).toEqual([MailModule, MailModule]);
});

test("the browser's back button does the same, and asks where nothing leads back", async () => {
  const game = await PlayedGame.as('veteran');
  const press = async () => {
    // The result tells whether the press was used to go back inside the game.
    const isTaken = backButton.press();
    await game.run(1);
    return [isTaken, game.screens.at(-1)];
  };
  await game.open(BagMainModule);
  await game.open(EditNicknameModule);
  expect([await press(), await press()]).toEqual([
    [true, BagMainModule],
    [true, MainSceneModule],
  ]);
  // In the main scene nothing is left to close, so the press is not taken and the question about
  // leaving appears instead.
  expect(await press()).toEqual([false, AlertModule]);
  expect(game.texts(AlertModule)).toContain('大侠确定离开？');
  const leave = vi.spyOn(backButton, 'leavePage');
  await game.tap('离开');
  expect(leave).toHaveBeenCalledOnce();

  mpopupUtil.alert({ msg: '!', mustAnswer: true });
  await game.run(1);
  // A question that needs an answer is neither closed nor replaced by the one about leaving: its
  // own text is still there.
  expect([await press(), game.texts(AlertModule)]).toEqual([[false, AlertModule], expect.arrayContaining(['!'])]);
});

test('of panels that lie over each other only the top one says how it is closed', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.GuidePreviewModule);
  const hint = () => game.find('GuidePreviewModule.m_closeHint').alpha;
  const seen = [hint()];
  // An alert is laid over the panel and taken away again, so the hint must go from 1 to 0 and come
  // back.
  for (const show of [() => game.open(AlertModule, { msg: '?' }), () => game.dismiss(AlertModule)]) {
    await show();
    seen.push(hint());
  }
  expect(seen).toEqual([1, 0, 1]);
});

import { expect, test } from 'vitest';
import { engine } from '#src/engine';
import { ModuleName } from '#src/game/config/ModuleName';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PlayedGame } from '#test/playedGame';
import { tapAt } from '#test/touch';

const { AlertModule, BagMainModule, EditNicknameModule, MailDetailModule, MailModule, MainSceneModule } = ModuleName;
const { JuntoAnswerTipsModule, StoreMainModule, StoreValuableItemTipModule } = ModuleName;
const { WorldBuildModule, WorldGiftModule, WorldNpcChatModule } = ModuleName;

test('escape leaves one screen after the other, as its own button or a tap beside it would', async () => {
  const game = await PlayedGame.as('veteran');
  const press = async () => {
    engine.input.emit('keydown', 'Escape');
    await game.run(1);
    return game.screens.at(-1);
  };
  expect(await press()).toBe(MainSceneModule);
  await game.open(BagMainModule);
  await game.open(EditNicknameModule);
  await game.open(MailModule);
  await game.tap('MailModule.m_listItem.0');
  expect(game.screens.at(-1)).toBe(MailDetailModule);
  const left = [await press(), await press(), await press(), await press(), await press()];
  expect(left).toEqual([MailModule, EditNicknameModule, BagMainModule, MainSceneModule, MainSceneModule]);

  const answers: string[] = [];
  const ask = (justOne: boolean) =>
    mpopupUtil.alert({ msg: '?', justOne, yesFunc: () => answers.push('yes'), noFunc: () => answers.push('no') });
  ask(false);
  await game.run(1);
  await press();
  ask(true);
  await game.run(1);
  expect([await press(), answers]).toEqual([AlertModule, ['no']]);
});

test('escape says no to a dialog and leaves a talk, whatever their buttons are called', async () => {
  const game = await PlayedGame.as('veteran');
  const press = async () => {
    engine.input.emit('keydown', 'Escape');
    await game.run(1);
    return game.screens.at(-1);
  };
  await game.open(StoreMainModule);
  await game.tap('刷新');
  expect(game.screens.at(-1)).toBe(StoreValuableItemTipModule);
  expect([await press(), await press()]).toEqual([StoreMainModule, MainSceneModule]);

  await game.open(WorldBuildModule, { mapId: 1 });
  await game.tap('WorldBuildModule.m_npcLayer.2', 1);
  await game.tap('送点东西', 1);
  expect(game.screens.at(-1)).toBe(WorldGiftModule);
  expect([await press(), await press()]).toEqual([WorldNpcChatModule, WorldBuildModule]);

  await game.open(JuntoAnswerTipsModule);
  expect(await press()).toBe(WorldBuildModule);
});

test('a tap beside the stage counts as one beside the panel, and touches nothing in the screen at the edge', async () => {
  const game = await PlayedGame.as('veteran');
  const { width, height } = engine.screen.size;
  const beside = async () => {
    for (let y = 30; y < height; y += 30) for (const x of [-200, width + 200]) tapAt({ x, y });
    await game.run(1);
    return game.screens.at(-1);
  };
  expect(await beside()).toBe(MainSceneModule);
  await game.open(MailModule);
  await game.tap('MailModule.m_listItem.0');
  expect(game.screens.at(-1)).toBe(MailDetailModule);
  expect([await beside(), await beside()]).toEqual([MailModule, MailModule]);
});

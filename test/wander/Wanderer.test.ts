/*
 * Checks the Wanderer from both sides: an ordinary walk must pass, and a planted fault must be
 * reported. Each fault hangs on the closing of an alert, so the Wanderer's own touch sets it off.
 */
import { expect, test } from 'vitest';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PlayedGame } from '#test/playedGame';
import { Wanderer } from '#test/wander/Wanderer';

test('a short walk through the game meets no fault', async () => {
  const wanderer = new Wanderer(await PlayedGame.as('veteran'), { seed: 1, steps: 120 });
  await wanderer.wander();
  // The way back ends in the town, which counts as one screen itself.
  expect(wanderer.reached.size).toBeGreaterThan(1);
});

/**
 * Each closing asks again, so goBack uses up its touches without reaching the town.
 */
const endlessQuestion = (): void => mpopupUtil.alert({ msg: '?', justOne: true, closeCallback: endlessQuestion });

test.each([
  { fault: 'a button that throws', answer: () => JSON.parse('{'), says: /SyntaxError/ },
  {
    fault: 'a request without an answer',
    answer: () => GameProxy.sendMessage(PacketID.WS_MSG_KICK_OFF),
    says: /no feature answers .*WS_MSG_KICK_OFF/,
  },
  { fault: 'a text without its value', answer: () => mpopupUtil.toast('{0}两'), says: /missing value/ },
  { fault: 'a question that always comes back', answer: endlessQuestion, says: /no way back .*AlertModule/ },
  {
    fault: 'a loading screen that stays',
    answer: () => mmodule.showGuiModule(ModuleName.LoadingMainModule),
    says: /no way back .*LoadingMainModule/,
  },
  {
    fault: 'a popup that never ends loading',
    answer: () => {
      // The stub has to be in place before showPop, so that the opening never completes and
      // finishOpening gives up on it.
      Object.assign(mmodule.getManager().newIfNotExist(ModuleName.VipTipsModule)!, { loadAssets: () => {} });
      mpopupUtil.showPop(ModuleName.VipTipsModule);
    },
    says: /opens for ever: VipTipsModule/,
  },
])('$fault is found, and reported with the seed and the steps', async ({ answer, says }) => {
  const game = await PlayedGame.as('veteran');
  mpopupUtil.alert({ msg: '?', justOne: true, closeCallback: answer });
  await game.shown(ModuleName.AlertModule);
  // Ten steps make a single trip. If no fault is found, the report is undefined and the matches
  // below fail.
  const report = await new Wanderer(game, { seed: 5, steps: 10 }).wander().catch((error: Error) => error.message);
  expect(report).toMatch(says);
  // The pattern [^]* crosses line breaks, from the seed's line to the listed steps.
  expect(report).toMatch(/seed 5[^]*tap AlertModule\./);
});

import { expect, test } from 'vitest';
import { dayStart } from '#server/core/calendar';
import type { Player } from '#server/core/Player';
import { stars } from '#server/features/wuji';
import { PlayedGame } from '#test/playedGame';

const useUpQuickWins = (player: Player) => void (stars.of(player).fastNum = 5);

test.each<[path: string, yesterday: RegExp, today: RegExp, prepare?: (player: Player) => void]>([
  ['WujiQuickWinsModule', /明天再来/, /本回免费/, useUpQuickWins],
  ['TowerMainModule.m_subTower1', /每周二/, /^(?!.*每周)/],
  ['JuntoJuyiModule.m_richGoldNum', /18600/, /18200/],
  ['JuntoDonateModule.m_topItem', /18600/, /18200/],
  ['PeakMainModule.m_disTimeLab', /明晚再来/, /离开打还有/],
  ['ActivityDailyRechargeModule.m_itemList', /10000/, /8000/],
  ['ActivityGreatWayModule.m_listlabel2', /3/, /4/],
])('%s stands open while the day turns, and tells the new one', async (path, yesterday, today, prepare) => {
  const game = await PlayedGame.as('veteran', prepare);
  const now = game.server.clock.now();
  await game.skip((dayStart(now, 1) - now) / 1000 - 60);
  await game.open(path.split('.')[0]!);
  expect(game.texts(path).join()).toMatch(yesterday);
  game.server.trouble.late = 2.5;
  await game.skip(60);
  await game.run(6);
  expect(game.texts(path).join()).toMatch(today);
});

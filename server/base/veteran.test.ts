/*
 * Logs a veteran in and compares what the client's own logic reads with the server's player:
 * unlocked modules, level and fight, heroes and item counts. Then it moves the server's clock on
 * and checks that the client follows.
 */
import { expect, test } from 'vitest';
import { heroesOf, powerOf } from '#server/base/heroes';
import { stacksOf } from '#server/base/stacks';
import { tables } from '#server/core/Tables';
import { mtime } from '#src/framework';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { muser } from '#src/game/player/UserData';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { PlayedGame } from '#test/playedGame';

test('the client finds a veteran’s doors open and belongings whole, and follows a skipped day', async () => {
  const game = await PlayedGame.as('veteran');
  const { player, server } = game;
  const data = muser.myData;
  const screens = tables.rows('scene_function').flatMap(row => row.Module);
  // Keeps the names that are still locked, so a failure lists them.
  expect(screens.filter(name => !UnlockLogic.instance.isUnlockModule(name))).toEqual([]);
  expect(data.attrInfo).toMatchObject({ level: 50, fight: powerOf(player), isNew: 0 });
  expect(data.checkIsInJunto()).toBe(true);
  expect(data.getRoleIdsByPropOk(null, [{ key: 'level', num: 1 }], 99)).toHaveLength(heroesOf(player).length);
  for (const { itemId } of stacksOf(player))
    expect(BagLogic.instance.getItemNumById(itemId)).toBe(player.count(itemId));
  expect(stacksOf(player).filter(({ itemId }) => tables.row('item', 'ItemID', itemId).ItemTypeName === '试件')).toEqual(
    [],
  );

  const day = DayDataUpLogic.instance.getServerStartDay();
  // 86,400 seconds are one day, so the client's day number must grow by exactly 1, whatever the
  // hour at the start.
  server.clock.forward(86_400);
  await game.run(2);
  expect(Math.abs(mtime.getTime() - server.clock.now())).toBeLessThan(1000);
  expect(DayDataUpLogic.instance.getServerStartDay()).toBe(day + 1);
});

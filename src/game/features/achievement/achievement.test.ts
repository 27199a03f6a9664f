/*
 * Tests achievements from two sides. The first test plays one story through the screen, in which
 * each step builds on the state left by the one before, and checks ingots, toasts and the dot
 * along the way. The second opens no screen: it compares the targets in the config tables with
 * what the world can supply.
 */
import { expect, test } from 'vitest';
import { countDeed, PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { meetingPool } from '#server/features/travel/meetings';
import { storiesOf } from '#server/features/world/places';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { machievementProto } from '#src/game/features/achievement/AchievementProto';
import { PlayedGame } from '#test/playedGame';

const SCREEN = 'AchievementModule';
const { TRAVEL, KNIGHT } = AHIEVEMENT_TYPE;

test('achievements are claimed once and put a gift on sale; a kept screen shows the next system', async () => {
  const game = await PlayedGame.as('newcomer');
  const dot = () => AchievementLogic.instance.achieventDot(TRAVEL);
  // Hides whatever lies above the achievement screen. Were that screen not in the list, indexOf
  // would give -1 and the slice would start at 0, hiding everything.
  const closeRewards = () =>
    game.screens.slice(game.screens.indexOf(SCREEN) + 1).forEach(top => mmodule.hideModule(top));
  const first = () => game.texts(`${SCREEN}.m_rewardList.0.m_contentLabel`).join();
  expect(dot()).toBe(false);
  countDeed(game.player, PROGRESS.IDLE_COLLECTIONS, 50);
  // The screen draws what the logic holds and does not ask for the list itself.
  machievementProto.getAchieveGiftListReq();
  await game.open(SCREEN, { achievementType: TRAVEL });
  expect([dot(), first()]).toEqual([true, '领10次挂机收益。']);

  const ingots = game.player.count(ITEM_ID.INGOT);
  // Row 0 is tapped both times, because a claimed row sorts to the end and the next claimable one
  // moves up.
  for (let left = 2; left > 0; left--) {
    await game.tap(`${SCREEN}.m_rewardList.0.m_receiveBtn`);
    closeRewards();
  }
  // Sent directly, since the button of a claimed row is hidden. The refusal must leave the gain at
  // 50.
  machievementProto.getAchieveRewardReq({ achieveId: 400407 });
  await game.tap(`${SCREEN}.m_payBtn`);
  expect([game.toasts, game.player.count(ITEM_ID.INGOT) - ingots, dot()]).toEqual([['已经领过了'], 50, false]);
  // The gift costs 68 ingots, so the net change is 50 - 68 = -18.
  await game.tap(`${SCREEN}.m_payList.0.m_payBtn`);
  expect([game.player.count(ITEM_ID.INGOT) - ingots, dot()]).toEqual([50 - 68, false]);

  await game.arrive();
  await game.open(SCREEN, { achievementType: KNIGHT });
  expect(first()).toContain('侠客');
  await game.reconnect();
  expect(dot()).toBe(false);
});

test('nothing that runs out is asked for more often than the world has it', async () => {
  const { player } = await PlayedGame.as('veteran');
  // Each key must be a name in PROGRESS, as the cast below hides a wrong one from the compiler.
  const supply = {
    // The veteran has been in every room of the road.
    ROAD_EVENTS: progressOf(player, PROGRESS.ROAD_EVENTS),
    ROAD_NODE: tables.rows('travel').length,
    CLUES_READ: meetingPool().length,
    WORLD_EVENTS: tables.rows('world_build').flatMap(storiesOf).length,
    WORLD_PLACES_OPENED: tables.rows('world_map').filter(({ MapID, MapType }) => MapID > 1 && !MapType).length,
    TOWER_FLOOR: tables.rows('main_tower').length,
    GUILD_LEVEL: tables.rows('club_upgrade').length,
    TREASURES_ACTIVATED: tables.rows('treasure_base').length,
  };
  const beyond = Object.entries(supply).flatMap(([name, most]) =>
    tables
      .where('achieve_main', 'AchieveSysType', PROGRESS[name as keyof typeof supply])
      .filter(({ ProgressParam }) => ProgressParam > most),
  );
  // Comparing descriptions makes a failure name the achievements at fault.
  expect(beyond.map(({ Desc }) => Desc)).toEqual([]);
});

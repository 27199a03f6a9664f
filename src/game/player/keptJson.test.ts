/*
 * Checks that world building hints and personal item looks survive only as far as the device store
 * can be trusted to the day. It writes through one WorldLogic, destroys it, and lets the next
 * instance restore from the same store.
 */
import { expect, test } from 'vitest';
import { muser } from '#src/game/player/UserData';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import type { LoginSC } from '#src/gen/messages';

const HINTS = 'worldBuildProgressRedDotData';
const LOOKS = 'unCheckePersonalItems';

test('what the device keeps holds for the day, and what can not be read is as good as nothing', () => {
  muser.myData = new muser.UserData();
  muser.myData.doSetPlayerInfo({ playerId: '7' } as LoginSC);
  const store = muser.myData.localStorage!;
  const world = WorldLogic.instance;
  expect(world.restoreBuildProgress()).toBe(false);
  world.onWorldBuildProgressData({ hintBuildingList: [{ mapId: 1, buildId: 101 }] });
  // The next access to instance builds a new logic, so its red dot for map 1, building 101 can
  // only come from the store.
  WorldLogic.destroy();
  expect(WorldLogic.instance.restoreBuildProgress()).toBe(true);
  expect(WorldLogic.instance.buildRedDot(1, 101)).toBe(true);
  // A time of 1 lies on a long past day, so the kept hints must no longer hold.
  store.setItem(HINTS, String(store.getItem(HINTS)).replace(/"time":\d+/, '"time":1'));
  expect(WorldLogic.instance.restoreBuildProgress()).toBe(false);

  // JSON cut off in the middle makes the parser throw; both readers must then behave as if nothing
  // were kept.
  for (const key of [HINTS, LOOKS]) store.setItem(key, '{"time":');
  expect(WorldLogic.instance.restoreBuildProgress()).toBe(false);
  expect(UserInfoLogic.instance.getePersonalLocalData()).toEqual([]);
  WorldLogic.destroy();
});

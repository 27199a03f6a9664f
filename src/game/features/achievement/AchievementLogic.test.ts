/*
 * Plays server messages through the proto handlers into AchievementLogic and checks after each
 * step which systems show a red dot.
 */
import { expect, test } from 'vitest';
import { useTables } from '#test/config';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { machievementProto as proto } from '#src/game/features/achievement/AchievementProto';

test('an achievement waits from its target on until it is claimed', () => {
  useTables({
    achieve_main: [
      [1, 10],
      [2, 20],
    ].map(([ID, ProgressParam]) => ({ ID, SysType: 3002, AchieveSysType: 5, ProgressParam })),
    achieve_gift: [{ ID: 8, SysType: 2006, ProgressParam: 1 }],
  });
  const waits = (...types: number[]) => types.map(type => AchievementLogic.instance.achieventDot(type));
  // The counter stands at 15: the target 10 is reached but not listed as claimable, so it counts
  // as claimed, and the target 20 is still open.
  proto.onGetAchieveListResp({ achievesMap: { 5: 15 }, canPickList: {} });
  proto.onGetAchieveGiftListResp({ giftMap: { 2006: 3 }, canPickList: { 2006: { canPickList: [8] } } });
  expect(waits(3002, 2006, 4001)).toEqual([false, true, false]); // the first is reached and claimed
  // At 20 the second target is reached and listed, so system 3002 starts to wait, while claiming
  // gift 8 ends the wait of 2006.
  proto.onAchieveUpdateResp({ sysType: 3002, achieveType: 5, progress: 20, canPickList: [2] });
  proto.onGetAchieveGiftResp({ giftId: 8 });
  expect(waits(3002, 2006)).toEqual([true, false]);
  proto.onGetAchieveRewardResp({ achieveId: 2 });
  expect(waits(3002)).toEqual([false]);
});

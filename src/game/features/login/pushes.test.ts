/*
 * Feeds pushed messages straight into their handlers, without a game or a connection. Spies stand
 * in for the ways of showing a reward and note in `shown` which was used.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mtrace } from '#src/framework';
import { muser } from '#src/game/player/UserData';
import { mserverPushProto } from '#src/game/features/login/ServerPushProto';
import { mrewardPushProto } from '#src/game/features/reward/RewardPushProto';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { useTables } from '#test/config';

let shown: unknown[][];
beforeEach(() => {
  shown = [];
  const note =
    (how: string) =>
    (...args: unknown[]) =>
      void shown.push([how, ...args]);
  // Two ways share `showReward` and differ only in the layer asked for, so the spy tells them
  // apart by `zindex`.
  vi.spyOn(muiUtil, 'showReward').mockImplementation((list, _done, options) =>
    note(options?.zindex === POPUP_ZINDEX.AT_ONCE ? 'now' : 'list')(list),
  );
  vi.spyOn(muiUtil, 'showReward3').mockImplementation(note('idle'));
  vi.spyOn(mpopupUtil, 'propToast').mockImplementation(note('toast'));
});
afterEach(() => vi.restoreAllMocks());

test.each([
  { windType: 90, how: 'now' },
  { windType: 134, how: 'now' },
  { windType: 9, how: 'toast' },
  { windType: 4, how: 'idle' },
  { windType: 20, how: 'list' },
])('a reward of window type $windType: $how', ({ windType, how }) => {
  // 90 and 134 have no row, so their way cannot come from the table. 4 and 20 have the same type
  // yet end differently, so 4 must be told by its own number.
  useTables({
    rewardui_type: [
      { ID: 9, RewarduiType: 1 },
      { ID: 4, RewarduiType: 0 },
      { ID: 20, RewarduiType: 0 },
    ],
  });
  const push = (itemlList: { itemId: number; num: number }[]) =>
    mrewardPushProto.rewardPushRes({ showType: 1, windType, itemlList } as never);
  // A push without items must show nothing.
  push([]);
  expect(shown).toEqual([]);
  push([{ itemId: 1, num: 2 }]);
  expect(shown.map(([first]) => first)).toEqual([how]);
});

test('a pushed level arrives as text and is kept as a number; other attributes are refused', () => {
  const levels: unknown[] = [];
  muser.myData = new muser.UserData();
  muser.myData.addAttrChangeFunc(1, level => levels.push(level), muser.myData);
  // The text '12' must reach the listener as the number 12, while attribute 2 only leaves a fault.
  mserverPushProto.playerAttrRes({ attrType: 1, value: '12' });
  mserverPushProto.playerAttrRes({ attrType: 2, value: '7' });
  expect(levels).toEqual([12]);
  expect(mtrace.takeFaults().join()).toContain('doUpdateAttrInfo error not allow !!!');
});

/*
 * Checks the shared helpers for costs, rewards, treasures and days, and the model behind a pair of
 * previous and next arrows. Tables, clock and activation are replaced where a result depends on
 * them, so the expected values follow from the numbers in each test.
 */
import { describe, expect, test, vi } from 'vitest';
import { mtime, mtrace } from '#src/framework';
import { muser } from '#src/game/player/UserData';
import { TreasureEquipLogic } from '#src/game/features/treasure/TreasureEquipLogic';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { PreNextModel } from '#src/game/widgets/lists/PreNextModel';
import type { JewelleryInfo } from '#src/gen/messages';
import { UiObject } from '#src/uikit';
import { useTables } from '#test/config';
import { widgetBench } from '#test/widgetBench';

const bench = widgetBench();

// In the last case both numbers would shorten to 12.3万 and look equal although 456 are missing, so
// both are written out.
test.each([
  [5, 10, '<color=#ff0101>5</c>/10'],
  [10, 10, '10/10'],
  [123456, 200000, '<color=#ff0101>12.3万</c>/20.0万'],
  [123000, 123456, '<color=#ff0101>123000</c>/123456'],
])('%d of %d', (have, need, text) => expect(mcommonUtil.costTextDeal(have, need)).toBe(text));

test('rewards: money first, then by quality', () => {
  const item = (ItemID: number, ItemType: number, ItemQuality: number) => ({ ItemID, ItemType, ItemQuality });
  useTables({ item: [item(1, 5, 3), item(2, 1, 1), item(3, 5, 7), item(4, 1, 9), item(5, 5, 3)] });
  const list = [5, 4, 3, 2, 1].map(itemId => ({ itemId }));
  // Type 1 is money: 2 and 4 lead by id, whatever their quality. Then comes 3 with quality 7, and
  // 1 and 5 share quality 3, so their ids decide.
  expect(mcommonUtil.sortRewards(list).map(one => one.itemId)).toEqual([2, 4, 3, 1, 5]);
  // The first entry has no itemId, so the very same list must come back unsorted.
  const strange = [{ id: 1 }, { itemId: 1 }] as unknown as { itemId: number }[];
  expect(mcommonUtil.sortRewards(strange)).toBe(strange);
});

test('treasures in rows of three: to be activated, active, the rest', () => {
  const logic = TreasureEquipLogic.instance;
  logic.onUpdateTreasureData({ actInfos: [{ modelId: 1002 }, { modelId: 1003 }] as JewelleryInfo[] });
  vi.spyOn(logic, 'canActivate').mockImplementation(id => id === 1001);
  const rows = mcommonUtil.sortTreasures(
    [1001, 1002, 1003, 1004, 1150, 1151, 1152].map(TreasureID => ({ TreasureID })),
  );
  // The groups are 1001, then 1003 and 1002, then 1152, 1151, 1150 and 1004. Rows are cut from the
  // joined sequence, so one row can hold two groups.
  expect(rows.map(row => row.map(one => one.TreasureID))).toEqual([[1001, 1003, 1002], [1152, 1151, 1150], [1004]]);
});

test('the day of the game begins at six', () => {
  const at = (day: number, hour: number, minute = 0) => new Date(2026, 4, day, hour, minute).getTime();
  // Taking six hours off puts 5:59 and 6:00 on different dates, while 23:00 and 5:00 the next
  // morning become 17:00 and 23:00 of one date.
  expect([mcommonUtil.isTimeDayReset(at(1, 5, 59), at(1, 6)), mcommonUtil.isTimeDayReset(at(1, 23), at(2, 5))]).toEqual(
    [true, false],
  );
});

test('once a day for each key', () => {
  expect(muser.myData.localStorage).toBeTruthy();
  const now = vi.spyOn(mtime, 'getTime').mockReturnValue(new Date(2026, 4, 1, 23, 50).getTime());
  const seen = () => [mcommonUtil.isShowDailyPop('showNoticeView'), mcommonUtil.isShowDailyPop('showNoticeView')];
  expect([...seen(), mcommonUtil.isShowDailyPop('loginGift')]).toEqual([true, false, true]);
  // Only twenty minutes later, but past midnight: the key counts as new although the game's day
  // has not turned at six.
  now.mockReturnValue(new Date(2026, 4, 2, 0, 10).getTime());
  expect(seen()).toEqual([true, false]);
  now.mockRestore();
});

describe('previous and next', () => {
  const arrows = () => [bench.make('CompIdx'), bench.make<UiObject>('CompIdx')] as const;

  test('an arrow shows where it leads somewhere, and steps once', () => {
    const [prev, next] = arrows();
    next.setXY(200, 0);
    const change = vi.fn();
    const model = new PreNextModel<string>();
    model.initWithArray(0, ['a', 'b', 'c'], prev, next, change);
    const shown = () => [prev.visible, next.visible];
    expect(shown()).toEqual([false, true]);
    // Setting the same arrows again must not add a second listener, or the one tap would lead to
    // index 2 instead of 1.
    model.setPreNextUI(prev, next);
    bench.world.tap(next);
    expect([change.mock.lastCall, shown()]).toEqual([
      [1, 'b'],
      [true, true],
    ]);
    model.onClickNext();
    expect(shown()).toEqual([true, false]);
    // This asks for index 3 of three entries, and the next call for -1. The selection stays at 2
    // and the two calls leave two faults.
    model.updateByDelta(1);
    model.resetByArray(-1, ['a']);
    expect([model.selIdx, change.mock.calls.length, mtrace.takeFaults().length]).toEqual([2, 3, 2]);
    // With a single entry neither arrow leads anywhere, so both are hidden.
    model.resetByArray(0, ['a']);
    expect(shown()).toEqual([false, false]);
  });
});

import { beforeEach, expect, test } from 'vitest';
import { useTables } from '#test/config';
import { fClass } from '#src/framework';
import { BAG_EVENT } from '#src/game/features/bag/BagEvent';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagProto } from '#src/game/features/bag/BagProto';
import { muser } from '#src/game/player/UserData';
import type { ItemListInfo } from '#src/gen/messages';

const stack = (uuid: string, itemId: number, num: number) => ({ uuid, itemId, num, type: 5 }) as ItemListInfo;

@fClass('BagWatcher')
class Watcher {
  declare readonly fClassName: string;
  isValid = true;
}

let told: unknown[];
beforeEach(() => {
  useTables({
    item: [
      { ItemID: 1, RedDot: 1 },
      { ItemID: 2, ItemUseLevel: 30, RedDot: 1 },
      { ItemID: 3, ItemType: 23, Param1: 10 },
      { ItemID: 4 },
      { ItemID: 5 },
      { ItemID: 9 },
      { ItemID: 77 },
    ],
    item_compose: [{ ItemID: 9, Cost: '4_2,5_3' }],
  });
  muser.myData = new muser.UserData();
  muser.myData.setWalletInfo([{ id: 77, num: 500 }]);
  muser.myData.attrInfo.level = 29;
  BagLogic.destroy();
  told = [];
  const watcher = new Watcher();
  for (const name of Object.values(BAG_EVENT)) {
    BagLogic.instance.addEvent(watcher, name, ({ data }) =>
      told.push([name, Array.isArray(data) ? data.map(one => one.uuid) : data]),
    );
  }
});
const refresh = (...itemlList: ItemListInfo[]) => mbagProto.onRefreshItemInfoRes({ itemlList });
const count = (id: number) => BagLogic.instance.getItemNumById(id);

test('counts stacks, and currencies where there never was one', () => {
  mbagProto.onPackageListRes({ itemlList: [stack('a', 4, 5), stack('b', 4, 2)], minBagSize: 0, maxBagSize: 0 });
  expect([count(4), count(77), count(5)]).toEqual([7, 500, 0]);
  refresh(stack('a', 4, 0), stack('c', 5, 1));
  expect([count(4), count(5)]).toEqual([2, 1]);
  expect(told).toEqual([
    [BAG_EVENT.DELETE_PACKAGE_ITEM, ['a']],
    [BAG_EVENT.UPDATE_PACKAGE_ITEM, ['c']],
  ]);
  refresh(stack('c', 77, 3)); // the same stack, now of something else
  expect([count(5), count(77)]).toEqual([0, 3]);
  refresh(stack('c', 0, 0));
  expect(count(77)).toBe(0);
});

test('marks what can be used or made', () => {
  const red = () => [1, 2, 3, 4, 5].filter(id => BagLogic.instance.isRed(id));
  refresh(stack('a', 1, 1), stack('b', 2, 1), stack('c', 3, 9), stack('d', 4, 2), stack('e', 5, 2));
  expect(red()).toEqual([1]);
  muser.myData.attrInfo.level = 30;
  refresh(stack('c', 3, 10), stack('e', 5, 3));
  BagLogic.instance.checkRed();
  expect(red()).toEqual([1, 2, 3, 4, 5]);
  told.length = 0;
  refresh(stack('d', 4, 1), stack('a', 1, 0));
  expect(red()).toEqual([2, 3]);
  expect(told.slice(0, 2)).toEqual([
    [BAG_EVENT.RED_DOT_DATA, 4],
    [BAG_EVENT.RED_DOT_DATA, 5],
  ]);
});

/*
 * Feeds the bag with server messages through the handlers of mbagProto and checks what BagLogic
 * then counts, flags and announces; the last cases check what BagItemLogic sends. Before each test
 * the tables, the player and the bag are built anew, and a watcher on the new bag writes its
 * events to `told` in the order they come. The tests share the small item table, so a changed row
 * or recipe can shift the numbers in several of them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { useTables } from '#test/config';
import { fClass } from '#src/framework';
import { BAG_EVENT } from '#src/game/features/bag/BagEvent';
import { BagItemLogic, type UseVerdict } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagProto } from '#src/game/features/bag/BagProto';
import { GameProxy } from '#src/game/net/GameProxy';
import { muser } from '#src/game/player/UserData';
import type { ItemListInfo } from '#src/gen/messages';

/**
 * The type 5 is only a default; tests of other types spread over it.
 */
const stack = (uuid: string, itemId: number, num: number) => ({ uuid, itemId, num, type: 5 }) as ItemListInfo;

@fClass('BagWatcher')
class Watcher {
  declare readonly fClassName: string;
  isValid = true;
}

let told: unknown[];
beforeEach(() => {
  // Item 8 takes one of item 6 and 100 of currency 77, item 9 takes two of item 4 and three of
  // item 5.
  useTables({
    item: [
      { ItemID: 1, RedDot: 1 },
      { ItemID: 2, ItemUseLevel: 30, RedDot: 1 },
      { ItemID: 3, ItemType: 23, Param1: 10 },
      { ItemID: 4 },
      { ItemID: 5 },
      { ItemID: 6 },
      { ItemID: 8, ItemType: 3 },
      { ItemID: 9 },
      { ItemID: 77 },
    ],
    item_compose: [
      { ItemID: 8, Cost: '6_1,77_100' },
      { ItemID: 9, Cost: '4_2,5_3' },
    ],
  });
  muser.myData = new muser.UserData();
  muser.myData.setWalletInfo([{ id: 77, num: 500 }]);
  // One below the level that item 2 asks for.
  muser.myData.attrInfo.level = 29;
  // Must come before the watcher subscribes, as the next access to `instance` makes a new bag
  // without listeners.
  BagLogic.destroy();
  told = [];
  const watcher = new Watcher();
  for (const name of Object.values(BAG_EVENT)) {
    // Lists are noted by the uuids of their stacks, a red dot by its item id.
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
  // Without an item id the stack is found by its uuid. The count is then 0 and not the wallet's
  // 500, because an item that once had a stack no longer counts as a currency.
  refresh(stack('c', 0, 0));
  expect(count(77)).toBe(0);
});

test('marks what can be used or made', () => {
  const red = () => [1, 2, 3, 4, 5].filter(id => BagLogic.instance.isRed(id));
  // Each of the others just misses: item 2 by a level, item 3 with 9 of 10, and the recipe with 2
  // of the 3 it needs of item 5.
  refresh(stack('a', 1, 1), stack('b', 2, 1), stack('c', 3, 9), stack('d', 4, 2), stack('e', 5, 2));
  expect(red()).toEqual([1]);
  muser.myData.attrInfo.level = 30;
  refresh(stack('c', 3, 10), stack('e', 5, 3));
  // The refresh rechecks only items 3, 4 and 5; the new level reaches item 2 through this full
  // check.
  BagLogic.instance.checkRed();
  expect(red()).toEqual([1, 2, 3, 4, 5]);
  told.length = 0;
  // One of item 4 is too few for the recipe, so item 5 loses its dot too. Item 1 loses its flag
  // with its stack, without a red dot event.
  refresh(stack('d', 4, 1), stack('a', 1, 0));
  expect(red()).toEqual([2, 3]);
  expect(told.slice(0, 2)).toEqual([
    [BAG_EVENT.RED_DOT_DATA, 4],
    [BAG_EVENT.RED_DOT_DATA, 5],
  ]);
});

test("the bag's dot goes out with the last material of a recipe that also costs a currency", () => {
  refresh(stack('a', 6, 1));
  expect(BagLogic.instance.hasRed()).toBe(true);
  // Currency 77 keeps its flag, but has no stack and so doesn't count.
  refresh(stack('a', 6, 0));
  expect(BagLogic.instance.hasRed()).toBe(false);
});

test('a stack that becomes another item leaves its old type, and a deletion finds the type by itself', () => {
  const bag = BagLogic.instance;
  const heard: unknown[] = [];
  bag.addItemTypeChangeFunc(3, record => heard.push([record.itemId, record.num]), new Watcher());
  refresh(stack('a', 4, 1), stack('b', 5, 1));
  // Stack 'a' moves from type 5 to type 3, and its texts become numbers, with 0 for the values
  // that are absent.
  refresh({ ...stack('a', 8, 1), type: 3, extData: { slv: '7', star: '2' } });
  expect(bag.goodListBackWithArray([5, 3]).map(list => list.map(({ uuid }) => uuid))).toEqual([['b'], ['a']]);
  expect(bag.getItemInfoByUuid('a')!.extData).toEqual({ slv: 7, sExp: 0, star: 2, fight: 0, tExp: 0 });
  // Item id and type are 0 here and get filled in from the held stack, so the listener of type 3
  // still hears of item 8.
  refresh({ ...stack('a', 0, 0), type: 0 });
  expect(bag.goodListBack(3)).toEqual([]);
  expect(heard).toEqual([
    [8, 1],
    [8, 0],
  ]);
});

// The scarcer material decides, rounded down: 5 / 2 and 7 / 3 both give 2, while 40 / 2 gives 20
// but 3 / 3 only 1.
test.each([
  [5, 7, 2],
  [1, 9, 0],
  [40, 3, 1],
])('of %i and %i materials, a recipe of 2 and 3 makes %i', (first, second, makes) => {
  refresh(stack('a', 4, first), stack('b', 5, second));
  expect(BagLogic.instance.canComposeItemNum(9)).toBe(makes);
});

// An empty uuid or a num of 0 in the verdict falls back to the values of the use.
test.each<[UseVerdict, unknown[]]>([
  [{ canDo: false }, []],
  [{ canDo: true, num: 0, uuid: '' }, [{ uuid: 'a', num: 3, param: '1_2,4_1' }]],
  [{ canDo: true, num: 1, uuid: 'b', params: 'x' }, [{ uuid: 'b', num: 1, param: 'x' }]],
])('a use hook that says %j decides what is sent', (verdict, sent) => {
  const send = vi.spyOn(GameProxy, 'sendMessage').mockImplementation(() => {});
  BagItemLogic.instance.addUseFunc(4, (_itemId, _uuid, _num, _params, done) => done(verdict));
  BagItemLogic.instance.useItem(4, 'a', 3, ['1_2', '4_1']);
  expect(send.mock.calls.map(([, fields]) => fields)).toEqual(sent);
  send.mockRestore();
  // The setup renews only BagLogic, so the hook on item 4 would outlive this case.
  BagItemLogic.destroy();
});

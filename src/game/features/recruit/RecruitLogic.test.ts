/*
 * Checks which item and amount getRecruitData names for one draw and for ten, as the bag and the
 * privilege change. The steps build on each other through shared singletons, so their order
 * matters.
 */
import { expect, test } from 'vitest';
import { useTables } from '#test/config';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { muser } from '#src/game/player/UserData';
import { RecruitLogic } from '#src/game/features/recruit/RecruitLogic';

const INGOT = 3010002;

test('a draw is paid with invitations first, and ten may cost less', () => {
  // Both pools cost one of item 7 per draw, or 150 ingots.
  useTables({
    item: [{ ItemID: 7 }],
    summon_base: [1, 2].map(SummonType => ({ SummonType, Cast: `7_1,${INGOT}_150` })),
  });
  muser.myData = new muser.UserData();
  muser.myData.setWalletInfo([{ id: INGOT, num: 1400 }]);
  BagLogic.destroy();
  const costs = (pool: number) =>
    Object.values(RecruitLogic.instance.getRecruitData(pool)).map(({ itemId, consumeNum }) => [itemId, consumeNum]);
  // Five invitations cover a single draw but not ten, so ten cost 10 * 150 = 1500 ingots.
  BagLogic.instance.refreshItemInfo([{ uuid: 'a', itemId: 7, num: 5 } as never]);
  expect(costs(2)).toEqual([
    [7, 1],
    [INGOT, 1500],
  ]); // not enough, but a price all the same
  // The privilege lowers ten draws from pool 2 to 1500 * 0.9 = 1350, while pool 1 stays at 1500.
  ActivityPrivilegeGiftLogic.instance.setPrivilegeGiftdata([{ privilegeId: 4, status: 1 } as never]);
  expect([costs(2), costs(1)]).toEqual([
    [
      [7, 1],
      [INGOT, 1350],
    ],
    [
      [7, 1],
      [INGOT, 1500],
    ],
  ]);
  // With twelve invitations ten draws are covered too, and the ingot price no longer appears.
  BagLogic.instance.refreshItemInfo([{ uuid: 'a', itemId: 7, num: 12 } as never]);
  expect(costs(2)).toEqual([
    [7, 1],
    [7, 10],
  ]);
  ActivityPrivilegeGiftLogic.destroy();
});

/*
 * Checks treasure costs, effect texts and gift states against small tables made up here. The
 * helper own fills the tables and hands one record to the shared logic; the tests then query that
 * logic and join costs into strings to compare them. The gift test sets up its own table and goes
 * through the pavilion logic instead.
 */
import { expect, test } from 'vitest';
import { muser } from '#src/game/player/UserData';
import { useTables } from '#test/config';
import type { JewelleryInfo } from '#src/gen/messages';
import { TreasureEquipLogic } from '#src/game/features/treasure/TreasureEquipLogic';
import { TreasurePavilionLogic } from '#src/game/features/treasure/TreasurePavilionLogic';
import { effectLines } from '#src/game/features/treasure/treasureTexts';

const NO_PATCHES = { GreenPatch: 0, BulePatch: 0, PurplePatch: 0 };

function own(lv: number, star: number): TreasureEquipLogic {
  useTables({
    treasure_base: [{ TreasureID: 1, TreasureType: 1, Quality: 3, ActivateItem: 91, ItemNum: 10 }],
    treasure_star: [
      { StarLV: 0, LevLimit: 8, SelfPatch: 5, Cast: '70_30,71_0', BulePatch: 2 },
      { StarLV: 1, LevLimit: 15, SelfPatch: 0, Cast: '70_0', GreenPatch: 3 },
      { StarLV: 2, LevLimit: 0, SelfPatch: 0, Cast: '' },
    ].map(row => ({ Quality: 3, ...NO_PATCHES, ...row })),
    treasure_upgrade: Array.from({ length: 15 }, (_, i) => ({
      Quality: 3,
      StarLV: i < 8 ? 0 : 1,
      Lev: i + 1,
      Cast: i === 4 ? '71_1,70_5' : `70_${i + 1}`,
    })),
  });
  // Tables and user data come before the record, because storing it looks up its row and prices
  // and subscribes to the user data.
  muser.myData = new muser.UserData();
  const logic = TreasureEquipLogic.instance;
  logic.onUpdateTreasureData({ actInfos: [{ modelId: 1, lv, star, awaken: 0 } as JewelleryInfo] });
  return logic;
}

// A price stands in the row of the level to be reached. From level 3 the target is 5, so rows 4
// and 5 are paid: 4 + 5 = 9 of item 70 and 1 of item 71. From level 5 the star's cap of 8 ends the
// step: 6 + 7 + 8 = 21.
test.each([
  { lv: 3, star: 0, quick: '70_9,71_1', page: 0 },
  { lv: 5, star: 0, quick: '70_21', page: 0 },
  { lv: 8, star: 0, quick: '', page: 1 },
  { lv: 8, star: 1, quick: '70_19', page: 0 },
  { lv: 10, star: 1, quick: '70_65', page: 0 },
  { lv: 15, star: 2, quick: '', page: 4 },
])('at level $lv with $star stars the quick level-up costs "$quick"', ({ lv, star, quick, page }) => {
  const logic = own(lv, star);
  const cost = logic.calculateQuickUpLevMeterials(1).map(pair => pair.join('_'));
  expect([cost.join(), logic.getUpgradeEntry(1)]).toEqual([quick, page]);
});

// Zero amounts drop out, such as 71_0. A third number is the quality of a generic fragment cost: a
// BulePatch of 2 gives 3092102_2_3.
test.each([
  { star: 0, cost: '91_5,70_30,3092102_2_3' },
  { star: 1, cost: '3092101_3_2' },
  { star: 2, cost: '' },
])('the star after $star costs "$cost"', ({ star, cost }) => {
  const entries = own(0, star).getEquipUpStarMeterials(1, star);
  expect(entries.map(entry => entry.join('_')).join()).toBe(cost);
});

test('after an entry that is not levelled, no entry is active', () => {
  const entries = [2, 0, 3].map((level, i) => ({ level, EntryDesc: `e${i}`, EntryUPDesc: '+', ActiviteDesc: '?' }));
  const plain = (showInactive: boolean) =>
    effectLines(entries, true, { showInactive }).map(line => line.replace(/<.*?>/g, ''));
  // e2 has level 3 and is still inactive, because e1 before it has level 0.
  expect(plain(true)).toEqual(['• e0+', '• ?e1', '• ?e2']);
  expect(plain(false)).toEqual(['• e0+']);
});

// A record is progress and receiveOrder. The order picks the tier: 0 gives 3, 1 gives 8, and 2,
// past the last tier, stays at 8.
test.each([
  { giftType: 1, record: null, state: 2, tier: 3 },
  { giftType: 1, record: [3, 0], state: 0, tier: 3 },
  { giftType: 1, record: [7, 1], state: 2, tier: 8 },
  { giftType: 1, record: [9, 2], state: 1, tier: 8 },
  { giftType: 2, record: null, state: 5, tier: 3 },
  { giftType: 2, record: [8, 1], state: 3, tier: 8 },
  { giftType: 2, record: [8, 2], state: 4, tier: 8 },
])('a gift of type $giftType with the record $record is in state $state', ({ giftType, record, state, tier }) => {
  useTables({
    treasure_gift: [3, 8].map(UnlockProgress => ({
      GiftType: giftType,
      GiftID: 7,
      UnlockProgress,
      Reward: '1_1',
      UnlockParam: '0_0',
    })),
  });
  const logic = TreasurePavilionLogic.instance;
  const giftInfos = record ? [{ giftId: 7, progress: record[0]!, receiveOrder: record[1]! }] : [];
  logic.onGiftsResp({ typeInfo: { shopType: 2, giftType }, giftInfos });
  expect(logic.getGiftPickState(2, giftType, 7)).toBe(state);
  expect(logic.getCurrentGift(2, giftType, 7)).toMatchObject({ UnlockProgress: tier });
});

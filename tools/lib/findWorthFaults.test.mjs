/*
 * Feeds findWorthFaults small tables with worths that are easy to reckon, and compares the whole
 * list of fault texts, so an extra fault fails a case as much as a missing one.
 */
import { expect, test } from 'vitest';
import { findWorthFaults } from './findWorthFaults.mjs';

const [COIN, INGOT, TEA, BOX] = [3010001, 3010002, 1, 2];
const worths = { [COIN]: 0.005, [INGOT]: 1, [TEA]: 10, [BOX]: 30 };

const shop = (ItemNum, Price, Coin, Discount = '') => ({ shop: [{ ItemNum, Price, Coin, Discount }] });
const pack = (Price, Discount) => ({ cycle_gift_config: [{ ChargedGift: `${TEA}_2,${INGOT}_10`, Price, Discount }] });
/**
 * Without Param4 one box is taken. It is set against the dearest choice, not the sum: of 30 in tea
 * and 20 in ingots, 30 counts.
 */
const box = RewardList1 => ({
  item: [{ ItemID: BOX, ItemType: 26, Param2: 7 }],
  reward_base: [{ RewardID: 7, RewardList1 }],
});

// A good without a worth makes the sum NaN, for which every comparison of prices is false, so that
// case expects one fault.
test.each([
  ['a fair price in copper', shop('1_2', 4000, COIN), []],
  ['a free gift', shop('1_1', 0, COIN), []],
  ['a dear thing', shop('1_1', 20, INGOT), ['asks 20 ingots for goods worth 10']],
  ['a giveaway', shop('1_3', 2, INGOT), ['asks 2 ingots for goods worth 30']],
  ['a good without a worth', shop('5_1', 2, INGOT), ['item_worth has no 5']],
  ['a true discount', shop('1_1', 8, INGOT, '八折'), []],
  ['a false discount', shop('1_1', 10, INGOT, '7.5折'), ['asks 10 ingots for goods worth 10, which is not 0.75']],
  ['a true percentage', pack(15, 200), []],
  ['a false percentage', pack(15, 250), ['asks 15 ingots for goods worth 30, which is not 0.4']],
  ['a box worth one of its choices', box(`${TEA}_3,${INGOT}_20`), []],
  ['a box worth them all', box(`${TEA}_2,${INGOT}_10`), ['asks 30 ingots for goods worth 20, which is not 1']],
])('%s', (_, rows, faults) => {
  const item_worth = Object.entries(worths).map(([ItemID, Worth]) => ({ ItemID, Worth }));
  // Tables that a case leaves out read as empty lists, since the search loops over them all.
  const tables = new Proxy({ ...rows, item_worth }, { get: (all, name) => all[name] ?? [] });
  const found = [];
  findWorthFaults(tables, (_table, _row, text) => found.push(text));
  expect(found).toEqual(faults);
});

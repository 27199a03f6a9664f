/*
 * Builds the gallery entries for the bag, its item detail dialogs and the merge and equipment
 * screens. Item data comes from two helpers: stack looks up something the player holds, and onSale
 * describes a shop offer without needing it in the bag. Entries about the sword first add one
 * through giveSword, because stack can find it only once it is there. The two entries named reused
 * open one module repeatedly with different data.
 */
import { addPiece, stacksOf, takeFromStack } from '#server/base/stacks';
import type { Player } from '#server/core/Player';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mknightEquipProto } from '#src/game/features/equip/KnightEquipProto';
import { picture } from '../GalleryEntry';

const SWORD = 3325102;
const GLOVES = 3325101;
const JADE = 3230601;

/**
 * Returns a function rather than the data, so the bag is read when that function is called and not
 * while this list is being built. It takes the last matching stack and copies it, so changes to
 * the copy's own fields don't reach the bag. With no match the spread of undefined gives an empty
 * object, without an error.
 */
const stack = (itemId: number) => () => ({ ...BagLogic.instance.getItemInfoByItemId(itemId).at(-1)! });
/**
 * Fields in more come last and win: passing payMaxNum 8 replaces the 20 here, while moneyId and
 * price keep their defaults.
 */
const onSale = (itemId: number, more = {}) => ({
  itemId,
  type: mbagConst.BAG_TYPE.STORE,
  payMaxNum: 20,
  moneyId: ITEM_ID.INGOT,
  price: 120,
  showNum: 1,
  ...more,
});
/**
 * The attributes are strings here, as in the extData of the jade entry further down.
 */
const giveSword = (player: Player) =>
  void addPiece(player, SWORD, { slv: '8', sExp: '0', star: '3', fight: '1860', tExp: '0' });
/**
 * Loops over a copy of the stack list, since taking a whole stack away may change the list itself
 * and make the loop skip entries.
 */
const emptyBag = (player: Player) => {
  for (const { uuid, num } of stacksOf(player).slice()) takeFromStack(player, uuid, num);
};
/**
 * Looks up the sword's uuid at call time, so giveSword must have run before.
 */
const evolving = () => ({ roleUId: '', equipUId: stack(SWORD)().uuid, isAscension: true as const });
/**
 * Path of the add button in one row of the box's reward list. The fragments entry uses pick(1)
 * twice, which raises that row's count by two taps.
 */
const pick = (row: number) => `BagBoxDetailModule.m_rewardList1.${row}.m_subItem.m_btnAdd`;

export const entries = [
  picture('BagMainModule'),
  picture('BagMainModule equipment tall', { arrange: giveSword, steps: ['BagMainModule', '装备'], tall: true }),
  picture('BagMainModule jade', { steps: ['BagMainModule', '玲珑'] }),
  picture('BagMainModule empty', { arrange: emptyBag }),
  picture('BagDetailModule', { data: stack(3020001) }),
  picture('BagDetailModule idle income', {
    play: game => game.open('BagDetailModule', stack(3080002)()).then(() => game.tap('更多')),
  }),
  picture('BagDetailModule pieces', { data: stack(3231601) }),
  picture('BagDetailModule treasure', { data: stack(3091001) }),
  picture('BagDetailModule figure', { data: stack(3120099) }),
  picture('BagDetailModule bubble', { data: stack(3120096) }),
  picture('BagDetailModule title', { data: stack(3120095) }),
  picture('BagDetailModule details', { data: { itemId: ITEM_ID.SILVER, type: 'details' } }),
  picture('BagDetailModule buy', {
    data: onSale(ITEM_ID.COMBAT_COIN, { payMaxNum: 8, limit: { min: 2, max: 10 } }),
    tall: true,
  }),
  picture('BagBoxDetailModule', { data: stack(3080012) }),
  picture('BagBoxDetailModule fragments', {
    steps: ['BagMainModule', 'BagMainModule.m_list_ItemInfo.5', pick(1), pick(1)],
  }),
  picture('BagBoxDetailModule preview', { data: { itemId: 3080013 } }),
  picture('BagEquipModule', { arrange: giveSword, data: stack(SWORD) }),
  picture('BagEquipModule locked', { as: 'newcomer', arrange: giveSword, data: stack(SWORD) }),
  picture('BagEquipModule buy', { data: onSale(3312101) }),
  picture('BagSoulJadeModule', { data: { itemId: JADE, extData: { slv: '3' } } }),
  picture('BagSoulJadeModule buy', { data: onSale(JADE) }),
  picture('BagSkillBookModule', { data: stack(3040001) }),
  picture('BagItemSourceModule', { data: { itemId: 3010031, num: 12, source: [1, 2, 3, 4, 5, 6, 7] } }),
  picture('BagItemSourceModule locked', { as: 'newcomer', data: { itemId: 3010031, num: 0, source: [1, 2, 5, 6] } }),
  picture('PropMergeModule', { data: { toItemId: ITEM_ID.HIGH_TREASURE_MAP } }),
  picture('TreasureMapMergeModule', { data: { toItemId: ITEM_ID.HIGH_TREASURE_MAP }, tall: true }),
  picture('TreasureMapEquipModule', { arrange: giveSword, data: evolving }),
  picture('TreasureMapEquipModule absorbing', {
    arrange: giveSword,
    // Calls evolving once and keeps the result, so that the screen and the request name the same
    // sword. The request goes out directly instead of through a button, offering one of each
    // gloves stack found, and the short wait catches the screen while it is absorbing.
    async play(game) {
      const data = evolving();
      await game.open('TreasureMapEquipModule', data);
      const consume = BagLogic.instance.getItemInfoByItemId(GLOVES).map(({ uuid }) => ({ equipUId: uuid, num: 1 }));
      mknightEquipProto.EvolEquipReq('', data.equipUId, consume);
    },
    wait: 0.5,
  }),
  picture('BagDetailModule reused', {
    // Runs one dialog through a figure, a treasure and an idle income item, opens the extra menu,
    // and ends on a shop offer with price 0. Anything left over from the earlier items would show
    // in the last state.
    async play(game) {
      for (const itemId of [3120099, 3091001, 3080002]) await game.open('BagDetailModule', stack(itemId)());
      await game.tap('更多');
      await game.open('BagDetailModule', onSale(3020001, { price: 0 }));
    },
  }),
  picture('BagEquipModule reused', {
    // Goes from a shop offer to a plain sword with extData, so leftovers of the buying layout
    // would be visible.
    async play(game) {
      await game.open('BagEquipModule', onSale(3312101));
      await game.open('BagEquipModule', { itemId: SWORD, extData: { slv: 5, star: 1 }, isBtnVisible: true });
    },
  }),
];

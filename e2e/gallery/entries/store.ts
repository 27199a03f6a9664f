/*
 * Lists gallery entries for the shops, reached in two ways: data opens a given shop directly,
 * while steps walk there from the main shop as a player would.
 */
import { picture } from '../GalleryEntry';

/**
 * Fixes storeType to 1 and varies only the shop within it; the tiers entry uses type 12 and needs
 * no storeId.
 */
const shop = (storeId: number) => ({ data: { storeType: 1, storeId } });

/**
 * Steps depend on the order of shops and goods, as m_typeList.6 and m_itemList.0 count from zero.
 */
export const entries = [
  picture('StoreMainModule', { steps: ['StoreMainModule'] }),
  picture('StoreMainModule tall', { steps: ['StoreMainModule'], tall: true }),
  picture('StoreMainModule camps', shop(3)),
  picture('StoreMainModule guild', shop(301)),
  picture('StoreMainModule tiers', { data: { storeType: 12 } }),
  picture('StoreMainModule sold out', {
    steps: ['StoreMainModule', '杂货铺', 'StoreMainModule.m_itemList.0', 'BagDetailModule.m_playBtn'],
  }),
  picture('StoreHuaShanModule', { steps: ['StoreMainModule', 'StoreMainModule.m_typeList.6'] }),
  picture('StoreHuaShanModule tall', { steps: ['StoreMainModule', 'StoreMainModule.m_typeList.6'], tall: true }),
  picture('StoreTipModule', {
    steps: ['StoreMainModule', '塔下小摊', 'StoreMainModule.m_itemList.1', 'BagDetailModule.m_playBtn', '补货'],
  }),
  picture('StoreValuableItemTipModule', { steps: ['StoreMainModule', '刷新'] }),
  picture('StoreAutoBuySetModule', { steps: ['StoreMainModule', '挑选', 'StoreAutoBuySetModule.m_selectGoldItem'] }),
  picture('StoreFastBuyModule', { data: { shopType: 1, itemId: 3070001, buyNum: 8 } }),
];

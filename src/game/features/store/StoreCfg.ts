/*
 * Finds rows of the shop tables by key. The methods pass a search that found nothing to `miss`
 * together with the key, and their result may be null, so callers must check it.
 */
import { fClass } from '#src/framework';
import type { List } from '#src/gen/tables';
import { GameCfg, miss, type Row } from '#src/game/config/GameCfg';

/** The shops and their goods. `CommonCfg` fills its tables. */
@fClass('StoreCfg')
export class StoreCfg extends GameCfg {
  static getStoreTypeConfig = this.by('shop_type', 'ShopType');
  /**
   * Must stay below `getStoreTypeConfig`, since static fields are set in order. `StoreLogic` calls
   * the one without a key for the whole table, and this one with a shop type for one row.
   */
  static getStoreTypeConfigFormShopType = this.getStoreTypeConfig;
  static getStoreParamCfgByStr = this.by('shop_refresh_base', 'PacketParam');

  static getStoreConfigFormShopType(shopType: number): List<Row<'shop'>> | null {
    return this.pick('shop', 'ShopType')(shopType) ?? miss('error  shop ShopType == ', shopType);
  }

  static getStoreConfigFormShopId(shopId: number): Row<'shop'> | null {
    return this.pick('shop', 'ShopID')(shopId) ?? miss('error  shop ShopType == ', shopId);
  }

  static getStoreConfigAutoShop(itemId: number): Row<'autoshop'> | null {
    return this.pick('autoshop', 'Item')(itemId) ?? miss('error  shop Autoshop == ', itemId);
  }
}

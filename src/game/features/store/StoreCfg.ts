import { fClass } from '#src/framework';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';

/** The shops and their goods. `CommonCfg` fills its tables. */
@fClass('StoreCfg')
export class StoreCfg extends GameCfg {
  static getStoreTypeConfig = this.by('shop_type', 'ShopType');
  static getStoreConfigFormShopId = this.by('shop', 'ShopID');

  static getStoreConfigAutoShop(itemId: Id): Row<'autoshop'> | null {
    return this.getCfgByNameAndKey('autoshop', 'Item')?.[itemId] ?? miss('error  shop Autoshop == ', itemId);
  }
}

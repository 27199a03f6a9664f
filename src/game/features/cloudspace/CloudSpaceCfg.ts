/*
 * Gives the cloud dungeon typed access to the tables of its JSON file, which is listed for
 * preloading. Lookups by a key column come from the inherited `by`; the methods below them unpack
 * a row and choose what a missing one yields.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import { Json_CloudSpace } from '#src/game/config/JsonCfg';

@fConfig
@fClass('CloudSpaceCfg')
export class CloudSpaceCfg extends GameCfg {
  static override preloadCfg = [Json_CloudSpace];

  static getSingledoutModeCfgById = this.by('singledout_mode', 'ModeId');
  static getSingledoutConstantCfgById = this.by('singledout_constant', 'Id');
  static getSingleoutUnlockCfg = this.by('singledout_unlock', 'Name');
  /** By a monster's id on its floor. */
  static getSingleoutMissCfg = this.by('singledout_mission', 'Id');
  static getSingleoutAffairCfg = this.by('singledout_affair', 'Id');
  static getSingleoutTaskCfg = this.by('singledout_reward', 'TaskID');
  static getSingleoutShopCfg = this.by('singledout_shop', 'ShopID');
  static getSingleoutTurntableCfgById = this.by('singledout_turntable', 'ID');
  static getSingleoutTextCfg = this.by('singledout_text', 'ID');
  static getSingleoutFloorResCfgById = this.by('singledout_resource', 'ResourceID');

  /**
   * A missing row yields item 0 with amount 0, so callers can destructure without a check.
   */
  static getWheelPrize(id: number): ItemNum {
    const [itemId = 0, num = 0] = this.getSingleoutTurntableCfgById(id)?.Item ?? [];
    return { itemId, num };
  }

  /** A floor above the last one is no error. */
  static getSingledoutFloorCfgByFloor(floor: number): Row<'singledout_floor'> | null {
    // The row count serves as the highest floor, which needs floors numbered from 1 without gaps:
    // with 10 rows, 11 gives null.
    const count = this.getCfgSrc('singledout_floor')?.length ?? 0;
    return floor > count ? null : this.getCfgByNameAndKey('singledout_floor', 'Floor', floor);
  }

  /** The first number of a `G_ID` row. */
  static getConstant(id: number): number {
    // NaN for a missing row, so a comparison with it is false.
    return Number(this.getSingledoutConstantCfgById(id)?.Value[0]?.[0]);
  }

  static getText(id: number): string {
    return this.getSingleoutTextCfg(id)?.Text ?? '';
  }
}

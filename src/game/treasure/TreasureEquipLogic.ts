import { fClass, fSingle, FSingleBase } from '../../framework';
import type { JewelleryInfo } from '../../gen/messages';
import { BagLogic } from '../bag/BagLogic';
import { TreasureEquipCfg } from './TreasureEquipCfg';

/** The player's treasures: there is a record of each that is awake. */
@fSingle
@fClass('TreasureEquipLogic')
export class TreasureEquipLogic extends FSingleBase {
  private records = new Map<number, JewelleryInfo>();

  static override get instance(): TreasureEquipLogic {
    return this.single();
  }

  onUpdateTreasureData(list: readonly JewelleryInfo[]): void {
    for (const record of list) this.records.set(record.modelId, record);
  }

  getTreasureEquipData(treasureId: number): JewelleryInfo | null {
    return this.records.get(treasureId) ?? null;
  }

  /** Sleeps still, and the bag holds enough pieces of it. */
  canActivate(treasureId: number): boolean {
    const row = this.records.has(treasureId) ? null : TreasureEquipCfg.getBaseConfig(treasureId);
    return !!row && BagLogic.instance.getItemNumById(row.ActivateItem) >= row.ItemNum;
  }
}

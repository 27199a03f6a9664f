import { fClass, fSingle, FSingleBase } from '#src/framework';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import type { EquipInfo, EquipInfoSC } from '#src/gen/messages';
import { KnightEquipCfg } from './KnightEquipCfg';

export type WornEquip = EquipInfo & { posId: number };

export interface RoleEquip {
  sLvReso: number;
  starReso: number;
  map: Record<string, WornEquip>;
  /** Slot to the unique id of its piece. */
  posMap: Record<number, string>;
  /** Unique ids in slot order. */
  list: string[];
}

/** What the player's heroes wear. */
@fSingle
@fClass('KnightEquipLogic')
export class KnightEquipLogic extends FSingleBase {
  private readonly equips = new Map<string, RoleEquip>();

  static override get instance(): KnightEquipLogic {
    return this.single();
  }

  setRoleEquipInfo(info: EquipInfoSC): void {
    const { roleUId, equipList, sLvReso, starReso } = info;
    const map: RoleEquip['map'] = {};
    const posMap: RoleEquip['posMap'] = {};
    for (const piece of equipList) {
      const posId = KnightEquipCfg.getEquipmentCfg(piece.equipId)?.EquipPosition ?? 0;
      map[piece.equipUId] = { ...piece, posId };
      posMap[posId] = piece.equipUId;
    }
    this.equips.set(roleUId, { sLvReso, starReso, map, posMap, list: Object.values(posMap) });
    this.dispatchEventWith(mknightEvent.KNIGHT_EQUIP_EVENT.UPDATE_EQUIP_LIST, info);
  }

  /** None until the hero's details have arrived. */
  getRoleEquip(roleUId: string): RoleEquip | undefined {
    return this.equips.get(roleUId);
  }

  getEquipInfo(roleUId: string, equipUId: string): WornEquip | undefined {
    return this.equips.get(roleUId)?.map[equipUId];
  }

  cleanEquip(): void {
    this.equips.clear();
  }
}

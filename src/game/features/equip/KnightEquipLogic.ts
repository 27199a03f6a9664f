import { fClass, fSingle, FSingleBase } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { muser } from '#src/game/player/UserData';
import type { EquipInfo, EquipInfoSC, EvolEquipSC } from '#src/gen/messages';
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

  /** The equipment stack in the bag with that uuid. */
  getUuidByEquipPos(uuid: string): BagStack | null {
    const stack = BagLogic.instance.getItemInfoByUuid(uuid);
    return stack?.type === ITEM_TYPE.EQUIP ? stack : null;
  }

  /** Whether the player's level allows evolution. Where it does not, the label says what does. */
  isEquipLv(label?: { text: string }): boolean {
    const gate = CommonCfg.getGlobalId(GLOBAL_ID.EQIUP_LV)?.Value[0];
    if (!(Number(gate) > muser.myData.attrInfo.level)) return true;
    if (label) label.text = `声望等级达到${gate}解锁`;
    return false;
  }

  /** A piece in the bag changes by the bag's own push. */
  onEvolEquip(reply: EvolEquipSC): void {
    const { UPDATE_STRENG_EVOLEQUIP, BAG_UPDATE_STRENG_EVOLEQUIP } = mknightEvent.KNIGHT_EQUIP_EVENT;
    const worn = this.getEquipInfo(reply.roleUId, reply.equipUId);
    if (worn) Object.assign(worn, { equipId: reply.nEquipId, fight: reply.fight });
    this.dispatchEventWith(worn ? UPDATE_STRENG_EVOLEQUIP : BAG_UPDATE_STRENG_EVOLEQUIP, reply);
  }

  cleanEquip(): void {
    this.equips.clear();
  }
}

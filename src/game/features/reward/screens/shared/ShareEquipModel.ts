import { fClass, mmodule } from '#src/framework';
import type { KnightDetailUIGui } from '#src/gen/gui/Knight';
import type { EquipInfo, EquipInfoSC } from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';

const SLOTS = [1, 2, 3, 4, 5, 6] as const;
const WEAPON = 1;
const EXCLUSIVE = 6;

/** The six equipment slots of another player's hero. */
@fClass('ShareEquipModel')
export class ShareEquipModel {
  private worn = new Map<number | undefined, EquipInfo>();

  constructor(private readonly gui: KnightDetailUIGui) {
    gui.m_btnAllEquip.visible = gui.m_btnAllTakeOff.visible = false;
    for (const slot of SLOTS) {
      gui[`m_equip${slot}`].m_equipComp.closeItemPreview();
      gui[`m_equip${slot}`].onClick(() => this.showPiece(slot));
    }
  }

  updateByRoleUId(roleId: number, equipInfo: EquipInfoSC | undefined): void {
    const pieces = equipInfo?.equipList ?? [];
    this.worn = new Map(pieces.map(piece => [KnightEquipCfg.getEquipmentCfg(piece.equipId)?.EquipPosition, piece]));
    for (const slot of SLOTS) this.drawSlot(slot, slot === WEAPON ? (RoleCfg.getRole(roleId)?.SeriesID ?? 0) : 0);
    this.gui.m_emptyResoState.selectedPage = equipInfo?.sLvReso || equipInfo?.starReso ? 'no' : 'yes';
  }

  private drawSlot(slot: (typeof SLOTS)[number], weaponType: number): void {
    const { m_emptyState, m_equipIcon, m_equipComp } = this.gui[`m_equip${slot}`];
    const piece = this.worn.get(slot);
    const position = slot === EXCLUSIVE ? null : KnightEquipCfg.getEquipPositionCfg(slot, weaponType);
    m_emptyState.selectedPage = piece ? 'no' : slot === EXCLUSIVE ? 'lock' : 'yes';
    if (position) showIcon(position.PositionIcon, m_equipIcon);
    if (!piece) return;
    mitemUtil.setItemInfo(m_equipComp, piece.equipId, 0, false, true, { ...piece });
    const light = m_equipComp.getChild('itemLight');
    if (light) light.visible = false;
  }

  private showPiece(slot: number): void {
    const piece = this.worn.get(slot);
    if (!piece) return;
    const { equipId: cfgId, sLv: slv, exp, star, fight } = piece;
    mmodule.showGuiModule(ModuleName.ShareEquipModule, { info: { cfgId, slv, exp, star, fight } });
  }
}

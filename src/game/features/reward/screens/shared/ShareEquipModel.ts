/*
 * Keeps the pieces a hero wears by slot, draws them, and opens the details of a tapped one. The
 * click handlers are set once in the constructor and look the piece up at the moment of the tap,
 * so updateByRoleUId only has to replace the map and redraw.
 */
import { fClass, mmodule } from '#src/framework';
import type { KnightDetailUIGui } from '#src/gen/gui/Knight';
import type { EquipInfo, EquipInfoSC } from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { EQUIP_SLOTS } from '#src/game/features/equip/KnightEquipConst';
import { drawEquipSlot, drawResonanceMark } from '#src/game/bases/heroes/equipViews';

/** The six equipment slots of another player's hero. */
@fClass('ShareEquipModel')
export class ShareEquipModel {
  private worn = new Map<number | undefined, EquipInfo>();

  constructor(private readonly gui: KnightDetailUIGui) {
    gui.m_btnAllEquip.visible = gui.m_btnAllTakeOff.visible = false;
    for (const slot of EQUIP_SLOTS) {
      gui[`m_equip${slot}`].m_equipComp.closeItemPreview();
      gui[`m_equip${slot}`].onClick(() => this.showPiece(slot));
    }
  }

  updateByRoleUId(roleId: number, equipInfo: EquipInfoSC | undefined): void {
    const pieces = equipInfo?.equipList ?? [];
    // The slot comes from the configuration, not from the message. Of two pieces for one slot the
    // later stays. Pieces without a configuration row share the key undefined, which no slot asks
    // for.
    this.worn = new Map(pieces.map(piece => [KnightEquipCfg.getEquipmentCfg(piece.equipId)?.EquipPosition, piece]));
    for (const slot of EQUIP_SLOTS) {
      const cell = this.gui[`m_equip${slot}`];
      drawEquipSlot(cell, slot, roleId, this.worn.get(slot));
      // Hidden after drawEquipSlot, so that nothing drawn there turns it on again.
      const light = cell.m_equipComp.getChild('itemLight');
      if (light) light.visible = false;
    }
    drawResonanceMark(this.gui, equipInfo);
  }

  private showPiece(slot: number): void {
    const piece = this.worn.get(slot);
    if (!piece) return;
    const { equipId: cfgId, sLv: slv, exp, star, fight } = piece;
    // ShareEquipModule expects these names, so equipId and sLv are renamed on the way.
    mmodule.showGuiModule(ModuleName.ShareEquipModule, { info: { cfgId, slv, exp, star, fight } });
  }
}

/*
 * Draws a hero's equipment slots on the hub page and turns taps on them into panels or server
 * requests. The current hero is set through updateByRoleUId, and the drawing and tap handlers read
 * that stored id, so handlers bound once in the constructor serve whichever hero is shown.
 * Notifications about changed equipment end in redraw, which repaints the slots, their red marks
 * and the resonance mark from KnightEquipLogic.
 */
import { fClass, mmodule } from '#src/framework';
import { drawEquipSlot, drawResonanceMark } from '#src/game/bases/heroes/equipViews';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import type { EquipPage } from '#src/game/features/knight/KnightPages';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { setRed } from '#src/game/widgets/setRed';
import type { KnightDetailUIGui } from '#src/gen/gui/Knight';
import { EQUIP_SLOTS, mknightEquipConst } from '../../KnightEquipConst';
import { KnightEquipLogic } from '../../KnightEquipLogic';
import { mknightEquipProto } from '../../KnightEquipProto';

const { POS_TYPE, TAKE_OFF_TYPE } = mknightEquipConst;

/** The six slots on the first page of the hero hub. */
@fClass('KnightEquipModel')
export class KnightEquipModel implements EquipPage {
  /**
   * While this is falsy no hero has been chosen, and updateGoods and redraw do nothing.
   */
  private roleUId = '';
  private roleId = 0;

  constructor(private readonly view: KnightDetailUIGui) {
    for (const slot of EQUIP_SLOTS) view[`m_equip${slot}`].onClick(() => this._onClickEquipItem(slot));
    view.m_btnAllEquip.onClick(() => this.equipAll());
    view.m_btnAllTakeOff.onClick(() => mknightEquipProto.takeOffEquipReq(this.roleUId, '', TAKE_OFF_TYPE.ALL));
    view.m_btnResonate.visible = true;
    view.m_btnResonate.onClick(() => {
      if (this.isKnown) mmodule.showGuiModule(ModuleName.EquipResonateModule, { roleUId: this.roleUId });
    });
  }

  /** False while the hero's details are on their way. */
  private get isKnown(): boolean {
    // Decides whether slots are visible and whether taps on slots, resonance and the equip-all
    // button have an effect.
    return !!KnightEquipLogic.instance.getRoleEquip(this.roleUId);
  }

  updateByRoleUId(roleUId: string): void {
    this.roleUId = roleUId;
    // Falls back to 0 if the hero is not among the player's own.
    this.roleId = muser.myData.getRoleInfoByRoleUId(roleUId)?.roleId ?? 0;
    this.redraw();
  }

  putOnEquip(): void {
    this.closePanels();
  }
  takeOffEquip(): void {
    this.closePanels();
  }
  strengEquip(): void {
    this.closePanels();
  }
  upstarEquip(): void {
    // Unlike the three handlers above, this leaves the put-on and detail panels open.
    this.redraw();
  }

  updateRoleResonate(): void {
    drawResonanceMark(this.view, KnightEquipLogic.instance.getRoleEquip(this.roleUId));
  }

  updateGoods(): void {
    // A change of goods can alter only what is possible, not what is worn, so the marks are
    // renewed without redrawing the pieces.
    if (this.roleUId) for (const slot of EQUIP_SLOTS) this.updateEquipRed(slot);
  }

  /** Only for heroes in the road's line-up. */
  updateEquipRed(slot: (typeof EQUIP_SLOTS)[number]): void {
    const { roleUId, roleId } = this;
    const logic = KnightEquipLogic.instance;
    const worn = logic.getEquipInSlot(roleUId, slot)?.equipUId ?? '';
    // Line-up membership is tested first, so the other checks are skipped for heroes outside it.
    // After that, one reason is enough: a piece to wear or swap in, a possible star, or a possible
    // level.
    setRed(
      this.view[`m_equip${slot}`],
      muser.myData.isRoleInFormation(roleUId, mcommonConst.FORMATION_FID.TRAVEL, 0) &&
        (logic.hasEquipCanWearOrReplace(roleUId, roleId, slot) ||
          logic.equipCanStarUp(roleUId, worn) ||
          logic.equipCanStrongUp(roleUId, worn)),
    );
  }

  private closePanels(): void {
    mmodule.hideModule(ModuleName.EquipPutonModule);
    mmodule.hideModule(ModuleName.EquipDetailModule);
    this.redraw();
  }

  private redraw(): void {
    // The hub may have opened on another page.
    if (!this.roleUId) return;
    for (const slot of EQUIP_SLOTS) {
      const cell = this.view[`m_equip${slot}`];
      // The slot is made transparent rather than removed, which is why _onClickEquipItem tests
      // isKnown for itself.
      cell.alpha = this.isKnown ? 1 : 0;
      drawEquipSlot(cell, slot, this.roleId, KnightEquipLogic.instance.getEquipInSlot(this.roleUId, slot));
      this.updateEquipRed(slot);
    }
    this.updateRoleResonate();
  }

  private _onClickEquipItem(posType: number): void {
    const { roleUId, roleId } = this;
    const logic = KnightEquipLogic.instance;
    if (!this.isKnown) return;
    const piece = logic.getEquipInSlot(roleUId, posType);
    // The worn piece is tested before the slot type, so a filled EXCLUSIVE slot still opens its
    // details; only an empty one gives the toast.
    if (piece) mmodule.showGuiModule(ModuleName.EquipDetailModule, { equipUId: piece.equipUId, roleUId });
    else if (posType === POS_TYPE.EXCLUSIVE) mpopupUtil.toast('暂未解锁');
    else mmodule.showGuiModule(ModuleName.EquipPutonModule, { posType, roleUId, roleId });
  }

  private equipAll(): void {
    if (!this.isKnown) return;
    const equipUIds = KnightEquipLogic.instance.getOneKeyEquip(this.roleUId);
    // An empty selection sends no request and shows a toast instead.
    if (equipUIds.length) mknightEquipProto.putOnEquipReq(this.roleUId, equipUIds);
    else mpopupUtil.toast('当前没有可一键穿戴的装备');
  }
}

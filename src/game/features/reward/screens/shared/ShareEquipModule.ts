/*
 * Shows the details of one piece of equipment from the few values the opener passes. The binder
 * turns them into an EquipInfo, so the drawing code for worn equipment can be used as it is.
 * update sets the row and that info first, because the sheet, the detail cell and the discussion
 * button all read them. A piece without a row closes the module.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { CompEquipDetailGui } from '#src/gen/gui/Common';
import { KnightEquipDetailUIGui } from '#src/gen/gui/Knight';
import type { EquipInfo } from '#src/gen/messages';
import { EQUIP_DETAIL_TYPE, EquipDetailModel } from '#src/game/bases/heroes/EquipDetailModel';
import { drawEquipSheet } from '#src/game/bases/heroes/equipViews';
import type { Row } from '#src/game/config/GameCfg';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';

/** A piece of equipment that another player's hero wears. */
@fClass('ShareEquipModule')
export class ShareEquipModule extends CompPanelUIBase<KnightEquipDetailUIGui, OpenData<'ShareEquipModule'>> {
  override guiCls = KnightEquipDetailUIGui;
  override binderCls = ShareEquipBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('ShareEquipBinder')
class ShareEquipBinder extends FViewBinder<ShareEquipModule> {
  private equipCfg: Row<'equipment'> | null = null;
  /**
   * Filled by _reloadCfg, which must run before anything is drawn.
   */
  private _equipInfo!: EquipInfo;
  private readonly detail = new EquipDetailModel();

  override initViews(): void {
    const gui = this.guiComp;
    gui.m_observeState.selectedPage = 'yes';
    gui.m_groupTipDesc.visible = gui.m_msLabel.visible = false;
    gui.m_list.itemRenderer = (_, cell) => this.drawDetail(cell);
  }

  override addEvents(): void {
    this.guiComp.m_disscussBtn.onClick(() => {
      // Read at the moment of the tap, so the handler set once follows the piece now shown. The
      // row is expected to be there, because update hides the module when there is none.
      const { EquipID, EquipName } = this.equipCfg!;
      DisscussLogic.instance.showDisscuss(EquipID, EquipName, mdisscussConst.DISSCUSS_FUNCTION_ID.EQUIP);
    });
  }

  /**
   * Takes the info when the cell is drawn and not when the renderer is set, so a later piece needs
   * no new renderer.
   */
  private drawDetail(cell: CompEquipDetailGui): void {
    const data = { extData: this._equipInfo, itemId: this._equipInfo.equipId };
    this.detail.comUpDate(cell, data, this.guiComp.m_list, EQUIP_DETAIL_TYPE.WORN);
  }

  private _reloadCfg(): void {
    const { cfgId, slv, exp, star, fight } = this.moduleData.info;
    this.equipCfg = KnightEquipCfg.getEquipmentCfg(cfgId);
    // Gives cfgId and slv the names used in the message, equipId and sLv.
    this._equipInfo = { equipUId: '', equipId: cfgId, exp, fight, sLv: slv, star, upStarRate: 0 };
  }

  override update(): void {
    this._reloadCfg();
    // The row is null for an unknown id, and the steps below read its fields.
    if (!this.equipCfg) return this.module.hide();
    this.initEquipBaseInfo(this.equipCfg);
    ChatUtils.updateItemDiscuss(this.equipCfg.EquipID, this.guiComp.m_disscussBtn);
  }

  private initEquipBaseInfo(equip: Row<'equipment'>): void {
    const gui = this.guiComp;
    const kind = KnightEquipCfg.getEquipWeaponTypeCfg(equip.WeaponType);
    drawEquipSheet(gui, equip, this._equipInfo);
    // The level goes in first and the type's name second. A weapon type without a row passes
    // undefined as the name.
    gui.m_lblRoleLocation.text = mstring.replaceString(this.mLang.EQUIP.EQ_TYPE, equip.EquipLv, kind?.TypeName);
  }
}

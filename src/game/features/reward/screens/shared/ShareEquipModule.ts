import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { CompEquipDetailGui } from '#src/gen/gui/Common';
import { KnightEquipDetailUIGui } from '#src/gen/gui/Knight';
import type { EquipInfo } from '#src/gen/messages';
import { EQUIP_DETAIL_TYPE, EquipDetailModel } from '#src/game/bases/EquipDetailModel';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';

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
  private _equipInfo!: EquipInfo;
  private _EquipModule: EquipDetailModel | null = null;

  override initViews(): void {
    const gui = this.guiComp;
    gui.m_observeState.selectedPage = 'yes';
    gui.m_groupTipDesc.visible = gui.m_msLabel.visible = false;
    gui.m_equipItem.closeItemPreview();
    gui.m_list.itemRenderer = (_, detail) => this.listItemRenderer(detail);
  }

  override addEvents(): void {
    this.guiComp.m_disscussBtn.onClick(() => {
      const { EquipID, EquipName } = this.equipCfg!;
      DisscussLogic.instance.showDisscuss(EquipID, EquipName, mdisscussConst.DISSCUSS_FUNCTION_ID.EQUIP);
    });
  }

  private listItemRenderer(detail: CompEquipDetailGui): void {
    const data = { extData: this._equipInfo, itemId: this._equipInfo.equipId };
    if (this._EquipModule) this._EquipModule.comUpDate(detail, data, this.guiComp.m_list, EQUIP_DETAIL_TYPE.WORN);
    else this._EquipModule = new EquipDetailModel(detail, data, this.guiComp.m_list, EQUIP_DETAIL_TYPE.WORN);
  }

  private _reloadCfg(): void {
    const { cfgId, slv, exp, star, fight } = this.moduleData.info;
    this.equipCfg = KnightEquipCfg.getEquipmentCfg(cfgId);
    this._equipInfo = { equipUId: '', equipId: cfgId, exp, fight, sLv: slv, star, upStarRate: 0 };
  }

  override update(): void {
    this._reloadCfg();
    if (!this.equipCfg) return this.module.hide();
    this.initEquipBaseInfo(this.equipCfg);
    ChatUtils.updateItemDiscuss(this.equipCfg.EquipID, this.guiComp.m_disscussBtn);
  }

  private initEquipBaseInfo(equip: Row<'equipment'>): void {
    const gui = this.guiComp;
    const { EquipLv, EquipQuality, EffectSuit } = equip;
    const { star, fight } = this._equipInfo;
    const kind = KnightEquipCfg.getEquipWeaponTypeCfg(equip.WeaponType);
    const hasPlainEffect =
      !!EffectSuit && KnightEquipCfg.getEquipEffectCfg(EffectSuit)?.some(row => !row.StarLv && !row.EvolutionLv);
    gui.m_tipName.text = equip.EquipName;
    gui.m_tipName.color = mcommonConst.QUALITY_COLOR[EquipQuality]!;
    gui.m_lblRoleLocation.text = mstring.replaceString(this.mLang.EQUIP.EQ_TYPE, EquipLv, kind?.TypeName);
    if (kind) showIcon(kind.TypeIcon, gui.m_loaderIconType);
    gui.m_fightEquip.text = String(fight);
    gui.m_smtxet.text = equip.Desc;
    mitemUtil.setItemInfo(gui.m_equipItem, equip.EquipID, 0, false, true, { ...this._equipInfo });
    gui.m_noatter.selectedPage = hasPlainEffect ? 'yes' : 'no';
    gui.m_isMaxStar.selectedPage = KnightEquipCfg.equipCanUpStar(EquipLv, star, equip.EquipPosition, EquipQuality)
      ? 'no'
      : 'yes';
    gui.m_isuplv.selectedPage =
      equip.EvolutionEquipID && KnightEquipCfg.getEquipEvolution(EquipLv, equip) ? 'yes' : 'no';
    gui.m_list.reset();
    gui.m_list.numItems = 1;
  }
}

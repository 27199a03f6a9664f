/*
 * Shows one worn piece and leads to the screens that swap, strengthen, star up or reforge it.
 * Opening runs update, which finds the wearer and calls showPiece; that stores the piece and its
 * config row in fields which the button handlers read later. The arrows go through showPiece
 * again, so every button acts on the piece now in view. Leaving for another screen always hides
 * this one first.
 */
import { fClass, FViewBinder, mmodule, mtrace, type OpenData } from '#src/framework';
import { EQUIP_DETAIL_TYPE, EquipDetailModel } from '#src/game/bases/heroes/EquipDetailModel';
import { drawEquipSheet } from '#src/game/bases/heroes/equipViews';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { CompEquipDetailGui } from '#src/gen/gui/Common';
import { KnightEquipDetailUIGui } from '#src/gen/gui/Knight';
import { KnightEquipCfg } from '../../KnightEquipCfg';
import { mknightEquipConst } from '../../KnightEquipConst';
import { KnightEquipLogic, type WornEquip } from '../../KnightEquipLogic';

/** One worn piece, and the ways to improve it. */
@fClass('EquipDetailModule')
export class EquipDetailModule extends CompPanelUIBase<KnightEquipDetailUIGui, OpenData<'EquipDetailModule'>> {
  override guiCls = KnightEquipDetailUIGui;
  override binderCls = EquipDetailBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('EquipDetailBinder')
class EquipDetailBinder extends FViewBinder<EquipDetailModule> {
  /** The wearer, for effects that work only for some heroes. */
  roleCfg: Row<'role'> | null = null;

  /**
   * Set together by showPiece and by nothing else, so showPiece must have run before a handler or
   * a list cell reads them.
   */
  private piece!: WornEquip;
  private equipCfg!: Row<'equipment'>;
  private readonly detail = new EquipDetailModel();

  /**
   * A getter, so that after a step with the arrows the next screen gets the piece in view and not
   * the one this screen was opened with.
   */
  private get ids(): OpenData<'EquipStrongModule'> {
    return { roleUId: this.moduleData.roleUId, equipUId: this.piece.equipUId };
  }

  /**
   * Read afresh on each use. A hero without equipment data gives an empty list, which also hides
   * the arrows.
   */
  private get wornIds(): readonly string[] {
    return KnightEquipLogic.instance.getRoleEquip(this.moduleData.roleUId)?.list ?? [];
  }

  override initViews(): void {
    this.guiComp.m_list.itemRenderer = (_, cell) => this.drawDetail(cell);
  }

  override updateLang(): void {
    const { m_unfixBtn, m_upStrongBtn, m_upStarBtn } = this.guiComp;
    m_unfixBtn.title = this.mLang.EQUIP.TI_HUAN;
    m_upStrongBtn.title = this.mLang.EQUIP.QIANG_HUA;
    m_upStarBtn.title = this.mLang.EQUIP.SHEN_XING;
  }

  override addEvents(): void {
    const view = this.guiComp;
    view.m_btnLast.onClick(() => this.updateArrow(-1));
    view.m_btnNext.onClick(() => this.updateArrow(1));
    // The slot goes along with the ids because the next screen searches for candidates by slot.
    view.m_unfixBtn.onClick(() =>
      this.leaveFor(ModuleName.EquipPutonModule, { ...this.ids, posType: this.piece.posId }),
    );
    view.m_upStrongBtn.onClick(() => this.leaveFor(ModuleName.EquipStrongModule, this.ids));
    view.m_upStarBtn.onClick(() => this.openStars());
    view.m_replaceBtn.onClick(() => this.openForge());
    // The description is looked up at the click, so it fits the piece in view. showPiece hides the
    // group again, or the text of the former piece would stay on screen.
    view.m_loaderIBgType.onClick(() => {
      view.m_lblDesc.text = KnightEquipCfg.getEquipWeaponTypeCfg(this.equipCfg.WeaponType)?.TypeDec ?? '';
      view.m_groupTipDesc.visible = true;
      view.m_tipAnim.play();
    });
    view.m_disscussBtn.onClick(() => {
      const { EquipID, EquipName } = this.equipCfg;
      DisscussLogic.instance.showDisscuss(EquipID, EquipName, mdisscussConst.DISSCUSS_FUNCTION_ID.EQUIP);
    });
  }

  /**
   * The arrows need at least two worn pieces. The wearer's row must be set before showPiece, which
   * reads its RoleID for the red dot of the swap button.
   */
  override update({ roleUId, equipUId }: OpenData<'EquipDetailModule'>): void {
    const { m_btnLast, m_btnNext } = this.guiComp;
    m_btnLast.visible = m_btnNext.visible = this.wornIds.length > 1;
    this.roleCfg = RoleCfg.getRoleCfgByRoleUId(roleUId);
    this.showPiece(equipUId);
  }

  private showPiece(equipUId: string): void {
    const view = this.guiComp;
    const logic = KnightEquipLogic.instance;
    const { roleUId } = this.moduleData;
    // The open data follows the arrows, so it names the piece in view as well.
    this.moduleData.equipUId = equipUId;
    // The piece has to be worn by this hero: the next line reads its equipId without a check.
    const piece = (this.piece = logic.getEquipInfo(roleUId, equipUId)!);
    const equip = (this.equipCfg = KnightEquipCfg.getEquipmentCfg(piece.equipId)!);
    const mayEvolve = logic.isEquipLv(view.m_msLabel);
    // Comes before the lines that read m_isuplv and m_isMaxStar, since this class never sets those
    // pages itself.
    drawEquipSheet(view, equip, piece);
    view.m_groupTipDesc.visible = false;
    view.m_lblRoleLocation.text = KnightEquipCfg.getEquipWeaponTypeCfg(equip.WeaponType)?.TypeName ?? '';
    view.m_disscussBtn.visible = equip.IsComment === mdisscussConst.ISCOMMENT_FLAG;
    view.m_replaceBtn.setUnlock(mayEvolve);
    // The label shows only while evolution is still locked and the m_isuplv page says yes;
    // otherwise it stays hidden.
    view.m_msLabel.visible = !mayEvolve && view.m_isuplv.selectedPage === 'yes';
    view.m_unfixBtn.setRed(logic.hasHighFightEquip(this.roleCfg!.RoleID, piece.posId, piece.fight));
    view.m_upStrongBtn.setRed(logic.equipCanStrongUp(roleUId, equipUId));
    view.m_upStarBtn.setRed(logic.equipCanStarUp(roleUId, equipUId));
    // The star button copies the page of m_isMaxStar, so it looks ashen exactly when openStars
    // would answer that the highest star is reached.
    view.m_upStarBtn.m_isAsh.selectedPage = view.m_isMaxStar.selectedPage;
  }

  /**
   * The cell receives the binder itself as `that`, which is how the drawing code can get at the
   * public roleCfg.
   */
  private drawDetail(cell: CompEquipDetailGui): void {
    const data = { extData: this.piece, itemId: this.piece.equipId, that: this };
    this.detail.comUpDate(cell, data, this.guiComp.m_list, EQUIP_DETAIL_TYPE.WORN);
  }

  /**
   * Steps around in a ring. With four pieces, a step of -1 from index 0 gives -1 % 4 = -1, and
   * at(-1) is the last piece; a step of 1 from index 3 gives 4 % 4 = 0, the first. A piece that is
   * no longer in the worn list is logged, and the view stays as it is.
   */
  private updateArrow(step: number): void {
    const ids = this.wornIds;
    const index = ids.indexOf(this.piece.equipUId);
    if (index < 0) mtrace.error('updateArrow not find equip!!!');
    else this.showPiece(ids.at((index + step) % ids.length)!);
  }

  /**
   * Two conditions, each with its own message: first the general unlock, then the hero's breakLv
   * against the stage that the evolved piece asks for. The second looks at EvolutionEquipID and
   * not at the present piece, because the hero would be wearing the result.
   */
  private openForge(): void {
    const logic = KnightEquipLogic.instance;
    const { breakLv } = muser.myData.getRoleInfoByRoleUId(this.moduleData.roleUId)!;
    if (!logic.isEquipLv()) mpopupUtil.toast('请大侠提升声望等级');
    else if (breakLv < logic.getStageToWear(this.equipCfg.EvolutionEquipID))
      mpopupUtil.toast('侠客等阶不足，卸下再锻造吧');
    else this.leaveFor(ModuleName.TreasureMapEquipModule, { ...this.ids, isAscension: true });
  }

  /**
   * A piece without a row of limits counts as having 0 stars at most. The highest star is read
   * from the page on view, not computed again.
   */
  private openStars(): void {
    const most = KnightEquipCfg.getEquipLvMaxCfg(this.piece.equipId)?.StarLvMax ?? 0;
    if (most <= mknightEquipConst.NO_STAR_LV_MAX) mpopupUtil.toast('装备等级低，无法升星');
    else if (this.guiComp.m_isMaxStar.selectedPage === 'yes') mpopupUtil.toast('当前装备已到最高星级');
    else this.leaveFor(ModuleName.EquipUpStarModule, this.ids);
  }

  /**
   * The parameter types tie the screen's name to its own open data, so a wrong pair fails to
   * compile. Arguments such as `this.ids` are evaluated by the caller, before the hiding.
   */
  private leaveFor<Name extends string>(...screen: Parameters<typeof mmodule.showGuiModule<Name>>): void {
    this.module.hide();
    mmodule.showGuiModule(...screen);
  }
}

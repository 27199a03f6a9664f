/*
 * Lets the player pick one hero as the prayer target. The heads on offer come from the prayer
 * reward rows, and a tap on one travels through the callback given to RecruitRoleModel into
 * `choose`, which keeps the id and redraws the large slot. Neither RecruitLogic nor the server
 * hears of the pick before `save`, so leaving by the cancel button drops it. Each `update` starts
 * again from the stored target and passes the same id to the head list, so that slot and list
 * agree.
 */
import { fClass, FViewBinder, mlang } from '#src/framework';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { RecruitPropModuleUIGui } from '#src/gen/gui/Recruit';
import { RecruitCfg } from '../RecruitCfg';
import { RecruitLogic } from '../RecruitLogic';
import { mrecruitProto } from '../RecruitProto';
import { RecruitRoleModel } from './RecruitRoleModel';

const FIGURE_SCALE = 0.9;

/** Chooses the hero to pray for. */
@fClass('RecruitPropModule')
export class RecruitPropModule extends CompFullUIBase<RecruitPropModuleUIGui> {
  override guiCls = RecruitPropModuleUIGui;
  override binderCls = RecruitPropBinder;
}

@fClass('RecruitPropBinder')
class RecruitPropBinder extends FViewBinder<RecruitPropModule> {
  /** The choice until it is saved. */
  private jhlRoleId = 0;
  private recruitRoleModel!: RecruitRoleModel;

  override initViews(): void {
    const { m_comFaction, m_headView } = this.guiComp;
    this.recruitRoleModel = new RecruitRoleModel(m_comFaction, m_headView, targetsByCamp());
    this.recruitRoleModel.setHeadEmptyText(mlang.text('TOAST').NOT_DATA);
    this.recruitRoleModel.init(({ roleId }) => this.choose(roleId));
  }

  override addEvents(): void {
    this.guiComp.m_saveBtn.onClick(this.save, this);
    this.module.leaveBy(this.guiComp.m_cancelBtn);
    this.listen(muser.myData, muser.USER_DATA_EVENT.ROLE_INFO_UPDATE, () => this.recruitRoleModel.updateHeadCells());
  }

  override update(): void {
    const { jhlRoleId } = RecruitLogic.instance;
    // A stored target counts only while `isJhltCamp()` holds. Otherwise the slot starts at 0,
    // which shows the add icon instead of a figure.
    this.choose(RecruitLogic.instance.isJhltCamp() ? jhlRoleId : 0);
    this.recruitRoleModel.resetView(this.jhlRoleId);
  }

  private choose(roleId: number): void {
    const { m_addIcon, m_compHead } = this.guiComp.m_addBtn;
    this.jhlRoleId = roleId;
    m_addIcon.visible = !roleId;
    m_compHead.visible = !!roleId;
    // With 0 there is no hero to draw; a figure from before stays loaded but is hidden by the line
    // above.
    if (!roleId) return;
    RecruitLogic.instance.updateSpine(this.module, roleId, m_compHead.m_3dIcon, 'FightBody', FIGURE_SCALE);
    m_compHead.m_nameLabel.text = RoleCfg.getRole(roleId)?.RoleName ?? '';
    mroleUtil.setRoleFactionIcon(roleId, m_compHead.m_loaderFaction);
  }

  private save(): void {
    RecruitLogic.instance.updateJHLRoleId(this.jhlRoleId);
    mrecruitProto.saveJHL(this.jhlRoleId);
    this.module.hide();
  }
}

/** Camp by camp, the barred one last. */
function targetsByCamp(): { roleId: number }[] {
  // The Set drops repeats, since a hero named by two reward rows would otherwise get two heads.
  const ids = new Set(Object.values(RecruitCfg.getPrayerTargets() ?? {}).map(row => row.RoleID));
  const { camp } = RoleCfg.classifyRoleByFactionAndCamp([...ids].map(roleId => ({ roleId })));
  // The default covers a target list without heroes of the barred camp.
  const { [RecruitLogic.instance.getBarredCamp()]: barred = [], ...others } = camp;
  return [...Object.values(others).flat(), ...barred];
}

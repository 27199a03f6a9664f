/*
 * Fills the head list of the prayer target screen and keeps track of which head is marked. A tap
 * on a free head stores the id, redraws the cells and then hands the target to the callback from
 * `init`; a tap on a locked one only shows a message. The owner calls `resetView` on each opening,
 * so that mark and barred camp are up to date.
 */
import { fClass, mlang, mstring } from '#src/framework';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CommonFilterRole, type FilterView, type HeadView } from '#src/game/lineup/CommonFilterRole';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { RecruitHeadCellGui } from '#src/gen/gui/Recruit';
import { mrecruitConst } from '../RecruitConst';
import { RecruitLogic } from '../RecruitLogic';

const { ITEM_NO, ITEM_LOCKING, ITEM_SELECTED } = mrecruitConst.ITEM_SELECTED_TYPE;

interface Target {
  roleId: number;
  breakLv?: number;
}

/** The heads to choose a prayer target from. Those of the barred camp are locked. */
@fClass('RecruitRoleModel')
export class RecruitRoleModel extends CommonFilterRole<Target> {
  private notCampId = RecruitLogic.instance.getBarredCamp();
  /** Kept by hero and not by cell, because cells are reused when the list scrolls or is filtered. */
  private pickedId = 0;
  /**
   * Does nothing until `init` sets the real one, so a tap before that can't fail.
   */
  private onPick: (target: Target) => void = () => {};

  constructor(filter: FilterView, heads: HeadView, targets: Target[]) {
    super(filter, heads, []); // cells can be drawn only once this class has its fields
    this.setRoleList(targets);
  }

  init(onPick: (target: Target) => void): void {
    this.onPick = onPick;
    this.updateHeadCells();
  }

  resetView(pickedId = 0): void {
    // Read again because the barred camp may have changed since this object was built.
    this.notCampId = RecruitLogic.instance.getBarredCamp();
    this.pickedId = pickedId;
    this.initHeadCells();
  }

  override initCellInfo(cell: RecruitHeadCellGui, target: Target): void {
    const { roleId, breakLv } = target;
    const head = cell.m_compHead;
    // The player's own break level comes first; the target's `breakLv` is used only where there is
    // none.
    mroleUtil.setRoleHeadInfo(head, roleId, -1, false, RecruitLogic.instance.getOwnBreakLv(roleId) ?? breakLv);
    head.m_groupLevel.visible = false;
    head.m_lblLevel.text = mstring.replaceString(mlang.text('ROLE_FILTER').ORDER, RoleCfg.getRole(roleId)?.InitLayerID);
    const freePage = roleId === this.pickedId ? ITEM_SELECTED : ITEM_NO;
    // Locked wins over selected, so a stored pick from the barred camp shows as locked.
    cell.m_inQueue.selectedPage = this.isLocked(target) ? ITEM_LOCKING : freePage;
  }

  override onClickHeadCell(_cell: RecruitHeadCellGui, target: Target): void {
    if (this.isLocked(target)) {
      const { CAMP_EVIL_HEAD_TIP, CAMP_JUSTICE_HEAD_TIP } = mlang.text('RECRUIT');
      // The message follows the player's side, which is the opposite of the barred one: JUSTICE
      // barred means an evil player.
      const isEvilPlayer = this.notCampId === mrecruitConst.RECRUIT_CAMP_TYPE.JUSTICE;
      return mpopupUtil.toast(isEvilPlayer ? CAMP_EVIL_HEAD_TIP : CAMP_JUSTICE_HEAD_TIP);
    }
    this.pickedId = target.roleId;
    this.updateHeadCells();
    this.onPick(target);
  }

  private isLocked({ roleId }: Target): boolean {
    return RoleCfg.getRoleFactionByRoleId(roleId)?.CampID === this.notCampId;
  }
}

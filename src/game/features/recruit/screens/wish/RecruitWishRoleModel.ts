/*
 * Offers the heroes of one camp as a filterable grid of heads and hands each tapped hero to the
 * callback given to `init`. The camp and the ids in `extraNotRoleIds` are set from outside, and
 * `initCellInfo` reads those ids whenever a head is drawn. Whoever changes them has to redraw the
 * heads afterwards, as `updateCompletedRoles` does in one step.
 */
import { fClass } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CommonFilterRole, type FilterView, type HeadView } from '#src/game/lineup/CommonFilterRole';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { CompBtnCampGui } from '#src/gen/gui/Common';
import type { RecruitWishItemHeadCellGui } from '#src/gen/gui/Recruit';
import { mrecruitConst } from '../../RecruitConst';
import { RecruitLogic } from '../../RecruitLogic';
import { drawDoneTag } from './wishMarks';

const { ITEM_NO, ITEM_SELECTED } = mrecruitConst.ITEM_SELECTED_TYPE;

interface Entry {
  roleId: number;
}

/** The heroes of one camp that may be wished for. A cell's marks follow from its hero alone. */
@fClass('RecruitWishRoleModel')
export class RecruitWishRoleModel extends CommonFilterRole<Entry> {
  /**
   * 0 means that no camp has been chosen yet, and the getter then falls back to the player's
   * default camp.
   */
  private camp = 0;
  /** The heroes in the camp's working list. */
  private extraNotRoleIds: number[] = [];
  private onPick: (entry: Entry) => void = () => {};

  constructor(filter: FilterView, heads: HeadView, pool: Entry[]) {
    super(filter, heads, []); // cells can be drawn only once this class has its fields
    this.setRoleList(pool);
  }

  get curSelectCampType(): number {
    return this.camp || RecruitLogic.instance.getWishRoleDefaultCamp();
  }
  /**
   * Redraws the tab as well, so the tab and the camp cannot drift apart.
   */
  set curSelectCampType(camp: number) {
    this.camp = camp;
    this.initListCamp();
  }

  /**
   * Also empties the marked ids, so they have to be set again after this call.
   */
  init(onPick: (entry: Entry) => void): void {
    this.onPick = onPick;
    this.extraNotRoleIds = [];
    this.updateHeadCells();
  }

  resetView(): void {
    this.initHeadCells();
  }

  /**
   * Keeps a copy, so later changes to the caller's array do not alter the marks.
   */
  setExtraNotRoleIds(roleIds: readonly number[]): void {
    this.extraNotRoleIds = [...roleIds];
  }
  isInExtraNotRoleIds(roleId: number): boolean {
    return this.extraNotRoleIds.includes(roleId);
  }

  updateCompletedRoles(): void {
    this.setExtraNotRoleIds(RecruitLogic.instance.getRolesInWishList(this.curSelectCampType));
    this.updateHeadCells();
  }

  /** A single tab, for the camp of the selected slot. */
  override initListCamp(): void {
    const camp = this.curSelectCampType;
    this.aCampList = [String(camp)];
    // The tab exists only once the list has its one item, so this must precede `getChildAt`.
    this.listCamp.numItems = 1;
    const tab = this.listCamp.getChildAt(0) as CompBtnCampGui;
    tab.text = RoleCfg.getCamp(camp)?.[0]?.CampDesc ?? '';
    tab.grayed = true;
    tab.setClick(() => this.onClickCamp(camp), this, 0, SoundId.PAGE);
  }

  override onClickCamp(camp: number): void {
    this.setSelectCampId(camp, false);
    this.setFactionListState(true);
  }

  /**
   * Sets each state outright, whatever the cell showed before. The queue mark follows the return
   * value of `drawDoneTag`, so a hero at full level or already completed gets it too, even when he
   * is not in the wish list.
   */
  override initCellInfo(cell: RecruitWishItemHeadCellGui, { roleId }: Entry): void {
    const { m_compHead, m_inQueue } = cell.m_head;
    mroleUtil.setRoleHeadInfo(m_compHead, roleId, -1, false, RecruitLogic.instance.getOwnBreakLv(roleId));
    m_compHead.m_groupLevel.visible = false;
    cell.m_selectState.selectedPage = ITEM_SELECTED;
    cell.m_removeState.selectedPage = 'no';
    m_inQueue.selectedPage = drawDoneTag(cell, roleId, this.isInExtraNotRoleIds(roleId)) ? ITEM_SELECTED : ITEM_NO;
  }

  override onClickHeadCell(_cell: RecruitWishItemHeadCellGui, entry: Entry): void {
    this.onPick(entry);
  }
}

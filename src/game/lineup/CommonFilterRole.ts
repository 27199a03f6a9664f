/*
 * Narrows a list of heroes by camp tab, faction row and optional limits, sorts it and shows it as
 * heads. A new list or limit passes through `updateRoleListByLimit`, which filters, groups by camp
 * and faction, and then shows the group of the current selection; taps only switch between groups
 * already made. `showGroup` sorts a group when it is first needed and stores it in
 * `aRoleInfoList`, which the head rows, lookups and head taps all index. The faction row is worked
 * out separately from the selected camp and whether the row is open, and its height pushes the
 * heads down.
 */
import { fClass, marray, mlang, mstring, mtrace } from '#src/framework';
import type {
  CompBtnCampGui,
  CompBtnFactionGui,
  CompEmptyTipGui,
  CompFilterFactionGui,
  CompHeadCellGui,
} from '#src/gen/gui/Common';
import { UI_EVENT, type UiComponent, type UiController, type UiList, type UiObject, UiTween } from '#src/uikit';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';

/** A hero that the filter can list. The optional fields are needed only for drawing, finding and sorting. */
export interface FilterHero {
  /**
   * Either this or `RoleID` has to be set, since `idOf` reads whichever is there.
   */
  roleId?: number;
  RoleID?: number;
  roleUId?: string;
  level?: number;
  breakLv?: number;
  fight?: number;
}

export type FilterView = UiComponent &
  Pick<CompFilterFactionGui, 'm_hasFaction' | 'm_listFaction' | 'm_btnArrow' | 'm_listCamp'> & {
    m_iconListBg?: UiObject;
  };
/** The list of heads; the screen defines its rows. */
export interface HeadView {
  m_headHasRole: UiController<'yes' | 'no'>;
  m_empty: UiObject & Pick<CompEmptyTipGui, 'm_rich'>;
  m_listHead: HeadList;
}
/** Its rows are of any kind. */
export type HeadList = UiList<never>;

type HeadCell = Pick<CompHeadCellGui, 'm_maskState' | 'm_ctrlTeam' | 'm_lblTeam'>;
type YesNo = 'yes' | 'no';
/**
 * Keyed first by kind, then by camp id or faction id, so the same number can stand for a camp and
 * a faction without a clash.
 */
type Groups<T> = Record<'camp' | 'faction', Record<number, T>>;

const { ROLE_CAMPID } = mcommonConst;
const FOLD_SECONDS = 0.2;

/** Heroes to choose from, by camp and faction. Users replace how heads are drawn and what a tap does. */
@fClass('CommonFilterRole')
export class CommonFilterRole<Hero extends FilterHero = RoleInfo> {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  listCamp: UiList<CompBtnCampGui>;
  listFaction: UiList<CompBtnFactionGui>;
  listHead: HeadList | null;

  /** Camps in the order of their tabs, all of them first. */
  aCampList: string[] = ['0', ...Object.keys(RoleCfg.getCamp() ?? {})];
  nSelCampId: number = ROLE_CAMPID.ALL;
  nSelFactionId: number | null = null;
  /**
   * Faction rows by camp id, filled when a camp's row is first opened. They are already cut down
   * by the limit, so a change of limit has to empty this.
   */
  mCampFactionList: Record<number, Row<'role_factions'>[]> = {};
  /**
   * The camps are derived from the factions and decide which tabs may be chosen.
   */
  mLimitFactions: { faction: Set<number>; camp: Set<number> } | null = null;
  mLimitRole: Set<number> | null = null;

  aAllRoleList: Hero[] = [];
  mRoleListFilter: Groups<Hero[]> = { camp: {}, faction: {} };
  /** Groups that have been sorted since they were made. */
  mRoleListSortPower: Groups<boolean> = { camp: {}, faction: {} };
  /** Those shown. */
  aRoleInfoList: Hero[] = [];
  aFactionList: Row<'role_factions'>[] = [];

  /** Without a list of heads, the caller draws the heroes itself. */
  constructor(
    public compFaction: FilterView,
    public compHead: HeadView | null,
    roles: Hero[],
    public bSortPower = false,
    public bOnlyRoleUid = false,
    public bSortInFormation = false,
  ) {
    this.listCamp = compFaction.m_listCamp;
    this.listFaction = compFaction.m_listFaction;
    this.listHead = compHead?.m_listHead ?? null;
    // Rows in view are the only ones with a child object, so child indexes and item indexes differ
    // once the list is scrolled and have to be converted.
    this.listFaction.setVirtual();
    compFaction.m_iconListBg?.addRelation(this.listFaction, 'bottomExt-bottom');
    this.listFaction.itemRenderer = (index, item) => this.renderFactionItem(index, item);
    if (compHead && this.listHead) {
      // Heads make room for the factions.
      this.listHead.addRelation(this.listFaction, 'topExt-bottom');
      compHead.m_empty.addRelation(this.listFaction, 'middle-middle');
      this.setHeadEmptyText(mlang.text('BATTLE').EMPTY);
      this.listHead.setVirtual();
      this.listHead.itemRenderer = (index, cell: UiObject) => this.renderHeroHeadItem(index, cell);
    }
    this.initListCamp();
    this.initTouch();
    // Draws at once, while still in the constructor: a subclass's overrides run here before its
    // own field initialisers have.
    this.setRoleList(roles);
    this.setFactionListState(false);
  }

  // ---- who is offered ----

  enableListHeadTouch(enable: boolean): void {
    if (this.listHead) this.listHead.touchable = enable;
  }

  setRoleList(roles: Hero[], scrollTop = true): void {
    // The array is kept, not copied. With no limit set, the filters return it as it is, and
    // sorting by power alone then reorders the caller's array in place.
    this.aAllRoleList = roles;
    this.updateRoleListByLimit(scrollTop);
  }

  getRoleList(): Hero[] {
    // The live array behind the rows, not a copy; reordering it would make taps and redraws hit
    // other heroes.
    return this.aRoleInfoList;
  }
  getAllOkRoleList(): Hero[] {
    return this.aRoleInfoList;
  }
  getAllRoleList(): Hero[] {
    return this.aAllRoleList;
  }
  getRoleListCount(): number {
    return this.aRoleInfoList.length;
  }
  getFilterInfo(): Groups<Hero[]> {
    return this.mRoleListFilter;
  }
  getSelCampId(): number {
    return this.nSelCampId;
  }
  setSelCampId(camp: number): void {
    // Only stores the choice. `updateHeadCellByCampAndFaction` applies it, and a selected faction
    // still takes precedence there.
    this.nSelCampId = camp;
  }
  getSelFactionId(): number | null {
    return this.nSelFactionId;
  }
  setSelFactionId(faction: number | null): void {
    this.nSelFactionId = faction;
  }

  /** Limits the list to these factions. Without any, the limit is lifted from the next list on. */
  setLimitFactions(factions?: readonly number[] | null): void {
    this.mLimitFactions = null;
    // The cached rows were filtered by the old limit. This comes before the early return, so
    // lifting the limit drops them too.
    this.mCampFactionList = {};
    if (!factions?.length) return;
    // Factions 1 and 2 of one camp give faction {1, 2} and a camp set with a single id. A faction
    // without a config row adds no camp.
    this.mLimitFactions = {
      faction: new Set(factions),
      camp: new Set(factions.flatMap(id => RoleCfg.getRoleFactionById(id)?.CampID ?? [])),
    };
    this.initListCamp();
    this.updateRoleListByLimit();
  }

  /** Only these heroes, by config id; an empty list offers nobody. */
  setLimitRoles(roleIds?: readonly number[] | null): void {
    this.mLimitRole = null;
    // Only a missing list lifts the limit. An empty one goes on to make an empty set that admits
    // nobody, whereas `setLimitFactions` treats empty as no limit.
    if (!roleIds) return;
    this.mLimitRole = new Set(roleIds);
    this.initListCamp();
    this.updateRoleListByLimit();
  }

  filterLimitFactions(roles: Hero[]): Hero[] {
    const allowed = this.mLimitFactions?.faction;
    // A hero without a config row counts as faction 0 and so fails an ordinary limit.
    return allowed ? roles.filter(role => allowed.has(RoleCfg.getRole(idOf(role))?.FactionID ?? 0)) : roles;
  }
  filterLimitRoles(roles: Hero[]): Hero[] {
    const allowed = this.mLimitRole;
    return allowed ? roles.filter(role => allowed.has(idOf(role))) : roles;
  }

  /** Heroes removed by a limit stay removed until the next list. */
  updateRoleListByLimit(scrollTop = true): void {
    // With both limits set, a hero has to pass both.
    const allowed = this.filterLimitRoles(this.filterLimitFactions(this.aAllRoleList));
    this.aAllRoleList = this.bSortPower ? this._sortRoleList(allowed) : allowed;
    // The groups below are new, so the marks must go with them; a stale mark would make
    // `showGroup` skip the sort.
    this.mRoleListSortPower = { camp: {}, faction: {} };
    this.mRoleListFilter = RoleCfg.classifyRoleByFactionAndCamp(this.aAllRoleList);
    // The group for all camps is the full list itself, sharing one array with `aAllRoleList`.
    this.mRoleListFilter.camp[ROLE_CAMPID.ALL] = this.aAllRoleList;
    this.updateHeadCellByCampAndFaction(scrollTop);
  }

  updateHeadCellByCampAndFaction(scrollTop = true): void {
    // A new list keeps the user's choice. The faction is checked first because it is the narrower
    // one; the camp stays stored beside it.
    if (this.nSelFactionId) this.initHerosByFactionId(this.nSelFactionId, scrollTop);
    else this.setSelectCampId(this.nSelCampId, scrollTop);
  }

  setSelectCampId(camp: number, scrollTop = true): void {
    this.nSelCampId = camp;
    // Both selections must be set before `updateFactionList`, which reads the camp to pick the
    // rows and the faction to highlight one.
    this.nSelFactionId = null;
    this.listCamp.selectedIndex = this.aCampList.indexOf(String(camp));
    this.initHerosByCampId(camp, scrollTop);
    this.updateFactionList();
  }

  initHerosByCampId(camp: number, scrollTop = true): void {
    this.showGroup('camp', camp, scrollTop);
  }
  initHerosByFactionId(faction: number, scrollTop = true): void {
    this.showGroup('faction', faction, scrollTop);
  }

  private showGroup(kind: 'camp' | 'faction', id: number, scrollTop: boolean): void {
    const groups = this.mRoleListFilter[kind];
    const sorted = this.mRoleListSortPower[kind];
    // A group is sorted at most once between two lists, however often the user switches tabs. An
    // id without heroes has no group and shows an empty list.
    if (groups[id] && (this.bSortPower || this.bSortInFormation) && !sorted[id]) {
      groups[id] = this._sortRoleList(groups[id]);
      sorted[id] = true;
    }
    this.aRoleInfoList = groups[id] ?? [];
    this.initHeadCells(scrollTop);
  }

  /** The strongest first, equals as they came; before all others, where wanted, those of the story's line-up. */
  _sortRoleList(roles: Hero[]): Hero[] {
    // Sorts in place, and a missing `fight` counts as 0.
    const sort = (list: Hero[]) => list.sort((a, b) => (b.fight ?? 0) - (a.fight ?? 0));
    if (!this.bSortInFormation) return this.bSortPower ? sort(roles) : roles;
    const placed = new Set(roles.filter(role => muser.myData.isRoleInFormation(role.roleUId!)));
    // With fights 50, 90 and 70, where only the 50 is placed, the result is 50, 90, 70. This
    // builds a new array and sorts by strength even if `bSortPower` is off.
    return [...sort([...placed]), ...sort(roles.filter(role => !placed.has(role)))];
  }

  // ---- heads ----

  initHeadCells(scrollTop = true): void {
    if (!this.listHead) return;
    this.updateHeadCells();
    if (scrollTop) this.listHead.scrollPane.scrollTop();
  }

  updateHeadCells(): void {
    if (!this.compHead) return;
    // The row renderer reads `aRoleInfoList`, so that has to be in place before the count is set.
    this.compHead.m_listHead.numItems = this.getRoleListCount();
    this.compHead.m_headHasRole.selectedPage = yesNo(this.getRoleListCount());
  }

  setHeadEmptyText(text: string): void {
    if (this.compHead) this.compHead.m_empty.m_rich.text = text;
  }

  renderHeroHeadItem(index: number, cell: UiObject): void {
    this.setHeadInfo(cell, this.aRoleInfoList[index]!);
  }
  setHeadInfo(cell: UiObject | null, role: Hero): void {
    // Both first drawing and `updataRoleInfo` come through here, so replacing `initCellInfo`
    // changes both.
    if (cell) this.initCellInfo(cell, role);
    else mtrace.error('role cell invalid!!!', role.roleId);
  }
  initCellInfo(cell: UiObject, role: Hero): void {
    mroleUtil.setRoleHeadCell(cell as CompHeadCellGui, {
      roleId: idOf(role),
      level: role.level ?? 0,
      breakLv: role.breakLv,
    });
  }

  /** Redraws a changed hero, if in view. */
  updataRoleInfo(role: Hero): void {
    // Only the cell is redrawn. The object passed in does not replace the one in the list, so a
    // later redraw uses the listed one again.
    const cell = this.getCellByData(role.roleUId!);
    if (cell) this.setHeadInfo(cell, role);
  }

  getIdxByData(roleUId: string): number {
    return marray.findByProperty(this.aRoleInfoList, 'roleUId', roleUId);
  }
  /** None for heroes out of view. */
  getCellByData(roleUId: string): UiObject | null {
    const index = this.getIdxByData(roleUId);
    // The item index is turned into a child index because only part of a virtual list has cells.
    // No match, no list and no cell all end as null.
    return (index >= 0 && this.listHead?.getChildAt(this.listHead.itemIndexToChildIndex(index))) || null;
  }

  setCellMaskStateById(roleUId: string, page: YesNo): void {
    // The state is set on the cell alone and is not remembered for the hero. For a hero out of
    // view the cell is null and nothing happens.
    this.setCellMaskState(this.getCellByData(roleUId), page);
  }
  setCellTeamStateById(roleUId: string, page: YesNo, teamIdx: number): void {
    this.setCellTeamState(this.getCellByData(roleUId), page, teamIdx);
  }
  setCellMaskState(cell: UiObject | null, page: YesNo): void {
    this.setCellCtrlState(cell, 'm_maskState', page);
  }
  setCellTeamState(cell: UiObject | null, page: YesNo, teamIdx: number): void {
    this.setCellCtrlState(cell, 'm_ctrlTeam', page);
    // A negative index switches the page but leaves the label as it was.
    if (cell && page === 'yes' && teamIdx >= 0) this.setCellTeamIdx(cell, teamIdx);
  }
  setCellTeamIdx(cell: UiObject, teamIdx: number): void {
    // Teams are counted from 0 in code and from 1 on screen: index 0 is shown as 1.
    (cell as unknown as HeadCell).m_lblTeam.text = mstring.replaceString(
      mlang.text('ROLE_FILTER').IN_TEAM,
      teamIdx + 1,
    );
  }
  setCellCtrlState(cell: UiObject | null, controller: 'm_maskState' | 'm_ctrlTeam', page: YesNo): void {
    if (cell) (cell as unknown as HeadCell)[controller].selectedPage = page;
  }

  // ---- camps and factions ----

  initListCamp(): void {
    const { COMP_ALL } = mlang.text('ROLE_FILTER');
    // This order must match `aCampList`, because a tab is labelled by its position here but
    // selected by its position there.
    const camps = [ROLE_CAMPID.ALL, ROLE_CAMPID.HONEST, ROLE_CAMPID.EVIL, ROLE_CAMPID.NEUTRAL, ROLE_CAMPID.QUNHAO];
    camps.forEach((camp, index) => {
      const tab = this.listCamp.getChildAt(index) as CompBtnCampGui | undefined;
      // A view may have fewer tabs than there are camps.
      if (!tab) return;
      // A camp has no row of its own; its name is read from the first of its factions.
      tab.text = camp === ROLE_CAMPID.ALL ? COMP_ALL : (RoleCfg.getCamp(camp)?.[0]?.CampDesc ?? '');
      tab.setClick(
        event => {
          event.stop(); // the list would choose a tab that is refused
          this.onClickCamp(camp);
        },
        this,
        0,
        SoundId.PAGE,
      );
    });
  }

  renderFactionItem(index: number, item: CompBtnFactionGui): void {
    const { FactionsName, FactionsIcon } = this.aFactionList[index]!;
    item.text = FactionsName;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, FactionsIcon, item.m_bg);
  }

  setFactionListState(open: boolean): void {
    // The page goes first, as `updateFactionList` reads it to tell open from folded.
    this.compFaction.m_hasFaction.selectedPage = yesNo(open);
    this.updateFactionList();
  }

  /** Open, the row is as high as its factions need; folded, only its lower margin is left. */
  updateFactionList(): void {
    const { listFaction } = this;
    // While folded, the rows are left as they were; they catch up with the camp on the next
    // opening.
    if (this.compFaction.m_hasFaction.selectedPage !== 'yes') return this.fold(listFaction.plan.data.pad?.[2] ?? 0);
    this.aFactionList = this.mCampFactionList[this.nSelCampId] ??= this.factionsOf(this.nSelCampId);
    listFaction.numItems = this.aFactionList.length;
    // With no faction selected, or one that is not among these rows, this is -1 and no row is
    // highlighted.
    listFaction.selectedIndex = this.aFactionList.findIndex(row => row.FactionsID === this.nSelFactionId);
    // Read after the count is set, since the content height follows from the number of rows.
    this.fold(listFaction.scrollPane.contentHeight);
  }

  private factionsOf(camp: number): Row<'role_factions'>[] {
    // This camp offers no factions to choose from, and the list for all camps leaves them out as
    // well.
    if (camp === ROLE_CAMPID.QUNHAO) return [];
    const rows =
      camp === ROLE_CAMPID.ALL ? RoleCfg.getAllFactionsExcept(ROLE_CAMPID.QUNHAO) : (RoleCfg.getCamp(camp) ?? []);
    const allowed = this.mLimitFactions?.faction;
    // A camp with four factions under a limit of {1, 2} shows two rows, if both belong to it.
    return rows.filter(row => !allowed || allowed.has(row.FactionsID));
  }

  private fold(height: number): void {
    const { listFaction } = this;
    // A fold still running would go on writing the height against the new one. The next fold
    // starts from wherever this one stopped.
    UiTween.killOf(this);
    // Nobody sees the motion off the stage, so the height is set directly.
    if (!listFaction.onStage) listFaction.height = height;
    else if (listFaction.height !== height)
      UiTween.to(listFaction.height, height, FOLD_SECONDS).setOwner(this).setTarget(listFaction, 'height');
  }

  // ---- taps ----

  initTouch(): void {
    this.listFaction
      .off(UI_EVENT.CLICK_ITEM)
      .on(UI_EVENT.CLICK_ITEM, (item: CompBtnFactionGui) => this.onClickFactionItem(item));
    this.compFaction.m_btnArrow.setClick(() => this.onClickArrow(), this);
    this.listHead
      ?.off(UI_EVENT.CLICK_ITEM)
      .on(UI_EVENT.CLICK_ITEM, (cell: UiObject) => this._onClickHeadCellItem(cell));
  }

  onClickCamp(camp: number): void {
    // The tab for all camps is open under any limit, as the heroes behind it are already filtered.
    const refused = camp !== ROLE_CAMPID.ALL && this.mLimitFactions && !this.mLimitFactions.camp.has(camp);
    if (refused) {
      this.listCamp.selectedIndex = this.aCampList.indexOf(String(this.nSelCampId)); // the tab has turned on
      return mpopupUtil.toast(mlang.text('ROLE_FILTER').LIMIT_TIP);
    }
    // A tap on the current camp matters only while a faction is chosen: it then widens the list to
    // the camp again.
    if (camp === this.nSelCampId && !this.nSelFactionId) return;
    this.setSelectCampId(camp);
    // Choosing a camp unfolds its factions; choosing all camps leaves the row open or folded as it
    // was.
    if (camp !== ROLE_CAMPID.ALL) this.setFactionListState(true);
  }

  onClickFactionItem(item: CompBtnFactionGui): void {
    const faction =
      this.aFactionList[this.listFaction.childIndexToItemIndex(this.listFaction.getChildIndex(item))]?.FactionsID;
    // Tapping the chosen faction again does not clear it; a tap on a camp tab does that.
    if (!faction || faction === this.nSelFactionId) return;
    // Stored so that the next list or limit shows this faction again. The camp tab stays as it is.
    this.nSelFactionId = faction;
    this.initHerosByFactionId(faction);
  }

  onClickArrow(): void {
    this.setFactionListState(this.compFaction.m_hasFaction.selectedPage !== 'yes');
  }

  _onClickHeadCellItem(cell: UiObject): void {
    const index = this.listHead!.childIndexToItemIndex(this.listHead!.getChildIndex(cell));
    // The same array the rows were drawn from, so the index leads to the hero on the tapped cell.
    const role = this.aRoleInfoList[index];
    if (role) this.onClickHeadCell(cell, role);
  }

  onClickHeadCell(_cell: UiObject, _role: Hero): void {}
}

/**
 * A `roleId` of 0 counts as missing and falls through to `RoleID`.
 */
const idOf = (role: FilterHero): number => (role.roleId || role.RoleID)!;

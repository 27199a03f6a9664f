/*
 * Holds a line-up in three places at once and keeps them in step: the seven cards, the team model
 * and the marks on the hero heads. Taps and drags end in roleToQueue, roleLeaveByRoleUId or
 * swapMyCards; the first two change the card, then the head, then the team, and have the bonuses
 * counted last, because the count reads the cards. The automatic fill goes through the same
 * methods, with the count held back till the end. Cards are indexed from 0, places in a team
 * numbered from 1.
 */
import { fClass, mlang, mmodule, mtrace } from '#src/framework';
import type { CompFSRoleGui } from '#src/gen/gui/Common';
import type { FightTeam } from '#src/gen/messages';
import type { UiComponent, UiObject } from '#src/uikit';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { CommonFilterRole } from './CommonFilterRole';
import { CommonFSCardMove } from './CommonFSCardMove';
import { CompFSCardModel, makeFSCard } from './CompFSCardModel';
import { CompFSFacModel } from './CompFSFacModel';
import { CompFSTeamModel } from './CompFSTeamModel';
import { mforTeamUtil } from './ForTeamUtil';
import type { LineupHero } from './LineupHero';
import type { TeamPosInfo } from './TeamPosInfo';

type CardLayer = `m_m_card${1 | 2 | 3 | 4 | 5 | 6 | 7}_${1 | 2 | 3}`;
/** Screens have layouts of their own with these members. */
export type FSRoleView = UiComponent &
  Pick<
    CompFSRoleGui,
    'm_compHead' | 'm_comFaction' | 'm_btnDown' | 'm_btnUp' | 'm_compMove' | 'm_team' | 'm_compFSFac' | CardLayer
  >;

/** For the automatic fill: the required, the preferred and the allowed heroes. */
export interface UpRoles {
  /**
   * Required and preferred heroes go before the allowed ones, and beyond nMaxRole the last are
   * cut. The lists are joined without a check for repeats, so a hero belongs in just one of them.
   */
  must: LineupHero[];
  high: LineupHero[];
  wait: LineupHero[];
}

/**
 * The line-up editor: seven places, the hero list, and the teams. A tap places or removes a hero; a drag moves one
 * between places. Screens extend it to load, save and fight.
 */
@fClass('CompFSRole')
export class CompFSRole<View extends FSRoleView = FSRoleView> {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  mCards: CompFSCardModel[] = [];
  oTeamModel!: CompFSTeamModel;
  oFacModel!: CompFSFacModel;
  nMinRole: number = mbattleConst.ROLE_NUM_MIN;
  nMaxRole: number = mbattleConst.ROLE_NUM_MAX;
  /** Which card shows a hero, by his unique id. */
  mRoleUIdCard = new Map<string, CompFSCardModel>();
  oCardMove: CommonFSCardMove;
  oFilterRole: CommonFilterRole<LineupHero>;
  /** Heroes of the mode's own, in place of the player's. */
  mRoles: Readonly<Record<string, LineupHero>> | null = null;

  /**
   * The order matters: the card mover and the bonuses take the finished cards, and no head may be
   * drawn before the team model exists, since initHeadCellInfo asks it. The init methods run
   * inside this constructor, so an override in a subclass runs before the subclass's own fields
   * are set.
   */
  constructor(public mUi: View) {
    this.initCardsArray(mUi);
    this.oCardMove = new CommonFSCardMove(
      roleUId => this.roleLeaveByRoleUId(roleUId),
      (from, to) => this.swapMyCards(from, to),
    );
    this.oCardMove.init(mUi.m_compHead, mUi.m_compMove, this.mCards);
    this.oFilterRole = this.newFilter(mUi);
    this.initTeam();
    this.initFacList();
    this.addEvents();
    this.setMaxRoleNum(mbattleConst.ROLE_NUM_MAX);
  }

  private newFilter({ m_comFaction, m_compHead }: View): CommonFilterRole<LineupHero> {
    const filter = new CommonFilterRole<LineupHero>(m_comFaction, m_compHead, [], true);
    const draw = filter.initCellInfo;
    filter.initCellInfo = (cell, role) => {
      draw.call(filter, cell, role);
      this.initHeadCellInfo(cell, role);
    };
    filter.onClickHeadCell = cell => this.onClickHeadCell(cell);
    return filter;
  }

  initTeam(): void {
    this.oTeamModel = new CompFSTeamModel(this.mUi.m_team);
    this.oTeamModel.initDefTeamRoles();
    // Set after the default teams, so that making them is not taken for a change of team.
    this.oTeamModel.setTeamChangeFunc((from, to) => this.onTeamIdxChange(from, to));
  }

  initFacList(): void {
    this.oFacModel = new CompFSFacModel(this.mUi.m_compFSFac, this.mCards);
  }

  initCardsArray(view: View): void {
    const delays = CommonCfg.getRandomRoleDelayFrames();
    for (const slot of [1, 2, 3, 4, 5, 6, 7] as const) {
      const card = new CompFSCardModel(
        makeFSCard(view[`m_m_card${slot}_1`], view[`m_m_card${slot}_2`], view[`m_m_card${slot}_3`]),
        slot - 1,
      );
      card.setDelayFrame(delays[slot - 1] ?? 0);
      this.mCards.push(card);
    }
  }

  addEvents(): void {
    const { m_btnDown, m_btnUp } = this.mUi;
    m_btnDown.setClick(() => this.onClickFactionDown(), this);
    m_btnUp.setClick(() => this.onClickFactioinUp(), this);
  }

  /**
   * Call it when the screen closes, even while a finger still holds a card.
   */
  dispose(): void {
    this.oCardMove.dispose();
  }

  // ---- who may be placed ----

  setRoles(roles: Readonly<Record<string, LineupHero>>): void {
    this.mRoles = roles;
  }

  /** Without a list, all heroes of the player. */
  setRoleList(roles?: LineupHero[] | null): void {
    const filter = this.oFilterRole;
    filter.setFactionListState(false);
    filter.setSelCampId(mcommonConst.ROLE_CAMPID.ALL);
    filter.setSelFactionId(null);
    filter.setRoleList(roles ?? muser.myData.roleInfoList);
  }

  setLimitFactions(factions?: readonly number[] | null): void {
    this.oFilterRole.setLimitFactions(factions);
  }
  /**
   * An empty array is a limit too: it leaves nobody, and the automatic fill then refuses.
   */
  setLimitRoles(roleIds?: readonly number[] | null): void {
    this.oFilterRole.setLimitRoles(roleIds);
  }

  /** Of each team. */
  setMaxRoleNum(count: number): void {
    this.nMaxRole = count;
    // The fill goes by nMaxRole, the question of room by the team model, so both need the number.
    this.oTeamModel?.setEveryTeamRoleN(count);
  }

  /**
   * With the mode's own heroes the player's are never a fallback: an unknown id is reported and
   * gives null.
   */
  getRoleByRoleUId(roleUId: string): LineupHero | null {
    if (!this.mRoles) return muser.myData.getRoleInfoByRoleUId(roleUId) ?? null;
    const role = this.mRoles[roleUId];
    if (!role) mtrace.error('not find role info from mroles!!!', roleUId);
    return role ?? null;
  }

  getOkAndNotInOtherTeam(): LineupHero[] {
    return this.oTeamModel.filterRolesByInOtherTeams(this.oFilterRole.getAllRoleList());
  }
  getUpRoles(): UpRoles {
    return { must: [], high: [], wait: this.getOkAndNotInOtherTeam() };
  }

  // ---- what is placed ----

  /** All teams, as the server takes them. */
  getSelRolePosMap(): FightTeam[] {
    return mforTeamUtil.teamPosList2FightTeam(this.oTeamModel.myTeams);
  }

  isRoleInQueue(roleUId: string): boolean {
    return this.mCards.some(card => card.roleInfo?.roleUId === roleUId);
  }
  /**
   * Finds the first gap in order of place. It does not heed nMaxRole: with a limit of 4 the fifth
   * card still counts as empty, so ask hasEmptyInCurQueue before placing.
   */
  getEmptyInQueue(): CompFSCardModel | null {
    return this.mCards.find(card => !card.roleInfo) ?? null;
  }
  hasEmptyInQueue(): boolean {
    return this.oTeamModel.getTeamHasEmptyPos() >= 0;
  }
  hasEmptyInCurQueue(): boolean {
    return this.oTeamModel.getCurTeamHasEmptyPos() >= 0;
  }

  /**
   * Keeps mRoleUIdCard in step with the cards. A hero's old card must be emptied before he gets a
   * new one: the other way round, emptying the old card would delete his new entry.
   */
  setRoleCardInfo(role: LineupHero | null, card: CompFSCardModel): void {
    if (card.roleInfo) this.mRoleUIdCard.delete(card.roleInfo.roleUId);
    card.setRoleInfo(role);
    if (role) this.mRoleUIdCard.set(role.roleUId, card);
  }

  /** Draws one team on the cards. */
  showPlaces(team: readonly TeamPosInfo[] = []): void {
    // All cards first, since a hero may come to a place before the one that showed him.
    for (const card of this.mCards) if (card.roleInfo) this.setRoleCardInfo(null, card);
    for (const card of this.mCards) {
      const place = team.find(({ pos }) => pos === card.idx + 1);
      // The id is made a string because the map finds a hero by the exact key.
      this.setRoleCardInfo(place ? { ...place, roleUId: String(place.roleUId) } : null, card);
    }
  }

  /** Onto the first empty place. */
  roleToQueue(role: LineupHero): void {
    const card = this.getEmptyInQueue();
    if (!card) return;
    const cell = this.oFilterRole.getCellByData(role.roleUId);
    this.setRoleCardInfo(role, card);
    if (cell) card.comeFrom(cell.localToGlobal(cell.width / 2, cell.height / 2));
    this.updateRoleCellInQueue(role.roleUId, true);
    this.oTeamModel.addRoleToTeam(role, card.idx + 1);
    this.oFacModel.updateFactionList();
  }

  /** `_quiet` is for subclasses that react to the removal. */
  roleLeaveByRoleUId(roleUId: string, _quiet = false): void {
    // The map knows the heroes on the cards alone, so an id from another team changes nothing. The
    // guide can forbid leaving, so callers must not take the removal for granted.
    const card = this.mRoleUIdCard.get(roleUId);
    if (!card || !GuideLogic.instance.isRoleCanLeave()) return;
    this.setRoleCardInfo(null, card);
    this.updateRoleCellInQueue(roleUId, false);
    this.oTeamModel.roleLeaveTeam(roleUId);
    this.oFacModel.updateFactionList();
  }

  /** Swaps the heroes of two places, or moves one to an empty place. */
  swapMyCards(from: number, to: number): void {
    // `from` and `to` are card indexes from 0 to 6, not places. The same heroes remain, so the
    // bonuses need no new count.
    const [a, b] = [this.mCards[from]!, this.mCards[to]!];
    const [first, second] = [a.roleInfo, b.roleInfo];
    this.setRoleCardInfo(null, a);
    this.setRoleCardInfo(null, b);
    if (second) this.setRolePlace(second, a);
    if (first) this.setRolePlace(first, b);
    GuideLogic.instance.checkBattlePos(from, to);
  }

  private setRolePlace(role: LineupHero, card: CompFSCardModel): void {
    this.oTeamModel.setRolePos(role.roleUId, card.idx + 1);
    this.setRoleCardInfo(role, card);
  }

  /** A hero of the player has changed; a mode's own heroes stay as they are. */
  updateRoleInfo(role: LineupHero): void {
    if (this.mRoles) return;
    this.oTeamModel.updateRoleInfo(role);
    this.mRoleUIdCard.get(role.roleUId)?.setRoleInfo(role);
    this.oFilterRole.updataRoleInfo(role);
  }

  updateFactionList(show = true): void {
    this.oFacModel.showFacComp(show);
    this.oFacModel.updateFactionList();
  }

  /** The cards show the new team already. */
  onTeamIdxChange(from: number, to: number): void {
    const { myTeams } = this.oTeamModel;
    // The team left behind gives up its masks and gets its number on the heads. With `from` at -1
    // there is none, and the loop has nothing to do.
    for (const { roleUId } of myTeams[from] ?? []) {
      this.updateRoleCellInQueue(String(roleUId), false);
      this.updateCellInTeam(String(roleUId), from);
    }
    for (const { roleUId } of myTeams[to] ?? []) {
      this.updateRoleCellInQueue(String(roleUId), true);
      this.updateCellInTeam(String(roleUId), -1);
    }
    // Coming from no team means that a line-up has just been loaded, so its bonuses are not told.
    this.oFacModel.updateFactionList(from < 0);
  }

  /** The dialog's save reorders this editor's teams in place; they are redrawn when it closes. */
  openTeamOrder(lineup: { fid: number; subId?: number; teamCount?: number }): void {
    const closeCallback = () => {
      this.oTeamModel.onTeamsReordered();
      this.oFilterRole.updateHeadCells();
    };
    const formation = this.oTeamModel.myTeams;
    mmodule.showGuiModule(ModuleName.BattleMFOrderModule, {
      ...lineup,
      formation,
      closeCallback,
      closeTarget: this.mUi.node,
    });
  }

  // ---- the heads ----

  updateRoleCellInQueue(roleUId: string, inQueue: boolean): void {
    this.oFilterRole.setCellMaskStateById(roleUId, yesNo(inQueue));
  }
  /** -1 for none but the chosen team. */
  updateCellInTeam(roleUId: string, teamIdx: number): void {
    // Index 0 is a real team, hence the comparison and not a test for truth.
    this.oFilterRole.setCellTeamStateById(roleUId, yesNo(teamIdx >= 0), teamIdx);
  }

  checkCanLongPress(_role: LineupHero): boolean {
    return true;
  }

  initHeadCellInfo(cell: UiObject, role: LineupHero): void {
    const { oFilterRole: filter, oTeamModel: team } = this;
    const { roleUId } = role;
    const elsewhere = team.isRoleInOtherTeam(roleUId);
    filter.setCellMaskState(cell, yesNo(this.isRoleInQueue(roleUId) && team.isRoleInCurTeam(roleUId)));
    filter.setCellTeamState(cell, yesNo(elsewhere), team.getRoleTeamIdx(roleUId) ?? -1);
    cell.onLongPress(() => {
      if (this.checkCanLongPress(role)) KnightDetailLogic.instance.showDetailByRoleUId(roleUId);
    });
  }

  onClickHeadCell(cell: UiObject): void {
    const { m_listHead } = this.mUi.m_compHead;
    // The list may hold cells for part of its items, so a cell's position among the children is
    // first turned into its position in the list.
    const role = this.oFilterRole.getRoleList()[m_listHead.childIndexToItemIndex(m_listHead.getChildIndex(cell))];
    if (role) this.clickHeadByRoleInfo(role);
  }

  clickHeadByRoleInfo(role: LineupHero): void {
    const { roleUId } = role;
    // Asked first, so a full team can still let a hero go. Room comes before membership: at 4 of
    // 4, a hero of another team is refused with QUEUE_FULL.
    if (this.isRoleInQueue(roleUId)) this.roleLeaveByRoleUId(roleUId);
    else if (!this.hasEmptyInCurQueue()) mpopupUtil.toast(mlang.text('BATTLE').QUEUE_FULL);
    else if (this.oTeamModel.isRoleInOtherTeam(roleUId)) mpopupUtil.toast(mlang.text('ROLE_FILTER').IN_OTHER_TEAM);
    else this.roleToQueue(role);
  }

  // ---- all at once ----

  /** Fills the places with the strongest allowed heroes, defenders in front. */
  onClickFactioinUp(): void {
    this.oFacModel.countOnce(() => this.fill());
  }

  private fill(): void {
    const { must, high, wait } = this.getUpRoles();
    const wanted = [...must, ...high];
    // With a limit of 7, two wanted heroes leave room for five from `wait`; nine wanted leave
    // none, and the last two are cut.
    const chosen = [...wanted, ...wait.slice(0, Math.max(0, this.nMaxRole - wanted.length))].slice(0, this.nMaxRole);
    if (chosen.length < this.nMinRole) return mtrace.error('queue list lenght must >= min role num', this.nMinRole);
    const location = new Map(chosen.map(role => [role, RoleCfg.getRole(role.roleId)?.RoleLocation ?? 0]));
    // The sort is stable, so heroes with the same location keep their order of choice. One without
    // a configured location is treated as 0.
    chosen.sort((a, b) => location.get(a)! - location.get(b)!);
    const coming: LineupHero[] = [];
    // Heroes already in the right place stay; the others leave first and come back afterwards.
    // With A, B, C on the cards and A, C, D chosen, B and C leave, then C and D take the gaps at 2
    // and 3. Gaps are filled in order, so each lands at his place.
    this.mCards.forEach((card, i) => {
      const role = chosen[i];
      const before = card.roleInfo;
      if (before && before.roleUId === role?.roleUId) return;
      if (before) this.roleLeaveByRoleUId(before.roleUId);
      if (role) coming.push(role);
    });
    // If heroes may not be removed, some are still in their places.
    for (const role of coming) if (!this.isRoleInQueue(role.roleUId)) this.roleToQueue(role);
  }

  onClickFactionDown(): void {
    if (!GuideLogic.instance.isRoleCanLeave()) return;
    this.oFacModel.countOnce(() => {
      // Removing a hero empties his card without shortening mCards, so the loop meets all seven.
      for (const { roleInfo } of this.mCards) if (roleInfo) this.roleLeaveByRoleUId(roleInfo.roleUId);
    });
  }
}

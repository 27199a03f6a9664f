import { fClass, mtrace } from '#src/framework';
import type { CompBtnFSTeamIdItemGui, CompFSTeamGui } from '#src/gen/gui/Common';
import { UI_EVENT } from '#src/uikit';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { mdrafts } from '#src/game/player/drafts';
import { muser } from '#src/game/player/UserData';
import { yesNo } from '#src/game/widgets/yesNo';
import { mforTeamUtil } from './ForTeamUtil';
import type { LineupHero } from './LineupHero';
import type { TeamPosInfo } from './TeamPosInfo';

/** The title and the cover picture of the extra tab after the teams' tabs. */
const ORDER_TAB = 'a';
const ORDER_PICTURE = 'ui://Icon/T_icon_zr_xu';

/** Who stands where, without empty teams at the end. */
function placesOf(teams: readonly (readonly TeamPosInfo[] | undefined)[]): Place[][] {
  const lists = Array.from(teams, (team = []) => team.map(({ pos, roleUId }) => ({ pos, roleUId: String(roleUId) })));
  return lists.slice(0, lists.findLastIndex(team => team.length) + 1).map(team => team.sort((a, b) => a.pos - b.pos));
}

/** The fight and its editor share it. */
export const lineupDraft = (fid: number, subId = 0, teamCount = 1): string =>
  `lineup ${fid} ${subId || 0} ${teamCount || 1}`;

type Place = { pos: number; roleUId: string };

/**
 * The player's teams in an editor: who stands where in which team, and the tabs that choose the team to edit. Screens
 * extend it to load their teams and to draw the chosen one.
 */
@fClass('CompFSTeamModel')
export class CompFSTeamModel {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  oTeam: CompFSTeamGui;
  /** By team, in the order of placing; a team may have no list yet. */
  aMyTeams: TeamPosInfo[][] = [];
  /** -1 before one is chosen. */
  nSelTeamIdx = -1;
  nTotTeam = 1;
  nTotRole = 0;
  nEveryTeamRoleN: number = mbattleConst.ROLE_NUM_MAX;
  /** The same record objects that the teams hold. */
  mTeamRoles = new Map<string, TeamPosInfo>();
  mRole2TeamIdx = new Map<string, number>();
  /** Offers a further tab, for the order of the teams, where there are several. */
  bShowChangeTeam = false;
  funcOnChangeTeam: ((from: number, to: number) => void) | null = null;
  oLastIdxObj: CompBtnFSTeamIdItemGui | null = null;

  /** Where changes are kept until they are saved, and the line-up that they change. */
  private draft = { name: '', of: '' };

  constructor(team: CompFSTeamGui) {
    this.oTeam = team;
    team.m_list.itemRenderer = (index, tab) => this.teamIdxRender(index, tab);
    team.m_list
      .off(UI_EVENT.CLICK_ITEM)
      .on(UI_EVENT.CLICK_ITEM, (tab: CompBtnFSTeamIdItemGui) => this.onClickTeamIdx(tab));
  }

  get myTeams(): TeamPosInfo[][] {
    return this.aMyTeams;
  }
  get selTeamIdx(): number {
    return this.nSelTeamIdx;
  }
  get teamTotNum(): number {
    return this.nTotTeam;
  }
  get roleTotNum(): number {
    return this.nTotRole;
  }

  // ---- teams and their tabs ----

  /** Call `initMyRolesTeamAndPos` afterwards. */
  setMyTeams(teams: TeamPosInfo[][]): void {
    this.aMyTeams = teams;
    this.updateTeamIdxList();
  }

  /** The saved teams, or what the player has made of them since. */
  protected orDraft(name: string, saved: TeamPosInfo[][]): TeamPosInfo[][] {
    const of = JSON.stringify(placesOf(saved));
    this.draft = { name, of };
    const teams = mdrafts.get<Place[][]>(name, of);
    if (!teams) return saved;
    const isOwned = ({ roleUId }: Place) => !!muser.myData.getRoleInfoByRoleUId(roleUId);
    const count = Math.max(saved.length, teams.length);
    return Array.from({ length: count }, (_, i) => mforTeamUtil.posMap2TeamPosList(teams[i]?.filter(isOwned)));
  }

  /** Returns whether the player has changed what is saved. */
  keepDraft(): boolean {
    const { name, of } = this.draft;
    const places = placesOf(this.aMyTeams);
    const isChanged = !!name && JSON.stringify(places) !== of;
    if (isChanged) mdrafts.keep(name, places, of);
    else mdrafts.drop(name);
    return isChanged;
  }

  updateTeamIdxList(): void {
    this.oTeam.m_list.numItems = this.nTotTeam + (this.bShowChangeTeam && this.nTotTeam > 1 ? 1 : 0);
  }

  setTotTeamNum(count: number): void {
    this.nTotTeam = count;
    this.updateTeamIdxList();
  }
  setShowChangeTeam(show: boolean): void {
    this.bShowChangeTeam = show;
    this.updateTeamIdxList();
  }
  setEveryTeamRoleN(count: number): void {
    this.nEveryTeamRoleN = count;
  }
  setTeamChangeFunc(callback: (from: number, to: number) => void): void {
    this.funcOnChangeTeam = callback;
  }

  /** One team without heroes, and none chosen. */
  initDefTeamRoles(): void {
    this.draft = { name: '', of: '' };
    this.nSelTeamIdx = -1;
    this.nTotRole = 0;
    this.mTeamRoles.clear();
    this.mRole2TeamIdx.clear();
    this.setMyTeams([]);
    this.setTotTeamNum(1);
  }

  /** Enters all heroes of the teams that were set. */
  initMyRolesTeamAndPos(): void {
    this.mTeamRoles = new Map();
    this.aMyTeams.forEach((team, index) => {
      for (const place of team) {
        this.mTeamRoles.set(String(place.roleUId), place);
        this.setRoleTeamIdx(String(place.roleUId), index);
      }
      this.changeRoleNumByDelta(team.length);
    });
  }

  /** After the teams have changed places in their list: finds each hero's team anew, and draws the chosen one. */
  onTeamsReordered(): void {
    const chosen = this.nSelTeamIdx;
    this.nTotRole = 0;
    this.initMyRolesTeamAndPos();
    this.updateTeamIdxList();
    this.nSelTeamIdx = -1;
    this.changeByTeamIdx(chosen);
  }

  /** A team that could take more heroes. */
  checkTeamRed(index: number): boolean {
    return (this.aMyTeams[index]?.length ?? 0) < this.nEveryTeamRoleN;
  }

  updateTeamIdxRed(index: number): void {
    const tab = this.oTeam.m_list.getChildAt(index) as CompBtnFSTeamIdItemGui | undefined;
    if (tab) tab.m_ctrlRed.selectedPage = yesNo(this.checkTeamRed(index));
  }

  changeByTeamIdx(index: number): void {
    const { m_list } = this.oTeam;
    const before = this.nSelTeamIdx;
    this.nSelTeamIdx = index;
    m_list.selectedIndex = index;
    this.oLastIdxObj = (m_list.getChildAt(index) as CompBtnFSTeamIdItemGui | undefined) ?? null;
    this.funcOnChangeTeam?.(before, index);
  }

  teamIdxRender(index: number, tab: CompBtnFSTeamIdItemGui): void {
    const isTeam = index < this.nTotTeam;
    tab.text = isTeam ? String(index + 1) : ORDER_TAB;
    tab.icon = isTeam ? '' : ORDER_PICTURE;
    tab.m_ctrlRed.selectedPage = yesNo(isTeam && this.checkTeamRed(index));
  }

  onClickTeamIdx(tab: CompBtnFSTeamIdItemGui): void {
    const { m_list } = this.oTeam;
    const index = m_list.getChildIndex(tab);
    if (index < this.nTotTeam) return this.changeByTeamIdx(index);
    m_list.selectedIndex = this.oLastIdxObj ? m_list.getChildIndex(this.oLastIdxObj) : -1;
    this.onClickChangeTeamOrder();
  }

  onClickChangeTeamOrder(): void {}

  // ---- heroes ----

  /** Adds the hero to the chosen team; a hero already in it only changes place. */
  addRoleToTeam(role: LineupHero, pos: number): void {
    const { roleUId } = role;
    const known = this.mTeamRoles.get(roleUId);
    if (known) known.pos = pos;
    else {
      const place = mforTeamUtil.createRoleTeamPosByRolePosInfo(role, pos)!;
      (this.aMyTeams[this.nSelTeamIdx] ??= []).push(place);
      this.mTeamRoles.set(roleUId, place);
      this.setRoleTeamIdx(roleUId, this.nSelTeamIdx);
      this.changeRoleNumByDelta(1);
    }
    this.updateTeamIdxRed(this.nSelTeamIdx);
  }

  roleLeaveTeam(roleUId: string): void {
    const index = this.mRole2TeamIdx.get(roleUId);
    const team = index === undefined ? undefined : this.aMyTeams[index];
    if (team && this.mTeamRoles.has(roleUId)) {
      const at = team.findIndex(place => String(place.roleUId) === roleUId);
      if (at >= 0) team.splice(at, 1);
      this.changeRoleNumByDelta(-1);
      this.updateTeamIdxRed(index!);
    }
    this.mTeamRoles.delete(roleUId);
    this.mRole2TeamIdx.delete(roleUId);
  }

  setRolePos(roleUId: string, pos: number): void {
    const place = this.mTeamRoles.get(roleUId);
    if (place) place.pos = pos;
    else mtrace.error('set role team pos not find roleUId!!!', roleUId);
  }

  /** A hero has grown, in whichever team. */
  updateRoleInfo({ roleUId, level, breakLv, potential, quality }: LineupHero): void {
    const place = this.mTeamRoles.get(roleUId);
    if (place) Object.assign(place, { level, breakLv, potential, quality });
  }

  setRoleTeamIdx(roleUId: string, index: number): void {
    this.mRole2TeamIdx.set(roleUId, index);
  }
  getRoleTeamIdx(roleUId: string): number | undefined {
    return this.mRole2TeamIdx.get(roleUId);
  }

  changeRoleNumByDelta(delta: number): void {
    this.nTotRole += delta;
  }

  /** Those who could stand in the chosen team, or do. */
  filterRolesByInOtherTeams<T extends LineupHero>(roles: readonly T[]): T[] {
    return roles.filter(({ roleUId }) => !this.isRoleInOtherTeam(roleUId));
  }

  isRoleInCurTeam(roleUId: string): boolean {
    return this.mTeamRoles.has(roleUId) && this.mRole2TeamIdx.get(roleUId) === this.nSelTeamIdx;
  }
  isRoleInOtherTeam(roleUId: string): boolean {
    return this.mTeamRoles.has(roleUId) && this.mRole2TeamIdx.get(roleUId) !== this.nSelTeamIdx;
  }

  // ---- room ----

  /** The first team that has room, or -1. */
  getTeamHasEmptyPos(): number {
    for (let index = 0; index < this.nTotTeam; index++) if (this.hasRoom(index)) return index;
    return -1;
  }
  /** The chosen team if it has room, or -1. */
  getCurTeamHasEmptyPos(): number {
    return this.nSelTeamIdx >= 0 && this.hasRoom(this.nSelTeamIdx) ? this.nSelTeamIdx : -1;
  }

  private hasRoom(index: number): boolean {
    return (this.aMyTeams[index]?.length ?? 0) < Math.min(mbattleConst.ROLE_NUM_MAX, this.nEveryTeamRoleN);
  }
}

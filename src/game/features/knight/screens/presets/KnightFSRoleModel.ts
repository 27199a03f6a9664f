/*
 * Loads a preset into the line-up editor and gives its places back in the form the save request
 * takes. load fills the team model first, then shows its single team and the list of heroes. Every
 * card change passes through setRoleCardInfo, which sums the fight power anew.
 */
import { mstring } from '#src/framework';
import { CompFSRole } from '#src/game/lineup/CompFSRole';
import { CompFSTeamModel } from '#src/game/lineup/CompFSTeamModel';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import type { CompFSCardModel } from '#src/game/lineup/CompFSCardModel';
import { muser } from '#src/game/player/UserData';
import type { KnightFSRoleUIGui } from '#src/gen/gui/Knight';
import { KnightFormationLogic } from '../../KnightFormationLogic';
import { heroOf } from '../drawing';

/** The one team of a preset. */
class KnightEditTeamModel extends CompFSTeamModel {
  load(fid: number): void {
    const posMap = KnightFormationLogic.instance.getBattleFormationByFid(fid)?.posMap ?? [];
    this.initDefTeamRoles();
    // Places whose hero is not among the player's own are dropped before the conversion.
    const owned = posMap.filter(place => muser.myData.getRoleInfoByRoleUId(place.roleUId));
    // The fid is part of the key, so drafts of different presets don't mix.
    this.setMyTeams(this.orDraft(`preset ${fid}`, [mforTeamUtil.posMap2TeamPosList(owned)]));
    this.initMyRolesTeamAndPos();
  }
}

/** Edits a preset line-up, and keeps its fight power up to date. */
export class KnightFSRoleModel extends CompFSRole<KnightFSRoleUIGui> {
  declare oTeamModel: KnightEditTeamModel;

  /** In the order of the places. */
  get posMap(): { pos: number; roleUId: string }[] {
    // Empty cards fall out, and idx counts from 0 while pos counts from 1: heroes on cards 0 and 2
    // give places 1 and 3.
    return this.mCards.flatMap(({ idx, roleInfo }) => (roleInfo ? { pos: idx + 1, roleUId: roleInfo.roleUId } : []));
  }

  override initTeam(): void {
    this.oTeamModel = new KnightEditTeamModel(this.mUi.m_team);
    this.oTeamModel.setTeamChangeFunc((from, to) => this.onTeamIdxChange(from, to));
  }

  load(fid: number): void {
    const { oTeamModel: team } = this;
    team.load(fid);
    // The team list is read after team.load, which has just replaced it.
    this.showPlaces(team.myTeams[0]);
    team.changeByTeamIdx(0);
    this.setRoleList();
  }

  override setRoleCardInfo(role: LineupHero | null, card: CompFSCardModel): void {
    super.setRoleCardInfo(role, card);
    this.updateFight();
  }

  updateFight(): void {
    const fight = this.posMap.reduce((sum, { roleUId }) => sum + heroOf(roleUId).fight, 0);
    this.mUi.m_fightPower.title = mstring.numFormat(fight);
  }
}

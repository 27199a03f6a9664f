import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompFSRole } from '#src/game/lineup/CompFSRole';
import { CompFSTeamModel } from '#src/game/lineup/CompFSTeamModel';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import { muser } from '#src/game/player/UserData';
import { CompFSRoleGui } from '#src/gen/gui/Common';
import type { RoleInfoSC } from '#src/gen/messages';
import { UiRoot } from '#src/uikit';

/** The player holds every hero there is, the first the strongest. "h" and his config id is a hero's unique id. */
export function giveHeroes(): string[] {
  const stages = KnightStageCfg.getKnightStageCfgArray().map(stage => stage.LayerID);
  const heroes = RoleCfg.getAllDisplayRoleCfg().map(({ RoleID, Quality, InitLayerID }, i) => ({
    roleUId: `h${RoleID}`,
    roleId: RoleID,
    level: 60 - i,
    quality: Quality,
    breakLv: stages[stages.indexOf(InitLayerID) + (i % 3)],
    potential: 0,
  }));
  muser.myData.setRoleInfoList(heroes as RoleInfoSC[]);
  for (const role of muser.myData.roleInfoList) role.fight = role.level * 1000;
  return heroes.map(hero => hero.roleUId);
}

/** Shows the chosen team, as every screen's own model does. */
class ShownTeams extends CompFSTeamModel {
  editor: CompFSRole | null = null;

  override changeByTeamIdx(index: number): void {
    const team = this.myTeams[index] ?? [];
    for (const card of this.editor!.mCards) {
      const place = team.find(({ pos }) => pos === card.idx + 1);
      this.editor!.setRoleCardInfo(place ? this.editor!.getRoleByRoleUId(String(place.roleUId)) : null, card);
    }
    super.changeByTeamIdx(index);
  }
}

class Editor extends CompFSRole {
  override initTeam(): void {
    const teams = new ShownTeams(this.mUi.m_team);
    teams.editor = this;
    teams.initDefTeamRoles();
    teams.setTeamChangeFunc((from, to) => this.onTeamIdxChange(from, to));
    this.oTeamModel = teams;
  }
}

/** An editor on the stage with these teams: unique ids from the first place on, and the first team chosen. */
export function openEditor(...teams: string[][]): CompFSRole {
  const editor = new Editor(UiRoot.inst.addChild(CompFSRoleGui.createInstance()));
  loadTeams(editor, ...teams);
  return editor;
}

/** As a screen does at every opening. */
export function loadTeams(editor: CompFSRole, ...teams: string[][]): void {
  const { oTeamModel } = editor;
  oTeamModel.initDefTeamRoles();
  oTeamModel.setMyTeams(
    teams.map(team => mforTeamUtil.posMap2TeamPosList(team.map((roleUId, i) => ({ pos: i + 1, roleUId })))),
  );
  oTeamModel.setShowChangeTeam(true);
  oTeamModel.setTotTeamNum(Math.max(1, teams.length));
  oTeamModel.initMyRolesTeamAndPos();
  oTeamModel.changeByTeamIdx(0);
  editor.setRoleList();
}

import { CompFSRole } from '#src/game/lineup/CompFSRole';
import { muser } from '#src/game/player/UserData';
import { RoleCfg } from '#src/game/config/RoleCfg';
import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import type { RoleInfoSC } from '#src/gen/messages';
import { CompFSRoleGui } from '#src/gen/gui/Common';
import { UiPackage, UiRoot } from '#src/uikit/index';
import { asPlayer } from './asPlayer';
import type { GalleryEntry } from './GalleryEntry';
import { loadPackages } from './loadPackages';

const seconds = (s: number) => new Promise(done => setTimeout(done, s * 1000));

/** The player holds every hero there is. */
function giveHeroes(): void {
  const rows = RoleCfg.getAllDisplayRoleCfg();
  const heroes = rows.map(({ RoleID, Quality, InitLayerID }, i) => ({ roleUId: `h${RoleID}`, roleId: RoleID, level: 60 - i, quality: Quality, breakLv: InitLayerID + (i % 5), potential: 0 }));
  muser.myData.setRoleInfoList(heroes as RoleInfoSC[]);
  for (const role of muser.myData.roleInfoList) role.fight = role.level * 1000 + role.breakLv;
}

async function openEditor(teams: number[][]): Promise<CompFSRole> {
  await asPlayer();
  await loadPackages('Icon', 'Gallery');
  giveHeroes();
  UiRoot.inst.addChild(UiPackage.create('ui://Gallery/LineupSheet')!);
  const editor = new CompFSRole(UiRoot.inst.addChild(CompFSRoleGui.createInstance()));
  const ids = muser.myData.roleIdList;
  const placed = teams.map(team => team.map((n, i) => mforTeamUtil.createRoleTeamPos(`h${ids[n]}`, i + 1)).filter((p): p is TeamPosInfo => !!p));
  const { oTeamModel: model } = editor;
  const { changeByTeamIdx } = model;
  model.changeByTeamIdx = index => {
    editor.mCards.forEach(card => {
      const place = model.myTeams[index]?.find(p => p.pos === card.idx + 1);
      editor.setRoleCardInfo(place ? editor.getRoleByRoleUId(String(place.roleUId)) : null, card);
    });
    changeByTeamIdx.call(model, index);
  };
  model.setMyTeams(placed);
  model.setTotTeamNum(Math.max(1, teams.length));
  model.setShowChangeTeam(true);
  model.initMyRolesTeamAndPos();
  model.changeByTeamIdx(0);
  editor.setRoleList();
  Object.assign(window, { editor });
  return editor;
}

export const entries: GalleryEntry[] = [
  { screen: 'lineup', open: async () => void (await openEditor([[0, 3, 5, 10, 14], [1, 2]]), await seconds(1)) },
  { screen: 'lineup empty', open: async () => void (await openEditor([[]])).oFilterRole.onClickCamp(1) },
];

/*
 * Keeps the player's teams while a line-up is edited in battle, and moves the screen from one team
 * to the next. Filling takes the mode's teams if it gave some, otherwise a draft or saved line-up,
 * and then opens team 0. Each change of team refills both sides' cards through the editor model,
 * so setBinder has to run before any team is filled or changed.
 */
import { CompFSTeamModel, lineupDraft } from '#src/game/lineup/CompFSTeamModel';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import { muser } from '#src/game/player/UserData';
import { yesNo } from '#src/game/widgets/yesNo';
import { mbattleConst } from '../../BattleConst';
import { BattleLogic } from '../../BattleLogic';
import type { BattleBinder } from '../BattleBinder';

const { CARD_SIDE, FIGHT_TYPE_2_FID } = mbattleConst;

/** The player's teams in the battle editor: as many as the enemy fields. */
export class BattleEditTeamModel extends CompFSTeamModel {
  /**
   * Set by setBinder and read without a check.
   */
  oBinder!: BattleBinder;

  get logic(): BattleLogic {
    return BattleLogic.instance;
  }

  setBinder(binder: BattleBinder): void {
    this.oBinder = binder;
    const button = binder.guiComp.m_btnNextTeam;
    button.setClick(this.onClickNextTeam, this);
  }

  /** Starts from the mode's teams, or else from the saved line-up. */
  override initDefTeamRoles(): void {
    super.initDefTeamRoles();
    const { prepareData, enemyTeams } = this.logic;
    const myTeams = prepareData?.myTeams;
    // Without enemy teams the count is 1, which also hides the page for several teams.
    const count = Math.max(1, enemyTeams?.teams.length ?? 0);
    this.setTotTeamNum(count);
    this.oBinder.guiComp.m_ctrlTeam.selectedPage = yesNo(count > 1);
    if (myTeams) this.setMyTeams(myTeams.teams.map(team => team.infos));
    else {
      const { fid, subId } = this.lineup;
      const saved = muser.myData.getFormationById(fid, subId, count)?.posList ?? [];
      // Each place is copied, so a field set on a place here does not reach the draft or the saved
      // list.
      const teams = this.orDraft(lineupDraft(fid, subId, count), saved).map(team => team.map(place => ({ ...place })));
      mforTeamUtil.teamPosNewRoleInfo(teams);
      this.setMyTeams(teams);
    }
    this.initMyRolesTeamAndPos();
    this.changeByTeamIdx(0);
  }

  override changeByTeamIdx(index: number): void {
    if (index === this.selTeamIdx) return;
    for (const side of [CARD_SIDE.ME, CARD_SIDE.ENEMY]) this.oBinder.oEditorModel!.initSideRoles(side, index);
    super.changeByTeamIdx(index);
    // Comes last because it reads selTeamIdx: with three teams, index 2 gives 3 < 3 and no next
    // team.
    this.updateTeamNextState();
  }

  updateTeamNextState(): void {
    this.oBinder.guiComp.m_ctrlNext.selectedPage = yesNo(this.selTeamIdx + 1 < this.teamTotNum);
  }

  onClickNextTeam(): void {
    if (this.selTeamIdx + 1 < this.teamTotNum) this.changeByTeamIdx(this.selTeamIdx + 1);
  }

  override onClickChangeTeamOrder(): void {
    this.oBinder.oEditorModel!.openTeamOrder({ ...this.lineup, teamCount: this.teamTotNum });
  }

  /** Where the line-up of this fight is stored. */
  private get lineup(): { fid: number; subId: number } {
    const { prepareData, fightType } = this.logic;
    // A fid of 0 counts as not given and falls back to the table, whereas a subFid of 0 is kept.
    return { fid: prepareData?.fid || (FIGHT_TYPE_2_FID[fightType] ?? 0), subId: prepareData?.subFid ?? 0 };
  }
}

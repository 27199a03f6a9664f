/*
 * Lets the player exchange whole teams of a line-up and sends the new order to the server.
 * `update` copies the list of teams, `TeamDrag` works on that copy through `teams`, and `redraw`
 * draws the rows again. Nothing leaves the screen before the save, which first updates the
 * caller's list, if there is one, and then the server.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { mbattleProto } from '#src/game/features/battle/BattleProto';
import { mswordConst } from '#src/game/features/sword/SwordConst';
import { SwordLogic } from '#src/game/features/sword/SwordLogic';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import { TeamDrag } from '#src/game/lineup/TeamDrag';
import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type BattleMFOrderItemGui, BattleMFOrderUIGui } from '#src/gen/gui/Battle';

const SWORD_FIDS: readonly number[] = [FORMATION_FID.SWORD_ATTACK, FORMATION_FID.SWORD_DEFEND];

/** Exchanges the teams of a line-up by dragging one onto another. */
@fClass('BattleMFOrderModule')
export class BattleMFOrderModule extends CompPanelUIBase<BattleMFOrderUIGui, OpenData<'BattleMFOrderModule'>> {
  override guiCls = BattleMFOrderUIGui;
  override binderCls = BattleMFOrderBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
}

@fClass('BattleMFOrderBinder')
class BattleMFOrderBinder extends FViewBinder<BattleMFOrderModule> {
  private teams: TeamPosInfo[][] = [];
  private drag!: TeamDrag<BattleMFOrderItemGui>;

  override initViews(): void {
    const { m_listFormation, m_selectFidInfo, m_btnCancel, m_btnSure } = this.guiComp;
    m_listFormation.itemRenderer = (i, row) => this.listFormationItem(i, row);
    this.drag = new TeamDrag<BattleMFOrderItemGui>(m_selectFidInfo, m_listFormation.scrollPane, {
      // The lifted row is marked, and the card that follows the finger gets the heads of the same
      // team.
      lift: (index, row) => {
        row.m_ctxVState.selectedPage = 'yes';
        this.showFidDetailInfo(m_selectFidInfo.m_listRole, this.teams[index]!);
      },
      hover: isOverOther => (m_selectFidInfo.m_ctxVState.selectedPage = yesNo(isOverOther)),
      // A function, because `update` replaces the array; a reference taken here would stay with
      // the empty first one.
      teams: () => this.teams,
      redraw: () => this.updateView(),
    });
    // Leaving needs no undo, since the exchanges were made in the copy.
    this.module.leaveBy(m_btnCancel);
    m_btnSure.onClick(this.onClickSave, this);
  }

  override updateLang(): void {
    this.guiComp.m_lblDesc.text = this.mLang.ORDER_DESC;
  }

  override update({ fid, subId = 0, teamCount, formation }: OpenData<'BattleMFOrderModule'>): void {
    // The caller's list, too, changes only with the save.
    this.teams = [...(formation ?? muser.myData.getFormationById(fid, subId, teamCount)?.posList ?? [])];
    // Gives teams not yet set up an empty list, since the rows and the save expect one: a
    // `teamCount` of 3 with one stored team becomes that team and two empty ones.
    for (let i = 0; i < (teamCount ?? this.teams.length); i++) this.teams[i] ??= [];
    this.guiComp.m_listFormation.reset();
    this.updateView();
  }

  private updateView(): void {
    // Comes before the rows are drawn, because drawing registers each of them with the drag again.
    this.drag.reset();
    this.guiComp.m_listFormation.numItems = this.moduleData.teamCount ?? this.teams.length;
  }

  private listFormationItem(index: number, row: BattleMFOrderItemGui): void {
    const team = this.teams[index]!;
    row.m_lblTit.text = `第${index + 1}队`;
    row.m_power.text = String(this.getTeamPower(team));
    // Takes back the mark that `lift` put on the row.
    row.m_ctxVState.selectedPage = 'no';
    this.showFidDetailInfo(row.m_listRole, team);
    this.drag.add(index, row);
  }

  private showFidDetailInfo(heads: BattleMFOrderItemGui['m_listRole'], team: readonly TeamPosInfo[]): void {
    heads.itemRenderer = (i, { m_head }) => {
      // Places count from 1 and rows from 0.
      const place = muser.myData.getFormationPosRoleUId(team, i + 1);
      if (!place) return mroleUtil.setRoleHeadInfoNull(m_head);
      // A place without a hero of the player's own is drawn from the role, level and stage stored
      // in the place itself.
      const hero = heroAt(place) ?? place;
      mroleUtil.setRoleHeadInfo(m_head, hero.roleId, this.getRoleLevel(hero), false, hero.breakLv);
    };
    heads.numItems = mbattleConst.ROLE_NUM_MAX;
  }

  private onClickSave(): void {
    const { fid, subId = 0, teamCount = this.teams.length, formation } = this.moduleData;
    // Replaces the contents but keeps the array, so a caller that still holds it sees the new
    // order.
    formation?.splice(0, formation.length, ...this.teams);
    const teamList = mforTeamUtil.teamPosList2FightTeam(this.teams);
    mbattleProto.toFormationUpdateReq({ id: fid, subId, teamCount, teamList });
    this.module.hide();
  }

  private getTeamPower(team: readonly TeamPosInfo[]): number {
    // The sword tournament's copy goes before the player's own hero; a place with neither adds 0.
    return team.reduce((sum, place) => sum + ((this.swordCopy(place.roleId) ?? heroAt(place))?.fight ?? 0), 0);
  }

  private getRoleLevel({ roleId, level }: { roleId: number; level: number }): number {
    return this.swordCopy(roleId)?.lv ?? level;
  }

  /** In the sword tournament heroes fight as the server's copies of them. */
  private swordCopy(roleId: number) {
    return SWORD_FIDS.includes(this.moduleData.fid) ? SwordLogic.instance.getRoleInfoByRoleId(roleId) : undefined;
  }
}

/** None for a mission's assistant. */
const heroAt = ({ roleUId }: TeamPosInfo) => muser.myData.getRoleInfoByRoleUId(String(roleUId));

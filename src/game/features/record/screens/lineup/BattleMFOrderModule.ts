import type { Point } from '#src/engine';
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { mbattleProto } from '#src/game/features/battle/BattleProto';
import { mswordConst } from '#src/game/features/sword/SwordConst';
import { SwordLogic } from '#src/game/features/sword/SwordLogic';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { type BattleMFOrderItemGui, BattleMFOrderUIGui } from '#src/gen/gui/Battle';
import { UI_EVENT, type UiEvent } from '#src/uikit';

const SWORD_FIDS: readonly number[] = [FORMATION_FID.SWORD_ATTACK, FORMATION_FID.SWORD_DEFEND];
/** The finger travels this share of the distance by which the list scrolls. */
const SCROLL_RATIO = 0.7;
const PARKED_X = -1000;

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
  /** `offset` leads from the finger to the row's corner. */
  private drag: { index: number; touchId: number; offset: Point; startY: number; startPosY: number } | null = null;

  private get rows(): readonly BattleMFOrderItemGui[] {
    return this.guiComp.m_listFormation.children as BattleMFOrderItemGui[];
  }

  override initViews(): void {
    const { m_listFormation, m_selectFidInfo, m_btnCancel, m_btnSure } = this.guiComp;
    m_listFormation.itemRenderer = (i, row) => this.listFormationItem(i, row);
    m_selectFidInfo.on(UI_EVENT.TOUCH_MOVE, this._onTouchMove, this);
    m_selectFidInfo.on(UI_EVENT.TOUCH_END, this._onTouchEnd, this);
    m_btnCancel.onClick(this.onClickCancel, this);
    m_btnSure.onClick(this.onClickSave, this);
  }

  override updateLang(): void {
    this.guiComp.m_lblDesc.text = this.mLang.ORDER_DESC;
  }

  override update({ fid, subId = 0, teamCount, formation }: OpenData<'BattleMFOrderModule'>): void {
    // The stored line-up changes only with the server's reply.
    this.teams = formation ?? [...(muser.myData.getFormationById(fid, subId, teamCount)?.posList ?? [])];
    for (let i = 0; i < (teamCount ?? this.teams.length); i++) this.teams[i] ??= [];
    this.guiComp.m_listFormation.reset();
    this.updateView();
  }

  private updateView(): void {
    const { m_listFormation, m_selectFidInfo } = this.guiComp;
    this.drag = null;
    m_selectFidInfo.x = PARKED_X;
    m_selectFidInfo.visible = false;
    m_listFormation.numItems = this.moduleData.teamCount ?? this.teams.length;
  }

  private listFormationItem(index: number, row: BattleMFOrderItemGui): void {
    const team = this.teams[index]!;
    row.m_lblTit.text = `第${index + 1}队`;
    row.m_power.text = String(this.getTeamPower(team));
    row.m_ctxVState.selectedPage = 'no';
    this.showFidDetailInfo(row.m_listRole, team);
    row.off(UI_EVENT.TOUCH_BEGIN).on(UI_EVENT.TOUCH_BEGIN, (event: UiEvent) => this._onTouchBegin(index, event));
  }

  private showFidDetailInfo(heads: BattleMFOrderItemGui['m_listRole'], team: readonly TeamPosInfo[]): void {
    heads.itemRenderer = (i, { m_head }) => {
      const place = muser.myData.getFormationPosRoleUId(team, i + 1);
      if (!place) return mroleUtil.setRoleHeadInfoNull(m_head);
      const hero = heroAt(place) ?? place;
      mroleUtil.setRoleHeadInfo(m_head, hero.roleId, this.getRoleLevel(hero), false, hero.breakLv);
    };
    heads.numItems = mbattleConst.ROLE_NUM_MAX;
  }

  private _onTouchBegin(index: number, event: UiEvent): void {
    const { m_listFormation, m_selectFidInfo } = this.guiComp;
    event.stop();
    if (this.drag) this.updateView();
    event.capture(m_selectFidInfo);
    const row = this.rows[index]!;
    const corner = row.localToGlobal();
    const offset = { x: corner.x - event.x, y: corner.y - event.y };
    this.drag = { index, touchId: event.touchId, offset, startY: event.y, startPosY: m_listFormation.scrollPane.posY };
    row.m_ctxVState.selectedPage = 'yes';
    m_selectFidInfo.visible = true;
    this.showFidDetailInfo(m_selectFidInfo.m_listRole, this.teams[index]!);
    this._onTouchMove(event);
  }

  private _onTouchMove(event: UiEvent): void {
    if (this.drag?.touchId !== event.touchId) return;
    const { m_listFormation, m_selectFidInfo } = this.guiComp;
    const { index, offset, startY, startPosY } = this.drag;
    const { x, y } = this.guiComp.globalToLocal(event.x + offset.x, event.y + offset.y);
    m_selectFidInfo.setXY(x, y);
    m_listFormation.scrollPane.posY = startPosY - (startY - event.y) / SCROLL_RATIO;
    m_selectFidInfo.m_ctxVState.selectedPage = [-1, index].includes(this.rowAt(event)) ? 'no' : 'yes';
  }

  private _onTouchEnd(event: UiEvent): void {
    if (this.drag?.touchId !== event.touchId) return;
    const { teams } = this;
    const [from, to] = [this.drag.index, this.rowAt(event)];
    if (to >= 0) [teams[from], teams[to]] = [teams[to]!, teams[from]!];
    this.updateView();
  }

  private rowAt({ x, y }: Point): number {
    return this.rows.findIndex(row => {
      const at = row.globalToLocal(x, y);
      return at.x >= 0 && at.x <= row.width && at.y >= 0 && at.y <= row.height;
    });
  }

  private onClickCancel(): void {
    this.module.hide();
  }

  private onClickSave(): void {
    const { fid, subId = 0, teamCount = this.teams.length } = this.moduleData;
    const teamList = mforTeamUtil.teamPosList2FightTeam(this.teams);
    mbattleProto.toFormationUpdateReq({ id: fid, subId, teamCount, teamList });
    this.module.hide();
  }

  private getTeamPower(team: readonly TeamPosInfo[]): number {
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

/*
 * Shows a group's conditions and price with the line-up for it, and leads on to the editor or the
 * sign-up. Each update looks for a saved line-up and, where there is none, deals one from the
 * player's heroes and sends it to be saved if it is full. Drawing prefers saved teams to dealt
 * ones. Both buttons first pass checkLineup; signing then counts the saved heroes, has the price
 * checked and opens SwordSignConfirmModule. `autoTeams` and `hasLineup` are settled in update and
 * hold until the next one.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { ModuleName } from '#src/game/config/ModuleName';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { mbattleProto } from '#src/game/features/battle/BattleProto';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type SwordRoleGroupItemGui, SwordSignUIGui } from '#src/gen/gui/Sword';
import type { FightFormation, FightTeam } from '#src/gen/messages';
import { dealTeams } from '../dealTeams';
import { mswordConst } from '../SwordConst';
import { mswordEvent } from '../SwordEvent';
import { SwordLogic } from '../SwordLogic';
import { mswordUtil } from '../SwordUtil';
import { mswordUIUtil } from './SwordUIUtil';

const FID = FORMATION_FID.SWORD_ATTACK;
const TEAM_HEIGHT = 112;
/** Of the panel without its teams. */
const FRAME_HEIGHT = 553;

/** One group's terms and the line-up with which the player would enter it. */
@fClass('SwordSignModule')
export class SwordSignModule extends CompPanelUIBase<SwordSignUIGui, OpenData<'SwordSignModule'>> {
  override guiCls = SwordSignUIGui;
  override binderCls = SwordSignBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SwordSignBinder')
class SwordSignBinder extends FViewBinder<SwordSignModule> {
  /** Dealt at the opening where the group has no saved line-up; shown also where it is too small to be saved. */
  private autoTeams: FightTeam[] | null = null;
  /**
   * True for a saved line-up even if it has gaps, and for a dealt one only if it is full.
   */
  private hasLineup = false;

  /**
   * ApplyCost holds the item's id and then the amount; what is missing becomes 0.
   */
  private get cost() {
    const [itemId = 0, num = 0] = this.moduleData.cfg.ApplyCost;
    return { itemId, num };
  }

  override initViews(): void {
    this.guiComp.m_roleGroupList.itemRenderer = (i, row) => this.drawTeam(i, row);
  }

  override addEvents(): void {
    const { m_btnSet, m_btnSign } = this.guiComp;
    // checkLineup gives the player the reason itself, so a false simply stops here.
    m_btnSet.onClick(() => this.checkLineup() && this.openEditor());
    m_btnSign.onClick(() => this.checkLineup() && this.askToSign());
    // drawTeams reads the saved teams afresh each time, so a redraw is enough to replace dealt
    // teams with saved ones.
    this.listen(muser.myData, mcommonEvent.FORMATION_SC, this.drawTeams);
    const { SWORD_SIGN_COMPLETE, SIGN_OVER } = mswordEvent;
    this.listen(SwordLogic.instance, SWORD_SIGN_COMPLETE, () => this.module.hide());
    this.listen(SwordLogic.instance, SIGN_OVER, () => this.module.hide());
  }

  override update({ cfg }: OpenData<'SwordSignModule'>): void {
    const gui = this.guiComp;
    const { GroupID, TeamNum } = cfg;
    // Cleared first, or teams dealt for the group shown before could appear under this one.
    this.autoTeams = null;
    // Only the presence of teams is tested, not their size: a line-up the player left incomplete
    // is kept and not dealt over.
    this.hasLineup = !!this.savedTeams()?.length;
    if (!this.hasLineup) this.deal();

    const [size, stage] = mswordUIUtil.getTeamTip(GroupID);
    mswordUIUtil.setSwordGroupIcon(gui.m_groupIcon, GroupID);
    gui.m_signLimit1.text = `1.${size}`;
    gui.m_signLimit2.text = `2.${stage}`;
    mitemUtil.setItemIcon(this.cost.itemId, gui.m_priceIcon);
    gui.m_lblPrice.text = String(this.cost.num);
    // The panel grows with the number of teams: three give 112 * 3 + 553 = 889, of which the list
    // takes 336.
    muiUtil.popCenterNodeMiddle(gui.m_centerNode, TEAM_HEIGHT * TeamNum + FRAME_HEIGHT);
    gui.m_roleGroupList.height = TEAM_HEIGHT * TeamNum;
    this.drawTeams();
  }

  /**
   * Undefined where nothing is saved for this group. The key is the same id, group and team count
   * that formationOf sends.
   */
  private savedTeams(): TeamPosInfo[][] | undefined {
    const { GroupID, TeamNum } = this.moduleData.cfg;
    return muser.myData.getFormationById(FID, GroupID, TeamNum)?.posList;
  }

  private formationOf(teamList: FightTeam[]): FightFormation {
    const { GroupID, TeamNum } = this.moduleData.cfg;
    return { id: FID, subId: GroupID, teamCount: TeamNum, teamList };
  }

  /** Only a full line-up is saved. */
  private deal(): void {
    const { cfg } = this.moduleData;
    const heroes = mswordUtil.heroesFrom(cfg.LayerID);
    // A hero without a role configuration is dealt with location 0.
    const teams = dealTeams(heroes, cfg, roleId => RoleCfg.getRole(roleId)?.RoleLocation ?? 0);
    this.autoTeams = teams.map(team => ({ posList: team.map(({ pos, hero }) => ({ pos, roleUId: hero.roleUId })) }));
    // Heroes are counted over all the teams: three teams of five need 15, and with 14 the flag
    // stays false and nothing is sent.
    this.hasLineup = teams.flat().length === cfg.TeamNum * cfg.RoleNum;
    if (this.hasLineup) mbattleProto.toFormationUpdateReq(this.formationOf(this.autoTeams));
  }

  private drawTeams(): void {
    // The group's full number of rows is drawn, also where fewer teams exist; those rows show
    // empty places.
    this.guiComp.m_roleGroupList.numItems = this.moduleData.cfg.TeamNum;
  }

  private drawTeam(index: number, { m_listRole }: SwordRoleGroupItemGui): void {
    // The fallback works per team and only where the saved one is absent. A team saved empty stays
    // empty and is not filled from the dealt ones.
    const team = this.savedTeams()?.[index] ?? this.autoTeams?.[index]?.posList ?? [];
    m_listRole.itemRenderer = (i, { m_head }) => {
      // Places count from 1 and list rows from 0, and a team may have gaps, so the hero is sought
      // by `pos` and not by index.
      const place = team.find(({ pos }) => pos === i + 1);
      const hero = place && muser.myData.getRoleInfoByRoleUId(String(place.roleUId));
      // A place whose hero is not found among the player's is drawn like a free one.
      if (!hero) return mroleUtil.setRoleHeadInfoNull(m_head);
      // The level shown is that of the hero's copy from asCopy, while breakLv is the hero's own.
      mroleUtil.setRoleHeadInfo(m_head, hero.roleId, mswordUtil.asCopy(hero).level, false, hero.breakLv);
    };
    m_listRole.numItems = mbattleConst.ROLE_NUM_MAX;
  }

  private checkLineup(): boolean {
    if (!this.hasLineup) mpopupUtil.toast(this.mLang.SIGN.ROLE_LESS);
    return this.hasLineup;
  }

  private openEditor(): void {
    const callBack = () => this.drawTeams();
    mmodule.showGuiModule(ModuleName.SwordFSRoleModule, { cfg: this.moduleData.cfg, fid: FID, callBack });
  }

  /** The server takes the fee with the sign-up. */
  private askToSign(): void {
    const { cfg } = this.moduleData;
    // Only saved teams count, so a dealt line-up that has not been saved yet gives 0. With three
    // teams of five and one of them empty, 10 is below 15 and the sign-up stops with a toast.
    const placed = (this.savedTeams() ?? []).flat().length;
    if (placed < cfg.TeamNum * cfg.RoleNum) return mpopupUtil.toast(this.mLang.SIGN.TEAM_NOT_FULL);
    // Passed on as a callback, so the confirmation opens only once costOrConvert calls it.
    const succCb = () => mmodule.showGuiModule(ModuleName.SwordSignConfirmModule, { cfg });
    mbagUtil.costOrConvert({ itemArray: [this.cost], succCb });
  }
}

/*
 * Edits a stored line-up on a full screen. The module passes data events to the binder, the binder
 * decides when to redraw, and the role and team models hold the cards and the teams. An update
 * loads a draft or the stored formation into the team model, then fills limits, role list and
 * power, and last remembers the teams as text. Saving sends the teams and hides the screen at
 * once; a later FORMATION_SC event redraws the screen only while its teams still equal the
 * remembered text. Hiding also keeps a draft.
 */
import { fClass, FViewBinder, mlang, mmodule, mstring, type OpenData } from '#src/framework';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { ModuleName } from '#src/game/config/ModuleName';
import { formationIdOfLineup } from '#src/game/features/battle/FightConst';
import { mbattleProto } from '#src/game/features/battle/BattleProto';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { FrontBackLogic } from '#src/game/features/login/FrontBackLogic';
import type { CompFSCardModel } from '#src/game/lineup/CompFSCardModel';
import { CompFSRole } from '#src/game/lineup/CompFSRole';
import { CompFSTeamModel, lineupDraft } from '#src/game/lineup/CompFSTeamModel';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightFSRoleUIGui } from '#src/gen/gui/Knight';
import type { FightFormation, RoleInfoSC } from '#src/gen/messages';
import { KnightModuleBase } from './heroes/KnightModuleBase';

type Lineup = OpenData<'FormationFSRoleModule'>;

/** Base of the screens that edit a stored line-up outside any fight. */
@fClass('FormationEditorBase')
export class FormationEditorBase<Data extends Lineup = Lineup> extends KnightModuleBase<KnightFSRoleUIGui, Data> {
  override guiCls = KnightFSRoleUIGui;
  override binderCls = FormationFSRoleBinder;
  override defData: FullScreenOptions = { showBack: true };

  protected override addLogicEvents(): void {
    // The binder is reached with `?.` in these handlers, so an event that arrives while there is
    // none does nothing.
    this.listen(muser.myData, muser.USER_DATA_EVENT.ROLE_INFO_UPDATE, this._onRoleInfoUpdate);
    // A hero's power comes after the rest of his record.
    const { ATTR_UPDATE } = mknightEvent.KNIGHT_EVENT;
    this.listen(KnightDetailLogic.instance, ATTR_UPDATE, () => this.binder?.showCurFightPower());
    this.listen(muser.myData, mcommonEvent.FORMATION_SC, this.onSetFormation);
    // Going to the background keeps the draft too, because the hide hooks of the binder run only
    // when the screen itself is hidden.
    this.listen(FrontBackLogic.instance, FrontBackLogic.EVENT_HIDE, () =>
      this.binder?.fsRoleModel.oTeamModel.keepDraft(),
    );
  }

  private _onRoleInfoUpdate(role: RoleInfoSC): void {
    this.binder?.fsRoleModel.updateRoleInfo(role);
  }

  private onSetFormation(saved: FightFormation): void {
    this.binder?.onSaved(saved);
  }
}

@fClass('FormationFSRoleBinder')
export class FormationFSRoleBinder extends FViewBinder<FormationEditorBase> {
  /**
   * Set in initViews, so it is undefined before that and while newModel() is still running.
   */
  private oFsRoleModel!: FormationFSRoleModel;
  /** The line-up as it was drawn last. */
  private loaded = '';
  /**
   * Tells beforeHide that the teams were sent, so no "not saved" toast appears. Each update()
   * clears it.
   */
  isSent = false;

  /** Which line-up is edited. */
  get lineup(): Lineup {
    return this.moduleData;
  }

  get fsRoleModel(): FormationFSRoleModel {
    return this.oFsRoleModel;
  }

  override initViews(): void {
    this.oFsRoleModel = this.newModel();
    this.guiComp.m_pos.onClick(() =>
      mmodule.showGuiModule(ModuleName.BattlePosAdditionModule, { formationId: formationIdOfLineup(this.lineup.fid) }),
    );
  }

  /**
   * A subclass can override this to edit with its own model; initViews calls it once.
   */
  protected newModel(): FormationFSRoleModel {
    return new FormationFSRoleModel(this);
  }

  /**
   * A hero without a record counts as 0, so the total stays a number. Subclasses may take the
   * power from elsewhere.
   */
  protected powerOf({ roleUId }: LineupHero): number {
    return muser.myData.getRoleInfoByRoleUId(roleUId)?.fight ?? 0;
  }

  /**
   * The teams must be loaded first, since the later steps work on them. The text is taken last, so
   * that it describes what has just been drawn.
   */
  override update(): void {
    this.isSent = false;
    const editor = this.fsRoleModel;
    editor.oTeamModel.initDefTeamRoles();
    editor.setLimitRoles();
    editor.setRoleList();
    this.showCurFightPower();
    this.loaded = this.teamsText();
  }

  /** Redraws only this line-up, and never over what the player has changed meanwhile. */
  onSaved({ id, subId, teamCount }: FightFormation): void {
    const { lineup } = this;
    // A missing subId counts as 0 and a missing teamCount as 1, the same defaults that the save
    // request uses. A line-up with only fid 3 thus matches a saved one with id 3, subId 0 and
    // teamCount 1.
    const isOwn = id === lineup.fid && subId === (lineup.subId || 0) && teamCount === (lineup.teamCount || 1);
    if (isOwn && this.teamsText() === this.loaded) this.update();
  }

  /**
   * Text makes two states of the teams comparable by content; comparing the maps themselves would
   * compare references.
   */
  private teamsText(): string {
    return JSON.stringify(this.fsRoleModel.getSelRolePosMap());
  }

  showCurFightPower(): void {
    // Empty cards add nothing. Two heroes of 1200 and 800 give 2000, whatever the number of empty
    // places.
    const heroes = this.fsRoleModel.getMCard().flatMap(card => card.roleInfo ?? []);
    const power = heroes.reduce((sum, hero) => sum + this.powerOf(hero), 0);
    this.guiComp.m_fightPower.title = mstring.numFormat(power);
  }

  override beforeHide(): void {
    // keepDraft() stands first in the condition so that it runs after a save as well; only the
    // toast depends on isSent.
    if (this.fsRoleModel.oTeamModel.keepDraft() && !this.isSent) mpopupUtil.toast(mlang.text('TOAST').NOT_SAVED);
  }

  /**
   * The callback gets the teams as they stand at closing, whether they were saved or not.
   */
  override onHide(): void {
    this.fsRoleModel.oTeamModel.keepDraft();
    this.moduleData.callBack?.(this.fsRoleModel.oTeamModel.myTeams);
  }

  override dispose(): void {
    // The `?.` covers a binder that is disposed before initViews has made the model.
    this.oFsRoleModel?.dispose();
    super.dispose();
  }
}

@fClass('FormationFSRoleModel')
export class FormationFSRoleModel extends CompFSRole<KnightFSRoleUIGui> {
  /**
   * The base constructor has to set mUi before the team model and the button can use it. The
   * binder's fsRoleModel is not assigned yet at this point, so nothing here may call
   * showCurFightPower() directly; the callbacks do so later.
   */
  constructor(private readonly binder: FormationFSRoleBinder) {
    super(binder.guiComp);
    this.initBattleTeam();
    this.mUi.m_btnSave.onClick(this._onClickSave, this);
  }

  getMCard(): CompFSCardModel[] {
    return this.mCards;
  }

  private initBattleTeam(): void {
    const teams = (this.oTeamModel = new FormationEditTeamModel(this.mUi.m_team));
    teams.setBinder(this.binder);
    // Another team brings other heroes onto the cards, so the total is counted again after the
    // switch.
    teams.setTeamChangeFunc((from, to) => {
      this.onTeamIdxChange(from, to);
      this.binder.showCurFightPower();
    });
  }

  override updateRoleCellInQueue(roleUId: string, inQueue: boolean): void {
    super.updateRoleCellInQueue(roleUId, inQueue);
    this.binder.showCurFightPower();
  }

  /** The screen does not wait for the reply. */
  private _onClickSave(): void {
    const { fid, subId, teamCount } = this.binder.lineup;
    const teamList = this.getSelRolePosMap();
    // isSent has to be set before hide(), because beforeHide reads it.
    const save = () => {
      mbattleProto.toFormationUpdateReq({ id: fid, subId: subId || 0, teamCount: teamCount || 1, teamList });
      this.binder.isSent = true;
      this.binder.module?.hide();
    };
    // An empty line-up is sent only after the player confirms it; with at least one hero the save
    // runs straight away.
    if (this.oTeamModel.roleTotNum) save();
    else mpopupUtil.alert({ msg: mlang.text('BATTLE').SAVE_EMPTY, yesFunc: save });
  }

  initMyRoles(teamIdx: number): void {
    this.showPlaces(this.oTeamModel.myTeams[teamIdx]);
  }
}

/**
 * Chooses where the edited teams come from and keeps the cards in step with the chosen team.
 */
class FormationEditTeamModel extends CompFSTeamModel {
  override bShowChangeTeam = true;
  private oBinder!: FormationFSRoleBinder;

  setBinder(binder: FormationFSRoleBinder): void {
    this.oBinder = binder;
  }

  override initDefTeamRoles(): void {
    super.initDefTeamRoles();
    const { fid, subId, teamCount, formation } = this.oBinder.lineup;
    // A formation handed over by the opener wins over the player's stored one. With neither,
    // posList is empty.
    const { posList = [] } = formation ?? muser.myData.getFormationById(fid, subId || 0, teamCount || 1) ?? {};
    const name = lineupDraft(fid, subId, teamCount);
    // Teams and places are copied, so moving heroes on the screen does not alter the stored
    // formation or the draft before a save.
    const teams = this.orDraft(name, posList).map(team => team.map(place => ({ ...place })));
    mforTeamUtil.teamPosNewRoleInfo(teams);
    this.setMyTeams(teams);
    // A line-up that was never stored still gets one team to fill; the team switch is shown only
    // from two teams on.
    this.setTotTeamNum(Math.max(1, posList.length));
    this.oBinder.guiComp.m_ctrlTeam.selectedPage = yesNo(posList.length > 1);
    this.initMyRolesTeamAndPos();
    // Comes after setMyTeams(), because it shows team 0 by reading myTeams[0].
    this.changeByTeamIdx(0);
  }

  /**
   * Puts the heroes of the chosen team on the cards before the base class completes the switch.
   */
  override changeByTeamIdx(index: number): void {
    this.oBinder.fsRoleModel.initMyRoles(index);
    super.changeByTeamIdx(index);
  }

  override onClickChangeTeamOrder(): void {
    const { fid, subId, teamCount } = this.oBinder.lineup;
    this.oBinder.fsRoleModel.openTeamOrder({ fid, subId, teamCount });
  }
}

/*
 * Ties the battle screen to its logic from the line-up to the last bout. `initDefAndCards` has to
 * run first: it takes a battlefield from the global pool, builds the editor and fight models on
 * it, and fills in teams, buttons and powers; before that, `field` and the models are null. The
 * state of the fight stays in the logic and is read at each call, while button clicks go back to
 * the logic, to the server or to another module. The powers shown during bouts are the exception,
 * as they are stored here by `keepPowers` when the fight is requested.
 */
import { fClass, FViewBinder, mfGlobal, mmodule, mstring, mtrace, mview } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { mloginProto } from '#src/game/features/login/LoginProto';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { mglobalPoolUtil } from '#src/game/widgets/GlobalPoolUtil';
import { CompBattleCardsGui } from '#src/gen/gui/Battle';
import { mbattleConst } from '../BattleConst';
import { formationIdOf } from '../FightConst';
import type { BattleLogic } from '../BattleLogic';
import { mbattleUIUtil } from '../BattleUIUtil';
import { BattleFightModel } from '../playback/BattleFightModel';
import type { BattleModule } from './BattleModule';
import type { CardRole } from '../playback/card/BattleCardModel';
import { BattleEditorModel } from './editor/BattleEditorModel';
import type { BattleCardsExt } from '../playback/card/BattleCardsExt';
import { StarTargets } from './field/StarTargets';

/**
 * Adds the field to the generated type only. At run time it exists once `_initCompent` has
 * assigned it.
 */
declare module '#src/gen/gui/Battle' {
  interface BattleMainUIGui {
    /** The battlefield, taken from the global pool while the screen shows. */
    m_center: BattleCardsExt | null;
  }
}

const { FIGHT_TYPE, FIGHT_MODE } = mbattleConst;

interface OwnPower {
  power: number;
  hasAssistant: boolean;
}

/** Sets the battle screen up for the line-up, switches it to the fight, and owns its buttons and read-outs. */
@fClass('BattleBinder')
export class BattleBinder extends FViewBinder<BattleModule> {
  oEditorModel: BattleEditorModel | null = null;
  oFightModel: BattleFightModel | null = null;
  /**
   * Stays null unless the fight type is WUJI, which is why its callers use optional calls that
   * then do nothing.
   */
  private starTargets: StarTargets | null = null;
  /** By team, as they went into the fight. */
  private ownPowers: OwnPower[] = [];

  get logic(): BattleLogic {
    return this.module.logic!;
  }
  /**
   * The assertion checks nothing at run time, so use this only after `_initCompent`.
   */
  get field(): BattleCardsExt {
    return this.guiComp.m_center!;
  }
  /** The heroes on the player's cards. */
  private get myHeroes(): CardRole[] {
    // A card without a hero adds an empty array, which `flatMap` drops. Without an editor the list
    // is empty.
    return this.oEditorModel?.getMCard().flatMap(card => card.roleInfo ?? []) ?? [];
  }

  override initViews(): void {
    mbattleUIUtil.placeTitle(this.guiComp.m_groupRound);
  }

  override addEvents(): void {
    this.guiComp.m_battleTop.m_pos.onClick(this._onClickPos, this);
  }

  override dispose(): void {
    super.dispose();
    this.oEditorModel?.dispose();
    this.oEditorModel = this.oFightModel = this.starTargets = null;
  }

  // ---- set-up ----

  initDefAndCards(): void {
    // The battlefield comes first, because nearly every later step reaches it through `field`. The
    // models follow before the team is set up and before the side cards pass from the editor to
    // the fight model.
    this._initCompent();
    this._initCenterClick();
    const editor = this._initAllCards();
    this.initCurSpeed(false);
    this.setFightState(false);
    this.showSkillName(false);
    this.showHurtTip(false);
    this.showCureTip(false);
    this._initDefTeamAndTouch(editor);
    this.oFightModel!.initSideCards(editor.getSideCards());
    this.showBattlePower();
    editor.updateFactionList();
    this.initWujiLimit();
  }

  private _initCompent(): void {
    const { guiComp } = this;
    const field = guiComp.addChild(mglobalPoolUtil.getObjFromPool(CompBattleCardsGui.URL) as BattleCardsExt);
    mview.setSizeByParent(field);
    // The new field was added as the last child. The swap gives it the place of `m_touchBg`, which
    // moves to the last place instead.
    guiComp.swapChildren(field, guiComp.m_touchBg);
    guiComp.m_center = field;
    field.initByEnterPrepare();
  }

  private _initCenterClick(): void {
    const { m_btnBuff, m_btnSpeed, m_btnSkip, m_btnPause } = this.field;
    m_btnBuff.setClick(this._onClickShowBuff, this);
    m_btnSpeed.setClick(this._onClickSpeed, this);
    m_btnSkip.setClick(this._onClickSkip, this);
    m_btnPause.setClick(this._onClickPause, this);
  }

  private _initAllCards(): BattleEditorModel {
    const editor = (this.oEditorModel = new BattleEditorModel(this));
    this.oFightModel = new BattleFightModel(this);
    // Without prepare data the negation gives true, so changing teams is offered unless the caller
    // turned it off.
    editor.oTeamModel.setShowChangeTeam(!this.logic.prepareData?.notShowChangeTeam);
    editor.oFilterRole.setHeadEmptyText(this.mLang.EMPTY);
    return editor;
  }

  private _initDefTeamAndTouch(editor: BattleEditorModel): void {
    const { fightMode, fightType, prepareData, limitFactions, limitRoles, enemyTeams } = this.logic;
    editor.enableMyCardTouch(fightMode !== FIGHT_MODE.SERVER_PUSH);
    // A fight pushed by the server has no line-up to edit: its cards take no touches, and limits,
    // default team and role list are left out.
    if (fightMode === FIGHT_MODE.SERVER_PUSH) return;
    // Prepare data may be missing; the size limit then falls back to the constant, and the roles
    // and the list stay undefined.
    const { maxRole = mbattleConst.ROLE_NUM_MAX, myRoles, roleList } = prepareData ?? {};
    editor.setMaxRoleNum(maxRole);
    editor.setLimitFactions(limitFactions);
    editor.setLimitRoles(limitRoles);
    if (myRoles) editor.setRoles(myRoles);
    editor.oTeamModel.initDefTeamRoles();
    // Shown for no or one enemy team and hidden from two on; missing enemy data counts as none.
    this.guiComp.m_btnFormation.visible = (enemyTeams?.teams.length ?? 0) < 2;
    const isSword = fightType === FIGHT_TYPE.SWORD_ATTACK || fightType === FIGHT_TYPE.SWORD_DEFEND;
    // The missing list is only reported; the set-up goes on and passes it to the editor as it is.
    if (isSword && !roleList?.length) mtrace.error('fight type should pass roleList!!!', fightType);
    editor.setRoleList(roleList);
  }

  // ---- states ----

  setFightState(started: boolean): void {
    const { field, guiComp } = this;
    field.m_btnPause.visible = mfGlobal.isDebug();
    this.initBtnSkipState();
    this.showBack(!started);
    // The screen and the battlefield each have a state controller of their own, and both must be
    // on the same page.
    guiComp.m_fightState.selectedPage = field.m_fightState.selectedPage = started ? 'start' : 'prepare';
  }

  showBack(isEditing: boolean): void {
    const { btnBack } = this.module;
    // Shown only while the line-up is edited, and even then not if the prepare data forbids it.
    // The module may have no such button.
    if (btnBack) btnBack.visible = isEditing && !this.logic.prepareData?.notShowBack;
  }

  resetCardsByPlayBack(): void {
    this.oFightModel?.resetCards();
    this.field.sortByZIdx();
  }

  battleEndCallFunc(): void {
    this.starTargets?.shrinkWujiLimit();
  }

  showSkillName(visible: boolean): void {
    this.field.m_skillNTip.visible = visible;
  }
  showHurtTip(visible: boolean): void {
    this.field.m_hurtTip.visible = visible;
  }
  showCureTip(visible: boolean): void {
    this.field.m_recoverTip.visible = visible;
  }

  // ---- powers and star targets ----

  /** A fight that arrives ready has no line-ups to measure. */
  private showBattlePower(): void {
    const isEdited = this.logic.fightMode === FIGHT_MODE.EDITOR;
    // Drops powers kept from an earlier line-up, so that `showBoutPowers` cannot show them for a
    // fight without one.
    this.ownPowers = [];
    this.guiComp.m_battleTop.m_powerState.selectedPage = yesNo(isEdited);
  }

  updateMeCurTeamPower(): void {
    this.showOwnPower(this.powerOf(this.myHeroes));
  }

  updateEnyCurTeamPower(): void {
    this.showEnemyPower(this.oEditorModel!.oTeamModel.selTeamIdx);
  }

  /** Call it when the fight is asked for: what the win brings arrives before the fight itself. */
  keepPowers(): void {
    // The index in this array is the team index by which `showBoutPowers` reads it, so the order
    // of `myTeams` must be kept.
    this.ownPowers = this.oEditorModel!.oTeamModel.myTeams.map(team => this.powerOf(team));
  }

  /** Each bout is fought by another team than the one that was edited last. */
  showBoutPowers(): void {
    const { curTeamIdx } = this.logic;
    const own = this.ownPowers[curTeamIdx];
    // Nothing was kept for this team, as in a fight that arrived ready; both read-outs stay as
    // they are.
    if (!own) return;
    this.showOwnPower(own);
    this.showEnemyPower(curTeamIdx);
  }

  /** The power leaves out an assistant, which the layout then says. */
  private powerOf(team: readonly Pick<TeamPosInfo, 'roleUId'>[]): OwnPower {
    const editor = this.oEditorModel!;
    const ids = team.map(({ roleUId }) => String(roleUId));
    const own = ids.filter(roleUId => !editor.isAssistRole({ roleUId }));
    // A hero the editor does not know adds 0. With heroes of 1000 and 800 and an assistant of 500,
    // the power is 1800 and `hasAssistant` is true, because two ids are left of three.
    const power = own.reduce((sum, roleUId) => sum + (editor.getRoleByRoleUId(roleUId)?.fight ?? 0), 0);
    return { power, hasAssistant: own.length < ids.length };
  }

  private showOwnPower({ power, hasAssistant }: OwnPower): void {
    const { m_battlePowerSelf, m_hasAssistant } = this.guiComp.m_battleTop;
    m_battlePowerSelf.m_lab.text = mstring.numFormat(power);
    m_hasAssistant.selectedPage = yesNo(hasAssistant);
  }

  private showEnemyPower(teamIdx: number): void {
    const power = this.logic.enemyTeams?.teams[teamIdx]?.power ?? 0;
    // A power of 0 also stands for missing enemy data, so it is shown as unknown and not as a
    // number.
    this.guiComp.m_battleTop.m_battlePowerArmy.m_lab.text = power > 0 ? mstring.numFormat(power) : '???';
  }

  private initWujiLimit(): void {
    const { guiComp, logic } = this;
    const isWuji = logic.fightType === FIGHT_TYPE.WUJI;
    guiComp.m_hasWujiBattle.selectedPage = yesNo(isWuji);
    if (!isWuji) return;
    const { levelId = 0 } = (logic.prepareData?.extData ?? {}) as { levelId?: number };
    // Passed as a function, so that the targets see the heroes on the cards at the time they ask,
    // not those at set-up.
    this.starTargets = new StarTargets(guiComp, levelId, () => this.myHeroes);
  }

  updateWujiLimit(): void {
    this.starTargets?.updateWujiLimit();
  }

  // ---- skip ----

  /** With `showTip`, a refusal is told to the player. */
  private canSkip(showTip: boolean): boolean {
    const { isRecord, prepareData, fightFrom } = this.logic;
    // The order decides: a record or the gift privilege allows skipping outright, then a check
    // given by the caller has the sole say, and only without one does the level count. There, an
    // empty tip means that skipping is unlocked.
    if (isRecord || ActivityPrivilegeGiftLogic.instance.checkHasFightSkip()) return true;
    if (prepareData?.checkSkip) return showTip ? prepareData.checkSkip(true) : prepareData.checkSkip();
    const tip = LevelPrivilegeLogic.instance.getUnlockSkipTipTxt(fightFrom);
    if (tip && showTip) mpopupUtil.toast(tip);
    return !tip;
  }

  initBtnSkipState(): void {
    const button = this.field.m_btnSkip;
    button.m_lock.visible = false;
    // Asks silently, since this only sets the look of the button; the click asks again and tells
    // the player about a refusal.
    button.m_isDefUnlock.selectedPage = yesNo(this.canSkip(false));
  }

  private _onClickSkip(): void {
    if (this.canSkip(true)) this.logic.setSkip(true);
  }

  // ---- speed ----

  initCurSpeed(showTip: boolean): void {
    const { speedLevel } = this.logic;
    this.field.m_btnSpeed.text = String(speedLevel);
    LevelPrivilegeLogic.instance.isDisGuideFormBattalSpeed(speedLevel, showTip);
  }

  /** Points out a newly unlocked speed before the fight goes on. */
  checkLevelPrivilege(done: () => void): void {
    // The fight waits for `done`, which is handed on and not called here.
    LevelPrivilegeLogic.instance.isUnlockBattalSpeed(this.field.m_btnSpeed, done);
  }

  private _onClickSpeed(): void {
    // Asks for the level above the current one; the privilege logic decides which level that
    // request turns into.
    this._setSpeed(LevelPrivilegeLogic.instance.getNextSpeed(this.logic.speedLevel + 1));
  }

  /** The server keeps the level; the fight changes speed when it has answered. */
  private _setSpeed(level: number): void {
    mloginProto.settingOptReq(mcommonConst.PLAYER_SETTING_OPT.FIGHT_SPEED, level);
  }

  // ---- other buttons ----

  private _onClickPause(): void {
    this.logic.setPause(!this.logic.isPause);
  }
  private _onClickShowBuff(): void {
    mmodule.showGuiModule(ModuleName.BattleBuffInfoModule);
  }
  private _onClickPos(): void {
    const formationId = formationIdOf(this.logic.fightType);
    mmodule.showGuiModule(ModuleName.BattlePosAdditionModule, { formationId });
  }
}

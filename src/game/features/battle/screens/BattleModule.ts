/*
 * Carries a fight from the line-up to the result by answering the events of the battle logic.
 * Opening lays out the field and then waits for the player, sends a line-up at once or takes over
 * a pushed fight. A fight start or a team change runs the start sequence, a chain of loading,
 * animation and bout tip that ends in the heart skills; round events then drive the cards, while
 * the overlays draw the skill effects. The `starting` timer and the `isReset` flag tie these
 * phases together, and the ways out of the sequence lead through stopStartSequence.
 */
import type { Skeleton } from '#src/engine';
import { fClass, type JTimer, mmodule, mstring, mtrace, mview, type OpenData } from '#src/framework';
import { type UiComponent, UiTween } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { FrontBackLogic } from '#src/game/features/login/FrontBackLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { WujiLogic } from '#src/game/features/wuji/WujiLogic';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import { GameProxy } from '#src/game/net/GameProxy';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mglobalPoolUtil } from '#src/game/widgets/GlobalPoolUtil';
import { BattleMainUIGui, BattleMTeamIdxStateGui } from '#src/gen/gui/Battle';
import type { FightRoundInfo, RoleHeartSkill, RoleInfoSC, RoleRoundInfo } from '#src/gen/messages';
import { type BattleResultData, mbattleConst } from '../BattleConst';
import {
  type CartoonRequest,
  type FullSkillRequest,
  type HeroMask,
  mbattleEvent,
  type SkillNameRequest,
} from '../BattleEvent';
import { BattleLogic } from '../BattleLogic';
import { mbattleUIUtil } from '../BattleUIUtil';
import { mbattleUtil } from '../BattleUtil';
import { FIGHT_TYPE_2_FID } from '../FightConst';
import { MissionCfg } from '../MissionCfg';
import { after, type Done } from '../playback/completions';
import { BattleBinder } from './BattleBinder';
import type { BattleMTeamIdxStateExt } from './field/BattleMTeamIdxStateExt';
import { FightOverlays } from './field/FightOverlays';

const { BATTLE_EVENT } = mbattleEvent;
const { FIGHT_MODE, FIGHT_TYPE, CARD_SIDE } = mbattleConst;

const START_SPINE = 'Spine/Start/fightstart';
/** A bout begins after this long even if its start animation or its resources have not come. */
const START_TIMEOUT_SECONDS = 15;
const POINTER_CHECK_SECONDS = 1;
/** Give music and battlefield to fights without their own. */
const DEFAULT_MISSION = 1;
const DEFAULT_BATTLEFIELD = 1;

/** The screen of every fight: first both line-ups, then the replay bout by bout, and the result screen on top. */
@fClass('BattleModule')
export class BattleModule extends CompFullUIBase<BattleMainUIGui, OpenData<'BattleModule'>> {
  override guiCls = BattleMainUIGui;
  override binderCls = BattleBinder;
  override depLogic = BattleLogic;
  override langKey = mbattleConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };
  override bundles = [BundleName.Common, BundleName.Icon, BundleName.SceneMap].map(name => ({
    bundleName: name,
    pkgNames: [name],
  }));

  /**
   * Exists from onShow until _removeCenter. Being null also tells the other methods that the field
   * is gone: no start sequence begins then, and effect requests are dropped.
   */
  private overlays: FightOverlays | null = null;
  /**
   * Made the first time a fight of several bouts needs it, and only updated after that.
   */
  private boutStrip: BattleMTeamIdxStateExt | null = null;
  /** The timeout of the start sequence, while one runs. */
  private starting: JTimer | null = null;
  /** From a reset until the next start sequence has ended. */
  private isReset = false;

  private get battle(): BattleLogic {
    return this.logic!;
  }

  protected override addLogicEvents(): void {
    const { battle } = this;
    const { myData } = muser;
    this.listen(battle, BATTLE_EVENT.FIGHT_START, this.onFightStart);
    this.listen(battle, BATTLE_EVENT.TEAM_CHANGE, this.onTeamChange);
    this.listen(battle, BATTLE_EVENT.WILL_PLAY_BACK, this.onWillPlayBack);
    this.listen(battle, BATTLE_EVENT.PLAY_HEART_SKILLS, this.onPlayHeartSkills);
    this.listen(battle, BATTLE_EVENT.ROUND_CHANGE, this.onRoundChange);
    this.listen(battle, BATTLE_EVENT.SHOW_HERO_MASK, this.onShowHeroMask);
    this.listen(battle, BATTLE_EVENT.SKILL_NAME_ANI, this.onSkillName);
    this.listen(battle, BATTLE_EVENT.SKILL_CARTOON, this.onSkillCartoon);
    this.listen(battle, BATTLE_EVENT.SKILL_FULL, this.onSkillFull);
    this.listen(battle, BATTLE_EVENT.SHOW_ROUND_TOT_HURT, this.onShowRoundTotHurt);
    this.listen(battle, BATTLE_EVENT.FIGHT_SKIP, this.onFightSkip);
    this.listen(battle, BATTLE_EVENT.FIGHT_END, this.onFightEnd);
    this.listen(GameProxy.instance, mserverEvent.CLOSED, this.onServerClosed);
    // The draft is saved when the game goes to the background as well as on hiding.
    this.listen(FrontBackLogic.instance, FrontBackLogic.EVENT_HIDE, this.keepDraft);
    this.listen(myData, muser.USER_DATA_EVENT.ROLE_INFO_UPDATE, this.onRoleInfoUpdate);
    this.listen(KnightDetailLogic.instance, mknightEvent.KNIGHT_EVENT.ATTR_UPDATE, this.onHeroPower);
    const { FIGHT_SPEED } = mcommonConst.PLAYER_SETTING_OPT;
    this.addLogicPropertyEvt(myData, muser.PROPERTY_PLAYER_SETTING, this, FIGHT_SPEED, this.onFightSpeedChange);
  }

  /** A full screen that opens over the fight does not hide it. */
  override fullCanHideMe(): boolean {
    return false;
  }

  // ---- opening and closing ----

  override show(layer: UiComponent, data?: OpenData<'BattleModule'>): void {
    // Paired with setRenderComplete in onShow, just as the loading display asked for below is
    // taken down there.
    this.setRenderNotStart();
    if (data) data.showLoading = true;
    super.show(layer, data);
  }

  protected override onShow(): void {
    super.onShow();
    const { battle, binder } = this;
    muiUtil.hideLoading();
    binder!.initDefAndCards();
    this.overlays = new FightOverlays(battle, binder!.field);
    this.setRenderComplete();
    this.showGuideView();
    // Must come before playMusic, which replaces the current music. The ??= keeps the first value,
    // so showing the screen again does not record the battle's own music as the one from before.
    battle.musicBefore ??= AudioLogic.instance.music;
    this.playMusic();
    this.initBg();

    // A pushed fight skips the editor, as the logic already holds its info; it is handed in again
    // once cards and overlays exist. An automatic fight sends its line-up straight away, and any
    // other waits for the player.
    if (battle.fightMode === FIGHT_MODE.SERVER_PUSH) {
      battle.setEditFormation(false);
      battle.setFightInfo(battle.fightInfo);
    } else if (battle.prepareData?.autoFight) this.startAutoFight();
  }

  private playMusic(): void {
    const mission = this.battle.missCfg ?? MissionCfg.getMissionCfg(DEFAULT_MISSION);
    if (mission) AudioLogic.instance.playById(mission.BgmID, true, true);
  }

  /** Takes no touches until the mission's guide, if it has one, has ended. */
  showGuideView(): void {
    // Raised before the check, so that a callback arriving at once still leaves the blocker
    // hidden.
    const blocker = this.guiComp.m_touchBg;
    blocker.visible = true;
    GuideLogic.instance.checkBattleGuide(this.battle.missionId, () => (blocker.visible = false));
  }

  initBg(): void {
    const { missCfg } = this.battle;
    this.guiComp.m_lblMission.text = missCfg?.Name ?? '';
    // With || a Battlefield of 0 also falls back to the default, not just a missing mission.
    WorldCfg.loadMapById(missCfg?.Battlefield || DEFAULT_BATTLEFIELD, this.guiComp.m_iconBg, false);
  }

  /** Sends the given or saved line-up without the editor. */
  private startAutoFight(): void {
    const { battle } = this;
    const { myTeams, fid, subFid } = battle.prepareData!;
    const enemyCount = battle.enemyTeams?.teams.length ?? 0;
    // A fid of 0 or none is looked up by fight type, and a type without an entry gives 0.
    const formationId = fid || (FIGHT_TYPE_2_FID[battle.fightType] ?? 0);
    // A line-up that came with the request wins; the saved formation is read only when that one is
    // missing or empty.
    const teams = myTeams?.teams.length
      ? mforTeamUtil.teams2FightTeam(myTeams)
      : muser.myData.getFormationById(formationId, subFid ?? mcommonConst.DEF_SUB_FID, enemyCount)?.info.teamList;
    // Nothing is sent unless there is both a line-up of one's own and at least one enemy team.
    if (teams?.length && enemyCount) this.binder!.oEditorModel!.sendTeams(teams);
    else mtrace.error('auto fight button formation data error!!!', battle.prepareData);
  }

  protected override onClickBack(): void {
    this.battle.exitBattle(true);
  }

  protected override onHide(): void {
    super.onHide();
    // The draft and the gains are dealt with before _removeCenter clears the heroes and gives the
    // field away.
    this.keepDraft();
    this.tellGains();
    this._removeCenter();
  }

  private keepDraft(): void {
    // A guide that starts anew expects the line-up as it was.
    if (!GuideLogic.instance.isShowGuide()) this.binder?.oEditorModel?.oTeamModel.keepDraft();
  }

  /** Only a lost line closes the screen during a fight, and then no result screen follows. */
  private tellGains(): void {
    const { battle } = this;
    // Outside a fight, or when a record is being watched, there are no gains to tell.
    if (!battle.isFightIng || battle.isRecord) return;
    // Fights of this type take their rewards from WujiLogic's own result instead of from the
    // battle logic.
    const isWuji = battle.fightType === FIGHT_TYPE.WUJI;
    muiUtil.showReward(isWuji ? WujiLogic.instance.getBattleResult().rewardList : battle.rewards);
  }

  override dispose(): void {
    // Goes before super.dispose so that the pooled field is handed back before the screen is torn
    // down. If onHide has already done it, the field is null and this call does nothing.
    this._removeCenter();
    super.dispose();
  }

  private _removeCenter(): void {
    const field = this.guiComp?.m_center;
    if (!field) return;
    // The sequence is stopped first, so none of its steps can reach a field that is back in the
    // pool. Heroes and effects are cleared while `overlays` is still set, because
    // removeAllHeroAndAni skips a null one; both references are dropped last.
    this.stopStartSequence();
    field.clearRelations();
    this.removeAllHeroAndAni();
    mglobalPoolUtil.returnObjToPool(field);
    this.guiComp.m_center = this.overlays = null;
  }

  removeAllHeroAndAni(): void {
    this.overlays?.clear();
    this.binder?.oFightModel?.removeHeroAndEff();
  }

  // ---- the start of a bout ----

  private onFightStart(): void {
    this.playMusic(); // it ended with the fight that is watched again
    this._doPlayFightStart();
  }

  private onTeamChange(): void {
    // The buff panels show roles of the bout that is over, so they close before the next one is
    // set up.
    mbattleUIUtil.hideBuffModule();
    this.resetBattleByPlayBack();
    this._doPlayFightStart();
  }

  private onWillPlayBack(): void {
    this.resetBattleByPlayBack();
  }

  resetBattleByPlayBack(): void {
    // A team change that follows a playback notice finds the field already reset. The flag falls
    // when a start sequence stops, and the next reset then runs in full.
    if (this.isReset) return;
    this.isReset = true;
    UiTween.killOf(this);
    this.center();
    this.removeAllHeroAndAni();
    this.binder!.resetCardsByPlayBack();
    this.binder!.showSkillName(false);
  }

  /** The start animation waits in its middle until the cards and the bout's resources are ready. */
  private _doPlayFightStart(): void {
    // A second start event during a running sequence is ignored, as is one that comes when the
    // field is gone.
    if (this.starting || !this.overlays) return;
    const { battle, overlays } = this;
    const binder = this.binder!;
    // The timeout updates the bout strip itself, since the loading step that normally does so may
    // never have run.
    const starting = this.timer.timeOut(this, START_TIMEOUT_SECONDS, () => {
      mtrace.warn('the start of the bout timed out');
      this._checkAndUpMTeamIdxState();
      this._doPlayFightByStartAniOver();
    });
    // The timer is also the identity of this sequence: a step left over from an earlier one finds
    // a different timer here, or null, and does nothing.
    this.starting = starting;
    /** A skip, a lost line or the screen's end abandons the sequence while its steps are still under way. */
    const step = (next: Done) => () => void (this.starting === starting && next());
    mmodule.hideModule(ModuleName.BattleWinModule);
    mmodule.hideModule(ModuleName.BattleFailModule);
    AudioLogic.instance.playById(SoundId.FIGHT_START);
    this._setRound(1);

    let spine: Skeleton;
    const begin = step(() => this._doPlayFightByStartAniOver());
    // With a single bout the fight begins right away; with two or more the tip is shown first and
    // its closing begins the fight.
    const announce = step(() => {
      if (battle.totTeamFight > 1) mmodule.showGuiModule(ModuleName.BattleBountTipModule, { closeCallback: begin });
      else begin();
    });
    // `spine` is set by now: one of the two parts comes from loading, and loading starts only in
    // handOver, after the assignment.
    const open = step(() => {
      spine.onComplete = announce;
      if (!spine.play('show')) announce();
    });
    // The two parts are the bout's resources, reported through `loaded`, and the cards, reported
    // by setFormationRoles at the end of this method. They may finish in either order.
    const partReady = after(2, open);
    const loaded = step(() => {
      this._checkAndUpMTeamIdxState();
      partReady();
    });
    const load = step(() => mbattleUtil.loadFightRes(overlays.cartoonPool, battle.oTeamModel!, loaded));
    const handOver = (figure: Skeleton) => {
      spine = figure;
      load();
    };
    // The figure is shown with 'idle', the waiting part; `open` later switches it to 'show', whose
    // completion moves the sequence on.
    muiUtil.showSpine(BundleName.Battle, START_SPINE, 'idle', undefined, handOver, 1, false);

    binder.setFightState(true);
    binder.showBoutPowers();
    binder.initCurSpeed(false);
    binder.oEditorModel!.updateLayerPosScaleAndZIdx();
    binder.oEditorModel!.updateFactionList(false);
    binder.oFightModel!.setFormationRoles(partReady);
  }

  private _checkAndUpMTeamIdxState(): void {
    const { guiComp } = this;
    // A fight of a single bout has no strip.
    if (this.battle.totTeamFight < 2) return;
    if (!this.boutStrip) {
      this.boutStrip = guiComp.addChild(BattleMTeamIdxStateGui.createInstance() as BattleMTeamIdxStateExt);
      mview.setSizeByParent(this.boutStrip);
      // The strip was added on top of the other children. Swapping puts it at the depth the field
      // had and the field above it.
      guiComp.swapChildren(this.boutStrip, guiComp.m_center!);
    }
    this.boutStrip.updateList();
  }

  private _doPlayFightByStartAniOver(): void {
    const { battle } = this;
    // Held on to so that goOn can tell whether the same fight is still running: if the animation
    // model has been replaced or dropped in the meantime, no heart skills are played.
    const { oAniModel: clock } = battle;
    // Ends the timeout too, which would otherwise run this method a second time.
    this.stopStartSequence();
    for (const { roleInfo, card } of this.binder!.oFightModel!.cards)
      if (roleInfo) clock?.addTransition(card.m_picHero.m_idle);
    // Both the privilege check and the watch below can call this, whichever is first, but the
    // fight must go on just once.
    const goOn = after(1, () => {
      watch.stop();
      if (battle.oAniModel === clock) battle.doPlayHeartSkill();
    });
    // A pointer that could not be opened never calls back.
    const watch = this.timer.schedule(this, POINTER_CHECK_SECONDS, () => {
      // Checked every second: while the guide is opening or shown the fight keeps waiting, and
      // otherwise it goes on without the callback.
      const pointer = ModuleName.GuideMainModule;
      if (!mmodule.isModuleOpenIng(pointer) && !mmodule.isModuleShow(pointer)) goOn();
    });
    // Has to stay below the declaration of `watch`: a callback that comes at once runs goOn, which
    // stops it.
    this.binder!.checkLevelPrivilege(goOn);
  }

  private stopStartSequence(): void {
    // Safe to call at any time: without a running sequence it changes nothing, not even `isReset`.
    if (!this.starting) return;
    this.starting.stop();
    // Cleared before the modules are hidden, because hiding the bout tip can fire its close
    // callback; `begin` then finds no sequence and does not start the fight.
    this.starting = null;
    this.isReset = false;
    mmodule.hideModule(ModuleName.AnimationModule);
    mmodule.hideModule(ModuleName.BattleBountTipModule);
  }

  // ---- the replay ----

  private onPlayHeartSkills(hearts: RoleHeartSkill[]): void {
    this.binder!.oFightModel!.playHeartSkill(hearts);
  }

  private onRoundChange(round: FightRoundInfo): void {
    // curRound counts from 0, so the first round, 0, is shown as 1.
    this._setRound(this.battle.oTeamModel!.curRound + 1);
    this.binder!.oFightModel!.playRoundAttack(round);
  }

  private _setRound(round: number): void {
    this.guiComp.m_lblRound.text = mstring.replaceString(this.mLang.ROUND_TIT, round);
  }

  private onShowHeroMask({ meExcept, enemyExcept, attackSide }: HeroMask): void {
    // Each side is masked except for its own listed cards, and the last argument tells whether
    // that side is the attacker.
    const fight = this.binder!.oFightModel!;
    fight.fightRoundCardMaskExceptCard(CARD_SIDE.ME, meExcept, attackSide === CARD_SIDE.ME);
    fight.fightRoundCardMaskExceptCard(CARD_SIDE.ENEMY, enemyExcept, attackSide === CARD_SIDE.ENEMY);
  }

  private onSkillName(request: SkillNameRequest): void {
    this.overlays?.showSkillName(request);
  }
  private onSkillCartoon(request: CartoonRequest): void {
    if (!this.guiComp) return mtrace.error('no guiComp may be error !!!');
    this.overlays?.showCartoon(request);
  }
  private onSkillFull(request: FullSkillRequest): void {
    this.overlays?.showFullSkill(request);
  }
  private onShowRoundTotHurt(action: RoleRoundInfo): void {
    this.overlays?.showTotals(action);
  }

  private onFightSpeedChange(level: number): void {
    // The logic takes the new level in any case; the display on the field follows only while there
    // is a field.
    this.battle.changeSpeedLevel(level);
    if (this.overlays) this.binder!.initCurSpeed(true);
  }

  private onRoleInfoUpdate(role: RoleInfoSC): void {
    // Once the fight is asked for, the cards show who went into it: what the win brings arrives before the fight itself.
    if (this.battle.isEditFormation) this.binder?.oEditorModel?.updateRoleInfo(role);
  }

  /** It comes after the rest of a hero's record. */
  private onHeroPower(): void {
    if (this.battle.isEditFormation) this.binder?.updateMeCurTeamPower();
  }

  // ---- the end ----

  private onFightSkip(): void {
    // Stopped before the skip, or a late step of the start could begin the replay after the result
    // is reached.
    this.stopStartSequence();
    this.battle.oDescModel?.doPrint();
    this.battle.doSkipToResult();
  }

  private onFightEnd(data: BattleResultData): void {
    this.stopStartSequence();
    // Filled in here because the result screen opened below is given this same object.
    data.fightType = this.battle.fightType;
    mmodule.hideModule(ModuleName.BattleBuffInfoModule);
    AudioLogic.instance.endMusic();
    // A skipped fight ends here too.
    this._setRound(data.fightInfo.processList.at(-1)!.roundList.length);
    // A missing id or one of 0 leaves the stored mission as it is.
    if (data.fightInfo.missionId) muser.myData.setBattleMissionId(data.fightInfo.missionId);
    this.binder!.battleEndCallFunc();
    mbattleUIUtil.showResultModule(data);
  }

  private onServerClosed(): void {
    const { oAutoNextModel, oAniModel } = this.battle;
    // The follow-up and end functions go first, so that killing the animations cannot set off the
    // next step of the fight. The start sequence is stopped as well, since its timeout would still
    // begin the bout.
    oAutoNextModel?.cleanNextAndEndFunc();
    oAutoNextModel?.stopNextCountdown();
    oAniModel?.killAllAni();
    this.stopStartSequence();
  }
}

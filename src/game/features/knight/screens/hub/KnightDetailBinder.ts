/*
 * Runs the hero hub: one hero on the screen, four pages about that hero, and the ways to other
 * heroes and screens. readHero sets roleInfo and roleCfg, which the rest of the class draws from.
 * _showPage checks the lock, remembers the tab and calls updateByPage, which reads the hero again,
 * draws the open page and refreshes the tabs. turnTo changes the hero and keeps the page. Changes
 * in the bag and late attributes take narrower paths, updateCosts and onAttrs.
 */
import { fClass, FViewBinder, mclass, mmodule, mstring, type OpenData } from '#src/framework';
import { KnightSheet } from '#src/game/bases/heroes/KnightSheet';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { KnightSoulJadeUtil } from '#src/game/features/equip/KnightSoulJadeUtil';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { KnightSkillSlotGridUtil } from '#src/game/features/skill/KnightSkillSlotGridUtil';
import { KnightSkillUIUtil } from '#src/game/features/skill/KnightSkillUIUtil';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { muploadEvent } from '#src/game/shell/analytics/UploadEvent';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { OptKnightInfoSC } from '#src/gen/messages';
import { UI_EVENT, type UiEvent, type UiObject, UiTween } from '#src/uikit';
import { type KnightDetailPage, mknightConst } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import {
  type EquipPage,
  type KnightHub,
  type KnightPageClasses,
  pageRedPoints,
  type SkillTreePage,
  type SoulJadePage,
} from '../../KnightPages';
import { KnightRPUtil } from '../../KnightRPUtil';
import { KnightStageCfg } from '../../KnightStageCfg';
import { ownSkillLevel } from '../../ownSkills';
import { RoleCfg } from '../../RoleCfg';
import { heroOf } from '../drawing';
import { setRed } from '#src/game/widgets/setRed';
import { HeroVoice } from '#src/game/bases/heroes/HeroVoice';
import { yesNo } from '#src/game/widgets/yesNo';
import type { KnightDetailModule } from './KnightDetailModule';
import { KnightLevelModel } from './KnightLevelModel';
import { KnightStageModel } from './KnightStageModel';

const { KNIGHT_ATTR_MODEL_ID, KNIGHT_POWER_PASS_STATE, KNIGHT_UPGRADE_REQ_TYPE } = mknightConst;
/**
 * _nLastSelIdx is an index into this list and is also written to m_roleState as its selectedIndex.
 * The order must therefore match the order of pages in that controller.
 */
const TABS = [
  { page: 'knight', tab: 'm_btnKnight' },
  { page: 'stage', tab: 'm_btnStage' },
  { page: 'soulJade', tab: 'm_btnSoulJade' },
  { page: 'skill', tab: 'm_btnSkill' },
] as const;
const FIRST_JADE_SLOT = 1;
/** Seconds for which a tapped arrow is hidden. */
const ARROW_PAUSE = 0.1;

/**
 * The class is looked up by its registered name, so this module imports no more than its type. The
 * cast ties name and type together; the name must have been registered by the time initViews runs.
 */
const pageClass = <Name extends keyof KnightPageClasses>(name: Name) =>
  mclass.getClassByName(name) as KnightPageClasses[Name];

@fClass('KnightDetailBinder')
export class KnightDetailBinder extends FViewBinder<KnightDetailModule> implements KnightHub {
  /**
   * Handlers read this field when they run and don't keep the hero they were set up with. After a
   * turn to another hero they act on the one now shown.
   */
  roleInfo!: RoleInfo;
  roleCfg!: Row<'role'>;
  equipModel!: EquipPage;
  soulJadeModel!: SoulJadePage;
  skillTreeModel!: SkillTreePage;

  private stageModel!: KnightStageModel;
  private levelModel!: KnightLevelModel;
  private sheet!: KnightSheet;
  private readonly voice = new HeroVoice();
  /**
   * The last page that passed its lock, as an index into TABS. _onPageChange goes back to it, and
   * isPageShow answers from it rather than from the controller.
   */
  private _nLastSelIdx = 0;
  /** From an opening until the figure has loaded. */
  private _firstOpen = true;
  /**
   * Where the layout puts the first tab, needed again after updateStageTab has moved it.
   */
  private firstTabX = 0;

  override initViews(): void {
    const view = this.guiComp;
    const Equip = pageClass('KnightEquipModel');
    const SoulJade = pageClass('KnightSoulJadeModel');
    const SkillTree = pageClass('KnightSkillTreeModel');
    this.equipModel = new Equip(view);
    this.soulJadeModel = new SoulJade(this);
    this.skillTreeModel = new SkillTree();
    this.stageModel = new KnightStageModel(view, this);
    // The callback lets the level controls lead on to the stage page. It goes through _showPage,
    // so the lock check and the redraw apply as they do for a tab.
    this.levelModel = new KnightLevelModel(view, this, () => this._showPage('stage', true));
    this.sheet = new KnightSheet(view, skillIndex =>
      mmodule.showGuiModule(ModuleName.SkillGeniusInfoModule, { roleInfo: this.roleInfo, skillIndex }),
    );
    // Read here because no hero has been drawn yet. After updateStageTab the tab may already stand
    // in the other place.
    this.firstTabX = view.m_btnKnight.x;
    view.m_playerInfo.visible = false;
  }

  override updateLang(): void {
    this.guiComp.m_btnAllEquip.title = this.mLang.EQUIP.ONE_KEY_EQUIP;
    this.guiComp.m_btnAllTakeOff.title = this.mLang.EQUIP.ONE_KEY_TAKEOFF;
  }

  override addEvents(): void {
    const view = this.guiComp;
    const ids = () => ({ roleId: this.roleInfo.roleId, roleUId: this.roleInfo.roleUId });
    for (const { page, tab } of TABS)
      view[tab].onClick(() => this._onClickPageItem(page, view[tab]), this, 0, SoundId.PAGE);
    view.m_roleState.on(UI_EVENT.STATUS_CHANGED, () => this._onPageChange());
    view.m_btnSkill.m_lock.onClick((event: UiEvent) => {
      // Keeps the tap from going on to the tab, whose own handler checks the lock with a toast and
      // would tell the player a second time.
      event.stop();
      KnightSkillUIUtil.tipSkillTreeNotUnlock();
    });
    // Panels above the hub, such as the item sources, change the bag without covering it.
    followGoods(this, () => this.updateCosts());
    view.m_btnLast.onClick(() => this.onClickPre());
    view.m_btnNext.onClick(() => this.onClickNext());
    view.m_clickNode.onClick(() => this.voice.play(this.roleInfo.roleId, true));
    view.m_btnAttr.onClick(() => this.openAttrs());
    view.m_btnReset.onClick(() => this.openReset());
    view.m_btnFetter.onClick(() => mmodule.showGuiModule(ModuleName.KnightFetterModule, ids()));
    view.m_btnRecord.onClick(() =>
      mmodule.showGuiModule(ModuleName.KnightIntroductionUIModule, { roleId: this.roleInfo.roleId }),
    );
    view.m_disscussBtn.onClick(() => {
      const { RoleID, RoleName } = this.roleCfg;
      DisscussLogic.instance.showDisscuss(RoleID, RoleName, mdisscussConst.DISSCUSS_FUNCTION_ID.KNIGHT);
    });
  }

  override update({ roleUId, showPage = 'knight' }: OpenData<'KnightDetailModule'>): void {
    this._firstOpen = true;
    // The record has to be in place before isUnlocked, which looks at the level and slots of this
    // hero.
    this.readHero(roleUId);
    this.guiComp.m_hideAnim.play();
    // A closed page must not leave the previous hero on the screen.
    this._showPage(this.isUnlocked(showPage, true) ? showPage : 'knight');
    // The search for neighbours depends on whether the stage page is open, so the arrows come
    // after the page has been chosen.
    this.updateArrowState();
    this.setRoleAni();
  }

  override onBeVisible(): void {
    // The bag may have changed while another screen covered the hub, so everything that depends on
    // it is drawn again.
    this.updateCosts();
    if (this.isPageShow('soulJade')) this.soulJadeModel.onBeVisible();
  }

  override onHide(): void {
    this._firstOpen = true;
    this.voice.stop();
  }

  // ---- pages ----

  isPageShow(page: KnightDetailPage): boolean {
    return TABS[this._nLastSelIdx]!.page === page;
  }

  /**
   * The knight and stage pages are open to every hero. Callers set toast when a page is being
   * asked for, and leave it off when they just draw a lock or put the controller back.
   */
  private isUnlocked(page: KnightDetailPage, toast = false): boolean {
    const { roleInfo } = this;
    if (page === 'soulJade') return KnightSoulJadeUtil.checkSoulJadeSlotUnlock(roleInfo.level, FIRST_JADE_SLOT, toast);
    return (
      page !== 'skill' || KnightSkillSlotGridUtil.checkSlotUnlock(roleInfo, mskillConst.SKILL_SLOT_ID.SLOT_2, toast)
    );
  }

  private _showPage(page: KnightDetailPage, animate = false): void {
    if (!this.isUnlocked(page, true)) return;
    // Set before updateByPage, which finds the page to draw through this index.
    this._nLastSelIdx = TABS.findIndex(one => one.page === page);
    this.guiComp.m_roleState.selectedPage = page;
    this.updateByPage(animate);
  }

  /** The tabs switch the controller by themselves. */
  private _onPageChange(): void {
    const { m_roleState } = this.guiComp;
    // A tab may already have switched the controller to a closed page. From the knight page at
    // index 0, a tap on a closed skill tab at index 3 ends at 0 again. No toast is asked for here,
    // as the tab's click handler does that.
    if (!this.isUnlocked(m_roleState.selectedPage as KnightDetailPage)) m_roleState.selectedIndex = this._nLastSelIdx;
  }

  private _onClickPageItem(page: KnightDetailPage, tab: UiObject): void {
    this._showPage(page, true);
    this.updateArrowState();
    GuideLogic.instance.touchNextGuide(tab);
  }

  updateByPage(animate = false): void {
    const { roleUId } = this.roleInfo;
    // The hero is looked up again by id, so that the page shows the record as it is now and not
    // the one kept since the last drawing.
    this.readHero(roleUId);
    KnightDetailLogic.instance.hasRoleSkillAndEquipInfo(roleUId, true);
    if (this.isPageShow('knight')) this._showKnight(animate);
    else if (this.isPageShow('stage')) this._showStage(animate);
    else if (this.isPageShow('soulJade')) this._showSoulJade();
    else this._showSkillTree();
    this.updateStageTab();
    this.updateTabRedPoint();
    this.updateSoulJadeUnlock();
  }

  /** A reset may take the tab of the stage page away. */
  onReset(): void {
    this.updateByPage();
    // The redraw above has also read the hero again. Only then does hasStageTab judge the state
    // after the reset; with the old record the page could stay open without its tab.
    if (this.isPageShow('stage') && !KnightDetailLogic.instance.hasStageTab(this.roleInfo)) this._showPage('knight');
  }

  private _showKnight(animate: boolean): void {
    this.updateInfo(animate);
    this.equipModel.updateByRoleUId(this.roleInfo.roleUId);
  }

  private _showStage(animate: boolean): void {
    this.updateInfo(animate);
    this.stageModel.updateByRoleUId(this.roleInfo.roleUId, animate);
  }

  // These two may be ready only later, and then draw the hero who is shown by then.
  private _showSoulJade(): void {
    const page = this.soulJadeModel;
    page.initUI(this.guiComp.m_compSoulJade, () => page.showSoulJadeInfo(this.roleInfo.roleUId));
  }

  private _showSkillTree(): void {
    const page = this.skillTreeModel;
    page.initUI(this.guiComp.m_compSkillTree, () => page.updateByRole(this.roleInfo.roleId, this.roleInfo.roleUId));
  }

  /** The first tab moves up to close the gap. */
  private updateStageTab(): void {
    const { m_btnKnight, m_btnStage } = this.guiComp;
    m_btnStage.visible = KnightDetailLogic.instance.hasStageTab(this.roleInfo);
    // With the tabs at 100 and 200 and no stage tab, the first one goes to 200. When the stage tab
    // returns, the first goes back to 100, which is why that place is kept.
    m_btnKnight.x = m_btnStage.visible ? this.firstTabX : m_btnStage.x;
  }

  updateTabRedPoint(): void {
    const { m_btnKnight, m_btnStage, m_btnSoulJade } = this.guiComp;
    const { roleUId } = this.roleInfo;
    setRed(m_btnKnight, KnightRPUtil.checkKnightUpLevelRedPoint(roleUId));
    setRed(m_btnStage, KnightRPUtil.checkKnightUpLayerRedPoint(roleUId));
    setRed(m_btnSoulJade, pageRedPoints.checkSoulJadeOneKeyDress?.(roleUId));
    this.updteSkillUnlock();
  }

  updteSkillUnlock(): void {
    const { m_btnSkill } = this.guiComp;
    const isOpen = this.isUnlocked('skill');
    m_btnSkill.m_isDefUnlock.selectedPage = yesNo(isOpen);
    // A closed page gets no red point, and its check isn't even run. The check itself is optional,
    // so nothing is marked until one has been set.
    setRed(m_btnSkill, isOpen && pageRedPoints.checkHasSkillTreeGridRP?.(this.roleInfo.roleUId));
  }

  updateSoulJadeUnlock(): void {
    this.guiComp.m_btnSoulJade.m_isDefUnlock.selectedPage = yesNo(this.isUnlocked('soulJade'));
  }

  // ---- the hero ----

  private readHero(roleUId: string): void {
    this.roleInfo = heroOf(roleUId);
    // Row and record are replaced together, so roleCfg fits roleInfo. The assertion needs every
    // hero that is shown to have a row.
    this.roleCfg = RoleCfg.getRoleCfg(this.roleInfo.roleId)!;
  }

  setRoleInfo(roleUId: string): void {
    this.readHero(roleUId);
    // updateByPage takes the id from roleInfo, so the new hero must be read first. Without animate
    // this path doesn't start the figure or the voice again.
    this.updateByPage();
    this.updateArrowState();
  }

  updateInfo(animate = false): void {
    const { guiComp: view, roleInfo } = this;
    const { RoleName, RoleNickname, Quality } = this.roleCfg;
    // The cap belongs to the stage, so a breakthrough changes the level text even though the level
    // stays the same.
    const cap = KnightStageCfg.getKnightStageCfg(roleInfo.breakLv)?.LevelMax;
    const levelText = mstring.replaceString(this.mLang.KNIGHT_DETAIL.LEVEL, roleInfo.level, cap);
    this.sheet.drawHero(roleInfo.roleId, levelText, skill => ownSkillLevel(roleInfo, skill));
    this.refreshAttr();
    // The button is there only for a quality that has an entry in the fetter settings.
    view.m_btnFetter.visible = !!CommonCfg.getKnightFetter()[Quality];
    view.m_nickname.text = RoleNickname ? `<color=#FFFFFF>【${RoleNickname}】</c>${RoleName}` : RoleName;
    mroleUtil.setRoleQualityLayerInfo(view.m_quality, roleInfo.breakLv);
    this.updateBtnRecordRedState();
    this.updateFetterRed();
    this.levelModel._updateRoleState();
    // Loading the figure also starts the voice. A plain refresh, such as after a reply, leaves
    // both alone.
    if (animate) this.setRoleAni();
  }

  private refreshAttr(): void {
    this.sheet.drawAttrs(this.roleInfo);
  }

  /** They come after the rest of the hero's record, and the stage page compares the fight power too. */
  onAttrs(): void {
    this.refreshAttr();
    if (this.isPageShow('stage')) this.stageModel.updateByRoleUId(this.roleInfo.roleUId);
  }

  /** What follows from the bag. */
  updateCosts(): void {
    // The level controls and the red points are refreshed whatever page is open. Of the pages,
    // just the one on the screen is touched, and the others are drawn when they are opened.
    this.levelModel._updateRoleState();
    if (this.isPageShow('knight')) this.equipModel.updateGoods();
    if (this.isPageShow('stage')) this.stageModel.updateByRoleUId(this.roleInfo.roleUId);
    if (this.isPageShow('soulJade')) this.soulJadeModel.updateGoods();
    if (this.isPageShow('skill')) this.skillTreeModel.updateGoods();
    this.updateTabRedPoint();
  }

  updateFetterRed(): void {
    setRed(this.guiComp.m_btnFetter, muser.myData.hasFetterCanAct(this.roleInfo.roleUId));
  }

  updateBtnRecordRedState(): void {
    setRed(this.guiComp.m_btnRecord, muser.myData.hasRoleHBRewCanGet(this.roleInfo.roleId));
  }

  private setRoleAni(): void {
    const { m_role, m_attrAnim, m_equipAnim } = this.guiComp;
    // The callback waits for the figure, while the voice below starts at once.
    mroleUtil.setRoleAni(m_role.m_3dIcon, this.roleInfo.roleId, 'RoleBody', this.module, false, () => {
      // Plays once for each opening, as the flag is cleared right after it. Later heroes get
      // m_equipAnim alone.
      if (this._firstOpen) m_attrAnim.play();
      this._firstOpen = false;
      m_equipAnim.play();
    });
    this.voice.play(this.roleInfo.roleId);
  }

  playLevelUpAnim(): void {
    const path = 'Ani/KnightLevelUpAnim/xiake_shengji_fx';
    const holder = this.guiComp.m_nodeLevelUpSuccessSpineAnim;
    mspineUtil.setSpine(BundleName.Common, path, holder, 'xiake_shengji', false, null, 1, { x: 0, y: -20 });
  }

  // ---- previous and next ----

  updateArrowState(): void {
    const { m_btnLast, m_btnNext } = this.guiComp;
    const logic = KnightDetailLogic.instance;
    const { noArrow } = this.moduleData;
    // Here the first argument is false, to ask whether there is a neighbour; the click handlers
    // pass true to turn to it. Both pass the same page flag, so that the arrow shown agrees with
    // the hero it leads to.
    m_btnLast.visible = !noArrow && !!logic.doLastHeroInfo(false, this.isPageShow('stage'));
    m_btnNext.visible = !noArrow && !!logic.doNextHeroInfo(false, this.isPageShow('stage'));
  }

  onClickPre(): void {
    this.turnTo(KnightDetailLogic.instance.doLastHeroInfo(true, this.isPageShow('stage')), this.guiComp.m_btnLast);
  }
  onClickNext(): void {
    this.turnTo(KnightDetailLogic.instance.doNextHeroInfo(true, this.isPageShow('stage')), this.guiComp.m_btnNext);
  }

  private turnTo(roleUId: string | undefined, arrow: UiObject): void {
    // No neighbour on that side: the hero, the page and the arrows stay as they are.
    if (!roleUId) return;
    if (this._firstOpen) this.guiComp.m_equipAnim.play({ reverse: true });
    mmodule.hideModule(ModuleName.KnightAttrUpModule);
    // Must come before updateByPage, which would otherwise look up the previous hero's id again.
    this.readHero(roleUId);
    this.updateByPage();
    // updateByPage ran without animate, so the figure is loaded here, once, whichever page is
    // open.
    this.setRoleAni();
    arrow.visible = false;
    // The tapped arrow returns only if there is another hero further on. The same call updates the
    // other arrow, which may have been hidden at the end of the row.
    UiTween.delayedCall(ARROW_PAUSE, () => this.updateArrowState()).setOwner(this.guiComp);
  }

  // ---- other screens ----

  private openAttrs(): void {
    const { roleInfo } = this;
    // The hero's record is written after the spread and so wins over an entry with the same key.
    // The spread makes a new object, which leaves modelAttr unchanged.
    const attrTypeMap = { ...roleInfo.modelAttr, [KNIGHT_ATTR_MODEL_ID.ROLE]: roleInfo };
    mmodule.showGuiModule(ModuleName.KnightAttrModule, { roleId: roleInfo.roleId, attrTypeMap });
  }

  private openReset(): void {
    const { KNIGHT_CAN_NOT_RESET, LINKED_CAN_NOT_RESET, TOP_CAN_NOT_RESET } = this.mLang;
    const { level, breakLv, roleUId, linkStatus } = this.roleInfo;
    // The first reason that applies is the one the player is told, so a linked hero hears of the
    // link even at the top stage. With a limit of 10, stage 10 is refused and stage 9 goes on. The
    // last refusal needs both level 1 and the starting stage: a hero at level 1 who has risen a
    // stage can still be reset.
    if (linkStatus === KNIGHT_POWER_PASS_STATE.ON) mpopupUtil.toast(LINKED_CAN_NOT_RESET);
    else if (breakLv >= CommonCfg.getGlobalNumber(GLOBAL_ID.KNIGHT_RESET_LIMIT)) mpopupUtil.toast(TOP_CAN_NOT_RESET);
    else if (level <= 1 && breakLv <= this.roleCfg.InitLayerID) mpopupUtil.toast(KNIGHT_CAN_NOT_RESET);
    else mmodule.showGuiModule(ModuleName.KnightResetModule, { roleUId });
  }

  /** The materials are those of the next level-up, as the hub shows them now. */
  uploadEvent({ opt, roleInfo: { roleId, level, breakLv } }: OptKnightInfoSC): void {
    const { LV_UP, GRADE, WAKEUP } = muploadEvent.KNIGHT;
    const { UP_DEGREE, AWAKE } = KNIGHT_UPGRADE_REQ_TYPE;
    const costs = this.levelModel._aCostList;
    // Without a row for the level, both shown values are reported as 0.
    const row = RoleCfg.getRoleExpByLevel(level);
    // Ids and counts go out as two texts in the same order: 2 of item 11 and 5 of item 12 become
    // 11|12 and 2|5. Any opt other than UP_DEGREE and AWAKE is reported as a level-up.
    mthinkUtil.heroUp(
      String(roleId),
      opt === UP_DEGREE ? GRADE : opt === AWAKE ? WAKEUP : LV_UP,
      costs.map(cost => cost.itemId).join('|'),
      costs.map(cost => cost.num).join('|'),
      row?.ShowLevel ?? 0,
      row?.ShowLayer ?? 0,
      breakLv,
    );
  }
}

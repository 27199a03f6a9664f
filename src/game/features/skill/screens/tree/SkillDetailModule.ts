/*
 * Shows one skill of one hero and offers the step that its record allows: study, level up, break,
 * put to use, or a toast that says why not. The panel class only names its parts; the binder does
 * the work, with the ids in moduleData as its input. It keeps no copy of the skill: the getters
 * read config and logic again at each use. A full update draws the text, the level bar and the
 * state, while replies about study or use and changes in the bag redraw the state alone. Buttons
 * send requests or open the next panel, and the events that follow bring the new state back.
 */
import { fClass, FViewBinder, mstring, mtrace, type OpenData } from '#src/framework';
import { SkillDetailView } from '#src/game/bases/heroes/SkillDetailView';
import type { Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { KnightUIUtil } from '#src/game/features/knight/KnightUIUtil';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { KnightSkillDetailUIGui } from '#src/gen/gui/Knight';
import type { SkillDataSC, SkillInfo } from '#src/gen/messages';
import { KnightSkillBreakUtil } from '../../KnightSkillBreakUtil';
import { KnightSkillCfg } from '../../KnightSkillCfg';
import { KnightSkillLogic } from '../../KnightSkillLogic';
import { KnightSkillLvUtil } from '../../KnightSkillLvUtil';
import { isAbout, mknightSkillProto, skillAddress } from '../../KnightSkillProto';
import { KnightSkillSlotGridUtil } from '../../KnightSkillSlotGridUtil';
import { KnightSkillStudyUtil } from '../../KnightSkillStudyUtil';
import { KnightSkillUIUtil } from '../../KnightSkillUIUtil';
import { mskillConst } from '../../SkillConst';
import { drawLevelBar } from '../drawing';

const EVENT = mknightEvent.KNIGHT_SKILL_EVENT;
const { UPGRADE } = mskillConst.SKILL_IS_BREAK_TYPE;

/** One skill of a hero, with the one step that its state allows. */
@fClass('SkillDetailModule')
export class SkillDetailModule extends CompPanelUIBase<KnightSkillDetailUIGui, OpenData<'SkillDetailModule'>> {
  override guiCls = KnightSkillDetailUIGui;
  /**
   * The binder class is declared further down. That works because an instance field is evaluated
   * when a panel is constructed; a static field would read the class before its declaration has
   * run.
   */
  override binderCls = SkillDetailBinder;
  override depLogic = KnightSkillLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SkillDetailBinder')
class SkillDetailBinder extends FViewBinder<SkillDetailModule> {
  private view!: SkillDetailView;

  private get skillCfg(): Row<'skill_main'> {
    return KnightSkillCfg.getSkillCfg(this.moduleData.skillId)!;
  }

  /** A skill that is not studied is shown as it will begin. */
  private get skillInfo(): SkillInfo {
    const { roleUId, skillId } = this.moduleData;
    const untouched = { pos: 0, isDefault: 0, upgradeExp: 0, breakTime: 0, challengeTime: 0 };
    return (
      KnightSkillLogic.instance.getSkillInfo(roleUId, skillId) ?? {
        ...untouched,
        skillId,
        level: 1,
        breakLvl: 1,
        quality: this.skillCfg.Quality,
        isBreak: UPGRADE,
      }
    );
  }

  override initViews(): void {
    this.view = new SkillDetailView(this.guiComp);
    this.guiComp.m_listStudyCost.scrollPane.touchEffect = false;
  }

  override addEvents(): void {
    const view = this.guiComp;
    const logic = KnightSkillLogic.instance;
    // goTo calls the function it is given without a receiver, so what is passed here must not
    // depend on its own this.
    view.m_btnUpgrade.onClick(() => this.goTo(KnightSkillUIUtil.showSkillUpgrade));
    view.m_btnBreak.onClick(() => this.goTo(KnightSkillUIUtil.showSkillBreak));
    view.m_btnMaxLv.onClick(() => mpopupUtil.toast('已到最大等级'));
    // The cost is checked before the request, so a study that the bag cannot pay is not sent.
    view.m_btnStudy.onClick(() => {
      if (BagLogic.instance.checkCfgCostEnough(this.skillCfg.Cost, true))
        mknightSkillProto.toSkillStudyReq(skillAddress(this.moduleData));
    });
    view.m_btnUse.onClick(() => mknightSkillProto.toUseTreeSkillReq(skillAddress(this.moduleData)));
    // The toast repeats what the label holds at that moment, so drawUse must have filled the label
    // before this button can be tapped.
    view.m_btnNotUnlock.onClick(() => mpopupUtil.toast(view.m_lblUnlock.text));
    view.m_btnStudyLevel.onClick(() => mpopupUtil.toast(view.m_lblStudyLevel.text));
    view.m_disscussBtn.onClick(() => {
      const { SkillID, SkillName } = this.skillCfg;
      DisscussLogic.instance.showDisscuss(SkillID, SkillName, mdisscussConst.DISSCUSS_FUNCTION_ID.SKILL);
    });
    // Replies about another skill are dropped, and so is a reply that leaves this skill in its
    // cooldown; the panel then stays as it was drawn.
    this.listen(logic, EVENT.UPDATE_SKILL_LAYER, reply => {
      if (isAbout(this.moduleData, reply) && !logic.isRoleSkillInCd(reply.roleUId, reply.skillId)) this.update();
    });
    followGoods(this, () => this.updateSkillState());
    this.listen(logic, EVENT.UPDATE_SKILL_STUDY_SUCC, this.onStudied);
    // Here the hero alone is compared, not the skill: when another skill of the same hero is put
    // to use, this one may have stopped being the one in use.
    this.listen(logic, EVENT.USE_TREE_SKILL, ({ roleUId }) => {
      if (roleUId === this.moduleData.roleUId) this.updateSkillState();
    });
  }

  override update(): void {
    const { skillCfg, skillInfo } = this;
    // Being shown counts as being looked at, so the mark for a new skill is cleared here, on each
    // update.
    KnightSkillLogic.instance.setStudyNewSkill(this.moduleData.roleUId, skillInfo.skillId, false);
    this.view.draw(skillCfg, skillInfo.level, KnightSkillBreakUtil.getLayerCfg(skillInfo.skillId, skillInfo.breakLvl)!);
    drawLevelBar(this.guiComp.m_pregress, skillInfo);
    this.updateSkillState();
  }

  private updateSkillState(): void {
    const { m_skillState, m_btnBreak, m_btnUpgrade } = this.guiComp;
    const { roleUId, treeId, gridId, skillId } = this.moduleData;
    const { level, breakLvl, isBreak } = this.skillInfo;
    // At the top level there may still be one break to do. If the row of that level gives 5 as
    // BeforeLayer, a skill at layer 5 is not finished yet, while one at layer 6 is and gets the
    // page 'maxLv'. Without a row the comparison is with undefined, which also counts as finished.
    const isLastLayerBroken =
      level === KnightSkillCfg.getSkillMaxLevel(skillId) &&
      breakLvl !== KnightSkillCfg.getSkillUpgradeLevelCfg(skillId, level)?.BeforeLayer;
    // The study check comes first because the record of an unstudied skill is made up and would
    // otherwise choose the page 'level'.
    if (KnightSkillStudyUtil.checkGridIsUnlockNotStudy(roleUId, treeId, gridId)) this.drawStudy();
    else m_skillState.selectedPage = isLastLayerBroken ? 'maxLv' : isBreak === UPGRADE ? 'level' : 'layer';
    m_btnBreak.setRed(KnightSkillBreakUtil.checkSkillCanBreak(roleUId, skillId));
    m_btnUpgrade.setRed(KnightSkillLvUtil.checkSkillCanLvUp(roleUId, skillId));
    this.drawUse();
  }

  private drawStudy(): void {
    const { m_skillState, m_lblStudyLevel, m_listStudyCost, m_btnStudy } = this.guiComp;
    const { roleUId, gridId, skillId } = this.moduleData;
    const { RoleLevel } = KnightSkillCfg.getSkillTreeCfgByGridId(gridId)!;
    const costs = toItemNums(this.skillCfg.Cost);
    // Reaching RoleLevel exactly is enough: with 20 required, a hero of level 19 gets 'studyLevel'
    // and one of level 20 gets 'study'.
    m_skillState.selectedPage = muser.myData.getRoleInfoByRoleUId(roleUId)!.level < RoleLevel ? 'studyLevel' : 'study';
    m_lblStudyLevel.text = mstring.replaceString(this.mLang.SKILL_TREE.STUDY_ROLE_LEVEL, RoleLevel);
    // The renderer indexes into costs, so numItems has to be the length of the same array.
    m_listStudyCost.itemRenderer = (i, cell) => KnightUIUtil.setKinghtCost(cell, costs[i]!);
    m_listStudyCost.numItems = costs.length;
    m_btnStudy.setRed(KnightSkillStudyUtil.checkSkillCanStudyBySkillId(roleUId, skillId));
  }

  private drawUse(): void {
    const { m_ctrlUseIng, m_lblUnlock } = this.guiComp;
    const { roleUId, slotId, treeId, gridId, skillId } = this.moduleData;
    // The first case that fits wins. A skill in use is reported as such before its grid is asked
    // about, and the unlock text is worked out only for a grid that is still locked.
    if (slotId === mskillConst.SKILL_SLOT_ID.SLOT_1) m_ctrlUseIng.selectedPage = 'hide';
    else if (KnightSkillSlotGridUtil.checkSkillIsUseIng(roleUId, treeId, skillId)) m_ctrlUseIng.selectedPage = 'yes';
    else if (KnightSkillSlotGridUtil.checkGridUnlock(roleUId, treeId, gridId)) m_ctrlUseIng.selectedPage = 'no';
    else {
      m_ctrlUseIng.selectedPage = 'notUnlock';
      m_lblUnlock.text = this.unlockText();
    }
  }

  /**
   * Names the layer that the preceding skill must reach. Only the first predecessor is read, even
   * if the grid has several. A grid without one has nothing to wait for, so arriving here with it
   * is logged as an error.
   */
  private unlockText(): string {
    const { gridMap } = KnightSkillCfg.getSkillTreeMap(this.moduleData.treeId);
    const { prev, cfg } = gridMap[this.moduleData.gridId]!;
    if (!prev?.length) {
      mtrace.error('start gridId should be auto unlock!!!', cfg.SkillGrid);
      return '';
    }
    // A PreSkillLayer of 0 falls back to layer 1, so that a layer row is still looked up.
    const layer = KnightSkillBreakUtil.getLayerCfg(gridMap[prev[0]!]!.skillId, cfg.PreSkillLayer || 1);
    return mstring.replaceString(this.mLang.SKILL_TREE.GRID_UNLOCK_TIP, layer?.State);
  }

  private goTo(open: (roleId: number, slotId: number, skillId: number) => void): void {
    const { roleId, slotId, skillId } = this.moduleData;
    open(roleId, slotId, skillId);
    this.module.hide();
  }

  private onStudied(reply: SkillDataSC): void {
    if (isAbout(this.moduleData, reply)) this.updateSkillState();
  }
}

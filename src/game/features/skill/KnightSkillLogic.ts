/*
 * Keeps the skills and skill trees of the player's heroes, and brings them up to date from server
 * replies. A setter merges the reply into the hero's record and then dispatches an event, and some
 * open a result window. The full list of setRoleSkillInfo or a new tree creates a record; most
 * other replies for a hero without one are dropped. One alarm follows the nearest end of a break
 * or pause, and is set anew when skills are merged. The queries read the record and compare its
 * times with the clock, and the last part works out what a reset gives back.
 */
import { fClass, fSingle, FSingleBase, FutureTimeManager, mmodule, mtime, mtrace } from '#src/framework';
import type * as M from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { type ItemNum, sumItemNums, toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mknightEvent, type SkillLayerChange } from '#src/game/features/knight/KnightEvent';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { isOpenOn } from '#src/game/shell/isOpenOn';
import { showAnswer } from '#src/game/shell/showAnswer';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { KnightSkillCfg } from './KnightSkillCfg';
import { mskillConst } from './SkillConst';

const EVENT = mknightEvent.KNIGHT_SKILL_EVENT;
const { UPGRADE, BREAK, SPECIAL_BREAK, FIGHT_BREAK } = mskillConst.SKILL_IS_BREAK_TYPE;

/**
 * A tree as the hero has it. Its shape comes from KnightSkillCfg.getSkillTreeMap; here stand the
 * slot, the grid in use and the progress.
 */
export interface SkillTreeRecord {
  skillTreeId: number;
  slotId: number;
  useGridId: number;
  /** Unlocked, and not studied. */
  emptyGridMap: Set<number>;
  /** The skills of the studied grids. */
  gridMap: Record<number, number>;
}

export interface RoleSkillRecord {
  /** Skill ids in the order of arrival. */
  list: number[];
  /** Studied or granted, and not looked at yet. */
  skillNew: Record<number, boolean>;
  skillMap: Record<number, M.SkillInfo>;
  /** The skill in use, by slot. */
  posMap: Record<number, number | undefined>;
  treeInfoDict: Record<number, SkillTreeRecord>;
}

/**
 * Makes a fresh object at each call, because records are changed in place and must not share their
 * maps.
 */
const emptyRecord = (): RoleSkillRecord => ({ list: [], skillNew: {}, skillMap: {}, posMap: {}, treeInfoDict: {} });

/** What the player's heroes have learnt. */
@fSingle
@fClass('KnightSkillLogic')
export class KnightSkillLogic extends FSingleBase {
  /** By hero; those whose details were asked for. */
  private readonly skills = new Map<string, RoleSkillRecord>();
  /** For the next break or pause that ends. */
  private alarm?: { stop(): void };

  static override get instance(): KnightSkillLogic {
    return this.single();
  }

  override dispose(): void {
    // Stopped first, so that the alarm cannot fire into a disposed instance.
    this.alarm?.stop();
    super.dispose();
  }

  // ---- queries ----

  /** Empty for a hero whose skills have not arrived. */
  getRoleSkill(roleUId: string): RoleSkillRecord {
    // The empty record is not stored: what is written to it is lost unless the caller puts it into
    // the map, as setGotSkillTree does.
    return this.skills.get(roleUId) ?? emptyRecord();
  }

  /** None for a skill that the hero has not studied. */
  getSkillInfo(roleUId: string, skillId: number): M.SkillInfo | undefined {
    return this.skills.get(roleUId)?.skillMap[skillId];
  }

  hasStudyedSkill(roleUId: string, skillId: number): boolean {
    return !!this.getSkillInfo(roleUId, skillId);
  }

  isSkillBreakCd(roleUId: string, skillId: number): boolean {
    const skill = this.getSkillInfo(roleUId, skillId);
    // Over as soon as the clock equals breakTime.
    return (skill?.isBreak === BREAK || skill?.isBreak === SPECIAL_BREAK) && skill.breakTime > mtime.getTime();
  }

  /** The pause after a lost break fight. */
  isSkillBreakChallengeCd(roleUId: string, skillId: number): boolean {
    const skill = this.getSkillInfo(roleUId, skillId);
    return skill?.isBreak === FIGHT_BREAK && skill.challengeTime > mtime.getTime();
  }

  isRoleSkillInCd(roleUId: string, skillId: number): boolean {
    return this.isSkillBreakCd(roleUId, skillId) || this.isSkillBreakChallengeCd(roleUId, skillId);
  }

  /** A timed break runs, or waits to be completed. */
  isRoleSkillBreakTime(roleUId: string, skillId: number): boolean {
    // Compares with 0 and not with the clock, so it stays true after the wait is over. Ask
    // isRoleSkillInCd first to tell the two apart, as getBreakState does.
    return (this.getSkillInfo(roleUId, skillId)?.breakTime ?? 0) > 0;
  }

  isRoleSkillStateBreak(roleUId: string, skillId: number): boolean {
    // A skill that the hero does not have counts as one that gains levels, not as one due for a
    // break.
    return (this.getSkillInfo(roleUId, skillId)?.isBreak ?? UPGRADE) !== UPGRADE;
  }

  // ---- changes ----

  setStudyNewSkill(roleUId: string, skillId: number, isNew: boolean): void {
    const record = this.skills.get(roleUId);
    // Without a record there is nothing to mark, and no event goes out.
    if (!record) return;
    record.skillNew[skillId] = isNew;
    this.setSkillStateChange(roleUId, skillId);
  }

  setSkillStateChange(roleUId: string, skillId: number): void {
    this.dispatchEventWith(EVENT.SKILL_STATE_CHANGE, { roleUId, skillId });
  }

  cleanSkill(): void {
    this.skills.clear();
  }

  // ---- what the server tells ----

  setRoleSkillInfo(info: M.RoleSkillInfoSC): void {
    // Starts from nothing, so skills missing from the reply vanish, and so do the marks of new
    // skills.
    const record = emptyRecord();
    for (const skill of info.skillList) store(record, skill);
    // After the single skills, because a tree has the last word on which skill is in use in its
    // slot.
    for (const tree of info.skillTreeList) storeTree(record, tree);
    this.skills.set(info.roleUId, record);
    this.awaitNextEnd();
    this.dispatchEventWith(EVENT.UPDATE_SKILL_LIST, info);
  }

  /** Red dots light when a break is over, also where no countdown shows. */
  private awaitNextEnd(): void {
    // Takes the earliest end still to come, over all heroes. A skill's two times are reduced to
    // the later one, and ends that have passed are filtered out.
    const [next] = [...this.skills]
      .flatMap(([roleUId, { skillMap }]) =>
        Object.values(skillMap).map(({ skillId, breakTime, challengeTime }) => ({
          roleUId,
          skillId,
          end: Math.max(breakTime, challengeTime),
        })),
      )
      .filter(({ end }) => end > mtime.getTime())
      .sort((a, b) => a.end - b.end);
    // The former alarm has to go before it is replaced, or both would fire.
    this.alarm?.stop();
    this.alarm =
      next &&
      FutureTimeManager.time(this, next.end, () => {
        this.setSkillStateChange(next.roleUId, next.skillId);
        // One alarm covers one end, so the next is looked for when it fires.
        this.awaitNextEnd();
      });
  }

  setGotSkillTree(push: M.GotSkillTreeSC): void {
    const { roleUId, skillTree } = push;
    const record = this.getRoleSkill(roleUId);
    // Needed where the hero had no record: getRoleSkill then gave a detached one, and
    // setStudyNewSkill below finds records through the map.
    this.skills.set(roleUId, record);
    storeTree(record, skillTree);
    // The starting skill comes with the tree, so it is marked as new without a study reply.
    this.setStudyNewSkill(roleUId, KnightSkillCfg.getSkillTreeMap(skillTree.skillTreeId).startSkillId, true);
    this.dispatchEventWith(EVENT.GOT_TREE, push);
  }

  setStudyInfo(reply: M.SkillDataSC): void {
    if (!this.merge(reply)) return;
    const { roleUId, skillTreeId, gridId, skill } = reply;
    const tree = this.getRoleSkill(roleUId).treeInfoDict[skillTreeId];
    // The skill itself has been merged by now; the tree's grids, the mark and the events are
    // skipped.
    if (!tree) return mtrace.error('not find tree!!!', reply);
    this.setStudyNewSkill(roleUId, skill.skillId, true);
    tree.gridMap[gridId] = skill.skillId;
    // A grid is either open or studied, so it leaves one collection as it enters the other.
    tree.emptyGridMap.delete(gridId);
    this.dispatchEventWith(EVENT.UPDATE_SKILL_STUDY_SUCC, reply);
    showAnswer(ModuleName.SkillStudyAnimaModule, {
      // The result waits until the study animation has been closed.
      closeCallback() {
        const data = { roleUId, pos: tree.slotId, skillId: skill.skillId };
        mmodule.showGuiModule(ModuleName.SkillStudyResultModule, data);
        AudioLogic.instance.playById(SoundId.PUB_SUCC);
      },
    });
  }

  setSkillUpMastery(reply: M.SkillDataSC): void {
    this.merge(reply);
    this.setSkillStateChange(reply.roleUId, reply.skill.skillId);
    this.dispatchEventWith(EVENT.UPDATE_SKILL_MASTERY, reply);
  }

  setSkillUpLv(reply: M.SkillDataSC): void {
    const { roleUId, skill } = reply;
    const { skillId, level, breakLvl } = skill;
    // Read before the merge, which puts the new info in place of the old. For a skill not known
    // before, the new level stands in, so no rise is announced.
    const before = this.getSkillInfo(roleUId, skillId)?.level ?? level;
    this.merge(reply);
    this.setSkillStateChange(roleUId, skillId);
    this.dispatchEventWith(EVENT.UPDATE_SKILL_LEVEL, reply);
    const skillUpInfo = { roleUId, skillId, oLv: before, nLv: level, breakLvl };
    // The window is for a real rise; a reply that leaves the level as it was just updates the
    // data.
    if (level !== before) showAnswer(ModuleName.SkillUpgradeSuccessModule, { skillUpInfo });
  }

  /** A break was begun or completed. */
  setSkillBreak(reply: M.SkillDataSC): void {
    // Gives the layer before and after, or null if the hero did not have the skill, in which case
    // nothing is merged.
    const change = this.mergeLayer(reply);
    if (!change) return mtrace.warn('not find skill info!!!', reply);
    const { roleUId, skillId } = change;
    this.setSkillStateChange(roleUId, skillId);
    // Must be asked before the event goes out, as its listeners may close the window.
    const isShown = isOpenOn(ModuleName.SkillBreakModule, { roleUId, skillId }); // it tells by itself, and closes
    this.dispatchEventWith(EVENT.UPDATE_SKILL_LAYER, change);
    // Beginning a timed break leaves the layer as it is and shows no result; completing it changes
    // the layer and does.
    if (!isShown && change.curLayer !== change.beforeLayer) showAnswer(ModuleName.SkillBreakResultModule, change);
  }

  setSkillBreakCd(reply: M.SkillDataSC): void {
    // Asks for the record first, so a reply for an unknown hero passes without the warning of
    // `merge`.
    if (this.skills.has(reply.roleUId) && this.merge(reply)) this.dispatchEventWith(EVENT.UPDATE_BREAK_TIME, reply);
  }

  setSkillBreakFight(reply: M.BreakSkillFightSC): void {
    const change = this.mergeLayer(reply);
    if (change) this.dispatchEventWith(EVENT.UPDATE_SKILL_LAYER, change);
  }

  setUseTreeSkill({ roleUId, skillTreeId, treePos, useGride }: M.UseTreeSkillSC): void {
    const { treeInfoDict, posMap } = this.getRoleSkill(roleUId);
    const tree = treeInfoDict[skillTreeId];
    if (!tree) return;
    const beforeGridId = tree.useGridId;
    tree.useGridId = useGride;
    // The slot is left without a skill if the grid is not in the table.
    posMap[treePos] = KnightSkillCfg.getSkillTreeCfgByGridId(useGride)?.SkillID;
    this.dispatchEventWith(EVENT.USE_TREE_SKILL, { roleUId, treePos, beforeGridId, curGridId: useGride });
  }

  setUnlockTreeGrid(reply: M.UnlockGrideSC): void {
    const { roleUId, skillTreeId, gridId } = reply;
    const record = this.skills.get(roleUId);
    if (!record) return mtrace.error('unlock tree grid not find skill info !!!', reply);
    const tree = record.treeInfoDict[skillTreeId];
    if (!tree) return mtrace.error('unlock tree grid not find treeInfo!!!', reply, record.treeInfoDict);
    tree.emptyGridMap.add(gridId);
    // A grid unknown to the tree is announced as skill 0.
    this.setSkillStateChange(roleUId, KnightSkillCfg.getSkillTreeMap(skillTreeId).gridMap[gridId]?.skillId ?? 0);
    this.dispatchEventWith(EVENT.UNLOCK_TREE_GRID, reply);
  }

  /** False where the hero has no record. */
  private merge({ roleUId, skill }: M.SkillDataSC): boolean {
    const record = this.skills.get(roleUId);
    if (!record) {
      mtrace.warn('not find role skill info###', roleUId);
      return false;
    }
    store(record, skill);
    // The merged skill may bring a new end or remove the one awaited.
    this.awaitNextEnd();
    return true;
  }

  private mergeLayer(reply: M.SkillDataSC): SkillLayerChange | null {
    const { skillId, breakLvl } = reply.skill;
    // Still holds the old layer after the merge, because `store` replaces the info object and does
    // not alter it.
    const before = this.getSkillInfo(reply.roleUId, skillId);
    if (!before) return null;
    this.merge(reply);
    return { ...reply, skillId, beforeLayer: before.breakLvl, curLayer: breakLvl };
  }

  // ---- what a reset returns ----

  getRoleSkillTreeStartSkill(roleId: number): Set<number> {
    const trees = RoleCfg.getRoleCfg(roleId)?.SkillTree ?? [];
    // Building the set needs every tree of the role in the tables, since an unknown tree throws.
    return new Set(trees.map(treeId => KnightSkillCfg.getSkillTreeMap(treeId).startSkillId));
  }

  /** Items in ascending id, then the experience as books. */
  getAllSkillLevelCost(roleUId: string): ItemNum[] {
    if (!this.skills.has(roleUId)) return [];
    // Starting skills come with their tree, so their Cost is not given back below, though their
    // levels are.
    const granted = this.getRoleSkillTreeStartSkill(RoleCfg.getRoleCfgByRoleUId(roleUId)!.RoleID);
    const items: ItemNum[] = [];
    let exp = 0;
    for (const { skillId, level, breakLvl, upgradeExp } of Object.values(this.getRoleSkill(roleUId).skillMap)) {
      const skill = KnightSkillCfg.getSkillCfg(skillId);
      if (!skill) continue;
      // A row's price is paid on leaving its level, so a skill at level 3 gives back rows 1 and 2,
      // together with the experience gathered towards the next level.
      const passed = (KnightSkillCfg.getSkillUpgradeCfg()?.[skill.RuleID] ?? []).filter(row => row.Level < level);
      // One row is taken, that of the present layer; the ReturnItem of other layers is not added.
      const layer = KnightSkillCfg.getSkillLayerCfg()?.[skill.LayerRuleID]?.find(row => row.LayerID === breakLvl);
      exp += passed.reduce((sum, row) => sum + row.Exp, upgradeExp);
      items.push(...passed.flatMap(({ Mater: [itemId, num] }) => (itemId && num ? { itemId, num } : [])));
      items.push(...toItemNums(layer?.ReturnItem), ...toItemNums(granted.has(skillId) ? [] : skill.Cost));
    }
    // Items are summed by id before the books are appended, so the books stay at the end in their
    // own order.
    return [...sumItemNums(items), ...this.getSkillPropByExp(exp)];
  }

  /** Whole books, the largest first; what is left over is lost. */
  getSkillPropByExp(exp: number): ItemNum[] {
    // Each book takes what it can and leaves the rest to the next, so the configured list must run
    // from large to small. With books worth 1000 and 100, 2350 gives 2 and 3, and 50 is lost.
    return (CommonCfg.getGlobalId(GLOBAL_ID.SKILL_EXP_BOOK)?.Value ?? []).map(Number).flatMap(itemId => {
      const each = ItemCfg.getItemCfgById(itemId)?.Param1;
      // Skips books without a value, which also avoids a division by zero, and those worth more
      // than what is left.
      if (!each || exp < each) return [];
      const num = Math.floor(exp / each);
      exp -= num * each;
      return { itemId, num };
    });
  }
}

function store(record: RoleSkillRecord, skill: M.SkillInfo): void {
  // An update keeps the skill's place in the list and adds no second entry.
  if (!record.list.includes(skill.skillId)) record.list.push(skill.skillId);
  record.skillMap[skill.skillId] = skill;
  // A skill without a slot leaves posMap alone; it does not clear a slot it held before.
  if (skill.pos) record.posMap[skill.pos] = skill.skillId;
}

/**
 * Replaces the tree's record as a whole, and merges its studied skills into the hero's.
 */
function storeTree(record: RoleSkillRecord, info: M.SkillTreeInfo): void {
  const { skillTreeId, treePos: slotId, useGride: useGridId } = info;
  const gridMap: Record<number, number> = {};
  for (const [gridId, skill] of Object.entries(info.treeMap)) {
    store(record, skill);
    gridMap[Number(gridId)] = skill.skillId;
  }
  record.treeInfoDict[skillTreeId] = {
    skillTreeId,
    slotId,
    useGridId,
    emptyGridMap: new Set(info.emptyGrideList),
    gridMap,
  };
  // Overrides what `store` put into this slot. The slot is undefined if the grid in use is not
  // among the studied ones.
  record.posMap[slotId] = gridMap[useGridId];
}

/*
 * Answers questions about skills, their levels, breaks and trees from the config tables. Rows are
 * looked up through the accessors inherited from GameCfg; upgrade rules, layer rules and trees are
 * then derived on first use and kept in three caches until resetBeforeFormat drops them. Questions
 * about a skill go from its row to the rule it names, and from there to a level or a layer. Gaps
 * in the tables are mostly reported through `miss` and answered with null or an empty value, but a
 * tree without rows throws.
 */
import { fClass, fConfig, mstring, mtrace } from '#src/framework';
import type { List, Tables } from '#src/gen/tables';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import { Json_Skill } from '#src/game/config/JsonCfg';
import { owned } from '#src/game/config/owned';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mskillConst } from './SkillConst';

type UpgradeRow = Row<'skill_upgrade'>;
type LayerRow = Row<'skilllayer'>;
type TreeRow = Row<'skill_tree'>;

/** How a skill rises from level to level. */
export interface SkillUpgradeRule {
  /** By level. */
  map: Record<Id, UpgradeRow>;
  /**
   * In table order. The level sums do not mind it, but getSkillCanToLevelByExp and layerLevel rely
   * on ascending levels.
   */
  list: List<UpgradeRow>;
  maxLevel: number;
  minLevel: number;
  /** The highest level before each break. */
  layerLevel: Record<Id, number>;
}

/** What each break of a skill adds. */
export interface SkillLayerRule {
  map: Record<Id, LayerRow>;
  list: List<LayerRow>;
  maxLayer: number;
  minLayer: number;
}

/**
 * One grid of a tree, with links both ways: `prev` comes from the table, and `next` is gathered
 * while the tree is built.
 */
export interface SkillTreeGridNode {
  gridId: number;
  skillId: number;
  x: number;
  y: number;
  /** None for the first grid. */
  prev?: List<number>;
  /**
   * Grids that name this one as predecessor, each listed once.
   */
  next: number[];
  cfg: TreeRow;
}

/** A skill tree; each grid leads on to others. */
export interface SkillTreeGraph {
  treeId: number;
  startGridId: number;
  startSkillId: number;
  gridMap: Record<Id, SkillTreeGridNode>;
  /** From a grid to one that follows it: how the line between them runs. */
  line: Record<Id, Record<Id, number>>;
  skillMap: Record<Id, TreeRow>;
}

/** Skills, their levels, breaks and trees. What is derived here is shared: it must not be changed. */
@fConfig
@fClass('KnightSkillCfg')
export class KnightSkillCfg extends GameCfg {
  static override preloadCfg = [Json_Skill];

  /**
   * With a key, these accessors give what stands under it: one row, or a list where rows share the
   * key, as the levels of a rule do here. Without a key they give the whole index, which
   * KnightSkillLogic uses.
   */
  static getSkillUpgradeCfg = this.by('skill_upgrade', 'RuleID');
  static getSkillLayerCfg = this.by('skilllayer', 'LayerRuleID');
  static getSkillSeries = this.by('skill_series', 'SeriesID');
  static getSkillRoleCfg = this.by('skill_role', 'ConfigID');
  static getSkillSoltCfg = this.by('skill_slot', 'SlotID');
  /** The slot that opens at a stage. */
  static getSlotUnlockLayer = this.by('skill_slot', 'LayerID');
  static getSkillResById = this.by('skill_resource', 'ID');
  static getSkillBuffCfg = this.by('skill_buff', 'BuffID');
  static getBuffDisplay = this.by('buffdisplay', 'ID');
  static getSkillTreeCfgByTreeId = this.by('skill_tree', 'SkillTreeID');
  static getSkillTreeCfgByGridId = this.by('skill_tree', 'SkillGrid');

  /**
   * Keyed by rule id, layer rule id and tree id. Callers get the cached objects themselves, not
   * copies.
   */
  private static _mSkillUpgradeRuleMap: Record<Id, SkillUpgradeRule> = {};
  private static _mSkillLayerRuleMap: Record<Id, SkillLayerRule> = {};
  private static _mSkillTreeMap: Record<Id, SkillTreeGraph> = {};

  /**
   * Without this, rules and trees derived from the former tables would still be served after new
   * ones are loaded.
   */
  static override resetBeforeFormat(): void {
    this._mSkillUpgradeRuleMap = {};
    this._mSkillLayerRuleMap = {};
    this._mSkillTreeMap = {};
  }

  static getSkillCfg(): Tables['skill_main']['SkillID'] | null;
  static getSkillCfg(skillId: Id): Row<'skill_main'> | null;
  static getSkillCfg(skillId?: Id): unknown {
    // Without an id the whole table is returned, and no rule is derived.
    if (skillId === undefined) return this.getCfgByNameAndKey('skill_main', 'SkillID');
    const skill = this.getCfgByNameAndKey('skill_main', 'SkillID', skillId);
    // The result is not used here; the call puts the rule into the cache that
    // getSkillUpgradeRuleMap shows.
    if (skill) this.upgradeRule(skill.RuleID);
    return skill;
  }

  static checkHasDiscuss(skillId: Id): boolean {
    return this.getSkillCfg(skillId)?.IsComment === mdisscussConst.ISCOMMENT_FLAG;
  }

  static getBuffDisplayByBuffId(buffId: Id): Row<'buffdisplay'> | null {
    // The first display of the buff counts; further ones are ignored.
    const displayId = this.getSkillBuffCfg(buffId)?.DisplayID[0];
    return displayId === undefined ? null : this.getBuffDisplay(displayId);
  }

  /**
   * The index is nested by series and then by quality, the reverse of the parameters.
   */
  static getSkillCommonstCfg(quality: Id, series: Id): Row<'skill_commoncost'> | null {
    return (
      this.getCfgByNameAndKey('skill_commoncost', '_Series')?.[series]?.[quality] ??
      miss('not find cfg from skill_commonst!!!', quality, series)
    );
  }

  /** The weapons that a skill is made for. */
  static getSkillLimitText(seriesId: Id): string {
    return Number(seriesId) ? (this.getSkillSeries(seriesId)?.SeriesName ?? '') : '通用';
  }

  // ---- levels ----

  /** The rules used so far. */
  static getSkillUpgradeRuleMap(): Readonly<Record<Id, SkillUpgradeRule>> {
    return this._mSkillUpgradeRuleMap;
  }

  static getSkillUpdateRuleCfg(ruleId: Id, level: number, logMissing = true): UpgradeRow | null {
    // Level 0 has no row by design, so it gives null without a report, whatever logMissing says.
    if (!level) return null;
    const row = this.upgradeRule(ruleId)?.map[level];
    return row ?? (logMissing ? miss('not find rule level cfg!!!!', ruleId, level) : null);
  }

  static getSkillUpgradeLevelCfg(skillId: Id, level: number, logMissing = true): UpgradeRow | null {
    const skill = this.getSkillCfg(skillId);
    return skill && this.getSkillUpdateRuleCfg(skill.RuleID, level, logMissing);
  }

  static getSkillMaxLevel(skillId: Id): number {
    return this.ruleOfSkill(skillId)?.maxLevel ?? 0;
  }

  /**
   * Null for a layer that no level stands before, which callers must tell from a real level.
   */
  static getSkillMaxLevelByLayerId(skillId: Id, layer: Id): number | null {
    return this.ruleOfSkill(skillId)?.layerLevel[layer] ?? null;
  }

  /**
   * A row's Exp is the price of leaving its level, so fromLv counts and toLv does not. With 10, 20
   * and 30 for levels 1 to 3, going from 1 to 4 takes 60. The sum is 0 if toLv is not above
   * fromLv.
   */
  static getSkillUpgradeNeedExp(skillId: Id, fromLv: number, toLv: number): number {
    let exp = 0;
    for (const { Level, Exp } of this.ruleOfSkill(skillId)?.list ?? []) if (Level >= fromLv && Level < toLv) exp += Exp;
    return exp;
  }

  static getSkillCurUpGradeNeedExp(skillId: Id, level: number): number {
    return this.ruleOfSkill(skillId)?.list.find(row => row.Level === level)?.Exp ?? 0;
  }

  /** The level that so much experience reaches, at most the last before the next break. */
  static getSkillCanToLevelByExp(skillId: Id, level: number, layer: Id, exp: number): number {
    const rule = this.ruleOfSkill(skillId);
    // A layer without levels makes the present level the cap, so nothing rises.
    const cap = rule?.layerLevel[layer] ?? level;
    let rest = exp;
    let reached = level;
    // Pays level by level and stops at the first it cannot afford, which needs the list in
    // ascending order. With prices 10, 20 and 30, 35 from level 1 leaves 25, then 5, and reaches
    // level 3. An exact sum is enough.
    for (const { Level, Exp } of rule?.list ?? []) {
      if (Level < level) continue;
      // At the cap the skill has to break first, so experience beyond it has no effect on the
      // result.
      if (Level >= cap || Exp > rest) break;
      rest -= Exp;
      reached = Level + 1;
    }
    return reached;
  }

  static getSkillUpGradeCostItem(skillId: Id, level: number): { itemId: number; has: number; need: number }[] {
    // Mater holds an item id and a number. A level without both gives an empty list, not an entry
    // with zero.
    const [itemId, need] = this.ruleOfSkill(skillId)?.list.find(row => row.Level === level)?.Mater ?? [];
    return itemId === undefined || need === undefined ? [] : [{ itemId, has: owned.itemNum(itemId), need }];
  }

  // ---- breaks ----

  static getSkillLayerMap(layerRuleId: Id): SkillLayerRule | null {
    return this.layerRule(layerRuleId) ?? miss('not find skill layer rule map !!!', layerRuleId);
  }

  /**
   * Null for an unknown rule or layer; pass false for logMissing where a missing layer is to be
   * expected.
   */
  static getSkillLayerRuleLevelCfg(layerRuleId: Id, layer: Id, logMissing = true): LayerRow | null {
    return (
      this.layerRule(layerRuleId)?.map[layer] ??
      (logMissing ? miss('not find skill layer cfg!!!', layerRuleId, layer) : null)
    );
  }

  // ---- what a level is worth ----

  /** Of the attributes asked for, those that the skill raises, with what its breaks add. */
  static getSkillUpgradeAttrTot(skillId: Id, level: number, layer: Id, attrIds: number[]): Record<number, number> {
    const totals: Record<number, number> = {};
    for (const { id, value, added } of this.attributesOf(skillId, level, layer)) {
      // An attribute that was asked for but is not raised gets no key, so callers must not count
      // on a 0.
      if (!attrIds.includes(id)) continue;
      // The break's value counts if it is for the same attribute: 501 with 50 from the level and 7
      // from the break gives 57. If both properties name one attribute, they add up.
      totals[id] = (totals[id] ?? 0) + value + (added?.[0] === id ? added.at(-1)! : 0);
    }
    return totals;
  }

  /** Names of attributes to their values, as they are shown. */
  static getSkillAttrInfoByLevel(skillId: Id, level: number, layer: Id): Record<string, string> {
    const shown: Record<string, string> = {};
    const attributes = this.attributesOf(skillId, level, layer);
    // A mismatch is reported, and so is a missing bonus, but the text is still built. Here the
    // break's value is added whatever its id, unlike in getSkillUpgradeAttrTot.
    if (attributes.some(({ id, added }) => added?.[0] !== id)) {
      const ids = attributes.flatMap(({ id, added }) => [id, added?.[0]]);
      miss(
        'skill_upgrade Property1 Property2 id is not equal skillLayer AddProperty1 AddProperty2 id',
        skillId,
        ...ids,
      );
    }
    for (const { id, value, added } of attributes) {
      const name = RoleCfg.getRoleFightPower(id)?.PropertyName;
      // Attributes without a name are left out.
      if (name) shown[name] = RoleCfg.getRoleFightPowerPropertyShowText(id, value + (added?.at(-1) ?? 0));
    }
    return shown;
  }

  static getSkillAttrInfo(skillId: Id, _roleUId: unknown, level: number, layer: Id): string[] {
    const lines = Object.entries(this.getSkillAttrInfoByLevel(skillId, level, layer));
    // The tags are rich text for a label: the name in one colour and the gain in another.
    return lines.map(([name, text]) => `<color=#000000>${name}</c><color=#307647>     +${text}</c>`);
  }

  /** A column of the level's row, in percent. */
  static getSkillUpgradeTextByKey(skillId: Id, level: number, key: keyof UpgradeRow): string | null {
    const row = this.getSkillUpgradeLevelCfg(skillId, level);
    if (!row) return null;
    // The table holds hundredths of a percent: 1250 becomes 12.5%. A missing column is reported
    // rather than shown as NaN%.
    return row[key] === undefined
      ? miss('not find property by key!!!', skillId, level, key)
      : `${Number(row[key]) / 100}%`;
  }

  static getSkillLevelPowerText(skillId: Id, level: number): string | null {
    return this.getSkillUpgradeTextByKey(skillId, level, 'SkillPower');
  }

  static getSkillLevelDes(skillId: Id, level: number): string | null {
    const skill = this.getSkillCfg(skillId);
    const power = skill && this.getSkillLevelPowerText(skillId, level);
    // Puts the power into the placeholder of the skill's text: '威力{0}' at 1250 reads '威力12.5%'. An
    // unknown skill or level gives null instead of a text with a gap.
    return power && mstring.replaceString(skill.SkillEffect, power);
  }

  // ---- trees ----

  static getSkillTreeText(textId: Id): string {
    return this.getCfgByNameAndKey('skill_tree_text', 'TextID', textId)?.Text ?? '';
  }

  static getSkillTreeMap(treeId: Id): SkillTreeGraph {
    // An unknown tree id reaches formatSkillTree as an empty list and throws there, so no broken
    // tree enters the cache.
    return (this._mSkillTreeMap[treeId] ??= formatSkillTree(treeId, this.getSkillTreeCfgByTreeId(treeId) ?? []));
  }

  static getSkillTreeMapBySlotId(roleId: Id, slotId: number): SkillTreeGraph | null {
    // The slots below SLOT_2 have no tree: they get a warning and null. From SLOT_2 on, the role
    // must have a tree for the slot, because the id is passed on unchecked.
    if (slotId >= mskillConst.SKILL_SLOT_ID.SLOT_2)
      return this.getSkillTreeMap(RoleCfg.getRoleSkillTreeIdByRoleIdTreePos(roleId, slotId)!);
    mtrace.warn('getSkillTreeMapBySlotId should not call this####', slotId);
    return null;
  }

  /**
   * Goes through the role's trees in order and returns the first that holds the skill, building
   * trees on the way as needed.
   */
  static getSkillTreeMapByRoleIdSkillId(roleId: Id, skillId: Id): SkillTreeGraph | null {
    for (const treeId of RoleCfg.getRoleCfg(roleId)?.SkillTree ?? []) {
      const tree = this.getSkillTreeMap(treeId);
      if (tree.skillMap[skillId]) return tree;
    }
    return null;
  }

  static getSkillTreeMapByRoleUIdSkillId(roleUId: string, skillId: Id): SkillTreeGraph | null {
    const role = RoleCfg.getRoleCfgByRoleUId(roleUId);
    return role && this.getSkillTreeMapByRoleIdSkillId(role.RoleID, skillId);
  }

  // ---- derived on first use ----

  private static ruleOfSkill(skillId: Id): SkillUpgradeRule | null {
    const skill = this.getSkillCfg(skillId);
    return skill && this.upgradeRule(skill.RuleID);
  }

  private static upgradeRule(ruleId: Id): SkillUpgradeRule | null {
    const known = this._mSkillUpgradeRuleMap[ruleId];
    if (known) return known;
    const list = this.getSkillUpgradeCfg(ruleId);
    // A missing rule is not cached, so the next call looks again.
    if (!list) return null;
    const levels = list.map(row => row.Level);
    // In layerLevel a later row replaces an earlier one with the same BeforeLayer, which leaves
    // the last level: levels 1 to 3 before break 1 and 4 to 5 before break 2 give 3 and 5.
    return (this._mSkillUpgradeRuleMap[ruleId] = {
      map: Object.fromEntries(list.map(row => [row.Level, row])),
      list,
      maxLevel: Math.max(0, ...levels),
      minLevel: Math.min(...levels),
      layerLevel: Object.fromEntries(list.map(row => [row.BeforeLayer, row.Level])),
    });
  }

  /**
   * Works as upgradeRule does, but does not report a missing rule; its callers decide on that.
   */
  private static layerRule(layerRuleId: Id): SkillLayerRule | null {
    const known = this._mSkillLayerRuleMap[layerRuleId];
    if (known) return known;
    const list = this.getSkillLayerCfg(layerRuleId);
    if (!list) return null;
    const layers = list.map(row => row.LayerID);
    const map = Object.fromEntries(list.map(row => [row.LayerID, row]));
    return (this._mSkillLayerRuleMap[layerRuleId] = {
      map,
      list,
      maxLayer: Math.max(0, ...layers),
      minLayer: Math.min(...layers),
    });
  }

  /** The two attributes of a level, each with what the break adds: its id and, last, its value. */
  private static attributesOf(
    skillId: Id,
    level: number,
    layer: Id,
  ): { id: number; value: number; added?: List<number> }[] {
    const skill = this.getSkillCfg(skillId);
    const row = skill && this.getSkillUpdateRuleCfg(skill.RuleID, level);
    if (!row) return [];
    // Without a row for the layer the level's own values remain, and `added` is undefined.
    const more = this.getSkillLayerRuleLevelCfg(skill.LayerRuleID, layer);
    const both = [
      { property: row.Property1, added: more?.AddProperty1 },
      { property: row.Property2, added: more?.AddProperty2 },
    ];
    // The first number of a property is the attribute id and the last its value. An empty property
    // is dropped, so there are at most two results.
    return both.flatMap(({ property, added }) =>
      property.length ? { id: property[0]!, value: property.at(-1)!, added } : [],
    );
  }
}

/** Each grid must stand below those that lead to it. */
function formatSkillTree(treeId: Id, rows: List<TreeRow>): SkillTreeGraph {
  // The first row of the table is the root, whatever its position or its predecessors say.
  const [first] = rows;
  if (!first) throw new Error(`no skill tree ${treeId}`);
  const tree: SkillTreeGraph = {
    treeId: first.SkillTreeID,
    startGridId: first.SkillGrid,
    startSkillId: first.SkillID,
    gridMap: {},
    line: {},
    skillMap: {},
  };
  for (const row of rows) {
    const { SkillGrid: gridId, SkillID: skillId, Position, PreSkillGrid } = row;
    const node: SkillTreeGridNode = { gridId, skillId, x: Position[0] ?? 0, y: Position[1] ?? 0, next: [], cfg: row };
    tree.skillMap[skillId] = row;
    tree.gridMap[gridId] = node;
    // The root's PreSkillGrid is not followed, so a 0 there is not taken for a missing grid.
    if (row === first) continue;
    node.prev = PreSkillGrid;
    for (const id of PreSkillGrid) {
      // Finds the grids of the rows read so far, so a predecessor that comes later in the table
      // counts as missing.
      const before = tree.gridMap[id];
      if (!before) {
        miss('skill tree error,not find grid cfg!!!', gridId, 'prev grid', id);
        // The link is skipped and the grid stays; its `prev` still names the missing one.
        continue;
      }
      (tree.line[id] ??= {})[gridId] = lineType(before, node);
      // Keeps a predecessor that is named twice from listing this grid twice.
      if (!before.next.includes(gridId)) before.next.push(gridId);
    }
  }
  return tree;
}

/**
 * Picks the line by position: same x first, then same y, otherwise a bent line by the side the
 * start lies on. From (5,0) to (2,1) gives R_V_H_V, as the start has the larger x.
 */
function lineType(from: SkillTreeGridNode, to: SkillTreeGridNode): number {
  const { V, H, L_V_H_V, R_V_H_V } = mskillConst.SKILL_TREE_LINE_TYPE;
  if (from.x === to.x) return V;
  if (from.y === to.y) return H;
  return from.x < to.x ? L_V_H_V : R_V_H_V;
}

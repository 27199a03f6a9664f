/*
 * Answers questions about heroes from the config tables: identity, looks, factions, attribute
 * names, level and stage costs, and skill trees. Lookups by `roleId` work for any hero in the
 * tables, while those by `roleUId`, and the costs that count what the player has, go through
 * `owned`. A missing row is mostly reported through `miss` or answered with null or an empty list;
 * a few methods throw instead. The attribute lists stay empty until `initAttrList` has run, and a
 * config reset empties them again.
 */
import { fClass, fConfig, mlang, mobject, mstring } from '#src/framework';
import type { List } from '#src/gen/tables';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { type ItemNum, type Pairs, toItemNums } from '#src/game/config/ItemNum';
import { Json_Role } from '#src/game/config/JsonCfg';
import { owned } from '#src/game/config/owned';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { mknightConst } from './KnightConst';
import { mknightFetterConst } from './KnightFetterConst';
import { KnightStageCfg } from './KnightStageCfg';
import type { Growth } from './ownSkills';

const { HERO_SIGN } = ITEM_TYPE;
/** Where a hero's first skill tree stands. */
const FIRST_TREE = 2;

const { ATTR_ID, ATTR_ID_2_ROLE, KNIGHT_ATTR_TYPE, KNIGHT_ISPROMOTE, KNIGHT_POSITION, ROLE_FP_PS_TYPE } = mknightConst;
const { KNIGHT_FETTER_CON_TYPE, KNIGHT_GAIN_TYPE } = mknightFetterConst;

/** Heroes: who they are, how they look, what they cost and what their attributes are called. */
@fConfig
@fClass('RoleCfg')
export class RoleCfg extends GameCfg {
  static override preloadCfg = [Json_Role];

  /**
   * The accessors made by `by` work in two ways: with a key they give what is stored under it,
   * without one the whole index, as `initAttrList` and `getAllFactionsExcept` use it.
   */
  static getRoleCfg = this.by('role', 'RoleID');
  static getRole = this.getRoleCfg;
  static getRoleDisplayByDisplayId = this.by('roledisplay', 'DisplayID');
  static getRoleBiographyCfg = this.by('rolestory', 'ID');
  static getGatherDes = this.by('gather_des', 'ID');
  static getRoleText = this.by('role_text', 'ID');
  /**
   * A camp holds several factions, so this index has a list under each camp, whereas
   * `getCampByFaction` leads to the single row of a faction.
   */
  static getCamp = this.by('role_factions', 'CampID');
  static getCampByFaction = this.by('role_factions', 'FactionsID');
  static getRoleFactionById = this.getCampByFaction;
  static getPosConfigById = this.by('role_positionattribute', 'PositionId');
  static getRoleFightPower = this.by('role_fight_power', 'PropertyID');
  static getFetterCfg = this.by('role_fetter', 'FetterID');
  static getRoleExpByLevel = this.by('role_upgradeexp', 'RoleLevel');
  static getRoleAwake = this.by('role_awake', 'RoleID');

  /** Ids of the attributes that each group of the attribute list shows. */
  private static baseAttrList: number[] = [];
  private static specialAttrList: number[] = [];
  private static _defAttrCfg: Record<string, number> | null = null;

  /**
   * Drops what was derived from the old rows. The default attributes are rebuilt on the next
   * request, but the two lists need another call of `initAttrList`.
   */
  static override resetBeforeFormat(): void {
    this.baseAttrList = [];
    this.specialAttrList = [];
    this._defAttrCfg = null;
  }

  // ---- who they are ----

  static getRoleCfgByRoleUId(roleUId: string): Row<'role'> | null {
    // An unknown hero is logged and then throws, so null from this method means only that the
    // table has no row for his `roleId`.
    const hero = owned.heroByUId(roleUId);
    if (!hero) {
      miss('getRoleCfgByRoleUId not find role info !!!', roleUId);
      throw new Error(`no hero ${roleUId}`);
    }
    return this.getRoleCfg(hero.roleId);
  }

  /** Those that galleries show. */
  static getAllDisplayRoleCfg(): List<Row<'role'>> {
    return this.getFilterCfgByNameAndKey('role', 'Display') ?? [];
  }

  static getRoleDisplay(roleId: Id): Row<'roledisplay'> | null {
    if (!roleId) return miss('roleId should not be empty !!!', roleId);
    const role = this.getRoleCfg(roleId);
    // Two steps: the hero's row names a display id, and that id leads to the look.
    return role && this.getRoleDisplayByDisplayId(role.RoleDisplay);
  }

  static getRoleHeadIcon(roleId: Id, fallback = ''): string {
    // `||` rather than `??`, so an empty icon name also moves on to the fallback, and an empty
    // fallback to the default icon.
    return String(this.getRoleDisplay(roleId)?.RoleHead || fallback || 'userHead');
  }

  static checkHasDiscuss(roleId: Id): boolean {
    return this.getRoleCfg(roleId)?.IsComment === mdisscussConst.ISCOMMENT_FLAG;
  }

  // ---- camps and factions ----

  static getRoleFactionByRoleId(roleId: Id): Row<'role_factions'> | null {
    const role = this.getRoleCfg(roleId);
    return role && this.getRoleFactionById(role.FactionID);
  }

  /** Factions of all camps but these. */
  static getAllFactionsExcept(except: Id | Id[] = []): List<Row<'role_factions'>> {
    // Object keys are strings, so the ids are turned into strings to be comparable. Without an
    // argument the list is empty and all factions are returned.
    const out = [except].flat().map(String);
    return Object.entries(this.getCamp() ?? {}).flatMap(([camp, factions]) => (out.includes(camp) ? [] : factions));
  }

  /**
   * Puts each entry into two groupings at once, by faction and by camp. It takes heroes, which
   * have `roleId`, as well as config rows, which have `RoleID`.
   */
  static classifyRoleByFactionAndCamp<T extends { roleId?: number; RoleID?: number }>(
    list: T[],
  ): { camp: Record<number, T[]>; faction: Record<number, T[]> } {
    const groups = { camp: {} as Record<number, T[]>, faction: {} as Record<number, T[]> };
    for (const one of list) {
      const faction = this.getRoleFactionByRoleId((one.roleId || one.RoleID)!);
      // Entries whose faction cannot be found appear in neither grouping.
      if (!faction) continue;
      (groups.faction[faction.FactionsID] ??= []).push(one);
      (groups.camp[faction.CampID] ??= []).push(one);
    }
    return groups;
  }

  /** What a line-up of one faction gains. */
  static getAllFactionConfig() {
    return this.getCfgByNameAndKey('role_factionsattribute', 'FactionsAttributeID');
  }

  static getAllPosConfig(): { positionId: number; positionName: string }[] {
    return Object.values(this.getPosConfigById() ?? {}).map(row => ({
      positionId: row.PositionId,
      positionName: row.PositionName,
    }));
  }

  // ---- attributes and bonds ----

  static initAttrList(): void {
    // Returning an empty array from `flatMap` drops the row, so this filters and picks the id in
    // one pass.
    const ofType = (type: number) =>
      Object.values(this.getRoleFightPower() ?? {}).flatMap(row => (row.ViewType === type ? row.PropertyID : []));
    this.baseAttrList = ofType(KNIGHT_ATTR_TYPE.BASE_ATTR);
    this.specialAttrList = ofType(KNIGHT_ATTR_TYPE.SPECIAL_ATTR);
  }

  static get baseAttrInfo(): number[] {
    return this.baseAttrList;
  }

  static get specialInfo(): number[] {
    return this.specialAttrList;
  }

  /** A new hero's attributes by name, all 0. */
  static getDefAttrCfg(): Record<string, number> {
    // Every caller gets the same object, so it must be copied before a hero's values are written
    // into it.
    if (this._defAttrCfg) return this._defAttrCfg;
    const attrs: Record<string, number> = {};
    for (const id of mobject.keys2NumArray(this.getRoleFightPower() ?? {})) {
      // Table ids without a name in `ATTR_ID_2_ROLE` are logged and left out.
      const name = ATTR_ID_2_ROLE[id];
      if (name) attrs[name] = 0;
      else miss('not define attr name by attrId', id);
    }
    return (this._defAttrCfg = attrs);
  }

  static getRoleFightPowerPropertyShowText(propertyId: Id, value: number): string {
    const { FLOAT, PERCENT } = ROLE_FP_PS_TYPE;
    const show = this.getRoleFightPower(propertyId)?.PropertyShow;
    // Both fractional kinds are stored in hundredths: 1250 reads "12.50" as a float, "12.5%" as a
    // percentage and "1250" otherwise.
    if (show === FLOAT) return (value / 100).toFixed(2);
    return show === PERCENT ? `${value / 100}%` : String(value);
  }

  /** Without the fight power, which is no effect of its own. */
  static getActivateEffectByCfg<T extends readonly number[]>(effects: T[]): T[] {
    // The attribute id comes first in each effect; the rest of the entry is passed on untouched.
    return effects.filter(([id]) => id !== ATTR_ID.FIGHT);
  }

  /**
   * What `id` refers to depends on the gain type: an attribute in the first case, an item in the
   * other.
   */
  static getActivateEffctTips(gainType: number, [id, value]: readonly [number, number]): string {
    if (gainType === KNIGHT_GAIN_TYPE.ACTIVATE_ATTR)
      return `${this.getRoleFightPower(id)?.PropertyName ?? ''}+${this.getRoleFightPowerPropertyShowText(id, value)}`;
    // The value is in hundredths of a percent: 1550 becomes "15.5%".
    return mstring.replaceString(
      mlang.text('KNIGHT').FETTER.SKILL_SUCC_PER,
      ItemCfg.getItemCfgById(id)?.ItemName,
      `${Math.trunc(value) / 100}%`,
    );
  }

  /** What a bond asks for, by name. */
  static getActivateParmByActivateType(conditionType: number, [id]: readonly number[]): string {
    // An entry without an id gives an empty text, as does an unknown condition type.
    if (id === undefined) return '';
    const { SKILL, EQUIP, KNIGHT, EQUIP_QUALITY } = KNIGHT_FETTER_CON_TYPE;
    if (conditionType === SKILL) return KnightSkillCfg.getSkillCfg(id)?.SkillName ?? '';
    if (conditionType === EQUIP) return KnightEquipCfg.getEquipmentCfg(id)?.EquipName ?? '';
    if (conditionType === KNIGHT) return this.getRoleCfg(id)?.RoleName ?? '';
    // Only the first place holds weapons.
    return conditionType === EQUIP_QUALITY
      ? (KnightEquipCfg.getEquipPositionCfg(id, id === 1 ? 1 : 0)?.Name ?? '')
      : '';
  }

  // ---- levels and what they cost ----

  static getRoleUpgradeExp(roleId: Id, level: number): Pairs {
    const role = this.getRoleCfg(roleId);
    // The row of a level holds the price of leaving it: row 10 pays for the step from 10 to 11. A
    // missing hero or level costs nothing here, so an empty list does not prove that the step
    // exists.
    return (role && this.getRoleExpByLevel(level)?.[costColumn(role)]) ?? [];
  }

  static getUpLevelCostItem(roleId: Id, level: number): ItemNum[] {
    return toItemNums(this.getRoleUpgradeExp(roleId, level));
  }

  /** The highest level that what the player owns will pay for. */
  static getRoleExpCanUpToLevel(roleId: number, level: number): number {
    const role = this.getRoleCfg(roleId);
    const hero = owned.heroByRoleId(roleId);
    const levels = this.getRoleExpByLevel();
    if (!role || !hero || !levels) return level;
    // The hero's current stage caps the level, however much he could pay for.
    const highest = KnightStageCfg.getKnightStageCfg(hero.breakLv)?.LevelMax ?? level;
    // Summed over all steps, since each step draws on the same stock. From level 10, with 100 of
    // an item per step and 250 owned, the sums 100 and 200 pass and 300 does not, so the answer is
    // 12.
    const costs: Record<number, number> = {};
    for (let to = level; ; to++) {
      const step = levels[to];
      // Stops where a breakthrough has to come first, at the stage's cap, or when the table has no
      // further level. This is also what ends the loop when nothing runs short.
      if (!step || step.isPromote === KNIGHT_ISPROMOTE.CAN_UP_BREAK || to >= highest || !levels[to + 1]) return to;
      for (const [itemId, num] of step[costColumn(role)]) {
        costs[itemId] = (costs[itemId] ?? 0) + num;
        if (!owned.itemEnough(itemId, costs[itemId]!)) return to;
      }
    }
  }

  static getRoleUpLevelCfg(ruleId: Id, levelMax: Id): Row<'role_upgrade'> | null {
    return (
      this.getCfgByNameAndKey('role_upgrade', '_RuleIDLevel')?.[ruleId]?.[levelMax] ??
      miss('not find cfg from role_upgrade!!!', ruleId, levelMax)
    );
  }

  /** The fight power of all levels up to this one. */
  static getRoleUpLevelPower(ruleId: Id, level: number): number {
    // Adds power band by band. With bands 1 to 10 at 5 per level and 11 to 20 at 8, level 12 gives
    // 10 × 5 + 2 × 8 = 66.
    let power = 0;
    for (const band of this.getCfgByNameAndKey('role_upgrade', 'RuleID', ruleId) ?? []) {
      // Relies on the bands being sorted by `LevelMin`: the first one above the level ends the
      // sum.
      if (level < band.LevelMin) break;
      power += band.Power * (Math.min(level, band.LevelMax) - band.LevelMin + 1);
    }
    return power;
  }

  /** The fight power that a hero gains between two of his states: a whole number for each step. */
  static getPowerGain(roleId: Id, from: Growth, to: Growth): number {
    const role = this.getRoleCfg(roleId);
    // The stage adds its own power and then raises the total by `DescNum` percent. The factor
    // stays a whole number here, and the division by 100 waits until the end. A missing hero or
    // stage counts as 0.
    const hundredths = ({ level, breakLv }: Growth): number => {
      const stage = this.getRolePromoteCfgByLayer(roleId, breakLv);
      if (!role || !stage) return 0;
      return (this.getRoleUpLevelPower(role.UpgradeID, level) + stage.Power) * (100 + stage.DescNum);
    };
    // Rounded once, on the difference. From 34965 to 42000 hundredths gives 70, while rounding
    // both sides first would give 420 - 349 = 71.
    return Math.floor((hundredths(to) - hundredths(from)) / 100);
  }

  static getRolePromoteCfgByLayer(roleId: Id, layerId: Id): Row<'role_promote'> | null {
    return (
      this.getCfgByNameAndKey('role_promote', '_RoleIDLayerID')?.[roleId]?.[layerId] ??
      miss('RolePromoteConfig is underdefine ', roleId, layerId)
    );
  }

  /** The last entry may be signs of any heroes of some camps; it says how many of them the player has. */
  static getUpLayerCostItem(roleId: number, layerId: Id): (ItemNum & { hasNum?: number })[] {
    const promote = this.getRolePromoteCfgByLayer(roleId, layerId);
    // No costs means no such step: `KnightRPUtil` shows no dot for an empty list.
    if (!promote) return [];
    const costs: (ItemNum & { hasNum?: number })[] = toItemNums(promote.ConsumeID);
    // Hero signs that the fixed part of the price will use up, at most as many as the player has.
    // They must not be counted a second time for the camp part.
    let reserved = 0;
    for (const { itemId, num } of costs)
      if (ItemCfg.getItemCfgById(itemId)?.ItemType === HERO_SIGN) reserved += Math.min(owned.itemNum(itemId), num);
    const series = promote.ConsumeSeries;
    // Without a usable first series the price is the fixed part alone.
    if (!series[0] || series[0].length < 2) return costs;
    let hasNum = 0;
    for (const { itemId, num } of owned.heroSigns(series.map(([, camp]) => camp))) {
      // `Param1` of a sign is the id of the hero it belongs to.
      const signOf = ItemCfg.getItemCfgById(itemId)?.Param1;
      // Only signs of heroes in the `DA_DIZI` position count towards the camp part.
      if (!signOf || this.getRoleCfg(signOf)?.Position !== KNIGHT_POSITION.DA_DIZI) continue;
      // The reserved signs come off this hero's own. With 5 of his own, 2 reserved, and 4 of
      // another hero, 3 + 4 = 7 are left to pay with.
      hasNum += signOf === roleId ? Math.max(0, num - reserved) : num;
    }
    // All series are merged into one entry under a common sign id, so amounts of 10 and 5 ask for
    // 15. `hasNum` goes along because these signs are spread over many item ids;
    // `KnightUIUtil.costText` shows it when it is above 0.
    costs.push({ itemId: mbagConst.COMMON_HERO_SIGN, num: series.reduce((sum, [, , num]) => sum + num, 0), hasNum });
    return costs;
  }

  static getToAwakeCostItem(roleId: Id): ItemNum[] {
    return toItemNums(this.getRoleAwake(roleId)?.ConsumeID);
  }

  /** For that many heroes under the power pass. */
  static getKnightPowerPassCost(count: number): Row<'role_resonance_cost'> | null {
    const rows = this.getCfgSrc('role_resonance_cost') ?? [];
    // Expects the rows to ascend by `ResonanceNumMax`. With limits 5, 10 and 20, a count of 7
    // takes the second row, and 30, beyond them all, takes the last.
    return rows.find(row => count <= row.ResonanceNumMax) ?? rows.at(-1) ?? null;
  }

  // ---- skill trees and recruiting ----

  /** Throws where there is none, unless `quiet`. */
  static getRoleSkillTreeIdByRoleIdTreePos(roleId: Id, treePos: number, quiet = false): number | null {
    const trees = this.getRoleCfg(roleId)?.SkillTree;
    // Positions start at 2, so position 2 reads index 0 and position 3 index 1.
    const treeId = trees?.[treePos - FIRST_TREE];
    if (treeId || quiet) return treeId ?? null;
    miss('getRoleSkillTreeIdByRoleIdTreePos not find treeId !!!', treePos, trees);
    throw new Error(`hero ${roleId} has no skill tree ${treePos}`);
  }

  static getRoleSkillTreeIdByRoleUIdTreePos(roleUId: string, treePos: number, quiet = false): number | null {
    // `quiet` covers only a missing tree: an unknown `roleUId` still throws here.
    const role = this.getRoleCfgByRoleUId(roleUId);
    return role && this.getRoleSkillTreeIdByRoleIdTreePos(role.RoleID, treePos, quiet);
  }

  /**
   * The way back from a tree to its position: a tree at index 1 stands at position 3. A tree that
   * is not the hero's gives null without a log entry.
   */
  static getSkillTreeSlotIdByTreeId(roleId: Id, treeId: number): number | null {
    if (!roleId || !treeId) return miss('should not be empty!!!', roleId, treeId);
    const at = this.getRoleCfg(roleId)?.SkillTree.lastIndexOf(treeId) ?? -1;
    return at < 0 ? null : at + FIRST_TREE;
  }

  /** Whom a player may wish for. */
  static getWishRoleConfigByQuality(minQuality: number, summonType: Id, poolType: number): { roleId: number }[] {
    // The summon type selects the rows; pool type and quality then narrow them, with `minQuality`
    // itself included.
    const pool = this.getCfgByNameAndKey('summon_pool_advance', 'SummonType', summonType) ?? [];
    return pool
      .filter(row => row.PoolType === poolType && row.RoleQuality >= minQuality)
      .map(row => ({ roleId: row.RoleID }));
  }
}

/**
 * The hero's `UpgradeExpID` becomes part of the column name, so 2 reads `UpgradeExp2`. The cast
 * promises that only 1 and 2 occur; a third price column would have to be added to it.
 */
const costColumn = (role: Row<'role'>) => `UpgradeExp${role.UpgradeExpID}` as 'UpgradeExp1' | 'UpgradeExp2';

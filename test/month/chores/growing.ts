// What makes heroes stronger: levels, stages, gear, jades, skills, meridians, treasures.
import { rowsFor } from '#server/base/gear';
import { type Hero, heroesOf } from '#server/base/heroes';
import { stacksOf } from '#server/base/stacks';
import { toGoods } from '#server/core/goods';
import { type Row, tables } from '#server/core/Tables';
import { wornBy } from '#server/features/equip/worn';
import { isMastered } from '#server/features/skill/training';
import { layerRow, levelRow, type Skill, studyCost, type Tree, treesOf } from '#server/features/skill/trees';
import { isFullStar, rowOf, type Treasure, treasures } from '#server/features/treasure/collection';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mknightFetterConst } from '#src/game/features/knight/KnightFetterConst';
import { mmeridiansConst } from '#src/game/features/skill/MeridiansConst';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import { PATCH_COLUMNS } from '#src/game/features/treasure/TreasureEquipConst';
import { PacketID } from '#src/game/net/PacketID';
import type { CostItemInfo } from '#src/gen/fields';
import type { Regular } from '../Regular';
import { wantedBy } from './buying';

/**
 * Spends what the player owns on making heroes stronger, with the team served before the rest.
 * raiseTeam sets the order: gear is put on, levels are raised evenly, each team hero gets forging,
 * jades, skills and meridians, and then the other heroes and the treasures draw on what remains.
 * The helpers return nothing to raiseTeam. They work on shared state, namely the player's stacks
 * and the hero, skill and treasure objects, and their loops rely on requests changing that state.
 * A request wrapped in attempt yields a yes or no, and a no ends the loop or moves it on to the
 * next candidate.
 */
const { UPGRADE, UP_DEGREE, AWAKE } = mknightConst.KNIGHT_UPGRADE_REQ_TYPE;
const { OPEN_PRACTICE, GET_MAXVP } = mmeridiansConst.MERIDIANS_OPT;
const { ORDER } = mmeridiansConst.MERIDIANS_DIR;
const { INIT } = mmeridiansConst.MERIDIANS_STATUS;
const { FIGHT_BREAK } = mskillConst.SKILL_IS_BREAK_TYPE;
/**
 * At most ten jades go into one smelting request, and jade slots are numbered from 1 to 6.
 */
const [SMELTED_AT_ONCE, JADE_SLOTS] = [10, 6];

/**
 * The order is a ranking of claims on one purse. Team levels come before gear and skills, and
 * heroes outside the team are raised after all of that. Smelting has to follow raiseJades for the
 * whole team, or it could melt a jade that a later hero would have put on.
 */
export function raiseTeam(regular: Regular): void {
  const { team, player } = regular;
  for (const hero of team) regular.equip(hero);
  raiseHeroes(regular, team);
  for (const hero of team) {
    forgeGear(regular, hero);
    raiseJades(regular, hero);
    studySkills(regular, hero);
    openMeridians(regular, hero);
  }
  raiseHeroes(
    regular,
    heroesOf(player).filter(hero => !team.includes(hero)),
  );
  smeltJades(regular);
  growTreasures(regular);
  for (const hero of heroesOf(player)) befriend(regular, hero);
}

/** Always the one who has the lowest level, so that all keep step. */
function raiseHeroes(regular: Regular, heroes: readonly Hero[]): void {
  // Each pass either gets one step accepted or drops one hero from the list, so the loop ends when
  // nobody can go further. A dropped hero is not tried again in this call, even if goods turn up
  // later.
  for (let left = [...heroes]; left.length;) {
    // On equal levels the earlier hero stays chosen: with levels 12, 10 and 10 the second hero is
    // asked for first.
    const hero = left.reduce((lowest, one) => (one.level < lowest.level ? one : lowest));
    if (
      (canRise(regular, hero) && regular.attempt(() => regular.askHero(hero, UPGRADE))) ||
      breakThrough(regular, hero)
    )
      continue;
    left = left.filter(one => one !== hero);
  }
}

// What can't be paid is not asked for: thousands of refusals would take most of the time.

function canRise({ player }: Regular, { roleId, level, breakLv }: Hero): boolean {
  // A hero at the LevelMax of the current layer can't rise, whatever the purse holds, and then
  // raiseHeroes falls through to breakThrough. UpgradeExpID picks the cost column: 1 takes
  // UpgradeExp1, any other value UpgradeExp2.
  const { UpgradeExp1, UpgradeExp2 } = tables.row('role_upgradeexp', 'RoleLevel', level);
  const { UpgradeExpID } = tables.row('role', 'RoleID', roleId);
  const isAtCap = level >= tables.row('role_layer', 'LayerID', breakLv).LevelMax;
  return !isAtCap && player.canPay(toGoods(UpgradeExpID === 1 ? UpgradeExp1 : UpgradeExp2));
}

/** The others leave the team what its next steps need. */
function breakThrough(regular: Regular, hero: Hero): boolean {
  const { player, team } = regular;
  // No row for the present layer means there is no further break to make, and the hero is left
  // alone.
  const row = tables.where('role_promote', 'RoleID', hero.roleId).find(one => one.LayerID === hero.breakLv);
  const cost = toGoods(row?.ConsumeID);
  if (!row || !player.canPay(cost)) return false;
  // This holds back heroes outside the team only: one shared item between their cost and what the
  // team wants is enough to refuse the break.
  if (!team.includes(hero) && cost.some(({ itemId }) => wantedBy(regular).has(itemId))) return false;
  const chosen: { cfgId: number; num: number }[] = [];
  // Beside the fixed cost, a break can ask for signs of other heroes, counted by camp. Entries
  // with a single element carry no such demand and are filtered out.
  for (const [, camp, need = 0] of row.ConsumeSeries.filter(entry => entry.length > 1)) {
    let lacking = need;
    for (const { itemId, num } of stacksOf(player)) {
      const { ItemType, Param1, Param2 } = tables.row('item', 'ItemID', itemId);
      // A sign is spare when its camp matches and the hero it belongs to, Param1, is not in the
      // team. Signs of team heroes are kept for their own breaks.
      const isSpare = ItemType === ITEM_TYPE.HERO_SIGN && Param2 === camp && !team.some(one => one.roleId === Param1);
      // Takes from stack after stack until the need is met. With a need of 5 and fitting stacks of
      // 3 and 4, it takes 3, then 2, and later stacks give 0.
      const taken = isSpare ? Math.min(lacking, num) : 0;
      if (taken) chosen.push({ cfgId: itemId, num: taken });
      lacking -= taken;
    }
    if (lacking) return false;
  }
  // Nothing here tells which of the two steps the hero is due for, so the degree is asked for
  // first and awakening where that is refused. Either success lets raiseHeroes come back to this
  // hero.
  return (
    regular.attempt(() => regular.askHero(hero, UP_DEGREE, chosen)) ||
    regular.attempt(() => regular.askHero(hero, AWAKE))
  );
}

// ---- gear

function forgeGear(regular: Regular, hero: Hero): void {
  const { roleUId } = hero;
  const { player } = regular;
  // Sorts a copy, lowest value first, so the scarce material reaches the weakest piece before it
  // runs out. It reads the worn gear anew at each call.
  const weakest = (field: 'sLv' | 'star') => wornBy(player, hero).toSorted((a, b) => a[field] - b[field]);
  for (const { equipUId } of weakest('sLv')) {
    const material = stacksOf(player).find(({ type }) => type === ITEM_TYPE.EQUIP_STRONG);
    if (!material) break;
    // A quarter of the stack, rounded up, so one piece can't swallow it all and the number is at
    // least 1: a stack of 10 gives 3, a stack of 1 gives 1. The stack is looked up again for the
    // next piece.
    const consumes = [{ equipUId: material.uuid, num: Math.ceil(material.num / 4) }];
    regular.attempt(() => regular.ask(PacketID.WS_MSG_EQUIP_STRENGTH, { roleUId, equipUId, consumes }));
  }
  for (const { equipUId, equipId, star } of weakest('star')) {
    // A piece at its highest star has no row for star + 1 and is passed over.
    const next = rowsFor('equipment_star', equipId).find(row => row.StarLv === star + 1);
    if (next && player.canPay(toGoods(next.Props)))
      regular.attempt(() => regular.ask(PacketID.WS_MSG_EQUIP_UP_STAR, { roleUId, equipUId }));
  }
  for (const { equipUId, equipId } of wornBy(player, hero)) evolve(regular, hero, equipUId, equipId);
}

/**
 * Turns a worn piece into its next form by consuming other gear. It needs a rule for the piece's
 * present layer and an EvolutionEquipID to turn into; without either there is nothing to ask.
 */
function evolve(regular: Regular, { roleUId }: Hero, equipUId: string, equipId: number): void {
  const own = tables.row('equipment', 'EquipID', equipId);
  const rule = rowsFor('equipment_evolution', equipId).find(row => row.LayerID === own.LayerID);
  if (!rule || !own.EvolutionEquipID) return;
  const fits = stacksOf(regular.player).filter(({ itemId }) => {
    const other = tables.find('equipment', 'EquipID', itemId);
    // Position 1 is kept apart from all the others. A piece in position 1 consumes position 1
    // alone, while pieces in positions 2 and 3, say, can be consumed for each other.
    const isWeapon =
      other?.EquipPosition === own.EquipPosition || (other?.EquipPosition !== 1 && own.EquipPosition !== 1);
    return other && other.EquipQuality >= 5 && other.LayerID === rule.LayerConsume && isWeapon;
  });
  if (fits.length < rule.EquipConsumables) return;
  // One unit is taken from each of the first fitting stacks, so EquipConsumables counts stacks
  // here: a rule of 2 needs two separate stacks, and one stack of 2 is not enough.
  const consume = fits.slice(0, rule.EquipConsumables).map(({ uuid }) => ({ equipUId: uuid, num: 1 }));
  regular.attempt(() => regular.ask(PacketID.WS_MSG_EQUIP_EVOL_EQU, { roleUId, equipUId, consume }));
}

// ---- jades

const jadesInBag = (regular: Regular) => stacksOf(regular.player).filter(({ type }) => type === ITEM_TYPE.SOUL_JADE);
const qualityOf = (itemId: number): number => tables.row('item', 'ItemID', itemId).ItemQuality;

/**
 * Fills each slot with the best jade of its type from the bag, then asks for one level for each
 * jade worn. Dressing comes first so that the levels go to the jades that stay on.
 */
function raiseJades(regular: Regular, hero: Hero): void {
  const { roleUId } = hero;
  const wornIn = (pos: number) => hero.exquisiteList?.find(one => one.pos === pos);
  for (let pos = 1; pos <= JADE_SLOTS; pos++) {
    const worn = wornIn(pos);
    // The bag is read again for every slot, since dressing the slot before may have changed it.
    // Only a strictly higher quality replaces a worn jade; an equal one would be a swap for
    // nothing.
    const better = jadesInBag(regular)
      .filter(({ itemId }) => tables.row('exquisite_config', 'ExquisiteID', itemId).ExquisiteType === pos)
      .filter(({ itemId }) => !worn || qualityOf(itemId) > qualityOf(worn.itemId))
      .sort((a, b) => qualityOf(b.itemId) - qualityOf(a.itemId))[0];
    if (better)
      regular.attempt(() =>
        regular.ask(PacketID.WS_MSG_SOUL_JADE_DRESS_ON, { roleUId, putOnMap: { [pos]: better.uuid } }),
      );
  }
  for (const { pos } of hero.exquisiteList ?? [])
    regular.attempt(() => regular.ask(PacketID.WS_MSG_SOUL_JADE_UP_LEVEL, { roleUId, pos }));
}

/** What the whole team has left over. */
function smeltJades(regular: Regular): void {
  // While any team hero has fewer than six jades, nothing is melted, because a jade in the bag may
  // still be of use.
  const isFull = regular.team.every(hero => (hero.exquisiteList?.length ?? 0) >= JADE_SLOTS);
  if (!isFull) return;
  // The request names each jade singly, so a stack's uuid is repeated num times. Stacks of 4 and 8
  // make 12 entries, of which the first ten are sent: 4 of the first stack and 6 of the second.
  const meltingList = jadesInBag(regular).flatMap(({ uuid, num }) => Array<string>(num).fill(uuid));
  if (meltingList.length)
    regular.attempt(() =>
      regular.ask(PacketID.WS_MSG_SOUL_JADE_SMELT, { meltingList: meltingList.slice(0, SMELTED_AT_ONCE) }),
    );
}

// ---- skills

function studySkills(regular: Regular, hero: Hero): void {
  // Walks each grid of each tree. A known skill is raised; an empty grid is opened and studied if
  // the cost can be paid. A skill learnt here is not raised before the next call, as the branch
  // was chosen while the grid was empty.
  const { player } = regular;
  const { roleUId } = hero;
  for (const tree of treesOf(player, hero)) {
    const at = (gridId: number) => ({ roleUId, treePos: tree.treePos, gridId });
    for (const { SkillGrid, SkillID } of tables.where('skill_tree', 'SkillTreeID', tree.skillTreeId)) {
      const skill = tree.treeMap[SkillGrid];
      if (skill) raiseSkill(regular, at(SkillGrid), tree, skill);
      else if (player.canPay(studyCost(SkillID))) {
        // Two separate attempts, so that a refused unlocking does not keep the study from being
        // asked for.
        regular.attempt(() => regular.ask(PacketID.WS_MSG_KNIGHT_SKILL_UNLOCK_TREE_GRID, at(SkillGrid)));
        regular.attempt(() => regular.ask(PacketID.WS_MSG_KNIGHT_SKILL_STUDY, at(SkillGrid)));
      }
    }
  }
}

/**
 * Takes one skill as far as pages, books and the server allow. Each turn handles a pending break
 * first, then missing mastery, then the level itself. The loop has no bound of its own: it relies
 * on the requests updating this same skill object and returns at the first refusal or lack.
 */
function raiseSkill(
  regular: Regular,
  asked: { roleUId: string; treePos: number; gridId: number },
  tree: Tree,
  skill: Skill,
): void {
  const isInUse = tree.useGride === asked.gridId;
  for (;;) {
    if (skill.breakTime) regular.attempt(() => regular.ask(PacketID.WS_MSG_KNIGHT_SKILL_BREAK_DONE, asked));
    if (skill.isBreak) {
      const itemIdList = pagesFor(regular, skill);
      const id =
        skill.isBreak === FIGHT_BREAK ? PacketID.WS_MSG_KNIGHT_SKILL_BREAK_FIGHT : PacketID.WS_MSG_KNIGHT_SKILL_BREAK;
      // An accepted break can leave isBreak set. Returning then matters, since another turn would
      // spend pages on the same break again.
      if (!itemIdList || !regular.attempt(() => regular.ask(id, { ...asked, itemIdList })) || skill.isBreak) return;
      continue;
    }
    if (!isMastered(skill)) {
      // Books go to the skills that fight.
      const book = isInUse && stacksOf(regular.player).find(({ type }) => type === ITEM_TYPE.EXP_BOOKS);
      if (!book) return;
      const each = tables.row('item', 'ItemID', book.itemId).Param1;
      // Enough books to fill the gap, at least one and no more than the stack has. With Exp 1000,
      // upgradeExp 250 and 200 for each book, the gap of 750 needs 4; a stack of 2 gives 2.
      const itemNum = Math.min(book.num, Math.max(1, Math.ceil((levelRow(skill).Exp - skill.upgradeExp) / each)));
      const itemIdList = [{ itemId: book.itemId, itemNum }];
      if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_KNIGHT_SKILL_MASTERY, { ...asked, itemIdList }))) return;
    } else if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_KNIGHT_SKILL_LEVEL_UP, asked))) return;
  }
}

/** The loose pages that the break asks for, or null where some are missing. */
function pagesFor(regular: Regular, { skillId, breakLvl }: Skill) {
  const chosen: { itemId: number; itemNum: number }[] = [];
  for (const [type, quality, series, count = 0] of layerRow(skillId, breakLvl)!.ItemSeries) {
    let lacking = count;
    for (const { itemId, num } of stacksOf(regular.player)) {
      const item = tables.row('item', 'ItemID', itemId);
      // A series of 0 accepts pages of any series; otherwise Param3 has to match too.
      const fits = item.ItemType === type && item.ItemQuality === quality && (!series || item.Param3 === series);
      const itemNum = fits ? Math.min(lacking, num) : 0;
      if (itemNum) chosen.push({ itemId, itemNum });
      lacking -= itemNum;
    }
    if (lacking) return null;
  }
  return chosen;
}

function openMeridians(regular: Regular, { roleUId }: Hero): void {
  // The key joins hero and sitting, so one hero's try does not hold back another's, nor the same
  // hero's in a later sitting.
  if (regular.hasTried(`meridians ${roleUId} ${regular.sitting}`)) return;
  const practice = (opt: number) =>
    regular.attempt(() => regular.ask(PacketID.WS_MSG_MERIDIANS_PRACTICE, { roleUId, opt }));
  const { practiceInfo, meridiansList = [] } = regular.ask(PacketID.WS_MSG_MERIDIANS_INFO, { roleUId })!;
  // A practice still running ends the visit, acupoints included. One that is over is collected
  // before the next is opened.
  if (practiceInfo?.startTime && practiceInfo.overTime! > regular.now) return;
  if (practiceInfo?.startTime) practice(GET_MAXVP);
  practice(OPEN_PRACTICE);
  // The last meridian in the list is the one worked on, and an empty list gives no turn at all. A
  // meridian in INIT gets its direction before its acupoints are asked for.
  for (const { meridiansId, status } of meridiansList.slice(-1)) {
    if (status === INIT)
      regular.attempt(() => regular.ask(PacketID.WS_MSG_MERIDIANS_SET_DIR, { roleUId, meridiansId, dir: ORDER }));
    regular.repeat(() => regular.ask(PacketID.WS_MSG_MERIDIANS_ACUPOINT_ACTIVE, { roleUId, meridiansId }));
  }
}

// ---- treasures, fetters

function growTreasures(regular: Regular): void {
  // Activation runs first so that the list read for the second loop can hold the newly activated
  // treasures. Each is raised as far as it goes before its challenges, because a challenge opens
  // at a certain star.
  const { player } = regular;
  for (const { TreasureID: modelId, ActivateItem, ItemNum } of tables.rows('treasure_base')) {
    const isActive = treasures.of(player).active.some(one => one.modelId === modelId);
    if (!isActive && player.count(ActivateItem) >= ItemNum)
      regular.attempt(() => regular.ask(PacketID.WS_MSG_TREASURE_ACTIVATE, { modelId }));
  }
  for (const own of treasures.of(player).active) {
    const { modelId } = own;
    while (raiseTreasure(regular, own));
    for (const row of tables.where('treasure_challenge', 'TreasureID', modelId)) {
      const { Challenge_star: star, Challenge1_AffairID } = row;
      if (own.star < star || own.challenges.includes(star)) continue;
      regular.attempt(() =>
        regular.playStory(
          Challenge1_AffairID,
          ({ para, ...step }) =>
            regular.ask(PacketID.WS_MSG_TREASURE_CHALLENGE, { modelId, star, ...step, param: para })!.result!,
        ),
      );
    }
  }
  // The id is worked out inside the callback, so each repetition asks for the talent after the one
  // reached by then.
  regular.repeat(() =>
    regular.ask(PacketID.WS_MSG_TREASURE_ACT_TALENT, { talentId: treasures.of(player).talentId + 1 }),
  );
}

/**
 * Takes one step and tells whether it was accepted, so the caller's while loop goes on until
 * nothing more is possible. Levels come first up to the star's LevLimit; beyond it comes the next
 * star, or awakening once the stars are full. A level that can't be paid ends the growth, without
 * trying for a star.
 */
function raiseTreasure(regular: Regular, own: Treasure): boolean {
  const { player } = regular;
  const { modelId } = own;
  const { Quality, ActivateItem } = rowOf(own);
  // The star number serves as an index, so the rows of a quality have to stand in star order,
  // beginning with star 0.
  const star = tables.where('treasure_star', 'Quality', Quality)[own.star]!;
  const next = tables
    .where('treasure_upgrade', 'Quality', Quality)
    .find(({ StarLV, Lev }) => StarLV === own.star && Lev === own.lv + 1);
  if (own.lv < star.LevLimit)
    return (
      player.canPay(toGoods(next?.Cast)) &&
      regular.attempt(() => regular.ask(PacketID.WS_MSG_TREASURE_UP_LEVEL, { modelId, quick: 0 }))
    );
  if (isFullStar(own)) {
    // An awakened treasure has no needs left, which makes costInfos undefined and ends the loop.
    const needs = own.awaken ? undefined : tables.find('treasure_awake', 'Quality', Quality);
    const costInfos = needs && sparePieces(regular, needs);
    return !!costInfos && regular.attempt(() => regular.ask(PacketID.WS_MSG_TREASURE_AWAKE, { modelId, costInfos }));
  }
  // A star costs the treasure's own pieces and spare ones of others. An empty list from
  // sparePieces still counts as payable, as an empty array is truthy; null or too few own pieces
  // stops here.
  const costInfos = player.count(ActivateItem) >= star.SelfPatch && sparePieces(regular, star);
  return !!costInfos && regular.attempt(() => regular.ask(PacketID.WS_MSG_TREASURE_UP_STAR, { modelId, costInfos }));
}

/** Of treasures that need no more, as many of each quality as the row asks for; null where some are missing. */
function sparePieces({ player }: Regular, needs: Partial<Row<'treasure_awake'>>): CostItemInfo[] | null {
  const spare = treasures.of(player).active.flatMap(own => (isFullStar(own) ? rowOf(own).ActivateItem : []));
  const chosen: CostItemInfo[] = [];
  for (const [column, quality] of PATCH_COLUMNS) {
    // A column absent from the row asks for nothing, so no stack gives anything for that quality.
    let lacking = needs[column] ?? 0;
    for (const { uuid: uid, itemId, num } of stacksOf(player)) {
      const fits = spare.includes(itemId) && tables.row('item', 'ItemID', itemId).ItemQuality === quality;
      const count = fits ? Math.min(lacking, num) : 0;
      if (count) chosen.push({ uid, count });
      lacking -= count;
    }
    if (lacking) return null;
  }
  return chosen;
}

function befriend(regular: Regular, { roleUId, first, fetterStatus }: Hero): void {
  if (!first) regular.attempt(() => regular.ask(PacketID.WS_MSG_FIRS_BIOGRAPHY_REWARD, { roleUId }));
  // Without a fetterStatus the list is not even requested, which spares one request for each such
  // hero.
  if (!fetterStatus) return;
  const { fetterList = [] } = regular.ask(PacketID.WS_MSG_KNIGHT_FETTER_LIST, { roleUId })!;
  for (const { orderId, status } of fetterList)
    if (status === mknightFetterConst.KNIGHT_FETTER_STATUS.CAN_ACTIVE)
      regular.attempt(() => regular.ask(PacketID.WS_MSG_KNIGHT_FETTER_ACTIVE, { roleUId, orderId }));
}

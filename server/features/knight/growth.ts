// Level-ups, breakthroughs, awakenings and resets.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { toNumbers } from '#src/game/config/ItemNum';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import type { ConsumeItem } from '#src/gen/fields';
import { exactPower } from '../../base/attributes';
import { type Hero, setStage } from '../../base/heroes';
import { globalGoods, type Goods, merged, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { privilegeValue } from '../vip';
import { isLinked, isPowerPassOpen, powerPassLevel } from './powerPass';

const { KNIGHT_ISPROMOTE, KNIGHT_STAGE_TYPE, KNIGHT_RESET_TYPE } = mknightConst;
const { HERO_SIGN } = ITEM_TYPE;

/**
 * Any feature may supply this pair, and `resetSkills` gathers them all, so growth needs no
 * knowledge of how skills are stored.
 */
declare module '../../core/Feature' {
  interface Feature {
    /** A reset of a hero's skills: what it returns, and the reset itself once it is paid. */
    skillReset?: { refund(player: Player, hero: Hero): Goods[]; clear(player: Player, hero: Hero): void };
  }
}

/** By hero, the fight power lost to rounding: each step adds a whole number, as its preview shows. */
const rounding = new PlayerState('powerRounding', () => ({ dropped: {} as Record<string, number> }));

/**
 * Subtracted from the hero's fight power through `heroShare` in the knight feature.
 */
export const droppedPower = (player: Player, hero: Hero): number => rounding.of(player).dropped[hero.roleUId] ?? 0;

/**
 * Hundredths are cut off, so a total can rise by one more than the gain on its own. From 150 to
 * 320 the total goes from 1 to 3, while the gain of 170 counts as 1: the surplus of 1 is added to
 * what is dropped. The surplus of a step is 0 or 1. `change` must alter the hero at once, between
 * the two readings.
 */
function step(player: Player, hero: Hero, change: () => void): void {
  const before = exactPower(hero);
  change();
  const after = exactPower(hero);
  const surplus = Math.floor(after / 100) - Math.floor(before / 100) - Math.floor((after - before) / 100);
  rounding.of(player).dropped[hero.roleUId] = droppedPower(player, hero) + surplus;
}

const roleOf = (roleId: number) => tables.row('role', 'RoleID', roleId);
const layerOf = (breakLv: number) => tables.row('role_layer', 'LayerID', breakLv);
const levelRow = (level: number) => tables.row('role_upgradeexp', 'RoleLevel', level);
const isBreakLevel = (level: number): boolean => levelRow(level).isPromote === KNIGHT_ISPROMOTE.CAN_UP_BREAK;

/**
 * The row of a level holds the price of leaving it: the cost at level 7 pays for level 8. The role
 * decides which of the two price columns applies.
 */
const levelCost = ({ roleId }: Hero, level: number): Goods[] =>
  toGoods(levelRow(level)[roleOf(roleId).UpgradeExpID === 1 ? 'UpgradeExp1' : 'UpgradeExp2']);

/**
 * The global table pairs a position with its highest stage. Every role's position must be listed
 * there, as the result is used without a check.
 */
export function highestStage(roleId: number): number {
  const { Position } = roleOf(roleId);
  const pairs = tables.global(GLOBAL_ID.KNIGHT_MAX_LEVEL).map(toNumbers);
  return pairs.find(([position]) => position === Position)![1]!;
}

/** At the last level of the last stage. */
export const isFullyGrown = ({ roleId, breakLv, level }: Hero): boolean =>
  breakLv >= highestStage(roleId) && level >= layerOf(breakLv).LevelMax;

// ---- levels

/** Why the hero can't gain a level, apart from its cost. */
function levelBar(player: Player, hero: Hero): string | undefined {
  // `powerPassLevel` is 0 while fewer than seven heroes are unlinked, so any level with a
  // `ResonanceLevel` above 0 is barred until then.
  const { ResonanceLevel } = levelRow(hero.level);
  const [limit] = tables.global(GLOBAL_ID.KNIGHT_LEVEL_LIMIT);
  if (isLinked(hero)) return '传功中，无法升级';
  if (hero.level >= layerOf(hero.breakLv).LevelMax) return '已到本阶的等级上限';
  if (hero.level >= Number(limit) && !isPowerPassOpen(player)) return '需要解锁侠客传功后才能继续升级';
  return ResonanceLevel > powerPassLevel(player) ? `需拥有7个不低于${ResonanceLevel}级的侠客` : undefined;
}

/** One level, or with `all` as many as can be paid up to the next break level. */
export function levelUp(player: Player, hero: Hero, all: boolean): void {
  const bar = levelBar(player, hero);
  if (bar) refuse(bar);
  // Without `all` this is false at once and the loop runs a single time. With `all` it tests the
  // purse before each further level, so running out ends the climb quietly. The first level has no
  // such test and leaves it to `spend`.
  const goesOn = () =>
    all && !isBreakLevel(hero.level) && !levelBar(player, hero) && player.canPay(levelCost(hero, hero.level));
  if (all && !privilegeValue(player, mlevelPriConst.LVEL_PRIVILEGE_TYPE.UPGRADEALL)) refuse('还没有一键升级的特权');
  // A break level is left only by a single level-up. With a break level at 10, a hero of level 7
  // climbs to 10 with `all` and stops there.
  if (all && isBreakLevel(hero.level)) refuse('先突破这一关');
  do {
    // Read before the level rises, since it is the level being left that decides whether this
    // counts as a break.
    const isBreak = isBreakLevel(hero.level);
    player.spend(levelCost(hero, hero.level));
    step(player, hero, () => hero.level++);
    countDeed(player, PROGRESS.HERO_LEVEL_UPS);
    if (isBreak) countDeed(player, PROGRESS.HERO_LEVEL_BREAKS);
  } while (goesOn());
}

// ---- stages

function checkStep(hero: Hero, kind: number): void {
  if (hero.breakLv >= highestStage(hero.roleId)) refuse('已达最大品阶');
  // Each stage is left in one way only, by breakthrough or by awakening, and the caller says which
  // it is trying.
  if (layerOf(hero.breakLv).IsLayerMax !== kind) refuse('这一阶不是这样过的');
}

/** `extra` is what the stage table doesn't name; the hero remembers it for a reset. */
function advance(player: Player, hero: Hero, cost: Goods[], extra: Goods[]): void {
  player.spend([...cost, ...extra]);
  // The next stage is the smallest id above the present one, so the ids may have gaps: with 1, 2
  // and 5, stage 2 leads to 5. `checkStep` must have passed before, because with no higher stage
  // the result would be Infinity.
  const next = Math.min(...tables.rows('role_layer').flatMap(({ LayerID }) => (LayerID > hero.breakLv ? LayerID : [])));
  // Only `extra` is noted down. `resetGrowth` reads the price in `cost` from the stage table
  // again, so noting it here would refund it twice.
  hero.consumeItems = merged([...consumedBy(hero), ...extra]).map(({ itemId, num }) => ({ cfgId: itemId, num }));
  step(player, hero, () => setStage(hero, next));
  countDeed(player, PROGRESS.HERO_STAGE_UPS);
}

const asGoods = (items: readonly ConsumeItem[]): Goods[] => items.map(({ cfgId, num }) => ({ itemId: cfgId, num }));
const consumedBy = (hero: Hero): Goods[] => asGoods(hero.consumeItems ?? []);

/** Returns the id of the text about the skill that the new stage teaches, or 0. */
export function breakThrough(player: Player, hero: Hero, chosen: readonly ConsumeItem[]): number {
  checkStep(hero, KNIGHT_STAGE_TYPE.UP_LAYER);
  const row = tables.where('role_promote', 'RoleID', hero.roleId).find(one => one.LayerID === hero.breakLv)!;
  // Entries of fewer than two numbers name no camp and are left out. If none remain, the need is 0
  // and an empty choice is accepted.
  const series = row.ConsumeSeries.filter(entry => entry.length > 1);
  const signs = asGoods(chosen);
  const fits = ({ itemId }: Goods) => {
    const item = tables.find('item', 'ItemID', itemId);
    // An item fits if it is a hero sign and its `Param2` equals the camp of one of the series.
    return item?.ItemType === HERO_SIGN && series.some(([, camp]) => camp === item.Param2);
  };
  if (!signs.every(fits)) refuse('这种英雄签用不上');
  const need = series.reduce((sum, [, , num]) => sum + num, 0);
  if (signs.reduce((sum, { num }) => sum + num, 0) !== need) refuse(`请选择${need}个英雄签`);
  // Taken before `advance` moves the hero. If it is 4, coming to stage 4 again after a reset
  // returns 0, while stage 5 returns its text id if the role has one.
  const reached = hero.historyBreakLv;
  advance(player, hero, toGoods(row.ConsumeID), signs);
  return roleOf(hero.roleId).SkillGatherDes.find(([stage]) => stage === hero.breakLv && stage > reached)?.[1] ?? 0;
}

export function awaken(player: Player, hero: Hero): void {
  checkStep(hero, KNIGHT_STAGE_TYPE.AWAKE);
  // The whole price goes in as `extra`, because a reset looks up only breakthrough prices. Passed
  // as `cost`, it would be missing from the refund.
  advance(player, hero, [], toGoods(tables.row('role_awake', 'RoleID', hero.roleId).ConsumeID));
}

// ---- resets

function resetGrowth(player: Player, hero: Hero, asksForStages: boolean): Goods[] {
  const first = roleOf(hero.roleId).InitLayerID;
  // A hero still at the first stage gets a plain level reset even when stages were asked for, and
  // is refused below if the level is 1 as well.
  const withStages = asksForStages && hero.breakLv > first; // those not gained cost nothing
  if (isLinked(hero)) refuse('传功中，先取消传功');
  if (hero.breakLv >= tables.globalNumber(GLOBAL_ID.KNIGHT_RESET_LIMIT)) refuse('神品侠客无法散功');
  if (hero.level <= 1 && !withStages) refuse('无需散功');

  // The base price is due from level `from` on, and the stage's price is added when stages are
  // reset. With `from` 50, base 100 and extra 30, a hero of level 60 pays 130 with stages and 100
  // without; at level 20 it is 30 or 0. The sum is paid in the stage's item if it names one.
  const [from, baseItem, base] = toNumbers(tables.global(GLOBAL_ID.KNIGHT_RESET)[0]!) as [number, number, number];
  const [stageItem, extra = 0] = withStages ? toNumbers(layerOf(hero.breakLv).ResetCost) : [];
  player.spend(merged([{ itemId: stageItem || baseItem, num: (hero.level >= from ? base : 0) + extra }]));

  // A hero of level 4 has paid the costs of levels 1, 2 and 3. This must be added up before the
  // level is set to 1.
  const refund = Array.from({ length: hero.level - 1 }, (_, i) => levelCost(hero, i + 1)).flat();
  hero.level = 1;
  // The hero climbs anew from here, so the count of lost rounding starts anew too.
  delete rounding.of(player).dropped[hero.roleUId];
  if (!withStages) return refund;
  // Stages below the present one are those whose price was paid, so this has to be read before
  // `setStage` takes the hero back. The remembered extras are likewise collected before they are
  // emptied.
  const passed = tables.where('role_promote', 'RoleID', hero.roleId).filter(row => row.LayerID < hero.breakLv);
  refund.push(...passed.flatMap(row => toGoods(row.ConsumeID)), ...consumedBy(hero));
  hero.consumeItems = [];
  setStage(hero, first);
  return refund;
}

function resetSkills(player: Player, hero: Hero): Goods[] {
  const resets = player.game.features.flatMap(feature => feature.skillReset ?? []);
  // The refunds are worked out before anything is cleared, as `clear` is what undoes the skills
  // they are based on. An empty refund means there is nothing to reset, and is refused before the
  // price is paid.
  const refund = resets.flatMap(one => one.refund(player, hero));
  if (!refund.length) refuse('无需散功');
  player.spend(globalGoods(GLOBAL_ID.SKILL_TREE_RESET_COST));
  for (const one of resets) one.clear(player, hero);
  return refund;
}

/**
 * The refund is handed over last, after the price was spent, so it can't be used to pay for the
 * reset itself. Any known type other than skills and stages resets levels alone.
 */
export function reset(player: Player, hero: Hero, type: number): void {
  const { STAGE, SKILL } = KNIGHT_RESET_TYPE;
  if (!Object.values<number>(KNIGHT_RESET_TYPE).includes(type)) refuse('没有这种散功');
  const refund = type === SKILL ? resetSkills(player, hero) : resetGrowth(player, hero, type === STAGE);
  player.give(refund, mwinTypeConst.REWARD_TYPE_RESET_KNIGHT);
}

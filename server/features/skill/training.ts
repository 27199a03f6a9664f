// How a studied skill grows: mastery, levels, and the breaks between its layers.
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import type { FightSC, ItemAttrInfo } from '#src/gen/fields';
import { challenge } from '../../base/fights/fight';
import { addAssistants, missionSide, playerSide } from '../../base/fights/sides';
import { assistantPlaces, teamsOf } from '../../base/lineups';
import { MINUTE } from '../../core/calendar';
import { type Goods, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { layerRow, levelCost, levelRow, type Skill, type Studied } from './trees';

/**
 * SKILL_IS_BREAK_TYPE holds the four states of skill.isBreak. UPGRADE means that no break is due.
 */
const { UPGRADE, BREAK, SPECIAL_BREAK, FIGHT_BREAK } = mskillConst.SKILL_IS_BREAK_TYPE;
/** After a lost break fight, in milliseconds. */
const REST = 10 * MINUTE;
const DEFAULT_PLACE = 2;

const itemRow = (itemId: number) => tables.find('item', 'ItemID', itemId) ?? refuse('没有这件东西');
/**
 * The row is taken to exist, so breakLvl must name a layer in the skill's own layer table.
 */
const layerOf = ({ skillId, breakLvl }: Skill) => layerRow(skillId, breakLvl)!;

/**
 * Builds new objects on each call, and breakCost relies on that: it uses up one copy while
 * counting and returns a second. A missing, zero or negative count refuses the whole request.
 */
const toChosen = (items: readonly ItemAttrInfo[]): Goods[] =>
  items.map(({ itemId = 0, itemNum = 0 }) => (itemNum > 0 ? { itemId, num: itemNum } : refuse('数目不对')));

/** False while a break is due, and at the last level. */
export function canRise(skill: Skill): boolean {
  const { RuleID } = levelRow(skill);
  const next = tables.where('skill_upgrade', 'RuleID', RuleID).find(row => row.Level === skill.level + 1);
  // The next level can be entered once breakLvl has reached its BeforeLayer. If the next row has
  // BeforeLayer 2, a skill at breakLvl 1 waits here until its break is made.
  return !!next && next.BeforeLayer <= skill.breakLvl;
}

export const isMastered = (skill: Skill): boolean => skill.upgradeExp >= levelRow(skill).Exp;

function requireRoom(skill: Skill): void {
  // When canRise fails, isBreak tells the two reasons apart: a break that is due, or no level
  // left.
  if (!canRise(skill)) refuse(skill.isBreak ? '请先前往突破' : '已满级');
}

/** Sets the level, and the break that is due there. The break into the last layer is the special one. */
export function setSkillLevel(skill: Skill, level: number): void {
  skill.level = level;
  const { isBreak, BeforeLayer } = levelRow(skill);
  // BeforeLayer equals breakLvl only until the break is made, since rise then adds one to
  // breakLvl. With layers 1 to 3, a break at breakLvl 1 is BREAK because layer 3 exists. At
  // breakLvl 2 there is no layer 4, so it is SPECIAL_BREAK. A MissionID on the current layer takes
  // precedence over both.
  if (!isBreak || BeforeLayer !== skill.breakLvl || !layerRow(skill.skillId, skill.breakLvl + 1))
    skill.isBreak = UPGRADE;
  else if (layerOf(skill).MissionID) skill.isBreak = FIGHT_BREAK;
  else skill.isBreak = layerRow(skill.skillId, skill.breakLvl + 2) ? BREAK : SPECIAL_BREAK;
}

/** Mastery beyond the level's need is kept for the next. */
export function devour(player: Player, skill: Skill, items: readonly ItemAttrInfo[]): void {
  requireRoom(skill);
  // Only the mastery before feeding is checked, so one feeding may overshoot the need.
  if (isMastered(skill)) refuse('熟练度已满，请先升级');
  const books = toChosen(items);
  if (!books.length) refuse('请先选择消耗材料');
  let exp = 0;
  for (const { itemId, num } of books) {
    const { ItemType, Param1, Param2 } = itemRow(itemId);
    if (ItemType !== ITEM_TYPE.EXP_BOOKS && ItemType !== ITEM_TYPE.SKILL_BOOKS) refuse('这个不是书');
    exp += num * (ItemType === ITEM_TYPE.EXP_BOOKS ? Param1 : Param2);
  }
  // Payment comes before the gain, so if spend throws, no mastery has been added.
  player.spend(books);
  skill.upgradeExp += exp;
}

export function levelUp(player: Player, skill: Skill): void {
  requireRoom(skill);
  if (!isMastered(skill)) refuse('熟练度还不够');
  const row = levelRow(skill);
  player.spend(levelCost(row));
  // Mastery 130 against a need of 100 leaves 30. The row was read before the level changes,
  // because levelRow follows skill.level.
  skill.upgradeExp -= row.Exp;
  setSkillLevel(skill, skill.level + 1);
}

// ---- breaks

/** The row's fixed items and the chosen ones, which must fill the row's series costs exactly. */
function breakCost(skill: Skill, items: readonly ItemAttrInfo[]): Goods[] {
  const { ItemID, ItemSeries } = layerOf(skill);
  const rest = toChosen(items);
  for (const [type, quality, series, count = 0] of ItemSeries) {
    // Takes from the chosen stacks in turn. A cost of 5 against stacks of 3 and 4 takes 3, then 2,
    // and leaves 2 for later costs. A cost without a series accepts any series.
    let lacking = count;
    for (const one of rest) {
      const { ItemType, ItemQuality, Param3 } = itemRow(one.itemId);
      const fits = ItemType === type && ItemQuality === quality && (!series || Param3 === series);
      const taken = fits ? Math.min(lacking, one.num) : 0;
      one.num -= taken;
      lacking -= taken;
    }
    if (lacking) refuse('突破的材料还没选够');
  }
  // Whatever no cost has taken counts as a wrong choice, so the player can't overpay.
  if (rest.some(one => one.num)) refuse('选的材料不对');
  // The counts in rest are now zero, so the chosen items are converted again.
  return [...toGoods(ItemID), ...toChosen(items)];
}

function rise(skill: Skill): void {
  Object.assign(skill, { breakLvl: skill.breakLvl + 1, isBreak: UPGRADE, breakTime: 0, challengeTime: 0 });
}

/** A layer without a time is broken at once. */
export function beginBreak(player: Player, skill: Skill, items: readonly ItemAttrInfo[]): void {
  if (skill.isBreak !== BREAK && skill.isBreak !== SPECIAL_BREAK) refuse('现在不能这样突破');
  // A timed break keeps its isBreak state until rise, so breakTime is what stops a second payment.
  if (skill.breakTime) refuse('已经在突破了');
  player.spend(breakCost(skill, items));
  const { Time } = layerOf(skill);
  // Time is in seconds, while breakTime is the moment of the end in milliseconds.
  if (Time) skill.breakTime = player.game.clock.now() + Time * 1000;
  else rise(skill);
}

export function shortenBreak(player: Player, skill: Skill, itemId: number): void {
  const { ItemType, Param1 } = itemRow(itemId);
  // Also refuses when no break is running, as breakTime is then 0.
  if (skill.breakTime <= player.game.clock.now()) refuse('不用再等了');
  if (ItemType !== ITEM_TYPE.TIME_CONSUME) refuse('这个省不了时间');
  player.spend([{ itemId, num: 1 }]);
  // This may put the end in the past. The layer still rises only through completeBreak.
  skill.breakTime -= Param1 * 1000;
}

export function completeBreak(player: Player, skill: Skill): void {
  if (!skill.breakTime) refuse('没有正在进行的突破');
  // A break may be finished up to TimeUnlock seconds early: with TimeUnlock 60, one that has 45
  // seconds left passes.
  if (skill.breakTime - player.game.clock.now() > layerOf(skill).TimeUnlock * 1000) refuse('时辰还没到');
  rise(skill);
}

/** The hero fights alone, whatever line-up was saved. Only a win is paid for. */
export function fightBreak(player: Player, { hero, skill }: Studied, items: readonly ItemAttrInfo[]): FightSC {
  const { RoleStar, isNeedAwake, MissionID: missionId } = layerOf(skill);
  const now = player.game.clock.now();
  if (skill.isBreak !== FIGHT_BREAK) refuse('现在不能这样突破');
  if (skill.challengeTime > now) refuse('侠客还在调息');
  if (hero.breakLv < RoleStar || (isNeedAwake && !hero.potential)) refuse('侠客等阶不足');
  const cost = breakCost(skill, items);
  // The cost is checked before the fight but spent after a win, so a fight is never won without
  // the means to pay.
  if (!player.canPay(cost)) refuse('突破的材料不够');

  const pos = teamsOf(player, FORMATION_FID.NORMAL)[0]?.find(place => place.hero === hero)?.pos ?? DEFAULT_PLACE;
  const own = playerSide(player, [[{ pos, hero }]]);
  addAssistants(own, missionId, assistantPlaces(player, FORMATION_FID.NORMAL, 0, 1));
  const { info, won } = challenge(player, own, missionSide(missionId), {
    type: FIGHT_TYPE.KNIGHT_SKILL_BREAK,
    missionId,
  });
  if (won) {
    player.spend(cost);
    rise(skill);
  } else skill.challengeTime = now + REST;
  return info;
}

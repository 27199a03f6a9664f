// Small things that several hero screens draw alike.
import { mlang } from '#src/framework';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { KnightSkillUIUtil } from '#src/game/features/skill/KnightSkillUIUtil';
import type { CompFightTxt4Gui, CompHeadGui } from '#src/gen/gui/Common';
import type { KnightSkillStageItemGui } from '#src/gen/gui/Knight';
import { growthPage } from '#src/game/widgets/growthPage';
import type { UiController, UiList, UiObject, UiText } from '#src/uikit';
import { KnightStageCfg } from '../KnightStageCfg';
import type { SkillGain } from '../ownSkills';
import { RoleCfg } from '../RoleCfg';

/**
 * The least that a row needs to show a comparison, so lists with different row types can share the
 * drawing code.
 */
type CompareRow = UiObject &
  Record<'m_attrName' | 'm_attr1' | 'm_attr2', UiText> & { m_noState: UiController<'no' | 'v2'> };
export type FightTips = Record<'m_fightTip1' | 'm_fightTip2', CompFightTxt4Gui>;
/**
 * The values may be plain numbers or finished text such as a percentage.
 */
export type Comparison = readonly [name: string, before: number | string, after: number | string];

/**
 * The id must belong to a hero the player has, as the result is used without a check for a missing
 * one.
 */
export const heroOf = (roleUId: string): RoleInfo => muser.myData.getRoleInfoByRoleUId(roleUId)!;

/** The hero before and after the last change. */
export function beforeAndAfter(roleUId: string): [RoleInfo, RoleInfo] {
  const hero = heroOf(roleUId);
  // With no stored earlier state the hero stands on both sides, so every difference comes out as
  // zero.
  return [muser.myData.getRoleOldInfoByRoleUId(roleUId) ?? hero, hero];
}

/**
 * A hero's attributes are read by their numeric id, and one that is missing counts as 0.
 */
export const compareAttrs = (attrIds: readonly number[], before: RoleInfo, after: RoleInfo): Comparison[] =>
  attrIds.map(id => [attrName(id), attrValue(id, before[id] ?? 0), attrValue(id, after[id] ?? 0)]);

export function compareLevelCaps(from: number, to: number): Comparison {
  // A stage without a row in the table shows a cap of 0.
  const cap = (stage: number) => KnightStageCfg.getKnightStageCfg(stage)?.LevelMax ?? 0;
  return [mlang.text('KNIGHT').KNIGHT_ATTR.LEVEL_MAX, cap(from), cap(to)];
}

export function drawComparisons<Row extends CompareRow>(list: UiList<Row>, rows: readonly Comparison[]): void {
  // The renderer holds on to the rows of this call, so it has to be replaced before the count is
  // set, or rows could be drawn from the previous data. Each call replaces both.
  list.itemRenderer = (i, row) => {
    const [name, before, after] = rows[i]!;
    [row.m_attrName.text, row.m_attr1.text, row.m_attr2.text] = [name, String(before), String(after)];
    // The page is chosen from the values as given, before they are turned into text.
    row.m_noState.selectedPage = growthPage(before, after);
  };
  list.numItems = rows.length;
}

export function drawFights(view: FightTips, before: number, after: number): void {
  view.m_fightTip1.title = String(before);
  view.m_fightTip2.title = String(after);
}

/** The skill at the level that it reaches. */
export const drawGain = (item: KnightSkillStageItemGui, { reached, skillIcon, skillName }: SkillGain): void =>
  KnightSkillUIUtil.initSkillStageItem(item, reached, skillIcon, skillName);

/** Level cap, growth rate and fight power, now and at the next stage. */
export function drawNextStage<Row extends CompareRow>(
  view: FightTips,
  list: UiList<Row>,
  { roleId, level, breakLv, fight }: RoleInfo,
  next: number,
): void {
  // The number is joined to its percent sign here, so both sides reach the comparison as text, and
  // a stage without a row gives 0%.
  const rate = (stage: number) => `${RoleCfg.getRolePromoteCfgByLayer(roleId, stage)?.DescNum ?? 0}%`;
  const { GROWTH_RATE } = mlang.text('KNIGHT').KNIGHT_ATTR;
  drawComparisons(list, [compareLevelCaps(breakLv, next), [GROWTH_RATE, rate(breakLv), rate(next)]]);
  // The next fight power is a forecast: today's value plus the gain for the new stage at an
  // unchanged level. With 5000 now and a gain of 400, the second text is 5400.
  drawFights(view, fight, fight + RoleCfg.getPowerGain(roleId, { level, breakLv }, { level, breakLv: next }));
}

/** Without the faction icon. */
export function drawHead(head: CompHeadGui, hero: RoleInfo, stage = hero.breakLv): void {
  // The stage is a separate argument so that a caller can show the hero at a stage other than its
  // present one.
  mroleUtil.setRoleHeadInfo(head, hero.roleId, hero.level, false, stage, false);
}

// Draws the parts of the level page: the map, the challenge panel and the boxes.
import { BundleName } from '#src/game/config/BundleName';
import { MissionCfg } from '#src/game/features/battle/MissionCfg';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { WujiChallengeCompGui, WujizhenLevelItemGui, WujizhenMainUIGui } from '#src/gen/gui/Wuji';
import { showLevelHeading, targetText } from '../levelViews';
import { WujiCfg } from '../WujiCfg';
import { ALL_BOXES, CHAPTER_STARS, type LevelRef, mwujiConst } from '../WujiConst';
import { WujiLogic } from '../WujiLogic';
import { mwujiProto } from '../WujiProto';
import { chapterPercent, sureItems } from './wujiViews';

const { ALREADY_GET, NOT_GET, WAIT_GET } = mwujiConst.REWARD_STATUS;
const LEVEL_EFFECT = 'Spine/ui_jjhz_dqgk/ui_jjhz_dqgk';
const BOX_EFFECT = 'Spine/ui_jjhz_bxgm/ui_jjhz_bxgm';
/**
 * The literal types let `m_level${n}` be checked against the map's members; a plain number[] would
 * lose that.
 */
const LEVEL_NUMBERS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10] as const;
/** From this position on, levels lie in the upper half of a map. */
const UPPER_HALF = 5;

export const isEven = (chapterId: number): boolean => chapterId % 2 === 0;

/** Odd and even chapters have a map each. */
function mapOf({ m_map1, m_map2 }: WujizhenMainUIGui, chapterId: number) {
  const view = isEven(chapterId) ? m_map2 : m_map1;
  const entrance = isEven(chapterId) ? m_map2.m_map.m_Wujizhen_Map2_dongxiao : m_map1.m_map.m_Wujizhen_Map1_dongxiao;
  const buttons: WujizhenLevelItemGui[] = LEVEL_NUMBERS.map(n => view.m_map[`m_level${n}`]);
  return { pane: view.scrollPane!, entrance, buttons };
}

/** `onLevel` gets the tapped level's id and position, whether it is open or not. */
export function drawMap(
  view: WujizhenMainUIGui,
  chapterId: number,
  onLevel: (levelId: number, index: number) => void,
): void {
  const logic = WujiLogic.instance;
  const { entrance, buttons } = mapOf(view, chapterId);
  const levelIds = WujiCfg.getChapterCfg(chapterId)!.LevelID;
  // Chapters of the same parity share one map and one entrance, so hooks from the chapter drawn
  // before are still attached. Without this a shorter chapter would also animate buttons that are
  // now hidden.
  entrance.clearHooks();
  const { levels, curLevelId } = logic.getChaterInfoById(chapterId)!;
  for (const [i, button] of buttons.entries()) {
    const levelId = levelIds[i];
    button.visible = levelId !== undefined;
    if (levelId === undefined) continue;
    // Undefined means the chapter's info has no entry for this level, while 0 means an entry
    // without stars. Only the second can be marked as new, and neither an absent entry nor the new
    // level shows its stars.
    const stars = levels[i]?.limitIds.length;
    const isNew = stars === 0 && levelId === curLevelId;
    button.m_lblLevel.text = WujiCfg.getLevelCfg(levelId)!.LevelHeading;
    button.m_starCount.m_starNum.selectedIndex = stars ?? 0;
    button.m_new.selectedPage = yesNo(isNew);
    button.m_showStar.selectedPage = yesNo(stars !== undefined && !isNew);
    button.setClick(() => onLevel(levelId, i));
    // Hook names count from 1, so position 0 sets `level1Effect`.
    entrance.setHook(`level${i + 1}Effect`, () =>
      mspineUtil.setSpine(BundleName.Wuji, LEVEL_EFFECT, button.m_breakEffect, 'play1', false),
    );
  }
  // Must follow the loop, because the hooks that start each button's effect are set there.
  entrance.play();
}

export function markLevel(view: WujizhenMainUIGui, chapterId: number, index: number): void {
  const { pane, buttons } = mapOf(view, chapterId);
  // Positions 0 to 4 scroll to the bottom and 5 to 9 to the top, so that the marked level comes
  // into view.
  if (index >= UPPER_HALF) pane.scrollTop(true);
  else pane.scrollBottom(true);
  // Walks over all ten buttons so that the mark of the level selected before goes out.
  for (const [i, button] of buttons.entries()) button.m_selected.selectedPage = yesNo(i === index);
  mspineUtil.setSpine(BundleName.Wuji, LEVEL_EFFECT, buttons[index]!.m_levelEffect, 'play2', true);
}

export function drawChallenge(panel: WujiChallengeCompGui, { chapterId, levelId }: LevelRef): void {
  const { LevelHeading, MissionID, Target, FirstRewards } = WujiCfg.getLevelCfg(levelId)!;
  // The level must already have an entry in the chapter's info; without one this destructuring
  // throws.
  const { limitIds } = WujiLogic.instance.getLevelInfoById(chapterId, levelId)!;
  const [foes] = MissionCfg.getMissionCfg(MissionID)!.EnemyConfigID;
  const items = sureItems(FirstRewards);
  showLevelHeading(panel, LevelHeading);
  panel.m_lblPower.text = String(MissionCfg.getEnmeyConfig(foes!)?.FightPower ?? 0);
  // `limitIds` holds positions in `Target`, not ids of star limits: [1] ticks only the second row.
  panel.m_conditionList.itemRenderer = (i, row) => {
    row.m_satisfyState.selectedPage = yesNo(limitIds.includes(i));
    row.m_conditionDesc.text = targetText(Target[i]!);
  };
  panel.m_conditionList.numItems = Target.length;
  panel.m_listRew.itemRenderer = (i, cell) => {
    mitemUtil.setItemNameInfo(cell, items[i]!.itemId, items[i]!.num);
    // One star is enough to mark the rewards as taken, since they belong to the first clear and
    // not to the stars.
    cell.m_btnItem.m_maskState.selectedPage = limitIds.length ? 'select' : 'no';
  };
  fillCentred(panel.m_listRew, items.length);
  panel.m_isCleared.selectedPage = yesNo(limitIds.length > 0);
  panel.m_btnChallenge.m_isAsh.selectedPage = 'no';
  panel.m_starCount.m_starNum.selectedIndex = limitIds.length;
  // Cleared needs one star, perfect needs as many as there are targets. With three targets, [1] is
  // cleared only and [0, 1, 2] is both.
  panel.m_perfectPass.selectedPage = yesNo(limitIds.length >= Target.length);
}

export function drawBoxes(view: WujizhenMainUIGui, chapterId: number): void {
  const logic = WujiLogic.instance;
  const stars = logic.getChaterInfoById(chapterId)?.star ?? 0;
  const boxes = logic.getChapterBoxes(chapterId);
  // The bar takes a percentage and the label the raw count: 15 of 30 stars gives 50 and "(15/30)".
  view.m_boxProgress.value = chapterPercent(stars);
  view.m_lblStarProgress.text = `(${stars}/${CHAPTER_STARS})`;
  // The view has three fixed boxes; those beyond the chapter's own are hidden and keep whatever
  // they last showed.
  for (const [i, item] of [view.m_box1, view.m_box2, view.m_box3].entries()) {
    item.visible = i < boxes.length;
    if (!boxes[i]) continue;
    const { rewardId, needStar, getState } = boxes[i];
    item.m_lblStarCount.text = String(needStar);
    // A box counts as reached both while it waits and after it was claimed; only a claimed one is
    // drawn open.
    item.m_get.selectedPage = yesNo(getState !== NOT_GET);
    item.m_open.selectedPage = yesNo(getState === ALREADY_GET);
    item.m_showEffect.selectedPage = yesNo(getState === WAIT_GET);
    if (getState === WAIT_GET) mspineUtil.setSpine(BundleName.Wuji, BOX_EFFECT, item.m_boxEffect, 'play1', true);
    // The handler keeps the state from this drawing, so the boxes must be drawn again after a
    // claim for a tap to act on the new state.
    item.setClick(() => {
      // One tap on a waiting box asks for all of the chapter's boxes, not just the tapped one.
      // Other boxes only show a preview, flagged when already claimed.
      if (getState === WAIT_GET) mwujiProto.onWujiGetRewardBoxReq({ chapterId, rewardId: ALL_BOXES });
      else muiUtil.showRewardPreview(RewardCfg.getRewardCfg(rewardId, true), undefined, getState === ALREADY_GET, item);
    });
  }
}

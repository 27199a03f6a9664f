// Small pieces that the star challenge's screens have in common.
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { UiLoader, UiObject } from '#src/uikit';
import { CHAPTER_STARS } from '../WujiConst';

/** `m_level_img2` is the fixed sign for ten, `m_chapterTitle` the word that follows the number. */
type ChapterPictures = Record<`m_level_img${1 | 2 | 3}`, UiLoader> & { m_chapterTitle: UiObject };

export const yesNo = (flag: boolean) => (flag ? 'yes' : 'no');

export const chapterPercent = (stars: number): number => (100 * stars) / CHAPTER_STARS;

/** The items that a reward is sure to hold. */
export const sureItems = (rewardId: number | null): ItemNum[] =>
  rewardId ? toItemNums(RewardCfg.getRewardCfg(rewardId)?.RewardList1) : [];

/** In Chinese numerals, whose pictures are named `prefix` and a digit. The pictures that show close up to the left. */
export function showChapterNumber(view: ChapterPictures, prefix: string, chapterId: number): void {
  const { m_level_img1: tensPicture, m_level_img2: tenSign, m_level_img3: unitsPicture } = view;
  const [tens, units] = [Math.floor(chapterId / 10), chapterId % 10];
  tensPicture.visible = tens > 1;
  tenSign.visible = tens >= 1;
  unitsPicture.visible = units >= 1;
  if (tens > 1) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Wuji, prefix + tens, tensPicture);
  if (units >= 1) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Wuji, prefix + units, unitsPicture);
  let { x } = tensPicture;
  for (const part of [tensPicture, tenSign, unitsPicture, view.m_chapterTitle]) {
    part.x = x;
    if (part.visible) x += part.width;
  }
}

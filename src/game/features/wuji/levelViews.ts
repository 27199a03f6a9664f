// What the main screen and the win panel both show of a level.
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { muser } from '#src/game/player/UserData';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { UiLoader } from '#src/uikit';
import { WujiCfg } from './WujiCfg';

type HeadingPictures = Record<`m_${'chapter' | 'level'}Img${1 | 2}`, UiLoader>;

/** `heading` is two numbers with a hyphen, such as "1-3". */
export function showLevelHeading(view: HeadingPictures, heading: string): void {
  const [chapterNo = 0, levelNo = 0] = heading.split('-').map(Number);
  showDigits(chapterNo, view.m_chapterImg1, view.m_chapterImg2);
  showDigits(levelNo, view.m_levelImg1, view.m_levelImg2);
  // Without a tens digit the level number closes up to the dash.
  view.m_levelImg2.x = view.m_levelImg1.x + (levelNo >= 10 ? view.m_chapterImg2.x - view.m_chapterImg1.x : 0);
}

function showDigits(number: number, tens: UiLoader, units: UiLoader): void {
  const show = (digit: number, target: UiLoader) =>
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Wuji, `S_gk_guanka_wb_${digit}`, target);
  tens.visible = number >= 10;
  if (tens.visible) show(Math.floor(number / 10), tens);
  show(number % 10, units);
}

/** As worded for the player's side. */
export function targetText(limitId: number): string {
  const target = WujiCfg.getStarLimitCfg(limitId);
  return (muser.myData.isHonest ? target?.LimitDescJustice : target?.LimitDescEvil) ?? '';
}

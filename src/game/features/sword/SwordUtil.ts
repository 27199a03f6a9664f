import { countDown, mlang, mstring, mtime } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { lastTimes } from '#src/game/player/lastTimes';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { HuaShanSwordFightRoleInfo } from '#src/gen/messages';
import type { UiObject } from '#src/uikit';
import { mstorageKeyConst, mswordConst } from './SwordConst';
import { SwordLogic } from './SwordLogic';

const stored = (key: string): number => Number(muser.myData.localStorage?.getItem(key) ?? 0);
const season = () => SwordLogic.instance.getSwordScenceInfo();
const battleCount = (): number => season()?.battleCount ?? 0;

const counter =
  (textOf: (ms: number) => string) =>
  (label: UiObject, end: number, text: string, over?: () => void): void =>
    countDown(label, end, seconds => mstring.replaceString(text, textOf(1000 * seconds)), over);

export const mswordUtil = {
  get lang() {
    return mlang.text(mswordConst.LANG_KEY);
  },

  /** None for a hero whom the player does not own. */
  createERoleByInfo({ cfgId, lv, fight }: HuaShanSwordFightRoleInfo): LineupHero | null {
    const own = muser.myData.roleInfoList.some(({ roleId }) => roleId === cfgId);
    const hero = own ? mforTeamUtil.createTeamRoleByRoleId(cfgId) : null;
    return hero && { ...hero, roleUId: String(hero.roleUId), level: lv, fight };
  },

  /** The hero at the level and with the power of the copy that fights for him. */
  asCopy<Hero extends LineupHero>(hero: Hero): Hero {
    const copy = SwordLogic.instance.getRoleInfoByRoleId(hero.roleId);
    return copy ? { ...hero, level: copy.lv, fight: copy.fight } : hero;
  },
  /** The player's heroes from a stage up, as they fight in the tournament, in the order of their own power. */
  heroesFrom: (stage: number): LineupHero[] =>
    (mroleUtil.filterRoleListByLayer(stage, true) as LineupHero[])
      .sort((a, b) => b.fight! - a.fight!)
      .map(hero => mswordUtil.asCopy(hero)),

  /** Fills the text with the time left until `end`. */
  countDown: counter(mtime.diffMillSecByHour),
  /** The same until something begins. */
  countToStart: counter(mtime.startsIn),

  // ---- skipping fights ----

  checkSwordFightSkip: (): boolean => battleCount() >= CommonCfg.getSwordMinFNumSkip(),

  isUnlockBSkip(showTip = false): boolean {
    const isUnlocked = mswordUtil.checkSwordFightSkip();
    if (!isUnlocked && showTip)
      mpopupUtil.toast(mstring.replaceString(mswordUtil.lang.PRE_VS.FIGHT_SKIP_TIP, CommonCfg.getSwordMinFNumSkip()));
    return isUnlocked;
  },

  isSetSkipBattle: (): boolean => stored(mstorageKeyConst.swordFightSkip) !== 0,
  setSkipBattle(on: boolean): void {
    muser.myData.localStorage?.setItem(mstorageKeyConst.swordFightSkip, on ? mtime.getTime() : 0);
  },

  /** Off until it is unlocked, on for the first fight after that, and from then on the player's choice. */
  checkShouldSetBattleSkip(): void {
    const needed = CommonCfg.getSwordMinFNumSkip();
    if (battleCount() <= needed) mswordUtil.setSkipBattle(battleCount() === needed);
  },

  checkHasRevengeCount(showTip = false): boolean {
    const info = season();
    const limit = CommonCfg.getSwordRevengeDayLimit();
    if (!info || (info.revengeCount ?? 0) < limit) return true;
    if (showTip) mpopupUtil.toast(mstring.replaceString(mswordUtil.lang.AD_REC.REVENGE_TIP, limit));
    return false;
  },

  // ---- the notices, each due once a day; the notice itself keeps the time ----

  checkAutoSwordSign: (): boolean =>
    SwordLogic.instance.isOpen() &&
    SwordLogic.instance.isSignTime() &&
    !season()?.groupId &&
    UnlockLogic.instance.isUnlockByFunctionId(mfunctionUnlockConst.FUNC_ID.SWORD_MIAN) &&
    mtime.isDiffDayNow(lastTimes.get(mstorageKeyConst.SwordSignNoticeTime)),

  checkAutoSwordMatch(): boolean {
    const info = season();
    const now = mtime.getTime();
    return (
      !!info?.groupId &&
      info.scoreMatchOpenTime <= now &&
      now < info.scoreMatchCloseTime &&
      mtime.isDiffDayNow(lastTimes.get(mstorageKeyConst.SwordMatchNoticeTime))
    );
  },

  /** Who has looked in needs no notice that day. */
  noteVisit(): void {
    const { SwordSignNoticeTime, SwordMatchNoticeTime } = mstorageKeyConst;
    const due = [
      mswordUtil.checkAutoSwordSign() ? SwordSignNoticeTime : [],
      mswordUtil.checkAutoSwordMatch() ? SwordMatchNoticeTime : [],
    ].flat();
    due.forEach(key => lastTimes.note(key));
  },
};

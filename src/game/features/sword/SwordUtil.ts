import { mtime } from '#src/framework';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { muser } from '#src/game/player/UserData';
import { mstorageKeyConst } from './SwordConst';
import { SwordLogic } from './SwordLogic';

/** Once a day; the notice itself keeps the time. */
const isNewDay = (key: string): boolean => mtime.isDiffDayNow(Number(muser.myData.localStorage?.getItem(key) ?? 0));

export const mswordUtil = {
  /** The player should hear that groups are forming. */
  checkAutoSwordSign(): boolean {
    const sword = SwordLogic.instance;
    const isFree = sword.isOpen() && !sword.swordScenceInfo!.groupId && sword.isSignTime();
    return (
      isFree &&
      UnlockLogic.instance.isUnlockByFunctionId(mfunctionUnlockConst.FUNC_ID.SWORD_MIAN) &&
      isNewDay(mstorageKeyConst.SWORD_SIGN_NOTICE)
    );
  },

  /** The player should hear that the matches are on. */
  checkAutoSwordMatch(): boolean {
    const info = SwordLogic.instance.swordScenceInfo;
    const now = mtime.getTime();
    return (
      !!info?.groupId &&
      info.scoreMatchOpenTime <= now &&
      now <= info.scoreMatchEndTime &&
      isNewDay(mstorageKeyConst.SWORD_MATCH_NOTICE)
    );
  },
};

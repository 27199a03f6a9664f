import { fClass, fSingle, FSingleBase, mtrace } from '../../framework';
import { CommonCfg } from '../config/CommonCfg';
import { GameCfg } from '../config/GameCfg';
import { muser } from '../player/UserData';
import { DayDataUpLogic } from '../shell/DayDataUpLogic';
import { UNLOCK_TYPE } from './UnlockConst';

/** How far the player is, by condition type. */
const REACHED: Readonly<Record<number, () => number>> = {
  [UNLOCK_TYPE.SERVER_START]: () => DayDataUpLogic.instance.getServerStartDay(),
  [UNLOCK_TYPE.PRESTIGE_LEVEL]: () => muser.myData.attrInfo?.level ?? 0,
};

/** What the player has come far enough for. */
@fSingle
@fClass('UnlockLogic')
export class UnlockLogic extends FSingleBase {
  static override get instance(): UnlockLogic {
    return this.single();
  }

  /** A type that nothing counts is met. */
  isUnlock(type: number, progress: number): boolean {
    if (!type) return true;
    if (!progress) {
      mtrace.error('unlockType or unlockProgress undefined!', type, 'unlockProgress', progress);
      return false;
    }
    const reached = REACHED[type];
    return !reached || progress <= reached();
  }

  /** By a condition of the global values; nothing is open before they are there. */
  isUnlockByGlobalId(id: number): boolean {
    if (!GameCfg.isAllInited) return false;
    const [type, progress] = CommonCfg.getGlobalId(id)?.Value ?? [];
    return this.isUnlock(Number(type), Number(progress));
  }
}

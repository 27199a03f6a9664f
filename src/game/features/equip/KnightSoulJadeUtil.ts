import { mlang, mstring } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { mpopupUtil } from '#src/game/shell/PopupUtil';

export const KnightSoulJadeUtil = {
  checkSoulJadeSlotUnlock(level: number, slot: number, toast = false): boolean {
    const row = GameCfg.getCfgByNameAndKey('exquisite_position', 'PositionID', slot);
    if (!row) return false;
    const isOpen = level >= row.OpenLv;
    if (!isOpen && toast)
      mpopupUtil.toast(mstring.replaceString(mlang.text('KNIGHT').SOUL_JADE.UNLOCK_TIP, row.OpenLv));
    return isOpen;
  },
};

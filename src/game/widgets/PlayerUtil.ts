/*
 * Builds the publisher's record from the account, the player's attributes and the selected server,
 * with the ids as strings; a level of 0 or none is reported as "1".
 */
import type { PlayerReport } from '../platform/PlatformTypes';
import { muser } from '../player/UserData';
import { LoginLogic } from '../session/LoginLogic';

export const mplayerUtil = {
  /** Who plays where, for the publisher. */
  getPlayerReportData(): PlayerReport {
    const { loginInfo, attrInfo } = muser.myData;
    const { id, name } = LoginLogic.instance.selServer;
    return {
      userID: String(loginInfo.account),
      roleId: String(attrInfo.playerId),
      roleLevel: String(attrInfo.level || 1),
      roleName: attrInfo.playerName || '',
      serverId: String(id),
      serverName: name,
    };
  },
};

import { mcommonConst } from '#src/game/config/CommonConst';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { muser } from '#src/game/player/UserData';
import type { FightFormation, FightSC, FightTeam } from '#src/gen/messages';
import { BattleLogic } from './BattleLogic';
import { FIGHT_TYPE_2_FID } from './FightConst';

export const mbattleProto = {
  /** The player's data has the line-up at once, and fires `FORMATION_SC` with the reply. */
  toFormationUpdateReq(formation: FightFormation): void {
    if (GameProxy.trySend(PacketID.WS_MSG_FACTION_INFO_UPDATE, { formation })) muser.myData.saveFormation(formation);
  },

  /** Saves the line-up of the fight that is being prepared. */
  toSendTeamsReq(teamList: FightTeam[]): void {
    const { prepareData, fightType } = BattleLogic.instance;
    mbattleProto.toFormationUpdateReq({
      id: prepareData?.fid || (FIGHT_TYPE_2_FID[fightType] ?? 0),
      subId: prepareData?.subFid || mcommonConst.DEF_SUB_FID,
      teamCount: teamList.length,
      teamList,
    });
  },

  fightInfoRes: (fight: FightSC): void => BattleLogic.instance.setFightInfo(fight),
};

mprotoUtil.bind(mbattleProto, { [PacketID.WS_MSG_FIGHT_INFO]: mbattleProto.fightInfoRes });

/*
 * Asks the server for a stored fight by its id and passes the `fightInfo` of the answer to the
 * battle UI for replay.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type { FightProgressSC } from '#src/gen/messages';
import { mbattleRecUIUtil } from './BattleRecUIUtil';

export const mbattleRecordProto = {
  toBattleRecordReplayReq: (request: { fightId: string; fightType?: number }): void =>
    GameProxy.ask(PacketID.WS_MSG_FIGHT_RECORD_REPLAY_MSG, request),
  onBattleRecordReplayResp: ({ fightInfo }: FightProgressSC): void => mbattleRecUIUtil.showBattleByReplay(fightInfo),
};

// Runs on import, so answers find their handler once this module is loaded.
mprotoUtil.bind(mbattleRecordProto, {
  [PacketID.WS_MSG_FIGHT_RECORD_REPLAY_MSG]: mbattleRecordProto.onBattleRecordReplayResp,
});

import type { SyncScoreSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { ArenaRedLogic } from './ArenaRedLogic';

export const marenaProto = {
  arenaInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ARENA_PLAY_INFO),

  /** Somebody attacked the player. */
  arenaSyncScoreRes({ score, rankId, defendWin }: SyncScoreSC): void {
    if (!defendWin && score) ArenaRedLogic.instance.addAttackedId(`Combat_${score}_${rankId}`);
  },
};

mprotoUtil.bind(marenaProto, { [PacketID.WS_MSG_ARENA_SYNC_SCORE]: marenaProto.arenaSyncScoreRes });

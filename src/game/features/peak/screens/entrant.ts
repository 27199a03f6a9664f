import { mcommonConst } from '#src/game/config/CommonConst';
import type { CompPlayerCircleHeadExt } from '#src/game/widgets/components/CompPlayerCircleHeadExt';
import type { TitleWidget } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import type { PeakPlayerInfo } from '#src/gen/messages';

/** A tap on the head shows the line-up with which the player fights in the contest. */
export function drawEntrant(player: PeakPlayerInfo, head: CompPlayerCircleHeadExt, badge: TitleWidget): void {
  const { playerId, serverId, personal, title, camp } = player;
  const formationId = mcommonConst.FORMATION_FID.ARENA_COMBAT;
  mplayerUtil.setCircleHead({ playerId, serverId, personal, formationId }, head);
  mplayerUtil.setTitle(title, badge, camp === mcommonConst.ROLE_CAMPID.HONEST);
}

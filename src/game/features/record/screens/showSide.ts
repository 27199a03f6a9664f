import { mcommonConst } from '#src/game/config/CommonConst';
import type { TitleWidget } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { shortName } from '#src/game/widgets/shortName';
import type { CompCircleHeadGui } from '#src/gen/gui/Common';
import type { FightRecordBaseInfo } from '#src/gen/messages';
import type { UiText } from '#src/uikit';

const PLAIN_FRAME = 1;

/** Draws whose side of a fight it is: a player, or foes by the head of their leader. */
export function showSide(side: FightRecordBaseInfo, head: CompCircleHeadGui, name: UiText, title: TitleWidget): void {
  if (side.monId) {
    mplayerUtil.setCircleHeadByRoleId(head, side.monId);
    mplayerUtil.setFrame(head, PLAIN_FRAME);
  } else mplayerUtil.setCircleHeadbyPersonal(head, side.personal);
  name.text = shortName(side.name);
  mplayerUtil.setTitle(side.title, title, side.camp === mcommonConst.ROLE_CAMPID.HONEST);
}

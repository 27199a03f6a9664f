import { lettersOf } from '#src/engine';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { TitleWidget } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import type { CompCircleHeadGui } from '#src/gen/gui/Common';
import type { FightRecordBaseInfo } from '#src/gen/messages';
import type { UiText } from '#src/uikit';

const NAME_LENGTH = 6;
const PLAIN_FRAME = 1;

/** Draws whose side of a fight it is: a player, or foes by the head of their leader. */
export function showSide(side: FightRecordBaseInfo, head: CompCircleHeadGui, name: UiText, title: TitleWidget): void {
  if (side.monId) {
    mplayerUtil.setCircleHeadByRoleId(head, side.monId);
    mplayerUtil.setFrame(head, PLAIN_FRAME);
  } else mplayerUtil.setCircleHeadbyPersonal(head, side.personal);
  name.text = lettersOf(side.name).slice(0, NAME_LENGTH).join('');
  mplayerUtil.setTitle(side.title, title, side.camp === mcommonConst.ROLE_CAMPID.HONEST);
}

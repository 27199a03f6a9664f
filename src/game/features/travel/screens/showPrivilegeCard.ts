import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { mlvPrivilegeUtil } from '#src/game/features/vip/LvPrivilegeUtil';
import type { CompPrivilegeItemGui } from '#src/gen/gui/Common';

/** The card is hidden while the server has sent no record of the gift. */
export function showPrivilegeCard(card: CompPrivilegeItemGui, privilegeId: number): void {
  const info = ActivityPrivilegeGiftLogic.instance.getPrivilegeGiftDataByPrivilegeId(privilegeId);
  card.visible = !!info;
  if (info) mlvPrivilegeUtil.setPrivilegeGiftItemInfo(card, info);
}

/*
 * Fills one privilege card from its gift configuration and the player's record of that gift, and
 * wires its pay button to `payIngots`. Nothing here listens for changes, so a caller has to draw
 * the card again when the record or the player's ingots change.
 */
import { ingotColor } from '#src/game/bases/offerViews';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { mactivityUtil } from '#src/game/features/activity/ActivityUtil';
import { payIngots } from '#src/game/features/vip/LvPrivilegeUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { OfferPrivilegeItemGui } from '#src/gen/gui/Junto';

const ACTIVE = 1;

export function drawPrivilegeCard(card: OfferPrivilegeItemGui, privilegeId: number): void {
  const gift = ActivityCfg.getActivityPrivilegeGiftCfg(privilegeId);
  // Set on both paths, so a card hidden for an unknown id comes back once it is drawn with a known
  // one.
  card.visible = !!gift;
  if (!gift) return;
  const record = ActivityPrivilegeGiftLogic.instance.getPrivilegeGiftDataByPrivilegeId(privilegeId);
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Loading, 'T_bt_btn8', card.m_payBtn.m_iconBg);
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, gift.Icon2, card.m_titleBg);
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Activity, gift.Icon1, card.m_icon);
  card.m_titleLabel.text = gift.PrivilegeName;
  card.m_labContent.text = gift.PrivilegeCont;
  // A gift without a record counts as inactive.
  card.m_isActive.selectedPage = yesNo(record?.status === ACTIVE);
  card.m_payBtn.title = String(gift.Price);
  card.m_payBtn.titleColor = ingotColor(gift.Price);
  card.m_payBtn.setClick(() => payIngots(gift, mactivityUtil.gotoActSpecialMallModule));
}

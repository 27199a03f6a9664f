// Small pieces that the screens of towers and trials have in common.
import { EventManager, type Listeners, mmodule, mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ModuleName } from '#src/game/config/ModuleName';
import { machievementEvent } from '#src/game/features/achievement/AchievementEvent';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { muser } from '#src/game/player/UserData';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import type { CompLockBtnExt } from '#src/game/widgets/components/CompLockBtnExt';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { setRed } from '#src/game/widgets/setRed';
import type { UiButton, UiLoader } from '#src/uikit';

const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;

export function showFirstItem(widget: CompBtnItemExt, rewardId: number, red = false): void {
  const item = RewardCfg.getRewardItemCfg(rewardId);
  if (item) mitemUtil.setItemInfo(widget, item.itemId, item.num);
  setRed(widget, red);
}

export const SWEEP = '扫荡';

/** `title` has a placeholder for the amount. */
export function showSweepPrice(button: UiButton, title: string, [itemId, amount]: readonly number[]): void {
  button.title = mstring.replaceString(title, amount);
  mitemUtil.setItemIcon(itemId!, button.getChild('icon') as UiLoader);
}

/** Makes the button open those achievements and follow their red dot. Returns the redraw, to be called at each show. */
export function bindAchievements(listeners: Listeners, button: CompLockBtnExt, achievementType: number): () => void {
  const redraw = () => button.setRed(AchievementLogic.instance.achieventDot(achievementType));
  button.onClick(() => mmodule.showGuiModule(ModuleName.AchievementModule, { achievementType }));
  listeners.listen(EventManager.instance, [UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA], redraw);
  return redraw;
}

/**
 * Makes two counters of the player's silver and ingots; a tap leads to more, as in the top bar. Returns the redraw, to be
 * called at each show and by `followGoods`.
 */
export function bindAmounts(silver: UiButton, ingots: UiButton): () => void {
  silver.onClick(() => void BagItemLogic.instance.showSourcePanel(ITEM_ID.SILVER));
  ingots.onClick(() => mmodule.showGuiModule(ModuleName.GoldColumnModule));
  return () => {
    silver.title = mstring.numFormat(muser.myData.attrInfo.sliver);
    ingots.title = mstring.numFormat(BagLogic.instance.getPayableNum(ITEM_ID.INGOT));
  };
}

/*
 * Lays out the main tower's gifts by hand in a scrolling view, with a progress bar beside them. A
 * full draw places the rows, fits the bar to them and scrolls; a single row can later be redrawn
 * through a map from floor to row. Whether a gift can be bought is worked out while its row is
 * drawn, and that answer also decides where the view is scrolled to.
 */
import { fClass, mfpkg, mlang, mstring } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { TowerGiftCtxGui, type TowerGiftItemGui } from '#src/gen/gui/Tower';
import { TowerCfg } from '../TowerCfg';
import { TowerLogic } from '../TowerLogic';
import { mtowerProto } from '../TowerProto';
import { listItems } from '#src/game/widgets/items/listItems';
import { yesNo } from '#src/game/widgets/yesNo';

const ROW_GAP = 20;

/** The ladder of gifts, the highest on top, along a bar that rises with the main tower's floor. */
@fClass('TowerGiftCtxExt')
export class TowerGiftCtxExt extends TowerGiftCtxGui {
  private readonly rows: TowerGiftItemGui[] = [];
  private readonly rowOfTier = new Map<number, TowerGiftItemGui>();

  /** Leaves the view at the highest gift that can be bought, or else at the bottom. */
  initView(): void {
    // Reversing works in place, so it is done on a copy; otherwise the array handed out by the
    // config would be turned round at every second call.
    const gifts = [...TowerCfg.getMainTowerGiftCfg()].reverse();
    const bar = this.m_progressBar;
    bar.visible = gifts.length > 0;
    if (!gifts.length) return;
    const canBuy = gifts.map((gift, i) => {
      // Rows are kept by index and taken again on the next call, so drawing the ladder twice does
      // not add a second set of children.
      const row = (this.rows[i] ??= this.addRow());
      row.y = i * (row.height + ROW_GAP);
      this.rowOfTier.set(gift.TierNumber, row);
      return this.initItem(gift, row);
    });
    const lowest = this.rows[gifts.length - 1]!;
    // With three rows 100 high the tops lie at 0, 120 and 240. The bar gets the length 240 and
    // starts at 290, the middle of the lowest row, so as it rises it ends at 50, the middle of the
    // highest.
    bar.width = lowest.y;
    bar.y = lowest.y + lowest.height / 2;
    bar.max = gifts[0]!.TierNumber;
    bar.value = TowerLogic.instance.getMainTowerTier();
    // The first true in this top-down list is the highest gift on offer. Without one, the index is
    // one past the last row, which aims at the bottom end.
    const start = canBuy.includes(true) ? canBuy.indexOf(true) : gifts.length;
    this.scrollPane!.setPosY(start * (lowest.height + ROW_GAP));
  }

  updateByTier(tier: number): void {
    // A floor without a row is passed over, as when nothing has been drawn yet.
    const row = this.rowOfTier.get(tier);
    if (row) this.initItem(TowerCfg.getMainTowerTierCfg(tier)!, row);
  }

  /** Returns whether the gift can be bought. */
  initItem({ TierNumber, RewardID, OriginalPrice, CurrentPrice }: Row<'main_tower'>, row: TowerGiftItemGui): boolean {
    const logic = TowerLogic.instance;
    listItems(row.m_listItem, RewardCfg.getRewardCfg(RewardID, true), cell => cell.m_item);
    row.m_tier.m_lblTier.text = mstring.replaceString(mlang.text('TOWER').GIFT.TIER, TierNumber);
    row.m_cost.m_lblSrc.text = String(OriginalPrice[1]);
    row.m_cost.m_lblCur.text = String(CurrentPrice[1]);
    mitemUtil.setItemIcon(ITEM_ID.INGOT, row.m_cost.m_icon);
    const isReached = logic.getMainTowerTier() >= TierNumber;
    const isBought = logic.hasBuyGift(TierNumber);
    row.m_tier.m_lightState.selectedPage = yesNo(isReached);
    // Not having reached the floor is tested first, so the bought state counts only for floors
    // already climbed.
    row.m_state.selectedPage = !isReached ? 'notOver' : isBought ? 'hasBuy' : 'buy';
    row.m_btnBuy.setClick(() =>
      mbagUtil.pay(CurrentPrice, () => mtowerProto.towerBuyGiftReq(TierNumber), `${row.m_tier.m_lblTier.text}礼包`),
    );
    return isReached && !isBought;
  }

  private addRow(): TowerGiftItemGui {
    const row = mfpkg.createFromPkg<TowerGiftItemGui>(PkgBundleName.Tower, 'TowerGiftItem')!;
    this.addChild(row);
    return row;
  }
}

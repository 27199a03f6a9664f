/*
 * Draws the pieces that the cloud space screens share: shop cells, round monster heads, knights
 * with their life bars, and the panel of a consumable item. Most helpers take a view and plain
 * data, read the config or `CloudSpaceLogic` for the rest, and keep no state of their own. Buying
 * runs from a drawn cell through `clickShopItem` to a dialog, whose answer sends the request.
 * Nothing here redraws by itself, so the caller must draw again when the data change.
 */
import { mmodule } from '#src/framework';
import { drawGoods, showBuyDialog } from '#src/game/bases/shopGoods';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { setLive } from '#src/game/widgets/components/setLive';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { sideBySide } from '#src/game/widgets/sideBySide';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { CloudSpaceKnightGui, CloudSpaceMonsterGui, CloudSpaceReviveUIGui } from '#src/gen/gui/CloudSpace';
import type { StoreItemGui } from '#src/gen/gui/Store';
import type { FightRoleInfo } from '#src/gen/messages';
import type { UiLoader, UiProgress } from '#src/uikit';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { type CloudShopEntry, CloudSpaceLogic } from '../CloudSpaceLogic';
import { mcloudSpaceProto } from '../CloudSpaceProto';

/**
 * Names just the parts that `drawRemedy` touches, so another screen's view with the same parts can
 * be passed too, as the poison screen does.
 */
type RemedyView = Pick<
  CloudSpaceReviveUIGui,
  'm_item' | 'm_txtItemName' | 'm_txtItemDes' | 'm_remainBefore' | 'm_txtRemain' | 'm_remainAfter' | 'm_btnOk'
>;

const { HEAD_QUALITY_BG, HEAD_QUALITY_BG_FRONT, MONSTER_QUALITY, TEXT_ID } = mcloudSpaceConst;

/** The shop cells come from the store's package. */
export const SHOP_BUNDLES = [{ bundleName: BundleName.Store, pkgNames: [PkgBundleName.Store] }];

export const mcloudSpaceUIUtil = {
  setShopItem({ ShopID = 0, buyTimes, uuid }: CloudShopEntry, cell: StoreItemGui): void {
    const row = CloudSpaceCfg.getSingleoutShopCfg(ShopID);
    if (!row) return;
    // With a limit of 5 and 5 bought, 0 are left and the goods count as sold out. With a limit of
    // 0 and 3 bought the result is -3, but the zero limit keeps them on sale.
    const currentNumber = row.Limit_Num - buyTimes;
    drawGoods(cell, { ...row, currentNumber, itemStatus: row.Limit_Num && currentNumber <= 0 ? 'sellXin' : 'canSell' });
    // The click handler keeps the number that was left at drawing time, so a cell must be drawn
    // again after a purchase for its click to use the new number.
    cell.setClick(() => mcloudSpaceUIUtil.clickShopItem(ShopID, uuid, currentNumber));
  },

  /** `left` counts only for goods with a limit. */
  clickShopItem(shopId: number, uuid: number, left: number): void {
    const row = CloudSpaceCfg.getSingleoutShopCfg(shopId)!;
    if (row.Limit_Num && left <= 0) return;
    // Goods without a limit pass 1 in place of the number left, because `left` is zero or negative
    // for them. The price is checked for the whole count, so 3 pieces at 20 need 60 of the row's
    // coin.
    showBuyDialog(row, row.Limit_Num ? left : 1, count => {
      if (BagLogic.instance.checkItemEnough(row.Coin, row.Price * count, true))
        mcloudSpaceProto.toBuyShopReq(uuid, count);
    });
  },

  /** `id` is the monster's on the floor, and decides the colour. */
  setCircleMonster(head: CloudSpaceMonsterGui, monsterId: number, id: number): void {
    // A monster whose grade is unknown gets the green pictures. The same grade indexes both the
    // background and the frame, which keeps the two in one colour.
    const grade = CloudSpaceLogic.instance.getMonsterQuality(id) ?? MONSTER_QUALITY.GREEN;
    // The portrait comes from `monsterId`, the config's id, unlike the grade above; without a role
    // row the id 0 is passed.
    mplayerUtil.setCircleHeadByRoleId(head, RoleCfg.getRole(monsterId)?.RoleID ?? 0);
    showPicture(HEAD_QUALITY_BG[grade], head.m_iconBg);
    showPicture(HEAD_QUALITY_BG_FRONT[grade], head.m_iconFrame);
  },
};

export const showPicture = (name: string | undefined, loader: UiLoader): void =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.CloudSpace, name, loader);

export function drawLife(bar: UiProgress, { hp, hpMax }: { hp: number; hpMax: number }): void {
  bar.max = hpMax;
  bar.value = hp;
}

export function drawKnight(cell: CloudSpaceKnightGui, hero: FightRoleInfo, isChosen: boolean, showsType = false): void {
  mroleUtil.setRoleHeadCell(cell, hero);
  // The group is only ever hidden here. With `showsType` set, its visibility is left as it was.
  if (!showsType) cell.m_groupHeroType.visible = false;
  // Death outranks the choice: a chosen knight with 0 hp is shown as 'died', not as 'battle'.
  cell.m_knightState.selectedPage = hero.hp <= 0 ? 'died' : isChosen ? 'battle' : 'normal';
  drawLife(cell.m_hpProgress, hero);
}

/** The salve or the poison: what it is, how many are held, and the uses left under the constant `limitId`. */
export function drawRemedy(view: RemedyView, itemId: number, limitId: number, hasTarget: boolean): void {
  const logic = CloudSpaceLogic.instance;
  const item = ItemCfg.getItemCfgById(itemId);
  view.m_txtItemName.text = item?.ItemName ?? '';
  view.m_txtItemDes.text = item?.ItemDesc ?? '';
  // The two numbers are independent. Holding 3 with 0 uses left still disables the button, as does
  // having uses left but holding none.
  const [held, usesLeft] = [logic.getItemCnt(itemId), logic.getUsesLeft(itemId, limitId)];
  view.m_txtRemain.text = String(usesLeft);
  sideBySide([view.m_remainBefore, view.m_txtRemain, view.m_remainAfter]);
  mitemUtil.setItemInfo(view.m_item, itemId, held);
  setLive(view.m_btnOk, hasTarget && held > 0 && usesLeft > 0);
}

export const showHelp = (): void =>
  mmodule.showGuiModule(ModuleName.CommonHelperModule, { content: CloudSpaceCfg.getText(TEXT_ID.DIS_PLAY) });

/*
 * Holds what several of the tournament's panels draw or open alike: group emblems, the conditions
 * for a line-up, the purchase of coins, help texts, rank rewards and players' figures. The methods
 * keep no state; they read the configuration and then fill the nodes they are given, return texts
 * or items, or open a general panel with suitable data.
 */
import { mmodule, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_ID } from '#src/game/config/ItemId';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { mpersonalUtil } from '#src/game/widgets/heroes/PersonalUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { SwordGroupIconGui } from '#src/gen/gui/Sword';
import type { UiSkeleton } from '#src/uikit';
import { SwordCfg } from '../SwordCfg';
import { mswordConst } from '../SwordConst';
import { mswordProto } from '../SwordProto';
import { mswordUtil } from '../SwordUtil';

/** Of a match and of a revenge. */
export const FIGHT_COST: ItemNum = { itemId: ITEM_ID.SWORD_COIN, num: 1 };

export const mswordUIUtil = {
  setSwordGroupIcon(badge: SwordGroupIconGui, groupId: number, showBg = true): void {
    // Only the background can be hidden; the emblem and the name are set in either case.
    badge.m_loaderGroupBg.visible = showBg;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Sword, `H_ty_huizhang_di${groupId}`, badge.m_loaderGroupBg);
    // Called by the object's name and not by `this`, so the method also works when passed on by
    // itself.
    mswordUIUtil.setEmblem(badge, groupId);
  },

  // Any holder with the two loaders will do, so an emblem can be shown without a whole badge.
  setEmblem(holder: Pick<SwordGroupIconGui, 'm_loaderGroupIcon' | 'm_loaderGroupName'>, groupId: number): void {
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Sword, `H_ty_huizhang${groupId}`, holder.m_loaderGroupIcon);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Sword, `H_ty_huizhangzi${groupId}`, holder.m_loaderGroupName);
  },

  /** What a group asks of a line-up: its size, and its heroes' stage. */
  getTeamTip(groupId: number): [string, string] {
    // The group and its stage must both be configured, or this fails. Callers rely on the order of
    // the pair: SwordSignModule numbers the size 1 and the stage 2, and SwordSignModel joins them
    // as two lines.
    const { TeamNum, RoleNum, LayerID } = SwordCfg.getSwordGroupById(groupId)!;
    const { Quality, LayerName } = KnightStageCfg.getKnightStageCfg(LayerID)!;
    const { ROLE_NUM_TIP, ROLE_QUALITY_TIP } = mswordUtil.lang.SIGN;
    return [
      mstring.replaceString(ROLE_NUM_TIP, TeamNum, RoleNum),
      mstring.replaceString(ROLE_QUALITY_TIP, mcommonConst.QUALITY_COLOR_HEX[Quality]!, LayerName),
    ];
  },

  showBuySword(): void {
    // The first entry of the price is skipped. Without a configured price, both the currency and
    // the amount are passed on undefined.
    const [, moneyId, price] = CommonCfg.getSwordPrice() ?? [];
    mmodule.showGuiModule(ModuleName.BagDetailModule, {
      itemId: ITEM_ID.SWORD_COIN,
      payMaxNum: mswordConst.MOST_COINS,
      showNum: 1,
      type: mbagConst.BAG_TYPE.STORE,
      price,
      moneyId,
      clickCallback: mswordProto.toGetShopItemBuyReq,
    });
  },

  // An unknown text id opens the panel with empty content.
  showHelp: (textId: number): void =>
    mmodule.showGuiModule(ModuleName.CommonHelperModule, { content: SwordCfg.getSwordTextCfg(textId)?.Text ?? '' }),

  /** The first two rewards of a place. */
  rankRewards: (groupId: number, rank: number): ItemNum[] =>
    toItemNums(SwordCfg.getRankRewardByGroupID(groupId, rank)).slice(0, 2),

  /** A player's figure; one who wears none leaves the holder empty. A `facing` of -1 mirrors it. */
  setFigure(holder: UiSkeleton, personal: Record<number, number> | undefined, scale: number, facing = 1): void {
    // Both a missing record and a look of 0 mean that there is no figure to show.
    const look = personal?.[UserInfoConst.PersonalSetType.IMAGE];
    // Set in both cases, so a holder hidden for one player reappears for the next. The mirroring
    // below starts from the absolute scale and can be repeated: with a facing of -1, 0.5 becomes
    // -0.5 and stays so, and a facing of 1 turns it back.
    holder.visible = !!look;
    if (look)
      mpersonalUtil.setComImageById(look, holder, () => (holder.scaleX = facing * Math.abs(holder.scaleX)), scale);
  },
};

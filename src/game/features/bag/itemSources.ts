/*
 * Tells whether the place where an item can be had is open to the player, and takes the player
 * there. Both functions read the same source row: `whyClosed` returns the first reason that
 * applies, and `goToSource` picks the route from the row's ids. `goToSource` itself refuses only
 * during a fight, so a caller that cares about locks has to ask `whyClosed` first.
 */
import { mlang } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { LIMIT_WINDOW, mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { GuideCfg } from '#src/game/features/guide/GuideCfg';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import { BUILD_ID } from '#src/game/features/junto/JuntoConst';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { ActivityBattlePassLogic } from '#src/game/features/pass/ActivityBattlePassLogic';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { TowerLogic } from '#src/game/features/tower/TowerLogic';
import { mtreasureEquipConst } from '#src/game/features/treasure/TreasureEquipConst';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';

type Source = Row<'itemsource'>;

const { EQUIP_DRAW, EXQUISITE_DRAW, SUB_TOWERS, TOWER_DRAGON } = mfunctionUnlockConst.FUNC_ID;
const { MAZE, CLUB } = mactivityConst.WARORDER_TYPE;

/** The pages of the draws for equipment and jade. */
const DRAWS: Readonly<Partial<Record<number, number>>> = {
  [EQUIP_DRAW]: mtreasureEquipConst.DRAW_TYPE.EQUIP,
  [EXQUISITE_DRAW]: mtreasureEquipConst.DRAW_TYPE.EXQUISITE,
};

/** The tracks of the battle pass, by the source that each is. */
const PASS_TRACKS: Readonly<Partial<Record<number, number>>> = { 28: MAZE, 33: CLUB };

/**
 * Both ends belong to the range.
 */
const hasPages = (functionId: number): boolean => functionId >= 6100 && functionId <= 6200;

/** Why an item can't be had at its source now; null where the place is open. */
export function whyClosed({ ButtonID, FunctionID, ActivityID }: Source): string | null {
  const unlock = UnlockLogic.instance;
  const place = GuideCfg.getFunctionCfgByFunctionId(FunctionID);
  if (!place) return '未开启';
  const { MainFunction } = place;
  // The parent function is asked first, so that the tip names the lock the player has to open
  // before this one matters.
  if (MainFunction && !unlock.isUnlockByFunctionId(MainFunction))
    return unlock.getUnlockTipByCfg(GuideCfg.getFunctionCfgByFunctionId(MainFunction)!);
  if (!unlock.isUnlockByCfg(place)) return unlock.getUnlockTipByCfg(place);
  // One is open each day, once the main tower has been climbed so far.
  if (FunctionID === SUB_TOWERS && !TowerLogic.instance.hasSubOpen())
    return unlock.getUnlockTipByCfg(GuideCfg.getFunctionCfgByFunctionId(TOWER_DRAGON)!);
  // Null where the function is not a shop; then neither of the shop rules below applies.
  const shopType = munlockUIUtil.shopTypeOf(FunctionID);
  if (shopType === mstoreConst.SHOP_TYPE.TIANJI && !muser.myData.attrInfo.title)
    return mlang.text('TIANJI').ENTER_CONDITION;
  if (shopType === mstoreConst.SHOP_TYPE.GANG) {
    // Membership comes before the building, since the two have different texts.
    if (!muser.myData.checkIsInJunto()) return '未加入帮派';
    if (!JuntoLogic.instance.checkBuildingUnLock(BUILD_ID.STORE)) return '未开启';
  }
  // A row without an activity skips this check. An activity without a time for this window counts
  // as closed.
  if (ActivityID && !ActivityLimitLogic.instance._getActivityTime(ActivityID, LIMIT_WINDOW.OPEN)?.isOpening)
    return '未开启';
  // Only the buttons listed in `PASS_TRACKS` have a track; for others the lookup is undefined and
  // the check is skipped.
  const track = PASS_TRACKS[ButtonID];
  if (track && !ActivityBattlePassLogic.instance.bpIsUnlock(track)) return '未开启';
  return null;
}

/**
 * The order of the branches decides: a row with a `BusinessID` opens its activity even if its
 * function also has pages or a shop. The last branch serves all the rest, where `drawType` and
 * `track` are undefined unless the tables above list the row.
 */
export function goToSource({ ButtonID, FunctionID, BusinessID }: Source): void {
  const open = (data: Record<string, unknown>) => munlockUIUtil.showGuiModuleByFunctionId(FunctionID, data);
  const shopType = munlockUIUtil.shopTypeOf(FunctionID);
  if (BattleLogic.instance.isFightIng) mpopupUtil.toast('战斗中无法跳转');
  else if (BusinessID) open({ activityInfo: ActivityLogic.instance.getActivityInfoByBusinessId(BusinessID) });
  else if (hasPages(FunctionID)) open({ showPage: mstoreConst.ID_CONFIG[FunctionID], isJump: true });
  else if (shopType !== null) StoreLogic.instance.showModule(shopType);
  else open({ drawType: DRAWS[FunctionID], track: PASS_TRACKS[ButtonID] });
}

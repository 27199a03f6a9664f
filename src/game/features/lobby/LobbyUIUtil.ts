/*
 * Draws a lobby entrance from its table row and decides what a tap on it opens. A row with
 * Business above 0 stands for an activity, and its dot, light and screen come from the activity
 * data; other rows are looked up by PositionID in fixed tables. Drawing and tapping both ask
 * UnlockLogic first about the lock.
 */
import { mmodule } from '#src/framework';
import type { LeftBtnGui } from '#src/gen/gui/Lobby';
import type { ActivityInfo } from '#src/gen/messages';
import { UiPackage } from '#src/uikit';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { WelfareLogic } from '#src/game/features/welfare/WelfareLogic';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { mmainSceneConst } from './MainSceneConst';
import { MainScenePoisitionCfg, type PositionRow } from './MainScenePoisitionCfg';

const { POSITION_101, POSITION_201, POSITION_302, POSITION_303 } = mmainSceneConst.POSITION_ID;
const { FIRST_CHARGE, PUSH_GIFT, ACTIVITY_1101 } = mactivityConst.ACTIVITY_TYPE;
const LIGHT = 'Ani/ActivityBtnAnim/tongyonghuodong';

/**
 * Functions, not values, so the state is read at each drawing. A position without an entry shows
 * no dot.
 */
const RED: Readonly<Record<number, () => boolean>> = {
  [POSITION_101]: () => ActivityLogic.instance.updateBtnShopNumRed() || VipLogic.instance.cheakRed(),
  [POSITION_201]: () => WelfareLogic.instance.checkWelfarePositionRed(),
  [POSITION_302]: () =>
    ActivityLogic.instance.getActivityBannerArray().some(({ activityInfo }) => activityInfo.hint > 0),
};

/** Draws the entrances at the edges of the lobby, and opens what lies behind them. */
export const mlobbyUIUtil = {
  /** The activity an entrance stands for. */
  activityOf({ BusinessID, Batch }: PositionRow): ActivityInfo | null {
    const logic = ActivityLogic.instance;
    // Without a batch the lookup is by business id alone. With one, only an activity of that very
    // batch will do, and null is returned if there is none.
    if (!Batch) return logic.getActivityBusinessID(BusinessID);
    return logic.getActivityArrayByBusinessId(BusinessID).find(({ batch }) => batch === Batch) ?? null;
  },

  setMainScenePositionItemData(row: PositionRow, _index: number, button: LeftBtnGui): void {
    button.m_isDefUnlock.selectedPage = yesNo(UnlockLogic.instance.isUnlockByCfg(row));
    const picture = row.IfEntrance > 0 ? row.ActivityIcon : MainScenePoisitionCfg.getSceneEntranceIcon(row.PositionID);
    const url = picture && `ui://${PkgBundleName.Icon}/${picture}`;
    // The icon is set only if the package knows the picture; otherwise it is cleared, so a reused
    // button does not keep its former icon.
    button.icon = url && UiPackage.itemByUrl(url) ? url : '';
    const activity = row.Business > 0 ? mlobbyUIUtil.activityOf(row) : null;
    // A missing activity counts as a hint of 0 and shows no dot.
    setRed(button, row.Business > 0 ? (activity?.hint ?? 0) > 0 : !!RED[row.PositionID]?.());
    const { m_3DloaderAnim: light } = button;
    // Set in both directions, because the button may have served a lit entrance before. The
    // animation is started only when the light is on.
    light.visible = activity?.businessID === FIRST_CHARGE || activity?.businessID === PUSH_GIFT;
    if (light.visible) mspineUtil.setSpine(BundleName.Common, LIGHT, light, 'play');
  },

  setMainScenePositionItemClick(row: PositionRow, button: LeftBtnGui): void {
    // A locked entrance is drawn, but a tap on it ends here.
    if (!UnlockLogic.instance.isUnlockByCfg(row, true)) return;
    // Handled before the table lookup because this screen needs the tapped button itself as data.
    if (row.Business <= 0 && row.PositionID === POSITION_303)
      return mmodule.showGuiModule(ModuleName.DinnerMaskModule, { btn: button });
    const screen =
      row.Business > 0
        ? mactivityConst.ACTIVITY_CONFIG[row.BusinessID]
        : mmainSceneConst.POSITION_CONFIG[row.PositionID];
    const data = row.Business > 0 ? dataOf(row) : {};
    // An entrance with no screen in either table does nothing. fromModule is added last and so
    // wins over a field of that name in data.
    if (screen) mmodule.showGuiModule(screen, { ...data, fromModule: ModuleName.MainSceneModule });
  },
};

/** What the screen of an activity is opened with. */
function dataOf({ BusinessID, Batch }: PositionRow): object {
  // The data differs by kind: nothing for push gifts, the id alone for first charge and
  // ACTIVITY_1101. For the rest it is the id of the activity with the row's batch, or, if no batch
  // matches, the whole activity found by business id.
  const logic = ActivityLogic.instance;
  if (BusinessID === PUSH_GIFT) return {};
  if (BusinessID === FIRST_CHARGE || BusinessID === ACTIVITY_1101)
    return { activityId: logic.getActivityInfoByBusinessId(BusinessID)?.id };
  const activity = logic.getActivityArrayByBusinessId(BusinessID).find(({ batch }) => batch === Batch);
  return activity ? { activityId: activity.id } : { activityInfo: logic.getActivityBusinessID(BusinessID) };
}

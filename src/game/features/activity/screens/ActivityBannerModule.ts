/*
 * Draws one list under two tabs, daily events from the config table or running activities from
 * ActivityLogic, and sends the player to the screen behind a row. Both tabs share `rows`, so a
 * row's kind is told by whether it has an `activityInfo` field. Tab presses, logic events and a
 * bag's run-out countdown all go through onTouchType, which rereads the rows, sets the length of
 * the list and refreshes the red dot.
 */
import { countDown, daysOrClock, fClass, FViewBinder, mlang, mmodule } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { type ActivityBannerItemGui, ActivityBannerUIGui } from '#src/gen/gui/Activity';
import { ActivityCfg } from '../ActivityCfg';
import { type ActivityEntry, mactivityConst } from '../ActivityConst';
import { ActivityLimitLogic } from '../ActivityLimitLogic';
import { ActivityLogic } from '../ActivityLogic';
import { ActiviyEvent } from '../ActiviyEvent';
import { showPicture } from '#src/game/bases/offerViews';
import { setRed } from '#src/game/widgets/setRed';

const { ACTIVITY_TYPE: TYPE, ACTIVITY_CONFIG, BANNER_TYPE } = mactivityConst;
const TIME = '活动时间：';

/**
 * An event marked NeedClub is refused with a toast while the player belongs to no junto; otherwise
 * the config row itself decides which screen opens.
 */
function goToEvent(row: Row<'activity_limit'>): void {
  if (row.NeedClub && !muser.myData.checkIsInJunto()) mpopupUtil.toast(mlang.text('JUNTO').MAIN.HAS_NO_JUNTO);
  else ActivityLimitLogic.instance.showModuleByActivityLimitData(row);
}

function goToActivity({ activityInfo, incidentallyInfo }: ActivityEntry): void {
  const { businessID } = activityInfo;
  const screen = businessID === TYPE.GOLD_SHOP ? ModuleName.ActivityGoldShopModule : ACTIVITY_CONFIG[businessID];
  if (!screen) return;
  // The id comes from whichever activity of that kind ActivityLogic returns, not from the row
  // pressed, and is undefined when there is none.
  const firstOf = (type: number) => ({ activityId: ActivityLogic.instance.getActivityInfoByBusinessId(type)?.id });
  // Keyed by screen, not by kind of activity, so two kinds that share a screen are opened with the
  // same data. A screen that is not listed gets `{ activityInfo }`.
  const special: Record<string, object> = {
    [ModuleName.ActivityPushModule]: { giftInfo: incidentallyInfo },
    [ModuleName.FirstChargeMainUIModule]: firstOf(TYPE.FIRST_CHARGE),
    [ModuleName.ActivitySpecialMallModule]: firstOf(TYPE.ACTIVITY_1001),
    [ModuleName.ActivityJuntoTopTenModule]: firstOf(TYPE.ACTIVITY_1101),
  };
  mmodule.showGuiModule(screen, {
    ...(special[screen] ?? { activityInfo }),
    fromModule: ModuleName.ActivityBannerModule,
  });
}

/** The day's events on one tab, the running activities on the other. */
@fClass('ActivityBannerModule')
export class ActivityBannerModule extends CompPanelUIBase<ActivityBannerUIGui> {
  override guiCls = ActivityBannerUIGui;
  override binderCls = ActivityBannerBinder;
  override depLogic = ActivityLogic;
  override langKey = mactivityConst.LANG_KEY;
  override defData: PanelOptions = { showBack: true, bgAlpha: 0.88 };
}

@fClass('ActivityBannerBinder')
class ActivityBannerBinder extends FViewBinder<ActivityBannerModule> {
  private rows: readonly (Row<'activity_limit'> | ActivityEntry)[] = [];

  override initViews(): void {
    this.guiComp.m_actList.itemRenderer = (i, banner) => this.renderListItem(i, banner);
    this.guiComp.m_actList.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_btnDaily.onClick(() => this.onTouchType(BANNER_TYPE.DAILY));
    this.guiComp.m_btnOpen.onClick(() => this.onTouchType(BANNER_TYPE.OPEN));
    const { ACTIVITY_RED_POINT_UPDATE, ACTIVITY_PUSH_UPDATE, ACTIVITY_UPDATE_MAIN_LEFT } = ActiviyEvent;
    const events = [ACTIVITY_RED_POINT_UPDATE, ACTIVITY_PUSH_UPDATE, ACTIVITY_UPDATE_MAIN_LEFT];
    this.listen(ActivityLogic.instance, events, this.redraw);
  }

  override beforeShow(): void {
    this.onTouchType(BANNER_TYPE.DAILY);
  }

  /**
   * Keeps the tab that is showing, so an event from the logic does not throw the player back to
   * the daily tab.
   */
  private redraw(): void {
    this.onTouchType(this.guiComp.m_pageState.selectedPage === 'open' ? BANNER_TYPE.OPEN : BANNER_TYPE.DAILY);
  }

  private onTouchType(pageType: number): void {
    const { m_btnDaily, m_btnOpen, m_pageState, m_actList } = this.guiComp;
    const isDaily = pageType === BANNER_TYPE.DAILY;
    // The button of the tab on show is the untouchable one, so this test is true just when the tab
    // changes, and a redraw of the same tab leaves the list unreset. It has to run before the next
    // two lines overwrite the old state.
    if (m_btnOpen.touchable !== isDaily) m_actList.reset();
    m_btnDaily.touchable = !isDaily;
    m_btnOpen.touchable = isDaily;
    m_pageState.selectedPage = isDaily ? 'daily' : 'open';
    this.rows = isDaily ? (ActivityCfg.getActivityLimit() ?? []) : ActivityLogic.instance.getActivityBannerArray();
    m_actList.numItems = this.rows.length;
    this.checkRed();
  }

  private checkRed(): void {
    // Reads the activities whichever tab is open, so the dot on the other tab is right while the
    // daily events are showing.
    const isRed = ActivityLogic.instance.getActivityBannerArray().some(({ activityInfo }) => activityInfo.hint > 0);
    setRed(this.guiComp.m_btnOpen, isRed);
  }

  private renderListItem(index: number, { m_icon, m_name, m_time, m_btnGo }: ActivityBannerItemGui): void {
    const entry = this.rows[index]!;
    const info = 'activityInfo' in entry ? entry.activityInfo : null;
    const bag = 'activityInfo' in entry ? entry.incidentallyInfo : null;
    // An activity has to look its row up by kind and batch, while a daily event already is its own
    // row.
    const row =
      'activityInfo' in entry
        ? ActivityCfg.getActivityCfg(entry.activityInfo.businessID, entry.activityInfo.batch)
        : entry;
    if (!row) return;
    showPicture(m_icon, row.Banner);
    showPicture(m_name, row.Text);
    // The first case that fits wins: a fixed ShowTime is printed as it stands, a bag counts down
    // to its own end and then redraws the tab, and an ActivityDay above 0 counts down to the end
    // of the activity. With ActivityDay 0 and no bag the text says there is no limit.
    if ('ShowTime' in row) m_time.text = TIME + row.ShowTime;
    else if (bag)
      countDown(
        m_time,
        bag.endTime,
        seconds => TIME + daysOrClock(seconds),
        () => this.onTouchType(BANNER_TYPE.OPEN),
      );
    else if (row.ActivityDay > 0) countDown(m_time, info?.endTime ?? 0, seconds => TIME + daysOrClock(seconds));
    else m_time.text = `${TIME}无限时`;
    m_btnGo.setRed(info?.hint);
    m_btnGo.setClick(() => ('activityInfo' in entry ? this.goIfListed(entry) : goToEvent(entry)));
  }

  /** What has run out since the list was drawn leaves it instead. */
  private goIfListed(entry: ActivityEntry): void {
    // Compared by id, so an entry object that has been replaced by a newer one for the same
    // activity still counts as listed.
    const { id } = entry.activityInfo;
    if (ActivityLogic.instance.getActivityBannerArray().some(({ activityInfo }) => activityInfo.id === id))
      goToActivity(entry);
    else this.onTouchType(BANNER_TYPE.OPEN);
  }
}

/*
 * Draws entrance buttons for the components at the edges of the lobby and routes taps on them. A
 * component hands over its lists once, then calls `show` with the rows for each list whenever they
 * change. Drawing and tapping look the row up in the same map, so a button acts on the entrance it
 * shows. When a countdown ends, the owner's `refresh` is called, which is expected to lead back to
 * `show`.
 */
import { countDown, daysOrClock, mtime, secondsUntil } from '#src/framework';
import type { LeftBtnGui } from '#src/gen/gui/Lobby';
import type { ActivityInfo } from '#src/gen/messages';
import { UI_EVENT, type UiList } from '#src/uikit';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { yesNo } from '#src/game/widgets/yesNo';
import { mlobbyUIUtil } from '../LobbyUIUtil';
import type { PositionRow } from '../MainScenePoisitionCfg';

/** The height of an entrance with the gap to the next. */
export const ROW = 119;

type EntranceList = UiList<LeftBtnGui>;

/** Fills the entrance lists of one component, and counts down what ends. */
export class EntranceRows {
  /**
   * What each list shows at present. The renderer and the click handler index into it without a
   * check, so a list needs an entry here before it holds items.
   */
  private readonly rows = new Map<EntranceList, readonly PositionRow[]>();

  /** `refresh` is called when a time has run out. */
  constructor(
    lists: readonly EntranceList[],
    private readonly refresh: () => void,
    private readonly activityOf: (row: PositionRow) => ActivityInfo | null = mlobbyUIUtil.activityOf,
  ) {
    for (const list of lists) {
      list.itemRenderer = (i, button) => this.draw(this.rows.get(list)![i]!, i, button);
      list.on(UI_EVENT.CLICK_ITEM, (button: LeftBtnGui, i: number) =>
        mlobbyUIUtil.setMainScenePositionItemClick(this.rows.get(list)![i]!, button),
      );
    }
  }

  show(...contents: [EntranceList, readonly PositionRow[]][]): void {
    for (const [list, rows] of contents) {
      // The rows are stored before `numItems` is set, because setting it makes the list draw from
      // them.
      this.rows.set(list, rows);
      list.numItems = rows.length;
    }
  }

  private draw(row: PositionRow, index: number, button: LeftBtnGui): void {
    mlobbyUIUtil.setMainScenePositionItemData(row, index, button);
    // An entrance without a business has the end time 0, which lies long in the past and so counts
    // as not running.
    const end = row.Business > 0 ? endOf(this.activityOf(row)) : 0;
    const isRunning = secondsUntil(end) > 0;
    button.m_isTime.selectedPage = yesNo(isRunning);
    if (isRunning) countDown(button.m_text, end, seconds => daysOrClock(seconds, mtime.ZD, true), this.refresh);
    else button.m_text.text = '';
  }
}

/** 0 where no time is shown. Gifts end one by one: the next one counts. */
function endOf(activity: ActivityInfo | null): number {
  // The configuration is looked up by activity and batch together; a missing activity or row means
  // no time is shown.
  const row = activity && ActivityCfg.getActivityCfg(activity.businessID, activity.batch);
  if (!row) return 0;
  const isGift = row.BusinessID === mactivityConst.ACTIVITY_TYPE.PUSH_GIFT;
  if (isGift) return ActivityLogic.instance.getAllPushGifts(true)[0]?.giftInfo.endTime ?? 0;
  // An activity whose `ActivityDay` is 0 shows no countdown, even if it has an `endTime`.
  return row.ActivityDay ? activity.endTime : 0;
}

import { JTimer, mtime } from '#src/framework';
import type { LeftBtnGui } from '#src/gen/gui/Lobby';
import type { ActivityInfo } from '#src/gen/messages';
import { UI_EVENT, type UiList } from '#src/uikit';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mlobbyUIUtil } from '../LobbyUIUtil';
import type { PositionRow } from '../MainScenePoisitionCfg';

type EntranceList = UiList<LeftBtnGui>;

const DAY = 86400;

/** Fills the entrance lists of one component, and counts down what ends. */
export class EntranceRows {
  private readonly rows = new Map<EntranceList, readonly PositionRow[]>();
  private timers: JTimer[] = [];

  /** `refresh` is called when a time has run out. */
  constructor(
    private readonly owner: object,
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

  /** Refills all lists and cancels their earlier countdowns. */
  show(...contents: [EntranceList, readonly PositionRow[]][]): void {
    this.stop();
    for (const [list, rows] of contents) {
      this.rows.set(list, rows);
      list.numItems = rows.length;
    }
  }

  stop(): void {
    for (const timer of this.timers.splice(0)) timer.stop();
  }

  private draw(row: PositionRow, index: number, button: LeftBtnGui): void {
    mlobbyUIUtil.setMainScenePositionItemData(row, index, button);
    const left = row.Business > 0 ? secondsLeft(this.activityOf(row)) : 0;
    button.m_isTime.selectedPage = left > 0 ? 'yes' : 'no';
    if (left > 0) this.countDown(button, left);
  }

  private countDown({ m_text }: LeftBtnGui, left: number): void {
    const show = () => (m_text.text = mtime.conversionTime(left, left >= DAY ? mtime.ZD : mtime.EHMS));
    show();
    const timer = JTimer.schedule(this.owner, 1, () => {
      const isOver = --left < 0;
      left = Math.max(0, left);
      show();
      if (!isOver) return;
      timer.stop();
      this.refresh();
    });
    this.timers.push(timer);
  }
}

/** 0 where no time is shown. Gifts end one by one: the next one counts. */
function secondsLeft(activity: ActivityInfo | null): number {
  const row = activity && ActivityCfg.getActivityCfg(activity.businessID, activity.batch);
  if (!row) return 0;
  const isGift = row.BusinessID === mactivityConst.ACTIVITY_TYPE.PUSH_GIFT;
  const end = isGift
    ? ActivityLogic.instance.getAllPushGifts(true)[0]?.giftInfo.endTime
    : row.ActivityDay && activity.endTime;
  return end ? (end - mtime.getTime()) / 1000 : 0;
}

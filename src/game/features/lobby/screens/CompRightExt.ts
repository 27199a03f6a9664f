/*
 * Shows the entrances placed at the top right of the lobby and slides them open or shut. Each
 * refresh fetches the entrances anew, divides them into a first row, a second row and a short
 * folded selection, and passes all three to `EntranceRows`, which draws the buttons and handles
 * their taps. Activity events and run-out countdowns lead back to the same refresh. The arrow
 * flips `expanded`, which decides both where the buttons slide and which page of `m_showAll` is
 * selected.
 */
import { fClass } from '#src/framework';
import { CompRightGui, type LeftBtnGui } from '#src/gen/gui/Lobby';
import type { UiList } from '#src/uikit';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { ListenerBase } from '#src/game/widgets/components/ListenerBase';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { entrances } from './CompLeftExt';
import { EntranceRows } from './EntranceRows';
import { mmainSceneConst } from '../MainSceneConst';

const COLUMN = 140;
const FIRST_ROW = 4;
const SLIDE_SECONDS = 0.3;

/** The entrances along the top of the lobby: two rows that start at the right and fold to the permanent entrances. */
@fClass('CompRightExt')
export class CompRightExt extends ListenerBase(CompRightGui) {
  private expanded = true;
  private sliding = false;
  private rows!: EntranceRows;

  protected override onConstruct(): void {
    super.onConstruct();
    // Takes the place of the default lookup in `EntranceRows`, so the countdowns here find their
    // activity by `BusinessID` alone.
    const activityOf = ({ BusinessID }: { BusinessID: number }) =>
      ActivityLogic.instance.getActivityBusinessID(BusinessID);
    this.rows = new EntranceRows(
      [this.m_optionList, this.m_optionList2, this.m_shrinkList],
      () => this.updateRightData(),
      activityOf,
    );
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_UPDATE_MAIN_RIGHT, this.updateActivityData);
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_RED_POINT_UPDATE, this.updateActivityData);
  }

  updateRightData(): void {
    this.updateActivityData();
  }

  updateActivityData(): void {
    const { m_optionList, m_optionList2, m_shrinkList } = this;
    const all = entrances(mmainSceneConst.POSITION_TYPE.MAIN_Right_top);
    // Both rows are reversed so that the earliest entrance ends up rightmost. With six entrances A
    // to F, the first row reads D C B A and the second F E.
    const first = all.slice(0, FIRST_ROW).reverse();
    const second = all.slice(FIRST_ROW).reverse();
    // Picked from the first row alone, so a permanent entrance beyond the fourth place does not
    // appear when folded.
    const folded = first.filter(row => row.Menurecall > 0);
    this.m_showAll.selectedPage = yesNo(this.expanded);
    this.visible = first.length > 0;
    // With nothing to show the component is hidden and the lists keep their former contents.
    if (!first.length) return;
    m_optionList.width = COLUMN * first.length;
    m_optionList2.visible = second.length > 0;
    m_optionList2.width = COLUMN * second.length;
    m_shrinkList.width = COLUMN * folded.length;
    this.rows.show([m_optionList, first], [m_optionList2, second], [m_shrinkList, folded]);
  }

  _onClickArrow(): void {
    if (this.sliding) return;
    this.expanded = !this.expanded;
    this.slide(this.m_optionList);
    // The second row slides only if it has more buttons than the folded list. The lock is taken
    // after this check, because the `done` callbacks of the sliding buttons are what release it.
    if (this.m_optionList2.numItems <= this.m_shrinkList.numItems) return;
    this.sliding = true;
    this.slide(this.m_optionList2);
  }

  private slide(list: UiList<LeftBtnGui>): void {
    const { expanded } = this;
    list.scrollToView(0);
    // The full page must be selected before unfolding, so the moving buttons can be seen. When
    // folding, `done` selects the other page after the movement.
    if (expanded) this.m_showAll.selectedPage = 'yes';
    const last = list.numChildren - 1;
    const done = () => {
      this.sliding = false;
      this.m_showAll.selectedPage = yesNo(this.expanded);
    };
    list.children.forEach((button, i) => {
      // Four buttons unfold to x 0, 140, 280 and 420; when folding, all of them gather at 420, the
      // place of the last one.
      const to = COLUMN * (expanded ? i : last);
      mtweenUtil.showGuiTweenTo2(
        button,
        button.setXY,
        button.x,
        button.y,
        to,
        button.y,
        SLIDE_SECONDS,
        done,
        'quadOut',
      );
    });
  }
}

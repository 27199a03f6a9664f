/*
 * Fills one side column of the lobby and animates the folding of the right one. Each event or mode
 * change leads to updateActivityData, which reads the entrances again, sizes the component and
 * passes the rows to EntranceRows. The arrow works on the rows stored by that last update:
 * _onClickArrow flips the state and the height, and slide moves the row views.
 */
import { fClass } from '#src/framework';
import { CompLeftGui } from '#src/gen/gui/Lobby';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { mcrossServerEvent } from '#src/game/features/crossserver/CrossServerEvent';
import { CrossServerLogic } from '#src/game/features/crossserver/CrossServerLogic';
import { ListenerBase } from '#src/game/widgets/components/ListenerBase';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { EntranceRows, ROW } from './EntranceRows';
import { mmainSceneConst } from '../MainSceneConst';
import { MainScenePoisitionCfg, type PositionRow } from '../MainScenePoisitionCfg';

const { MAIN_Left, MAIN_Right } = mmainSceneConst.POSITION_TYPE;
const SLIDE_SECONDS = 0.2;

/** The entrances down one side of the lobby. The right column folds to its permanent entrances. */
@fClass('CompLeftExt')
export class CompLeftExt extends ListenerBase(CompLeftGui) {
  private mode: 'left' | 'right' = 'left';
  private expanded = true;
  private sliding = false;
  private rows!: EntranceRows;
  /**
   * Both arrays are replaced at each update and stay empty on the left side. The folded one is the
   * part of the right column that remains when it is closed, marked by Menurecall above 0.
   */
  private right: PositionRow[] = [];
  private folded: PositionRow[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.rows = new EntranceRows([this.m_optionList, this.m_optionListRight, this.m_shrinkListRight], () =>
      this.updateActivityData(),
    );
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_UPDATE_MAIN_LEFT, this.updateActivityData);
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_RED_POINT_UPDATE, this.updateActivityData);
    // An empty list is hidden, and must come back when an event begins.
    this.listenAlways(ActivityLimitLogic.instance, mcommonEvent.ACT_LIMIT_REFRESH, this.updateActivityData);
    this.listenAlways(CrossServerLogic.instance, mcrossServerEvent.CROSSSERVER_OPEN, this.updateActivityData);
  }

  updateLeftData(_binder: unknown, mode: 'left' | 'right'): void {
    // The mode has to be stored before the update, which picks the menu by it.
    this.mode = mode;
    this.m_leftOrRight.selectedPage = mode;
    this.updateActivityData();
  }

  updateActivityData(): void {
    const { m_optionList, m_optionListRight, m_shrinkListRight } = this;
    this.m_showAll.selectedPage = yesNo(this.expanded);
    const shown = entrances(this.mode === 'left' ? MAIN_Left : MAIN_Right);
    this.visible = shown.length > 0;
    this.right = this.mode === 'right' ? shown : [];
    this.folded = this.right.filter(row => row.Menurecall > 0);
    // With 6 entrances of which 2 are permanent, the column is 6 rows high when open and 2 when
    // folded.
    this.height = ROW * (this.expanded ? shown : this.folded).length;
    // With nothing to show the component is already hidden, and the lists are left as they were.
    if (!shown.length) return;
    if (this.mode === 'left') {
      m_optionList.height = ROW * shown.length;
      return this.rows.show([m_optionList, shown]);
    }
    // Both right lists get the full height, so the column's own height is what tells open from
    // folded.
    m_optionListRight.height = m_shrinkListRight.height = ROW * shown.length;
    this.rows.show([m_optionListRight, shown], [m_shrinkListRight, this.folded]);
  }

  _onClickArrow(): void {
    if (this.sliding) return;
    this.expanded = !this.expanded;
    this.height = ROW * (this.expanded ? this.right : this.folded).length;
    // If every entrance is permanent, both states hold the same rows and there is nothing to
    // slide.
    if (this.right.length <= this.folded.length) return;
    this.sliding = true;
    this.slide();
  }

  private slide(): void {
    const { m_optionListRight: list, expanded } = this;
    list.scrollToView(0);
    // On opening, the full list must be visible before its rows move out. On folding the page is
    // switched in done, after the movement, so that the rows can be seen sliding in.
    if (expanded) this.m_showAll.selectedPage = 'yes';
    const foldedAt = ROW * Math.max(0, this.folded.length - 1);
    const done = () => {
      this.sliding = false;
      this.m_showAll.selectedPage = yesNo(this.expanded);
    };
    list.children.forEach((row, i) => {
      // The first row stays at 0. With 2 permanent entrances, the row with index 4 slides to four
      // row heights on opening and to one on folding, where the surplus rows gather behind the
      // last permanent place.
      const to = i && (expanded ? ROW * i : foldedAt);
      // Each row calls done, which is harmless to repeat: all tweens last equally long, and it
      // only releases the flag and sets the page from the current state.
      mtweenUtil.showGuiTweenTo2(row, row.setXY, row.x, row.y, row.x, to, SLIDE_SECONDS, done, 'quadOut');
    });
  }
}

/** In their places. */
export const entrances = (menu: number): PositionRow[] =>
  MainScenePoisitionCfg.getScenePositionData(menu).sort((a, b) => a.Rank - b.Rank);

/*
 * Answers which entrances a lobby list shows at this moment and which picture a staged entrance
 * wears. getScenePositionData takes the rows of one menu, filters activities by what is open and
 * other positions by the SHOWN table, then sorts the rest. Nothing is cached here, so callers ask
 * again when the state changes.
 */
import { fClass, fConfig } from '#src/framework';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { Json_MainScenePosition } from '#src/game/config/JsonCfg';
import { CrossServerLogic } from '#src/game/features/crossserver/CrossServerLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { WelfareLogic } from '#src/game/features/welfare/WelfareLogic';
import { mmainSceneConst } from './MainSceneConst';

export type PositionRow = Row<'scene_position'>;

const { POSITION_101, POSITION_201, POSITION_302, POSITION_303, POSITION_401 } = mmainSceneConst.POSITION_ID;
const isOpen = (row: PositionRow | Row<'scene_entrance'>): boolean => UnlockLogic.instance.isUnlockByCfg(row);

/** Those that stand for no activity; any other is always there. */
const SHOWN: Readonly<Record<number, (row: PositionRow) => boolean>> = {
  [POSITION_101]: isOpen,
  // Being unlocked is not enough: with no visible tab there would be nothing to open.
  [POSITION_201]: row => isOpen(row) && WelfareLogic.instance.getVisibleTabs().length > 0,
  [POSITION_302]: isOpen,
  // Depends on the running events alone; the unlock condition is not asked here.
  [POSITION_303]: () => ActivityLimitLogic.instance.getLobbyActivityLimit().length > 0,
  [POSITION_401]: row => CrossServerLogic.instance.getCrossOpen() && isOpen(row),
};

/** The entrances at the edges of the lobby. */
@fConfig
@fClass('MainScenePoisitionCfg')
export class MainScenePoisitionCfg extends GameCfg {
  static override preloadCfg = [Json_MainScenePosition];

  static getScenePositionCfgByMenu = this.by('scene_position', 'Menu');
  static getSceneEntranceCfg = this.by('scene_entrance', 'PositionID');

  /** The entrances that a list shows now. */
  static getScenePositionData(menu: number): PositionRow[] {
    const rows = (this.getScenePositionCfgByMenu(menu) ?? []).filter(row =>
      row.Business > 0 ? isActivityShown(row) : (SHOWN[row.PositionID]?.(row) ?? true),
    );
    // Highest RANK first, a missing one counting as 0: ranks 2, none and 5 come out as 5, 2, none.
    // Filter has made a new array, so sorting in place leaves the table's own order untouched.
    return rows.sort((a, b) => (b.RANK || 0) - (a.RANK || 0));
  }

  /** That of the highest stage the player has reached. */
  static getSceneEntranceIcon(positionId: number): string {
    // Relies on the table listing the stages in ascending order, as the last open row wins. With
    // three stages of which two are open, the second one's icon is returned; with none open, an
    // empty string.
    return (this.getSceneEntranceCfg(positionId) ?? []).findLast(isOpen)?.ActivityIcon ?? '';
  }
}

/** Locked ones are shown too, with their lock. */
function isActivityShown(row: PositionRow): boolean {
  const open = ActivityLogic.instance
    .getActivityOpenList()
    .filter(({ activityInfo }) => activityInfo.businessID === row.BusinessID);
  if (!open.length) return false;
  // A row with a batch is decided here and does not reach the unlock check below.
  if (row.Batch) return open.some(({ activityInfo }) => activityInfo.batch === row.Batch);
  // ACTIVITY_999 is the exception that stays hidden while locked.
  return row.BusinessID !== mactivityConst.ACTIVITY_TYPE.ACTIVITY_999 || isOpen(row);
}

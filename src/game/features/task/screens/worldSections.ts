/*
 * Supplies the clue and maze sections of the world page on one common base. The base wires up the
 * list, the button of the empty state and the height, and leaves texts, destination, red dot and
 * row drawing to the two subclasses. Rows are drawn from the entry that TaskLogic returns for
 * their index, not from the section's own data, which serves for the number of rows. The button of
 * an empty section and the go button of a maze both close the task screen after asking for the
 * next one.
 */
import { countDown, mlang, mmodule, mstring, mtime } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { TaskMeetClueItemGui, TaskTitItemGui, TaskWorldMazeItemGui } from '#src/gen/gui/Task';
import type { UiList, UiObject } from '#src/uikit';
import { mtaskConst } from '../TaskConst';
import { TaskLogic } from '../TaskLogic';
import type { SectionData, SectionEntries, SectionType } from '../TaskType';

const { MEET, WORLD_MAZE } = mtaskConst.TASK_REQ_TYPE;

const closeTasks = (): void => mmodule.hideModule(ModuleName.TaskMainModule);

/** A title row of the world page with the list below it. */
abstract class Section<Type extends SectionType, Row extends UiObject> implements SectionData<SectionEntries[Type]> {
  readonly list: UiList;
  /**
   * Replaced from outside; TaskWorldModel takes the row count and the empty state from it.
   */
  data: { list: readonly SectionEntries[Type][] } = { list: [] };
  /**
   * The two counts for the title, which leaves them out while num is 0.
   */
  cur = 0;
  num = 0;

  constructor(
    private readonly type: Type,
    readonly item: TaskTitItemGui,
    defItem: string,
  ) {
    const list = (this.list = item.m_list as UiList);
    list.defaultItem = `ui://${PkgBundleName.Task}/${defItem}`;
    list.itemRenderer = (i, row) => this.itemRender(i, row as Row);
    list.setVirtual();
    // A virtual list has row objects only for the part in view, so the entry number has to be
    // turned into a child number: entry 12 may be child 3. A section without clickItem ignores the
    // press.
    list.onClickItem(i => this.clickItem?.(list.children[list.itemIndexToChildIndex(i)] as Row));
    item.m_btnDo.onClick(() => {
      // While that is locked, the player is told so and stays.
      if (!UnlockLogic.instance.isUnlockModule(this.destination)) return;
      this.doFunc();
      closeTasks();
    });
  }

  /** The title, with a place for the counts. */
  abstract get tit(): string;
  /** What the button of an empty section says, and where it leads. */
  abstract get doTit(): string;
  /**
   * Serves the lock check only. doFunc opens its screen by itself, so both have to name the same
   * module.
   */
  protected abstract get destination(): string;
  protected abstract doFunc(): void;
  abstract checkRed(): boolean;
  protected abstract itemRender(index: number, row: Row): void;
  protected clickItem?(row: Row): void;

  /**
   * An accessor pair, so that a tween can drive the height as if it were a plain property.
   */
  get listHeight(): number {
    return this.list.height;
  }
  set listHeight(height: number) {
    this.list.height = height;
    // The title row ends where its list ends: a list at y 100 with height 300 makes it 400, and a
    // folded one leaves 100.
    this.item.height = this.list.y + height;
  }

  /**
   * Called on each redraw of the title and again from the maze countdown, as a dot can become due
   * with time alone.
   */
  initRed(): void {
    TaskLogic.instance.showItemRed(this.type, this.checkRed());
  }
}

/** The clues of chance meetings. */
export class TaskMeetModel extends Section<typeof MEET, TaskMeetClueItemGui> {
  constructor(item: TaskTitItemGui) {
    super(MEET, item, 'TaskMeetClueItem');
  }

  get tit(): string {
    return mlang.text('TASK').TIT_MEET;
  }
  get doTit(): string {
    return mlang.text('TASK').TIT_DO_MEET;
  }
  protected get destination(): string {
    return ModuleName.ComeAcroesModule;
  }
  protected doFunc(): void {
    mmodule.showGuiModule(ModuleName.ComeAcroesModule);
  }
  checkRed(): boolean {
    return TaskLogic.instance.meetShowRed();
  }

  protected itemRender(index: number, row: TaskMeetClueItemGui): void {
    const clue = TaskLogic.instance.getItemIdxModel(MEET, index);
    const affair = clue && TravelCfg.getAffairCfg(clue.affairId);
    // Without an entry or its configuration the row is left as it is.
    if (!clue || !affair) return;
    const holder = row.m_iconCom.m_3dIcon;
    row.m_lblTit.text = affair.AffairName;
    row.m_lblDesc.text = affair.AffairDesc;
    row.m_redDot.visible = clue.read === mtravelConst.ACROES_CLUE_READ_STATUS.NOT_READ;
    // Rows are reused, so one without an icon has to hide the figure that an earlier clue may have
    // left.
    holder.visible = !!affair.AffairIcon;
    if (affair.AffairIcon) mspineUtil.setSpineWithKey(Number(affair.AffairIcon), holder, 'RoleMeet', 'idle');
  }

  protected override clickItem(row: TaskMeetClueItemGui): void {
    // The handler gets the row and not its index, so TaskLogic finds the clue that belongs to it.
    const clue = TaskLogic.instance.getItemIdxModelByItem(row, MEET);
    if (clue) TravelLogic.instance.showClueDialog(clue);
  }
}

/** The mazes that are open. */
export class TaskWorldMazeModel extends Section<typeof WORLD_MAZE, TaskWorldMazeItemGui> {
  constructor(item: TaskTitItemGui) {
    super(WORLD_MAZE, item, 'TaskWorldMazeItem');
  }

  get tit(): string {
    return mlang.text('TASK').TIT_WORLD_MAZE;
  }
  get doTit(): string {
    return mlang.text('TASK').TIT_DO_MAZE;
  }
  protected get destination(): string {
    return ModuleName.WorldMainModule;
  }
  protected doFunc(): void {
    mmodule.showGuiModule(ModuleName.WorldMainModule, { toTreasure: true });
  }
  checkRed(): boolean {
    return TaskLogic.instance.mazeShowRed();
  }

  protected itemRender(index: number, row: TaskWorldMazeItemGui): void {
    const maze = TaskLogic.instance.getItemIdxModel(WORLD_MAZE, index);
    const cfg = maze && WorldCfg.getMaze(maze.mazeId);
    if (!maze || !cfg) return;
    const { mazeId, mapId, process, diffTime } = maze;
    row.m_maze.m_highState.selectedPage = yesNo(WorldCfg.isHighMaze(mazeId));
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.World, cfg.MazeIcon, row.m_maze.m_iconMaze);
    row.m_lblName.text = cfg.MazeName;
    row.m_lblProcess.text = mstring.replaceString(mlang.text('TASK').MAZE_PROCESS, process);
    // The callback does more than format the time: it also keeps the dots current while the page
    // stands open.
    countDown(row.m_lblTime, diffTime, seconds => {
      // The limit is in milliseconds and the countdown in seconds. A limit of 3,600,000 would turn
      // the button red from 3600 seconds on.
      row.m_btnGo.setRed(1000 * seconds <= WorldCfg.getMazeRedTipCfg());
      // Lets the dot of the section follow without a new maze list having to arrive.
      this.initRed();
      return mtime.convertSec2HHMMSS(seconds);
    });
    // Set on each draw, so that the handler carries the ids of the maze the row shows now.
    row.m_btnGo.setClick(() => {
      mmodule.showGuiModule(ModuleName.WorldMazeEnterTipModule, { mapId, mazeId });
      closeTasks();
    });
  }
}

/*
 * Folds and unfolds the two sections of the world page, keeping at most one of them open. The
 * sections hold their own lists and texts, while selType here records which one is open. Each
 * refresh first has TaskLogic prepare the entries, then redraws the title rows, which read them
 * from the section's data. Opening and closing both end in resize, which moves the height and then
 * runs a closing step.
 */
import { mlang, mstring } from '#src/framework';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { TaskMainUIGui, TaskTitItemGui } from '#src/gen/gui/Task';
import { UiTween } from '#src/uikit';
import { mtaskConst } from '../TaskConst';
import { TaskLogic } from '../TaskLogic';
import type { SectionType } from '../TaskType';
import { TaskMeetModel, TaskWorldMazeModel } from './worldSections';

const { MEET, WORLD_MAZE } = mtaskConst.TASK_REQ_TYPE;
const FOLD_SECONDS = 0.2;

/** The world page: clues and open mazes, in two sections of which one can be unfolded. */
export class TaskWorldModel {
  readonly mazeModel: TaskWorldMazeModel;
  private readonly meetModel: TaskMeetModel;
  /**
   * The order matters to autoExpand: with entries in both and no red dot, the last one, the mazes,
   * is opened.
   */
  private readonly aItemType: readonly SectionType[] = [MEET, WORLD_MAZE];
  /**
   * Null while both sections are folded.
   */
  private selType: SectionType | null = null;

  constructor(private readonly view: TaskMainUIGui) {
    // Relies on the order of the children in the view: clues first, mazes second.
    const [meet, maze] = view.m_listMain.children as TaskTitItemGui[];
    this.meetModel = new TaskMeetModel(meet!);
    this.mazeModel = new TaskWorldMazeModel(maze!);
    // Both sections are handed over before updateUI can ask TaskLogic to prepare their entries.
    TaskLogic.instance.setItemsModel({ [MEET]: this.meetModel, [WORLD_MAZE]: this.mazeModel });
    for (const type of this.aItemType) this.sectionOf(type).item.m_iconArrow.onClick(() => this.toggle(type));
  }

  private sectionOf(type: SectionType): TaskMeetModel | TaskWorldMazeModel {
    return type === MEET ? this.meetModel : this.mazeModel;
  }

  updateUI(): void {
    // Comes before autoExpand, which picks among the sections by the length of their lists.
    this.updateItems();
    this.autoExpand();
    this.view.m_listMain.scrollToView(0);
  }

  onMazeList(): void {
    TaskLogic.instance.initWorldMazeListData();
    this.updateCtxItem(WORLD_MAZE);
  }

  onMeetReadUpdate(): void {
    TaskLogic.instance.initMeetListData();
    this.updateCtxItem(MEET);
  }

  private updateItems(): void {
    TaskLogic.instance.initItemListData();
    for (const type of this.aItemType) this.updateCtxItem(type);
  }

  private updateCtxItem(type: SectionType): void {
    this.ctxItemRender(this.aItemType.indexOf(type), this.sectionOf(type).item);
  }

  private ctxItemRender(index: number, item: TaskTitItemGui): void {
    const type = this.aItemType[index]!;
    const section = this.sectionOf(type);
    const { list, data, cur, num } = section;
    const isEmpty = !data.list.length;
    section.initRed();
    item.m_hasDoState.selectedPage = yesNo(isEmpty);
    item.m_hasArrowState.selectedPage = isEmpty ? 'no' : 'yes';
    item.m_btnDo.title = section.doTit;
    // A total of zero leaves the counts out of the title; 1 and 2 are put into it as in "(1/2)".
    const count = num ? mstring.replaceString(mlang.text('TASK').TIT_PRO, cur, num) : '';
    item.m_lblTit.text = mstring.replaceString(section.tit, count);
    list.numItems = data.list.length;
    // A section that has run empty gives up its place first, so that the next line folds it too.
    if (isEmpty && this.selType === type) this.selType = null;
    if (this.selType !== type) this.shrinkType(type, false);
  }

  /** The first section with a red dot, or else the last with entries. */
  private autoExpand(): void {
    const filled = this.aItemType.filter(type => this.sectionOf(type).data.list.length);
    // If both sections are empty this is undefined and nothing unfolds.
    const type = filled.find(one => this.sectionOf(one).checkRed()) ?? filled.at(-1);
    if (type) this.expandType(type, false);
  }

  private toggle(type: SectionType): void {
    if (this.selType !== type) return this.expandType(type, true);
    this.selType = null;
    this.shrinkType(type, true);
  }

  private expandType(type: SectionType, animate: boolean): void {
    // Has to run before selType changes, since only the section that was open until now folds with
    // a movement.
    for (const other of this.aItemType) if (other !== type) this.shrinkType(other, other === this.selType);
    this.selType = type;
    const { item, list } = this.sectionOf(type);
    item.m_expandState.selectedPage = 'yes';
    // Shown before it grows, because folding had hidden it.
    list.visible = true;
    this.resize(type, 0, list.scrollPane.contentHeight, animate, () => {
      list.touchable = true;
      mlist.setListScrollByCtxOutView(list, true);
    });
  }

  private shrinkType(type: SectionType, animate: boolean): void {
    const { item, list } = this.sectionOf(type);
    item.m_expandState.selectedPage = 'no';
    // Starts from the present height, so a section caught halfway folds from where it stands.
    // Hiding waits for the end, or the list would vanish before it had shrunk.
    this.resize(type, list.height, 0, animate, () => (list.visible = false));
  }

  /** The title row grows with its list, which ignores touches from here on. */
  private resize(type: SectionType, from: number, to: number, animate: boolean, done: () => void): void {
    const section = this.sectionOf(type);
    // A quick second press would otherwise leave two tweens pulling at the same listHeight.
    UiTween.killOf(section);
    section.list.touchable = false;
    if (animate)
      return void mtweenUtil.showGuiTweenTo(section, 'listHeight', from, to, FOLD_SECONDS, done, 'quadInOut');
    section.listHeight = to;
    done();
  }
}

/*
 * Lists the player's world tasks, running or finished, for all regions or for a chosen one.
 * Showing the module asks for the task list, and the answer comes back as WORLD_TASK_INFO, which
 * redraws. The binder keeps the choice in state and mapId; a change of choice goes through filter,
 * which resets the list and calls draw. From the choice draw works out taskIds and mapIds, which
 * the renderers and click handlers then read by index.
 */
import { fClass, FViewBinder } from '#src/framework';
import { type WorldEventItemGui, WorldEventUIGui } from '#src/gen/gui/World';
import { BundleName } from '#src/game/config/BundleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { DeedLists } from '../../indexDeeds';
import { WorldCfg } from '../../WorldCfg';
import { mworldConst } from '../../WorldConst';
import { mworldEvent } from '../../WorldEvent';
import { WorldLogic } from '../../WorldLogic';
import { mworldProto } from '../../WorldProto';

const { ING, OVER } = mworldConst.WORLD_EVENT_STATE;

/** The stories of the world that the player has begun or finished. */
@fClass('WorldEventModule')
export class WorldEventModule extends CompPanelUIBase<WorldEventUIGui> {
  override guiCls = WorldEventUIGui;
  override binderCls = WorldEventBinder;
  override depLogic = WorldLogic;
  override langKey = 'WORLD' as const;
  override defData: PanelOptions = { showBack: true };

  protected override beforeShow(): void {
    super.beforeShow();
    mworldProto.taskListReq();
  }
}

@fClass('WorldEventBinder')
class WorldEventBinder extends FViewBinder<WorldEventModule> {
  /**
   * Used as the key into the task lists, so it has to be one of the state constants that DeedLists
   * is keyed by.
   */
  private state: keyof DeedLists = ING;
  /** 0 for all. */
  private mapId = 0;
  private taskIds: readonly number[] = [];
  private mapIds: readonly number[] = [];

  override initViews(): void {
    const { m_listEvent, m_listMap } = this.guiComp;
    m_listEvent.itemRenderer = (i, row) => this.drawDeed(row, this.taskIds[i]!);
    m_listEvent.setVirtual();
    m_listMap.itemRenderer = (i, tab) => (tab.title = WorldCfg.getWorldMapCfg(this.mapIds[i]!)!.MapName);
  }

  override addEvents(): void {
    const { m_listEvent, m_listMap, m_btnIng, m_btnOver, m_btnArrow, m_hasMapState } = this.guiComp;
    const world = WorldLogic.instance;
    m_btnIng.onClick(() => this.filter(ING));
    m_btnOver.onClick(() => this.filter(OVER));
    m_listMap.onClickItem(i => this.filter(this.state, this.mapIds[i]));
    m_btnArrow.onClick(() => {
      m_hasMapState.selectedPage = m_hasMapState.selectedPage === 'yes' ? 'no' : 'yes';
      if (this.mapId) this.filter(this.state); // nothing would tell what is left out
    });
    m_listEvent.onClickItem(i => world.openWorldEventDesc(this.taskIds[i]!));
    this.listen(world, mworldEvent.WORLD_TASK_INFO, this.draw);
    // Reading a story changes only the red dots, so redrawing the present rows is enough and the
    // lists are not worked out again.
    this.listen(world, mworldEvent.WORLD_EVENT_READ, () => m_listEvent.refresh());
  }

  override updateLang(): void {
    this.guiComp.m_emptyTip.m_rich.text = this.mLang.EVENT.NO_EVENT;
  }

  override update(): void {
    // Emptying the ids makes draw take the next filled list for the first one, so the region bar
    // unfolds again on each update.
    this.mapIds = [];
    this.guiComp.m_listMap.reset();
    this.filter(ING);
  }

  /** Only the answer can say that there is none. */
  override beforeShow(): void {
    this.guiComp.m_emptyState.selectedPage = 'no';
  }

  /** Without a map, the deeds of all maps. */
  private filter(state: keyof DeedLists, mapId = 0): void {
    this.state = state;
    this.mapId = mapId;
    this.guiComp.m_listEvent.reset();
    this.draw();
  }

  /** An answer changes neither the tab nor the region that the player has chosen. */
  private draw(): void {
    const { m_listEvent, m_listMap, m_hasMapState, m_emptyState, m_ingState } = this.guiComp;
    const deeds = WorldLogic.instance.getTaskList();
    // Compares the old ids with the new, so it must run before mapIds is replaced. The bar unfolds
    // only on the step from no regions to some; a later answer leaves it as the player folded it.
    if (!this.mapIds.length && deeds.list.length) m_hasMapState.selectedPage = 'yes';
    this.mapIds = deeds.list;
    // The lists for all regions lie on deeds itself under the same state keys. A mapId without an
    // entry in deeds.map falls back to them, which is how 0 comes to mean all.
    this.taskIds = (deeds.map[this.mapId] ?? deeds)[this.state];
    m_listMap.numItems = this.mapIds.length;
    // An id that is not in the list gives -1, so with 0 for all regions no tab is marked.
    m_listMap.selectedIndex = this.mapIds.indexOf(this.mapId);
    const isAsking = GameProxy.instance.isWaitingFor(PacketID.WS_MSG_WORLD_DEED_TASK);
    // An empty list counts as empty only when no request is under way; until then the tip stays
    // hidden.
    m_emptyState.selectedPage = yesNo(!this.taskIds.length && !isAsking);
    m_ingState.selectedPage = yesNo(this.state === ING);
    m_listEvent.numItems = this.taskIds.length;
  }

  private drawDeed(row: WorldEventItemGui, taskId: number): void {
    const { TaskName, TaskDes, TaskIcon, TaskIconOffset } = WorldCfg.getWorldTaskCfg(taskId)!;
    // The offset reads as scale, x, y, with 1, 0, 0 for missing entries: [0.8] draws at 0.8 of the
    // size without a shift.
    const [scale = 1, x = 0, y = 0] = TaskIconOffset;
    row.m_lblTit.text = TaskName;
    row.m_lblDesc.text = TaskDes;
    row.m_red.visible = WorldLogic.instance.isTaskNotRead(taskId);
    mspineUtil.setSpine(
      BundleName.RoleAni,
      `${TaskIcon}/${TaskIcon}`,
      row.m_compHero.m_3dIcon,
      null,
      false,
      null,
      scale,
      { x, y },
    );
  }
}

/*
 * Draws the map at once from the world data already held, then asks the server for mazes, world
 * state and tasks and redraws as the logic singletons announce changes. The module sends the
 * requests, routes the events and decides when the map may be re-centred; the binder builds the
 * map model and wires the buttons; the model does the drawing. Opening records a scroll position
 * that the next world reply compares with the current one, so the binder's model must exist before
 * events are wired. The refresh clock starts with the data update and stops in the binder's hide
 * and dispose hooks.
 */
import { EventManager, fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { WorldMainUIGui } from '#src/gen/gui/World';
import { UI_EVENT } from '#src/uikit';
import { WorldModuleBase } from '#src/game/bases/world/WorldModuleBase';
import { ModuleName } from '#src/game/config/ModuleName';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { machievementEvent } from '#src/game/features/achievement/AchievementEvent';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { mworldMazeProto } from '#src/game/features/maze/WorldMazeProto';
import { muniqueEvent } from '#src/game/features/practice/UniqueEvent';
import { UniqueLogic } from '#src/game/features/practice/UniqueLogic';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { WorldCfg } from '../../WorldCfg';
import { mworldEvent } from '../../WorldEvent';
import { WorldLogic } from '../../WorldLogic';
import { mworldProto } from '../../WorldProto';
import { WorldMapModel } from './WorldMapModel';

/** The scroll of the whole land. It keeps itself up to date while other screens cover it. */
@fClass('WorldMainModule')
export class WorldMainModule extends WorldModuleBase<WorldMainUIGui, OpenData<'WorldMainModule'>> {
  override guiCls = WorldMainUIGui;
  /**
   * The binder class stands further down. Field initialisers run when an instance is built, so
   * this works as long as none is made while the file still loads.
   */
  override binderCls = WorldMainBinder;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true };

  /** Where the map was centred as it opened; null once the world has been told since. */
  private openedAt: number | null = null;

  /**
   * Needs a binder whose initViews has run, since that is where the model is made.
   */
  private get map(): WorldMapModel {
    return this.binder!.mapModel;
  }

  protected override addLogicEvents(): void {
    // The model is read once here, and the handlers below keep using that same one.
    const { listen, map } = this;
    const [world, mazes] = [WorldLogic.instance, WorldMazeLogic.instance];
    const updateRedDot = (place: { mapId: number }) => this.binder!.updateBuildRedDot(place);
    listen(world, mworldEvent.WORLD_INFO, this.onWorldInfo);
    listen(world, mworldEvent.WORLD_UNLOCK_MAP, this.onUnlockMap);
    listen(world, mworldEvent.MAP_PRACTICE_UPDATE, ({ mapId }) => map.updateMapPractice(mapId));
    listen(world, mworldEvent.UPDATE_NPC_RED_DOT, updateRedDot);
    listen(world, mworldEvent.UPDATE_BUILD_PROGRESS_RED_DOT, updateRedDot);
    // This event names a building, so its region is looked up first. An id without a drawn region
    // is ignored by updateMapEarn, which makes the 0 harmless when the lookup finds nothing.
    listen(world, mworldEvent.UPDATE_BUILD_EARN, ({ earnInfo }) =>
      map.updateMapEarn(WorldCfg.getBuild2Map(earnInfo.buildId) ?? 0),
    );
    listen(world, mworldEvent.UPDATE_MAP_ERAN, ({ mapId }) => map.updateMapEarn(mapId));
    listen(UniqueLogic.instance, muniqueEvent.UNIQUE_EVENT_ID.UPDATE_ONE_ROOM, push =>
      updateRedDot(push.comperhendInfo),
    );
    // The icons are rebuilt before the scroll, so the map glides towards a maze that is already
    // drawn.
    listen(mazes, mworldEvent.USE_TREASURE, ({ mapId }) => {
      map.initMazeIcons();
      map.scrollToMaze(mapId);
    });
    listen(mazes, mworldEvent.MAZE_LIST, () => {
      map.initMazeIcons();
      this.updateTreasureRed();
    });
    listen(mazes, [mworldEvent.MAZE_RED, mworldEvent.MAZE_UPDATE_FREE_TREASURE], this.updateTreasureRed);
  }

  protected override updateUIData(): void {
    super.updateUIData();
    this.updateTreasureRed();
    this.map.initMazeIcons();
    // Can run again and again, because starting the clock first stops the one before.
    this.map.startEarnSchedule();
  }

  protected override beforeShow(): void {
    const { openByUseTreasure, toTreasure } = this.moduleData;
    // Paired with setRenderComplete in onWorldInfo: the screen counts as rendered once the world
    // reply has been drawn.
    this.setRenderNotStart();
    super.beforeShow();
    // What is known since the login stands in until the reply arrives.
    this.map.drawRegions();
    // Null never equals a scroll position, so after a treasure was used the world reply leaves the
    // map alone and the USE_TREASURE handler chooses the place. Otherwise, if the map opened at
    // 400 and still stands there, the reply centres it again; dragged to 340, it stays.
    this.openedAt = openByUseTreasure ? null : this.map.scrollToUnlockMaxPriority();
    if (toTreasure) mmodule.showGuiModule(ModuleName.WorldMazeTreasureModule);
    // Icons of an earlier visit go now; the MAZE_LIST handler draws the new ones.
    this.map.removeAllMazeIcon();
    mworldMazeProto.mazeListReq();
    mworldProto.worldInfoReq();
    mworldProto.taskListReq();
  }

  protected override onBeVisible(): void {
    super.onBeVisible();
    this.updateUIData();
    mworldProto.worldInfoReq();
    mworldProto.taskListReq();
  }

  override dispose(): void {
    // The flag is read before super.dispose, so a repeated call on a disposed module does not
    // clear the maze state again.
    if (!this.isDispose) WorldMazeLogic.instance.disposeMazeOther();
    super.dispose();
  }

  private onWorldInfo(): void {
    this.map.drawRegions();
    // On a slow line the player may have dragged the map on by now.
    if (this.openedAt === this.map.posX) this.map.scrollToUnlockMaxPriority();
    // Later replies, such as those to the clock's requests, find null here and redraw without
    // moving the map.
    this.openedAt = null;
    this.setRenderComplete();
  }

  private onUnlockMap({ mapId }: { mapId: number }): void {
    // The cloud comes first because its animation hides the pointer. updateFirstUnlock then shows
    // it at the next waiting region, and the reverse order would hide it again.
    this.map.playMapIconCloudAni(mapId);
    this.map.updateFirstUnlock(true);
    this.map.updateMapItemPractice_Pro_Evt(mapId);
  }

  private updateTreasureRed(): void {
    const mazes = WorldMazeLogic.instance;
    this.guiComp.m_btnTreasure.setRed(mazes.isHighRed() || mazes.isLowRed());
  }
}

@fClass('WorldMainBinder')
class WorldMainBinder extends FViewBinder<WorldMainModule> {
  /**
   * Undefined until initViews has run, which is why onDispose reads it with a question mark.
   */
  mapModel!: WorldMapModel;

  override initViews(): void {
    this.mapModel = new WorldMapModel(this.guiComp.m_mapLayer, this);
  }

  override addEvents(): void {
    const { m_mapLayer, m_btnTreasure, m_btnAchievement, m_btnEvent } = this.guiComp;
    const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;
    m_mapLayer.on(UI_EVENT.SCROLL_END, () => this.mapModel.onMapScrollEnd());
    m_btnTreasure.onClick(() => mmodule.showGuiModule(ModuleName.WorldMazeTreasureModule));
    m_btnAchievement.onClick(() =>
      mmodule.showGuiModule(ModuleName.AchievementModule, { achievementType: AHIEVEMENT_TYPE.WORLD }),
    );
    m_btnEvent.onClick(() => mmodule.showGuiModule(ModuleName.WorldEventModule));
    this.listen(EventManager.instance, [UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA], this.onUpdateAchieventDot);
    this.listen(WorldLogic.instance, [mworldEvent.WORLD_TASK_INFO, mworldEvent.WORLD_EVENT_READ], () =>
      m_btnEvent.setRed(WorldLogic.instance.hasTaskNotRead()),
    );
  }

  /**
   * Draws the achievement dot from the present state; afterwards the two achievement events keep
   * it current.
   */
  override update(): void {
    this.onUpdateAchieventDot();
  }
  override beforeHide(): void {
    this.mapModel.stopEarnSchedule();
  }
  // A screen that is closed at once or disposed gets no `beforeHide`.
  override onHide(): void {
    this.mapModel.stopEarnSchedule();
  }
  override onDispose(): void {
    this.mapModel?.stopEarnSchedule();
  }

  updateBuildRedDot({ mapId }: { mapId: number }): void {
    this.mapModel.updateMapRedDot(mapId);
  }

  onUpdateAchieventDot(): void {
    const isRed = AchievementLogic.instance.achieventDot(AHIEVEMENT_TYPE.WORLD);
    this.guiComp.m_btnAchievement.setRed(isRed);
  }
}

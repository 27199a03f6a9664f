/*
 * Draws the rooms of a building as a graph, with the lines between them, their signs and the
 * figure that walks from room to room. `initByMapAndBuild` loads the tree and starts the base
 * class, which calls back into the overrides here to learn what is unlocked and which pictures to
 * use. The options behind a room's sign come from the option model, reached through the binder, so
 * list and sign follow the same rules. A click opens the option list first, then centres the room
 * and sends the figure there.
 */
import { fClass } from '#src/framework';
import type { WorldGridGui, WorldGridLayerGui, WorldGridLineGui } from '#src/gen/gui/World';
import type { PickJewelleryBoxSC } from '#src/gen/messages';
import type { UiComponent } from '#src/uikit';
import { WorldGridLayerBase } from '#src/game/bases/world/WorldGridLayerBase';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { GridTreeNode } from '../../roomGraphs';
import { WorldCfg } from '../../WorldCfg';
import { WorldLogic } from '../../WorldLogic';
import type { WorldBuildRoomBinder } from './WorldBuildRoomModule';

/** A room with this sign draws attention to itself. */
const SPECIAL_SIGN = 3;

/** The rooms of a building. */
@fClass('WorldGridLayerModel')
export class WorldGridLayerModel extends WorldGridLayerBase<Row<'world_room'>> {
  /** Where the figure was last sent. It becomes `selGridId` when the figure arrives. */
  private targetGridId = 0;

  constructor(
    private mapId: number,
    buildId: number,
    gridUI: WorldGridLayerGui,
    private readonly _binder: WorldBuildRoomBinder,
  ) {
    super(buildId, gridUI);
  }

  initByMapAndBuild(mapId: number, buildId: number): void {
    const { startId, map } = WorldCfg.getWorldGridTree(buildId);
    this.mapId = mapId;
    this.id = buildId;
    this.startId = startId;
    this.gridTreeMap = map;
    // 0 stands for no room. It lets the first selection pass the check in `setGridSelect` and
    // spares the figure a leaving animation.
    this.selGridId = this.targetGridId = 0;
    // The map, building and tree must be set before this, since the overrides used for drawing
    // read them.
    this.initGrid();
    this.centerGrid(startId);
  }

  // ---- how it looks ----

  protected override createGridByInfo(node: GridTreeNode<Row<'world_room'>>): WorldGridGui {
    const grid = super.createGridByInfo(node);
    // Looks the grid up in `gridMap` and does nothing where it is not entered.
    this.updateBuildRedDot({ roomId: node.gridId });
    grid.m_nameState.selectedPage = 'yes';
    grid.m_compName.title = node.cfg.RoomName;
    return grid;
  }

  /**
   * The road is drawn in the style of the room it starts from.
   */
  protected override setLineIcon(fromId: number, line: UiComponent): void {
    mspriteUtil.setSpriteFrameFromPkg(
      PkgBundleName.Icon,
      this.picturesOf(fromId)?.RoadPic,
      (line as WorldGridLineGui).m_icon,
    );
  }
  /**
   * The id must be one of this tree; any other fails on the lookup.
   */
  protected override picturesOf(gridId: number): Row<'room_picture'> | null {
    return WorldCfg.getMazeRoomPic(this.gridTreeMap[gridId]!.cfg.RoomPicID);
  }

  protected override isGridCanShow(buildId: number, gridId: number): boolean {
    return WorldLogic.instance.isGridUnlock(this.mapId, buildId, gridId);
  }
  /**
   * Both ends must be unlocked. With rooms 1 and 2 open and 3 locked, the line from 1 to 2 shows
   * and the one from 2 to 3 does not.
   */
  protected override isGridLineShow(fromId: number, toId: number): boolean {
    return this.isGridCanShow(this.id, fromId) && this.isGridCanShow(this.id, toId);
  }

  /**
   * Heaviest first: weights 10, 30, 20 come out as 30, 20, 10. Sorting in place is harmless, as
   * `getShowOptList` builds a new array on each call and the open list keeps its own order.
   */
  protected override getGridCurShowOptList(_buildId: number, gridId: number): Row<'world_option'>[] {
    return this._binder.optModel.getShowOptList(gridId).sort((a, b) => b.Weight - a.Weight);
  }

  override updateGridIcon(gridId: number): void {
    super.updateGridIcon(gridId);
    const attention = this.gridMap.get(gridId)?.m_transSpecial;
    // Stopped in every case, so a room that has lost the special sign comes to rest.
    attention?.stop();
    if (this.mGridIcon.get(gridId)?.SignID === SPECIAL_SIGN) attention?.play({ times: -1 });
  }

  updateSigns(): void {
    for (const gridId of this.gridMap.keys()) this.updateGridIcon(gridId);
  }

  updateBuildRedDot({ roomId }: { roomId: number }): void {
    const grid = this.gridMap.get(roomId);
    if (grid) grid.m_isRedDot.selectedPage = yesNo(WorldLogic.instance.isRedDot(this.mapId, this.id, roomId));
  }

  /** Marks the room of the box, and goes back to the door. */
  initJewelleryBox(): void {
    // Read again after the glance, because the box may have been taken meanwhile. Then nothing is
    // marked and the view stays where it is.
    const box = WorldLogic.instance.getUnlockBuildDetail(this.id)?.jewelleryBoxInfo;
    const grid = box && this.gridMap.get(box.roomId);
    if (!grid) return;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, 'Icon_Box_2', grid.m_icon);
    this.centerGrid(this.startId, true);
  }

  // ---- what happens ----

  gridUnlock(gridId: number): void {
    if (!this.gridMap.has(gridId)) return;
    const { prev = [], next = [] } = this.gridTreeMap[gridId]!;
    // The room has to be visible before the visible area is measured, and the area measured before
    // the view is centred.
    this.showGrid(gridId, true);
    this.updateGridIcon(gridId);
    this.calculateVisibleGridRect();
    this.centerGrid(gridId, true);
    // Where rooms 1 and 2 both lead to room 3 but only 1 can be passed, just the line from 1 is
    // drawn.
    for (const id of prev)
      if (WorldLogic.instance.isGridCanGo(this.mapId, this.id, id)) this.showLine(id, gridId, true);
    // A room further on may have been unlocked earlier by another way, so its line is drawn now.
    for (const id of next) if (this.gridMap.get(id)?.visible) this.showLine(gridId, id, true);
  }

  gridOptChange(gridId: number): void {
    this.calculateVisibleGridRect();
    this.updateGridsByOpenGridId(gridId);
    this.updateGridIcon(gridId);
    this.updateGridByUpdateOpt(gridId);
  }

  onJewelleryBox({ roomId }: PickJewelleryBoxSC): void {
    this.gridOptChange(roomId);
  }

  /** Redraws the signs of the other rooms in which this room's options add or remove one. */
  private updateGridByUpdateOpt(gridId: number): void {
    // If a finished option adds one in room 5 and removes one in this room, only room 5 is redrawn
    // here; `gridOptChange` has already seen to this one. Options that belong to no room are
    // skipped.
    for (const { optId } of WorldLogic.instance.getUnlockRoomDetail(gridId)?.affairList ?? []) {
      const { OptionRefresh = [], OptionRemove = [] } = WorldCfg.getWorldOptCfg(optId) ?? {};
      for (const changed of [...OptionRefresh, ...OptionRemove]) {
        const roomId = WorldCfg.getGridByOptId(changed);
        if (roomId && roomId !== gridId) this.updateGridIcon(roomId);
      }
    }
  }

  /** Glides over the rooms that an option leads to, one after the other. */
  centerGridsByOptFinish(optionId: number, then?: () => void): void {
    const rooms = WorldCfg.getWorldOptCfg(optionId)?.JumpRoom ?? [];
    // Each stop starts the next from its callback. With rooms 4 and 7, `visit(0)` goes to 4,
    // `visit(1)` to 7, and `visit(2)` calls `then`. Without rooms `then` runs at once and the
    // option list stays open.
    const visit = (i: number): void =>
      i < rooms.length ? this.centerGrid(rooms[i]!, true, () => visit(i + 1)) : then?.();
    if (rooms.length) this._binder.optModel.showUI(false);
    visit(0);
  }

  protected override onClickGrid(gridId: number): void {
    const { optModel } = this._binder;
    mthinkUtil.tour(String(this.mapId), String(this.id), String(gridId));
    // A room that cannot be acted in closes the list and leaves the selection as it was.
    if (!WorldLogic.instance.isGridCanDoEvent(this.mapId, this.id, gridId, true)) return optModel.showUI(false);
    optModel.showOptByGridId(gridId);
    this.updateGridsByOpenGridId(gridId);
  }

  updateGridsByOpenGridId(gridId: number): void {
    this.centerGrid(gridId, true);
    this.setGridSelect(gridId);
  }

  override setGridSelect(gridId: number): void {
    const before = this.targetGridId;
    // Compares with the target, not with where the figure stands, so a second click while it is on
    // its way does not start the walk again.
    if (gridId === before) return;
    // Set before the callback below, which may run later; a further call in between must already
    // see the new target.
    this.targetGridId = gridId;
    this.createCompRole(() => {
      this.setGridNormal(before);
      this.setGridState(gridId, 'select');
      // On the first selection `selGridId` is 0 and the figure is placed directly. Going from room
      // 3 to room 5 it first leaves 3, and the base selects 5 only when that animation has ended.
      if (this.selGridId) this.playRoleLeaveAni(() => super.setGridSelect(gridId));
      else super.setGridSelect(gridId);
    });
  }
}

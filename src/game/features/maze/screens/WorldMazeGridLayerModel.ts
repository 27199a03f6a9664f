/*
 * Draws the rooms and roads of a maze and decides which rooms a tap may reach. initByMaze loads
 * the tree that the overridden drawing methods read. The walking methods then keep the list of
 * reachable rooms in step with the lit roads, and onClickGrid judges taps by that list. Whether a
 * room is open, finished or can be skipped is asked of WorldMazeLogic each time, so after a change
 * there the walking methods have to run again.
 */
import { fClass, mfpkg } from '#src/framework';
import type { WorldGridGui, WorldGridLayerGui, WorldGridLine1Gui, WorldGridLine2Gui } from '#src/gen/gui/World';
import type { UiComponent } from '#src/uikit';
import { WorldGridLayerBase } from '#src/game/bases/world/WorldGridLayerBase';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import type { GridTreeNode, MazeGridTree, MazeRoom } from '#src/game/features/world/roomGraphs';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { WorldMazeLogic } from '../WorldMazeLogic';
import { mworldMazeProto } from '../WorldMazeProto';
import type { WorldMazeMainBinder } from './WorldMazeMainModule';

type Node = GridTreeNode<MazeRoom>;
/** Both bent roads have the same members. */
type Road = WorldGridLine1Gui | WorldGridLine2Gui;

const { Y_AXIS } = mworldConst.LINE_TYPE;

/** The rooms of a maze. The player only walks forward, and only when the obligatory options are done. */
@fClass('WorldMazeGridLayerModel')
export class WorldMazeGridLayerModel extends WorldGridLayerBase<MazeRoom> {
  protected override yOffset = -40;
  private _tree!: MazeGridTree;
  /**
   * Rooms a tap may choose: the start room before the first step, the current room while it can't
   * be skipped, otherwise the rooms that follow it.
   */
  private _canChooseGrid: number[] = [];

  constructor(
    mazeId: number,
    gridUI: WorldGridLayerGui,
    private readonly _binder: WorldMazeMainBinder,
  ) {
    super(mazeId, gridUI);
  }

  get logic(): WorldMazeLogic {
    return WorldMazeLogic.instance;
  }

  initByMaze(mazeId: number): void {
    this.id = mazeId;
    // The overridden methods read id, _tree and gridTreeMap, so all of them are set before
    // initGrid.
    this._tree = WorldCfg.getMazeTree(mazeId);
    this.startId = this._tree.startId;
    this.gridTreeMap = this._tree.map;
    // 0 stands for no room; setGridSelect takes it as a first selection without a room to leave.
    this.selGridId = this.curCenterGridId = 0;
    this.initGrid();
  }

  // ---- how it looks ----

  protected override createGridByInfo(node: Node): WorldGridGui {
    const grid = super.createGridByInfo(node);
    // Every room starts out closed; the walking methods mark the reachable ones afterwards.
    this.setGridNoWay(node.gridId);
    grid.m_lblGridId.text = String(node.gridId);
    return grid;
  }

  /**
   * The table is indexed by the target room first, then by the source. A pair without an entry is
   * a Y_AXIS road with offset 0.
   */
  private shapeOf(fromId: number, toId: number): { type: number; offset: number } {
    const [type = Y_AXIS, offset = 0] = this._tree.line[toId]?.[fromId] ?? [];
    return { type, offset };
  }

  protected override createOneLine(fromId: number, toId: number): UiComponent {
    // The type number is part of the component's name: type 2 creates WorldGridLine2.
    return mfpkg.createFromPkg<Road>(PkgBundleName.World, `WorldGridLine${this.shapeOf(fromId, toId).type}`)!;
  }

  protected override setLinePos(line: UiComponent, from: Node, to: Node): void {
    // The target's grid must already be in gridMap, because its size is read here.
    const { width, height } = this.gridMap.get(to.gridId)!;
    const { type, offset } = this.shapeOf(from.gridId, to.gridId);
    // A Y_AXIS road keeps its own width and stretches only in height. Any other spans both
    // distances: from x 100 to x 340 it becomes 240 wide.
    line.setSize(type === Y_AXIS ? line.width : Math.abs(to.x - from.x), Math.abs(to.y - from.y));
    // For a room 200 wide and a road 20 wide, the inset is 90, which centres the upright road on
    // the room. A bent road starts at the room's middle, at 100.
    const inset = type === Y_AXIS ? (width - line.width) / 2 : width / 2;
    // The road starts at half the height of the target room and runs on by the distance in y, so
    // it meets the source room when the target has the smaller y.
    line.setXY(Math.min(from.x, to.x) + offset + inset, to.y + height / 2);
  }

  protected override picturesOf(roomId: number): Row<'room_picture'> | null {
    return WorldCfg.getMazeRoomPic(this.getRoomCfg(roomId)?.RoomPicID ?? 0);
  }
  protected override setLineIcon(fromId: number, line: UiComponent): void {
    const road = line as Road;
    // A road without m_icon2 has a single piece, so testing for the member picks one icon or
    // three. All take the road picture of the room the road leaves.
    for (const piece of 'm_icon2' in road ? [road.m_icon1, road.m_icon2, road.m_icon3] : [road.m_icon1])
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, this.picturesOf(fromId)?.RoadPic, piece);
  }

  /** A lit road lies above the others. */
  setLineLight(fromId: number, toId: number, isLit: boolean): void {
    const road = this.lineMap.get(fromId)?.get(toId) as Road | undefined;
    if (!road) return;
    road.m_lightState.selectedPage = yesNo(isLit);
    this.lineLayer.setChildIndex(road, isLit ? this.lineLayer.numChildren - 1 : 0);
  }

  protected override isGridCanShow(mazeId: number, roomId: number): boolean {
    return this.logic.isGridCanShow(mazeId, roomId);
  }
  protected override isGridLineShow(fromId: number, toId: number): boolean {
    // A road appears only when the room it leaves can be skipped and the room it leads to can be
    // shown.
    return this.logic.isGridCanSkip(this.id, fromId) && this.isGridCanShow(this.id, toId);
  }
  protected override isGridAllOptOver(mazeId: number, roomId: number): boolean {
    return this.logic.isGridAllOptOver(mazeId, roomId);
  }
  protected override getRoomCfg(roomId: number): MazeRoom | null {
    return WorldCfg.getMazeRoomFromTree(this.id, roomId);
  }
  getOptCfg(optionId: number): Row<'maze_option'> | null {
    return WorldCfg.getMazeOption(optionId);
  }
  protected override getGridCurShowOptList(_mazeId: number, roomId: number): Row<'maze_option'>[] {
    return this._binder.optModel.getShowOptList(roomId);
  }

  override setGridCanChoose(roomId: number): void {
    super.setGridCanChoose(roomId);
    // Done after the base call, so that the sign ends up hidden for a room with no options left.
    if (this.isGridAllOptOver(this.id, roomId)) this.showGridSignIcon(roomId, false);
  }

  // ---- walking ----

  toStartGrid(move = false): void {
    // Without move the start room is only offered: nothing is selected, and the player enters by
    // tapping it. With move the player stands there at once, with its options shown and, if it can
    // be skipped, the next rooms open.
    const { startId } = this;
    this._canChooseGrid = [startId];
    this.centerGrid(startId);
    if (!move) return this.setGridCanChoose(startId);
    this._binder.optModel.showOptByGridId(startId);
    this.showNextCanChooseGridsByOpenGridId(startId);
    this.setGridSelect(startId);
  }

  /** The answer will take the player to another room. */
  get isLeaving(): boolean {
    return GameProxy.instance.isWaitingFor(PacketID.WS_MSG_WORLD_MAZE_GRID_OPEN);
  }

  protected override onClickGrid(roomId: number): void {
    // A second tap before the answer could ask for another room as well.
    if (this.isLeaving) return;
    const { CUR_GRID, TIP_NOT_CUR_GRID } = this._binder.mLang.MAZE;
    // Tested before the list, because a current room that can't be skipped is itself in
    // _canChooseGrid and would otherwise be opened again. Of the reachable rooms, an open one goes
    // straight to the binder and only a closed one needs a request.
    if (roomId === this.selGridId) mpopupUtil.toast(CUR_GRID);
    else if (!this._canChooseGrid.includes(roomId)) mpopupUtil.toast(TIP_NOT_CUR_GRID);
    else if (this.logic.isGridOpen(this.id, roomId)) this._binder.gridOpen(roomId);
    else mworldMazeProto.mazeGridOpenReq(this.id, roomId);
  }

  /**
   * Makes the room the current one. The list is first narrowed to the room itself, and the next
   * call replaces it only if the room can be skipped, so unfinished obligatory options leave no
   * way on. The visible area is calculated after the new rooms are shown.
   */
  updateGridsByOpenGridId(roomId: number): void {
    this._canChooseGrid = [roomId];
    this.showNextCanChooseGridsByOpenGridId(roomId);
    this.calculateVisibleGridRect();
    this.setGridSelect(roomId);
    this.centerGrid(roomId, true);
  }

  /**
   * A changed option can make the room skippable, so the way on is worked out again. If the room
   * is already selected, setGridSelect returns early and no walk is played.
   */
  gridOptChange(roomId: number): void {
    this.updateGridsByOpenGridId(roomId);
    this.updateGridIcon(roomId);
  }

  showNextCanChooseGridsByOpenGridId(roomId: number): void {
    // Comes before the early return, so the roads behind go dark even when the player can't go on
    // yet.
    this.setPrevGridsNormalByOpenGridId(roomId);
    if (!this.logic.isGridCanSkip(this.id, roomId)) return;
    // A copy, which keeps the list apart from the tree's own array. A room with no next leaves the
    // list empty.
    this._canChooseGrid = [...(this.gridTreeMap[roomId]!.next ?? [])];
    for (const nextId of this._canChooseGrid) {
      this.showGrid(nextId, true);
      this.showLine(roomId, nextId, true);
      this.setLineLight(roomId, nextId, true);
      this.setGridCanChoose(nextId);
    }
  }

  /** Darkens the roads behind the room, and closes the branches that were not taken. */
  setPrevGridsNormalByOpenGridId(roomId: number): void {
    // Say room 2 leads to 5 and 6. Called for an open 5, this darkens 2-5 and 2-6 and closes 6. If
    // 5 is not open, 2-5 goes dark and room 2 is closed, while 6 is left as it is.
    const isOpen = this.logic.isGridOpen(this.id, roomId);
    for (const prevId of this.gridTreeMap[roomId]!.prev ?? []) {
      this.setLineLight(prevId, roomId, false);
      if (!isOpen) this.setGridNoWay(prevId);
      else
        for (const otherId of this.gridTreeMap[prevId]?.next?.filter(id => id !== roomId) ?? []) {
          this.setLineLight(prevId, otherId, false);
          this.setGridNoWay(otherId);
        }
    }
  }

  override setGridSelect(roomId: number): void {
    const before = this.selGridId;
    if (roomId === before) return;
    // At once, so that a tap during the figure's animation is judged from the new room.
    this.selGridId = roomId;
    if (this.logic.isGridCanSkip(this.id, roomId)) this.setGridSelectCanSkip(roomId);
    else this.setGridSelectMust(roomId);
    // The first selection has no room to leave, so the base class selects at once, without the
    // animation.
    if (!before) return super.setGridSelect(roomId);
    this.setGridNoWay(before);
    // By the time this callback runs, selGridId already holds the new room, so the room that was
    // left can't be read from it.
    this.playRoleLeaveAni(() => super.setGridSelect(roomId));
  }
}

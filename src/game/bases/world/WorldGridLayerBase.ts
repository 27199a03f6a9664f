/*
 * Turns a graph of rooms into widgets and moves the view and the player's figure over them.
 * `initGrid` walks `gridTreeMap` from `startId`, makes one widget per room and one line per road,
 * asks the hooks what to show and then sizes the scroll content. That sizing fills `rect`, which
 * `centerGrid` reads, so it has to be repeated when the visible rooms change. The figure loads
 * once, and its animations wait in a queue until then. Glides are owned by this object, so a
 * touch, a new centring or `dispose` can stop them.
 */
import { fClass, mscreen, mtrace } from '#src/framework';
import {
  WorldGridGui,
  type WorldGridLayerGui,
  WorldGridLineGui,
  type WorldGridRootGui,
  WorldQRoleGui,
} from '#src/gen/gui/World';
import { UI_EVENT, type UiComponent, UiTween } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import type { GridTreeNode } from '#src/game/features/world/roomGraphs';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';

const GLIDE_SECONDS = 1;
const FIGURE_SCALE = 0.18;
const DUST = 'Ani/sz_yidong_yanchen/sz_yidong_yanchen';

type Done = () => void;

/**
 * The rooms of a building or a maze, joined by roads, with the player's figure in one of them. A subclass sets
 * `startId` and `gridTreeMap`, calls `initGrid`, and overrides the hooks at the end.
 */
@fClass('WorldGridLayerBase')
export class WorldGridLayerBase<Room = unknown> {
  protected readonly moveCtx: WorldGridRootGui;
  protected readonly lineLayer: UiComponent;
  protected readonly gridLayer: UiComponent;
  /** A centred room lies this far below the middle of the view. */
  protected yOffset = -120;
  protected startId = 0;
  /**
   * Has to hold each room named in a `next` list before `initGrid` runs, because the walk reads
   * them without a check.
   */
  protected gridTreeMap: Partial<Record<number, GridTreeNode<Room>>> = {};
  readonly gridMap = new Map<number, WorldGridGui>();
  /** By the room that a line leaves, then by the room it reaches. */
  protected readonly lineMap = new Map<number, Map<number, UiComponent>>();
  /** The box around the visible rooms, and the free space beyond half a screen on each side. */
  protected rect = { minX: 0, maxX: 0, minY: 0, maxY: 0, marginX: 0, marginY: 0 };
  /**
   * 0 until a room has been centred. A rebuild does not reset it, so the view returns to the same
   * room.
   */
  protected curCenterGridId = 0;
  /** Where the figure stands. */
  selGridId = 0;
  protected compRole: WorldQRoleGui | null = null;
  /**
   * Holds just the rooms that show a sign at present.
   */
  protected readonly mGridIcon = new Map<number, Row<'room_sign'>>();
  /** Null once the figure has loaded. */
  private awaitingRole: Done[] | null = [];

  /** `id` is the building's or the maze's. */
  constructor(
    protected id: number,
    protected readonly gridUI: WorldGridLayerGui,
  ) {
    this.moveCtx = gridUI.m_moveComp;
    this.lineLayer = this.moveCtx.m_lineCtx;
    this.gridLayer = this.moveCtx.m_gridCtx;
    gridUI.scrollPane!.bounce = true;
    // Loading starts before there is a graph, so the figure may be ready by the time the first
    // room needs it.
    this.createCompRole();
    // An earlier view may have used the same layer, so its touch handler goes before this one's is
    // added.
    this.moveCtx.off(UI_EVENT.TOUCH_BEGIN);
    this.moveCtx.on(UI_EVENT.TOUCH_BEGIN, this.stopMotion, this);
  }

  /** For a view that is replaced by another on the same layer. */
  dispose(): void {
    UiTween.killOf(this);
    this.removeAllGridAndLine();
    this.compRole?.dispose();
  }

  // ---- building the graph ----

  initGrid(): void {
    this.gridMap.clear();
    this.lineMap.clear();
    this.removeAllGridAndLine();
    for (const part of [this.lineLayer, this.gridLayer, this.moveCtx.m_groupCtx]) part.setXY(0, 0);
    const start = this.gridTreeMap[this.startId];
    if (!start) return;
    // The start room is not checked with `isGridCanShow`; that hook is asked for rooms reached by
    // a road.
    this.createGridByInfo(start);
    this.createNextGridsByGridId(this.startId);
    // This comes last, since it measures the rooms that the walk has left visible.
    this.calculateVisibleGridRect();
  }

  /** The figure is kept for the next graph. */
  removeAllGridAndLine(): void {
    // The figure sits inside a room, so it is taken out first; otherwise it would be disposed of
    // together with that room.
    this.compRole?.removeFromParent();
    this.lineLayer.removeChildren(true);
    this.gridLayer.removeChildren(true);
  }

  protected createOneLine(_fromId: number, _toId: number): UiComponent {
    return WorldGridLineGui.createInstance();
  }
  protected createOneGrid(): WorldGridGui {
    return WorldGridGui.createInstance();
  }

  protected createGridByInfo({ gridId, x, y }: GridTreeNode<Room>): WorldGridGui {
    if (this.gridMap.has(gridId)) mtrace.error('has create grid!!!', gridId);
    const grid = this.gridLayer.addChild(this.createOneGrid());
    grid.onClick(() => this.onClickGrid(gridId));
    grid.setXY(x, y);
    // The room has to be registered before the next three calls, which find it by its id.
    this.gridMap.set(gridId, grid);
    this.setGridNormal(gridId);
    this.updateGridIcon(gridId);
    this.setGridBgIcon(gridId);
    return grid;
  }

  protected createGridLineByGrid(from: GridTreeNode<Room>, to: GridTreeNode<Room>): UiComponent {
    const line = this.lineLayer.addChild(this.createOneLine(from.gridId, to.gridId));
    this.setLineIcon(from.gridId, line);
    // The inner map is made with the first line that leaves a room and reused for the others.
    this.lineMap.set(
      from.gridId,
      (this.lineMap.get(from.gridId) ?? new Map<number, UiComponent>()).set(to.gridId, line),
    );
    this.setLinePos(line, from, to);
    return line;
  }

  /** From centre to centre, for rooms in one column or one row. */
  protected setLinePos(line: UiComponent, from: GridTreeNode<Room>, to: GridTreeNode<Room>): void {
    // The target room gives the size for both ends, so it must exist already and the rooms must be
    // equally large. With rooms of 100 by 80, a road from (0, 0) to (0, 300) becomes 300 high and
    // starts at (50, 40).
    const { width, height } = this.gridMap.get(to.gridId)!;
    if (to.x === from.x) line.height = Math.abs(to.y - from.y);
    else line.width = Math.abs(to.x - from.x);
    line.setXY(Math.min(from.x, to.x) + width / 2, Math.min(from.y, to.y) + height / 2);
  }

  /**
   * Goes depth first. Where roads meet, the two checks prevent a second widget or line, but the
   * walk still continues from the known room. The `next` links must therefore not form a loop, or
   * the recursion would not end.
   */
  protected createNextGridsByGridId(gridId: number): void {
    const from = this.gridTreeMap[gridId]!;
    for (const nextId of from.next ?? []) {
      const to = this.gridTreeMap[nextId]!;
      if (!this.gridMap.has(nextId)) this.createGridByInfo(to);
      if (!this.lineMap.get(gridId)?.has(nextId)) this.createGridLineByGrid(from, to);
      this.showGrid(nextId, this.isGridCanShow(this.id, nextId));
      this.showLine(gridId, nextId, this.isGridLineShow(gridId, nextId));
      this.createNextGridsByGridId(nextId);
    }
  }

  // ---- scrolling ----

  /** Sizes the content so that every visible room can be brought to the middle. */
  calculateVisibleGridRect(recentre = true): void {
    const grids = [...this.gridMap.values()].filter(grid => grid.visible);
    // With no visible room, the previous box and content size stay in force.
    if (!grids.length) return;
    const { width, height } = grids[0]!;
    const design = mscreen.designSize;
    const [xs, ys] = [grids.map(grid => grid.x), grids.map(grid => grid.y)];
    const { minX, maxX, minY, maxY, marginX, marginY } = (this.rect = {
      minX: Math.min(...xs),
      maxX: Math.max(...xs) + width,
      minY: Math.min(...ys),
      maxY: Math.max(...ys) + height,
      marginX: design.width / 2 - 2 * width,
      marginY: design.height / 2 - 2 * height,
    });
    // With a view 1000 wide and rooms of 100, `marginX` is 500 - 200 = 300 and `left` is 800.
    // Rooms spanning 0 to 500 then give a content width of 500 + 2 * 800 = 2100.
    const [left, top] = [design.width / 2 + marginX, design.height / 2 + marginY];
    this.moveCtx.setSize(maxX - minX + 2 * left, maxY - minY + 2 * top);
    this.moveCtx.m_groupCtx.setSize(maxX - minX, maxY - minY);
    this.moveCtx.m_groupCtx.setXY(left, top);
    // Rooms and lines keep their graph coordinates; shifting both layers alike puts the leftmost
    // and topmost rooms at the edge of the free space.
    for (const layer of [this.lineLayer, this.gridLayer]) layer.setXY(left - minX, top - minY);
    if (recentre && this.curCenterGridId) this.centerGrid(this.curCenterGridId);
  }

  /** A glide that a touch or another centring stops does not call back. */
  centerGrid(gridId: number, animate = false, done?: Done): void {
    const grid = this.gridMap.get(gridId);
    if (!grid) return mtrace.error('not find gridId!!!', gridId);
    // Set before the glide, so even an interrupted one leaves this room as the target of the next
    // recentring.
    this.curCenterGridId = gridId;
    const { minX, minY, marginX, marginY } = this.rect;
    // The scroll position is the room's centre in the content minus half a view. In the example
    // above, a room at x 200 has its centre at 1050, and 200 - 0 + 50 + 300 = 550 puts it at 500
    // in the view.
    const x = grid.x - minX + grid.width / 2 + marginX;
    const y = grid.y - minY + grid.height / 2 + marginY + this.yOffset;
    const pane = this.gridUI.scrollPane!;
    // The starting point is read once, so each step is a share of the whole way: from 100 to 550,
    // a share of 0.5 gives 325.
    const { posX, posY } = pane;
    const moveBy = (share: number) => {
      pane.posX = posX + (x - posX) * share;
      pane.posY = posY + (y - posY) * share;
    };
    // An older glide must end even when this call jumps, or it would pull the view away again.
    UiTween.killOf(this);
    if (animate) {
      UiTween.to(0, 1, GLIDE_SECONDS)
        .setOwner(this)
        .onUpdate(tween => moveBy(tween.x))
        .onComplete(() => done?.());
      return;
    }
    moveBy(1);
    pane.refresh();
    // Without animation the callback runs before this method returns.
    done?.();
  }

  private stopMotion(): void {
    UiTween.killOf(this);
    // Stops the pane's own movement as well as the glide.
    this.gridUI.scrollPane!.kill();
  }

  // ---- the figure ----

  protected createCompRole(ready?: Done): void {
    // Once loaded, the callback runs at once; during loading it joins the queue, and just the
    // first call creates the figure.
    if (!this.awaitingRole) return ready?.();
    if (ready) this.awaitingRole.push(ready);
    if (this.compRole) return;
    const { m_icon3d, m_icon3dFog } = (this.compRole = WorldQRoleGui.createInstance());
    const loading = new Set([m_icon3d, m_icon3dFog]);
    const loaded = (holder: typeof m_icon3d) => () => {
      holder.visible = false;
      loading.delete(holder);
      // Both the figure and the dust must have loaded before the queue is released.
      if (loading.size) return;
      const waiting = this.awaitingRole ?? [];
      // Cleared before the calls run, so a callback that asks for the figure again is served
      // directly and not queued.
      this.awaitingRole = null;
      for (const call of waiting) call();
    };
    mplayerUtil.setPlayerAni(m_icon3d, 1, loaded(m_icon3d));
    mspineUtil.setSpine(BundleName.Common, DUST, m_icon3dFog, null, false, loaded(m_icon3dFog));
  }

  /**
   * The figure vanishes at once; `done` waits for the end of the dust.
   */
  protected playRoleLeaveAni(done?: Done): void {
    this.createCompRole(() => {
      const role = this.compRole!;
      role.m_icon.visible = role.m_icon3d.visible = false;
      this.playDust('play1', done);
    });
  }

  protected playRoleEnter(gridId: number, done?: Done): void {
    this.createCompRole(() => {
      const role = this.compRole!;
      const box = this.gridMap.get(gridId)?.m_roleCtx;
      // The room is looked up after loading, as it may be gone by then. In that case nothing plays
      // and `done` is not called.
      if (!box) return;
      role.m_icon.visible = role.m_icon3d.visible = true;
      // Adding the figure here also takes it out of the room it stood in.
      box.addChild(role).setXY((box.width - role.width) / 2, (box.height - role.height) / 2);
      // The negative horizontal scale mirrors the figure.
      mplayerUtil.setPlayerAni(role.m_icon3d, FIGURE_SCALE, () => role.m_icon3d.setScale(-FIGURE_SCALE, FIGURE_SCALE));
      this.playDust('play2', () => {
        role.m_icon3dFog.visible = false;
        done?.();
      });
    });
  }

  private playDust(animation: string, done?: Done): void {
    const dust = this.compRole!.m_icon3dFog;
    dust.visible = true;
    dust.content.play(animation);
    // There is one slot for the callback: a new animation replaces the one still waiting, and null
    // clears it.
    dust.content.onComplete = done ?? null;
  }

  // ---- how rooms and lines look ----

  showGrid(gridId: number, visible: boolean): void {
    const grid = this.gridMap.get(gridId);
    if (grid) grid.visible = visible;
  }
  showGridSignIcon(gridId: number, visible: boolean): void {
    const grid = this.gridMap.get(gridId);
    if (grid) grid.m_icon.visible = visible;
  }
  showLine(fromId: number, toId: number, visible: boolean): void {
    const line = this.lineMap.get(fromId)?.get(toId);
    if (line) line.visible = visible;
  }

  /**
   * Like the show methods above, this ignores ids that have no widget.
   */
  protected setGridState(gridId: number, state: WorldGridGui['m_state']['selectedPage']): void {
    const grid = this.gridMap.get(gridId);
    if (grid) grid.m_state.selectedPage = state;
  }
  setGridCanChoose(gridId: number): void {
    this.setGridState(gridId, 'canGo');
  }
  setGridNormal(gridId: number): void {
    this.setGridState(gridId, 'normal');
  }
  setGridSelectCanSkip(gridId: number): void {
    this.setGridState(gridId, 'selCanSkip');
  }
  setGridSelectMust(gridId: number): void {
    this.setGridState(gridId, 'selMust');
  }
  setGridNoWay(gridId: number): void {
    this.setGridState(gridId, 'noWay');
  }
  setGridSelect(gridId: number, done?: Done): void {
    // Changes at once, while the figure may still be loading.
    this.selGridId = gridId;
    this.playRoleEnter(gridId, done);
  }

  /** Shows the sign of the room's first option. */
  updateGridIcon(gridId: number): void {
    const grid = this.gridMap.get(gridId);
    if (!grid) return mtrace.error('not find grid ui!!!', gridId);
    // The old picture is cleared first, so a room that loses its sign does not keep it.
    grid.m_icon.src = '';
    // An empty option list and a `SignID` of 0 both hide the sign.
    const signId = this.getGridCurShowOptList(this.id, gridId)[0]?.SignID;
    const sign = signId ? WorldCfg.getMazeRoomSign(signId) : null;
    grid.m_icon.visible = !!sign;
    if (!sign) return void this.mGridIcon.delete(gridId);
    this.mGridIcon.set(gridId, sign);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, sign.SignIcon, grid.m_icon);
  }

  protected setGridBgIcon(gridId: number): void {
    const grid = this.gridMap.get(gridId)!;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.SceneMap, this.picturesOf(gridId)?.RoomPic, grid.m_iconBg);
  }

  // ---- hooks ----

  protected picturesOf(_gridId: number): Row<'room_picture'> | null {
    return null;
  }
  protected setLineIcon(_fromId: number, _line: UiComponent): void {}
  /**
   * Unless this is overridden, the rooms after the start stay hidden; the same holds for lines and
   * the next hook.
   */
  protected isGridCanShow(_id: number, _gridId: number): boolean {
    return false;
  }
  protected isGridLineShow(_fromId: number, _toId: number): boolean {
    return false;
  }
  protected isGridAllOptOver(_id: number, _gridId: number): boolean {
    return false;
  }
  protected getRoomCfg(_gridId: number): Room | null {
    return null;
  }
  protected getGridCurShowOptList(_id: number, _gridId: number): readonly { SignID: number }[] {
    return [];
  }
  protected onClickGrid(_gridId: number): void {}
}

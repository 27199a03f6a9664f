/*
 * Shows the maze of one travel node, with rooms as buttons and roads stretched between them.
 * build() starts from nothing and replays the finished rooms in order; completing a room creates
 * those that follow it and draws a road to each. The map of rooms makes sure that an id gets one
 * button, and its order of insertion is the order of discovery. Taps go to the callback given to
 * the constructor, and what follows from them is decided there.
 */
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { MAZE_STATE } from '#src/game/features/guide/CommonEventConst';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { TravelMazeItemBtnGui, TravelMazeLineGui, type TravelMazeMapGui } from '#src/gen/gui/Travel';
import type { UiObject } from '#src/uikit';
import { TravelCfg } from '../TravelCfg';

/** Pixels of map beyond the outermost rooms. */
const SPARE = { x: 600, y: 1000 };
/** By this much a road is shorter than the distance between its rooms. */
const ROAD_GAP = 53;
/** A centred room lies this share of the scroll range below the middle. */
const CENTRE_SHIFT = 0.1;
const FADE_SECONDS = 0.25;
const CHESTS = ['jinbaoxiang_fx', 'yinbaoxiang_fx'];
const CHEST_OFFSET = { x: 0, y: -30 };

const fadeIn = (object: UiObject): void => void mtweenUtil.showGuiTweenTo(object, 'alpha', 0, 1, FADE_SECONDS);

/**
 * The button of one room. Its state goes from NORMAL to COMPLETE and has no way back; a rebuilt
 * map makes new rooms instead.
 */
export class MazeRoom {
  readonly node = TravelMazeItemBtnGui.createInstance();
  private state: number = MAZE_STATE.NORMAL;

  constructor(readonly mazeTravelCfg: Row<'maze_travel'>) {
    const [x = 0, y = 0] = mazeTravelCfg.Position;
    // With the pivot as anchor, x and y mean the middle of the room. Centring and the roads rely
    // on that.
    this.node.setPivot(0.5, 0.5, true);
    this.node.setXY(x, y);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.SceneMap, mazeTravelCfg.RoomPic, this.node.m_bg);
  }

  get mazeId(): number {
    return this.mazeTravelCfg.MazeId;
  }
  get isOpen(): boolean {
    return this.state === MAZE_STATE.NORMAL;
  }
  /**
   * A row without an AffairID has no story to play and is the way out of the node.
   */
  get isExit(): boolean {
    return !this.mazeTravelCfg.AffairID;
  }

  playIdle(): void {
    const name = this.mazeTravelCfg.AffairTypeIcon;
    const isChest = CHESTS.includes(name);
    mspineUtil.setSpine(
      BundleName.Travel,
      `spine/${name}/${name}`,
      this.node.m_ani,
      'idle',
      false,
      null,
      isChest ? 0.5 : 1,
      isChest ? CHEST_OFFSET : null,
    );
  }

  /** A marker that has not loaded holds nothing up. Further taps don't begin it anew. */
  playShow(done: () => void): void {
    const figure = this.node.m_ani.content;
    if (!figure.data) return done();
    // A handler that is set means the animation is running. The done of this later call is
    // dropped, not queued.
    if (figure.onComplete) return;
    figure.play('show');
    figure.onComplete = () => {
      // Taken off before done runs, so that the marker can be played again.
      figure.onComplete = null;
      done();
    };
  }

  complete(): void {
    this.state = MAZE_STATE.COMPLETE;
    this.node.m_ani.visible = false;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, 'maze_finish', this.node.m_img);
  }
}

/** The rooms of a node that are revealed so far, and the roads between them. */
export class MazeMap {
  private travelId = 1;
  private readonly rooms = new Map<number, MazeRoom>();
  /** Pairs of room ids, in both orders. */
  private readonly roads = new Set<string>();
  /** Created while the screen was covered. */
  private awaiting: MazeRoom[] = [];

  constructor(
    private readonly view: TravelMazeMapGui,
    private readonly onClick: (room: MazeRoom) => void,
  ) {}

  clear(): void {
    this.view.m_itemView.removeChildren(true);
    this.view.m_lineView.removeChildren(true);
    // The ids must go together with the buttons, or create() would hand out rooms that are already
    // disposed of.
    this.rooms.clear();
    this.roads.clear();
    this.awaiting = [];
  }

  build(travelId: number, completed: readonly number[]): void {
    this.clear();
    this.travelId = travelId;
    const positions = Object.values(TravelCfg.getTravelMazeCfg(travelId) ?? {}).map(row => row.Position);
    // The 0 keeps the size valid for a node without rooms. With the outermost room at x = 900 the
    // layers become 1500 wide.
    const [width, height] = [0, 1].map(axis => Math.max(0, ...positions.map(position => position[axis]!)));
    for (const layer of [this.view.m_bg, this.view.m_lineView, this.view.m_itemView])
      layer.setSize(width! + SPARE.x, height! + SPARE.y);
    // A node that has not been begun shows its first room. Otherwise the finished rooms bring
    // everything back.
    let last = completed.length ? undefined : this.create(TravelCfg.getMazeFirstData(travelId).MazeId);
    for (const mazeId of completed) {
      // create() returns the room if an earlier one has revealed it already. An id without a row
      // leaves last as it was.
      last = this.create(mazeId) ?? last;
      this.complete(mazeId);
    }
    if (last) this.centreOn(last, false);
  }

  roomOf(mazeId: number): MazeRoom | undefined {
    return this.rooms.get(mazeId);
  }

  hasOpenStory(): boolean {
    return [...this.rooms.values()].some(room => room.isOpen && !room.isExit);
  }

  get openExit(): MazeRoom | undefined {
    return [...this.rooms.values()].find(room => room.isExit && room.isOpen);
  }

  /** Marks a room as done and reveals those that follow it. */
  complete(mazeId: number): void {
    const room = this.rooms.get(mazeId);
    room?.complete();
    // The exit has nothing behind it, and an id that is not on the map is passed over.
    if (!room || room.isExit) return;
    for (const nextId of TravelCfg.getTravelMazeNextIdArr(this.travelId, mazeId)) {
      const next = this.create(nextId);
      if (next) this.drawRoad(room, next);
    }
  }

  /** A room's result may have come after its dialogue, while another one was open. */
  completeListed(completed: readonly number[]): void {
    // Rooms that are already done are skipped, so the same list can be given again and again.
    for (const mazeId of completed) if (this.rooms.get(mazeId)?.isOpen) this.complete(mazeId);
  }

  playAwaitingMarkers(): void {
    // The list is emptied as it is read, so each marker is started again once. Rooms completed in
    // the meantime need none.
    for (const room of this.awaiting.splice(0)) if (room.isOpen) room.playIdle();
  }

  centreOn({ node }: MazeRoom, animated: boolean): void {
    const { scrollPane: pane, width, height, m_itemView } = this.view;
    pane!.setPosX(Math.max(0, node.x - width / 2), animated);
    // With an item view 1500 high and a view of 1000 the scroll range is 500, so the pane stops 50
    // short and the room appears 50 below the middle.
    pane!.setPosY(Math.max(0, node.y - height / 2) - CENTRE_SHIFT * (m_itemView.height - height), animated);
  }

  private create(mazeId: number): MazeRoom | undefined {
    const row = TravelCfg.getMazeTravel(this.travelId, mazeId);
    // An existing room is returned as it is, which lets two rooms lead to the same one. Without a
    // row the result is undefined.
    if (!row || this.rooms.has(mazeId)) return this.rooms.get(mazeId);
    const room = new MazeRoom(row);
    this.rooms.set(mazeId, room);
    fadeIn(this.view.m_itemView.addChild(room.node));
    room.playIdle();
    room.node.m_bg.onClick(() => this.onClick(room));
    if (!this.view.onStage) this.awaiting.push(room);
    return room;
  }

  private drawRoad(from: MazeRoom, to: MazeRoom): void {
    // Two rooms may each name the other as the next, but share one road.
    if (this.roads.has(`${from.mazeId}_${to.mazeId}`)) return;
    this.roads.add(`${from.mazeId}_${to.mazeId}`).add(`${to.mazeId}_${from.mazeId}`);
    const [dx, dy] = [to.node.x - from.node.x, to.node.y - from.node.y];
    const road = TravelMazeLineGui.createInstance();
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, from.mazeTravelCfg.RoadPic, road.m_bg);
    // The road starts at the middle of one room and is turned about that point. For a room 200
    // straight below, the width is 147 and the rotation 90.
    road.width = Math.hypot(dx, dy) - ROAD_GAP;
    road.setPivot(0, 0.5, true);
    road.setXY(from.node.x, from.node.y);
    road.rotation = (Math.atan2(dy, dx) * 180) / Math.PI;
    fadeIn(this.view.m_lineView.addChild(road));
  }
}

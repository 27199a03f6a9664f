/*
 * Keeps the travel map's scene in step with the progress held in TravelLogic. initMap rebuilds the
 * markers, boxes and road images when the shown node lies on another map; startTravel then picks a
 * target node, updates the markers, grows the walked road and moves the figure by a straight or
 * curved tween. Table positions pass through toPoint before they are used on the layer. The
 * remembered last target links the walks, as the next stretch of road grows from there. A
 * one-second timer counts the rest and hands over to the main module at the limit.
 */
import type { Point } from '#src/engine';
import { type JTimer, mrandom, mtrace } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { TravelBoxBtnGui, TravelPointGui, TravelSumPointGui, type TravelUIGui } from '#src/gen/gui/Travel';
import type { UiLoader, UiObject, UiTween } from '#src/uikit';
import { TravelCfg } from '../TravelCfg';
import { CHEST_SPINE, mtravelConst } from '../TravelConst';
import { TravelLogic } from '../TravelLogic';
import type { WalkerFigure } from '../TravelType';
import { PointMaterial, TravelUIUtil } from '../TravelUIUtil';
import type { TravelMainViewModule } from './TravelMainViewModule';

const { MAZE_HIDE_ANI_TIME, MONSTER_NAME, PLAYER_ANI_STATUS, REAVEL_IDLE_TIME, TRAVEL_MOVE_TIME } = mtravelConst;
const { SUM_POINT } = mtravelConst.TRAVEL_POINT_TYPE;
const BOX_PREVIEW = { width: 460, height: 380 };
/** Below its upper edge. A box stands on its node: before the buildings behind it, and behind a figure there. */
const BOX_FOOT = 43;

type Node = Row<'travel'>;

/** The table's y points up; the layer's points down. */
export const toPoint = ([x = 0, y = 0]: readonly number[]): Point => ({ x: Math.abs(x), y: Math.abs(y) });

/**
 * Gives undefined when the table or the id is missing, so callers can ask for id - 1 on a first
 * node and test the result.
 */
const nodeOf = (travelId: number): Node | undefined => TravelCfg.getTravelCfg()?.[travelId];
/**
 * Compares without tolerance: a figure one pixel off counts as standing elsewhere.
 */
const standsOn = (figure: UiObject, { x, y }: Point): boolean => figure.x === x && figure.y === y;

/** Draws the road of one map with its markers and boxes, walks the player along it, and counts the time at rest. */
export class TravelModel {
  /**
   * Keyed by TravelID, for the drawn map only. Either half can be absent: a box needs a RewardID,
   * and a passed summary marker is taken out again.
   */
  private readonly travelUI = new Map<number, { pointNode?: UiObject; boxNode?: TravelBoxBtnGui }>();
  /** The map that is drawn. */
  private currentSection: number | null = null;
  /** The target of the last walk. */
  private oldData: Node | null = null;
  /**
   * The tween of the current segment only; a curved walk replaces it for each segment.
   */
  private walk: UiTween | null = null;
  private _nEnterhangUpSecs = 0;
  private _oEnterHangUpTimer: JTimer | null = null;

  constructor(
    private readonly lineCtx: TravelUIGui,
    private readonly mainModule: TravelMainViewModule,
  ) {
    lineCtx.visible = true;
  }

  // ---- markers and boxes ----

  initMap(): void {
    // The first call draws the map but leaves the figure where it is, because currentSection is
    // still null; a later change of map also places the figure.
    const node = nodeOf(TravelLogic.instance.getShowTravelId());
    if (node && node.TravelMap !== this.currentSection) this.resetMap(node, this.currentSection !== null);
    // Needed without a redraw too, as rewardBoxList can change while the map stays the same.
    this.updateMapBox();
  }

  private resetMap(shown: Node, placesFigure: boolean): void {
    // The old scene goes first, and travelUI with it: createItem takes an entry that is still
    // there for a drawn marker and would make no new one.
    this.lineCtx.m_boxView.removeChildren(true);
    this.mainModule.removeItemByName(MONSTER_NAME.BOX_BTN);
    this.travelUI.clear();
    this.currentSection = shown.TravelMap;
    const nodes = TravelCfg.getTravelPointFormMapId(shown.TravelMap) ?? [];
    // Summary points appear only in the shown node's chapter and not before that node. With node
    // 12 of Section 2 shown, a summary point at 15 in Section 2 is drawn, but not one at 10 or one
    // in Section 3.
    const drawn = nodes.filter(
      node => node.TravelType !== SUM_POINT || (node.TravelID >= shown.TravelID && node.Section === shown.Section),
    );
    for (const node of drawn) this.createItem(node);
    if (placesFigure) {
      // Scatters the figure around the map's first node. The offset is added in table coordinates,
      // before toPoint drops the signs: a y of -300 with an offset of -20 becomes 320, lower on
      // the layer.
      const [x = 0, y = 0] = nodes[0]!.Position1;
      this.updatePlayerGuiPosition([x + mrandom.getRandomNum(-50, 50), y + mrandom.getRandomNum(-30, 0)]);
    }
    // Both roads start at the first drawn node, so the map must have at least one. The full road
    // runs to the last drawn node, the white one to the shown node.
    this.updateLineLoader(this.lineCtx.m_line, drawn[0]!, drawn.at(-1)!);
    this.updateLineLoader(this.lineCtx.m_whiteLine, drawn[0]!, shown);
  }

  /**
   * Makes a marker and box only where the entry holds none, so it can be called again for a node
   * that is already drawn.
   */
  private createItem(node: Node): UiObject {
    const entry = this.travelUI.get(node.TravelID) ?? {};
    this.travelUI.set(node.TravelID, entry);
    if (node.RewardID) entry.boxNode ??= this.createBoxBtn(node);
    return (entry.pointNode ??= this.createPointItem(node));
  }

  private createPointItem(node: Node): UiObject {
    const isSummary = node.TravelType === SUM_POINT;
    const marker = (isSummary ? TravelSumPointGui : TravelPointGui).createInstance();
    const { x, y } = toPoint(node.Position1);
    marker.name = isSummary ? MONSTER_NAME.MAZE_TRAVEL_SUM_POINT : MONSTER_NAME.MAZE_TRAVEL_POINT;
    marker.setPivot(0.5, 0.5, true);
    marker.setXY(x, y);
    return this.lineCtx.m_boxView.addChild(marker);
  }

  private createBoxBtn(node: Node): TravelBoxBtnGui {
    const box = TravelBoxBtnGui.createInstance();
    const { x, y } = toPoint(node.Position1);
    box.name = MONSTER_NAME.BOX_BTN;
    // The pivot is a share of the height, so the pixel distance is divided: a box 86 high gets 43
    // / 86 = 0.5.
    box.setPivot(0.5, BOX_FOOT / box.height, true);
    // One pixel less than the y of a figure on this node, which keeps the box behind it.
    box.setXY(x, y - 1);
    // Boxes of passed nodes start hidden, and updateMapBox brings back those still waiting. With
    // overTravelId 7, the box of node 7 is hidden and that of node 8 is visible.
    box.visible = node.TravelID > TravelLogic.instance.getTravelProgress().overTravelId;
    box.onClick(() => muiUtil.showRewardPreview(node.RewardID, BOX_PREVIEW));
    this.mainModule.guiComp.m_playerView.addChild(box);
    mspineUtil.setSpine(BundleName.Travel, CHEST_SPINE, box.m_3dIcon, 'idle', true, null, 0.3);
    return box;
  }

  /** Shows the boxes that wait to be opened. */
  updateMapBox(): void {
    for (const travelId of TravelLogic.instance.mazeData.rewardBoxList) this.setBoxVisible(travelId, true);
  }

  /** The box of this node was opened. */
  onUpdateBtn(travelId: number): void {
    this.setBoxVisible(travelId, false);
  }

  /**
   * Ids without a box on the drawn map are ignored; rewardBoxList is not filtered by map before it
   * gets here.
   */
  private setBoxVisible(travelId: number, flag: boolean): void {
    const box = this.travelUI.get(travelId)?.boxNode;
    if (box) box.visible = flag;
  }

  /** A new chapter's markers fade in; a summary marker fades out once it is passed. */
  private updateItem(target: Node): void {
    const before = nodeOf(target.TravelID - 1);
    if (!before) return void this.createItem(target);
    if (before.Section !== target.Section) this.createSectionItem(target.Section);
    const entry = this.travelUI.get(before.TravelID);
    const marker = entry?.pointNode;
    if (before.TravelType !== SUM_POINT || !marker) return;
    // Cleared at once rather than when the fade ends, so another call meanwhile cannot fade and
    // dispose the same marker twice.
    entry.pointNode = undefined;
    fade(marker, 1, 0, () => marker.dispose());
  }

  private createSectionItem(section: number): void {
    // On the same map resetMap has already drawn the ordinary markers, so createItem returns
    // those; the summary markers it left out are made here.
    for (const node of TravelCfg.getTravelCfgSections(section) ?? []) fade(this.createItem(node), 0, 1);
  }

  /** A box keeps its visibility, and starts to hop. */
  showNodeAni(object: UiObject): void {
    if (object instanceof TravelBoxBtnGui)
      return fade(object, 0, 1, () => object.m_boxBtnAni.play({ times: -1, delay: 1 }));
    // Has to be set as well as the alpha, because hideNodeAni leaves such an object invisible.
    object.visible = true;
    fade(object, 0, 1);
  }

  hideNodeAni(object: UiObject): void {
    // A box ends at alpha 0 with its visible flag untouched, since that flag records whether the
    // box is to be seen at all.
    fade(object, 1, 0, () => void (object instanceof TravelBoxBtnGui || (object.visible = false)));
  }

  showBoxAndItemsAni(): void {
    for (const layer of [this.mainModule.guiComp.m_boxView, this.lineCtx.m_boxView])
      for (const child of layer.children) this.showNodeAni(child);
  }

  // ---- the road ----

  updateLine({ RoadPic }: Node): void {
    // Road images come in pairs: the plain name is the walked road, the same name with a 2 added
    // is the full one.
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Travel, RoadPic, this.lineCtx.m_whiteLine);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Travel, `${RoadPic}2`, this.lineCtx.m_line);
  }

  showBgLine(flag: boolean): void {
    this.lineCtx.m_line.visible = flag;
  }

  showPassLine(flag: boolean): void {
    this.lineCtx.m_whiteLine.visible = flag;
  }

  setWhiteLineOright(): void {
    TravelUIUtil.setPointEff(this.lineCtx.m_whiteLine.sprite, 0, 0, 0, 0);
  }

  /** Lets the walked road grow from the last target to this node. */
  showPassLineAni(travelId: number, seconds: number = TRAVEL_MOVE_TIME): void {
    const node = nodeOf(travelId);
    if (!node) return;
    // Growth starts at the last target only if that is on the same map; a position from another
    // map has no meaning on this road, so it starts at the origin instead.
    const start = this.oldData?.TravelMap === node.TravelMap ? this.shareOf(this.oldData) : { x: 0, y: 0 };
    const end = this.shareOf(node);
    TravelUIUtil.setPointAni(this.lineCtx.m_whiteLine.sprite, start.x, start.y, end.x, end.y, seconds);
  }

  private updateLineLoader(road: UiLoader, from: Node, to: Node): void {
    const [start, end] = [this.shareOf(from), this.shareOf(to)];
    PointMaterial.of(road.sprite).set({
      startX: start.x,
      startY: start.y,
      endX: end.x,
      endY: end.y,
      aniType: 1,
      grown: 1,
    });
  }

  private shareOf(node: Node): Point {
    // Turns a position into fractions of the layer: table point (300, -400) on a layer 600 wide
    // and 1600 high gives 0.5 and 0.25.
    const { x, y } = toPoint(node.Position1);
    return { x: x / this.lineCtx.width, y: y / this.lineCtx.height };
  }

  // ---- the walk ----

  get isWalking(): boolean {
    return !!this.walk?.running;
  }

  /** Walks to the current node, or to the one before it while that one's box waits. */
  startTravel(onArrival: () => void): void {
    const { mazeData, selfPlayerModel } = TravelLogic.instance;
    const hasBox = mazeData.rewardBoxList.length > 0;
    this.stopEnterHangUpCd();
    // While a box waits the rest count begins anew; otherwise it stays stopped for the walk.
    if (hasBox) this.startEnterHangUpCd();
    // With traveId 8 and a waiting box the target is node 7; without a box it is node 8.
    const target = nodeOf(mazeData.traveId - (hasBox ? 1 : 0));
    const figure = selfPlayerModel?.node;
    // On this path onArrival is not called and oldData stays as it was, though the rest count has
    // already been stopped or restarted.
    if (!target || !figure) return mtrace.error('TravelLogic.instance.mazeData err');
    figure.stopAllCustomActions();
    this.updateItem(target);
    const { oldData } = this;
    const arrive = () => {
      // Puts the figure exactly on the node, which the strict test in standsOn relies on at the
      // next start.
      this.updatePlayerGuiPosition(target.Position1);
      figure.updatePlayerAni(PLAYER_ANI_STATUS.IDLE);
      onArrival();
    };
    const isThere = standsOn(figure, toPoint(target.Position1));
    // Must run before oldData is replaced, because showPassLineAni reads it as the start of the
    // growth. The first walk and a repeated target grow nothing.
    if (!isThere && oldData && oldData !== target) this.showPassLineAni(target.TravelID);
    this.oldData = target;
    const before = nodeOf(target.TravelID - 1);
    // The curve is taken only from the previous node's exact point, where its control points
    // begin; from elsewhere the figure goes straight.
    if (isThere) arrive();
    else if (before && target.Position3.length && standsOn(figure, toPoint(before.Position1)))
      this.startBezier(figure, target, arrive);
    else this.showLinearAni(figure, toPoint(target.Position1), arrive);
  }

  private showLinearAni(figure: WalkerFigure, end: Point, done: () => void): void {
    const { x, y } = figure;
    // The vector points from the end back to the start: a walk from (100, 50) to (160, 50) passes
    // (-60, 0).
    figure.updatePlayerAni(PLAYER_ANI_STATUS.RUN, { x: x - end.x, y: y - end.y });
    this.walk = mtweenUtil.showGuiTweenTo2(figure, figure.setXY, x, y, end.x, end.y, TRAVEL_MOVE_TIME, done);
  }

  /** `Position3` has a control point for each segment, `Position2` the points between the segments. */
  private startBezier(figure: WalkerFigure, target: Node, done: () => void, segment = 0): void {
    // With two control points and one point in Position2, segment 0 ends at that point and segment
    // 1, finding none, ends at Position1. Each segment takes a full TRAVEL_MOVE_TIME and starts
    // the next when done.
    const end = toPoint(target.Position2[segment] ?? target.Position1);
    const isLast = segment === target.Position3.length - 1;
    this.showBezierAni(figure, toPoint(target.Position3[segment]!), end, () =>
      isLast ? done() : this.startBezier(figure, target, done, segment + 1),
    );
  }

  /** A cubic curve whose first control point is its start. */
  private showBezierAni(figure: WalkerFigure, control: Point, end: Point, done: () => void): void {
    // Copied, because the figure's own x and y change with every step of the tween.
    const start = { x: figure.x, y: figure.y };
    // The first two cubic terms share the start point and fold into one. At t = 0.5 the weights
    // are 0.5 for the start, 0.375 for the control point and 0.125 for the end, which add up to 1.
    const at = (axis: 'x' | 'y', t: number) =>
      (1 - t) ** 2 * (1 + 2 * t) * start[axis] + 3 * (1 - t) * t * t * control[axis] + t ** 3 * end[axis];
    figure.updatePlayerAni(PLAYER_ANI_STATUS.RUN, { x: start.x - end.x, y: start.y - end.y });
    this.walk = mtweenUtil.showGuiTweenTo(
      figure,
      (t: number) => figure.setXY(at('x', t), at('y', t)),
      0,
      1,
      TRAVEL_MOVE_TIME,
      done,
    );
  }

  private updatePlayerGuiPosition(position: readonly number[]): void {
    const { x, y } = toPoint(position);
    TravelLogic.instance.selfPlayerModel?.node.setXY(x, y);
  }

  // ---- the time at rest ----

  startEnterHangUpCd(): void {
    // Stopping first keeps a repeated start from leaving two timers running, and sets the count
    // back to zero.
    this.stopEnterHangUpCd();
    this._oEnterHangUpTimer = this.mainModule.timer.schedule(this, 1, () => this._hangUpCdUpdate());
  }

  stopEnterHangUpCd(): void {
    this._oEnterHangUpTimer?.stop();
    this._oEnterHangUpTimer = null;
    this._nEnterhangUpSecs = 0;
  }

  private _hangUpCdUpdate(): void {
    if (++this._nEnterhangUpSecs < REAVEL_IDLE_TIME) return;
    // Stopped before the handover, so one start leads to at most one call of setStartHangUp.
    this.stopEnterHangUpCd();
    this.mainModule.setStartHangUp();
  }
}

function fade(object: UiObject, from: number, to: number, done?: () => void): void {
  mtweenUtil.showGuiTweenTo(object, 'alpha', from, to, MAZE_HIDE_ANI_TIME, done);
}

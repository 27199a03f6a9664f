/*
 * Keeps one record for each region that has both a configuration row and a button on the map, and
 * redraws parts of it from WorldLogic by region id. Redrawing hides all rows of figures and then
 * fills those of unlocked regions, while earnings, red dots and practice rows can also be
 * refreshed singly. One pointer and one cloud transition are shared by all regions, so each use
 * must first settle the one before. Maze icons live in a layer of their own and are rebuilt as a
 * whole. The clock just sends a request; the redraw follows from the reply, through the module
 * that owns the screen.
 */
import type { Point } from '#src/engine';
import { countDown, fClass, JTimer, mmodule, mstring, mtrace } from '#src/framework';
import {
  type WorldMapBuild13Gui,
  type WorldMapBuildGui,
  type WorldMapBuildNameGui,
  WorldTipsClickUnlockGui,
} from '#src/gen/gui/SceneMap';
import { type WorldMapLayerGui, WorldMazeIconInWorldGui } from '#src/gen/gui/World';
import type { LangTable } from '#src/gen/lang';
import type { MazeInfo } from '#src/gen/messages';
import type { UiObject } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { WorldCfg } from '../../WorldCfg';
import { mworldConst } from '../../WorldConst';
import { WorldLogic } from '../../WorldLogic';
import { mworldProto } from '../../WorldProto';
import { mworldUtil } from '../../WorldUtil';

const { PROGRESS, RND_EVT_NUM, PRATICE } = mworldConst.EXT_INFO_ID;
/** Between two requests for the world's state. */
const REFRESH_SECONDS = 15;

interface Region {
  /** Typed as the variant whose members all variants share. */
  button: WorldMapBuild13Gui;
  cfg: Row<'world_map'>;
  /**
   * Undefined where the layer has no such child; the pointer then falls back on the button.
   */
  cloud: UiObject | undefined;
  /** The `EXT_INFO_ID` of each of its rows of figures. */
  infoKinds?: number[];
}

/** Draws the regions of the world map with their clouds, badges and mazes, and keeps the map's clock. */
@fClass('WorldMapModel')
export class WorldMapModel {
  private schedule: JTimer | null = null;

  private readonly regionLayer: WorldMapBuildGui;
  /**
   * The region layer's position, copied once at construction. Moving that layer later would not
   * move the mazes with it.
   */
  private readonly mazeOffset: Point;
  /**
   * Keyed by MapID. Ids without a button are absent, so each method here tolerates a failed
   * lookup.
   */
  private readonly regions = new Map<number, Region>();
  private readonly mazeIcons = new Map<number, WorldMazeIconInWorldGui>();
  private tip: WorldTipsClickUnlockGui | null = null;
  /** Ends the parting of the cloud that is fading now. */
  private finishParting: (() => void) | null = null;

  constructor(
    private readonly mapLayer: WorldMapLayerGui,
    private readonly binder: { readonly mLang: LangTable['WORLD'] },
  ) {
    const { m_mapNode, m_mazeIconLayer } = mapLayer.m_mapCtx;
    this.regionLayer = m_mapNode.m_mapBuilds;
    this.mazeOffset = { x: this.regionLayer.x, y: this.regionLayer.y };
    // The empty parts of this layer must let touches through to what lies beneath.
    m_mazeIconLayer.opaque = false;
    // A MapType above 0 gets no region: 0 is kept, 1 is skipped.
    for (const cfg of Object.values(WorldCfg.getWorldMapCfg() ?? {})) if (cfg.MapType <= 0) this.addRegion(cfg);
  }

  private addRegion(cfg: Row<'world_map'>): void {
    const mapId = cfg.MapID;
    const button = this.regionLayer.getChild(`build${mapId}`) as WorldMapBuild13Gui | undefined;
    if (!button) return;
    const region: Region = { button, cfg, cloud: this.regionLayer.getChild(`buildCloud${mapId}`) };
    this.regions.set(mapId, region);
    // A waiting region is tapped through its cloud, so the cloud must not take the touch.
    if (region.cloud) region.cloud.touchable = false;
    // Reads infoKinds when a row is drawn, so the kinds must be set before numItems makes the list
    // draw.
    button.m_listInfo.itemRenderer = (i, row) => mworldUtil.initExtInfoById(mapId, null, region.infoKinds![i]!, row);
    button.m_compTreasure.visible = false;
    button.m_compTreasure.onClick(event => {
      // The badge sits inside the region's button. Without this, one tap would open the earnings
      // and also count as a tap on the region.
      event.stop();
      mmodule.showGuiModule(ModuleName.WorldBuildEarnModule, { mapId });
    });
    button.onClick(() => this.onClickRegion(mapId));
    this.updateMapRedDot(mapId);
  }

  /**
   * A region that waits for its tap sends the unlock request and opens nothing yet; an unlocked
   * one opens its buildings; for the rest no screen opens here.
   */
  private onClickRegion(mapId: number): void {
    const world = WorldLogic.instance;
    if (world.getFirstUnlockMap().map[mapId]) mworldProto.toUnlockMapReq(mapId);
    else if (world.isMapUnlock(mapId, true)) mmodule.showGuiModule(ModuleName.WorldBuildModule, { mapId });
  }

  // ---- regions ----

  drawRegions(): void {
    // This hides all the rows of figures and the next call shows those of unlocked regions.
    // Swapped, none would remain visible.
    this.initMapIcon();
    this.updateAllPractice_Pro_Evt();
  }

  initMapIcon(): void {
    for (const [mapId, { button, cloud }] of this.regions) {
      // Showing a list again later does not make it touchable, so its rows leave taps to the
      // region's button.
      button.m_listInfo.touchable = button.m_listInfo.visible = false;
      this.updateMapEarn(mapId);
      this.updateMapPractice(mapId);
      this.updateMapRedDot(mapId);
      if (cloud) cloud.visible = !WorldLogic.instance.isMapUnlock(mapId);
    }
    this.pointAtWaiting();
  }

  updateAllPractice_Pro_Evt(): void {
    for (const mapId of WorldLogic.instance.getAllUnlockMapInfo().list) this.updateMapItemPractice_Pro_Evt(mapId);
  }

  updateMapItemPractice_Pro_Evt(mapId: number): void {
    const [region, record] = [this.regions.get(mapId), WorldLogic.instance.getUnlockMap(mapId)];
    if (!region || !record) return;
    const list = region.button.m_listInfo;
    // The practice row is there from the first practice room on: practiceRoomNum 0 gives two rows,
    // 1 gives three.
    region.infoKinds = record.practiceRoomNum >= 1 ? [PROGRESS, RND_EVT_NUM, PRATICE] : [PROGRESS, RND_EVT_NUM];
    list.visible = true;
    list.numItems = region.infoKinds.length;
    list.resizeToFit();
    // Centres the list once its size is settled: a button 200 wide and a list 140 wide give x =
    // 30.
    list.x = (region.button.width - list.width) / 2;
  }

  updateMapPractice(mapId: number): void {
    const region = this.regions.get(mapId);
    // Skips regions whose figures have not been drawn yet and those without a practice row.
    if (region?.infoKinds?.includes(PRATICE))
      mlist.updateListByData(PRATICE, region.infoKinds, region.button.m_listInfo);
  }

  updateMapEarn(mapId: number): void {
    const badge = this.regions.get(mapId)?.button.m_compTreasure;
    if (!badge) return;
    const { hasEarn, hasOneFull } = WorldLogic.instance.getTreasureEarnByMapId(mapId);
    badge.visible = hasEarn;
    badge.m_ctrlFull.selectedPage = yesNo(hasOneFull);
  }

  updateMapRedDot(mapId: number): void {
    const name = this.regions.get(mapId)?.button.getChild('title') as WorldMapBuildNameGui | undefined;
    if (name) name.m_isRedDot.selectedPage = yesNo(WorldLogic.instance.mapRedDot(mapId));
  }

  // ---- unlocking ----

  /** Points at the first region that waits for its tap, and gives its id. */
  private pointAtWaiting(): number | undefined {
    // An empty list leaves mapId undefined. The comparison below tests for that and not for
    // falsiness, so an id of 0 would still count.
    const [mapId] = WorldLogic.instance.getFirstUnlockMap().list;
    // Hidden first, so the pointer does not linger once nothing waits.
    if (this.tip) this.tip.visible = false;
    if (mapId !== undefined) this.showMapUnlockTip(mapId);
    return mapId;
  }

  /** Also scrolls there. False if none waits. */
  updateFirstUnlock(animated = false): boolean {
    const mapId = this.pointAtWaiting();
    if (mapId !== undefined) this.scrollMapCenter(mapId, animated);
    return mapId !== undefined;
  }

  showMapUnlockTip(mapId: number): void {
    const region = this.regions.get(mapId);
    if (!region) return;
    // Made at first need and then moved from region to region.
    const tip = (this.tip ??= this.createTip());
    const { x, y, width, height } = region.cloud ?? region.button;
    tip.visible = true;
    tip.m_tit.text = mstring.replaceString(this.binder.mLang.TIP_UNLOCK, region.cfg.MapName);
    // Centred across the cloud, with its top at half height. A cloud at x 100, y 50, sized 200 by
    // 120, puts a tip 80 wide at 160, 110.
    tip.setXY(x + (width - tip.width) / 2, y + height / 2);
  }

  private createTip(): WorldTipsClickUnlockGui {
    // A child of the region layer, so it shares the coordinates of the clouds and buttons it
    // points at.
    const tip = this.regionLayer.addChild(WorldTipsClickUnlockGui.createInstance());
    // The hand lies over the very spot to be tapped and must let the tap through.
    tip.touchable = false;
    mspineUtil.setSpine(BundleName.Guide, 'skeleton', tip.m_icon3d, 'hand_texiao');
    return tip;
  }

  playMapIconCloudAni(mapId: number, done?: () => void): void {
    const cloud = this.regions.get(mapId)?.cloud;
    // Without a cloud nothing is played and done is not called.
    if (!cloud) return mtrace.error('mapIcon cloud ani not find map cloud!!!', mapId);
    const parting = this.regionLayer.m_transCloud;
    if (this.tip) this.tip.visible = false;
    // All clouds share one transition, so the one before must not be left half faded.
    parting.stop(false);
    // Ends the earlier parting by hand: its cloud disappears at once and its done still runs.
    this.finishParting?.();
    this.finishParting = () => {
      // Cleared before done runs, so a callback that starts another parting does not finish this
      // one twice or have its own entry wiped.
      this.finishParting = null;
      cloud.visible = false;
      done?.();
    };
    // Both labels must move to the new cloud, or part of the animation would still act on the
    // previous one.
    parting.setTarget('alphaStart', cloud);
    parting.setTarget('scaleStart', cloud);
    parting.play({ done: this.finishParting });
    AudioLogic.instance.playById(SoundId.TRANSITION);
  }

  // ---- scrolling ----

  get posX(): number {
    return this.mapLayer.scrollPane!.posX;
  }

  /** Gives the position that the map has then. */
  scrollToUnlockMaxPriority(): number {
    // A region waiting for its tap goes before the unlocked one of highest priority. Neither
    // scroll is animated, so the position returned is the final one. With no region at all the map
    // stays put.
    if (!this.updateFirstUnlock()) this.scrollMapCenter(WorldLogic.instance.getMapUnlockPriorityMax()?.MapID ?? 0);
    return this.posX;
  }

  /** Brings the region's right edge to the middle of the view. */
  scrollMapCenter(mapId: number, animated = false): void {
    const button = this.regions.get(mapId)?.button;
    const pane = this.mapLayer.scrollPane!;
    // A button at x 900, 200 wide, in a view of 640 gives 900 + 200 - 320 = 780.
    if (button) pane.setPosX(button.x + button.width - pane.viewWidth / 2, animated);
  }

  /**
   * Goes to the maze's region, not to the icon itself.
   */
  scrollToMaze(mapId: number, animated = true): void {
    this.scrollMapCenter(mapId, animated);
  }

  onMapScrollEnd(): void {
    this.mapLayer.m_mapCtx.touchable = true;
  }

  // ---- mazes ----

  removeAllMazeIcon(): void {
    // The lookup and the layer are emptied together, so neither keeps icons that the other has
    // lost.
    this.mazeIcons.clear();
    this.mapLayer.m_mapCtx.m_mazeIconLayer.removeChildren(true);
  }

  initMazeIcons(): void {
    this.removeAllMazeIcon();
    for (const maze of WorldMazeLogic.instance.getMazeList()) this.addMazeIcon(maze);
  }

  private addMazeIcon(mazeInfo: MazeInfo): void {
    const { mapId, mazeId } = mazeInfo;
    const region = this.regions.get(mapId);
    if (!region) return;
    const icon = this.mapLayer.m_mapCtx.m_mazeIconLayer.addChild(WorldMazeIconInWorldGui.createInstance());
    const isHigh = WorldCfg.isHighMaze(mazeId);
    // High mazes and the others have separate places in a region; a missing coordinate counts as
    // 0.
    const [x = 0, y = 0] = isHigh ? region.cfg.MazePos1 : region.cfg.MazePos2;
    const maze = WorldCfg.getMaze(mazeId);
    this.mazeIcons.set(mazeId, icon);
    icon.m_highState.selectedPage = yesNo(isHigh);
    // The button's position is relative to the region layer, but the icon hangs in another one, so
    // that layer's offset is added: 500 + 40 + 20 = 560.
    icon.setXY(region.button.x + x + this.mazeOffset.x, region.button.y + y + this.mazeOffset.y);
    // Without a configuration row the name stays empty and the icon keeps its default picture.
    icon.m_lblName.text = icon.m_lblNameHight.text = maze?.MazeName ?? '';
    if (maze) icon.icon = `ui://${PkgBundleName.World}/${maze.MazeIcon}`;
    icon.onClick(() => {
      if (!WorldLogic.instance.isMapUnlock(mapId, true)) return;
      if (mazeId > 0) mmodule.showGuiModule(ModuleName.WorldMazeEnterTipModule, { mapId, mazeId });
      else mtrace.error('mazeId not correct!!!', mazeId);
    });
    // The time and its background are shown just while time remains; at 0 or below both are
    // hidden.
    icon.m_lblTime.visible = icon.m_iconTimeBg.visible = mazeInfo.diffTime > 0;
    countDown(icon.m_lblTime, mazeInfo.diffTime);
  }

  // ---- the clock ----

  startEarnSchedule(): void {
    // Keeps at most one timer alive, however often the screen is refreshed.
    this.stopEarnSchedule();
    this.schedule = JTimer.schedule(this, REFRESH_SECONDS, mworldProto.worldInfoReq);
  }

  /**
   * Harmless when nothing runs, so the several hide and dispose hooks may each call it.
   */
  stopEarnSchedule(): void {
    this.schedule?.stop();
    this.schedule = null;
  }
}

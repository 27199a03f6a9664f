/*
 * Shows the inside of one building and keeps it in step with the server. The module asks for the
 * building's state on opening; the binder's `update` makes two empty models, one for the rooms and
 * one for the options, and the reply fills them in `onBuildInfo`. From then on world events redraw
 * only what they touch. The two models find each other through the binder, so its fields must hold
 * the pair that belongs to the open building. Earnings and the jewellery box share one list, with
 * the box in the last row.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { type WorldBuildBuffIconGui, WorldBuildRoomUIGui } from '#src/gen/gui/World';
import type {
  DivineLandAffairSC,
  DivineLandBuildInfoSC,
  DivineLandMapInfoSC,
  JewelleryBoxInfo,
  PickJewelleryBoxSC,
} from '#src/gen/messages';
import { WorldModuleBase } from '#src/game/bases/world/WorldModuleBase';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { TreasureEquipCfg } from '#src/game/features/treasure/TreasureEquipCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { WorldCfg } from '../../WorldCfg';
import { mworldConst } from '../../WorldConst';
import { mworldEvent } from '../../WorldEvent';
import { WorldLogic } from '../../WorldLogic';
import { mworldProto } from '../../WorldProto';
import { drawRate, drawTreasure } from '../earnings/drawEarning';
import { WorldGridLayerModel } from './WorldGridLayerModel';
import { WorldOptLayerModel } from './WorldOptLayerModel';

const { BUILD_TYPE, TAX_ENTRY } = mworldConst;
/** For this long the view shows the room of a jewellery box. */
const BOX_GLANCE_SECONDS = 1;

/** The inside of a building: its rooms, what can be done in them, and what it earns. */
@fClass('WorldBuildRoomModule')
export class WorldBuildRoomModule extends WorldModuleBase<WorldBuildRoomUIGui, OpenData<'WorldBuildRoomModule'>> {
  override guiCls = WorldBuildRoomUIGui;
  override binderCls = WorldBuildRoomBinder;

  protected override beforeShow(): void {
    const { mapId, buildId } = this.moduleData;
    // Paired with `setRenderComplete` in the binder's `onBuildInfo`, which is reached only once
    // the info of this building has come.
    this.setRenderNotStart();
    super.beforeShow();
    mworldProto.buildInfoReq(mapId, buildId);
    WorldLogic.instance.delWorldBuildProgressData(mapId, buildId);
    playMusic();
  }

  protected override onBeVisible(): void {
    super.onBeVisible();
    playMusic();
  }
}

const playMusic = (): void => AudioLogic.instance.playById(SoundId.BGM_MAZE, true, true);

@fClass('WorldBuildRoomBinder')
export class WorldBuildRoomBinder extends FViewBinder<WorldBuildRoomModule> {
  /**
   * Both models are replaced on each `update`. A callback that may outlive the building has to
   * compare the model it captured with this field, as `checkTreasure` does.
   */
  gridModel!: WorldGridLayerModel;
  optModel!: WorldOptLayerModel;
  private _buildCfg!: Row<'world_build'>;
  /**
   * One row of the list per id, in this order. The box takes the row after the last id, so reading
   * this array at that index gives undefined, which is how the box is told from an earning.
   */
  private _aProftIds: readonly number[] = [];
  /**
   * Set by `drawEarnings` together with the ids, since the row count is worked out from both.
   */
  private _oJewelleryBoxInfo: JewelleryBoxInfo | null = null;
  /** A day has begun, and the region's new buildings are not known yet. */
  private isNewDay = false;

  override initViews(): void {
    // With two ids and a box there are three rows: rows 0 and 1 find an id, and row 2 finds
    // undefined and is drawn as the box. The assertion on the box holds because the extra row is
    // only counted when there is one.
    this.guiComp.m_listProfits.itemRenderer = (i, row) => {
      const profitId = this._aProftIds[i];
      row.m_hasName.selectedPage = 'no';
      row.m_showIcon.selectedPage = yesNo(profitId);
      if (profitId) this.drawProfit(row, profitId);
      else this.drawBox(row, this._oJewelleryBoxInfo!);
    };
  }

  override addEvents(): void {
    const { m_btnLeave, m_btnDiscuss, m_listProfits } = this.guiComp;
    const world = WorldLogic.instance;
    this.module.leaveBy(m_btnLeave);
    m_btnDiscuss.onClick(() => {
      const { BuildID, BuildName } = this._buildCfg;
      DisscussLogic.instance.showDisscuss(BuildID, BuildName, mdisscussConst.DISSCUSS_FUNCTION_ID.BUNDLE);
    });
    m_listProfits.onClickItem(i => this.openDetail(this._aProftIds[i]));
    // Only remembers the new day. Whether the building is still here can be told once the map info
    // has come, so `onMapInfo` does the work.
    this.listen(DayDataUpLogic.instance, mcommonEvent.DAY_DATA_REFRESH, () => void (this.isNewDay = true));
    this.listen(world, mworldEvent.WORLD_MAP_INFO, this.onMapInfo);
    this.listen(world, mworldEvent.WORLD_BUILD_INFO, this.onBuildInfo);
    this.listen(world, mworldEvent.WORLD_UNLOCK_ROOM, ({ buildId, roomId }) => {
      if (buildId === this.moduleData.buildId) this.gridModel.gridUnlock(roomId);
    });
    this.listen(world, mworldEvent.WORLD_EVENT, this.onEvent);
    this.listen(world, mworldEvent.UPDATE_NPC_RED_DOT, this.updateBuildRedDot);
    this.listen(world, mworldEvent.WORLD_EVENT_JEWELLERY_BOX, this.onJewelleryBox);
    // Redraws the list without moving the view; the glance at the box comes only through
    // `checkTreasure`.
    this.listen(world, mworldEvent.UPDATE_BUILD_EARN, this.drawEarnings);
  }

  override update({ mapId, buildId }: OpenData<'WorldBuildRoomModule'>): void {
    const { m_gridLayer, m_optLayer, m_iconBg, m_iconMask, m_lblTit, m_hasTreasure, m_btnLeave } = this.guiComp;
    const resourceId = WorldCfg.getWorldMapCfg(mapId)!.MapPicture;
    const scene = WorldCfg.getWorldResourceCfg(resourceId)!.ResourceIndex;
    // On the first call there is no model yet. Later the old one has to be disposed here, before
    // the assignment below drops the reference to it.
    this.gridModel?.dispose();
    this._buildCfg = WorldCfg.getWorldBuildCfg(buildId)!;
    // The new model has no rooms yet, and `onBuildInfo` takes an empty `gridMap` as the mark of
    // the first reply. Filling it here would skip the setup of both models.
    this.gridModel = new WorldGridLayerModel(mapId, buildId, m_gridLayer, this);
    this.optModel = new WorldOptLayerModel(mapId, buildId, m_optLayer, this);
    m_iconBg.src = WorldCfg.getWorldMapResUrl(resourceId);
    mspriteUtil.setSpriteFrameFromBundle(BundleName.SceneMap, `Obscure/${scene}`, m_iconMask);
    m_lblTit.text = this._buildCfg.BuildName;
    // Nothing of the building before shows while the reply is awaited.
    m_optLayer.visible = false;
    m_hasTreasure.selectedPage = 'no';
    // Meeting a character hides this button until that screen calls back, so a newly opened
    // building must not inherit the hidden state.
    m_btnLeave.visible = true;
    // A new day noted for the building before must not make the next map info act on this one.
    this.isNewDay = false;
    this.updateProcess();
  }

  override onDispose(): void {
    this.gridModel?.dispose();
  }

  /** With the day some events return, and some buildings move on. */
  private onMapInfo({ mapId }: DivineLandMapInfoSC): void {
    const { buildId } = this.moduleData;
    // Map info also comes for other maps and without a change of day. The flag stays set until the
    // info of this very map arrives.
    if (!this.isNewDay || mapId !== this.moduleData.mapId) return;
    // Cleared before acting, so one new day leads to one request or one exit, however many map
    // infos follow.
    this.isNewDay = false;
    // The reply comes back through `onBuildInfo`, which finds the rooms in place and refreshes
    // them without building them again.
    if (WorldLogic.instance.isShowRandomBuild(buildId, mapId)) return mworldProto.buildInfoReq(mapId, buildId);
    mpopupUtil.toast(`${this._buildCfg.BuildName}今天不在这儿了`);
    this.module.hide();
  }

  private onBuildInfo({ mapId, buildId }: DivineLandBuildInfoSC): void {
    if (buildId !== this.moduleData.buildId) return;
    // The first reply after `update` finds no rooms and builds them. Later ones, after a new day
    // or an emptied box, redraw the signs and the open option list and leave the rooms standing.
    if (this.gridModel.gridMap.size) {
      this.gridModel.updateSigns();
      this.optModel.refresh();
    } else {
      this.gridModel.initByMapAndBuild(mapId, buildId);
      this.optModel.initByMapAndBuild(mapId, buildId);
    }
    // Comes after the rooms are built, because the glance centres on one of them.
    this.checkTreasure();
    this.updateProcess();
    this.module.setRenderComplete();
  }

  private onEvent({ mapId, buildId, roomNodeList: { roomId } }: DivineLandAffairSC): void {
    if (mapId !== this.moduleData.mapId || buildId !== this.moduleData.buildId) return;
    this.gridModel.gridOptChange(roomId);
    this.optModel.showOptByGridId(roomId);
    this.updateProcess();
  }

  private onJewelleryBox(reply: PickJewelleryBoxSC): void {
    // Runs before the room is checked, so the event that sent the request gets its result even
    // when the room is not on show.
    CommonEventLogic.instance.updateEvent(reply.result);
    // Room ids stand in for a check of the building: a room without a grid here belongs elsewhere
    // or is not built yet.
    if (!this.gridModel.gridMap.has(reply.roomId)) return;
    this.gridModel.onJewelleryBox(reply);
    this.optModel.onJewelleryBoxEvent(reply);
    // Where this box is empty, the next may lie there already.
    if (!WorldLogic.instance.getUnlockBuildDetail(reply.buildId)?.jewelleryBoxInfo)
      mworldProto.buildInfoReq(reply.mapId, reply.buildId);
  }

  /**
   * An offer may name a room of another building; the grid model passes over rooms it has no grid
   * for.
   */
  updateBuildRedDot(offer: { roomId: number }): void {
    this.gridModel.updateBuildRedDot(offer);
  }

  updateProcess(): void {
    const { mapId, buildId } = this.moduleData;
    // A map or building without a record counts as 0 explored.
    const progress = WorldLogic.instance.getUnlockMapDetail(mapId)?.map[buildId]?.exploreProgress ?? 0;
    this.guiComp.m_groupProcess.visible = this._buildCfg.BuildType === BUILD_TYPE.NORMAL;
    this.guiComp.m_lblProcess.text = mstring.replaceString(this.mLang.ROOM_AFFAIR_PROCESS, progress);
  }

  // ---- earnings and the jewellery box ----

  private drawEarnings(): void {
    const { m_hasTreasure, m_listProfits } = this.guiComp;
    const { buildId } = this.moduleData;
    const world = WorldLogic.instance;
    // Both fields are set before `numItems`, because the row renderer reads them.
    const box = (this._oJewelleryBoxInfo = world.getUnlockBuildDetail(buildId)?.jewelleryBoxInfo ?? null);
    this._aProftIds = world.getBuildEarn(buildId)?.list ?? [];
    // Three earnings and a box make 4 rows. With neither the count is 0, and the same number then
    // decides whether the panel shows.
    m_listProfits.numItems = this._aProftIds.length + (box ? 1 : 0);
    m_hasTreasure.selectedPage = yesNo(m_listProfits.numItems);
  }

  /** Also glances at the box. */
  checkTreasure(): void {
    // Has to come first, as it refreshes the box info read on the next line.
    this.drawEarnings();
    const box = this._oJewelleryBoxInfo;
    if (!box) return;
    const graph = this.gridModel;
    graph.centerGrid(box.roomId, true);
    // If another building is opened within the second, `gridModel` is a different object by then
    // and nothing happens.
    this.module.timer.timeOut(this, BOX_GLANCE_SECONDS, () => graph === this.gridModel && graph.initJewelleryBox());
  }

  private drawProfit(row: WorldBuildBuffIconGui, profitId: number): void {
    const { mapId, buildId } = this.moduleData;
    const cfg = TreasureEquipCfg.getEffectProfit(profitId)!;
    drawRate(row.m_iconTxt, WorldLogic.instance.getBuildProfitData(mapId, buildId, profitId)!);
    drawTreasure(row.m_buffIcon, cfg.ActiviteTreasureID);
    row.m_lblName.text = cfg.ProfitName;
  }

  private drawBox(row: WorldBuildBuffIconGui, { boxId, boxLv }: JewelleryBoxInfo): void {
    drawTreasure(row.m_buffIcon, TreasureEquipCfg.getEntryBox(boxId, boxLv)!.TreasureID);
    // A box has no rate, so its label also fills the place where an earning shows one.
    row.m_lblName.text = row.m_iconTxt.title = '宝箱';
    row.m_iconTxt.icon = `ui://${PkgBundleName.Icon}/Icon_Box_2`;
  }

  /** Of an earning, or else of the box. */
  private openDetail(profitId: number | undefined): void {
    const { mapId, buildId } = this.moduleData;
    const box = this._oJewelleryBoxInfo;
    // No id means the row after the last earning, which exists only with a box. The detail view
    // gets either a profit id or the id and level of the box, and `entry` tells it which.
    const what = profitId
      ? { profitId, entry: TAX_ENTRY.TAX }
      : { boxId: box!.boxId, boxLev: box!.boxLv, entry: TAX_ENTRY.BOX };
    mmodule.showGuiModule(ModuleName.WorldTaxDetailModule, { mapId, buildId, ...what });
  }
}

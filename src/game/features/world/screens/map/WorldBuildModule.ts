/*
 * Draws one region of the world map: background, buildings with their state, and the heads of the
 * people there. The module asks for the region and the task list, and passes the answers from
 * WorldLogic and UniqueLogic on to the binder. The binder first draws from the config, so that
 * buildings stand there before the answer, and drawRegion later fills in locks, progress and
 * people. Buildings and heads are pooled children of two layers; the buildings map leads from a
 * building id to its present child, so that one building can be redrawn alone.
 */
import {
  EventManager,
  fClass,
  FViewBinder,
  mapplicationEvent,
  mmodule,
  mscreen,
  mtrace,
  type OpenData,
} from '#src/framework';
import { BtnWorldNpcHeadGui, BuildPracticeItemGui, WorldBuildUIGui } from '#src/gen/gui/World';
import type { UiComponent, UiObject } from '#src/uikit';
import { WorldModuleBase } from '#src/game/bases/world/WorldModuleBase';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { muniqueConst } from '#src/game/features/practice/UniqueConst';
import { muniqueEvent } from '#src/game/features/practice/UniqueEvent';
import { UniqueLogic } from '#src/game/features/practice/UniqueLogic';
import { muniqueUIUtil } from '#src/game/features/practice/UniqueUIUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { WorldCfg } from '../../WorldCfg';
import { mworldConst } from '../../WorldConst';
import { mworldEvent } from '../../WorldEvent';
import { WorldLogic } from '../../WorldLogic';
import { mworldProto } from '../../WorldProto';
import { mworldUtil } from '../../WorldUtil';

const { BUILD_POS_ZERO, BUILD_TYPE, EXT_INFO_ID } = mworldConst;
/**
 * The order here is the order of the rows in a building's info list, as the renderer picks the
 * kind by row index.
 */
const INFO_KINDS = [EXT_INFO_ID.PROGRESS, EXT_INFO_ID.RND_EVT_NUM];
/** A building of an unknown type stands this much lower than configured. */
const UNKNOWN_TYPE_DROP = 200;

/**
 * Ties a child to its config, so a later answer can redraw the building without another lookup.
 */
interface Building {
  item: BuildPracticeItemGui;
  cfg: Row<'world_build'>;
}

/** One region: its landscape, its buildings and its people. */
@fClass('WorldBuildModule')
export class WorldBuildModule extends WorldModuleBase<WorldBuildUIGui, OpenData<'WorldBuildModule'>> {
  override guiCls = WorldBuildUIGui;
  override binderCls = WorldBuildBinder;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true };

  protected override addLogicEvents(): void {
    // The handlers below use the binder directly, so it must exist by the time the events are
    // added.
    const [world, binder] = [WorldLogic.instance, this.binder!];
    this.listen(world, mworldEvent.WORLD_MAP_INFO, ({ mapId }) => {
      // WorldLogic sends the answers for any region, so one for another map must not redraw this
      // one or mark it as complete.
      if (mapId !== this.moduleData.mapId) return;
      binder.drawRegion();
      // Comes after the drawing, as it ends the state that setRenderNotStart set in beforeShow.
      this.setRenderComplete();
    });
    this.listen(world, mworldEvent.BUILD_PRACTICE_UPDATE, ({ mapId, comprehendInfo }) => {
      if (mapId === this.moduleData.mapId) binder.updateBuildPractice(comprehendInfo.buildId);
    });
    this.listen(world, mworldEvent.UPDATE_NPC_RED_DOT, offer => binder.updateBuildRedDot(offer));
    this.listen(UniqueLogic.instance, muniqueEvent.UNIQUE_EVENT_ID.UPDATE_ONE_ROOM, push =>
      binder.updateBuildRedDot(push.comperhendInfo),
    );
  }

  protected override beforeShow(): void {
    this.setRenderNotStart();
    super.beforeShow();
    mworldProto.mapInfoReq(this.moduleData.mapId);
    mworldProto.taskListReq();
  }

  protected override onBeVisible(): void {
    super.onBeVisible();
    // Asked again here because the region and its tasks may have changed while another screen
    // covered this one.
    mworldProto.mapInfoReq(this.moduleData.mapId);
    mworldProto.taskListReq();
  }
}

@fClass('WorldBuildBinder')
class WorldBuildBinder extends FViewBinder<WorldBuildModule> {
  private readonly buildings = new Map<number, Building>();

  private get mapId(): number {
    return this.moduleData.mapId;
  }

  override addEvents(): void {
    this.guiComp.m_btnTask.onClick(() => {
      mthinkUtil.record();
      mmodule.showGuiModule(ModuleName.WorldEventModule);
    });
    // The vertical shift depends on the screen size, so the buildings and heads must be placed
    // anew.
    this.listen(EventManager.instance, mapplicationEvent.ON_WIN_RESIZE, () => this.drawRegion());
    this.listen(WorldLogic.instance, [mworldEvent.WORLD_TASK_INFO, mworldEvent.WORLD_EVENT_READ], () =>
      this.guiComp.m_btnTask.setRed(WorldLogic.instance.hasTaskNotRead()),
    );
  }

  override update(): void {
    const { m_iconBg, m_iconCloud, m_buildLayer, m_npcLayer, m_lblTit } = this.guiComp;
    const map = WorldCfg.getWorldMapCfg(this.mapId);
    const url = WorldCfg.getWorldMapResUrl(map?.MapPicture ?? 0);
    m_iconBg.src = url;
    // Without a background there is no cloud either; the suffix is not put on an empty address.
    m_iconCloud.src = url && `${url}_Cloud`;
    m_lblTit.text = map?.MapName ?? '';
    this.buildings.clear();
    // Children of the region shown before are hidden and not removed, so that fill can use them
    // again.
    for (const child of [...m_buildLayer.children, ...m_npcLayer.children]) child.visible = false;
    this.drawRegion();
  }

  override onBeVisible(): void {
    // Locks, practice rooms and dots are brought up to date from the data at hand, without waiting
    // for an answer.
    this.updateAllNormalBuild();
  }

  drawRegion(): void {
    this.initBuild();
    this.initNpcHead();
  }

  // ---- buildings ----

  private initBuild(): void {
    const { Build = [], RandomBuild = [] } = WorldCfg.getWorldMapCfg(this.mapId) ?? {};
    // Fixed buildings come first, then the random ones that are to be shown now. An id without a
    // config row drops out through the empty array, and faction and random types are not drawn
    // here.
    const rows = [...Build, ...RandomBuild.filter(id => WorldLogic.instance.isShowRandomBuild(id, this.mapId))]
      .flatMap(id => WorldCfg.getWorldBuildCfg(id) ?? [])
      .filter(({ BuildType }) => BuildType !== BUILD_TYPE.FACTION && BuildType !== BUILD_TYPE.RANDOM);
    // Must be rebuilt with each fill, since a pooled child may now stand for another building.
    this.buildings.clear();
    fill(this.guiComp.m_buildLayer, rows, BuildPracticeItemGui, (item, cfg) => {
      this.buildings.set(cfg.BuildID, { item, cfg });
      // The list only informs, so it takes no touches.
      item.m_listInfo.touchable = false;
      item.m_listInfo.itemRenderer = (i, row) =>
        mworldUtil.initExtInfoById(this.mapId, cfg.BuildID, INFO_KINDS[i]!, row);
      // Replaced at each fill, because the child's former handler would open the building it stood
      // for before.
      item.m_item.setClick(() => this.onClickBuild({ item, cfg }));
    });
    this.updateAllNormalBuild();
  }

  updateAllNormalBuild(): void {
    for (const building of this.buildings.values()) this.drawBuild(building);
  }

  private drawBuild({ item, cfg }: Building): void {
    const world = WorldLogic.instance;
    const {
      BuildID,
      BuildType,
      Position: [x = 0, y = 0],
    } = cfg;
    const { m_btnName, m_lblMapId, m_iconBuild } = item.m_item;
    // The other types that are left have no lock: they count as open and are placed by the fixed
    // drop.
    const isKnown = BuildType === BUILD_TYPE.NORMAL || BuildType === BUILD_TYPE.PRACTICE;
    const isOpen = !isKnown || world.isBuildUnlock(this.mapId, BuildID);
    // Until the first answer a building only stands there.
    const isAnswered = !!world.getUnlockMapDetail(this.mapId);
    item.touchable = isAnswered;
    // A locked building is drawn only if the logic says it may be seen; it is then grayed once the
    // answer is there.
    item.visible = isOpen || world.isBuildShow(this.mapId, BuildID);
    item.grayed = isAnswered && !isOpen;
    // With a configured y of 300 and an adaptation height of 80, a known type stands at 340 and an
    // unknown one at 500.
    item.setXY(x, y + (isKnown ? extraTop() : UNKNOWN_TYPE_DROP));
    m_btnName.title = cfg.BuildName;
    m_btnName.icon = `ui://${PkgBundleName.Common}/${BuildType === BUILD_TYPE.PRACTICE ? 'T_yj_title_bg02' : 'T_yj_title_bg'}`;
    m_lblMapId.visible = false;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.SceneMap, cfg.BuildPicture, m_iconBuild);
    // Progress and event counts are shown only for an open normal building, and not before the
    // answer has come.
    item.m_listInfo.visible = isAnswered && BuildType === BUILD_TYPE.NORMAL && isOpen;
    if (item.m_listInfo.visible) item.m_listInfo.numItems = INFO_KINDS.length;
    this.updateBuildPractice(BuildID);
    this.drawRedDot(BuildID);
  }

  updateBuildPractice(buildId: number): void {
    const item = this.buildings.get(buildId)?.item;
    // The id may belong to another region or to a building that is not drawn, so a missing child
    // is normal.
    if (!item) return;
    const world = WorldLogic.instance;
    const isOpenRoom = WorldCfg.isPracticeBuild(buildId) && world.isBuildUnlock(this.mapId, buildId);
    item.m_isPracticeState.selectedPage = yesNo(isOpenRoom);
    // For a building that is no practice room or is still locked, the rest of the practice display
    // does not apply.
    if (!isOpenRoom) return;
    const { UNIQUE_ING, UNIQUE_COMPLETE } = muniqueConst.UNIQUE_BUILD_STATUS;
    // A room without details counts as having no occupant and no end time; getUnqiueStatus makes
    // the text, head and state out of that.
    const { roleUId = '', endTime = 0 } = world.getUnlockMapDetail(this.mapId)?.map[buildId] ?? {};
    const { str, roleId, state } = UniqueLogic.instance.getUnqiueStatus({ buildId, roleUId, endTime });
    item.m_hasRoleState.selectedPage = yesNo(roleId);
    if (roleId) mplayerUtil.setCircleHeadByRoleId(item.m_head, roleId);
    // Any state other than running or complete shows as waiting.
    item.m_practiceState.selectedPage = state === UNIQUE_ING ? 'ing' : state === UNIQUE_COMPLETE ? 'over' : 'wait';
    item.m_lblStatus.text = str;
  }

  /**
   * The people are redrawn too, because the dot on a head is the dot of the building that the
   * person is in.
   */
  updateBuildRedDot({ buildId }: { buildId: number }): void {
    this.drawRedDot(buildId);
    this.initNpcHead();
  }

  private drawRedDot(buildId: number): void {
    const item = this.buildings.get(buildId)?.item;
    if (!item) return;
    const { mapId } = this;
    const world = WorldLogic.instance;
    // Any one of the three sources is enough to light the dot.
    const isRed =
      world.isRedDot(mapId, buildId) || world.buildRedDot(mapId, buildId) || world.practiceRedDot(mapId, buildId);
    item.m_item.m_ctrlRed.selectedPage = yesNo(isRed);
  }

  private onClickBuild({ item, cfg }: Building): void {
    const [mapId, buildId] = [this.mapId, cfg.BuildID];
    // A building that is not of the normal type opens its view even while locked and is told the
    // lock state. A normal one opens its room only when unlocked.
    if (cfg.BuildType !== BUILD_TYPE.NORMAL) {
      muniqueUIUtil.showUniqueView(mapId, buildId, WorldLogic.instance.isBuildUnlock(mapId, buildId));
      GuideLogic.instance.touchNextGuide(item);
    } else if (WorldLogic.instance.isBuildUnlock(mapId, buildId, true))
      mmodule.showGuiModule(ModuleName.WorldBuildRoomModule, { mapId, buildId });
  }

  // ---- people ----

  initNpcHead(): void {
    // Before the list is known there are no people, and fill hides the heads left over.
    const npcIds = WorldLogic.instance.getMapNpcList(this.mapId) ?? [];
    fill(this.guiComp.m_npcLayer, npcIds, BtnWorldNpcHeadGui, (head, npcId) => this.drawNpc(head, npcId));
  }

  private drawNpc(head: BtnWorldNpcHeadGui, npcId: number): void {
    const world = WorldLogic.instance;
    const npc = world.getNpcShortInfo(npcId);
    // The value reads as faction, x, y. Without a row the person has no faction badge and stands
    // at 0, 0 plus the shift.
    const [factionId = BUILD_POS_ZERO, x = 0, y = 0] = WorldCfg.getOptCfgByAffairId(npcId)?.RefreshValue ?? [];
    mplayerUtil.setCircleHeadByRoleId(head.m_head, WorldCfg.getWorldNpcCfg(npcId)?.RoleId ?? 0);
    head.m_ctrlFaction.selectedPage = factionId === BUILD_POS_ZERO ? 'no' : 'yes';
    if (factionId !== BUILD_POS_ZERO) mroleUtil.setFactionIconByFacId(head.m_loaderFaction, factionId);
    // A person whose short info is not known yet gets no dot, and a click only logs an error.
    head.m_head.m_isShowRedPoint.selectedIndex = npc && world.isRedDot(this.mapId, npc.buildId) ? 1 : 0;
    head.setXY(x, y + extraTop());
    // Works with the info read at this draw, so the heads must be redrawn when a person moves to
    // another building or room.
    head.setClick(() => {
      if (npc) world.showNpcModule(npcId, this.mapId, npc.buildId, npc.roomId, npc.optId);
      else mtrace.error('not find npc info in render', npcId);
    });
  }
}

/** The landscape stays in the middle of a taller screen. */
const extraTop = (): number => mscreen.getAdaptationSize().height / 2;

/** Draws one child for each entry, reusing those that the layer has and hiding the rest. */
function fill<T, Child extends UiObject>(
  layer: UiComponent,
  entries: readonly T[],
  kind: { createInstance(): Child },
  draw: (child: Child, entry: T) => void,
): void {
  // The layer grows to the largest number it has needed and does not shrink. With 3 children and 5
  // entries two are added; with 5 children and 2 entries the last three are hidden.
  while (layer.numChildren < entries.length) layer.addChild(kind.createInstance());
  layer.children.forEach((child, i) => {
    child.visible = i < entries.length;
    // The cast holds only if the layer contains nothing but children of this kind, so do not put
    // other objects in it. Hidden children are not drawn, as they have no entry.
    if (child.visible) draw(child as Child, entries[i]!);
  });
}

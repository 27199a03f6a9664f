/*
 * Shows a building before the player goes in and decides where the button leads. update looks up
 * the building's row and splits by type: a practice room gets its bonuses and unlock condition,
 * any other building the heads of the people in it. The people are gathered from rooms to options
 * to NPC ids. For an unlocked practice room the record is requested already at the door, so the
 * room screen may open before the answer has come.
 */
import { fClass, FViewBinder, mlang, mmodule, mtrace, type OpenData } from '#src/framework';
import type { CompHeadWithNameGui } from '#src/gen/gui/Common';
import { UniqueEntryUIGui } from '#src/gen/gui/Unique';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldType } from '#src/game/features/world/WorldType';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { muniqueConst } from '../UniqueConst';
import { muniqueProto } from '../UniqueProto';
import { drawBuildingBonuses } from './buildingBonuses';

const { PRACTICE, FACTION, RANDOM } = mworldConst.BUILD_TYPE;
const { UNIQUE, CAMP } = muniqueConst.UNIQUE_ENTRANCE_UI_TYPE;

/** The door of a building: what a practice room adds, or who lives in any other. */
@fClass('UniqueEntranceModule')
export class UniqueEntranceModule extends CompPanelUIBase<UniqueEntryUIGui, OpenData<'UniqueEntranceModule'>> {
  override guiCls = UniqueEntryUIGui;
  override binderCls = UniqueEntranceBinder;
  /**
   * The building's picture is taken from this package in update, so it is listed among the
   * module's bundles.
   */
  override bundles = [{ bundleName: BundleName.SceneMap, pkgNames: [PkgBundleName.SceneMap] }];
  override langKey = muniqueConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('UniqueEntranceBinder')
class UniqueEntranceBinder extends FViewBinder<UniqueEntranceModule> {
  private npcIds: number[] = [];

  override initViews(): void {
    this.guiComp.m_mlist.setVirtual();
    // Reads npcIds by index, so showPeople has to replace the ids before it sets the number of
    // heads.
    this.guiComp.m_headList.itemRenderer = (i, cell) => drawNpc(cell, this.npcIds[i]!);
  }

  override addEvents(): void {
    this.guiComp.m_goBtn.onClick(this.onGo, this);
  }

  override update({ buildId, isUnlock }: OpenData<'UniqueEntranceModule'>): void {
    const { m_contentLabel, m_titleLabel, m_buildImage, m_buildType, m_taskLabel } = this.guiComp;
    const building = WorldCfg.getWorldBuildCfg(buildId)!;
    const isPractice = building.BuildType === PRACTICE;
    m_contentLabel.text = building.UnlockText;
    m_titleLabel.text = building.BuildName;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.SceneMap, building.BuildPicture, m_buildImage);
    m_buildType.selectedPage = isPractice ? UNIQUE : CAMP;
    // Set on each update, because the condition applies just to a practice room that is still
    // locked.
    m_taskLabel.visible = isPractice && !isUnlock;
    if (isPractice) this.showPractice(building);
    else this.showPeople(building);
  }

  private showPractice(building: Row<'world_build'>): void {
    const { mapId, buildId, isUnlock } = this.moduleData;
    const { UnlockType, UnlockProgress, UnlockParam } = building;
    // A locked room can't be entered from here, so its record is not asked for.
    if (isUnlock) muniqueProto.sendUniqueCamprehendSkillReq({ mapId, buildId });
    this.guiComp.m_roomTypeLabel.text = this.mLang.ROOM_TYPE_UNIQUE;
    this.guiComp.m_taskLabel.text = UnlockLogic.instance.getUnlockTipByUnlockType(UnlockType, UnlockProgress, [
      UnlockParam,
    ]);
    drawBuildingBonuses(this.guiComp, building, ['无领悟成功率加成']);
  }

  private showPeople({ BuildType, Room }: Row<'world_build'>): void {
    const { ROOM_TYPE_CAMP, ROOM_TYPE_RANDOM, ROOM_TYPE_NORMAL } = this.mLang;
    // A type other than FACTION and RANDOM falls through to the normal room text.
    this.guiComp.m_roomTypeLabel.text =
      BuildType === FACTION ? ROOM_TYPE_CAMP : BuildType === RANDOM ? ROOM_TYPE_RANDOM : ROOM_TYPE_NORMAL;
    // The comparator is needed for numeric order, as a plain sort compares texts and would put 10
    // before 9. An id found through two options stays twice.
    this.npcIds = Room.flatMap(npcsIn).sort((a, b) => a - b);
    fillCentred(this.guiComp.m_headList, this.npcIds.length);
  }

  private onGo(): void {
    const { mapId, buildId, isUnlock } = this.moduleData;
    const isPractice = WorldCfg.isPracticeBuild(buildId);
    // The lock holds for practice rooms alone. The toast returns early, so the entrance stays open
    // and the condition can still be read.
    if (isPractice && !isUnlock) return mpopupUtil.toast(mlang.text('TOAST').NOT_UNLOCK);
    mmodule.showGuiModule(isPractice ? ModuleName.UniqueMainModule : ModuleName.WorldBuildRoomModule, {
      mapId,
      buildId,
    });
    // Reached after a room screen was opened, so coming back from it does not lead to this pop-up
    // again.
    this.module.dispose();
  }
}

/**
 * The NPC ids of one room. An unknown room gives an empty list, and options of another refresh
 * type add nothing.
 */
const npcsIn = (roomId: number): number[] =>
  (WorldCfg.getWorldRoomCfg(roomId)?.OptionID ?? []).flatMap(optionId => {
    const option = WorldCfg.getWorldOptCfg(optionId);
    // The entry is logged and then skipped, because the optional access below gives undefined and
    // fails the comparison. One bad row does not keep the others from being shown.
    if (!option) mtrace.error('room names an unknown option', roomId, optionId);
    return option?.RefreshType === mworldType.WORLD_REFRESH_TYPE.NPC ? option.AffairID : [];
  });

function drawNpc({ m_head, m_nameLabel }: CompHeadWithNameGui, npcId: number): void {
  const { RoleID, RoleName, Quality } = WorldCfg.getNpcRoleInfoByNpcId(npcId)!;
  mroleUtil.setRoleHeadInfo(m_head, RoleID, 0, true);
  m_nameLabel.text = RoleName;
  m_nameLabel.color = mcommonConst.QUALITY_COLOR[Quality]!;
}

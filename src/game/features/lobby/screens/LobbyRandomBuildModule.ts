/*
 * Lists the wandering people together with the map and building in which they were met. The list
 * is read from `WorldLogic` each time the panel is about to show and is not updated while it stays
 * open. `draw` turns the ids of one entry into a portrait, a coloured name and a sentence about
 * the place.
 */
import { Color } from '#src/engine';
import { fClass, FViewBinder, mlang, mstring } from '#src/framework';
import { LobbyRandomBuildUIGui, type LobbyRandomItemGui } from '#src/gen/gui/Lobby';
import type { RndNPCMapInfo } from '#src/gen/messages';
import { mcommonConst } from '#src/game/config/CommonConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { WorldLogic } from '#src/game/features/world/WorldLogic';

/** Where wandering people were seen last. */
@fClass('LobbyRandomBuildModule')
export class LobbyRandomBuildModule extends CompPanelUIBase<LobbyRandomBuildUIGui> {
  override guiCls = LobbyRandomBuildUIGui;
  /**
   * The binder is declared below the module, so it may be named in an instance field, which is
   * evaluated on construction, but not in a static one.
   */
  override binderCls = LobbyRandomBuildBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('LobbyRandomBuildBinder')
class LobbyRandomBuildBinder extends FViewBinder<LobbyRandomBuildModule> {
  private _dataArray: readonly RndNPCMapInfo[] = [];

  override initViews(): void {
    const { m_mlist } = this.guiComp;
    // A virtual list creates buttons just for the visible part and reuses them while scrolling, so
    // `draw` has to set again whatever differs between entries.
    m_mlist.setVirtual();
    m_mlist.itemRenderer = (i, row) => draw(this._dataArray[i]!, row);
  }

  override beforeShow(): void {
    // Assigned before `numItems`, as the renderer reads the array by index.
    this._dataArray = WorldLogic.instance.getNpcListInfo();
    this.guiComp.m_mlist.numItems = this._dataArray.length;
    this.guiComp.m_emptyLabel.visible = !this._dataArray.length;
  }
}

/**
 * Goes from the person to a role and from there to name, portrait and quality; without a role the
 * item is not filled.
 */
function draw({ npcId, mapId, buildId }: RndNPCMapInfo, item: LobbyRandomItemGui): void {
  const roleId = WorldCfg.getWorldNpcCfg(npcId)?.RoleId;
  const role = roleId && RoleCfg.getRole(roleId);
  if (!role) return;
  mroleUtil.setRoleHeadInfo(item.m_head, role.RoleID, -1);
  item.m_head.m_groupLevel.visible = false;
  item.m_nameLabel.text = role.RoleName;
  // A quality with no colour of its own is shown in white.
  item.m_nameLabel.color = mcommonConst.QUALITY_COLOR[role.Quality] ?? Color.WHITE;
  // A `buildId` of 0 means no building is looked up. The name is then left blank, as it is for a
  // building without configuration.
  const building = buildId ? WorldCfg.getWorldBuildCfg(buildId)?.BuildName : '';
  item.m_contentLabel.text = mstring.replaceString(
    mlang.text('WORLD').NPC_RANDOM_TIP,
    WorldCfg.getWorldMapCfg(mapId)?.MapName ?? '',
    building ?? '',
  );
}

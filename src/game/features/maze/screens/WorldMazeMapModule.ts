/*
 * Draws the open mazes as icons over one picture and opens the entry window for the one that is
 * tapped. There are two fixed icons, one for the high type and one for the rest, and update places
 * them from the maze list and the config. It runs again when the list changes or the window is
 * resized, and leaves behind the icon-to-maze map that the click handler reads.
 */
import {
  countDown,
  EventManager,
  fClass,
  FViewBinder,
  mapplicationEvent,
  mmodule,
  mtrace,
  type OpenData,
} from '#src/framework';
import { type WorldMazeIconInMazeGui, WorldMazeMapUIGui } from '#src/gen/gui/World';
import type { MazeInfo } from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { WorldMazeLogic } from '../WorldMazeLogic';
import { WorldMazeModuleBase } from './WorldMazeModuleBase';

/** The row of the world's resources that is shown, whatever the region. */
const PICTURE = 1;

/** The open mazes over one picture. */
@fClass('WorldMazeMapModule')
export class WorldMazeMapModule extends WorldMazeModuleBase<WorldMazeMapUIGui, OpenData<'WorldMazeMapModule'>> {
  override guiCls = WorldMazeMapUIGui;
  override binderCls = WorldMazeMapBinder;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('WorldMazeMapBinder')
class WorldMazeMapBinder extends FViewBinder<WorldMazeMapModule> {
  /**
   * Written by update and read by onIcon. The handlers are attached once, so they look up the
   * current maze here instead of capturing an id.
   */
  private readonly mazeIds = new Map<WorldMazeIconInMazeGui, number>();

  override addEvents(): void {
    for (const icon of [this.guiComp.m_lowLevel, this.guiComp.m_highLevel]) icon.onClick(() => this.onIcon(icon));
    this.listen(WorldMazeLogic.instance, mworldEvent.MAZE_LIST, this.update);
    this.listen(EventManager.instance, mapplicationEvent.ON_WIN_RESIZE, this.update);
  }

  override update(): void {
    const { m_lowLevel, m_highLevel, m_iconMaze } = this.guiComp;
    // Both icons are hidden before the loop, so one whose maze has left the list does not stay on
    // the map.
    m_lowLevel.visible = m_highLevel.visible = false;
    m_iconMaze.src = WorldCfg.getWorldMapResUrl(PICTURE);
    m_highLevel.m_highState.selectedPage = 'yes';
    for (const info of WorldMazeLogic.instance.getMazeList()) {
      const icon = this.iconOf(info);
      // A position of "320,-140" puts the icon at x 320, y -140; a lone "320" leaves y at its
      // default of 0.
      const { MazeName, MazeIcon, MazePosition } = WorldCfg.getMaze(info.mazeId)!;
      // Only the table of fixed mazes cuts this column.
      const [x = 0, y = 0] = String(MazePosition).split(',').map(Number);
      this.mazeIds.set(icon, info.mazeId);
      icon.setXY(x, y);
      icon.visible = true;
      icon.icon = `ui://${PkgBundleName.World}/${MazeIcon}`;
      icon.m_lblName.text = icon.m_lblNameHight.text = MazeName;
      // A maze without an end time shows neither the time nor its background.
      icon.m_lblTime.visible = icon.m_iconTimeBg.visible = info.diffTime > 0;
      countDown(icon.m_lblTime, info.diffTime);
    }
  }

  /**
   * Two mazes of the same kind would share an icon, and the later one in the list would win.
   */
  private iconOf({ mazeType }: MazeInfo): WorldMazeIconInMazeGui {
    return mazeType === mworldConst.MAZE_TYPE.HIGH ? this.guiComp.m_highLevel : this.guiComp.m_lowLevel;
  }

  private onIcon(icon: WorldMazeIconInMazeGui): void {
    const mazeId = this.mazeIds.get(icon);
    // An icon that no maze has been assigned to yields undefined, which is logged instead of
    // opening a window without an id.
    if (mazeId) mmodule.showGuiModule(ModuleName.WorldMazeEnterTipModule, { mapId: this.moduleData.mapId, mazeId });
    else mtrace.error('maze icon without a maze!!!');
  }
}

import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { WorldMazeEndBoxUIGui } from '#src/gen/gui/World';
import type { MazeBossBoxSC } from '#src/gen/messages';
import { BundleName } from '#src/game/config/BundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { CHEST_SPINE } from '#src/game/features/travel/TravelConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { WorldMazeLogic } from '../WorldMazeLogic';
import { mworldMazeProto } from '../WorldMazeProto';

/** The chest at the end of a fully explored maze. The settlement follows its rewards. */
@fClass('WorldMazeEndBoxModule')
export class WorldMazeEndBoxModule extends CompPanelUIBase<WorldMazeEndBoxUIGui, OpenData<'WorldMazeEndBoxModule'>> {
  override guiCls = WorldMazeEndBoxUIGui;
  override binderCls = WorldMazeEndBoxBinder;
  override soundId = SoundId.FIGHT_WIN;
}

@fClass('WorldMazeEndBoxBinder')
class WorldMazeEndBoxBinder extends FViewBinder<WorldMazeEndBoxModule> {
  override addEvents(): void {
    this.guiComp.m_loader3dEndBox.onClick(() => mworldMazeProto.mazeBossBoxReq(this.moduleData.mazeId));
    this.listen(WorldMazeLogic.instance, mworldEvent.MAZE_BOSS_BOX_OPEN, ({ result }) => this.onOpened(result));
  }

  override update(): void {
    mspineUtil.setSpine(BundleName.Travel, CHEST_SPINE, this.guiComp.m_loader3dEndBox, 'idle');
  }

  /** The lid moves while the screen fades. A chest whose figure can't be loaded doesn't hold the rewards back. */
  private onOpened({ mazeId, rewardList }: MazeBossBoxSC): void {
    const list = mcommonUtil.sortRewards([...rewardList]);
    mspineUtil.setSpine(BundleName.Travel, CHEST_SPINE, this.guiComp.m_loader3dEndBox, 'show', false);
    this.module.hide();
    muiUtil.showReward(list, () => mworldMazeProto.mazeResultReq(mazeId));
  }
}

/*
 * Lets the player open the boss chest of a maze and leads on to the settlement. A tap only sends
 * the request. The logic's event with the result hides the module and shows the rewards, whose
 * callback asks for the maze result; a refused request hides it and opens the summary directly.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { WorldMazeEndBoxUIGui } from '#src/gen/gui/World';
import type { MazeBossBoxSC } from '#src/gen/messages';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { CHEST_SPINE } from '#src/game/features/travel/TravelConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { WorldMazeLogic } from '../WorldMazeLogic';
import { mworldMazeProto } from '../WorldMazeProto';

/** The chest at the end of a fully explored maze. The settlement follows its rewards, or its refusal. */
@fClass('WorldMazeEndBoxModule')
export class WorldMazeEndBoxModule extends CompPanelUIBase<WorldMazeEndBoxUIGui, OpenData<'WorldMazeEndBoxModule'>> {
  override guiCls = WorldMazeEndBoxUIGui;
  override binderCls = WorldMazeEndBoxBinder;
  override isMoment = true;
  override soundId = SoundId.FIGHT_WIN;
}

@fClass('WorldMazeEndBoxBinder')
class WorldMazeEndBoxBinder extends FViewBinder<WorldMazeEndBoxModule> {
  override addEvents(): void {
    this.guiComp.m_loader3dEndBox.onClick(() => mworldMazeProto.mazeBossBoxReq(this.moduleData.result.mazeId));
    this.listen(WorldMazeLogic.instance, mworldEvent.MAZE_BOSS_BOX_OPEN, ({ result }) => this.onOpened(result));
    // The event carries the id of the refused packet, so refusals of other requests leave this
    // screen open.
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      if (id === PacketID.WS_MSG_WORLD_MAZE_BOSS_BOX) this.onRefused();
    });
  }

  override update(): void {
    // This pose stays until onOpened sets 'show' on the same loader.
    mspineUtil.setSpine(BundleName.Travel, CHEST_SPINE, this.guiComp.m_loader3dEndBox, 'idle');
  }

  /** The lid moves while the screen fades. A chest whose figure can't be loaded doesn't hold the rewards back. */
  private onOpened({ mazeId, rewardList }: MazeBossBoxSC): void {
    // Sorting a copy keeps the message's own rewardList in its order.
    const list = mcommonUtil.sortRewards([...rewardList]);
    mspineUtil.setSpine(BundleName.Travel, CHEST_SPINE, this.guiComp.m_loader3dEndBox, 'show', false);
    this.module.hide();
    // mazeId comes from the message, so the callback doesn't need moduleData after the module is
    // hidden. The result is requested only when the callback runs, not together with the rewards.
    muiUtil.showReward(list, () => mworldMazeProto.mazeResultReq(mazeId));
  }

  /** There is no other way out of this screen. */
  private onRefused(): void {
    this.module.hide();
    // No result is requested on this path, so the summary gets the one this module was opened
    // with.
    mmodule.showGuiModule(ModuleName.WorldMazeSummaryModule, { result: this.moduleData.result });
  }
}

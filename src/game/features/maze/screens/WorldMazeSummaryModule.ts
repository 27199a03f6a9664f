/*
 * Shows what a maze visit has brought: progress before and now, time spent, battles and events
 * against their totals, and the rewards. The figures come from the settlement in the opening data,
 * the totals from the maze's config tree. Continuing just closes the window, while leaving sends
 * the exit request for the settled maze.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import { WorldMazeSummaryUIGui } from '#src/gen/gui/World';
import { SoundId } from '#src/game/config/SoundConst';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { yesNo } from '#src/game/widgets/yesNo';
import { FULLY_EXPLORED } from '../WorldMazeConst';
import { WorldMazeLogic } from '../WorldMazeLogic';
import { mworldMazeProto } from '../WorldMazeProto';

/** A maze's settlement. The player may go on exploring, or leave. */
@fClass('WorldMazeSummaryModule')
export class WorldMazeSummaryModule extends CompPanelUIBase<WorldMazeSummaryUIGui, OpenData<'WorldMazeSummaryModule'>> {
  override guiCls = WorldMazeSummaryUIGui;
  override binderCls = WorldMazeSummaryBinder;
  override isMoment = true;
  override depLogic = WorldMazeLogic;
  override defData: PanelOptions = { emptyClose: true };
  override soundId = SoundId.PUB_SUCC;
}

@fClass('WorldMazeSummaryBinder')
class WorldMazeSummaryBinder extends FViewBinder<WorldMazeSummaryModule> {
  override addEvents(): void {
    this.guiComp.m_btnYes.onClick(() => this.module.hide());
    // The window does not close itself here; the click does no more than send the request.
    this.guiComp.m_btnNo.onClick(() => mworldMazeProto.mazeExitReq(this.moduleData.result.mazeId));
  }

  override update({ result }: OpenData<'WorldMazeSummaryModule'>): void {
    const gui = this.guiComp;
    const texts = mlang.text('WORLD').MAZE.RESULT;
    const { fightCounts, affairCounts } = result;
    const { battleTot, eventTot } = WorldCfg.getMazeTree(result.mazeId);
    // Sorted as a copy, so the reward list inside the settlement message keeps its order.
    const rewards = mcommonUtil.sortRewards([...result.rewardList]);
    gui.m_lblProcess.text = mstring.replaceString(texts.PROCESS, result.lastProcess);
    gui.m_lblProcessCur.text = mstring.replaceString(texts.PROCESS_NOW, result.process);
    // Milliseconds are rounded up to seconds, then down to minutes: 125400 becomes 126 seconds and
    // shows 2, 59999 becomes 60 and shows 1, while 59000 shows 0.
    gui.m_lblTime.text = mstring.replaceString(texts.TIME, Math.floor(Math.ceil(result.sumTime / 1000) / 60));
    gui.m_lblBattle.text = mstring.replaceString(texts.BATTLE, fightCounts, battleTot);
    gui.m_lblEvent.text = mstring.replaceString(texts.EVENT, affairCounts, eventTot);
    gui.m_lblItemTit.text = texts.GET;
    gui.m_btnYes.title = texts.CONTINUE;
    gui.m_btnNo.title = texts.LEAVE;
    // A maze without battles has a total of 0, which the && passes on as the bar's value in place
    // of a division by zero. With 3 of 8 fought the bar stands at 37.5.
    gui.m_progressBarBattle.value = battleTot && (100 * fightCounts) / battleTot;
    gui.m_progressBarEvent.value = eventTot && (100 * affairCounts) / eventTot;
    gui.m_doneState.selectedPage = yesNo(result.process >= FULLY_EXPLORED);
    gui.m_lblNothing.visible = !rewards.length;
    // The renderer is set before the list is filled, and reads the sorted copy by index.
    gui.m_listItem.itemRenderer = (i, item) => mitemUtil.setItemInfo(item, rewards[i]!.itemId, rewards[i]!.num);
    fillCentred(gui.m_listItem, rewards.length);
    gui.m_stamp.play();
  }
}

/*
 * Runs the screen on which a maze is played, splitting the work between a model for the grid of
 * rooms and a model for the options of the current room. The binder creates both in initViews, and
 * update fills them from the maze id in the opening data. Server answers arrive as events of
 * WorldMazeLogic, whose handlers redraw progress, rooms and options. Leaving goes through a
 * settlement: doLeaveCheckProcess asks for it, MAZE_RESULT hands it to the option model, and that
 * model calls showSummary at once or when a running event has ended.
 */
import { countDown, fClass, FViewBinder, mmodule, mstring, mtime, type OpenData, secondsUntil } from '#src/framework';
import { WorldMazeMainUIGui } from '#src/gen/gui/World';
import type { MazeAffairSC, MazeSettleMentSC } from '#src/gen/messages';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { mworldUtil } from '#src/game/features/world/WorldUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { POPUP_ZINDEX, PopupLogic } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { FULLY_EXPLORED } from '../WorldMazeConst';
import { WorldMazeLogic } from '../WorldMazeLogic';
import { mworldMazeProto } from '../WorldMazeProto';
import { WorldMazeGridLayerModel } from './WorldMazeGridLayerModel';
import { WorldMazeModuleBase } from './WorldMazeModuleBase';
import { WorldMazeOptLayerModel } from './WorldMazeOptLayerModel';

/** Where a maze is played: its rooms, and what can be done in the one that the player stands in. */
@fClass('WorldMazeMainModule')
export class WorldMazeMainModule extends WorldMazeModuleBase<WorldMazeMainUIGui, OpenData<'WorldMazeMainModule'>> {
  override guiCls = WorldMazeMainUIGui;
  override binderCls = WorldMazeMainBinder;

  protected override beforeShow(): void {
    super.beforeShow();
    playMusic();
  }

  protected override onBeVisible(): void {
    super.onBeVisible();
    // A list that arrived meanwhile has dropped the rooms, whether or not it still holds the maze.
    if (WorldMazeLogic.instance.getMazeDetail(this.moduleData.mazeId)) playMusic();
    // Not `hideImmediately`, which leaves the screen below covered; and only after the closing screen above has gone.
    else this.timer.scheduleOnce(this, () => this.hide());
  }
}

/**
 * A maze without a detail gives 0, the same as one without an end time, so callers need no null
 * check.
 */
const endOf = (mazeId: number): number => WorldMazeLogic.instance.getMazeDetail(mazeId)?.info.diffTime ?? 0;
const playMusic = (): void => AudioLogic.instance.playById(SoundId.BGM_MAZE, true, true);

@fClass('WorldMazeMainBinder')
export class WorldMazeMainBinder extends FViewBinder<WorldMazeMainModule> {
  gridModel!: WorldMazeGridLayerModel;
  /**
   * Set in initViews ahead of gridModel, which is possible because the option model looks up
   * gridModel through the binder when it needs it, not in its constructor.
   */
  optModel!: WorldMazeOptLayerModel;

  private get mazeId(): number {
    return this.moduleData.mazeId;
  }

  override initViews(): void {
    this.optModel = new WorldMazeOptLayerModel(this.mazeId, this.guiComp.m_optLayer, this);
    this.gridModel = new WorldMazeGridLayerModel(this.mazeId, this.guiComp.m_gridLayer, this);
  }

  override addEvents(): void {
    const { m_btnLeave, m_btnDiscuss, m_btnBag } = this.guiComp;
    const logic = WorldMazeLogic.instance;
    this.module.leaveBy(m_btnLeave, () => this.doLeaveCheckProcess());
    m_btnDiscuss.onClick(() => mworldUtil.openMazeDiscuss(this.mazeId));
    // The click just asks for the contents. The flag marks the request as the player's, so that
    // onBag opens the window for this answer and not for a MAZE_BAG event that nobody here asked
    // for.
    m_btnBag.onClick(() => {
      this.moduleData.showBag = true;
      mworldMazeProto.mazeBagReq(this.mazeId);
    });
    this.listen(
      logic,
      mworldEvent.MAZE_GRID_OPEN,
      ({ mazeId, roomId }) => mazeId === this.mazeId && this.gridOpen(roomId),
    );
    this.listen(logic, mworldEvent.MAZE_EVENT, this.onEvent);
    this.listen(logic, mworldEvent.MAZE_PROCESS, ({ mazeId }) => this.initProcess(mazeId));
    this.listen(logic, mworldEvent.MAZE_BAG, this.onBag);
    // Progress is redrawn first, as the summary may cover this screen at once or be held back
    // until an event has ended.
    this.listen(logic, mworldEvent.MAZE_RESULT, ({ result }) => {
      this.initProcess(result.mazeId);
      this.optModel.onSummayData(result);
    });
    this.listen(logic, mworldEvent.MAZE_EXIT, ({ mazeId }) => {
      logic.disposeMazeOther();
      mthinkUtil.leaveMaze(mazeId, String(logic.getMazeProcess(mazeId) ?? 0));
    });
  }

  /**
   * Options are emptied and hidden before the grid goes to its start. In the other order,
   * initByMaze would hide whatever had been shown for the start room.
   */
  override update({ mazeId, mapId }: OpenData<'WorldMazeMainModule'>): void {
    const { m_lblTit, m_lblDifficulty, m_iconBg, m_iconMask, m_btnDiscuss } = this.guiComp;
    const difficulty = WorldMazeLogic.instance.getMazeDetail(mazeId)?.info.difficult ?? 0;
    const resourceId = WorldCfg.getWorldMapCfg(mapId)!.MapPicture;
    const scene = WorldCfg.getWorldResourceCfg(resourceId)!.ResourceIndex;
    m_lblTit.text = WorldCfg.getMaze(mazeId)!.MazeName;
    m_lblDifficulty.text = mstring.replaceString(this.mLang.MAZE.DIFFICULT_TIT, difficulty);
    // A difficulty of 0, which also stands in for a missing detail, hides the label.
    m_lblDifficulty.visible = difficulty > 0;
    m_iconBg.src = WorldCfg.getWorldMapResUrl(resourceId);
    mspriteUtil.setSpriteFrameFromBundle(BundleName.SceneMap, `Obscure/${scene}`, m_iconMask);
    m_btnDiscuss.visible = WorldCfg.checkHasDiscuss(mazeId);
    this.initProcess(mazeId);
    this.showTimeLeft(mazeId);
    this.optModel.initByMaze(mazeId);
    this.gridModel.initByMaze(mazeId);
    this.gridModel.toStartGrid();
  }

  override onDispose(): void {
    // The optional call covers a binder that is disposed of before initViews has made the grid.
    this.gridModel?.dispose();
  }

  /**
   * Called by update and by event handlers that pass on the id of whatever maze the event
   * concerns, so the check for a foreign maze sits here. Unknown progress is shown as 0.
   */
  initProcess(mazeId: number): void {
    if (mazeId !== this.mazeId) return;
    const { MAIN_PROCESS_T, MAIN_PROCESS } = this.mLang.MAZE;
    this.guiComp.m_lblProcessTit.text = MAIN_PROCESS_T;
    this.guiComp.m_lblProcess.text = mstring.replaceString(
      MAIN_PROCESS,
      WorldMazeLogic.instance.getMazeProcess(mazeId) ?? 0,
    );
  }

  /** Whoever is inside when the time is up may finish, but finds no way back in. */
  private showTimeLeft(mazeId: number): void {
    const { TIP_TIME_CLOSE, TIME_IS_UP } = this.mLang.MAZE;
    // Zero seconds is falsy and so picks the closing text, while a remainder such as 90 is
    // formatted into the time-left sentence.
    const textOf = (seconds: number) =>
      seconds ? mstring.replaceString(TIP_TIME_CLOSE, mtime.timeLeft(seconds, mtime.ZM)) : TIME_IS_UP;
    // The end of the countdown brings a toast and leaves the screen open.
    countDown(this.guiComp.m_lblTimeLeft, endOf(mazeId), textOf, () => mpopupUtil.toast(TIME_IS_UP));
  }

  gridOpen(roomId: number): void {
    // The grid is updated before the options are drawn, since the option model takes its option
    // rows from the grid model.
    this.gridModel.updateGridsByOpenGridId(roomId);
    this.optModel.showOptByGridId(roomId);
  }

  private onEvent({ mazeId, mazeNodeList: { mazeRoomId }, result }: MazeAffairSC): void {
    if (mazeId !== this.mazeId) return;
    // The room is marked first, then its options are listed afresh, so that a finished option with
    // the hide flag can drop out. The result goes to the event window last, when the screen
    // beneath is up to date.
    this.gridModel.gridOptChange(mazeRoomId);
    this.optModel.showOptByGridId(mazeRoomId);
    CommonEventLogic.instance.updateEvent(result);
  }

  private onBag({ mazeId }: { mazeId: number }): void {
    if (mazeId !== this.mazeId || !this.moduleData.showBag) return;
    // Cleared before the check for the top screen. An answer that comes while another screen
    // covers this one is thereby used up, and cannot open the bag at some later MAZE_BAG event.
    this.moduleData.showBag = false;
    if (this.isOnTop) mmodule.showGuiModule(ModuleName.WorldMazeBagModule, { mazeId });
  }

  // ---- leaving ----

  doLeaveCheckProcess(): void {
    const { mazeId } = this;
    const { T_LEAVE_KEEP, T_LEAVE_GONE, LEAVE } = this.mLang.MAZE;
    const settle = () => mworldMazeProto.mazeResultReq(mazeId);
    // Must come before the settlement is requested: with an event still counted as running,
    // onSummayData could hold the result back, and the player would see no way out.
    this.optModel.forgetEvent();
    // At or above FULLY_EXPLORED the settlement is requested without a question. Below it the
    // player has to confirm, and the wording depends on whether the maze still has time left, in
    // which case secondsUntil gives a non-zero number.
    if ((WorldMazeLogic.instance.getMazeProcess(mazeId) ?? 0) >= FULLY_EXPLORED) settle();
    else
      mpopupUtil.alert({ msg: secondsUntil(endOf(mazeId)) ? T_LEAVE_KEEP : T_LEAVE_GONE, yes: LEAVE, yesFunc: settle });
  }

  /** After what else the same deed has brought. Whoever has gone to another screen meanwhile gets it with the way out. */
  showSummary(result: MazeSettleMentSC): void {
    // The box window takes the place of the summary while the boss box can still be collected;
    // both get the same result. If a popup is being presented, the chosen window is queued with a
    // condition that this screen is on top, otherwise it opens directly.
    const hasBox = WorldMazeLogic.instance.checkMazeBossBoxCanGet(result.mazeId);
    const name = hasBox ? ModuleName.WorldMazeEndBoxModule : ModuleName.WorldMazeSummaryModule;
    if (PopupLogic.instance.isPresenting)
      mpopupUtil.showPop(name, { result }, null, POPUP_ZINDEX.HEIGHT, () =>
        mmodule.isModuleTop(ModuleName.WorldMazeMainModule),
      );
    else mmodule.showGuiModule(name, { result });
  }
}

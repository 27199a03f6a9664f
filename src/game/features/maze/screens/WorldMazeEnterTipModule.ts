/*
 * Presents a maze before entry, with its text, rewards and remaining time, and sends the request
 * to enter it. update fills the panel and, for a random maze, has initDifficulty build the rows
 * that the arrows and the drop-down list choose from; an accepted choice ends in
 * _setSelDifficulty. The main module is opened by the MAZE_DETAIL event, not by the tap on the
 * enter button. Maze info is read from the logic at each use and may be gone, hence the fallbacks.
 */
import { countDown, fClass, FViewBinder, mlang, mmodule, mstring, mtime, type OpenData } from '#src/framework';
import { WorldMazeEnterTipUIGui } from '#src/gen/gui/World';
import type { MazeInfo } from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { mworldUtil } from '#src/game/features/world/WorldUtil';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { WorldMazeLogic } from '../WorldMazeLogic';
import { mworldMazeProto } from '../WorldMazeProto';

/** A fixed maze has no difficulty to choose. */
const HEIGHT = { RANDOM: 990, FIXED: 880 };

/** The door of a maze, with the choice of difficulty for a random one. */
@fClass('WorldMazeEnterTipModule')
export class WorldMazeEnterTipModule extends CompPanelUIBase<
  WorldMazeEnterTipUIGui,
  OpenData<'WorldMazeEnterTipModule'>
> {
  override guiCls = WorldMazeEnterTipUIGui;
  override binderCls = WorldMazeEnterTipBinder;
  override depLogic = WorldMazeLogic;
  override langKey = mworldConst.WORLD_LANG;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('WorldMazeEnterTipBinder')
class WorldMazeEnterTipBinder extends FViewBinder<WorldMazeEnterTipModule> {
  /** By rising difficulty; none for a fixed maze. */
  private _aRandMazes: Row<'maze_randbuild'>[] = [];
  /**
   * A Difficulty value from the rows, not a position in the list; selIndex converts it.
   */
  private _nSelDifficulty = 0;
  private _aRewIds: readonly number[] = [];

  /** Without the maze's fields once it has vanished. */
  private get info(): Partial<MazeInfo> {
    return WorldMazeLogic.instance.getMazeInfo(this.moduleData.mazeId) ?? {};
  }
  /** The difficulty after the highest one cleared. */
  private get nextToClear(): number {
    // With difficulty 3 cleared this is 4; with nothing cleared, or no info, it is 1.
    return (this.info.maxPassDifficulty ?? 0) + 1;
  }
  private get _aDifficults(): number[] {
    return this._aRandMazes.map(row => row.Difficulty);
  }
  /**
   * Gives -1 while no row has the selected difficulty, as before initDifficulty has filled the
   * rows.
   */
  private get selIndex(): number {
    return this._aDifficults.indexOf(this._nSelDifficulty);
  }

  override initViews(): void {
    const { m_listRew, m_compLv } = this.guiComp;
    m_listRew.itemRenderer = (i, item) => mitemUtil.setItemInfo(item, this._aRewIds[i]!, 0, false, true);
    m_compLv.m_listLv.itemRenderer = (i, entry) => {
      const { Difficulty } = this._aRandMazes[i]!;
      entry.title = mstring.replaceString(this.mLang.MAZE.DIFFICULT_TIT, Difficulty);
      // The lock shows progress only: with 2 cleared, 3 is open and 4 is locked. The limit from
      // maxDifficulty is checked on the tap, in tryDifficulty.
      entry.m_lockState.selectedPage = yesNo(Difficulty > this.nextToClear);
    };
  }

  override addEvents(): void {
    const gui = this.guiComp;
    gui.m_btnEnter.onClick(this.onEnter, this);
    gui.m_disscussBtn.onClick(() => mworldUtil.openMazeDiscuss(this.moduleData.mazeId));
    gui.m_iconDisLvTouch.onClick(() => mpopupUtil.toast(this.mLang.MAZE.CAN_NOT_SEL_DIFFICULT));
    // Needs no tryDifficulty: the button takes taps only while selIndex is above 0, so a row to
    // the left exists, and it is an easier one.
    gui.m_btnLeft.onClick(() => this._setSelDifficulty(this._aDifficults[this.selIndex - 1]!));
    // Goes through the checks, so a tap on the grey arrow ends in a toast. Past the last row
    // nothing happens.
    gui.m_btnRight.onClick(() => this.tryDifficulty(this.selIndex + 1));
    gui.m_iconLvBg.onClick(() => {
      gui.m_compLv.visible = !gui.m_compLv.visible;
      gui.m_compLv.m_listLv.selectedIndex = this.selIndex < 0 ? 1 : this.selIndex;
    });
    gui.m_compLv.m_listLv.onClickItem(i => {
      this.tryDifficulty(i);
      gui.m_compLv.visible = false;
    });
    this.listen(WorldMazeLogic.instance, mworldEvent.MAZE_DETAIL, ({ mazeId }) => {
      // An answer that arrives while another screen lies on top must not open the maze.
      if (!this.isOnTop) return;
      mmodule.showGuiModule(ModuleName.WorldMazeMainModule, { mazeId, mapId: this.moduleData.mapId });
      this.module.hide();
    });
  }

  override updateLang(): void {
    const { m_lblTipClose, m_lblTipTime, m_btnEnter, m_rewDesc, m_lblDesc, m_tipIcon } = this.guiComp;
    const { TIP_TIME_CLOSE, NETER_MAZE, CAN_GET_REW, MAIN_PROCESS } = this.mLang.MAZE;
    const { mazeId } = this.moduleData;
    // The id must have a config row, since destructuring a missing one throws.
    const { MazeText, MazeIcon } = WorldCfg.getMaze(mazeId)!;
    m_lblTipClose.text = mlang.text('COMMON').TIP_CLOSE;
    m_lblTipTime.text = mstring.replaceString(TIP_TIME_CLOSE, '');
    m_btnEnter.title = NETER_MAZE;
    m_rewDesc.title = CAN_GET_REW;
    m_lblDesc.text = WorldCfg.getMazeText(MazeText).Text;
    m_tipIcon.m_highState.selectedPage = yesNo(WorldCfg.isHighMaze(mazeId));
    m_tipIcon.title = mstring.replaceString(MAIN_PROCESS, this.info.process ?? 0);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.World, MazeIcon, m_tipIcon.m_iconMaze);
    // update calls updateLang too, so the countdown is set again from the current diffTime each
    // time. When it ends, the panel closes.
    countDown(this.guiComp.m_lblTime, this.info.diffTime ?? 0, mtime.ZM, () => this.module.hide());
  }

  override update({ mazeId }: OpenData<'WorldMazeEnterTipModule'>): void {
    const { m_centerNode, m_tipTitle, m_listRew, m_disscussBtn, m_groupLv, m_compLv } = this.guiComp;
    const { MazeName, RewardPreview } = WorldCfg.getMaze(mazeId)!;
    this.updateLang();
    m_tipTitle.text = MazeName;
    m_disscussBtn.visible = WorldCfg.checkHasDiscuss(mazeId);
    // Assigned before the list is filled, and the list gets the same length, so the renderer can
    // index it without a check.
    this._aRewIds = RewardPreview;
    fillCentred(m_listRew, RewardPreview.length);
    m_compLv.visible = false;
    m_groupLv.visible = WorldCfg.isRandMaze(mazeId);
    // Relies on m_groupLv.visible having just been set: 990 with the difficulty group, 880 without
    // it.
    muiUtil.popCenterNodeMiddle(m_centerNode, m_groupLv.visible ? HEIGHT.RANDOM : HEIGHT.FIXED);
    if (m_groupLv.visible) this.initDifficulty();
  }

  // ---- difficulty ----

  private initDifficulty(): void {
    const { m_compLv, m_iconDisLvTouch, m_iconLvBg, m_lblLvTip } = this.guiComp;
    const { difficult = 0, maxDifficulty = 0 } = this.info;
    const { CAN_NOT_SEL_DIFFICULT, DIFFICULTY_STAYS } = this.mLang.MAZE;
    m_lblLvTip.text = difficult ? CAN_NOT_SEL_DIFFICULT : DIFFICULTY_STAYS;
    // Empty entries are dropped, so an index in this array is also the index in the list. The
    // renderer, selIndex and tryDifficulty depend on that, and the array must be in place before
    // numItems is set.
    this._aRandMazes = Object.values(WorldCfg.getRandMaze(this.moduleData.mazeId) ?? {}).filter(row => !!row);
    m_compLv.m_listLv.numItems = this._aRandMazes.length;
    // A maze that already has a difficulty keeps it: this touch area answers taps with a toast,
    // and the drop-down can't be opened.
    m_iconDisLvTouch.visible = difficult > 0;
    m_iconLvBg.touchable = !difficult;
    // With rows 1 to 6, maxDifficulty 5 and 2 cleared, the limit is min(5, 3), so 3 is
    // preselected. findLast gives the highest match only because the rows rise. If no row fits,
    // the minimum is used.
    const highest = this._aDifficults.findLast(one => one <= Math.min(maxDifficulty, this.nextToClear));
    this._setSelDifficulty(difficult || (highest ?? mworldConst.WORLD_RM_DIFFICULTY_MIN));
  }

  /**
   * Selects the row at this index if it is allowed. The unlock limit is tested first, so the toast
   * about the previous difficulty appears only within it: with maxDifficulty 5 and 2 cleared, 6
   * names the unlock condition, 5 asks for the one before, and 3 is selected.
   */
  private tryDifficulty(index: number): void {
    const row = this._aRandMazes[index];
    if (!row) return;
    if (row.Difficulty > (this.info.maxDifficulty ?? 0))
      mpopupUtil.toast(UnlockLogic.instance.getUnlockTipByUnlockType(row.UnlockType, row.UnlockProgress));
    else if (row.Difficulty > this.nextToClear) mpopupUtil.toast(this.mLang.MAZE.LAST_DIFF_UNDO);
    else this._setSelDifficulty(row.Difficulty);
  }

  private _setSelDifficulty(difficulty: number): void {
    // Must be set first, as selIndex and the arrow states below are derived from it.
    this._nSelDifficulty = difficulty;
    this.guiComp.m_lblLv.text = mstring.replaceString(this.mLang.MAZE.DIFFICULT_TIT, difficulty);
    this.guiComp.m_compLv.m_listLv.selectedIndex = this.selIndex;
    this._updateLvLeftRightBtn();
  }

  /** A grey right arrow still takes taps, to say what is missing. */
  private _updateLvLeftRightBtn(): void {
    const { m_btnLeft, m_btnRight } = this.guiComp;
    const isFixed = !!this.info.difficult;
    // Undefined on the last row, which greys the right arrow.
    const next = this._aRandMazes[this.selIndex + 1];
    // Unlike the right arrow, the left one stops taking taps when it is grey, so its handler never
    // sees an index below 0.
    m_btnLeft.touchable = !isFixed && this.selIndex > 0;
    m_btnLeft.grayed = !m_btnLeft.touchable;
    m_btnRight.grayed = isFixed || !next || next.Difficulty > this.nextToClear;
    m_btnRight.touchable = !isFixed;
  }

  /**
   * Only a random maze without a difficulty sends the selection; otherwise the detail is requested
   * and the selection is ignored. Nothing is opened here, that is left to the MAZE_DETAIL
   * listener.
   */
  private onEnter(): void {
    const { mazeId } = this.moduleData;
    if (WorldCfg.isRandMaze(mazeId) && !this.info.difficult)
      mworldMazeProto.mazeRandDifficultySelReq(mazeId, this._nSelDifficulty);
    else mworldMazeProto.mazeDetailReq(mazeId);
  }
}

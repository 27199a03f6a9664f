/*
 * Lists what can be done in the current room and carries out the chosen option. A click either
 * moves to the start, begins leaving, or opens the event window, whose callbacks turn the player's
 * choices into requests for the maze, room and option they belong to. While that event runs, a
 * settlement may have to wait: it is kept in held and shown by onAllEnd, after a battle if one is
 * on screen.
 */
import { fClass, marray, mmodule } from '#src/framework';
import type { WorldGridOptionGui, WorldOptionLayerGui } from '#src/gen/gui/World';
import type { MazeSettleMentSC } from '#src/gen/messages';
import { WorldOptionLayerBase } from '#src/game/bases/world/WorldOptionLayerBase';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { type EventSendCallback, MAZE_OPTION_TYPE, MAZE_STATE } from '#src/game/features/guide/CommonEventConst';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { yesNo } from '#src/game/widgets/yesNo';
import { WorldMazeLogic } from '../WorldMazeLogic';
import { mworldMazeProto } from '../WorldMazeProto';
import type { WorldMazeMainBinder } from './WorldMazeMainModule';

type Option = Row<'maze_option'>;

const { MAZE_OPT_ID, MAZE_OPT_HIDE_FLAG } = mworldConst;

/** What can be done in a room of a maze. */
@fClass('WorldMazeOptLayerModel')
export class WorldMazeOptLayerModel extends WorldOptionLayerBase<Option> {
  /**
   * The room whose options were drawn last; play takes it as the room of the clicked option.
   */
  private gridId = 0;
  /**
   * Set by play and cleared by forgetEvent, whether the event came to its end or was abandoned.
   */
  private isEventRunning = false;
  /** A settlement that waits for the end of the running event. */
  private held: MazeSettleMentSC | null = null;

  constructor(
    mazeId: number,
    optUI: WorldOptionLayerGui,
    private readonly _binder: WorldMazeMainBinder,
  ) {
    super(mazeId, optUI);
  }

  /**
   * The layer can be given another maze, so the id is replaced and nothing of an earlier event is
   * carried over.
   */
  initByMaze(mazeId: number): void {
    this.id = mazeId;
    this.forgetEvent();
    this.showUI(false);
  }

  getShowOptList(roomId: number): Option[] {
    const logic = WorldMazeLogic.instance;
    // Option ids without a config row are dropped by the flatMap. Of the rest, an option goes
    // missing from the list when it has the hide flag and is already over in this room; a finished
    // one without the flag stays.
    const listed = (WorldCfg.getMazeRoomFromTree(this.id, roomId)?.OptionID ?? [])
      .flatMap(id => this._binder.gridModel.getOptCfg(id) ?? [])
      .filter(({ OptionID, isHide }) => isHide !== MAZE_OPT_HIDE_FLAG || !logic.isOptOver(this.id, roomId, OptionID));
    // The bounds are inclusive: three options sort from 0 to 2, and an empty list gives 0 to -1, a
    // range with nothing in it.
    marray.quickSortBigWithP(listed, 0, listed.length - 1, 'Weight');
    return listed;
  }

  override showOptByGridId(roomId: number): void {
    const { m_list, m_optionType, m_lblEmpty } = this.optUI;
    this.gridId = roomId;
    // Replaced before numItems is set, because the row renderer reads its option from aOptList by
    // index.
    this.aOptList = this.getShowOptList(roomId);
    this.showUI(true);
    m_lblEmpty.text = this._binder.mLang.OPT_ALL_OVER;
    m_optionType.selectedPage = this.aOptList.length ? 'button' : 'empty';
    m_list.numItems = this.aOptList.length;
    this.fitRows();
  }

  protected override itemRenderOptionBtn(index: number, row: WorldGridOptionGui): void {
    const { OptionName, OptionDes, isMust } = this.aOptList[index]!;
    row.m_lblTit.text = OptionName;
    row.m_lblDesc.text = OptionDes;
    row.m_mustState.selectedPage = yesNo(isMust);
    super.itemRenderOptionBtn(index, row);
  }

  protected override onClickItem(row: WorldGridOptionGui): void {
    // Clicks are ignored while the grid model reports that the player is leaving the room, as the
    // options shown still belong to it.
    if (this._binder.gridModel.isLeaving) return;
    // Rows and options are matched by position, so the list must hold one child per option in the
    // order of aOptList.
    const option = this.aOptList[this.optUI.m_list.children.indexOf(row)]!;
    if (option.OptionID === MAZE_OPT_ID.START) this._binder.gridModel.toStartGrid(true);
    else if (option.OptionID === MAZE_OPT_ID.EXIT) this._binder.doLeaveCheckProcess();
    else this.play(option);
  }

  private play({ OptionID, AffairID, isMust }: Option): void {
    // Copied here because the callbacks run later, when the layer may already show another room;
    // requests and completion must still name the room where the event began.
    const { id: mazeId, gridId } = this;
    const sendCallback: EventSendCallback = ({ dlgId, option, para }, type) => {
      const line = [mazeId, gridId, OptionID, dlgId] as const;
      // Everything but a merchant's choice is sent straight to the server. For a merchant, para is
      // the shop type, and the store gets callbacks that repeat the same four ids when it loads or
      // buys.
      if (type !== MAZE_OPTION_TYPE.MAZE_MERCHANT) return mworldMazeProto.mazeEventReq(...line, option, para);
      mmodule.showGuiModule(ModuleName.StoreMainModule, {
        storeType: mstoreConst.STORE_TYPE.STORE_MAZE,
        shopType: Number(para),
        npcId: speakerOf(AffairID, dlgId),
        reqFunc: () => mworldMazeProto.mazeShopReq(...line),
        buyFunc: (ShopID, num) => mworldMazeProto.mazeShopBuyReq(...line, ShopID, num),
      });
    };
    this.isEventRunning = true;
    mmodule.showGuiModule(ModuleName.CommonEventModule, {
      fromType: mcommonConst.EVT_FROM_TYPE.WORLD_MAZE,
      sourceType: mlevelPriConst.LVEL_PRIVILEGE_TYPE.WORLD_MAZE_BATTLE_SKIP,
      mainNode: String(mazeId),
      subNode: '',
      affairID: AffairID,
      sendCallback,
      // Completing a mandatory option changes the state of the room on the grid. The check on
      // module skips this if the screen has been closed in the meantime.
      eventEndCallback: status => {
        if (status === MAZE_STATE.COMPLETE && isMust && this._binder.module)
          this._binder.gridModel.gridOptChange(gridId);
      },
      allEndCallback: () => this.onAllEnd(),
    });
  }

  // ---- the settlement ----

  onSummayData(result: MazeSettleMentSC): void {
    // Held back just when the boss box can be collected and an event is still running, so that the
    // box window does not cut into the event. In other cases the summary is shown immediately.
    if (this.isEventRunning && WorldMazeLogic.instance.checkMazeBossBoxCanGet(this.id)) this.held = result;
    else this._binder.showSummary(result);
  }

  /** An event that was left unfinished never reports its end, and would hold back the next settlement for good. */
  forgetEvent(): void {
    this.isEventRunning = false;
    this.held = null;
  }

  private onAllEnd(): void {
    // Read before forgetEvent, which sets the field to null.
    const { held } = this;
    this.forgetEvent();
    if (!held) return;
    if (!mmodule.isShowByModule(ModuleName.BattleModule)) return this._binder.showSummary(held);
    const battle = BattleLogic.instance;
    // Setting the end function replaces the present one, so that one is kept and called first with
    // the same outcome; the summary follows it.
    const before = battle.battleData.battleEndFunc;
    battle.setFightEndFunc((...outcome) => {
      before?.(...outcome);
      this._binder.showSummary(held);
    });
  }
}

/**
 * Finds the line by its order number within the affair's dialogue and takes the first role as the
 * speaker. A missing affair, dialogue or line ends in undefined.
 */
function speakerOf(affairId: number, lineId: number): number | undefined {
  const lines = TravelCfg.getAffairDialogCfg(TravelCfg.getAffairCfg(affairId)?.DialogueID ?? 0);
  return Object.values(lines ?? {}).find(({ DialogueOrder }) => DialogueOrder === lineId)?.RoleID[0];
}

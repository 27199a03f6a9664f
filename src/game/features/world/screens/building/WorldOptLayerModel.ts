/*
 * Lists what can be done in a room and carries out the option that is clicked. `getShowOptList`
 * works the list out from the tables, the unlocked state and the time of day; the room layer uses
 * it too, for its signs. `showOptByGridId` stores the room, its box and the list, and clicks rely
 * on these until the next call. An option opens either a character's screen or the event screen,
 * and a completed event redraws the list and lets the view glide to the rooms it leads to.
 */
import { fClass, mevent, mmodule, mmoduleEvent, mtime } from '#src/framework';
import type { WorldGridOptionGui, WorldOptionLayerGui } from '#src/gen/gui/World';
import type { JewelleryBoxInfo, PickJewelleryBoxSC } from '#src/gen/messages';
import { WorldOptionLayerBase } from '#src/game/bases/world/WorldOptionLayerBase';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { MAZE_STATE } from '#src/game/features/guide/CommonEventConst';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { WorldCfg } from '../../WorldCfg';
import { mworldConst } from '../../WorldConst';
import { WorldLogic } from '../../WorldLogic';
import { mworldProto } from '../../WorldProto';
import { mworldType } from '../../WorldType';
import type { WorldBuildRoomBinder } from './WorldBuildRoomModule';

type Option = Row<'world_option'>;

const { DEFAULT, CYCLE, TIMEIMG, NPC } = mworldType.WORLD_REFRESH_TYPE;

/** What can be done in a room of a building. */
@fClass('WorldOptLayerModel')
export class WorldOptLayerModel extends WorldOptionLayerBase<Option> {
  /**
   * The room last listed, kept while the list is hidden; 0 before the first.
   */
  private gridId = 0;
  /** The building's box, while the listed room holds it. */
  private _jewelleryBoxInfo: JewelleryBoxInfo | null = null;

  constructor(
    private mapId: number,
    buildId: number,
    optUI: WorldOptionLayerGui,
    private readonly _binder: WorldBuildRoomBinder,
  ) {
    super(buildId, optUI);
    optUI.m_lblEmpty.text = _binder.mLang.OPT_ALL_OVER;
  }

  initByMapAndBuild(mapId: number, buildId: number): void {
    this.mapId = mapId;
    this.id = buildId;
    // While the list is hidden `refresh` does nothing, so no room is listed until one is opened.
    this.showUI(false);
  }

  /** The room's own options, its box, its people, and the random events that are open. */
  getShowOptList(gridId: number): Option[] {
    const room = WorldCfg.getWorldRoomCfg(gridId);
    if (!room) return [];
    const world = WorldLogic.instance;
    const box = this.boxIn(gridId);
    // A room without an unlocked record has neither people nor random events, but its own options
    // are still considered.
    const { npcMap = {}, rndOptList = [] } = world.getUnlockRoomDetail(gridId) ?? {};
    const random = [...Object.values(npcMap).map(npc => npc.optId), ...rndOptList];
    const listed: Option[] = [];
    const consider = (id: number, isRandom: boolean) => {
      const option = WorldCfg.getWorldOptCfg(id);
      if (!option || world.isOptInDel(id) || !isInHours(option)) return;
      // A room's own option is there from the start only if its refresh type is the default one as
      // well; for a random one the initial mark is enough. So an initial option of type `CYCLE` is
      // left out when only the room names it, yet listed when it stands in `rndOptList`.
      const isInitial =
        option.Initial === mworldConst.WORLD_INITIAL.DEFAULT && (isRandom || option.RefreshType === DEFAULT);
      // The other way in is having been brought up by another option; on this path one already
      // listed is not added twice.
      if (isInitial || (world.isOptInRefresh(id) && !listed.includes(option))) listed.push(option);
    };
    // The option of the box passes the same tests as the others and comes right after the room's
    // own.
    for (const id of box ? [...room.OptionID, box.optId] : room.OptionID) consider(id, false);
    for (const id of random) consider(id, true);
    return listed;
  }

  private boxIn(gridId: number): JewelleryBoxInfo | null {
    // Read from the current state each time, so a box that has been taken drops out at the next
    // listing.
    const box = WorldLogic.instance.getUnlockBuildDetail(this.id)?.jewelleryBoxInfo;
    return box?.roomId === gridId ? box : null;
  }

  override showOptByGridId(gridId: number): void {
    const { m_list, m_optionType } = this.optUI;
    this.showUI(true);
    this.gridId = gridId;
    // Kept for `play`, which picks the request by comparing the clicked option with the one of the
    // box.
    this._jewelleryBoxInfo = this.boxIn(gridId);
    this.aOptList = this.getShowOptList(gridId);
    m_optionType.selectedPage = this.aOptList.length ? 'button' : 'empty';
    // Set after `aOptList`, which the row renderer reads by index.
    m_list.numItems = this.aOptList.length;
    this.fitRows();
  }

  refresh(): void {
    // Without this check a hidden list would pop open, because `showOptByGridId` also shows the
    // layer.
    if (this.optUI.visible) this.showOptByGridId(this.gridId);
  }

  onJewelleryBoxEvent({ roomId }: PickJewelleryBoxSC): void {
    this.showOptByGridId(roomId);
  }

  protected override itemRenderOptionBtn(index: number, row: WorldGridOptionGui): void {
    row.m_lblTit.text = this.aOptList[index]!.OptionName;
    row.m_lblDesc.text = this.aOptList[index]!.OptionDes;
    super.itemRenderOptionBtn(index, row);
  }

  protected override onClickItem(row: WorldGridOptionGui): void {
    // The row's place among the children is its index in `aOptList`, so the list may hold nothing
    // but option rows.
    const option = this.aOptList[this.optUI.m_list.children.indexOf(row)]!;
    mevent.dispatchFEventWith(mmoduleEvent.MOUSE_TOUCH, row);
    if (!isInHours(option)) this.onTooLate();
    else if (option.RefreshType === NPC) this.meet(option);
    else this.play(option);
  }

  /** Its hours have ended while the list stood open. */
  private onTooLate(): void {
    mpopupUtil.toast('来晚了，人已经散了');
    // Listing again drops the option, since its hours are checked there. The sign of the room may
    // have rested on it and is redrawn too.
    this.showOptByGridId(this.gridId);
    this._binder.gridModel.updateGridIcon(this.gridId);
  }

  /**
   * For an option of this type the affair id is the id of the character.
   */
  private meet({ AffairID: npcId, OptionID }: Option): void {
    const { m_btnLeave } = this._binder.guiComp;
    const showLeave = () => void (m_btnLeave.visible = true);
    WorldLogic.instance.showNpcModule(npcId, this.mapId, this.id, this.gridId, OptionID, showLeave);
    // The only way out stays where the character's screen could not be opened.
    if (mmodule.getModules().has(ModuleName.WorldNpcChatModule)) m_btnLeave.visible = false;
  }

  private play(option: Option): void {
    // Copied now because the callbacks run later, when another room may be listed.
    const { mapId, id: buildId, gridId } = this;
    const { OptionID, AffairID, RefreshType } = option;
    // Taking the box has a request of its own with the same arguments. Without a box the
    // comparison is with undefined and the ordinary request is used.
    const send =
      OptionID === this._jewelleryBoxInfo?.optId ? mworldProto.optJewelleryBoxEventReq : mworldProto.optEventReq;
    const isRandom = RefreshType === CYCLE || RefreshType === TIMEIMG;
    mmodule.showGuiModule(ModuleName.CommonEventModule, {
      fromType: mcommonConst.EVT_FROM_TYPE.WORLD,
      mainNode: String(mapId),
      subNode: String(buildId),
      affairID: AffairID,
      sourceType: isRandom ? mlevelPriConst.LVEL_PRIVILEGE_TYPE.WORLD_RANDOM_BATTLE_SKIP : undefined,
      sendCallback: step => send(mapId, buildId, gridId, OptionID, step.dlgId, step.option, step.para),
      eventEndCallback: status => {
        // Only a completed event changes the list and moves the view; the title reset is
        // considered however the event ended.
        if (status === MAZE_STATE.COMPLETE) this.onComplete(gridId, option);
        offerTitleReset(OptionID);
      },
    });
  }

  private onComplete(gridId: number, { OptionID, FinishTips }: Option): void {
    // The toast may outlast the player's stay in this building.
    const glide = () => this._binder.optModel === this && this._binder.gridModel.centerGridsByOptFinish(OptionID);
    // The list is redrawn at once, while the glide waits until the toast is over, if there is one.
    this.showOptByGridId(gridId);
    if (FinishTips) mpopupUtil.toast({ msg: FinishTips, overCb: glide });
    else glide();
  }
}

/** Some events can only be met between two hours of the day. */
function isInHours({ RefreshType, RefreshValue: [from = 0, to = 24] }: Option): boolean {
  const now = mtime.getTime();
  // The start counts and the end does not: with hours 9 and 18 the option is open at 9:00 sharp
  // and closed at 18:00 sharp. Missing values mean the whole day, 0 to 24. Both hours fall on the
  // same day, so the first must be the smaller.
  return RefreshType !== TIMEIMG || (now >= mtime.secToToday(now, from) && now < mtime.secToToday(now, to));
}

function offerTitleReset(optionId: number): void {
  // Without the setting this is NaN, which equals no option id, and nothing is offered.
  const resetOption = Number(CommonCfg.getGlobalId(GLOBAL_ID.TITLE_RESET)?.Value[3]);
  if (optionId === resetOption && muser.myData.attrInfo.title > 0)
    mmodule.showGuiModule(ModuleName.RoleTitleResetModule);
}

/*
 * Runs one node of the road as a map of rooms and reports the player's choices to the server.
 * Opening clears the map and asks for the progress; when that arrives, the rooms are built and the
 * node's story is shown. A tapped room plays its marker and then opens either its dialogue or the
 * exit, with touches locked in the meantime. Completed rooms come from TravelLogic's list and from
 * finished dialogues, and leaving also closes the windows that may still lie on top.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { muser } from '#src/game/player/UserData';
import { PopupLogic } from '#src/game/shell/alerts/PopupLogic';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { TravelMazeMainUIGui } from '#src/gen/gui/Travel';
import { TravelCfg } from '../TravelCfg';
import { mtravelConst } from '../TravelConst';
import { mtravelEvent } from '../TravelEvent';
import { TravelLogic } from '../TravelLogic';
import { mtravelProto } from '../TravelProto';
import { MazeMap, type MazeRoom } from './MazeMap';
import { TravelBase } from './TravelBase';

/** By the room's marker; `TRAVEL_CLICK4` for any other. */
const CLICK_SOUND: Readonly<Record<string, number>> = {
  men_fx: SoundId.TRAVEL_CLICK2,
  tanhao_fx: SoundId.TRAVEL_CLICK1,
  wenhao_fx: SoundId.TRAVEL_CLICK1,
  zhandoubiaoshi_fx: SoundId.TRAVEL_CLICK3,
};

/** One node of the road: rooms with story events, each revealing the next, up to the exit. */
@fClass('TravelMazeModule')
export class TravelMazeModule extends TravelBase<TravelMazeMainUIGui, OpenData<'TravelMazeModule'>> {
  override guiCls = TravelMazeMainUIGui;
  override binderCls = TravelMazeBinder;
}

@fClass('TravelMazeBinder')
class TravelMazeBinder extends FViewBinder<TravelMazeModule> {
  private map!: MazeMap;
  /** None until the progress has arrived. */
  private node: Row<'travel'> | null = null;
  /** False from entering a room until its dialogue has closed. */
  private canTouch = false;

  override initViews(): void {
    this.map = new MazeMap(this.guiComp.m_map, room => this.onClickRoom(room));
  }

  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_closeBtn, () => this.goBack());
    this.listen(TravelLogic.instance, mtravelEvent.TRAVEL_EVENT_ID.UPDATE_TRAVEL_PROGREE, this.build);
  }

  override beforeShow(): void {
    // Forgetting the node makes the next progress event build the map even when the same node is
    // entered again; otherwise build would take it for a repeat and leave the cleared map empty.
    this.node = null;
    this.map.clear();
    this.setTouchable(true);
    this.drawNode();
    mtravelProto.affairInfoReq();
  }

  override onShow(): void {
    if (!this.moduleData.isNewPlayer) return;
    // The flag is cleared at once, so the cover fades out a single time and not on a later showing
    // with the same data.
    this.moduleData.isNewPlayer = false;
    const { m_changeModuleBg: cover } = this.guiComp;
    cover.visible = true;
    mmodule.hideModule(ModuleName.AccpRewardModule);
    mtweenUtil.showGuiTweenTo(cover, 'alpha', 1, 0, mcommonConst.CHANGE_MODULE_TIME, () => (cover.visible = false));
  }

  override onBeVisible(): void {
    // Rooms may have been completed while another screen lay on top, so the map catches up before
    // the markers play.
    this.map.completeListed(TravelLogic.instance.mazeData.cmptMazeNode);
    this.map.playAwaitingMarkers();
    this.playMusic();
  }

  /** The titles and the landscape of the current node. */
  private drawNode(): Row<'travel'> | null {
    const { m_closeBtn, m_bigTitleLbael, m_sumTitleLbael, m_bg } = this.guiComp;
    const node = TravelCfg.getTravelCfg(TravelLogic.instance.mazeData.traveId);
    if (!node) return null;
    // With a limit of 3, node 3 hides the close button and node 4 shows it.
    m_closeBtn.visible = node.TravelID > CommonCfg.getTravelNoLeaveNodeId();
    m_bigTitleLbael.text = node.MazeMap;
    m_sumTitleLbael.text = node.MazeName;
    const map = TravelCfg.getMapDataFormMapId(node.TravelMap);
    if (map) WorldCfg.loadMapById(map.MapPic, m_bg);
    return node;
  }

  private build(): void {
    const before = this.node;
    const node = (this.node = this.drawNode());
    if (!node) return;
    // The screens before this one have asked too. A text that is being read must not begin anew.
    if (node === before) return this.map.completeListed(TravelLogic.instance.mazeData.cmptMazeNode);
    this.setTouchable(true);
    this.map.build(node.TravelID, TravelLogic.instance.mazeData.cmptMazeNode);
    if (node.MazeStory)
      mmodule.showGuiModule(ModuleName.TypeWriterModule, {
        str: node.MazeStory,
        autoHide: false,
        showArrow: true,
        // The guide waits until the story has been closed, so that the two do not overlap.
        closeCallback: () => this.checkGuide(),
      });
    this.playMusic();
  }

  private playMusic(): void {
    // Becoming visible also ends up here, before the progress has arrived; without a node or a
    // track the current music goes on.
    if (this.node?.Bgm) AudioLogic.instance.playById(this.node.Bgm, true, true);
  }

  private setTouchable(flag: boolean): void {
    // The flag and the covering layer change together: the flag also stops taps that come through
    // the map's own callback.
    this.canTouch = flag;
    this.guiComp.m_touchBg.visible = !flag;
  }

  private checkGuide(): void {
    const { traveId, cmptMazeNode } = TravelLogic.instance.mazeData;
    if (this.module?.isShow() && traveId === 1 && cmptMazeNode.length <= 1)
      GuideLogic.instance.checkFistTravelMazeItem();
  }

  // ---- rooms ----

  private onClickRoom(room: MazeRoom): void {
    if (!this.canTouch || !this.node) return;
    this.map.centreOn(room, true);
    // A closed room is just moved to the centre, though the tap is reported below all the same.
    if (room.isOpen) this.tryRoom(room, this.node);
    const { section, travelIndex } = TravelLogic.instance.getTravelProgress();
    mthinkUtil.travel({ node: section, subNode: travelIndex, cell_id: String(room.mazeId) });
  }

  private tryRoom(room: MazeRoom, node: Row<'travel'>): void {
    // Exactly the required amount is enough: with EnergyConsume 5, power 5 enters and 4 gets the
    // alert.
    if (muser.myData.attrInfo.power < node.EnergyConsume) return mpopupUtil.alert({ msg: '体力不足，无法游历迷宫' });
    AudioLogic.instance.playById(CLICK_SOUND[room.mazeTravelCfg.AffairTypeIcon] ?? SoundId.TRAVEL_CLICK4);
    room.playShow(() => {
      // While this marker played, another room may have been tapped, or a popup come up.
      if (!this.canTouch || PopupLogic.instance.isPresenting) return room.playIdle();
      this.setTouchable(false);
      if (room.isExit) this.enterExit(room);
      else this.enterStory(room);
    });
  }

  private passNode({ mazeId: nodeId }: MazeRoom): void {
    // Passing is sent as an event of the exit room with no dialogue and no option, and the screen
    // closes without waiting for the reply.
    mtravelProto.toGetMazeEventReq({ nodeId, dlgId: 0, option: 0, para: '' });
    this.leave();
  }

  /** Where nothing is left but the exit, going back passes the node as well. */
  private goBack(): void {
    // An open story leaves exit undefined, so going back does not give up rooms that can still be
    // played. With too little power the node is not passed either, and the screen just closes.
    const exit = this.map.hasOpenStory() ? undefined : this.map.openExit;
    if (exit && this.node && muser.myData.attrInfo.power >= this.node.EnergyConsume) this.passNode(exit);
    else this.leave();
  }

  private enterExit(exit: MazeRoom): void {
    const finish = () => this.passNode(exit);
    if (!this.map.hasOpenStory()) return finish();
    // The alert blocks touches itself, and may be closed by neither of its buttons.
    this.setTouchable(true);
    mpopupUtil.alert({ msg: '还有未完成的事件,离开后无法再次进入，是否确定离开?', yesFunc: finish });
  }

  private enterStory({ mazeId, mazeTravelCfg }: MazeRoom): void {
    const logic = TravelLogic.instance;
    const { section, travelIndex } = logic.getTravelProgress();
    mmodule.showGuiModule(ModuleName.CommonEventModule, {
      fromType: mcommonConst.EVT_FROM_TYPE.TRAVEL_MAZE,
      sourceType: mlevelPriConst.LVEL_PRIVILEGE_TYPE.TRAVEL_BATTAL_SKIP,
      mainNode: String(section),
      subNode: String(travelIndex),
      affairID: mazeTravelCfg.AffairID,
      mazeId,
      sendCallback: ({ dlgId, option, para }) =>
        mtravelProto.toGetMazeEventReq({ nodeId: mazeId, dlgId, option, para }),
      eventEndCallback: () => {
        // The dialogue can end after the maze has closed, and its rooms must not be touched then.
        if (!this.module?.isShow()) return;
        this.setTouchable(true);
        this.map.completeListed(logic.mazeData.cmptMazeNode);
        const room = this.map.roomOf(mazeId);
        // A room that is still open after the dialogue can be tried again, so its marker returns
        // to idling.
        if (room?.isOpen) room.playIdle();
      },
      allEndCallback: () => {
        if (!this.module?.isShow()) return;
        // Marks the room directly, without waiting for the server's list to name it.
        this.map.complete(mazeId);
        this.checkGuide();
      },
    });
  }

  private leave(): void {
    // The exit, the close button and the alert can all lead here, so a second call does nothing.
    if (!this.module?.isShow()) return;
    if (this.moduleData.isPrologue)
      mmodule.showGuiModule(ModuleName.TravelMainViewModule, {
        type: mtravelConst.TRAVEL_VIEW_TYPE.TRAVEL,
        closeCallback: () => muiUtil.toLobby(),
      });
    this.module.hide();
    // Any of these may still lie over the maze and would otherwise stay on the next screen; those
    // that are not showing are skipped.
    for (const name of [
      ModuleName.TypeWriterModule,
      ModuleName.CommonEventModule,
      ModuleName.BoxGameModule,
      ModuleName.PropModule,
    ])
      if (mmodule.isShowByModule(name)) mmodule.hideModule(name);
  }
}

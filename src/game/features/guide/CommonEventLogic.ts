import { fClass, fSingle, FSingleBase, mevent, mmodule, mtrace } from '#src/framework';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { mtravelEvent } from '#src/game/features/travel/TravelEvent';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { PopupLogic } from '#src/game/shell/alerts/PopupLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { AffairResultInfo, FightSC, ItemListInfo } from '#src/gen/messages';
import { type EventEndCallback, type EventSendCallback, MAZE_OPTION_TYPE, MAZE_STATE } from './CommonEventConst';

const { NORMAL, COMPLETE } = MAZE_STATE;
const { NEXT_CHAT, CONSUME, BATTLE, BATTLE_NOT_UI } = MAZE_OPTION_TYPE;
const REVEAL_INTERVAL = 0.2;

export interface CommonEventData {
  /** A `MAZE_STATE`, set when the dialogue has closed. */
  clientStatus: number;
  serviceStatus: number;
  /** Of the option that was sent last. */
  type: number;
  sendCallback?: EventSendCallback;
  eventEndCallback?: EventEndCallback;
  allEndCallback?: () => void;
  /** The line that the server chose to go on with. */
  nextDlg: number;
  /** Until the dialogue has closed. */
  isEventChat: boolean;
  /** Of the latest result, until they are shown. */
  rewardList: ItemListInfo[];
}

/** Stands between the dialogue screen and the feature that plays a story event, and ends the event when both are done. */
@fSingle
@fClass('CommonEventLogic')
export class CommonEventLogic extends FSingleBase {
  /** Of the latest event; it stays after the event has ended. */
  eventData: CommonEventData | null = null;
  battleResultData: FightSC | null = null;
  private isShowReward = true;
  /** The player's moral value as last told. */
  private moral = 0;
  /** Waits for the end of the event. */
  private levelCallback: (() => void) | null = null;

  static override get instance(): CommonEventLogic {
    return this.single();
  }

  // ---- from the dialogue ----

  initEventData(
    isShowReward: boolean,
    sendCallback?: EventSendCallback,
    eventEndCallback?: EventEndCallback,
    allEndCallback?: () => void,
  ): void {
    this.eventData = {
      clientStatus: NORMAL,
      serviceStatus: NORMAL,
      type: NEXT_CHAT,
      sendCallback,
      eventEndCallback,
      allEndCallback,
      nextDlg: 0,
      isEventChat: true,
      rewardList: [],
    };
    this.isShowReward = isShowReward;
    this.moral = muser.myData.getPlayerAttrByItemId(ITEM_ID.MORAL);
    this.battleResultData = null;
    // The event before may never have ended on the server. Its popup waits in the queue until this dialogue is over.
    this.runLevelCallback();
  }

  updateEventType(type: number): void {
    if (this.eventData) this.eventData.type = type;
  }

  /** The dialogue has closed. */
  updateEventClientStatus(clientStatus: number): void {
    const event = this.eventData;
    if (!event) return;
    event.clientStatus = clientStatus;
    event.eventEndCallback?.(event.serviceStatus, clientStatus);
    event.isEventChat = false;
    mtrace.log('updateEventClientStatus', clientStatus, event.serviceStatus);
    // An unfinished event never reaches its end step, and the level gained meanwhile is still announced.
    if (clientStatus === MAZE_STATE.ERROR) this.runLevelCallback();
    this.showReward();
  }

  // ---- from the server ----

  /** Every feature hands the result of its reply to this. */
  updateEvent({ eventType, eventFlag, nextDlg, rewardList, evtInfo }: AffairResultInfo): void {
    if ((eventType === BATTLE || eventType === BATTLE_NOT_UI) && evtInfo) {
      const fight = ProtoManager.decodeBytes2Msg(PacketID.WS_MSG_FIGHT_INFO, evtInfo.value) as FightSC;
      mtrace.log('event fight', fight.missionId, fight.result);
      BattleLogic.instance.setFightInfo(fight);
      this.battleResultData = fight;
    }
    if (this.eventData) this.eventData.nextDlg = nextDlg;
    const isPassed = eventFlag === mcommonConst.COMMON_EVENTFLAG.YES;
    this.updateEventServiceStatus(rewardList, isPassed ? COMPLETE : (this.eventData?.serviceStatus ?? NORMAL));
  }

  /** What the choice has done to the player's name. */
  private tellMoral(): void {
    const before = this.moral;
    this.moral = muser.myData.getPlayerAttrByItemId(ITEM_ID.MORAL);
    UserInfoLogic.instance.tellMoral(before, this.moral);
  }

  /** Without an event, as when a maze is left right after a login, the rewards are simply shown. */
  updateEventServiceStatus(rewardList: ItemListInfo[], serviceStatus: number, fight?: FightSC): void {
    const event = this.eventData;
    if (!event) return void (rewardList.length && muiUtil.showReward(rewardList));
    event.rewardList = rewardList;
    event.serviceStatus = serviceStatus;
    if (fight) this.battleResultData = fight;
    if (event.type === CONSUME) mevent.dispatchFEventWith(mtravelEvent.TRAVEL_EVENT_ID.SHOW_MAZE_REWAVE);
    this.showReward();
  }

  // ---- the end ----

  /** Runs again for a result that comes after the event, and then shows only that result's rewards. */
  showReward(): void {
    const event = this.eventData;
    if (event?.clientStatus !== COMPLETE || event.serviceStatus !== COMPLETE) return;
    this.tellMoral();
    PopupLogic.instance.showFirstPop();
    const { rewardList, allEndCallback } = event;
    event.rewardList = [];
    event.allEndCallback = undefined;
    const done = () => this.showCallback(allEndCallback);
    if (rewardList.length && this.isShowReward) muiUtil.showReward(rewardList, done);
    else done();
  }

  private showCallback(allEndCallback?: () => void): void {
    if (this.isDisposed) return;
    allEndCallback?.();
    this.runLevelCallback();
  }

  /** No dialogue is on the screen. */
  isEventEnd(): boolean {
    return !this.eventData?.isEventChat || !mmodule.isShowByModule(ModuleName.CommonEventModule);
  }

  /** Runs the callback now, or during a dialogue at the end of its event. */
  showLevelView(callback: () => void): void {
    if (this.eventData?.isEventChat) this.levelCallback = callback;
    else callback();
  }

  private runLevelCallback(): void {
    const callback = this.levelCallback;
    this.levelCallback = null;
    callback?.();
  }

  // ---- heroes among rewards ----

  /** Shows the card of each hero in the list who deserves one, one after the other, and then calls back. */
  showDisView(rewards: readonly { itemId: number }[], callback: () => void): void {
    const cards = rewards.flatMap(({ itemId }) => {
      const item = ItemCfg.getItemCfgById(itemId);
      const role = item?.ItemType === ITEM_TYPE.ITEM_ROLE ? RoleCfg.getRole(item.Param1) : null;
      if (role?.ShowMark !== 1) return [];
      const pending = KnightDetailLogic.instance.RoleShows.find(({ roleId }) => roleId === role.RoleID);
      return { roleId: role.RoleID, isNew: !!pending?.isNew };
    });
    const { RecruitRoleModule } = ModuleName;
    const showNext = (): void => {
      const card = cards.shift();
      if (!card) return callback();
      const open = () => {
        // The card of another list, or of a recruitment, comes first.
        if (mmodule.getManager().getModule(RecruitRoleModule)?.isClosed === false) return wait();
        mmodule.showGuiModule(RecruitRoleModule, {
          ...card,
          showBack: false,
          emptyClose: true,
          closeCallback: showNext,
        });
        // A card that was refused never closes.
        if (!mmodule.isShowByModule(RecruitRoleModule)) showNext();
      };
      const wait = () => void this.timer.scheduleOnce(this, open, REVEAL_INTERVAL);
      wait();
    };
    showNext();
  }
}

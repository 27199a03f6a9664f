/*
 * Runs the town screen: it shows the scrolling town, keeps its red dots up to date and greets the
 * arriving player with prompts. The signs and the background model are made in initViews;
 * addLogicEvents then ties events of the feature logics to small repaints, done by the binder or
 * by the module itself. Coming back to the town repaints dots and schedules the greeting, while
 * beforeShow also asks the server for new records. The greeting tests its conditions when it runs,
 * not when it is scheduled. Chat buttons concern the whole UI layer, so a function outside the
 * class sets them.
 */
import { EventManager, fClass, GameLayer, mmodule, ModuleEvent, ModuleManager, mtrace } from '#src/framework';
import type { CompBtnRedItemGui } from '#src/gen/gui/Common';
import { LobbyMainUIGui } from '#src/gen/gui/Lobby';
import { machievementEvent } from '#src/game/features/achievement/AchievementEvent';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { ActSpurtLogic } from '#src/game/features/activity/ActSpurtLogic';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { marenaEvent } from '#src/game/features/arena/ArenaEvent';
import { ArenaRedLogic } from '#src/game/features/arena/ArenaRedLogic';
import { BAG_EVENT } from '#src/game/features/bag/BagEvent';
import { AuctionEvent } from '#src/game/features/auction/AuctionEvent';
import { AuctionLogic } from '#src/game/features/auction/AuctionLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mchatProto } from '#src/game/features/chat/ChatProto';
import { mcloudSpaceEvent } from '#src/game/features/cloudspace/CloudSpaceEvent';
import { CloudSpaceLogic } from '#src/game/features/cloudspace/CloudSpaceLogic';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { mguideEvent } from '#src/game/features/guide/GuideEvent';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mjuntoEvent } from '#src/game/features/junto/JuntoEvent';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { mmailEvent } from '#src/game/features/mail/MailEvent';
import { MailLogic } from '#src/game/features/mail/MailLogic';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { mworldMazeProto } from '#src/game/features/maze/WorldMazeProto';
import { muser } from '#src/game/player/UserData';
import { muniqueEvent } from '#src/game/features/practice/UniqueEvent';
import { UniqueLogic } from '#src/game/features/practice/UniqueLogic';
import { muniqueProto } from '#src/game/features/practice/UniqueProto';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { CompBtnChatItemExt } from '#src/game/widgets/components/CompBtnChatItemExt';
import { KnightSkillLogic } from '#src/game/features/skill/KnightSkillLogic';
import { mstoreEvent } from '#src/game/features/store/StoreEvent';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { mtaskConst } from '#src/game/features/task/TaskConst';
import { mtaskEvent } from '#src/game/features/task/TaskEvent';
import { SWORD_DOT_EVENTS } from '#src/game/features/sword/SwordEvent';
import { SwordLogic } from '#src/game/features/sword/SwordLogic';
import { TaskLogic } from '#src/game/features/task/TaskLogic';
import { mtowerEvent } from '#src/game/features/tower/TowerEvent';
import { TowerLogic } from '#src/game/features/tower/TowerLogic';
import { mtowerProto } from '#src/game/features/tower/TowerProto';
import { mtravelEvent } from '#src/game/features/travel/TravelEvent';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { mtravelProto } from '#src/game/features/travel/TravelProto';
import { mtreasureEquipEvent } from '#src/game/features/treasure/TreasureEquipEvent';
import { mtreasureEquipProto } from '#src/game/features/treasure/TreasureEquipProto';
import { TreasureRedDotLogic } from '#src/game/features/treasure/TreasureRedDotLogic';
import { mknightTrialEvent } from '#src/game/features/trial/KnightTrialEvent';
import { mknightTrialProto } from '#src/game/features/trial/KnightTrialProto';
import { KnightTrialLogic } from '#src/game/features/trial/KnightTrialLogic';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { WorldResInstanceLogic } from '#src/game/features/world/WorldResInstanceLogic';
import { mwujiEvent } from '#src/game/features/wuji/WujiEvent';
import { WujiLogic } from '#src/game/features/wuji/WujiLogic';
import { arrivalPrompts } from './arrivalPrompts';
import { LobbyLogic } from '../LobbyLogic';
import { lobbyRedDots } from './lobbyRedDots';
import { MainBgMoveModel } from '#src/game/bases/world/MainBgMoveModel';
import { MainSceneBinder } from './MainSceneBinder';
import { SignsBelowEntrances } from './SignsBelowEntrances';

const { TASK_REQ_TYPE } = mtaskConst;
/** A guide may want the town scrolled before it is there. */
const RETRY_SECONDS = 0.3;

/** The town: the game's main screen. */
@fClass('MainSceneModule')
export class MainSceneModule extends CompFullUIBase<LobbyMainUIGui> {
  override guiCls = LobbyMainUIGui;
  override bundles = [{ bundleName: BundleName.Chat, pkgNames: [PkgBundleName.Chat] }];
  override binderCls = MainSceneBinder;
  override depLogic = LobbyLogic;
  override defData: FullScreenOptions = { showLobbyTop: true, showChatBtn: false, showChatWin: true, showRedBtn: true };
  /**
   * `declare` narrows the type of the inherited field and emits nothing. A real field here could
   * reset what the base class has stored.
   */
  declare binder: MainSceneBinder;

  /**
   * Null until initViews has run, and both later users allow for that: beforeShow skips its call,
   * updateScrollViewOffset tries again.
   */
  private bgMoveModel: MainBgMoveModel | null = null;
  private signs!: SignsBelowEntrances;

  /**
   * A bare function reference. It works because firstRechargeShow does not read `this`; if it
   * called a sibling through `this`, it would find the module there and not arrivalPrompts.
   */
  readonly firstRechargeShow = arrivalPrompts.firstRechargeShow;

  /**
   * Looked up on each use, so a button that is missing now and made later is still found.
   */
  private get redPackets(): CompBtnRedItemGui | null {
    return this.compRedBtn as CompBtnRedItemGui | null;
  }

  protected override initViews(): void {
    super.initViews();
    // The signs get a function and not the button itself, because the red packet button may be
    // null at this point. They ask for it again at each update.
    this.signs = new SignsBelowEntrances(this.guiComp, () => this.redPackets?.m_btn);
    // Made after the signs, since its callback reads `this.signs` and would fail on undefined
    // before that assignment. The signs must be placed anew when the town moves: whether one lies
    // under an entrance depends on where it stands on the screen.
    this.bgMoveModel = new MainBgMoveModel(this.guiComp.m_bg, () => this.signs.update());
    this._onCheckMailRed();
    this._onCheckAuctionRed();
  }

  // ---- what it hears ----

  protected override addLogicEvents(): void {
    // `listen` is taken off the instance and called bare, so these calls hand it no `this`.
    const { binder, listen } = this;
    const bus = EventManager.instance;
    // Builds a handler for one kind of request: the outer call fixes the kind at registration, the
    // inner one reports it to LobbyLogic when the event comes. The type is taken from
    // setTaskReqRet, so a change there shows up here when compiling.
    const arrived = (kind: Parameters<LobbyLogic['setTaskReqRet']>[0]) => () => LobbyLogic.instance.setTaskReqRet(kind);
    const { TRAVEL_EVENT_ID } = mtravelEvent;
    const { UNIQUE_EVENT_ID } = muniqueEvent;
    const { TREASURE_RED_DOT_UPADTE, TREASURE_RED_DOT_UPADTE_SINGLE } = mtreasureEquipEvent.TREASURE_EQUIP_EVENT;
    const { UPDATE_SHOP, UPDATE_SHOP_ITEMS, UPDATE_REPL_REPS, UPDATE_REFRESH_SHOP_NUM } = mstoreEvent.STORE_EVENT_ID;
    const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;

    listen(WorldMazeLogic.instance, mworldEvent.MAZE_LIST, arrived(TASK_REQ_TYPE.WORLD_MAZE));
    listen(bus, TRAVEL_EVENT_ID.UPDATE_COMEACROES, arrived(TASK_REQ_TYPE.MEET));

    // One handler serves the whole list and recomputes both dots, whichever event came. A new
    // junto event that touches either dot just has to be added to the list.
    listen(
      JuntoLogic.instance,
      [
        mjuntoEvent.MY_JUNTO_UPDATE,
        mjuntoEvent.JUYI_EVENT.DRIVE_OUT_PLAYER,
        mjuntoEvent.JUYI_EVENT.QUIT_JUNTO,
        mjuntoEvent.JUYI_EVENT.GUILD_CHANGED,
        mjuntoEvent.JOIN_EVENT.BEINVITE_LIST_UPDATE,
        mjuntoEvent.JUYI_EVENT.PLAYER_OCCUP_UPDATE,
        mjuntoEvent.RED_PACKET_EVENT.PLAY_REDPACKET,
        mjuntoEvent.JUNTO_OFFER_EVET.UPDATE_OFFER_REWARD,
      ],
      () => {
        binder.updateBtnRedPoint();
        binder.updateOfferRewardRed();
      },
    );
    // TOWER_INFO has a handler of its own in the binder; the events in the list after it merely
    // refresh the dot.
    listen(TowerLogic.instance, mtowerEvent.TOWER_INFO, () => binder.onTowerInfo());
    listen(
      TowerLogic.instance,
      [
        mtowerEvent.TOWER_PERIOD_REWGETED,
        mtowerEvent.TOWER_GIFT_INFO,
        mtowerEvent.TOWER_PERIOD_GETREW,
        mtowerEvent.TOWER_MOPUP,
      ],
      () => binder.updateTowerRed(),
    );
    listen(MailLogic.instance, [mmailEvent.MAIL_EVENT.MAIL_LIST_SC, mmailEvent.MAIL_DETAIL_EVENT.MAIL_DETAIL_SC], () =>
      this._onCheckMailRed(),
    );
    const { GET_INFO, SWEEP, STAGE_REWARD } = mknightTrialEvent;
    listen(KnightTrialLogic.instance, [GET_INFO, SWEEP, STAGE_REWARD], () => binder._onCheckKnightTrialRed());
    // The knight dot has three sources: this reward, a new knight and a changed skill state. They
    // are raised by different objects, so each needs its own listener with the same refresh.
    listen(KnightDetailLogic.instance, mknightEvent.KNIGHT_EVENT.HB_REW_GETED, () => binder.updateKnightRed());
    listen(muser.myData, muser.USER_DATA_EVENT.NEW_KNIGHT, () => binder.updateKnightRed());
    listen(muser.myData, muser.USER_DATA_EVENT.ROLE_INFO_UPDATE, () => binder.dealAllTeamDetailInfo());
    listen(KnightSkillLogic.instance, mknightEvent.KNIGHT_SKILL_EVENT.SKILL_STATE_CHANGE, () =>
      binder.updateKnightRed(),
    );
    listen(TreasureRedDotLogic.instance, [TREASURE_RED_DOT_UPADTE, TREASURE_RED_DOT_UPADTE_SINGLE], () =>
      binder.updateTreasureRed(),
    );
    // Draw tickets have a dot apart from the other treasure dots. It sits on m_btnSZThings and is
    // painted by this module, not by the binder.
    listen(TreasureRedDotLogic.instance, mtreasureEquipEvent.DRAW.TICKETS_UPADTE, () =>
      this._onCheckTreasureDrawTickets(),
    );
    listen(BagLogic.instance, BAG_EVENT.RED_DOT_DATA, () => this._onPackageRedUpdate());
    // The last of an item takes its dot along in silence.
    listen(BagLogic.instance, BAG_EVENT.DELETE_PACKAGE_ITEM, () => {
      // While hasRed() still holds, the button can stay as it is, so a repaint is due only once it
      // turns false. With two red items, deleting the first does nothing here; deleting the second
      // leads to the repaint.
      if (!BagLogic.instance.hasRed()) this._onPackageRedUpdate();
    });
    listen(BagLogic.instance, BAG_EVENT.UPDATE_PACKAGE_ITEM, stacks => {
      // The event brings a list of stacks, and a single one with the ticket's id is enough. A list
      // without it leaves the arena dot alone.
      if (stacks.some(({ itemId }) => itemId === marenaConst.TicketID)) binder.updateArenaRed();
    });
    listen(AuctionLogic.instance, AuctionEvent.AUCTION_HOURS, () => this._onCheckAuctionRed());
    listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_RED_POINT_UPDATE, () => binder.updateLeftRed());
    // On a slow line the first records come after the greeting.
    listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_CARD_INFO, () => binder.checkMonthCard());
    listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_UPDATE_LOGIN_DATA, () => {
      // Tested when the event arrives and not inside the deferred call, so a value set in between
      // does not cancel it. Once _loginActivity is filled, further updates schedule nothing, which
      // keeps this from going round in circles.
      const isFirst = !ActivityLogic.instance.offers._loginActivity;
      if (isFirst) this.timer.scheduleOnce(this, () => ActivityLogic.instance.getLoginActivity());
    });
    listen(TaskLogic.instance, mtaskEvent.TASK_UPDATE_RED, () => binder.checkTaskRed());
    listen(TaskLogic.instance, mtaskEvent.TASK_TIPS, () => binder.onTasktips());
    listen(ArenaRedLogic.instance, marenaEvent.ARENA_BE_ATTACKED, () => binder.updateArenaRed());
    listen(SwordLogic.instance, SWORD_DOT_EVENTS, () => binder.updateArenaRed());
    // These shop events bear on two dots, so both are recomputed each time.
    listen(StoreLogic.instance, [UPDATE_SHOP, UPDATE_SHOP_ITEMS, UPDATE_REPL_REPS, UPDATE_REFRESH_SHOP_NUM], () => {
      binder.updateShopRedDot();
      binder.updateTianjiRedDot();
    });
    // The handler does not look at which function was unlocked, so everything here is asked for
    // and repainted together. The repaints do not wait for the replies; they use the data at hand.
    listen(UnlockLogic.instance, mguideEvent.GUIDE_EVENT_ID.UPDATE_UNLOCK, () => {
      // While they were locked the server told nothing of these.
      mtowerProto.towerAllInfoReq();
      mknightTrialProto.bossInfoReq();
      mworldMazeProto.mazeFreeTreasureReq();
      mtravelProto.getMeetInfo();
      binder.refreshArenaTicket();
      binder.updateRecruitDot();
      binder.updateCloudSpaceRed();
      binder.updateAchievementRedPoint();
      binder.updateAllPositionData();
      this._onCheckTreasureDrawTickets();
    });
    listen(TravelLogic.instance, TRAVEL_EVENT_ID.UPDATE_TRAVEL_REDDOT, () => binder._onCheckTravelRed());
    listen(bus, [UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA], () => binder.updateAchievementRedPoint());
    listen(WorldResInstanceLogic.instance, mworldEvent.UPDATE_RES_INSTANCE_RED_DOT, () =>
      binder.updateResInstanceRedDot(),
    );
    listen(WorldMazeLogic.instance, mworldEvent.MAZE_UPDATE_FREE_TREASURE, () => binder.updateWorldRed());
    listen(WorldLogic.instance, [mworldEvent.WORLD_INFO, mworldEvent.UPDATE_BUILD_PROGRESS_RED_DOT], () =>
      binder.updateWorldRed(),
    );
    listen(UniqueLogic.instance, UNIQUE_EVENT_ID.UPDATE_ONE_ROOM, () => binder.updateWorldRed());
    // Rank changes show in two places: the module paints the dot on the rank button, the binder
    // the one for achievements.
    listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, () => {
      this.onRankRedUpdate();
      binder.updateAchievementRedPoint();
    });
    listen(
      WujiLogic.instance,
      [mwujiEvent.UPDATE_REWARD_RED_DOT, mwujiEvent.UPDATE_QUICK_WINS_COUNT, mwujiEvent.UPDATE_GET_BOX_DATA],
      () => binder.updateWujiRedDot(),
    );
    listen(CloudSpaceLogic.instance, mcloudSpaceEvent.CLOUD_SPACE_ALL_DATA, () => {
      binder.updateCloudSpaceRed();
      binder.showCloudSpaceTime();
    });
    const { MODULE_ON_SHOW, MODULE_ON_BEFORE_HIDE, MODULE_ON_HIDE, MODULE_ON_DISPOSE } = ModuleEvent;
    // Passed as it stands, because updateChatButtons uses nothing of this module. It has to run
    // for any module that opens or closes, since each of these moments can change which screen is
    // topmost.
    listen(
      ModuleManager.instance,
      [MODULE_ON_SHOW, MODULE_ON_BEFORE_HIDE, MODULE_ON_HIDE, MODULE_ON_DISPOSE],
      updateChatButtons,
    );

    // Listeners hear only what comes later, so these dots are painted once from the present state.
    // This needs guiComp and binder to be in place already.
    this._onCheckTreasureDrawTickets();
    this._onPackageRedUpdate();
    binder.updateTreasureRed();
  }

  // ---- shown, and come back to ----

  protected override addToParent(): void {
    super.addToParent();
    // The channel request depends on the result of putChatAt: when that is falsy, nothing is sent.
    if (this.putChatAt(this.guiComp.m_centerNode)) mchatProto.chatChannelReq();
  }

  /** The player is in the town again, or for the first time. */
  protected override onEnable(): void {
    super.onEnable();
    const { binder } = this;
    // Without a binder none of the refreshes could run, so the music and the greeting are skipped
    // with them.
    if (!binder) return;
    AudioLogic.instance.playById(SoundId.BGM_COMMON, true, true);
    binder.checkTaskRed();
    binder.updateAllPositionData();
    binder.updateBtnRedPoint();
    binder.hideTravelGuide();
    // Deferred, so that the refreshes below can finish before the first prompt is considered.
    // Another screen may be on top by then, which is why greet() checks the state itself.
    this.timer.scheduleOnce(this, () => this.greet());
    ActSpurtLogic.instance.showTop3();
    binder._onCheckKnightTrialRed();
    binder.updateKnightRed();
    this.onRankRedUpdate();
    binder._onCheckTravelRed();
    binder.updateRecruitDot();
    binder.backMainSceneRefresh();
  }

  /**
   * The prompts are tried in the order of the calls below. One failed condition skips them all for
   * this arrival, and the next onEnable schedules a new attempt.
   */
  private greet(): void {
    // During a reconnect the town stands without its player.
    if (!muser.myData.attrInfo || !mmodule.isModuleTop(this.moduleName) || GuideLogic.instance.isGuideIng()) return;
    this.binder.checkMonthCard();
    // Comes before showLoginActivity, and is called again by the ACTIVITY_UPDATE_LOGIN_DATA
    // listener when the first records arrive later than this.
    ActivityLogic.instance.getLoginActivity();
    ActivityLogic.instance.showLoginActivity();
    this.firstRechargeShow();
    this.binder.checkTravelShow();
  }

  protected override beforeShow(): void {
    super.beforeShow();
    // On a pass where the screen is not opened yet, nothing is requested or repainted here; that
    // is left to initViews, addLogicEvents and onEnable.
    if (!this.isOpened) return;
    const { binder } = this;
    this.bgMoveModel?.checkNeedShowArrow();
    // The requests are sent without waiting, and the refreshes after them work at once with the
    // data at hand. What the replies change is repainted through the listeners in addLogicEvents,
    // so a new request here usually needs a matching listener there.
    mjuntoProto.onDinnerStaeReq();
    mtravelProto.getHangUpInfo();
    mtowerProto.towerAllInfoReq();
    mworldMazeProto.mazeListReq();
    muniqueProto.getAllPracticeRoomReq();
    mtreasureEquipProto.allTreasureDetailReq();
    binder._onCheckKnightTrialRed();
    binder.updateKnightRed();
    this.onRankRedUpdate();
    binder.updateRecruitDot();
    binder.updateBtns();
    binder._onCheckTravelRed();
    binder.updateArenaRed();
    binder.updateWorldRed();
    binder.updateResInstanceRedDot();
  }

  /** For the guide: how far from the town's left end. */
  updateScrollViewOffset(offset: number): void {
    // Without the model the call schedules itself again and carries the offset along. If initViews
    // runs 0.7 seconds after the first call, the tries at 0.3 and 0.6 fail and the one at about
    // 0.9 sets the offset.
    if (this.bgMoveModel) this.bgMoveModel.setScrollViewOffset(offset);
    else this.timer.scheduleOnce(this, () => this.updateScrollViewOffset(offset), RETRY_SECONDS);
  }

  // ---- red dots ----

  private _onCheckMailRed(): void {
    // Kept in a variable, so that the log and the button show the result of the same check.
    const isRed = lobbyRedDots.mail();
    mtrace.log('邮件===红点', isRed);
    this.guiComp.m_bg.m_layer1.m_btnMail.setRed(isRed);
  }
  private _onCheckAuctionRed(): void {
    this.guiComp.m_bg.m_layer1.m_btnAuction.setRed(lobbyRedDots.auction());
  }
  private _onCheckTreasureDrawTickets(): void {
    this.guiComp.m_bg.m_layer1.m_btnSZThings.setRed(lobbyRedDots.treasureDraw());
  }
  private _onPackageRedUpdate(): void {
    this.guiComp.m_bottom.m_btnPackage.setRed(lobbyRedDots.bag());
  }
  /**
   * Called by the rank listener and also by onEnable and beforeShow, so the dot is recomputed
   * whenever the town comes back.
   */
  private onRankRedUpdate(): void {
    this.guiComp.m_bg.m_layer2.m_btnRank.setRed(lobbyRedDots.boards());
  }

  /** A look into the bag is enough, until something in it changes. */
  checkFirstClick(): void {
    // Changes the button and nothing else: lobbyRedDots.bag() is not told, so the next
    // _onPackageRedUpdate() paints whatever that returns then.
    this.guiComp.m_bottom.m_btnPackage.setRed(false);
  }
}

/** Only the topmost screen that is not closing shows its chat button. */
function updateChatButtons(): void {
  // A layer that yields no list is treated as an empty one, and the rest then does nothing.
  const screens = (mmodule.getManager().getLayerModule(GameLayer.UI) ?? []) as CompUIBase[];
  // Later entries count as lying higher, so the search starts at the end. With A and B shown and
  // C, the last, no longer shown, it finds B; the buttons of A and C are hidden.
  const top = screens.findLast(screen => screen.isShow());
  // Every button is written, not just the topmost one, so that a screen that was on top before
  // loses its own. When no screen is shown, `top` is undefined, equals none of them, and all
  // buttons are hidden.
  for (const screen of screens) if (screen.compChatBtn) screen.compChatBtn.visible = screen === top;
  // Comes after the loop, when the button is already visible. Nothing happens if there is no top
  // screen or it has no chat button.
  (top?.compChatBtn as CompBtnChatItemExt | undefined)?.findPlace();
}

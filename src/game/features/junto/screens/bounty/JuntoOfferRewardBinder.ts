/*
 * Draws the bounty screen, where the personal board and the guild's share one set of fields and
 * are told apart by `offerType`. Taps send requests through `mjuntoProto`, and the screen is drawn
 * again from `JuntoLogic` when its events come, so the handlers here don't change a task
 * themselves. `drawBoard` replaces the tasks and plays their fade, while `drawFrame` refreshes
 * what surrounds them and can run alone. Both virtual lists read their rows from `tasks`.
 */
import { Color } from '#src/engine';
import { countDown, fClass, FViewBinder, mmodule, mstring, mtime, type OpenData, secondsUntil } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import type { OfferRewardItemGui } from '#src/gen/gui/Junto';
import type { OfferTaskInfo } from '#src/gen/messages';
import { uiTouch } from '#src/uikit';
import { mjuntoConst, TASK_SOURCE, TASK_STATUS } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { JuntoOfferLogic } from '../../JuntoOfferLogic';
import { mjuntoProto } from '../../JuntoProto';
import { ROW_FADE } from '../juntoScreens';
import {
  boardSetting,
  countToExpiry,
  drawTask,
  fundOf,
  hasOneKey,
  playOnce,
  SHORT_COLOR,
  showBoardHelp,
  someFits,
  sortTasks,
  taskRow,
  timeLeft,
} from './bountyViews';
import type { JuntoOfferRewardModule } from './JuntoOfferRewardModule';
import { REFRESH_TIP } from './OfferRewardRefreshTipModule';
import { drawPrivilegeCard } from './privilegeCard';

const { OFFER_REWARD_MAIN_UI: PAGE } = mjuntoConst;
const { PERSONAL, GANG } = mjuntoConst.OFFER_REWARD_TYPE;
const { JUNTO_OFFER_EVET: OFFER } = mjuntoEvent;
const { OFFER_HIGH, OFFER_LUXURY } = mactivityConst.PRIVILEGE_GIFT_TYPE;

/** After a paid refresh, tasks of this quality and better light up. */
const SHINING_QUALITY = 3;
/** Seconds until a board that is out of date is asked for again. */
const STALE_WAIT = 2;
const HOUR_SECONDS = 3600;
/**
 * Colours for the time that a waiting task has left: the first at 3600 seconds or less, the second
 * above that.
 */
const [URGENT, CALM] = [Color.hex('#ab3232'), Color.hex('#000000')];

@fClass('JuntoOfferRewardBinder')
export class JuntoOfferRewardBinder extends FViewBinder<JuntoOfferRewardModule> {
  /**
   * Decides which board the `board` getter reads, and goes along with claims and dispatches.
   */
  private offerType: number = PERSONAL;
  /**
   * The shown board's tasks in display order. Row indices point into this array, so replacing it
   * calls for building the list again.
   */
  private tasks: OfferTaskInfo[] = [];
  /** From a paid refresh until its tasks have faded in. */
  private isRefreshing = false;
  /** The task about whose fund the player is asked. */
  private asked: OfferTaskInfo | null = null;

  override initViews(): void {
    // Both lists can share one array because `drawBoard` clears the two of them before it fills
    // one.
    for (const list of [this.guiComp.m_mlistPersonal, this.guiComp.m_mlistJunto]) {
      list.itemRenderer = (i, row) => this.drawRow(this.tasks[i]!, row);
      list.setVirtual();
    }
  }

  override updateLang(): void {
    this.guiComp.m_emptyTip.m_rich.text = this.mLang.OFFER_REWARD.JOIN_JUNTO_TIP;
  }

  override addEvents(): void {
    const gui = this.guiComp;
    gui.m_personalBtn.onClick(() => this.drawBoard(PERSONAL));
    gui.m_juntoBtn.onClick(() => this.drawBoard(GANG));
    gui.m_updateBtn.onClick(this.onClickRefresh, this);
    gui.m_btnLevel.onClick(() => mmodule.showGuiModule(ModuleName.OfferRewardTipModule, { offerType: this.offerType }));
    gui.m_myAssistBtn.onClick(() => mmodule.showGuiModule(ModuleName.OfferRewardAssistDetailModule));
    gui.m_btnJoinJunto.onClick(() => mmodule.showGuiModule(ModuleName.JuntoListModule));
    gui.m_btnHelper.onClick(() => showBoardHelp(this.offerType === GANG ? 'GuildExplain' : 'PersonalExplain'));
    this.listen(
      JuntoLogic.instance,
      [
        OFFER.UPDATE_OFFER_REWARD,
        OFFER.RECEIVE_OFFER_TASK,
        OFFER.GET_OFFER_TASK_REWARD,
        OFFER.UPDATE_OFFER_REWARD_LEVEL,
      ],
      this.redraw,
    );
    // Losing membership swaps the guild page for the invitation to join, which `drawFrame` works
    // out without touching the tasks.
    this.listen(JuntoLogic.instance, mjuntoEvent.JUYI_EVENT.DRIVE_OUT_PLAYER, this.drawFrame);
    // Room in the coffers may have changed, so a question that is still open is asked again with
    // new figures. Checking that the alert is showing keeps a question already gone from coming
    // back.
    this.listen(JuntoLogic.instance, mjuntoEvent.JUYI_EVENT.GUILD_CHANGED, () => {
      if (this.asked && mmodule.isShowByModule(ModuleName.AlertModule)) this.askLoss(this.asked);
    });
    this.listen(ActivityPrivilegeGiftLogic.instance, ActiviyEvent.ACTIVITY_PRIVILEGE_GIFT_UDATE, this.drawPrivileges);
    // The colour of the refresh cost depends on what the player owns, so it has to follow the bag.
    followGoods(this, () => {
      this.drawCost();
      this.drawPrivileges();
    });
  }

  /** The list stays empty until the board arrives. */
  override update({ offerType = PERSONAL }: OpenData<'JuntoOfferRewardModule'>): void {
    this.offerType = offerType;
    this.isRefreshing = false;
    this.clearLists();
    this.drawFrame();
    // The tasks are not drawn here; that is left to the listeners set up in `addEvents`.
    mjuntoProto.toJuntoOfferRewardInfo();
  }

  override onBeVisible(): void {
    // Must come before `drawBoard`, whose rows read the flag; otherwise a refresh left over from
    // earlier would make them shine again.
    this.isRefreshing = false;
    this.drawBoard(this.offerType);
  }

  /**
   * Looked up at each use, so a board replaced in the logic is seen at once. Callers have to cope
   * with there being none yet.
   */
  private get board() {
    return JuntoLogic.instance.bounties.getOfferRewardInfo(this.offerType);
  }

  /**
   * Shows the known board even if it is out of date, then asks for a newer one. With a refresh
   * time of 10 000 and a clock at 12 000, the old tasks are drawn and a request is scheduled.
   */
  private redraw(): void {
    const { board } = this;
    this.drawBoard(this.offerType);
    if (board && board.refreshTime < mtime.getTime()) this.askAgain();
  }

  /**
   * Without the wait, a server that is late in replacing the board would be asked again on each
   * reply, since `redraw` leads back here.
   */
  private askAgain(): void {
    this.module.timer.scheduleOnce(this, mjuntoProto.toJuntoOfferRewardInfo, STALE_WAIT);
  }

  // ---- the board ----

  private drawBoard(type: number): void {
    const { m_mlistPersonal, m_mlistJunto } = this.guiComp;
    const list = type === GANG ? m_mlistJunto : m_mlistPersonal;
    this.clearLists();
    this.offerType = type;
    // `board` depends on `offerType`, so the assignment above has to come first. A missing board
    // gives an empty list.
    this.tasks = sortTasks(this.board?.taskInfos ?? [], mtime.getTime());
    uiTouch.changed(list); // another task may lie under the finger now
    this.drawFrame();
    const count = this.tasks.length;
    // Rows read `isRefreshing` while they are built, so it may be dropped only when the fade is
    // over; sooner, and refreshed tasks would lose their shine.
    mlistEffectUtil.playListAlphaAni(this.module, list, count, count, ROW_FADE, () => (this.isRefreshing = false));
  }

  /** Also ends a fade that is under way. */
  private clearLists(): void {
    for (const list of [this.guiComp.m_mlistPersonal, this.guiComp.m_mlistJunto])
      mlistEffectUtil.listToStartAndRemoveChildren(list);
  }

  /** All but the tasks. */
  private drawFrame(): void {
    const { guiComp: gui, board } = this;
    const junto = JuntoLogic.instance;
    const isGuilds = this.offerType === GANG;
    const guildPage = muser.myData.checkIsInJunto() ? PAGE.GANG : PAGE.JOIN_JUNTO;
    gui.m_status.selectedPage = isGuilds ? guildPage : PAGE.PERSONAL;
    // No board yet gives 'unbuilt', a board with an empty task list 'cleared', and one with at
    // least one task 'posted'.
    gui.m_boardState.selectedPage = board ? (board.taskInfos.length ? 'posted' : 'cleared') : 'unbuilt';
    gui.m_personalBtn.selected = !isGuilds;
    gui.m_juntoBtn.selected = isGuilds;
    gui.m_btnLevel.m_lblLevel.text = String(board?.level ?? '');
    setRed(gui.m_btnLevel, !isGuilds && junto.checkJuntoOfferSelfLevelRedPoint());
    // Both tabs get their red point whichever board is shown, so the player can see that the other
    // one wants attention.
    setRed(gui.m_personalBtn, junto.checkJuntoOfferTaskRedPoint(PERSONAL));
    setRed(gui.m_juntoBtn, junto.checkJuntoOfferTaskRedPoint(GANG));
    gui.m_myAssistBtn.setRed(junto.checkJuntoOfferHelpRedPoint());
    this.drawCountdown();
    this.drawCost();
    this.drawPrivileges();
  }

  private drawCountdown(): void {
    const text = (seconds: number) =>
      mstring.replaceString(this.mLang.OFFER_REWARD.PERSONAL_UPDATE_TIME, timeLeft(seconds));
    // When the time is up, nothing is made up locally: the next board is requested, and the old
    // one stays in view until then.
    countDown(this.guiComp.m_timeLb, this.board?.refreshTime ?? 0, text, () => this.askAgain());
  }

  private drawPrivileges(): void {
    drawPrivilegeCard(this.guiComp.m_privilegeItem, OFFER_HIGH);
    drawPrivilegeCard(this.guiComp.m_privilegeItem2, OFFER_LUXURY);
  }

  // ---- a task ----

  private drawRow(task: OfferTaskInfo, row: OfferRewardItemGui): void {
    const { offerType } = this;
    const cfg = taskRow(task);
    const isWaiting = task.status === TASK_STATUS.WAITING;
    drawTask(cfg, row, row.m_titleLb, row.m_nameLb);
    // The backgrounds are indexed one above the quality, so a task of quality 3 takes entry 4.
    mspriteUtil.setSpriteFrameFromPkg(
      PkgBundleName.Junto,
      mcommonConst.QULITY_TASK_BG[cfg.Quality + 1],
      row.m_loaderBgHead,
    );
    row.m_timeLb.text = mstring.replaceString(this.mLang.OFFER_REWARD.TASK_TIME_TIP, cfg.Time);
    row.m_privilegeState.selectedPage = yesNo(task.refreshType === TASK_SOURCE.PRIVILEGE);
    row.m_endLb.visible = isWaiting && offerType === GANG;
    row.m_btnOneKeyHelp.visible = hasOneKey();
    this.drawRowTime(task, row);

    // A virtual list reuses its rows, so the handlers are set at each draw to act on the task that
    // the row holds now.
    row.m_completeBtn.setClick(() => this.claim(task));
    row.m_assistBtn.setClick(() =>
      mmodule.showGuiModule(ModuleName.OfferRewardAssistModule, { taskUId: task.taskUId, offerType }),
    );
    row.m_btnOneKeyHelp.setClick(() => this.dispatchAtOnce(task));
    // Quality 2 stays plain and 3 shines, but only while waiting and after a paid refresh. The
    // call is made for false as well, because a reused row may have shone for another task.
    const shines = this.isRefreshing && isWaiting && cfg.Quality >= SHINING_QUALITY;
    playOnce(row.m_3dloaderEffect, shines, 'Ani/Junto/ui_xssx', 'play1');
  }

  private drawRowTime(task: OfferTaskInfo, row: OfferRewardItemGui): void {
    const { m_status, m_endLb, m_lblTimeDoing, m_favorabilityBar } = row;
    const { status, startTime = 0, completionTime = 0 } = task;
    // A reused row may still carry the text of its former state, and each state below fills only
    // one of the two labels.
    m_endLb.text = m_lblTimeDoing.text = '';
    if (status === TASK_STATUS.WAITING) {
      m_status.selectedPage = 'not';
      return countToExpiry(m_endLb, task, left => void (m_endLb.color = left <= HOUR_SECONDS ? URGENT : CALM));
    }
    // For a task that was sent off, the clock and not the status tells running from finished, so
    // the row can turn over without word from the server.
    const isDone = !secondsUntil(completionTime);
    m_status.selectedPage = isDone ? 'complete' : 'ing';
    m_favorabilityBar.value = 100;
    if (isDone) return void (m_lblTimeDoing.text = this.mLang.OFFER_REWARD.TASK_COMPLETE);
    const text = (seconds: number) => {
      // The times are in milliseconds and `seconds` is not, hence 1e5: 100 percent times 1000. A
      // task of 7 200 000 ms with 1800 seconds left gives 100 - 25, so the bar stands at 75.
      m_favorabilityBar.value = 100 - (1e5 * seconds) / (completionTime - startTime);
      return timeLeft(seconds);
    };
    countDown(m_lblTimeDoing, completionTime, text, () => {
      // The row takes on its finished look, and the frame follows because a red point may now be
      // due. The order of the tasks stays as it is until the next `drawBoard`.
      this.drawRowTime(task, row);
      this.drawFrame();
    });
  }

  /**
   * Claims all that are finished, this one first. The server leaves on the board whatever the coffers can't take; once
   * nothing else is left, the player decides for each whether the surplus may be lost.
   */
  private claim(task: OfferTaskInfo): void {
    // The test covers the whole board, so tapping a task that is too big for the coffers still
    // claims others as long as one fits.
    if (someFits(this.tasks)) mjuntoProto.toGetOfferRewardReq(this.offerType, '', { firstUId: task.taskUId });
    else this.askLoss(task);
  }

  /** Asked anew when the coffers change, the question tells what would be lost now. */
  private askLoss(task: OfferTaskInfo): void {
    const { FUND_LOST, KEEP, TAKE } = this.mLang.OFFER_REWARD;
    const fund = fundOf(task);
    // A fund of 500 with room for 320 loses 180. With room for 500 or more nothing would be lost,
    // so the question is withdrawn; no claim is sent in its place.
    const lost = fund - JuntoLogic.instance.fundRoom;
    if (lost <= 0) return mmodule.hideModule(ModuleName.AlertModule);
    this.asked = task;
    mpopupUtil.alert({
      msg: mstring.replaceString(FUND_LOST, fund, lost),
      no: KEEP,
      yes: TAKE,
      // The loss sent is the one that the player was shown, not a figure worked out again at the
      // tap.
      yesFunc: () => mjuntoProto.toGetOfferRewardReq(this.offerType, task.taskUId, { lost }),
      // Forgetting the task on closing stops later changes in the guild from raising the question
      // again.
      closeCallback: () => (this.asked = null),
    });
  }

  private dispatchAtOnce({ taskId, taskUId }: OfferTaskInfo): void {
    const rules = JuntoOfferLogic.instance;
    const party = rules.getOfferOneKeyRole(taskId);
    // The picked party may fall short of what the bounty demands, so it is tested before anything
    // is sent.
    if (!rules.checkRolesCanHelp(taskId, party)) return mpopupUtil.toast(this.mLang.OFFER_REWARD.NO_ROLE_MATCH_TASK);
    const mine = new Set(muser.myData.roleInfoList.map(({ roleUId }) => roleUId));
    const ids = party.map(({ roleUId }) => roleUId);
    // A hero missing from the player's own list counts as borrowed: of a, b and c with a and b
    // owned, `own` is a and b, `borrowed` is c. Borrowed ids go along only for a guild bounty.
    const [own, borrowed] = [ids.filter(id => mine.has(id)), ids.filter(id => !mine.has(id))];
    mjuntoProto.toReceiveOfferTaskReq(this.offerType, taskUId, own, this.offerType === GANG ? borrowed : undefined);
  }

  // ---- the paid refresh ----

  private get refreshOffer(): { count: number; cost: number; isProtected: boolean } {
    // Only waiting tasks are paid for. At a price of 10 each, a board of five with three waiting
    // gives a count of 3 and a cost of 30. One waiting task of high enough quality makes the whole
    // refresh protected.
    const waiting = this.board?.taskInfos.filter(({ status }) => status === TASK_STATUS.WAITING) ?? [];
    return {
      count: waiting.length,
      cost: waiting.length * Number(boardSetting('RefreshCost')),
      isProtected: waiting.some(task => taskRow(task).Quality >= Number(boardSetting('QualityProtection'))),
    };
  }

  private drawCost(): void {
    const { m_groupCost, m_lblItemNum } = this.guiComp;
    const { count, cost } = this.refreshOffer;
    m_groupCost.visible = count > 0 && this.offerType === PERSONAL;
    m_lblItemNum.text = String(cost);
    // Having exactly the cost is enough for white.
    m_lblItemNum.color = BagLogic.instance.getPayableNum(ITEM_ID.INGOT) >= cost ? Color.WHITE : SHORT_COLOR;
  }

  private onClickRefresh(): void {
    const { count, cost, isProtected } = this.refreshOffer;
    if (!count) return mpopupUtil.toast(this.mLang.OFFER_REWARD.NO_REFRESH_TASK_TIP);
    // Set before the request goes out, the flag is already there when the new tasks are drawn. The
    // request names the personal board, the only one for which the cost is shown.
    const succCb = () => {
      this.isRefreshing = true;
      mjuntoProto.toResetOfferRewardReq(PERSONAL);
    };
    const pay = () => mbagUtil.costOrConvert({ itemArray: [{ itemId: ITEM_ID.INGOT, num: cost }], succCb });
    // If a valuable task would be replaced, payment waits for the player's consent in the tip;
    // otherwise it starts at once.
    if (!isProtected) return pay();
    mmodule.showGuiModule(ModuleName.OfferRewardRefreshTipModule, {
      tipType: REFRESH_TIP,
      goldNum: cost,
      sureCallback: pay,
    });
  }
}

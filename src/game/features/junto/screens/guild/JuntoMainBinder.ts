/*
 * Runs the guild map: its doors with their locks and red marks, the guild's header, and the sign
 * over the banquet. Each door is a record in one table, and clicks and redraws both go through
 * that table by key, so a lock is judged the same way in both. Events from the guild, the unlocks,
 * the achievements and the timed activities redraw the parts they touch. Guild data may be absent:
 * the header is then left as it is, and an update without a guild sends the player back to the
 * lobby.
 */
import {
  countDown,
  EventManager,
  fClass,
  FViewBinder,
  mmodule,
  mstring,
  mtime,
  mtrace,
  secondsUntil,
} from '#src/framework';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { ModuleName } from '#src/game/config/ModuleName';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { machievementEvent } from '#src/game/features/achievement/AchievementEvent';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { LIMIT_WINDOW, mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitCfg } from '#src/game/features/activity/ActivityLimitCfg';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { mguideEvent } from '#src/game/features/guide/GuideEvent';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { Platform } from '#src/game/platform/Platform';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import type { JuntoMainBtnGui } from '#src/gen/gui/Junto';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { mjuntoUIUtil } from '../../JuntoUIUtil';
import { showGuildHelp } from '../juntoScreens';
import type { JuntoMainModule } from './JuntoMainModule';

const { BUILD_ID, MAIN_BTN_NAME: BTN, OFFER_REWARD_TYPE, TEXT_ID } = mjuntoConst;
const { ACTIVITY_LIMIT_ID, ACTIVITY_LIMIT_TYPE } = mactivityConst;
const { GOLD_DONATE, GUILD_CHANGED, PLAYER_OCCUP_UPDATE } = mjuntoEvent.JUYI_EVENT;
const { UPDATE_OFFER_REWARD } = mjuntoEvent.JUNTO_OFFER_EVET;
const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;
const NOT_OPEN = '活动未开启';

/**
 * One entry of the door table. What a door leaves out has a meaning: without buildId it needs no
 * building, and without isRed its red mark is not touched.
 */
interface Door {
  button: JuntoMainBtnGui;
  /**
   * Reached through onClickDoor, after the guild and the lock have been checked, so an entry needs
   * no such checks of its own.
   */
  enter(): void;
  /** The building that must be unlocked first. */
  buildId?: number;
  isRed?(): boolean;
}

/** Today's banquet, from the start of its notice to its end. */
function banquetTimes(): { preStart: number; openStart: number; openEnd: number } | null {
  // Without an open window there is no banquet and the result is null. Without a notice window the
  // notice counts as starting with the opening. Notice from 19:50 and opening from 20:00 to 20:30
  // give 19:50, 20:00 and 20:30; with no notice the first becomes 20:00.
  const [pre, open] = [LIMIT_WINDOW.NOTICE, LIMIT_WINDOW.OPEN].map(kind =>
    ActivityLimitLogic.instance._getActivityTime(ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_201, kind),
  );
  if (!open) return null;
  return { preStart: (pre ?? open).startStamp, openStart: open.startStamp, openEnd: open.endStamp };
}

/** As the list of events tells them. */
const banquetHours = (): string =>
  ActivityLimitCfg.getActivityLimitCfg(ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_201)?.ShowTime ?? '';

@fClass('JuntoMainBinder')
export class JuntoMainBinder extends FViewBinder<JuntoMainModule> {
  /**
   * Keyed by button name. It must be filled before addEvents runs, since that binds one click per
   * entry found here.
   */
  private doors: Record<string, Door> = {};

  /** The guild has not been told since the map opened. */
  private isArriving = false;

  override initViews(): void {
    const { m_layer1, m_layer2, m_layer3, m_layer3Btn } = this.guiComp.m_bg;
    const junto = JuntoLogic.instance;
    this.doors = {
      [BTN.JUYI]: {
        button: m_layer3.m_btnJuyi,
        enter: () => mmodule.showGuiModule(ModuleName.JuntoJuyiModule),
        isRed: () => junto.checkJuntoJuyiRedPoint(),
      },
      [BTN.GOLD]: {
        button: m_layer2.m_btnGold,
        buildId: BUILD_ID.GOLD_HOUSE,
        enter: () => mmodule.showGuiModule(ModuleName.JuntoDonateModule),
        isRed: () => junto.checkJuntoDonateRedPoint(),
      },
      [BTN.STORE]: {
        button: m_layer1.m_btnStore,
        buildId: BUILD_ID.STORE,
        enter: () => StoreLogic.instance.showModule(mstoreConst.SHOP_TYPE.GANG),
      },
      [BTN.BOSS]: { button: m_layer3.m_btnBoss, enter: () => this.onClickBtnBoss() },
      [BTN.BOUNTY]: {
        button: m_layer2.m_btnBounty,
        enter: () => mmodule.showGuiModule(ModuleName.JuntoOfferRewardModule, { offerType: OFFER_REWARD_TYPE.GANG }),
        isRed: () => junto.checkJuntoOfferRedPoint(),
      },
      [BTN.HALL]: {
        button: m_layer3.m_btnHall,
        enter: () => mmodule.showGuiModule(ModuleName.JuntoHallModule),
        isRed: () => junto.redPackets.checkRedPacketPoint(),
      },
      [BTN.HYT]: {
        button: m_layer3Btn.m_btnHyt,
        enter: () => this.onClickBtnHyt(),
        isRed: () => junto.checkRedHYTPoint(),
      },
    };
  }

  override addEvents(): void {
    const { m_btnCopy, m_btnRule, m_btnLog, m_btnNotice, m_btnAchievement } = this.guiComp;
    const junto = JuntoLogic.instance;
    this.listen(ActivityLimitLogic.instance, mcommonEvent.ACT_LIMIT_REFRESH, this.onJuntoHYT);
    // Clicks pass the key and not the enter function, so that onClickDoor can check the guild and
    // the lock first.
    for (const [key, { button }] of Object.entries(this.doors)) button.onClick(() => this.onClickDoor(key));
    m_btnCopy.onClick(() => {
      const guild = junto.getMyJuntoInfo();
      if (guild) Platform.copyText(String(guild.baseInfo.gangId));
      else mpopupUtil.toast(this.mLang.MAIN.HAS_NO_JUNTO);
    });
    m_btnRule.onClick(() => showGuildHelp(TEXT_ID.BANG_ZHU_HELP));
    m_btnLog.onClick(() => mmodule.showGuiModule(ModuleName.JuntoLogModule));
    m_btnNotice.onClick(() => mmodule.showGuiModule(ModuleName.JuntoAnnounCementModule));
    m_btnAchievement.onClick(() =>
      mmodule.showGuiModule(ModuleName.AchievementModule, { achievementType: AHIEVEMENT_TYPE.JUNTO }),
    );
    this.listen(junto, mjuntoEvent.MY_JUNTO_UPDATE, this.showJuntoInfo);
    // Events that concern a single door redraw just that one. The group below may change the
    // header as well, so it redraws everything.
    this.listen(junto, mjuntoEvent.JOIN_EVENT.REQ_LIST_UPDATE, () => this.updateBtnRedAndLockByName(BTN.JUYI));
    this.listen(junto, mjuntoEvent.RED_PACKET_EVENT.PLAY_REDPACKET, () => this.updateBtnRedAndLockByName(BTN.HALL));
    this.listen(junto, [GOLD_DONATE, GUILD_CHANGED, PLAYER_OCCUP_UPDATE, UPDATE_OFFER_REWARD], () => {
      this.drawHeader();
      this.redPointGather();
    });
    this.listen(UnlockLogic.instance, mguideEvent.GUIDE_EVENT_ID.UPDATE_UNLOCK, this.redPointGather);
    this.listen(EventManager.instance, [UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA], this.onUpdateAchieventDot);
    followGoods(this, () => this.updateBtnRedAndLockByName(BTN.GOLD));
  }

  override beforeShow(): void {
    // Armed on each opening and cleared by the first guild update that finds a guild, so later
    // updates during the same visit do not open the notice again.
    this.isArriving = true;
    this.guiComp.m_bg.m_layer3.m_groupDoorOpen.visible = true;
    this.drawHeader();
    this.onUpdateAchieventDot();
  }

  showJuntoInfo(): void {
    // An update with no guild behind it means the player no longer belongs to one. Nothing below
    // would have data to draw.
    if (!JuntoLogic.instance.getMyJuntoInfo()) return this.module.leaveToLobby();
    this.drawHeader();
    mjuntoProto.getApplyedPlayerListReq();
    // The flag is read before it is cleared on the next line. In the other order the notice would
    // never open.
    if (this.isArriving) this.autoPopView();
    this.isArriving = false;
    this.redPointGather();
  }

  private drawHeader(): void {
    const guild = JuntoLogic.instance.getMyJuntoInfo();
    if (!guild) return;
    const { m_lblName, m_loaderIcon, m_lblWeekContribute, m_lblJuntoId } = this.guiComp;
    const { WEEK_CONTRIBUTE, JUNTO_ID } = this.mLang.MAIN;
    m_lblName.text = guild.baseInfo.name;
    mjuntoUIUtil.setJuntoLogo(guild.baseInfo.badge, m_loaderIcon);
    m_lblWeekContribute.text = mstring.replaceString(WEEK_CONTRIBUTE, guild.growInfo.livenessWeek);
    m_lblJuntoId.text = mstring.replaceString(JUNTO_ID, guild.baseInfo.gangId);
  }

  /** The notice opens by itself once a day, if it says anything. */
  private autoPopView(): void {
    const notice = JuntoLogic.instance.getMyJuntoInfo()?.baseInfo.notice;
    // The daily check is asked only when there is a text, so a visit with an empty notice never
    // reaches it.
    if (notice && mcommonUtil.isShowDailyPop('showNoticeView'))
      mmodule.showGuiModule(ModuleName.JuntoAnnounCementModule);
  }

  private onUpdateAchieventDot(): void {
    const isRed = AchievementLogic.instance.achieventDot(AHIEVEMENT_TYPE.JUNTO);
    setRed(this.guiComp.m_btnAchievement, isRed);
  }

  // ---- doors ----

  redPointGather(): void {
    // The bounty door has no buildId, so the loop hides its m_imgLock each time. Its lock depends
    // on a feature unlock instead, and drawLock therefore has to come after the loop.
    for (const key of Object.keys(this.doors)) this.updateBtnRedAndLockByName(key);
    UnlockLogic.instance.drawLock(this.guiComp.m_bg.m_layer2.m_btnBounty, mfunctionUnlockConst.FUNC_ID.BOUNTIES);
  }

  updateBtnRedAndLockByName(key: string): void {
    const door = this.doors[key];
    // A key outside the table is logged and skipped, which keeps one wrong name from stopping the
    // caller.
    if (!door) return mtrace.error('not find btn !!!', key);
    const isUnlocked = this.checkEnterUnlock(key, false);
    door.button.m_imgLock.visible = !isUnlocked;
    // A locked door shows no red mark, and its isRed is not even asked. Unlocking therefore needs
    // a redraw, which UPDATE_UNLOCK triggers through redPointGather.
    if (door.isRed) door.button.m_imgRed.visible = isUnlocked && door.isRed();
  }

  private checkEnterUnlock(key: string, toast: boolean): boolean {
    const { buildId } = this.doors[key]!;
    // Compared with undefined, so a building id of 0 would still be checked. Redraws pass false
    // for toast and clicks pass true, which leaves the message to the player's own action.
    return buildId === undefined || JuntoLogic.instance.checkBuildingUnLock(buildId, toast);
  }

  private onClickDoor(key: string): void {
    // Membership may have ended while the map was open, so it is checked on each click, before the
    // lock.
    if (!muser.myData.checkIsInJunto()) {
      mpopupUtil.toast(this.mLang.MAIN.HAS_NO_JUNTO);
      this.module.leaveToLobby();
    } else if (this.checkEnterUnlock(key, true)) this.doors[key]!.enter();
  }

  private onClickBtnBoss(): void {
    // Only the first row of this type is used; an empty result leaves row undefined and leads to
    // the toast.
    const [row] = ActivityLimitLogic.instance.getActivityLimitByType(ACTIVITY_LIMIT_TYPE.ACTIVITY_LIMIT_TYPE_101);
    if (row) mmodule.showGuiModule(ModuleName.WorldBossMainModule, { activityId: row.ActivityID });
    else mpopupUtil.toast(NOT_OPEN);
  }

  // ---- the banquet. Its sign follows the clock, so it is right after a pause and on the next day ----

  private get isActivity(): boolean {
    const [times, now] = [banquetTimes(), mtime.getTime()];
    // The start counts as inside and the end as outside. With a notice at 19:50 and an end at
    // 20:30, 19:50:00 is active and 20:30:00 is not.
    return !!times && times.preStart <= now && now < times.openEnd;
  }

  onJuntoHYT(): void {
    const { m_isTltle, m_tltle } = this.guiComp.m_bg.m_layer3Btn.m_btnHyt;
    // The assertion holds because isActivity has just found the times. Outside the window start is
    // 0 and stays unused, as the test below stops at !this.isActivity.
    const start = this.isActivity ? banquetTimes()!.openStart : 0;
    // The page is yes outside the window, where the usual hours are shown, and inside it while
    // seconds remain to the opening. With a notice at 19:50 and an opening at 20:00, 19:55 leaves
    // 300 seconds: yes, with a countdown.
    m_isTltle.selectedPage = yesNo(!this.isActivity || secondsUntil(start));
    if (this.isActivity) countDown(m_tltle, start, `${mtime.EHMS}后开启`);
    else m_tltle.text = banquetHours();
    this.updateBtnRedAndLockByName(BTN.HYT);
  }

  private onClickBtnHyt(): void {
    // Asked again at the click, not read from the sign. The window begins with the notice, so the
    // dinner screen can be entered before the banquet itself opens.
    if (this.isActivity) mmodule.showGuiModule(ModuleName.JuntoDinnerModule);
    else mpopupUtil.toast(NOT_OPEN);
  }
}

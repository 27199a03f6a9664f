/*
 * Draws a hub of four arena entries and an achievement button, and opens the screen behind
 * whichever is tapped. Opening the hub asks the server for challenge info, while the binder draws
 * at once from what the logic singletons already hold; their events then call single draw methods
 * again. The binder keeps no game state of its own. The duel and sword entries also redraw
 * themselves when a countdown ends, which moves them to their next phase without an event.
 */
import { countDown, EventManager, fClass, FViewBinder, mmodule, mstring, mtime, secondsUntil } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { machievementConst } from '#src/game/features/achievement/AchievementConst';
import { machievementEvent } from '#src/game/features/achievement/AchievementEvent';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { PeakCfg } from '#src/game/features/peak/PeakCfg';
import { mpeakConst } from '#src/game/features/peak/PeakConst';
import { PeakLogic } from '#src/game/features/peak/PeakLogic';
import { SWORD_DOT_EVENTS } from '#src/game/features/sword/SwordEvent';
import { SwordLogic } from '#src/game/features/sword/SwordLogic';
import { mswordRPUtil } from '#src/game/features/sword/SwordRPUtil';
import { mswordUtil } from '#src/game/features/sword/SwordUtil';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import {
  ArenaMainUIGui,
  type EntryItem0Gui,
  type EntryItem1Gui,
  type EntryItem2Gui,
  type EntryItem3Gui,
} from '#src/gen/gui/Arena';
import { ArenaRedNode, type ArenaType, marenaConst } from '../ArenaConst';
import { marenaEvent } from '../ArenaEvent';
import { ArenaLogic } from '../ArenaLogic';
import { marenaProto } from '../ArenaProto';
import { ArenaRedLogic } from '../ArenaRedLogic';
import { marenaUtils } from '../ArenaUtils';

const { Combat } = marenaConst.RankType;
const ACHIEVEMENTS = machievementConst.AHIEVEMENT_TYPE.ARENA;
const { PEAK_MAIN, SWORD_MIAN } = mfunctionUnlockConst.FUNC_ID;
const NOT_OPEN = '暂未开放';

/** The hub: ranked duel, peak contest, sword tournament, and an entry that is not open. */
@fClass('ArenaMainModule')
export class ArenaMainModule extends CompFullUIBase<ArenaMainUIGui> {
  override guiCls = ArenaMainUIGui;
  override binderCls = ArenaMainBinder;
  override depLogic = ArenaLogic;
  override langKey = marenaConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true };

  protected override beforeShow(): void {
    super.beforeShow();
    marenaProto.arenaChallengeInfoReq();
  }
}

@fClass('ArenaMainBinder')
class ArenaMainBinder extends FViewBinder<ArenaMainModule> {
  /**
   * Keyed by ArenaType, so a new type without a draw method fails to compile. The arrows put off
   * reading guiComp until update calls them.
   */
  private readonly entries: Record<ArenaType, () => void> = {
    Combat: () => this.drawDuels(),
    Combat_Top: () => this.drawPeak(),
    Top_On_Forbidden: () => this.startSword(),
    Heros_War: () => this.drawClosed(this.items.m_item3),
  };

  private get items() {
    return this.guiComp.m_items;
  }

  override addEvents(): void {
    const { m_item0, m_item1, m_item2, m_item3 } = this.items;
    m_item0.onClick(() => mmodule.showGuiModule(ModuleName.ArenaCombatMainModule));
    m_item1.onClick(() => mmodule.showGuiModule(ModuleName.PeakMainModule));
    m_item2.onClick(() => this.openSword());
    m_item3.onClick(() => mpopupUtil.toast(NOT_OPEN));
    this.guiComp.m_btnAchievement.onClick(() =>
      mmodule.showGuiModule(ModuleName.AchievementModule, { achievementType: ACHIEVEMENTS }),
    );
    const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;
    this.listen(EventManager.instance, [UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA], this.updateRed);
    this.listen(ArenaRedLogic.instance, marenaEvent.ARENA_BE_ATTACKED, this.updateRed);
    this.listen(ArenaLogic.instance, marenaEvent.UPDATE_EVENT.UPDATE_CHALLENGE_INFO, this.drawDuels);
    this.listen(ActivityLimitLogic.instance, mcommonEvent.ACT_LIMIT_REFRESH, this.drawPeak);
    this.listen(SwordLogic.instance, SWORD_DOT_EVENTS, this.drawSword);
  }

  override update(): void {
    for (const draw of Object.values(this.entries)) draw();
    // Locks are drawn here and nowhere else, so a function unlocked while the hub stays open shows
    // at the next update, not through an event.
    this.drawLock(this.items.m_item1, PEAK_MAIN);
    this.drawLock(this.items.m_item2, SWORD_MIAN);
    this.updateRed();
  }

  override onBeVisible(): void {
    // On return the red marks alone are worked out again; entries and locks keep what was last
    // drawn.
    this.updateRed();
  }

  private updateRed(): void {
    const red = ArenaRedLogic.instance;
    // The duel entry is marked for either of two reasons. The peak entry is absent here because
    // drawPeak sets its mark together with its opening state.
    setRed(this.items.m_item0, red.getTicketRed() || red.getAttackedRed(ArenaRedNode.Arena));
    setRed(this.items.m_item2, mswordRPUtil.entryRed());
    this.guiComp.m_btnAchievement.setRed(AchievementLogic.instance.achieventDot(ACHIEVEMENTS));
  }

  private drawLock(item: EntryItem1Gui | EntryItem2Gui, functionId: number): void {
    UnlockLogic.instance.drawLock(item, functionId);
    item.m_lockTip.text = UnlockLogic.instance.getFunctionTip(functionId);
  }

  private drawClosed(item: EntryItem0Gui | EntryItem3Gui): void {
    item.m_crossState.selectedIndex = 0;
    // drawDuels sets both of these back to 0 for an open season, so the two methods must cover the
    // same controllers. The text goes into m_richTip1, not the m_richTip that the countdown writes
    // to.
    item.m_maskState.selectedIndex = item.m_openState.selectedIndex = 1;
    item.m_richTip1.text = NOT_OPEN;
  }

  // ---- ranked duel ----

  private drawDuels(): void {
    const item = this.items.m_item0;
    const standing = ArenaLogic.instance.getBattleInfo(Combat);
    // The duel closes only on a known close time that has passed. Without a standing it falls
    // through to the open look with an empty tip.
    if (standing && !secondsUntil(standing.closeTime)) return this.drawClosed(item);
    const crossTier = CommonCfg.getGlobalNumber(GLOBAL_ID.ARENA_COMBAT_CROSS_LEVEL);
    // The cross look starts at the configured tier itself: with a setting of 5, rankId 5 gives 1
    // and rankId 4 gives 0, as does a missing standing.
    item.m_crossState.selectedIndex = Number(!!standing && standing.rankId >= crossTier);
    item.m_openState.selectedIndex = item.m_maskState.selectedIndex = 0;
    item.m_richTip.text = '';
    const text = (seconds: number) =>
      mstring.replaceString(this.mLang.SEASON_LEFT_TIME, marenaUtils.daysAndHours(seconds));
    // When the time runs out drawDuels runs once more, finds no seconds left and turns to
    // drawClosed, so no new countdown starts.
    if (standing) countDown(item.m_richTip, standing.closeTime, text, () => this.drawDuels());
  }

  // ---- peak contest ----

  private drawPeak(): void {
    const { m_richTip, m_isOpening, m_redState, m_openState } = this.items.m_item1;
    const peak = PeakLogic.instance;
    const now = mtime.getTime();
    // Both bounds are exclusive: with a start of 1000 and an end of 2000 the contest is on at
    // 1001, but off at 1000 and at 2000. No timer runs here, so a change shows at the next update
    // or ACT_LIMIT_REFRESH.
    const isOn = peak.getActivityTime('start') < now && now < peak.getActivityTime('end');
    m_richTip.text = mstring.replaceString(this.mLang.PEAK_OPEN_TIME, PeakCfg.text(mpeakConst.PEAK_CONST.START_TIME));
    m_isOpening.selectedPage = yesNo(isOn);
    setRed({ m_redState }, isOn && UnlockLogic.instance.isUnlockByFunctionId(PEAK_MAIN));
    m_openState.selectedIndex = 0;
  }

  // ---- sword tournament ----

  private startSword(): void {
    const { m_crossState, m_openState } = this.items.m_item2;
    // These two states do not depend on the season, so they are set on update and left out of
    // drawSword, which events and countdowns repeat.
    m_crossState.selectedIndex = 1;
    m_openState.selectedIndex = 0;
    this.drawSword();
  }

  private drawSword(): void {
    const info = SwordLogic.instance.getSwordScenceInfo();
    // Without info the entry keeps its last look until a sword event or an update calls this
    // again.
    if (!info) return;
    const { m_maskState, m_redState, m_richTip } = this.items.m_item2;
    const { START_TIME_TIP, END_TIME_TIP, NEXT_SEASON_TIP } = this.mLang;
    const steps = [
      { tip: START_TIME_TIP, end: info.actOpenTime, count: mswordUtil.countToStart },
      { tip: END_TIME_TIP, end: info.scoreMatchCloseTime, count: mswordUtil.countDown },
      // The next sign-up may begin later than the next season.
      { tip: NEXT_SEASON_TIP, end: info.scoreMatchEndTime, count: mswordUtil.countToStart },
    ];
    // The first step whose end is still ahead wins, so their order matters. With the opening an
    // hour past and the match close two hours ahead, the first step gives 0 and END_TIME_TIP is
    // counted down. Once the three ends have passed, next is undefined and the tip is cleared.
    const next = steps.find(({ end }) => secondsUntil(end));
    m_maskState.selectedIndex = Number(secondsUntil(info.actOpenTime) > 0);
    setRed({ m_redState }, mswordRPUtil.entryRed());
    // When a count ends, drawSword runs again and find passes over the finished step, so the entry
    // moves on by itself.
    if (next) next.count(m_richTip, next.end, next.tip, () => this.drawSword());
    else m_richTip.text = '';
  }

  private openSword(): void {
    // The difference is in milliseconds. Missing info counts as an opening at 0, which makes left
    // negative and opens the screen; with 90000 left, secFormat gets 90 seconds for the toast
    // instead.
    const left = (SwordLogic.instance.getSwordScenceInfo()?.actOpenTime ?? 0) - mtime.getTime();
    if (left <= 0) return mmodule.showGuiModule(ModuleName.SwordMainModule);
    mpopupUtil.toast(mstring.replaceString(this.mLang.START_TIME_TIP, mtime.secFormat(left / 1000, mtime.ZDHMS)));
  }
}

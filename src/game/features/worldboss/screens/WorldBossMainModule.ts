/*
 * Shows the world boss screen and keeps it current while the event runs. Opening it first draws
 * what the local tables can tell and then asks the server; the info event leads to drawBoss, which
 * redraws everything, plans the next request and asks for the ranks. The held info is set in
 * drawLog, and until then the challenge, snatch and box buttons do nothing. Countdowns, the
 * planned request and the rank timer drive later updates, so each redraw has to stop the earlier
 * planned request and rank timer.
 */
import { Color } from '#src/engine';
import {
  countDown,
  fClass,
  type FutureTime,
  FViewBinder,
  type JTimer,
  mmodule,
  mstring,
  mtime,
  type OpenData,
  secondsUntil,
} from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { askAt } from '#src/game/net/askAt';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type WorldBossBtnGui, WorldBossMainUIGui } from '#src/gen/gui/WorldBoss';
import type { WolrBossActivityInfo, WorldBossInfoSC } from '#src/gen/messages';
import type { UiLoader } from '#src/uikit';
import { WorldBossCfg } from '../WorldBossCfg';
import { BOX_FIGHTS, mworldBossConst } from '../WorldBossConst';
import { mworldBossEvent } from '../WorldBossEvent';
import { WorldBossLogic } from '../WorldBossLogic';
import { mworldBossProto } from '../WorldBossProto';
import { BossRanks } from './BossRanks';
import { currentDifficulty, eventOf, isAhead, startFight } from './bossViews';
import { logText } from './logText';

/** Of the time bar, by the score multiplier. Higher multipliers look like the last. */
const RATE_COLORS = ['#77c356', '#77c356', '#e7c839', '#dc5951'];

const showPicture = (name: string, target: UiLoader) =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.WorldBoss, name, target);

/** The boss, today's window, the log and the rank lists. */
@fClass('WorldBossMainModule')
export class WorldBossMainModule extends CompFullUIBase<WorldBossMainUIGui, OpenData<'WorldBossMainModule'>> {
  override guiCls = WorldBossMainUIGui;
  override binderCls = WorldBossMainBinder;
  override depLogic = WorldBossLogic;
  override langKey = mworldBossConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('WorldBossMainBinder')
class WorldBossMainBinder extends FViewBinder<WorldBossMainModule> {
  private ranks!: BossRanks;
  /**
   * The same object that the logic holds, so log entries and box counts written there show up here
   * too.
   */
  private _curBossInfo: WorldBossInfoSC | null = null;
  /**
   * The planned request for fresh info, kept so that a redraw or hiding the screen can cancel it.
   */
  private nextInfo?: FutureTime;
  private _rankTimer?: JTimer;

  override initViews(): void {
    const { m_listLog } = this.guiComp;
    this.ranks = new BossRanks(this.guiComp);
    // The assertions hold because drawLog sets the info before it sets the number of rows from
    // that same info.
    m_listLog.itemRenderer = (i, row) => void (row.m_richContent.text = logText(this._curBossInfo!.logs[i]!));
    m_listLog.setVirtual();
  }

  override addEvents(): void {
    const { m_btnChallenge, m_btnSnatch, m_btnBox, m_btnHelper } = this.guiComp;
    m_btnChallenge.onClick(() => {
      if (this.isReady('nextFightTime')) this.fight();
    });
    m_btnSnatch.onClick(() => {
      if (this.isReady('nextLootTime')) mmodule.showGuiModule(ModuleName.WorldBossSnatchModule);
    });
    m_btnBox.onClick(() => {
      if (!this._curBossInfo) return;
      // Below three fights the player gets a hint and nothing is sent.
      if (this._curBossInfo.actInfo.battleCount >= BOX_FIGHTS) mworldBossProto.toWorldBossBoxRewardReq();
      else mpopupUtil.toast(this.mLang.BOX_REWARD_TIP);
    });
    m_btnHelper.onClick(() =>
      mmodule.showGuiModule(ModuleName.WorldBossSignUpModule, { activityId: eventOf(this.moduleData) }),
    );

    const logic = WorldBossLogic.instance;
    // A collected box goes through the full redraw too, which also asks for the ranks again.
    this.listen(logic, [mworldBossEvent.WORLD_BOSS_INFO, mworldBossEvent.WORLD_BOSS_BOX_REWARD], this.drawBoss);
    // A new log entry refetches the ranks at once, without waiting for the list to become stale.
    this.listen(logic, mworldBossEvent.WORLD_BOSS_FIGHT_LOG_ADD, () => {
      this.ranks.ask();
      this.drawLog();
    });
    // Updates for other rank lists arrive here as well; onList drops those that are not the
    // selected one.
    this.listen(RankLogic.instance, mrankEvent.RANK_IDLIST_UPDATE, ({ rankId }) => this.ranks.onList(rankId));
  }

  override beforeShow(): void {
    // Clears the lists of the last visit first; they stay empty until drawBoss asks for them.
    this.ranks.reset();
    this.drawScene();
    this.askInfo();
  }

  override onBeVisible(): void {
    this.askInfo();
  }

  private askInfo(): void {
    mworldBossProto.toWorldBossInfoReq(eventOf(this.moduleData));
  }

  override onHide(): void {
    this.nextInfo?.stop();
  }

  /** What needs no answer. */
  private drawScene(): void {
    const { m_roleSpine, m_loaderBossName, m_btnChallenge, m_btnSnatch } = this.guiComp;
    const boss = WorldBossCfg.getWorldBossCfgByActId(eventOf(this.moduleData));
    if (boss) mroleUtil.setRoleAni(m_roleSpine.m_roleSpine.m_3dIcon, boss.DisplayID, 'RoleBody', this.module);
    showPicture('S_hd_zt_hqy', m_loaderBossName);
    // Zero stands for no cool-down until the reply brings the actual times.
    drawCooldown(m_btnChallenge, 0, 'S_hd_zt_fight');
    drawCooldown(m_btnSnatch, 0, 'S_hd_zt_snatch');
    this.drawTime();
  }

  private drawBoss(): void {
    const logic = WorldBossLogic.instance;
    const info = logic.getWorldBossInfo();
    if (!info) return;
    const { guiComp: view } = this;
    const { actId, crossServer, nextFreshTime, nextFightTime, nextLootTime } = info.actInfo;
    // This method runs again on every info reply and box reward; without these stops, requests and
    // rank timers would pile up.
    this.nextInfo?.stop();
    this._rankTimer?.stop();

    view.m_loaderCross.visible = !!crossServer;
    this.drawTime();
    this.drawRate(info.actInfo.scoreRate);
    // No toast here, since this is a redraw and not a click by the player.
    const isOpen = !logic.checkWorldBossEnd(false);
    // A player who waits here for the start gets the multiplier and the new lists then.
    const { start } = logic.getWindow(actId);
    // While open the server names the next change, before the start it is the start itself, and
    // after the end 0 means that nothing more is planned.
    const changeTime = isOpen ? nextFreshTime : isAhead(start) ? start : 0;
    if (changeTime > 0) this.nextInfo = askAt(this, changeTime, this.askInfo);

    drawCooldown(view.m_btnChallenge, nextFightTime, 'S_hd_zt_fight');
    drawCooldown(view.m_btnSnatch, nextLootTime, 'S_hd_zt_snatch');
    this.drawBox(info.actInfo);
    this.drawLog();
    this.ranks.ask();
    // The timer merely checks: askIfStale sends a request when the list is more than ten seconds
    // old and none is outstanding. Outside the window the ranks are not polled.
    if (isOpen)
      this._rankTimer = this.module.timer.schedule(this, 1, () => this.module.visible && this.ranks.askIfStale());
  }

  private drawTime(): void {
    const { m_groupScoreTime, m_btnChallenge, m_btnSnatch, m_lblTimeTip, m_hpProgress } = this.guiComp;
    const { START_TIME_TIP, WORLD_BOSS_END } = this.mLang;
    // The window comes from the local table, so this works before any reply has arrived.
    const { start, end } = WorldBossLogic.instance.getWindow(eventOf(this.moduleData));
    // Hides the imported function of the same name inside this method.
    const isAhead = secondsUntil(start) > 0;
    const isOpen = !isAhead && secondsUntil(end) > 0;
    m_groupScoreTime.visible = isOpen;
    // The click handlers do not rely on this; isReady checks the window again and tells the player
    // why a fight is refused.
    m_btnChallenge.grayed = m_btnSnatch.grayed = !isOpen;
    // Full before the start and empty after the end; while open, the countdown text below sets the
    // value.
    m_hpProgress.value = isAhead ? 100 : 0;
    if (isOpen) {
      const text = (seconds: number) => {
        // Seconds left over a length in milliseconds, as a percentage, hence the factor of 1e5.
        // With 1800 seconds left of 7,200,000 ms this gives 25.
        m_hpProgress.value = Math.floor((1e5 * seconds) / (end - start));
        return mtime.secFormat(seconds, mtime.EMS);
      };
      // At the end the server is asked again, and its reply redraws the whole screen as closed.
      countDown(m_lblTimeTip, end, text, () => this.askInfo());
    } else if (isAhead) {
      const text = (seconds: number) => mstring.replaceString(START_TIME_TIP, mtime.convertSec2HHMMSS(seconds));
      // At the start a redraw is enough here, as drawBoss has planned the info request for that
      // moment.
      countDown(m_lblTimeTip, start, text, () => this.drawTime());
    } else m_lblTimeTip.text = WORLD_BOSS_END;
  }

  private drawRate(scoreRate: number): void {
    const { m_loaderTime, m_hpProgress } = this.guiComp;
    // The rate picks both picture and colour, so it is capped at the last colour: a rate of 5 is
    // shown as 3. At 0 there is no picture and the first colour is used.
    const rate = Math.min(scoreRate, RATE_COLORS.length - 1);
    if (rate > 0) showPicture(`S_hd_zt_${rate}`, m_loaderTime);
    else m_loaderTime.icon = '';
    m_hpProgress.getChild('bar')!.color = Color.hex(RATE_COLORS[rate]!);
  }

  private drawBox({ battleCount, getAwardCount }: WolrBossActivityInfo): void {
    const { m_lblTipFightNum, m_btnBox } = this.guiComp;
    // Held between 0 and 3, so five fights still read as 3 of 3.
    const fights = Math.min(BOX_FIGHTS, Math.max(0, battleCount));
    m_lblTipFightNum.text = mstring.replaceString(this.mLang.FIGHT_NUM_TIP, fights, BOX_FIGHTS);
    // A collected box wins over the fight count. Uncollected, two fights leave it closed and three
    // make it due.
    m_btnBox.m_state.selectedPage = getAwardCount ? 'taken' : fights < BOX_FIGHTS ? 'closed' : 'due';
  }

  private drawLog(): void {
    const { m_listLog, m_logGround } = this.guiComp;
    // Has to come before the row count is set, because the row renderer reads its entries from
    // here.
    this._curBossInfo = WorldBossLogic.instance.getWorldBossInfo();
    const count = this._curBossInfo?.logs.length ?? 0;
    m_listLog.numItems = count;
    m_logGround.visible = count > 0;
    // New entries are appended, so the last row is the newest. An empty log has no row to scroll
    // to.
    if (count) m_listLog.scrollToView(count - 1);
  }

  /** Tells the player where the window is closed or that cool-down still runs. */
  private isReady(cooldown: 'nextFightTime' | 'nextLootTime'): boolean {
    // The window is checked before the cool-down, so a click brings at most one toast.
    if (!this._curBossInfo || WorldBossLogic.instance.checkWorldBossEnd()) return false;
    const isWaiting = isAhead(this._curBossInfo.actInfo[cooldown]);
    if (isWaiting) mpopupUtil.toast(this.mLang.FIGHT_CD_TIP);
    return !isWaiting;
  }

  private fight(): void {
    // Callers must pass isReady first, which makes sure that the info is held. Without a mission
    // for the present difficulty the click has no effect.
    const missionId = currentDifficulty(this._curBossInfo!.actInfo.actId)?.MissionID;
    if (!missionId) return;
    startFight(
      { fightType: FIGHT_TYPE.WORLD_BOSS, missionId },
      { battle_type: '世界Boss', stage_chapter: '', stage_id: '', mission_id: `${missionId}` },
      () => mworldBossProto.toWorldBossFightReq(),
    );
  }
}

/** The button counts down until it can be used again. */
function drawCooldown(button: WorldBossBtnGui, until: number, picture: string): void {
  const isCooling = isAhead(until);
  button.m_isDefUnlock.selectedPage = yesNo(isCooling);
  button.title = '';
  // When the time is up the function calls itself with the same moment, which is then past, so it
  // unlocks the button and puts the picture back.
  if (isCooling) countDown(button, until, mtime.EMS, () => drawCooldown(button, until, picture));
  else showPicture(picture, button.m_loaderLock);
}

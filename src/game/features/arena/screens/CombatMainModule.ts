/*
 * Draws the ranked duel screen from ArenaLogic and keeps it in step with that logic's events. An
 * update reads the battle info, or asks the server for it when there is none, and the challenge
 * event then runs the same redraw. The tier last acknowledged is kept in the player's local store
 * and compared with the current one, and a difference opens the rank change panel. While another
 * screen covers this one that comparison waits. The refresh button is governed by a time held in
 * the logic, so its cooldown outlasts the screen.
 */
import { countDown, fClass, FViewBinder, mmodule, mstring, mtime, secondsUntil } from '#src/framework';
import { bindAmounts } from '#src/game/bases/ladderViews';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { muserInfoEvent } from '#src/game/features/profile/UserInfoEvent';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankUIUtil } from '#src/game/features/rank/RankUIUtil';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { muser } from '#src/game/player/UserData';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { type CombatMatchItemGui, CompCombatMainGui } from '#src/gen/gui/Arena';
import type { ArenaBattleSC, ArenaItemSC, LookPlayerFormationSC, TargetInfo } from '#src/gen/messages';
import { UiTween } from '#src/uikit';
import { ArenaCfg } from '../ArenaCfg';
import { type ArenaType, marenaConst } from '../ArenaConst';
import { marenaEvent } from '../ArenaEvent';
import { ArenaLogic } from '../ArenaLogic';
import { marenaProto } from '../ArenaProto';
import { ArenaRedLogic } from '../ArenaRedLogic';
import { marenaUtils } from '../ArenaUtils';
import { _playPlayerItemAni, _updateRankPlayer } from './opponentRow';

const { Combat } = marenaConst.RankType;
const { ARENA_COMBAT, ARENA_DEFEND } = mcommonConst.FORMATION_FID;
/** In the player's own store: the tier that this screen last acknowledged. */
const SEEN_TIER = 'combatRankId';
/** When the season ends that the player has last seen here. */
const SEEN_SEASON = 'combatSeasonEnd';
/** A setting by which the server opens the leaderboard below its tier. */
const RANK_LIST_SETTING = 2;
/**
 * The wait runs from the arrival of a Combat challenge update, not from the click on refresh.
 */
const REFRESH_MS = 5000;
const FULL = '已满';

/** The ranked duel: the player's tier and tickets, and the opponents on offer. */
@fClass('CombatMainModule')
export class CombatMainModule extends CompFullUIBase<CompCombatMainGui> {
  override guiCls = CompCombatMainGui;
  override binderCls = CombatMainBinder;
  override depLogic = ArenaLogic;
  override langKey = marenaConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };

  protected override beforeShow(): void {
    super.beforeShow();
    // The battle info is not asked for here; redraw does that when the logic holds none.
    marenaProto.arenaInfoReq();
  }

  protected override onClickBack(): void {
    // Shuts an open tip before leaving. The binder is optional, so going back works without one
    // too.
    this.binder?.onMaskClick();
    super.onClickBack();
  }
}

@fClass('CombatMainBinder')
class CombatMainBinder extends FViewBinder<CombatMainModule> {
  /**
   * A sorted copy of the targets, highest tier first. Its indexes are the list's row indexes, so
   * the two must change together.
   */
  private _rankPlayers: TargetInfo[] = [];
  /**
   * False from a click on refresh until _updateRefreshBtn finds the cooldown over.
   */
  private _canRefresh = true;
  /** Shared with the logic, which changes its score and tier in place. */
  private _battleInfo: ArenaBattleSC | undefined;
  /** Under another screen, such as a duel's, changes of tier add up and are told on the player's return. */
  private isCovered = false;
  /**
   * Assigned in addEvents, so redraw must not run before that.
   */
  private updateAmounts!: () => void;

  override initViews(): void {
    const { m_listPlayers, m_scoreProgrss } = this.guiComp;
    m_listPlayers.itemRenderer = (i, row) => this._onListItemRender(i, row);
    this.guiComp.m_lblWin.font = 'ui://Arena/ArenaFontStreak';
    // The bar works in percent, not in score, because the score needed differs from tier to tier;
    // _updateRank converts.
    m_scoreProgrss.min = 0;
    m_scoreProgrss.max = 100;
    this.onMaskClick();
  }

  override addEvents(): void {
    const view = this.guiComp;
    const logic = ArenaLogic.instance;
    // Builds a click handler for one tip. It also raises the mask, whose click leads to
    // onMaskClick and closes whichever tip is open.
    const showTip = (state: typeof view.m_rankNumState) => () => {
      view.m_clickMask.visible = true;
      state.selectedIndex = 1;
    };
    view.m_btnMatchTime.onClick(showTip(view.m_finalTimeState));
    view.m_richTickets.onClick(showTip(view.m_rankNumState));
    view.m_imgTicketIcon.onClick(showTip(view.m_rankNumState));
    view.m_clickMask.onClick(this.onMaskClick, this, 1000);
    view.m_btnRefresh.onClick(this._onRefreshClick, this, 1500);
    view.m_btnRecord.onClick(() => mmodule.showGuiModule(ModuleName.CombatRecordModule));
    view.m_btnDefend.onClick(() => mmodule.showGuiModule(ModuleName.FormationFSRoleModule, { fid: ARENA_DEFEND }));
    view.m_btnRank.onClick(this._onRankClick, this);
    view.m_btnShop.onClick(() => StoreLogic.instance.showModule(mstoreConst.SHOP_TYPE.ARENA));
    view.m_btnPlus.onClick(() => logic.openCombatTicketByPrompt());
    view.m_imgBox.onClick(() => mmodule.showGuiModule(ModuleName.ArenaCombatRankRewardsModule));
    view.m_imgHelper.onClick(() =>
      mmodule.showGuiModule(ModuleName.CommonHelperModule, { content: logic.helperContent }),
    );

    const events = marenaEvent.UPDATE_EVENT;
    this.listen(logic, events.UPDATE_CHALLENGE_INFO, ({ type }) => this.updateBattleInfo(type));
    this.listen(logic, events.UPDATE_ARENA_INFO, ({ type }) => this.updateArenaItem(type));
    this.listen(logic, events.UPDATE_RANK_PLAYERS, this.updateRankPlayers);
    this.listen(logic, events.UPDATE_BATTLE_SCORE, ({ curRankId }) => {
      // While the screen is in view the event's curRankId becomes the tier to compare with. Under
      // cover the stored tier stays, so a climb from 3 through 4 to 5 is told on return as one
      // step from 3 to 5.
      if (!this.isCovered) this._setCurRankId(curRankId);
      this.updateBattleScore();
    });
    this.listen(logic, events.UPDATE_RANK_CHANGE, () => {
      if (!this.isCovered) this._checkRankChange();
    });
    this.listen(ArenaRedLogic.instance, marenaEvent.ARENA_BE_ATTACKED, this.updateRed);
    this.listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, this.updateRed);
    this.listen(UserInfoLogic.instance, muserInfoEvent.PLAYER_FORMATION_INFO, this._onGetFormation);
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      // A refused refresh brings no challenge update, so without this the button would stay grey
      // and locked after the click.
      if (id === PacketID.WS_MSG_ARENA_REFRESH) this._updateRefreshBtn();
    });
    this.updateAmounts = bindAmounts(view.m_topItem.m_gold, view.m_topItem.m_ingot);
    followGoods(this, () => {
      this.updateAmounts();
      this.updateTickets();
    });
  }

  override update(): void {
    // Must come first, since redraw holds back the tier check and the saving of the season while
    // the screen is covered.
    this.isCovered = false;
    // On the first run _battleInfo is still unset and this returns at once; redraw checks again
    // after reading it.
    this._checkRankChange();
    this.redraw();
    this.updateRed();
  }

  override onBeHide(): void {
    this.isCovered = true;
  }

  /**
   * The length test matters because every() is true for an empty list, which would send a request
   * with no opponents loaded.
   */
  override onBeVisible(): void {
    this.isCovered = false;
    // Works without a redraw because _battleInfo is the logic's own object and already carries the
    // new tier.
    this._checkRankChange();
    // The server has others for who has beaten them all.
    if (this._rankPlayers.length && this._rankPlayers.every(target => ArenaLogic.instance.isBeaten(target)))
      marenaProto.arenaChallengeInfoReq();
  }

  onMaskClick(): void {
    const { m_clickMask, m_finalTimeState, m_rankNumState } = this.guiComp;
    m_clickMask.visible = false;
    m_finalTimeState.selectedIndex = m_rankNumState.selectedIndex = 0;
  }

  private updateBattleInfo(type: ArenaType): void {
    if (type !== Combat) return;
    // Set before redraw, which reads it to grey the button. An update at 100000 keeps refresh
    // closed until 105000.
    ArenaLogic.instance.refreshTime = mtime.getTime() + REFRESH_MS;
    this.redraw();
  }

  private redraw(): void {
    this._updateRefreshBtn();
    this.updateTickets();
    this.updateAmounts();
    this._battleInfo = ArenaLogic.instance.getBattleInfo(Combat);
    // Button, tickets and amounts are already drawn by now; the rest waits for the update that
    // follows this request.
    if (!this._battleInfo) return marenaProto.arenaChallengeInfoReq();
    // The row renderer reads _battleInfo, so the field has to be set before the list is filled.
    this.updatePlayers(this._battleInfo.targets);
    this._updateRank(this._battleInfo);
    // On a first visit there is nothing to compare with, so the tier is stored silently and no
    // panel opens.
    if (!this.seenTier) this._setCurRankId(this._battleInfo.rankId);
    else if (!this.isCovered) this._checkRankChange();
    // Saved after the tier check, which compares the old season end with the new one; saved
    // earlier, the two would be equal and a season's end would look like a demotion. Under cover
    // it is not saved, so the check on return still has the old value.
    if (!this.isCovered) muser.myData.localStorage?.setItem(SEEN_SEASON, this._battleInfo.closeTime);
    countDown(this.guiComp.m_richSeasonLeft, this._battleInfo.closeTime, seconds =>
      mstring.replaceString(this.mLang.COMBAT_SETTLE_LEFT, marenaUtils.daysAndHours(seconds)),
    );
  }

  private updateRed(): void {
    this.guiComp.m_btnRecord.setRed(ArenaRedLogic.instance.getAttackedRed());
    this.guiComp.m_btnRank.setRed(RankLogic.instance.getRankHasRed(mrankConst.RANK_ID.ARENA));
  }

  // ---- tier and score ----

  private updateBattleScore(): void {
    this._battleInfo = ArenaLogic.instance.getBattleInfo(Combat)!;
    this._updateRank(this._battleInfo);
    // Opponent rows are drawn from _battleInfo as well, so they are refreshed, while their order
    // and number stay.
    this.guiComp.m_listPlayers.refresh();
  }

  private _updateRank({ rankId, score, winStreak }: ArenaBattleSC): void {
    const { m_lblRank, m_myScore, m_scoreProgrss, m_lblWin, m_btnRank } = this.guiComp;
    // The lower bound of the tier above is the goal. If it is missing or zero, the score stands
    // alone and the bar is full.
    const [next] = ArenaCfg.getRankScoreRange(rankId + 1);
    // An empty title means a first draw, which just sets the number; updateRankLabel is kept for a
    // real change of tier.
    if (m_lblRank.title && m_lblRank.title !== String(rankId)) marenaUtils.updateRankLabel(m_lblRank, rankId);
    else m_lblRank.title = String(rankId);
    m_myScore.text = next ? `${score}/${next}` : String(score);
    // Ends a running tween first, or two of them would write to the same value.
    UiTween.killOf(m_scoreProgrss);
    // A score of 30 with a goal of 120 moves the bar to 25. A score of 130 would give 108 and is
    // held at 100.
    UiTween.to(m_scoreProgrss.value, next ? Math.min(100, (score / next) * 100) : 100, 0.15).setTarget(
      m_scoreProgrss,
      'value',
    );
    m_lblWin.visible = winStreak > 1;
    m_lblWin.text = `${winStreak}ls`; // its font draws the two letters as the words for a streak
    m_btnRank.setUnlock(this._checkShowRank());
  }

  private _checkShowRank(): boolean {
    // Missing battle info counts as tier 0.
    const tier = this._battleInfo?.rankId ?? 0;
    return tier >= ArenaLogic.instance.showRankMin || !!muser.myData.getSetByOptId(RANK_LIST_SETTING);
  }

  private _onRankClick(): void {
    // Tested again at the click, so the leaderboard stays shut whatever the locked button does
    // with clicks.
    if (this._checkShowRank()) mrankUIUtil.showRankByRankId(mrankConst.RANK_ID.ARENA, true);
  }

  private get seenTier(): number {
    // Gives 0 when no tier is stored and NaN when there is no store at all. Both are falsy, and
    // callers test for that alone.
    return Number(muser.myData.localStorage?.getItem(SEEN_TIER, 0));
  }

  private _setCurRankId(rankId: number): void {
    muser.myData.localStorage?.setItem(SEEN_TIER, rankId);
  }

  private _checkRankChange(): void {
    const curRankId = this.seenTier;
    const nextRankId = this._battleInfo?.rankId;
    if (!curRankId || !nextRankId || curRankId === nextRankId) return;
    // Stored before the panel opens, so the later checks from redraw or onBeVisible find equal
    // tiers and do not open it twice.
    this._setCurRankId(nextRankId);
    const seasonEnd = Number(muser.myData.localStorage?.getItem(SEEN_SEASON, 0));
    // A lower tier alone is a demotion. With tier 8 and season end 1000 stored, tier 5 closing at
    // 2000 means the season is over, while tier 5 still closing at 1000 means a plain drop.
    const isSeasonOver = nextRankId < curRankId && seasonEnd > 0 && seasonEnd < this._battleInfo!.closeTime;
    mmodule.showGuiModule(ModuleName.CombatRankChangeModule, { curRankId, nextRankId, isSeasonOver });
    marenaProto.arenaChallengeInfoReq();
  }

  // ---- tickets ----

  private updateTickets(): void {
    const { globalTicket, mostTickets } = ArenaLogic.instance;
    this.guiComp.m_richTickets.text = `${BagLogic.instance.getItemNumById(globalTicket[0])}/${mostTickets}`;
    this.guiComp.m_ticketsFullRed.visible = ArenaLogic.instance.checkTicketMax();
  }

  private updateArenaItem(type: ArenaType): void {
    if (type === Combat) this._updateMyTickets(ArenaLogic.instance.getArenaInfoByType(type)!);
  }

  private _updateMyTickets({ nextRecoverTime, allRecoverTime }: ArenaItemSC): void {
    // Both lines judge fullness by allRecoverTime, so they switch to the full text together.
    const { m_richNumLocal, m_richNumTotal } = this.guiComp;
    const { TICKET_REFRESH_LOCAL, TICKET_REFRESH_TOTAL } = this.mLang;
    // The next ticket's time stands at zero until the server has told the one after it.
    const text = (template: string) => (seconds: number) =>
      mstring.replaceString(template, secondsUntil(allRecoverTime) ? mtime.timeLeft(seconds, 'hh:MM') : FULL);
    countDown(m_richNumLocal, nextRecoverTime, text(TICKET_REFRESH_LOCAL));
    countDown(m_richNumTotal, allRecoverTime, text(TICKET_REFRESH_TOTAL));
  }

  // ---- opponents ----

  private updatePlayers(targets: readonly TargetInfo[]): void {
    // Copied before sorting because the array belongs to the shared battle info. Tiers 3, 7, 5
    // become 7, 5, 3.
    this._rankPlayers = [...targets].sort((a, b) => b.rankId - a.rankId);
    this.guiComp.m_listPlayers.numItems = targets.length;
  }

  private _onListItemRender(index: number, row: CombatMatchItemGui): void {
    _updateRankPlayer(row, this._rankPlayers[index]!, this._battleInfo!);
    _playPlayerItemAni(row, index);
  }

  private updateRankPlayers(): void {
    // Redraws just the rows of opponents found in fightList, which spares the others a new render.
    const { fightList } = ArenaLogic.instance;
    this._rankPlayers.forEach(({ targetId }, i) => {
      if (fightList.includes(targetId)) this.guiComp.m_listPlayers.refresh(i);
    });
  }

  private _onGetFormation(formation: LookPlayerFormationSC): void {
    // The event also carries formations with other ids, which are ignored here.
    if (formation.fid === ARENA_COMBAT || formation.fid === ARENA_DEFEND)
      ArenaLogic.instance.onFormationBack(formation);
  }

  private _onRefreshClick(): void {
    if (!this._canRefresh) return mpopupUtil.toast('刷新中');
    // Locked before the request goes out, so a second click gets the toast and sends nothing. A
    // challenge update or a refusal leads to _updateRefreshBtn, which decides when it opens again.
    this._canRefresh = false;
    this.guiComp.m_btnRefresh.grayed = true;
    marenaProto.arenaRefreshReq();
  }

  private _updateRefreshBtn(): void {
    const { m_btnRefresh } = this.guiComp;
    const { COMBAT_BTN_REFRESH, COMBAT_BTN_REFRESH_NUM } = this.mLang;
    const { refreshTime } = ArenaLogic.instance;
    // Worked out from the logic's time, so a reopened screen shows a cooldown that is still
    // running.
    const isCooling = secondsUntil(refreshTime) > 0;
    this._canRefresh = !isCooling;
    m_btnRefresh.grayed = isCooling;
    m_btnRefresh.title = COMBAT_BTN_REFRESH;
    // Rounded up, so 3.2 seconds left shows as 4 and the number does not reach 0 early.
    const text = (seconds: number) => mstring.replaceString(COMBAT_BTN_REFRESH_NUM, Math.ceil(seconds));
    // At the end this method runs again, finds no cooldown, puts back the plain title and unlocks
    // the button.
    if (isCooling) countDown(m_btnRefresh, refreshTime, text, () => this._updateRefreshBtn());
  }
}

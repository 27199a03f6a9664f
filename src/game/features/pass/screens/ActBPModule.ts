/*
 * Shows one battle pass track with its levels, rewards, remaining time and the toggles to the
 * other tracks. updateView is the centre: opening, a toggle or a server event leads there, and it
 * stores the track type, score, states and rows that drawLevel later reads by index. These fields
 * are therefore set before the list is filled. Claims go out as requests, and the view changes
 * when ActivityBattlePassLogic announces the result. Buying score and unlocking the senior row are
 * left to dialogs opened from here.
 */
import { countDown, fClass, FViewBinder, mmodule, mstring, mtime, type OpenData, secondsUntil } from '#src/framework';
import { ActivityPanelBaseModule, WITH_TOP_BAR } from '#src/game/bases/ActivityBaseModule';
import { activityOf, showDailyBox, showPicture } from '#src/game/bases/offerViews';
import type { Row } from '#src/game/config/GameCfg';
import { DAY_SECONDS } from '#src/game/config/DAY_SECONDS';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { setRed } from '#src/game/widgets/setRed';
import { sideBySide } from '#src/game/widgets/sideBySide';
import { type ActivityBpListItemGui, type ActivityBpToggleGui, ActivityBPUIGui } from '#src/gen/gui/Activity';
import type { ActivityInfo } from '#src/gen/messages';
import { ALL_LEVELS } from '../ActivityBattlePassConst';
import { ActivityBattlePassLogic, type PassLevel } from '../ActivityBattlePassLogic';
import { levelFills } from './levelFills';
import { drawCell, listCells } from './passCells';

const { BTN_STATE, GET_STATE, WARORDER_TYPE, ACTIVITY_TYPE } = mactivityConst;
const { DAILY, MAZE, ARENA, CLUB } = WARORDER_TYPE;
/**
 * The order is shared with _toggleArr, and it also decides which track is preferred when several
 * have something to claim.
 */
const TRACKS = [DAILY, MAZE, ARENA, CLUB];
/**
 * Height of a full half of the progress line in a row; multiplied by a fill from 0 to 1.
 */
const HALF_ROW = 72.5;
/** The open toggles stand from right to left. */
const TOGGLES = { firstX: 634, step: 112 };

type ByTrack = Readonly<Record<number, string>>;

const _mapTitle: ByTrack = {
  [DAILY]: 'Z_zl_title_richang',
  [MAZE]: 'Z_zl_title_tanbao',
  [ARENA]: 'Z_zl_title_yanwu',
  [CLUB]: 'Z_zl_title_banghui',
};
const _mapBanner: ByTrack = {
  [DAILY]: 'Z_zl_banner_richang',
  [MAZE]: 'Z_zl_banner_tanbao',
  [ARENA]: 'Z_zl_banner_yanwu',
  [CLUB]: 'Z_zl_banner_bangpai',
};
const _mapStrTask: ByTrack = {
  [DAILY]: '完成日常、周常任务可获得战令积分',
  [MAZE]: '完成神州探宝可获得战令积分',
  [ARENA]: '完成演武场挑战可获得战令积分',
  [CLUB]: '完成帮派捐献、悬赏任务可获得战令积分',
};
/**
 * GOT has no entry, so drawLevel clears the picture for it.
 */
const BUTTON_PICTURES: Partial<ByTrack> = {
  [BTN_STATE.GRAY]: 'T_bt_btn2',
  [BTN_STATE.GET]: 'T_bt_btn1',
  [BTN_STATE.CONTINUE]: 'T_bt_btn1',
  [BTN_STATE.ALL]: 'T_bt_btn3',
};

const pass = (): ActivityBattlePassLogic => ActivityBattlePassLogic.instance;

/** The battle pass, one track at a time. */
@fClass('ActBPModule')
export class ActBPModule extends ActivityPanelBaseModule<ActivityBPUIGui, OpenData<'ActBPModule'>> {
  override guiCls = ActivityBPUIGui;
  override binderCls = ActBPBinder;
  override depLogic = ActivityLogic;
  override langKey = mactivityConst.LANG_KEY;
  override defData = WITH_TOP_BAR;
}

@fClass('ActBPBinder')
class ActBPBinder extends FViewBinder<ActBPModule> {
  /** In the order of `TRACKS`. */
  private _toggleArr: ActivityBpToggleGui[] = [];
  /**
   * NULL until the first updateView; the track getter must not be used before that.
   */
  private _currType: number = WARORDER_TYPE.NULL;
  /**
   * Button state by row index, as getCanGetCnt gave it for the current track. It has to come from
   * the same pass as dataArr.
   */
  private _btnState: number[] = [];
  private _bpScore = 0;
  private _mapBattlePassId = new Map<number, number>();
  private readonly _battlePassTextCfg = ActivityCfg.getBattlepassText();
  private dataArr: PassLevel[] = [];

  private get activity(): ActivityInfo | null {
    return activityOf(this.moduleData, ACTIVITY_TYPE.ACTIVITY_602);
  }
  /**
   * Asserted to exist, so _currType must be a type that the base table knows.
   */
  private get track(): Row<'battle_pass'> {
    return pass().getBattlePassBase().get(this._currType)!;
  }
  private get rewardDataArr(): Row<'battle_pass'>['BattlePassPreview'] {
    return this.track.BattlePassPreview;
  }
  /** Of the season; 0 for a track that does not run. */
  private get endTime(): number {
    return pass().getBattlePassAll().get(this._currType)?.endTime ?? 0;
  }

  override initViews(): void {
    const { m_bpList0, m_btnDaliy, m_btnMaze, m_btnArena, m_btnClub } = this.guiComp;
    this._mapBattlePassId = pass().getBattlePassIdMap();
    this._toggleArr = [m_btnDaliy, m_btnMaze, m_btnArena, m_btnClub];
    m_bpList0.itemRenderer = (i, row) => this.drawLevel(i, row);
    // A virtual list reuses its row objects while scrolling, so drawLevel has to set every visible
    // part and drop the old click handler.
    m_bpList0.setVirtual();
  }

  override addEvents(): void {
    const { m_btnBuy, m_btnUnlockSenior, m_helperBtn, m_btnTask } = this.guiComp;
    this._toggleArr.forEach((toggle, i) => toggle.onClick(() => this.clickItem(TRACKS[i]!)));
    m_btnBuy.onClick(() => this.onBuy());
    m_btnUnlockSenior.onClick(() => this.onUnlock());
    m_helperBtn.onClick(() => {
      // The text is looked up on the click, so it belongs to the track shown at that moment.
      const textArr = [this._battlePassTextCfg?.[this._currType]?.Text ?? ''];
      mmodule.showGuiModule(ModuleName.ActBPHelperModule, { textArr });
    });
    m_btnTask.onClick(() => munlockUIUtil.showGuiModuleByFunctionId(this.track.FunctionID, {}));
    const { ACTIVITY_BATTLE_PASS_UDATE, ACTIVITY_BP_GIFT_UPDATE } = ActiviyEvent;
    // Forced, because the track is the same as before and updateView would otherwise return early.
    this.listen(pass(), [ACTIVITY_BATTLE_PASS_UDATE, ACTIVITY_BP_GIFT_UPDATE], this.onUpdateForce);
    followGoods(this, () => this.onUpdateScore());
  }

  override update(): void {
    // The first track in the order of TRACKS with something to claim. A track named by the opener
    // goes first, and DAILY is the last resort.
    const due = TRACKS.find(type => pass().getBattlePassAll().has(type) && pass().getCanGetCnt(type)[0] > 0);
    this.updateView(this.moduleData.track ?? due ?? DAILY, true);
  }

  override beforeShow(): void {
    for (const toggle of this._toggleArr) toggle.y = this.guiComp.m_bottomNode.y;
  }

  private onUpdateForce(): void {
    this.updateView(this._currType, true);
  }

  private onUpdateScore(): void {
    this._bpScore = BagLogic.instance.getItemNumById(this._mapBattlePassId.get(this._currType) ?? 0);
    // Greying is just a look here: onBuy makes its own check and explains with a toast.
    this.guiComp.m_btnBuy.grayed = this._bpScore >= pass().getMaxBpScore(this._currType);
    this.guiComp.m_txtBpScore.text = String(this._bpScore);
  }

  private updateView(type: number, force: boolean): void {
    // Choosing the track already shown does nothing unless the data may have changed.
    if (!force && type === this._currType) return;
    this._currType = type;
    // The track getter looks up by _currType, so it may be read only after the assignment above.
    const { guiComp: view, track } = this;
    // Types count from 1, the pages of the controller from 0.
    view.m_state_toggle.selectedIndex = type - 1;
    showPicture(view.m_loaderTittle, _mapTitle[type]);
    showPicture(view.m_loaderBanner, _mapBanner[type]);
    view.m_txtTimes.text = String(track.BattlePassRebate);
    view.m_txtValue.text = String(track.BattlePassWorth);
    sideBySide([view.m_txtTimes, view.m_between, view.m_txtValue, view.m_unit]);
    view.m_txtTask.text = _mapStrTask[type]!;
    // Above one day the time is written with the ZDH format, at exactly one day or less with ZHM.
    countDown(view.m_txtTime, this.endTime, seconds =>
      mtime.timeLeft(seconds, seconds > DAY_SECONDS ? mtime.ZDH : mtime.ZHM),
    );
    view.m_state_senior.selectedIndex = Number(pass().hasUnlockSenior(type));
    // Must precede the filling of the list, because the rows compare their thresholds with
    // _bpScore.
    this.onUpdateScore();
    const [, states, scrollTo] = pass().getCanGetCnt(type);
    this._btnState = states;
    this.dataArr = pass().getCurrCfg(type);
    // Setting the number draws the rows, so the states and the data have to be in place by now.
    view.m_bpList0.numItems = this.dataArr.length;
    // For an empty track scrollTo is -1, hence the guard.
    if (this.dataArr.length) view.m_bpList0.scrollToView(scrollTo, undefined, true);
    listCells(view.m_rewardList, this.rewardDataArr);
    this.updateToggleState();
    showDailyBox(view.m_giftItem, this.activity, type);
  }

  private updateToggleState(): void {
    const open = TRACKS.filter(type => pass().bpIsUnlock(type));
    TRACKS.forEach((type, i) => {
      const toggle = this._toggleArr[i]!;
      const isOpen = (toggle.visible = open.includes(type));
      toggle.m_isDefUnlock.selectedIndex = isOpen ? 0 : 1;
      toggle.m_blockIcon.visible = false;
      toggle.selected = type === this._currType;
      // The dot stands for levels to claim on an open track or for the daily gift, whichever
      // applies.
      setRed(toggle, (isOpen && pass().getCanGetCnt(type)[0] > 0) || this.hasBoxRedDot(type));
      // The place counts open tracks only, so locked ones leave no gap: with DAILY and ARENA open
      // they stand at 634 and 522.
      if (isOpen) toggle.x = TOGGLES.firstX - TOGGLES.step * open.indexOf(type);
    });
  }

  /** The track's free gift of the day is still there. */
  private hasBoxRedDot(type: number): boolean {
    // The list names the tracks whose gift is taken. Comparing with false keeps the dot off when
    // there is no activity, where the result is undefined.
    return this.activity?.dailyGiftList.includes(type) === false;
  }

  /**
   * Fills a row that may have shown another level before; index must fit both dataArr and
   * _btnState.
   */
  private drawLevel(index: number, row: ActivityBpListItemGui): void {
    const { BattlePassLevel: level, BattlePassScore: threshold, NormalReward, PayReward } = this.dataArr[index]!;
    const state = this._btnState[index]!;
    const isSenior = pass().hasUnlockSenior(this._currType);
    const { m_btnGet: button } = row;
    const picture = BUTTON_PICTURES[state];
    button.m_state_get.selectedIndex = state;
    button.m_iconBg.icon = picture ? `ui://${PkgBundleName.Loading}/${picture}` : '';
    // Without the senior row, CONTINUE leads to an offer and not to a reward, so it gets no red
    // dot.
    button.m_red.alpha = state === BTN_STATE.CONTINUE && !isSenior ? 0 : 1;
    button.touchable = state !== BTN_STATE.GOT;
    // Without this a reused row would keep the handler of the level it showed earlier and claim
    // that one too.
    button.clearClick();
    if (state !== BTN_STATE.GRAY) button.onClick(() => this.clickGet(state, level));

    // Undefined at either end of the track, which levelFills and the page choice below take as
    // having no neighbour.
    const [previous, next] = [this.dataArr[index - 1], this.dataArr[index + 1]];
    const [up, down] = levelFills(this._bpScore, threshold, previous?.BattlePassScore, next?.BattlePassScore);
    row.m_txtScore.text = String(threshold);
    // A score of 175 between levels at 100 and 200 gives an upper fill of 0.5, thus a height of
    // 36.25.
    row.m_percentBarUp.height = HALF_ROW * up;
    row.m_percentBarDown.height = HALF_ROW * down;
    // Page 0 is for the first row, 1 for those between and 2 for the last.
    row.m_statePercent.selectedIndex = previous ? (next ? 1 : 2) : 0;

    const { LOCK, UNLOCK, GOT } = GET_STATE;
    const isReached = threshold <= this._bpScore;
    const claimed = pass().getBattlePassGotInfo(this._currType, level)?.length ?? 0;
    // The senior cells open only with a reached level and the bought row; two claimed kinds mean
    // that the senior reward is among them.
    const senior = !isReached ? LOCK : claimed > 1 ? GOT : isSenior ? UNLOCK : LOCK;
    drawCell(row.m_item_Normal, NormalReward[0], !isReached ? LOCK : claimed ? GOT : UNLOCK);
    drawCell(row.m_item_Pay0, PayReward[0], senior);
    drawCell(row.m_item_Pay1, PayReward[1], senior);
    // Unlike the button, the row has no ALL: it shows the level's own state, chosen by the number
    // of claimed kinds.
    row.m_state_get.selectedIndex = isReached
      ? [BTN_STATE.GET, BTN_STATE.CONTINUE, BTN_STATE.GOT][claimed]!
      : BTN_STATE.GRAY;
  }

  private clickItem(type: number): void {
    if (pass().bpIsUnlock(type)) return this.updateView(type, false);
    const { UnlockCondition, UnlockParam } = pass().getBattlePassBase().get(type)!;
    const tip = UnlockLogic.instance.getUnlockTipByUnlockType(UnlockCondition, UnlockParam);
    // Cuts the last two characters, so the tip must end with that word. The condition is then
    // joined to a sentence that names the hour of unlocking.
    const condition = tip.slice(0, -'解锁'.length); // e.g. 达到20级
    mpopupUtil.toast(`${condition}次日凌晨6点解锁`);
    // The tap may have marked the toggle as selected; this puts the mark back on the current
    // track.
    this.updateToggleState();
  }

  /**
   * With the normal reward taken and no senior row, a tap opens the offer. Otherwise it claims:
   * ALL sends ALL_LEVELS whichever row was tapped, other states send the row's level.
   */
  private clickGet(state: number, level: number): void {
    if (state === BTN_STATE.CONTINUE && !pass().hasUnlockSenior(this._currType)) this.onUnlock();
    else mactivityProto.reqWarOrderPickReward(this._currType, state === BTN_STATE.ALL ? ALL_LEVELS : level);
  }

  private onBuy(): void {
    // Taps are ignored while an earlier purchase awaits its answer, since the score and the price
    // would still be the old ones.
    if (GameProxy.instance.isWaitingFor(PacketID.WS_MSG_ACTIVITY_WARORDER_SCORE_BUY)) return;
    const { _currType: type, track, mLang } = this;
    // With BuyDay 3, a season with more than three days left gives the toast, and exactly three
    // days lets the player go on.
    if (secondsUntil(this.endTime) > track.BuyDay * DAY_SECONDS)
      return mpopupUtil.toast(mstring.replaceString(mLang.BUY_DAY, mstring.numFormat(track.BuyDay)));
    if (!pass().hasUnlockSenior(type)) return mpopupUtil.toast(mLang.PLEASE_UNLOCK_SENIOR);
    // At the top getBuyScoreCost gives -1, so a full track has to leave before the price is worked
    // out.
    if (this._bpScore >= pass().getMaxBpScore(type)) return mpopupUtil.toast(mLang.BP_FILLED);
    const score = pass().getBuyScoreCost(type);
    // BattlePassConversion is the score per ingot: 50 missing points at 20 each make a price of
    // 2.5, which the dialog rounds up when it charges.
    mmodule.showGuiModule(ModuleName.ActBPBUYModule, { type, score, cost: score / track.BattlePassConversion });
  }

  private onUnlock(): void {
    const { activity, _currType: type } = this;
    // The offer needs the id of the activity, so without one there is just a toast.
    if (!activity) return mpopupUtil.toast(this.mLang.NOT_OPEN);
    // The same method fills both lists: false gives what can be claimed at once after unlocking,
    // true the senior rewards of the whole track.
    mmodule.showGuiModule(ModuleName.ActBPSeniorModule, {
      id: activity.id,
      rechargeId: this.track.RechargeID,
      normalList: pass().getSeniorRewardList(type, false),
      seniorList: pass().getSeniorRewardList(type, true),
    });
  }
}

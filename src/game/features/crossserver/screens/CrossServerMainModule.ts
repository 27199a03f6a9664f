/*
 * Shows one stage of the server unlock, with a tab for each of two stages, and sends the player's
 * hand-ins and reward claims. Each showing asks for fresh data, and a timer repeats that while the
 * screen is visible. Answers reach the binder as events of CrossServerLogic; it then picks the
 * page, stores that stage's data and table row, and redraws from those two. Until the first page
 * is set the centre stays hidden, and the handlers that could run early return at once.
 */
import { countDown, fClass, FViewBinder, type JTimer, mlang, mmodule, mstring, mtime } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { muser } from '#src/game/player/UserData';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type CrossServerFunctionGui, type CrossServerItemGui, CrossServerMainUIGui } from '#src/gen/gui/CrossServer';
import type { ServerGiveInfo, UnlockCrossStageInfo } from '#src/gen/messages';
import type { UiProgress } from '#src/uikit';
import { CrossServerCfg } from '../CrossServerCfg';
import { mCrossServerConst } from '../CrossServerConst';
import { mcrossServerEvent } from '../CrossServerEvent';
import { CrossServerLogic, isMyServer } from '../CrossServerLogic';
import { mcrossServerProto } from '../CrossServerProto';

const { CROSS_STAGE, CROSSSERVER_PAGE, GIVE_ITEM_TYPE, MOST_HAND_INS } = mCrossServerConst;
/** The other players and servers hand in all the time. */
const REFRESH_SECONDS = 30;
/** In the player's own store: 1 once the teaching screen has been shown. */
const FIRST_ENTER = 'cross_first_enter';
/**
 * Ties a page to its stage, to the state of the page controller and to its tab button, whose name
 * must be a member of the generated view.
 */
const mPageFunc = {
  CHUYU: { idx: CROSS_STAGE.CY, state: 'chuyu', btn: 'm_btnJhcy' },
  LIANGJIAN: { idx: CROSS_STAGE.LJ, state: 'liangjian', btn: 'm_btnXllj' },
} as const;

type PageName = keyof typeof mPageFunc;

/** One stage of the unlock: how far each server is, what it opens, and the hand-ins. */
@fClass('CrossServerMainModule')
export class CrossServerMainModule extends CompFullUIBase<CrossServerMainUIGui> {
  override guiCls = CrossServerMainUIGui;
  override binderCls = CrossServerMainBinder;
  override depLogic = CrossServerLogic;
  override langKey = mCrossServerConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };

  protected override beforeShow(): void {
    super.beforeShow();
    const store = muser.myData.localStorage;
    // Without a store the value is undefined, which becomes NaN and fails the comparison, so the
    // teaching screen is then left out.
    if (Number(store?.getItem(FIRST_ENTER, 0)) < 1) {
      store?.setItem(FIRST_ENTER, 1);
      mmodule.showGuiModule(ModuleName.PlayTeachingCrossModule);
    }
    // Sent at every showing; the binder draws the page when the logic fires its update event.
    mcrossServerProto.crossServerInfoReq();
  }
}

@fClass('CrossServerMainBinder')
class CrossServerMainBinder extends FViewBinder<CrossServerMainModule> {
  /** Both are set with the first page; until then the controls that read them are hidden. */
  private _crossData!: UnlockCrossStageInfo;
  private _crossCfg!: Row<'cross_serveractivity'>;
  /**
   * The last page that had data, not just the last one tapped. While undefined it also tells that
   * `_crossData` and `_crossCfg` are not set yet.
   */
  private _nLastSelPage: PageName | undefined;
  /**
   * How many hand-ins the items in the bag allow, from 0 to the most for one request. It is worked
   * out when the own server's part is drawn and used by the next tap.
   */
  private _canGiveItemTime = 0;
  /** The present stage, as it was last told since the screen opened. */
  private stage: number | undefined;
  private refreshing: JTimer | null = null;

  override initViews(): void {
    const { m_serverList, m_rewardList, m_functionList, m_centerNode, m_timePlate } = this.guiComp;
    // Shown again by `showPage`, once there is data to fill them.
    m_centerNode.visible = m_timePlate.visible = false;
    m_serverList.itemRenderer = (i, row) => this.drawServer(row, this._crossData.serverGiveList[i]!);
    m_functionList.itemRenderer = (i, item) => this.drawFunction(item, this._crossCfg.UnlockFunctionID[i]!);
    m_rewardList.itemRenderer = (i, cell) => {
      const [itemId, count] = this._crossCfg.UnlockReward[i]!;
      mitemUtil.setItemInfo(cell.m_smalItem, itemId!, count);
    };
    m_serverList.setVirtual();
    m_rewardList.setVirtual();
  }

  override addEvents(): void {
    const view = this.guiComp;
    for (const name of Object.values(CROSSSERVER_PAGE)) view[mPageFunc[name].btn].onClick(() => this.showPage(name));
    view.m_btnDonate.onClick(() => this.handIn());
    // Reads the stage when tapped, so the one handler serves whichever page is shown.
    view.m_btnGet.onClick(() => mcrossServerProto.crossServerGetUnlockRwReq(this._crossData.stage));
    view.m_btnReward.onClick(() =>
      mmodule.showGuiModule(ModuleName.CrossServerHelpModule, { rewardId: this._crossCfg.HandInReward }),
    );
    const logic = CrossServerLogic.instance;
    this.listen(logic, mcrossServerEvent.CROSSSERVER_UPDATE_DATA, this.updateData);
    this.listen(logic, mcrossServerEvent.CROSSSERVER_UPDATE_MYSERVER, this._updateMyServerInfo);
    this.listen(logic, mcrossServerEvent.CROSSSERVER_UPDATE_UNLOCKRW, this._updateUnlockRw);
    // The count on the hand-in button depends on the bag, so it is worked out anew whenever goods
    // change.
    followGoods(this, this._updateMyServerInfo);
  }

  override update(): void {
    // Makes the first answer after opening count as a change of stage, so the screen goes to its
    // start page and not to the tab of the last visit.
    this.stage = undefined;
    // Marks a likely tab until the answer comes; a page already drawn keeps its own.
    if (!this._nLastSelPage) this.select(this.startPage);
    this.refreshing?.stop(); // it may be opened again while it is shown
    this.refreshing = this.module.timer.schedule(
      this,
      REFRESH_SECONDS,
      () => this.module.visible && mcrossServerProto.crossServerInfoReq(),
    );
  }

  /**
   * Keeps the chosen page while the present stage is unchanged, and otherwise goes to the start
   * page. If stage 2 is still running while the player looks at stage 1, a refresh redraws stage
   * 1; when stage 1 gives way to stage 2, the screen moves on.
   */
  private updateData(): void {
    const logic = CrossServerLogic.instance;
    const before = this.stage;
    this.stage = logic.getNowStage();
    if (this.stage === before && this._nLastSelPage) this.showPage(this._nLastSelPage);
    else {
      mmodule.hideModule(ModuleName.CrossServerGiveTipModule); // what it offers has ended
      this.showPage(this.startPage);
    }
    // A tab counts as unlocked once the logic holds data for its stage.
    for (const { idx, btn } of Object.values(mPageFunc))
      this.guiComp[btn].m_isDefUnlock.selectedPage = yesNo(logic.getCrossInfoByStage(idx));
  }

  /** After the last stage, that of a reward which still waits. Before the answer only the present stage is known. */
  private get startPage(): PageName {
    const logic = CrossServerLogic.instance;
    const ended = [CROSS_STAGE.LJ, CROSS_STAGE.CY].map(stage => logic.getCrossInfoByStage(stage));
    // The running stage comes first. Failing that, the later stage is tried before the earlier
    // one, and a `reward` of 0 or less means that it has not been drawn.
    const shown = logic.getNowCrossInfo() ?? ended.find(info => info && info.reward <= 0);
    const stage = shown?.stage ?? logic.getNowStage();
    // A stage number that has no page falls back to the first one.
    return CROSSSERVER_PAGE[(stage in CROSSSERVER_PAGE ? stage : CROSS_STAGE.CY) as 1 | 2];
  }

  private showPage(name: PageName): void {
    const { m_timePlate, m_centerNode } = this.guiComp;
    const info = CrossServerLogic.instance.getCrossInfoByStage(mPageFunc[name].idx);
    // Remembered only with data, so a tap on a stage that is not open puts the selection back on
    // the page still being shown.
    if (info) this._nLastSelPage = name;
    this.select(this._nLastSelPage ?? this.startPage);
    if (!info) {
      // Before the first answer nothing is known of the stages.
      if (this.stage !== undefined) mpopupUtil.toast(mlang.text('TOAST').CROSS_STAGE_NOT_OPEN);
      // The data of the page before stays in place, and the buttons go on working for it.
      return;
    }
    this._crossData = info;
    // Both fields must belong to the same stage before the redraw, since the drawing methods
    // combine them.
    this._crossCfg = CrossServerCfg.getCrossServerCfgByStage(info.stage)!;
    m_centerNode.visible = m_timePlate.visible = true;
    this.updateView();
  }

  private select(name: PageName): void {
    this.guiComp.m_pageState.selectedPage = mPageFunc[name].state;
    // Sets both tabs, so that the old one is released when the new one is marked.
    for (const [page, { btn }] of Object.entries(mPageFunc)) this.guiComp[btn].selected = page === name;
  }

  private updateView(): void {
    const { m_title, m_functionList, m_rewardList, m_serverList } = this.guiComp;
    m_title.text = this._crossCfg.Name;
    this.drawTimeLeft();
    this._updateMyServerInfo();
    this._updateUnlockRw();
    m_functionList.numItems = this._crossCfg.UnlockFunctionID.length;
    m_rewardList.numItems = this._crossCfg.UnlockReward.length;
    m_serverList.renew(this._crossData.serverGiveList.length);
  }

  private drawTimeLeft(): void {
    // Zero seconds left is drawn as ended, not as an empty time.
    const text = (seconds: number) => (seconds ? mtime.secFormat(seconds, mtime.ZDHMS) : '已结束');
    // At the end it waits one second before asking for new data, and the answer then moves the
    // screen to the next stage.
    countDown(this.guiComp.m_time, this._crossData.overtime, text, () =>
      this.module.timer.scheduleOnce(this, mcrossServerProto.crossServerInfoReq, 1),
    );
  }

  private _updateMyServerInfo(): void {
    // Goods may change before the first answer, when there is no table row to read a price from.
    if (!this._nLastSelPage) return;
    const { m_need, m_btnDonate, m_myServerProg, m_lblDonate, m_lblTotal } = this.guiComp;
    const [itemId, amount] = this._crossCfg.HandInCost as [number, number];
    const owned = BagLogic.instance.getItemNumById(itemId);
    const own = this._crossData.serverGiveList.find(isMyServer);
    // At 5 items a hand-in, 52 allow 10, 7 allow 1 and 2 allow none. More than the cap stays in
    // the bag for another tap.
    this._canGiveItemTime = Math.min(MOST_HAND_INS, Math.floor(owned / amount));
    mitemUtil.setItemInfo(m_need, itemId, owned, false, false, undefined, amount);
    m_btnDonate.title = mstring.replaceString(this.mLang.GIVE_ITEM_TIME, this._canGiveItemTime);
    // Only the look changes: the button still takes taps, which then lead to the ingot panel.
    m_btnDonate.grayed = !this._canGiveItemTime;
    m_lblDonate.text = mstring.replaceString(this.mLang.MY_DONATE, this._crossData.myScore);
    // If the own server is not in the list, the bar and its figures stay as they were.
    if (own) m_lblTotal.text = this.drawProgress(m_myServerProg, own);
  }

  /** Returns the same in figures. */
  private drawProgress(bar: UiProgress, { totalScore }: ServerGiveInfo): string {
    bar.max = this._crossCfg.Progress;
    // Servers may go past the goal, so 120 of 100 is drawn as 100/100.
    bar.value = Math.min(totalScore, bar.max);
    return `${bar.value}/${bar.max}`;
  }

  private _updateUnlockRw(): void {
    if (!this._nLastSelPage) return;
    const { reward, stage } = this._crossData;
    // A stage is built once the present stage has gone beyond it; its end time plays no part here.
    const isBuilt = CrossServerLogic.instance.getNowStage() > stage;
    this.guiComp.m_isBuilt.selectedPage = yesNo(isBuilt);
    // Needs both a finished stage and a reward not yet drawn. Once it is drawn, the seal takes the
    // button's place.
    this.guiComp.m_btnGet.visible = reward <= 0 && isBuilt;
    this.guiComp.m_sealGot.visible = reward > 0;
  }

  private handIn(): void {
    const { stage } = this._crossData;
    const num = this._canGiveItemTime;
    // With too few items for even one hand-in, the player is offered to pay in ingots.
    if (num) mcrossServerProto.crossServerGiveItemReq({ stage, num, type: GIVE_ITEM_TYPE.PROP });
    else mmodule.showGuiModule(ModuleName.CrossServerGiveTipModule, { stage });
  }

  private drawFunction(item: CrossServerFunctionGui, id: number): void {
    const { Icon, Des: txt } = CrossServerCfg.getCrossServerUnlockCfgById(id)!;
    item.icon = `ui://${PkgBundleName.Icon}/${Icon}`;
    // Goes by the clock, unlike the built mark above, which goes by the stage number.
    item.m_isDefUnlock.selectedPage = yesNo(this._crossData.overtime < mtime.getTime());
    item.setClick(() => mmodule.showGuiModule(ModuleName.CrossServerTipModule, { txt }));
  }

  private drawServer(row: CrossServerItemGui, server: ServerGiveInfo): void {
    const { serverId, serverName, firstPlayer } = server;
    const { m_head } = row;
    const isOwn = isMyServer(server);
    row.m_isMyServer.selectedPage = yesNo(isOwn);
    row.m_hasPlayer.selectedPage = yesNo(firstPlayer);
    row.m_lblServerName.text = serverName;
    // The list is virtual and reuses its rows, so a click set for another server has to be removed
    // first.
    m_head.clearClick();
    if (firstPlayer) {
      mplayerUtil.setCircleHead({ playerId: firstPlayer.playerId, serverId, personal: firstPlayer.personal }, m_head);
      // Keeps a tap on the head from also reaching the row, which on the own server would open the
      // leaderboard.
      m_head.stopPropagation(true);
      row.m_lblPlayerName.text = firstPlayer.name;
    } else mplayerUtil.setCircleHeadIcon(m_head, mcommonConst.ICON_WHY);

    // Comes before the early return, or a reused row could open the leaderboard from another
    // server's line.
    row.clearClick();
    // Another server's row ends here with its progress; the own row goes on to show the player's
    // rank.
    if (!isOwn) return void (row.m_lblProgress.text = this.drawProgress(row.m_progress, server));
    const { myRank } = this._crossData;
    const { RankID: rankId, RankReward: reward } = this._crossCfg;
    // A negative rank means that the player is not on the board.
    row.m_lblMyServer.text = mstring.replaceString(this.mLang.MY_RANK, myRank < 0 ? '未上榜' : myRank);
    row.onClick(() => mmodule.showGuiModule(ModuleName.CrossServerRankModule, { rankId, reward }));
  }
}

/*
 * Runs the screen of one leaderboard with its server pages, reward button and stepping strip. The
 * module creates the drawing models and empties the caches at each opening; the binder holds the
 * current `board` and `page`. Control runs from `update` through `showPage` and `updateFlagList`
 * to `updateCtxByRankId`, which draws what is cached and requests what is not. Answers come back
 * as events on `RankLogic` and redraw the parts they concern, so `board` and `page` must be right
 * before any drawing starts.
 */
import { fClass, FViewBinder, mmodule, mtrace, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { MainLogic } from '#src/game/features/login/MainLogic';
import { muserInfoEvent } from '#src/game/features/profile/UserInfoEvent';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PreNextModel } from '#src/game/widgets/lists/PreNextModel';
import { RankSingleListUIGui } from '#src/gen/gui/Rank';
import type { RankLikeSC } from '#src/gen/messages';
import { RankCfg } from '../RankCfg';
import { LAST_PLACE, LIKE_STATUS, mrankConst, type RankPage } from '../RankConst';
import { mrankEvent } from '../RankEvent';
import { RankLogic } from '../RankLogic';
import { mrankProto } from '../RankProto';
import { RankModelBase } from './RankModelBase';
import { RankProgressModel } from './RankProgressModel';
import { muserInfoUIUtil } from '#src/game/features/profile/UserInfoUIUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';

const { CROSS_FLAG, RANK_TYPE, RANK_TYPE_DESC } = mrankConst;
const { THIS_SERVER, ALL_SERVER } = mrankConst.SINGLELIST_PAGE;

@fClass('RankSingleListBase')
export class RankSingleListBase extends CompFullUIBase<RankSingleListUIGui, OpenData<'RankSingleListModule'>> {
  override guiCls = RankSingleListUIGui;
  override depLogic = RankLogic;
  override langKey = mrankConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };

  /** The board that was opened. */
  get rankId(): number {
    return this.moduleData.rankId;
  }
}

/** One leaderboard, with a strip that steps through the others of its group. */
@fClass('RankSingleListModule')
export class RankSingleListModule extends RankSingleListBase {
  override binderCls = RankSingleListBinder;
  oListModel!: RankModelBase;
  oProModel!: RankProgressModel;

  /** Every opening asks the server afresh. */
  override show(...args: Parameters<RankSingleListBase['show']>): void {
    // Both caches are emptied before the base `show`, so that the update finds nothing held and
    // sends its requests.
    RankLogic.instance.clearRankPro();
    RankLogic.instance.clearRankIdList();
    // The models must exist before the base `show`, because the binder's `update` hands them their
    // widgets.
    this.oListModel = new RankModelBase();
    this.oProModel = new RankProgressModel();
    super.show(...args);
  }

  protected override addLogicEvents(): void {
    this.listen(UserInfoLogic.instance, muserInfoEvent.GET_USER_ROLE_INFO, info =>
      muserInfoUIUtil.showHero(this, info),
    );
  }
}

@fClass('RankSingleListBinder')
export class RankSingleListBinder extends FViewBinder<RankSingleListModule> {
  private page: RankPage | null = null;
  /**
   * The board on screen. Stepping changes it, while `moduleData.rankId` stays at the board that
   * was opened.
   */
  private board!: Row<'ranklist'>;
  private readonly stepper = new PreNextModel<Row<'ranklist'>>();

  get rankId(): number {
    return this.board.RankID;
  }
  get rankType(): number {
    return this.board.RankType;
  }
  private get cross(): number {
    // Derived from `page` on each read, so the two cannot disagree; a page of null counts as this
    // server.
    return this.page === ALL_SERVER ? CROSS_FLAG.ALL_SERVER : CROSS_FLAG.THIS_SERVER;
  }
  private get showsRewards(): boolean {
    // Progress rewards belong to the page of this server, so the button goes away on the
    // all-server page even if the board has such rewards.
    return this.page === THIS_SERVER && RankCfg.hasProRewByRankId(this.rankId);
  }

  override initViews(): void {
    const { m_listCtx, m_rewCtx } = this.guiComp;
    const { m_btnHLeft, m_btnHRight, m_listFlag } = m_listCtx.m_compFlag;
    m_listCtx.m_listRank.setVirtual();
    m_rewCtx.m_listItem.setVirtual();
    // The flags have nothing to fill in: only their number and the selected index matter.
    m_listFlag.itemRenderer = () => {};
    this.stepper.setPreNextUI(m_btnHLeft, m_btnHRight);
    this.stepper.setOnChange((index, board) => {
      // `rankId`, `rankType` and `cross` depend on `board`, so it changes before anything is drawn
      // or requested.
      this.board = board!;
      m_listFlag.selectedIndex = index;
      this.updateCtxByRankId();
    });
  }

  override addEvents(): void {
    const { m_btnThisServer, m_btnAllServer, m_btnRew, m_listCtx } = this.guiComp;
    m_btnThisServer.onClick(() => this.showPage(THIS_SERVER));
    m_btnAllServer.onClick(() => this.showPage(ALL_SERVER));
    m_btnRew.onClick(() => this.onClickRew());
    // The model is looked up at the time of the tap, because each opening creates a new one.
    m_listCtx.m_listRank.onClickItem(i => this.module.oListModel.onClickRankItem(i));
    const logic = RankLogic.instance;
    this.listen(logic, mrankEvent.RANK_IDLIST_UPDATE, ({ rankId }) => {
      // Calls `drawList` and not `updateCtxByRankId`, which would send another request if the list
      // were still marked empty.
      if (rankId === this.rankId) this.drawList();
    });
    this.listen(logic, mrankEvent.RANK_TYPE_UPDATE, () => {
      // Once the strip is shown, later updates of the group leave it alone, so the player's
      // position in it is not reset.
      const steps = m_listCtx.m_ctrlMultList.selectedPage === 'yes';
      if (!steps && this.steppedBoards().length) this.updateFlagList(); // opened before the group was known
    });
    this.listen(logic, mrankEvent.RANK_LIKE_UPDATE, this.onLike);
    this.listen(logic, mrankEvent.RANK_PROGRESS_UPDATE, this.updateRed);
    this.listen(logic, mrankEvent.RANK_RED_UPDATE, this.updateRed);
  }

  override updateLang(): void {
    this.guiComp.m_listCtx.m_myRankItem.m_compMy.text = this.mLang.MY_RANK;
  }

  override update(): void {
    const { m_listCtx, m_rewCtx, m_btnAllServer } = this.guiComp;
    const { rankId, selPage = THIS_SERVER } = this.moduleData;
    const isCrossOpen = MainLogic.instance.isServerCrossOpen();
    this.page = null;
    // Set before the models and the title, since the getters used from here on read it.
    this.board = RankCfg.getRankCfgById(rankId)!;
    this.module.oProModel.setUI(m_rewCtx);
    this.module.oListModel.setUI(m_listCtx);
    m_listCtx.m_compFlag.m_lblName.text = RANK_TYPE_DESC[this.rankType] ?? '';
    m_btnAllServer.setUnlock(isCrossOpen);
    // Opening on the all-server page while it is closed falls back to this server without a
    // message; the message in `showPage` is for a tap on the button.
    this.showPage(selPage === ALL_SERVER && !isCrossOpen ? THIS_SERVER : selPage);
  }

  showBtnThisServer(visible: boolean): void {
    this.guiComp.m_btnThisServer.visible = visible;
  }
  showBtnAllServer(visible: boolean): void {
    this.guiComp.m_btnAllServer.visible = visible;
  }
  showBtnRew(visible: boolean): void {
    this.guiComp.m_btnRew.visible = visible;
  }

  protected onClickRew(): void {
    mmodule.showGuiModule(ModuleName.RankRewardModule, { rankId: this.rankId, rankType: this.rankType });
  }

  private showPage(page: RankPage): void {
    if (page !== THIS_SERVER && page !== ALL_SERVER) return mtrace.warn('not find page info of page###', page);
    if (page === ALL_SERVER && !MainLogic.instance.isServerCrossOpen()) {
      // The page does not change here, so `updateCtxByRankId` will not correct the button's
      // selection and it has to be taken back by hand.
      this.guiComp.m_btnAllServer.selected = false;
      return mpopupUtil.toast(this.mLang.CROSS_CLOSED);
    }
    this.page = page;
    this.guiComp.m_ctrlCtx.selectedPage = 'list';
    this.updateFlagList();
  }

  protected updateFlagList(): void {
    const { m_ctrlMultList, m_compFlag } = this.guiComp.m_listCtx;
    const boards = this.steppedBoards();
    // Gives -1 if the current board is not among those with a first place. The strip then stays
    // off, even if the group has several others to step through.
    const index = boards.findIndex(({ RankID }) => RankID === this.rankId);
    // A strip needs at least two boards, with the current one among them.
    const steps = index >= 0 && boards.length > 1;
    m_ctrlMultList.selectedPage = yesNo(steps);
    if (!steps) return this.updateCtxByRankId();
    // The flags must exist before the stepper is reset, because its change callback selects one of
    // them. That callback also draws the board, which is why this branch does not call
    // `updateCtxByRankId` itself.
    m_compFlag.m_listFlag.numItems = boards.length;
    this.stepper.resetByArray(index, boards);
  }

  /** The boards of the group that have a first place. */
  private steppedBoards(): Row<'ranklist'>[] {
    if (this.moduleData.noPreNext || this.rankType === RANK_TYPE.EXCLUDE) return [];
    const firsts = RankLogic.instance.getRankTypeFirst(this.rankType);
    // As long as the first places of the group are unknown, the filter lets nothing through and
    // the board is shown alone.
    return (RankCfg.getRankCfgByType(this.rankType) ?? []).filter(({ RankID }) => firsts?.[RankID]);
  }

  private updateCtxByRankId(): void {
    const { rankId, board, guiComp } = this;
    // A step can lead from an all-server list to a board that has none.
    if (!board.Cross) this.page = THIS_SERVER;
    // A board without `Cross` has one list only, so neither server button is offered.
    this.showBtnThisServer(!!board.Cross);
    this.showBtnAllServer(!!board.Cross);
    this.showBtnRew(this.showsRewards);
    guiComp.m_btnThisServer.selected = this.page === THIS_SERVER;
    guiComp.m_btnAllServer.selected = this.page === ALL_SERVER;
    // Drawn before any request, so that the title and rows of the previous board do not remain
    // while the answer is awaited.
    this.drawList();
    // Each combination of board and `cross` has its own list, so changing the page can need a
    // request although the board stays the same. It covers places 1 to `LAST_PLACE` in one go.
    if (RankLogic.instance.getListByRankId(rankId, this.cross).empty)
      mrankProto.toRankIdListReq(rankId, 1, LAST_PLACE, this.cross);
    // The progress record is requested only when none is held; returning to a board during the
    // same opening uses the one already there.
    if (this.showsRewards && !RankLogic.instance.getRankPro(rankId)) {
      mrankProto.toGetRankRedReq();
      mrankProto.toGetRankProgressInfoReq(rankId);
    }
    this.updateRed();
  }

  private drawList(): void {
    this.guiComp.m_txtTit.text = this.board.Name;
    this.module.oListModel.setRankIdListData(RankLogic.instance.getListByRankId(this.rankId, this.cross), this.cross);
  }

  private onLike(reply: RankLikeSC): void {
    // The player may have stepped on before the reply came, and the podium then belongs to another
    // board.
    if (reply.rankId !== this.rankId) return;
    mpopupUtil.toast(reply.status === LIKE_STATUS.FAILURE ? this.mLang.LIKE_FAIL : this.mLang.LIKE_SUCC);
    this.module.oListModel.updateLikeByData(reply);
  }

  private updateRed(): void {
    setRed(this.guiComp.m_btnRew, RankLogic.instance.getRankHasRed(this.rankId));
  }
}

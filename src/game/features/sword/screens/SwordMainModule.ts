/*
 * Shows the tournament's main screen and switches between its pages. Opening it sends two requests
 * and shows no page; the arrival of the season info picks one, and after that the tabs change it.
 * The sign and score pages are views in the child panel, each driven by its own model, while the
 * shop is a separate module that is shown and hidden alongside. Events reach a model only if its
 * page is showing or its view or board exists.
 */
import { fClass, FViewBinder, mmodule, mtime, mview } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mstoreProto } from '#src/game/features/store/StoreProto';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { setRed } from '#src/game/widgets/setRed';
import { CompSwordSignUIGui, SwordMainUIGui, SwordScoreMatchUIGui } from '#src/gen/gui/Sword';
import type { RankInfoSC } from '#src/gen/messages';
import { mswordConst } from '../SwordConst';
import { mswordEvent } from '../SwordEvent';
import { SwordLogic } from '../SwordLogic';
import { mswordProto } from '../SwordProto';
import { mswordRPUtil } from '../SwordRPUtil';
import { mswordUtil } from '../SwordUtil';
import { SwordScoreModel } from './SwordScoreModel';
import { SwordSignModel } from './SwordSignModel';

const { SIGN, SCORE, SHOP } = mswordConst.MAIN_PAGE;
type Page = typeof SIGN | typeof SCORE | typeof SHOP;

/** The tournament, in three pages: the groups, the score match and the shop. */
@fClass('SwordMainModule')
export class SwordMainModule extends CompFullUIBase<SwordMainUIGui> {
  override guiCls = SwordMainUIGui;
  override binderCls = SwordMainBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('SwordMainBinder')
class SwordMainBinder extends FViewBinder<SwordMainModule> {
  /**
   * Both models exist before their views do; each gets its view through `initUI` when its page is
   * first chosen.
   */
  private readonly signModel = new SwordSignModel();
  private readonly scoreModel = new SwordScoreModel();
  /** Each is built when it is first chosen. */
  private readonly views: { sign?: CompSwordSignUIGui; score?: SwordScoreMatchUIGui; shop?: never } = {};
  /**
   * Null from the opening until the season info arrives. The tabs and the event handlers read it
   * to know what may be drawn.
   */
  private page: Page | null = null;
  /** The player has tapped a tab before the season was told. */
  private hasChosen = false;

  override addEvents(): void {
    const { m_btnSign, m_btnScore, m_btnShop } = this.guiComp;
    const sword = SwordLogic.instance;
    // While there is no page, a tap is merely remembered; `onScenceInfo` then keeps the tab that
    // is selected and draws it.
    for (const tab of [m_btnSign, m_btnScore, m_btnShop])
      tab.onClick(() => (this.page ? this._onClickPageItem() : (this.hasChosen = true)), this, 0, SoundId.PAGE);
    this.listen(sword, mswordEvent.SWORD_SCENCE_INFO_UPDATE, this.onScenceInfo);
    this.listen(sword, mswordEvent.SWORD_TASK_INFO, this.updateSwordNum);
    // The red mark sits on the tab and is refreshed on whichever page the player is; the page
    // itself is redrawn only while it shows.
    this.listen(sword, [mswordEvent.SIGN_BEGUN, mswordEvent.SIGN_OVER], () => {
      if (this.page === SIGN) this.signModel.drawSeason();
      this.updateSignRed();
    });
    this.listen(sword, mswordEvent.SWORD_SIGN_COMPLETE, () => {
      if (this.page === SIGN) this.signModel.updateItemSignBySignSucc();
      this.updateSignRed();
    });
    this.listen(RankLogic.instance, mrankEvent.RANK_IDLIST_UPDATE, this.onRankList);
    followGoods(this, () => this.updateSwordNum());
  }

  /** The season decides the page unless the player does, and there is none until it has been told. */
  override beforeShow(): void {
    // Forgetting the page makes the tabs wait again, so nothing is drawn from the info of an
    // earlier visit.
    this.leavePage();
    this.hasChosen = false;
    mswordUtil.noteVisit();
    mswordProto.toGetScenceInfoReq(true);
    mswordProto.toGetMaxLevelRoleListInfoReq();
  }

  override onBeVisible(): void {
    if (this.page === SCORE) this.scoreModel.onBeVisible();
  }
  /**
   * The shop is not a child of this screen, so it has to be hidden separately.
   */
  override onHide(): void {
    mmodule.hideModule(ModuleName.StoreHuaShanModule);
  }

  private onScenceInfo(): void {
    // The info must be stored before its event is sent, since it is read here without a check.
    // With `lastRank` 12 and `curRank` 8 the panel for a changed place opens; with no `lastRank`
    // it doesn't.
    const { groupId = 0, lastRank, curRank = 0, scoreMatchOpenTime } = SwordLogic.instance.getSwordScenceInfo()!;
    if (lastRank && lastRank !== curRank)
      mmodule.showGuiModule(ModuleName.SwordRankCModule, { groupId, preRank: lastRank, curRank });
    // Also the page that is showing is drawn again: a new season changes all of it.
    this.leavePage();
    // Up to the opening time of the score match the sign page is chosen, and after it the score
    // page.
    if (!this.hasChosen) this.guiComp.m_showType.selectedPage = mtime.getTime() <= scoreMatchOpenTime ? SIGN : SCORE;
    // A tap counts for one answer; the next season info decides the page by time again.
    this.hasChosen = false;
    this._onClickPageItem();
    this.updateSignRed();
  }

  /**
   * Besides hiding the view it clears `page`, without which `_onClickPageItem` would take the same
   * page for already drawn and return.
   */
  private leavePage(): void {
    const view = this.page && this.views[this.page];
    if (view) view.visible = false;
    this.page = null;
  }

  private _onClickPageItem(): void {
    const page = this.guiComp.m_showType.selectedPage;
    if (!page || page === this.page) return;
    if (page !== SHOP) mmodule.hideModule(ModuleName.StoreHuaShanModule);
    this.leavePage();
    this.page = page;
    // The view is created once and kept, but `initUI` runs at every change to the page, so its
    // content is fresh.
    if (page === SIGN) this.signModel.initUI((this.views.sign ??= this.place(CompSwordSignUIGui.createInstance())));
    else if (page === SCORE)
      this.scoreModel.initUI((this.views.score ??= this.place(SwordScoreMatchUIGui.createInstance())));
    else {
      mstoreProto.getShopInfo();
      mmodule.showGuiModule(ModuleName.StoreHuaShanModule);
    }
    // The shop has no entry in `views`, so this is skipped for it.
    const view = this.views[page];
    if (view) view.visible = true;
  }

  private place<View extends CompSwordSignUIGui | SwordScoreMatchUIGui>(view: View): View {
    const { guiComp } = this;
    // The view needs its parent before its size can be taken from it.
    guiComp.m_compChildPanel.addChild(view);
    mview.setSizeByParent(view);
    mview.lower(view.m_topNode);
    return view;
  }

  private updateSignRed(): void {
    setRed(this.guiComp.m_btnSign, mswordRPUtil.hasSignRed());
  }

  private updateSwordNum(): void {
    // Until the score page is built its model has no view to draw the cost on.
    if (this.views.score) this.scoreModel.showCostAndRed();
  }

  /** The place that the player has now seen is the one that a later change is told against. */
  private onRankList({ rankId }: RankInfoSC): void {
    // `rankId` is undefined until the score page has been shown with season info, so earlier
    // replies and those for other boards are dropped.
    if (rankId !== this.scoreModel.rankId) return;
    this.scoreModel.showRankMatchDetail();
    mswordProto.toSwordRankSaveReq();
  }
}

/*
 * Drives the score page that the main screen places and shows. `initUI` binds the view once and
 * then redraws from the season info, which sets the countdown, the buttons and, after the opening,
 * a request for a window of the leaderboard. The reply comes back through the main screen, which
 * calls `showRankMatchDetail` to draw the podium, the list and the player's own row. Scrolling to
 * certain places asks for the next window, so requests and drawing take turns. The start button
 * needs a reply that has been drawn.
 */
import { fClass, mlang, mmodule, mstring, mtime, secondsUntil } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { muserInfoUIUtil } from '#src/game/features/profile/UserInfoUIUtil';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankProto } from '#src/game/features/rank/RankProto';
import type { RankEntry, RankIdList } from '#src/game/features/rank/RankType';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mpersonalUtil } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import type { SwordRank3ItemGui, SwordRankListItemGui, SwordScoreMatchUIGui } from '#src/gen/gui/Sword';
import { SwordCfg } from '../SwordCfg';
import { mswordConst } from '../SwordConst';
import { SwordLogic } from '../SwordLogic';
import { mswordRPUtil } from '../SwordRPUtil';
import { mswordUtil } from '../SwordUtil';
import { FIGHT_COST, mswordUIUtil } from './SwordUIUtil';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';

const { RANK_ID, CROSS_FLAG } = mrankConst;
/**
 * The literal types let `m_rank1` to `m_rank3` be reached by a template name that the compiler can
 * check.
 */
const PODIUM = [1, 2, 3] as const;
/** Every twelfth place asks for the twelve up to it and the twelve after it. */
const PAGE = 12;
const FIGURE_SCALE = 0.38;

/** The page of the score match: the group's leaderboard, and the ways to a match and to all that goes with it. */
@fClass('SwordScoreModel')
export class SwordScoreModel {
  /**
   * Unset until the first `initUI`; callers from outside must not draw before that.
   */
  private view!: SwordScoreMatchUIGui;
  /**
   * Undefined until the page has been shown with season info, which keeps the main screen from
   * passing on replies too early.
   */
  private boardId: number | undefined;
  /** The place that last asked for a window. */
  private pageMark = 0;
  /** Rows that are drawn for a reply, and not by scrolling, leave the mark alone. */
  private isRedrawing = false;
  /** None until a reply has been drawn after the last rebuild. */
  private shown: RankIdList | null = null;

  get rankId(): number | undefined {
    return this.boardId;
  }

  private get info() {
    return SwordLogic.instance.getSwordScenceInfo();
  }
  /** This season's group, or else the previous one. */
  private get ownGroupId(): number | undefined {
    // A group id of 0 counts as none, so it falls back to the last group too.
    return this.info?.groupId || this.info?.lastGroupId;
  }
  /**
   * For the emblem and the rewards, which need some group even if the player has never had one.
   */
  private get groupId(): number {
    return this.ownGroupId || mswordConst.FIRST_GROUP;
  }
  /**
   * Fetched from `RankLogic` at each use, so rows drawn while scrolling see the entries of the
   * latest reply.
   */
  private get board(): RankIdList {
    return RankLogic.instance.getListByRankId(RANK_ID.SWORD, CROSS_FLAG.ALL_SERVER);
  }

  initUI(view: SwordScoreMatchUIGui): void {
    // Binding again would add a second set of click handlers to the same buttons.
    if (!this.view) this.bind(view);
    this.showMatchInfo();
  }
  onBeVisible(): void {
    if (this.view) this.showMatchInfo();
  }

  private bind(view: SwordScoreMatchUIGui): void {
    this.view = view;
    view.m_listRank.itemRenderer = (i, row) => this.drawListRow(i, row);
    view.m_listRank.setVirtual();
    view.m_btnHelp.onClick(() => mswordUIUtil.showHelp(mswordConst.TEXT_ID.HELP_MATCH));
    view.m_btnReward.onClick(() =>
      mmodule.showGuiModule(ModuleName.SwordMatchRewDescModule, { groupID: this.ownGroupId }),
    );
    view.m_btnTask.onClick(() => mmodule.showGuiModule(ModuleName.SwordTaskModule));
    view.m_btnReport.onClick(() => mmodule.showGuiModule(ModuleName.SwordADRecordModule));
    view.m_btnDefence.onClick(() => this.onClickDefence());
    view.m_btnStartMatch.onClick(() => this.onClickStartMatch());
  }

  /**
   * Also the way back to a clean page: it empties everything first, and without season info leaves
   * it at that. It runs again when the page returns to view and when the countdown to the opening
   * ends.
   */
  private showMatchInfo(): void {
    const { view, info } = this;
    // Blocks the start button until the leaderboard has answered again.
    this.shown = null;
    view.m_mathState.selectedPage = 'no';
    for (const place of PODIUM) view[`m_rank${place}`].m_roleState.selectedPage = `empty${place}`;
    view.m_groupMatch.visible = view.m_rankSelf.visible = false;
    if (!info) return;

    this.boardId = RANK_ID.SWORD;
    // The next request starts from the top of the board.
    this.pageMark = 0;
    const hasOpened = info.scoreMatchOpenTime <= mtime.getTime();
    view.m_mathState.selectedPage = yesNo(hasOpened);
    // Once the matches are on, only the leaderboard's answer can call a place vacant.
    for (const place of PODIUM) view[`m_rank${place}`].m_lblEmpty.visible = !hasOpened;
    this.countDown(hasOpened);
    mswordUIUtil.setEmblem(view, this.groupId);
    // The tip is for a player without a group this season, even if the page shows the previous
    // group.
    view.m_lblLevelUpTip.visible = !info.groupId;
    view.m_groupMatch.visible = hasOpened && !!info.groupId;
    // Before the opening the button isn't gray; after it, it is gray unless the player has a group
    // and matches are being held.
    view.m_btnStartMatch.grayed = hasOpened && !(info.groupId && SwordLogic.instance.isMatchIng());
    // Without entries, rows of an earlier board would stay in the list.
    if (this.board.empty) view.m_listRank.numItems = 0;
    // Before the opening no leaderboard is asked for, and the podium stays empty.
    if (hasOpened) this.askForWindow();
    this.showCostAndRed();
  }

  /**
   * Called by the main screen as well, when goods or tasks change, so it redraws nothing else.
   */
  showCostAndRed(): void {
    mitemUtil.setItemCost(this.view.m_costItem, FIGHT_COST);
    setRed(this.view.m_btnTask, mswordRPUtil.taskRed());
  }

  /**
   * Three cases: a countdown to the opening, one to the close, or the text for a finished match.
   * When the first runs out, the whole page is drawn again and arrives at the second.
   */
  private countDown(hasOpened: boolean): void {
    const { m_lblEndTime, m_emptyTip, m_btnStartMatch } = this.view;
    const { scoreMatchOpenTime, scoreMatchCloseTime } = this.info!;
    const { MATCH_END_TIME, MATCH_END, MATCH_START_TIME } = mswordUtil.lang.PRE_VS;
    // Used both when the countdown runs out on screen and when the page is opened after the close.
    const end = () => {
      m_lblEndTime.text = MATCH_END;
      m_btnStartMatch.grayed = true;
    };
    if (!hasOpened)
      mswordUtil.countDown(m_emptyTip.m_rich, scoreMatchOpenTime, MATCH_START_TIME, () => this.showMatchInfo());
    else if (secondsUntil(scoreMatchCloseTime))
      mswordUtil.countDown(m_lblEndTime, scoreMatchCloseTime, MATCH_END_TIME, () => {
        end();
        this.askForWindow(); // the final places
      });
    else end();
  }

  // ---- the leaderboard ----

  private askForWindow(): void {
    // Mark 0 asks for places 1 to 12, mark 12 for 1 to 24 and mark 24 for 13 to 36.
    const from = Math.max(1, this.pageMark - PAGE + 1);
    mrankProto.toRankIdListReq(RANK_ID.SWORD, from, this.pageMark + PAGE, CROSS_FLAG.ALL_SERVER);
  }

  showRankMatchDetail(): void {
    const { view } = this;
    // `ranks` is indexed from 0, so place 1 is `ranks[0]`. Keeping the board in `shown` also
    // releases the start button.
    const { ranks, myRank } = (this.shown = this.board);
    for (const place of PODIUM) {
      const [item, entry] = [view[`m_rank${place}`], ranks[place - 1]];
      // The controller has a page for each place in both states, such as "role1" and "empty1".
      item.m_roleState.selectedPage = `${entry ? 'role' : 'empty'}${place}`;
      // The reply is in, so a place without an entry may now be called vacant.
      item.m_lblEmpty.visible = true;
      if (!entry) continue;
      mswordUIUtil.setFigure(item.m_3dloaderRole, entry.info?.personal, FIGURE_SCALE);
      this.drawDetails(item, entry);
    }
    // Place 4 at the top of the list would otherwise reset the mark on every redraw, and place 12,
    // drawn in the same pass, would ask again for a window that has just arrived.
    this.isRedrawing = true;
    // The podium takes the first three: 20 entries leave 17 rows, and 2 entries leave none.
    view.m_listRank.renew(Math.max(0, ranks.length - PODIUM.length));
    this.isRedrawing = false;
    // A rank of 0 means that the player has no place, and the row stays hidden.
    view.m_rankSelf.visible = !!myRank && myRank.rank > 0;
    if (myRank && myRank.rank > 0) this.drawRow(view.m_rankSelf, myRank, 'self');
  }

  private drawListRow(index: number, row: SwordRankListItemGui): void {
    // Row 0 is the fourth entry, the first one after the podium.
    const entry = this.board.ranks[index + PODIUM.length];
    // Virtual rows are used again for other entries, so the visibility is set both ways.
    row.visible = !!entry;
    if (!entry) return;
    this.drawRow(row, entry, 'other');
    // At place 24 the mark becomes 24 and the window moves on. The mark is compared first, so that
    // drawing the same place again sends nothing.
    if (entry.rank % PAGE === 0 && entry.rank !== this.pageMark) {
      this.pageMark = entry.rank;
      this.askForWindow();
    } else if (index === 0 && !this.isRedrawing) this.pageMark = 0;
  }

  /**
   * Serves the rows of the list and the player's own row; entries without `info` are drawn with
   * defaults.
   */
  private drawRow(row: SwordRankListItemGui, entry: RankEntry, type: 'self' | 'other'): void {
    const { personal = {}, camp = 0, level = 0 } = entry.info ?? {};
    const campIcon = mpersonalUtil.getCampIconPathByCamp(camp);
    row.m_playerType.selectedPage = type;
    row.m_lblRank.text = String(entry.rank);
    row.m_lblLevel.text = String(level);
    row.m_fight.title = mstring.numFormat(entry.extendData?.fight ?? 0);
    // Not every camp need have an icon, and a reused row must not keep the one of the player
    // before.
    row.m_iconCamp.visible = !!campIcon;
    if (campIcon) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, campIcon, row.m_iconCamp);
    mplayerUtil.setCircleHeadbyPersonal(row.m_head, personal);
    this.drawDetails(row, entry);
  }

  /**
   * The part that the podium and the rows have in common. The rewards are those of the group on
   * show, not something the entry carries.
   */
  private drawDetails(item: SwordRank3ItemGui | SwordRankListItemGui, { rank, score = 0, info }: RankEntry): void {
    const { name = '', playerId = '', serverId = 0 } = info ?? {};
    item.m_lblName.text = name;
    item.m_lblScore.text = String(score);
    listSmallItems(item.m_listReward, mswordUIUtil.rankRewards(this.groupId, rank));
    // Set with each drawing, because the row may have belonged to another player before.
    item.m_btnBg.setClick(() => {
      if (playerId === muser.myData.attrInfo.playerId) mpopupUtil.toast(mlang.text('RANK').RANK.LOOK_SELF_TIP);
      else muserInfoUIUtil.showUserInfoPreview(playerId, serverId);
    });
  }

  // ---- buttons ----

  private onClickDefence(): void {
    const cfg = this.ownGroupId ? SwordCfg.getSwordGroupById(this.ownGroupId) : null;
    if (cfg) mmodule.showGuiModule(ModuleName.SwordFSRoleModule, { cfg, fid: FORMATION_FID.SWORD_DEFEND });
    else mpopupUtil.toast(mswordUtil.lang.PRE_VS.NO_SIGN_TIP);
  }

  /**
   * The checks run from the general to the particular, so the player is told the first reason that
   * applies: no group, not yet open, already closed. The sword cost comes last.
   */
  private onClickStartMatch(): void {
    const { info, shown, groupId } = this;
    const { NO_SIGN_TIP, MATCH_NOT_START, MATCH_END } = mswordUtil.lang.PRE_VS;
    const now = mtime.getTime();
    if (!info) return;
    if (!info.groupId) return mpopupUtil.toast(NO_SIGN_TIP);
    if (info.scoreMatchOpenTime >= now) return mpopupUtil.toast(MATCH_NOT_START);
    if (info.scoreMatchCloseTime < now) return mpopupUtil.toast(MATCH_END);
    // The player's score is taken from the drawn reply, so until there is one a tap does nothing.
    if (!shown) return;
    if (BagLogic.instance.checkItemEnough(FIGHT_COST.itemId, FIGHT_COST.num))
      mmodule.showGuiModule(ModuleName.SwordMatchModule, { groupId, myScore: shown.myRank?.score });
    else mswordUIUtil.showBuySword();
  }
}

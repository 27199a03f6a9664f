/*
 * Fills one board's widgets from a `RankIdList`: the first three places go to the podium, the
 * following ones to the list and the player's own entry to a separate row. `setUI` has to run
 * before `setRankIdListData`, which stores the list that row rendering and taps read later. All
 * entries pass through `updateUI`; the podium adds a figure and likes, the rows add a place label.
 * The subclasses change only `style` and `hasLikes`, which decide the head, the figure, the
 * reaction to a tap and the like button.
 */
import { fClass, mlang, mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { mjuntoUIUtil } from '#src/game/features/junto/JuntoUIUtil';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { muserInfoProto } from '#src/game/features/profile/UserInfoProto';
import { muserInfoUIUtil } from '#src/game/features/profile/UserInfoUIUtil';
import { muser } from '#src/game/player/UserData';
import { playHero } from '#src/game/widgets/heroes/heroFigures';
import { mpersonalUtil } from '#src/game/widgets/heroes/PersonalUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompRank3ItemGui, CompRankListCtxGui, CompRankListItemGui } from '#src/gen/gui/Rank';
import type { RankLikeSC } from '#src/gen/messages';
import { RankCfg } from '../RankCfg';
import { LAST_PLACE, mrankConst } from '../RankConst';
import { mrankProto } from '../RankProto';
import type { RankEntry, RankIdList } from '../RankType';
import { drawCamp, drawHead, drawScore, drawTitle, nameOf, type PlaceWidget } from './rankEntries';

const { CROSS_FLAG, LANG_KEY, RANK_ID_TO_STYLE, RANK_NO_ME, RANK_STYLE } = mrankConst;
const { HONEST, EVIL } = mcommonConst.ROLE_CAMPID;
const FIGURE_SCALE = 0.36;
const MY_ROW_HEIGHT = 118;

/** Draws one board: the podium, the places below it and the player's own row. */
@fClass('RankModelBase')
export class RankModelBase {
  /**
   * Also the offset between list rows and places: row 0 is place 0 + 3 + 1 = 4.
   */
  readonly nFront = 3;
  protected ui!: CompRankListCtxGui;
  protected oIdListData!: RankIdList;
  protected oRankIdCfg: Row<'ranklist'> | null = null;
  /** The podium's places by the player who stands there. */
  private readonly oRankLikeUIs = new Map<string, CompRank3ItemGui>();

  protected get listRank() {
    return this.ui.m_listRank;
  }
  protected get style(): number | undefined {
    return RANK_ID_TO_STYLE[this.oIdListData.rankId];
  }

  setUI(ui: CompRankListCtxGui): void {
    this.ui = ui;
    // With no rows, nothing asks `entryAt` for an entry before `setRankIdListData` has stored a
    // list.
    this.listRank.numItems = 0;
    this.listRank.itemRenderer = (i, row) => this.listItemRender(i, row);
  }

  setRankIdListData(list: RankIdList, cross: number): void {
    this.oIdListData = list;
    // The podium calls below fill the map again. An old key left in it would let a like for a
    // player of the previous list change a widget that now shows somebody else.
    this.oRankLikeUIs.clear();
    // Has to precede the podium, because `hasLikes` reads `IfLikes` from this row.
    this.oRankIdCfg = RankCfg.getRankCfgById(list.rankId);
    const { m_rank0, m_rank1, m_rank2 } = this.ui;
    [m_rank0, m_rank1, m_rank2].forEach((widget, i) => this.initFront3Item(this.entryAt(i + 1), widget, cross));
    this.updateMyRank();
    // The count comes from `LAST_PLACE` and not from the entries received, so places nobody holds
    // still get a row and are drawn as vacant.
    this.listRank.numItems = LAST_PLACE - this.nFront;
    this.listRank.scrollToView(0);
  }

  updateLikeByData({ targetId, likeCount }: RankLikeSC): void {
    const widget = this.oRankLikeUIs.get(targetId);
    // Only podium places with likes are in the map; a reply about another player changes nothing.
    if (!widget) return;
    widget.m_compLike.m_btnLike.title = mstring.numFormat(likeCount);
    widget.m_compLike.m_liked.play();
  }

  initFront3Item(entry: RankEntry, widget: CompRank3ItemGui, cross: number): void {
    this.updateUI(widget, entry);
    this.drawFigure(widget, entry);
    // Pages count from 0, so place 1 selects page 0 and place 3 selects page 2.
    widget.m_ctrlRank.selectedIndex = entry.rank - 1;
    widget.m_touch.setClick(() => this.onClickRankItemFront3(entry));

    // A vacant place has no player id, so it shows no like button even on a board that allows
    // likes. The id also becomes the key under which `updateLikeByData` finds the widget.
    const playerId = this.hasLikes(cross) ? entry.info?.playerId : undefined;
    widget.m_ctrlLike.selectedPage = yesNo(playerId);
    if (!playerId) return;
    const { m_compLike } = widget;
    this.oRankLikeUIs.set(playerId, widget);
    m_compLike.m_btnLike.title = mstring.numFormat(entry.like ?? 0);
    m_compLike.setClick(event => {
      // Ends the event here, so that giving a like does not also count as a tap on what lies
      // around the button.
      event.stop();
      mrankProto.toGetRankLikeReq(this.oIdListData.rankId, playerId);
    });
  }

  init4Item(entry: RankEntry, row: CompRankListItemGui, isMe = false): void {
    this.updateUI(row, entry);
    // Read after `updateUI`, which has just decided whether the title is visible.
    row.m_hasTitle.selectedPage = yesNo(row.m_roleTitle.visible);
    row.m_ctrlMe.selectedPage = row.m_idx.m_IconState.selectedPage = yesNo(isMe);
    const unranked = this.oIdListData.empty ? '' : mlang.text(LANG_KEY).NO_RANK;
    // Only the player's own row can lack a place. With rank 0 it shows the `NO_RANK` text, or
    // nothing while the list is still marked empty; with rank 12 it shows "12". The negated
    // comparison also catches a missing rank.
    row.m_idx.m_lblIdx.text = isMe && !(entry.rank > 0) ? unranked : String(entry.rank);
  }

  updateMyRank(): void {
    const { rankId, myRank } = this.oIdListData;
    const { m_myRankItem, m_ctrlMyRank } = this.ui;
    // Boards listed in `RANK_NO_ME` have no own row; its height drops to 0 along with it, and the
    // fixed height is restored when a later board does have one.
    m_myRankItem.visible = !RANK_NO_ME[rankId];
    m_myRankItem.height = m_myRankItem.visible ? MY_ROW_HEIGHT : 0;
    m_ctrlMyRank.selectedPage = yesNo(m_myRankItem.visible);
    if (!m_myRankItem.visible) return;
    const { attrInfo, isHonest } = muser.myData;
    const { playerName: name, personal, title } = attrInfo;
    // Used when the list brings no entry for the player. The place of 0 leads `init4Item` to the
    // unranked text, and the missing score makes `drawScore` choose its "no" page.
    const unranked = { rank: 0, info: { name, personal, title, camp: isHonest ? HONEST : EVIL } };
    this.init4Item(myRank ?? unranked, m_myRankItem.m_myRankItem, true);
  }

  /** By the row's index in the list. */
  onClickRankItem(index: number): void {
    // The index counts list rows only, so the podium is added back: index 0 opens the entry at
    // place 4.
    this.onClickRankItemFront3(this.entryAt(index + this.nFront + 1));
  }

  onClickRankItemFront3({ info, extendData }: RankEntry): void {
    // A vacant place has no `info` and does not react to a tap.
    if (!info) return;
    const { playerId = '', serverId = 0, gangId = 0 } = info;
    // What opens depends on `style`: a player preview, a guild's details, or a request for the
    // hero that is ranked. A hero entry without `roleId` does nothing.
    if (this.style === RANK_STYLE.PLAYER) muserInfoUIUtil.showUserInfoPreview(playerId, serverId);
    else if (this.style === RANK_STYLE.JUNTO) mjuntoUIUtil.showGangDetailByGangId(gangId);
    else if (this.style === RANK_STYLE.KNIGHT && extendData?.roleId)
      muserInfoProto.toGetPlayerRoleInfoReq(extendData.roleId, playerId, serverId);
  }

  protected hasLikes(cross: number): boolean {
    // Likes need both the board's `IfLikes` setting and a list other than the all-server one.
    return !!this.oRankIdCfg?.IfLikes && cross !== CROSS_FLAG.ALL_SERVER;
  }

  protected updateUI(widget: PlaceWidget, entry: RankEntry): void {
    drawHead(widget, this.style, entry);
    widget.m_lblName.text = nameOf(entry.info, !this.oIdListData.empty);
    drawTitle(widget.m_roleTitle, entry.info);
    drawCamp(widget, entry.info);
    this.initItemDesc(widget, entry);
  }

  private initItemDesc(widget: PlaceWidget, entry: RankEntry): void {
    widget.m_ctrlDesc.selectedPage = drawScore(widget, widget.m_lblDesc, this.oIdListData.rankId, entry);
  }

  /** The hero on the heroes' board, else the player as dressed. Guilds have a banner instead. */
  private drawFigure({ m_figure, m_hero }: CompRank3ItemGui, { info, extendData }: RankEntry): void {
    // At most one of `roleId` and `look` is set, since each needs a different style. For guilds
    // both stay undefined and both figures are hidden, which also clears what the widget showed
    // for an earlier board.
    const roleId = this.style === RANK_STYLE.KNIGHT ? extendData?.roleId : undefined;
    const look = this.style === RANK_STYLE.PLAYER ? info?.personal?.[UserInfoConst.PersonalSetType.IMAGE] : undefined;
    m_hero.visible = !!roleId;
    m_figure.visible = !!look;
    if (roleId) playHero(m_hero, roleId, [FIGURE_SCALE]);
    if (look) mpersonalUtil.setComImageById(look, m_figure, null, FIGURE_SCALE);
  }

  private listItemRender(index: number, row: CompRankListItemGui): void {
    this.init4Item(this.entryAt(index + this.nFront + 1), row);
  }

  private entryAt(place: number): RankEntry {
    // Entries are read by position, so place 4 is `ranks[3]`. Where there is none, a bare entry
    // with just the place comes back, and callers need no check of their own before drawing.
    return this.oIdListData.ranks[place - 1] ?? { rank: place };
  }
}

/** Draws any board as players, with likes also across servers. */
@fClass('RankPlayerScoreModel')
export class RankPlayerScoreModel extends RankModelBase {
  protected override get style(): number {
    return RANK_STYLE.PLAYER;
  }
  /**
   * Leaves out the base class's condition on `cross`, so the board's `IfLikes` alone decides.
   */
  protected override hasLikes(): boolean {
    return !!this.oRankIdCfg?.IfLikes;
  }
}

/** Draws any board as heroes. */
@fClass('RankKnightScoreModel')
export class RankKnightScoreModel extends RankModelBase {
  protected override get style(): number {
    return RANK_STYLE.KNIGHT;
  }
}

/** Draws any board as guilds, without likes. */
@fClass('RankJuntoScoreModel')
export class RankJuntoScoreModel extends RankModelBase {
  protected override get style(): number {
    return RANK_STYLE.JUNTO;
  }
  protected override hasLikes(): boolean {
    return false;
  }
}

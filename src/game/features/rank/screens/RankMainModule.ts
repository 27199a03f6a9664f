/*
 * Lists the unlocked boards of one group at a time, with a tab for each group, red dots and the
 * entrant in first place. Opening the screen and tapping a tab both lead to `showType`, which
 * draws at once from what `RankLogic` already holds and then requests the first places of the
 * group. The matching update event only refreshes the rows. `rankType` and `boards` are shared
 * with the row renderer, so they have to be set before the list gets its count.
 */
import { fClass, FViewBinder, mtrace, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type CompRankTListItemGui, RankMainUIGui } from '#src/gen/gui/Rank';
import { RankCfg } from '../RankCfg';
import { mrankConst } from '../RankConst';
import { mrankEvent } from '../RankEvent';
import { RankLogic } from '../RankLogic';
import { mrankProto } from '../RankProto';
import { mrankUIUtil } from '../RankUIUtil';
import { drawHead, drawScore, drawTitle, nameOf } from './rankEntries';

const { RANK_ID, RANK_ID_TO_STYLE, RANK_STYLE, RANK_TYPE } = mrankConst;
/**
 * The order must match the `tabs` getter and the pages of `m_ctrlPage`, since one index serves all
 * three: PLAY is at index 1, so it belongs to `m_btnPlay` and to page 1.
 */
const TABS: readonly number[] = [RANK_TYPE.PERSONAL, RANK_TYPE.PLAY, RANK_TYPE.JUNTO];

/** The hub: the open boards of three groups, each with its first place. */
@fClass('RankMainModule')
export class RankMainModule extends CompFullUIBase<RankMainUIGui, OpenData<'RankMainModule'>> {
  override guiCls = RankMainUIGui;
  override binderCls = RankMainBinder;
  override depLogic = RankLogic;
  override langKey = mrankConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('RankMainBinder')
class RankMainBinder extends FViewBinder<RankMainModule> {
  private rankType = -1;
  private boards: Row<'ranklist'>[] = [];

  private get tabs() {
    const { m_btnPerson, m_btnPlay, m_btnJunto } = this.guiComp;
    return [m_btnPerson, m_btnPlay, m_btnJunto];
  }

  override initViews(): void {
    const { m_listCtx } = this.guiComp;
    m_listCtx.itemRenderer = (i, row) => this.drawBoard(row, this.boards[i]!);
    m_listCtx.setVirtual();
  }

  override addEvents(): void {
    this.tabs.forEach((tab, i) =>
      tab.onClick(() => {
        // A tap on the current tab is ignored, which avoids another request and keeps the scroll
        // position.
        if (TABS[i] !== this.rankType) this.showType(TABS[i]!);
      }),
    );
    this.listen(RankLogic.instance, mrankEvent.RANK_TYPE_UPDATE, ({ groupType }) => {
      // An update for a group that the player has already left does not redraw the list.
      if (groupType === this.rankType) this.guiComp.m_listCtx.refresh();
    });
    this.listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, () => {
      this.guiComp.m_listCtx.refresh();
      this.updateTabReds();
    });
  }

  override update(): void {
    this.showType(this.moduleData.rankType || RANK_TYPE.PERSONAL);
    this.updateTabReds();
  }

  private showType(rankType: number): void {
    const rows = RankCfg.getRankCfgByType()?.[rankType];
    // A group without configuration or without a tab only logs a warning; the group shown before
    // stays as it was.
    if (!rows || !TABS.includes(rankType)) return mtrace.warn('not find rank type info of cfg###', rankType);
    const { m_ctrlPage, m_listCtx, m_emptyTip } = this.guiComp;
    // The row renderer reads both fields, so they change before `numItems` makes the list draw.
    this.rankType = rankType;
    this.boards = rows.filter(row => UnlockLogic.instance.isUnlockByCfg(row));
    m_ctrlPage.selectedIndex = TABS.indexOf(rankType);
    m_listCtx.numItems = this.boards.length;
    m_emptyTip.visible = !this.boards.length;
    // Row 0 exists only if at least one board is unlocked.
    if (this.boards.length) m_listCtx.scrollToView(0);
    mrankProto.toGetRankTypeFisrtReq(rankType);
  }

  private updateTabReds(): void {
    this.tabs.forEach((tab, i) => tab.setRed(RankLogic.instance.getRankTypeHasRed(TABS[i]!)));
  }

  private drawBoard(row: CompRankTListItemGui, { RankID, Name, Enterbg }: Row<'ranklist'>): void {
    // Two cases of a missing first place are told apart here: without `firsts` the group is not
    // known yet, while `firsts` without this board means that nobody stands there.
    const firsts = RankLogic.instance.getRankTypeFirst(this.rankType);
    const first = firsts?.[RankID];
    // Without an entry the row is drawn from a bare place 1 with no `info`, which gives the
    // unknown head and no score.
    const entry = first?.rank ?? { rank: 1 };
    row.m_lblRankName.text = Name;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Rank, Enterbg, row.m_iconBg);
    row.m_ctrlRed.selectedPage = yesNo(RankLogic.instance.getRankHasRed(RankID));
    drawHead(row, RANK_ID_TO_STYLE[RankID] ?? RANK_STYLE.PLAYER, entry);
    row.m_lblName.text = nameOf(entry.info, !!firsts);

    const byTitle = RankID === RANK_ID.HONEST_TIT || RankID === RANK_ID.EVIL_TIT;
    const page = drawScore(row, row.m_lblInfo, RankID, entry);
    // The two title boards show the entrant's title in place of a score; with nobody there they
    // fall back to the page that `drawScore` chose.
    row.m_ctrlDesc.selectedPage = byTitle && entry.info ? 'title' : page;
    // The call is also made for the other boards, with null, because a row of the virtual list may
    // have shown a title before.
    drawTitle(row.m_roleTitle, byTitle ? entry.info : null);

    // Only a known vacancy answers with a message. While the group is still unknown, the tap opens
    // the board.
    row.m_touch.setClick(() =>
      firsts && !first ? mpopupUtil.toast(this.mLang.NO_DATA) : mrankUIUtil.showRankByRankId(RankID),
    );
  }
}

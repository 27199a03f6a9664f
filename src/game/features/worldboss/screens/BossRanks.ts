import { mlang, mtime } from '#src/framework';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankProto } from '#src/game/features/rank/RankProto';
import type { RankIdList } from '#src/game/features/rank/RankType';
import type {
  WorldBossMainUIGui,
  WorldBossRankJuntoItemGui,
  WorldBossRankPersonalItemGui,
} from '#src/gen/gui/WorldBoss';
import { mworldBossConst } from '../WorldBossConst';
import { showPlace, showTitle } from './bossViews';

const { WORLDBOSS_JUNTO, WORLDBOSS_PERSONAL } = mrankConst.RANK_ID;
const ALL_SERVERS = 1;
/** Rows of a page. A list must show fewer, or its first and last row would ask for pages in turn. */
const PAGE = 12;
const REFRESH_MS = 10_000;
/** Stands in a row whose page is not held. */
const MISSING = '…';

/** The personal and the guild list of the main screen, fetched in windows of two pages. */
export class BossRanks {
  private _curRankId: number = WORLDBOSS_PERSONAL;
  /** The row that ends the first page of the window; 0 at the top. */
  private _curRankIdx = 0;
  /** When the list was last drawn; 0 while a request is outstanding. */
  private _curFreshTime = 0;
  private _curRankInfo: RankIdList | null = null;

  constructor(private readonly view: WorldBossMainUIGui) {
    const { m_listRankJunto, m_listRankPersonal, m_radioJunto, m_radioPersonal } = view;
    m_listRankJunto.itemRenderer = (i, row) => this.drawGuild(i, row);
    m_listRankPersonal.itemRenderer = (i, row) => this.drawPerson(i, row);
    m_listRankJunto.setVirtual();
    m_listRankPersonal.setVirtual();
    m_radioPersonal.onClick(() => this.choose(WORLDBOSS_PERSONAL));
    m_radioJunto.onClick(() => this.choose(WORLDBOSS_JUNTO));
  }

  /** Back to the top of a list, which is empty until it is asked for. */
  reset(rankId: number = WORLDBOSS_PERSONAL): void {
    const { view } = this;
    const texts = mlang.text(mworldBossConst.LANG_KEY);
    const isGuild = rankId === WORLDBOSS_JUNTO;
    this._curRankId = rankId;
    this._curRankIdx = 0;
    view.m_listRankJunto.reset();
    view.m_listRankPersonal.reset();
    view.m_lblRank.text = view.m_lblScore.text = '';
    view.m_lblJuntoRankTip.text = isGuild ? texts.MY_JUNTO_RANK_TIP : texts.MY_RANK_TIP;
    view.m_lblJuntoScoreTip.text = isGuild ? texts.MY_JUNTO_SCORE_TIP : texts.MY_SCORE_TIP;
    view.m_listState.selectedPage = isGuild ? 'junto' : 'personal';
  }

  private choose(rankId: number): void {
    this.reset(rankId);
    this.ask();
  }

  ask(): void {
    const idx = this._curRankIdx;
    this._curFreshTime = 0;
    mrankProto.toRankIdListReq(this._curRankId, Math.max(1, idx - PAGE + 1), idx + PAGE, ALL_SERVERS);
  }

  askIfStale(): void {
    if (this._curFreshTime && mtime.getTime() - this._curFreshTime > REFRESH_MS) this.ask();
  }

  onList(rankId: number): void {
    if (rankId !== this._curRankId) return;
    const { view } = this;
    const isGuild = rankId === WORLDBOSS_JUNTO;
    const { ranks, myRank } = (this._curRankInfo = RankLogic.instance.getListByRankId(rankId, ALL_SERVERS));
    // The list has been cleared, or has become shorter than the window.
    if (!ranks.length && this._curRankIdx) return this.choose(rankId);
    this._curFreshTime = mtime.getTime();
    (isGuild ? view.m_listRankJunto : view.m_listRankPersonal).renew(ranks.length);
    view.m_lblRank.text = myRank && myRank.rank > 0 ? String(myRank.rank) : '未上榜';
    view.m_lblScore.text = String(myRank?.score ?? 0);
  }

  private drawGuild(i: number, row: WorldBossRankJuntoItemGui): void {
    const { info, memberNum = '', score = '' } = this._curRankInfo?.ranks[i] ?? {};
    showPlace(row, i + 1);
    row.m_lblJuntoName.text = info?.name ?? MISSING;
    row.m_lblServer.text = `（${info?.serverName ?? ''}）`;
    row.m_lblServer.visible = !!info?.serverName;
    row.m_lblJuntoLeaderName.text = info?.masterName ?? '';
    row.m_lblPeopleNum.text = String(memberNum);
    row.m_lblScoreNum.text = String(score);
    this.turnPage(i + 1);
  }

  private drawPerson(i: number, row: WorldBossRankPersonalItemGui): void {
    const { info, gangName = '', score = '' } = this._curRankInfo?.ranks[i] ?? {};
    showPlace(row, i + 1);
    showTitle(row.m_roleTittle, info?.title ?? 0, info?.camp ?? 0);
    row.m_lblName.text = info?.name ?? MISSING;
    row.m_lblJuntoName.text = gangName;
    row.m_lblScore.text = String(score);
    this.turnPage(i + 1);
  }

  private turnPage(rank: number): void {
    if (rank === 1) this._curRankIdx = 0;
    const isNextPage = rank % PAGE === 0 && rank !== this._curRankIdx;
    // A quick scroll may jump over the row that asks for a page.
    const isSkipped = !this._curRankInfo?.ranks[rank - 1] && this._curFreshTime > 0;
    if (!isNextPage && !isSkipped) return;
    this._curRankIdx = Math.round(rank / PAGE) * PAGE;
    this.ask();
  }
}

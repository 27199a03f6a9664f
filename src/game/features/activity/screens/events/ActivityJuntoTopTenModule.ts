/*
 * Draws a board of ten guilds as three cards and a list, together with the player's own guild, and
 * sends likes for the cards. The binder keeps no copy of the board: drawing reads it from
 * ActivityJuntoTopTenLogic, so an event just tells that it has changed. A board update redraws
 * everything through updateView, a like update the three cards alone. Cards, list rows and the own
 * guild all pass through drawGuild, which settles how an empty place looks.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { activityOf, showDailyBox } from '#src/game/bases/offerViews';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mjuntoUIUtil } from '#src/game/features/junto/JuntoUIUtil';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { ActivityJuntoTopTenUIGui, type JuntoRankItemGui, type JuntoRankTopItemGui } from '#src/gen/gui/Activity';
import type { Gang10RankSC, GangRankInfo } from '#src/gen/messages';
import { mactivityConst } from '../../ActivityConst';
import { ActivityJuntoTopTenLogic } from '../../ActivityJuntoTopTenLogic';
import { ActivityLogic } from '../../ActivityLogic';
import { mactivityProto } from '../../ActivityProto';
import { ActiviyEvent } from '../../ActiviyEvent';

const [PLACES, CARDS] = [10, 3];
const CONTEST_STAGE = 1;
const EMPTY_SCALE = 0.8;

/**
 * The parts that cards, list rows and the own guild's row have in common, so that one method can
 * draw all three.
 */
type GuildView = Pick<JuntoRankItemGui, 'm_loaderIcon' | 'm_lblName' | 'm_lblScore'>;

/** The ten best guilds. The first three can be liked once the contest is over. */
@fClass('ActivityJuntoTopTenModule')
export class ActivityJuntoTopTenModule extends CompPanelUIBase<
  ActivityJuntoTopTenUIGui,
  OpenData<'ActivityJuntoTopTenModule'>
> {
  override guiCls = ActivityJuntoTopTenUIGui;
  override binderCls = ActivityJuntoTopTenBinder;
  override depLogic = ActivityLogic;
  override langKey = mactivityConst.LANG_KEY;
  override defData: PanelOptions = { showBack: true };
}

@fClass('ActivityJuntoTopTenBinder')
class ActivityJuntoTopTenBinder extends FViewBinder<ActivityJuntoTopTenModule> {
  /**
   * Assumes that the board has arrived. beforeShow tests for it before drawing, and the list gets
   * its length in updateView, so its renderer does not run ahead of the data.
   */
  private get board(): Gang10RankSC {
    return ActivityJuntoTopTenLogic.instance.getJuntoTopTenData()!;
  }
  private get activity() {
    return activityOf(this.moduleData, mactivityConst.ACTIVITY_TYPE.ACTIVITY_1101);
  }

  override initViews(): void {
    const { m_listRank, m_myRankLayer, m_giftItem, m_rank0, m_rank1, m_rank2 } = this.guiComp;
    m_listRank.itemRenderer = (i, row) => {
      // The list goes on where the cards stop: row 0 is rankList[3]. If nobody holds that place,
      // its number is worked out as 3 + 0 + 1 = 4.
      const place = this.board.rankList[CARDS + i];
      row.m_lblRankNum.text = String(place?.rank ?? CARDS + i + 1);
      this.drawPlace(row, place);
    };
    m_listRank.setVirtual();
    // Hidden until a board is drawn, so that no unfilled row or gift shows while waiting.
    m_myRankLayer.visible = m_giftItem.visible = false;
    [m_rank0, m_rank1, m_rank2].forEach((card, i) => {
      card.m_rankState.selectedIndex = i;
      card.m_likesLayer.visible = false;
      card.m_lblScore.text = '';
    });
  }

  override addEvents(): void {
    const { m_imgHelper, m_btnRew } = this.guiComp;
    m_imgHelper.onClick(() => {
      const content = CommonCfg.getGlobalId(GLOBAL_ID.JUNTO_TOP_TEN_HELP)?.Value.map(String) ?? [];
      mmodule.showGuiModule(ModuleName.CommonHelperModule, { content });
    });
    m_btnRew.onClick(() => mmodule.showGuiModule(ModuleName.ActivityJuntoTopTenRewardModule));
    const logic = ActivityJuntoTopTenLogic.instance;
    this.listen(logic, ActiviyEvent.ACTIVITY_JUNTO_TOP_TEN_UPDATE, this.updateView);
    this.listen(logic, ActiviyEvent.ACTIVITY_JUNTO_TOP_TEN_LIKE_UPDATE, this.updateLike);
  }

  override beforeShow(): void {
    this.guiComp.m_listRank.reset();
    // A board already held is shown at once; the request after it asks for current details.
    if (ActivityJuntoTopTenLogic.instance.getJuntoTopTenData()) this.updateView();
    if (this.activity) mactivityProto.activityInfoDetailReq(this.activity.id);
  }

  private updateView(): void {
    const { m_myRank, m_myRankLayer, m_joinHint, m_listRank, m_giftItem } = this.guiComp;
    const { sgId, sgRank, sgName, sgBadge, sgScore } = this.board;
    this.updateLike();
    // An own guild id of 0 means that the player has no guild, and the hint to join takes the
    // place of the row.
    m_myRankLayer.visible = sgId !== 0;
    m_joinHint.visible = !sgId;
    if (sgId) {
      m_myRank.m_lblRankNum.text = sgRank > 0 ? String(sgRank) : this.mLang.JUNTO_TOP_TEN.NO_RANK;
      // A missing badge becomes 0 and not null, because null would draw the guild as an empty
      // place without a score. A negative score shows as 0.
      this.drawGuild(m_myRank, sgName ?? '', sgBadge ?? 0, Math.max(0, sgScore));
    }
    // Seven rows at any time, 10 - 3, so unfilled places still appear as waiting.
    m_listRank.numItems = PLACES - CARDS;
    showDailyBox(m_giftItem, this.activity);
  }

  private updateLike(): void {
    const { m_rank0, m_rank1, m_rank2 } = this.guiComp;
    [m_rank0, m_rank1, m_rank2].forEach((card, i) => this.drawCard(i, card));
  }

  private drawCard(position: number, card: JuntoRankTopItemGui): void {
    const { rankList, stage, likesTimes, likesMax } = this.board;
    const place = rankList[position];
    const mayLike = likesTimes < likesMax;
    this.drawPlace(card, place);
    card.m_lblNickname.text = place?.gangData.bossName ?? this.mLang.JUNTO_TOP_TEN.NO_NAME;
    // An empty place has nobody to like, and likes stay hidden through the contest stage itself.
    card.m_likesLayer.visible = !!place && stage > CONTEST_STAGE;
    card.m_lblLikes.text = String(place?.gotLikes ?? 0);
    card.m_likeRank.selectedIndex = mayLike ? 0 : 1;
    // Cards are drawn again on each update. Without clearing first, handlers would pile up and one
    // press would send several likes; with the likes used up, none is left.
    card.m_iconLike.clearClick();
    if (mayLike) card.m_iconLike.onClick(() => this._onClickLike(position));
  }

  private drawPlace(view: GuildView, place: GangRankInfo | undefined): void {
    if (place) this.drawGuild(view, place.gangData.name, place.gangData.badge, place.score);
    else this.drawGuild(view, this.mLang.JUNTO_TOP_TEN.WAIT, null, 0);
  }

  /** Without a badge the place is empty. */
  private drawGuild(view: GuildView, name: string, badge: number | null, score: number): void {
    // Tested against null alone, so a badge of 0 still counts as a guild.
    if (badge === null) mjuntoUIUtil.setJuntoLogoEmpty(mcommonConst.ICON_WHY, view.m_loaderIcon);
    else mjuntoUIUtil.setJuntoLogo(badge, view.m_loaderIcon);
    // Set in both cases, because a reused row may still have the smaller scale of an empty place.
    view.m_loaderIcon.setScale(badge === null ? EMPTY_SCALE : 1);
    view.m_lblName.text = name;
    view.m_lblScore.text = badge === null ? '' : mstring.replaceString(this.mLang.JUNTO_TOP_TEN.SCORE, score);
  }

  private _onClickLike(position: number): void {
    // The request counts ranks from 1: the card at position 1 sends rank 2.
    if (this.activity) mactivityProto.onActivityJuntoTopTenLikeReq({ actId: this.activity.id, rank: position + 1 });
  }
}

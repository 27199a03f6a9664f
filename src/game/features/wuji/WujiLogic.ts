import { fClass, fSingle, FSingleBase } from '#src/framework';
import type {
  StarChallengeChapterInfo,
  StarChallengeChapterSC,
  StarChallengeChapterUpdateSC,
  StarChallengeDrawSC,
} from '#src/gen/messages';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { WujiCfg } from './WujiCfg';
import { mwujiEvent } from './WujiEvent';

/** Quick wins need something won before. */
const FIRST_STARS = 3;
/** Of a change: a chapter that has just opened. */
const NEW_CHAPTER = 1;

/** The star challenges. */
@fSingle
@fClass('WujiLogic')
export class WujiLogic extends FSingleBase {
  private chapterListInfo: StarChallengeChapterInfo[] = [];
  private totalStarCount = 0;
  /** Quick wins of today. */
  private userQuickCount = 0;

  static override get instance(): WujiLogic {
    return this.single();
  }

  // ---- what the server tells ----

  setChapterListInfo({ chapterList, totalStar, fastNum }: StarChallengeChapterSC): void {
    this.chapterListInfo = chapterList;
    this.userQuickCount = fastNum;
    this.setStars(totalStar);
  }

  updateChapterListData({ type, chapter, totalStar }: StarChallengeChapterUpdateSC): void {
    if (type === NEW_CHAPTER) this.chapterListInfo = [...this.chapterListInfo, chapter];
    else this.chapterListInfo = this.chapterListInfo.map(one => (one.chapterId === chapter.chapterId ? chapter : one));
    this.setStars(totalStar);
  }

  private setStars(count: number): void {
    this.totalStarCount = count;
    if (count >= FIRST_STARS) this.dispatchEventWith(mwujiEvent.UPDATE_QUICK_WINS_COUNT);
  }

  updateQuickWinsData(fastNum: number): void {
    this.userQuickCount = fastNum;
    this.dispatchEventWith(mwujiEvent.UPDATE_QUICK_WINS_COUNT);
  }

  updateGetBoxData({ chapterId, drawRewards }: StarChallengeDrawSC): void {
    const chapter = this.chapterListInfo.find(one => one.chapterId === chapterId);
    if (!chapter) return;
    chapter.drawRewards = drawRewards;
    this.dispatchEventWith(mwujiEvent.UPDATE_GET_BOX_DATA);
  }

  // ---- red dots ----

  getAllChapterRewardRedDot(): boolean {
    return this.chapterListInfo.some(({ chapterId, star, drawRewards }) => {
      const row = WujiCfg.getChapterCfg(chapterId);
      return !!row?.UnlockStars.some((stars, i) => star >= stars && !drawRewards.includes(row.ProgressRewards[i]!));
    });
  }

  getFreeQuickWinsCount(): number {
    return Math.max(0, Number(WujiCfg.getGlobalListCfg('FreeNum')?.Value ?? 0) - this.userQuickCount);
  }
  getQuickWinsRedDot(): boolean {
    return this.getFreeQuickWinsCount() > 0 && this.totalStarCount >= FIRST_STARS;
  }
  getRankRedDot(): boolean {
    return RankLogic.instance.getRankHasRed(mrankConst.RANK_ID.WUJI);
  }
}

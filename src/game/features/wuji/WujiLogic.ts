import { fClass, fSingle, FSingleBase } from '#src/framework';
import type {
  StarChallengeChapterInfo,
  StarChallengeChapterSC,
  StarChallengeChapterUpdateSC,
  StarChallengeDrawSC,
  StarChallengeFightSC,
  StarChallengeLevelInfo,
} from '#src/gen/messages';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { WujiCfg } from './WujiCfg';
import { mwujiEvent } from './WujiEvent';

/** Quick wins need something won before. */
const FIRST_STARS = 3;
/** Of a change: a chapter that has just opened. */
const NEW_CHAPTER = 1;
const LEVEL_STARS = 3;

type BattleResult = Omit<StarChallengeFightSC, 'fightResult'>;

/** The star challenges. */
@fSingle
@fClass('WujiLogic')
export class WujiLogic extends FSingleBase {
  private chapterListInfo: StarChallengeChapterInfo[] = [];
  private totalStarCount = 0;
  /** Quick wins of today. */
  private userQuickCount = 0;
  private battleResult: BattleResult = { chapterId: 0, levelId: 0, limitIds: [], rewardList: [] };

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

  // ---- after a fight ----

  setBattleResult(result: BattleResult): void {
    this.battleResult = result;
  }
  getBattleResult(): BattleResult {
    return this.battleResult;
  }

  private levelsOf(chapterId: number): StarChallengeLevelInfo[] {
    return this.chapterListInfo.find(one => one.chapterId === chapterId)?.levels ?? [];
  }

  /** The opened level after this one, unless it has all its stars. */
  getNextLevelId(chapterId: number, levelId: number): StarChallengeLevelInfo | null {
    const next = this.levelsOf(chapterId).find((_, i, levels) => levels[i - 1]?.levelId === levelId);
    return next && next.limitIds.length < LEVEL_STARS ? next : null;
  }

  rechallengeNowLevel(chapterId: number, levelId: number): void {
    this.dispatchEventWith(mwujiEvent.CHALLENGE_LEVEL, { chapterId, levelId });
  }

  challengeNextLevel(chapterId: number, levelId: number): void {
    const next = this.getNextLevelId(chapterId, levelId);
    if (!next) return;
    const level = { chapterId, levelId: next.levelId };
    this.dispatchEventWith(mwujiEvent.SELECT_NEXT_LEVEL, { ...level, index: this.levelsOf(chapterId).indexOf(next) });
    this.dispatchEventWith(mwujiEvent.CHALLENGE_LEVEL, level);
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

/*
 * Keeps the player's star challenge state: chapters with their levels and stars, the current
 * position, the star total and the quick wins used today. Server answers enter through the set,
 * update and show methods, which store what they bring and dispatch events or open a screen. The
 * whole list has to be set first, since pushes and fight results amend the chapters in it. Box
 * states, quick win prices and red dots are not stored but worked out from this state and the
 * config at each call.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mbattleRecUIUtil } from '#src/game/features/record/BattleRecUIUtil';
import { showAnswer } from '#src/game/shell/showAnswer';
import type {
  ItemListInfo,
  StarChallengeChapterInfo,
  StarChallengeChapterSC,
  StarChallengeChapterUpdateSC,
  StarChallengeDrawSC,
  StarChallengeFastSC,
  StarChallengeFightSC,
  StarChallengeLevelInfo,
  StarChallengeRecordListSC,
  StarChallengeStageRecordSC,
} from '#src/gen/messages';
import { WujiCfg } from './WujiCfg';
import { CHAPTER_CHANGE, CHAPTER_STARS, LEVEL_STARS, type LevelRef, mwujiConst, QUICK_WIN_STARS } from './WujiConst';
import { mwujiEvent } from './WujiEvent';

const { ALREADY_GET, NOT_GET, WAIT_GET } = mwujiConst.REWARD_STATUS;

type BattleResult = Omit<StarChallengeFightSC, 'fightResult'>;

export interface ChapterBox {
  rewardId: number;
  needStar: number;
  /** The chapter's stars, at most `needStar`. */
  star: number;
  /** A `REWARD_STATUS`. */
  getState: number;
}

export type AddStarLevel = LevelRef & { star: number };

/**
 * A missing entry reads as '0', so Number of it is 0 and not NaN.
 */
const globalValue = (name: string): string => String(WujiCfg.getGlobalListCfg(name)?.Value ?? 0);

/** The star challenges. */
@fSingle
@fClass('WujiLogic')
export class WujiLogic extends FSingleBase {
  /**
   * Replaced by a whole list and amended in place by pushes; levels and boxes are looked up
   * through it.
   */
  private chapterListInfo: StarChallengeChapterInfo[] = [];
  private currentChapterId = 0;
  private currentLevelId = 0;
  /** The last level cleared as of the last whole list. Pushes are compared with it and leave it unchanged. */
  private overLevelId = 0;
  private totalStarCount = 0;
  /** Quick wins of today. */
  private userQuickCount = 0;
  /**
   * The last fight's outcome, kept for the result screen; ids of 0 until a fight has been fought.
   */
  private battleResult: BattleResult = { chapterId: 0, levelId: 0, limitIds: [], rewardList: [] };

  static override get instance(): WujiLogic {
    return this.single();
  }

  // ---- what the server tells ----

  setChapterListInfo(reply: StarChallengeChapterSC): void {
    this.chapterListInfo = reply.chapterList;
    this.currentChapterId = reply.curChapterId;
    this.currentLevelId = reply.curLevelId;
    this.overLevelId = reply.overLevelId;
    this.totalStarCount = reply.totalStar;
    this.userQuickCount = reply.fastNum;
    this.dispatchEventWith(mwujiEvent.UPDATE_CHAPTER_LIST_DATA);
    // Below the needed total quick wins are closed, so their count is not announced.
    if (this.hasQuickWins()) this.dispatchEventWith(mwujiEvent.UPDATE_QUICK_WINS_COUNT);
  }

  updateChapterListData({ type, chapter, totalStar, overLevelId }: StarChallengeChapterUpdateSC): void {
    const isNew = type === CHAPTER_CHANGE.OPENED;
    const list = this.chapterListInfo;
    // A new chapter takes the place just past the end and is thus appended. A change to a chapter
    // that is not in the list gives -1 and is left out, though the total is still taken over.
    const index = isNew ? list.length : list.findIndex(one => one.chapterId === chapter.chapterId);
    if (index >= 0) {
      list[index] = chapter;
      this.currentLevelId = chapter.curLevelId;
    }
    if (isNew) this.currentChapterId = chapter.chapterId;
    this.totalStarCount = totalStar;
    if (this.hasQuickWins()) this.dispatchEventWith(mwujiEvent.UPDATE_QUICK_WINS_COUNT);
    // One of three events goes out: an unchanged last level means a plain redraw, a changed one
    // with a new chapter announces that chapter, and otherwise the screen moves on to the next
    // level.
    if (overLevelId === this.overLevelId) this.dispatchEventWith(mwujiEvent.UPDATE_CHAPTER_DATA);
    else if (isNew) this.dispatchEventWith(mwujiEvent.NEW_CHAPTER_OPEN);
    else this.dispatchEventWith(mwujiEvent.UPDATE_CHAPTER_DATA_SELECT_NEXT_LEVEL);
  }

  /** The total is left to the push that follows. */
  updateBattleData(chapterId: number, levelId: number, limitIds: number[], rewardList: ItemListInfo[]): void {
    const level = this.getLevelInfoById(chapterId, levelId);
    if (level) {
      // Has to be worked out before the level's list is replaced: 3 targets now against 1 before
      // adds 2 stars to the chapter.
      const gain = limitIds.length - level.limitIds.length;
      level.limitIds = limitIds;
      this.getChaterInfoById(chapterId)!.star += gain;
      // More stars may bring a box within reach, so the red dot is judged again.
      if (gain > 0) this.dispatchEventWith(mwujiEvent.UPDATE_REWARD_RED_DOT);
    }
    // Stored even when the level is not in the list, so that the result can be shown all the same.
    this.battleResult = { chapterId, levelId, limitIds, rewardList };
    this.dispatchEventWith(mwujiEvent.UPDATE_CHAPTER_DATA);
  }

  updateQuickWinsData({ fastNum }: StarChallengeFastSC): void {
    this.userQuickCount = fastNum;
    this.dispatchEventWith(mwujiEvent.UPDATE_QUICK_WINS_COUNT);
  }

  updateGetBoxData({ chapterId, drawRewards }: StarChallengeDrawSC): void {
    const chapter = this.getChaterInfoById(chapterId);
    if (!chapter) return;
    // The box states follow from this list, so replacing it is enough to mark a box as claimed.
    chapter.drawRewards = drawRewards;
    this.dispatchEventWith(mwujiEvent.UPDATE_GET_BOX_DATA);
  }

  showRecordList(reply: StarChallengeRecordListSC): void {
    showAnswer(ModuleName.WujiRecordListModule, reply);
  }

  showRecord({ dataList, fightId }: StarChallengeStageRecordSC): void {
    mbattleRecUIUtil.showBattleRecord({ dataList, fightId, fightType: FIGHT_TYPE.WUJI });
  }

  // ---- chapters and levels ----

  getChapterListInfo(): readonly StarChallengeChapterInfo[] {
    return this.chapterListInfo;
  }
  getChaterInfoById(chapterId: number): StarChallengeChapterInfo | null {
    return this.chapterListInfo.find(one => one.chapterId === chapterId) ?? null;
  }
  getLevelInfoById(chapterId: number, levelId: number): StarChallengeLevelInfo | null {
    return this.levelsOf(chapterId).find(one => one.levelId === levelId) ?? null;
  }
  getCurrentChapter(): number {
    return this.currentChapterId;
  }
  getCurrentLevel(): number {
    return this.currentLevelId;
  }
  getTotalStar(): number {
    return this.totalStarCount;
  }
  getBattleResult(): BattleResult {
    return this.battleResult;
  }

  private levelsOf(chapterId: number): StarChallengeLevelInfo[] {
    return this.getChaterInfoById(chapterId)?.levels ?? [];
  }

  /** The star targets that the level has not met yet. */
  getOpenTargets(levelId: number): number[] {
    const { limitIds = [] } =
      this.chapterListInfo.flatMap(({ levels }) => levels).find(one => one.levelId === levelId) ?? {};
    // Here limitIds holds positions in Target and not ids: with three targets and limitIds [0, 2],
    // the second one is left. An unknown level counts as having met none.
    return (WujiCfg.getLevelCfg(levelId)?.Target ?? []).filter((_, i) => !limitIds.includes(i));
  }

  /** The opened level after this one, unless it has all its stars. */
  getNextLevelId(chapterId: number, levelId: number): StarChallengeLevelInfo | null {
    // Finds the level whose predecessor is the given one; the first level has no predecessor and
    // never matches, and after the last there is none.
    const next = this.levelsOf(chapterId).find((_, i, levels) => levels[i - 1]?.levelId === levelId);
    // A next level with all its stars ends the search with null; later levels are not tried.
    return next && next.limitIds.length < LEVEL_STARS ? next : null;
  }

  /** Null for a level that has all its stars. */
  getIndexByLevelId(chapterId: number, levelId: number): number | null {
    // The position counts all levels of the chapter, finished ones included, so it fits the
    // chapter's full list.
    const index = this.levelsOf(chapterId).findIndex(
      one => one.levelId === levelId && one.limitIds.length < LEVEL_STARS,
    );
    return index < 0 ? null : index;
  }

  /** By chapter, the levels that have some but not all of their stars. */
  getAddStarList(): AddStarLevel[][] {
    // Chapters without such a level are dropped, so a position in the result is not a position in
    // the chapter list; each entry carries its chapter id for that reason.
    return this.chapterListInfo
      .filter(({ star }) => star < CHAPTER_STARS)
      .map(({ chapterId, levels }) =>
        levels
          .map(({ levelId, limitIds }) => ({ chapterId, star: limitIds.length, levelId }))
          .filter(({ star }) => star > 0 && star < LEVEL_STARS),
      )
      .filter(levels => levels.length);
  }

  /** In the table's order; none for a chapter that is not open. */
  getChapterBoxes(chapterId: number): ChapterBox[] {
    const chapter = this.getChaterInfoById(chapterId);
    const row = chapter && WujiCfg.getChapterCfg(chapterId);
    if (!row) return [];
    // ProgressRewards and UnlockStars run side by side: the box at position i needs the stars at
    // position i.
    return row.ProgressRewards.map((rewardId, i) => {
      const needStar = row.UnlockStars[i]!;
      const reachedState = chapter.drawRewards.includes(rewardId) ? ALREADY_GET : WAIT_GET;
      // Too few stars decide first; the claimed list matters once the stars are reached. With 12
      // stars, a box at 10 shows 10 of 10 and waits unless claimed, while one at 20 shows 12 and
      // is not due.
      const getState = chapter.star < needStar ? NOT_GET : reachedState;
      return { rewardId, needStar, star: Math.min(chapter.star, needStar), getState };
    });
  }

  // ---- quick wins ----

  hasQuickWins(): boolean {
    return this.totalStarCount >= QUICK_WIN_STARS;
  }

  getFreeQuickWinsCount(): number {
    // Paid wins raise the used count past the free number, so the difference is held at 0.
    return Math.max(0, Number(globalValue('FreeNum')) - this.userQuickCount);
  }

  /** All that are left today, the free ones among them; the price is in ingots. */
  getQuickWinsStateAndPrice(): [state: 'free' | 'pay' | 'over', left: string, price: string] {
    // Negative while free wins remain. With 2 free and 5 paid: 1 used gives -1 and 6 left, free; 3
    // used gives 1 and 4 left at the second price; 7 used gives 5 and 0 left, so it is over.
    const paid = this.userQuickCount - Number(globalValue('FreeNum'));
    const left = Number(globalValue('PayNum')) - paid;
    if (paid < 0) return ['free', String(left), '0'];
    return left > 0 ? ['pay', String(left), globalValue('GoldPrice').split(',')[paid] ?? ''] : ['over', '0', '0'];
  }

  /** A reward id. */
  getQuickWinsReward(): number | null {
    // Takes the first range whose upper end reaches the total, so the rows have to be in ascending
    // order. A total above the last range gives null.
    return WujiCfg.getQuickWinsRewardCfg()?.find(row => row.StarRange[1]! >= this.totalStarCount)?.RandomBox[0] ?? null;
  }

  // ---- moving the main screen ----

  selectLevel(chapterId: number, levelId: number): void {
    this.dispatchEventWith(mwujiEvent.SELECT_LEVEL, { chapterId, levelId });
  }

  rechallengeNowLevel(chapterId: number, levelId: number): void {
    this.dispatchEventWith(mwujiEvent.CHALLENGE_LEVEL, { chapterId, levelId });
  }

  challengeNextLevel(chapterId: number, levelId: number): void {
    const next = this.getNextLevelId(chapterId, levelId);
    if (!next) return;
    const level = { chapterId, levelId: next.levelId };
    // Cannot be null: getNextLevelId has just found this level in the chapter with stars still
    // missing, which is the same condition.
    const index = this.getIndexByLevelId(chapterId, next.levelId)!;
    // The screen has to select the new level before it is told to challenge it.
    this.dispatchEventWith(mwujiEvent.SELECT_NEXT_LEVEL, { ...level, index });
    this.dispatchEventWith(mwujiEvent.CHALLENGE_LEVEL, level);
  }

  // ---- red dots ----

  getChapterRewardRedDot(chapterId: number): boolean {
    // Boxes that are claimed or still short of stars raise no dot.
    return this.getChapterBoxes(chapterId).some(({ getState }) => getState === WAIT_GET);
  }
  getAllChapterRewardRedDot(): boolean {
    return this.chapterListInfo.some(({ chapterId }) => this.getChapterRewardRedDot(chapterId));
  }
  getQuickWinsRedDot(): boolean {
    // Paid wins that are left do not count; the dot is for free ones, and only once quick wins are
    // open.
    return this.getFreeQuickWinsCount() > 0 && this.hasQuickWins();
  }
  getRankRedDot(): boolean {
    return RankLogic.instance.getRankHasRed(mrankConst.RANK_ID.WUJI);
  }
}

/*
 * Runs the star challenge's main screen, which switches between one chapter's level page and the
 * list of chapters. The selected chapter and level are the shared state: the map, the record
 * button and the fight all work from them, and openChallenge or select must set them first.
 * WujiLogic's events drive the redrawing, each keeping the player's place as far as it can. After
 * a fight that opened a chapter, the steps run in order: boxes, reward popup, new chapter popup,
 * then the new chapter's page.
 */
import { fClass, FViewBinder, mmodule, ModuleEvent, ModuleManager, mstring } from '#src/framework';
import { bindAchievements } from '#src/game/bases/ladderViews';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { FIGHT_TYPE, FIGHT_TYPE_2_FID } from '#src/game/features/battle/FightConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankUIUtil } from '#src/game/features/rank/RankUIUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type WujizhenChapterItemGui, WujizhenMainUIGui } from '#src/gen/gui/Wuji';
import { WujiCfg } from '../WujiCfg';
import { ALL_BOXES, CHAPTER_STARS, type LevelRef, mwujiConst } from '../WujiConst';
import { mwujiEvent } from '../WujiEvent';
import { WujiLogic } from '../WujiLogic';
import { mwujiProto } from '../WujiProto';
import { drawBoxes, drawChallenge, drawMap, isEven, markLevel } from './levelPage';
import { chapterPercent, showChapterNumber } from './wujiViews';

/**
 * Key of the row in getTextCfg that holds the help text.
 */
const HELP_TEXT = 1;
const { WUJI: BOARD } = mrankConst.RANK_ID;

/** The star challenge: one chapter's levels, or the list of chapters. */
@fClass('WujiMainModule')
export class WujiMainModule extends CompFullUIBase<WujizhenMainUIGui> {
  override guiCls = WujizhenMainUIGui;
  override binderCls = WujiMainBinder;
  override depLogic = WujiLogic;
  override langKey = mwujiConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true };
}

@fClass('WujiMainBinder')
class WujiMainBinder extends FViewBinder<WujiMainModule> {
  /**
   * Both ids stay 0 until the first select, and are written together so that the level belongs to
   * the chapter.
   */
  private selectChapterId = 0;
  private selectLevelId = 0;
  /** The level that was selected for the player, who may have gone to another since. */
  private startLevelId = 0;
  /** A chapter has opened, and its popup is still to be shown. */
  private newChapterFlag = false;
  /**
   * Assigned in addEvents and called in beforeShow, so the events must be bound before the screen
   * is shown.
   */
  private updateAchievementRed!: () => void;

  /**
   * Builds a new object at each read, so a caller that keeps it holds the selection of that
   * moment.
   */
  private get selected(): LevelRef {
    return { chapterId: this.selectChapterId, levelId: this.selectLevelId };
  }

  override initViews(): void {
    const { m_chapterList } = this.guiComp;
    // Rows count from 0 and chapter ids from 1, so row 0 draws chapter 1. This needs chapter ids
    // without gaps.
    m_chapterList.itemRenderer = (i, item) => this.drawChapter(i + 1, item);
    m_chapterList.setVirtual();
  }

  override addEvents(): void {
    const view = this.guiComp;
    view.m_btnLevel.onClick(() => this.showLevelPage());
    view.m_btnChapter.onClick(() => this.showChapterPage());
    view.m_challenge.m_btnChallenge.onClick(() => {
      // Only the button is held back by this page; CHALLENGE_LEVEL goes straight to fight.
      if (view.m_challenge.m_perfectPass.selectedPage === 'no') this.fight(this.selected);
    });
    view.m_btnRecord.onClick(() => mwujiProto.onWujiPassRecordReq(this.selected));
    view.m_btnQuickWin.onClick(() => mmodule.showGuiModule(ModuleName.WujiQuickWinsModule));
    view.m_btnRank.onClick(() => mrankUIUtil.showRankByRankId(BOARD, true));
    view.m_help_img.onClick(() =>
      mmodule.showGuiModule(ModuleName.CommonHelperModule, { content: WujiCfg.getTextCfg()?.[HELP_TEXT]?.Text ?? '' }),
    );
    this.updateAchievementRed = bindAchievements(this.listeners, view.m_btnAchievement, AHIEVEMENT_TYPE.WUJI);

    const logic = WujiLogic.instance;
    // The next three events differ in what they do to the selection: a whole list keeps the page
    // the player is on, a win may move to the next level, and a plain update redraws the selected
    // level's page.
    this.listen(logic, mwujiEvent.UPDATE_CHAPTER_LIST_DATA, this.onWholeList);
    this.listen(logic, mwujiEvent.UPDATE_CHAPTER_DATA_SELECT_NEXT_LEVEL, this.onLevelWon);
    this.listen(logic, mwujiEvent.UPDATE_CHAPTER_DATA, this.showLevelPage);
    // Only noted here. The popup waits until the battle has ended and, for a full chapter, until
    // the box reward has been closed.
    this.listen(logic, mwujiEvent.NEW_CHAPTER_OPEN, () => void (this.newChapterFlag = true));
    this.listen(logic, mwujiEvent.UPDATE_GET_BOX_DATA, () => {
      drawBoxes(view, this.selectChapterId);
      this.updateChapterRed();
    });
    this.listen(logic, mwujiEvent.SELECT_LEVEL, this.showLevel);
    this.listen(logic, mwujiEvent.CHALLENGE_LEVEL, this.fight);
    // Marks the level on the map as it stands, without redrawing the page as SELECT_LEVEL does.
    this.listen(logic, mwujiEvent.SELECT_NEXT_LEVEL, level => this.openChallenge(level, level.index));
    this.listen(logic, mwujiEvent.UPDATE_REWARD_RED_DOT, this.updateChapterRed);
    this.listen(logic, mwujiEvent.UPDATE_QUICK_WINS_COUNT, this.updateQuickWinRed);
    this.listen(ModuleManager.instance, ModuleEvent.MODULE_ON_HIDE, ({ moduleName, moduleData }) => {
      // Hiding any module arrives here, and their data differ, so windType is looked for before it
      // is compared.
      const isBoxReward = 'windType' in moduleData && moduleData.windType === mwinTypeConst.REWARD_TYPE_WUJI_BOX_REWARD;
      // Boxes collected at other times end here as well; showNewChapter then returns at once
      // because its flag is not set.
      if (moduleName === ModuleName.PropModule && isBoxReward) this.showNewChapter();
    });
    this.listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, this.updateRankRed);
  }

  override beforeShow(): void {
    mwujiProto.onWujiChapterInfoReq();
    // These three dots are drawn from the data at hand. The chapter dot is left to showView, which
    // needs a known chapter.
    this.updateAchievementRed();
    this.updateQuickWinRed();
    this.updateRankRed();
  }

  /** What is known since the login stands in until the reply arrives. */
  override update(): void {
    this.showView();
  }

  // ---- the level page ----

  private showView(): void {
    const logic = WujiLogic.instance;
    const chapter = logic.getChaterInfoById(logic.getCurrentChapter());
    // With no chapter data yet, the screen is left as it is until an event brings some.
    if (!chapter) return;
    const { chapterId, curLevelId } = chapter;
    // After a fight in an earlier chapter, the current level is one of that chapter's.
    const levelId = logic.getLevelInfoById(chapterId, logic.getCurrentLevel())?.levelId ?? curLevelId;
    // onWholeList compares this with the selected level to tell whether the player has moved. If
    // level 12 was chosen here and the player has tapped level 10, the two differ and level 10
    // stays up.
    this.startLevelId = levelId;
    this.updateChapterRed();
    this.showLevel({ chapterId, levelId });
  }

  /** The next level comes up, but whoever collects stars in an earlier chapter stays there. */
  private onLevelWon(): void {
    // If the win has already made the next chapter the current one, the ids differ and the page
    // stays too; closing the new chapter popup then makes the move.
    if (this.selectChapterId === WujiLogic.instance.getCurrentChapter()) this.showView();
    else this.showLevelPage();
  }

  /** Comes late on a slow line, and at each daily reset: whoever looks at something else stays there. */
  private onWholeList(): void {
    // Drawn again rather than skipped, because the number of opened chapters may have grown.
    if (this.guiComp.m_pageState.selectedPage === 'chapter') this.showChapterPage();
    else if (this.selectLevelId === this.startLevelId) this.showView();
    else this.showLevelPage();
  }

  private showLevel(level: LevelRef): void {
    this.select(level);
    this.showLevelPage();
  }

  private select({ chapterId, levelId }: LevelRef): void {
    this.selectChapterId = chapterId;
    this.selectLevelId = levelId;
  }

  private showLevelPage(): void {
    const { guiComp: view, selectChapterId: chapterId } = this;
    const levels = WujiLogic.instance.getChaterInfoById(chapterId)?.levels;
    // Returns before the page is switched, so a chapter without data leaves the present page
    // showing.
    if (!levels) return;
    this.showPage('level');
    showChapterNumber(view, 'S_gk_zhangj_', chapterId);
    view.m_double.selectedPage = yesNo(isEven(chapterId));
    drawMap(view, chapterId, (levelId, index) => {
      // `levels` holds entries for opened levels only, and the map passes the position of the one
      // tapped. With 3 entries, positions 0 to 2 open and position 3 shows the locked message.
      if (levels[index]) this.openChallenge({ chapterId, levelId }, index);
      else mpopupUtil.toast(this.mLang.LEVEL_LOCK);
    });
    drawBoxes(view, chapterId);
    // Gives -1 when the selected level is not in this chapter's data; the map is then drawn
    // without opening a challenge.
    const index = levels.findIndex(({ levelId }) => levelId === this.selectLevelId);
    if (index >= 0) this.openChallenge(this.selected, index);
  }

  private showPage(page: 'level' | 'chapter'): void {
    const { compTop } = this.module;
    // The top bar shows on the chapter page only; the module may have none.
    if (compTop) compTop.visible = page === 'chapter';
    this.guiComp.m_pageState.selectedPage = page;
  }

  /**
   * Taps on the map, the next-level event and each redraw of the level page meet here, so the
   * mark, the challenge box and the selection stay in step.
   */
  private openChallenge(level: LevelRef, index: number): void {
    const view = this.guiComp;
    this.select(level);
    markLevel(view, level.chapterId, index);
    drawChallenge(view.m_challenge, level);
    view.m_challengeAnim.play();
  }

  // ---- fighting ----

  private fight({ chapterId, levelId }: LevelRef): void {
    // Copies just the two ids, as the argument may carry more, such as an index, and this object
    // is both the request's body and the battle's extData.
    const level = { chapterId, levelId };
    const missionId = WujiCfg.getLevelCfg(levelId)!.MissionID;
    const record = { battle_type: 'WUJI', stage_chapter: `${levelId}`, stage_id: '', mission_id: `${missionId}` };
    // The fight may come from an event for a level other than the selected one; selecting it makes
    // the page show the fought level afterwards.
    this.select(level);
    BattleLogic.instance.doBattle(
      {
        fightType: FIGHT_TYPE.WUJI,
        fid: FIGHT_TYPE_2_FID[FIGHT_TYPE.WUJI],
        subFid: mcommonConst.DEF_SUB_FID,
        fightMode: mbattleConst.FIGHT_MODE.EDITOR,
        missionId,
        extData: level,
      },
      {
        // BattleLogic sends the request through this callback, and the level is held by the
        // closure, so a later change of selection does not affect it.
        battleReqFunc: () => mwujiProto.onWujiBattleReq(level),
        battleEndFunc: (win, isBack) => {
          mthinkUtil.battleFinish({ ...record, result: win ? 'win' : 'lose' });
          // The flag is read when the battle ends, not when it starts, since NEW_CHAPTER_OPEN may
          // have set it in between. With isBack it stays set for a later chance.
          if (!isBack && this.newChapterFlag) this.leaveChapter(chapterId);
          else this.showLevelPage();
        },
      },
    );
  }

  /** A chapter with all its stars first hands out its boxes; the new chapter's popup follows that of the reward. */
  private leaveChapter(chapterId: number): void {
    const logic = WujiLogic.instance;
    const isFull = (logic.getChaterInfoById(chapterId)?.star ?? 0) >= CHAPTER_STARS;
    // Both checks matter: without a box to collect no reward popup would follow, and the new
    // chapter's popup, which waits for that one to close, would not appear.
    if (isFull && logic.getChapterRewardRedDot(chapterId))
      mwujiProto.onWujiGetRewardBoxReq({ chapterId, rewardId: ALL_BOXES });
    else this.showNewChapter();
  }

  private showNewChapter(): void {
    if (!this.newChapterFlag) return;
    // Cleared before the popup opens, so one opened chapter is announced once although two paths
    // lead here.
    this.newChapterFlag = false;
    mmodule.showGuiModule(ModuleName.WujiNewChapterModule, {
      chapterId: WujiLogic.instance.getCurrentChapter(),
      // Closing the popup selects the current chapter, which moves the player out of the finished
      // one.
      closeCallback: () => this.showView(),
      closeTarget: this.module,
    });
  }

  // ---- the chapter page ----

  private showChapterPage(): void {
    const opened = WujiLogic.instance.getChapterListInfo().length;
    this.showPage('chapter');
    // Adds one locked chapter as a preview, up to the number configured. With 3 of 10 opened there
    // are 4 rows; with all 10 opened there are still 10.
    this.guiComp.m_chapterList.numItems = Math.min(opened + 1, Object.keys(WujiCfg.getChapterCfg() ?? {}).length);
  }

  private drawChapter(chapterId: number, item: WujizhenChapterItemGui): void {
    const logic = WujiLogic.instance;
    const row = WujiCfg.getChapterCfg(chapterId)!;
    const chapter = logic.getChaterInfoById(chapterId);
    const stars = chapter?.star ?? 0;
    // Drops the tip's last two characters before it goes into the longer sentence, so "abcdef"
    // would become "abcd". This depends on the tip ending in a two-character tail.
    const condition = UnlockLogic.instance.getUnlockTipByCfg(row).slice(0, -2);
    const tip = mstring.replaceString(this.mLang.CHAPTER_UNLOCK_TIP, condition);
    item.m_lblTip.text = tip;
    item.m_progress.value = chapterPercent(stars);
    item.m_lblCount.text = `${stars}/${CHAPTER_STARS}`;
    // A chapter missing from WujiLogic's data counts as locked: it gets the mask, 0 stars and a
    // click that only shows the tip.
    item.m_isUnlock.selectedPage = yesNo(!!chapter);
    item.m_mask.visible = !chapter;
    item.m_redDot.selectedPage = yesNo(logic.getChapterRewardRedDot(chapterId));
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Wuji, row.BackgroundPic, item.m_bg);
    showChapterNumber(item, 'S_zj_0', chapterId);
    item.m_bg.setClick(() => {
      if (chapter) this.showLevel({ chapterId, levelId: chapter.curLevelId });
      else mpopupUtil.toast(tip);
    });
    item.m_starIcon.setClick(() => {
      if (chapter) mmodule.showGuiModule(ModuleName.WujiChapterRewardModule, { chapterId });
    });
  }

  // ---- red dots ----

  private updateChapterRed(): void {
    const { m_chapterList, m_btnChapter } = this.guiComp;
    // The rows' own dots are drawn in drawChapter, so the list has to be refreshed along with the
    // button's dot, which covers all chapters.
    m_chapterList.refresh();
    m_btnChapter.setRed(WujiLogic.instance.getAllChapterRewardRedDot());
  }

  private updateQuickWinRed(): void {
    this.guiComp.m_btnQuickWin.setRed(WujiLogic.instance.getQuickWinsRedDot());
  }

  private updateRankRed(): void {
    this.guiComp.m_btnRank.setRed(WujiLogic.instance.getRankRedDot());
  }
}

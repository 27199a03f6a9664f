/*
 * Shows the result of a won fight. An update plays the sound, lays out the rewards, prepares the
 * next-stage controls and the skill experience lines, and then picks a page by fight type. Boss
 * pages play the title at once; on the others the panel stays transparent until the best hero's
 * effect gives its cue or a timeout passes. The experience list and the reward list share one
 * column, so resizing the first also resizes the second. The auto-next setting lives in the battle
 * logic's model, which this screen mirrors and switches.
 */
import type { Skeleton } from '#src/engine';
import { fClass, mevent, mlang, mstring } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { GUIDE_EVENT_ID } from '#src/game/features/guide/GuideEvent';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { WorldBossLogic } from '#src/game/features/worldboss/WorldBossLogic';
import { showLevelHeading, targetText } from '#src/game/features/wuji/levelViews';
import { WujiCfg } from '#src/game/features/wuji/WujiCfg';
import { WujiLogic } from '#src/game/features/wuji/WujiLogic';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { BattleWinUIGui } from '#src/gen/gui/Battle';
import type { CompBtnItemWithNameGui } from '#src/gen/gui/Common';
import type { WujizhenConditionResultItemGui, WujizhenResultWinGui } from '#src/gen/gui/Wuji';
import type { RoleSkillExpInfo } from '#src/gen/messages';
import { type UiList, type UiObject, UiTween } from '#src/uikit';
import { BattleResultModuleBase } from './BattleResultModuleBase';
import { bestHero } from './bestHero';
import { loadView } from './loadView';

const BEST_EFFECT = 'Spine/Best/ui_zhandouxitong_benchangzuijia';
/** The panel shows after this many seconds even if the best hero's effect has not loaded. */
const REVEAL_TIMEOUT = 1.5;
const FADE_SECONDS = 0.16;
const STAR_SECONDS = 0.5;
/** A row of rewards with the space around it, and the space above a row that is alone. */
const REWARD = { ROW: 170, TOP: 6, TOP_ALONE: 64 };
const [OPEN_LIST_SECONDS, CLOSE_LIST_SECONDS] = [1, 0.5];
const LINE_PADDING = 20;
/** A reward cell and its gap. */
const REWARD_PITCH = 138;

/** The gain, a skill's new layer or draws from a character's wheel, is shown after the result. */
const GAIN_AFTERWARDS: readonly number[] = [FIGHT_TYPE.KNIGHT_SKILL_BREAK, FIGHT_TYPE.WORLD_NPC];
/** So is what a fight in a story brings: at the story's end. */
const isInStory = (): boolean => !!CommonEventLogic.instance.eventData?.isEventChat;

/** After a won fight of one bout: the best hero, the gains, and the way to the next stage. */
@fClass('BattleWinModule')
export class BattleWinModule extends BattleResultModuleBase<BattleWinUIGui> {
  override guiCls = BattleWinUIGui;

  /** How many star targets have been found met so far; their stars light one after the other. */
  private wujiLimitEffect = 0;
  private wujiWinUI: WujizhenResultWinGui | null = null;
  private skillExpLines: string[] = [];

  protected override initLang(): void {
    super.initLang();
    const { m_btnNext, m_emptyTip } = this.guiComp.m_win;
    m_btnNext.title = this.mLang.WIN.BTN_NEXT;
    m_emptyTip.m_rich.text = this.mLang.WIN.EMPTY_TIP;
  }

  protected override initViews(): void {
    const { m_list, m_listExp, m_btnRecord, m_titleAni } = this.guiComp.m_win;
    m_list.itemRenderer = (i, cell) => this.winRewItemRender(i, cell);
    // A virtual list reuses its cells while scrolling, so the renderer has to set every changing
    // part of a cell on each call.
    m_list.setVirtual();
    m_listExp.itemRenderer = (i, line) => {
      line.m_content.text = this.skillExpLines[i]!;
      // The height can be read only after the text is set, since a long line may wrap.
      line.height = line.m_content.textHeight + LINE_PADDING;
    };
    this.btnRecord = m_btnRecord;
    this.title3d = m_titleAni;
  }

  protected override addLogicEvents(): void {
    // The model does the counting; this event only has the checkbox caption redrawn.
    this.listen(BattleLogic.instance, mbattleEvent.BATTLE_EVENT.AUTO_NEXT_LEFT, this.onNextLeft);
  }

  protected override addEvents(): void {
    super.addEvents();
    const { m_btnNext, m_btnCheckNext, m_richTipSkillExp, m_btnOpenList, m_btnCloseList } = this.guiComp.m_win;
    m_btnNext.onClick(this.onClickNext, this);
    m_btnCheckNext.onClick(this.onClickAutoNext, this);
    m_richTipSkillExp.onClick(this.openSkillExp, this);
    m_btnOpenList.onClick(this.openSkillExp, this);
    m_btnCloseList.onClick(this.closeSkillExp, this);
    this.addMenu(m_btnCloseList, () => this.closeSkillExp());
  }

  protected override updateUIData(): void {
    super.updateUIData();
    AudioLogic.instance.playById(SoundId.FIGHT_WIN);
    const { m_list, m_emptyTip } = this.guiComp.m_win;
    // Set before everything below: the reward renderer reads this array by index, and the choice
    // of page depends on its length.
    this.winRewards = mcommonUtil.sortRewards(this.moduleData.rewList ?? []);
    const count = this.winRewards.length;
    // Rewards that need more than one row start 6 below the top, while a single row starts 64
    // below it.
    fillRows(m_list, count, count > m_list.columns ? REWARD.TOP : REWARD.TOP_ALONE);
    m_emptyTip.visible = !count;
    this._updateNextAndSkillExp();
    this._updateInfo();
  }

  override dispose(): void {
    // Otherwise the countdown could start the next stage after this screen is gone. The logic may
    // not be set yet if the screen is disposed of early.
    this.logic?.oAutoNextModel?.stopNextCountdown();
    super.dispose();
  }

  private _updateInfo(): void {
    const { m_resultType, m_arenaResult } = this.guiComp.m_win;
    const texts = mlang.text('WORLD_BOSS');
    // The boss cases return, because showBossPage plays the title itself. The cases that break go
    // on to revealAfterBestHero, which plays the title once the panel appears.
    switch (this.moduleData.fightType) {
      case FIGHT_TYPE.WORLD_BOSS: {
        const { harmTotal = 0, score = 0 } = WorldBossLogic.instance.getWorldBossBattleInfo() ?? {};
        return this.showBossPage(mstring.replaceString(texts.BOSS_RESULT_WIN_TIP, harmTotal, score));
      }
      case FIGHT_TYPE.WORLD_BOSS_SNATCH: {
        const { roleDeadNum = 0, score = 0 } = WorldBossLogic.instance.getWorldBossSnatchBattleInfo() ?? {};
        return this.showBossPage(mstring.replaceString(texts.BOSS_SNATCH_RESULT_WIN_TIP, roleDeadNum, score));
      }
      case FIGHT_TYPE.ARENA_COMBAT:
      case FIGHT_TYPE.ARENA_DEFEND:
        m_resultType.selectedPage = 'arenaCtrl';
        this.updateArenaResult(m_arenaResult);
        break;
      case FIGHT_TYPE.WUJI:
        m_resultType.selectedPage = 'wujiCtrl';
        this.creatorWujiUI();
        break;
      default: {
        // The story page is used only when there are no rewards to list and the gain is told
        // later. A single reward is enough to keep the common page.
        const isToldLater = GAIN_AFTERWARDS.includes(this.moduleData.fightType!) || isInStory();
        m_resultType.selectedPage = !this.winRewards?.length && isToldLater ? 'story' : 'common';
      }
    }
    this.revealAfterBestHero();
  }

  private showBossPage(text: string): void {
    const { m_resultType, m_lblRewardTip, m_itemGroup } = this.guiComp.m_win;
    m_resultType.selectedPage = 'bossCtrl';
    m_lblRewardTip.text = text;
    m_itemGroup.visible = !!this.winRewards?.length;
    this.showTitSpineAni();
  }

  // ---- the star challenge ----

  private creatorWujiUI(): void {
    // The view is loaded once; later updates only fill it again.
    if (this.wujiWinUI) return this.updateWujiResult(this.wujiWinUI);
    const { m_win } = this.guiComp;
    loadView<WujizhenResultWinGui>(BundleName.Wuji, PkgBundleName.Wuji, 'WujizhenResultWin', m_win, view => {
      this.wujiWinUI = view;
      // m_wujiWin marks the spot: the loaded view takes over its position and its index among the
      // children, so it overlaps its neighbours in the same way.
      view.setXY(m_win.m_wujiWin.x, m_win.m_wujiWin.y);
      m_win.setChildIndex(view, m_win.getChildIndex(m_win.m_wujiWin));
      this.updateWujiResult(view);
    });
  }

  private updateWujiResult(view: WujizhenResultWinGui): void {
    const wuji = WujiLogic.instance;
    const { chapterId, levelId, limitIds, rewardList } = wuji.getBattleResult();
    const level = WujiCfg.getLevelCfg(levelId);
    // Without a config for the level the view keeps its present content.
    if (!level) return;
    showLevelHeading(view, level.LevelHeading);

    // Has to be reset before the item count is set, since the renderer raises it for each target
    // met.
    this.wujiLimitEffect = 0;
    view.m_conditionList.itemRenderer = (i, cell) => this.onConditionItem(level.Target, limitIds, i, cell);
    view.m_conditionList.numItems = level.Target.length;
    const { m_listRewards } = view;
    m_listRewards.itemRenderer = (i, cell) => {
      mitemUtil.setItemNameInfo(cell, rewardList[i]!.itemId, rewardList[i]!.num);
      cell.m_btnItem.m_maskState.selectedPage = 'no';
    };
    fillRows(m_listRewards, rewardList.length);
    view.m_isReward.selectedPage = yesNo(rewardList.length);
    // The number of targets met is used directly as the page index, so page 0 stands for none.
    view.m_starNum.selectedIndex = limitIds.length;
    view.m_showNextLevel.selectedPage = yesNo(wuji.getNextLevelId(chapterId, levelId));

    const ways = [
      [view.m_btnRechallenge, () => wuji.rechallengeNowLevel(chapterId, levelId)],
      [view.m_btnNextChallenge, () => wuji.challengeNextLevel(chapterId, levelId)],
    ] as const;
    for (const [button, challenge] of ways) {
      button.setClick(() => {
        // The finished battle is disposed of first, so that it is no longer there when the new
        // challenge starts.
        BattleLogic.instance.disposeBattle();
        challenge();
      });
    }
  }

  private onConditionItem(
    targets: readonly number[],
    met: readonly number[],
    index: number,
    cell: WujizhenConditionResultItemGui,
  ): void {
    cell.m_conditionDesc.text = targetText(targets[index]!);
    cell.m_satisfyState.selectedPage = 'no';
    // The list holds positions within the level's targets and not the target values, so it is
    // compared with the index.
    if (!met.includes(index)) return;
    const light = () => {
      cell.m_satisfyState.selectedPage = 'yes';
      mspineUtil.setSpine(BundleName.Wuji, 'Spine/ui_star/ui_star', cell.m_starEffect, 'play1', false);
    };
    // The counter rises before it is multiplied, and targets not met take no turn: with targets 0
    // and 2 met, the star of 0 lights after 0.5 seconds and that of 2 after 1 second.
    this.timer.scheduleOnce(this, light, STAR_SECONDS * ++this.wujiLimitEffect);
  }

  // ---- the best hero ----

  private revealAfterBestHero(): void {
    const { m_win } = this.guiComp;
    let isRevealed = false;
    const reveal = () => {
      // The timer is not cancelled by the cue, so both can call this. Without the flag the fade
      // and the title would play a second time.
      if (isRevealed) return;
      isRevealed = true;
      UiTween.to(0, 1, FADE_SECONDS).setTarget(m_win, 'alpha');
      this.showTitSpineAni();
    };
    // Has to come before _initOptimumKnight, which calls reveal at once if there is no best hero;
    // set later, it would hide the panel again.
    m_win.alpha = 0;
    m_win.m_titleAni.clear();
    this.timer.scheduleOnce(this, reveal, REVEAL_TIMEOUT);
    this._initOptimumKnight(reveal);
  }

  /**
   * Hangs the four texts on slots of the effect's skeleton, so that they move with its animation.
   * The keys have to equal the slot names in the asset.
   */
  private _onBestLoadOver(figure: Skeleton): void {
    const { m_roleName, m_knightHurt, m_totHurt, m_totHurtT } = this.guiComp.m_best;
    const slots = {
      mingzi: m_roleName,
      shuzhibaifenbi: m_knightHurt,
      shuzhishanghaizhi: m_totHurt,
      wenzizsh: m_totHurtT,
    };
    for (const [slot, text] of Object.entries(slots)) mspineUtil.attachSpineSlot(figure, slot, text.node);
  }

  /** Calls back when the hero has arrived, or at once if there is none. */
  private _initOptimumKnight(onPopUp: () => void): void {
    const { m_best } = this.guiComp;
    const best = bestHero(this.moduleData.fightInfo.fightRecordList, muser.myData.attrInfo.playerId);
    m_best.visible = !!best;
    if (!best) return onPopUp();
    const { m_spineRole } = m_best;
    m_best.m_roleName.text = RoleCfg.getRoleCfg(best.roleId)?.RoleName ?? '';
    m_best.m_totHurtT.text = this.mLang.TOT_HURT_BEST;
    m_best.m_totHurt.text = String(best.hurt);
    m_best.m_knightHurt.text = `(${best.share}%)`;
    // The same asset fills two figures: this one plays play1, carries the texts and gives the cue,
    // while the other plays play2 and carries the hero.
    mspineUtil.setSpine(BundleName.Battle, BEST_EFFECT, m_best.m_3dIconBest, 'play1', false, figure => {
      this._onBestLoadOver(figure);
      // The cue is an event inside the animation, and events with other names are ignored. It may
      // come after the timeout, which reveal tolerates.
      figure.onEvent = name => name === 'tanchuang' && onPopUp();
    });
    mspineUtil.setSpine(BundleName.Battle, BEST_EFFECT, m_best.m_3dIconBg, 'play2', false, figure => {
      // The layout relations are dropped before the hero is hung on the effect's slot, so that
      // from then on the slot decides where it stands.
      m_spineRole.m_3dIcon.clearRelations();
      mspineUtil.attachSpineSlot(figure, 'juesezuobiaodian', m_spineRole.node);
      mroleUtil.setRoleAni(m_spineRole.m_3dIcon, best.roleId, 'RoleBattleEnd', this, false, null, true);
    });
  }

  // ---- skill experience and rewards ----

  private _updateNextAndSkillExp(): void {
    const { prepareData, oAutoNextModel } = BattleLogic.instance;
    const { m_nextState, m_showExpList, m_richTipSkillExp, m_btnOpenList, m_btnCloseList, m_listExp } =
      this.guiComp.m_win;
    // The next-stage controls need showAutoNext to be set. If hasNext is not defined a next stage
    // is assumed; if it is, its answer decides.
    m_nextState.selectedPage = yesNo(!!prepareData?.showAutoNext && (prepareData.hasNext?.() ?? true));
    // Started before initAutoNext, which writes the remaining seconds into the caption.
    oAutoNextModel?.startNextCountdown();
    this.initAutoNext();

    // A null result becomes an empty array, which flatMap drops, so the lines have no holes.
    this.skillExpLines = this.moduleData.fightInfo.skillExpInfoList.flatMap(entry => this.skillExpLine(entry) ?? []);
    // A tween still running from an earlier opening or closing would go on changing the list after
    // the page is set back to 0.
    UiTween.killOf(m_listExp);
    m_showExpList.selectedIndex = 0;
    // The first line stands for the whole list while that is closed. With no lines the text and
    // both buttons are hidden.
    m_richTipSkillExp.text = this.skillExpLines[0] ?? '';
    m_richTipSkillExp.visible = m_btnOpenList.visible = m_btnCloseList.visible = this.skillExpLines.length > 0;
  }

  /** None for a hero who is not the player's. */
  private skillExpLine({ roleUId, skillIdList, skiiExp }: RoleSkillExpInfo): string | null {
    const hero = muser.myData.getRoleInfoByRoleUId(roleUId);
    if (!hero) return null;
    const { SKILL_NAME, SKILL_EXP } = this.mLang.WIN;
    const skills = skillIdList.map(id =>
      mstring.replaceString(SKILL_NAME, KnightSkillCfg.getSkillCfg(id)?.SkillName ?? ''),
    );
    // The experience is one value for all the skills of the entry, so their names are joined into
    // a single argument.
    return mstring.replaceString(SKILL_EXP, RoleCfg.getRoleCfg(hero.roleId)?.RoleName ?? '', skills.join(''), skiiExp);
  }

  private openSkillExp(): void {
    const { m_showExpList, m_list, m_listExp, m_groupExp } = this.guiComp.m_win;
    // The most the experience list may take. With the group's lower edge at 900 and the rewards
    // starting at 300, it is 900 - 300 - 170 = 430, which leaves about one row of rewards in
    // sight.
    const room = m_groupExp.y + m_groupExp.height - m_list.y - REWARD.ROW;
    UiTween.killOf(m_listExp);
    m_showExpList.selectedIndex = 1;
    m_listExp.numItems = this.skillExpLines.length;
    // The tween starts from the present height, so the list is set to 0 to unfold from nothing.
    // The item count comes first, because contentHeight below depends on the lines.
    m_listExp.height = 0;
    this.resizeSkillExp(Math.min(room, m_listExp.scrollPane.contentHeight), OPEN_LIST_SECONDS).setEase('sineInOut');
  }

  private closeSkillExp(): void {
    const { m_showExpList, m_listExp } = this.guiComp.m_win;
    UiTween.killOf(m_listExp);
    // The page changes back only at the end, so the list can be seen while it shrinks. The height
    // is not reset here, so closing in the middle of opening goes on from where the list stands.
    this.resizeSkillExp(0, CLOSE_LIST_SECONDS)
      .setEase('circInOut')
      .onComplete(() => (m_showExpList.selectedIndex = 0));
  }

  /** The list grows upwards from the lower edge of its group, and pushes the rewards up. */
  private resizeSkillExp(height: number, seconds: number): UiTween {
    const { m_list, m_listExp, m_groupExp } = this.guiComp.m_win;
    const count = this.winRewards?.length ?? 0;
    return UiTween.to(m_listExp.height, height, seconds).setTarget(m_listExp, (value: number) => {
      m_listExp.height = value;
      m_listExp.y = m_groupExp.y + m_groupExp.height - value;
      // The rewards end 8 above the group or the experience list, whichever starts higher. With
      // the group from 800 to 900, a list 50 high starts at 850 and the group's 800 counts; at 430
      // high it starts at 470, leaving the rewards 470 - 8 - 300 = 162.
      m_list.height = Math.min(m_groupExp.y, m_listExp.y) - 8 - m_list.y;
      if (count <= m_list.columns) {
        // The space above a single row shrinks with the list: at a height of 400 it stays min(64,
        // 242) = 64, and at 162 it is min(64, 4) = 4, so the row still fits.
        const top = Math.min(REWARD.TOP_ALONE, m_list.height - REWARD.ROW + 2 * REWARD.TOP);
        m_list.arrange({ pad: rewardPad(m_list, count, top) });
      }
    });
  }

  private winRewItemRender(index: number, cell: CompBtnItemWithNameGui): void {
    const { itemId, num } = this.winRewards![index]!;
    mitemUtil.setItemNameInfo(cell, itemId, num);
    // A single item gets the page without a number.
    cell.m_btnItem.m_numState.selectedPage = num === 1 ? 'no' : 'yes';
  }

  // ---- the next stage ----

  protected override initAutoNext(): void {
    // Redraws the checkbox from the model. It runs on showing, after a tap, at each countdown
    // event and when the base switches auto-next off, so the caption and the tick follow the
    // model.
    const { oAutoNextModel: model, fightType, fightFrom } = BattleLogic.instance;
    const box = this.guiComp.m_win.m_btnCheckNext;
    const { SEC_NEXT, AUTO_NEXT } = this.mLang.WIN;
    box.selected = !!model?.autoNext;
    box.title = model?.autoNext ? mstring.replaceString(SEC_NEXT, model.autoLeftSec) : AUTO_NEXT;
    // The privilege checks run only while auto-next is off; a ticked box is left as it is.
    if (box.selected) return;
    if (fightType === FIGHT_TYPE.TOWER_MAIN) LevelPrivilegeLogic.instance.isAutTower(box, fightFrom);
    if (fightType === FIGHT_TYPE.KNIGHT_TRIAL) LevelPrivilegeLogic.instance.isAutKnightTrialChallenge(box);
  }

  private onClickNext(): void {
    BattleLogic.instance.oAutoNextModel?.doNext();
  }

  private onClickAutoNext(): void {
    mevent.dispatchFEventWith(GUIDE_EVENT_ID.UPDATE_GUIDE_NEXT);
    // Here the checkbox decides and the model follows. initAutoNext then reads the model back, so
    // the caption shows what it really holds.
    BattleLogic.instance.oAutoNextModel?.setAutoNext(this.guiComp.m_win.m_btnCheckNext.selected);
    this.initAutoNext();
  }

  private onNextLeft(): void {
    this.initAutoNext();
  }
}

/** Fewer rewards than a row holds stand in its middle. */
const rewardPad = (list: UiObject, count: number, top: number): [number, number, number, number] => [
  top,
  0,
  0,
  Math.max(0, (list.width - count * REWARD_PITCH) / 2),
];

/**
 * Lays the rewards out and sets their count; the caller has to assign the renderer first. In a
 * list 690 wide, two rewards take 2 * 138 = 276 and get (690 - 276) / 2 = 207 of padding on the
 * left, while five or more get 0.
 */
function fillRows(list: UiList<CompBtnItemWithNameGui>, count: number, top = 0): void {
  list.reset();
  list.arrange({ pad: rewardPad(list, count, top) });
  list.numItems = count;
  // A width of 690 has room for 690 / 138 = 5 cells, so the list catches taps from six rewards on.
  list.opaque = count > Math.round(list.width / REWARD_PITCH); // a tap between rewards that don't scroll closes the screen
}

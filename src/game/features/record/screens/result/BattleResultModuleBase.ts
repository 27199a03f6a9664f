/*
 * Holds what the result screens share: playing the title, animating the arena score, opening the
 * fight record and leaving. Closing hides the screen, waits for the skill popups and then exits
 * the battle; a jump to another module disposes of the battle right away; a replay hides the
 * screen and starts the fight again. A subclass has to supply the record button before addEvents
 * runs, while the title and the rewards may stay null.
 */
import { fClass, mmodule, type ModuleShowData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { ArenaCfg } from '#src/game/features/arena/ArenaCfg';
import { ArenaLogic } from '#src/game/features/arena/ArenaLogic';
import { type BattleResultData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { manimUtil } from '#src/game/widgets/motion/AnimUtil';
import type { CompRankResultGui } from '#src/gen/gui/Battle';
import type { ItemListInfo } from '#src/gen/messages';
import { type UiComponent, type UiObject, type UiSkeleton, UiTween } from '#src/uikit';
import { mbattleRecUIUtil, replayOf } from '../../BattleRecUIUtil';
import { showSkillUps, stopFightSounds } from './leaving';

const SCORE_SECONDS = 1;

/** Base of the win, fail and multi-team screens: title, arena score, record button and the ways out. */
@fClass('BattleResultModuleBase')
export class BattleResultModuleBase<Gui extends UiComponent> extends CompPanelUIBase<
  Gui,
  ModuleShowData & BattleResultData
> {
  override depLogic = BattleLogic;
  override langKey = mbattleConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };

  // Set by the subclasses in `initViews`.
  protected btnRecord!: UiObject;
  protected title3d: UiSkeleton | null = null;
  /** They fly to the top bar when the screen is closed. */
  protected winRewards: ItemListInfo[] | null = null;
  private isLeaving = false;

  override dispose(): void {
    // The check keeps a repeated dispose from stopping the fight sounds again.
    if (!this.isDispose) stopFightSounds();
    super.dispose();
  }

  protected override addEvents(): void {
    this.btnRecord.onClick(this.onClickRecord, this);
  }

  protected override onClickEmptyClose(): void {
    this.closeByClickBg();
  }

  /**
   * Empty here; closeByClickBg calls it after switching auto-next off, so that a subclass with a
   * checkbox for it can redraw that.
   */
  protected initAutoNext(): void {}

  protected showTitSpineAni(win = true): void {
    const isForPoints = this.moduleData.fightType === FIGHT_TYPE.WORLD_BOSS;
    if (this.title3d) mbattleRecUIUtil.playResultTitle(this.title3d, win, isForPoints);
  }

  protected closeByClickBg(): void {
    // The popups leave time for a second tap, which would otherwise exit the battle twice.
    if (this.isLeaving) return;
    this.isLeaving = true;
    const battle = BattleLogic.instance;
    // These values and the rewards are read before hide(), so the later callback does not depend
    // on the state of a closed screen.
    const { fightInfo, withOutBattle, win } = this.moduleData;
    const { winRewards } = this;
    // Otherwise the next stage could start behind the skill popups.
    battle.oAutoNextModel?.stopNextCountdown();
    this.hide();
    showSkillUps(fightInfo.skillUpList, () => {
      // A reconnect closes the popups too.
      if (battle.isDisposed) return;
      // Closing by hand after a win ends the automatic run: auto-next is switched off before the
      // battle is left. A fight shown without a battle leaves the setting alone.
      if (!withOutBattle && win && battle.oAutoNextModel?.autoNext) {
        battle.oAutoNextModel.setAutoNext(false);
        this.initAutoNext();
      }
      battle.exitBattle();
      if (winRewards?.length) muiUtil.showPropCollectAnimView({ list: winRewards });
    });
  }

  protected updateArenaResult(block: CompRankResultGui): void {
    const outcome = ArenaLogic.instance.getRankResult();
    if (!outcome) return;
    const { rankId, curScore, addScore, extraSocre } = outcome;
    const { win, rewList, fightInfo } = this.moduleData;
    const { m_lblRankScore, m_progressRank, m_btnHelp, m_clickMask, m_descState, m_listRewards } = block;
    // The first number of the next rank's range serves as the upper end of the present rank.
    const [max] = ArenaCfg.getRankScoreRange(rankId + 1);
    // curScore already includes the result, so the starting score is found by undoing it. Won with
    // 1030, addScore 20 and extraSocre 10: 1030 - 20 - 10 = 1000. Lost with 980 and addScore 20:
    // 980 + 20 = 1000. The start is not allowed below 0.
    const from = Math.max(0, curScore - (win ? addScore : -addScore) - extraSocre);
    block.m_rankLabel.text = String(rankId);
    // The running number replaces {0}: with a max of 1200 the label goes from 1000/1200 to
    // 1030/1200, and without one the number stands alone.
    manimUtil.playNumberLabelChangeAni(
      m_lblRankScore,
      from,
      curScore,
      SCORE_SECONDS,
      undefined,
      max ? `{0}/${max}` : '{0}',
    );
    // addScore is an amount without a sign, so a loss of 20 is negated and reads -20. The extra
    // score gets its bracket only above 0.
    block.m_lblAddNum.text =
      (win ? ` <color=#000000>+${addScore}</color>` : ` <color=#ca2121>${-addScore}</color>`) +
      (extraSocre > 0 ? `<color=#137833>(+${extraSocre})</color>` : '');
    m_progressRank.min = 0;
    m_progressRank.max = max || 1; // full in the top tier
    m_progressRank.value = from;
    UiTween.to(from, curScore, SCORE_SECONDS).setTarget(m_progressRank, 'value');

    m_descState.selectedIndex = 0;
    m_btnHelp.visible = win;
    // The position in this array is the page to select, so the order matters: the mask goes to
    // page 0 and the help button to page 1.
    for (const [page, button] of [m_clickMask, m_btnHelp].entries()) {
      button.setClick(() => (m_descState.selectedIndex = page));
    }
    // An empty rewList still counts as given; only null or undefined falls back to the rewards in
    // the fight info.
    const rewards = mcommonUtil.sortRewards(rewList ?? fightInfo.rewardList);
    m_listRewards.itemRenderer = (i, cell) => this._onRewardItemRender(rewards, i, cell);
    m_listRewards.numItems = rewards.length;
  }

  private _onRewardItemRender(rewards: readonly ItemListInfo[], index: number, cell: CompBtnItemExt): void {
    const { itemId, num } = rewards[index]!;
    mitemUtil.setItemInfo(cell, itemId, num);
  }

  /** Leaves the battle without telling the mode. */
  protected disposeToModule(name: string): void {
    mmodule.showGuiModule(name);
    BattleLogic.instance.disposeBattle();
  }

  private onClickRecord(): void {
    const { fightInfo, fightType, extData, withOutBattle } = this.moduleData;
    // Handed to the record screen, so nothing is hidden or replayed by the click on the button
    // itself.
    const playFunc = () => {
      const battle = BattleLogic.instance;
      this.hide();
      // A countdown left running could start the next stage in the middle of the replay.
      battle.oAutoNextModel?.stopNextCountdown();
      // A fight that was not played has no battle screen yet. The mode's end callback stays.
      if (withOutBattle) battle.doBattle({ ...replayOf(fightInfo, fightType), extData }, battle.battleData);
      else battle.doPlayBack();
    };
    mmodule.showGuiModule(ModuleName.BattleRecordModule, { dataList: fightInfo.fightRecordList, playFunc });
  }
}

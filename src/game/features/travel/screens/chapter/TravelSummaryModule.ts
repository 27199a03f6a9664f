/*
 * Presents the result of a chapter's box as a staged animation. update fills in the texts and
 * stores the sorted rewards; play then hides the two attribute blocks, empties the list and starts
 * the main animation, which fills the list at its end. The stored rewards serve the list, its
 * closing animation and the collect animation in onHide.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { TravelSummaryUIGui, type TravelTreasureAttrCompGui } from '#src/gen/gui/Travel';
import type { ItemListInfo } from '#src/gen/messages';
import { TravelCfg } from '../../TravelCfg';

type Data = OpenData<'TravelSummaryModule'>;

/**
 * A negative number brings its own sign, so only gains get a plus: -3 gives a red -3, 5 a green
 * +5, and 0 counts as a gain, +0.
 */
const changeText = (name: string, by: number): string =>
  by < 0 ? `${name}<color=#ab3232>${by}</c>` : `${name}<color=#336d45>+${by}</c>`;

function reveal(block: TravelTreasureAttrCompGui, done: () => void): void {
  // Undoes the alpha of 0 that play sets, without which the block's animation would run unseen.
  block.alpha = 1;
  block.m_showAnim.play({ done });
}

/** What a chapter's box brought: rewards, prestige and morals. */
@fClass('TravelSummaryModule')
export class TravelSummaryModule extends CompPanelUIBase<TravelSummaryUIGui, Data> {
  override guiCls = TravelSummaryUIGui;
  override binderCls = TravelSummaryBinder;
}

@fClass('TravelSummaryBinder')
class TravelSummaryBinder extends FViewBinder<TravelSummaryModule> {
  private rewards: ItemListInfo[] = [];

  override initViews(): void {
    const { m_mlist } = this.guiComp;
    m_mlist.itemRenderer = (i, cell) => mitemUtil.setItemNameInfo(cell, this.rewards[i]!.itemId, this.rewards[i]!.num);
    m_mlist.setVirtual();
  }

  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_goBackBtn);
  }

  override update({ data: { traveId, rewardList, addProfile, addJust, just } }: Data): void {
    const { m_title, m_treasureDesc, m_level, m_exp, m_levelContentLabel } = this.guiComp;
    // Both bounds are inclusive, and the first matching row wins. With no match the title and text
    // stay empty.
    const band = Object.values(TravelCfg.getJustCfg() ?? {}).find(
      row => row.JusticeValMin <= just && just <= row.JusticeValMax,
    );
    // Sorts a copy, so the list in the opening data keeps its order.
    this.rewards = mcommonUtil.sortRewards([...rewardList]);
    m_title.text = '游历小结';
    m_treasureDesc.text = TravelCfg.getTravelSectionCfg()?.[TravelCfg.getTravelCfg(traveId)?.Section ?? 0]?.Des ?? '';
    m_level.title = UserInfoLogic.instance.getTitteTxt();
    m_level.m_upLab.text = changeText('声望', addProfile);
    m_exp.title = band?.Title ?? '';
    m_exp.m_upLab.text = changeText('道德', addJust);
    m_levelContentLabel.text = band?.Text ?? '';
    this.play();
  }

  /** The screen's own animation waits at its label while the two blocks appear. */
  private play(): void {
    const { m_level, m_exp, m_mlist, m_showAnim } = this.guiComp;
    // Returns both blocks to their hidden start, so a repeated update does not begin with blocks
    // left visible by the last run.
    for (const block of [m_exp, m_level]) {
      block.m_showAnim.stop();
      block.m_hideAnim.play();
      block.alpha = 0;
    }
    mlistEffectUtil.listToStartAndRemoveChildren(m_mlist);
    m_mlist.numItems = 0;
    // Set before play so that the label finds its hook. The level block appears first, its end
    // starts the other block, and the end of that one lets the main animation go on.
    m_showAnim.setHook('ind1', () => {
      m_showAnim.paused = true;
      reveal(m_level, () => reveal(m_exp, () => (m_showAnim.paused = false)));
    });
    // Clears a pause left over if an earlier run was cut short while waiting at the label.
    m_showAnim.paused = false;
    m_showAnim.play({ done: () => mlistEffectUtil.playItemListScaleAni(m_mlist, this.rewards.length) });
  }

  override onHide(): void {
    // An empty reward list skips the collect animation.
    if (this.rewards.length) muiUtil.showPropCollectAnimView({ list: this.rewards });
  }
}

/*
 * Presents a change of tier passed in as module data: it picks the page, the reward, the sound and
 * the light animation, then plays the result. Closing is switched off at the start and comes back
 * through a chain of callbacks, from the result animation to the reward list's animation. A break
 * in that chain would leave the panel without its click-away close.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { SoundId } from '#src/game/config/SoundConst';
import { MailCfg } from '#src/game/features/mail/MailCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { playThenIdle } from '#src/game/widgets/motion/playHeading';
import { CompCombatRankChangeGui } from '#src/gen/gui/Arena';
import { ArenaCfg } from '../ArenaCfg';

/**
 * Tells of a new tier and its season reward, or of the season's end and what came with the mail. It can be closed once the
 * reward has appeared.
 */
@fClass('CombatRankChangeModule')
export class CombatRankChangeModule extends CompPanelUIBase<
  CompCombatRankChangeGui,
  OpenData<'CombatRankChangeModule'>
> {
  override guiCls = CompCombatRankChangeGui;
  override binderCls = CombatRankChangeBinder;
  override defData: PanelOptions = { bgAlpha: 0.88, showChatBtn: false };
}

@fClass('CombatRankChangeBinder')
class CombatRankChangeBinder extends FViewBinder<CombatRankChangeModule> {
  /**
   * Read by the list's renderer, so it must be filled before the list is.
   */
  private rewards: ItemNum[] = [];

  override initViews(): void {
    const { m_rewardList } = this.guiComp;
    m_rewardList.itemRenderer = (i, cell) => {
      cell.visible = true;
      mitemUtil.setItemNameInfo(cell, this.rewards[i]!.itemId, this.rewards[i]!.num);
    };
    m_rewardList.setVirtual();
  }

  override update(): void {
    this.updateUI();
  }

  private updateUI(): void {
    const { m_state, m_curRank, m_nextRank, m_rewardList, m_resultAnim, m_light, m_closeTip } = this.guiComp;
    const { curRankId, nextRankId, isSeasonOver } = this.moduleData;
    // A season's end also lowers the tier, but it is not treated as a defeat, so it gets the
    // rising sound and light.
    const isDown = nextRankId < curRankId && !isSeasonOver;
    // Keeps the click-away close and its tip in step, so the tip shows just when closing works.
    const allowClosing = (flag: boolean) => void (this.module.defData.emptyClose = m_closeTip.visible = flag);
    allowClosing(false);
    m_state.selectedPage = isSeasonOver ? 'season' : isDown ? 'down' : 'up';
    m_curRank.title = String(curRankId);
    m_nextRank.title = String(nextRankId);
    // A season's end pays for the tier that was held: going from 8 to 5 shows the reward of 8.
    // Otherwise the new tier counts, so 5 to 6 shows that of 6.
    this.rewards = toItemNums(
      MailCfg.getMailCfg(ArenaCfg.getRankCfg(isSeasonOver ? curRankId : nextRankId)!.SeasonMialID)?.Item,
    );
    fillCentred(m_rewardList, this.rewards.length);
    // Starts empty; the list is filled after the result animation is done.
    m_rewardList.numItems = 0;
    AudioLogic.instance.playById(isDown ? SoundId.FIGHT_FAIL : SoundId.KNIGHT_LAYER_UP);
    playThenIdle(BundleName.Arena, isDown ? 'Ani/demoted' : 'Ani/promoted', m_light);
    m_resultAnim.play({
      done: () => mlistEffectUtil.playItemListScaleAni(m_rewardList, this.rewards.length, () => allowClosing(true)),
    });
  }
}

/*
 * Lets the player pay the score cost of the current draw type for one draw, and shows the rewards
 * it can give. Cost, texts and reward list come from the exchange config row of the type in the
 * opening data. The button goes through the bag's cost check: on success the exchange request is
 * sent and the panel hides, otherwise a message appears. The result is not handled here. The panel
 * redraws its numbers when followGoods calls back.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { TreasureDrawIntegrateUIGui } from '#src/gen/gui/TreasureEquip';
import { TreasureEquipCfg } from '../../TreasureEquipCfg';
import { EXCHANGE_TYPE } from '../../TreasureEquipConst';
import { mtreasureEquipProto } from '../../TreasureEquipProto';
import { TreasurePanelBase } from '../TreasurePanelBase';
import { scoreText } from './DrawExchanges';

/** Spends score on one draw. What it gives reaches the draw screen as the reply of a draw. */
@fClass('TreasureDrawIntegrateModule')
export class TreasureDrawIntegrateModule extends TreasurePanelBase<
  TreasureDrawIntegrateUIGui,
  OpenData<'TreasureDrawIntegrateModule'>
> {
  override guiCls = TreasureDrawIntegrateUIGui;
  override binderCls = TreasureDrawIntegrateBinder;
}

@fClass('TreasureDrawIntegrateBinder')
class TreasureDrawIntegrateBinder extends FViewBinder<TreasureDrawIntegrateModule> {
  /**
   * Looked up anew at each use, so a later opening with another draw type needs no reset. The type
   * must have a config row.
   */
  private get row(): Row<'treasure_draw_exchange'> {
    return TreasureEquipCfg.getDrawExchageCfg(this.moduleData.drawType)!;
  }

  override initViews(): void {
    const { m_listReward } = this.guiComp;
    m_listReward.itemRenderer = (i, cell) => {
      const [itemId, num] = this.row.ScoreShow[i]!;
      mitemUtil.updateItemInfo(cell, itemId, num, i, undefined, true);
    };
    m_listReward.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_recruitBtn.onClick(() => {
      const [itemId = 0, num = 0] = this.row.Cost;
      mbagUtil.costOrConvert({
        itemArray: [{ itemId, num }],
        isAgreed: true,
        // The request goes out before the panel hides, and the panel does not wait for the answer.
        // The SCORE type sets it apart from the claim for draws made, which uses the same message
        // with DRAW_COUNT.
        succCb: () => {
          mtreasureEquipProto.sendExchangeRewardReq(this.moduleData.drawType, EXCHANGE_TYPE.SCORE);
          this.module.hide();
        },
        failCb: () => mpopupUtil.toast(this.mLang.DRAW.SCORE_NOT_ENOUGH),
      });
    });
    // update takes no arguments and reads the row and the bag itself, so it serves the opening and
    // later changes of goods alike.
    followGoods(this, () => this.update());
  }

  override update(): void {
    const { m_centerNode, m_recruitBtn, m_integrateNum, m_labRecruit, m_imgCostIcon, m_listReward } = this.guiComp;
    const { Cost, ScoreText, ScoreShow } = this.row;
    // A cost that is missing a part counts as 0, so the panel still draws.
    const [itemId = 0, need = 0] = Cost;
    muiUtil.placeQuestion(m_centerNode, m_recruitBtn);
    const have = scoreText(BagLogic.instance.getItemNumById(itemId), need);
    // Just the owned amount is coloured and outlined: with 5 of 10 the 5 is red and /10 keeps the
    // label's own look.
    m_integrateNum.text = `<outline color=#000000 width=2>${have}</outline>/${need}`;
    m_labRecruit.text = ScoreText;
    mitemUtil.setItemIcon(itemId, m_imgCostIcon);
    // The renderer reads ScoreShow of the same row by index, so the count has to come from there
    // too.
    m_listReward.numItems = ScoreShow.length;
  }
}

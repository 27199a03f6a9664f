/*
 * Compares a meridian's present direction with the opposite one, shows the price of switching and
 * sends the request once the player agrees. The binder's update draws both sides from the hero's
 * record and the config. The cost is drawn by a method of its own, so it can be refreshed without
 * the rest. Agreeing goes through mbagUtil.pay, and the request is sent from its callback.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { KnightUIUtil } from '#src/game/features/knight/KnightUIUtil';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { type MeridiansCompReverseItemGui, MeridiansReBuildCfmGui } from '#src/gen/gui/Knight';
import { KnightMeridiansCfg } from '../../KnightMeridiansCfg';
import { KnightMeridiansLogic } from '../../KnightMeridiansLogic';
import { mknightMeridiansProto } from '../../KnightMeridiansProto';
import { type MeridianOfHero, mmeridiansConst } from '../../MeridiansConst';
import { bonusText, otherDir } from './bonusText';

/** Asks before a completed meridian's direction is switched. The meridians screen closes it on the reply. */
@fClass('MeridiansReBuildCfmModule')
export class MeridiansReBuildCfmModule extends CompPanelUIBase<
  MeridiansReBuildCfmGui,
  OpenData<'MeridiansReBuildCfmModule'>
> {
  override guiCls = MeridiansReBuildCfmGui;
  override binderCls = MeridiansReBuildCfmBinder;
}

@fClass('MeridiansReBuildCfmBinder')
class MeridiansReBuildCfmBinder extends FViewBinder<MeridiansReBuildCfmModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_btnNo);
    this.guiComp.m_btnYes.onClick(() => this.onClickYes());
    // Has the cost drawn again by itself; the two directions don't depend on the player's goods.
    followGoods(this, () => this.drawCost());
  }

  override update({ roleUId, meridiansId }: MeridianOfHero): void {
    const { m_compCur, m_compTo } = this.guiComp;
    const now = KnightMeridiansLogic.instance.getMeridiansDir(roleUId, meridiansId);
    // Both sides have the same layout, so one function fills them with differing directions.
    const draw = (view: MeridiansCompReverseItemGui, dir: number) => {
      view.m_lblType.text = mmeridiansConst.MERIDIANS_DIR_TEXT[dir]!;
      view.m_lblDesc.text = bonusText(meridiansId, dir);
    };
    draw(m_compCur, now);
    draw(m_compTo, otherDir(now));
    this.drawCost();
  }

  private drawCost(): void {
    const { meridiansId } = this.moduleData;
    // An empty cost becomes item 0 with amount 0, so that setKinghtCost receives numbers in that
    // case too.
    const [itemId = 0, num = 0] = KnightMeridiansCfg.getMeridiansCfgByMeridiansId(meridiansId)!.RebuildCost;
    KnightUIUtil.setKinghtCost(this.guiComp.m_cost, { itemId, num });
  }

  private onClickYes(): void {
    const { roleUId, meridiansId } = this.moduleData;
    // The request sits in the callback, so it is up to pay whether and when it is sent. The panel
    // is not hidden here, as sending is not yet success.
    mbagUtil.pay(KnightMeridiansCfg.getMeridiansCfgByMeridiansId(meridiansId)!.RebuildCost, () =>
      mknightMeridiansProto.meridiansReverseReq(roleUId, meridiansId),
    );
  }
}

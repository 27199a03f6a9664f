/*
 * Shows the senior side of a battle pass: one list of rewards that come at once, one of senior
 * rewards, and a buy button. The module class only names the view, binder and panel options, and
 * the binder fills the view from the data the panel was opened with. Afterwards the at-once list
 * alone is drawn anew from ActivityBattlePassLogic, on its update event or when followGoods calls
 * back.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { ActivityPanelBaseModule } from '#src/game/bases/ActivityBaseModule';
import { productOf, yuanOf } from '#src/game/bases/offerViews';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { followGoods } from '#src/game/features/bag/followGoods';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { ActivityBPSeniorUIGui } from '#src/gen/gui/Activity';
import { ActivityBattlePassLogic } from '../ActivityBattlePassLogic';
import { listCells } from './passCells';

/** Sells a track's senior rewards. */
@fClass('ActBPSeniorModule')
export class ActBPSeniorModule extends ActivityPanelBaseModule<ActivityBPSeniorUIGui, OpenData<'ActBPSeniorModule'>> {
  override guiCls = ActivityBPSeniorUIGui;
  override binderCls = ActBPSeniorBinder;
  override depLogic = ActivityLogic;
  override langKey = mactivityConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('ActBPSeniorBinder')
class ActBPSeniorBinder extends FViewBinder<ActBPSeniorModule> {
  /**
   * Looked up at each read by the recharge id, so the button's title and the order carry the same
   * amount.
   */
  private get yuan(): number {
    return yuanOf({ RechargeID: this.moduleData.rechargeId });
  }

  override addEvents(): void {
    this.guiComp.m_btnBuy.onClick(() => {
      // Both ids are read before the panel hides, which happens without waiting for the payment.
      const { id, rechargeId } = this.moduleData;
      ActivityLogic.instance.payOrder(id, rechargeId, this.yuan, productOf({ RechargeID: rechargeId }), true);
      this.module.hide();
    });
    this.listen(ActivityBattlePassLogic.instance, ActiviyEvent.ACTIVITY_BATTLE_PASS_UDATE, this.drawDue);
    followGoods(this, () => this.drawDue());
  }

  override update(): void {
    const { m_group, m_btnBuy, m_listSenior } = this.guiComp;
    muiUtil.placeQuestion(m_group, m_btnBuy);
    m_btnBuy.title = `${this.yuan}元购买`;
    this.drawAtOnce(this.moduleData.normalList);
    listCells(m_listSenior, this.moduleData.seniorList);
  }

  /** A new season begins with nothing to claim, also while this lies open. */
  private drawDue(): void {
    // The panel knows only its recharge id, so the track's key is searched by it. If no track
    // matches, the list stays as it was.
    const pass = ActivityBattlePassLogic.instance;
    const track = [...pass.getBattlePassBase()].find(([, row]) => row.RechargeID === this.moduleData.rechargeId);
    if (track) this.drawAtOnce(pass.getSeniorRewardList(track[0], false));
  }

  private drawAtOnce(rewards: OpenData<'ActBPSeniorModule'>['normalList']): void {
    this.guiComp.m_txtNone.visible = !rewards.length;
    listCells(this.guiComp.m_listNormal, rewards);
  }
}

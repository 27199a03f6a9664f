import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { ActivityPanelBaseModule } from '#src/game/bases/ActivityBaseModule';
import { productOf, yuanOf } from '#src/game/bases/offerViews';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { ActivityBPSeniorUIGui } from '#src/gen/gui/Activity';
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
  private get yuan(): number {
    return yuanOf({ RechargeID: this.moduleData.rechargeId });
  }

  override addEvents(): void {
    this.guiComp.m_btnBuy.onClick(() => {
      const { id, rechargeId } = this.moduleData;
      ActivityLogic.instance.payOrder(id, rechargeId, this.yuan, productOf({ RechargeID: rechargeId }), true);
      this.module.hide();
    });
  }

  override update(): void {
    const { m_btnBuy, m_listNormal, m_listSenior, m_txtNone } = this.guiComp;
    const { normalList, seniorList } = this.moduleData;
    m_btnBuy.title = `${this.yuan}元购买`;
    m_txtNone.visible = !normalList.length;
    listCells(m_listNormal, normalList);
    listCells(m_listSenior, seniorList);
  }
}

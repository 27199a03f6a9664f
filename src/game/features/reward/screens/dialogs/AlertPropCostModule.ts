/*
 * Asks the player to confirm a cost in items and lists each one with the number the player can
 * pay. The binder takes the message, the cost array and the two callbacks from the module's open
 * data. update() sets the text and sizes the list, and the row renderer reads the same array by
 * index. A goods change redraws only the rows. Both buttons end in answer(), which hides the panel
 * before it runs the callback.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { type AlertPropCostItemGui, AlertPropCostUIGui } from '#src/gen/gui/Common';
import { mcommonConst } from '#src/game/config/CommonConst';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { AlertLogic } from '#src/game/shell/alerts/AlertLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { TapRun } from '#src/game/shell/TapRun';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';

const COST_WIDTH = 166;
const { WHITE, LESS } = mcommonConst.PROP_NUM_COLOR;

/** Asks before items are spent, and shows how many of each the player has. */
@fClass('AlertPropCostModule')
export class AlertPropCostModule extends CompPanelUIBase<AlertPropCostUIGui, OpenData<'AlertPropCostModule'>> {
  override guiCls = AlertPropCostUIGui;
  override binderCls = AlertPropCostBinder;
  override depLogic = AlertLogic;
  override langKey = 'ALERT' as const;
  override defData: PanelOptions = { showChatBtn: false };
}

@fClass('AlertPropCostBinder')
class AlertPropCostBinder extends FViewBinder<AlertPropCostModule> {
  override initViews(): void {
    this.guiComp.m_listPropCost.itemRenderer = (i, row) => this._costItemItemRender(i, row);
  }

  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_cancelBtn, () => this.answer(this.moduleData.noFunc));
    this.guiComp.m_compBtn.onClick(() => this.answer(TapRun.instance.agreed(() => this.moduleData.yesFunc?.())));
    followGoods(this, () => this.guiComp.m_listPropCost.refresh());
  }

  override update(): void {
    muiUtil.placeQuestion(this.guiComp.m_centerNode, this.guiComp.m_compBtn);
    this.showAlertInfo();
  }

  private showAlertInfo(): void {
    const { m_lblContent, m_listPropCost: list, m_groupProp } = this.guiComp;
    const { msg, costPropArray } = this.moduleData;
    m_lblContent.text = msg;
    // The width follows the number of costs so that the row can be centred in the group. Three
    // costs give 3 × 166 = 498, and in a group 600 wide the list then starts 51 past the group's
    // left edge.
    list.width = COST_WIDTH * costPropArray.length;
    list.x = m_groupProp.x + (m_groupProp.width - list.width) / 2;
    list.numItems = costPropArray.length;
  }

  private _costItemItemRender(index: number, row: AlertPropCostItemGui): void {
    const { itemId, num } = this.moduleData.costPropArray[index]!;
    const owned = BagLogic.instance.getPayableNum(itemId);
    mitemUtil.setItemIcon(itemId, row.m_icon);
    // The text is given the payable count, not the cost. Owning exactly enough counts as enough: 5
    // owned for a cost of 5 is WHITE, 4 owned is LESS.
    row.m_content.text = mstring.replaceString(this.mLang.PROP_COST2, owned >= num ? WHITE : LESS, owned);
  }

  /** It closes first, because the answer may ask again here. */
  private answer(act: (() => void) | undefined): void {
    this.module.hide();
    act?.();
  }
}

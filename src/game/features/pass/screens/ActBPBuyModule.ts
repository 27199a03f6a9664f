/*
 * Asks the player to confirm buying score for a track, then pays and sends the request. The
 * amounts come ready from the opener in the module data; the request itself names only the track
 * type.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ActivityPanelBaseModule } from '#src/game/bases/ActivityBaseModule';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { ActivityBPBuyUIGui } from '#src/gen/gui/Activity';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { muiUtil } from '#src/game/shell/UIUtil';

/** Leaves room for the words and the ingot that the layout puts before the price. */
const INDENT = ' '.repeat(28);

/** Buys the score that is missing to the next level. */
@fClass('ActBPBuyModule')
export class ActBPBuyModule extends ActivityPanelBaseModule<ActivityBPBuyUIGui, OpenData<'ActBPBuyModule'>> {
  override guiCls = ActivityBPBuyUIGui;
  override binderCls = ActBPBuyBinder;
  override depLogic = ActivityLogic;
  override langKey = mactivityConst.LANG_KEY;
}

@fClass('ActBPBuyBinder')
class ActBPBuyBinder extends FViewBinder<ActBPBuyModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_btnCancel);
    this.guiComp.m_btnOk.onClick(() => {
      const { type, cost } = this.moduleData;
      // The price is a quotient and may be a fraction, while ingots are counted whole: 2.5 is
      // charged as 3.
      const itemArray = [{ itemId: ITEM_ID.INGOT, num: Math.ceil(cost) }];
      // The request is sent from the success callback, not directly on the click, so that paying
      // comes first.
      mbagUtil.costOrConvert({ itemArray, isAgreed: true, succCb: () => mactivityProto.reqWarOrderScoreBuy(type) });
      // Closes right away, without waiting for the callback or the server.
      this.module.hide();
    });
  }

  override update(): void {
    const { cost, score } = this.moduleData;
    muiUtil.placeQuestion(this.guiComp.m_group, this.guiComp.m_btnOk);
    this.guiComp.m_txtTip.text = `${INDENT}[color=#00FF00]${cost}[/color]元宝购买[color=#00FF00]${score}[/color]点战令经验？购买后可领取下一档战令奖励。`;
  }
}

/*
 * Shows what giving up the title costs and, after a confirmation, pays it and asks the server for
 * the reset. The panel does not close on the press but on the event that reports a changed title
 * level, so it stays open if the payment or the reset fails.
 */
import { fClass, FViewBinder } from '#src/framework';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { RoleTitleReSetUIGui } from '#src/gen/gui/Lobby';
import { FactionCfg } from '../../FactionCfg';
import { USER_INFO_EVENT } from '../../UserInfoEvent';
import { UserInfoLogic } from '../../UserInfoLogic';
import { muserInfoProto } from '../../UserInfoProto';
import { mbagUtil } from '#src/game/features/bag/BagUtil';

/**
 * Read when the panel is drawn and again at the confirmation, so the price paid is that of the
 * title held then. No row or no price gives an empty array.
 */
const resetCost = () => FactionCfg.getRoleTitlebyTitleLevel(muser.myData.attrInfo.title)?.ResetCost ?? [];

/** Gives up the title, for a price. An option on the world map opens it. */
@fClass('RoleTitleResetModule')
export class RoleTitleResetModule extends CompPanelUIBase<RoleTitleReSetUIGui> {
  override guiCls = RoleTitleReSetUIGui;
  override binderCls = RoleTitleResetBinder;
  override langKey = 'ROLE_TITLE' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('RoleTitleResetBinder')
class RoleTitleResetBinder extends FViewBinder<RoleTitleResetModule> {
  override addEvents(): void {
    this.guiComp.m_resetBtn.onClick(() =>
      mpopupUtil.alert({
        msg: this.mLang.TITLE_RESET_TIP,
        yes: '确认',
        no: '取消',
        // The request is passed on as the callback of the payment, not sent by the press itself.
        yesFunc: () => mbagUtil.pay(resetCost(), muserInfoProto.toRoleTitleResetReq),
      }),
    );
    this.listen(UserInfoLogic.instance, USER_INFO_EVENT.UPDATE_ROLE_TITLE_LEVEL, () => this.module.hide());
  }

  override update(): void {
    const { m_costItem } = this.guiComp;
    const [itemId, count] = resetCost();
    // An empty price leaves itemId undefined, which hides the cost.
    m_costItem.visible = !!itemId;
    if (itemId) mitemUtil.setItemInfo(m_costItem, itemId, count);
  }
}

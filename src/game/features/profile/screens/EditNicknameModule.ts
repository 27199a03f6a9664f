/*
 * Runs a rename panel in which the player types a name and pays a configured cost for it. Each
 * update empties the input and draws the price, and the confirm button strips the text and hands
 * the name request to the payment call as a callback. The price shown and the price charged come
 * from the same helper, so they agree as long as the configuration does not change in between.
 */
import { fClass, FViewBinder } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mloginProto } from '#src/game/features/login/LoginProto';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { EditNicknameUIGui } from '#src/gen/gui/Lobby';
import { mbagUtil } from '#src/game/features/bag/BagUtil';

/**
 * Without a configured cost this is an empty array, which the panel draws as item 0 with count 0.
 */
const renameCost = (): number[] => CommonCfg.getGlobalNumbers(GLOBAL_ID.RE_NAME_COST)[0] ?? [];

/** Asks for a new name. The server judges it, and its reply closes the panel. */
@fClass('EditNicknameModule')
export class EditNicknameModule extends CompPanelUIBase<EditNicknameUIGui> {
  override guiCls = EditNicknameUIGui;
  override binderCls = EditNicknameBinder;
}

@fClass('EditNicknameBinder')
class EditNicknameBinder extends FViewBinder<EditNicknameModule> {
  override addEvents(): void {
    const { m_btnCancle, m_btnSure, m_imputName } = this.guiComp;
    this.module.leaveBy(m_btnCancle);
    m_btnSure.onClick(() => {
      // Drops every ordinary space, inner ones too: "a b" becomes "ab", and a name of spaces alone
      // becomes empty and gets the toast.
      const name = m_imputName.text.replaceAll(' ', '');
      if (name) mbagUtil.pay(renameCost(), () => mloginProto.playerNameReq(name), '改个名号');
      else mpopupUtil.toast('请先编辑您的新名字');
    });
  }

  override update(): void {
    const { m_imputName, m_nameCost } = this.guiComp;
    const [itemId = 0, count = 0] = renameCost();
    m_imputName.text = '';
    m_nameCost.m_costNums.text = String(count);
    mitemUtil.setItemIcon(itemId, m_nameCost.m_costIcon);
  }
}

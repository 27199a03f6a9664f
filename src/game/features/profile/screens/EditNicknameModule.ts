import { fClass, FViewBinder } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mloginProto } from '#src/game/features/login/LoginProto';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { EditNicknameUIGui } from '#src/gen/gui/Lobby';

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
    m_btnCancle.onClick(() => {
      m_imputName.text = '';
      this.module.hide();
    });
    m_btnSure.onClick(() => {
      const name = m_imputName.text.replaceAll(' ', '');
      if (name) mloginProto.playerNameReq(name);
      else mpopupUtil.toast('请先编辑您的新名字');
    });
  }

  override update(): void {
    const { m_imputName, m_nameCost } = this.guiComp;
    const [itemId, count = ''] = String(CommonCfg.getGlobalId(GLOBAL_ID.RE_NAME_COST)?.Value[0]).split('_');
    m_imputName.text = '';
    m_nameCost.m_costNums.text = count;
    showIcon(ItemCfg.getItemCfgById(Number(itemId))?.ItemIcon, m_nameCost.m_costIcon);
  }
}

/*
 * Lets the player type a name for the preset given by the module's fid and sends it off. The
 * binder fills the field from the stored preset, checks the trimmed text on confirmation, then
 * sends the request and hides the panel.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { KnightFEditNameUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';
import { KnightFormationLogic } from '../../KnightFormationLogic';
import { mknightProto } from '../../KnightProto';

/** Names a preset line-up. */
@fClass('KnightFEditNameModule')
export class KnightFEditNameModule extends CompPanelUIBase<KnightFEditNameUIGui, OpenData<'KnightFEditNameModule'>> {
  override guiCls = KnightFEditNameUIGui;
  override binderCls = KnightFEditNameBinder;
  override langKey = 'KNIGHT' as const;
}

@fClass('KnightFEditNameBinder')
class KnightFEditNameBinder extends FViewBinder<KnightFEditNameModule> {
  /**
   * Looked up again on each read, so rename sends the places stored at the moment of the click.
   */
  private get preset() {
    return KnightFormationLogic.instance.getBattleFormationByFid(this.moduleData.fid);
  }

  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_btnCancle);
    this.guiComp.m_btnSure.onClick(() => this.rename());
  }

  override update(): void {
    this.guiComp.m_imputName.text = this.preset?.name ?? '';
  }

  private rename(): void {
    const name = this.guiComp.m_imputName.text.trim();
    const { NO_NAME_TIP, NAME_LEN_TIP } = this.mLang.FORMATION;
    // Blanks are trimmed beforehand, so a name of spaces alone counts as none.
    if (!name) return mpopupUtil.toast(NO_NAME_TIP);
    if (name.length > mknightConst.FORMATION_NAME_MAX) return mpopupUtil.toast(NAME_LEN_TIP);
    // The request carries name and places together, so the stored places go back with the new
    // name; a preset not found sends an empty list.
    mknightProto.setFormationReq({ fid: this.moduleData.fid, name, posMap: this.preset?.posMap ?? [] });
    this.module.hide();
  }
}

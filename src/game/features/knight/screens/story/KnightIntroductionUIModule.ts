/*
 * Presents one hero with name and animation and hands over to the biography. The hero comes from
 * moduleData, which beforeShow reads to fill the view and the button's click reads again to pass
 * the same roleId on before this panel hides.
 */
import { fClass, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { KnightIntroductionUIGui } from '#src/gen/gui/Knight';
import { RoleCfg } from '../../RoleCfg';

/** A hero's picture, and the way to the biography. */
@fClass('KnightIntroductionUIModule')
export class KnightIntroductionUIModule extends CompPanelUIBase<
  KnightIntroductionUIGui,
  OpenData<'KnightIntroductionUIModule'>
> {
  override guiCls = KnightIntroductionUIGui;
  override defData: PanelOptions = { showBack: true, bgAlpha: 0.9 };

  protected override addEvents(): void {
    this.guiComp.m_watchBtn.onClick(() => {
      mmodule.showGuiModule(ModuleName.KnightBiographyModule, { roleId: this.moduleData.roleId });
      this.hide();
    });
  }

  protected override beforeShow(): void {
    super.beforeShow();
    const { m_knightName, m_role, m_watchBtn } = this.guiComp;
    const { roleId } = this.moduleData;
    m_knightName.text = RoleCfg.getRoleCfg(roleId)?.RoleName ?? '';
    mroleUtil.setRoleAni(m_role.m_3dIcon, roleId, 'RoleStory', this, true);
    // The dot shows that a handbook reward waits for this hero. It is set when the panel is about
    // to show; the claim itself is sent by the biography that the button opens.
    m_watchBtn.setRed(muser.myData.hasRoleHBRewCanGet(roleId));
  }
}

/*
 * Shows the level-up popup: the old and the new level, with the privileges and the gift of the new
 * one. It takes both levels from `VipLogic` each time it updates, so the new level has to be
 * stored before the popup opens.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { playHeading } from '#src/game/widgets/motion/playHeading';
import { SupremeVipTipsUIGui } from '#src/gen/gui/SupremeVip';
import { VipLogic } from '../VipLogic';
import { levelName, listGift, listPrivileges } from './levelRows';

/** Celebrates a new VIP level. */
@fClass('VipTipsModule')
export class VipTipsModule extends CompPanelUIBase<SupremeVipTipsUIGui> {
  override guiCls = SupremeVipTipsUIGui;
  override binderCls = VipTipsBinder;
  override depLogic = VipLogic;
  override soundId = SoundId.PUB_SUCC;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('VipTipsBinder')
class VipTipsBinder extends FViewBinder<VipTipsModule> {
  override initViews(): void {
    this.guiComp.m_list.setVirtual();
    this.guiComp.m_list2.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_CompBtn.onClick(() => {
      mmodule.showGuiModule(ModuleName.VipMainModule);
      this.module.hide();
    });
  }

  override update(): void {
    const { m_guizu1, m_guizu2, m_list, m_list2, m_aniNode, m_titleIcon } = this.guiComp;
    // After two rises in one fight, from 0 to 1 and then from 1 to 3, this reads 1 and 3, as only
    // the last change is kept.
    const { oldVip, vipLevel } = VipLogic.instance;
    m_guizu1.text = levelName(oldVip);
    m_guizu2.text = levelName(vipLevel);
    // Without a colour, the rows keep the text colour they have.
    listPrivileges(m_list, vipLevel);
    listGift(m_list2, vipLevel);
    playHeading(m_aniNode, m_titleIcon);
  }
}

/*
 * Two notices that lead to the contest's main screen, both through `openContest`. The invitation
 * lists rewards that its binder takes from `PeakLogic` at creation. The look back draws its
 * winners from the data it was opened with, and also listens to `UserInfoLogic` in order to show a
 * hero's details when they arrive.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { muserInfoEvent } from '#src/game/features/profile/UserInfoEvent';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { PeakCurrentNoticeUIGui, PeakPreviousNoticeUIGui } from '#src/gen/gui/Peak';
import { PeakLogic } from '../PeakLogic';
import { fillPodium } from './podium';
import { muserInfoUIUtil } from '#src/game/features/profile/UserInfoUIUtil';

/**
 * Asks only for `hide`, so either notice can pass itself. The notice is hidden before the main
 * screen is requested.
 */
function openContest(notice: Pick<CompPanelUIBase, 'hide'>): void {
  notice.hide();
  mmodule.showGuiModule(ModuleName.PeakMainModule);
}

/** The invitation to tonight's contest. */
@fClass('PeakCurrentNoticeModule')
export class PeakCurrentNoticeModule extends CompPanelUIBase<PeakCurrentNoticeUIGui> {
  override guiCls = PeakCurrentNoticeUIGui;
  override binderCls = PeakCurrentNoticeBinder;
  override depLogic = PeakLogic;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('PeakCurrentNoticeBinder')
class PeakCurrentNoticeBinder extends FViewBinder<PeakCurrentNoticeModule> {
  /**
   * Read once for each binder. The renderer and the count use this same array, which keeps every
   * index from the list in range.
   */
  private readonly rewards = PeakLogic.instance.getDropRewards();

  override initViews(): void {
    const { m_list, m_btnGoto } = this.guiComp;
    m_list.itemRenderer = (i, cell) => mitemUtil.setItemInfo(cell, this.rewards[i]!, 0, false, true);
    m_list.setVirtual();
    m_btnGoto.onClick(() => openContest(this.module));
  }

  override update(): void {
    // The count is set here, after `initViews` has installed the renderer that it sets to work.
    this.guiComp.m_list.numItems = this.rewards.length;
  }
}

/** The last contest's best three, each with their strongest hero. */
@fClass('PeakPreviousNoticeModule')
export class PeakPreviousNoticeModule extends CompPanelUIBase<
  PeakPreviousNoticeUIGui,
  OpenData<'PeakPreviousNoticeModule'>
> {
  override guiCls = PeakPreviousNoticeUIGui;
  override binderCls = PeakPreviousNoticeBinder;
  override depLogic = PeakLogic;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('PeakPreviousNoticeBinder')
class PeakPreviousNoticeBinder extends FViewBinder<PeakPreviousNoticeModule> {
  override addEvents(): void {
    this.guiComp.m_btnGoto.onClick(() => openContest(this.module));
    // The details come as an event and not as a return value, so they are shown from this
    // listener, with this module as the host.
    this.listen(UserInfoLogic.instance, muserInfoEvent.GET_USER_ROLE_INFO, info =>
      muserInfoUIUtil.showHero(this.module, info),
    );
  }

  /**
   * Data without `playerInfos` counts as no winners: `fillPodium` hides all three places. With one
   * winner, only the first is drawn.
   */
  override update({ playerInfos = [] }: OpenData<'PeakPreviousNoticeModule'>): void {
    fillPodium(this.guiComp, playerInfos, ({ m_lblName, m_knight }, { name, maxPowerRole }) => {
      m_lblName.text = name;
      mroleUtil.setRoleAni(m_knight.m_role.m_3dIcon, maxPowerRole, 'PeakBody', this.module, false, null, true);
    });
  }
}

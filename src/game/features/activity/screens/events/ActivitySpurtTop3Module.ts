/*
 * Shows the first three of a sprint's ranking with figure, name and title, and a button that leads
 * to the sprint's own screen. The ranking comes packed in the data the panel was opened with, and
 * RankLogic unpacks it place by place. ACTIVITY_SPURT_UPDATE redraws the same data, so what it can
 * change is the wording that depends on whether the sprint is over.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpersonalUtil, showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { type ActivitySpurtTop3ItemGui, ActivitySpurtTop3UIGui } from '#src/gen/gui/Activity';
import { mactivityConst } from '../../ActivityConst';
import { ActivityLogic } from '../../ActivityLogic';
import { ActiviyEvent } from '../../ActiviyEvent';
import { ActSpurtLogic } from '../../ActSpurtLogic';

const { HONORARY_TITILE, IMAGE } = UserInfoConst.PersonalSetType;
const FIGURE_SCALE = 0.38;

/** The three leaders of a sprint. */
@fClass('ActivitySpurtTop3Module')
export class ActivitySpurtTop3Module extends CompPanelUIBase<
  ActivitySpurtTop3UIGui,
  OpenData<'ActivitySpurtTop3Module'>
> {
  override guiCls = ActivitySpurtTop3UIGui;
  override binderCls = ActivitySpurtTop3Binder;
  override depLogic = ActivityLogic;
  override defData: PanelOptions = { showLobbyTop: true, notShowHead: true, emptyClose: true };
}

@fClass('ActivitySpurtTop3Binder')
class ActivitySpurtTop3Binder extends FViewBinder<ActivitySpurtTop3Module> {
  override addEvents(): void {
    // The panel closes itself before the sprint's screen opens, and passes on the SprintID so that
    // the screen knows which sprint is meant.
    this.guiComp.m_btnLook.onClick(() => {
      this.module.hide();
      mmodule.showGuiModule(ModuleName.ActivitySpurtModule, {
        activityInfo: ActivityLogic.instance.getActivityInfoByBusinessId(mactivityConst.ACTIVITY_TYPE.ACTIVITY_1801),
        jump: true,
        spurtId: this.moduleData.cfg.SprintID,
      });
    });
    this.listen(ActSpurtLogic.instance, ActiviyEvent.ACTIVITY_SPURT_UPDATE, this.updateView);
  }

  override update(): void {
    this.updateView();
  }

  private updateView(): void {
    const { m_txtTitle, m_lblRankName, m_winnerName, m_role0, m_role1, m_role2 } = this.guiComp;
    const { Name, SprintID } = this.moduleData.cfg;
    // Only the first 冲 is dropped, so a sprint named 冲级 is headed 级 前三名. The line below uses the
    // full name.
    m_txtTitle.text = `${Name.replace('冲', '')} 前三名`;
    m_lblRankName.text = Name + (ActSpurtLogic.instance.spurtIsOver(SprintID) ? '中获得第一名' : '中暂列第一名');
    // Emptied before the slots are drawn, because drawLeader writes it only for index 0 and only
    // on its last step. Otherwise a redraw could keep an earlier name.
    m_winnerName.text = '';
    [m_role0, m_role1, m_role2].forEach((slot, i) => this.drawLeader(i, slot));
  }

  private drawLeader(index: number, slot: ActivitySpurtTop3ItemGui): void {
    const { rankId, rank3Info } = this.moduleData;
    const packed = rank3Info[index];
    // With fewer than three leaders, packed is undefined for the remaining places, so info is
    // falsy and the slot is hidden.
    const info = packed && RankLogic.instance.decodeInfoByRankId(rankId, packed)?.info;
    slot.visible = !!info;
    if (!info) return;
    const look = info.personal?.[IMAGE];
    slot.m_playerName.text = info.name;
    // The 0 is a default that the player's own settings override, as they are spread after it. If
    // personal is undefined the spread adds nothing and the 0 remains.
    mplayerUtil.setPlayerHonoTitle(slot.m_honoraryTitle, { [HONORARY_TITILE]: 0, ...info.personal });
    // Name and title stay visible for a leader without an image; just the figure and the place
    // icon are hidden.
    slot.m_spineRole.visible = slot.m_iconRankIdx.visible = !!look;
    if (!look) return;
    mpersonalUtil.setComImageById(look, slot.m_spineRole.m_3dIcon, null, FIGURE_SCALE);
    // Icons count from 1, slots from 0: the leader at index 0 gets T_icon_ranking1.
    showIcon(`T_icon_ranking${index + 1}`, slot.m_iconRankIdx);
    if (index === 0) this.guiComp.m_winnerName.text = info.name;
  }
}

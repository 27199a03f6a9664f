/*
 * Shows the heroes of a shared draw on the recruit result layout, for looking only. When the
 * screen is set up, the controls for drawing are hidden and the layout's own tip is kept. Each
 * update stores the hero ids and redraws all the cards from them, and a tapped card finds its hero
 * by index in the same array, so the cards and the taps stay in step.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { type RecruitItemGui, RecruitResultGui } from '#src/gen/gui/Recruit';
import { drawTurnedCard } from '#src/game/bases/heroes/recruitCard';
import { ModuleName } from '#src/game/config/ModuleName';
import { RecruitCfg } from '#src/game/features/recruit/RecruitCfg';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';

const CARDS = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9] as const;

/** The ten heroes that another player drew. */
@fClass('ShareRecruitResultModule')
export class ShareRecruitResultModule extends CompFullUIBase<RecruitResultGui, OpenData<'ShareRecruitResultModule'>> {
  override guiCls = RecruitResultGui;
  override binderCls = ShareRecruitResultBinder;
  override defData = { showBack: true, noShowAni: true, noHideAni: true };
}

@fClass('ShareRecruitResultBinder')
class ShareRecruitResultBinder extends FViewBinder<ShareRecruitResultModule> {
  private dataArray: readonly number[] = [];
  /** The layout's own line, for a luck that no row covers. */
  private plainTip = '';

  override initViews(): void {
    const gui = this.guiComp;
    const drawing = [
      gui.m_once1,
      gui.m_tenBtn,
      gui.m_iconBg,
      gui.m_tenIcon,
      gui.m_tenMaxLabel,
      gui.m_tenLabel,
      gui.m_quickBtn,
      gui.m_turnTip,
    ];
    for (const part of [...drawing, gui.m_titleLabel, gui.m_recruitTipLabel, gui.m_chatBtnBg, gui.m_sendChatBtn])
      part.visible = false;
    // Read here because the first update writes over the label.
    this.plainTip = gui.m_tipLabel.text;
  }

  override addEvents(): void {
    for (const i of CARDS) this.guiComp[`m_ten${i}`].onClick(() => this.showRoleModule(i));
  }

  override update({ roleList, oValue }: OpenData<'ShareRecruitResultModule'>): void {
    this.dataArray = roleList;
    for (const i of CARDS) this.showCard(i, this.guiComp[`m_ten${i}`]);
    this.guiComp.m_tipLabel.text = RecruitCfg.getLuckText(oValue) ?? this.plainTip;
  }

  private showCard(index: number, card: RecruitItemGui): void {
    const roleId = this.dataArray[index];
    // A draw may hold fewer than ten heroes. With three ids, cards 3 to 9 read undefined and are
    // hidden, which also clears cards left from a longer draw.
    card.visible = !!roleId;
    if (roleId) drawTurnedCard(card, roleId);
  }

  private showRoleModule(index: number): void {
    // The `!` holds because showCard hides a card that has no id.
    mmodule.showGuiModule(ModuleName.RecruitRoleModule, { roleId: this.dataArray[index]!, preview: true });
  }
}

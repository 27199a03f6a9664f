/*
 * Asks which qualities to put into the furnace at once and hands the answer to the callback from
 * the open data. Clicks on rows flip entries in the ticks, and confirm passes the ticks on. If
 * yellow is among them, a warning comes in between, unless the player has silenced it today.
 */
import { fClass, FViewBinder, mtime, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { KnightSoulJadeSmeltSelectUIGui } from '#src/gen/gui/Knight';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';

const { QUALITY, QUALITY_COLOR, QULITY_NAME } = mcommonConst;
/**
 * The row index picks the quality, both in the renderer and in the click handler, so this order is
 * the order on screen.
 */
const QUALITIES = [QUALITY.BLUE, QUALITY.PURPLE, QUALITY.YELLOW];
/** When the player last silenced the question about yellow jades, or 0. */
const SILENCED_KEY = 'soulJadeSmeltTip';

/** Which qualities go into the furnace at once. */
@fClass('SoulJadeSmeltSelectModule')
export class SoulJadeSmeltSelectModule extends CompPanelUIBase<
  KnightSoulJadeSmeltSelectUIGui,
  OpenData<'SoulJadeSmeltSelectModule'>
> {
  override guiCls = KnightSoulJadeSmeltSelectUIGui;
  override binderCls = SoulJadeSmeltSelectBinder;
  override depLogic = KnightSoulJadeLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SoulJadeSmeltSelectBinder')
class SoulJadeSmeltSelectBinder extends FViewBinder<SoulJadeSmeltSelectModule> {
  private ticks: Record<number, boolean> = {};

  override initViews(): void {
    this.guiComp.m_listBtnType.itemRenderer = (i, { m_loaderIcon, m_lblName, m_check }) => {
      const quality = QUALITIES[i]!;
      showIcon(mknightConst.KNIGHT_QUELITY_ICON[quality], m_loaderIcon);
      m_lblName.text = QULITY_NAME[quality]!;
      m_lblName.color = QUALITY_COLOR[quality]!;
      m_check.selected = !!this.ticks[quality];
    };
  }

  override addEvents(): void {
    const { m_listBtnType, m_btnNo, m_btnYes } = this.guiComp;
    m_listBtnType.onClickItem(i => {
      // A quality that has no entry yet counts as unticked, so its first click ticks it.
      this.ticks[QUALITIES[i]!] = !this.ticks[QUALITIES[i]!];
      m_listBtnType.refresh(i);
    });
    this.module.leaveBy(m_btnNo);
    m_btnYes.onClick(() => this.confirm());
  }

  override update(): void {
    // Each update starts again from blue alone, so ticks from an earlier opening don't carry over.
    // The rows read this, so it comes before the count.
    this.ticks = { [QUALITY.BLUE]: true };
    this.guiComp.m_listBtnType.numItems = QUALITIES.length;
  }

  private confirm(): void {
    const { ticks } = this;
    // Callback and ticks are taken before the panel hides, because the alert may call back after
    // it has closed.
    const { selectCallback } = this.moduleData;
    const store = muser.myData.localStorage;
    this.module.hide();
    // A missing store or entry reads as 0, a time on another day, so the question appears. A time
    // saved earlier today skips it, and a selection without yellow never asks.
    if (!ticks[QUALITY.YELLOW] || !mtime.isDiffDayNow(Number(store?.getItem(SILENCED_KEY) ?? 0)))
      return selectCallback(ticks);
    mpopupUtil.alert({
      msg: this.mLang.SOUL_JADE.SMELT_TIP_ALERT,
      txtAlign: 'center',
      // Only yes passes the ticks on; after a no the furnace selection stays as it was.
      yesFunc: () => selectCallback(ticks),
      isCheckDayTip: false,
      // A ticked box saves the present time, which silences the question until the day changes. An
      // unticked one saves 0, so it comes up again.
      checkCallBack: isTicked => store?.setItem(SILENCED_KEY, isTicked ? mtime.getTime() : 0),
    });
  }
}

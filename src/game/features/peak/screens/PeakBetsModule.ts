/*
 * Lets the player back one side of a match with one of several stakes, and sends the cheer. The
 * controllers m_bet and m_dir hold the choice, and a change to either runs updateBetUI, which
 * works out the reward and whether confirming makes sense. Confirming goes through costOrConvert,
 * whose success callback sends the request; the success event for the same match then hides the
 * panel.
 */
import { fClass, FViewBinder, mlang, mstring, mtrace, type OpenData } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PeakBetsUIGui } from '#src/gen/gui/Peak';
import { UI_EVENT } from '#src/uikit';
import { PeakCfg } from '../PeakCfg';
import { mpeakConst } from '../PeakConst';
import { mpeakEvent } from '../PeakEvent';
import { PeakLogic } from '../PeakLogic';
import { mpeakProto } from '../PeakProto';

const { BETS_ITEM_ID, BETS_MUL, BETS_NUM, BETS_TYPE } = mpeakConst;
/** The page of `bet` for the free cheer; page 0 is no stake. */
const FREE_PAGE = 1;

/** Chooses a side and a stake for one match. */
@fClass('PeakBetsModule')
export class PeakBetsModule extends CompPanelUIBase<PeakBetsUIGui, OpenData<'PeakBetsModule'>> {
  override guiCls = PeakBetsUIGui;
  override binderCls = PeakBetsBinder;
  override langKey = mpeakConst.LANG_KEY;
  override defData: PanelOptions = { showChatBtn: false, emptyClose: true };

  protected override addLogicEvents(): void {
    // On a slow line the player may have gone on to another match.
    this.listen(PeakLogic.instance, mpeakEvent.PEAK_BETS_SUCCESS, ({ battleId }) => {
      if (battleId === this.moduleData.data.battleId) this.hide();
    });
  }
}

@fClass('PeakBetsBinder')
class PeakBetsBinder extends FViewBinder<PeakBetsModule> {
  /** Even the right side would bring no more than was staked. */
  private bringsNothing = false;

  /**
   * Pages count from 1 and grades from 0, so page 3 reads grade 2. Page 0 and a page past the last
   * grade find nothing and give 0.
   */
  private stakeOf(page: number): number {
    return PeakLogic.instance.getBetGrades()[page - 1] ?? 0;
  }

  override initViews(): void {
    for (let page = 1; page <= BETS_NUM; page++) {
      const button = this.guiComp[`m_item_${page}` as 'm_item_1'];
      button.title = String(this.stakeOf(page) || mlang.text('COMMON').FREE);
      button.icon = `ui://${PkgBundleName.Icon}/${BETS_ITEM_ID}`;
    }
  }

  override addEvents(): void {
    const { m_bet, m_dir, m_btnCancel, m_btnConfirm } = this.guiComp;
    m_bet.on(UI_EVENT.STATUS_CHANGED, this.updateBetUI, this);
    m_dir.on(UI_EVENT.STATUS_CHANGED, this.onDirChanged, this);
    this.module.leaveBy(m_btnCancel);
    m_btnConfirm.onClick(() => this.onClickConfirm());
    followGoods(this, this.onUpdateIngot);
  }

  override update({ data, betsType }: OpenData<'PeakBetsModule'>): void {
    const { m_bet, m_dir, m_detail } = this.guiComp;
    const schedule = PeakLogic.instance.getDetailInfo(data.groupId, data.scheduleId);
    // The panel opens on the free cheer, and on the side whose button was tapped.
    m_bet.selectedIndex = FREE_PAGE;
    m_dir.selectedIndex = betsType;
    if (schedule) m_detail.updateUI(data, schedule);
    this.onUpdateIngot();
    // Has to come after m_detail.updateUI, which sets m_betType to the side already backed or to
    // 'none'; the chosen side must replace that. Calling it here also draws the reward when the
    // two assignments above changed no page.
    this.onDirChanged();
  }

  private onUpdateIngot(): void {
    this.guiComp.m_curr_num.text = mstring.numFormat(BagLogic.instance.getPayableNum(ITEM_ID.INGOT));
  }

  private onDirChanged(): void {
    this.updateDirUI();
    this.updateBetUI();
  }

  private updateDirUI(): void {
    const { m_detail, m_dir } = this.guiComp;
    m_detail.m_betType.selectedPage = m_dir.selectedIndex === BETS_TYPE.ATK ? 'atk' : 'def';
  }

  private updateBetUI(): void {
    const { m_bet, m_dir, m_reward_num, m_check_num, m_btnConfirm } = this.guiComp;
    const page = m_bet.selectedIndex;
    if (page < FREE_PAGE) return;
    const { attacking, defending, scheduleId } = this.moduleData.data;
    const side = m_dir.selectedIndex === BETS_TYPE.ATK ? attacking : defending;
    const stake = this.stakeOf(page);
    // A grade of 0 counts as free on whichever page it stands.
    const isFree = page === FREE_PAGE || !stake;
    // A free cheer brings the fixed amount of its stage. A paid one brings stake times cheerRate,
    // counted in parts of BETS_MUL and rounded down: if BETS_MUL were 10000, a rate of 15000 on a
    // stake of 30 would bring 45.
    const reward = isFree
      ? (PeakCfg.getRaceAdvanceCfgById(scheduleId)?.FreeStakeReward ?? 0)
      : Math.floor(((side?.cheerRate ?? 0) * stake) / BETS_MUL);
    if (!isFree) mtrace.log(`## betchanged: ${page}, value: ${reward}`);
    m_check_num.text = String(stake || mlang.text('COMMON').FREE);
    m_reward_num.text = String(reward);
    // Breaking even is not enough: a stake of 100 that would bring 100 greys the button. With a
    // stake of 0, a reward of 1 will do.
    m_btnConfirm.grayed = this.bringsNothing = reward <= stake;
  }

  private onClickConfirm(): void {
    const { m_bet, m_dir } = this.guiComp;
    if (m_bet.selectedIndex < FREE_PAGE) return;
    if (this.bringsNothing) return mpopupUtil.toast(this.mLang.NO_GAIN);
    const { groupId, scheduleId, battleId } = this.moduleData.data;
    const placeBet = this.stakeOf(m_bet.selectedIndex);
    // The page index itself is sent as the orientation, so the pages of m_dir must stand in line
    // with the BETS_TYPE values.
    const orientation = m_dir.selectedIndex;
    mtrace.log(`## 下注: ${placeBet}`);
    mbagUtil.costOrConvert({
      itemArray: [{ itemId: BETS_ITEM_ID, num: placeBet }],
      what: '助威',
      // The side and the stake were read into constants before the cost was settled, so a change
      // of page in the meantime does not alter what is sent.
      succCb: () => mpeakProto.getPeakBetsReq({ groupId, scheduleId, battleId, orientation, placeBet }),
    });
  }
}

/*
 * Draws the fund screen: a tab for each type of fund, and the steps of the chosen type with their
 * claim buttons. Opening, changing tab and news from the server all pass through updateCfg, which
 * reads the funds again, settles the type, sorts the steps and fills both lists. The renderers
 * read `funds` and `steps` by index, so these are assigned before the lists get their lengths.
 * Claiming and buying only send requests, and ACTIVITY_FUNDINFO_UPDATE brings the result to the
 * screen.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { type ActivityFundItemGui, ActivityFundUIGui, type ActivityTabBtnGui } from '#src/gen/gui/Activity';
import type { ActivityInfo, FundInfo } from '#src/gen/messages';
import { ActivityCfg } from '../ActivityCfg';
import { FUND_STATE, mactivityConst } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { ActiviyEvent } from '../ActiviyEvent';
import { fundRows, fundStates } from '../OfferRecords';
import { ActivityBaseModule, WITH_TOP_BAR } from '#src/game/bases/ActivityBaseModule';
import {
  activityOf,
  iconUrl,
  productOf,
  showDailyBox,
  showPicture,
  yuanOf,
  yuanText,
} from '#src/game/bases/offerViews';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { setRed } from '#src/game/widgets/setRed';
import { sideBySide } from '#src/game/widgets/sideBySide';
import { yesNo } from '#src/game/widgets/yesNo';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';

const { AHEAD, DUE, CLAIMED } = FUND_STATE;
/**
 * The position in this array is the rank in the list: due 0, ahead 1, claimed 2.
 */
const STEP_ORDER: readonly number[] = [DUE, AHEAD, CLAIMED];

type Step = Row<'fund_config'>;

/** A type of fund in its present batch. */
interface Fund {
  type: number;
  red: boolean;
  steps: Step[];
  /**
   * Undefined when the player's record has no entry for this type.
   */
  info: FundInfo | undefined;
  /**
   * Judged by the first step alone, whose FundId must be in the record's unlockIdList.
   */
  isUnlocked: boolean;
  /**
   * One step's id in buyState is enough, whichever step it is.
   */
  isBought: boolean;
}

function readFunds(): Fund[] {
  const record = ActivityLogic.instance.offers.getFundInfo();
  return ActivityLogic.instance.offers.onCheakRedFundType().map(({ type, red, batch }) => {
    const steps = fundRows(type, batch);
    const info = record?.infoList.find(one => one.type === type);
    const isUnlocked = !!record?.unlockIdList.includes(steps[0]?.FundId ?? 0);
    return {
      type,
      red,
      steps,
      info,
      isUnlocked,
      isBought: steps.some(({ FundId }) => info?.buyState.includes(FundId)),
    };
  });
}

/** What can be claimed comes first, what has been claimed last. */
function onAttributeSort({ steps, info }: Fund): Step[] {
  // Sorts a copy, because sort works in place and typeList relies on the first of `fund.steps` in
  // its table order. Without a record the order is by FundId.
  if (!info) return [...steps].sort((a, b) => a.FundId - b.FundId);
  const states = fundStates(info);
  // With steps 1, 2 and 3 ahead, due and claimed, the ranks are 1, 0 and 2, so the list reads 2,
  // 1, 3. A step with no known state counts as claimed and goes last; equal ranks keep their
  // former order.
  const place = ({ FundId }: Step) => STEP_ORDER.indexOf(states[FundId] ?? CLAIMED);
  return [...steps].sort((a, b) => place(a) - place(b));
}

/** Funds: bought once, paid out step by step. */
@fClass('ActivityFundModule')
export class ActivityFundModule extends ActivityBaseModule<ActivityFundUIGui, OpenData<'ActivityFundModule'>> {
  override guiCls = ActivityFundUIGui;
  override binderCls = ActivityFundBinder;
  override depLogic = ActivityLogic;
  override defData = WITH_TOP_BAR;
}

@fClass('ActivityFundBinder')
class ActivityFundBinder extends FViewBinder<ActivityFundModule> {
  private activity: ActivityInfo | null = null;
  private funds: Fund[] = [];
  /** Kept while the screen is closed; 0 until the first drawing. */
  private type = 0;
  /**
   * In the order of the rows on screen, not that of the table.
   */
  private steps: Step[] = [];

  private get fund(): Fund | undefined {
    return this.funds.find(({ type }) => type === this.type);
  }

  override initViews(): void {
    const { m_typeList, m_activityList } = this.guiComp;
    m_typeList.itemRenderer = (i, tab) => this.drawTab(this.funds[i]!, tab);
    m_activityList.itemRenderer = (i, row) => this.rewardList(this.steps[i]!, row);
    m_activityList.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_typeList.onClickItem(i => this.typeList(this.funds[i]!));
    this.guiComp.m_rechargeBtn.onClick(() => this.onClickCZ());
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_FUNDINFO_UPDATE, this.updateCfg);
  }

  override update(): void {
    // The list is reset on opening and on a change of tab, but not when updateCfg runs for an
    // event, so a claim does not disturb it.
    this.guiComp.m_activityList.reset();
    this.updateCfg();
  }

  private updateCfg(): void {
    this.activity = activityOf(this.moduleData, mactivityConst.ACTIVITY_TYPE.ACTIVITY_901);
    this.funds = readFunds();
    // Sets the type only while it is still 0: the first one in the player's record, or 1 without a
    // record. Later calls keep the player's choice.
    this.type ||= ActivityLogic.instance.offers.getFundInfo()?.infoList[0]?.type ?? 1;
    const { fund } = this;
    // If the chosen type is not among the funds read, both lists and the title stay as they were.
    if (!fund) return;
    // The rows are drawn by index from what inPlace returns, so that array has to be the one kept,
    // not the sorted one passed in.
    this.steps = inPlace(this.guiComp.m_activityList, onAttributeSort(fund), ({ FundId }) => FundId);
    this.guiComp.m_typeList.numItems = this.funds.length;
    this.guiComp.m_activityList.numItems = this.steps.length;
    this.updateTitle(fund);
  }

  private updateTitle({ type, isBought }: Fund): void {
    const view = this.guiComp;
    const first = ActivityCfg.getFundCfg(type)?.[0];
    if (!first) return;
    view.m_rechargeBtn.title = yuanText(yuanOf(first));
    view.m_rechargeBtn.visible = !isBought;
    view.m_bannertext.text = first.TypeDes;
    view.m_num1.text = String(first.DiscountMagnification);
    view.m_num2.text = String(first.TotalValue);
    sideBySide([view.m_num1, view.m_between, view.m_num2, view.m_unit]);
    showPicture(view.m_bg, first.banner);
    showDailyBox(view.m_giftItem, this.activity, type);
  }

  private drawTab({ type, red, isUnlocked }: Fund, tab: ActivityTabBtnGui): void {
    const [selected, other] = ActivityCfg.getFundCfg(type)?.[0]?.TypeIcon ?? [];
    // A locked fund keeps the second icon even when its type is the current one.
    tab.icon = iconUrl(isUnlocked && type === this.type ? selected : other);
    tab.m_isDefUnlock.selectedPage = yesNo(isUnlocked);
    // An unlocked tab has a dot for either of two reasons: the logic reports one for the fund, or
    // its type is not yet in the activity's dailyGiftList.
    setRed(tab, isUnlocked && (red || !this.activity?.dailyGiftList.includes(type)));
  }

  private typeList({ type, isUnlocked, steps: [first] }: Fund): void {
    if (!isUnlocked && first)
      mpopupUtil.toast(UnlockLogic.instance.getUnlockTipByUnlockType(first.UnlockCondition1, first.ProgressParam1));
    // A locked tab has just shown its toast and the current tab has nothing to change, so neither
    // goes further. Past this point the type must be set before updateCfg, which finds the fund by
    // it.
    if (!isUnlocked || type === this.type) return;
    this.type = type;
    this.guiComp.m_activityList.reset();
    this.updateCfg();
  }

  private rewardList({ FundId, TaskDes, GetGift, ProgressParam }: Step, row: ActivityFundItemGui): void {
    const { info, isBought } = this.fund!;
    const state = fundStates(info)[FundId];
    // A step can be due before the fund is bought; only the two together let it be claimed.
    const isDue = isBought && state === DUE;
    row.m_lblTaskTit.text = isDue
      ? `<outline width=2 color=#2e3c21><color=#91D885>${TaskDes}(已完成)</c></outline>`
      : `<color=#000000>${TaskDes}</c>`;
    listSmallItems(row.m_listItemRew, toItemNums(GetGift));
    row.m_progress.max = ProgressParam;
    // Capped at the goal: 12 out of 10 fills the bar at 10, and no record counts as 0.
    row.m_progress.value = Math.min(info?.progress ?? 0, ProgressParam);
    row.m_isTextColor.selectedPage = yesNo(isDue);
    row.m_btnGet.setRed(isDue);
    row.m_btnGet.m_isAsh.selectedPage = yesNo(!isBought);
    // An unbought fund shows 'getRew' on each step, due or not, and a press then asks the player
    // to buy first. Once bought, a due step shows the same page, one still ahead shows 'go', and
    // the rest show 'geted'.
    row.m_btnState.selectedPage = isDue || !isBought ? 'getRew' : state === AHEAD ? 'go' : 'geted';
    for (const button of [row.m_btnGet, row.m_btnDo]) {
      button.setClick(() => {
        if (isBought)
          mactivityProto.onFundInfoPickRewardRes(ActivityLogic.instance.offers.getFundInfo()!.actId, [FundId]);
        else mpopupUtil.toast('请先购买基金');
      });
    }
  }

  private onClickCZ(): void {
    // The order carries the id and price of the step now at the top of the list. Nothing is sent
    // when there are no steps or no activity.
    const [first] = this.steps;
    if (first && this.activity)
      ActivityLogic.instance.payOrder(this.activity.id, first.FundId, yuanOf(first), productOf(first));
  }
}

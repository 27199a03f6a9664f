/*
 * Lists a sprint's targets in a panel and sends off claims for their rewards. The module class
 * names only the GUI, binder and options, while the binder does the work. Nothing here records a
 * claim: the request goes out through the proto, and rows change when ACTIVITY_SPURT_UPDATE makes
 * updateView read ActSpurtLogic again. The targets array links the two halves of drawing, as
 * updateView fills it and the list's renderer reads it by index.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { type ActivitySpurtTargetItemGui, ActivitySpurtTargetUIGui } from '#src/gen/gui/Activity';
import { ActivityLogic } from '../../ActivityLogic';
import { ActiviyEvent } from '../../ActiviyEvent';
import { mactSpurtConst } from '../../ActSpurtConst';
import { ActSpurtLogic } from '../../ActSpurtLogic';
import { mactSpurtProto } from '../../ActSpurtProto';
import { targetText } from './spurtTexts';

/**
 * The values are pages of the row's state controller, so what stateOf returns is assigned to
 * selectedPage as it is.
 */
const { CANNOT_RECEIVE, CAN_RECEIVE, RECEIVED, OVER } = mactSpurtConst.RECEIVESTATE_PAGE;

type Target = Row<'ranksprint_rate_reward'>;

/** The targets of one sprint, which anyone can claim whatever the rank. */
@fClass('ActivitySpurtTargetModule')
export class ActivitySpurtTargetModule extends CompPanelUIBase<
  ActivitySpurtTargetUIGui,
  OpenData<'ActivitySpurtTargetModule'>
> {
  override guiCls = ActivitySpurtTargetUIGui;
  override binderCls = ActivitySpurtTargetBinder;
  override depLogic = ActivityLogic;
  override defData: PanelOptions = { showLobbyTop: true, notShowHead: true, emptyClose: true };
}

@fClass('ActivitySpurtTargetBinder')
class ActivitySpurtTargetBinder extends FViewBinder<ActivitySpurtTargetModule> {
  /**
   * Kept in display order, because the renderer is given only an index.
   */
  private targets: Target[] = [];

  override initViews(): void {
    this.guiComp.m_listItem.itemRenderer = (i, row) => this.drawTarget(this.targets[i]!, row);
    // A virtual list reuses its row objects while scrolling, so drawTarget has to set everything
    // that differs between targets.
    this.guiComp.m_listItem.setVirtual();
  }

  override addEvents(): void {
    // A claim for everything names no ids, whereas a row's button sends exactly one.
    this.guiComp.m_btnGetAll.onClick(() => this.claim([]));
    this.listen(ActSpurtLogic.instance, ActiviyEvent.ACTIVITY_SPURT_UPDATE, this.updateView);
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_CLOSE, id => {
      // The event is heard for whichever activity closes, hence the comparison of ids.
      if (id === this.moduleData.actId) this.module.hide();
    });
  }

  override update(): void {
    this.guiComp.m_listItem.reset();
    this.updateView();
  }

  private updateView(): void {
    const { targetList, spurtId } = this.moduleData;
    // Gives 1 for a claimed target and 0 for the rest. The sort is stable, so claimed ones sink to
    // the end and both groups keep their order: A claimed, B, C claimed, D becomes B, D, A, C.
    const claimed = (target: Target) => Number(this.stateOf(target) === RECEIVED);
    const sorted = [...targetList].sort((a, b) => claimed(a) - claimed(b));
    this.targets = inPlace(this.guiComp.m_listItem, sorted, target => target.SprintRateRewardID);
    // Set after targets, since the renderer looks up each index there and its non-null assertion
    // relies on the two lengths matching.
    this.guiComp.m_listItem.numItems = this.targets.length;
    this.guiComp.m_btnGetAll.visible = ActSpurtLogic.instance.hasRewardCanRecive(spurtId);
  }

  /**
   * An entry in the sprint's info means the target was reached: a count of 0 is still to claim,
   * any other count is claimed. Without an entry the target is out of reach for now, or for good
   * once the sprint is over.
   */
  private stateOf({ SprintRateRewardID: id }: Target) {
    const logic = ActSpurtLogic.instance;
    const { spurtId } = this.moduleData;
    const entry = logic.mapRankSprintInfo.get(spurtId)?.find(({ rateRewardId }) => rateRewardId === id);
    if (entry) return entry.count ? RECEIVED : CAN_RECEIVE;
    return logic.spurtIsOver(spurtId) ? OVER : CANNOT_RECEIVE;
  }

  private drawTarget(target: Target, row: ActivitySpurtTargetItemGui): void {
    const { spurtId, rankInfo } = this.moduleData;
    const score = RankLogic.instance.decodeInfoByRankId(rankInfo.rankId, rankInfo.myRank)?.score ?? 0;
    const state = this.stateOf(target);
    row.m_lblTier.text = targetText(spurtId, score, target.Rate);
    row.m_rewState.selectedPage = state;
    listSmallItems(row.m_listReward, toItemNums(target.Reward));
    // A reused row may still hold the handler of another target and would claim that one's id.
    row.m_btnGet.clearClick();
    if (state === CAN_RECEIVE) row.m_btnGet.onClick(() => this.claim([target.SprintRateRewardID]));
  }

  private claim(ids: number[]): void {
    mactSpurtProto.toGetSprintRewardReq(this.moduleData.actId, this.moduleData.spurtId, ids);
  }
}

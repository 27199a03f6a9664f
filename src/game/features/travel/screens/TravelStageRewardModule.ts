/*
 * Fills a panel with the travel rewards and lets the player ask for each one. update fetches the
 * entries from TravelLogic, sorts them and gives the virtual list its length; the list then calls
 * drawRow with an entry looked up by index. A tap only sends a request: the rows change when the
 * reward event runs update again.
 */
import { EventManager, fClass, FViewBinder } from '#src/framework';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type TravelStageRewardItemGui, TravelStageRewardUIGui } from '#src/gen/gui/Travel';
import { mtravelConst } from '../TravelConst';
import { mtravelEvent } from '../TravelEvent';
import { TravelLogic } from '../TravelLogic';
import { mtravelProto } from '../TravelProto';
import type { TravelStageRewardEntry } from '../TravelType';
import { showRoadReward } from './showRoadReward';

const { ZERO, ONE, TWO } = mtravelConst.TRAVEL_STAGE_REWARD_STATE;
/**
 * The position in this array is the sort rank. A state that is not listed would get -1 from
 * indexOf and come before all the others.
 */
const STATE_ORDER: readonly number[] = [ONE, ZERO, TWO];
const JUSTICE = 1;

/** The bundles of items along the road, the claimable ones first. */
@fClass('TravelStageRewardModule')
export class TravelStageRewardModule extends CompPanelUIBase<TravelStageRewardUIGui> {
  override guiCls = TravelStageRewardUIGui;
  override binderCls = TravelStageRewardBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('TravelStageRewardBinder')
class TravelStageRewardBinder extends FViewBinder<TravelStageRewardModule> {
  private entries: TravelStageRewardEntry[] = [];

  override initViews(): void {
    const { m_mlist } = this.guiComp;
    m_mlist.itemRenderer = (i, row) => this.drawRow(row, this.entries[i]!);
    m_mlist.setVirtual();
  }

  override addEvents(): void {
    this.listen(EventManager.instance, mtravelEvent.TRAVEL_EVENT_ID.UPDATE_TRAVEL_REWARD_ITEM, this.update);
  }

  override update(): void {
    const { m_title, m_mlist } = this.guiComp;
    m_title.text = '奖励';
    // Equal ranks follow TravelID upwards: ONE at 20, ZERO at 5 and ONE at 10 come out as 10, 20,
    // 5.
    this.entries = TravelLogic.instance
      .getAllTravelRewardItemArray()
      .sort(
        (a, b) => STATE_ORDER.indexOf(a.state) - STATE_ORDER.indexOf(b.state) || a.config.TravelID - b.config.TravelID,
      );
    m_mlist.reset();
    // Set after entries is replaced, because the renderer indexes that array and expects an entry
    // for each row.
    m_mlist.numItems = this.entries.length;
  }

  private drawRow(row: TravelStageRewardItemGui, { config, state, camp }: TravelStageRewardEntry): void {
    const logic = TravelLogic.instance;
    const { TravelID: travelId } = config;
    const { overTravelId } = logic.getTravelProgress();
    const colour = overTravelId >= travelId ? '#3e7b52' : '#a62f38';
    // A camp stored with the entry decides the reward; only without one does the player's present
    // isHonest count.
    const isJustice = camp ? camp === JUSTICE : muser.myData.isHonest;
    // Math.min keeps the count from passing its goal: for travelId 10, an overTravelId of 12 shows
    // a green 10/10 and one of 7 a red 7/10.
    row.m_lblCon.text = `完成游历${logic.getProgressText(travelId)} (<color=${colour}>${Math.min(overTravelId, travelId)}/${travelId}</color>)`;
    row.m_state.selectedIndex = state;
    showRoadReward(row.m_mlist, isJustice ? config.JusticeRewardID : config.EvilRewardID);
    row.m_btnGet.setClick(() =>
      mtravelProto.onTravelStageRewardDrawReq({ type: mtravelConst.TRAVEL_STAGE_REWARD_TYPE.ITEM, travelId }),
    );
  }
}

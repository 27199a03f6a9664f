/*
 * Draws the progress points of a board, each with its rewards, its first entrant and a button for
 * claiming. `showPoints` does the work for a list it is given, and `RankProgressModel` wraps it
 * for a page that lives inside another screen. Claiming only sends a request; the rows change when
 * a caller passes the new record to `showPoints` again.
 */
import { fClass, mlang, mstring } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';
import { shortName } from '#src/game/widgets/shortName';
import type { CompRankProRewCtxGui, RankProgressRewItemGui } from '#src/gen/gui/Rank';
import { RankCfg } from '../RankCfg';
import { mrankConst } from '../RankConst';
import { rewardState } from '../RankLogic';
import { mrankProto } from '../RankProto';
import type { RankProgressRecord } from '../RankType';
import { drawPlayerHead, drawTitle } from './rankEntries';

const { CAN_GET, NOT_OVER, GETED } = mrankConst.PRO_REW_STATE;
const PREVIEW_SIZE = { width: 460, height: 380 };

type Point = Row<'rank_rate_reward'>;
type PointList = CompRankProRewCtxGui['m_listItem'];

/** Lists what can be claimed, then what is not reached, then what is claimed. */
export function showPoints(list: PointList, record: RankProgressRecord): void {
  const rows = RankCfg.getRankRewCfgById(record.rankId) ?? [];
  // One pass for each state keeps the configured order within a state. If rows A, B, C and D are
  // not reached, claimable, claimed and claimable, the list becomes B, D, A, C.
  const points = [CAN_GET, NOT_OVER, GETED].flatMap(state =>
    rows.filter(row => rewardState(record, row.RateID) === state),
  );
  // The renderer is replaced before the count is set, so that rows are drawn from this call's
  // `points` and `record` and not from those of an earlier call.
  list.itemRenderer = (i, row) => drawPoint(row, points[i]!, record);
  list.numItems = points.length;
  if (points.length) list.scrollToView(0);
}

function drawPoint(row: RankProgressRewItemGui, point: Point, record: RankProgressRecord): void {
  const { RankID, RateID, Rate, RewardID, ChampiontRewardID } = point;
  // The first reward gets the large item slot, the remaining ones go to the small list.
  const [reward, ...more] = RewardCfg.getRewardCfg(RewardID, true);
  if (reward) mitemUtil.setItemInfo(row.m_item, reward.itemId, reward.num);
  listSmallItems(row.m_listMore, more);
  // On the travel board `Rate` is a key into the travel configuration, whose `Section` is shown;
  // on other boards it is the number itself.
  const value = RankID === mrankConst.RANK_ID.TRAVEL ? TravelCfg.getTravelCfg(Rate)?.Section : mstring.numFormat(Rate);
  row.m_lblTit.text = RankCfg.getRankDescCfgById(RankID)?.RateDesc.replaceAll('%s', String(value)) ?? '';

  const state = rewardState(record, RateID);
  row.m_ctrlRew.selectedPage = state === NOT_OVER ? 'notOver' : state === CAN_GET ? 'canGet' : 'geted';
  // The "first" page appears only while the point is unreached and has an extra reward for whoever
  // gets there first; otherwise the head is shown.
  row.m_ctrlHead.selectedPage = state === NOT_OVER && ChampiontRewardID ? 'first' : 'head';
  const first = record.map[RateID]?.info;
  row.m_lblName.text = first ? shortName(first.name) : mlang.text(mrankConst.LANG_KEY).PROGRESS.REW_NO_USER;
  drawPlayerHead(row.m_compHead, first);
  drawTitle(row.m_roleTitle, first);

  row.m_iconBox.setClick(() => muiUtil.showRewardPreview(ChampiontRewardID, PREVIEW_SIZE));
  // Claims this one point, whereas the button for all of them sends an empty list of ids.
  row.m_btnGet.setClick(() => mrankProto.toGetRankProgressRewReq(RankID, [RateID]));
}

/** A board's progress rewards as a page of another screen. */
@fClass('RankProgressModel')
export class RankProgressModel {
  private ui!: CompRankProRewCtxGui;
  private record?: RankProgressRecord;

  get rankId(): number | undefined {
    return this.record?.rankId;
  }

  setUI(ui: CompRankProRewCtxGui): void {
    this.ui = ui;
    ui.m_btnOneKeyRew.setClick(() => {
      // Before the first record there is no board id, and the tap sends nothing.
      if (this.rankId) mrankProto.toGetRankProgressRewReq(this.rankId, []);
    });
  }

  setRankProListData(record: RankProgressRecord): void {
    this.record = record;
    this.ui.m_btnOneKeyRew.visible = false;
    showPoints(this.ui.m_listItem, record);
  }
}

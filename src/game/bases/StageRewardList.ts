/*
 * Fills a panel of stage rewards, one row per stage with its goods and its claim button, plus one
 * button that claims everything due. The constructor wires what stays the same; each show() sets
 * the texts and hands the rows new data. Claims go out through the callback, and nothing is marked
 * as claimed here, so the owner has to call show() again with new states.
 */
import { mstring } from '#src/framework';
import { toItemNums } from '#src/game/config/ItemNum';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { TowerRewItemGui, type TowerPeriodRewItemGui, type TowerPeriodRewUIGui } from '#src/gen/gui/Tower';
import type { LangTable } from '#src/gen/lang';
import type { UiList, UiObject } from '#src/uikit';

export interface StageReward {
  tier: number;
  rewardId: number;
  state: 'notOver' | 'canGet' | 'geted';
}

type Texts = Pick<LangTable['TOWER'], 'PERIOD' | 'GET_STATE'>;
/** The members of the templates `stage-reward-row` and `stage-reward-panel`. */
type RewardRow<Cell extends UiObject> = UiObject &
  Pick<TowerPeriodRewItemGui, 'm_rewState' | 'm_lblTier' | 'm_btnGet' | 'm_btnNotOver'> & { m_listItem: UiList<Cell> };
type Panel<Row extends UiObject> = Pick<TowerPeriodRewUIGui, 'm_btnOneKeyRew' | 'm_compTit'> & {
  m_listItem: UiList<Row>;
};

/** Fills the stage reward panel of a tower or a trial boss. */
export class StageRewardList<Row extends RewardRow<CompBtnItemExt> | RewardRow<TowerRewItemGui>> {
  constructor(
    private readonly panel: Panel<Row>,
    /** Without a tier: all that are due. */
    private readonly claim: (tier?: number) => void,
  ) {
    panel.m_listItem.setVirtual();
    // Wrapped so that claim() gets no argument: a click event passed on would be taken for a tier.
    panel.m_btnOneKeyRew.onClick(() => claim());
  }

  /** Leaves the list at its top. */
  show(stages: readonly StageReward[], texts: Texts): void {
    const { m_listItem, m_btnOneKeyRew, m_compTit } = this.panel;
    m_compTit.text = texts.PERIOD.TITLE;
    m_btnOneKeyRew.title = texts.PERIOD.ONE_KEY_GET;
    // One claimable stage is enough to offer the button.
    m_btnOneKeyRew.visible = stages.some(({ state }) => state === 'canGet');
    m_listItem.reset();
    // The renderer holds this call's stages and texts, so it is replaced before numItems asks for
    // rows.
    m_listItem.itemRenderer = (i, row) => this.drawRow(row, stages[i]!, texts);
    m_listItem.numItems = stages.length;
  }

  private drawRow(row: Row, { tier, rewardId, state }: StageReward, { PERIOD, GET_STATE }: Texts): void {
    // The state names double as page names of the row's controller, so both must change together.
    row.m_rewState.selectedPage = state;
    row.m_lblTier.text = mstring.replaceString(PERIOD.PASS_INFO, tier);
    row.m_btnNotOver.text = GET_STATE.NOT_OVER;
    row.m_btnGet.title = GET_STATE.CAN_GET;
    // Set at each draw, because a virtual list reuses a row for another tier.
    row.m_btnGet.setClick(() => this.claim(tier));
    const goods = toItemNums(RewardCfg.getRewardCfg(rewardId)?.RewardList1);
    // A tower cell wraps the item button, while the other kind is the button itself.
    row.m_listItem.itemRenderer = (i: number, cell: CompBtnItemExt | TowerRewItemGui) =>
      mitemUtil.setItemInfo(cell instanceof TowerRewItemGui ? cell.m_btnItem : cell, goods[i]!.itemId, goods[i]!.num);
    row.m_listItem.setVirtual();
    row.m_listItem.numItems = goods.length;
  }
}

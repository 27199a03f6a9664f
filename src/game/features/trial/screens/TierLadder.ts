/*
 * Draws the ladder of a boss's tiers and handles the buttons of its rows. The method show picks
 * the tiers to list, sizes the list and scrolls it; the list then calls back for each row by index
 * into that selection. A row's state follows from its distance to the highest passed tier, from
 * its unlock condition and from the sweeps left. Fighting is handed to the callback of the owner,
 * while sweeps are requested here.
 */
import { mlang, mstring } from '#src/framework';
import { showSweepPrice, SWEEP } from '#src/game/bases/ladderViews';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { Platform } from '#src/game/platform/Platform';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { KnightTrialFightLayerItem2Gui, KnightTrialFightLayerItemGui } from '#src/gen/gui/KnightTrial';
import type { UiList } from '#src/uikit';
import { KnightTrialCfg, type TierRow } from '../KnightTrialCfg';
import { mknightTrialConst } from '../KnightTrialConst';
import { KnightTrialLogic } from '../KnightTrialLogic';
import { mknightTrialProto } from '../KnightTrialProto';
import { mbagUtil } from '#src/game/features/bag/BagUtil';

/** Both kinds of row have the same members. */
type LadderRow = KnightTrialFightLayerItemGui;

/**
 * Heights and scroll offsets are computed from this and the gap, so both must match the rows as
 * laid out.
 */
const ROW_HEIGHT = 132;
const ROW_GAP = 8;
const FULL_HEIGHT = 412;

/** A boss's tiers, the highest on top, each with what it offers. */
export class TierLadder {
  private trialId = 0;
  private tiers: TierRow[] = [];

  constructor(
    private readonly list: UiList<LadderRow>,
    private readonly fight: (tier: number) => void,
  ) {
    // Both callbacks index the tiers, so show replaces the tiers before it sets numItems.
    list.itemProvider = i =>
      (this.tiers[i]!.IsSpeUI ? KnightTrialFightLayerItem2Gui : KnightTrialFightLayerItemGui).URL;
    list.itemRenderer = (i, row) => this.drawRow(row, this.tiers[i]!);
    list.setVirtual();
  }

  private get passed(): number {
    return KnightTrialLogic.instance.getPassedTier(this.trialId);
  }

  /** Lists the tiers and scrolls to the next one. The list keeps its lower edge. */
  show(trialId: number): void {
    this.trialId = trialId;
    const { list, passed } = this;
    const isShort = passed < 2;
    // With fewer than two tiers passed there is room for two rows: 2 * 132 + 8 = 272.
    const height = isShort ? 2 * ROW_HEIGHT + ROW_GAP : FULL_HEIGHT + Platform.winHeightAdd() / 2;
    list.reset();
    // Needs the old height, so it comes before the assignment. Shrinking from 412 to 272 moves the
    // list down by 140, and its lower edge stays.
    list.y += list.height - height;
    list.height = height;
    const all = KnightTrialCfg.getBossAllTierCfg(trialId) ?? [];
    // With 8 passed, this takes the first 7 tiers plus TIER_LIMIT more, then turns them round so
    // that the highest comes first.
    this.tiers = all.slice(0, Math.max(passed - 1, 0) + mknightTrialConst.TIER_LIMIT).reverse();
    list.numItems = this.tiers.length;
    // Index of the tier after the last passed one. With 12 listed and 10 passed it is 1, tier 11,
    // at offset 140. Where no tier follows, it is held at 0.
    const next = Math.max(this.tiers.length - passed - 1, 0);
    if (isShort) list.scrollPane.scrollBottom();
    else list.scrollPane.setPosY(next * (ROW_HEIGHT + ROW_GAP));
  }

  private stateOf(row: TierRow): LadderRow['m_btnState']['selectedPage'] {
    const logic = KnightTrialLogic.instance;
    // With 8 passed, tier 10 is 2 ahead and locked, 9 is 1 ahead and can be fought, 8 is 0 and
    // depends on the sweeps, and 7 is -1 and done.
    const ahead = row.ChallengeNumber - this.passed;
    if (ahead > 1 || !UnlockLogic.instance.isUnlockByCfg(row)) return 'locked';
    if (ahead) return ahead > 0 ? 'fight' : 'passed';
    if (logic.hasFreeWipeOutNum(this.trialId)) return 'freeWipe';
    return logic.hasBuyWipeOutNum(this.trialId) ? 'buyWipe' : 'timesFinished';
  }

  private drawRow(row: LadderRow, tierRow: TierRow): void {
    const { trialId } = this;
    const { CHALLENGE_TIER_NUM, BUY_WIPE, FIGHT_STATUS } = mlang.text('KNIGHT_TRIAL');
    const tier = tierRow.ChallengeNumber;
    const state = this.stateOf(tierRow);
    // Sweeping concerns the highest passed tier, so that row shows the sweep's goods instead of
    // the first clear's.
    const isSwept = tier === this.passed && state !== 'locked';
    const goods = isSwept
      ? KnightTrialCfg.getBossSweepRewCfg(trialId, tier)
      : KnightTrialCfg.getBossTierRewCfg(trialId, tier);
    row.m_btnState.selectedPage = state;
    row.m_lblLayer.text = mstring.replaceString(CHALLENGE_TIER_NUM, tier);
    row.m_labFightStatus.text =
      FIGHT_STATUS[isSwept ? 'PASS_REWARD' : state === 'passed' ? 'FINISH_LEVEL' : 'NORMAL_REWARD'];
    row.m_listItem.itemRenderer = (i, cell) => {
      mitemUtil.setItemInfo(cell, goods[i]!.itemId, goods[i]!.num);
      cell.m_maskState.selectedPage = state === 'passed' ? 'select' : 'no';
    };
    row.m_listItem.numItems = goods.length;
    const { PayCost } = KnightTrialCfg.getGlobalBossCfg(trialId)!;
    showSweepPrice(row.m_btnBuyWipe, BUY_WIPE, PayCost);
    row.m_btnPassed.touchable = false;
    row.m_btnFight.setClick(() => this.fight(tier));
    // Once the free sweeps are used up, the next one is paid for.
    const sweep = () => mknightTrialProto.bossMopupReq(trialId);
    row.m_btnFreeWipe.setClick(sweep);
    row.m_btnBuyWipe.setClick(() => mbagUtil.pay(PayCost, sweep, SWEEP));
    row.m_btnLocked.setClick(() => this.tellWhyLocked(tier));
  }

  /**
   * A tier further up waits for the one before it; the next tier, or a lower one, can be held back
   * by its own condition alone.
   */
  private tellWhyLocked(tier: number): void {
    if (tier > this.passed + 1) mpopupUtil.toast(mlang.text('KNIGHT_TRIAL').NOT_UNLOCK);
    else KnightTrialLogic.instance.tipTrialTierNumUnlock(this.trialId, tier);
  }
}

/*
 * Shows what the idle time has earned so far and sends the claim for it. Opening draws the stored
 * record at once and asks for a fresh one, whose events draw the list and rates again. That
 * drawing also fixes the idle time at which the next level falls due; a one-second timer then just
 * subtracts the current idle time from it, so the clock and the countdown move without further
 * requests.
 */
import { fClass, FViewBinder, type JTimer, mtime, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { mtreasureEquipEvent } from '#src/game/features/treasure/TreasureEquipEvent';
import { TreasureEquipLogic } from '#src/game/features/treasure/TreasureEquipLogic';
import { mtreasureEquipProto } from '#src/game/features/treasure/TreasureEquipProto';
import { TreasurePavilionLogic } from '#src/game/features/treasure/TreasurePavilionLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { TravelRewardUIGui } from '#src/gen/gui/Prop';
import type { HangUpInfo, ItemListInfo } from '#src/gen/messages';
import { mtravelConst } from '../TravelConst';
import { mtravelEvent } from '../TravelEvent';
import { TravelLogic } from '../TravelLogic';
import { mtravelProto } from '../TravelProto';
import { showPrivilegeCard } from './showPrivilegeCard';

const { HANGUP_EXP, HANGUP_MONEY } = mlevelPriConst.LVEL_PRIVILEGE_TYPE;

/**
 * Takes the first record's items, or none where the record is missing. The spread hands the sort a
 * new array, so the list stored in the logic keeps its own order.
 */
const sortedItems = (lists: readonly HangUpInfo[] = []): ItemListInfo[] =>
  mcommonUtil.sortRewards([...(lists[0]?.itemList ?? [])]);
/**
 * Turns a factor into its bonus: 1.2 gives 20, and 1 gives 0.
 */
const percent = (factor: number): number => Math.round(100 * (factor - 1));

/** The idle income so far, its rates, and the button that collects it. */
@fClass('TraveRewardModule')
export class TraveRewardModule extends CompPanelUIBase<TravelRewardUIGui, OpenData<'TraveRewardModule'>> {
  override guiCls = TravelRewardUIGui;
  override binderCls = TraveRewardBinder;
  override depLogic = TravelLogic;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('TraveRewardBinder')
class TraveRewardBinder extends FViewBinder<TraveRewardModule> {
  /** The extras of privileges, then the income. */
  private items: ItemListInfo[] = [];
  /**
   * How many entries at the front of items come from privileges; the renderer marks the cells
   * below this index.
   */
  private extras = 0;
  /** The idle time, in seconds, at which the next level is reached; none where that has no end. */
  private levelAt: number | null = null;
  private timer: JTimer | null = null;

  override initViews(): void {
    const { m_list } = this.guiComp;
    // Cells read items when they are rendered, so items and extras have to be replaced together
    // and before the list gets its new length.
    m_list.itemRenderer = (i, cell) => {
      mitemUtil.setItemInfo(cell.m_btnItem, this.items[i]!.itemId, this.items[i]!.num);
      cell.m_privilegeState.selectedPage = yesNo(i < this.extras);
    };
    m_list.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_rewardBtn.onClick(() => {
      // The popup closes without waiting for the reply to the claim.
      this.module.hide();
      mtravelProto.getHangUpReward(mtravelConst.HANGUP_REWARD_TYPE.INCOME);
    });
    this.listen(TravelLogic.instance, mtravelEvent.TRAVEL_EVENT_ID.UPDATE_TRAVEL_REDDOT, this.updateView);
    this.listen(TreasurePavilionLogic.instance, mtreasureEquipEvent.PAVILION.TALENT_UPDATE, this.updateView);
    this.listen(ActivityPrivilegeGiftLogic.instance, ActiviyEvent.ACTIVITY_PRIVILEGE_GIFT_UDATE, () => {
      // A gift that was just bought adds to what the claim pays.
      mtravelProto.getHangUpInfo();
      this.updatePrivilege();
    });
  }

  override beforeShow(): void {
    this.guiComp.m_title.text = '挂机收益';
    this.updateView();
    this.updateTime();
    this.updatePrivilege();
    // Stopping the old timer first keeps a second showing from leaving two timers running.
    this.timer?.stop();
    this.timer = this.module.timer.schedule(this, 1, () => this.onSecond());
    // The stored record can be minutes old, and the claim pays up to now.
    mtravelProto.getHangUpInfo();
    // Talents are asked for where a treasure is active; their update event draws the view again.
    if (TreasureEquipLogic.instance.activedTreasureNum) mtreasureEquipProto.treasureTalentInfoReq();
  }

  private updateView(): void {
    const { m_list, m_tipLabel, m_tip2Label, m_reward1, m_reward2, m_reward3 } = this.guiComp;
    const logic = TravelLogic.instance;
    const extras = sortedItems(logic.hangUpInfo?.PrivilegeList);
    this.extras = extras.length;
    // The order matters twice: extras counts from the front, and timeOfNextLevel below adds up the
    // prestige in this same list.
    this.items = [...extras, ...sortedItems(logic.hangUpInfo?.HangUpList)];
    mlistEffectUtil.playListAlphaAni(this.module, m_list, this.items.length, this.items.length);

    const rates = logic.getIdleRates();
    const [exp, money] = [HANGUP_EXP, HANGUP_MONEY].map(type =>
      LevelPrivilegeLogic.instance.getValueFormFunctionId(type),
    ) as [number, number];
    m_tipLabel.visible = !this.items.length || !rates;
    for (const [i, line] of [m_reward1, m_reward2, m_reward3].entries()) {
      const rate = rates?.[i];
      // A rate that is missing or has no entry at this place hides its line, so with two rates the
      // third line disappears.
      line.visible = !!rate;
      if (!rate) continue;
      line.m_lab.text = `+${rate.num}/分`;
      mitemUtil.setItemIcon(rate.itemId, line.m_icon);
    }
    // One bonus is enough to show the line, and both are printed then: factors 1.2 and 1 read +20%
    // and +0%.
    m_tip2Label.visible = !!(percent(exp) || percent(money));
    m_tip2Label.text = `侠客经验<color=#336d45>+${percent(exp)}%</color>,铜币<color=#336d45>+${percent(money)}%</color> (至尊等级加成)`;
    // Needs the new items, so it comes after the list has been filled.
    this.levelAt = this.timeOfNextLevel();
    this.showCountdown();
  }

  private updateTime(): void {
    const logic = TravelLogic.instance;
    const full = logic.checkTimestampIsMax() ? ' 已满' : '';
    this.guiComp.m_timeLabel.text = `挂机时间：<color=#336d45>${logic.getDisTimeText(true)}</c>${full}`;
  }

  private updatePrivilege(): void {
    showPrivilegeCard(this.guiComp.m_privilegeItem, mactivityConst.PRIVILEGE_GIFT_TYPE.TRAVEL);
  }

  /** The prestige that waits in the list counts as held. It came in up to the last whole minute that the list knows. */
  private timeOfNextLevel(): number | null {
    const perMinute = TravelLogic.instance.getIdleRates()?.[0]!.num;
    const { level, exp } = muser.myData.attrInfo;
    // Without a rate there is nothing to divide by, and without a row for the next level there is
    // nothing to reach; null hides the label in both cases.
    if (!perMinute || !FactionCfg.getFactionsCfg()?.[level + 1]) return null;
    const waiting = this.items.reduce((sum, { itemId, num }) => sum + (itemId === ITEM_ID.POPULARITY ? num : 0), 0);
    const needed = (FactionCfg.getFactionCfg(level)?.ExpNum ?? 0) - exp - waiting;
    // The result is a point on the idle clock, not a remaining time. With 1000 needed for the
    // level, 700 held, 100 waiting and 20 a minute, 200 are missing, which takes 10 minutes; if
    // the list covers 30 minutes, the level is due at 60 * 40 = 2400 seconds. Prestige beyond the
    // need counts as 0 missing.
    return 60 * (TravelLogic.instance.incomeMinute + Math.max(0, needed) / perMinute);
  }

  private onSecond(): void {
    this.updateTime();
    this.showCountdown();
  }

  /** At the cap nothing comes in, so it stands still. */
  private showCountdown(): void {
    const { m_remainingLabel } = this.guiComp;
    // With the level due at 2400 and 2100 seconds idle, 300 are left. Once the mark has passed,
    // the label stays at 0 until updateView sets a new one.
    const left = Math.max(0, (this.levelAt ?? 0) - TravelLogic.instance.getTimestampDisparity());
    m_remainingLabel.visible = this.levelAt !== null;
    m_remainingLabel.text = `预计角色升级剩余时间：<color=#336d45>${mtime.convertSec2HHMMSS(left)}</c>`;
  }
}

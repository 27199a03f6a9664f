/*
 * Draws the main tower and the four sub-towers as entries that can be tapped, and below them the
 * reward that all sub-towers share. The binder pairs each entry with a tower id once, and both the
 * clicks and the drawing go through that map. All state is read from the tower logic at each draw,
 * so an answer from the server only has to trigger an update. Taking the shared reward sends a
 * request, and its answer comes back through the same update.
 */
import { fClass, FViewBinder, mstring } from '#src/framework';
import { bindAchievements, showFirstItem } from '#src/game/bases/ladderViews';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankProto } from '#src/game/features/rank/RankProto';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type TowerMaintemGui, TowerMainUIGui, type TowerSubItemGui } from '#src/gen/gui/Tower';
import { TowerCfg } from '../TowerCfg';
import { ALL_TOWERS, mtowerConst } from '../TowerConst';
import { mtowerEvent } from '../TowerEvent';
import { TowerLogic } from '../TowerLogic';
import { mtowerProto } from '../TowerProto';
import { mtowerUIUtil } from '../TowerUIUtil';
import { TowerModuleBase } from './TowerModuleBase';

/**
 * Open days count from 1, so day 1 is found at index 0 and day 7 at index 6. The days 2, 6 and 7
 * are written as 二、六、日.
 */
const WEEKDAYS = '一二三四五六日';

/** The five towers, and the reward for climbing all four sub-towers. */
@fClass('TowerMainModule')
export class TowerMainModule extends TowerModuleBase<TowerMainUIGui> {
  override guiCls = TowerMainUIGui;
  override binderCls = TowerMainBinder;
}

@fClass('TowerMainBinder')
class TowerMainBinder extends FViewBinder<TowerMainModule> {
  private entries = new Map<number, TowerMaintemGui | TowerSubItemGui>();
  private updateAchievementRed!: () => void;
  /** The layout's own text, for a closed tower without open days. */
  private closedText = '';

  override initViews(): void {
    const { m_mainTower, m_subTower0, m_subTower1, m_subTower2, m_subTower3, m_compProgress, m_rew } = this.guiComp;
    const subs = [m_subTower0, m_subTower1, m_subTower2, m_subTower3];
    // Entries and tower ids are paired by position alone, so this array must keep the order of
    // ALL_TOWERS, with the main tower first.
    this.entries = new Map([m_mainTower, ...subs].map((entry, i) => [ALL_TOWERS[i]!, entry]));
    // Has to be read before the first draw, because drawTower writes over this label.
    this.closedText = m_mainTower.m_lblOpenTime.text;
    for (const sub of subs) sub.m_lblDesc.visible = false;
    m_compProgress.titleType = 'valueAndMax';
    m_rew.m_item.closeItemPreview();
  }

  override addEvents(): void {
    const { m_rew, m_btnAchievement } = this.guiComp;
    for (const [towerId, entry] of this.entries)
      entry.onClick(() => mtowerUIUtil.openTowerByTowerId(towerId, true, () => this.drawTowers(), this.module));
    m_rew.onClick(this.onClickReward, this);
    this.updateAchievementRed = bindAchievements(this.listeners, m_btnAchievement, AHIEVEMENT_TYPE.TOWER);
    // The towers alone are redrawn here, since the shared progress is taken from the tower logic
    // and not from the ranks.
    this.listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, this.drawTowers);
    // Whoever comes back from a tower may be here before the answer to what was done there.
    const { TOWER_INFO, TOWER_TIER_CHANGE, TOWER_MOPUP, TOWER_PERIOD_GETREW, TOWER_GET_ALL_PROGRESS_REW } = mtowerEvent;
    this.listen(
      TowerLogic.instance,
      [TOWER_INFO, TOWER_TIER_CHANGE, TOWER_MOPUP, TOWER_PERIOD_GETREW, TOWER_GET_ALL_PROGRESS_REW],
      () => this.update(),
    );
  }

  override beforeShow(): void {
    mrankProto.toGetRankProgressInfoReq(mrankConst.RANK_ID.TOWER_MAIN);
    this.updateAchievementRed();
  }

  override update(): void {
    this.drawTowers();
    this.drawProgress();
  }

  private drawTowers(): void {
    for (const towerId of this.entries.keys()) this.drawTower(towerId);
  }

  private drawTower(towerId: number): void {
    const logic = TowerLogic.instance;
    const entry = this.entries.get(towerId)!;
    const { TowerName, OpenDay, FactionID } = TowerCfg.getTowerGlobalCfg(towerId)!;
    const isOpen = logic.isTowerOpen(towerId);
    // A closed tower is of two kinds: one with open days, which names them, and one without, which
    // falls back on the text of the layout.
    const opensLater = !isOpen && OpenDay.length > 0;
    // A closed tower without open days stays on page 'yes' and differs from an open one only by
    // the visible label.
    entry.m_openState.selectedPage = entry.m_isDefUnlock.selectedPage = opensLater ? 'no' : 'yes';
    entry.m_lblOpenTime.visible = !isOpen;
    entry.m_lblOpenTime.text = opensLater
      ? mstring.replaceString(this.mLang.MAIN.OPEN_TIME, OpenDay.map(day => WEEKDAYS[day - 1]).join('、'))
      : this.closedText;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Tower, `House_${towerId}`, entry.m_iconTower);
    entry.m_lblName.text = TowerName;
    entry.m_red.visible = logic.showRedByTowerId(towerId);
    entry.m_tier.text = mstring.replaceString(this.mLang.TIER, logic.getTowerTier(towerId).currLayer);
    entry.m_factionLimit.visible = towerId !== mtowerConst.TOWER_ID.MAIN;
    // The renderer is set before the count, so that icons drawn for the new count already use this
    // tower's factions.
    entry.m_mList.itemRenderer = (i, icon) =>
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, `Faction${FactionID[i]}`, icon.m_loaderFaction);
    entry.m_mList.numItems = FactionID.length;
  }

  private drawProgress(): void {
    const { m_groupSubUnlock, m_lblSunUnlockProDesc, m_compProgress, m_rew } = this.guiComp;
    const reward = TowerLogic.instance.getAllSubTowerCurRew();
    // With no reward to show, the whole group is hidden and the fields below keep their old values
    // unseen.
    m_groupSubUnlock.visible = !!reward;
    if (!reward) return;
    m_lblSunUnlockProDesc.text = mstring.replaceString(this.mLang.MAIN.SUB_TOWER_PRO_DESC, reward.tier);
    m_compProgress.max = reward.tot;
    // The title shows value and maximum, so a stage that none of the four sub-towers has reached
    // reads 0/4.
    m_compProgress.value = reward.ok;
    m_rew.m_canGetState.selectedPage = yesNo(reward.canGet);
    showFirstItem(m_rew.m_item, reward.rewardId, reward.canGet);
  }

  private onClickReward(): void {
    // Read again at the tap instead of kept from the last draw, so the request names the stage
    // that is current now. A missing reward and an unfinished one both end in the toast.
    const reward = TowerLogic.instance.getAllSubTowerCurRew();
    if (reward?.canGet) mtowerProto.towerSubProgressRewGetReq(reward.tier);
    else mpopupUtil.toast(this.mLang.MAIN.SUB_REWARD_NOT_OVER);
  }
}

/*
 * Runs one tower: it draws the floors, offers a fight or a sweep on them, and carries a climb from
 * one fight to the next. Taps mostly send a request, and the answers come back as events of the
 * tower logic that redraw the rows, the next reward or the red dots. Flags in the module data
 * remember which side panel was asked for, so that an answer nobody waits for opens none. A won
 * fight moves the floor list up, and that list calls back when the next fight may begin; hiding
 * the screen stops it.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { bindAchievements, showFirstItem, showSweepPrice, SWEEP } from '#src/game/bases/ladderViews';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankProto } from '#src/game/features/rank/RankProto';
import { mrankUIUtil } from '#src/game/features/rank/RankUIUtil';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { type TowerListItemGui, TowerUIGui } from '#src/gen/gui/Tower';
import type { InfiniteRecordListSC, MopUpSC } from '#src/gen/messages';
import { startLadderFight } from '../ladderFight';
import { type FloorRow, TowerCfg } from '../TowerCfg';
import { mtowerConst } from '../TowerConst';
import { mtowerEvent } from '../TowerEvent';
import { TowerLogic } from '../TowerLogic';
import { mtowerProto } from '../TowerProto';
import { FloorList } from './FloorList';
import { TowerModuleBase } from './TowerModuleBase';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { yesNo } from '#src/game/widgets/yesNo';

const { TOWER_ID, TOWER_NAME_PNG, TOWERID_2_FIGHTTYPE } = mtowerConst;
const MAIN_BOARD = mrankConst.RANK_ID.TOWER_MAIN;

/** One tower: its floors are fought and swept here. */
@fClass('TowerUIModule')
export class TowerUIModule extends TowerModuleBase<TowerUIGui, OpenData<'TowerUIModule'>> {
  override guiCls = TowerUIGui;
  override binderCls = TowerUIBinder;
}

@fClass('TowerUIBinder')
class TowerUIBinder extends FViewBinder<TowerUIModule> {
  /**
   * Made in initViews. It places the list, moves it up after a win, and holds the pending callback
   * of a climb until stop drops it.
   */
  private floors!: FloorList;
  private updateAchievementRed!: () => void;

  /**
   * Taken from the open data at each use and stored nowhere else, so the getters below always
   * speak of the same tower.
   */
  private get towerId(): number {
    return this.moduleData.towerId;
  }
  private get isMain(): boolean {
    return this.towerId === TOWER_ID.MAIN;
  }
  private get tower(): Row<'tower_global'> {
    return TowerCfg.getTowerGlobalCfg(this.towerId)!;
  }

  override initViews(): void {
    const { m_listTier, m_btnAchievement } = this.guiComp;
    this.floors = new FloorList(m_listTier, (row, floor) => this.drawFloor(row, floor));
    // With a sub-tower open, the screen of the five towers has this button.
    m_btnAchievement.visible = !TowerLogic.instance.hasSubOpen();
  }

  override addEvents(): void {
    const { m_btnRank, m_btnGift, m_nextInfo, m_iconInfo, m_btnShop, m_btnAchievement } = this.guiComp;
    m_btnRank.onClick(() => mrankUIUtil.showRankByTowerId(this.towerId));
    m_btnShop.onClick(() => StoreLogic.instance.showModule(mstoreConst.SHOP_TYPE.TOWER));
    m_btnGift.onClick(() => {
      // Set before the request goes out. The same answer also comes without a tap, and then
      // onGiftInfo only redraws the dots.
      this.moduleData.clickGift = true;
      mtowerProto.towerGiftInfoReq();
    });
    m_nextInfo.onClick(() => {
      // Works like the gift flag: onStageRewards opens the panel only when it finds this set.
      this.moduleData.clickPeriodRew = true;
      mtowerProto.towerPeriodRewInfoReq(this.towerId);
    });
    m_iconInfo.onClick(() => {
      const content = TowerCfg.getTowerTextCfg(this.tower.TextID)?.Text ?? '';
      mmodule.showGuiModule(ModuleName.CommonHelperModule, { content, isCenter: true });
    });
    this.updateAchievementRed = bindAchievements(this.listeners, m_btnAchievement, AHIEVEMENT_TYPE.TOWER);
    this.listenToLogics();
  }

  private listenToLogics(): void {
    const logic = TowerLogic.instance;
    // Wraps a handler so that it runs only for answers about the tower on this screen. It needs a
    // towerId at the top of the reply; a sweep's answer carries it inside towerInfo, which is why
    // onMopup makes the comparison itself.
    const ifOwn =
      <Reply extends { towerId: number }>(handler: (reply: Reply) => void) =>
      (reply: Reply) =>
        void (reply.towerId === this.towerId && handler(reply));
    // Redraws the rows only; the next reward and the place of the list are left to the other
    // events.
    this.listen(logic, mtowerEvent.TOWER_INFO, () => this.guiComp.m_listTier.refresh());
    this.listen(logic, mtowerEvent.TOWER_GIFT_INFO, this.onGiftInfo);
    this.listen(logic, mtowerEvent.TOWER_MOPUP, this.onMopup);
    this.listen(
      logic,
      mtowerEvent.TOWER_TIER_CHANGE,
      ifOwn(() => this.drawNextReward()),
    );
    // The fight request is sent from battleReqFunc, and this is where its result reaches the
    // battle.
    this.listen(
      logic,
      mtowerEvent.TOWER_FIGHT,
      ifOwn(reply => BattleLogic.instance.setFightInfo(reply.fightResult)),
    );
    this.listen(
      logic,
      mtowerEvent.TOWER_PASS_RECORD_INFO,
      ifOwn(reply => this.onRecords(reply)),
    );
    this.listen(
      logic,
      mtowerEvent.TOWER_PERIOD_REWGETED,
      ifOwn(() => this.onStageRewards()),
    );
    this.listen(
      logic,
      mtowerEvent.TOWER_PERIOD_GETREW,
      ifOwn(() => this.onStageRewardTaken()),
    );
    this.listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, this.drawRedDots);
    // Sweeps, fights and open days go by the day, so the tower data is asked for again, and its
    // answer refreshes the rows through TOWER_INFO.
    this.listen(DayDataUpLogic.instance, mcommonEvent.DAY_DATA_REFRESH, () => mtowerProto.towerInfoReq());
  }

  override update(): void {
    const { m_iconTit, m_btnRank, m_btnGift } = this.guiComp;
    this.module.setRenderNotStart();
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Tower, TOWER_NAME_PNG[this.towerId], m_iconTit);
    m_btnRank.visible = this.isMain;
    m_btnGift.visible = false;
    this.drawNextReward();
    this.floors.place(this.towerId);
    this.module.setRenderComplete();
    this.drawRedDots();
  }

  override beforeShow(): void {
    this.updateAchievementRed();
  }

  override onShow(): void {
    this.onBeVisible();
  }

  override onBeVisible(): void {
    AudioLogic.instance.playById(SoundId.BGM_COMMON, true, true);
  }

  /** Whoever goes elsewhere during a climb is not called back by the next fight. */
  override onBeHide(): void {
    this.floors.stop();
  }

  override beforeHide(): void {
    this.floors.stop();
  }

  /**
   * The floors exist only after initViews, hence the optional call for a screen disposed of before
   * that.
   */
  override onDispose(): void {
    this.floors?.stop();
  }

  // ---- drawing ----

  private drawRedDots(): void {
    // Gifts and the rank board belong to the main tower, so on a sub-tower both dots are put out
    // whatever the logic says.
    const { m_btnGift, m_btnRank } = this.guiComp;
    m_btnGift.setRed(this.isMain && TowerLogic.instance.hasTowerGiftCanBuy());
    m_btnRank.setRed(this.isMain && RankLogic.instance.getRankHasRed(MAIN_BOARD));
  }

  /**
   * A reward that can be taken now goes before the next one ahead, which is looked up only if none
   * is due. On floor 22 with all stages up to 20 taken, nothing is due, and the box shows the next
   * reward with the number 3, the floors still to climb. With neither, the box is hidden.
   */
  private drawNextReward(): void {
    const { m_nextInfo } = this.guiComp;
    const due = TowerLogic.instance.hasPeriodRew(this.towerId);
    const next = due ? undefined : TowerLogic.instance.getCurPeriodRew(this.towerId);
    const rewardId = due?.KeyRewardID ?? next?.rewardId;
    m_nextInfo.visible = !!rewardId;
    if (!rewardId) return;
    showFirstItem(m_nextInfo.m_item, rewardId, !!due);
    m_nextInfo.m_canGetState.selectedPage = yesNo(due);
    // A due reward leaves the number as it was, since only a reward still ahead has floors to
    // count.
    if (next) m_nextInfo.m_fntNum.text = String(next.need);
  }

  /**
   * Fills one row for one floor. The handlers below close over this floor and are set again with
   * each draw, so a row drawn for another floor acts for that one.
   */
  private drawFloor(row: TowerListItemGui, { TierNumber: floor, KeyRewardID }: FloorRow): void {
    const logic = TowerLogic.instance;
    const { towerId } = this;
    const texts = this.mLang.TOWERUI;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Tower, `Storey_${towerId}`, row.m_iconBg);
    row.m_lblTier.text = mstring.replaceString(texts.TIER, floor);
    row.m_btnChallenge.title = texts.CHALLENGE;
    row.m_btnQuickChallenge.title = texts.QUICK_CHALLENGE;
    row.m_btnFreeWipeOut.title = texts.FREE_WIPE;
    row.m_btnFreeWipeOut.setRed(true);
    row.m_btnWipeOutMax.title = texts.WIP_MAX;
    showSweepPrice(row.m_btnBuyWipeOut, texts.BUY_WIPE, this.tower.PayCost);
    // Hidden for a floor without a stage reward as well as for one whose reward has been taken, so
    // taking a reward calls for a refresh of the list.
    row.m_rew.visible = !!KeyRewardID && !logic.stageRewardHasGet(towerId, floor);
    if (row.m_rew.visible) showFirstItem(row.m_rew.m_item, KeyRewardID);
    row.m_passState.selectedPage = yesNo(logic.hasPassTier(towerId, floor));
    row.m_wipeState.selectedPage = this.offerAt(floor);
    row.m_timesPlate.visible = this.tower.MaxTier > 0;
    // The smaller of the fights left today and the floors left in the tower, this one included.
    // With five fights left on floor 19 of 20 the row says 2. Missing data counts as no fights.
    const floorsLeft = Math.min(logic.getTowerTier(towerId).challengeTimes ?? 0, this.tower.MaxTower - floor + 1);
    row.m_lblTimes.text = mstring.replaceString(texts.CHALLENGE_LEFT, floorsLeft);
    // Greying is only a look: the buttons still take taps, and fight then explains the refusal
    // with a toast.
    for (const button of [row.m_btnChallenge, row.m_btnQuickChallenge])
      button.m_isAsh.selectedPage = yesNo(!logic.hasChallengeNum(towerId));

    row.m_btnInfo.setClick(() => {
      // Keeps the floor and not just a flag, so that onRecords can tell the answer for this row
      // from one for another floor.
      this.moduleData.clickTierInfo = floor;
      mtowerProto.towerPassRecordInfoReq(towerId, floor);
    });
    row.m_btnChallenge.setClick(() => {
      this.fight(floor);
      GuideLogic.instance.touchNextGuide(row.m_btnChallenge);
    });
    // Once the free sweeps are used up, the next one is paid for.
    const sweep = () => mtowerProto.towerMopupReq(towerId);
    row.m_btnFreeWipeOut.setClick(sweep);
    // The sweep is handed over as a function, so it is not sent when the tap alone is made; a
    // player who cannot pay sends none.
    row.m_btnBuyWipeOut.setClick(() => mbagUtil.pay(this.tower.PayCost, sweep, SWEEP));
    // The same request serves both cases: with true it climbs new floors in one go, without it the
    // current floor is swept.
    row.m_btnQuickChallenge.setClick(() => mtowerProto.towerMopupReq(towerId, true));
  }

  private offerAt(floor: number): TowerListItemGui['m_wipeState']['selectedPage'] {
    const logic = TowerLogic.instance;
    // A sub-tower closes with the day, whoever is inside.
    if (!logic.canEnter(this.towerId)) return 'no';
    // With floor 12 as the highest cleared, 13 offers the fight, 12 offers a sweep, and the other
    // rows offer nothing. On floor 12 free sweeps go before bought ones, and 'wipeMax' is left
    // when both are used up.
    const { currLayer } = logic.getTowerTier(this.towerId);
    if (floor !== currLayer) return floor === currLayer + 1 ? 'challenge' : 'no';
    if (logic.hasFreeWipeOutNum(this.towerId)) return 'freeWipe';
    return logic.hasBuyWipeOutNum(this.towerId) ? 'buyWipe' : 'wipeMax';
  }

  // ---- answers ----

  private onGiftInfo(): void {
    // The dots are drawn for each answer, asked for or not; the panel needs the tap.
    this.drawRedDots();
    if (!this.moduleData.clickGift) return;
    this.moduleData.clickGift = false;
    if (this.isOnTop) mmodule.showGuiModule(ModuleName.TowerGiftModule);
  }

  /**
   * Redraws the reward for each answer about this tower, and opens the panel only after a tap.
   */
  private onStageRewards(): void {
    this.drawNextReward();
    if (!this.moduleData.clickPeriodRew) return;
    // Runs twice: at once, so the answer is used up even if the panel is not opened, and again
    // when the panel closes, so that a tap made in between leaves no flag behind.
    const closeCallback = () => void (this.moduleData.clickPeriodRew = false);
    closeCallback();
    if (!this.isOnTop) return;
    mmodule.showGuiModule(ModuleName.TowerPeriodRewModule, {
      towerId: this.towerId,
      closeTarget: this.module,
      closeCallback,
    });
  }

  /**
   * Both places show the reward: the row of its floor hides it once taken, and the box moves on to
   * the next.
   */
  private onStageRewardTaken(): void {
    this.guiComp.m_listTier.refresh();
    this.drawNextReward();
  }

  private onRecords({ towerId, layerId: tierNum, recordList }: InfiniteRecordListSC): void {
    // Null or another floor means that nobody waits for these records, and the answer is dropped.
    if (this.moduleData.clickTierInfo !== tierNum) return;
    const closeCallback = () => void (this.moduleData.clickTierInfo = null);
    closeCallback();
    if (!this.isOnTop) return;
    mmodule.showGuiModule(ModuleName.TowerTierModule, {
      towerId,
      tierNum,
      recordList,
      closeTarget: this.module,
      closeCallback,
    });
  }

  private onMopup({ towerInfo: { towerId, currLayer } }: MopUpSC): void {
    // A one-key challenge can end above the listed floors.
    if (towerId === this.towerId && currLayer !== this.floors.listedAt) {
      this.drawNextReward();
      this.floors.place(towerId);
    } else this.guiComp.m_listTier.refresh();
    mthinkUtil.cleanUp(towerId, currLayer);
  }

  // ---- fighting ----

  private fight(floor: number, autoFight = false): void {
    const { towerId, tower } = this;
    // Asked again here though the row already shows it, because the day may have changed since the
    // row was drawn, and because a climb calls this without any tap.
    if (!TowerLogic.instance.canEnter(towerId)) return mpopupUtil.toastNotOpen();
    if (!TowerLogic.instance.hasChallengeNum(towerId))
      return mpopupUtil.toast(mstring.replaceString(this.mLang.TOWERUI.CHALLENGE_MAX, tower.MaxTier));
    startLadderFight({
      mode: '摘星楼',
      id: towerId,
      tier: floor,
      missionId: TowerCfg.getTowerTierCfg(towerId, floor)!.MissionID,
      choices: TowerLogic.instance,
      prepare: {
        fightType: TOWERID_2_FIGHTTYPE[towerId]!,
        limitFaction: tower.FactionID,
        autoFight,
        // Called to go on after this fight. It leads through goOnTo back to fight with the next
        // floor, and that loop is the whole climb.
        nextFunc: () => this.goOnTo(floor + 1),
        // A function, not a value, so the fights left are counted when the question is put and not
        // when the fight is prepared.
        hasNext: () => floor < tower.MaxTower && TowerLogic.instance.hasChallengeNum(towerId),
      },
      callbacks: {
        // The title goes up as soon as the request is sent, without waiting for the answer, and
        // stays until closeCallback hides it.
        battleReqFunc() {
          mtowerProto.towreFightReq(towerId, floor);
          mmodule.showGuiModule(ModuleName.TowerFightInfoModule, { towerId, tierNum: floor });
        },
        // A defeat changes no floor, so nothing is redrawn for it.
        battleEndFunc: win => void (win && this.onWin()),
        // The title is a module of its own and would stay on the screen after the battle if it
        // were not hidden here.
        closeCallback: () => mmodule.hideModule(ModuleName.TowerFightInfoModule),
      },
      from: mlevelPriConst.LVEL_PRIVILEGE_TYPE.TOWER_BATTAL_SKIP,
    });
  }

  /**
   * Brings the screen up to date under the result: the next reward, the place of the list and the
   * dots. Climbing without a callback starts no further fight.
   */
  private onWin(): void {
    this.drawNextReward();
    this.floors.climb();
    if (this.isMain) mrankProto.toGetRankProgressInfoReq(MAIN_BOARD);
    this.drawRedDots();
  }

  /**
   * Moves the list up and begins the next fight when the list has arrived. In a tower of 20 floors
   * the call with 21 ends in a toast.
   */
  private goOnTo(floor: number): void {
    if (floor > TowerCfg.getTowerCfg(this.towerId).length) return mpopupUtil.toast(this.mLang.TOWERUI.PASS_ALL);
    if (GuideLogic.instance.isTowerRewardGuide()) return;
    this.drawNextReward();
    // The auto-next setting is read inside the callback, so it counts as it stands when the fight
    // begins. Leaving the screen before that stops the floors, and the callback is not run.
    this.floors.climb(() => this.fight(floor, TowerLogic.instance.isAutoNext(this.towerId)));
  }
}

/*
 * Connects the lobby's buttons to their screens and keeps their red dots, edge entrances,
 * countdown and hints current. Click handlers are bound once in `initViews`; `onShow` then redraws
 * what may have changed while the lobby was away. Whether a dot is lit is decided in
 * `lobbyRedDots`, and the methods here just carry the answer to the right button. Some screens
 * need data from the server first: the tap sends the request and notes the awaited screen in
 * `LobbyLogic`, and the arriving answer opens it if it is still wanted.
 */
import {
  countDown,
  daysOrClock,
  fClass,
  FViewBinder,
  GameLayer,
  type JTimer,
  mmodule,
  type ModuleShowData,
  mtime,
  secondsUntil,
} from '#src/framework';
import { type UiObject, UiTween } from '#src/uikit';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { marenaProto } from '#src/game/features/arena/ArenaProto';
import { followGoods } from '#src/game/features/bag/followGoods';
import { CloudSpaceLogic } from '#src/game/features/cloudspace/CloudSpaceLogic';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mknightProto } from '#src/game/features/knight/KnightProto';
import { muser } from '#src/game/player/UserData';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { TaskLogic } from '#src/game/features/task/TaskLogic';
import { mtowerProto } from '#src/game/features/tower/TowerProto';
import { mtowerUIUtil } from '#src/game/features/tower/TowerUIUtil';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { setRed } from '#src/game/widgets/setRed';
import { arrivalPrompts } from './arrivalPrompts';
import type { CompLeftExt } from './CompLeftExt';
import type { CompRightExt } from './CompRightExt';
import { LobbyLogic } from '../LobbyLogic';
import { lobbyRedDots as red } from './lobbyRedDots';
import { mmainSceneConst } from '../MainSceneConst';
import { MainScenePoisitionCfg } from '../MainScenePoisitionCfg';
import type { MainSceneModule } from './MainSceneModule';

const FOLDED_ANGLE = -45;

/**
 * Builds a click handler and opens nothing by itself. Name and data are fixed when the button is
 * bound.
 */
const open = (name: string, data?: ModuleShowData) => () =>
  mmodule.showGuiModule(name, data as Record<string, unknown>);

/** The lobby's buttons, their red dots, and the prompts shown on arrival. */
@fClass('MainSceneBinder')
export class MainSceneBinder extends FViewBinder<MainSceneModule> {
  /**
   * Has to stay in step with the `expanded` state of the lists at the right, which `fold` flips
   * together with it.
   */
  private _isExpand = true;
  /**
   * Set once the details of the travelling heroes have been dealt with, so they are requested at
   * most once by this binder.
   */
  private _formationOnce = false;
  private _isInitActivity = false;
  /**
   * The pending idle hint, or null when none is scheduled.
   */
  private _travelGuideTimer: JTimer | null = null;
  /** Tips of finished tasks so far: each has a screen of its own. */
  private TaskNum = 0;

  readonly showHangUpReward = arrivalPrompts.showHangUpReward;
  readonly checkAutoSwordAlert = arrivalPrompts.checkAutoSwordAlert;
  readonly checkMonthCard = arrivalPrompts.checkMonthCard;

  get leftModel(): CompLeftExt {
    return this.guiComp.m_left;
  }
  /**
   * The right edge uses the same component as the left; the side passed to `updateLeftData` tells
   * them apart.
   */
  get rightModel(): CompLeftExt {
    return this.guiComp.m_right;
  }
  get rightTopModel(): CompRightExt {
    return this.guiComp.m_rightTop;
  }

  override initViews(): void {
    this._addClick();
    this.onTasktips();
    this.getAllTeamRoleInfo();
  }

  /** Panels over the town pay out, too. */
  override addEvents(): void {
    followGoods(this, () => {
      // Goods can arrive while the lobby is hidden. Nothing is redrawn then, and `onShow` brings
      // the knight dot up to date later.
      if (!this.module.visible) return;
      this.updateKnightRed();
      this.updateRecruitDot();
    });
  }

  override onShow(): void {
    this.showHangUpReward();
    this.checkAutoSwordAlert();
    // Has an effect just once, the first time the lobby is the top module. The call to
    // `updateAllPositionData` below covers the later visits.
    this._onUpdateActivityPop();
    this.checkTaskRed();
    this.updateShopRedDot();
    this.updateTianjiRedDot();
    this.updateAllPositionData();
    this.updateAchievementRedPoint();
    this.updateKnightRed();
    this.updateCloudSpaceRed();
    this.showCloudSpaceTime();
    this.updateWujiRedDot();
  }

  override onBeVisible(): void {
    ActivityLogic.instance.checkShowPushGift();
  }

  // ---- buttons ----

  _addClick(): void {
    const { m_bg, m_bottom, m_btnStrate, m_btnTask, m_loaderShrink } = this.guiComp;
    const { m_layer1: street, m_layer2: slope, m_layer3: ridge } = m_bg;
    const bind = (button: UiObject, action: () => void) => button.onClick(action, this);
    const notOpen = () => mpopupUtil.toastNotOpen();

    bind(m_bottom.m_btnPeople, () => TravelLogic.instance.showTravel());
    bind(m_bottom.m_btnKnight, open(ModuleName.KnightModule));
    bind(m_bottom.m_btnPackage, () => {
      mmodule.showGuiModule(ModuleName.BagMainModule);
      this.module.checkFirstClick();
    });
    bind(m_bottom.m_btnTreasure, ifOpen(ModuleName.TreasureEquipMainModule, open(ModuleName.TreasureEquipMainModule)));
    // Membership is checked at the tap, not when binding, so joining or leaving a junto takes
    // effect without binding the button again.
    bind(m_bottom.m_btnJunto, () =>
      mmodule.showGuiModule(muser.myData.checkIsInJunto() ? ModuleName.JuntoMainModule : ModuleName.JuntoListModule),
    );
    bind(
      m_bottom.m_btnWorld,
      ifOpen(ModuleName.WorldMainModule, () => muiUtil.showTransitionWillModule(ModuleName.WorldMainModule)),
    );
    bind(m_btnStrate, open(ModuleName.StrateMainModule));
    bind(m_btnTask, () => LobbyLogic.instance.showTaskAfterGetData());
    bind(m_loaderShrink, () => this.fold());

    for (const button of [street.m_btnGM, street.m_btnSmeltRoom, ridge.m_btnSecretSpace]) button.setDefUnlock(true);
    bind(street.m_btnShop, open(ModuleName.StoreMainModule));
    bind(street.m_btnMail, open(ModuleName.MailModule));
    bind(street.m_btnRecruit, open(ModuleName.RecruitMainModule));
    bind(street.m_btnGM, open(ModuleName.GMModule));
    bind(street.m_btnSmeltRoom, open(ModuleName.BattleChoiceModule));
    bind(street.m_btnKORing, notOpen);
    bind(street.m_btnSZThings, open(ModuleName.TreasureDrawMainModule));
    bind(street.m_btnWuji, open(ModuleName.WujiMainModule));
    bind(street.m_btnResInstance, ifOpen(ModuleName.WorldResInstanceModule, open(ModuleName.WorldResInstanceModule)));
    bind(street.m_btTianji, () => StoreLogic.instance.showTitleShop());
    bind(street.m_btOfferReward, open(ModuleName.JuntoOfferRewardModule));
    bind(street.m_btnAuction, open(ModuleName.AuctionMainModule));

    bind(slope.m_btnRank, open(ModuleName.RankMainModule));
    bind(slope.m_btnShu, notOpen);
    bind(slope.m_btnDecisiveBattle, notOpen);
    bind(slope.m_btnCloudSpace, () => this.openCloudSpace());
    bind(slope.m_btnArena, open(ModuleName.ArenaMainModule));

    bind(ridge.m_btnKnightTrial, open(ModuleName.KnightTrialMainModule));
    bind(ridge.m_btnAchievement, notOpen);
    bind(ridge.m_btnSwordTop, notOpen);
    bind(ridge.m_btnNineFloor, notOpen);
    // The tap merely asks for the tower's data and notes the wish; `onTowerInfo` opens the screen
    // when the data comes.
    bind(ridge.m_btnSwordTomb, () => {
      mtowerProto.towerAllInfoReq();
      LobbyLogic.instance.awaitScreen('tower');
    });
    bind(ridge.m_btnSecretSpace, open(ModuleName.SecretSpaceMainModule, {}));
  }

  private openCloudSpace(): void {
    // Until the data has arrived a tap does nothing. After that, an empty `roleList` leads to the
    // choice of heroes and a filled one to the main screen.
    const all = CloudSpaceLogic.instance.cloudSpaceAllData;
    if (all)
      mmodule.showGuiModule(all.roleList.length ? ModuleName.CloudSpaceMainModule : ModuleName.CloudSpaceSelRoleModule);
  }

  /**
   * Any tower answer refreshes the dot, but the screen opens only if a tap is waiting for it.
   * Closing the tower refreshes the dot once more.
   */
  onTowerInfo(): void {
    this.updateTowerRed();
    if (LobbyLogic.instance.isAwaited('tower'))
      mtowerUIUtil.openTower({ closeCallback: () => this.updateTowerRed(), closeTarget: this.module });
  }

  private fold(): void {
    const { m_btnShrink } = this.guiComp;
    if (UiTween.isTweening(m_btnShrink)) return; // the lists are still on their way
    // Flipped only after the check above. `CompRightExt` ignores clicks while its second row
    // slides, so a fold accepted too early could leave the arrow and the lists in opposite states.
    this._isExpand = !this._isExpand;
    this.rightModel._onClickArrow();
    this.rightTopModel._onClickArrow();
    // Turns the arrow between 0 and -45 degrees in 0.3 seconds, the same time the top rows take to
    // slide. That is why this one tween can serve as the lock for the whole fold.
    mtweenUtil.showGuiTweenTo(
      m_btnShrink,
      'rotation',
      m_btnShrink.rotation,
      this._isExpand ? 0 : FOLDED_ANGLE,
      0.3,
      null,
      'quadOut',
    );
  }

  override onBeHide(): void {
    // Forgets the awaited screen, so an answer that comes late does not open it over whatever the
    // player has moved on to.
    LobbyLogic.instance.awaitScreen(null);
  }

  updateBtns(): void {
    const { m_btnSmeltRoom, m_btnGM, m_btnKORing } = this.guiComp.m_bg.m_layer1;
    // Both buttons follow `isTest`, while `m_btnKORing` stays hidden for every account.
    m_btnSmeltRoom.visible = m_btnGM.visible = muser.myData.isTest;
    m_btnKORing.visible = false;
  }

  // ---- red dots ----

  updateRecruitDot(): void {
    this.guiComp.m_bg.m_layer1.m_btnRecruit.setRed(red.recruit());
  }
  _onCheckTravelRed(): void {
    this.guiComp.m_bottom.m_btnPeople.setRed(red.travel());
  }
  updateCloudSpaceRed(): void {
    this.guiComp.m_bg.m_layer2.m_btnCloudSpace.setRed(red.cloudSpace());
  }
  updateWujiRedDot(): void {
    this.guiComp.m_bg.m_layer1.m_btnWuji.setRed(red.wuji());
  }
  updateResInstanceRedDot(): void {
    this.guiComp.m_bg.m_layer1.m_btnResInstance.setRed(red.resources());
  }
  updateTianjiRedDot(): void {
    this.guiComp.m_bg.m_layer1.m_btTianji.setRed(red.titleShop());
  }
  updateShopRedDot(): void {
    this.guiComp.m_bg.m_layer1.m_btnShop.setRed(red.shop());
  }
  updateBtnRedPoint(): void {
    this.guiComp.m_bottom.m_btnJunto.setRed(red.guild());
  }
  updateOfferRewardRed(): void {
    this.guiComp.m_bg.m_layer1.m_btOfferReward.setRed(red.bounties());
  }
  updateWorldRed(): void {
    this.guiComp.m_bottom.m_btnWorld.setRed(red.world());
  }
  updateKnightRed(): void {
    this.guiComp.m_bottom.m_btnKnight.setRed(red.knight());
  }
  updateArenaRed(): void {
    this.guiComp.m_bg.m_layer2.m_btnArena.setRed(red.arena());
  }
  _onCheckKnightTrialRed(): void {
    this.guiComp.m_bg.m_layer3.m_btnKnightTrial.setRed(red.knightTrial());
  }
  updateTowerRed(): void {
    this.guiComp.m_bg.m_layer3.m_btnSwordTomb.setRed(red.tower());
  }
  updateTreasureRed(): void {
    this.guiComp.m_bottom.m_btnTreasure.setRed(red.treasure());
  }
  checkTaskRed(): void {
    setRed(this.guiComp.m_btnTask, red.tasks());
  }

  /**
   * Refreshes the dots that depend on progress in many places at once. Those of the shop, the
   * title shop, the cloud space and the tasks are not among them; `onShow` calls these separately.
   */
  updateAchievementRedPoint(): void {
    this._onCheckTravelRed();
    this.updateArenaRed();
    this.updateTowerRed();
    this._onCheckKnightTrialRed();
    this.updateWorldRed();
    this.updateKnightRed();
    this.updateBtnRedPoint();
    this.updateTreasureRed();
    this.updateWujiRedDot();
    this.updateOfferRewardRed();
  }

  // ---- entrances at the edges ----

  updateAllPositionData(): void {
    const { m_groupShrink } = this.guiComp;
    // The binder passes itself along, so the edge components can work with it.
    this.leftModel.updateLeftData(this, 'left');
    this.rightModel.updateLeftData(this, 'right');
    this.rightTopModel.updateRightData();
    // The fold button depends on the entrances configured for the right edge alone; those in the
    // top rows do not keep it visible.
    m_groupShrink.visible =
      MainScenePoisitionCfg.getScenePositionData(mmainSceneConst.POSITION_TYPE.MAIN_Right).length > 0;
  }

  updateLeftRed(): void {
    this.updateAllPositionData();
  }

  _onUpdateActivityPop(): void {
    // The flag is set only after both checks pass, so a call made while another module is on top
    // does not use up the single run.
    if (this._isInitActivity || !mmodule.isModuleTop(ModuleName.MainSceneModule)) return;
    this._isInitActivity = true;
    this.updateAllPositionData();
  }

  // ---- until the dungeon above the clouds begins anew ----

  showCloudSpaceTime(): void {
    const { m_cloudSpaceDisTimNode, m_cloudSpaceDisTimeLab } = this.guiComp.m_bg.m_layer2;
    // Without data the end is 0, which hides the node. When the time runs out the method runs
    // again and reads `endTime` anew, so the node either disappears or counts towards the next
    // end.
    const end = CloudSpaceLogic.instance.cloudSpaceAllData?.endTime ?? 0;
    m_cloudSpaceDisTimNode.visible = secondsUntil(end) > 0;
    countDown(
      m_cloudSpaceDisTimeLab,
      end,
      seconds => daysOrClock(seconds, mtime.ZDH),
      () => this.showCloudSpaceTime(),
    );
  }

  // ---- heroes and the arena ----

  getAllTeamRoleInfo(): void {
    if (this._formationOnce) return;
    // Set before the team is looked at, so an empty team also counts as done and no request
    // follows later.
    this._formationOnce = true;
    const heroes = muser.myData.getFmtTeamPosMap(mcommonConst.FORMATION_FID.TRAVEL, 0) ?? [];
    if (heroes.length) mknightProto.kinghtDetailReq(heroes.map(({ roleUId }) => String(roleUId)));
  }

  /** The details of heroes have arrived. */
  dealAllTeamDetailInfo(): void {
    this.updateKnightRed();
  }

  backMainSceneRefresh(): void {
    this.refreshArenaTicket();
  }

  refreshArenaTicket(): void {
    // The dot is drawn at once from the data at hand, and fresh data is requested just for players
    // who have the arena unlocked.
    this.updateArenaRed();
    if (UnlockLogic.instance.isUnlockModule(ModuleName.ArenaMainModule, false)) marenaProto.arenaInfoReq();
  }

  // ---- hints ----

  hideTravelGuide(): void {
    this.guiComp.m_groupTravelGuide.visible = false;
  }

  /** Shows a pointing hand on the road button for new players who are idle. */
  checkTravelShow(): void {
    // Each call starts the wait over. Stopping the old timer first ensures that no more than one
    // hint is pending, and a hand already on screen is hidden.
    this._travelGuideTimer?.stop();
    this._travelGuideTimer = null;
    this.hideTravelGuide();
    const isFar = TravelLogic.instance.getShowTravelId() >= CommonCfg.getGlobalNumber(GLOBAL_ID.BACK_TRAVEL_ID);
    // Players who have reached the configured travel id get no hint, nor does anyone in the middle
    // of a guide.
    if (isFar || GuideLogic.instance.isGuideIng()) return;
    this._travelGuideTimer = this.module.timer.scheduleOnce(
      this,
      () => {
        this._travelGuideTimer = null;
        // Asked again because a guide may have begun during the wait, and two pointing hands would
        // compete.
        if (GuideLogic.instance.isGuideIng()) return;
        const { m_groupTravelGuide, m_3dloaderGuide, m_guideTipAnim } = this.guiComp;
        m_groupTravelGuide.visible = true;
        mspineUtil.setSpine(BundleName.Guide, 'skeleton', m_3dloaderGuide, 'hand_texiao');
        m_guideTipAnim.play();
      },
      CommonCfg.getGlobalNumber(GLOBAL_ID.BACK_TRAVEL_ANIM_TIME),
    );
  }

  onTasktips(): void {
    for (const tips of TaskLogic.instance._tipsArr) {
      // The running number gives each tip an instance name of its own, `TaskTips0`, `TaskTips1`
      // and so on, so that a new tip does not take over the screen of an earlier one.
      const data = { tips, instanceName: `TaskTips${this.TaskNum++}` };
      mpopupUtil.showPop(ModuleName.TaskTipsModule, data, GameLayer.Top, POPUP_ZINDEX.TASK);
    }
  }
}

/** Toasts the missing condition if the screen is still locked. */
const ifOpen = (name: string, action: () => void) => () => {
  // Checked at each tap, so a screen unlocked during play opens without its button being bound
  // again.
  if (UnlockLogic.instance.isUnlockModule(name)) action();
};

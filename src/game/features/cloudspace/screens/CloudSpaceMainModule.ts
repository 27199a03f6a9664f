/*
 * Drives the dungeon's main screen, from the request for the record to fights, rewards and the
 * countdown. Showing the module sends that request, and the binder draws the floor when
 * CLOUD_SPACE_ALL_DATA fires. CloudSpaceLogic holds the state shared with the other panels
 * (record, roster, current fighter), FloorGrid draws the cells and hands taps back, and
 * mcloudSpaceProto carries requests out. Taps on guards, the door or the quick fight change
 * nothing on the floor themselves: the redraw waits for an event from the logic. When the cycle
 * ends, the screen closes together with the panels above it.
 */
import { Color } from '#src/engine';
import {
  countDown,
  daysOrClock,
  fClass,
  FViewBinder,
  mmodule,
  mstring,
  mtime,
  mtrace,
  secondsUntil,
} from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankUIUtil } from '#src/game/features/rank/RankUIUtil';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { askPrice } from '#src/game/shell/TapRun';
import { setLive } from '#src/game/widgets/components/setLive';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { setRed } from '#src/game/widgets/setRed';
import { type CloudSpaceKnightGui, CloudSpaceMainUIGui } from '#src/gen/gui/CloudSpace';
import type { SingledOutChooseGridSC, SingledOutFightSC, SoGrid } from '#src/gen/messages';
import type { UiButton, UiText } from '#src/uikit';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { CloudSpaceLogic, isStanding } from '../CloudSpaceLogic';
import { mcloudSpaceProto } from '../CloudSpaceProto';
import { CloudSpacePanel } from './CloudSpacePanel';
import { drawKnight, showHelp } from './CloudSpaceUIUtil';
import { FloorGrid } from './FloorGrid';

const { AFFAIR_ID, BATTLE_RESULT, G_ID, LOCAL_KEY, SERTOCLI, TEXT_ID, TRADER_ITEMID, UNLOCK_NAME } = mcloudSpaceConst;
/** They beat guards without a fight. */
const BEFORE_FIGHTS = [PacketID.WS_MSG_CLOUD_FAST_FIGHTTING, PacketID.WS_MSG_CLOUD_USE_ITEM_FOR_MONSTER] as const;
const LABEL_COLOR = { OPEN: Color.hex('#DBDBDB'), LOCKED: Color.hex('#6E6E6E') };
/**
 * Ties each toggle's saved setting to the unlock that gates it. ToggleKey is derived from these
 * keys, so a new toggle needs an entry here before drawToggle and onClickToggle accept it.
 */
const TOGGLE_UNLOCKS = {
  [LOCAL_KEY.SET_AUTO_RECEVIE]: UNLOCK_NAME.AUTO_TURNTABLE_UNLOCK,
  [LOCAL_KEY.SET_QUICK_FIGHT_BOSS]: UNLOCK_NAME.FIGHT_BOSS_UNLOCK,
};

/**
 * leave() matches these by module name, because its class test finds just the screens built on
 * CloudSpacePanel.
 */
const SHOP_DIALOGS: readonly string[] = [
  ModuleName.BagDetailModule,
  ModuleName.BagEquipModule,
  ModuleName.BagSoulJadeModule,
];

type ToggleKey = keyof typeof TOGGLE_UNLOCKS;

/** One floor of the dungeon: its cells, the roster, and the ways into the panels. */
@fClass('CloudSpaceMainModule')
export class CloudSpaceMainModule extends CloudSpacePanel<CloudSpaceMainUIGui> {
  override guiCls = CloudSpaceMainUIGui;
  override binderCls = CloudSpaceMainBinder;
  /**
   * Replaces the inherited object instead of merging with it, so the emptyClose of CloudSpacePanel
   * is absent here.
   */
  override defData: PanelOptions = { showBack: true, showLobbyTop: true, notShowHead: true };

  protected override beforeShow(): void {
    super.beforeShow();
    // Sent on each showing. The drawing happens later, in updateUI, so nothing may assume that the
    // record is fresh at this point.
    mcloudSpaceProto.toGetCloudSpaceAllDataReq();
  }
}

@fClass('CloudSpaceMainBinder')
class CloudSpaceMainBinder extends FViewBinder<CloudSpaceMainModule> {
  private grid!: FloorGrid;
  /** Whether a floor has been drawn since the screen opened. */
  private isDrawn = false;

  override initViews(): void {
    // The timer goes in as a function, so the grid can read module.timer at the moment it needs it
    // instead of keeping the value from construction.
    this.grid = new FloorGrid(
      this.guiComp,
      () => this.module.timer,
      id => this.onClickMonster(id),
    );
    // List positions equal roster positions, here and in onClickItem, so an index passes between
    // list and logic without translation.
    this.guiComp.m_heroList.itemRenderer = (i, cell) => this.knightItemRender(i, cell);
  }

  override addEvents(): void {
    const gui = this.guiComp;
    gui.m_rewardPreViewBtn.onClick(() => mmodule.showGuiModule(ModuleName.CloudSpaceRewardModule, {}));
    gui.m_rankBtn.onClick(() => mrankUIUtil.showRankByRankId(mrankConst.RANK_ID.CLOUD_SPACE, true));
    gui.m_helpBtn.onClick(showHelp);
    gui.m_btnBuff.onClick(() => mmodule.showGuiModule(ModuleName.CloudSpaceBuffModule, {}));
    gui.m_healthPotionBtn.onClick(() => mmodule.showGuiModule(ModuleName.CloudSpaceReviveModule, {}));
    gui.m_deadlyPoisonBtn.onClick(() => mmodule.showGuiModule(ModuleName.CloudSpaceUsePoisonModule, {}));
    gui.m_businessmanBtn.onClick(() => this.callTrader());
    gui.m_spaceShopBtn.onClick(() => mmodule.showGuiModule(ModuleName.CloudSpaceShopModule));
    gui.m_autoReciveBtn.onClick(() => this.onClickToggle(LOCAL_KEY.SET_AUTO_RECEVIE, gui.m_autoReciveBtn));
    gui.m_quickFightMonsterBtn.onClick(() =>
      this.onClickToggle(LOCAL_KEY.SET_QUICK_FIGHT_BOSS, gui.m_quickFightMonsterBtn),
    );
    gui.m_nextDoor.onClick(this.toNextFloor, this);
    gui.m_heroList.onClickItem(i => this.onClickknight(i));

    const logic = CloudSpaceLogic.instance;
    this.listen(logic, mcloudSpaceEvent.CLOUD_SPACE_ALL_DATA, this.updateUI);
    this.listen(logic, mcloudSpaceEvent.CLOUD_SPACE_BATTLE_END, this.onBattleEnd);
    this.listen(logic, mcloudSpaceEvent.CLOUD_EVT_REWARD, this.onEvtReward);
    // Dispatched by the pre-fight panel when another hero is picked there, which keeps the fighter
    // marked here the same as the one shown there.
    this.listen(logic, mcloudSpaceEvent.CLOUD_ROLE_IDX, this.onClickknight);
    this.listen(logic, mcloudSpaceEvent.CLOUD_GRID_UPDATE, this.updateGrid);
    this.listen(logic, mcloudSpaceEvent.GET_REWARD, this.updateRedDot);
    // The two red dots have different owners, so updateRedDot listens to the rank logic as well as
    // to the dungeon's own GET_REWARD.
    this.listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, this.updateRedDot);
    this.listen(logic, mcloudSpaceEvent.UPDATE_HERO_HP, this.updateHero);
    this.listen(logic, mcloudSpaceEvent.UPDATE_ITEM, this.updateItemNum);
    // The trader's shop opens when the visit data arrives, not when callTrader sends its request.
    this.listen(logic, mcloudSpaceEvent.GET_DISSHOP_INFO, visit =>
      mmodule.showGuiModule(ModuleName.CloudSpaceDisShopModule, visit),
    );
  }

  override updateLang(): void {
    this.guiComp.m_fallenTip.text = this.mLang.TOAST.ALL_FALLEN;
  }

  /** Nothing of the floor shows until its record has come. */
  override beforeShow(): void {
    const { m_mainTitle, m_timePlate, m_fallenPlate, m_heroList } = this.guiComp;
    const { m_healthPotionNum, m_deadlyPoisonNum, m_businessmanNum } = this.guiComp;
    // Must fall back to false on each opening, since leaveForNewCycle uses it to tell a fresh
    // entry from a floor that ended while on view.
    this.isDrawn = false;
    this.grid.clear();
    m_heroList.numItems = 0;
    // A plain title for the wait; updateUI replaces it with the one that carries the floor number.
    m_mainTitle.text = '云间客';
    m_timePlate.visible = m_fallenPlate.visible = false;
    for (const label of [m_healthPotionNum, m_deadlyPoisonNum, m_businessmanNum]) label.text = '';
  }

  /**
   * Redraws the whole screen from the record. Without a record it stops, and with an empty roster
   * it leaves, so the steps below can count on having both.
   */
  private updateUI(): void {
    const logic = CloudSpaceLogic.instance;
    const all = logic.cloudSpaceAllData;
    if (!all) return mtrace.error('cloudSpaceAllData is null');
    if (!all.roleList.length) return this.leaveForNewCycle();
    this.isDrawn = this.guiComp.m_timePlate.visible = true;
    this.grid.draw(all.curFloor);
    this.updateHero();
    this.guiComp.m_mainTitle.text = mstring.replaceString(this.mLang.CLOUDSPACE_MAIN_TITLE, all.curFloor);
    this.updateTime(all.endTime);
    this.updateToggleState();
    this.updateFastFight(logic.offersQuickFight());
    this.updateItemNum();
    this.updateRedDot();
  }

  /** Without a roster there is no floor. Whoever has only just come in is asked for one. */
  private leaveForNewCycle(): void {
    // Leaving has to come first: the roster choice is a CloudSpacePanel too, and leave() could
    // hide it again if it were already open.
    this.leave();
    if (!this.isDrawn) mmodule.showGuiModule(ModuleName.CloudSpaceSelRoleModule);
  }

  /** With the panels of this floor, which belongs to the past, and the dialogs of its shop. */
  private leave(): void {
    // Loops over a reversed copy, so that hiding a screen cannot disturb the iteration and later
    // entries go first. This main screen is itself a CloudSpacePanel and is hidden along with the
    // rest.
    for (const screen of [...(mmodule.getManager().getLayerModule() ?? [])].reverse())
      if (screen instanceof CloudSpacePanel || SHOP_DIALOGS.includes(screen.moduleName)) screen.hide();
  }

  // ---- heroes and fights ----

  private updateHero(): void {
    const logic = CloudSpaceLogic.instance;
    // Comes before the list is filled, because the renderer marks whichever hero batKnightIndex
    // names at that moment.
    if (!logic.checkBatKnightIsLife()) logic.resetBatKnight();
    this.guiComp.m_fallenPlate.visible = !logic.hasLivingKnight();
    fillCentred(this.guiComp.m_heroList, logic.roster.length);
  }

  private knightItemRender(index: number, cell: CloudSpaceKnightGui): void {
    const { roster, batKnightIndex } = CloudSpaceLogic.instance;
    drawKnight(cell, roster[index]!, index === batKnightIndex);
  }

  private onClickknight(index: number): void {
    const logic = CloudSpaceLogic.instance;
    // Fallen heroes cannot become the fighter, and picking the current one again costs no redraw.
    // The same guard covers indexes that arrive through CLOUD_ROLE_IDX.
    if (!logic.isAlive(index) || index === logic.batKnightIndex) return;
    logic.setBatKnightIndex(index);
    // The mark moves but the number of heroes stays the same, so a refresh does without
    // fillCentred.
    this.guiComp.m_heroList.refresh();
  }

  /**
   * Turns a tap on a monster into a fight or into the pre-fight panel. The checks run from the
   * hero to the monster to requests still pending, and a boss stays closed until its guards are
   * gone. With automatic guard fights on, a guard is fought at once by the current hero, while a
   * boss still gets the panel.
   */
  private onClickMonster(id: number): void {
    const logic = CloudSpaceLogic.instance;
    const roleIndex = logic.batKnightIndex;
    const [hero, monster] = [logic.roster[roleIndex], logic.cloudSpaceMonsterMap[id]!];
    if (!hero) return mpopupUtil.toast('未选择侠客');
    // It may have fallen already to what is still under way.
    if (!isStanding(monster) || GameProxy.instance.isWaitingFor(...BEFORE_FIGHTS)) return;
    if (monster.isBoss && !logic.isOnlyBoss()) return mpopupUtil.toast(this.mLang.TOAST.GUARDS_FIRST);
    if (!monster.isBoss && logic.isAutoFightGuard()) return mcloudSpaceProto.toDoBattleReq(id, hero.roleUId);
    const { monsterId } = monster;
    const roleID = RoleCfg.getRole(monsterId)?.RoleID;
    // roleIndex makes the panel open on the hero marked here.
    mmodule.showGuiModule(ModuleName.CloudSpacePreBModule, { roleID, misssionId: id, roleIndex, monsterId });
  }

  /**
   * Takes a finished fight, won or lost. Hero life and the quick-fight button are refreshed before
   * the defeat check, so a loss updates them too; the grid animation and the item counters follow
   * a win.
   */
  private onBattleEnd(result: SingledOutFightSC): void {
    this.updateHero();
    this.updateFastFight(CloudSpaceLogic.instance.offersQuickFight());
    if (result.result === BATTLE_RESULT.DEFEDTED) return mpopupUtil.toast('战斗失败!!');
    mpopupUtil.toast('战斗成功,已自动探索周围区域');
    this.grid.playWin(result);
    this.updateItemNum();
  }

  /**
   * Visibility follows the unlock, while the grey page and the red dot follow isOffered. That is a
   * parameter because onClickFastFight passes false as soon as it is tapped, without waiting for
   * the logic to change its answer.
   */
  private updateFastFight(isOffered: boolean): void {
    const button = this.guiComp.m_fastFightting;
    button.visible = CloudSpaceLogic.instance.isUnlocked(UNLOCK_NAME.QUICK_FIGHT_UNLOCK);
    button.m_isAsh.selectedPage = isOffered ? 'no' : 'yes';
    button.setRed(isOffered);
    // Set even when nothing is offered, so that a tap on the grey button can explain why. It also
    // restores the handler that onClickFastFight removes.
    button.setClick(this.onClickFastFight, this);
  }

  private onClickFastFight(): void {
    if (!CloudSpaceLogic.instance.offersQuickFight()) return mpopupUtil.toast(this.whyNoFastFight());
    this.updateFastFight(false);
    // Must follow updateFastFight, which has just set the handler again. Without it a second tap
    // could send the request twice; the next full redraw or battle end brings the handler back.
    this.guiComp.m_fastFightting.clearClick();
    mcloudSpaceProto.toDoFastBattleReq();
  }

  /**
   * Gives the first reason that applies, so an empty floor wins over a fallen roster. After those,
   * curFloor 3 with topFloor 5 gives NO_QUICK_FIGHTS, while 5 with 5 gives the configured text.
   */
  private whyNoFastFight(): string {
    const logic = CloudSpaceLogic.instance;
    const { curFloor = 0, topFloor = 0 } = logic.cloudSpaceAllData ?? {};
    const { FLOOR_EMPTY, ALL_FALLEN, NO_QUICK_FIGHTS } = this.mLang.TOAST;
    if (logic.isMonsterAllDied()) return FLOOR_EMPTY;
    if (!logic.hasLivingKnight()) return ALL_FALLEN;
    return curFloor < topFloor ? NO_QUICK_FIGHTS : CloudSpaceCfg.getText(TEXT_ID.DIS_FAST_FIGHT);
  }

  /** Above the last floor the server decides. */
  private toNextFloor(): void {
    // The unlock test concerns the floor to be entered: from floor 4 it reads the entry for floor
    // 5. If there is no such entry, the test is skipped and the request goes out.
    const next = CloudSpaceCfg.getSingledoutFloorCfgByFloor(CloudSpaceLogic.instance.cloudSpaceAllData!.curFloor + 1);
    if (!next || UnlockLogic.instance.isUnlockByCfg(next, true)) mcloudSpaceProto.toNextFloorReq();
  }

  // ---- cells ----

  private onEvtReward({ gridList, itemList, allItemList, serToCli }: SingledOutChooseGridSC): void {
    const isPushed = serToCli === SERTOCLI.YES;
    const isWheel = gridList.length === 1 && gridList[0]!.eventId === AFFAIR_ID.TURNTABLE;
    // The wheel opens for exactly one turntable cell that was not pushed and that has prizes to
    // list. Two cells at once, a pushed result or an empty allItemList show the items as toasts
    // instead.
    if (isWheel && !isPushed && allItemList.length)
      mmodule.showGuiModule(ModuleName.CloudSpaceTurntableModule, { rewards: allItemList, getRewards: itemList });
    else for (const { itemId, num } of itemList) mpopupUtil.propToast({ itemData: { itemId, itemNum: num } });
    // Cells that the drawn grid does not hold are passed over, so a result may name more cells
    // than are on view.
    for (const grid of gridList) if (this.grid.hasCell(grid.id)) this.grid.updateGridStateByEvent(grid, isPushed);
    this.updateItemNum();
  }

  /**
   * The event may come without a cell; the counters are refreshed either way.
   */
  private updateGrid(grid?: SoGrid | null): void {
    if (grid) this.grid.updateGridStateByEvent(grid, false);
    this.updateItemNum();
  }

  // ---- toggles ----

  private updateToggleState(): void {
    const gui = this.guiComp;
    const logic = CloudSpaceLogic.instance;
    // Being shown and being unlocked are separate conditions, so a toggle can be visible but grey,
    // and a tap on it then tells how to unlock it.
    gui.m_quickFightMonsterNode.visible = logic.isShowTogggleById(G_ID.UNLOCK_AUTO_FIGHT_GUARD_SHOW);
    gui.m_autoReciveNode.visible = logic.isShowTogggleById(G_ID.UNLOCK_AUTO_TURNTABLE_SHOW);
    this.drawToggle(LOCAL_KEY.SET_AUTO_RECEVIE, gui.m_autoReciveBtn, gui.m_autoReciveLab);
    this.drawToggle(LOCAL_KEY.SET_QUICK_FIGHT_BOSS, gui.m_quickFightMonsterBtn, gui.m_quickFightMonsterLab);
    // Runs after drawToggle, which sets the selected state read here. The server gets 1 for on and
    // 0 for off, and a locked toggle counts as off.
    mcloudSpaceProto.toTellAutoRecevieSet(Number(gui.m_autoReciveBtn.selected));
  }

  private drawToggle(key: ToggleKey, button: UiButton, label: UiText): void {
    const logic = CloudSpaceLogic.instance;
    const isOpen = logic.isUnlocked(TOGGLE_UNLOCKS[key]);
    // A saved setting counts just while its unlock holds: saved as true but locked, the button is
    // drawn unselected and the saved value stays as it is.
    button.selected = isOpen && logic.getLocalSetByKey(key);
    button.grayed = !isOpen;
    label.color = isOpen ? LABEL_COLOR.OPEN : LABEL_COLOR.LOCKED;
  }

  private onClickToggle(key: ToggleKey, button: UiButton): void {
    const logic = CloudSpaceLogic.instance;
    if (!logic.isUnlocked(TOGGLE_UNLOCKS[key])) {
      const { UnlockType, UnlockProgress } = CloudSpaceCfg.getSingleoutUnlockCfg(TOGGLE_UNLOCKS[key])!;
      // The tap may have switched the button on, so it is put back; the saved setting is not
      // touched on this path.
      button.selected = false;
      return mpopupUtil.toast(logic.getBtnUnlockTips(UnlockType, UnlockProgress));
    }
    // The button already holds the new state when this runs, so it is stored as it stands and not
    // inverted.
    logic.setLocalSetByKey(key, button.selected);
    if (key === LOCAL_KEY.SET_AUTO_RECEVIE) mcloudSpaceProto.toTellAutoRecevieSet(Number(button.selected));
  }

  // ---- counters ----

  private updateTime(endTime: number): void {
    const leave = () => this.leave();
    // An end time that has already passed leaves nothing to count, so the screen closes at once by
    // the same exit that countDown is given for later.
    if (!secondsUntil(endTime)) return leave();
    const text = (seconds: number) =>
      mstring.replaceString(this.mLang.CLOUDSPACE_MAIN_TIME, daysOrClock(seconds, mtime.ZDH));
    countDown(this.guiComp.m_resetTime, endTime, text, leave);
  }

  /** The button only counts the drums, so it asks before it spends one. */
  private callTrader(): void {
    if (GameProxy.instance.isWaitingFor(PacketID.WS_MSG_CLOUD_TRADER)) return; // he is on his way
    const itemArray = [{ itemId: TRADER_ITEMID, num: 1 }];
    const what = '请货郎来';
    // The request sits behind two callbacks, the confirmation and then the success of the payment,
    // so a refusal or a failed payment sends nothing.
    askPrice(itemArray, what, () =>
      mbagUtil.costOrConvert({ itemArray, what, succCb: () => mcloudSpaceProto.toGetDisShopInfoReq(0) }),
    );
  }

  /**
   * Keeps "unknown" apart from "none": without a record the labels are empty, with a record that
   * lacks the item they read X0, and three of it read X3.
   */
  private updateItemNum(): void {
    const gui = this.guiComp;
    const items = CloudSpaceLogic.instance.cloudSpaceAllData?.itemList;
    // The const assertion keeps each pair a tuple, so id and label keep their own types when
    // destructured.
    for (const [id, label] of [
      [ITEM_ID.HEIYUDUANXUGAO, gui.m_healthPotionNum],
      [ITEM_ID.SANXIAODUANCHANGSAN, gui.m_deadlyPoisonNum],
      [TRADER_ITEMID, gui.m_businessmanNum],
    ] as const)
      label.text = items ? `X${items.find(({ itemId }) => itemId === id)?.num ?? 0}` : '';
    setLive(gui.m_businessmanBtn, CloudSpaceLogic.instance.getItemCnt(TRADER_ITEMID) > 0);
  }

  private updateRedDot(): void {
    const { m_rewardPreViewBtn, m_rankBtn } = this.guiComp;
    setRed(m_rewardPreViewBtn, CloudSpaceLogic.instance.hasRewardCanBeClaimed());
    setRed(m_rankBtn, RankLogic.instance.getRankHasRed(mrankConst.RANK_ID.CLOUD_SPACE));
  }
}

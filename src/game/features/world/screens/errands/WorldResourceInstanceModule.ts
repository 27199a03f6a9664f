/*
 * Shows the open events of the resource missions, one type per tab, and lets the player play them,
 * buy more or pass them in one go. The binder's position picks the type, and refresh draws tabs,
 * events, next difficulty and purchase from WorldResInstanceLogic. Actions go out as requests;
 * their answers come back as events of that logic and redraw. The shown array is what the player
 * sees now: clicks send its index, and the result of a fast pass is found by comparing it with
 * what is left, so it must not be replaced before that.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { type ResInstanceItemBtnGui, type ResInstanceTabGui, ResInstanceUIGui } from '#src/gen/gui/World';
import type { MissionAffairInfo, ResourceMissionAffairBuySC, ResourceMissionFastPassSC } from '#src/gen/messages';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GameCfg } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { TowerLogic } from '#src/game/features/tower/TowerLogic';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { setLive } from '#src/game/widgets/components/setLive';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { mworldConst } from '../../WorldConst';
import { mworldEvent } from '../../WorldEvent';
import { WorldResInstanceLogic } from '../../WorldResInstanceLogic';
import { mworldResInstanceProto } from '../../WorldResInstanceProto';
import { drawErrandReward, FastPassPanel } from './FastPassPanel';

/**
 * Compared with the affairType that comes with an event, not with the AffairType of its config
 * row.
 */
const RARE = 1;

/**
 * The condition under which the fast pass opens, in the form that UnlockLogic takes as its
 * arguments. A missing setting gives type 0 and progress 0.
 */
function fastPassRule(): [type: number, progress: number] {
  const [type = 0, progress = 0] = CommonCfg.getGlobalId(GLOBAL_ID.FAST_PASS_UNLOCK_CONDITION)?.Value.map(Number) ?? [];
  return [type, progress];
}

const unlockTip = (row: { UnlockType: number; UnlockProgress: number }): string =>
  UnlockLogic.instance.getUnlockTipByUnlockType(Number(row.UnlockType), Number(row.UnlockProgress));

/** The notice board of the resource missions, with a tab for each type. */
@fClass('WorldResourceInstanceModule')
export class WorldResourceInstanceModule extends CompPanelUIBase<ResInstanceUIGui> {
  override guiCls = ResInstanceUIGui;
  override binderCls = WorldResourceInstanceBinder;
  override depLogic = WorldResInstanceLogic;
  override langKey = mworldConst.WORLD_LANG;
  override defData: PanelOptions = { showBack: true, showLobbyTop: true };
}

@fClass('WorldResourceInstanceBinder')
class WorldResourceInstanceBinder extends FViewBinder<WorldResourceInstanceModule> {
  private readonly logic = WorldResInstanceLogic.instance;
  /**
   * Read once for the life of the binder; position and the tab renderer index into it.
   */
  private readonly types = this.logic.getResInstanceMission();
  private position = 0;
  /**
   * The events of the current type as last drawn by refresh.
   */
  private shown: readonly MissionAffairInfo[] = [];
  /** Of the next purchase. */
  private price = 0;
  private fastPass!: FastPassPanel;

  private get missionType(): number {
    return this.types[this.position]!;
  }

  override initViews(): void {
    const { m_listToggle, m_listEvent, m_compQuickBattle } = this.guiComp;
    m_listToggle.itemRenderer = (i, tab) => this.drawTab(tab, this.types[i]!);
    m_listEvent.itemRenderer = (i, row) => this.drawEvent(row, this.shown[i]!);
    // The panel borrows the module's timer for its reveal.
    this.fastPass = new FastPassPanel(m_compQuickBattle, this.module);
  }

  override addEvents(): void {
    const gui = this.guiComp;
    gui.m_listToggle.onClickItem(i => this.onTab(i));
    gui.m_listEvent.onClickItem(i => this.play(i));
    gui.m_btnFastPass.onClick(this.onFastPass, this);
    gui.m_btnBuy.onClick(this.onBuy, this);
    this.module.addMenu(gui.m_helpTip);
    gui.m_helperBtn.onClick(() => void (gui.m_helpTip.visible = true));
    gui.m_mask.onClick(() => void (gui.m_helpTip.visible = false));
    this.listen(this.logic, mworldEvent.RES_EVENT_LIST, this.refresh);
    this.listen(this.logic, mworldEvent.AFFAIR_BUY, this.onBought);
    this.listen(this.logic, mworldEvent.FAST_BATTLE, this.onPassed);
  }

  override update(): void {
    const { m_helpTip, m_btnFastPass } = this.guiComp;
    // Page 0 is the open look and page 1 the locked one. The button stays clickable when locked,
    // and onFastPass then tells the condition.
    const page = UnlockLogic.instance.isUnlock(...fastPassRule()) ? 0 : 1;
    m_helpTip.visible = false;
    m_btnFastPass.m_isDefUnlock.selectedIndex = m_btnFastPass.m_isAsh.selectedIndex = page;
    this.fastPass.leave();
    // Data from an earlier visit is drawn at once; the answer to the request below redraws it. All
    // types are asked for together, because each tab shows a dot for its own events.
    if (this.logic.resData) this.refresh();
    mworldResInstanceProto.getEventListReq(this.types);
  }

  override onHide(): void {
    // Closing the screen in the middle of a reveal still shows the rewards.
    this.fastPass.leave();
  }

  private refresh(): void {
    const { m_listToggle, m_listEvent, m_notDataTip } = this.guiComp;
    this.shown = this.logic.getResInstanceInfoById(this.missionType);
    // The tabs are redrawn along with the events, since their lock state and red dots may have
    // changed too.
    m_listToggle.numItems = this.types.length;
    m_listToggle.selectedIndex = this.position;
    m_listEvent.numItems = this.shown.length;
    m_notDataTip.visible = !this.shown.length;
    m_notDataTip.m_rich.text = this.mLang.RES_INSTANCE.EVENT_COMPLETE;
    this.drawNextDifficulty();
    this.drawPurchase();
  }

  // ---- tabs ----

  /** A type is named after what its easiest event pays. */
  private drawTab(tab: ResInstanceTabGui, missionType: number): void {
    const { TableIcon, SeletTableIcon } = this.logic.getResInstance(missionType)!;
    // The icon column starts with the item id, followed by an underscore, so the first piece names
    // what is paid. Without an event of batch 1 the id is 0, and the title is empty if no such
    // item exists.
    const [itemId = 0] = this.logic.getResEventByBatch(missionType, 1)?.AffairIcon.split('_') ?? [];
    tab.title = ItemCfg.getItemCfgById(itemId)?.ItemName ?? '';
    tab.icon = `ui://${PkgBundleName.Icon}/${TableIcon}`;
    tab.selectedIcon = `ui://${PkgBundleName.Icon}/${SeletTableIcon}`;
    tab.m_isDefUnlock.selectedIndex = this.logic.resIsUnlock(missionType) ? 0 : 1;
    setRed(tab, this.logic.getResInstanceInfoById(missionType).length);
  }

  private onTab(position: number): void {
    const missionType = this.types[position]!;
    // A click on the open tab changes nothing, so the list keeps its place.
    if (position === this.position) return;
    AudioLogic.instance.playPageSound();
    if (this.logic.resIsUnlock(missionType)) {
      this.position = position;
      this.guiComp.m_listEvent.reset();
    } else mpopupUtil.toast(unlockTip(this.logic.getResInstance(missionType)!));
    // Also needed for a locked tab: position has not moved, and refresh selects the old tab again.
    this.refresh();
  }

  // ---- events ----

  private drawEvent(row: ResInstanceItemBtnGui, { affairId, affairType }: MissionAffairInfo): void {
    const { AffairName, AffairDesc, AffairType } = TravelCfg.getAffairCfg(affairId)!;
    const isRare = affairType === RARE;
    row.m_titleLabel.text = AffairName;
    row.m_contentLabel.text = AffairDesc;
    row.m_dialogState.selectedPage = yesNo(AffairType === mtravelConst.AFFAIR_TYPE.DIALOG);
    // A rare event carries a fixed mark where the others show their batch as the level.
    row.m_txtLvl.text = isRare ? '奇' : String(this.logic.getResEventById(affairId)!.Batch);
    row.m_spSpecial.visible = isRare;
    if (isRare) mspineUtil.setSpine(BundleName.World, 'Ani/ui_jbsaoguang', row.m_spSpecial, 'play1');
    drawErrandReward(row.m_rewardIcon, affairId);
  }

  /** Not while errands are being passed: the others then move up. */
  private play(index: number): void {
    // Kept for the callback, which may run after the player has changed the tab.
    const { missionType } = this;
    if (GameProxy.instance.isWaitingFor(PacketID.WS_MSG_RESOURCE_MISSION_FAST_PASS)) return;
    mmodule.showGuiModule(ModuleName.CommonEventModule, {
      fromType: mcommonConst.EVT_FROM_TYPE.RESOURCE,
      affairID: this.shown[index]!.affairId,
      // An event is named to the server by its place in the list and not by its id. That is why
      // nothing may be opened while a pass is about to shift the places.
      sendCallback: ({ dlgId, option }) => mworldResInstanceProto.doEventReq(missionType, index, dlgId, option),
      // The screen may have been closed or taken down by the time the event ends, so it is updated
      // only if it still shows.
      eventEndCallback: () => void (this.module?.isShow() && this.update()),
    });
  }

  private drawNextDifficulty(): void {
    const { m_txtUpdate } = this.guiComp;
    const floor = TowerLogic.instance.getMainTowerTier();
    const rows = GameCfg.getCfgByNameAndKey('resource_missionaffair', 'MissionID', this.missionType) ?? [];
    // Takes the first row above the tower tier reached, so the rows must be sorted by progress: at
    // tier 20, rows of 10, 20 and 30 give 30. A locked type, or one with no row left, hides the
    // line.
    const next = this.logic.resIsUnlock(this.missionType)
      ? rows.find(row => Number(row.UnlockProgress) > floor)
      : undefined;
    m_txtUpdate.visible = !!next;
    if (next) m_txtUpdate.text = `${unlockTip(next)}新的难度`;
  }

  // ---- more events, and the fast pass ----

  private drawPurchase(): void {
    const { m_txtBuyCnt, m_txtCost, m_iconYuanbao, m_txt_color, m_btnBuy } = this.guiComp;
    const { maxBuyCount = 0, remainBuyCount = 0 } = this.logic.getMissionInfo(this.missionType)?.buyCountInfo ?? {};
    const prices = String(this.logic.getResInstance(this.missionType)!.Prize).split(',');
    // The prices are listed by purchase, and the number already bought is the index. With 5
    // allowed, 3 remaining and prices 10,20,30,40,50 the next costs 30. With none remaining the
    // price is 0 and the cost text is empty.
    this.price = remainBuyCount ? Number(prices[maxBuyCount - remainBuyCount]) : 0;
    setLive(m_btnBuy, remainBuyCount > 0);
    m_txtBuyCnt.text = `${remainBuyCount}/${maxBuyCount}`;
    m_txtCost.text = remainBuyCount ? String(this.price) : '';
    m_iconYuanbao.visible = remainBuyCount > 0;
    m_txt_color.selectedIndex = remainBuyCount ? 0 : 1;
  }

  private onBuy(): void {
    // Fixed at the click, so the purchase goes to this type even if succCb runs after a change of
    // tab.
    const { missionType } = this;
    mbagUtil.costOrConvert({
      itemArray: [{ itemId: ITEM_ID.INGOT, num: this.price }],
      succCb: () => mworldResInstanceProto.resourceMissionAffairBuyReq(missionType, 1),
    });
  }

  /** The new event is the last one, and may lie below the others. */
  private onBought({ type }: ResourceMissionAffairBuySC): void {
    this.drawPurchase();
    // A purchase for another type must not scroll the list that is open now.
    if (type === this.missionType) this.guiComp.m_listEvent.scrollToView(this.shown.length - 1, true);
  }

  private onFastPass(): void {
    // Read once, so the condition that is tested is also the one that the tip explains.
    const rule = fastPassRule();
    if (UnlockLogic.instance.isUnlock(...rule)) mworldResInstanceProto.resourceMissionFastPassReq(this.missionType);
    else mpopupUtil.toast(UnlockLogic.instance.getUnlockTipByUnlockType(...rule));
  }

  private onPassed({ info, rewardList }: ResourceMissionFastPassSC): void {
    const left = info.infos.map(({ affairId }) => affairId);
    // The answer names only what is left, so the passed events are those shown before and now
    // gone: shown [3, 5, 8] with left [5] gives [3, 8]. This has to come before refresh, which
    // overwrites shown.
    const passed = this.shown.map(({ affairId }) => affairId).filter(id => !left.includes(id));
    // After a change of tab, the shown events are another type's.
    if (info.missionType === this.missionType) this.fastPass.show(passed, rewardList);
    else muiUtil.showReward(rewardList);
    this.refresh();
  }
}

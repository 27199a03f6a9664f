/*
 * Runs the draw screen: the player picks a draw type and a pool, draws once or ten times, and sees
 * an animation followed by the results. A page change clears the pool and asks the server about
 * the new type; drawing is refused until onPools or the player has chosen a pool. draw locks the
 * buttons and sends the request, and onDrawn queues the reply in found and starts the animation.
 * When that ends, the queue moves to results, which open one after the other. If the screen hides
 * first, what is left in both queues is told as plain gains.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { type TreasureDrawAreaItemGui, TreasureDrawUIGui } from '#src/gen/gui/TreasureEquip';
import type { JewelleryDrawSC } from '#src/gen/messages';
import { UI_EVENT } from '#src/uikit';
import { NO_POOL, TreasureDrawLogic } from '../../TreasureDrawLogic';
import { TreasureEquipCfg } from '../../TreasureEquipCfg';
import { GIFT_SHOP_TYPE_DRAW, mtreasureEquipConst } from '../../TreasureEquipConst';
import { mtreasureEquipEvent } from '../../TreasureEquipEvent';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { mtreasureEquipProto } from '../../TreasureEquipProto';
import { TreasureFragmentLogic } from '../../TreasureFragmentLogic';
import { DRAW_FUNCTION, TreasureRedDotLogic } from '../../TreasureRedDotLogic';
import { drawCost, drawTopItem, followPresents } from '../drawing';
import { TreasureBaseModule } from '../TreasureBaseModule';
import { DrawExchanges } from './DrawExchanges';
import { TreasureDrawAniAreaModel } from './TreasureDrawAniAreaModel';

const { DRAW } = mtreasureEquipEvent;
const { TREASURE, EQUIP, EXQUISITE } = mtreasureEquipConst.DRAW_TYPE;
const { EQUIP_DRAW, EXQUISITE_DRAW } = mfunctionUnlockConst.FUNC_ID;
/**
 * The page of m_selectArea that shows the chooser instead of a pool. Pool indexes are used as
 * pages of the same control, so they have to stay clear of it.
 */
const CHOOSER_PAGE = 5;

/** The draws for treasures, equipment and jade. */
@fClass('TreasureDrawMainModule')
export class TreasureDrawMainModule extends TreasureBaseModule<TreasureDrawUIGui, OpenData<'TreasureDrawMainModule'>> {
  override guiCls = TreasureDrawUIGui;
  override binderCls = TreasureDrawMainBinder;

  protected override onClickBack(): void {
    // closeChooser comes first and does the closing itself. Back therefore closes an open chooser,
    // does nothing during the animation, and leaves the screen otherwise.
    if (!this.binder?.closeChooser() && !this.binder?.isDrawing) super.onClickBack();
  }
}

@fClass('TreasureDrawMainBinder')
class TreasureDrawMainBinder extends FViewBinder<TreasureDrawMainModule> {
  /** The draw animation is running. */
  isDrawing = false;

  private drawType: number = TREASURE;
  /**
   * An index into poolNames, or NO_POOL while none is chosen, in which case draw refuses.
   */
  private pool = NO_POOL;
  private poolNames: string[] = [];
  /** What was drawn, until it is shown: first an animation, then one result after the other. */
  private found: OpenData<'TreasureResultModule'>[] = [];
  /**
   * Results whose animation is over and which wait for their turn to open.
   */
  private results: OpenData<'TreasureResultModule'>[] = [];
  private animation!: TreasureDrawAniAreaModel;
  private exchanges!: DrawExchanges;
  private askPresents!: () => void;

  private get logic(): TreasureEquipLogic {
    return TreasureEquipLogic.instance;
  }
  /** From the request until the result shows, which no amount may give away. */
  private get isResultDue(): boolean {
    // Both kinds of request count, as a draw paid with score is answered on this screen too.
    const { WS_MSG_TREASURE_DRAW, WS_MSG_TREASURE_DRAW_EXCHANGE } = PacketID;
    return this.isDrawing || GameProxy.instance.isWaitingFor(WS_MSG_TREASURE_DRAW, WS_MSG_TREASURE_DRAW_EXCHANGE);
  }
  private get topCurrency(): number {
    // Without a config row this is 0, which hides the currency display.
    return TreasureEquipCfg.getDrawBaseConfig(this.drawType)?.CionShow ?? 0;
  }

  override initViews(): void {
    const { m_aniNode, m_areas } = this.guiComp;
    this.animation = new TreasureDrawAniAreaModel(m_aniNode);
    this.exchanges = new DrawExchanges(this.guiComp, this.module);
    m_areas.m_listAreas.itemRenderer = (i, row) => this.drawPool(row, i);
    m_areas.m_listAreas.setVirtual();
  }

  override addEvents(): void {
    const view = this.guiComp;
    view.m_drawType.on(UI_EVENT.STATUS_CHANGED, () => this.onPageChange());
    view.m_areas.m_listAreas.onClickItem(i => this.choosePool(i, true));
    view.m_imgAreaTag.onClick(() => this.choosePool(NO_POOL));
    view.m_btnDrawOne.onClick(() => this.draw(1));
    view.m_btnDrawTen.onClick(() => this.draw(10));
    view.m_btnPreview.onClick(() => this.showChances());
    view.m_btnGifts.onClick(() =>
      mmodule.showGuiModule(ModuleName.TreasurePavilionModule, { shopType: GIFT_SHOP_TYPE_DRAW }),
    );
    this.askPresents = followPresents(this.listeners, view.m_btnGifts, GIFT_SHOP_TYPE_DRAW);
    view.m_topItem.onClick(() => BagItemLogic.instance.showSourcePanel(this.topCurrency));
    view.m_imgCostIcon.onClick(() =>
      mmodule.showGuiModule(ModuleName.PropItemPreviewModule, {
        itemId: this.logic.getDrawIngotCost(this.drawType)[0],
      }),
    );

    this.listen(this.logic, DRAW.DRAW_ONE, this.onDrawn);
    this.listen(this.logic, DRAW.AREA_UPDATE, this.onPools);
    this.listen(TreasureRedDotLogic.instance, DRAW.TICKETS_UPADTE, this.checkDrawRed);
    this.listen(TreasureDrawLogic.instance, DRAW.DRAW_REWARD_UPDATE, () => this.exchanges.draw(this.drawType));
    this.listen(TreasureDrawLogic.instance, DRAW.DRAW_ONE_MORE, () => this.draw(1));
    this.listen(TreasureDrawLogic.instance, DRAW.DRAW_TEN_MORE, () => this.draw(10));
    // The goods may change before the result is shown, and fresh numbers would give it away. What
    // is skipped here is made up for when the animation ends.
    followGoods(this, () => {
      if (!this.isResultDue) this.drawAmounts();
    });
  }

  override update({ selectIndex }: OpenData<'TreasureDrawMainModule'>): void {
    // Without an index, or with 0, the remembered pool stays as it is.
    if (selectIndex) TreasureDrawLogic.instance.setSelIndex(selectIndex);
  }

  override beforeShow(): void {
    const { m_drawType, m_btnEquip, m_btnExquisite } = this.guiComp;
    m_btnEquip.setUnlock(UnlockLogic.instance.isUnlockByFunctionId(EQUIP_DRAW));
    m_btnExquisite.setUnlock(UnlockLogic.instance.isUnlockByFunctionId(EXQUISITE_DRAW));
    // Passing through 0 makes the next line a change even if the same page was open last time, so
    // onPageChange runs and asks the server again. That handler returns early for an index below
    // TREASURE.
    m_drawType.selectedIndex = 0;
    m_drawType.selectedIndex = this.moduleData.drawType ?? TREASURE;
    this.askPresents();
  }

  override onHide(): void {
    // Stopping does not run the animation's completion, so the flag, the busy state and the queued
    // finds are all dealt with here.
    this.animation.stopAllSpAnis();
    this.isDrawing = false;
    this.setBusy(false);
    // Older results come before finds that were still being animated. splice empties both queues,
    // so the same gains are not told again at a later showing.
    muiUtil.showReward([...this.results.splice(0), ...this.found.splice(0)].flatMap(({ list }) => list));
  }

  // ---- draw types and pools ----

  private onPageChange(): void {
    const { m_drawType, m_richSearchTip2, m_imgAreaTag } = this.guiComp;
    const drawType = m_drawType.selectedIndex;
    const unlockId = DRAW_FUNCTION[drawType];
    if (drawType < TREASURE) return;
    // No change of type while an animation runs. Setting the page back runs this handler again,
    // but then with the current type, which passes this check and does not loop.
    if (this.isDrawing && drawType !== this.drawType) {
      m_drawType.selectedIndex = this.drawType;
      return mpopupUtil.toast(this.mLang.DRAW.CAN_NOT_DRAW);
    }
    // A type without an entry in DRAW_FUNCTION needs no unlocking. A locked one sends the player
    // back to the treasure page, and that change does the rest of the work.
    if (unlockId && !UnlockLogic.instance.isUnlockByFunctionId(unlockId, true)) {
      m_drawType.selectedIndex = TREASURE;
      return;
    }
    // Stored before the calls below, since the red dots, costs and amounts are all read for
    // this.drawType.
    this.drawType = drawType;
    // The server has yet to name the pools of this type.
    this.pool = NO_POOL;
    m_imgAreaTag.visible = false;
    m_richSearchTip2.text = this.mLang.DRAW.TIP3;
    this.checkDrawRed();
    this.drawAmounts();
    mtreasureEquipProto.treasureDrawInfoReq(drawType);
    mtreasureEquipProto.sendScoreDrawInfoReq(drawType);
  }

  /**
   * The check below compares by reference: the event has to carry the very array that the logic
   * holds for the type on show. An equal copy would be ignored.
   */
  private onPools(pools: readonly number[]): void {
    const { m_imgAreaTag, m_areas } = this.guiComp;
    // The answer may be about the page that showed before.
    if (pools !== this.logic.getDrawPools(this.drawType)) return;
    const hasChoice = pools.length > 1;
    m_imgAreaTag.visible = hasChoice;
    // Filled before choosePool, which finds out from these names whether a pool exists.
    this.poolNames = TreasureEquipCfg.getDrawAreas(pools);
    m_areas.m_listAreas.numItems = this.poolNames.length;
    // A single pool is taken at once as index 0, without a tag or a message. With several, the
    // remembered choice is used, and the message appears if that is index 0.
    const pool = hasChoice ? TreasureDrawLogic.instance.getSelIndex() : 0;
    this.choosePool(pool, hasChoice && pool === 0);
    this.drawAmounts();
  }

  private choosePool(pool: number, withToast = false): void {
    const { m_selectArea, m_imgAreaTag } = this.guiComp;
    const name = this.poolNames[pool];
    // An index without a name, NO_POOL among them, means no choice and opens the chooser. The
    // tag's click uses this to go back to choosing.
    this.pool = name ? pool : NO_POOL;
    // The choice is remembered for the treasure draw alone, so the other types do not overwrite
    // it.
    if (this.drawType === TREASURE) TreasureDrawLogic.instance.setSelIndex(this.pool);
    m_selectArea.selectedIndex = name ? pool : CHOOSER_PAGE;
    m_imgAreaTag.title = name ?? '';
    if (withToast) mpopupUtil.toast(mstring.replaceString(this.mLang.CURRENT_SELECT_AREA, name));
  }

  /** False if it was not open, or if the server has named no pool to go back to. */
  closeChooser(): boolean {
    const isOpen = this.guiComp.m_selectArea.selectedIndex === CHOOSER_PAGE && this.poolNames.length > 0;
    // Leaving the chooser without a choice settles on the first pool, whichever was chosen before
    // it opened.
    if (isOpen) this.choosePool(0);
    return isOpen;
  }

  private drawPool({ m_itemBg, m_tip }: TreasureDrawAreaItemGui, area: number): void {
    // The order matters, as the text is filled by position: treasures at full stars first, then
    // the number of treasures in the area.
    const counts = [this.logic.getAreaFullStarNums(area), this.logic.getAreaAllTreasures(area).length];
    m_itemBg.selectedIndex = area;
    // Index 0 carries no count of its own.
    m_tip.visible = area > 0;
    m_tip.text = mstring.replaceString(this.mLang.FULL_START_TIP, ...counts);
  }

  private showChances(): void {
    // The preview starts at area 1, so pool 0 or no choice shows area 1 and pool 3 shows area 3.
    // The other types have one list of chances without areas.
    if (this.drawType === TREASURE)
      mmodule.showGuiModule(ModuleName.TreasuerDrawRewardPerviewModule, { areaType: Math.max(1, this.pool) });
    else mmodule.showGuiModule(ModuleName.TreasureDrawHelperModule, { drawType: this.drawType });
  }

  // ---- amounts and red dots ----

  private checkDrawRed(): void {
    const view = this.guiComp;
    // The dots on the tabs look at the draw of ten for their own type, while the one on the button
    // follows the type on show.
    const hasTen = (drawType: number) => TreasureRedDotLogic.instance.getDrawRed(drawType, true);
    const cost = (times: number) => this.logic.getDrawIngotCost(this.drawType, times);
    setRed(view.m_btnDrawTen, hasTen(this.drawType));
    view.m_btnTreasure.setRed(hasTen(TREASURE));
    view.m_btnEquip.setRed(hasTen(EQUIP));
    view.m_btnExquisite.setRed(hasTen(EXQUISITE));
    view.m_lblTickets.text = String(this.logic.getLeftTickets(this.drawType));
    mitemUtil.setItemIcon(cost(1)[0], view.m_imgCostIcon);
    drawCost(view.m_imgCostOne, view.m_lblCostOne, cost(1), 'ink');
    drawCost(view.m_imgCostTen, view.m_lblCostTen, cost(10), 'ink');
  }

  private drawAmounts(): void {
    this.exchanges.draw(this.drawType);
    this.updateTopMoney();
  }

  private updateTopMoney(): void {
    const { m_topItem } = this.guiComp;
    m_topItem.visible = !!this.topCurrency;
    if (this.topCurrency) drawTopItem(m_topItem, this.topCurrency);
  }

  /** From the request until the result shows. */
  private setBusy(isBusy: boolean): void {
    // The buttons are reached with optional access, so the flag can still be cleared when there is
    // no view to update.
    this.module.isMoment = isBusy;
    for (const button of [this.guiComp?.m_btnDrawOne, this.guiComp?.m_btnDrawTen])
      if (button) button.m_grayState.selectedPage = yesNo(isBusy);
  }

  // ---- a draw ----

  private draw(count: number): void {
    const lock = TreasureDrawLogic.instance;
    const [ticket, num] = this.logic.getDrawIngotCost(this.drawType, count);
    // The checks go from choice to lock to cost, and the first that fails ends the attempt with
    // nothing changed. The screen is marked busy once they have passed.
    if (this.pool === NO_POOL) return mpopupUtil.toast(this.mLang.DRAW_NOT_SELECT_ARES);
    if (!lock.canDraw || this.isDrawing) return mpopupUtil.toast(this.mLang.DRAW.CAN_NOT_DRAW);
    if (!BagLogic.instance.checkItemEnough(ticket, num, true)) return;
    this.setBusy(true);
    // Clears a mark left by opening the score panel, or this reply would be shown as a score draw.
    this.exchanges.isScoreDraw = false;
    // The lock gets a callback that ends the busy state, so the buttons can come back without a
    // reply having been drawn.
    lock.start(() => this.setBusy(false));
    mtreasureEquipProto.drawReq(this.drawType, this.pool, count);
  }

  /**
   * Handles replies to ordinary draws and to score draws alike. Costs, presents and the draw lock
   * are refreshed first, so this also happens for a reply that arrives during an animation.
   */
  private onDrawn({ drawType, drawInfos }: JewelleryDrawSC): void {
    const list = drawInfos.map(({ itemId, count }) => ({ itemId, num: count }));
    this.checkDrawRed();
    this.askPresents();
    TreasureFragmentLogic.instance.stop();
    TreasureDrawLogic.instance.reset();
    // The flag is copied into the entry because it may change before this result is shown.
    if (list.length) this.found.push({ drawType, list, isScoreDraw: this.exchanges.isScoreDraw });
    // A reply during an animation gets none of its own. It waits in found, and the end of the
    // running animation takes it along.
    if (this.isDrawing) return;
    // The offer to draw again is about the page that shows.
    this.guiComp.m_drawType.selectedIndex = drawType;
    this.isDrawing = true;
    // Needed here as well as in draw, because a score draw is requested from its own panel and
    // does not mark this screen busy.
    this.setBusy(true);
    this.animation.show(list, drawType, () => {
      this.setBusy(false);
      // Brings the amounts up to date that followGoods held back while the result was still due.
      this.drawAmounts();
      this.isDrawing = false;
      this.results.push(...this.found.splice(0));
      this.showResults();
    });
  }

  /** One after the other: the result that is open shows the next when it closes. */
  private showResults(): void {
    // The open result will call back here when it closes, so nothing needs to be taken from the
    // queue now. Two queued results thus open in turn, and the close after the second finds the
    // queue empty and stops.
    if (mmodule.isShowByModule(ModuleName.TreasureDrawResultModule)) return;
    const result = this.results.shift();
    if (!result) return;
    const { drawType, list } = result;
    // Over a screen that the player has gone on to, they are told like any other gains.
    if (!this.module.isActive())
      return muiUtil.showReward([result, ...this.results.splice(0)].flatMap(drawn => drawn.list));
    if (drawType === TREASURE) TreasureFragmentLogic.instance.showProp(list.map(({ itemId }) => itemId));
    const closeCallback = () => this.showResults();
    mmodule.showGuiModule(ModuleName.TreasureDrawResultModule, { ...result, closeCallback, closeTarget: this.module });
  }
}

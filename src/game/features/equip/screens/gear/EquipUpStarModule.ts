/*
 * Makes attempts to raise a worn piece by one star, singly or by a timer until one succeeds. Both
 * ways meet in onClickUpStar, which sends the request or, with auto-buy, first buys what is
 * missing of the first material. The results come back as events: success ends the timer mode,
 * while failure clears isTrying so that the next tick may try again. updateUI sets the page for a
 * full piece before all else, because the rest of the drawing reads it back through isFull.
 */
import { fClass, FViewBinder, type JTimer, mlang, mmodule, mstring, mtrace, type OpenData } from '#src/framework';
import { drawPiece } from '#src/game/bases/heroes/equipViews';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { KnightUIUtil } from '#src/game/features/knight/KnightUIUtil';
import { StoreCfg } from '#src/game/features/store/StoreCfg';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { showAnswer } from '#src/game/shell/showAnswer';
import { muploadEvent } from '#src/game/shell/analytics/UploadEvent';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { TapRun } from '#src/game/shell/TapRun';
import { growthPage } from '#src/game/widgets/growthPage';
import { attrGain, attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightEquipUpStarUIGui } from '#src/gen/gui/Knight';
import type { UpStarEquipSC } from '#src/gen/messages';
import { KnightEquipCfg } from '../../KnightEquipCfg';
import { CERTAIN, mknightEquipConst } from '../../KnightEquipConst';
import { KnightEquipLogic, type WornEquip } from '../../KnightEquipLogic';
import { mknightEquipProto } from '../../KnightEquipProto';
import { listedAttrs, setLight } from '../drawing';
import { pieceAttr, reportGrowth } from './growth';
import { StarPurchase } from './StarPurchase';

const { UPSTAR_SUCCESS_UPDATE, UPSTAR_SUCCESS_RISING, TAKE_OFF_EQUIP } = mknightEvent.KNIGHT_EQUIP_EVENT;
const { FIGHT } = mknightConst.ATTR_ID;
/** Seconds between two attempts of the one-key mode. */
const TICK = 1;

const nameOf = (itemId: number): string => ItemCfg.getItemCfgById(itemId)?.ItemName ?? '';
const isHeld = ({ itemId, num }: ItemNum): boolean => BagLogic.instance.checkItemEnough(itemId, num);

/** Tries for one more star on a worn piece: once, or again and again until it succeeds. */
@fClass('EquipUpStarModule')
export class EquipUpStarModule extends CompPanelUIBase<KnightEquipUpStarUIGui, OpenData<'EquipUpStarModule'>> {
  override guiCls = KnightEquipUpStarUIGui;
  override binderCls = EquipUpStarBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('EquipUpStarBinder')
class EquipUpStarBinder extends FViewBinder<EquipUpStarModule> {
  /** The next star's cost without the silver. */
  private costInfo: ItemNum[] = [];
  /**
   * The silver part of the same cost, kept apart because it is drawn elsewhere. Undefined if the
   * star costs none.
   */
  private mustCost: ItemNum | undefined;
  private attrIds: number[] = [];
  private equipEffCfgList: Row<'equipment_effect'>[] = [];
  /**
   * Not null exactly while the one-key mode runs; isOnekeyLv is derived from it.
   */
  private cleartime: JTimer | null = null;
  /** The one-key mode has made an attempt, and it has neither succeeded nor failed. */
  private isTrying = false;
  private readonly purchases = new StarPurchase();

  private get piece(): WornEquip {
    return KnightEquipLogic.instance.getEquipInfo(this.moduleData.roleUId, this.moduleData.equipUId)!;
  }
  private get isOnekeyLv(): boolean {
    return !!this.cleartime;
  }
  /**
   * Read from the check box each time, so a change during the one-key mode takes effect at the
   * next tick.
   */
  private get isAutoBuy(): boolean {
    return this.guiComp.m_CheakBox.selected;
  }

  /** What is missing of the first material. */
  private get shortfall(): ItemNum | null {
    // If 20 are needed and 12 are held, this gives 8. It is null when enough is held or no
    // material is asked.
    const [first] = this.costInfo;
    return first && !isHeld(first)
      ? { ...first, num: first.num - BagLogic.instance.getItemNumById(first.itemId) }
      : null;
  }

  override initViews(): void {
    const { m_attrList, m_gridList, m_effectMask, m_Effect } = this.guiComp;
    m_attrList.itemRenderer = (i, row) => {
      const id = this.attrIds[i]!;
      row.m_attrName.text = attrName(id);
      // One assignment fills both labels and also yields the two texts for the comparison.
      const [now, next] = ([row.m_attrValue1.text, row.m_attrValue2.text] = this.compare(id));
      row.m_noState.selectedPage = growthPage(now, next);
    };
    m_gridList.itemRenderer = (i, slot) => {
      const cost = this.costInfo[i]!;
      slot.closeItemPreview();
      mitemUtil.setItemInfo(slot, cost.itemId);
      slot.m_lbl_title.text = KnightUIUtil.costText(cost);
    };
    m_effectMask.m_list.itemRenderer = (i, row) => {
      const { EffectAttr, Desc, StarLv } = this.equipEffCfgList[i]!;
      // Shows the first attribute that isn't the fight value; an effect without one shows its
      // description alone.
      const [attr] = listedAttrs(EffectAttr);
      row.m_richText.text = attr ? `${attrGain(...attr)}  ${Desc}` : Desc;
      row.m_isColor.selectedPage = yesNo(this.piece.star >= StarLv);
    };
    for (const list of [m_attrList, m_gridList, m_effectMask.m_list]) list.setVirtual();
    m_effectMask.m_textName.text = '升星属性';
    setLight(m_Effect, false);
  }

  override updateLang(): void {
    this.guiComp.m_npStarBtn.title = this.mLang.EQUIP.SHEN_XING;
    this.guiComp.m_cgtitle.text = this.mLang.UPDATE_STAR_TITTLE;
  }

  override addEvents(): void {
    const { m_npStarBtn, m_OnekeyStarBtn, m_gridList } = this.guiComp;
    // The arrow function drops whatever the click passes, which would otherwise land in isOnekey.
    m_npStarBtn.onClick(() => this.onClickUpStar(), this);
    m_OnekeyStarBtn.onClick(() => this.OneISkeyLv());
    m_gridList.onClickItem(i =>
      mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId: this.costInfo[i]!.itemId }),
    );
    // Both event names speak of success, but the second is the one for a failed attempt.
    this.listen(KnightEquipLogic.instance, UPSTAR_SUCCESS_UPDATE, this.onSuccess);
    this.listen(KnightEquipLogic.instance, UPSTAR_SUCCESS_RISING, this.onFailure);
    this.listen(KnightEquipLogic.instance, TAKE_OFF_EQUIP, ({ equipUIds }) => {
      if (equipUIds.includes(this.moduleData.equipUId)) this.module.hide();
    });
    // Without a connection no answer will come, so the timer must not go on.
    this.listen(GameProxy.instance, mserverEvent.CLOSED, this.StopOnekeyLv);
    followGoods(this, () => this.drawCosts());
  }

  override update(): void {
    this.updateUI();
  }

  /**
   * Stopping twice, here and in onHide, does no harm: the second call finds no timer and merely
   * redraws the buttons.
   */
  override beforeHide(): void {
    this.StopOnekeyLv();
  }

  override onHide(): void {
    this.StopOnekeyLv();
    this.guiComp.m_RisingAnim.stop();
  }

  override onDispose(): void {
    this.purchases.dispose();
  }

  // ---- drawing ----

  private get isFull(): boolean {
    // Reads back what updateUI has set, so it holds for the present piece only after that line has
    // run.
    return this.guiComp.m_fullStarState.selectedPage === 'yes';
  }

  /** Now, and with the next star. */
  private compare(id: number): [string, string] {
    const { piece } = this;
    // A full piece has no next star, so both columns show the same value.
    const nNextStar = this.isFull ? piece.star : piece.star + 1;
    return [attrValue(id, pieceAttr(piece, id)), attrValue(id, pieceAttr(piece, id, { star: nNextStar }))];
  }

  private updateUI(): void {
    const { guiComp: view, piece } = this;
    const most = KnightEquipCfg.getEquipLvMaxCfg(piece.equipId)?.StarLvMax ?? 0;
    if (most <= mknightEquipConst.NO_STAR_LV_MAX) mtrace.error('this equip can not up star!!!');
    // Must stay ahead of the calls below, which all depend on isFull for the next star or its
    // cost, save for the effects.
    view.m_fullStarState.selectedPage = yesNo(piece.star >= most);
    this.initBaseInfo();
    this.initEffect();
    this.initCostItem();
    [view.m_zdtext1.text, view.m_zdtext2.text] = this.compare(FIGHT);
  }

  private initBaseInfo(): void {
    const { guiComp: view, piece } = this;
    const { equipId, star, upStarRate } = piece;
    drawPiece(view.m_equipItem, piece, view.m_tipName);
    mitemUtil.getStarLv(star, view.m_minStar, view.m_maxStar);
    view.m_starRising.visible = false;
    // The rate is kept in hundredths of a percent: 2500 is shown as 25%.
    view.m_cgtxt.text = `[成功率:<color=#ab3232>${upStarRate / 100}%</color>]`;
    // The rate's title is left out when the rate is 0 or certain.
    view.m_isStartitle.selectedPage = yesNo(upStarRate && upStarRate !== CERTAIN);
    // The listed attributes are those of the next star, or of the present one when full. A missing
    // row gives an empty list.
    this.attrIds = listedAttrs(KnightEquipCfg.starRow(equipId, this.isFull ? star : star + 1)?.StarAttr).map(
      ([id]) => id,
    );
    view.m_attrList.numItems = this.attrIds.length;
  }

  private initEffect(): void {
    const { m_effectMask: block, m_noEffectState } = this.guiComp;
    const { equipId, star } = this.piece;
    const equip = KnightEquipCfg.getEquipmentCfg(equipId)!;
    const effects = KnightEquipCfg.getEffects(equip);
    const bonus = KnightEquipCfg.getEquipStarCfg(equip.EquipLv, equip, star);
    // Effects not bound to a star are left out of the list, yet they still count for
    // m_noEffectState below. So the list can be empty although the piece has effects.
    this.equipEffCfgList = effects.filter(({ StarLv }) => StarLv);
    m_noEffectState.selectedPage = yesNo(!effects.length);
    block.m_list.numItems = this.equipEffCfgList.length;
    block.m_sxlabel.visible = bonus !== -1;
    // The value -1 stands for no bonus and has neither Rate nor lv, so the drawing ends here.
    if (bonus === -1) return;
    block.m_sxlabel.text = `装备基础属性增加${bonus.Rate}%`;
    block.m_isColor.selectedPage = yesNo(star >= bonus.lv);
  }

  private initCostItem(): void {
    const cost = this.isFull ? [] : toItemNums(KnightEquipCfg.getUpStarCost(this.piece.equipId, this.piece.star));
    this.mustCost = cost.find(({ itemId }) => itemId === ITEM_ID.SILVER);
    // Drops only the silver entry found above, by identity. Without one, the comparison with
    // undefined keeps the whole cost.
    this.costInfo = cost.filter(one => one !== this.mustCost);
    this.drawCosts();
    this.drawAutoPrice();
    // Without auto-buy a missing material ends a running one-key mode at once. Silver isn't looked
    // at here; tick does that.
    if (!this.isAutoBuy && !this.costInfo.every(isHeld)) this.StopOnekeyLv();
  }

  private drawCosts(): void {
    const { m_gridList, m_goldLessState, m_groupCostGold, m_costGold } = this.guiComp;
    m_gridList.numItems = this.costInfo.length;
    m_goldLessState.selectedPage = yesNo(this.mustCost && !isHeld(this.mustCost));
    m_groupCostGold.visible = !!this.mustCost;
    m_costGold.text = mstring.numFormat(this.mustCost?.num ?? 0);
  }

  /** What auto-buy pays for the first material. */
  private drawAutoPrice(): void {
    const [first] = this.costInfo;
    const offer = first && StoreCfg.getStoreConfigAutoShop(first.itemId);
    // The text names the price of one unit, not of the whole shortfall.
    this.guiComp.m_autoPrice.text = offer
      ? mstring.replaceString(this.mLang.EQUIP.AUTO_BUY_PRICE, offer.Price, nameOf(offer.Coin))
      : '';
  }

  // ---- attempts ----

  /** With auto-buy the first material is bought first, if the shop has it. The server refuses other shortages. */
  private nextStep(): { buy: ItemNum; cost: ItemNum } | null {
    const buy = this.isAutoBuy ? this.shortfall : null;
    const offer = buy && StoreCfg.getStoreConfigAutoShop(buy.itemId);
    // With 8 missing at a price of 5, the cost is 40 of the offer's coin. The result is null when
    // auto-buy is off, nothing is missing or the shop has no offer.
    return offer && { buy, cost: { itemId: offer.Coin, num: offer.Price * buy.num } };
  }

  /** Whoever starts the one-key mode agrees to its price. */
  private onClickUpStar(isOnekey = false): void {
    const { roleUId, equipUId } = this.moduleData;
    const purchase = this.nextStep();
    if (!purchase) return mknightEquipProto.upStarEquipReq(roleUId, equipUId);
    const { buy, cost } = purchase;
    // If the coin for the purchase is short, neither a purchase nor an attempt is made; the player
    // is offered a recharge instead.
    if (!isHeld(cost)) return offerRecharge();
    const succCb = () => this.purchases.buyFor(roleUId, equipUId, buy);
    // The one-key mode runs the purchase right away, as its price was agreed to at the start. A
    // single attempt leaves it to costOrConvert to call succCb.
    if (isOnekey) TapRun.instance.agreed(succCb)();
    else mbagUtil.costOrConvert({ itemArray: [cost], deed: equipUId, succCb });
  }

  private onSuccess(upInfo: UpStarEquipSC): void {
    if (upInfo.equipUId === this.moduleData.equipUId) {
      // Must precede updateUI, which replaces costInfo with the cost of the star after this one.
      reportGrowth(this.piece, muploadEvent.EQUIP.STAR_UP, this.costInfo);
      this.StopOnekeyLv();
      this.updateUI();
    }
    // Stands outside the check, so the result is shown even if the screen has moved on to another
    // piece.
    showAnswer(ModuleName.EquipUpStarSuccessModule, { upInfo, isStar: true });
  }

  private onFailure({ equipUId }: UpStarEquipSC): void {
    if (equipUId !== this.moduleData.equipUId) return;
    const { m_starRising, m_RisingAnim, m_Effect } = this.guiComp;
    // Cleared before the animation and not after it, so that a tick in the meantime doesn't take
    // this answered attempt for a refused one.
    this.isTrying = false;
    m_starRising.visible = true;
    m_RisingAnim.play({
      done: () => {
        setLight(m_Effect, true);
        // The new rate and costs appear only when the animation is done; this also hides
        // m_starRising again.
        this.updateUI();
      },
    });
  }

  // ---- the one-key mode ----

  private get hasFirstMaterial(): boolean {
    // True if enough is held, or if the missing part can be bought and paid. The other materials
    // and the silver are checked by tick.
    const cost = this.nextStep()?.cost;
    return !this.shortfall || (!!cost && isHeld(cost));
  }

  /**
   * The same button starts and stops the mode. When the first material can't be had, a single
   * attempt is made instead, so that its refusal or the recharge offer tells the player why.
   */
  private OneISkeyLv(): void {
    if (this.isOnekeyLv) this.StopOnekeyLv();
    else if (!this.hasFirstMaterial) this.onClickUpStar();
    else this.askToBuy(() => this.yesKeyLV());
  }

  /** With auto-buy the mode may spend a lot, so the player hears the price first. */
  private askToBuy(yesFunc: () => void): void {
    const [first] = this.costInfo;
    const offer = this.isAutoBuy && first && StoreCfg.getStoreConfigAutoShop(first.itemId);
    if (!offer) return yesFunc();
    // The message names the full number that one attempt needs, not just the missing part, and the
    // price of a single unit.
    const values = [first.num, nameOf(first.itemId), offer.Price, nameOf(offer.Coin)];
    mpopupUtil.alert({ msg: mstring.replaceString(this.mLang.EQUIP.AUTO_BUY_TIP, ...values), yesFunc });
  }

  private yesKeyLV(): void {
    // An earlier run may have ended with its last attempt unanswered or refused. A flag left over
    // from it would make the first tick stop the new run.
    this.isTrying = false;
    this.cleartime = this.module.timer.schedule(this, TICK, () => this.tick());
    this.drawMode();
  }

  /**
   * Can be called at any time, with or without a running timer. It ends further ticks but doesn't
   * call back a request already sent.
   */
  private StopOnekeyLv(): void {
    this.cleartime?.stop();
    this.cleartime = null;
    this.drawMode();
  }

  private drawMode(): void {
    const { m_OnekeyStarBtn, m_npStarBtn } = this.guiComp;
    m_OnekeyStarBtn.title = this.isOnekeyLv ? '停止升星' : '一键升星';
    // The single attempt is blocked while the timer runs, so the two ways don't send attempts side
    // by side.
    m_npStarBtn.touchable = !this.isOnekeyLv;
    m_npStarBtn.m_isAsh.selectedPage = yesNo(this.isOnekeyLv);
  }

  /** An attempt that can't be paid is the last: its refusal tells the player what ran out. */
  private tick(): void {
    // While a purchase or an attempt is still open, the tick passes without effect. Once nothing
    // is open, isTrying tells the outcome: a failure has cleared it and the next attempt follows,
    // while a refusal has left it set and the mode ends.
    if (GameProxy.instance.isWaitingFor(PacketID.WS_MSG_STOP_AUTOBUY, PacketID.WS_MSG_EQUIP_UP_STAR)) return;
    // Refused.
    if (this.isTrying) return this.StopOnekeyLv();
    // The first material is left out here because hasFirstMaterial also accepts one that can be
    // bought.
    const rest = [...this.costInfo.slice(1), ...(this.mustCost ? [this.mustCost] : [])];
    // No return here: the timer ends, but the attempt below is still sent.
    if (!this.hasFirstMaterial || !rest.every(isHeld)) this.StopOnekeyLv();
    this.isTrying = true;
    this.onClickUpStar(true);
  }
}

/**
 * Tells the player that the coin is short. Agreeing opens the activity screen only if that module
 * is unlocked; otherwise nothing opens.
 */
function offerRecharge(): void {
  mpopupUtil.alert({
    msg: mlang.text('ACTIVITY').NOT_INGOT_NUM,
    yesFunc() {
      if (UnlockLogic.instance.isUnlockModule(ModuleName.ActivityEnterModule))
        mmodule.showGuiModule(ModuleName.ActivityEnterModule);
    },
  });
}

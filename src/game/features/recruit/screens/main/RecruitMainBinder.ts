/*
 * Draws the recruit screen for the pool on show and turns taps into draw requests. The hub is
 * onTouchRecruitType: it stores currentType, on which the redraws depend, and then refreshes
 * scene, prices, wish counter and score entries from RecruitLogic. A tap on a draw button goes
 * through onTouchRecruit, which checks it and routes it by pool; the reply comes back through the
 * onShow methods, and endDraw brings the display up to date. Prayer draws differ: PrayerPage plays
 * them on this screen, and changes in the player's goods are not drawn until they are over.
 */
import { fClass, FViewBinder, mload, mmodule, mstring } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { BOX_TYPES } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { mlvPrivilegeUtil } from '#src/game/features/vip/LvPrivilegeUtil';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { costColor } from '#src/game/widgets/costColor';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { itemIconUrl } from '#src/game/widgets/items/itemIconUrl';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import type { SummonRoleSC, SummonScoreExchangeSC, SummonSpecialSC } from '#src/gen/messages';
import type { UiObject, UiSkeleton } from '#src/uikit';
import { RecruitCfg } from '../../RecruitCfg';
import { type DrawResult, mrecruitConst, MX_CAMP_KEY } from '../../RecruitConst';
import { type DrawCost, RecruitLogic } from '../../RecruitLogic';
import { mrecruitProto } from '../../RecruitProto';
import { canPayDraw, countText, payDraw, sendDraw, showRecruitPicture } from '../drawing';
import { lockText } from '../../lockText';
import { featuredHeroes, POOLS } from './pools';
import { PrayerPage } from './PrayerPage';
import type { RecruitMainModule } from './RecruitMainModule';

const { RECRUIT_XS, RECRUIT_XK, RECRUIT_JHL, RECRUIT_MX } = mrecruitConst.RECRUIT_TYPE;
const { RECRUIT_ONCE, RECRUIT_TEN } = mrecruitConst.RECRUIT_NUM;
const { JUSTICE, EVIL, NEUTRAL } = mrecruitConst.RECRUIT_CAMP_TYPE;

/** From left to right, which is not the order of the camps' numbers. */
const CAMP_BUTTONS = [
  { camp: JUSTICE, button: 'm_btn1', toast: 'CHECK_JUSTICE' },
  { camp: NEUTRAL, button: 'm_btn2', toast: 'CHECK_NEUTRAL' },
  { camp: EVIL, button: 'm_btn3', toast: 'CHECK_EVIL' },
] as const;
/**
 * The first hero stands larger than the other two. The length also sets how many heroes
 * updateGuests asks for, so it must match the number of holders there.
 */
const GUEST_SCALES = [0.74, 0.6, 0.6];

/**
 * Holding exactly the price is enough: 10 of 10 can pay, 9 of 10 cannot.
 */
const canPay = ({ num, consumeNum }: DrawCost) => num >= consumeNum;
const openWishes = () => mmodule.showGuiModule(ModuleName.RecruitWishModule);

@fClass('RecruitMainBinder')
export class RecruitMainBinder extends FViewBinder<RecruitMainModule> {
  /**
   * Changed in onTouchRecruitType alone, and there after the lock check, so a tap on a locked pool
   * leaves the old one in place.
   */
  private currentType: number = RECRUIT_XS;
  /** Until the entrance has played through once. */
  private _firstAnim = true;
  /** The player left the prayer pool for its shop or its chooser, and comes back to it. */
  private isJHLCom = false;
  /** The wish lists are unlocked and the two that count are full. */
  private isOKxy = false;
  /** The reminder of incomplete wish lists is still to be shown. */
  private isXDtips = true;
  /**
   * Set in initViews, so nothing may use it before that has run.
   */
  private prayer!: PrayerPage;

  private get recruit(): RecruitLogic {
    return RecruitLogic.instance;
  }
  /** From the request until the result shows, which no amount may give away. */
  private get isPraying(): boolean {
    // The pending request covers the wait for the reply, and isPlaying covers the show that
    // follows it.
    return this.prayer.isPlaying || GameProxy.instance.isWaitingFor(PacketID.WS_MSG_RECRUIT_JHL);
  }

  override initViews(): void {
    // The page gets endDraw as a callback, because a prayer's result does not pass through
    // showResult, which calls it for the other pools.
    this.prayer = new PrayerPage(this.guiComp.m_propRecruitView, this.module, () => this.endDraw());
    // The screen waits for the pictures it asks for here, or the tabs' red dots would come before the tabs.
    for (const { tab, art } of POOLS)
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, art.select, this.guiComp[tab].m_face);
  }

  override addEvents(): void {
    const view = this.guiComp;
    // The second argument marks a real tap, so a locked pool answers with a toast; calls from code
    // stay silent.
    for (const { type, tab } of POOLS) view[tab].onClick(() => this.onTouchRecruitType(type, true));
    CAMP_BUTTONS.forEach(({ button }, i) => view.m_MxItem[button].onClick(() => this.onMxItemClick(i + 1)));
    view.m_onceBtn.onClick(() => this.onTouchRecruit(RECRUIT_ONCE), this);
    view.m_tenBtn.onClick(() => this.onTouchRecruit(RECRUIT_TEN), this);
    view.m_onceIcon.onClick(() => this.previewCost(RECRUIT_ONCE));
    view.m_tenIcon.onClick(() => this.previewCost(RECRUIT_TEN));
    view.m_helpBtn.onClick(this.onTouchHelp, this);
    view.m_campBtn.onClick(this.onTouchCamp, this);
    view.m_storeBtn.onClick(this.onTouchStore, this);
    view.m_xinyuanBtn.onClick(this._onWishItemClick, this);
    view.m_integrateBtn.onClick(this.onClickIntegrateRecruit, this);
    view.m_propRecruitView.m_bigItem.onClick(this.onTouchJHLChoice, this);
    view.m_propRecruitView.m_addBtn.onClick(this.onTouchJHLChoice, this);
    // Goods change as soon as a prayer is paid or rewarded, and redrawing then would reveal the
    // result early. The skipped redraw is made up for in endDraw, which runs drawMeans through
    // updateView.
    followGoods(this, () => {
      if (!this.isPraying) this.drawMeans();
    });
    // Handed over as a function, not a value, so each call sees the state of that moment. The top
    // bar must already exist when this runs.
    this.module.compTop!.isSilverHeld = () => this.isPraying;
    // A refused prayer has to be closed here: pray has already set Set_zmAnim, and while that
    // stays set updateView does not bring the heroes in again.
    this.listen(GameProxy.instance, mserverEvent.REFUSED, packetId => {
      if (packetId === PacketID.WS_MSG_RECRUIT_JHL) this.endDraw();
    });
  }

  // ---- opening and closing ----

  override update(): void {
    this.guiComp.m_tagAnim.play();
    // Until this callback has run, updateView leaves the entrance alone instead of starting it a
    // second time.
    this.guiComp.m_knightAnim.play({ done: () => void (this._firstAnim = false) });
  }

  override beforeShow(): void {
    const { guiComp: view, recruit } = this;
    this.prayer.loadAnimation();
    // Loaded ahead with an empty callback; nothing here waits for these effects.
    for (const effect of ['kapai_liuguang', 'jinsekapai_chuxian'])
      mload.loadSpine(BundleName.Recruit, effect, () => {});
    // A type given by the opener wins. Without one, a player with newcomer draws left starts at
    // RECRUIT_XS and others at RECRUIT_XK. If the chosen pool is locked, the call returns early
    // and currentType keeps its value.
    this.onTouchRecruitType(this.moduleData.type || (recruit.noviceDrawsLeft ? RECRUIT_XS : RECRUIT_XK));
    showRecruitPicture(mrecruitConst.WISH.WISH_FACTION_IMAGE[recruit.getWishRoleDefaultCamp()], view.m_campBtn.m_mark);
    view.m_SkipAni.visible = false;
    LevelPrivilegeLogic.instance.isUnockJHL(view.m_jhlBtn);
    recruit.resetWishRoleInfo();
    recruit.clearWishClickIndex();
  }

  /** When the screen comes into view, also from under another. */
  reselectPool(): void {
    // The newcomer pool may have been emptied while another screen lay on top, and it must not be
    // selected again then.
    const isUsedUp = this.currentType === RECRUIT_XS && !this.recruit.noviceDrawsLeft;
    const type = this.isJHLCom ? RECRUIT_JHL : isUsedUp ? RECRUIT_XK : this.currentType;
    // Cleared after it has been read, so one trip to the shop or the chooser brings the player
    // back to the prayer pool once.
    this.isJHLCom = false;
    this.onTouchRecruitType(type);
  }

  override onHide(): void {
    this.prayer.finish();
    this.recruit.clearWishClickIndex();
    this.recruit.clearWishTempData();
    // Gives the slot back on closing; the next pool selection sets it again through updateBg.
    this.updateTopSlot(false);
  }

  override onDispose(): void {
    this.prayer.settle();
  }

  // ---- the pool on show ----

  private onTouchRecruitType(type: number, isTap = false): void {
    const view = this.guiComp;
    const isPrayer = type === RECRUIT_JHL;
    // Comes before the lock check, so the guide is cleared even when the prayer pool turns out to
    // be locked.
    if (isPrayer) LevelPrivilegeLogic.instance.clearGuide();
    const lock = lockText(type);
    if (lock) return void (isTap && mpopupUtil.toast(lock));

    // Must be set before the updates below, since they read currentType and not the parameter.
    this.currentType = type;
    for (const pool of POOLS) {
      const [tab, isShown] = [view[pool.tab], pool.type === type];
      // The tab on show cannot be tapped again, which spares a full redraw of the same pool.
      tab.touchable = !isShown;
      // The names run against expectation: `select` is the picture of a tab that can be chosen,
      // `normal` that of the tab on show. This is why initViews gives every tab `select`.
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, isShown ? pool.art.normal : pool.art.select, tab.m_face);
      if (isShown) showRecruitPicture(pool.title, view.m_titleImage);
    }
    view.m_tipsLabel.visible = !isPrayer;
    view.m_propRecruitView.visible = view.m_storeBtn.visible = view.m_storeBtnbg.visible = isPrayer;
    view.m_MxItem.visible = type === RECRUIT_MX;
    // Leaving the prayer pool finishes its page, so that nothing of it runs on behind another
    // pool.
    if (isPrayer) this.prayer.updatePropRecruit();
    else this.prayer.finish();
    if (type === RECRUIT_MX) this.updateCampChoice();
    this.updateGuests();
    this.onUpdateBD();
    this.updateView();
    this.setSelectState(yesNo(type === RECRUIT_XK || type === RECRUIT_MX));
    this.updataXYred();
    this.updateIntegrateRecruit();
    this.updateExchangeReward();
  }

  private setSelectState(page: 'yes' | 'no'): void {
    this.guiComp.m_selectState.selectedPage = page;
  }

  private updateLockingView(): void {
    for (const { type, tab } of POOLS) this.updateLocking(this.guiComp[tab].m_locking, type);
  }

  private updateLocking(mark: UiObject, type: number): void {
    mark.visible = !!lockText(type);
  }

  private updateGuests(): void {
    const { currentType: type, guiComp: view } = this;
    const { m_guest1, m_guest2, m_guest3 } = view.m_guests;
    view.m_guests.visible = type === RECRUIT_XS || type === RECRUIT_XK;
    // The other pools show no guests, so their heroes are not even looked up.
    if (!view.m_guests.visible) return;
    const heroes = featuredHeroes(type, GUEST_SCALES.length);
    [m_guest1, m_guest2, m_guest3].forEach((holder, i) => {
      // A pool may yield fewer heroes than holders; with two heroes the third holder is hidden.
      holder.visible = !!heroes[i];
      if (heroes[i]) mroleUtil.setRoleAni(holder, heroes[i], [GUEST_SCALES[i]!]);
    });
  }

  onUpdateBD(): void {
    const { m_tipsLabel, m_xsBtn } = this.guiComp;
    const { bdData, noviceDrawsLeft } = this.recruit;
    // The remaining count is shown for the newcomer pool alone, and not before bdData has arrived.
    // Otherwise the label is emptied, so no text of an earlier pool stays behind.
    const isCounting = !!bdData && this.currentType === RECRUIT_XS && noviceDrawsLeft > 0;
    m_tipsLabel.text = isCounting ? mstring.replaceString(this.mLang.XIAKE_DISAPPEARED, noviceDrawsLeft) : '';
    // Once the newcomer draws are used up the tab goes away, whichever pool is on show. Nothing in
    // this class shows it again.
    if (!noviceDrawsLeft) m_xsBtn.visible = false;
  }

  private updateBg(): void {
    const { guiComp: view, currentType: type, mLang } = this;
    const row = RecruitCfg.getSummonBaseCfg(type);
    const isPrayer = type === RECRUIT_JHL;
    // A pool whose `bg` is null falls through to its config row, which has one picture for each
    // side the player may be on.
    const bg = POOLS.find(pool => pool.type === type)?.bg ?? (muser.myData.isHonest ? row?.DecentIcon : row?.EvilIcon);
    view.m_bg.visible = view.m_campBtn.visible = type !== RECRUIT_MX;
    showRecruitPicture(bg, view.m_bg);
    view.m_onceBtn.title = isPrayer ? mLang.RECRUIT_PRAY : mLang.RECRUIT_ONCE;
    view.m_tenBtn.title = isPrayer ? mLang.RECRUIT_PRAY_TEN : mLang.RECRUIT_TEN;
    this.updateTopSlot(isPrayer);
  }

  /** The top bar's spare slot shows the prayer shop's coin. */
  private updateTopSlot(isShown: boolean): void {
    const slot = this.module.compTop?.m_topBg.m_vit;
    // Without a top bar there is no slot to fill, for instance when it is gone by the time the
    // screen hides.
    if (!slot) return;
    slot.visible = isShown;
    if (!isShown) return;
    slot.m_btnAdd.visible = false;
    slot.title = mstring.numFormat(BagLogic.instance.getItemNumById(ITEM_ID.COIN_XM));
    slot.icon = itemIconUrl(ITEM_ID.COIN_XM);
  }

  /** Prices, and whatever else follows from what the player holds. */
  private drawMeans(): void {
    const { guiComp: view, recruit, currentType: type } = this;
    const costs = recruit.getRecruitData(type);
    const allowsTen = this.allowsTen(type);
    // The ten-draw button is both greyed and dead when ten draws are not allowed; the page alone
    // would change just its look.
    view.m_tenBtn.touchable = allowsTen;
    view.m_tenBtn.m_isAsh.selectedPage = yesNo(!allowsTen);
    this.updateBg();
    for (const size of ['once', 'ten'] as const) {
      const cost = costs[size];
      // Two labels make up one price: a player with 7 who needs 10 sees 7 in the colour for too
      // little, followed by /10.
      view[`m_${size}Label`].text = mstring.numFormat(cost.num);
      view[`m_${size}Label`].color = costColor('paper', canPay(cost));
      view[`m_${size}MaxLabel`].text = `/${cost.consumeNum}`;
      mitemUtil.setItemIcon(cost.itemId, view[`m_${size}Icon`]);
    }
    // The dot calls for a draw with tickets. When the cost has fallen back to ingots it stays
    // dark, even if the player could pay.
    view.m_tenDot.visible = allowsTen && canPay(costs.ten) && costs.ten.itemId !== ITEM_ID.INGOT;
    this.onUpdatePrivilegeItem();
    // Has to come before updateRedDot, which reads the visibility of these lock marks.
    this.updateLockingView();
    this.updateRedDot();
  }

  /** The heroes come in again, too, unless they still move or a draw is under way. */
  updateView(): void {
    const { guiComp: view, recruit } = this;
    this.drawMeans();
    // Prices are already redrawn at this point; just the entrance is skipped.
    if (this._firstAnim || view.m_knightAnim.playing || recruit.Set_zmAnim) return;
    view.m_knightAnim.play();
    view.m_MxknighAnim.play();
  }

  private allowsTen(type: number): boolean {
    // The limit concerns the newcomer pool alone: with 7 draws left ten are refused, with 10 they
    // are allowed.
    return type !== RECRUIT_XS || this.recruit.noviceDrawsLeft >= RECRUIT_TEN;
  }

  private updateRedDot(): void {
    for (const { type, tab } of POOLS) {
      const { m_dot, m_locking } = this.guiComp[tab];
      // Each tab is judged by its ten-draw cost, not the single one. With 12 tickets and a price
      // of 10 an unlocked tab lights up; with 9 it needs a score reward to do so.
      const { ten } = this.recruit.getRecruitData(type);
      const hasScore = this.recruit.integrateAndExchangeRedDot(type);
      const canDraw = canPay(ten) && !m_locking.visible && this.allowsTen(type);
      if (type === RECRUIT_JHL) this.updateJhl(hasScore || canDraw, ten.itemId);
      else m_dot.visible = hasScore || (canDraw && ten.itemId !== ITEM_ID.INGOT);
    }
  }

  /** The prayer tab has no dot at all while ten prayers would cost ingots. */
  private updateJhl(dot: boolean, itemId: number): void {
    this.guiComp.m_jhlBtn.m_dot.visible = dot && itemId !== ITEM_ID.INGOT;
  }

  /** Without the gift's record the card would show its sample texts, so it stays hidden. */
  private onUpdatePrivilegeItem(): void {
    const card = this.guiComp.m_privilegeItem;
    const { RECRUIT } = mactivityConst.PRIVILEGE_GIFT_TYPE;
    const gift = ActivityPrivilegeGiftLogic.instance.getPrivilegeGiftDataByPrivilegeId(RECRUIT);
    // The card belongs to RECRUIT_XK, so both the pool and the record decide. This runs on every
    // drawMeans, which lets the card appear as soon as the record arrives.
    card.visible = this.currentType === RECRUIT_XK && !!gift;
    // What stands in the middle makes room for the card.
    this.guiComp.m_place.selectedPage = this.currentType === RECRUIT_JHL ? 'prayer' : card.visible ? 'offer' : 'free';
    if (gift && card.visible) mlvPrivilegeUtil.setPrivilegeGiftItemInfo(card, gift);
  }

  private previewCost(draws: number): void {
    const { itemId } = this.recruit.getDrawCost(this.currentType, draws);
    mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId });
  }

  private onTouchHelp(): void {
    mmodule.showGuiModule(ModuleName.RecruitHelpModule, { type: this.currentType });
  }

  // ---- camps ----

  private updateCampChoice(): void {
    const { m_MxItem } = this.guiComp;
    const [own, barred] = [this.recruit.getWishRoleDefaultCamp(), this.recruit.getBarredCamp()];
    const stored = this.recruit.getMxCamp();
    // A missing choice, or one that points to the barred camp, is replaced in storage by the
    // player's own camp.
    if (!stored || stored === barred) muser.myData.localStorage?.setItem(MX_CAMP_KEY, own === JUSTICE ? '1' : own);
    // Everything but a stored neutral choice shows the own camp. For an evil player a stored
    // NEUTRAL gives index 1, the middle button, and anything else gives index 2.
    m_MxItem.m_isScale.selectedIndex = CAMP_BUTTONS.findIndex(
      ({ camp }) => camp === (stored === NEUTRAL ? stored : own),
    );
    // This page is more than a look: onMxItemClick reads it back to tell whether the camp is
    // barred.
    for (const { camp, button } of CAMP_BUTTONS) m_MxItem[button].m_isDefUnlock.selectedPage = yesNo(camp !== barred);
  }

  /** `index` counts from 1. */
  private onMxItemClick(index: number): void {
    const { m_MxItem } = this.guiComp;
    const { camp, button, toast } = CAMP_BUTTONS[index - 1]!;
    // A barred camp explains itself and leaves both the highlight and the stored choice as they
    // were.
    if (m_MxItem[button].m_isDefUnlock.selectedPage === 'no') return this.onTouchCamp();
    m_MxItem.m_isScale.selectedIndex = index - 1;
    mpopupUtil.toast(this.mLang[toast]);
    muser.myData.localStorage?.setItem(MX_CAMP_KEY, camp);
  }

  private onTouchCamp(): void {
    mpopupUtil.toast(muser.myData.isHonest ? this.mLang.CAMP_JUSTICE_HEAD_TIP : this.mLang.CAMP_EVIL_HEAD_TIP);
  }

  // ---- side entries ----

  updataXYred(): void {
    const { m_xinyuanBtn, m_xinyuanNum } = this.guiComp;
    const { recruit } = this;
    const { done, needed, isUnlocked } = recruit.wishUnlock;
    // The two lists that count are the neutral one and that of the player's own camp. A camp
    // without a record adds no slots.
    const slots = [NEUTRAL, recruit.getWishRoleDefaultCamp()].flatMap(camp => recruit.recruitWishRoleInfo[camp] ?? []);
    // An empty slot holds a falsy id. With lists [101, 0] and [205, 206] three of four slots are
    // filled, so isOKxy is false and, once unlocked, the button shows its red dot.
    const filled = slots.filter(Boolean).length;
    this.isOKxy = isUnlocked && filled === slots.length;
    m_xinyuanBtn.m_isDefUnlock.selectedPage = yesNo(isUnlocked);
    setRed(m_xinyuanBtn, isUnlocked && !this.isOKxy);
    // The same label has two meanings: filled slots once the lists are unlocked, and progress
    // towards unlocking before that.
    m_xinyuanNum.text = isUnlocked ? countText(filled, slots.length) : countText(done, needed);
  }

  private _onWishItemClick(): void {
    // While locked, the toast names the draws still to go: with 12 done of 30 needed it says 18.
    const { done, needed, isUnlocked } = this.recruit.wishUnlock;
    if (isUnlocked) openWishes();
    else mpopupUtil.toast(`再${RecruitCfg.getSummonBaseCfg(RECRUIT_MX)?.SummonName}${needed - done}次解锁`);
  }

  updateIntegrateRecruit(): void {
    const { guiComp: view, currentType: type } = this;
    // A pool without a score cost hides the whole entry, and its texts are left untouched.
    const cost = this.recruit.getScoreCost(type);
    view.m_integrate.visible = !!cost;
    if (cost) {
      view.m_integrateNum.text = countText(cost.num, cost.consumeNum);
      markReady(view.m_integrateRedDot, view.m_integrateAniNode, this.recruit.integrateRedDot(type));
    }
    // Outside the condition, because the tabs' dots cover the scores of all pools and not just the
    // one on show.
    this.updateRedDot();
  }

  private onClickIntegrateRecruit(): void {
    mmodule.showGuiModule(ModuleName.RecruitIntegrateModule, { type: this.currentType });
  }

  updateExchangeReward(): void {
    const { guiComp: view, currentType: type } = this;
    const row = RecruitCfg.getScoreExchangeCfg(type);
    // A missing row and a SummonNum of 0 both mean that this pool has no exchange.
    view.m_exchange.visible = !!row?.SummonNum;
    if (row?.SummonNum) {
      const [itemId = 0, amount] = row.SummonReward;
      const isReady = this.recruit.exchangeRedDot(type);
      mitemUtil.setItemIcon(itemId, view.m_exchangeBtn.m_prize);
      view.m_exchangeDesc.text = mstring.replaceString(row.Text, row.SummonNum, amount);
      view.m_exchangeNum.text = countText(this.recruit.recruitScore[type] ?? 0, row.SummonNum);
      view.m_exchangeMask.visible = !isReady;
      markReady(view.m_exchangeRedDot, view.m_exchangeAniNode, isReady);
      // The handler is set on each refresh because it captures isReady and itemId. A ready reward
      // is claimed by the tap; one still out of reach is merely previewed.
      view.m_exchangeBtn.setClick(() => (isReady ? this.onClickExchangeReward() : this.onClickLookReward(itemId)));
    }
    this.updateRedDot();
  }

  private onClickExchangeReward(): void {
    mrecruitProto.sendRechangeRewardReq(this.currentType);
  }

  private onClickLookReward(itemId: number): void {
    // An item without a config row counts as type 0 in this test.
    const isBox = BOX_TYPES.includes(ItemCfg.getItemCfgById(itemId)?.ItemType ?? 0);
    mmodule.showGuiModule(isBox ? ModuleName.BagBoxDetailModule : ModuleName.PropItemPreviewModule, { itemId });
  }

  private onTouchStore(): void {
    // Recomputed on each visit, so going to the shop from another pool also wipes an older mark.
    this.isJHLCom = this.currentType === RECRUIT_JHL;
    StoreLogic.instance.showModule(mstoreConst.SHOP_TYPE.RECRUIT);
  }

  private onTouchJHLChoice(): void {
    // No comparison with currentType is needed, as both buttons that lead here sit on the prayer
    // view.
    this.isJHLCom = true;
    mmodule.showGuiModule(ModuleName.RecruitPropModule, { closeCallback: () => this.prayer.updateJhlIcon() });
  }

  // ---- drawing ----

  private onTouchRecruit(draws: number): void {
    const { recruit, currentType: type } = this;
    // Stops a second tap from paying twice: while a request is open, while the prayer plays and
    // while its result is being revealed.
    if (recruit.isDrawPending || this.prayer.isPlaying || this.prayer.isRevealing) return;
    // This pool goes to sendDraw without the canPayDraw check that the others must pass first.
    if (type === RECRUIT_XK) return sendDraw(type, draws);
    if (!canPayDraw(type, draws)) return;
    if (type === RECRUIT_JHL) this.pray(draws);
    else if (type === RECRUIT_MX) this.drawFamous(draws);
    else if (recruit.noviceDrawsLeft < draws) mpopupUtil.toast(this.mLang.XIAKENUM);
    else sendDraw(type, draws);
  }

  private pray(draws: number): void {
    const { recruit } = this;
    // Checked before payDraw, so the player is not asked to pay for a prayer without a valid hero;
    // the add icon blinks twice to show where to choose one.
    if (!recruit.isJhltCamp()) {
      mpopupUtil.toast(this.mLang.NOT_ROLEID);
      return this.guiComp.m_propRecruitView.m_addIcon.m_ani.play({ times: 2 });
    }
    const { ITEM, INGOT } = mrecruitConst.MONEY_TYPE;
    // The request is sent from the callback because the means of payment is known there, and the
    // server message has to name it as ingots or item.
    payDraw(RECRUIT_JHL, draws, paidWith => {
      // Set before sending, so that an updateView during the prayer does not start the heroes'
      // entrance; endDraw clears it.
      recruit.Set_zmAnim = true;
      mrecruitProto.sendRecruitJHLReq(recruit.jhlRoleId, draws, paidWith === ITEM_ID.INGOT ? INGOT : ITEM);
    });
  }

  private drawFamous(draws: number): void {
    const { recruit, mLang } = this;
    const draw = () => sendDraw(RECRUIT_MX, draws);
    // The checks go from strict to mild. Before the lists are unlocked the draw goes straight
    // through.
    if (!recruit.wishUnlock.isUnlocked) return draw();
    // An empty list for the own camp asks on each draw and does not use up the milder reminder
    // below.
    if (!recruit.hasWishRole(recruit.getWishRoleDefaultCamp())) return this._showWishEmptyPopup(draw);
    if (this.isOKxy || !this.isXDtips) return draw();
    // Switched off before the question opens, so the reminder appears once in the life of this
    // binder, whatever the answer is.
    this.isXDtips = false;
    // At once: a question that waited behind other popups would come after the draw of an impatient second tap.
    mpopupUtil.alert({
      msg: mLang.XIN_YUANTITLE,
      yes: mLang.WISH_EMPTY_BTN_YES,
      no: mLang.WISH_EMPTY_BTN_NO,
      yesFunc: openWishes,
      noFunc: draw,
    });
  }

  /** Every way of closing it but the "no" button leads to the editor. */
  private _showWishEmptyPopup(onDraw: () => void): void {
    const { WISH_EMPTY_POPUP_TIP: msg, WISH_EMPTY_BTN_YES: yes, WISH_EMPTY_BTN_NO: no } = this.mLang;
    mpopupUtil.alert({ msg, yes, no, txtAlign: 'left', hideAct: 'yes', yesFunc: openWishes, noFunc: onDraw });
  }

  onShowRole(reply: SummonRoleSC): void {
    // The pool comes from drawnPool and not from currentType, since the player can change tabs
    // between request and reply.
    this.showResult({ data: reply, type: this.recruit.drawnPool, itemArray: reply.disItems });
  }

  onShowScoreRecruitRole(reply: SummonScoreExchangeSC): void {
    this.showResult({ data: reply, type: this.recruit.drawnPool, itemArray: reply.disItems, isScore: true });
  }

  onShowjhlView(reply: SummonSpecialSC): void {
    // No showResult here: the prayer plays on this screen instead of opening the result module.
    this.prayer.play(reply);
  }

  private showResult(result: DrawResult): void {
    // The screen below is brought up to date before the result covers it.
    this.endDraw();
    mmodule.showGuiModule(ModuleName.RecruitAniModule, result);
  }

  /**
   * The order matters: updateView has to run while Set_zmAnim is still set, or the heroes would
   * make their entrance again at the end of a prayer. The top bar is refreshed too, as its amounts
   * were held back.
   */
  private endDraw(): void {
    this.updateView();
    this.module.compTop?.updateData();
    this.recruit.Set_zmAnim = false;
  }
}

/**
 * The animation is started for a ready reward alone; otherwise hiding the light is enough.
 */
function markReady(dot: UiObject, light: UiSkeleton, isReady: boolean): void {
  dot.visible = light.visible = isReady;
  if (isReady) mspineUtil.setSpine(BundleName.Common, 'Ani/ActivityBtnAnim/tongyonghuodong', light, 'play');
}

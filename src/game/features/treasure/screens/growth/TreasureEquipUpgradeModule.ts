/*
 * Takes one treasure through its growth: it chooses the page that applies, shows the costs, sends
 * the request and animates the reply. update() reads the record and caches the page's materials
 * and effect lines, and the buttons check those cached costs before they send anything. Replies
 * arrive as events of the logic; they play against the cached old values and end in another
 * update(), which makes the panel usable again. A treasure without a record gets the activation
 * view instead. Picked fragments live in a map by quality, which is emptied whenever a page is
 * chosen.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { muploadEvent } from '#src/game/shell/analytics/UploadEvent';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { yesNo } from '#src/game/widgets/yesNo';
import { TreasureEquipUpLevelUIGui } from '#src/gen/gui/TreasureEquip';
import type { CostItemInfo, JewelleryInfo } from '#src/gen/messages';
import type { UiObject } from '#src/uikit';
import { TreasureEquipCfg, type TreasureRow } from '../../TreasureEquipCfg';
import { type FragmentPick, LEVEL_STEP, type Meterial, mtreasureEquipConst } from '../../TreasureEquipConst';
import { mtreasureEquipEvent } from '../../TreasureEquipEvent';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { mtreasureEquipProto } from '../../TreasureEquipProto';
import { TreasureRedDotLogic } from '../../TreasureRedDotLogic';
import { drawCost, drawSections, drawTopItem } from '../drawing';
import { TreasureEquipItemModel } from '../TreasureEquipItemModel';
import { TreasurePanelBase } from '../TreasurePanelBase';
import { announceActivation, canPayActivation, drawActivation } from './activation';
import { GrowthEffects } from './GrowthEffects';

const { TREASURE_EQUIP_EVENT: EVENT } = mtreasureEquipEvent;
const { LEVEL, STAR, AWAKE, NONE } = mtreasureEquipConst.TREASURE_EQUIP_UPGRADE_PAGES;
const { TREASURE_ACTIVE_PAGES } = mtreasureEquipConst;
/**
 * The requests that keep the panel from closing while their reply is awaited.
 */
const GROWTH_REQUESTS = [
  PacketID.WS_MSG_TREASURE_ACTIVATE,
  PacketID.WS_MSG_TREASURE_UP_LEVEL,
  PacketID.WS_MSG_TREASURE_UP_STAR,
  PacketID.WS_MSG_TREASURE_AWAKE,
] as const;
const { TREASURE_LV, GRADE_LV, WAKE_LV } = muploadEvent.TREASURE;

/** The panel on which a treasure is activated, levelled, starred and awakened. */
@fClass('TreasureEquipUpgradeModule')
export class TreasureEquipUpgradeModule extends TreasurePanelBase<
  TreasureEquipUpLevelUIGui,
  OpenData<'TreasureEquipUpgradeModule'>
> {
  override guiCls = TreasureEquipUpLevelUIGui;
  override binderCls = TreasureEquipUpgradeBinder;

  protected override onClickEmptyClose(): void {
    // Without a binder the tap does nothing either, since the missing value counts as false.
    if (this.binder?._canClose) super.onClickEmptyClose();
  }
}

@fClass('TreasureEquipUpgradeBinder')
class TreasureEquipUpgradeBinder extends FViewBinder<TreasureEquipUpgradeModule> {
  /** The animations of a reply. */
  private isAnimating = false;
  private effects!: GrowthEffects;
  private _cfg!: TreasureRow;
  /** As of the last redraw: when a reply comes, it still has the values from before. */
  private _info: JewelleryInfo | null = null;
  private _nSelectedIndex = -1;
  /** The page's effect lines, to tell after a reply which rows to flash. */
  private _aAttrs: string[] = [];
  private _aUpMeterials: Meterial[] = [];
  private _aUpQuickMeterials: Meterial[] = [];
  /** What the cost line shows. */
  private _aUpCosts: Meterial | undefined;
  /** By quality. */
  private readonly _aSelectItemMap = new Map<number, FragmentPick>();
  /** What the last request pays with, for analytics. */
  private _aCostMeterials: Meterial[] = [];

  /** Not from a request until the animations of its reply have ended; a server that never answers holds nobody. */
  get _canClose(): boolean {
    const { instance } = GameProxy;
    // The two halves cover different stretches: the pending request before the reply is handled,
    // and isAnimating from hideActions() until update() resets it.
    return !this.isAnimating && !(instance.isWaiting && instance.isWaitingFor(...GROWTH_REQUESTS));
  }
  private get logic(): TreasureEquipLogic {
    return TreasureEquipLogic.instance;
  }

  override initViews(): void {
    this.effects = new GrowthEffects(this.guiComp, ModuleName.TreasureEquipUpgradeModule);
    // The renderer looks up the materials when a row is drawn, so choosePage() has to set the
    // array before drawCosts() fills the list.
    this.guiComp.m_listNeeds.itemRenderer = (i, slot) => this.drawSlot(slot, this._aUpMeterials[i]!);
  }

  override addEvents(): void {
    const view = this.guiComp;
    view.m_btnActive.onClick(() => this.activate());
    view.m_btnUpLevel.onClick(() => this.levelUp(false));
    view.m_btnQuickUp.onClick(() => this.levelUp(true));
    view.m_btnUpClass.onClick(() => this.starUp());
    view.m_btnAwake.onClick(() => this.awaken());
    view.m_listNeeds.onClickItem(i => this.pickFragments(i));
    view.m_topItem.onClick(() => {
      BagItemLogic.instance.showSourcePanel(ITEM_ID.SILVER);
      this.module.hide();
    });
    view.m_topItem2.onClick(() => BagItemLogic.instance.showSourcePanel(ITEM_ID.YU_CHEN));

    // A late reply may be about the treasure that the panel showed before.
    const own = (handle: (info: JewelleryInfo) => void) => (info: JewelleryInfo) => {
      // The handlers are passed in unbound, so call() gives them the binder back. The comparison
      // uses _cfg, which update() sets for the treasure now shown.
      if (info.modelId === this._cfg.TreasureID) handle.call(this, info);
    };
    this.listen(this.logic, EVENT.TREASURE_EQUIP_ACTIVE, own(this.onActivate));
    this.listen(this.logic, EVENT.TREASURE_EQUIP_UPGRADE_LEV, own(this.onUpLevel));
    this.listen(this.logic, EVENT.TREASURE_EQUIP_UPGRADE_STAR, own(this.onUpStar));
    this.listen(this.logic, EVENT.TREASURE_EQUIP_AWAKE, own(this.onAwake));
    this.listen(
      TreasureRedDotLogic.instance,
      [EVENT.TREASURE_RED_DOT_UPADTE, EVENT.TREASURE_RED_DOT_UPADTE_SINGLE],
      this.checkBtnRed,
    );
    // Redraws amounts but chooses no page, so picks already made are kept when goods change.
    followGoods(this, () => {
      this.updateTopMoney();
      this.drawCosts();
    });
  }

  /** Also ends the busy state. */
  override update({ awake }: Pick<OpenData<'TreasureEquipUpgradeModule'>, 'awake'>): void {
    const view = this.guiComp;
    const { treasureId } = this.moduleData;
    // Falsy while the treasure is not activated: the page block below is then skipped, and
    // drawCosts() takes the activation path.
    const info = (this._info = this.logic.getTreasureEquipData(treasureId));
    this._cfg = TreasureEquipCfg.getBaseConfig(treasureId)!;
    this.isAnimating = false;
    TreasureEquipItemModel.draw(view.m_item, treasureId);
    // Brings back what hideActions() hid. The level cost line is left out because drawCosts() sets
    // its visibility from the cost.
    for (const part of [view.m_groupupClass, view.m_groupAwake, view.m_groupBtns, view.m_listNeeds])
      part.visible = true;
    view.m_active.selectedPage = yesNo(!info);
    view.m_powerComp.visible = !!info;
    if (info) {
      // A falsy cap selects the text for a treasure that is fully levelled. Otherwise level 1 with
      // cap 5 reads as 1/5.
      const cap = TreasureEquipCfg.getMaxLev(this._cfg.Quality, info.star);
      view.m_powerComp.title = String(info.power);
      view.m_lblLevel.text = mstring.replaceString(cap ? this.mLang.LEVEL : this.mLang.LEVEL_FULL, info.lv, cap);
      // Comes before the stars and the costs, which read the page index and the materials that it
      // sets.
      this.choosePage(this.logic.getUpgradeEntry(treasureId, awake), info);
      // With a step of 5, level 7 passes 2. Level 5 would pass 0 although its step is complete,
      // which is why the star page passes the full step.
      this.effects._updateStars(this._nSelectedIndex === STAR ? LEVEL_STEP : info.lv % LEVEL_STEP);
    }
    drawSections(view.m_list, treasureId);
    this.drawCosts();
    this.updateTopMoney();
    this.checkBtnRed();
  }

  override onHide(): void {
    this.effects.stop();
  }

  // ---- drawing ----

  private choosePage(page: number, { modelId, lv, star }: JewelleryInfo): void {
    const { logic } = this;
    const { m_upLevel, m_costLevelNeeds, m_btnUpLevel, m_btnUpClass } = this.guiComp;
    this._nSelectedIndex = m_upLevel.selectedIndex = page;
    // Picks count towards the costs of one stage, so those sent with the last request must not
    // count towards the next.
    this._aSelectItemMap.clear();
    // Done for every page. An empty result hides the quick cost line, and levelUp(true) answers it
    // with a toast.
    this._aUpQuickMeterials = logic.calculateQuickUpLevMeterials(modelId);
    if (page === LEVEL) {
      this._aAttrs = logic.getTreasureBaseAttr(modelId);
      this._aUpMeterials = logic.getEquipUpLevelMeterials(modelId, lv, star);
      // The line shows the first material alone, while levelUp() still checks the whole list.
      this._aUpCosts = this._aUpMeterials[0];
    } else if (page === AWAKE || page === NONE) {
      this._aAttrs = logic.getTreasureAwakeEffectStrings(modelId);
      this._aUpMeterials = page === AWAKE ? logic.getEquipAwakeMeterials(modelId) : [];
      this._aUpCosts = undefined;
    } else {
      const costs = logic.getEquipUpStarMeterials(modelId, star);
      this._aAttrs = logic.getTreasureStarEffectStrings(modelId);
      // YU_CHEN goes to the cost line and the other costs to the slots. If no cost is YU_CHEN, the
      // line stays hidden and the filter below keeps them all.
      this._aUpCosts = costs.find(([itemId]) => itemId === ITEM_ID.YU_CHEN);
      this._aUpMeterials = costs.filter(cost => cost !== this._aUpCosts);
    }
    const above = page === LEVEL ? m_btnUpLevel : m_btnUpClass;
    m_costLevelNeeds.x = above.x + (above.width - m_costLevelNeeds.width) / 2;
  }

  private drawCosts(): void {
    const { m_listNeeds, m_costLevelNeeds, m_costQuickNeeds } = this.guiComp;
    // Leaves before the cached materials are read, because choosePage() does not run for a
    // treasure without a record.
    if (!this._info) return drawActivation(this.guiComp, this._cfg);
    // The level page shows its cost in the line, so its slots are emptied.
    fillCentred(m_listNeeds, this._nSelectedIndex === LEVEL ? 0 : this._aUpMeterials.length);
    for (const [line, cost] of [
      [m_costLevelNeeds, this._aUpCosts],
      [m_costQuickNeeds, this._aUpQuickMeterials[0]],
    ] as const) {
      line.visible = !!cost;
      if (cost) drawCost(line.m_icon, line.m_content, cost, 'ink');
    }
  }

  /**
   * A cost with a quality is paid with fragments that the player picks. Its slot therefore shows
   * the picks as the count and gives up the item preview, since a tap opens the picker. A plain
   * cost shows what the bag holds.
   */
  private drawSlot(slot: CompBtnItemExt, [itemId, need, quality]: Meterial): void {
    if (quality) slot.closeItemPreview();
    else slot.openItemPreview();
    const count = quality
      ? this.logic.countMap(this._aSelectItemMap.get(quality))
      : BagLogic.instance.getItemNumById(itemId);
    mitemUtil.setItemInfo(slot, itemId, mstring.numFormat(count), false, false, undefined, need);
  }

  private updateTopMoney(): void {
    drawTopItem(this.guiComp.m_topItem, ITEM_ID.SILVER);
    drawTopItem(this.guiComp.m_topItem2, ITEM_ID.YU_CHEN);
  }

  private checkBtnRed(): void {
    const { level, star, awake } = TreasureRedDotLogic.instance.getItemRed(this.moduleData.treasureId);
    this.guiComp.m_btnUpLevel.setRed(level);
    this.guiComp.m_btnUpClass.setRed(star);
    this.guiComp.m_btnAwake.setRed(awake);
  }

  // ---- requests ----

  private pickFragments(clickIndex: number): void {
    const [, itemNums, itemQuality] = this._aUpMeterials[clickIndex]!;
    // A plain cost has nothing to pick. While a request or its animations run, the picks stay as
    // they were sent.
    if (!itemQuality || !this._canClose) return;
    mmodule.showGuiModule(ModuleName.TreasureUpSelectModule, {
      itemNums,
      itemQuality,
      clickIndex,
      type: this._nSelectedIndex,
      picked: this._aSelectItemMap.get(itemQuality),
      callback: (quality, pick, _page, index) => {
        // Copied, because the picker empties its own map when it is shown again; the copy is also
        // what a second opening starts from.
        this._aSelectItemMap.set(quality, new Map(pick));
        this.guiComp?.m_listNeeds.refresh(index);
      },
    });
  }

  private activate(): void {
    // Asks for the fragments first and for the silver only if those suffice, so at most one source
    // is shown.
    if (!canPayActivation(this._cfg)) return;
    mtreasureEquipProto.activateTreasureReq(this._cfg.TreasureID);
  }

  private levelUp(isQuick: boolean): void {
    const costs = isQuick ? this._aUpQuickMeterials : this._aUpMeterials;
    if (isQuick && !costs.length) return mpopupUtil.toast(this.mLang.QUICK_UP_LEV_CAN_NOT);
    // Every cost has to be covered, not just the one in the cost line.
    if (!costs.every(([itemId, num]) => BagLogic.instance.checkItemEnough(itemId, num)))
      return mpopupUtil.toast(this.mLang.TOAST_METERIALS_NOT_ENOUGH);
    // Remembered now, since a redraw assigns new material arrays and report() runs with the reply.
    this._aCostMeterials = costs;
    mtreasureEquipProto.upgradeLevelReq(this._cfg.TreasureID, Number(isQuick));
  }

  private starUp(): void {
    const picked = this.takePicks(false);
    // An empty array is truthy, so a star that needs no picks is still requested. Only null leads
    // on to the offer.
    if (picked) mtreasureEquipProto.upgradeStarReq(this._cfg.TreasureID, picked);
    else if (!this.offerFragments('star')) mpopupUtil.toast(this.mLang.TOAST_METERIALS_NOT_ENOUGH);
  }

  private awaken(): void {
    // A treasure that cannot awaken yields false here and takes the same way as missing picks.
    const picked = this.logic.canAwake(this._cfg.TreasureID) && this.takePicks(true);
    if (picked) mtreasureEquipProto.treasureAwakeReq(this._cfg.TreasureID, picked);
    else if (!this.offerFragments('awake')) mpopupUtil.toast(this.mLang.MISSING_MATCH_AWAKE);
  }

  /** Where the bag holds enough, the player only has to pick: opens the first slot that lacks some. */
  private offerFragments(growth: 'star' | 'awake'): boolean {
    // With a need of 10 and 4 picked, the slot lacks some. Plain costs never count as lacking, as
    // there is nothing to pick for them.
    const lacks = ([, need, quality]: Meterial) =>
      !!quality && this.logic.countMap(this._aSelectItemMap.get(quality)) < need;
    const slot = this._aUpMeterials.findIndex(lacks);
    // findIndex gives -1 when every slot is filled. The red dot stands for a bag that holds
    // enough; without it the picker stays shut and the caller shows its toast.
    if (slot < 0 || !TreasureRedDotLogic.instance.getItemRed(this.moduleData.treasureId)[growth]) return false;
    this.pickFragments(slot);
    return true;
  }

  /** The picked fragments if they pay the page's costs. */
  private takePicks(includePlain: boolean): CostItemInfo[] | null {
    const picked: CostItemInfo[] = [];
    // The check gets `picked` as an output: the array starts empty and is returned only when the
    // check passes.
    if (!this.logic.checkNeedMeterials(this._aUpMeterials, this._aSelectItemMap, picked, includePlain)) return null;
    // Flattens the picks of all qualities into pairs of item id and number. Without picks the list
    // is empty, and report() then says nothing of a star or an awakening.
    this._aCostMeterials = [...this._aSelectItemMap.values()].flatMap(pick => [...pick]);
    return picked;
  }

  // ---- replies ----

  private onActivate({ modelId }: JewelleryInfo): void {
    // An activation has no animation, so the redraw comes at once and the announcement after it.
    this.update({ awake: false });
    announceActivation(this.mLang.TREASURE_ACTIVE_TIP, this._cfg.TreasureName, modelId);
  }

  private onUpLevel(info: JewelleryInfo): void {
    // Has to be read before _info is replaced, as both the toast and the animation count from it.
    // Going from 2 to 5 is told as 3 levels.
    const from = this._info?.lv ?? 0;
    this._info = info; // another level may follow before the redraw
    this.report(TREASURE_LV, info);
    mpopupUtil.toast(mstring.replaceString(this.mLang.TREASURE_LEV_UP_TIP, this._cfg.TreasureName, info.lv - from));
    AudioLogic.instance.playById(SoundId.KNIGHT_LEVEL_UP);
    this.hideActions(this.guiComp.m_groupBtns);
    this.effects._playLevelUpAni(from, info.lv, true, () => {
      this.effects._updateStars(0);
      // The order matters: the flash compares with the old effect lines, which update()
      // overwrites.
      this.flashChanges(() => this.update({ awake: false }));
    });
  }

  private onUpStar(info: JewelleryInfo): void {
    this.report(GRADE_LV, info);
    AudioLogic.instance.playById(SoundId.KNIGHT_CARD_BRUSH);
    this.hideActions(this.guiComp.m_groupupClass);
    this.effects.playStarUp(() =>
      this.flashChanges(() => {
        // The star just gained may be the one that allows the awakening, so canAwake() is asked
        // here, after the reply, to choose the next page.
        this.update({ awake: this.logic.canAwake(info.modelId) });
        this.celebrate(TREASURE_ACTIVE_PAGES.STAR);
      }),
    );
  }

  private onAwake(info: JewelleryInfo): void {
    // Opened before the rows flash, whereas a star is celebrated after the redraw.
    this.celebrate(TREASURE_ACTIVE_PAGES.AWAKE);
    this.report(WAKE_LV, info);
    this.hideActions(this.guiComp.m_groupAwake);
    this.flashChanges(() => this.update({ awake: true }));
  }

  /** Until the redraw that follows the animations. */
  private hideActions(buttons: UiObject): void {
    this.isAnimating = true;
    // A change of goods during the animations calls drawCosts(), which would show the cost line
    // again if a cost were still set.
    this._aUpCosts = undefined;
    buttons.visible = this.guiComp.m_listNeeds.visible = this.guiComp.m_costLevelNeeds.visible = false;
  }

  private flashChanges(done: () => void): void {
    // _aAttrs still holds the lines from before the request, while the logic is asked anew; the
    // difference gives the rows to flash. So `done`, and not an earlier step, may redraw.
    this.effects._playProgressAni(this.logic.diff(this._aAttrs, this.logic.getAlleffects(this._cfg.TreasureID)), done);
  }

  private celebrate(subPageIndex: number): void {
    // The panel may have stopped being active while the animations ran; then nothing is opened
    // from here.
    if (!this.module.isActive()) return;
    mmodule.showGuiModule(ModuleName.TreasureEquipActivePreviewModule, {
      treasureId: this._cfg.TreasureID,
      subPageIndex,
    });
  }

  /** A star or an awakening is reported only if fragments were picked for it. */
  private report(
    oper: typeof TREASURE_LV | typeof GRADE_LV | typeof WAKE_LV,
    { modelId, lv, star, awaken }: JewelleryInfo,
  ): void {
    // Position 0 of each cost is the item id and position 1 the number. Costs [[11, 4], [12, 6]]
    // become "11|12" and "4|6", in matching order.
    const column = (i: 0 | 1) => this._aCostMeterials.map(cost => cost[i]).join('|');
    if (oper === TREASURE_LV || this._aCostMeterials.length)
      mthinkUtil.treasure(String(modelId), oper, column(0), column(1), lv, star, awaken);
  }
}

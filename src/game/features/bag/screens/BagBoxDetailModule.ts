/*
 * Shows what a box holds and, when opened on a stack from the bag, lets the player open it.
 * `update` reads the item row, fills the rewards with a zeroed pick for each, and then draws the
 * page for the kind of box. Optional boxes count picks per reward in `_itemCountArr`; the other
 * kinds count boxes with the slider, and `_getUseNum` hides that difference from the rest. When
 * the stack changes, `onHeldChange` trims the choice instead of starting over. The use button
 * sends the total and the picks to `BagItemLogic`.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { asReceived } from '#src/game/bases/offerViews';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_BUTTON_LABEL, ITEM_TYPE } from '#src/game/config/ItemId';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { BagBoxRewardPreviewGui, type RewardPreviewItemGui } from '#src/gen/gui/Bag';
import type { UiList, UiObject } from '#src/uikit';
import { mbagConst } from '../BagConst';
import { BagItemLogic } from '../BagItemLogic';
import { BagLogic } from '../BagLogic';
import { optionalRewardId, piecesPerPick } from '../boxRules';
import { ItemCfg } from '../ItemCfg';
import { CountPicker } from '#src/game/widgets/components/CountPicker';
import { setStep } from '#src/game/widgets/components/setStep';
import { yesNo } from '#src/game/widgets/yesNo';
import { countText, drawHead, fitSheetToList, followHeldCount, heldCount, showSources, useText } from './itemSheet';

const { BAG_BOX_UI_TYPE: KIND, BAG_BOX_PAGE_CONTROLLER_STATE: PAGE, USE_GOODS_NUM_MIN } = mbagConst;
const PAGE_OF_KIND = { [KIND.NORMAL]: PAGE.NORMAL, [KIND.RANDOM]: PAGE.RANDOM, [KIND.OPTIONAL]: PAGE.OPTIONAL };
/** Ends in the middle of a row, which shows that the list scrolls. */
const MOST_LIST_HEIGHT = 560;
/** The sheet of a box that shows no rewards. */
const PLAIN_HEIGHT = 480;

/** What a box holds. From the bag it also opens boxes; from anywhere else it is a preview. */
@fClass('BagBoxDetailModule')
export class BagBoxDetailModule extends CompPanelUIBase<BagBoxRewardPreviewGui, OpenData<'BagBoxDetailModule'>> {
  override guiCls = BagBoxRewardPreviewGui;
  override binderCls = BagBoxDetailBinder;
  override langKey = mbagConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('BagBoxRewardPreviewBinder')
class BagBoxDetailBinder extends FViewBinder<BagBoxDetailModule> {
  /**
   * Set at the start of `update`; `kind` and the pick limits read it, so they have no meaning
   * before.
   */
  private itemConfig!: Row<'item'>;
  private _realHasNum = 0;
  private rewards: ItemNum[] = [];
  /** Of an optional box: the picks of each reward. */
  private _itemCountArr: ItemNum[] = [];
  /** Of the other kinds: how many boxes to open. */
  private count!: CountPicker;

  private get kind(): keyof typeof PAGE_OF_KIND {
    const { ItemType } = this.itemConfig;
    // Whatever is neither a plain nor a random box counts as optional, which includes the boxes
    // made of fragments.
    if (ItemType === ITEM_TYPE.NO_PREVIEW_TREASURE_BOX) return KIND.NORMAL;
    return ItemType === ITEM_TYPE.RANDOM_TREASURE_BOX ? KIND.RANDOM : KIND.OPTIONAL;
  }

  override initViews(): void {
    const { m_sliderView, m_rewardList0, m_rewardList1, m_rewardList2, m_rewardList3 } = this.guiComp;
    this.count = new CountPicker(m_sliderView, USE_GOODS_NUM_MIN, () => {
      m_sliderView.m_lblPro.text = countText(this.count.currentNum, this.count.maxNum);
    });
    // The slider and the buttons of the choice rows refuse a step with the same toasts.
    this.count.onRefused = step => this.refuseStep(step);
    // Lists 0 and 2 show a random box, in the bag and in a preview; lists 1 and 3 do the same for
    // an optional one.
    m_rewardList0.itemRenderer = m_rewardList2.itemRenderer = (i, cell) => {
      const { itemId, num } = this.rewards[i]!;
      mitemUtil.updateItemInfo(cell, itemId, num, i, undefined, true);
    };
    m_rewardList1.itemRenderer = (i, row) => this.drawChoice(row, i);
    m_rewardList3.itemRenderer = (i, row) => this.drawReward(row, i, null);
  }

  override addEvents(): void {
    const { m_btnUse, m_btnSource } = this.guiComp;
    m_btnUse.onClick(() => this._onUseBtnClick());
    m_btnSource.onClick(() => this._onSourceBtnClick());
    followHeldCount(this, () => this.onHeldChange());
  }

  override update(): void {
    const { m_lblUse, m_lblTip, m_btnSource } = this.guiComp;
    const box = (this.itemConfig = ItemCfg.getItemCfgById(this.moduleData.itemId)!);
    // An optional box has a reward row for each side; other boxes name theirs in `Param1`.
    const rewardId = this.kind === KIND.OPTIONAL ? optionalRewardId(box, muser.myData.isHonest) : box.Param1;
    const listed = this.kind === KIND.NORMAL ? [] : toItemNums(RewardCfg.getRewardCfg(rewardId)?.RewardList1);
    // Both arrays come from `listed` and must keep its order, because a row's index is used for
    // both. The picks keep the ids as listed, not as `asReceived` gives them, since these ids are
    // sent when the box is used. A reward without a number shows as 1.
    this.rewards = listed.map(({ itemId, num }) => asReceived({ itemId, num: num || 1 }));
    this._itemCountArr = listed.map(({ itemId }) => ({ itemId, num: 0 }));

    // Goes before the count and the lists, which depend on the held number it stores.
    const held = this.drawHeld();
    m_lblUse.text = useText(box);
    m_lblTip.text = box.ItemDesc;
    m_btnSource.visible = box.ButtonLabel.includes(ITEM_BUTTON_LABEL.SOURCE);
    // Starts with the whole stack chosen.
    this.count.reset(held, held);
    this.setDetailsUi();
  }

  private drawHeld(): number {
    const { m_ComBtn, m_lblName, m_lblType, m_lblHas } = this.guiComp;
    this._realHasNum = heldCount(this.moduleData);
    drawHead({ m_item: m_ComBtn.m_btnItem, m_lblName, m_lblType, m_lblHas }, this.itemConfig, this._realHasNum);
    return this._realHasNum;
  }

  /** What the player has chosen stays, as far as there is enough left for it. */
  private onHeldChange(): void {
    const held = this.drawHeld();
    // `update` is not called here, as it would set all picks back to zero.
    this.count.reset(Math.min(this.count.currentNum, held), held);
    if (this.kind !== KIND.OPTIONAL) return;
    // Takes from the last reward first, and asks anew for the excess at each step. With one piece
    // a pick, picks of 2 and 3 and a stack that falls to 3, the excess is 2: the last goes down to
    // 1, and the first keeps its 2. The copy matters, because `reverse` would turn the array
    // itself and break its match with the rewards.
    for (const pick of [...this._itemCountArr].reverse())
      pick.num -= Math.min(pick.num, Math.max(0, -this._getLeftMaxNum()));
    this.guiComp.m_rewardList1.refresh();
    this._updateOptionalTotalText();
  }

  private setDetailsUi(): void {
    const { m_selectState, m_centerNode, m_rewardList2, m_rewardList3 } = this.guiComp;
    const { kind } = this;
    // A `uuid` means a stack in the bag; without one the panel is a preview, whatever the kind.
    m_selectState.selectedPage = this.moduleData.uuid ? PAGE_OF_KIND[kind] : PAGE.PREVIEW;
    m_rewardList2.visible = kind === KIND.RANDOM;
    m_rewardList3.visible = kind === KIND.OPTIONAL;
    if (kind === KIND.OPTIONAL) this._updateOptionalBoxList();
    else if (kind === KIND.RANDOM) this._updateRandomBoxList();
    else muiUtil.popCenterNodeMiddle(m_centerNode, PLAIN_HEIGHT);
  }

  private _updateRandomBoxList(): void {
    const { m_rewardList0, m_rewardList2 } = this.guiComp;
    this.fillList(this.moduleData.uuid ? m_rewardList0 : m_rewardList2);
  }

  private _updateOptionalBoxList(): void {
    const { m_rewardList1, m_rewardList3 } = this.guiComp;
    this.fillList(this.moduleData.uuid ? m_rewardList1 : m_rewardList3);
    this._updateOptionalTotalText();
  }

  /**
   * Needs `rewards` to be filled already. The sheet is fitted after the number of items is set,
   * because its height follows the list.
   */
  private fillList<Cell extends UiObject>(list: UiList<Cell>): void {
    list.reset();
    list.numItems = this.rewards.length;
    fitSheetToList(this.guiComp.m_centerNode, list, MOST_LIST_HEIGHT);
  }

  /** `picks` is null in a preview. */
  private drawReward(row: RewardPreviewItemGui, index: number, picks: number | null): void {
    const { itemId, num } = this.rewards[index]!;
    mitemUtil.setItemInfo(row.m_item.m_btnItem, itemId, num, false, num <= 1, undefined, 0, 'middle');
    row.m_lblName.text = ItemCfg.getItemCfgById(itemId)?.ItemName ?? '';
    // The mask is for a reward with zero picks; a preview, where `picks` is null, stays unmasked.
    row.m_mask.selectedIndex = picks === 0 ? 1 : 0;
    row.m_imgChosen.visible = !!picks;
    row.m_subItem.visible = picks !== null;
  }

  private drawChoice(row: RewardPreviewItemGui, index: number): void {
    const { m_txtNum, m_btnAdd, m_btnSub } = row.m_subItem;
    const { num: picks } = this._itemCountArr[index]!;
    this.drawReward(row, index, picks);
    m_txtNum.text = String(picks);
    // This only sets the look of the buttons. The bounds are enforced in `pick`.
    m_btnAdd.m_clickState.selectedPage = yesNo(this._getLeftMaxNum() > 0);
    m_btnSub.m_clickState.selectedPage = yesNo(picks > 0);
    setStep(m_btnAdd, () => this.pick(index, 1));
    setStep(m_btnSub, () => this.pick(index, -1));
  }

  // ---- picks ----

  private _getUseNum(): number {
    if (this.kind !== KIND.OPTIONAL) return this.count.currentNum;
    return this._itemCountArr.reduce((sum, { num }) => sum + num, 0);
  }

  private get mostPicks(): number {
    // Pieces that don't make a full pick are left over: 47 held at 10 a pick allow 4 picks.
    return Math.floor(this._realHasNum / piecesPerPick(this.itemConfig));
  }

  private _getLeftMaxNum(): number {
    // Falls below zero when the stack has shrunk under the picks, which is how `onHeldChange`
    // finds the excess.
    return this.mostPicks - this._getUseNum();
  }

  /** False at the bound. */
  private pick(index: number, step: 1 | -1): boolean {
    const choice = this._itemCountArr[index]!;
    const can = step > 0 ? this._getLeftMaxNum() > 0 : choice.num > 0;
    if (!can) {
      this.refuseStep(step);
      return false;
    }
    choice.num += step;
    // All rows are drawn again, not just this one, since a pick changes what is left for every add
    // button.
    this.guiComp.m_rewardList1.refresh();
    this._updateOptionalTotalText();
    return true;
  }

  private _updateOptionalTotalText(): void {
    const picks = this._getUseNum();
    const each = piecesPerPick(this.itemConfig);
    // Only boxes that take several pieces a pick show this part: 3 picks at 10 each read as 30 of
    // the held number.
    const pieces = each > 1 ? `  消耗碎片：<color=#3a784d>${picks * each}</color>/${this._realHasNum}` : '';
    this.guiComp.m_txtCount.text =
      mstring.replaceString(this.mLang.DETAIL.SELECT_REWARD, picks, this.mostPicks) + pieces;
  }

  private refuseStep(step: number): void {
    if (step > 0) this.toastShortage(this.mLang.TIPS.UP_TO_LIMIT);
    else mpopupUtil.toast(this.mLang.TIPS.LEAST_ONE);
  }

  /** Fragments that don't make another pick have a wording of their own. */
  private toastShortage(text: string): void {
    const lacksPieces = this.itemConfig.ItemType === ITEM_TYPE.OPTIONAL_FRAG_BOX && this._getLeftMaxNum() < 1;
    mpopupUtil.toast(lacksPieces ? this.mLang.TIPS.FRAG_NOT_ENOUGH : text);
  }

  // ---- buttons ----

  private _onUseBtnClick(): void {
    const picks = this._getUseNum();
    // Zero means nothing picked in an optional box, or a slider at zero for the others.
    if (!picks) return this.toastShortage(this.mLang.TIPS.NOT_SELECT_ITEM);
    // One entry for each picked reward, such as `3020001_2` for two of that item. For a random box
    // the picks are all zero, so the list is empty.
    const params = this._itemCountArr.filter(({ num }) => num > 0).map(({ itemId, num }) => `${itemId}_${num}`);
    const { itemId, uuid } = this.moduleData;
    // The server is given pieces of the stack, not picks: 3 picks at 10 pieces use 30.
    BagItemLogic.instance.useItem(itemId, uuid!, picks * piecesPerPick(this.itemConfig), params);
    this.module.hide();
  }

  private _onSourceBtnClick(): void {
    const { itemId } = this.moduleData;
    showSources(itemId, BagLogic.instance.getItemNumById(itemId));
  }
}

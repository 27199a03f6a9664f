/*
 * Shows an item with its description and the operations that suit it, or sells it when the data
 * says so; `isBuying` splits the two throughout. `update` reads the item row and the held number,
 * sets the slider for buying or using, and then `updateOp` chooses the page, the buttons and the
 * height. The slider calls `updatePro`, which works out the price or the idle income shown below
 * it. Paying and operating both end in `closeAfter`, which hides the panel.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { setLive } from '#src/game/widgets/components/setLive';
import { mpersonalUtil } from '#src/game/widgets/heroes/PersonalUtil';
import { BagItemDetailUIGui } from '#src/gen/gui/Bag';
import { mbagConst } from '../BagConst';
import { idleIncomeOfBox } from '../boxRules';
import { ItemCfg } from '../ItemCfg';
import { CountPicker } from '#src/game/widgets/components/CountPicker';
import { type ChosenItem, onUsePersonal, ops } from './itemOps';
import {
  countText,
  drawDescription,
  drawHead,
  followHeldCount,
  heldCount,
  isBuying,
  rewardItemRender,
  stackSheet,
} from './itemSheet';
import { OpButtons } from './OpButtons';
import { closeWithDay, drawPrice, payOrConvert, totalCost } from './purchase';

const { BAG_TYPE, ITEM_CAN_MULT_OP, ITEM_OP_TYPE } = mbagConst;
const { PERSONAL_TITLE, PERSONAL_BUBBLE, PERSONAL_HEAD, PERSONAL_HEAD_BOX, PERSONAL_IMAGE } = ITEM_TYPE;

type Page = BagItemDetailUIGui['m_state']['selectedPage'];

/**
 * Types with a fixed page. For the rest, `choosePage` goes by labels and the batch flag.
 */
const PAGE_OF_TYPE: Readonly<Partial<Record<number, Page>>> = {
  [ITEM_TYPE.REWARD_BOX]: 'reward',
  [PERSONAL_TITLE]: 'showItemEffect',
  [PERSONAL_BUBBLE]: 'showItemEffect',
  [PERSONAL_IMAGE]: 'showItemEffect',
  [PERSONAL_HEAD]: 'onlyUse',
  [PERSONAL_HEAD_BOX]: 'onlyUse',
};
const LOOK_HEIGHT = { IMAGE: 266, OTHER: 95 };
/** The player's figure is 640 high. */
const FIGURE_SCALE = 0.36;

/** An ordinary item with its operations; for shops and other sellers, the buy dialog. */
@fClass('BagDetailModule')
export class BagDetailModule extends CompPanelUIBase<BagItemDetailUIGui, OpenData<'BagDetailModule'>> {
  override guiCls = BagItemDetailUIGui;
  override binderCls = BagDetailBinder;
  override langKey = mbagConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('BagDetailBinder')
class BagDetailBinder extends FViewBinder<BagDetailModule> {
  private cfg!: Row<'item'>;
  private realHasNum = 0;
  /** The price, or what the chosen boxes of idle income bring. */
  private rewardArray: ItemNum[] = [];
  private count!: CountPicker;
  private buttons!: OpButtons;

  /**
   * Built anew at each read, so an operation gets the held number and the count as they are at the
   * tap.
   */
  private get chosen(): ChosenItem {
    return { cfg: this.cfg, uuid: this.moduleData.uuid, held: this.realHasNum, count: this.count.currentNum };
  }

  override initViews(): void {
    const { m_sliderView, m_rewardList } = this.guiComp;
    this.count = new CountPicker(m_sliderView, 1, () => this.updatePro());
    // A button whose id has no entry in `ops` does nothing but close the panel.
    this.buttons = new OpButtons(this.guiComp, row => this.closeAfter(() => ops[row.ButtonID]?.(this.chosen, row)));
    // The mode is asked per cell, because the same list shows a price in a shop and rewards
    // elsewhere.
    m_rewardList.itemRenderer = (i, cell) =>
      (isBuying(this.moduleData) ? drawPrice : rewardItemRender)(cell, this.rewardArray[i]!);
  }

  override addEvents(): void {
    const { m_playBtn, m_useBtn, m_lblBtnGo, m_disscussBtn } = this.guiComp;
    m_playBtn.onClick(() => this.onPay());
    m_useBtn.onClick(() => this.closeAfter(() => onUsePersonal(this.chosen)));
    m_lblBtnGo.onClick(() => mmodule.showGuiModule(ModuleName.TreasurePerviewModule, { treasureId: this.cfg.Param1 }));
    m_disscussBtn.onClick(() =>
      DisscussLogic.instance.showDisscuss(this.cfg.ItemID, this.cfg.ItemName, mdisscussConst.DISSCUSS_FUNCTION_ID.ITEM),
    );
    // A change of the held number runs the whole update, which also sets the chosen count back to
    // its start.
    followHeldCount(this, () => this.update());
    // Prices and daily limits belong to a day, so an offer must not outlive it.
    closeWithDay(this);
  }

  override update(): void {
    const { m_disscussBtn, m_lblBtnGo, m_ltem3 } = this.guiComp;
    // The row and the held number come first, as the slider, the page and the operations all read
    // them.
    const cfg = (this.cfg = ItemCfg.getItemCfgById(this.moduleData.itemId)!);
    this.realHasNum = heldCount(this.moduleData);
    drawHead(this.guiComp, cfg, mstring.numFormat(this.realHasNum));
    m_disscussBtn.visible = ItemCfg.checkHasDiscuss(cfg.ItemID);
    m_lblBtnGo.visible = cfg.ItemType === ITEM_TYPE.TREASURE_EQUIP_FRAGMENT;
    drawDescription(m_ltem3, this.guiComp, cfg, m_lblBtnGo.visible ? m_lblBtnGo.height : 0);
    if (isBuying(this.moduleData)) this.setStoreUi();
    else this.setDefaultUi();
    // Has to follow the slider's setup: the height depends on `rewardArray`, which the slider's
    // callback fills.
    this.updateOp();
  }

  private setStoreUi(): void {
    const { m_lblName, m_textNum, m_limitState, m_limit, m_playBtn } = this.guiComp;
    // Without a `payMaxNum` the offer counts as sold out: the button goes dead and the count
    // starts and ends at 0.
    const { payMaxNum = 0, itemData, showNum, limit } = this.moduleData;
    const isLeft = payMaxNum > 0;
    m_playBtn.title = isLeft ? '购买' : '已售罄';
    setLive(m_playBtn, isLeft);
    if (showNum) m_lblName.text = `${this.cfg.ItemName}x${showNum}`;
    m_textNum.text = '购买数量';
    m_limitState.selectedIndex = limit ? 1 : 0;
    // Shows what is left of the day's limit: with `min` 4 and `max` 10, that is 6 of 10.
    if (limit) m_limit.text = mstring.replaceString(this.mLang.LIMIT_DAILY, limit.max - limit.min, limit.max);
    // The guild shop starts at the most one can buy, other sellers at one.
    const startsFull = itemData?.ShopType === mstoreConst.SHOP_TYPE.GANG;
    this.count.reset(startsFull ? payMaxNum : Number(isLeft), payMaxNum);
  }

  private setDefaultUi(): void {
    const { m_textNum, m_limitState } = this.guiComp;
    const { cfg, realHasNum: held } = this;
    const isPiece = cfg.ItemType === ITEM_TYPE.ITEM_MERGE_NUM || cfg.ItemType === ITEM_TYPE.ITEM_MERGE_NUM_RANDOM;
    m_textNum.text = isPiece ? '合成数量' : '使用数量';
    m_limitState.selectedIndex = 0;
    // An item that can't be used in batches starts at 1, others at the whole stack.
    if (!isPiece) return this.count.reset(cfg.IsBatch === ITEM_CAN_MULT_OP.NO ? 1 : held, held);
    // For pieces the slider counts results, not pieces: 25 held at 10 each make 2. The fixed merge
    // takes its need from the recipe, the random one from `Param1`. Without a need the count is 0,
    // which also avoids a division by zero.
    const need = cfg.ItemType === ITEM_TYPE.ITEM_MERGE_NUM ? ItemCfg.canMergeTo(cfg.ItemID)?.needNum : cfg.Param1;
    const makes = need ? Math.floor(held / need) : 0;
    this.count.reset(makes, makes);
  }

  /**
   * The first match wins, so buying and the details view come before anything the item itself
   * says. A type with a page of its own comes before the labels.
   */
  private choosePage(): Page {
    const { ItemID, ItemType, IsBatch, ButtonLabel: labels } = this.cfg;
    if (isBuying(this.moduleData)) return 'reward';
    if (this.moduleData.type === BAG_TYPE.DETAILS) return 'details';
    const pageOfType = PAGE_OF_TYPE[ItemType];
    if (pageOfType) return pageOfType;
    if (labels.includes(ITEM_OP_TYPE.MERGE)) {
      const recipe = ItemCfg.canMergeTo(ItemID);
      // A recipe with more than one ingredient can't be counted by this stack alone, so its page
      // has no slider.
      if (recipe && ItemCfg.getMergeItemCfg(recipe.toItemId)!.Cost.length > 1) return 'opNoPro';
    } else if (labels.includes(ITEM_OP_TYPE.NUM_MERGE)) return 'op';
    // Reached also by items with a merge label whose recipe has a single ingredient.
    if (IsBatch === ITEM_CAN_MULT_OP.NO) return 'opNoPro';
    return labels.length === 1 && labels[0] ? 'op' : 'empty';
  }

  private updateOp(): void {
    const { m_state, m_playBtn, m_ltem5 } = this.guiComp;
    const page = (m_state.selectedPage = this.choosePage());
    const buying = (m_playBtn.visible = isBuying(this.moduleData));
    // A shop and the details view offer no operations. Labels without an entry in `ops` are
    // dropped, so that they neither show a button nor take up room.
    const labels = buying || page === 'details' ? [] : this.cfg.ButtonLabel.filter(label => ops[label]);
    // A label without a button row adds nothing to the group.
    this.buttons.updateBtnGroup(labels.flatMap(label => ItemCfg.getButton(label) ?? []));
    // An operation never takes a count that the player can't see.
    m_ltem5.visible = page === 'op' || page === 'reward' || (page === 'empty' && labels.length > 0);
    if (page === 'showItemEffect') this.drawLook();
    // The pages for personal items keep room for a button even when no label gives one.
    this.setBgHeight(page, buying || labels.length > 0 || page === 'showItemEffect' || page === 'onlyUse');
  }

  private drawLook(): void {
    const { m_groupLook, m_honoraryTitle, m_bubble, m_imageItem } = this.guiComp;
    const { ItemType, Param1: id } = this.cfg;
    m_honoraryTitle.visible = ItemType === PERSONAL_TITLE;
    m_bubble.visible = ItemType === PERSONAL_BUBBLE;
    m_imageItem.visible = ItemType === PERSONAL_IMAGE;
    // Set before `setBgHeight` stacks the parts, as this group is one of them.
    m_groupLook.height = m_imageItem.visible ? LOOK_HEIGHT.IMAGE : LOOK_HEIGHT.OTHER;
    // The three types on this page exclude each other, so the last branch is the figure.
    if (m_honoraryTitle.visible) mpersonalUtil.setComHonoTitle(m_honoraryTitle, id);
    else if (m_bubble.visible) mpersonalUtil.setComChatBubble(m_bubble, id);
    else mpersonalUtil.setComImageById(id, m_imageItem.m_spine.m_3dIcon, null, FIGURE_SCALE);
  }

  private setBgHeight(page: Page, hasButtons: boolean): void {
    const { m_centerNode, m_ltem2, m_ltem3, m_ltem4, m_ltem5, m_groupLook, m_btnGroup, m_playBtn } = this.guiComp;
    // The order here is the order on the sheet, from top to bottom. The slider is added only if
    // `updateOp` has made it visible, and the reward strip only if it has something to show.
    const parts = [m_ltem2, m_ltem3];
    if (page === 'showItemEffect') parts.push(m_groupLook);
    if (m_ltem5.visible) parts.push(m_ltem5);
    if (page === 'reward' && this.rewardArray.length) parts.push(m_ltem4);
    stackSheet(m_centerNode, parts, hasButtons ? m_btnGroup : null, m_playBtn);
  }

  private updatePro(): void {
    const { m_sliderView, m_rewardList, m_ltem4 } = this.guiComp;
    const { currentNum, maxNum } = this.count;
    m_sliderView.m_lblPro.text = countText(currentNum, maxNum);
    // A count of 0 has no price. A box of idle income shows what the chosen number brings: at 2 a
    // minute, a box of 3 hours and a count of 2 give 2 × 60 × 3 × 2 = 720.
    if (isBuying(this.moduleData)) this.rewardArray = currentNum ? [totalCost(this.moduleData, currentNum)] : [];
    else if (this.cfg.ItemType !== ITEM_TYPE.REWARD_BOX) this.rewardArray = [];
    else this.rewardArray = idleIncomeOfBox(this.cfg, TravelLogic.instance.getHangUpRewardData(), currentNum);
    m_rewardList.numItems = this.rewardArray.length;
    // The list shrinks to its content, up to the width of the strip, and is then centred: a
    // content of 160 in a strip of 400 leaves 120 on each side.
    m_rewardList.width = Math.min(m_ltem4.width, m_rewardList.scrollPane.contentWidth);
    m_rewardList.x = m_ltem4.x + (m_ltem4.width - m_rewardList.width) / 2;
  }

  private onPay(): void {
    // The count is read here, while the panel is still open.
    this.closeAfter(() => payOrConvert(this.moduleData, this.count.currentNum));
  }

  private closeAfter(action: () => void): void {
    // The action goes first, because it reads the panel's data and count. Its outcome isn't looked
    // at: the panel closes even when the player could not pay.
    action();
    this.module.hide();
  }
}

/*
 * Sorts the player's stacks into one list for each tab and draws the chosen list in a grid. A
 * rebuild reads all lists anew from `BagLogic`, while bag events patch `itemTypeMap` in place;
 * both end in `drawNextFrame`, which joins the requests of a frame into one `updateView`. That
 * method reads the map and `currentIndex` when it runs, so changes have to be stored there before
 * the frame comes. A click on a cell opens the panel that suits the stack's type.
 */
import { fClass, FViewBinder, mmodule, mstring } from '#src/framework';
import { BagGrid } from '#src/game/bases/BagGrid';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { muser } from '#src/game/player/UserData';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { BagMainUIGui } from '#src/gen/gui/Bag';
import { CompBtnBagItemGui } from '#src/gen/gui/Common';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { type BagStack, BOX_TYPES, mbagConst } from '../BagConst';
import { BAG_EVENT } from '../BagEvent';
import { BagItemLogic } from '../BagItemLogic';
import { BagLogic } from '../BagLogic';
import { ItemCfg } from '../ItemCfg';

const { PROP_TYPE, BAG_RES_IMG } = mbagConst;
const TABS = [
  { key: PROP_TYPE.Prop, title: 'PROP' },
  { key: PROP_TYPE.Material, title: 'MATERIAL' },
  { key: PROP_TYPE.Equip, title: 'EQUIP' },
  { key: PROP_TYPE.SOUL_JADE, title: 'SOUL_JADE' },
  { key: PROP_TYPE.RareBook, title: 'RAREBOOK' },
  { key: PROP_TYPE.Special, title: 'TREASURE' },
] as const;
/**
 * With these the six buttons stand at x 3, 127, 251, 375, 499 and 623.
 */
const TAB_ROW = { X: 3, STEP: 124, BELOW_NODE: 5 };

/** All the player's stacks, in six tabs. */
@fClass('BagMainModule')
export class BagMainModule extends CompFullUIBase<BagMainUIGui> {
  override guiCls = BagMainUIGui;
  override binderCls = BagMainBinder;
  override depLogic = BagLogic;
  override langKey = mbagConst.LANG_KEY;
  override soundId = SoundId.OPEN_BAG;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('BagMainBinder')
class BagMainBinder extends FViewBinder<BagMainModule> {
  /**
   * Lists by tab key. The event handlers change these lists directly, so they must stay in step
   * with the stacks that `BagLogic` reports.
   */
  private itemTypeMap = new Map<number, BagStack[]>();
  /**
   * Holds a `PROP_TYPE` key, not a position in `TABS`.
   */
  private currentIndex: number = PROP_TYPE.Prop;
  private readonly tabButtons = new Map<number, CompBtnBagItemGui>();
  private grid!: BagGrid;
  /** What the next frame will draw. */
  private pending: 'reveal' | 'redraw' | null = null;

  override initViews(): void {
    this.grid = new BagGrid(this.guiComp);
    TABS.forEach(({ key }, i) => {
      const button = this.guiComp.addChild(CompBtnBagItemGui.createInstance());
      // Only x is settled here; `rebuild` sets y from `m_bottomNode`.
      button.x = TAB_ROW.X + TAB_ROW.STEP * i;
      button.addRelation(this.guiComp, 'bottom-bottom');
      button.onClick(() => this.clickItem(key));
      this.tabButtons.set(key, button);
    });
  }

  override addEvents(): void {
    const { m_top, m_btnSmelt, m_list_ItemInfo } = this.guiComp;
    const bag = BagLogic.instance;
    m_top.m_gold.onClick(() => void BagItemLogic.instance.showSourcePanel(ITEM_ID.SILVER));
    m_top.m_ingot.onClick(() => {
      // The unlock asked for is that of `ActivityEnterModule`, although the module opened is the
      // mall.
      if (UnlockLogic.instance.isUnlockModule(ModuleName.ActivityEnterModule))
        mmodule.showGuiModule(ModuleName.ActivitySpecialMallModule);
      else mpopupUtil.toastNotOpen();
    });
    m_btnSmelt.onClick(() => mmodule.showGuiModule(ModuleName.SoulJadeSmeltModule));
    m_list_ItemInfo.onClickItem(i => this.openStack(i));
    this.listen(bag, BAG_EVENT.UPDATE_PACKAGE_ITEM, this.onUpdateItems);
    this.listen(bag, BAG_EVENT.DELETE_PACKAGE_ITEM, this.onDeleteItems);
    this.listen(bag, BAG_EVENT.RED_DOT_DATA, this.onRedDot);
    this.listen(muser.myData, muser.USER_DATA_EVENT.WALLET_UPDATE, this.updateAmounts);
  }

  override updateLang(): void {
    for (const { key, title } of TABS) this.tabButtons.get(key)!.title = this.mLang.TITLE[title];
  }

  override beforeShow(): void {
    this.pending = null; // the timer stopped when the screen closed
    this.currentIndex = PROP_TYPE.Prop;
    this.rebuild();
  }

  override onBeVisible(): void {
    // The flag lives in `BagLogic` and `rebuild` clears it, so coming back to an unchanged bag
    // keeps the tab and the grid as they are.
    if (BagLogic.instance.isUpdateItem) this.rebuild();
  }

  private updateAmounts(): void {
    const { m_gold, m_ingot } = this.guiComp.m_top;
    m_gold.title = mstring.numFormat(muser.myData.attrInfo.sliver);
    m_ingot.title = mstring.numFormat(BagLogic.instance.getPayableNum(ITEM_ID.INGOT));
  }

  private rebuild(): void {
    this.initList();
    this.updateAmounts();
    for (const button of this.tabButtons.values()) button.y = this.guiComp.m_bottomNode.y + TAB_ROW.BELOW_NODE;
    BagLogic.instance.isUpdateItem = false;
  }

  private initList(): void {
    // A list is asked for under each key of `TABS`; `updateView` relies on finding one for the
    // current tab.
    this.itemTypeMap = BagLogic.instance.stacksByBagType(TABS.map(({ key }) => key));
    // Goes through the click handler so that the highlight, the smelt button and the grid all
    // match the kept tab.
    this.clickItem(this.currentIndex);
  }

  private clickItem(tab: number): void {
    const { XZ, WXZ } = BAG_RES_IMG.BAG_BTN_ICON;
    this.currentIndex = tab;
    for (const [key, button] of this.tabButtons) {
      button.m_chosen.selectedPage = yesNo(key === tab);
      button.icon = `ui://${PkgBundleName.Loading}/${key === tab ? XZ : WXZ}`;
    }
    this.guiComp.m_btnSmelt.visible = tab === PROP_TYPE.SOUL_JADE;
    // The old tab's cells go at once, since the new ones come a frame later.
    this.grid.clear();
    this.drawNextFrame('reveal');
  }

  /** Several pushes in one frame draw once. */
  private drawNextFrame(how: 'reveal' | 'redraw'): void {
    // A frame is booked only when none is waiting; a later call in the same frame can change how
    // it draws, not how often.
    if (!this.pending) this.module.timer.scheduleOnce(this, () => this.updateView());
    // A reveal outranks a redraw in either order: reveal then redraw stays a reveal, and redraw
    // then reveal becomes one. Without this, a push arriving just after a tab click would cancel
    // the reveal.
    if (this.pending !== 'reveal') this.pending = how;
  }

  private updateView(): void {
    const stacks = this.itemTypeMap.get(this.currentIndex)!;
    // `pending` decides the way of drawing here, so it may be cleared only afterwards.
    if (this.pending === 'reveal') this.grid.reveal(this.module, stacks);
    else this.grid.show(stacks);
    this.guiComp.m_isEmpty.selectedPage = yesNo(!stacks.length);
    this.pending = null;
    // All tabs are checked, because a change may concern a stack in a tab that isn't showing.
    for (const { key } of TABS) this.updateTabRed(key);
  }

  private updateTabRed(tab: number): void {
    const button = this.tabButtons.get(tab);
    if (button) setRed(button, BagLogic.instance.isTypeRed(tab, this.itemTypeMap));
  }

  private openStack(index: number): void {
    // The grid gives the uuid and `BagLogic` the stack as it is now; if it is no longer there, the
    // click does nothing.
    const stack = BagLogic.instance.getItemInfoByUuid(this.grid.stackAt(index)?.uuid ?? '');
    if (!stack) return;
    // A shallow copy, so a panel that sets fields on its data leaves the bag's own stack alone.
    const data = { ...stack };
    // Boxes span several types and are tested first; a type that matches no branch gets the
    // general item sheet.
    if (BOX_TYPES.includes(stack.type)) mmodule.showGuiModule(ModuleName.BagBoxDetailModule, data);
    else if (stack.type === ITEM_TYPE.EQUIP)
      // Each piece is a stack of its own.
      mmodule.showGuiModule(ModuleName.BagEquipModule, {
        ...data,
        num: BagLogic.instance.getItemNumById(stack.itemId),
      });
    else if (stack.type === ITEM_TYPE.SOUL_JADE) mmodule.showGuiModule(ModuleName.BagSoulJadeModule, data);
    else if (stack.type === ITEM_TYPE.SKILL_BOOKS) mmodule.showGuiModule(ModuleName.BagSkillBookModule, data);
    else muiUtil.showItemInfo(data);
  }

  // ---- changes of the bag; a covered screen rebuilds when it is seen again ----

  /** A new stack stands at the end of its tab until the next rebuild. */
  private onUpdateItems(stacks: readonly BagStack[]): void {
    if (!this.module.visible) return;
    for (const stack of stacks) {
      const list = this.itemTypeMap.get(stack.cfg.BagType);
      // -1 covers both a stack that is new to the tab and a type that has no tab here.
      const at = list?.findIndex(({ uuid }) => uuid === stack.uuid) ?? -1;
      // Replaced at its old place, so the cells don't move when just a count changes.
      if (at >= 0) list![at] = stack;
      else {
        // Say a stack held under Prop now has the `BagType` of Material: it isn't found in
        // Material's list, is taken out of Prop's and is added at the end of Material's. For a
        // type without a tab it is removed and not added.
        this.removeStack(stack.uuid); // it may have become an item of another tab
        list?.push(stack);
      }
    }
    this.drawNextFrame('redraw');
  }

  private onDeleteItems(records: readonly { uuid: string }[]): void {
    if (!this.module.visible) return;
    for (const { uuid } of records) this.removeStack(uuid);
    this.drawNextFrame('redraw');
  }

  private removeStack(uuid: string): void {
    // Looks through each tab, since the caller knows the uuid but not the tab that holds it.
    for (const list of this.itemTypeMap.values()) {
      const at = list.findIndex(stack => stack.uuid === uuid);
      if (at >= 0) list.splice(at, 1);
    }
  }

  private onRedDot(itemId: number): void {
    this.grid.updateRedDot(itemId);
    // An item without config falls back to `All`; `updateTabRed` passes over a key that has no
    // button.
    this.updateTabRed(ItemCfg.getItemCfgById(itemId)?.BagType ?? PROP_TYPE.All);
  }
}

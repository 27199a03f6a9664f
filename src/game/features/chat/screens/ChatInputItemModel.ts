import { type FViewModule, mlang } from '#src/framework';
import { BagGrid } from '#src/game/bases/BagGrid';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { type BagStack, mbagConst } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { yesNo } from '#src/game/widgets/yesNo';
import type { ChatInputUIGui } from '#src/gen/gui/Chat';
import type { CompBtnBagItemGui } from '#src/gen/gui/Common';
import { UI_EVENT } from '#src/uikit';

const { All, Prop, Material, Equip, RareBook, Special } = mbagConst.PROP_TYPE;
/** What can be shared, in the order of the first tab. */
const SHARED = [Prop, Material, RareBook, Special, Equip];

/** The bag's stacks by category, to pick one for a chat line. */
export class ChatInputItemModel {
  /** A tab's index is its bag category; `name` is the key of its title. */
  private readonly btnArray = [
    { key: All, name: 'ALL' },
    { key: Prop, name: 'PROP' },
    { key: Material, name: 'MATERIAL' },
    { key: Equip, name: 'EQUIP' },
    { key: RareBook, name: 'RAREBOOK' },
    { key: Special, name: 'TREASURE' },
  ] as const;
  private itemTypeMap = new Map<number, BagStack[]>();
  private currentIndex: number = All;
  private grid!: BagGrid;

  constructor(
    private readonly _ui: ChatInputUIGui,
    private readonly _module: Pick<FViewModule, 'isActive'>,
    private readonly _selectCallback: (stack: BagStack) => void,
  ) {}

  init(): void {
    const { m_itemList } = this._ui;
    this.grid = new BagGrid(m_itemList, { leastCells: 100, redDots: false });
    m_itemList.m_list_ItemInfo.onClickItem(i => this.onClickItem(i));
    this.initItemBtns();
  }

  private initItemBtns(): void {
    const { m_listItem, m_itemBtnState } = this._ui;
    m_listItem.itemRenderer = (i, tab) => this.drawTab(tab, i);
    m_listItem.onClickItem(i => (m_itemBtnState.selectedIndex = i));
    m_itemBtnState.on(UI_EVENT.STATUS_CHANGED, () => this.clickItem(m_itemBtnState.selectedIndex));
  }

  /** Reads the bag anew. */
  initList(): void {
    this.itemTypeMap = BagLogic.instance.stacksByBagType(SHARED);
    if (this.currentIndex === All) this.clickItem(All);
    else this._ui.m_itemBtnState.selectedIndex = All;
  }

  clickItem(category: number): void {
    this.currentIndex = category;
    this._ui.m_listItem.numItems = this.btnArray.length;
    this.updateView(category);
  }

  updateView(category: number): void {
    const stacks = category === All ? [...this.itemTypeMap.values()].flat() : this.itemTypeMap.get(category)!;
    this.grid.clear();
    this.grid.reveal(this._module, stacks);
  }

  private onClickItem(index: number): void {
    const stack = this.grid.stackAt(index);
    if (stack) this._selectCallback(stack);
  }

  private drawTab(tab: CompBtnBagItemGui, index: number): void {
    const { key, name } = this.btnArray[index]!;
    const { XZ, WXZ } = mbagConst.BAG_RES_IMG.BAG_BTN_ICON;
    const isChosen = key === this.currentIndex;
    tab.m_chosen.selectedPage = yesNo(isChosen);
    tab.title = mlang.text('BAG').TITLE[name];
    tab.icon = `ui://${PkgBundleName.Loading}/${isChosen ? XZ : WXZ}`;
  }
}

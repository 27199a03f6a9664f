/*
 * Draws stacks of items in a grid made of three virtual lists that lie on top of each other. The
 * info list on top takes the touches and leads the scrolling, and the other two copy its position.
 * `show` puts the stacks in at once, while `reveal` lets them appear step by step. All three
 * renderers get their stack from `stackAt`, so one index must mean the same cell in each list, and
 * the lists need equal cell counts.
 */
import type { FViewModule } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mglobalPoolUtil } from '#src/game/widgets/GlobalPoolUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { CompBagListGui, CompItemBgGui, CompItemIconGui, CompItemInfoGui } from '#src/gen/gui/Common';
import { UI_EVENT, type UiList } from '#src/uikit';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { setRed } from '#src/game/widgets/setRed';

type Layers = Pick<CompBagListGui, 'm_list_ItemBg' | 'm_list_ItemIcon' | 'm_list_ItemInfo'>;

const COLUMNS = 5;
/** Cells that each list takes from the global pools. */
const POOLED_CELLS = 45;
const EMPTY_ALPHA = 0.22;

/** The bag's cells, in three lists that scroll as one: grounds, pictures and counts are each drawn in one batch. */
export class BagGrid {
  private currentArray: readonly BagStack[] = [];
  /** Cells from this index on are hidden; it grows while the reveal runs. */
  private revealed = Infinity;
  private readonly lists: UiList[];

  constructor(
    private readonly view: Layers,
    private readonly options = { leastCells: 50, redDots: true },
  ) {
    const { m_list_ItemBg: grounds, m_list_ItemIcon: icons, m_list_ItemInfo: infos } = view;
    grounds.itemRenderer = (i, cell) => this.renderListItemBg(cell, i);
    icons.itemRenderer = (i, cell) => this.renderListItemIcon(cell, i);
    infos.itemRenderer = (i, cell) => this.renderListItemInfo(cell, i);
    this.lists = [grounds, icons, infos] as unknown as UiList[];
    for (const list of this.lists) {
      mglobalPoolUtil.getObjGlobalToLocal(list, list.defaultItem, POOLED_CELLS);
      list.setVirtual();
    }
    // The lower lists must not catch touches, or they would scroll on their own and drift away
    // from the info list.
    grounds.touchable = icons.touchable = false;
    infos.on(UI_EVENT.SCROLL, () => this.align());
  }

  /**
   * Undefined for a cell that is empty and also for one not yet revealed, so callers treat both
   * alike.
   */
  stackAt(index: number): BagStack | undefined {
    return index < this.revealed ? this.currentArray[index] : undefined;
  }

  /** Empty, and back at the top. */
  clear(): void {
    for (const list of this.lists) list.reset();
    this.endReveal();
    this.currentArray = [];
  }

  /** Keeps the scroll position. */
  show(stacks: readonly BagStack[]): void {
    // While a reveal is unfinished the lists are reset first, and in this case the grid does start
    // at the top again.
    if (this.revealed < Infinity) this.clear();
    // A copy, because virtual lists render again while scrolling and must not see later changes to
    // the caller's array.
    this.currentArray = [...stacks];
    for (const list of this.lists) list.numItems = this.cellCount;
    this.align();
  }

  /** The cells in view appear row by row. */
  reveal(screen: Pick<FViewModule, 'isActive'>, stacks: readonly BagStack[]): void {
    const { m_list_ItemBg, m_list_ItemIcon, m_list_ItemInfo } = this.view;
    this.currentArray = [...stacks];
    // Has to be 0 before the counts are set below, so that grounds and pictures are first rendered
    // hidden.
    this.revealed = 0;
    // The info list is missing here because `playItemListAlphaAni` receives it together with its
    // cell count.
    m_list_ItemBg.numItems = m_list_ItemIcon.numItems = this.cellCount;
    const onDone = () => {
      this.endReveal();
      for (const list of this.lists) list.refresh();
    };
    // Once begun it also ends below a full screen, or the cells would still be missing when that closes.
    const isBegun = screen.isActive();
    mitemUtil.playItemListAlphaAni(
      { isActive: () => isBegun },
      m_list_ItemInfo,
      stacks.length,
      this.cellCount,
      onDone,
      begun => {
        // At `begun` = 6 the indices 0 to 5 pass `stackAt`, and a refresh is asked for index 5,
        // the newest one.
        this.revealed = begun;
        for (const list of this.lists) list.refresh(begun - 1);
      },
    );
  }

  updateRedDot(itemId: number): void {
    const { m_list_ItemInfo: infos } = this.view;
    // A virtual list holds children only for the cells around the visible part, so a child's
    // position is first turned into an item index. Cells that scroll in later get their dot from
    // the renderer.
    infos.children.forEach((cell, i) => {
      if (this.stackAt(infos.childIndexToItemIndex(i))?.itemId === itemId) drawRedDot(cell as CompItemInfoGui, itemId);
    });
  }

  private get cellCount(): number {
    // Fills whole rows and never goes below the least count: 52 stacks need 11 rows and give 55
    // cells, while 12 stacks still give the default 50.
    return Math.max(this.options.leastCells, Math.ceil(this.currentArray.length / COLUMNS) * COLUMNS);
  }

  /**
   * Runs when a reveal completes and also from `clear`, so that in both cases no index is held
   * back and the info list takes touches.
   */
  private endReveal(): void {
    this.revealed = Infinity;
    this.view.m_list_ItemInfo.touchable = true;
  }

  private align(): void {
    const { m_list_ItemBg, m_list_ItemIcon, m_list_ItemInfo } = this.view;
    m_list_ItemBg.scrollPane.posY = m_list_ItemIcon.scrollPane.posY = m_list_ItemInfo.scrollPane.posY;
  }

  private renderListItemBg(cell: CompItemBgGui, index: number): void {
    const stack = this.stackAt(index);
    // Depends on the index alone, since an empty cell keeps its ground; the other two renderers
    // hide a cell without a stack.
    cell.visible = index < this.revealed;
    mitemUtil.setItemQualityBg(cell.m_loader_bg, stack?.ItemQuality ?? mcommonConst.QUALITY.WHITE);
    if (!stack) cell.m_loader_bg.alpha = EMPTY_ALPHA;
  }

  private renderListItemIcon(cell: CompItemIconGui, index: number): void {
    const stack = this.stackAt(index);
    cell.visible = !!stack;
    if (stack) mitemUtil.setItemSpIcon(cell, stack.cfg);
  }

  private renderListItemInfo(cell: CompItemInfoGui, index: number): void {
    const stack = this.stackAt(index);
    cell.visible = !!stack;
    if (!stack) return;
    const { m_btnItem: item } = cell;
    // Cells are reused while scrolling, so an open preview and a changed alpha of the former item
    // are undone first.
    item.closeItemPreview();
    item.alpha = 1;
    mitemUtil.updateItemInfo(cell, stack.itemId, stack.num, index, stack.extData ?? {});
    // The two lower lists draw these.
    for (const part of [item.m_bg, item.m_loader_icon, item.m_spIcon, item.m_xfIcon, item.m_headIcon, item.m_headBox])
      part.visible = false;
    // With dots switched off one is still cleared, as a reused cell may bring it along.
    if (this.options.redDots) drawRedDot(cell, stack.itemId);
    else setRed(item, false);
  }
}

function drawRedDot(cell: CompItemInfoGui, itemId: number): void {
  setRed(cell.m_btnItem, BagLogic.instance.isRed(itemId));
}

/*
 * Shows the contents of a reward in a framed grid, either centred or placed near the element that
 * opened it. The opener passes a reward id, which is looked up in the configuration, or a ready
 * list of items. updateUIData works from the outside in: the frame gets its size and place, the
 * room inside follows from it, the grid is fitted to that room, and the cells are filled last. A
 * different order would measure against the previous frame.
 */
import { fClass, type OpenData } from '#src/framework';
import type { CompBtnItemWithNameGui } from '#src/gen/gui/Common';
import { BoxPreviewUIGui } from '#src/gen/gui/Prop';
import { mcommonConst } from '#src/game/config/CommonConst';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { RewardCfg } from '../../RewardCfg';
import { drawRewardCell, sizeRewardGrid } from '../rewardGrid';

/** Where the opener gives no size. */
const FRAME = { width: 640, height: 420 };
/** Between the frame and its grid. */
const MARGIN = { side: 20, top: 40, bottom: 14 };
/**
 * Added to the anchor's y and half its height to get the wanted top of the frame.
 */
const BELOW_ANCHOR = 20;
/** Kept free above and below the frame, for its plate and its hint. */
const SCREEN_MARGIN = 80;

/**
 * The four lists are joined before sorting, so the order holds across all of them and not within
 * each.
 */
function contentsOf(rewardId: number): ItemNum[] {
  const row = RewardCfg.getRewardCfg(rewardId);
  return mcommonUtil.sortRewards(
    [row?.RewardList1, row?.RewardList2, row?.RewardList3, row?.RewardList4].flatMap(toItemNums),
  );
}

/** What a box or a reward holds. */
@fClass('BoxPreviewModule')
export class BoxPreviewModule extends CompPanelUIBase<BoxPreviewUIGui, OpenData<'BoxPreviewModule'>> {
  override guiCls = BoxPreviewUIGui;
  override bundles = [...mcommonConst.COMMON_BUNDLES];
  override defData: PanelOptions = { emptyClose: true };

  private _aItemArray: ItemNum[] = [];

  protected override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, cell) => this.renderListItem(i, cell);
    m_list.setVirtual();
  }

  protected override updateUIData(): void {
    super.updateUIData();
    const { m_list, m_centerNode: frame } = this.guiComp;
    const { items } = this.moduleData;
    // Emptied before the array is replaced, since a list with the old count could ask for an index
    // that a shorter array lacks.
    m_list.reset();
    this._aItemArray = typeof items === 'number' ? contentsOf(items) : items;
    this.guiComp.m_imgGot.visible = !!this.moduleData.select;
    this.placeFrame();
    // The default frame of 640 by 420 leaves 600 by 366.
    const room = { width: frame.width - 2 * MARGIN.side, height: frame.height - MARGIN.top - MARGIN.bottom };
    sizeRewardGrid(m_list, this._aItemArray.length, room);
    // Centres a grid lower than its room: one 166 high leaves 200 of 366, so it starts 40 + 100
    // below the frame's top.
    m_list.y = frame.y + MARGIN.top + (room.height - m_list.height) / 2;
    m_list.numItems = this._aItemArray.length;
  }

  private placeFrame(): void {
    const { m_centerNode: frame, height } = this.guiComp;
    const { size, content } = this.moduleData;
    // A width or height of 0 also falls back to the default.
    frame.setSize(size?.width || FRAME.width, size?.height || FRAME.height);
    frame.center();
    if (!content) return;
    const wanted = content.y + content.height / 2 + BELOW_ANCHOR;
    // Keeps the frame on the screen. On a height of 1280 a 420 high frame may start no lower than
    // 780, so a wanted 970 becomes 780. The upper margin is applied last and wins where both
    // cannot be kept.
    frame.y = Math.max(SCREEN_MARGIN, Math.min(wanted, height - frame.height - SCREEN_MARGIN));
  }

  private renderListItem(index: number, cell: CompBtnItemWithNameGui): void {
    drawRewardCell(cell, this._aItemArray[index]!);
    // Written in both cases, because a reused cell may still carry the mark of another item.
    cell.m_btnItem.m_maskState.selectedPage = this.moduleData.select ? 'select' : 'no';
  }
}

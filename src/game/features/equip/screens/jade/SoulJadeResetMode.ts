/*
 * Runs the reset page of the furnace screen, where one jade is chosen and returned to its first
 * level for ingots. It doesn't own the view: the screen's binder passes it in, forwards cell
 * drawing and clicks, and calls it when the type or page changes. A click sets the selection,
 * refreshListInfo redraws the list and the preview from it, and the reset button pays first and
 * sends the request after that.
 */
import { fClass, mlang, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { KnightSoulJadePropItemGui, KnightSoulJadeSmeltUIGui } from '#src/gen/gui/Knight';
import { KnightSoulJadeCfg } from '../../KnightSoulJadeCfg';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { mknightSoulJadeProto } from '../../KnightSoulJadeProto';
import { isWorn, KnightSoulJadeUtil, type SoulJade } from '../../KnightSoulJadeUtil';
import { drawJade } from './jadeDrawing';
import { listItems } from '#src/game/widgets/items/listItems';

const { getSoulJadeFight, getSoulJadeLevel, getSoulJadeQuality } = KnightSoulJadeUtil;
const FIRST_LEVEL = 1;

/** In ingots. */
function priceOf(jade: SoulJade): number {
  // The setting is a list of pairs of quality and price. With pairs [3, 50] and [4, 100] a jade of
  // quality 4 costs 100; a quality that isn't listed costs 0.
  const pairs = CommonCfg.getGlobalNumbers(GLOBAL_ID.SOUL_JADE_RESET_COST);
  return pairs.find(([quality]) => quality === getSoulJadeQuality(jade))?.[1] ?? 0;
}

/** The page on which one jade, worn or not, goes back to its first level. */
@fClass('SoulJadeResetMode')
export class SoulJadeResetMode {
  private jades: SoulJade[] = [];
  /**
   * Compared by uuid and not by reference, since the jade array is rebuilt and may hold another
   * object for the same jade.
   */
  private selected: SoulJade | null = null;

  constructor(private readonly view: KnightSoulJadeSmeltUIGui) {
    view.m_btnReset.onClick(() => this.onClickReset(), this);
  }

  /**
   * Starts afresh: the selection has to go before the list is drawn, or the old jade would still
   * be marked and previewed.
   */
  showRestInfo(type: number): void {
    this.selected = null;
    this.updateResetInfoByType(type);
  }

  /**
   * Changes the list but keeps the selection, so the preview can show a jade that the current type
   * filter leaves out. The weakest jades come first.
   */
  updateResetInfoByType(type: number): void {
    const logic = KnightSoulJadeLogic.instance;
    this.jades = [
      ...logic.getRoleSoulJadeArrayByType(type, undefined, FIRST_LEVEL),
      ...logic.getBagSoulJadeArrayByType(type, FIRST_LEVEL),
    ].sort((a, b) => getSoulJadeFight(a) - getSoulJadeFight(b));
    this.refreshListInfo();
  }

  /**
   * Setting the row count redraws the cells, which is how a changed selection mark gets onto the
   * screen. Without a selection the tip takes the preview's place and the rest is skipped.
   */
  refreshListInfo(): void {
    const { view, selected: jade } = this;
    view.m_emptyTip.visible = !this.jades.length;
    view.m_list_ItemInfo.numItems = this.jades.length;
    view.m_groupSelectItem.visible = !!jade;
    view.m_lblResetTip.visible = !jade;
    if (!jade) return;
    // The jade itself is listed first, since it comes back, followed by what its levels return.
    const goods = [
      { itemId: jade.itemId, num: 1 },
      ...KnightSoulJadeCfg.getSoulJadeResetReturn(jade.itemId, getSoulJadeLevel(jade)),
    ];
    drawJade(view.m_itemSoulJade, jade);
    view.m_buyTitle.text = mstring.replaceString(mlang.text('KNIGHT').SOUL_JADE.RESET_COST_TIP, priceOf(jade));
    listItems(view.m_listItemReback, goods, cell => cell);
  }

  drawCell(index: number, cell: KnightSoulJadePropItemGui): void {
    const jade = this.jades[index]!;
    const wearer = isWorn(jade) && muser.myData.getRoleInfoByRoleUId(jade.roleUId);
    // Cells are reused, so the marks of the previous jade are cleared first; the code below only
    // switches things on.
    KnightSoulJadeUtil.resetSoulJadeItem(cell);
    drawJade(cell.m_btnItem, jade);
    if (jade.uuid === this.selected?.uuid) cell.m_btnItem.m_maskState.selectedPage = 'select';
    if (!wearer) return;
    cell.m_roleHead.visible = true;
    mroleUtil.setHeadByRoleId(wearer.roleId, cell.m_roleHead, wearer.breakLv);
  }

  onClickCell(index: number): void {
    const jade = this.jades[index]!;
    // A second click on the chosen jade deselects it.
    this.selected = jade.uuid === this.selected?.uuid ? null : jade;
    this.refreshListInfo();
  }

  private onClickReset(): void {
    // Held in a constant, so the jade that was priced is the one sent, even if the selection
    // changes before the payment succeeds.
    const jade = this.selected;
    if (!jade) return;
    mbagUtil.costOrConvert({
      itemArray: [{ itemId: ITEM_ID.INGOT, num: priceOf(jade) }],
      succCb() {
        // A worn jade is named by its hero and position, a bag jade by its uuid, and each has its
        // own request.
        if (isWorn(jade)) mknightSoulJadeProto.toSoulJadeResetDressReq(jade.roleUId, jade.pos);
        else mknightSoulJadeProto.toSoulJadeResetBagReq([jade.uuid]);
      },
    });
  }
}

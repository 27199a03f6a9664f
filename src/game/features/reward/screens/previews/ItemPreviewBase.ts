/*
 * Fills the parts that two previews have in common and sets the height of their panel. It keeps no
 * state of its own: a subclass finds the item's row, calls drawHead, fills its own texts, and
 * calls udpateBtnSource last with the height it has measured by then.
 */
import { Color } from '#src/engine';
import { mmodule } from '#src/framework';
import type { PropEquipItemPreviewUIGui, PropItemPreviewUIGui } from '#src/gen/gui/Prop';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_BUTTON_LABEL } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';

/** The source button with the gap above it. */
const BUTTON_HEIGHT = 100;

/** What the previews of items and of equipment share: the heading, and the button to the item's sources. */
export class ItemPreviewBase<
  Gui extends PropItemPreviewUIGui | PropEquipItemPreviewUIGui,
  Data extends object,
> extends CompPanelUIBase<Gui, Data> {
  override bundles = [...mcommonConst.COMMON_BUNDLES];
  override defData: PanelOptions = { emptyClose: true };

  /**
   * The name can be replaced because a piece of equipment has one in its own row; the other texts
   * and the icon come from the item's row.
   */
  protected drawHead(item: Row<'item'>, name = item.ItemName): void {
    const { m_itemName, m_itemType, m_itemFunc, m_itemIcon } = this.guiComp;
    m_itemName.color = Color.hex(mcommonConst.PROP_NUM_COLOR.BLACK);
    m_itemName.text = name;
    m_itemType.text = item.ItemTypeName;
    m_itemFunc.text = item.UseDescribe;
    mitemUtil.setItemInfo(m_itemIcon, item.ItemID, '', false, false);
  }

  /** `height` is the panel's without the button. */
  protected udpateBtnSource({ ItemID: itemId, ButtonLabel }: Row<'item'>, height: number): void {
    const { m_btnSource, m_centerNode } = this.guiComp;
    // Count and source are read when the panel is drawn and kept by the click handler, so the
    // sources open with the values of the last drawing.
    const num = BagLogic.instance.getItemNumById(itemId);
    const source = BagItemLogic.instance.getSource(itemId);
    m_btnSource.visible = ButtonLabel.includes(ITEM_BUTTON_LABEL.SOURCE);
    m_btnSource.setClick(() => mmodule.showGuiModule(ModuleName.BagItemSourceModule, { itemId, num, source }));
    // Reads the visibility set above, so the order matters: a height of 340 stays 340 without the
    // button and becomes 440 with it.
    muiUtil.popCenterNodeMiddle(m_centerNode, height + (m_btnSource.visible ? BUTTON_HEIGHT : 0));
  }
}

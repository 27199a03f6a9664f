/*
 * Previews what the chosen jades give back when smelted, and sends the request once the player
 * agrees. The open data carries one uuid for each piece; update turns each into its returns, adds
 * these up and shows the sums. The same uuids, not the computed goods, are what the yes button
 * sends.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { type ItemNum, sumItemNums, toItemNums } from '#src/game/config/ItemNum';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { KnightSoulJadeSmeltRebackUIGui } from '#src/gen/gui/Knight';
import { KnightSoulJadeCfg } from '../../KnightSoulJadeCfg';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { mknightSoulJadeProto } from '../../KnightSoulJadeProto';
import { KnightSoulJadeUtil } from '../../KnightSoulJadeUtil';

/** Nothing for a jade that has left the bag. */
function returnOf(uuid: string): ItemNum[] {
  // Looked up by uuid at the time of drawing, so the level is the one the jade has in the bag now.
  const jade = BagLogic.instance.getItemInfoByUuid(uuid);
  if (!jade) return [];
  // Two sources are joined: the fixed return of the jade's config row, which may be absent, and
  // the return for the levels it has gained.
  return [
    ...toItemNums(KnightSoulJadeCfg.getKnightSoulJadeById(jade.itemId)?.ResolveReturn),
    ...KnightSoulJadeCfg.getSoulJadeResetReturn(jade.itemId, KnightSoulJadeUtil.getSoulJadeLevel(jade)),
  ];
}

/** What smelting gives back, and its confirmation. */
@fClass('SoulJadeSmeltRebackModule')
export class SoulJadeSmeltRebackModule extends CompPanelUIBase<
  KnightSoulJadeSmeltRebackUIGui,
  OpenData<'SoulJadeSmeltRebackModule'>
> {
  override guiCls = KnightSoulJadeSmeltRebackUIGui;
  override binderCls = SoulJadeSmeltRebackBinder;
  override depLogic = KnightSoulJadeLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SoulJadeSmeltRebackBinder')
class SoulJadeSmeltRebackBinder extends FViewBinder<SoulJadeSmeltRebackModule> {
  private goods: ItemNum[] = [];

  override initViews(): void {
    const { m_listItemReback: list } = this.guiComp;
    // Reads the goods field at draw time, so update must replace that array before it sets the
    // count.
    list.itemRenderer = (i, cell) => {
      const { itemId, num } = this.goods[i]!;
      cell.m_btnItem.closeItemPreview();
      mitemUtil.updateItemInfo(cell, itemId, num, i, undefined, true);
    };
    list.setVirtual();
  }

  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_btnNo);
    // The uuids are taken out before the panel hides. With nothing selected the button just closes
    // the panel and no request goes out.
    this.guiComp.m_btnYes.onClick(() => {
      const { selectSoulJadeUuidArray } = this.moduleData;
      this.module.hide();
      if (selectSoulJadeUuidArray.length) mknightSoulJadeProto.toSoulJadeSmeltReq(selectSoulJadeUuidArray);
    });
  }

  override update({ selectSoulJadeUuidArray }: OpenData<'SoulJadeSmeltRebackModule'>): void {
    const { m_listItemReback: list, m_emptyTip } = this.guiComp;
    // Returns are counted per entry, so a stack chosen twice counts twice: 5 of an item per piece
    // makes 10. Summing then merges equal items into one cell.
    this.goods = sumItemNums(selectSoulJadeUuidArray.flatMap(returnOf));
    m_emptyTip.visible = !this.goods.length;
    list.reset();
    list.numItems = this.goods.length;
  }
}

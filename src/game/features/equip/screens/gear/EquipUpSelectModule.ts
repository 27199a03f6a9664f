import { fClass, FViewBinder, mlang, type OpenData } from '#src/framework';
import { drawPickedStack } from '#src/game/bases/drawPickedStack';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompBtnItemWithSubGui } from '#src/gen/gui/Common';
import { TreasureEquipUpSelectUIGui } from '#src/gen/gui/TreasureEquip';
import { KnightEquipCfg } from '../../KnightEquipCfg';
import { mknightEquipConst } from '../../KnightEquipConst';
import { KnightEquipLogic } from '../../KnightEquipLogic';

const isWeapon = ({ WeaponType }: Row<'equipment'>): boolean => WeaponType <= mknightEquipConst.WEAPON_TYPE.BOWS;

/** The least upgraded first. */
const byWorth = (a: BagStack, b: BagStack): number =>
  Number(a.extData.star) - Number(b.extData.star) ||
  Number(a.extData.slv) - Number(b.extData.slv) ||
  a.itemId - b.itemId;

/** Chooses the pieces that an evolution consumes, and hands them over as it closes. */
@fClass('EquipUpSelectModule')
export class EquipUpSelectModule extends CompPanelUIBase<TreasureEquipUpSelectUIGui, OpenData<'EquipUpSelectModule'>> {
  override guiCls = TreasureEquipUpSelectUIGui;
  override binderCls = EquipUpSelectBinder;
  override defData: PanelOptions = { showBack: false, emptyClose: true };
}

@fClass('EquipUpSelectBinder')
class EquipUpSelectBinder extends FViewBinder<EquipUpSelectModule> {
  private stacks: BagStack[] = [];
  /** Outlives a closing, so that the next slot of the same evolution goes on from it. */
  private readonly selection = new Map<string, number>();
  private layer: number | undefined;

  private get missing(): number {
    return [...this.selection.values()].reduce((left, count) => left - count, this.moduleData.itemNums);
  }

  override initViews(): void {
    const { m_costList } = this.guiComp;
    m_costList.itemRenderer = (i, row) => this.drawRow(row, this.stacks[i]!);
    m_costList.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_allSelectBtn.onClick(() => {
      for (const stack of this.stacks) this.change(stack, this.missing);
      this.module.hide();
    });
  }

  override update({ roleUId, equipUId, isBag }: OpenData<'EquipUpSelectModule'>): void {
    const { m_eqName, m_istips, m_costList } = this.guiComp;
    const logic = KnightEquipLogic.instance;
    const equipId = isBag ? logic.getUuidByEquipPos(equipUId)!.itemId : logic.getEquipInfo(roleUId, equipUId)!.equipId;
    const equip = KnightEquipCfg.getEquipmentCfg(equipId)!;
    const layer = KnightEquipCfg.getLayerConsume(equip);
    if (layer !== this.layer) this.selection.clear();
    this.layer = layer;
    this.stacks = BagLogic.instance
      .goodListBack(ITEM_TYPE.EQUIP)
      .map(stack => ({ ...stack, num: stack.num - Number(stack.uuid === equipUId) }))
      .filter(({ itemId, num, ItemQuality }) => {
        const material = KnightEquipCfg.getEquipmentCfg(itemId);
        return (
          num > 0 &&
          ItemQuality >= mcommonConst.QUALITY.YELLOW &&
          material?.LayerID === layer &&
          isWeapon(material) === isWeapon(equip)
        );
      })
      .sort(byWorth);
    m_eqName.text = mlang.text('KNIGHT').EQUIP.OR_EQUIP;
    m_istips.selectedPage = yesNo(!this.stacks.length);
    m_costList.reset();
    m_costList.numItems = this.stacks.length;
    this.drawCount();
  }

  override onHide(): void {
    const { callback, itemQuality, clickIndex } = this.moduleData;
    callback?.(
      itemQuality,
      this.selection,
      0,
      clickIndex,
      new Map(this.stacks.map(({ uuid, itemId }) => [uuid, itemId])),
    );
  }

  private drawCount(): void {
    const { itemNums } = this.moduleData;
    this.guiComp.m_title.text = `(${itemNums - this.missing}/${itemNums})`;
  }

  private drawRow(row: CompBtnItemWithSubGui, stack: BagStack): void {
    drawPickedStack(row, stack, this.selection.get(stack.uuid) ?? 0, by => this.change(stack, by));
  }

  /** Never beyond the stack's count or the need. */
  private change(stack: BagStack, by: number): void {
    const chosen = Math.min(stack.num, (this.selection.get(stack.uuid) ?? 0) + Math.min(by, this.missing));
    if (chosen > 0) this.selection.set(stack.uuid, chosen);
    else this.selection.delete(stack.uuid);
    this.drawCount();
    this.guiComp.m_costList.refresh(this.stacks.indexOf(stack));
  }
}

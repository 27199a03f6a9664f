/*
 * Offers the bag's pieces that can serve as material for evolving a given piece. update finds that
 * piece, derives the layer it consumes, filters and sorts the stacks and gives them to a
 * StackPicker, which holds the choice and has the count redrawn on changes. There is no separate
 * confirmation: every closing hands the choice to the opener's callback.
 */
import { fClass, FViewBinder, mlang, type OpenData } from '#src/framework';
import { StackPicker } from '#src/game/bases/StackPicker';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { TreasureEquipUpSelectUIGui } from '#src/gen/gui/TreasureEquip';
import { KnightEquipCfg } from '../../KnightEquipCfg';
import { mknightEquipConst } from '../../KnightEquipConst';
import { KnightEquipLogic } from '../../KnightEquipLogic';
import { byGrowth } from '../../grownPieces';

/**
 * Relies on the numeric order of the types: BOWS and everything below count as weapons. The filter
 * compares this for both pieces, so weapons consume weapons and other gear consumes other gear.
 */
const isWeapon = ({ WeaponType }: Row<'equipment'>): boolean => WeaponType <= mknightEquipConst.WEAPON_TYPE.BOWS;

/** Chooses the pieces that an evolution consumes, and hands them over as it closes. */
@fClass('EquipUpSelectModule')
export class EquipUpSelectModule extends CompPanelUIBase<TreasureEquipUpSelectUIGui, OpenData<'EquipUpSelectModule'>> {
  override guiCls = TreasureEquipUpSelectUIGui;
  override binderCls = EquipUpSelectBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('EquipUpSelectBinder')
class EquipUpSelectBinder extends FViewBinder<EquipUpSelectModule> {
  /** Its choice outlives a closing, so that the next slot of the same evolution goes on from it. */
  private picker!: StackPicker<string>;
  /**
   * Undefined at first; afterwards the layer of the last showing, by which update tells whether
   * the old choice still fits.
   */
  private layer: number | undefined;

  override initViews(): void {
    this.picker = new StackPicker(this.guiComp.m_costList, {
      // Stacks are told apart by uuid, so two pieces of the same item can be chosen independently.
      keyOf: ({ uuid }) => uuid,
      // A function, because the picker is made once while the number needed comes with each
      // opening.
      limit: () => this.moduleData.itemNums,
      onChange: () => this.drawCount(),
    });
  }

  override addEvents(): void {
    this.guiComp.m_allSelectBtn.onClick(() => {
      // Must come before hiding, as onHide hands over whatever is picked by then.
      this.picker.pickAll();
      this.module.hide();
    });
  }

  override update({ roleUId, equipUId, isBag }: OpenData<'EquipUpSelectModule'>): void {
    const { m_eqName, m_istips, m_emptyTip } = this.guiComp;
    const { OR_EQUIP, NO_MATERIAL } = mlang.text('KNIGHT').EQUIP;
    const logic = KnightEquipLogic.instance;
    // A piece in the bag is found by its uuid alone, a worn one through its hero. Both ways end in
    // the same kind of config id.
    const equipId = isBag ? logic.getUuidByEquipPos(equipUId)!.itemId : logic.getEquipInfo(roleUId, equipUId)!.equipId;
    const equip = KnightEquipCfg.getEquipmentCfg(equipId)!;
    const layer = KnightEquipCfg.getLayerConsume(equip);
    // Pieces of another layer can't serve this evolution, so the choice is dropped when the layer
    // changes.
    if (layer !== this.layer) this.picker.picked.clear();
    this.layer = layer;
    // The piece to evolve must not consume itself, so one unit is taken off its own stack: 1
    // becomes 0 and is filtered out, 3 becomes 2. The mapping works on copies and leaves the bag's
    // numbers alone.
    const stacks = BagLogic.instance
      .goodListBack(ITEM_TYPE.EQUIP)
      .map(stack => ({ ...stack, num: stack.num - Number(stack.uuid === equipUId) }))
      .filter(({ itemId, num, ItemQuality }) => {
        // A stack fits if it has units left, is of yellow quality or better, lies in the consumed
        // layer and is on the same side of isWeapon as the piece.
        const material = KnightEquipCfg.getEquipmentCfg(itemId);
        return (
          num > 0 &&
          ItemQuality >= mcommonConst.QUALITY.YELLOW &&
          material?.LayerID === layer &&
          isWeapon(material) === isWeapon(equip)
        );
      })
      .sort(byGrowth);
    m_eqName.text = OR_EQUIP;
    m_emptyTip.m_rich.text = NO_MATERIAL;
    m_istips.selectedPage = yesNo(!stacks.length);
    this.picker.show(stacks);
  }

  /**
   * Runs however the screen is closed. The callback gets the picker's own `picked`, which a later
   * update may clear, and a map from uuid to itemId so that the receiver can tell what the shown
   * pieces are.
   */
  override onHide(): void {
    const { callback, itemQuality, clickIndex } = this.moduleData;
    const { picked, stacks } = this.picker;
    callback?.(itemQuality, picked, 0, clickIndex, new Map(stacks.map(({ uuid, itemId }) => [uuid, itemId])));
  }

  private drawCount(): void {
    const { itemNums } = this.moduleData;
    this.guiComp.m_title.text = `(${this.picker.count}/${itemNums})`;
  }
}

/*
 * Lists the bag stacks that fit one slot of a hero, next to the piece worn there, and sends the
 * requests to put on or take off. update fetches the candidates and the rows draw from that array
 * by index, while the worn piece is looked up again at every read. A click only sends a request;
 * nothing here changes the equipment or the list by itself.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { drawPiece } from '#src/game/bases/heroes/equipViews';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightEquipPutonUIGui, type KnightPutonItemGui } from '#src/gen/gui/Knight';
import { mknightEquipConst } from '../../KnightEquipConst';
import { KnightEquipLogic, toPiece, type WornEquip } from '../../KnightEquipLogic';
import { mknightEquipProto } from '../../KnightEquipProto';

/** What a hero could wear in one slot. The hub closes it when the reply arrives. */
@fClass('EquipPutonModule')
export class EquipPutonModule extends CompPanelUIBase<KnightEquipPutonUIGui, OpenData<'EquipPutonModule'>> {
  override guiCls = KnightEquipPutonUIGui;
  override binderCls = EquipPutonBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('EquipPutonBinder')
class EquipPutonBinder extends FViewBinder<EquipPutonModule> {
  /**
   * Replaced as a whole by update. The row renderer indexes into it, so it must be filled before
   * numItems is set.
   */
  private candidates: BagStack[] = [];

  /**
   * Undefined for an empty slot. That decides the button titles, the baseline of the red dots and
   * whether there is anything to take off.
   */
  private get worn(): WornEquip | undefined {
    return KnightEquipLogic.instance.getEquipInSlot(this.moduleData.roleUId, this.moduleData.posType);
  }

  override initViews(): void {
    const { m_itemList } = this.guiComp;
    m_itemList.itemRenderer = (i, row) => this.drawRow(row, this.candidates[i]!);
    m_itemList.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_unfixBtn.onClick(() => {
      // Read at the click and not when drawn, so the request names the piece that is in the slot
      // at that moment. An empty slot sends nothing.
      const { worn } = this;
      if (worn)
        mknightEquipProto.takeOffEquipReq(this.moduleData.roleUId, worn.equipUId, mknightEquipConst.TAKE_OFF_TYPE.ONE);
    });
  }

  override update({ roleUId, posType }: OpenData<'EquipPutonModule'>): void {
    const { guiComp: view, worn } = this;
    // The candidates are searched by the hero's roleId, while the requests use roleUId; the two
    // must not be mixed up.
    this.candidates = KnightEquipLogic.instance.getPutonItemList(
      muser.myData.getRoleInfoByRoleUId(roleUId)!.roleId,
      posType,
    );
    view.m_lblSlot.text = mknightEquipConst.POS_NAME[posType] ?? '';
    view.m_emptyTip.visible = !this.candidates.length;
    view.m_itemList.reset();
    view.m_itemList.numItems = this.candidates.length;
    view.m_noEquipState.selectedPage = yesNo(!worn);
    // An empty slot ends here, as the lines below need a worn piece to draw.
    if (!worn) return;
    drawPiece(view.m_equipItem, worn, view.m_tipName);
    view.m_fightEquip.text = String(worn.fight);
  }

  private drawRow({ m_equipItem, m_name, m_fightEquip, m_putonBtn }: KnightPutonItemGui, stack: BagStack): void {
    const { worn, mLang } = this;
    // Gives the stack the shape of a worn piece, so that drawPiece and the comparison of fight
    // values work for both alike.
    const piece = toPiece(stack);
    drawPiece(m_equipItem, piece, m_name);
    mitemUtil.setListItemInfo(m_equipItem, stack.itemId, stack.num, false, false, { ...piece });
    m_fightEquip.text = String(piece.fight);
    m_putonBtn.title = worn ? mLang.EQUIP.TI_HUAN : mLang.EQUIP.CHAUNG_DAI;
    // Red means a real gain that can be had now. With a worn fight of 450, a wearable piece of 500
    // gets the dot and one of 450 doesn't; in an empty slot the baseline is 0.
    m_putonBtn.setRed(this.isWearable(stack) && piece.fight > (worn?.fight ?? 0));
    // The list is virtual and its rows serve different stacks in turn, so the handler is set at
    // each drawing and holds the stack of that drawing.
    m_putonBtn.setClick(() => this.wear(stack));
  }

  /**
   * Equal is enough: a piece that asks for stage 3 can be worn at breakLv 3.
   */
  private isWearable({ itemId }: BagStack): boolean {
    const { breakLv } = muser.myData.getRoleInfoByRoleUId(this.moduleData.roleUId)!;
    return breakLv >= KnightEquipLogic.instance.getStageToWear(itemId);
  }

  /**
   * Pieces above the hero's stage stay in the list without a red dot, and a click on one only
   * explains why. The request takes a list of uuids, here with a single one.
   */
  private wear(stack: BagStack): void {
    if (this.isWearable(stack)) mknightEquipProto.putOnEquipReq(this.moduleData.roleUId, [stack.uuid]);
    else mpopupUtil.toast('侠客等阶不足');
  }
}

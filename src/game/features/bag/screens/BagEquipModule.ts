/*
 * Draws the detail sheet of one equipment item, with three possible uses: looking at it, evolving
 * it, or buying a number of it. `update` fills the sheet from `moduleData`, stores the item's
 * config in `cfg` for the button handlers, and shows the buy part or the evolution part as the
 * data allows. While buying, the `CountPicker` holds the chosen number; its callback redraws the
 * progress text and the price, and the buy button hands the same number on to `payOrConvert`.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { EQUIP_DETAIL_TYPE, EquipDetailModel } from '#src/game/bases/heroes/EquipDetailModel';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { KnightEquipLogic } from '#src/game/features/equip/KnightEquipLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { BagEquipDetailUIGui } from '#src/gen/gui/Bag';
import type { CompEquipDetailGui } from '#src/gen/gui/Common';
import { BagItemLogic } from '../BagItemLogic';
import { ItemCfg } from '../ItemCfg';
import { CountPicker } from '#src/game/widgets/components/CountPicker';
import { yesNo } from '#src/game/widgets/yesNo';
import { countText, drawHead, heldCount, isBuying, useText } from './itemSheet';
import { closeWithDay, drawPrice, payOrConvert, totalCost } from './purchase';

/**
 * Height of the sheet apart from the list and the foot; `update` adds those two to it.
 */
const AROUND_LIST = 392;
const FOOT_GAP = 18;

/** A piece of equipment in the bag, on sale, or linked in the chat. */
@fClass('BagEquipModule')
export class BagEquipModule extends CompPanelUIBase<BagEquipDetailUIGui, OpenData<'BagEquipModule'>> {
  override guiCls = BagEquipDetailUIGui;
  override binderCls = BagEquipBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('BagEquipBinder')
class BagEquipBinder extends FViewBinder<BagEquipModule> {
  /**
   * Set by `update`; the handlers in `addEvents` read it at the click, so they act on the item
   * drawn last.
   */
  private cfg!: Row<'item'>;
  private count!: CountPicker;
  private readonly detail = new EquipDetailModel();

  override initViews(): void {
    const { m_sliderView, m_rewardList, m_list } = this.guiComp;
    this.count = new CountPicker(m_sliderView, 1, () => this.updatePro());
    // The cost is worked out while the cell is drawn, so a new count shows up as soon as
    // `updatePro` sets `numItems` again.
    m_rewardList.itemRenderer = (_, cell) => drawPrice(cell, totalCost(this.moduleData, this.count.currentNum));
    m_list.itemRenderer = (_, cell) => this.drawDetail(cell);
  }

  override addEvents(): void {
    const { m_playBtn, m_lyBtn, m_sjBtn, m_disscussBtn } = this.guiComp;
    m_playBtn.onClick(() => {
      // The count is read before the panel hides, and the panel closes whatever `payOrConvert`
      // does.
      payOrConvert(this.moduleData, this.count.currentNum);
      this.module.hide();
    });
    m_lyBtn.onClick(() => void BagItemLogic.instance.showSourcePanel(this.cfg.ItemID));
    m_sjBtn.onClick(() => this.evolve());
    m_disscussBtn.onClick(() =>
      DisscussLogic.instance.showDisscuss(
        this.cfg.ItemID,
        this.cfg.ItemName,
        mdisscussConst.DISSCUSS_FUNCTION_ID.EQUIP,
      ),
    );
    closeWithDay(this);
  }

  override update(): void {
    const view = this.guiComp;
    const { itemId, uuid, isBtnVisible, payMaxNum = 0 } = this.moduleData;
    const cfg = (this.cfg = ItemCfg.getItemCfgById(itemId)!);
    // May be missing for an item without an equipment row; the description is then empty and
    // evolution stays hidden.
    const equip = KnightEquipCfg.getEquipmentCfg(itemId);
    const buying = isBuying(this.moduleData);
    drawHead(view, cfg, mstring.numFormat(heldCount(this.moduleData)));
    view.m_lblType.text = `类型:${cfg.ItemTypeName}`;
    view.m_typeDec.text = useText(cfg);
    view.m_des.text = equip?.Desc ?? '';
    view.m_disscussBtn.visible = ItemCfg.checkHasDiscuss(itemId);
    view.m_isBtnVisible.selectedPage = yesNo(isBtnVisible);
    view.m_isPay.selectedPage = yesNo(buying);
    // The picker starts at 1 with `payMaxNum` as its upper end, which is 0 when the opener gave
    // none.
    if (buying) this.count.reset(1, payMaxNum);

    // The label goes into the check and is shown only while the check fails, next to the locked
    // button.
    const isOpen = KnightEquipLogic.instance.isEquipLv(view.m_msLabel);
    view.m_sjBtn.setUnlock(isOpen);
    view.m_msLabel.visible = !isOpen;
    // Only a stack of the player's own can be evolved.
    view.m_shengjie.visible = !!equip?.EvolutionEquipID && !!uuid;

    // Buying wins over evolving when both could apply, and with neither there is no foot and no
    // gap. A foot 100 high adds 118, so with a list 300 high the sheet comes to 392 + 300 + 118 =
    // 810.
    const foot = buying ? view.m_groupBuy : view.m_shengjie.visible ? view.m_shengjie : null;
    const footHeight = foot ? foot.height + FOOT_GAP : 0;
    muiUtil.placeQuestion(view.m_centerNode, view.m_playBtn, AROUND_LIST + view.m_list.height + footHeight);
    view.m_list.reset();
    // The whole detail is a single cell, drawn by `drawDetail`.
    view.m_list.numItems = 1;
  }

  private drawDetail(cell: CompEquipDetailGui): void {
    this.detail.comUpDate(cell, this.moduleData, this.guiComp.m_list, EQUIP_DETAIL_TYPE.PREVIEW);
  }

  private updatePro(): void {
    this.guiComp.m_sliderView.m_lblPro.text = countText(this.count.currentNum, this.count.maxNum);
    this.guiComp.m_rewardList.numItems = 1;
  }

  private evolve(): void {
    // Checked again at the click: below the needed level a toast asks the player to raise it, and
    // the panel stays open.
    if (!KnightEquipLogic.instance.isEquipLv()) return mpopupUtil.toast('请大侠提升声望等级');
    // Taken before the panel hides. The `!` rests on `update` showing `m_shengjie` only when there
    // is a `uuid`.
    const equipUId = this.moduleData.uuid!;
    this.module.hide();
    mmodule.showGuiModule(ModuleName.TreasureMapEquipModule, { roleUId: '', equipUId, isAscension: true });
  }
}

/*
 * Shows an item from a chat link on the bag's detail sheet, with the controls of an owned item
 * hidden. The link's `cfgId` is enough to draw it: `update` looks the config up, keeps it for the
 * discussion button, fills the sheet and stacks its groups.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { BagItemDetailUIGui } from '#src/gen/gui/Bag';
import { mbagConst } from '../BagConst';
import { ItemCfg } from '../ItemCfg';
import { drawDescription, drawHead, stackSheet } from './itemSheet';

const { ITEM, EQUIP } = mdisscussConst.DISSCUSS_FUNCTION_ID;

/** An item that another player linked in the chat: the bag's sheet without its operations. */
@fClass('SharePropModule')
export class SharePropModule extends CompPanelUIBase<BagItemDetailUIGui, OpenData<'SharePropModule'>> {
  override guiCls = BagItemDetailUIGui;
  override binderCls = SharePropBinder;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('SharePropBinder')
class SharePropBinder extends FViewBinder<SharePropModule> {
  /** A link stands for one piece. */
  private readonly _hasNum = 1;
  /**
   * Null until `update` finds the item; `onClickDiscuss` relies on it being set.
   */
  private cfg: Row<'item'> | null = null;

  override initViews(): void {
    const { m_state, m_ltem5, m_playBtn, m_lblBtnGo } = this.guiComp;
    m_state.selectedPage = 'details';
    // Hidden once here, as `update` never shows them again.
    m_ltem5.visible = m_playBtn.visible = m_lblBtnGo.visible = false;
  }

  override addEvents(): void {
    this.guiComp.m_disscussBtn.onClick(this.onClickDiscuss, this);
  }

  override update({ info }: OpenData<'SharePropModule'>): void {
    const { m_centerNode, m_ltem2, m_ltem3, m_disscussBtn, m_lblHas } = this.guiComp;
    const cfg = (this.cfg = ItemCfg.getItemCfgById(info.cfgId));
    // A link to an item that this client has no config for closes the panel before anything is
    // drawn.
    if (!cfg) return this.module.hide();
    // Runs before `m_lblHas` is set below, so the count of one is what remains there, whatever the
    // head drawing writes.
    drawHead(this.guiComp, cfg, this._hasNum);
    // What the reader owns is another matter.
    m_lblHas.text = mstring.replaceString(mlang.text('BAG').DETAIL.COUNT, this._hasNum);
    drawDescription(m_ltem3, this.guiComp, cfg);
    ChatUtils.updateItemDiscuss(cfg.ItemID, m_disscussBtn);
    // Last, because the description has to be in place before the groups are put one under the
    // other.
    stackSheet(m_centerNode, [m_ltem2, m_ltem3]);
  }

  private onClickDiscuss(): void {
    // Equipment has a discussion of its own kind; all other bag types share the one for items.
    const { ItemID, ItemName, BagType } = this.cfg!;
    DisscussLogic.instance.showDisscuss(ItemID, ItemName, BagType === mbagConst.PROP_TYPE.Equip ? EQUIP : ITEM);
  }
}

/*
 * Draws the question of a reset and carries it out. The constructor sets what stays the same and
 * wires the buttons. draw then stores type, refund and price, and must have run before the sure
 * button is of use. confirm hands the price to the bag helper, whose success callback sends the
 * reset request and hides the screen.
 */
import { Color } from '#src/engine';
import { mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { ItemNum } from '#src/game/config/ItemNum';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { KnightResetSkillTreeUIGui, KnightResetUIGui } from '#src/gen/gui/Knight';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mknightProto } from '../../KnightProto';
import { RoleCfg } from '../../RoleCfg';

const { WHITE, LESS } = mcommonConst.PROP_NUM_COLOR;

/**
 * Just the members that the sheet uses, so that two modules with different views can both be
 * passed in.
 */
type ResetScreen = Pick<CompUIBase, 'hide' | 'leaveBy'> & {
  guiComp: KnightResetUIGui | KnightResetSkillTreeUIGui;
  moduleData: { roleUId: string };
};

/** What both reset screens show and do: the refund, the price and the two buttons. */
export class ResetSheet {
  private refund: readonly ItemNum[] = [];
  private price: ItemNum = { itemId: 0, num: 0 };
  private type = 0;

  /** `textId` is the row of `role_text` that explains the reset. */
  constructor(
    private readonly screen: ResetScreen,
    textId: number,
  ) {
    const { m_lblDesc, m_listItemReback, m_btnSure, m_btnCancle } = screen.guiComp;
    m_lblDesc.text = RoleCfg.getRoleText(textId)?.Text ?? '';
    // The field is read when an item is drawn, so this one renderer also serves the refund of a
    // later draw.
    m_listItemReback.itemRenderer = (i, item) =>
      mitemUtil.setItemInfo(item, this.refund[i]!.itemId, this.refund[i]!.num);
    m_btnSure.onClick(() => this.confirm());
    screen.leaveBy(m_btnCancle);
  }

  draw(type: number, refund: readonly ItemNum[], price: ItemNum): void {
    const { m_centerNode, m_btnSure, m_listItemReback, m_costIcon, m_costNums, m_groupItem } = this.screen.guiComp;
    muiUtil.placeQuestion(m_centerNode, m_btnSure);
    // Stored before the list is filled, since the renderer looks up this.refund by index and would
    // otherwise find the previous one.
    Object.assign(this, { type, refund, price });
    fillCentred(m_listItemReback, refund.length);
    m_listItemReback.touchable = m_listItemReback.scrollPane.touchEffect;
    if (price.itemId) mitemUtil.setItemIcon(price.itemId, m_costIcon);
    m_costNums.text = mstring.numFormat(price.num);
    // Having exactly the price is enough: 100 payable against a price of 100 gives WHITE, against
    // 101 it gives LESS. For a free reset the whole group is hidden in the next line.
    m_costNums.color = Color.hex(BagLogic.instance.getPayableNum(price.itemId) >= price.num ? WHITE : LESS);
    m_groupItem.visible = price.num > 0;
  }

  private confirm(): void {
    // The type is taken when the button is pressed, so a draw that happens before succCb runs
    // doesn't change which reset is sent.
    const { screen, type } = this;
    const { roleUId } = screen.moduleData;
    const succCb = () => {
      mknightProto.knightResetReq(roleUId, type);
      screen.hide();
    };
    mbagUtil.costOrConvert({ itemArray: [this.price], isAgreed: true, succCb });
  }
}

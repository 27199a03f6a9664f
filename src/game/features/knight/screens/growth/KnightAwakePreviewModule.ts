/*
 * Shows what an awakening would change and asks the server for it. The cost arrives with the
 * opening data, while the gains and the next stage come from the tables. An update draws the
 * icons, the comparison and the cost rows, and the cost rows are drawn again through followGoods.
 * The button checks the bag and sends the request, and nothing on the hero is changed here.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { attrName } from '#src/game/widgets/heroes/attrName';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { KnightAwakePreviewUIGui } from '#src/gen/gui/Knight';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mknightConst } from '../../KnightConst';
import { mknightProto } from '../../KnightProto';
import { KnightStageCfg } from '../../KnightStageCfg';
import { KnightUIUtil } from '../../KnightUIUtil';
import { RoleCfg } from '../../RoleCfg';
import { drawComparisons, heroOf } from '../drawing';

const { KNIGHT_UPGRADE_OPT_TYPE, KNIGHT_UPGRADE_REQ_TYPE, AWAKE_ATTR_ID } = mknightConst;
/** The columns of `role_awake`, in the order of `AWAKE_ATTR_ID`. */
const GAINS = ['Power', 'Health', 'PhyAttack', 'Defence', 'MagAttack', 'Speed'] as const;
/** The item that stands between the two stages. It is no part of the cost. */
const EMBLEM = '3092103';

/** What the awakening costs and brings. The hub closes it when the reply arrives. */
@fClass('KnightAwakePreviewModule')
export class KnightAwakePreviewModule extends CompPanelUIBase<
  KnightAwakePreviewUIGui,
  OpenData<'KnightAwakePreviewModule'>
> {
  override guiCls = KnightAwakePreviewUIGui;
  override binderCls = KnightAwakePreviewBinder;
}

@fClass('KnightAwakePreviewBinder')
class KnightAwakePreviewBinder extends FViewBinder<KnightAwakePreviewModule> {
  override addEvents(): void {
    const { m_listUpCost, m_btnUp, m_btnNo } = this.guiComp;
    // The cost is looked up when a row is drawn, so a refresh uses the opening data of that
    // moment.
    m_listUpCost.itemRenderer = (i, row) => {
      const cost = this.moduleData.cost[i]!;
      mitemUtil.setItemIcon(cost.itemId, row.m_icon);
      row.m_content.text = KnightUIUtil.costText(cost);
    };
    followGoods(this, () => m_listUpCost.refresh());
    this.module.leaveBy(m_btnNo);
    m_btnUp.onClick(() => {
      const { cost, roleUId } = this.moduleData;
      // The request goes out only if the bag covers the whole cost. The panel stays open after it,
      // waiting for the reply.
      if (BagLogic.instance.checkItemArrayEnough(cost, true, true))
        mknightProto.optKnightInfoReq(KNIGHT_UPGRADE_REQ_TYPE.AWAKE, KNIGHT_UPGRADE_OPT_TYPE.UPGRADE_ONE, roleUId);
    });
  }

  override update({ roleUId, cost }: OpenData<'KnightAwakePreviewModule'>): void {
    const { m_q1, m_q2, m_btnItem, m_attrList, m_listUpCost } = this.guiComp;
    const hero = heroOf(roleUId);
    // The hero must have an awakening row, and the stage below must have a successor. Both are
    // taken for granted, so the opener has to make sure of them.
    const gains = RoleCfg.getRoleAwake(hero.roleId)!;
    mroleUtil.setRoleQualityIcon(m_q1.m_icon, hero.breakLv);
    mroleUtil.setRoleQualityIcon(m_q2.m_icon, KnightStageCfg.getKnightNextStageCfg(hero.breakLv)!.LayerID);
    mitemUtil.setItemInfo(m_btnItem, EMBLEM, 0, false, true);
    // Ids and columns are paired by index, so an attribute added to one list needs its partner at
    // the same place in the other. A hero with 1200 of an attribute and a gain of 300 shows 1200
    // and 1500.
    drawComparisons(
      m_attrList,
      AWAKE_ATTR_ID.map((id, i) => [attrName(id), hero[id]!, hero[id]! + gains[GAINS[i]!]]),
    );
    fillCentred(m_listUpCost, cost.length);
  }
}

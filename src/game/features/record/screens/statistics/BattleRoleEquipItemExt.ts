/*
 * Draws one hero's row on the hero page: the head, a cell for each equipment position and a cell
 * for each skill. Equipment arrives as a plain list, so setInfo first indexes it by position and
 * drawSlot then receives either the piece for its slot or undefined.
 */
import { fClass } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { mknightEquipConst } from '#src/game/features/equip/KnightEquipConst';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { BattleRDRoleEquipItemGui } from '#src/gen/gui/Lobby';
import type { EquipRecord, KnightInfo } from '#src/gen/messages';

/** One hero with six equipment slots and skills. */
@fClass('BattleRoleEquipItemExt')
export class BattleRoleEquipItemExt extends BattleRDRoleEquipItemGui {
  /**
   * Slot i stands for entry i, so the order of POS_TYPE is the order of the slots on screen.
   */
  private readonly aPosType: readonly number[] = Object.values(mknightEquipConst.POS_TYPE);
  private mPosEquip = new Map<number | undefined, EquipRecord>();

  setInfo({ roleCfgId, level, breakLv, equipmentList, skillList }: KnightInfo): void {
    const { m_listEquip, m_listSkill } = this;
    mroleUtil.setRoleHeadInfo(this.m_compHead, roleCfgId, level, false, breakLv, false);
    // If two pieces share a position, the later one in the list is shown. A piece without a
    // configuration row lands under the key undefined, which no slot asks for.
    this.mPosEquip = new Map(
      equipmentList.map(one => [KnightEquipCfg.getEquipmentCfg(one.equipId)?.EquipPosition, one]),
    );
    m_listEquip.itemRenderer = (i, cell) => drawSlot(cell.m_item, this.mPosEquip.get(this.aPosType[i]));
    // The count is that of the positions, not of the pieces worn, so empty slots are drawn as
    // well.
    m_listEquip.numItems = this.aPosType.length;
    m_listSkill.itemRenderer = (i, cell) => {
      const skill = skillList[i]!;
      mitemUtil.setSkillItem(skill.skillId, cell.m_item, skill.breakLv, skill.level);
    };
    m_listSkill.reset();
    m_listSkill.numItems = skillList.length;
    mlist.setListScrollByCtxOutView(m_listEquip);
    mlist.setListScrollByCtxOutView(m_listSkill);
  }
}

/**
 * Touch is set in both cases, because a cell may have been drawn before with other content. An
 * empty slot gets a bare icon and does not react to touch.
 */
function drawSlot(item: CompBtnItemExt, equip: EquipRecord | undefined): void {
  item.touchable = !!equip;
  if (equip) {
    const { equipId, star, level } = equip;
    return mitemUtil.setItemInfo(item, equipId, null, false, true, { equipId, star, sLv: level });
  }
  item.m_equipState.selectedPage = 'no';
  mitemUtil.setItemJustIcon(PkgBundleName.Icon, 'T_icon_weicd', item);
}

import { mlang, mstring } from '#src/framework';
import type { KnightAttrItemGui } from '#src/gen/gui/Knight';
import { mcommonConst } from '#src/game/config/CommonConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';

const { YES, NO } = mcommonConst.COMMON_STATUS;

/** One cell of a hero's attribute sheet. The treasures' share stands apart, and is taken off the value. */
export function drawAttrCell(cell: KnightAttrItemGui, attrId: number, value = 0, fromTreasures = 0): void {
  const share = Math.max(0, fromTreasures);
  cell.m_attrName.text = RoleCfg.getRoleFightPower(attrId)?.PropertyName ?? '';
  cell.m_attrValue.text = RoleCfg.getRoleFightPowerPropertyShowText(attrId, value - share);
  cell.m_attrTreasure.text = mstring.replaceString(
    mlang.text('KNIGHT').TREASURE_EXTRA,
    RoleCfg.getRoleFightPowerPropertyShowText(attrId, share),
  );
  cell.m_hasTreasure.selectedIndex = share ? YES : NO;
}

/*
 * Computes a piece's attributes for a given level and star count, and reports growth to analytics.
 */
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import type { ItemNum } from '#src/game/config/ItemNum';
import type { EquipInfo } from '#src/gen/messages';
import { KnightEquipCfg } from '../../KnightEquipCfg';

type Growth = Pick<EquipInfo, 'sLv' | 'star'>;

/** What the piece gives of an attribute, or would give with another level or star count. */
export function pieceAttr(piece: EquipInfo, attrId: number, change: Partial<Growth> = {}): number {
  const { equipId, fight } = piece;
  const added = ({ sLv, star }: Growth) =>
    KnightEquipCfg.getStrongAttr(sLv, attrId, equipId) + KnightEquipCfg.getUpStarAttr(star, attrId, equipId);
  // FIGHT has no base in the config, so it is derived from the current total: with fight 1000, of
  // which 200 comes from growth, the base is 800, and a change whose growth is 260 gives 1060.
  const base =
    attrId === mknightConst.ATTR_ID.FIGHT
      ? fight - added(piece)
      : (KnightEquipCfg.getEquipmentCfg(equipId)?._OriginAttr?.[attrId] ?? 0);
  return base + added({ ...piece, ...change });
}

export function reportGrowth(
  { equipId, sLv, star }: EquipInfo,
  oper: Parameters<typeof mthinkUtil.equip>[1],
  materials: readonly ItemNum[],
): void {
  // Two materials with counts 5 and 2 become "5|2"; ids keep the same order.
  const joined = (key: keyof ItemNum) => materials.map(material => material[key]).join('|');
  mthinkUtil.equip(String(equipId), oper, joined('itemId'), joined('num'), sLv, star);
}

// Worn equipment, as its owner and an onlooker both see it.
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { mknightEquipConst } from '#src/game/features/equip/KnightEquipConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { KnightDetailUIGui, KnightEquipDetailUIGui, KnightEquipGridItemGui } from '#src/gen/gui/Knight';
import type { EquipInfo, ResonateUpdateSC } from '#src/gen/messages';
import type { UiText } from '#src/uikit';

const { POS_TYPE, WEAPON_TYPE } = mknightEquipConst;

/** With its level and stars, and without a count or a preview. */
export function drawPiece(widget: CompBtnItemExt, piece: EquipInfo, name?: UiText): void {
  widget.closeItemPreview();
  // The spread passes a shallow copy, so a field set on it does not reach the caller's record.
  mitemUtil.setItemInfo(widget, piece.equipId, 0, false, true, { ...piece });
  const equip = KnightEquipCfg.getEquipmentCfg(piece.equipId);
  // The item is already drawn by now. A missing label or an unknown equipment id skips just the
  // name and its colour.
  if (!name || !equip) return;
  name.text = equip.EquipName;
  name.color = mcommonConst.QUALITY_COLOR[equip.EquipQuality]!;
}

export function drawEquipSlot(cell: KnightEquipGridItemGui, slot: number, roleId: number, piece?: EquipInfo): void {
  // The weapon slot alone depends on the hero: its kind is the hero's `SeriesID`, or 0 when the
  // role is not found. The other slots use `NORMAL`.
  const weaponType = slot === POS_TYPE.WEAPON ? (RoleCfg.getRole(roleId)?.SeriesID ?? 0) : WEAPON_TYPE.NORMAL;
  // The exclusive slot is not looked up, so its position icon is left untouched below.
  const position = slot === POS_TYPE.EXCLUSIVE ? null : KnightEquipCfg.getEquipPositionCfg(slot, weaponType);
  // A worn piece decides first: the exclusive slot shows 'lock' while it is empty, and 'no' like
  // the others once it is filled.
  cell.m_emptyState.selectedPage = piece ? 'no' : slot === POS_TYPE.EXCLUSIVE ? 'lock' : 'yes';
  if (position) showIcon(position.PositionIcon, cell.m_equipIcon);
  if (piece) drawPiece(cell.m_equipComp, piece);
}

export function drawResonanceMark(gui: KnightDetailUIGui, levels?: Omit<ResonateUpdateSC, 'roleUId'>): void {
  // One level above 0 is enough for 'no'. Absent levels, or 0 for both, give 'yes'.
  gui.m_emptyResoState.selectedPage = levels?.sLvReso || levels?.starReso ? 'no' : 'yes';
}

/** All but the name of its kind and the buttons. The list's renderer draws the effects. */
export function drawEquipSheet(gui: KnightEquipDetailUIGui, equip: Row<'equipment'>, piece: EquipInfo): void {
  const { EquipLv, EquipPosition, EquipQuality } = equip;
  const kind = KnightEquipCfg.getEquipWeaponTypeCfg(equip.WeaponType);
  // A plain effect is a row in which `StarLv` and `EvolutionLv` are both empty or 0; one such row
  // is enough.
  const hasPlainEffect = KnightEquipCfg.getEffects(equip).some(row => !row.StarLv && !row.EvolutionLv);
  drawPiece(gui.m_equipItem, piece, gui.m_tipName);
  if (kind) showIcon(kind.TypeIcon, gui.m_loaderIconType);
  gui.m_fightEquip.text = String(piece.fight);
  gui.m_smtxet.text = equip.Desc;
  gui.m_noatter.selectedPage = yesNo(hasPlainEffect);
  // The page answers the opposite question: as long as another star can be gained it is 'no'.
  gui.m_isMaxStar.selectedPage = KnightEquipCfg.equipCanUpStar(EquipLv, piece.star, EquipPosition, EquipQuality)
    ? 'no'
    : 'yes';
  // Without an `EvolutionEquipID` the `&&` stops at that empty value, and the evolution is not
  // looked up.
  gui.m_isuplv.selectedPage = yesNo(equip.EvolutionEquipID && KnightEquipCfg.getEquipEvolution(EquipLv, equip));
  gui.m_list.reset();
  gui.m_list.numItems = 1;
}

// Strengthening, stars and evolution. Each checks, takes its cost and changes the piece in place.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { CERTAIN, mknightEquipConst } from '#src/game/features/equip/KnightEquipConst';
import type { ConsumeInfo } from '#src/gen/fields';
import { levelOf } from '../../base/character';
import { type Equip, equipRow, fightIn, type Piece, rowsFor } from '../../base/gear';
import { type Stack, stackOf, takeFromStack } from '../../base/stacks';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { starAttr, starChance, strengthAttr } from './worn';

/** Materials of an evolution are of this quality or better. */
const YELLOW = 5;

export const equipOf = (itemId: number): Equip => tables.find('equipment', 'EquipID', itemId) ?? refuse('这不是装备');
const isWeapon = ({ WeaponType }: Equip): boolean => WeaponType <= mknightEquipConst.WEAPON_TYPE.BOWS;

/** The named stacks, each with the count that is to be taken. */
function materialsOf(player: Player, consume: readonly ConsumeInfo[]): Stack[] {
  // Each entry is compared with the stack by itself, so the same stack named twice could ask for
  // more than it holds.
  if (new Set(consume.map(one => one.equipUId)).size !== consume.length) refuse('同一件材料不能用两次');
  return consume.map(({ equipUId = '', num = 0 }) => {
    const stack = stackOf(player, equipUId);
    if (num < 1 || num > stack.num) refuse('数目不对');
    // A copy with the count to take in place of the count held. The real stack stays whole until
    // takeFromStack.
    return { ...stack, num };
  });
}

/** Sets level or stars, and moves the fight value by what their rows add. */
export function grow(piece: Piece, change: Partial<Pick<Piece, 'sLv' | 'star'>>): void {
  // Reads the piece anew at each call, which is how the same function gives the value before and
  // after the change.
  const added = () => fightIn([...strengthAttr(piece), ...starAttr(piece)]);
  const before = added();
  Object.assign(piece, change);
  // Only the difference is added: rows worth 30 before and 45 after raise the fight value by 15.
  // What comes from elsewhere, such as evolution, is kept.
  piece.fight += added() - before;
}

function expOf({ itemId, type, extData }: Stack): number {
  // A piece of equipment counts with the experience stored on it, and with 0 if it has none.
  if (type === ITEM_TYPE.EQUIP) return Number(extData?.tExp ?? 0);
  return type === ITEM_TYPE.EQUIP_STRONG ? tables.row('item', 'ItemID', itemId).Param1 : refuse('材料不合用');
}

/** Experience beyond the last level is lost, and costs no silver. */
export function strengthen(player: Player, piece: Piece, consume: readonly ConsumeInfo[]): void {
  // The levels still ahead. The loop below stops at the first one it can't pay for, so they have
  // to come in rising order.
  const levels = rowsFor('equipment_strength', piece.equipId).filter(row => row.StrongLv > piece.sLv);
  if (!levels.length) refuse('已满级，无法强化');
  const materials = materialsOf(player, consume);
  const offered = materials.reduce((sum, stack) => sum + expOf(stack) * stack.num, 0);
  // Also reached when materials were named but are worth nothing together.
  if (!offered) refuse('没有选择任何强化材料');
  // The sum starts at minus what the piece already has, which gives the room left. With 30 on the
  // piece and levels of 100 and 200 ahead there is room for 270, so an offer of 400 gains 270.
  const gained = Math.min(
    offered,
    levels.reduce((sum, row) => sum + row.StrengthExp, -piece.exp),
  );
  player.spend([{ itemId: ITEM_ID.SILVER, num: gained * tables.globalNumber(GLOBAL_ID.STRENG_EXO_COIN) }]);
  // The materials go in full, even if part of their experience found no room.
  for (const { uuid, num } of materials) takeFromStack(player, uuid, num);
  piece.exp += gained;
  // StrengthExp is the price of one level and not a running sum. With 180 on the piece and levels
  // of 100 and 200, the first is reached, 80 remain, and the second has to wait.
  for (const { StrongLv, StrengthExp } of levels) {
    if (piece.exp < StrengthExp) break;
    piece.exp -= StrengthExp;
    grow(piece, { sLv: StrongLv });
  }
}

export function attemptStar(player: Player, piece: Piece): void {
  const next =
    rowsFor('equipment_star', piece.equipId).find(row => row.StarLv === piece.star + 1) ??
    refuse('当前装备已到最高星级');
  // Paid before the roll, so a failed attempt costs as much as a lucky one.
  player.spend(toGoods(next.Props));
  // starChance counts in parts of CERTAIN, and the division turns that into a share of 1. It is
  // read before the failures change.
  const isLucky = player.random.chance(starChance(piece) / CERTAIN);
  // Counts the failures in a row, and begins again at 0 after a success.
  piece.fails = isLucky ? 0 : piece.fails + 1;
  if (isLucky) grow(piece, { star: next.StarLv });
}

/** The fight value of what its suit adds by evolution alone. */
const evolutionFight = ({ EffectSuit }: Equip): number =>
  fightIn(
    tables.where('equipment_effect', 'EffectSuit', EffectSuit).find(row => row.EvolutionLv && !row.StarLv)?.EffectAttr,
  );

export function evolve(player: Player, piece: Piece, equipUId: string, consume: readonly ConsumeInfo[]): void {
  const equip = equipOf(piece.equipId);
  if (levelOf(player) < tables.globalNumber(GLOBAL_ID.EQIUP_LV)) refuse('声望等级不够');
  const rule = rowsFor('equipment_evolution', equip.EquipID).find(row => row.LayerID === equip.LayerID);
  if (!rule || !equip.EvolutionEquipID) refuse('这件装备不能再锻造');
  const materials = materialsOf(player, consume);
  for (const { uuid, itemId } of materials) {
    const material = equipOf(itemId);
    const fits = material.EquipQuality >= YELLOW && material.LayerID === rule.LayerConsume;
    // Comparing with equipUId keeps a piece in the bag from serving as its own material. Doubles
    // among the materials were refused in materialsOf.
    if (uuid === equipUId || !fits || isWeapon(material) !== isWeapon(equip)) refuse('材料不合用');
  }
  // The count must be exact, and this is the last check of the materials before anything is taken.
  if (materials.reduce((sum, { num }) => sum + num, 0) !== rule.EquipConsumables)
    refuse(`要放入${rule.EquipConsumables}件装备`);
  player.spend(toGoods(rule.Props));
  for (const { uuid, num } of materials) takeFromStack(player, uuid, num);
  // From here the piece has its new id, while equip still holds the old row. The next line needs
  // both to exchange the old suit's share for the new one. Strength, stars and experience stay on
  // the piece.
  piece.equipId = equip.EvolutionEquipID;
  piece.fight += evolutionFight(equipRow(piece.equipId)) - evolutionFight(equip);
}

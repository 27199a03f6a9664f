// Equipment. So far: the evolution of a piece in the bag.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { PacketID } from '#src/game/net/PacketID';
import type { ConsumeInfo } from '#src/gen/fields';
import { ATTR, attrsFrom } from '../base/attributes';
import { levelOf } from '../base/character';
import { pushStacks, stackOf, takeFromStack } from '../base/stacks';
import type { Feature } from '../core/Feature';
import { toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { type Row, tables } from '../core/Tables';

type Equip = Row<'equipment'>;

/** Materials are of this quality or better. */
const YELLOW = 5;
const LAST_WEAPON_TYPE = 6;
/**
 * A row of the evolution table applies only if it agrees with the piece in all of these columns.
 */
const KIND = ['EquipLv', 'EquipQuality', 'EquipPosition', 'WeaponType', 'LayerID'] as const;

const equipOf = (itemId: number): Equip => tables.find('equipment', 'EquipID', itemId) ?? refuse('这不是装备');
const isWeapon = ({ WeaponType }: Equip): boolean => WeaponType <= LAST_WEAPON_TYPE;

/** The fight value of what its suit adds by evolution alone. */
function evolutionFight({ EffectSuit }: Equip): number {
  // Rows that also ask for stars are passed over, since their effect doesn't come from evolution
  // alone. A suit without a fitting row adds 0.
  const effect = tables.where('equipment_effect', 'EffectSuit', EffectSuit).find(row => row.EvolutionLv && !row.StarLv);
  return attrsFrom(effect?.EffectAttr ?? [])[ATTR.FIGHT] ?? 0;
}

/** Checks the materials and the cost, and takes both. Gives the row of the new piece. */
function payEvolution(player: Player, equip: Equip, equipUId: string, consume: readonly ConsumeInfo[]): Equip {
  if (levelOf(player) < Number(tables.global(GLOBAL_ID.EQIUP_LV)[0])) refuse('声望等级不够');
  const rule = tables.rows('equipment_evolution').find(row => KIND.every(column => row[column] === equip[column]));
  if (!rule || !equip.EvolutionEquipID) refuse('这件装备不能再锻造');
  const uuids = consume.map(one => one.equipUId ?? '');
  // The piece and its materials must all be different: two materials need three distinct ids.
  // Otherwise a piece could be used up for its own evolution, or one stack could be named twice
  // and pass the count check each time.
  if (new Set([equipUId, ...uuids]).size !== uuids.length + 1) refuse('同一件装备不能用两次');
  let total = 0;
  for (const { equipUId: uuid = '', num = 0 } of consume) {
    const stack = stackOf(player, uuid);
    const material = equipOf(stack.itemId);
    const fits = material.EquipQuality >= YELLOW && material.LayerID === rule.LayerConsume;
    // Weapons are made from weapons, and everything else from pieces that aren't weapons.
    if (!fits || isWeapon(material) !== isWeapon(equip)) refuse('材料不合用');
    if (num < 1 || num > stack.num) refuse('数目不对');
    total += num;
  }
  // The sum has to be exact. Too many pieces are refused as well, so none are lost.
  if (total !== rule.EquipConsumables) refuse(`要放入${rule.EquipConsumables}件装备`);
  player.spend(toGoods(rule.Props));
  // Stacks are taken only after every check and the cost, so a refusal above leaves the materials
  // in the bag.
  consume.forEach(({ num }, i) => takeFromStack(player, uuids[i]!, num));
  return equipOf(equip.EvolutionEquipID);
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_EQUIP_EVOL_EQU]: (player, { equipUId = '', consume = [] }) => {
      const piece = stackOf(player, equipUId);
      const before = equipOf(piece.itemId);
      const after = payEvolution(player, before, equipUId, consume);
      // Only the suit's share is exchanged: a fight value of 500 with 40 from the old suit and 90
      // from the new becomes 550. What the piece had gained otherwise stays.
      const fight = Number(piece.extData?.fight ?? 0) - evolutionFight(before) + evolutionFight(after);
      // The stack itself is changed, so the piece keeps its equipUId. The fight value is stored as
      // text, hence the conversions in both directions.
      Object.assign(piece, { itemId: after.EquipID, extData: { ...piece.extData, fight: String(fight) } });
      pushStacks(player, [piece]);
      // The roleUId is empty because the piece lies in the bag and no hero wears it.
      return { roleUId: '', equipUId, oEquipId: before.EquipID, nEquipId: after.EquipID, fight };
    },
  },
};

// A fetter can be activated while all its conditions hold, and stays active for good.
import { mknightFetterConst } from '#src/game/features/knight/KnightFetterConst';
import { PacketID } from '#src/game/net/PacketID';
import type { FetterInfo } from '#src/gen/fields';
import { type Attrs, attrsFrom } from '../../base/attributes';
import { detailsOf, findHero, type Hero, heroesOf } from '../../base/heroes';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

const { KNIGHT_FETTER_CON_TYPE: CONDITION, KNIGHT_FETTER_STATUS: STATUS, KNIGHT_GAIN_TYPE } = mknightFetterConst;

type Fetter = Row<'role_fetter'>;

/** By hero and order id. */
const fetters = new PlayerState('fetters', () => ({ statuses: {} as Record<string, Record<number, number>> }));

/**
 * The hero's role row names a group, and all rows with that `FetterID` are the hero's fetters.
 */
const rowsOf = (hero: Hero): readonly Fetter[] =>
  tables.where('role_fetter', 'FetterID', Number(tables.row('role', 'RoleID', hero.roleId).FetterID));

/**
 * A fetter without an entry counts as not reached, so new heroes and new table rows need no setup.
 */
const statusOf = (player: Player, hero: Hero, { OrderID }: Fetter): number =>
  fetters.of(player).statuses[hero.roleUId]?.[OrderID] ?? STATUS.NOT;

function setStatus(player: Player, hero: Hero, { OrderID }: Fetter, status: number): void {
  const own = (fetters.of(player).statuses[hero.roleUId] ??= {});
  own[OrderID] = status;
  // The hero's flag is 1 while at least one fetter waits to be activated. It is worked out from
  // all entries each time: activating one of two waiting fetters must leave it at 1.
  hero.fetterStatus = Number(Object.values(own).includes(STATUS.CAN_ACTIVE));
}

/**
 * Each entry of `ConditionParam` must hold. The first three types compare ids; every other type
 * falls through to the last line, which reads its entries as slot and quality.
 */
function isMet(player: Player, hero: Hero, { ConditionType, ConditionParam }: Fetter): boolean {
  const entries: readonly (readonly number[])[] = ConditionParam;
  if (ConditionType === CONDITION.KNIGHT) return entries.every(([id]) => findHero(player, id!));
  const { skillInfo, equipInfo } = detailsOf(player, hero);
  if (ConditionType === CONDITION.SKILL) {
    // Skills studied in the trees are kept apart from the hero's skill list, and a condition may
    // be met from either.
    const studied = (skillInfo.skillTreeList ?? []).flatMap(tree => Object.values(tree.treeMap ?? {}));
    const skills = [...(skillInfo.skillList ?? []), ...studied];
    return entries.every(([id]) => skills.some(skill => skill.skillId === id));
  }
  const worn = (equipInfo.equipList ?? []).map(piece => tables.row('equipment', 'EquipID', piece.equipId));
  if (ConditionType === CONDITION.EQUIP) return entries.every(([id]) => worn.some(piece => piece.EquipID === id));
  // An entry of 2 and 4 asks for a piece in position 2 with quality 4 or better.
  return entries.every(([slot, least]) => worn.some(one => one.EquipPosition === slot && one.EquipQuality >= least!));
}

export const fetterListOf = (player: Player, hero: Hero): FetterInfo[] =>
  rowsOf(hero).map(row => ({ orderId: row.OrderID, status: statusOf(player, hero, row) }));

/** Their gains in comprehending skills are for the practice rooms to apply. */
export const activeFetters = (player: Player, hero: Hero): Fetter[] =>
  rowsOf(hero).filter(row => statusOf(player, hero, row) === STATUS.ACTIVED);

/**
 * Active fetters with another type of gain add nothing here.
 */
export const fetterAttrs = (player: Player, hero: Hero): Attrs =>
  attrsFrom(
    activeFetters(player, hero).flatMap(row => (row.GainType === KNIGHT_GAIN_TYPE.ACTIVATE_ATTR ? row.Gain : [])),
  );

/** Tests all conditions again. A hero who has a change is pushed with all fetters, since the red dot follows from all. */
export function reviewFetters(player: Player): void {
  const roleFetterList = heroesOf(player).flatMap(hero => {
    let isChanged = false;
    for (const row of rowsOf(hero)) {
      const before = statusOf(player, hero, row);
      // Skips what is active for good and what already agrees with its status. What is left has
      // changed, so the next line can simply switch: a waiting fetter whose equipment was taken
      // off goes back to not reached.
      if (before === STATUS.ACTIVED || isMet(player, hero, row) === (before === STATUS.CAN_ACTIVE)) continue;
      setStatus(player, hero, row, before === STATUS.NOT ? STATUS.CAN_ACTIVE : STATUS.NOT);
      isChanged = true;
    }
    // Heroes without a change give an empty list, which `flatMap` drops, so an unchanged review
    // pushes nothing.
    return isChanged ? fetterListOf(player, hero).map(fetterInfo => ({ roleUId: hero.roleUId, fetterInfo })) : [];
  });
  if (roleFetterList.length) player.push(PacketID.WS_MSG_KNIGHT_FETTER_UPDATE, { roleFetterList });
}

export function activateFetter(player: Player, hero: Hero, orderId: number): FetterInfo {
  const row = rowsOf(hero).find(one => one.OrderID === orderId) ?? refuse('没有这段羁绊');
  if (statusOf(player, hero, row) === STATUS.ACTIVED) refuse('这段羁绊已经激活了');
  // The conditions are tested afresh instead of relying on the stored status, which is only as
  // recent as the last review.
  if (!isMet(player, hero, row)) refuse('缘分还没到');
  setStatus(player, hero, row, STATUS.ACTIVED);
  return { orderId, status: STATUS.ACTIVED };
}

/** All that can be activated. */
export function activateAll(player: Player, hero: Hero): void {
  // Fetters that are already active are merely set to the same status again, and unmet ones are
  // left alone. Nothing is refused or pushed.
  for (const row of rowsOf(hero)) if (isMet(player, hero, row)) setStatus(player, hero, row, STATUS.ACTIVED);
}

// What a piece of equipment or a soul jade is worth by the tables, worn or in the bag.
import { type Row, tables } from '../core/Tables';
import { ATTR, attrsFrom } from './attributes';

export type Equip = Row<'equipment'>;

export interface Piece {
  equipId: number;
  sLv: number;
  /** Towards the next level. */
  exp: number;
  star: number;
  fight: number;
  /** Failed attempts at the next star. */
  fails: number;
}

const KIND = ['EquipLv', 'EquipQuality', 'EquipPosition', 'WeaponType'] as const;
type Kind = Pick<Equip, (typeof KIND)[number]>;
type KindTable = 'equipment_strength' | 'equipment_star' | 'equipment_evolution';

const known = new WeakMap<Equip, Partial<Record<KindTable, readonly Kind[]>>>();

export const equipRow = (equipId: number): Equip => tables.row('equipment', 'EquipID', equipId);

/** The table's rows for equipment of that level, quality, slot and weapon type. */
export function rowsFor<T extends KindTable>(table: T, equipId: number): readonly Row<T>[] {
  const equip = equipRow(equipId);
  const lists = known.get(equip) ?? {};
  known.set(equip, lists);
  lists[table] ??= (tables.rows(table) as readonly Kind[]).filter(row => KIND.every(key => row[key] === equip[key]));
  return lists[table] as readonly Row<T>[];
}

export const fightIn = (entries: Parameters<typeof attrsFrom>[0] = []): number =>
  attrsFrom(entries).get(ATTR.FIGHT) ?? 0;

export const freshPiece = (equipId: number): Piece => ({
  equipId,
  sLv: 0,
  exp: 0,
  star: 0,
  fight: fightIn(equipRow(equipId).OriginAttr),
  fails: 0,
});

/** As a material a piece is worth its first level, and all that went into it. */
export function toExtData({ equipId, sLv, exp, star, fight, fails }: Piece): Record<string, string> {
  const levels = rowsFor('equipment_strength', equipId);
  const paid = levels.reduce((sum, row) => sum + (row.StrongLv <= sLv ? row.StrengthExp : 0), exp);
  const values = {
    slv: sLv,
    sExp: exp,
    star,
    fight,
    tExp: paid + (levels[0]?.StrengthExp ?? 0),
    ...(fails && { fails }),
  };
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, String(value)]));
}

export function fromExtData(equipId: number, extData: Record<string, string> = {}): Piece {
  const read = (key: string) => Number(extData[key] ?? 0);
  return {
    equipId,
    sLv: read('slv'),
    exp: read('sExp'),
    star: read('star'),
    fight: read('fight'),
    fails: read('fails'),
  };
}

export const jadeLevels = (itemId: number): readonly Row<'exquisite_upgrade'>[] =>
  tables.where('exquisite_upgrade', 'UpgradeID', tables.row('exquisite_config', 'ExquisiteID', itemId).UpgradeID);

export function jadeLevelRow(itemId: number, level: number): Row<'exquisite_upgrade'> {
  const row = jadeLevels(itemId).find(one => one.StrongLv === level);
  if (!row) throw new Error(`jade ${itemId} has no level ${level}`);
  return row;
}

export const jadeFight = (itemId: number, level: number): number => fightIn(jadeLevelRow(itemId, level).StrengthAttr);

// What a hero is worth by the tables alone. Percentages are in hundredths of a percent, as the client shows them.
import { mknightConst } from '#src/game/features/knight/KnightConst';
import type { BiographyAttr } from '#src/gen/fields';
import { type Row, tables } from '../core/Tables';

export const ATTR = mknightConst.ATTR_ID;

/** Values by attribute id; `ATTR.FIGHT` is the fight power. */
export type Attrs = Map<number, number>;
export type AttrEntries = Iterable<readonly [id: number, value: number]>;

export interface Growth {
  roleId: number;
  level: number;
  breakLv: number;
  /** Above 0 once awakened. */
  potential?: number;
}

const GAIN_PER_LEVEL = 0.08;
/** Each basic attribute, its column in `role` and `role_awake`, and the attribute that raises it by a percentage. */
export const BASICS = [
  [ATTR.HP, 'Health', ATTR.ATTR_531!],
  [ATTR.ATTACK, 'PhyAttack', ATTR.ATTACK_PCT],
  [ATTR.DEFENCE, 'Defence', ATTR.DEFENCE_Pct],
  [ATTR.FORCE, 'MagAttack', ATTR.ATTR_534!],
  [ATTR.SPEED, 'Speed', ATTR.ATTR_535!],
] as const;

/** From a column whose entries begin with an attribute id and end with its value. */
export const attrsFrom = (entries: readonly (readonly (number | string)[])[]): Attrs =>
  sumAttrs(entries.map(entry => [[Number(entry[0]), Number(entry.at(-1))]]));

export function sumAttrs(shares: readonly AttrEntries[]): Attrs {
  const sum: Attrs = new Map();
  for (const share of shares) for (const [id, value] of share) sum.set(id, (sum.get(id) ?? 0) + value);
  return sum;
}

export const toAttrList = (attrs: AttrEntries): BiographyAttr[] =>
  [...attrs].map(([attrId, value]) => ({ attrId, value: Math.floor(value) }));

export const qualityOf = (breakLv: number): number => tables.row('role_layer', 'LayerID', breakLv).Quality;

/** A hero's own attributes plus the given shares, with the percentages applied. */
export function attrsOfGrowth(growth: Growth, shares: readonly AttrEntries[] = []): Attrs {
  const attrs = sumAttrs([ownAttrs(growth), ...shares]);
  // The awakening adds what its preview lists: no percentage raises it. Its fight power is that of the stage.
  const awake = growth.potential ? tables.find('role_awake', 'RoleID', growth.roleId) : undefined;
  for (const [id, column, percent] of BASICS)
    attrs.set(
      id,
      Math.floor((attrs.get(id)! * (10_000 + (attrs.get(percent) ?? 0))) / 10_000) + (awake?.[column] ?? 0),
    );
  return attrs;
}

/** The fight power of level and stage, in hundredths. */
export function exactPower({ roleId, level, breakLv }: Growth): number {
  const { Power, DescNum } = stageOf(roleId, breakLv);
  return (levelPower(tables.row('role', 'RoleID', roleId).UpgradeID, level) + Power) * (100 + DescNum);
}

function ownAttrs(growth: Growth): Attrs {
  const role = tables.row('role', 'RoleID', growth.roleId);
  const rate = 100 + stageOf(growth.roleId, growth.breakLv).DescNum;
  const attrs = attrsFrom([[ATTR.FIGHT, Math.floor(exactPower(growth) / 100)]]);
  for (const [id, column] of BASICS)
    attrs.set(id, Math.floor((role[column] * (1 + GAIN_PER_LEVEL * (growth.level - 1)) * rate) / 100));
  return attrs;
}

/** Foes stand at stages that their own rows don't reach; they borrow another hero's row. */
function stageOf(roleId: number, breakLv: number): Row<'role_promote'> {
  const own = tables.where('role_promote', 'RoleID', roleId).find(row => row.LayerID === breakLv);
  return own ?? tables.row('role_promote', 'LayerID', breakLv);
}

/** Every level adds the power of the band it lies in. */
function levelPower(ruleId: number, level: number): number {
  let power = 0;
  for (const { LevelMin, LevelMax, Power } of tables.where('role_upgrade', 'RuleID', ruleId))
    power += Power * Math.max(0, Math.min(level, LevelMax) - LevelMin + 1);
  return power;
}

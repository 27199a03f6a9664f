import type { RoleInfoSC } from '#src/gen/messages';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { routeNames } from './routeNames';

/** What heroes' attributes are called. */
type AttrName =
  | 'fight'
  | 'hp'
  | 'attack'
  | 'defence'
  | 'force'
  | 'speed'
  | 'crit'
  | 'antiCrit'
  | 'hit'
  | 'dodge'
  | `attr_${number}`;

const NAMED = Object.fromEntries(Object.entries(mknightConst.ATTR_ID_2_ROLE).map(([id, name]) => [name, Number(id)]));

class AttrSlots {}
routeNames(AttrSlots, NAMED);

/** Attributes by id, and by name. */
export type RoleAttrs = AttrSlots & Record<AttrName, number> & Record<number, number>;

class Role extends AttrSlots {
  /** Shares of the attributes by where they come from: the hero himself, equipment, skills, treasures. */
  modelAttr: Record<number, RoleAttrs> = {};
  #delta: (key: string | number) => number;

  constructor(delta: (role: Role, key: string | number) => number) {
    super();
    this.#delta = key => delta(this, key);
  }

  modelAttrId(source: number, attrId: number): number | undefined {
    return this.modelAttr[source]?.[attrId];
  }
  modelAttrName(source: number, name: AttrName): number | undefined {
    return this.modelAttr[source]?.[name];
  }

  /** The rise since the hero's last snapshot; NaN without a snapshot. */
  deltaId(attrId: number): number {
    return this.#delta(attrId);
  }
  deltaName(name: AttrName | keyof RoleInfoSC): number {
    return this.#delta(name);
  }
}

/** A hero of the player's: the fields of the server's message, and his attributes. */
export type RoleInfo = Role & RoleInfoSC & RoleAttrs;

export const newRoleAttrs = (): RoleAttrs => new AttrSlots() as RoleAttrs;
export const newRoleInfo = (delta: (role: RoleInfo, key: string | number) => number): RoleInfo =>
  new Role(delta as (role: Role, key: string | number) => number) as RoleInfo;

import { type Row, tables } from '../../core/Tables';
import { ATTR, type AttrEntries, type Attrs, sumAttrs } from '../attributes';
import { type Bonus, type Buff, STAT } from './buffs';
import type { Fighter } from './sides';
import { type Skill, toSkill } from './skills';

const PERCENT_OF: Readonly<Record<number, number>> = {
  [ATTR.ATTACK]: ATTR.ATTACK_PCT,
  [ATTR.DEFENCE]: ATTR.DEFENCE_Pct,
  [ATTR.FORCE]: STAT.FORCE_PCT,
  [ATTR.SPEED]: STAT.SPEED_PCT,
};

/** A fighter during and after a bout. */
export class Combatant {
  readonly role: Row<'role'>;
  /** The plain blow first. */
  readonly skills: readonly Skill[];
  readonly hpMax: number;
  hp: number;
  /** A hero at 0 hit points can be saved until the end of the step. */
  isDead: boolean;
  dealt = 0;
  taken = 0;
  healed = 0;
  readonly buffs = new Map<number, Buff>();
  /** From heart skills, asked at each use. `foe` is the target of a blow. */
  readonly passives: ((foe?: Combatant) => Bonus)[] = [];
  /** By skill id, the first round in which it can be used again. */
  readonly readyAt = new Map<number, number>();
  /** How often it has saved itself or another from death. */
  rescues = 0;
  private readonly attrs: Attrs;

  /**
   * @param side 1 challenger, 2 defender.
   * @param uid Unique over both sides; events name heroes by it.
   */
  constructor(
    readonly fighter: Fighter,
    readonly side: number,
    readonly uid: string,
    lineupBonus: AttrEntries,
  ) {
    this.role = tables.row('role', 'RoleID', fighter.roleId);
    this.skills = fighter.skills.map(toSkill);
    this.attrs = sumAttrs([fighter.attrs, lineupBonus]);
    const life = Math.max(1, Math.floor(this.attrs.get(ATTR.HP) ?? 0));
    // Known before the heart skills play, because no event can change a card's maximum.
    const raised = this.skills.reduce((sum, { effect, power }) => sum + (effect === 'lifeUp' ? power : 0), 0);
    this.hpMax = Math.floor(life * (1 + raised));
    this.hp = Math.max(0, Math.min(this.hpMax, Math.ceil(fighter.hp ?? life)));
    this.isDead = !this.hp;
  }

  get pos(): number {
    return this.fighter.pos;
  }

  /** From 0 to 1. */
  get health(): number {
    return this.hp / this.hpMax;
  }

  /** What the skill descriptions call attack. */
  get might(): number {
    return this.basic(ATTR.ATTACK) + this.basic(ATTR.FORCE) / 2;
  }

  get speed(): number {
    return this.basic(ATTR.SPEED) + (this.attrs.get(STAT.INITIATIVE) ?? 0) / 100;
  }

  /** Attack, defence, force or speed. The fighter's own percentages are already in its attributes. */
  basic(id: number): number {
    return (this.attrs.get(id) ?? 0) * Math.max(0.1, 1 + this.bonus(PERCENT_OF[id]!));
  }

  /** A percentage attribute as a fraction. */
  rate(id: number, foe?: Combatant): number {
    return (this.attrs.get(id) ?? 0) / 10_000 + this.bonus(id, foe);
  }

  skillWith(effect: string): Skill | undefined {
    return this.skills.find(skill => skill.effect === effect);
  }

  private bonus(id: number, foe?: Combatant): number {
    let sum = 0;
    for (const { bonus } of this.buffs.values()) sum += bonus?.[id] ?? 0;
    for (const passive of this.passives) sum += passive(foe)[id] ?? 0;
    return sum;
  }
}

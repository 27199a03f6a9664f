import { FIGHT_EVENT } from '#src/game/features/battle/FightConst';
import type { FightEvent, RoleRoundInfo } from '#src/gen/fields';
import type { Random } from '../../core/Random';
import { ATTR } from '../attributes';
import { BUFF, type Buff, type BuffTerms, CONTROLS, isHarmful, LINGERING, STAT } from './buffs';
import type { Combatant } from './Combatant';
import type { Skill } from './skills';

export interface BlowTerms {
  /** Multiplies the skill's power. */
  factor?: number;
  /** The share of the defence that is ignored. */
  pierce?: number;
  cannotMiss?: boolean;
}

const BASE_CRIT = 0.08;
const BASE_DODGE = 0.03;
const CRIT_FACTOR = 1.5;
const BLOCK_FACTOR = 0.5;
const FORM_RANGE = 0.25;
const MOST_DODGE = 0.6;
const MOST_REDUCTION = 0.75;
const MOST_STACKS = 3;
const INT32_MAX = 2 ** 31 - 1;
/** The third parameter of an `EXTRA_DROP_BLOOD` that heals. */
const RESUME_BLOOD = 26;

/**
 * The state of a bout. Every change goes through here and is recorded as an event.
 *
 * The client sorts a step's events by kind: buffs, skill damage, weapon damage, buff damage, extra damage, the rest,
 * deaths. Whatever must be seen in another order takes a step of its own.
 */
export class Field {
  round = 0;
  /** Who was hit by a blow since this was last cleared. */
  readonly struck = new Set<Combatant>();
  /** Revived heroes that strike at once. */
  readonly owedBlows: Combatant[] = [];
  private readonly awaitingRevival = new Set<Combatant>();
  private events: FightEvent[] = [];
  private stepId = 1;
  private nextBuffUid = 1;
  private afterStep: (() => void)[] = [];
  private lastHurtBy = new Map<Combatant, { by: Combatant; skillId: number }>();
  /** By side, how well it strikes today: what leaves a fight between equals open. */
  private readonly form: Readonly<Record<number, number>>;

  constructor(
    /** In the order of their places. */
    readonly combatants: readonly Combatant[],
    readonly random: Random,
  ) {
    const draw = () => 1 + FORM_RANGE * (2 * random.next() - 1);
    this.form = { 1: draw(), 2: draw() };
  }

  get isOver(): boolean {
    return new Set(this.combatants.filter(one => !one.isDead).map(one => one.side)).size < 2;
  }

  /** With the fallen, and the hero itself. */
  teamOf(hero: Combatant): Combatant[] {
    return this.combatants.filter(one => one.side === hero.side);
  }

  alliesOf(hero: Combatant): Combatant[] {
    return this.teamOf(hero).filter(one => one.hp > 0);
  }

  foesOf(hero: Combatant): Combatant[] {
    return this.combatants.filter(one => one.side !== hero.side && one.hp > 0);
  }

  /** The events of `play`, as one action of the hero. */
  record(hero: Combatant, play: () => void): RoleRoundInfo & { fightEvents: FightEvent[] } {
    const { dealt, healed } = hero;
    this.events = [];
    this.stepId = 1;
    play();
    return {
      roleUId: hero.uid,
      fightEvents: this.events,
      harm: Math.min(INT32_MAX, hero.dealt - dealt),
      recovery: Math.min(INT32_MAX, hero.healed - healed),
    };
  }

  emit(on: Combatant, evtId: number, ...params: (number | string)[]): void {
    this.events.push({ stepId: this.stepId, attId: on.uid, evtId, paramList: params.map(String) });
  }

  /** The events of `play` and the deaths that follow from them form one step. */
  step(play: () => void): void {
    play();
    this.settleDeaths();
    if (this.events.at(-1)?.stepId === this.stepId) this.stepId++;
    for (const next of this.afterStep.splice(0)) this.step(next);
  }

  /** In a step of its own, after the present one. */
  later(play: () => void): void {
    this.afterStep.push(play);
  }

  announce(hero: Combatant, skill: Skill, targets: readonly Combatant[]): void {
    this.emit(hero, FIGHT_EVENT.USE_SKILL, skill.id, targets[0]!.uid, targets.map(one => one.uid).join(','));
  }

  /** One blow of the announced skill. False where it was dodged. */
  strike(hero: Combatant, target: Combatant, skill: Skill, terms: BlowTerms = {}): boolean {
    const { random } = this;
    const { factor = 1, pierce = 0, cannotMiss } = terms;
    const dodge = Math.min(MOST_DODGE, BASE_DODGE + target.rate(ATTR.DODGE) - hero.rate(ATTR.HIT));
    if (!cannotMiss && !target.buffs.has(BUFF.STUN) && random.chance(dodge)) {
      this.emit(target, FIGHT_EVENT.DODGE);
      return false;
    }
    const { might } = hero;
    const isCrit = random.chance(BASE_CRIT + hero.rate(ATTR.CRIT) - target.rate(ATTR.ANTI_CRIT));
    const factors = [
      might / Math.max(1, might + target.basic(ATTR.DEFENCE) * (1 - pierce)),
      1 + hero.rate(STAT.DAMAGE_DONE, target) + (skill.isUltimate ? hero.rate(STAT.ULTIMATE_DAMAGE) : 0),
      1 - Math.min(MOST_REDUCTION, target.rate(STAT.DAMAGE_REDUCTION)),
      isCrit ? CRIT_FACTOR : 1,
      random.chance(target.rate(STAT.BLOCK)) ? BLOCK_FACTOR : 1,
      0.95 + 0.1 * random.next(),
      this.form[hero.side]!,
    ];
    const force = Math.max(1, Math.round(factors.reduce((a, b) => a * b, might * skill.power * factor)));
    const harm = this.hurt(hero, target, this.absorb(target, force), skill.id);
    this.emit(target, FIGHT_EVENT.DROP_BLOOD, -harm, Number(isCrit), target.hp, hero.uid, skill.id, 0);
    const mastery = Math.round(harm * hero.rate(STAT.MASTERY + hero.role.SeriesID));
    if (mastery > 0 && target.hp) {
      const lost = this.hurt(hero, target, mastery, skill.id);
      this.emit(target, FIGHT_EVENT.WEAPON_BLOOD, -lost, target.hp, hero.uid, skill.id);
    }
    const stolen = harm * hero.rate(STAT.LIFE_STEAL);
    if (stolen > 0) this.refresh(hero, hero, stolen / hero.hpMax);
    this.struck.add(target);
    return true;
  }

  /** By the announced skill. Gives what exceeded the target's wounds. */
  heal(hero: Combatant, target: Combatant, skill: Skill, factor = 1): number {
    const bonus = 1 + hero.rate(STAT.HEALING_DONE) + target.rate(STAT.HEALING_TAKEN);
    const amount = Math.round(hero.might * skill.power * factor * bonus);
    const gain = this.restore(hero, target, amount);
    if (gain) this.emit(target, FIGHT_EVENT.DROP_BLOOD, gain, 0, target.hp, hero.uid, skill.id, 0);
    return amount - gain;
  }

  /** A share of the target's full hit points, from a perk or a technique. */
  refresh(hero: Combatant, target: Combatant, share: number): void {
    const gain = this.restore(hero, target, Math.round(target.hpMax * share));
    if (gain) this.emit(target, FIGHT_EVENT.EXTRA_DROP_BLOOD, gain, target.hp, RESUME_BLOOD);
  }

  /** One turn of a buff that takes or restores hit points. It passes shields. */
  tick(holder: Combatant, { id, caster, amount, stacks }: Buff): void {
    const change = isHarmful(id)
      ? -this.hurt(caster, holder, amount * stacks, 0)
      : this.restore(caster, holder, amount);
    if (change) this.emit(holder, FIGHT_EVENT.DROP_BLOOD, change, 0, holder.hp, caster.uid, 0, id);
  }

  /** Given again, shields add up, lingering damage stacks, and any other buff is renewed. */
  addBuff(caster: Combatant, target: Combatant, id: number, terms: BuffTerms): void {
    if (!target.hp) return;
    const resistance = CONTROLS.includes(id) ? target.rate(STAT.CONTROL_RESISTANCE) - caster.rate(STAT.CONTROL_HIT) : 0;
    if (isHarmful(id) && (target.buffs.has(BUFF.IMMUNITY) || this.random.chance(resistance)))
      return this.emit(target, FIGHT_EVENT.IMMUNITY, id);
    const old = target.buffs.get(id);
    const buff: Buff = {
      ...terms,
      id,
      caster,
      uid: old?.uid ?? this.nextBuffUid++,
      rounds: Math.max(terms.rounds, old?.rounds ?? 0),
      amount: Math.round(terms.amount ?? 0) + (id === BUFF.SHIELD && old ? old.amount : 0),
      stacks: LINGERING.includes(id) && old ? Math.min(MOST_STACKS, old.stacks + 1) : 1,
      isFresh: true,
    };
    target.buffs.set(id, buff);
    this.emit(target, FIGHT_EVENT.GET_BUFF, ...describe(buff), caster.uid);
  }

  removeBuff(holder: Combatant, { id, uid }: Buff): void {
    holder.buffs.delete(id);
    this.emit(holder, FIGHT_EVENT.REMOVE_BUFF, uid, id);
  }

  /** Takes one harmful buff away. */
  dispel(holder: Combatant): void {
    const buff = [...holder.buffs.values()].find(({ id }) => isHarmful(id));
    if (!buff) return;
    this.removeBuff(holder, buff);
    this.emit(holder, FIGHT_EVENT.BREAK_UP);
  }

  /** At the end of the holder's turn. */
  ageBuffs(holder: Combatant): void {
    for (const buff of holder.buffs.values()) {
      if (buff.isFresh) continue;
      if (--buff.rounds > 0) this.emit(holder, FIGHT_EVENT.SYNC_BUFF, ...describe(buff));
      else this.removeBuff(holder, buff);
    }
  }

  /** Gives the damage that the target's shield lets through. */
  private absorb(target: Combatant, force: number): number {
    const shield = target.buffs.get(BUFF.SHIELD);
    if (!shield) return force;
    const absorbed = Math.min(force, shield.amount);
    shield.amount -= absorbed;
    if (shield.amount) this.emit(target, FIGHT_EVENT.SYNC_BUFF, ...describe(shield));
    else {
      this.removeBuff(target, shield);
      if (shield.skill && shield.skill.layer >= 3) this.later(() => this.refresh(shield.caster, target, 0.05));
    }
    return force - absorbed;
  }

  /** Gives what the target has lost: more than the life that was left counts for nobody. */
  private hurt(by: Combatant, target: Combatant, harm: number, skillId: number): number {
    const lost = Math.min(harm, target.hp);
    target.hp -= lost;
    target.taken += lost;
    by.dealt += lost;
    this.lastHurtBy.set(target, { by, skillId });
    return lost;
  }

  private restore(by: Combatant, target: Combatant, amount: number): number {
    const gain = target.isDead || this.awaitingRevival.has(target) ? 0 : Math.min(amount, target.hpMax - target.hp);
    target.hp += gain;
    by.healed += gain;
    return gain;
  }

  /** The client ignores every event of a hero after its `DIE`, so rescues and revivals come instead of it. */
  private settleDeaths(): void {
    for (const fallen of this.combatants) {
      if (fallen.hp || fallen.isDead || this.awaitingRevival.has(fallen)) continue;
      if (this.holdOn(fallen) || this.revive(fallen)) continue;
      const { by, skillId } = this.lastHurtBy.get(fallen)!;
      fallen.isDead = true;
      fallen.buffs.clear();
      this.emit(fallen, FIGHT_EVENT.DIE, by.uid, skillId, Number(!this.alliesOf(fallen).length));
    }
  }

  /** The fourth layer of a taunt saves the hero itself once, that of a guard one ally. */
  private holdOn(fallen: Combatant): boolean {
    const can = (one: Combatant, effect: string) => !one.rescues && (one.skillWith(effect)?.layer ?? 0) >= 4;
    const saviour = can(fallen, 'taunt') ? fallen : this.alliesOf(fallen).find(ally => can(ally, 'guard'));
    if (!saviour) return false;
    saviour.rescues++;
    fallen.hp = 1;
    this.emit(fallen, FIGHT_EVENT.DYING, fallen.hp);
    return true;
  }

  private revive(fallen: Combatant): boolean {
    for (const ally of this.alliesOf(fallen)) {
      const skill = ally.skillWith('revive');
      if (!skill || ally.rescues >= (skill.layer >= 4 ? 2 : 1) || ally.buffs.has(BUFF.STUN)) continue;
      ally.rescues++;
      this.awaitingRevival.add(fallen);
      this.afterStep.unshift(() => {
        this.awaitingRevival.delete(fallen);
        this.announce(ally, skill, [fallen]);
        this.restore(ally, fallen, Math.max(1, Math.round(ally.might * skill.power)));
        this.emit(fallen, FIGHT_EVENT.DYING, fallen.hp);
        if (skill.layer >= 2)
          this.addBuff(ally, fallen, BUFF.ATTACK_UP, { rounds: 2, bonus: { [ATTR.ATTACK_PCT]: 0.2 } });
        if (skill.layer >= 3) this.owedBlows.push(fallen);
      });
      return true;
    }
    return false;
  }
}

const describe = ({ uid, id, rounds, stacks, amount }: Buff) => [uid, id, rounds, stacks, amount];

// What heart skills do, by the column `FightRule`.
import { FIGHT_EVENT } from '#src/game/features/battle/FightConst';
import type { RoleHeartSkill } from '#src/gen/fields';
import { ATTR } from '../attributes';
import { type Bonus, STAT } from './buffs';
import type { Combatant } from './Combatant';
import type { Field } from './Field';
import type { Skill } from './skills';

interface Situation {
  field: Field;
  /** Who benefits. */
  hero: Combatant;
  foe?: Combatant | undefined;
  power: number;
  extra: number;
}

const OPENING_ROUNDS = 3;
/** With so many factions a mixed company has its whole bonus. */
const MOST_FACTIONS = 5;

export const HEARTS: Readonly<Record<string, (now: Situation) => Bonus>> = {
  tough: ({ power }) => ({ [STAT.DAMAGE_REDUCTION]: power }),
  mender: ({ power }) => ({ [STAT.HEALING_DONE]: power, [STAT.HEALING_TAKEN]: power }),
  headStart: ({ field, power }) => ({ [STAT.SPEED_PCT]: field.round <= OPENING_ROUNDS ? power : 0 }),
  wellFed: ({ hero, power }) => ({ [ATTR.ATTACK_PCT]: hero.health > 0.5 ? power : 0 }),
  finisher: ({ foe, power }) => ({ [STAT.DAMAGE_DONE]: foe && foe.health < 0.5 ? power : 0 }),
  elusive: ({ power }) => ({ [ATTR.DODGE]: power }),
  steady: ({ power }) => ({ [ATTR.DEFENCE_Pct]: power }),
  venomous: ({ power }) => ({ [STAT.LINGERING_DAMAGE]: power }),
  firstRound: ({ field, power }) => ({ [STAT.SPEED_PCT]: field.round <= 1 ? power : 0 }),
  deepBreath: ({ power }) => ({ [STAT.FORCE_PCT]: power }),
  vengeful: ({ power }) => ({ [ATTR.COUNTERATTACK]: power }),
  lastStanding({ field, hero, power }) {
    const bonus = field.teamOf(hero).some(ally => ally.isDead) ? power : 0;
    return { [ATTR.ATTACK_PCT]: bonus, [ATTR.DEFENCE_Pct]: bonus };
  },
  mixedCompany({ field, hero, power }) {
    const factions = new Set(field.teamOf(hero).map(ally => ally.role.FactionID)).size;
    return { [ATTR.ATTACK_PCT]: power * Math.min(1, factions / MOST_FACTIONS) };
  },
  attackUp: ({ power, extra }) => ({ [ATTR.ATTACK_PCT]: power, [ATTR.CRIT]: extra }),
  defenceUp: ({ power, extra }) => ({ [ATTR.DEFENCE_Pct]: power, [STAT.DAMAGE_REDUCTION]: extra }),
  speedUp: ({ power, extra }) => ({ [STAT.SPEED_PCT]: power, [ATTR.DODGE]: extra }),
  /** The hit points themselves are in `Combatant.hpMax`. */
  lifeUp: ({ extra }) => ({ [STAT.HEALING_TAKEN]: extra }),
};

/** Puts the heart skill in force. The client shows all its events on the owner's card, so they tell of the owner only. */
export function awaken(field: Field, owner: Combatant, skill: Skill): RoleHeartSkill {
  const rule = HEARTS[skill.effect];
  if (!rule) throw new Error(`skill ${skill.id} has the unknown FightRule "${skill.effect}"`);
  // Those of the skill trees have a second figure instead of perks.
  const layer = skill.extra ? 1 : skill.layer;
  const passiveFor = (hero: Combatant) => (foe?: Combatant) => {
    const strength = (hero === owner ? 1 : 0.5) * (layer >= 4 && field.round <= OPENING_ROUNDS ? 2 : 1);
    return rule({ field, hero, foe, power: skill.power * strength, extra: skill.extra });
  };
  for (const hero of layer >= 3 ? field.alliesOf(owner) : [owner]) hero.passives.push(passiveFor(hero));

  const { fightEvents } = field.record(owner, () => {
    for (const [id, share] of Object.entries(passiveFor(owner)()))
      if (share) field.emit(owner, FIGHT_EVENT.ATTRIBUTE_CHANGE, id, Math.round(share * 10_000), 0);
    // Wounds carried over from an earlier fight stay.
    if (owner.fighter.hp !== undefined || skill.effect !== 'lifeUp' || owner.hp === owner.hpMax) return;
    field.emit(owner, FIGHT_EVENT.ATTRIBUTE_CHANGE, ATTR.HP, owner.hpMax - owner.hp, owner.hpMax);
    owner.hp = owner.hpMax;
  });
  return { roleUId: owner.uid, skillId: skill.id, roleHeartEvents: fightEvents };
}

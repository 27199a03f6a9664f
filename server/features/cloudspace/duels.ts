// One hero against one monster. Both keep their wounds.
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { mcloudSpaceConst } from '#src/game/features/cloudspace/CloudSpaceConst';
import type { FightRoleInfo, SoMonster } from '#src/gen/fields';
import { ATTR, type AttrEntries, type Attrs } from '../../base/attributes';
import { STAT } from '../../base/fights/buffs';
import { Combatant } from '../../base/fights/Combatant';
import { challenge, type Fight } from '../../base/fights/fight';
import { lineupBonus } from '../../base/fights/lineupBonus';
import { type Fighter, missionSide, plainFighter, playerSide, type Side } from '../../base/fights/sides';
import { heroesOf, heroOf } from '../../base/heroes';
import type { Player } from '../../core/Player';
import { tables } from '../../core/Tables';
import { missionOf } from './floors';
import { cloud, type Foe, type Walker } from './run';

/**
 * Stages the fight of one walker against one foe and describes both to the client. Fighters are
 * built anew for each call from the player's heroes or the mission tables; what lasts between
 * calls is the share of life in `health`. `lifeOf` turns that share into hit points for display
 * and battle alike, and `duel` writes the remaining shares back. Rewards and kill counts are left
 * to the caller.
 */
const { BUFF_TYPE, GRID_STATE, MONSTER_STATE } = mcloudSpaceConst;
/** The middle of the front row. */
const PLACE = 2;

const fighterOf = (side: Side): Fighter => side.teams[0]![0]!;
/**
 * The fighter is passed as its own whole lineup, since it stands alone.
 */
const heroBonus = (fighter: Fighter): Attrs => lineupBonus(fighter, [fighter], FIGHT_TYPE.CLOUD);
const heroSide = (player: Player, { roleUId }: Walker): Side =>
  playerSide(player, [[{ pos: PLACE, hero: heroOf(player, roleUId) }]]);
const isOwned = (player: Player, { roleUId }: Walker): boolean => heroesOf(player).some(one => one.roleUId === roleUId);

/** A hero who has left the player counts as fallen. */
export const canFight = (player: Player, walker: Walker): boolean => walker.health > 0 && isOwned(player, walker);

function lifeOf(fighter: Fighter, health: number, bonus: AttrEntries = []): { hp: number; hpMax: number } {
  // Built only to read the full life that results from attributes and bonus.
  const { hpMax } = new Combatant(fighter, 1, fighter.roleUId, bonus);
  // Zero stays zero, while any other share gives at least one hit point: 0.45 of 1000 is 450, and
  // 0.0004 of 1000 is raised from 0 to 1.
  return { hp: health && Math.max(1, Math.round(health * hpMax)), hpMax };
}

export function walkerInfo(player: Player, walker: Walker): FightRoleInfo {
  // Stands in for a hero the player no longer owns, from whom only the kept ids are left.
  const start = { roleId: walker.roleId, level: 1, breakLv: tables.row('role', 'RoleID', walker.roleId).InitLayerID };
  const fighter = isOwned(player, walker)
    ? fighterOf(heroSide(player, walker))
    : plainFighter(walker.roleUId, PLACE, start);
  const { roleUId, roleId, level, breakLv, quality, pos } = fighter;
  // Goes through `canFight`, so a hero who has left shows 0 hit points whatever share is stored.
  const { hp, hpMax } = lifeOf(fighter, canFight(player, walker) ? walker.health : 0, heroBonus(fighter));
  return { roleUId, roleId, level, breakLv, quality, pos, side: 1, hp, hpMax };
}

/** What its cells hide is not told while it stands. */
export function foeInfo(foe: Foe): SoMonster {
  const fighter = fighterOf(missionSide(missionOf(foe).MissionID));
  const { hp, hpMax } = lifeOf(fighter, foe.health);
  return {
    id: foe.id,
    state: foe.health ? MONSTER_STATE.LIFE : MONSTER_STATE.DIE,
    gridList: foe.cells.map(cell => (cell.state === GRID_STATE.LOCK ? { ...cell, eventId: 0 } : cell)),
    isBoss: Number(foe.isBoss),
    monsterId: fighter.roleId,
    power: fighter.attrs.get(ATTR.FIGHT)!,
    lv: fighter.level,
    hp,
    hpMax,
  };
}

export function duel(player: Player, walker: Walker, foe: Foe): Fight {
  const missionId = missionOf(foe).MissionID;
  const [own, other] = [heroSide(player, walker), missionSide(missionId)];
  const [hero, monster] = [fighterOf(own), fighterOf(other)];
  const buff = (id: number) => cloud.of(player).buffs[id] ?? 0;
  // Buffs are hundredths of a percent: 400 turns an attack of 1000 into 1040. The crit buff is
  // added to the hero's own value, while life steal is set outright.
  hero.attrs
    .set(ATTR.ATTACK, (hero.attrs.get(ATTR.ATTACK) ?? 0) * (1 + buff(BUFF_TYPE.Att) / 10_000))
    .set(ATTR.CRIT, (hero.attrs.get(ATTR.CRIT) ?? 0) + buff(BUFF_TYPE.CritRate))
    .set(STAT.LIFE_STEAL, buff(BUFF_TYPE.AssimilateHpRate));
  // Wounds must be in place before `challenge`, or both would start with the life their sides were
  // built with.
  hero.hp = lifeOf(hero, walker.health, heroBonus(hero)).hp;
  monster.hp = lifeOf(monster, foe.health).hp;
  const fight = challenge(player, own, other, { type: FIGHT_TYPE.CLOUD, missionId });
  const { a, b } = fight.bouts[0]!;
  walker.health = a[0]!.health;
  // A monster that takes the hero down with it holds its cell with its last hit point.
  foe.health = fight.won ? 0 : Math.max(b[0]!.hp, 1) / b[0]!.hpMax;
  return fight;
}

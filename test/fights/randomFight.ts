import { ATTR } from '#server/base/attributes';
import { STAT } from '#server/base/fights/buffs';
import { type Fight, fight } from '#server/base/fights/fight';
import { plainFighter, type Side } from '#server/base/fights/sides';
import { PLACES } from '#server/base/lineups';
import { Random } from '#server/core/Random';
import { tables } from '#server/core/Tables';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';

const RARE_ATTRS = [ATTR.CRIT, ATTR.DODGE, ATTR.COUNTERATTACK, STAT.COMBO, STAT.BLOCK, STAT.CONTROL_RESISTANCE];

/**
 * A fight between sides drawn by the seed: any heroes, tree skills and techniques, and three bouts for every fifth
 * seed. The seeds 1 to 40 together use every hero, skill, buff and event. Needs the server's tables, as any test game has.
 */
export function randomFight(seed: number): Fight {
  const random = new Random({ seed });
  const level = random.pick([10, 65, 95, 125]);
  const treeSkills = tables.rows('skill_tree').map(row => row.SkillID);

  function fighter(uid: string, pos: number) {
    const { RoleID, InitLayerID, SeriesID } = random.pick(tables.rows('role'));
    const one = plainFighter(uid, pos, { roleId: RoleID, level, breakLv: InitLayerID });
    for (const skillId of random.shuffled(treeSkills).slice(0, 2))
      one.skills.push({ skillId, level: random.int(1, 25), breakLv: random.int(1, 5) });
    one.techniques = [random.pick(tables.rows('meridian_skill')).MeridianSkill];
    one.attrs.set(random.pick([...RARE_ATTRS, STAT.MASTERY + SeriesID]), 2500);
    if (random.chance(0.1)) one.hp = one.attrs.get(ATTR.HP)! / 2;
    return one;
  }

  function side(id: string): Side {
    const teams = Array.from({ length: seed % 5 ? 1 : 3 }, (_, team) =>
      random
        .shuffled(PLACES)
        .slice(0, random.int(3, PLACES.length))
        .map(pos => fighter(`${id}${team}_${pos}`, pos)),
    );
    return { id, name: id, teams, personal: {}, title: 0, camp: 0 };
  }

  return fight(side('a'), side('b'), { type: FIGHT_TYPE.NORMAL, seed });
}

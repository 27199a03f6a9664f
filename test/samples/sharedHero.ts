// A hero as a share link carries it. Also runs in the gallery's page.
import { cardOf } from '#server/base/cards';
import { biographyOf, heroesOf } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import type { LookPlayerRoleSC, SkillInfo } from '#src/gen/messages';

/** A weapon with star effects and a next form. */
export const suitPiece = () =>
  tables.rows('equipment').find(row => row.EffectSuit && row.EvolutionEquipID && row.EquipPosition === 1)!;

const NO_SKILL: SkillInfo = {
  skillId: 0,
  level: 0,
  pos: 0,
  isDefault: 0,
  upgradeExp: 0,
  breakLvl: 0,
  quality: 0,
  breakTime: 0,
  isBreak: 0,
  challengeTime: 0,
};

/**
 * The player's first hero with a weapon and clothes, jades in the slots 1, 2, 4 and 6, and a first skill tree whose
 * first two skills are learned and whose third is only unlocked.
 */
export function sharedHero(player: Player): LookPlayerRoleSC {
  const hero = heroesOf(player)[0]!;
  const { roleUId } = hero;
  const exquisiteList = [1, 2, 4, 6].map(pos => {
    const itemId = tables.rows('exquisite_config').find(row => row.ExquisiteType === pos)!.ExquisiteID;
    return { roleUId, uuid: `jade${pos}`, itemId, slv: 3, pos, fight: 240 };
  });
  const equipList = [suitPiece(), tables.rows('equipment').find(row => row.EquipPosition === 2)!].map(
    ({ EquipID }, i) => ({
      equipUId: `piece${i}`,
      equipId: EquipID,
      sLv: 5,
      exp: 0,
      star: i ? 0 : 3,
      fight: 1860,
      upStarRate: 0,
    }),
  );
  const skillTreeId = tables.row('role', 'RoleID', hero.roleId).SkillTree[0]!;
  const grids = tables.where('skill_tree', 'SkillTreeID', skillTreeId).slice(0, 3);
  const treeMap = Object.fromEntries(
    grids.map(({ SkillGrid, SkillID }, i) => [
      SkillGrid,
      i < 2 ? { ...NO_SKILL, skillId: SkillID, level: 5, breakLvl: 2 - i } : NO_SKILL,
    ]),
  );
  const tree = { skillTreeId, treePos: 2, useGride: grids[0]!.SkillGrid, emptyGrideList: [], treeMap };
  return {
    roleInfo: { ...hero, exquisiteList },
    playerInfo: cardOf(player),
    biography: biographyOf(player, hero),
    equipInfo: { roleUId, equipList, sLvReso: 0, starReso: 0 },
    roleSkillInfo: { roleUId, skillList: [], skillTreeList: [tree] },
    exquisiteList,
  } as LookPlayerRoleSC;
}

import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { PacketID } from '#src/game/net/PacketID';
import type { LvUpSkillCS, SkillDataSC } from '#src/gen/fields';
import type { Fight } from '../../base/fights/fight';
import { ADEPT, findHero, type Hero, heroesOf, heroOf, refreshHero, refreshHeroes } from '../../base/heroes';
import type { Feature } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import {
  beginBreak,
  canRise,
  completeBreak,
  devour,
  fightBreak,
  isMastered,
  levelUp,
  setSkillLevel,
  shortenBreak,
} from './training';
import {
  clearTrees,
  gridOf,
  levelRow,
  newSkill,
  openTreeIds,
  refundOf,
  type Skill,
  skillAttrs,
  skillData,
  skillInUse,
  skillsOf,
  storedTrees,
  studiedOf,
  studyCost,
  treeInfo,
  treesOf,
} from './trees';

/** Mastery that a won fight gives each skill in use. */
const FIGHT_MASTERY = 1;

/** By hero, how many trees the client knows of. */
const announced = new PlayerState('announcedTrees', () => ({ counts: {} as Record<string, number> }));

/** Answers a request about one studied skill, and pushes the hero's attributes if they have changed. */
function change(player: Player, asked: LvUpSkillCS, apply: (skill: Skill) => void): SkillDataSC {
  const studied = studiedOf(player, asked);
  const { level, breakLvl } = studied.skill;
  apply(studied.skill);
  if (studied.skill.level !== level || studied.skill.breakLvl !== breakLvl) refreshHero(player, studied.hero);
  return skillData(studied);
}

/** A skill whose mastery this fills is listed in the fight's result, as a preview of its next level. */
function learnFromFight(player: Player, { info, bouts }: Fight): void {
  const fighters = new Set(bouts.flatMap(bout => bout.a).map(one => one.fighter.roleUId));
  for (const hero of heroesOf(player).filter(one => fighters.has(one.roleUId)))
    for (const tree of storedTrees(player, hero)) {
      const skill = skillInUse(tree);
      if (!canRise(skill) || isMastered(skill)) continue;
      skill.upgradeExp += FIGHT_MASTERY;
      const row = tables.row('skill_tree', 'SkillGrid', tree.useGride);
      player.push(PacketID.WS_MSG_KNIGHT_SKILL_MASTERY, skillData({ hero, tree, row, skill }));
      if (!isMastered(skill)) continue;
      const { skillId, level, breakLvl } = skill;
      (info.skillUpList ??= []).push({ roleUId: hero.roleUId, skillId, oLv: level, nLv: level + 1, breakLvl });
    }
}

/** Studies the first grids of the hero's first tree, each up to its level. For veterans and tests. */
export function train(player: Player, hero: Hero, levels: readonly number[]): Skill[] {
  const [tree] = storedTrees(player, hero);
  if (!tree) return [];
  const grids = tables.where('skill_tree', 'SkillTreeID', tree.skillTreeId);
  return levels.map((level, i) => {
    const skill = (tree.treeMap[grids[i]!.SkillGrid] = newSkill(grids[i]!.SkillID));
    skill.breakLvl = levelRow({ ...skill, level }).BeforeLayer;
    setSkillLevel(skill, level);
    return skill;
  });
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_KNIGHT_SKILL_LIST_INFO]: (player, { roleUId }) => skillsOf(player, heroOf(player, roleUId)),

    [PacketID.WS_MSG_KNIGHT_SKILL_UNLOCK_TREE_GRID]: (player, asked) => {
      const { tree, row } = gridOf(player, asked);
      if (tree.treeMap[asked.gridId] || tree.emptyGrideList.includes(asked.gridId)) refuse('这一招已经解锁了');
      if (row.PreSkillGrid.some(id => (tree.treeMap[id]?.breakLvl ?? -1) < row.PreSkillLayer))
        refuse('前置功法还不到火候');
      tree.emptyGrideList.push(asked.gridId);
      return { ...asked, skillTreeId: tree.skillTreeId };
    },

    [PacketID.WS_MSG_KNIGHT_SKILL_STUDY]: (player, asked) => {
      const { hero, tree, row } = gridOf(player, asked);
      if (tree.treeMap[asked.gridId]) refuse('这一招已经学会了');
      if (!tree.emptyGrideList.includes(asked.gridId)) refuse('这一招还没解锁');
      if (hero.level < row.RoleLevel) refuse('侠客等级不足');
      player.spend(studyCost(row.SkillID));
      tree.emptyGrideList = tree.emptyGrideList.filter(id => id !== asked.gridId);
      const skill = (tree.treeMap[asked.gridId] = newSkill(row.SkillID));
      refreshHero(player, hero);
      return skillData({ hero, tree, row, skill });
    },

    [PacketID.WS_MSG_KNIGHT_SKILL_USE_TREE_SKILL]: (player, asked) => {
      const { tree } = studiedOf(player, asked);
      tree.useGride = asked.gridId;
      return { roleUId: asked.roleUId, skillTreeId: tree.skillTreeId, treePos: tree.treePos, useGride: tree.useGride };
    },

    [PacketID.WS_MSG_KNIGHT_SKILL_MASTERY]: (player, asked) =>
      change(player, asked, skill => devour(player, skill, asked.itemIdList)),
    [PacketID.WS_MSG_KNIGHT_SKILL_LEVEL_UP]: (player, asked) => change(player, asked, skill => levelUp(player, skill)),
    [PacketID.WS_MSG_KNIGHT_SKILL_BREAK]: (player, asked) =>
      change(player, asked, skill => beginBreak(player, skill, asked.itemIdList)),
    [PacketID.WS_MSG_KNIGHT_SKILL_USER_ITEM]: (player, asked) =>
      change(player, asked, skill => shortenBreak(player, skill, asked.itemId)),
    [PacketID.WS_MSG_KNIGHT_SKILL_BREAK_DONE]: (player, asked) =>
      change(player, asked, skill => completeBreak(player, skill)),

    /** The attributes are pushed quietly: a rise shown before the fight would give its end away. */
    [PacketID.WS_MSG_KNIGHT_SKILL_BREAK_FIGHT]: (player, asked) => {
      const studied = studiedOf(player, asked);
      const fightResult = fightBreak(player, studied, asked.itemIdList);
      refreshHeroes(player);
      return { ...skillData(studied), fightResult };
    },
  },

  heroDetails: (player, hero) => ({ skillInfo: skillsOf(player, hero) }),
  heroShare: { source: 'SKILL', of: skillAttrs },
  skillReset: { refund: refundOf, clear: clearTrees },

  armFighter(player, hero, fighter) {
    for (const { skillId, level, breakLvl } of treesOf(player, hero).map(skillInUse))
      fighter.skills.push({ skillId, level, breakLv: breakLvl });
  },

  on: {
    fought(player, { type, fight }) {
      if (fight.won && type !== FIGHT_TYPE.KNIGHT_SKILL_BREAK) learnFromFight(player, fight);
    },
  },

  /**
   * Pushes the skill trees that a hero's higher stage has opened. Those of a new hero come with the hero's details.
   * The attributes that a tree adds are not pushed here, since the reply to the breakthrough has them. With a second push
   * the client would take the new attributes for the old ones, and the screen that compares the two would show no gain.
   */
  afterRequest(player) {
    const { counts } = announced.of(player);
    for (const hero of heroesOf(player)) {
      const { roleUId } = hero;
      const open = openTreeIds(hero).length;
      const known = counts[roleUId] ?? open;
      counts[roleUId] = open;
      if (open <= known) continue;
      for (const tree of treesOf(player, hero).slice(known))
        player.push(PacketID.WS_MSG_KNIGHT_SKILL_GOT_TREE, { roleUId, skillTree: treeInfo(tree) });
    }
  },

  /** A skill before each kind of break; the timed one has run out. */
  veteran(player) {
    const [, timed] = train(player, findHero(player, ADEPT)!, [15, 10, 5]);
    timed!.breakTime = player.game.clock.now();
  },
};

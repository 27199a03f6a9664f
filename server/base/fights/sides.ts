// Who fights: the line-ups of players, bots and mission rows, in one form.
import type { EquipRecord, SkillRecord } from '#src/gen/fields';
import type { Player } from '../../core/Player';
import { tables } from '../../core/Tables';
import { ATTR, type Attrs, attrsFrom, attrsOfGrowth, type Growth, qualityOf } from '../attributes';
import { cardOf } from '../cards';
import { attrsOf, type Hero } from '../heroes';
import { type AssistantPlace, PLACES, type Team } from '../lineups';
import { innateLayer } from './skills';
import { powerInFight } from './strength';

export interface Fighter extends Growth {
  /** A player's hero keeps its own id. */
  roleUId: string;
  quality: number;
  pos: number;
  attrs: Attrs;
  /** At the start of the bout; full where left out. At 0 the hero takes no part. */
  hp?: number;
  /** The plain blow first. `breakLv` is the skill's layer. */
  skills: SkillRecord[];
  /** Acupressure: ids of `meridian_skill`. */
  techniques: number[];
  equipment: EquipRecord[];
}

/** Made anew for each fight, so a mode may change it freely: wounds, bonuses, a boss's hit points. */
export interface Side {
  id: string;
  name: string;
  /** Each team fights one bout. */
  teams: Fighter[][];
  personal: Record<number, number>;
  title: number;
  camp: number;
  /** Of foes: the hero id of their leader. */
  monId?: number;
}

declare module '../../core/Feature' {
  interface Feature {
    /** Completes a player's hero as a fighter: the moves of its skill trees, techniques, equipment. Attributes come from `heroShare`. */
    armFighter?(player: Player, hero: Hero, fighter: Fighter): void;
  }
}

const SCALED = [ATTR.HP, ATTR.ATTACK, ATTR.DEFENCE, ATTR.FORCE];

/** With the skills of the hero's row, at level 1. */
export function plainFighter(roleUId: string, pos: number, growth: Growth, attrs = attrsOfGrowth(growth)): Fighter {
  const { roleId, level, breakLv, potential } = growth;
  const row = tables.row('skill_role', 'ConfigID', tables.row('role', 'RoleID', roleId).SkillConfigID);
  const skills = [row.SkillID1, row.SkillID2, row.SkillID3]
    .filter(Boolean)
    .map(skillId => ({ skillId, level: 1, breakLv: innateLayer(skillId, level) }));
  return {
    roleUId,
    roleId,
    level,
    breakLv,
    potential,
    quality: qualityOf(breakLv),
    pos,
    attrs,
    skills,
    techniques: [],
    equipment: [],
  };
}

/** Of a player or a bot; `teamsOf` gives the teams of a saved line-up. */
export function playerSide(player: Player, teams: readonly Team[]): Side {
  const arm = ({ pos, hero }: Team[number]): Fighter => {
    const fighter = plainFighter(hero.roleUId, pos, hero, attrsOf(player, hero));
    for (const feature of player.game.features) feature.armFighter?.(player, hero, fighter);
    return fighter;
  };
  const { name, personal, title, camp } = cardOf(player);
  return { id: player.id, name, personal, title, camp, teams: teams.map(team => team.map(arm)) };
}

/** Bears the name of its leader, the first of the highest level: statistics cut names to a few letters. */
export function missionSide(missionId: number): Side {
  const teams = tables.row('mission', 'MissionID', missionId).EnemyConfigID.map(foeTeam);
  const monId = teams[0]!.toSorted((a, b) => b.level - a.level)[0]!.roleId;
  const name = tables.row('role', 'RoleID', monId).RoleName;
  return { id: String(missionId), name, personal: {}, title: 0, camp: 0, monId, teams };
}

/** One row of the monster tables, as strong as players' teams of the fight power that the row shows. */
export function foeTeam(configId: number): Fighter[] {
  const row = foeRow(configId);
  const team = PLACES.flatMap(pos => {
    const [roleId, level] = [row[`Position${pos}`], row[`Level${pos}`]];
    if (!roleId || !level) return [];
    return plainFighter(`foe_${configId}_${pos}`, pos, {
      roleId,
      level,
      breakLv: row[`Promote${pos}`] || firstStage(roleId),
    });
  });
  const scale = (ids: readonly number[], by: number) => {
    for (const { attrs } of team) for (const id of ids) attrs.set(id, Math.round(attrs.get(id)! * by));
  };
  scale(SCALED, row.FightPower / powerInFight(team));
  scale([ATTR.FIGHT], row.FightPower / team.reduce((sum, { attrs }) => sum + attrs.get(ATTR.FIGHT)!, 0));
  return team;
}

/**
 * Adds the helpers that a mission lends where the player put them. If the player put none, as in a fight without the
 * editor, each takes the place of its slot, instead of whoever stands there.
 */
export function addAssistants(side: Side, missionId: number, chosen: readonly AssistantPlace[][] = []): void {
  const lent = tables
    .row('mission', 'MissionID', missionId)
    .EnemyConfigID.map(id => assistants(foeRow(id).AssistConfig));
  const placed = chosen.map(team =>
    team.flatMap(({ pos, slot }) => {
      const helper = lent.flat().find(one => one.pos === slot);
      return helper ? { ...helper, pos } : [];
    }),
  );
  (placed.flat().length ? placed : lent).forEach((helpers, i) => {
    const own = side.teams[i] ?? [];
    side.teams[i] = [...own.filter(({ pos }) => !helpers.some(helper => helper.pos === pos)), ...helpers];
  });
}

function assistants(configId: number): Fighter[] {
  if (!configId) return [];
  const row = tables.row('assistant_config', 'ConfigID', configId);
  return PLACES.flatMap(pos => {
    const roleId = row[`Assistant${pos}`];
    if (!roleId) return [];
    const growth = { roleId, level: row[`Level${pos}`], breakLv: firstStage(roleId) };
    const attrs = attrsOfGrowth(growth, [attrsFrom(row[`ExtraProp${pos}`])]);
    const fighter = plainFighter(`helper_${configId}_${pos}`, pos, growth, attrs);
    const listed = row[`SkillLv${pos}`].map(([skillId, level]) => ({ skillId, level, breakLv: 1 }));
    return { ...fighter, skills: [...fighter.skills.slice(0, 1), ...listed] };
  });
}

const foeRow = (configId: number) =>
  tables.row(tables.byMenu('monster_menu', 'monster_base', configId), 'ConfigID', configId);

const firstStage = (roleId: number): number => tables.row('role', 'RoleID', roleId).InitLayerID;

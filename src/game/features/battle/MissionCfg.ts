/*
 * Answers from the configuration tables who fights in a mission: the enemy teams, the helpers and
 * the bosses. A mission row lists enemy ids, and each id leads to an enemy row whose numbered
 * columns hold one place each. The lookups go through `getMissionCfg` and `getEnmeyConfig`, and
 * rows that are missing are passed over instead of raising an error.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Id, type Row } from '#src/game/config/GameCfg';
import type { Pairs } from '#src/game/config/ItemNum';
import { tableByMenu } from '#src/game/config/tableByMenu';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { FightTeamsInfo, TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import { mbattleConst } from './BattleConst';

type Enemy = Row<'monster_base'>;

/** A hero who helps in a fight without being the player's. */
export interface Assistant {
  pos: number;
  roleId: number;
  level: number;
  skills: Pairs;
  extraProps: Pairs;
}

/** Fights: who waits there, and who helps. */
@fConfig
@fClass('MissionCfg')
export class MissionCfg extends GameCfg {
  static getMissionCfg = this.by('mission', 'MissionID');

  /** One team of foes; the id says in which table it stands. */
  static getEnmeyConfig(configId: Id): Enemy | null {
    return this.getCfgByNameAndKey(
      tableByMenu('monster_menu', 'monster_base', configId) as 'monster_base',
      'ConfigID',
      configId,
    );
  }

  /**
   * Null means that the mission is unknown; a known mission whose enemies have no rows gives empty
   * lists.
   */
  static getMissionFormation(missionId: Id): FightTeamsInfo | null {
    const mission = this.getMissionCfg(missionId);
    if (!mission) return null;
    const formation: FightTeamsInfo = { teamIdxList: [], teams: [] };
    mission.EnemyConfigID.forEach((configId, i) => {
      const enemy = this.getEnmeyConfig(configId);
      if (!enemy) return;
      // This is the index in the mission's own list, not in `teams`: if the second of three
      // enemies has no row, `teamIdxList` is [0, 2] while `teams` has two entries.
      formation.teamIdxList.push(i);
      formation.teams.push({
        power: enemy.FightPower,
        infos: places(mbattleConst.ROLE_NUM_MAX).flatMap(pos => foeAt(enemy, pos) ?? []),
      });
    });
    return formation;
  }

  /**
   * The helpers of all teams come in one flat list, so a `pos` can occur more than once when
   * several teams have helpers.
   */
  static getAssistantCfg(missionId: Id): Assistant[] {
    const teams = this.getMissionCfg(missionId)?.EnemyConfigID.map(id => this.getEnmeyConfig(id)?.AssistConfig) ?? [];
    return teams.flatMap(id => {
      const helpers = id && this.getCfgByNameAndKey('assistant_config', 'ConfigID', id);
      if (!helpers) return [];
      return places(mbattleConst.CONFIG_ASSIST_NUM_MAX).flatMap(pos => {
        const roleId = helpers[`Assistant${pos}`];
        return roleId
          ? {
              pos,
              roleId,
              level: helpers[`Level${pos}`],
              skills: helpers[`SkillLv${pos}`],
              extraProps: helpers[`ExtraProp${pos}`],
            }
          : [];
      });
    });
  }

  /**
   * `teamIndex` counts in `EnemyConfigID`. A `BossLocation` of [2, 5] or "2,5" becomes the texts
   * "2" and "5", so place 5 matches and place 3 does not. A missing row turns into the text
   * "undefined", which matches no place.
   */
  static checkEnemyIsBossByPos(missionId: Id, teamIndex: number, pos: number): boolean {
    const configId = this.getMissionCfg(missionId)?.EnemyConfigID[teamIndex];
    // A list in some tables, its text in others.
    return (
      configId !== undefined && String(this.getEnmeyConfig(configId)?.BossLocation).split(',').includes(String(pos))
    );
  }
}

type Place = 1 | 2 | 3 | 4 | 5 | 6 | 7;
/**
 * Counts from 1 as the columns do. The cast hides a count above 7, for which `Place` has no
 * column.
 */
const places = (count: number): Place[] => Array.from({ length: count }, (_, i) => (i + 1) as Place);

function foeAt(enemy: Enemy, pos: Place): TeamPosInfo | null {
  const roleId = enemy[`Position${pos}`];
  const level = enemy[`Level${pos}`];
  if (!roleId || !level) return null;
  // A promotion of 0 falls back to the hero's initial layer, and the result also decides the
  // quality below.
  const breakLv = enemy[`Promote${pos}`] || (RoleCfg.getRoleCfg(roleId)?.InitLayerID ?? 0);
  return {
    pos,
    roleId,
    roleUId: 0,
    breakLv,
    potential: 0,
    level,
    quality: KnightStageCfg.getKnightStageCfg(breakLv)?.Quality ?? 0,
  };
}

/*
 * Names the guild tables and the column by which each is looked up. A lookup made by `by` gives
 * one row when called with a key, and the whole index when called without one. getBuildingStep
 * builds on those indexes to find what a building needs at a level, whichever table holds it.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { JSON_Junto } from '#src/game/config/JsonCfg';
import { type BuildingStep, buildingStep } from './buildingStep';

/** Guilds: their buildings and ranks, their bounties and red packets. */
@fConfig
@fClass('JuntoCfg')
export class JuntoCfg extends GameCfg {
  static override preloadCfg = [JSON_Junto];

  static getJuntoIconCfgById = this.by('club_badge', 'Id');
  static getJuntoIconCfgArray = this.rows('club_badge');
  static getJuntoCfgByLevel = this.by('club_upgrade', 'Level');
  static getGoldHouseCfgByLevel = this.by('clubcoffers_upgrade', 'Level');
  static getStoreCfgByLevel = this.by('clubstore_upgrade', 'Level');
  static getStoreJuntoCfg = this.rows('clubstore_upgrade');
  static getPosCfgById = this.by('club_post', 'Id');
  static getBuidCfgById = this.by('club_build', 'BuildId');
  static getLogCfgById = this.by('club_log', 'LogId');
  /**
   * The same table is indexed twice, here by the kind of text and below by the id of a single
   * text.
   */
  static getTextCfgByType = this.by('club_text', 'Type');
  static getTextById = this.by('club_text', 'TextId');

  static getOfferBaseInfoByKey = this.by('task_base', 'PacketParam');
  static getOfferRewardInfoByTaskId = this.by('task_info', 'TaskID');
  /** By the level of the guild's board, and of the player's own. */
  static getOfferRewardGuildByTaskId = this.by('task_guild_list', 'GuildListlev');
  static getOfferRewardPersonalByPersonalListlev = this.by('task_personal_list', 'PersonalListlev');
  static getOfferRewardPrivilegeByPrivilegeId = this.by('task_level_privilege', 'PrivilegeID');
  static getOfferRewardByLayerId = this.by('task_assist_reward', 'LayerID');

  static getRedPacketQuotaCfg = this.by('red_packet_quota', 'RichLv');

  /** None above the building's last level. */
  static getBuildingStep(buildingId: number, level: number): BuildingStep | null {
    // Whole indexes are asked, because a lookup by key reports a missing row as a fault.
    return buildingStep(buildingId, {
      // Each entry is a function, so a table is read only when buildingStep calls for it. The
      // optional access covers an index that is not there, and a level without a row gives
      // undefined.
      hall: () => this.getJuntoCfgByLevel()?.[level],
      coffers: () => this.getGoldHouseCfgByLevel()?.[level],
      store: () => this.getStoreCfgByLevel()?.[level],
      board: () => this.getOfferRewardGuild()?.[level],
    });
  }

  /**
   * No level is passed, so this returns the whole index keyed by GuildListlev, from which the
   * caller picks the row.
   */
  static getOfferRewardGuild() {
    return this.getOfferRewardGuildByTaskId();
  }

  static getOfferRewardPersonal() {
    return this.getOfferRewardPersonalByPersonalListlev();
  }

  static getRedPacketBaseCfg() {
    return this.getCfgByNameAndKey('red_packet_base', 'PacketParam');
  }
}

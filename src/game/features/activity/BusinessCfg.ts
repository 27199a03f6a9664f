/*
 * Names the business table for preloading and builds a lookup of its first-charge rows by their
 * FRID.
 */
import { fClass, fConfig } from '#src/framework';
import { JSON_Business } from '#src/game/config/JsonCfg';
import { ActivityCfg } from './ActivityCfg';

/** The tiers of the first-charge offer. */
@fConfig
@fClass('BusinessCfg')
export class BusinessCfg extends ActivityCfg {
  static override preloadCfg = [JSON_Business];

  static getFirstChargeCfg = this.by('firstrecharge_config', 'FRID');
}

import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Meridians } from '#src/game/config/JsonCfg';

/** Meridians, their acupoints, and the acupressure techniques that they teach. */
@fConfig
@fClass('KnightMeridiansCfg')
export class KnightMeridiansCfg extends GameCfg {
  static override preloadCfg = [Json_Meridians];

  static getMeridiansSkillCfgBySkillId = this.by('meridian_skill', 'MeridianSkill');
  static getAcupointCfgByAcupointId = this.by('meridian_acupoint', 'MeridianAcupoint');
}

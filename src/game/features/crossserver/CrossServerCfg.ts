import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_CrossServer } from '#src/game/config/JsonCfg';

@fConfig
@fClass('CrossServerCfg')
export class CrossServerCfg extends GameCfg {
  static override preloadCfg = [Json_CrossServer];

  /** What opens when servers meet. */
  static getCrossServerUnlockCfgById = this.by('cross_serverunlock', 'Id');
}

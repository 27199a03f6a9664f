import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { Json_CrossServer } from '#src/game/config/JsonCfg';

@fConfig
@fClass('CrossServerCfg')
export class CrossServerCfg extends GameCfg {
  static override preloadCfg = [Json_CrossServer];

  static getCrossServerCfgByStage = this.by('cross_serveractivity', 'Id');
  /** What opens when servers meet. */
  static getCrossServerUnlockCfgById = this.by('cross_serverunlock', 'Id');
  /** What a hand-in can yield, with the chances. */
  static getHandInShowCfg = this.by('handin_show', 'HandInReward');

  /** The name comes from a stage's `RankReward`. */
  static getCrossServerRankRewardCfgByName(name: string): readonly Row<'crossrank1'>[] {
    return this.getCfgSrc(name as 'crossrank1') ?? [];
  }
}

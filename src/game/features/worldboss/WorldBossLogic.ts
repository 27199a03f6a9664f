import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { AttackLootTargetSC, AttackWorldBossSC } from '#src/gen/messages';

/** The world boss. The replies of the last fights are kept for the result screens. */
@fSingle
@fClass('WorldBossLogic')
export class WorldBossLogic extends FSingleBase {
  private battleInfo: AttackWorldBossSC | null = null;
  private snatchBattleInfo: AttackLootTargetSC | null = null;

  static override get instance(): WorldBossLogic {
    return this.single();
  }

  setWorldBossBattleInfo(info: AttackWorldBossSC): void {
    this.battleInfo = info;
  }
  getWorldBossBattleInfo(): AttackWorldBossSC | null {
    return this.battleInfo;
  }

  setWorldBossSnatchBattleInfo(info: AttackLootTargetSC): void {
    this.snatchBattleInfo = info;
  }
  getWorldBossSnatchBattleInfo(): AttackLootTargetSC | null {
    return this.snatchBattleInfo;
  }
}

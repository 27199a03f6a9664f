import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { ChallengeSweepSC, HeroChallengeData, HeroChallengeInfoSC, PickStageRwSC } from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { KnightTrialCfg } from './KnightTrialCfg';
import { mknightTrialUtil } from './KnightTrialUtil';
import { mknightTrialEvent } from './KnightTrialEvent';

/** Trials against great heroes. Only those that are open have a record. */
@fSingle
@fClass('KnightTrialLogic')
export class KnightTrialLogic extends FSingleBase {
  private readonly bosses = new Map<number, HeroChallengeData>();

  static override get instance(): KnightTrialLogic {
    return this.single();
  }

  setBossInfo({ challengeList }: HeroChallengeInfoSC): void {
    for (const boss of challengeList) this.bosses.set(boss.challengeId, boss);
    this.dispatchEventWith(mknightTrialEvent.GET_INFO);
  }

  setSweep({ challengeId, sweepNum }: ChallengeSweepSC): void {
    const boss = this.bosses.get(challengeId);
    if (boss) boss.sweepNum = sweepNum;
    this.dispatchEventWith(mknightTrialEvent.SWEEP);
  }

  setStageReward({ challengeId, stagePicked }: PickStageRwSC): void {
    const boss = this.bosses.get(challengeId);
    if (boss) boss.stagePicked = [...boss.stagePicked, ...stagePicked];
    this.dispatchEventWith(mknightTrialEvent.STAGE_REWARD);
  }

  hasFreeWipeOutNum(trialId: number): boolean {
    const boss = this.bosses.get(trialId);
    return !!boss && boss.num >= 1 && (KnightTrialCfg.getGlobalBossCfg(trialId)?.FreeNum ?? 0) > boss.sweepNum;
  }

  /** The first reached tier whose reward waits. */
  getKnightTrialStageReward(trialId: number): Row<'herochallenge_boss1'> | undefined {
    const boss = this.bosses.get(trialId);
    const isDue = ({ KeyRewardID, ChallengeNumber: tier }: Row<'herochallenge_boss1'>) =>
      KeyRewardID > 0 && tier <= boss!.num && !boss!.stagePicked.includes(tier);
    return boss && KnightTrialCfg.getBossAllTierCfg(trialId).find(isDue);
  }

  showRedByTrialId(trialId: number): boolean {
    const board = mknightTrialUtil.TRIALID_2_RANKID[trialId];
    const onBoard = board !== undefined && RankLogic.instance.getRankHasRed(board);
    return onBoard || this.hasFreeWipeOutNum(trialId) || !!this.getKnightTrialStageReward(trialId);
  }
  checkAllTrialRed(): boolean {
    return [...this.bosses.keys()].some(id => this.showRedByTrialId(id));
  }
}

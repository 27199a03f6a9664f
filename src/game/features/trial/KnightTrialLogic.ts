/*
 * Holds what the server has reported about the trials and answers the screens' questions from it
 * together with the config. The reply handlers store or patch state first and then dispatch an
 * event on this singleton, so listeners read current values; the stage-reward handler leaves the
 * dispatch to its caller. Passed tiers, sweeps left, due rewards and red dots are worked out on
 * demand. Fight and sweep replies patch records that an earlier info reply created.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { AutoNextChoices } from '#src/game/features/tower/AutoNextChoices';
import type {
  ChallengeRecordListSC,
  ChallengeSC,
  ChallengeStageRecordSC,
  ChallengeSweepSC,
  HeroChallengeData,
  HeroChallengeInfoSC,
} from '#src/gen/messages';
import { KnightTrialCfg, type TierRow } from './KnightTrialCfg';
import { mknightTrialEvent } from './KnightTrialEvent';
import { mknightTrialUtil } from './KnightTrialUtil';

/** The five trial bosses. Only those that are unlocked have a record. */
@fSingle
@fClass('KnightTrialLogic')
export class KnightTrialLogic extends FSingleBase {
  private readonly bosses = new Map<number, HeroChallengeData>();
  /** For each boss, the clear records of the tier that was asked for last. */
  private readonly records = new Map<number, ChallengeRecordListSC>();
  private readonly autoNext = new AutoNextChoices();

  constructor() {
    super();
    // Reads the trial ids from KnightTrialCfg, so the config has to be loaded before the singleton
    // is built; otherwise the id list is empty.
    this.initAutoNext();
  }

  static override get instance(): KnightTrialLogic {
    return this.single();
  }

  // ---- replies ----

  setBossInfo({ challengeList }: HeroChallengeInfoSC): void {
    // Merges by id: a boss absent from the reply keeps its earlier record.
    for (const boss of challengeList) this.bosses.set(boss.challengeId, boss);
    this.dispatchEventWith(mknightTrialEvent.GET_INFO);
  }

  setBossFight(reply: ChallengeSC): void {
    // The record is changed in place; for a boss without one nothing is stored, yet the event
    // still goes out.
    const boss = this.bosses.get(reply.challengeId);
    if (boss) boss.num = reply.num;
    this.dispatchEventWith(mknightTrialEvent.FIGHT, reply);
  }

  setBossSweep(reply: ChallengeSweepSC): void {
    const boss = this.bosses.get(reply.challengeId);
    if (boss) boss.sweepNum = reply.sweepNum;
    this.dispatchEventWith(mknightTrialEvent.SWEEP, reply);
  }

  setBossRecordInfo(reply: ChallengeRecordListSC): void {
    this.records.set(reply.challengeId, reply);
    this.dispatchEventWith(mknightTrialEvent.RECORD_INFO, reply);
  }

  setBossRecordIdInfo(reply: ChallengeStageRecordSC): void {
    this.dispatchEventWith(mknightTrialEvent.RECORD_DETAIL_INFO, reply);
  }

  setKnightTrialStageReward(id: number, tiers: readonly number[]): void {
    const boss = this.bosses.get(id);
    // Appends, so tiers taken earlier stay marked; a tier listed twice does not disturb the
    // includes check.
    if (boss) boss.stagePicked = [...boss.stagePicked, ...tiers];
  }

  // ---- tiers ----

  isBossUnlock(id: number): boolean {
    return this.bosses.has(id);
  }
  getBossInfo(id: number): HeroChallengeData | undefined {
    return this.bosses.get(id);
  }
  /** The highest tier passed. */
  getPassedTier(id: number): number {
    return this.bosses.get(id)?.num ?? 0;
  }
  getBossRecord(id: number, tier: number): ChallengeRecordListSC | undefined {
    // A list kept for tier 7 is not handed out when tier 8 is asked for; the caller gets undefined
    // until the reply for 8 arrives.
    const list = this.records.get(id);
    return list?.num === tier ? list : undefined;
  }

  /** Whether the tier's own unlock rule holds; toasts its conditions if not. */
  tipTrialTierNumUnlock(id: number, tier: number): boolean {
    const row = KnightTrialCfg.getBossTierCfg(id, tier);
    return !!row && UnlockLogic.instance.isUnlockByCfg(row, true);
  }

  // ---- sweeps ----

  /** Below 0 once bought sweeps were used. */
  getFreeWipeLeft(id: number): number {
    // With FreeNum 2 and sweepNum 3 this is 2 - 3 = -1, meaning one bought sweep is used up.
    return (KnightTrialCfg.getGlobalBossCfg(id)?.FreeNum ?? 0) - (this.bosses.get(id)?.sweepNum ?? 0);
  }
  hasFreeWipeOutNum(id: number): boolean {
    return this.getFreeWipeLeft(id) > 0 && this.getPassedTier(id) >= 1;
  }
  getBuyWipeLeft(id: number): number {
    // Only a negative free balance counts against the bought ones: with PayNum 5 and -1 left it is
    // 5 - 1 = 4, and with 1 free left it stays 5.
    return (KnightTrialCfg.getGlobalBossCfg(id)?.PayNum ?? 0) + Math.min(this.getFreeWipeLeft(id), 0);
  }
  hasBuyWipeOutNum(id: number): boolean {
    return this.getBuyWipeLeft(id) > 0;
  }

  // ---- stage rewards ----

  getAllStageRewardCfg(id: number): TierRow[] {
    return KnightTrialCfg.getBossAllTierCfg(id)?.filter(row => row.KeyRewardID > 0) ?? [];
  }

  /** The first tier whose stage reward can be taken. */
  getKnightTrialStageReward(id: number): TierRow | undefined {
    const boss = this.bosses.get(id);
    if (!boss) return undefined;
    // The search stops at the first match in table order, so the rows have to run by ascending
    // tier for the lowest due one to win.
    return this.getAllStageRewardCfg(id).find(
      ({ ChallengeNumber: tier }) => tier <= boss.num && !boss.stagePicked.includes(tier),
    );
  }

  getNextStageRewardCfg(id: number): TierRow | undefined {
    return this.getAllStageRewardCfg(id).find(row => row.ChallengeNumber > this.getPassedTier(id));
  }

  // ---- red dots ----

  hasAllProRewCanGet(id: number): boolean {
    const board = mknightTrialUtil.TRIALID_2_RANKID[id];
    // A trial id without a leaderboard shows no dot, and RankLogic is not asked.
    return board !== undefined && RankLogic.instance.getRankHasRed(board);
  }
  showRedByTrialId(id: number): boolean {
    return this.hasAllProRewCanGet(id) || this.hasFreeWipeOutNum(id) || !!this.getKnightTrialStageReward(id);
  }
  checkAllTrialRed(): boolean {
    return [...this.bosses.keys()].some(id => this.showRedByTrialId(id));
  }

  // ---- auto-next ----

  initAutoNext(): void {
    this.autoNext.restore(KnightTrialCfg.getTrailIdList());
  }
  autoNextChange(id: number, on: boolean): void {
    this.autoNext.set(id, on);
  }
  isAutoNext(id: number): boolean {
    return this.autoNext.isOn(id);
  }
}

// The five trial bosses: tiers, sweeps, stage rewards, clear records.
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { ALL_STAGES, mknightTrialConst } from '#src/game/features/trial/KnightTrialConst';
import { mknightTrialUtil } from '#src/game/features/trial/KnightTrialUtil';
import { PacketID } from '#src/game/net/PacketID';
import { reportScore } from '../base/boards';
import { clearDetail, clearRecords, noteClear, type Stage } from '../base/fights/clearRecords';
import { challengeMission } from '../base/fights/fight';
import { saveTeams, strongestTeams } from '../base/lineups';
import type { Feature } from '../core/Feature';
import { rewardGoods, rollReward, toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { countDeed, isReached, PROGRESS } from '../core/progress';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';

type Boss = Row<'herochallenge_global'>;

interface Trial {
  /** The highest tier passed. */
  num: number;
  /** Today's. */
  sweepNum: number;
  /**
   * Tiers whose stage reward was taken. It is not cleared on a new day, so each can be claimed
   * once.
   */
  stagePicked: number[];
}

const { TRIALID_2_RANKID } = mknightTrialUtil;
const trials = new PlayerState('trial', () => ({ bosses: {} as Record<number, Trial> }));

/**
 * The record is made on first use and returned itself, not as a copy. The handlers below rely on
 * this when they change it or read it again after `reachTier`.
 */
export const trialOf = (player: Player, id: number): Trial =>
  (trials.of(player).bosses[id] ??= { num: 0, sweepNum: 0, stagePicked: [] });

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_KNIGHTTRIAL_INFO]: bossList,

    [PacketID.WS_MSG_KNIGHTTRIAL_FIGHT]: (player, { challengeId }) => {
      const boss = unlockedBoss(player, challengeId);
      const trial = trialOf(player, challengeId);
      if (trial.num >= boss.MaxTower) refuse('已经到顶了');
      // The tier has conditions of its own besides those of the boss. `tierRow` also refuses a
      // tier that has no row.
      if (!isUnlocked(player, tierRow(boss, trial.num + 1))) refuse('这一阶还没有开放');
      // Fixed before the fight, while `num` is still the old tier. Worked out after a win, it
      // would point one tier too far.
      const stage = stageOf(boss, trial.num + 1);
      const fight = challengeMission(player, stage.type, stage.missionId, challengeId);
      if (fight.won) {
        const { RewardID } = tables.row('mission', 'MissionID', stage.missionId);
        // The score of the stage is its tier number, so a win raises the tier by exactly one. A
        // loss skips this block and leaves the tier, but is still counted as a fight below.
        reachTier(player, challengeId, stage.score);
        fight.info.rewardList = player.give(rollReward(player.random, RewardID));
        noteClear(player, stage, fight);
      }
      countDeed(player, PROGRESS.TRIAL_FIGHTS);
      countDeed(player, fight.won ? PROGRESS.TRIAL_WINS : PROGRESS.TRIAL_LOSSES);
      // `trial` is the stored record, so after a win this is already the new tier.
      return { fightInfo: fight.info, challengeId, num: trial.num };
    },

    [PacketID.WS_MSG_KNIGHTTRIAL_MOPUP]: (player, { challengeId }) => {
      const boss = unlockedBoss(player, challengeId);
      const trial = trialOf(player, challengeId);
      if (!trial.num) refuse('先打过第一阶');
      if (trial.sweepNum >= boss.FreeNum + boss.PayNum) refuse('今天的扫荡次数用完了');
      // The free sweeps are used up first. With 2 free and 3 paid ones, the first two cost
      // nothing, the next three cost `PayCost` each, and the sixth is refused above.
      if (trial.sweepNum >= boss.FreeNum) player.spend(toGoods([boss.PayCost as [number, number]]));
      trial.sweepNum++;
      // A sweep pays the reward of the highest tier passed, the reason why a first win is
      // required.
      const goods = rollReward(player.random, tierRow(boss, trial.num).QuickFightReward);
      player.give(goods, mwinTypeConst.REWARD_TYPE_CHALLENGE_SWEEP);
      countDeed(player, PROGRESS.TRIAL_SWEEPS);
      return { challengeId, sweepNum: trial.sweepNum };
    },

    [PacketID.WS_MSG_KNIGHTTRIAL_STAGE_REWARD]: (player, { challengeId, num }) => {
      const tiers = tiersOf(unlockedBoss(player, challengeId));
      const trial = trialOf(player, challengeId);
      // `ALL_STAGES` asks for everything open, any other number for that tier alone. Of the tiers
      // with a reward, those remain that are passed and not yet taken: with rewards at 5 and 10
      // and tier 7 passed, only 5 is due.
      const due = tiers
        .filter(row => row.KeyRewardID > 0 && (num === ALL_STAGES || row.ChallengeNumber === num))
        .filter(({ ChallengeNumber: tier }) => tier <= trial.num && !trial.stagePicked.includes(tier));
      if (!due.length) refuse('没有可领的奖励');
      const stagePicked = due.map(row => row.ChallengeNumber);
      // Noted before the goods are given, and the reply names just the tiers of this claim, not
      // the whole list.
      trial.stagePicked.push(...stagePicked);
      const goods = due.flatMap(row => rewardGoods(row.KeyRewardID));
      player.give(goods, mwinTypeConst.REWARD_TYPE_CHALLENGE_STAGE);
      return { challengeId, stagePicked };
    },

    // Uses `bossRow` instead of `unlockedBoss`, so the records of a boss can be read before the
    // player may fight him.
    [PacketID.WS_MSG_KNIGHTTRIAL_PASS_RECORD_INFO]: ({ game }, { challengeId, num }) => ({
      challengeId,
      num,
      recordList: clearRecords(game, stageOf(bossRow(challengeId), num)),
    }),

    [PacketID.WS_MSG_KNIGHTTRIAL_PASS_RECORD_ID_INFO]: ({ game }, { challengeId, num, recordId }) => ({
      challengeId,
      num,
      ...clearDetail(game, stageOf(bossRow(challengeId), num), recordId),
    }),
  },

  onNewDay(player) {
    // Only the sweeps start anew; tiers passed and stage rewards taken stay.
    for (const trial of Object.values(trials.of(player).bosses)) trial.sweepNum = 0;
  },

  veteran(player) {
    const { BOSS_1, BOSS_2, BOSS_3, BOSS_4 } = mknightTrialConst.TRIAL_ID;
    const passed = { [BOSS_1]: 11, [BOSS_2]: 7, [BOSS_3]: 4, [BOSS_4]: 1 };
    // The keys of an object come back as strings, hence `Number`. Going through `reachTier` also
    // enters the veteran in the rankings.
    for (const [id, tier] of Object.entries(passed)) reachTier(player, Number(id), tier);
    // Counts one won fight for each tier passed: 11 + 7 + 4 + 1 = 23. Fights and wins get the same
    // number, so no losses appear.
    const wins = Object.values(passed).reduce((sum, tier) => sum + tier);
    countDeed(player, PROGRESS.TRIAL_FIGHTS, wins);
    countDeed(player, PROGRESS.TRIAL_WINS, wins);
    // Only the first two bosses are past tier 5, at 11 and 7. The third stands at 4 and has not
    // reached that stage.
    for (const id of [BOSS_1, BOSS_2]) trialOf(player, id).stagePicked = [5];
    const teams = strongestTeams(player, 1);
    for (const id of Object.keys(passed)) saveTeams(player, FORMATION_FID.KNIGHT_TRIAL, teams, Number(id));
  },
};

/**
 * Leaves out the bosses still locked. One never fought is listed with zeros, since `trialOf` makes
 * its record here.
 */
function bossList(player: Player) {
  const bosses = tables.rows('herochallenge_global').filter(boss => isUnlocked(player, boss));
  return { challengeList: bosses.map(({ ChallengeID: id }) => ({ challengeId: id, ...trialOf(player, id) })) };
}

/**
 * Sets the tier and reports it to the boss's board together, so that the two agree. The old tier
 * is not compared, so a lower number would overwrite a higher one; the callers here pass a tier
 * above the present one.
 */
export function reachTier(player: Player, id: number, tier: number): void {
  trialOf(player, id).num = tier;
  reportScore(player.game, TRIALID_2_RANKID[id]!, player.id, tier);
}

/**
 * The two lists belong together by position, and each condition must be met. An empty list leaves
 * the row open to everyone. Rows of bosses and of tiers both fit, as only these two columns are
 * read.
 */
export const isUnlocked = (player: Player, row: Pick<Boss, 'UnlockType' | 'UnlockProgress'>): boolean =>
  row.UnlockType.every((type, i) => isReached(player, type, row.UnlockProgress[i]!));

const bossRow = (id: number): Boss => tables.find('herochallenge_global', 'ChallengeID', id) ?? refuse('没有这场试炼');

/**
 * For requests that act on a boss: an unknown id and a locked boss are each refused with a message
 * of their own.
 */
function unlockedBoss(player: Player, id: number): Boss {
  const boss = bossRow(id);
  return isUnlocked(player, boss) ? boss : refuse(`${boss.BossName}还不肯见你`);
}

/**
 * The boss's row names the table that holds his tiers. The cast treats each of them as
 * `herochallenge_boss1`, so these tables must have the same columns.
 */
const tiersOf = (boss: Boss) => tables.rows(boss.BossChallenge as 'herochallenge_boss1');
const tierRow = (boss: Boss, tier: number) =>
  tiersOf(boss).find(row => row.ChallengeNumber === tier) ?? refuse('没有这一阶');

/**
 * Ties a tier to its mission and to the boss's board. Fights and record lookups both build their
 * stage here, so a clear is noted under the same values by which it is later found.
 */
const stageOf = (boss: Boss, tier: number): Stage => ({
  missionId: tierRow(boss, tier).MissionID,
  type: FIGHT_TYPE.KNIGHT_TRIAL,
  board: TRIALID_2_RANKID[boss.ChallengeID]!,
  score: tier,
});

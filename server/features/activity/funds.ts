// Funds: bought once, paid out step by step as the player gets on.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { FUND_STATE } from '#src/game/features/activity/ActivityConst';
import { PacketID } from '#src/game/net/PacketID';
import { type Activity, pushActivities, requireActivity } from '../../base/activities';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { isReached, PROGRESS, progressOf } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

const FUNDS = 901;
const { AHEAD, DUE, CLAIMED } = FUND_STATE;
/** What each type of fund follows. */
const MEASURES: Readonly<Record<number, number>> = {
  1: PROGRESS.ROAD_NODE,
  2: PROGRESS.LEVEL,
  3: PROGRESS.TOWER_FLOOR,
};

type Step = Row<'fund_config'>;

/** `bought` holds types, `claimed` steps; `told` is what the client was last told of the player's progress. */
export const funds = new PlayerState('funds', () => ({ bought: [] as number[], claimed: [] as number[], told: '' }));

export const feature: Feature = {
  activityKinds: {
    [FUNDS]: {
      // Sends one entry for each type of fund, with the states of its steps as JSON keyed by
      // `FundId`. The type's first step stands for the whole fund, in `buyState` as in
      // `unlockIdList`.
      detail(player, activity) {
        const { bought } = funds.of(player);
        const firsts = firstSteps(activity);
        const infoList = firsts.map(({ Type, FundId }) => {
          const states = stepsOf(activity).flatMap(step =>
            step.Type === Type ? [[step.FundId, stateOf(player, step)]] : [],
          );
          return {
            type: Type,
            batch: activity.batch,
            progress: progressOf(player, MEASURES[Type]!),
            pickState: JSON.stringify(Object.fromEntries(states)),
            buyState: bought.includes(Type) ? [FundId] : [],
          };
        });
        const unlockIdList = firsts.filter(step => isUnlocked(player, step)).map(({ FundId }) => FundId);
        // Notes the progress that this message shows. Until it has run once, `told` is empty and
        // `afterRequest` pushes nothing.
        funds.of(player).told = progressMark(player);
        player.push(PacketID.WS_MSG_ACTIVITY_FUND, { actId: activity.id, infoList, unlockIdList });
      },
      hint: (player, activity) => stepsOf(activity).some(step => isClaimable(player, step)),
      // A daily box belongs to the fund whose type equals the box's id, and is held back until
      // that fund is unlocked.
      hasBox: (player, activity, boxId) =>
        firstSteps(activity).some(step => step.Type === boxId && isUnlocked(player, step)),
      // Any of its steps names a fund.
      offer(player, activity, fundId) {
        // Ownership goes by type, so buying through one step buys the fund for all steps of that
        // type. The price and the immediate gift come from the step that was named.
        const step = stepsOf(activity).find(({ FundId }) => FundId === fundId) ?? refuse('没有这份基金');
        const { bought } = funds.of(player);
        if (!isUnlocked(player, step)) refuse('这份基金还没开');
        if (bought.includes(step.Type)) refuse('已经买过了');
        // The fund counts as bought only when this runs; making an offer changes nothing.
        const deliver = () => {
          bought.push(step.Type);
          player.give(toGoods(step.StandGift), mwinTypeConst.REWARD_TYPE_FUND_BUY);
          pushActivities(player, FUNDS);
        };
        return { rechargeId: step.RechargeID, deliver };
      },
    },
  },

  answers: {
    [PacketID.WS_MSG_ACTIVITY_FUND_RECEIVE]: (player, { actId, idList }) => {
      const steps = stepsOf(requireActivity(player, actId, FUNDS));
      // Ids that can not be claimed are skipped, and the request is refused only if none is left.
      // Since the table's steps are filtered and not the client's list, an id sent twice is paid
      // once: [101, 101, 102] with 102 still ahead pays 101 a single time.
      const due = steps.filter(step => idList.includes(step.FundId) && isClaimable(player, step));
      if (!due.length) refuse('还没走到这一步');
      funds.of(player).claimed.push(...due.map(({ FundId }) => FundId));
      player.give(
        due.flatMap(step => toGoods(step.GetGift)),
        mwinTypeConst.REWARD_TYPE_FUND_GET,
      );
      pushActivities(player, FUNDS);
    },
  },

  // Progress is made in other features, so it is compared after each request. The client hears of
  // it only when one of the measured numbers has changed.
  afterRequest(player) {
    const { told } = funds.of(player);
    if (told && told !== progressMark(player)) pushActivities(player, FUNDS);
  },
};

const stepsOf = ({ batch }: Activity) => tables.where('fund_config', 'Batch', batch);
/**
 * Keeps a step whose predecessor has another type: types 1, 1, 2, 2, 3 give the steps at 0, 2 and
 * 4. The rows of a type must therefore stand together in the table, or the fund would appear
 * twice.
 */
const firstSteps = (activity: Activity) => stepsOf(activity).filter((step, i, all) => all[i - 1]?.Type !== step.Type);
/**
 * An `UnlockCondition1` of 0 leaves the fund open from the start.
 */
const isUnlocked = (player: Player, step: Step) => isReached(player, step.UnlockCondition1, step.ProgressParam1);
const isClaimable = (player: Player, step: Step) =>
  funds.of(player).bought.includes(step.Type) && stateOf(player, step) === DUE;
/**
 * Joins the measured values into one string, such as `12,30,5` for node, level and floor, so that
 * a plain comparison shows whether any of them moved.
 */
const progressMark = (player: Player): string =>
  Object.values(MEASURES)
    .map(type => progressOf(player, type))
    .join();

/**
 * A claimed step still has its progress reached, so the claim is tested first. With
 * `ProgressParam` 50, a progress of 49 gives AHEAD and 50 gives DUE. Each `Type` in the table
 * needs an entry in `MEASURES`: `isReached` takes a missing type for a condition that holds, and
 * its steps would be due at once.
 */
function stateOf(player: Player, { FundId, Type, ProgressParam }: Step): number {
  if (funds.of(player).claimed.includes(FundId)) return CLAIMED;
  return isReached(player, MEASURES[Type]!, ProgressParam) ? DUE : AHEAD;
}

// Whatever waits to be claimed: letters, tasks, achievements, gifts of the day, passes, ranks.
import { levelOf } from '#server/base/character';
import { tables } from '#server/core/Tables';
import { titles } from '#server/features/profile/titles';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Regular } from '../Regular';

/**
 * Collects rewards by asking the server what is due and then claiming it piece by piece. Regular
 * runs claimAll at each collecting, before it opens boxes and buys, so the takings can be used at
 * once. The activities come only near the end of a sitting, when its fights and purchases are
 * done. Claims go through attempt, so that one refusal does not keep the others from being tried;
 * where the code cannot tell what is due, it asks for every row of a table.
 */
const { INCOME, ITEM } = mtravelConst.HANGUP_REWARD_TYPE;
/**
 * WEEK and DONE share a number but not a meaning: WEEK is a type of liveness reward, DONE the
 * status of a task.
 */
const [DAY, WEEK, DONE] = [1, 2, 2];
const [CLAIM_ALL, ALL_LEVELS] = [1, -1];
const [FIRST_WEEK, LATER_WEEK, BATTLE_PASS, GREAT_WAY, SPRINTS, SPECIALS] = [501, 502, 602, 701, 1801, 1002];

export function claimAll(regular: Regular): void {
  const { player } = regular;
  const attempt = (ask: () => void) => regular.attempt(ask);
  claimIdle(regular);
  const { mailList = [] } = regular.ask(PacketID.WS_MSG_GET_MAIL_LIST)!;
  // Letters without a reward, or with a status of 3 or more, are left out. If none remain, no
  // request is sent.
  const mailIdList = mailList.filter(({ rewardTag, status }) => rewardTag && status < 3).map(({ mailId }) => mailId);
  if (mailIdList.length) attempt(() => regular.ask(PacketID.WS_MSG_GET_MAIL_REWARD, { mailIdList }));
  claimTasks(regular);
  for (const { canPickList } of Object.values(regular.ask(PacketID.WS_MSG_ACHIEVE_INFO)!.canPickList ?? {}))
    for (const achieveId of canPickList ?? [])
      attempt(() => regular.ask(PacketID.WS_MSG_ACHIEVE_GET_ACHIVEN, { achieveId }));
  attempt(() => regular.ask(PacketID.WS_MSG_GUIDE_GET_REWARD, { funcType: CLAIM_ALL, functionId: 0 }));
  const boxes = titles.of(player).gotExpRewardList;
  // Lists the levels reached whose reward is still open: at level 5 with 1, 2 and 4 taken, it asks
  // for 3 and 5.
  const rewardList = Array.from({ length: levelOf(player) }, (_, i) => i + 1).filter(level => !boxes.includes(level));
  if (rewardList.length) attempt(() => regular.ask(PacketID.WS_MSG_GET_EXP_REWARDS, { rewardList }));
  // Repeated because there may be enough for several title levels at once.
  regular.repeat(() => regular.ask(PacketID.WS_MSG_ROLE_TITLE_LEVEL_UP));
  attempt(() => regular.ask(PacketID.WS_MSG_VIP_BUY, { level: 0 }));
  claimRanks(regular);
}

function claimIdle(regular: Regular): void {
  regular.attempt(() => regular.ask(PacketID.WS_MSG_GET_HANGUP_REWARD, { rewardType: INCOME }));
  const { HangUpList = [], animalList = [] } = regular.ask(PacketID.WS_MSG_GET_HANGUP_INFO)!;
  // The first animal fetches all items. Without one the items stay where they are, and only the
  // income is taken.
  const pet = animalList[0]?.uuid;
  for (const { itemType, itemList = [] } of HangUpList)
    if (itemType === ITEM && pet)
      for (const { uuid } of itemList)
        regular.attempt(() =>
          regular.ask(PacketID.WS_MSG_GET_HANGUP_REWARD, { rewardType: ITEM, uuid, animalUuid: pet }),
        );
}

function claimTasks(regular: Regular): void {
  // The list is fetched again after each accepted claim, since a claim can bring up further tasks.
  // The loop ends when no task is due or all that are due have been refused.
  for (let isNew = true; isNew;) {
    const { mainTasks = [], dailyTasks = [], weeklyTasks = [] } = regular.ask(PacketID.WS_MSG_TASK_INFO)!;
    const due = [...mainTasks, ...dailyTasks, ...weeklyTasks].filter(({ status }) => status === DONE);
    // some stops at the first accepted claim: if the first task is refused and the second
    // accepted, the third waits for the next list.
    isNew = due.some(({ taskId }) => regular.attempt(() => regular.ask(PacketID.WS_MSG_TASK_GET_REWARD, { taskId })));
  }
  // Comes after the tasks, so that whatever they add to the day's and the week's liveness is
  // already counted.
  for (const type of [DAY, WEEK]) regular.attempt(() => regular.ask(PacketID.WS_MSG_TASK_LIVENESS, { type }));
}

function claimRanks(regular: Regular): void {
  for (const rankId of regular.ask(PacketID.WS_MSG_RANK_RED)!.rankIds ?? [])
    regular.attempt(() => regular.ask(PacketID.WS_MSG_RANK_PROGRESS_REW, { rankId, progressIds: [] }));
}

/** Once a sitting: from the first look at them on, the server compares all activities after each request. */
export function claimActivities(regular: Regular): void {
  const attempt = (ask: () => void) => regular.attempt(ask);
  for (const { id: actId = 0, businessID, hint } of regular.ask(PacketID.WS_MSG_ACTIVITY_LIST)!.activityList ?? []) {
    // Activities without a hint are passed over, which saves a request for each row of their
    // tables.
    if (!hint) continue;
    for (const { GiftID: boxId } of tables.where('business_gift', 'BusinessID', businessID!))
      attempt(() => regular.ask(PacketID.WS_MSG_ACTIVITY_GET_DAILY_GIFT, { actId, boxId }));
    if (businessID === FIRST_WEEK || businessID === LATER_WEEK)
      for (const { ID: levelId } of tables.rows('contlogin_config'))
        attempt(() => regular.ask(PacketID.WS_MSG_ACTIVITY_LOGIN_UPDATE, { actId, levelId }));
    if (businessID === BATTLE_PASS)
      for (const { BattlePassID: type } of tables.rows('battle_pass'))
        attempt(() => regular.ask(PacketID.WS_MSG_ACTIVITY_WARORDER_PICK_REWARD, { type, rewardId: ALL_LEVELS }));
    if (businessID === GREAT_WAY) claimGreatWay(regular, actId);
    if (businessID === SPRINTS)
      for (const { SprintID: sprintId } of tables.rows('ranksprint'))
        attempt(() => regular.ask(PacketID.WS_MSG_ACTIVITY_SPRINT_REWARD, { actId, sprintId, progressIds: [] }));
    // Only specials with neither a price nor a recharge are asked for, as this player pays
    // nothing.
    if (businessID === SPECIALS)
      for (const { AccID: giftId, Price, RechargeID } of tables.rows('dailygift_config'))
        if (!Price && !RechargeID)
          attempt(() => regular.ask(PacketID.WS_MSG_ACTIVITY_DAILYSPECIAL, { actId, giftId, count: 1 }));
  }
}

function claimGreatWay(regular: Regular, actId: number): void {
  for (const { UniqueID: dayId } of tables.rows('teachingtask_config')) {
    // Nothing here knows which days are finished, so both rewards are tried for each day and the
    // server decides.
    regular.attempt(() => regular.ask(PacketID.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGTASKREWARD, { actId, dayId }));
    regular.attempt(() => regular.ask(PacketID.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGFULL, { actId, dayId }));
  }
  // Several rows can share a task type, and the set reduces them to one request per type.
  for (const taskType of new Set(tables.rows('teaching_liveness').map(row => row.TaskType)))
    regular.attempt(() => regular.ask(PacketID.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGLIVENESS, { actId, taskType }));
}

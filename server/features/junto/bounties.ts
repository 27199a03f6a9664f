// The two bounty boards of each player. They are posted anew when first looked at on a day.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { type HeroTraits, meetsNeeds } from '#src/game/features/junto/bountyNeeds';
import { mjuntoConst, TASK_SOURCE, TASK_STATUS } from '#src/game/features/junto/JuntoConst';
import { PacketID } from '#src/game/net/PacketID';
import type { OfferTaskInfo, SendOfferTaskSC } from '#src/gen/fields';
import { guildOf } from '../../base/guilds';
import { type Hero, heroesOf, heroOf } from '../../base/heroes';
import { sendMail } from '../../base/mail';
import { hasPrivilegeGift } from '../../base/privileges';
import { dayStart, HOUR } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { type Goods, merged, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { nearest, PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { addContribution, addFund, amountIn, fundRoom } from './growth';
import { borrow, freeHelper, guildBoardLevel, lendingInfo } from './lending';

const { PERSONAL, GANG } = mjuntoConst.OFFER_REWARD_TYPE;
const { OFFER_HIGH, OFFER_LUXURY } = mactivityConst.PRIVILEGE_GIFT_TYPE;

// What the texts of `task_level_privilege` and `privilege_gift` promise.
const boardSize = (level: number): number => 4 + Math.floor(level / 2);
/**
 * Level 1 gives tasks up to quality 2, level 3 up to 3, level 5 up to 4. A board of level 1 holds
 * 4 tasks, one of level 3 holds 5.
 */
const bestQuality = (level: number): number => 1 + Math.ceil(level / 2);
/**
 * The same at each level: a higher guild board brings better tasks, not more.
 */
const GUILD_BOARD_SIZE = 4;
/**
 * How many tasks a gift brings each day, and between which qualities they lie, whatever the level
 * of the board.
 */
const GIFTS: Record<number, { count: number; least: number; most: number }> = {
  [OFFER_HIGH]: { count: 2, least: 3, most: 5 },
  [OFFER_LUXURY]: { count: 1, least: 4, most: 4 },
};

/**
 * A task on a board. Only what can't be looked up is stored: type, reward and duration come from
 * the table by taskId. Without a trip it is waiting; whether a trip is over is worked out from the
 * clock.
 */
interface Task {
  taskUId: string;
  taskId: number;
  /** The privilege gift that brought it. */
  giftId?: number;
  /**
   * Only the player's own heroes. A borrowed one is recorded through lending.
   */
  trip?: { start: number; roleUIds: string[] };
}

export const bounties = new PlayerState(
  'bounties',
  () => ({
    level: 1,
    qualityNum: 0,
    tasks: [] as Task[],
    nextId: 1,
    /** The start of the day on which the boards were last posted, and what has been posted since. */
    day: 0,
    hasGuildTasks: false,
    /** How many of them the player lost with his guild. The next guild's board has as many. */
    lostGuildTasks: 0,
    servedGifts: [] as number[],
    /** The level of the guild's board as the client knows it. */
    toldLevel: 0,
  }),
  (saved, _player, sift) => {
    // rowOf expects a row for each stored task, so tasks that the table no longer has go on
    // loading.
    sift(saved.tasks, ({ taskId }) => !!tables.find('task_info', 'TaskID', taskId));
    // The level must have a row, since claiming and rising read it without checking.
    saved.level = nearest(saved.level, 1, tables.rows('task_personal_list').at(-1)!.PersonalListlev);
  },
);

const rowOf = ({ taskId }: Task) => tables.row('task_info', 'TaskID', taskId);
/**
 * A task that waits ends at Infinity and so never counts as finished. One of 4 hours that started
 * at 10:00 ends at 14:00.
 */
const endOf = (task: Task): number => (task.trip ? task.trip.start + rowOf(task).Time * HOUR : Infinity);
const isFinished = ({ game }: Player, task: Task): boolean => endOf(task) <= game.clock.now();
const tasksOf = (player: Player, type: number): Task[] =>
  bounties.of(player).tasks.filter(task => rowOf(task).TaskType === type);
/**
 * Equal items are added up: two tasks with 100 fund each give one entry of 200.
 */
const rewardOf = (tasks: Task[]): Goods[] => merged(tasks.flatMap(task => toGoods(rowOf(task).RewardItem)));
const fundOf = (task: Task): number => amountIn(rewardOf([task]), ITEM_ID.JUNTO_FUND);
const levelRow = (level: number) => tables.find('task_personal_list', 'PersonalListlev', level);

/**
 * Without a guild there is no room. Tasks that bring no fund still fit, as 0 is not more than 0.
 */
function roomFor(player: Player): number {
  const guild = guildOf(player);
  return guild ? fundRoom(player.game, guild) : 0;
}

/** The tasks whose guild fund the coffers can take as a whole. */
function thatFit(player: Player, tasks: readonly Task[]): Task[] {
  // Goes through the tasks in the given order and skips what is too big. With room for 100 and
  // funds of 60, 50 and 40, the first and third fit. The order therefore decides who gets the
  // room.
  let room = roomFor(player);
  return tasks.filter(task => {
    const fits = fundOf(task) <= room;
    if (fits) room -= fundOf(task);
    return fits;
  });
}

/**
 * Puts a new array in place, so lists taken before stay as they were. Read the tasks again after
 * this call.
 */
function remove(player: Player, tasks: Task[]): void {
  const own = bounties.of(player);
  own.tasks = own.tasks.filter(task => !tasks.includes(task));
}

/**
 * Puts a given task on the board without checking level or duplicates. Ids come from a counter
 * that only rises, so an id is not used twice for a player.
 */
export function addTask(player: Player, taskId: number, giftId?: number): Task {
  const own = bounties.of(player);
  const task = { taskUId: String(own.nextId++), taskId, giftId };
  own.tasks.push(task);
  return task;
}

/** One that the board does not have yet and that was not among the `replaced`, while there is one. */
function postTask(player: Player, type: number, giftId?: number, replaced: readonly Task[] = []): void {
  const { level, tasks } = bounties.of(player);
  const best = bestQuality(type === GANG ? guildBoardLevel(player) : level);
  // A gift has its own range of qualities. Otherwise it goes from 1 to the best of the board: the
  // guild's for GANG, the player's own for the rest.
  const { least, most } = giftId ? GIFTS[giftId]! : { least: 1, most: best };
  const rows = tables.where('task_info', 'TaskType', type).filter(({ Quality }) => least <= Quality && Quality <= most);
  const without = (known: readonly Task[]) =>
    rows.filter(({ TaskID }) => !known.some(({ taskId }) => taskId === TaskID));
  // Three tries, from strict to loose: neither on the board nor just replaced, then only not on
  // the board, then whatever has the right type and quality. So a small table leads to duplicates,
  // not to a missing task.
  const choice = [without([...tasks, ...replaced]), without(tasks)].find(({ length }) => length) ?? rows;
  addTask(player, player.random.pick(choice).TaskID, giftId);
}

/** Posts what is due today. Tells whether there was anything. */
function post(player: Player): boolean {
  const own = bounties.of(player);
  // Each new task raises the counter, so comparing it at the end shows whether something was
  // posted.
  const [today, firstId] = [dayStart(player.game.clock.now()), own.nextId];
  const postMany = (count: number, type: number, giftId?: number) => {
    for (let i = 0; i < count; i++) postTask(player, type, giftId);
  };
  if (own.day !== today) {
    // Tasks under way or finished but not claimed stay over the night; only waiting ones go. The
    // new ones come on top: with two trips open, a board of level 1 starts the day with 6.
    const tasks = own.tasks.filter(one => one.trip);
    Object.assign(own, { day: today, hasGuildTasks: false, lostGuildTasks: 0, servedGifts: [], tasks });
    postMany(boardSize(own.level), PERSONAL);
  }
  // The first guild board of the day has four tasks. After that, only those lost with a former
  // guild are due, so changing guilds brings no extra ones.
  const due = own.hasGuildTasks ? own.lostGuildTasks : GUILD_BOARD_SIZE;
  // Without a guild board nothing is marked as posted, so who joins later in the day still gets
  // the tasks then.
  if (due && guildBoardLevel(player)) {
    Object.assign(own, { hasGuildTasks: true, lostGuildTasks: 0 });
    postMany(due, GANG);
  }
  for (const giftId of [OFFER_HIGH, OFFER_LUXURY]) {
    // Each gift serves once a day. One that starts during the day is served at the next call, not
    // on the next morning.
    if (own.servedGifts.includes(giftId) || !hasPrivilegeGift(player, giftId)) continue;
    own.servedGifts.push(giftId);
    postMany(GIFTS[giftId]!.count, PERSONAL, giftId);
  }
  return own.nextId !== firstId;
}

/**
 * A finished task still goes out as DISPATCHED. The client can tell it from the completion time.
 */
const taskInfo = ({ game }: Player, task: Task): OfferTaskInfo => ({
  taskUId: task.taskUId,
  taskId: task.taskId,
  taskType: rowOf(task).TaskType,
  status: task.trip ? TASK_STATUS.DISPATCHED : TASK_STATUS.WAITING,
  startTime: task.trip?.start,
  completionTime: task.trip && endOf(task),
  refreshTime: dayStart(game.clock.now(), 1),
  refreshType: task.giftId ? TASK_SOURCE.PRIVILEGE : TASK_SOURCE.NORMAL,
});

/**
 * Pairs of hero and task, for what is under way and for what is finished but not claimed. Heroes
 * stay busy until the reward is taken.
 */
const dispatchesOf = (tasks: Task[]) =>
  tasks.flatMap(({ taskUId, trip }) => trip?.roleUIds.map(roleUId => ({ roleUId, taskUId })) ?? []);

/** The guild's board is left out where there is none. */
function picture(player: Player): SendOfferTaskSC {
  // Comes first, so that the lists below show today's tasks. The level told is then kept, and
  // refresh compares with it.
  post(player);
  const own = bounties.of(player);
  own.toldLevel = guildBoardLevel(player);
  const boards = [
    { type: PERSONAL, level: own.level, qualityNum: own.qualityNum },
    { type: GANG, level: own.toldLevel, qualityNum: 0 },
  ];
  return {
    sendOfferTaskInfos: boards
      .filter(({ level }) => level)
      .map(board => ({
        ...board,
        refreshTime: dayStart(own.day, 1),
        taskInfos: tasksOf(player, board.type).map(task => taskInfo(player, task)),
      })),
    roleDispatchs: dispatchesOf(own.tasks),
    ...lendingInfo(player),
  };
}

/**
 * For a player who is offline nothing is posted either; his boards wait until he looks again.
 */
function pushPicture(player: Player): void {
  if (player.isOnline) player.push(PacketID.WS_MSG_OFFER_REWARD_INFO, picture(player));
}

/** For a request about a task, which may have gone with the day. */
function catchUp(player: Player): void {
  if (post(player)) pushPicture(player);
}

function traitsOf({ roleId, breakLv }: Hero): HeroTraits {
  const { RoleLocation, FactionID } = tables.row('role', 'RoleID', roleId);
  return { location: RoleLocation, faction: FactionID, breakLv };
}

/** A new day, a gift or a building may have changed a board that the client holds. */
function refresh(player: Player): void {
  const own = bounties.of(player);
  // A day of 0 means that the player has never opened the boards, so there is nothing to renew.
  // Posting is tried first; a changed level matters only if nothing was posted.
  if (own.day && (post(player) || own.toldLevel !== guildBoardLevel(player))) pushPicture(player);
}

export const feature: Feature = {
  after: ['junto/lending'],
  answers: {
    [PacketID.WS_MSG_OFFER_REWARD_INFO]: picture,

    [PacketID.WS_MSG_OFFER_REWARD_TASK]: (player, { taskType, taskUId, roleUIds, helpRoleUIds }) => {
      // Before the search, since a new day may take the task away. The client then gets the new
      // boards together with the refusal.
      catchUp(player);
      const task = tasksOf(player, taskType).find(one => one.taskUId === taskUId) ?? refuse('这张悬赏已经撤了');
      const row = rowOf(task);
      if (task.trip) refuse('已经派过人了');
      if (helpRoleUIds.length !== row.NeedAssist) refuse(row.NeedAssist ? '得借一位同帮的侠客' : '这桩活儿不用借人');
      // The number of heroes includes the borrowed one: with 3 needed and 1 borrowed, two of the
      // player's own must come. The set catches a hero named twice.
      if (roleUIds.length !== row.RoleNUM - row.NeedAssist || new Set(roleUIds).size < roleUIds.length)
        refuse('人数不对');
      if (dispatchesOf(bounties.of(player).tasks).some(({ roleUId }) => roleUIds.includes(roleUId)))
        refuse('有人还在外头办事');
      const helpers = helpRoleUIds.map(id => freeHelper(player, id));
      // Own heroes and borrowed ones must meet the needs together. A borrowed hero is looked up
      // with the owner, as the id belongs to that player.
      const party = [
        ...roleUIds.map(id => heroOf(player, id)),
        ...helpers.map(({ owner, loan }) => heroOf(owner, loan.roleUId)),
      ];
      if (!meetsNeeds(row, party.map(traitsOf))) refuse('这几位不合悬赏的要求');
      // From here on things change, so the checks stand above. The trip must be set before
      // borrowing, because without it the end would be Infinity.
      task.trip = { start: player.game.clock.now(), roleUIds };
      for (const helper of helpers) {
        borrow(player, helper, endOf(task));
        // The owner's picture also shows what is lent, so it is sent anew.
        pushPicture(helper.owner);
      }
      return { taskInfo: taskInfo(player, task), roleUIds };
    },

    [PacketID.WS_MSG_OFFER_REWARD_GET_REWARD]: (player, { taskType, taskUId, firstUId, lost }) => {
      const own = bounties.of(player);
      // 0 for the task that the client wants first and 1 for the others. The sort keeps equal ones
      // in order, so this task gets the room in the coffers before the rest.
      const rank = (task: Task) => Number(task.taskUId !== firstUId);
      const finished = tasksOf(player, taskType)
        .filter(task => isFinished(player, task) && (!taskUId || task.taskUId === taskUId))
        .sort((a, b) => rank(a) - rank(b));
      if (!finished.length) refuse('还没有办完的悬赏');
      // Only who names a bounty gives up what the coffers can't take of it.
      const done = taskUId ? finished : thatFit(player, finished);
      // The client says how much fund the player agreed to lose. With a fund of 100 and room for
      // 30, 70 would be lost; if he agreed to 50, the coffers have filled up since, and he is
      // asked to look again.
      if (taskUId && lost && fundOf(finished[0]!) - roomFor(player) > lost) refuse('库房又满了些，看一眼再领');
      if (!done.length) refuse('库房装不下了，先留在榜上');
      if (done.length < finished.length) player.toast('库房装不下的，先留在榜上');
      const [quality = 0] = levelRow(own.level)!.UpgradeNum;
      // Only the player's own board rises this way, and only by tasks of at least the quality that
      // its level asks for.
      if (taskType === PERSONAL) own.qualityNum += done.filter(task => rowOf(task).Quality >= quality).length;
      // The tasks go before the reward is given, so they can't be claimed twice.
      remove(player, done);
      const reward = rewardOf(done);
      const given = player.give(reward, mwinTypeConst.REWARD_TYPE_OFFER_TASK);
      if (amountIn(given, ITEM_ID.JUNTO_FUND) < amountIn(reward, ITEM_ID.JUNTO_FUND)) player.toast('库房已经装满');
      // Giving the item is not enough: contribution has to be recorded as well, as at the banquet.
      for (const { itemId, num } of reward) if (itemId === ITEM_ID.JUNTO_DONATE) addContribution(player, num);
      countDeed(player, PROGRESS.BOUNTIES, done.length);
      return {
        taskType,
        taskUIds: done.map(task => task.taskUId),
        roleUIds: dispatchesOf(done).map(({ roleUId }) => roleUId),
        qualityNum: taskType === PERSONAL ? own.qualityNum : 0,
      };
    },

    [PacketID.WS_MSG_OFFER_REWARD_REPLER_TASK]: (player, { taskType }) => {
      if (taskType !== PERSONAL) refuse('帮派的榜不能换');
      if (post(player)) return pushPicture(player); // the daily reset has already refreshed them for free
      const waiting = tasksOf(player, PERSONAL).filter(task => !task.trip);
      if (!waiting.length) refuse('榜上没有可换的悬赏');
      const price = Number(tables.row('task_base', 'PacketParam', 'RefreshCost').Value);
      // The price is for each waiting task: at 10 apiece, three cost 30. Paying comes before the
      // tasks go, so a refusal leaves the board alone.
      player.spend([{ itemId: ITEM_ID.INGOT, num: price * waiting.length }]);
      remove(player, waiting);
      // A task from a gift is replaced by one within the same gift's range. The old ones are
      // passed along so that none comes straight back while there are others.
      for (const { giftId } of waiting) postTask(player, PERSONAL, giftId, waiting);
      pushPicture(player);
    },

    [PacketID.WS_MSG_OFFER_REWARD_LEVEL]: player => {
      const own = bounties.of(player);
      const [quality, needed = 0] = levelRow(own.level)!.UpgradeNum;
      const next = levelRow(own.level + 1) ?? refuse('已经是最高一级了');
      // The counter holds tasks of the quality that this level asks for, not all tasks done.
      if (own.qualityNum < needed) refuse('办妥的悬赏还不够');
      // What is left over counts on where the next level asks for the same.
      own.qualityNum = next.UpgradeNum[0] === quality ? own.qualityNum - needed : 0;
      // The new level counts at once for tasks drawn from now on. The board itself grows with the
      // next daily posting.
      player.push(PacketID.WS_MSG_OFFER_REWARD_LEVEL, { type: PERSONAL, level: ++own.level });
      pushPicture(player);
    },
  },

  afterRequest: refresh,

  on: {
    guildBuilt: refresh,
    /** A player who leaves a guild gets the heroes back, and the rewards of their finished tasks. Its fund goes to the guild. */
    guildChanged(player, { guild, former }) {
      // Joining needs nothing here: the board is posted by refresh or when the player looks.
      if (guild) return;
      const tasks = tasksOf(player, GANG);
      const finished = tasks.filter(task => isFinished(player, task));
      // Of four tasks with one finished, three are lost, and the next guild's board gets three.
      // Tasks already claimed are not in the list and so don't come back.
      bounties.of(player).lostGuildTasks += tasks.length - finished.length;
      const reward = rewardOf(finished);
      const fund = amountIn(reward, ITEM_ID.JUNTO_FUND);
      // A guild whose last member has gone gets no fund.
      if (fund && former?.memberIds.length) addFund(player.game, former, fund);
      // The fund went to the guild above, so it must not be in the mail as well.
      const goods = reward.filter(({ itemId }) => itemId !== ITEM_ID.JUNTO_FUND);
      remove(player, tasks);
      if (goods.length)
        sendMail(player, { sender: '悬赏榜', title: '没领的赏钱', content: '人走了，账不能赖。' }, { goods });
      pushPicture(player);
    },
  },

  /** One task is done and one under way; two more, and the board can rise. */
  veteran(player) {
    Object.assign(bounties.of(player), { level: 3, qualityNum: 9 });
    const heroes = heroesOf(player).map(({ roleUId }) => roleUId);
    const now = player.game.clock.now();
    addTask(player, 1301).trip = { start: now - 5 * HOUR, roleUIds: heroes.slice(-2) };
    // The two heroes before the last two, so that nobody is on both trips.
    addTask(player, 1203).trip = { start: now - HOUR, roleUIds: heroes.slice(-4, -2) };
    countDeed(player, PROGRESS.BOUNTIES, 22);
  },
};

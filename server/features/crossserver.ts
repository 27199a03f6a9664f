// The cross-server unlock. Like the opening events, its stages count from each player's first visit. The other servers
// exist only as totals that grow with time.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mCrossServerConst } from '#src/game/features/crossserver/CrossServerConst';
import { PacketID } from '#src/game/net/PacketID';
import type { ServerGiveInfo } from '#src/gen/fields';
import { placeOf, reportScore, type Score, standings } from '../base/boards';
import { cardOf, SERVER } from '../base/cards';
import { levelOf } from '../base/character';
import { sendMail } from '../base/mail';
import { dayStart } from '../core/calendar';
import type { Feature } from '../core/Feature';
import { pairGoods, rewardGoods, times, toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { isReached } from '../core/progress';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';

const { GIVE_ITEM_TYPE, MOST_HAND_INS } = mCrossServerConst;
const ENTRANCE = 401;
const OPENS_AFTER_DAYS = 7;
/** A box for everyone who helped. */
const HELPER_MAIL = 1308;
const SECOND_STAGE_DAYS = 14;
/** Each with the share of the target that it has at a stage's start. */
const NEIGHBOURS = [
  ['柳汀渡口', 0.62],
  ['石碗城南', 0.45],
  ['云脚岭下', 0.28],
  ['白头关外', 0],
] as const;
/** Of a stage's target. With it the bots reach the target together by the stage's end. */
const SHARE_PER_LEVEL = 1 / 1800;

type Stage = Row<'cross_serveractivity'>;

/**
 * Ids of the stages whose reward the player has drawn.
 */
const unlock = new PlayerState('crossUnlock', () => ({ drawn: [] as number[] }));

const stages = () => tables.rows('cross_serveractivity');

/** The first stage ends on the day on which the all-server pages open. Stage 0 is the wait before it. */
function deadlineOf({ data }: Player, stage: number): number {
  // With an open day of 22, stage 0 ends 7 days after the first visit, stage 1 after 21 and stage
  // 2 after 35. Both this sum and the count in stageOf take it that the Ids run 1, 2 and so on
  // without a gap.
  const openDay = tables.globalNumber(GLOBAL_ID.CROSS_OPEN_DAY);
  return dayStart(data.since, stage ? openDay - 1 + (stage - 1) * SECOND_STAGE_DAYS : OPENS_AFTER_DAYS);
}

/** 0 before the first stage, and one more than the last after it. */
const stageOf = (player: Player): number =>
  [0, ...stages().map(({ Id }) => Id)].filter(stage => deadlineOf(player, stage) <= player.game.clock.now()).length;

/**
 * Opens at the moment the first stage's deadline passes, and stays open after the last stage.
 */
export const isCrossPlayOpen = (player: Player): boolean => stageOf(player) > stages()[0]!.Id;

/**
 * The full score from the board, not scaled by time as in helpersOf. A player who isn't on the
 * board has 0.
 */
const scoreOf = ({ game, id }: Player, { RankID }: Stage): number =>
  standings(game, RankID).find(one => one.id === id)?.score ?? 0;

/** The share of a stage's time that has passed. */
function elapsedOf(player: Player, { Id }: Stage): number {
  // A stage starts where the one before it ends, and the first starts at the end of the wait,
  // which is why stage 0 needs a deadline too.
  const [from, to] = [deadlineOf(player, Id - 1), deadlineOf(player, Id)];
  // Held between 0 and 1, so a finished stage counts its bots in full and one still to come counts
  // them as nothing.
  return Math.min(1, Math.max(0, (player.game.clock.now() - from) / (to - from)));
}

/** Of the own server, the keenest first. What a bot has on the board it hands in little by little. */
function helpersOf(player: Player, stage: Stage): Score[] {
  const elapsed = elapsedOf(player, stage);
  const { game } = player;
  // A bot with 100 on the board counts as 30 when 0.3 of the time has passed, and then stands
  // below a player with 40. So the board's own order no longer holds and the list is sorted again.
  // Those who come to 0 are dropped first.
  return standings(game, stage.RankID)
    .map(({ id, score }) => ({ id, score: game.playerById(id)!.isBot ? Math.floor(score * elapsed) : score }))
    .filter(({ score }) => score)
    .sort((a, b) => b.score - a.score);
}

const totalOf = (player: Player, stage: Stage): number =>
  helpersOf(player, stage).reduce((sum, { score }) => sum + score, 0);

function serversOf(player: Player, stage: Stage): ServerGiveInfo[] {
  const { game } = player;
  const elapsed = elapsedOf(player, stage);
  // Undefined while nobody has handed anything in, and then the own server shows no first player.
  const [best] = helpersOf(player, stage);
  return [
    { ...SERVER, totalScore: totalOf(player, stage), firstPlayer: best && cardOf(game.playerById(best.id)!) },
    ...NEIGHBOURS.map(([serverName, head], i) => {
      // The slowest begins only after a fifth of the time.
      const share = head ? head + (1.05 - head) * elapsed : Math.max(0, (elapsed - 0.2) / 0.8);
      // The neighbour that starts at 0.62 has 0.62 + 0.43 * 0.5 = 0.835 at half time and ends at
      // 1.05. The one that starts at 0 has 0.5 when 0.6 of the time has passed, and ends at
      // exactly 1. A server with nothing yet has no first player. The index gives bots 5, 8, 11
      // and 14 in stage 1 and the next one up from each in stage 2, so the game needs at least 16
      // bots.
      const firstPlayer = share ? cardOf(game.bots[3 * i + stage.Id + 4]!) : undefined;
      return { serverId: 11 + i, serverName, totalScore: Math.round(share * stage.Progress), firstPlayer };
    }),
  ];
}

function requireEntrance(player: Player): void {
  // What opens the entrance on the map is also asked for before a hand-in and before a reward, so
  // that neither can be had by sending the packet early.
  const { UnlockType, UnlockProgress } = tables.row('scene_position', 'PositionID', ENTRANCE);
  if (!isReached(player, UnlockType, UnlockProgress)) refuse('渡口还不缺你这双手');
}

function payHelper(player: Player, stage: Stage): void {
  // Whoever gave nothing gets neither of the two letters.
  if (!scoreOf(player, stage)) return;
  sendMail(player, HELPER_MAIL);
  payRank(player, stage);
}

function payRank(player: Player, { RankID, RankReward, Name }: Stage): void {
  const place = placeOf(player.game, RankID, player.id);
  // The stage's own row names the table that holds its rank rewards.
  const table = RankReward as 'crossrank1' | 'crossrank2';
  // OrderRank is one place or a range, and only its last number is compared: place 7 fits a row
  // "4-10" because 7 <= 10. The first fit wins, so the rows have to stand in rising order.
  const row = tables.rows(table).find(({ OrderRank }) => place <= Number(String(OrderRank).split('-').at(-1)));
  // A place of 0 would fit the first row above, so it has to be turned away here. Places beyond
  // the last row get no letter.
  if (!place || !row) return;
  const letter = {
    title: '{0}完工',
    content: '出力的人里，你排第{1}。\n桥头还有一份完工谢礼，记得去领。',
    sender: '柳汀渡',
  };
  sendMail(player, letter, { values: [Name, place], goods: toGoods(row.RwardId) });
}

export const feature: Feature = {
  answers: {
    /** The entrance goes once the last reward is drawn. */
    [PacketID.WS_MSG_CROSSSERVER_OPEN]: player => ({
      stage: unlock.of(player).drawn.length < stages().length ? stageOf(player) : 0,
    }),
    // Lists the stages up to the present one. Before the first stage the list is empty, and after
    // the last it still holds them all. A player without a score gets rank -1, because findIndex
    // gives -1, the sum is 0, and 0 falls through to -1.
    [PacketID.WS_MSG_CROSSSERVER_INFO]: player => ({
      crossOpenTime: deadlineOf(player, 0),
      nowStage: stageOf(player),
      stageList: stages()
        .slice(0, stageOf(player))
        .map(stage => ({
          stage: stage.Id,
          overtime: deadlineOf(player, stage.Id),
          reward: Number(unlock.of(player).drawn.includes(stage.Id)),
          myScore: scoreOf(player, stage),
          myRank: helpersOf(player, stage).findIndex(({ id }) => id === player.id) + 1 || -1,
          serverGiveList: serversOf(player, stage),
        })),
    }),
    [PacketID.WS_MSG_CROSSSERVER_RANK_INFO]: (player, { challengeId }) => {
      const stage = tables.find('cross_serveractivity', 'RankID', challengeId) ?? refuse('没有这张榜');
      // The cards keep the order of helpersOf, so a bot's place here fits what it has handed in so
      // far and not its full score.
      const rankList = helpersOf(player, stage).map(({ id }) => cardOf(player.game.playerById(id)!));
      return { challengeId, rankList };
    },

    [PacketID.WS_MSG_CROSSSERVER_GIVE_ITEM]: (player, { stage, num, type }) => {
      requireEntrance(player);
      const row = tables.find('cross_serveractivity', 'Id', stage) ?? refuse('没有这个阶段');
      // Only the running stage takes goods. The two texts tell a finished stage from one that
      // hasn't begun.
      if (stage !== stageOf(player)) refuse(stage < stageOf(player) ? '这一段已经完工了' : '该阶段未开启！');
      // The upper limit holds for one request, not for the whole stage.
      if (num < 1 || num > MOST_HAND_INS || !Object.values<number>(GIVE_ITEM_TYPE).includes(type)) refuse('数目不对');
      const isItem = type === GIVE_ITEM_TYPE.PROP;
      player.spend(times([pairGoods(isItem ? row.HandInCost : row.YuanBaoCost)], num));
      const pool = tables.where('handin_show', 'HandInReward', row.HandInReward);
      const roll = () => pairGoods(player.random.pick(pool, one => one.probability).Reward);
      // Each item handed in rolls its own reward from the weighted pool, so 5 items give 5
      // entries, possibly with repeats. The other way of paying has a fixed reward, multiplied by
      // the count.
      const goods = isItem ? Array.from({ length: num }, roll) : times(rewardGoods(row.YuanBaoReward), num);
      player.give(goods);
      // Each hand-in is worth one point, whichever way it was paid. The board is given the new
      // sum, not the increase.
      const myScore = scoreOf(player, row) + num;
      reportScore(player.game, row.RankID, player.id, myScore);
      const giveRw = goods.map(({ itemId, num: count }) => ({ itemId, count }));
      // The total is read after the report, so it already includes this hand-in.
      return { stage, myScore, totalScore: totalOf(player, row), giveRw };
    },
    [PacketID.WS_MSG_CROSSSERVER_GET_REWARD]: (player, { stage }) => {
      requireEntrance(player);
      const row = tables.find('cross_serveractivity', 'Id', stage) ?? refuse('没有这个阶段');
      const { drawn } = unlock.of(player);
      // The present stage must be past the one asked for, so a reward opens only when its stage
      // has ended. No score is asked for: those who gave nothing may draw it too.
      if (stage >= stageOf(player)) refuse('还没完工');
      if (drawn.includes(stage)) refuse('已经领过了');
      drawn.push(stage);
      player.give(toGoods(row.UnlockReward), mwinTypeConst.REWARD_TYPE_FUNC_UNLOCK);
      return { stage };
    },
  },

  // For a board that belongs to no stage the result is undefined. For the others, viewers get the
  // scores with the bots scaled by time.
  seenScores(player, rankId) {
    const stage = tables.find('cross_serveractivity', 'RankID', rankId);
    return stage && helpersOf(player, stage);
  },
  atLogin: ({ data }) => ({ crossServerOpenTime: dayStart(data.since) }),
  onNewDay(player) {
    // Deadlines are starts of days, so plain equality finds the stage that ended as this day
    // began.
    const ended = stages().find(({ Id }) => deadlineOf(player, Id) === dayStart(player.game.clock.now()));
    if (ended) payHelper(player, ended);
  },
  bot(bot) {
    // The whole stage's score is reported at once, and helpersOf lets it show bit by bit. A level
    // 60 bot gets 60 / 1800 of the target, which is 300 when Progress is 9000.
    for (const { RankID, Progress } of stages())
      reportScore(bot.game, RankID, bot.id, Math.round(levelOf(bot) * SHARE_PER_LEVEL * Progress));
  },
  veteran(player) {
    const [first, second] = stages();
    reportScore(player.game, first!.RankID, player.id, 540);
    reportScore(player.game, second!.RankID, player.id, 36);
  },
};

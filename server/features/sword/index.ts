// The sword tournament: sign-up, the bots that fill the groups, and the end of a season.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { toNumbers } from '#src/game/config/ItemNum';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { mswordConst } from '#src/game/features/sword/SwordConst';
import { PacketID } from '#src/game/net/PacketID';
import { clearScores, reportScore, standings } from '../../base/boards';
import { announce } from '../../base/chat';
import { requireFunction } from '../../base/functions';
import { heroesOf, heroPower, powerOf } from '../../base/heroes';
import { saveTeams } from '../../base/lineups';
import { sendMail } from '../../base/mail';
import { nextTimeOfDay } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import { PLAIN_REWARD_WINDOW, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { isReached } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { matchAnswers, neighboursOf, revengesToday, setScore, stageFight } from './matches';
import { boardOf, entrant, FIRST_SCORE, type Group, groupById, phaseOf, rankOf, reports, seasonAt } from './season';
import { countFight, periodOf, restartTasks, taskAnswers } from './tasks';
import { allowedTeams, copyOf, dealtTeams, dropUnfit, isFull, SWORD_ATTACK, SWORD_DEFEND } from './teams';

const RESULT_MAIL = 1305;
const SIGN_UP_MESSAGE = 3003;
/** When the bots play their matches of the day. */
const BOT_HOUR = '20:00';
/** Of the strongest bot of a group over the weakest, at the start of a season. */
const BOT_LEAD = 700;
/**
 * Added to FIRST_SCORE when a veteran enters a group.
 */
const VETERAN_LEAD = 420;

export const feature: Feature = {
  answers: {
    ...matchAnswers,
    ...taskAnswers,

    [PacketID.WS_MSG_SWORD_SCENCE_INFO]: (player, { rankSync }) => {
      // The old seenRank has to be read before noteRank overwrites it. The reply then carries the
      // rank last seen beside the current one, and the client can tell the change.
      const { groupId, lastGroupId, seenRank: lastRank, battleCount } = entrant.of(player);
      if (rankSync) noteRank(player);
      const own = { groupId, lastGroupId, lastRank, battleCount, revengeCount: revengesToday(player) };
      return { ...seasonAt(player.game.clock.now()), ...own, curRank: rankOf(player) };
    },

    [PacketID.WS_MSG_SWORD_RANK_SAVE]: noteRank,

    [PacketID.WS_MSG_SWORD_SIGN]: (player, { groupId }) => {
      requireFunction(player, mfunctionUnlockConst.FUNC_ID.SWORD_MIAN);
      const group = groupById(groupId) ?? refuse('没有这个组');
      if (phaseOf(player.game) !== 'signUp') refuse('现在不是报名的时候');
      // A groupId other than 0 means that the player has entered. endSeason sets it back to 0.
      if (entrant.of(player).groupId) refuse('这一赛季已经报过名了');
      if (!isReached(player, group.UnlockType, group.UnlockProgress[0] ?? 0)) refuse('这一组还没有解锁');
      if (!isFull(allowedTeams(player, SWORD_ATTACK, group), group)) refuse('每一队都要排满才能报名');
      // ApplyCost is a pair of item and count. All the checks stand before this line, so a refused
      // sign-up costs nothing.
      player.spend([{ itemId: group.ApplyCost[0]!, num: group.ApplyCost[1]! }]);
      enter(player, group, FIRST_SCORE);
      return { groupId };
    },

    [PacketID.WS_MSG_SWORD_ROLELIST_INFO]: player => ({
      roles: heroesOf(player)
        .map(copyOf)
        .map(hero => ({ cfgId: hero.roleId, lv: hero.level, fight: heroPower(player, hero) })),
    }),

    [PacketID.WS_MSG_SWORD_SHOP_ITEMBUY]: (player, { count }) => {
      requireFunction(player, mfunctionUnlockConst.FUNC_ID.SWORD_MIAN);
      if (count < 1 || count > mswordConst.MOST_COINS) refuse('一次买不了这么多');
      // The second and third numbers of the setting are the item to pay with and the price of one
      // coin. At a price of 20, three coins cost 60.
      const [, itemId, price] = toNumbers(tables.global(GLOBAL_ID.HUA_SHANG_ID)[0]!);
      player.spend([{ itemId: itemId!, num: price! * count }]);
      player.give([{ itemId: ITEM_ID.SWORD_COIN, num: count }], PLAIN_REWARD_WINDOW);
    },
  },

  divisions: {
    [mrankConst.RANK_ID.SWORD]: player => {
      const { groupId, lastGroupId } = entrant.of(player);
      // Between seasons groupId is 0, so the board of the last group is shown, and the first
      // group's for someone who has never entered.
      return boardOf(groupId || lastGroupId || mswordConst.FIRST_GROUP);
    },
  },

  alarms: [
    { next: (_game, after) => seasonAt(after).scoreMatchEndTime, ring: endSeason },
    { next: (_game, after) => nextTimeOfDay(after, BOT_HOUR), ring: playBots },
    { next: (_game, after) => nextOpening(after), ring: game => announce(game, SIGN_UP_MESSAGE) },
  ],

  afterRequest: dropUnfit,
  onNewDay: player => restartTasks(player, mswordConst.TASK_TYPE.DAILY),
  world: fillGroups,

  /** Is in the highest group that the roster fills, and has fought and been attacked, unless sign-up is still ahead. */
  veteran(player) {
    const own = entrant.of(player);
    // findLast gives the highest group only if the rows run from the lowest to the highest. The
    // roster must fill at least one group, as the result is asserted.
    const group = tables.rows('swordfight_group').findLast(row => isFull(dealtTeams(player, row), row))!;
    own.lastGroupId = group.GroupID;
    // Saved before enter, which copies the attack line-up for the defence and shows its power on
    // the board.
    saveTeams(player, SWORD_ATTACK, dealtTeams(player, group), group.GroupID);
    // Before the matches the veteran has only a last group and a line-up, and can still sign up.
    if (['closed', 'signUp'].includes(phaseOf(player.game))) return;
    enter(player, group, FIRST_SCORE + VETERAN_LEAD);
    // Keeps the order of the standings. The player attacks the last bot and is attacked by the
    // first.
    const bots = standings(player.game, boardOf(group.GroupID))
      .map(({ id }) => player.game.playerById(id)!)
      .filter(other => other.isBot);
    const won = stageFight(player, bots.at(-1)!, group);
    // stageFight counts no deed, so the player's own attack is counted here, as attack does it.
    // Being attacked is not counted.
    own.battleCount++;
    countFight(player, { won, isRevenge: false });
    stageFight(bots[0]!, player, group);
    // Comes last because both fights move the scores that the rank depends on.
    noteRank(player);
  },
};

function nextOpening(after: number): number {
  const { actOpenTime, scoreMatchEndTime } = seasonAt(after);
  // An opening at exactly this moment counts as past, so the alarm does not ring for it twice. The
  // end of one season must already belong to the next for the second lookup to work.
  return actOpenTime > after ? actOpenTime : seasonAt(scoreMatchEndTime).actOpenTime;
}

function noteRank(player: Player): void {
  // Outside these two phases 0 is stored in place of a rank.
  const hasBegun = ['matches', 'settlement'].includes(phaseOf(player.game));
  entrant.of(player).seenRank = hasBegun ? rankOf(player) : 0;
}

/** The attack line-up also defends, unless a full defence is left from an earlier season. */
export function enter(player: Player, group: Group, score: number): void {
  const own = entrant.of(player);
  const defence = allowedTeams(player, SWORD_DEFEND, group);
  // Must be worked out before the group is added to defended below, or a first entry could pass
  // for one with an earlier defence.
  const isKept = own.defended.includes(group.GroupID) && isFull(defence, group);
  if (!isKept) saveTeams(player, SWORD_DEFEND, allowedTeams(player, SWORD_ATTACK, group), group.GroupID);
  // The Set keeps a group from being listed twice when it is entered again in a later season.
  own.defended = [...new Set([...own.defended, group.GroupID])];
  own.groupId = group.GroupID;
  setScore(player, group, score);
}

/** A bot enters every group that it has the heroes for; the stronger start higher. */
function fillGroups(game: GameServer): void {
  // Sorts a copy, because sort works in place and would reorder the game's own list.
  const weakestFirst = [...game.bots].sort((a, b) => powerOf(a) - powerOf(b));
  for (const group of tables.rows('swordfight_group')) {
    // Empties the whole board, players included, before the bots are written to it.
    clearScores(game, boardOf(group.GroupID));
    // A group of 3 teams with 5 places needs 15 heroes at its LayerID or above.
    const bots = weakestFirst.filter(
      bot => heroesOf(bot).filter(hero => hero.breakLv >= group.LayerID).length >= group.TeamNum * group.RoleNum,
    );
    // Of ten bots the weakest starts at FIRST_SCORE and the strongest 630 higher, as 700 × 9 / 10
    // = 630. The random shift after that can swap bots that are close together.
    bots.forEach((bot, i) =>
      setScore(bot, group, FIRST_SCORE + Math.round((BOT_LEAD * i) / bots.length) + game.random.int(-30, 30)),
    );
  }
}

/** Among themselves the bots only move their scores; each entrant is attacked in a real fight. */
function playBots(game: GameServer): void {
  // The alarm rings every day, but scores move only while the matches are on.
  if (phaseOf(game) !== 'matches') return;
  // Goes through a copy of the standings, since each report changes the board. The extra data is
  // passed on unchanged, which keeps the power shown there. The bounds lean upwards, so bots tend
  // to climb.
  for (const { GroupID } of tables.rows('swordfight_group'))
    for (const { id, score, extra } of [...standings(game, boardOf(GroupID))])
      if (game.playerById(id)!.isBot) reportScore(game, boardOf(GroupID), id, score + game.random.int(-15, 45), extra);
  for (const player of game.players.values()) {
    const group = groupById(entrant.of(player).groupId);
    // Bots are picked out of the nearest neighbours, so an entrant surrounded by other players is
    // not attacked that day.
    const bots = group ? neighboursOf(player, group).filter(other => other.isBot) : [];
    if (group && bots.length) stageFight(game.random.pick(bots), player, group);
  }
}

function endSeason(game: GameServer): void {
  for (const player of game.players.values()) {
    const own = entrant.of(player);
    const group = groupById(own.groupId);
    if (!group) continue;
    // Paid first, because the reward depends on the rank and on the season's fight count, and the
    // lines below reset the entry and the tasks.
    payEntrant(player, group);
    Object.assign(own, { groupId: 0, lastGroupId: group.GroupID, seenRank: 0, foeId: '' });
    reports.clear(player);
    restartTasks(player, mswordConst.TASK_TYPE.SEASON);
  }
  // Has to wait until everyone is paid: it clears the boards that the ranks come from.
  fillGroups(game);
}

/** The reward of the place, and the group's own for whoever has fought. */
function payEntrant(player: Player, group: Group): void {
  const rank = rankOf(player);
  // With RankStart 51 and RankEnd 0, rank 80 matches: it is past the start, and the end lies below
  // the start. The first matching row wins.
  const rows = tables.where('swordfight_rankreward', 'GroupID', group.GroupID);
  // A row that ends before it starts stands for all further places.
  const row = rows.find(({ RankStart, RankEnd }) => RankStart <= rank && (rank <= RankEnd || RankEnd < RankStart));
  // Fights staged by bots do not pass through countFight, so merely being attacked does not earn
  // the group's reward.
  const hasFought = periodOf(player, mswordConst.TASK_TYPE.SEASON).counts.fights > 0;
  const goods = [...toGoods(row?.RewardItem), ...(hasFought ? toGoods(group.ItemID2) : [])];
  sendMail(player, RESULT_MAIL, { values: [rank], goods });
}

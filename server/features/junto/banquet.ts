// The guild's evening banquet: who is there, contribution for staying, the quiz, and the waves of boxes.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { BOX_TYPE, NONE } from '#src/game/features/junto/JuntoConst';
import { type Answer, PacketID, type PacketId } from '#src/game/net/PacketID';
import type { AnswerInfo, Box, PartyPlayer, Progress, QuesAndAnswer } from '#src/gen/fields';
import { cardOf } from '../../base/cards';
import { announce } from '../../base/chat';
import { allGuilds, membersOf } from '../../base/guilds';
import { eventAlarm, eventWindow, isEventIn, LIMITED_EVENT, requireEvent } from '../../base/limitedEvents';
import { dayStart, MINUTE, SECOND } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import { parseGoods, rollReward } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState, SharedState } from '../../core/State';
import { tables } from '../../core/Tables';
import { addContribution } from './growth';
import { drawQuiz } from './quiz';
import { findGuild, ownGuild } from './records';

const { BANQUET, BOXES, QUIZ } = LIMITED_EVENT;
const OPENS_MESSAGE = 2009;

/** Contribution a minute: for sitting there, and more for each jar of wine. */
const RATE = { BASE: 20, JAR: 10 };
/** Contribution for a right answer. The first three get twice as much. */
const ANSWER_POINTS = 20;
const QUICKEST = 3;
/** Every so often, one more bot has found the answer. */
const BOT_THINKS = 10 * SECOND;
/** The client's clock ticks by seconds and acts a little early. */
const SLACK = 3 * SECOND;
/**
 * Each box rolls for itself, so a wave may hold several gold boxes or none.
 */
const GOLD_CHANCE = 0.25;
/** A wave of boxes drops on its first tick; on each later tick a bot opens one. */
const BEATS_A_WAVE = 4;

/**
 * One guild's banquet on one day, shared by its diners. partyOf makes it when it is first needed,
 * the requests read and change it, and the alarm drives its boxes. It outlives a diner's leaving,
 * so who comes back finds the same questions and boxes.
 */
interface Party {
  guildId: number;
  day: number;
  /**
   * Drawn once for the whole guild. The place in this list decides when a question is asked, so
   * the order must not change during the day.
   */
  quiz: QuesAndAnswer[];
  /** How many players were right, by question id. */
  right: Record<number, number>;
  /** 0 before the first. */
  wave: number;
  /**
   * Those of the current wave that are still closed. The array is replaced on each change, not
   * edited.
   */
  boxes: Box[];
}

/**
 * Parties of earlier days may linger in the list until partyOf adds a new one, so read it through
 * partiesToday.
 */
const parties = new SharedState('banquets', () => ({ list: [] as Party[] }));

/**
 * A function, not a constant, so that each player and each day gets an answers array of its own.
 */
const freshSeat = () => ({
  /** Of the venue that the player is in, else 0. */
  guildId: 0,
  answers: [] as AnswerInfo[],
  bonus: 0,
  /** When contribution is due next, and how much of that wait was over at the last leaving. */
  due: 0,
  waited: 0,
  /** The player as the others last saw them. */
  shown: '',
});
const seats = new PlayerState('banquetSeat', freshSeat);

const period = (): number => tables.globalNumber(GLOBAL_ID.CLUBBANTIME) * SECOND;
const waves = () => tables.rows('activity_boxbatch');
/**
 * False before the start as well, so it can't tell whether an event is running. The moment of the
 * end counts as ended.
 */
const hasEnded = (game: GameServer, eventId: number): boolean => game.clock.now() >= eventWindow(game, eventId).end;
const partiesToday = (game: GameServer): Party[] =>
  parties.of(game).list.filter(({ day }) => day === dayStart(game.clock.now()));

/**
 * Finds today's party of the guild or makes it. Making one also drops the parties of earlier days,
 * since the list is rebuilt from today's.
 */
function partyOf(game: GameServer, guildId: number): Party {
  const today = partiesToday(game);
  const known = today.find(party => party.guildId === guildId);
  if (known) return known;
  const party = {
    guildId,
    day: dayStart(game.clock.now()),
    quiz: drawQuiz(game.random),
    right: {},
    wave: 0,
    boxes: [],
  };
  parties.of(game).list = [...today, party];
  // The alarm only reaches parties that exist. One made in the middle of the box event therefore
  // has to catch up with the current wave here. It must be in the list by then.
  launchDueWave(game, party);
  return party;
}

/** Contribution is paid for whole periods. One that would end after the banquet is not paid any more. */
const isTooLate = ({ game }: Player, due: number): boolean => due > eventWindow(game, BANQUET).end + SLACK;

/**
 * A seat with guildId 0 belongs to nobody at the table. The refusal throws, so callers can also
 * use this as a mere check.
 */
const ownParty = (player: Player): Party => partyOf(player.game, seats.of(player).guildId || refuse('你不在席上'));

// ---- who is there ----

const dinersOf = (game: GameServer, guildId: number): Player[] =>
  game.online.filter(player => seats.of(player).guildId === guildId);

/**
 * Bots have no seat of their own: those of the guild count as present, up to the number in the
 * table. A guild that is gone has none.
 */
function botsAt(game: GameServer, guildId: number): Player[] {
  const guild = findGuild(game, guildId);
  const bots = guild ? membersOf(game, guild).filter(member => member.isBot) : [];
  return bots.slice(0, tables.globalNumber(GLOBAL_ID.JUNTO_PLAYERSHOW));
}

function tell<Id extends PacketId>(game: GameServer, guildId: number, id: Id, fields: Answer<Id>): void {
  for (const diner of dinersOf(game, guildId)) diner.push(id, fields);
}

/**
 * Keep this small and its fields in a fixed order, because its JSON text is what afterRequest
 * compares to see whether a diner looks different.
 */
function guestOf(player: Player): PartyPlayer {
  const { playerId, playerName, title, personal, camp } = cardOf(player);
  return { playerId, playerName, title, personal, camp };
}

/**
 * Does nothing for a player without a seat, so it can be called on entering and on a change of
 * guild without checking first. The seat is cleared before the others are told, so the one who
 * leaves gets no message.
 */
function leave(player: Player): void {
  const { game } = player;
  const seat = seats.of(player);
  const { guildId } = seat;
  if (!guildId) return;
  seat.guildId = 0;
  // Keeps the part of the wait that is over. With a period of 60 seconds and 20 still to go, 40
  // are kept, and the next arrival waits only 20. Before the banquet starts the due time is more
  // than a period away, which would give a negative number, hence the 0. A payment long overdue
  // counts as one period at most.
  seat.waited = Math.max(0, Math.min(period(), period() - (seat.due - game.clock.now())));
  tell(game, guildId, PacketID.WS_MSG_JUNTO_LEAVE_DINNER, { player: guestOf(player) });
}

// ---- the quiz ----

function askedAt(game: GameServer, party: Party, index: number): number {
  // Spreads the questions evenly over the quiz. With 10 questions in 600 seconds, index 3 is asked
  // after 180. An index equal to the length gives the end, which quizProgress needs after the last
  // question.
  const { start, end } = eventWindow(game, QUIZ);
  return start + Math.round(((end - start) * index) / party.quiz.length);
}

/**
 * The current question counts from 1. It is NONE before the quiz, and one past the last when the
 * quiz has ended. The next time is sent as what remains from now, not as a moment; during the last
 * question it runs to the end of the quiz.
 */
function quizProgress(game: GameServer, party: Party): Progress {
  const now = game.clock.now();
  if (hasEnded(game, QUIZ)) return { askCurrNum: party.quiz.length + 1, nextQuesTime: NONE };
  const asked = party.quiz.filter((_, i) => askedAt(game, party, i) <= now).length;
  return { askCurrNum: asked || NONE, nextQuesTime: asked ? askedAt(game, party, asked) - now : NONE };
}

// ---- the boxes ----

/** The times at which something happens to the boxes; the last is their end. */
function beats(game: GameServer): number[] {
  // Three waves make 12 steps and thus 13 times: the first is the start, the fifth and ninth bring
  // the next waves, the thirteenth is the end.
  const { start, end } = eventWindow(game, BOXES);
  const count = waves().length * BEATS_A_WAVE;
  return Array.from({ length: count + 1 }, (_, i) => start + Math.round(((end - start) * i) / count));
}

/**
 * Tells whether a wave was launched; beat opens a box only if not. The number comes from the times
 * passed: 1 to 4 give wave 1, 5 gives wave 2. None passed, or the end reached, leads to an index
 * without a row, so nothing happens. Working from the clock, it may be called at odd moments.
 */
function launchDueWave(game: GameServer, party: Party): boolean {
  const wave = Math.ceil(beats(game).filter(time => time <= game.clock.now()).length / BEATS_A_WAVE);
  const row = waves()[wave - 1];
  if (!row || wave === party.wave) return false;
  party.wave = wave;
  // Boxes left from the wave before are dropped. Ids carry the wave number, 200 and up for the
  // second, so a late request for an old box does not hit a new one as long as a wave has no more
  // than 100.
  party.boxes = Array.from({ length: row.Num }, (_, i) => ({
    id: wave * 100 + i,
    type: game.random.chance(GOLD_CHANCE) ? BOX_TYPE.GOLD : BOX_TYPE.SILVER,
  }));
  const launch = { boxList: party.boxes, boxBatchCurrNum: wave, boxNumMax: row.Num };
  tell(game, party.guildId, PacketID.WS_MSG_JUNTO_LAUNCH_BOX, launch);
  return true;
}

/**
 * Filtering makes a new array. That is why beat can loop over the old one while it empties the
 * party.
 */
function takeBox(game: GameServer, party: Party, box: Box): void {
  party.boxes = party.boxes.filter(one => one !== box);
  tell(game, party.guildId, PacketID.WS_MSG_JUNTO_UPDATE_BOX, { delBoxId: box.id, boxCurrNum: party.boxes.length });
}

function beat(game: GameServer, party: Party): void {
  // At the end the remaining boxes are taken one by one, so that the diners get a message for
  // each. Before that, a beat either launches a wave or lets a bot take one box; without bots the
  // boxes stay for the players.
  if (hasEnded(game, BOXES)) for (const box of party.boxes) takeBox(game, party, box);
  else if (!launchDueWave(game, party) && party.boxes.length && botsAt(game, party.guildId).length)
    takeBox(game, party, game.random.pick(party.boxes));
}

/**
 * Before the first wave the number is 0 and finds no row, so the maximum falls back to 0.
 */
const boxProgress = (game: GameServer, { wave, boxes }: Party): Progress => ({
  boxBatchCurrNum: hasEnded(game, BOXES) ? NONE : wave,
  boxBatchNumMax: waves().length,
  boxCurrNum: boxes.length,
  boxNumMax: waves()[wave - 1]?.Num ?? 0,
  boxList: boxes,
});

/**
 * Contribution is both an item that the player holds and something that addContribution records.
 * Paying it takes both calls; the bounty rewards do the same.
 */
function payContribution(player: Player, num: number, windType?: number): void {
  player.give([{ itemId: ITEM_ID.JUNTO_DONATE, num }], windType);
  addContribution(player, num);
}

export const feature: Feature = {
  answers: {
    /** The reply has no schema, so it is empty. */
    [PacketID.WS_MSG_JUNTO_DINNER_DATA]: player => player.push(PacketID.WS_MSG_JUNTO_DINNER_DATA, null),
    // A seat may still be taken after the banquet, so the event's end is checked too.
    [PacketID.WS_MSG_JUNTO_OPENDINNER]: player => ({
      inParty: seats.of(player).guildId && !hasEnded(player.game, BANQUET) ? 1 : 0,
    }),

    /** The venue opens at the start of the notice phase. */
    [PacketID.WS_MSG_JUNTO_GO_DINNER]: player => {
      const { game } = player;
      const { id: guildId } = ownGuild(player);
      if (!isEventIn(game, BANQUET, 'PreTime')) requireEvent(player, BANQUET);
      leave(player); // after a lost line the seat is still taken
      // The party is fetched while the player has no seat, so a wave launched by this does not
      // reach him as a message. It comes with the progress below.
      const [party, seat, guest] = [partyOf(game, guildId), seats.of(player), guestOf(player)];
      // Sent before the seat is taken, so only the others hear of the arrival.
      tell(game, guildId, PacketID.WS_MSG_JUNTO_UPDATA_PLAYER_DATA, { player: guest });
      // Waiting starts with the banquet, not with the notice phase. With a period of 60 seconds
      // and 40 already waited, the first payment is due 20 seconds after the later of now and the
      // start.
      const due = Math.max(game.clock.now(), eventWindow(game, BANQUET).start) + period() - seat.waited;
      Object.assign(seat, { guildId, due, shown: JSON.stringify(guest) });
      player.push(PacketID.WS_MSG_JUNTO_UPDATA_DINNER_DATA, {
        progress: { ...quizProgress(game, party), ...boxProgress(game, party) },
        answerInfoList: seat.answers,
        nextGetContTime: due,
        addContNum: seat.bonus,
        addContEff: RATE.BASE,
        qaaList: party.quiz,
        boxEndTime: eventWindow(game, BOXES).end,
      });
      // The player is in this list too, as the seat is taken by now.
      return { playerList: [...dinersOf(game, guildId), ...botsAt(game, guildId)].map(guestOf) };
    },
    [PacketID.WS_MSG_JUNTO_LEAVE_DINNER]: leave,

    [PacketID.WS_MSG_JUNTO_DINNER_BANGGONG]: player => {
      const { game } = player;
      const seat = seats.of(player);
      ownParty(player);
      // Asked before the waiting time, so that someone whose last period would run past the end
      // hears that it is over, not that he should wait.
      if (isTooLate(player, seat.due)) refuse('席散了');
      if (seat.due > game.clock.now() + SLACK) refuse('再坐一会儿');
      // Counted on from the old due time, not from now. A late request loses nothing, and the next
      // period may be due at once.
      seat.due += period();
      // The bonus at this moment counts for the whole period, even if the wine came halfway. With
      // 90 seconds and a bonus of 10 this is 1.5 × 30 = 45.
      payContribution(player, Math.floor((period() / MINUTE) * (RATE.BASE + seat.bonus)));
      return { nextGetContTime: seat.due };
    },

    [PacketID.WS_MSG_JUNTO_DINNER_SPEED]: player => {
      const seat = seats.of(player);
      ownParty(player);
      requireEvent(player, BANQUET);
      if (isTooLate(player, seat.due)) refuse('席快散了，这坛酒来不及喝');
      // What is still missing to the upper limit. With a limit of 45 and a bonus of 20, 5 are
      // left, and the next jar adds 5 instead of 10 for the same price.
      const room = Number(tables.global(GLOBAL_ID.JUNTO_BONUSLIMIT)[1]) - RATE.BASE - seat.bonus;
      if (room <= 0) refuse('帮贡获取速度已达上限');
      const [cost] = tables.global(GLOBAL_ID.JUNTO_BONUSBONUS);
      // Paid before the bonus rises, so a refusal thrown here leaves the seat as it was.
      player.spend(parseGoods(String(cost)));
      return { addContNum: (seat.bonus += Math.min(room, RATE.JAR)) };
    },

    /** A question stays open until the quiz ends, since a client that was paused lags behind. */
    [PacketID.WS_MSG_JUNTO_DINNER_ANSWER]: (player, { info: { quesId, chooseId } }) => {
      const { game } = player;
      const [party, { answers }] = [ownParty(player), seats.of(player)];
      // An unknown question gives -1, which finds nothing in the quiz and ends in the refusal
      // below.
      const index = party.quiz.findIndex(({ id }) => id === quesId);
      const question = party.quiz[index] ?? refuse('没有这道题');
      const thought = game.clock.now() - askedAt(game, party, index);
      if (thought < -SLACK) refuse('还没问到这道题');
      if (hasEnded(game, QUIZ)) refuse('答题已经结束了');
      if (question.answerList?.[chooseId] === undefined) refuse('没有这个答案');
      if (answers.some(answer => answer.quesId === quesId)) refuse('这道题答过了');
      const isRight = chooseId === question.rightAnswer;
      // Bots answer nothing in truth; they are reckoned from the time. After 25 seconds two have
      // found it, if at least two are there. An answer that comes a little early has a negative
      // time, which counts as 0.
      const bots = Math.min(botsAt(game, party.guildId).length, Math.floor(Math.max(0, thought) / BOT_THINKS));
      const players = party.right[quesId] ?? 0;
      // One player was right before and two bots are reckoned: that makes three, so no double
      // points. With no player before, it is two, and this answer is the third.
      const top3 = isRight && players + bots < QUICKEST ? 1 : 0;
      // Wrong answers are kept as well, so each question allows one try. Only right ones raise the
      // count for the guild.
      answers.push({ quesId, chooseId, top3 });
      if (isRight) {
        party.right[quesId] = players + 1;
        payContribution(player, ANSWER_POINTS * (1 + top3), mwinTypeConst.REWARD_TYPE_GANG_PARTY_ANSWER);
      }
      return { top3 };
    },

    [PacketID.WS_MSG_JUNTO_OPENBOX_BOX]: (player, { boxId }) => {
      const party = ownParty(player);
      const box = party.boxes.find(({ id }) => id === boxId) ?? refuse('慢了一步，箱子被人开走了');
      // The box goes first, so that nobody else can open it, and then the reward is rolled.
      takeBox(player.game, party, box);
      const rewardId = Number(player.random.pick(tables.row('activity_box', 'BoxID', box.type).RewardId));
      player.give(rollReward(player.random, rewardId), mwinTypeConst.REWARD_TYPE_GANG_PARTY_BOX);
    },
  },

  alarms: [
    {
      // Without a party today there is nothing to wake up for, and after the last beat neither:
      // both give Infinity. The time must be later than the last one, or the same beat would ring
      // again.
      next: (game, after) => (partiesToday(game).length && beats(game).find(time => time > after)) || Infinity,
      ring: game => partiesToday(game).forEach(party => beat(game, party)),
    },
    eventAlarm(BANQUET, 'start', game =>
      allGuilds(game).forEach(({ id }) =>
        announce(game, OPENS_MESSAGE, { guildId: id, until: eventWindow(game, BANQUET).end }),
      ),
    ),
  ],

  afterRequest(player) {
    const seat = seats.of(player);
    const guest = seat.guildId && guestOf(player);
    // Without a seat the guest is 0, and it ends here. Entering stores the text too, so the
    // request that brought the player in causes no second message.
    if (!guest || JSON.stringify(guest) === seat.shown) return;
    seat.shown = JSON.stringify(guest);
    tell(player.game, seat.guildId, PacketID.WS_MSG_JUNTO_UPDATEPLAYER, { player: guest });
  },
  /** The others see the player go; the seat is kept. */
  atLeave(player) {
    // Diners are counted among those online, so the kept seat gets no messages meanwhile. The due
    // time stands still, and entering again turns it into time waited.
    const { guildId } = seats.of(player);
    if (guildId) tell(player.game, guildId, PacketID.WS_MSG_JUNTO_LEAVE_DINNER, { player: guestOf(player) });
  },
  on: { guildChanged: leave },
  // Writes over each field in place. The venue is cleared too, so who sits there over midnight has
  // to go in again.
  onNewDay: player => void Object.assign(seats.of(player), freshSeat()),
};

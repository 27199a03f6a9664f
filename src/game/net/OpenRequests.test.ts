/*
 * Checks when a request is held back because an earlier one has no answer yet, and what sets it
 * free again. Each test plays a game as 'veteran', delays, silences or refuses answers through
 * `game.server.trouble`, sends requests at chosen moments and counts those that left. A request
 * that is held back raises no error here; it is only missing from the count.
 */
import { expect, test } from 'vitest';
import { stockOf } from '#server/features/arena/tickets';
import { mactSpurtProto } from '#src/game/features/activity/ActSpurtProto';
import { mcloudSpaceProto } from '#src/game/features/cloudspace/CloudSpaceProto';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { mrankProto } from '#src/game/features/rank/RankProto';
import { mtowerProto } from '#src/game/features/tower/TowerProto';
import { ALL_STAGES, mknightTrialConst } from '#src/game/features/trial/KnightTrialConst';
import { mknightTrialProto } from '#src/game/features/trial/KnightTrialProto';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { PlayedGame } from '#test/playedGame';

const {
  WS_MSG_JUNTO_DONATE: DONATE,
  WS_MSG_STOP_PAY: BUY,
  WS_MSG_JUNTO_LIST: ASK,
  WS_MSG_PLAYER_NAME: RENAME,
  WS_MSG_ARENA_BUY_TICKET: BUY_TICKET,
  WS_MSG_ARENA_PLAY_INFO: TICKETS,
  WS_MSG_ARENA_CHALLENGE_INFO: OPPONENTS,
  WS_MSG_ARENA_REFRESH: REFRESH,
} = PacketID;
const donate = () => GameProxy.sendMessage(DONATE);
/**
 * Returns the sender instead of sending, so that the table can name a purchase without making it.
 */
const buy = (ShopID: number) => () => GameProxy.sendMessage(BUY, { ShopID, num: 1 });
const claimTrial = (tier: number) =>
  mknightTrialProto.toKnightTrialStageRewardReq(mknightTrialConst.TRIAL_ID.BOSS_1, tier);
const rename = (name: string) => () => GameProxy.sendMessage(RENAME, { name, type: 0 });
const ask = () => GameProxy.sendMessage(ASK);
/** Answered by the packet that also answers the question for the tickets, and that comes by itself after a duel. */
const buyTicket = () => GameProxy.sendMessage(BUY_TICKET, { count: 1 });
/**
 * Only a question, so it is never held back itself; it is here because its answer could be
 * mistaken for that of a purchase.
 */
const askForTickets = () => GameProxy.sendMessage(TICKETS);

// What a case leaves out is filled in below: answers take 2.5 seconds, the first request is a
// donation, and the second repeats the first. So after 2 seconds an equal one is still held back,
// and after 2.7 it leaves.
test.each<{
  name: string;
  late?: number;
  first?: () => void;
  between?: (game: PlayedGame) => unknown;
  second?: () => void;
  sent: number;
}>([
  { name: 'an equal one waits for the answer', between: game => game.run(2), sent: 1 },
  { name: 'also for longer than a heartbeat', late: 12, between: game => game.run(11), sent: 1 },
  { name: 'and goes out after it', between: game => game.run(2.7), sent: 2 },
  { name: 'another good is another request', first: buy(1), second: buy(2), sent: 2 },
  { name: 'the same good is not', first: buy(1), second: buy(1), sent: 1 },
  { name: 'another name waits too: names go one at a time', first: rename('甲'), second: rename('乙'), sent: 1 },
  { name: 'what only asks may be asked twice', first: ask, second: ask, sent: 2 },
  { name: 'a refusal is an answer', first: buy(1), between: game => game.run(2.7), second: buy(1), sent: 2 },
  { name: 'a new connection forgets the old', between: game => game.reconnect(), sent: 2 },
])('$name', async ({ late = 2.5, first = donate, between, second = first, sent }) => {
  const game = await PlayedGame.as('veteran');
  // Set only after the game has been entered, so the delay applies to the requests of the test.
  game.server.trouble.late = late;
  first();
  await between?.(game);
  second();
  // Only these four kinds are counted, as the game sends other packets too.
  expect(game.sent.filter(id => [DONATE, BUY, ASK, RENAME].includes(id as never))).toHaveLength(sent);
});

// Several packets can look like the answer to a purchase. In the second case the question sent at
// 0 is answered at 1 and the purchase sent at 0.5 at 1.5, so the packet at second 1 must not free
// the purchase.
test.each<{
  name: string;
  /** What happens at which second. Whatever is sent at 0 is answered at 1. */
  steps: [second: number, step: (game: PlayedGame) => unknown][];
  /** From which second on a ticket can be bought again. */
  free: number;
}>([
  { name: 'its own answer', steps: [[0, buyTicket]], free: 1 },
  {
    name: 'not the answer to an earlier question',
    steps: [
      [0, askForTickets],
      [0.5, buyTicket],
    ],
    free: 1.5,
  },
  {
    name: 'not the answer to a later question',
    steps: [
      [0, buyTicket],
      [0.5, askForTickets],
    ],
    free: 1,
  },
  {
    name: 'not what the server sends unasked',
    steps: [
      [0, game => game.player.push(TICKETS, stockOf(game.player))],
      [0.5, buyTicket],
    ],
    free: 1.5,
  },
  {
    name: 'not the answer to another deed',
    steps: [
      [0, () => GameProxy.sendMessage(REFRESH)],
      [0.2, () => GameProxy.sendMessage(OPPONENTS)],
      [0.5, buyTicket],
    ],
    free: 1.5,
  },
  {
    name: 'also when an earlier question got no answer',
    steps: [
      [0, game => game.server.trouble.silent.add(TICKETS)],
      [0, askForTickets],
      [0.5, buyTicket],
    ],
    free: 1.5,
  },
  {
    name: 'a refusal',
    steps: [
      [0, game => game.server.trouble.refused.set(BUY_TICKET, '卖完了')],
      [0, askForTickets],
      [0.5, buyTicket],
    ],
    free: 1.5,
  },
])('what frees a deed: $name', async ({ steps, free }) => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.late = 1;
  let now = 0;
  // Takes a moment counted from the start, not a duration, so the steps of a case must be listed
  // in order of time. Two steps at the same second run with no time between them.
  const goTo = async (second: number) => {
    await game.run(second - now);
    now = second;
  };
  for (const [second, step] of steps) {
    await goTo(second);
    step(game);
  }
  // The margin of 0.1 on both sides pins the moment down: for a `free` of 1.5 a purchase is still
  // refused at 1.4 and possible at 1.6.
  await goTo(free - 0.1);
  // Dropped and not queued: the count is 2 at the end, not 3, though this makes three attempts.
  buyTicket();
  expect(game.timesSent(BUY_TICKET)).toBe(1);
  await goTo(free + 0.1);
  expect(GameProxy.instance.isWaitingFor(BUY_TICKET)).toBe(false);
  buyTicket();
  expect(game.timesSent(BUY_TICKET)).toBe(2);
});

test.each<[string, number, (isAll: boolean) => void]>([
  ['board', PacketID.WS_MSG_RANK_PROGRESS_REW, all => mrankProto.toGetRankProgressRewReq(1001, all ? [] : [1])],
  ['sprint', PacketID.WS_MSG_ACTIVITY_SPRINT_REWARD, all => mactSpurtProto.toGetSprintRewardReq(1, 1, all ? [] : [1])],
  ['cloud space', PacketID.WS_MSG_CLOUD_GET_REWARD, all => mcloudSpaceProto.toGetRewardReq(all ? 0 : 1)],
  ['tower', PacketID.WS_MSG_TOWER_GET_PERIOD_REW, all => mtowerProto.towerGetPeriodRewReq(1, all ? 0 : 5, all)],
  ['trial', PacketID.WS_MSG_KNIGHTTRIAL_STAGE_REWARD, all => claimTrial(all ? ALL_STAGES : 5)],
  [
    'applicants',
    PacketID.WS_MSG_JUNTO_PASS_REQ,
    all => (all ? mjuntoProto.passAllJoinReq() : mjuntoProto.passJoinReq(['1'])),
  ],
])('%s: a single one is not asked for while all are on their way', async (_name, packetId, send) => {
  const game = await PlayedGame.as('veteran');
  // Without answers the requests stay open, so what is held back depends only on which were sent
  // before.
  game.server.trouble.silent.add(packetId);
  send(false);
  // Goes out although the single one is open: a request for all covers a single one, but not the
  // other way round.
  send(true);
  expect(game.timesSent(packetId)).toBe(2);
  // A new connection forgets what was open, so the same pair can be tried in the opposite order.
  await game.reconnect();
  send(true);
  send(false);
  // The count runs on across the reconnect: two from before and the one for all. The single one
  // after it was held back.
  expect(game.timesSent(packetId)).toBe(3);
});

test('what a server never answers is blocked until it answers something much later, or the line is replaced', async () => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.silent.add(DONATE);
  const signs = [];
  // The pauses add up to 0.3, 0.8, 19.5 and 20.5 seconds after the first donation. The sign of
  // waiting is not yet on at the first, on at the next two and off at the last, while the
  // donations repeated in between are not sent.
  for (const seconds of [0.3, 0.5, 18.7, 1]) {
    donate();
    await game.run(seconds);
    signs.push([game.timesSent(DONATE), game.isWaiting]);
  }
  expect(signs).toEqual([
    [1, false],
    [1, true],
    [1, true],
    [1, false],
  ]);
  // By 30.5 seconds the block is gone. Of the two donations that follow at once, the first leaves
  // and blocks the second, which makes 2.
  await game.run(10);
  donate();
  donate();
  expect(game.timesSent(DONATE)).toBe(2);
  // Here no time has to pass: the second donation is still unanswered, yet the new line lets the
  // third out at once.
  await game.reconnect();
  donate();
  expect(game.timesSent(DONATE)).toBe(3);
});

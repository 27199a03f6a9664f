/*
 * Drives worlds with a hand-moved machine clock and checks when resets and alarms ring while time
 * passes, is skipped, is set back or goes by between a save and a restart. Several tests share a
 * diary, a feature that notes each ring with the game clock's time. A restart is a second
 * customGame that is given the first one's save. Game days begin at 6:00 and weeks on Monday at
 * that hour.
 */
import { expect, test } from 'vitest';
import { DAY, dayStart, daysBetween, HOUR, nextTimeOfDay, weekday, weekStart } from '#server/core/calendar';
import { HandClock } from '#server/core/Clock';
import type { Feature } from '#server/core/Feature';
import type { Player } from '#server/core/Player';
import { PacketID } from '#src/game/net/PacketID';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { customGame } from '#test/customGame';

/** Local time in January 2030, whose 7th is a Monday. */
const at = (day: number, hour: number, minute = 0): number => new Date(2030, 0, day, hour, minute).getTime();

// A minute before 6:00 Monday still counts as Sunday, in the week that began on 31 December, which
// is day 0 here. At exactly 20:00 the next time is not now but Thursday the 10th, as the days
// asked for are Monday and Thursday.
test.each([
  { time: at(7, 5, 59), day: at(6, 6), weekday: 7, week: at(0, 6), next: at(7, 20) },
  { time: at(7, 6), day: at(7, 6), weekday: 1, week: at(7, 6), next: at(7, 20) },
  { time: at(7, 20), day: at(7, 6), weekday: 1, week: at(7, 6), next: at(10, 20) },
  { time: at(14, 0, 30), day: at(13, 6), weekday: 7, week: at(7, 6), next: at(14, 20) },
])('the calendar, case %#', ({ time, ...expected }) => {
  const next = nextTimeOfDay(time, '20:00', [1, 4]);
  expect({ day: dayStart(time), weekday: weekday(time), week: weekStart(time), next }).toEqual(expected);
  // The server's days must agree with the client's own reset check. From 5:59 a minute more
  // crosses 6:00; from 6:00 an hour less does.
  for (const other of [time - HOUR, time + 60_000, time + 7 * HOUR])
    expect(daysBetween(time, other) !== 0).toBe(mcommonUtil.isTimeDayReset(time, other));
});

interface Shop {
  since: number;
}

/**
 * All rings go into one list, which shows their order. A restarted world given the same `features`
 * goes on writing to it.
 */
function diary() {
  const rung: [string, number][] = [];
  const feature: Feature = {
    onNewDay: ({ game }) => void rung.push(['day', game.clock.now()]),
    onNewWeek: ({ game }) => void rung.push(['week', game.clock.now()]),
    onWorldsNewWeek: game => void rung.push(['world’s week', game.clock.now()]),
    alarms: [
      { next: (_, after) => nextTimeOfDay(after, '20:00'), ring: game => void rung.push(['feast', game.clock.now()]) },
    ],
  };
  return { rung, features: { feature } };
}

test.each(['passes', 'is skipped', 'passes while the server is off'])(
  'alarms ring once and in order when time %s',
  how => {
    const { rung, features } = diary();
    const { game, clock, join } = customGame(features, { clock: new HandClock(at(12, 12)) });
    // The per-player hooks need a player in the world, but not one who is online.
    join('a').leave();
    // The same two days in three ways: the machine's clock moves, the world's offset grows, or a
    // new server starts two days later from the save. The 14th is a Monday, so the week comes
    // before the day, and the world's hooks after the players'.
    if (how === 'passes') clock.advance(2 * 86_400);
    else if (how === 'is skipped') game.clock.forward(2 * 86_400);
    else customGame(features, { clock: new HandClock(at(14, 12)), saved: game.save() });
    expect(rung).toEqual([
      ['feast', at(12, 20)],
      ['day', at(13, 6)],
      ['feast', at(13, 20)],
      ['week', at(14, 6)],
      ['day', at(14, 6)],
      ['world’s week', at(14, 6)],
    ]);
  },
);

// A quarter of an hour is less than the hour from which the clock counts as set back, so the 13th,
// already begun in the saved world, does not begin again. A day or a year back, the days are
// counted from the machine's new time.
test.each([
  { name: 'a quarter of an hour', back: HOUR / 4, rung: [at(14, 6), at(15, 6)] },
  { name: 'a day', back: DAY, rung: [at(13, 6), at(14, 6)] },
  { name: 'a year', back: 365 * DAY, rung: [at(14 - 365, 6), at(15 - 365, 6)] },
])('days begin as they should after the machine’s clock was set back by $name', ({ back, rung: expected }) => {
  const rung: number[] = [];
  const features = { feature: { onNewDay: ({ game }) => void rung.push(game.clock.now()) } satisfies Feature };
  const ahead = customGame(features, { clock: new HandClock(at(13, 6, 10)) });
  const guest = ahead.join('a');
  // Nearly six hours ahead of the world's time. After a day's set-back it stays; after a year's it
  // lies more than 35 days ahead and moves back by that year. The name must not change.
  ahead.game.players.get('a')!.data.states.shop = { opensAt: at(13, 12), name: 'a' };
  guest.leave();
  const { game, clock } = customGame(features, {
    clock: new HandClock(at(13, 6, 10) - back),
    saved: ahead.game.save(),
  });
  // 49 hours, as advance takes seconds.
  clock.advance((2 * DAY) / 1000 + 3600);
  expect(rung).toEqual(expected);
  // What was to open the same day does not wait for a year.
  expect(game.players.get('a')!.data.states.shop).toEqual({
    opensAt: at(13, 12) - (back > 35 * DAY ? back : 0),
    name: 'a',
  });
});

// Numbers can be unsound too: 1e300 is far more than the 50 years allowed for an offset, and -1
// would put the world behind its machine.
test.each([
  undefined,
  null,
  {},
  { offset: 'x', rungUntil: null },
  { offset: 1e300, rungUntil: 0 },
  { offset: -1, rungUntil: 1e18 },
])('a world whose clock is saved as %j goes on with a sound one, and says so', saved => {
  const { rung, features } = diary();
  const { game, join } = customGame(features, { clock: new HandClock(at(12, 12)) });
  join('a').leave();
  const { world, players } = game.save();
  const damaged = { world: { ...world, clock: saved as never }, players };
  const { clock, log } = customGame(features, { clock: new HandClock(at(12, 12)), saved: damaged });
  clock.advance(DAY / 1000);
  expect([rung, log]).toEqual([
    [
      ['feast', at(12, 20)],
      ['day', at(13, 6)],
    ],
    [expect.stringContaining('clock is damaged')],
  ]);
});

// One value on each side of the hour that counts as a set-back.
test.each([HOUR / 2, 20 * DAY])(
  'when the clock goes back by %i ms, a wait neither turns negative nor ends a line',
  back => {
    const waited: number[] = [];
    const ask = (player: Player) => void waited.push(player.game.clock.now() - (player.data.states.shop as Shop).since);
    const feature: Feature = { answers: { [PacketID.WS_MSG_AUCTION_INFO]: ask } };
    const { game, clock, join } = customGame({ feature }, { clock: new HandClock(at(13, 12)) });
    const guest = join('a');
    clock.advance(2);
    game.players.get('a')!.data.states.shop = { since: game.clock.now() } satisfies Shop;
    // Back first, then forward by as much plus a minute. Half an hour back, the world's time
    // stands still, so the waits are 0 and 60,000 ms. Twenty days back, `since` moves along and
    // the wait is 0 again, but then the twenty days are truly lived through and count. The second
    // answer also shows that the line still holds.
    for (const seconds of [-back / 1000, back / 1000 + 60]) {
      clock.advance(seconds);
      guest.send(PacketID.WS_MSG_AUCTION_INFO);
    }
    expect(waited).toEqual([0, 60_000 + (back > HOUR ? back : 0)]);
  },
);

test('of a pause of five years the first month and the last week are lived through', () => {
  const { rung, features } = diary();
  const { game, join } = customGame(features, { clock: new HandClock(at(12, 12)) });
  join('a').leave();
  const end = new Date(2035, 0, 15, 12).getTime();
  customGame(features, { clock: new HandClock(end), saved: game.save() });
  const days = rung.filter(([name]) => name === 'day').map(([, time]) => time);
  // A day wider than the seven days that are lived through, so one day too many would show in the
  // count.
  const last = days.filter(time => time > end - 8 * DAY);
  // 35 days begin from 13 January to 16 February 2030; then time jumps to the last week, with 7
  // more.
  expect([days.length - last.length, last.length, rung.at(-1)]).toEqual([35, 7, ['world’s week', dayStart(end)]]);
  expect(rung.filter(([name, time]) => name === 'week' && time > end - 8 * DAY)).toHaveLength(1);
});

test('skipped time reaches the client, outlives a restart and does not delay the next alarm', () => {
  const { rung, features } = diary();
  const { game, clock, join } = customGame(features, { clock: new HandClock(at(8, 12)) });
  const guest = join('a');
  // 7 hours and 59 minutes on from 12:00 is 19:59, a minute short of the feast.
  guest.send(PacketID.WS_MSG_GM, { cmd: 'time', para1: '7', para2: '59' });
  expect(guest.got(PacketID.WS_MSG_HEART_BEAT)).toMatchObject([{ timeStamp: at(8, 19, 59) }]);
  // By the machine the feast is now due at 12:01, so a wake-up still set for 20:00 must give way
  // to an earlier one.
  clock.advance(61);
  expect(rung).toEqual([['feast', at(8, 20)]]);
  // The machine's clock is the same object, so both worlds agree on the time only if the skipped
  // part was saved.
  const restarted = customGame(features, { clock, saved: game.save() });
  expect([restarted.game.clock.now(), rung.length]).toEqual([game.clock.now(), 1]);
});

test('an alarm that a request sets rings with nobody online, whatever other alarms do', () => {
  let [due, rang] = [Infinity, 0];
  const fail = () => {
    throw new Error('broken');
  };
  // `stuck` names a time long past at each asking, and `failing` throws at the very time the
  // auction is due. Neither may keep the auction from ringing, and the failure is logged once.
  const { clock, join, log } = customGame({
    stuck: { alarms: [{ next: () => 0, ring: () => {} }] },
    failing: { alarms: [{ next: (_, after) => (after < due ? due : Infinity), ring: fail }] },
    auction: {
      answers: { [PacketID.WS_MSG_AUCTION_INFO]: ({ game }) => void (due = game.clock.now() + HOUR) },
      alarms: [{ next: () => due, ring: game => void ([rang, due] = [game.clock.now(), Infinity]) }],
    },
  });
  const guest = join('a');
  guest.send(PacketID.WS_MSG_AUCTION_INFO);
  guest.leave();
  // Copied now, because ringing sets `due` back to Infinity.
  const expected = due;
  // 86,400,000 / 4000 = 21,600 seconds, six hours, well past the hour that was set.
  clock.advance(DAY / 4000);
  expect([rang, log]).toEqual([expected, ['alarm: Error: broken']]);
});

/*
 * Records the requests that a player sends from login to arrival, then replays them against states
 * in which one number each has been damaged, and expects no complaint in the log beyond the two
 * kinds that it filters out. Each round takes the number at one position in each state and tries
 * the damages on it in turn, always starting from the same sound snapshot. The rounds end once no
 * state has a number at that position.
 */
import { expect, test } from 'vitest';
import { isRecord } from '#server/core/Shape';
import { PlayedGame } from '#test/playedGame';

type States = Record<string, object>;
/** Times are no ids. */
const LEAST_TIME = 1e11;
/**
 * With 12 as the number, these give 0, 127, 12.5 and a missing entry. In a list the removal moves
 * the later entries down instead of leaving a hole.
 */
const DAMAGES: ((owner: Record<string, number>, key: string) => void)[] = [
  (owner, key) => (owner[key] = 0),
  (owner, key) => (owner[key] = owner[key]! * 10 + 7),
  (owner, key) => (owner[key] = owner[key]! + 0.5),
  (owner, key) => (Array.isArray(owner) ? owner.splice(Number(key), 1) : delete owner[key]),
];

/** The numbers in it, one of each kind: of all entries of a record or list, only the first is looked at. */
function* numbersIn(value: object): Iterable<{ owner: Record<string, number>; key: string }> {
  // A key that begins with a digit marks a record kept by id, whose entries are taken to be alike.
  // So `{ 5: { a: 1 }, 7: { a: 2 } }` gives only the `a` under 5, while a record with named fields
  // has each of them looked at.
  const isKeyed = Array.isArray(value) || Object.keys(value).some(key => /^\d/.test(key));
  for (const [key, one] of Object.entries(value).slice(0, isKeyed ? 1 : undefined)) {
    if (typeof one === 'number' && one < LEAST_TIME) yield { owner: value as Record<string, number>, key };
    else if (Array.isArray(one) || isRecord(one)) yield* numbersIn(one);
  }
}

test('no number in his own states keeps a player from the town', async () => {
  const game = await PlayedGame.start();
  const { server, local } = game;
  const { open } = server;
  const requests: Uint8Array[] = [];
  // `open` was taken off the server, hence the `call`. The bytes are copied before they are
  // handled, so that the recording does not depend on what becomes of the buffer.
  server.open = line => {
    const { receive, closed } = open.call(server, line);
    return { closed, receive: bytes => (requests.push(bytes.slice()), receive(bytes)) };
  };
  const { data } = server.createPlayer(game.account, 'veteran');
  await game.enter();
  await game.arrive();
  const sound = JSON.stringify(data.states);
  const faults: string[] = [];
  for (let round = 0, isDone = false; !isDone; round++) {
    isDone = true;
    for (const damage of DAMAGES) {
      data.states = JSON.parse(sound) as States;
      const damaged = Object.entries(data.states).flatMap(([name, state]) => {
        // The spread runs the generator to its end before anything is damaged, so a removal can
        // not disturb the walk.
        const number = [...numbersIn(state)][round];
        if (!number) return [];
        damage(number.owner, number.key);
        return `${name} ${number.key}`;
      });
      if (damaged.length) isDone = false;
      // This is the unwrapped `open`. Through the wrapper, each replayed request would be added to
      // the list that the loop below is walking, and it would not end.
      const { receive, closed } = open.call(server, { send: () => {}, close: () => {}, cut: () => {} });
      for (const request of requests) receive(request);
      closed();
      // Emptying the log here lets each damage answer for its own messages only.
      const told = local.log.splice(0).filter(text => !/is damaged and loses|loses its fractions/.test(text));
      if (told.length) faults.push(`${damaged.join(', ')}: ${told.join()}`);
    }
  }
  expect(faults).toEqual([]);
});

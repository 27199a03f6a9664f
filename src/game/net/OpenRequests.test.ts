import { expect, test } from 'vitest';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { PlayedGame } from '#test/playedGame';

const { WS_MSG_JUNTO_DONATE: DONATE, WS_MSG_STOP_PAY: BUY, WS_MSG_JUNTO_LIST: ASK } = PacketID;
const donate = () => GameProxy.sendMessage(DONATE);
const buy = (ShopID: number) => () => GameProxy.sendMessage(BUY, { ShopID, num: 1 });
const ask = () => GameProxy.sendMessage(ASK);

test.each<{
  name: string;
  first?: () => void;
  between?: (game: PlayedGame) => unknown;
  second?: () => void;
  sent: number;
}>([
  { name: 'an equal one waits for the answer', between: game => game.run(2), sent: 1 },
  { name: 'and goes out after it', between: game => game.run(2.7), sent: 2 },
  { name: 'another good is another request', first: buy(1), second: buy(2), sent: 2 },
  { name: 'the same good is not', first: buy(1), second: buy(1), sent: 1 },
  { name: 'what only asks may be asked twice', first: ask, second: ask, sent: 2 },
  { name: 'a refusal is an answer', first: buy(1), between: game => game.run(2.7), second: buy(1), sent: 2 },
  { name: 'a new connection forgets the old', between: game => game.reconnect(), sent: 2 },
])('$name', async ({ first = donate, between, second = first, sent }) => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.late = 2.5;
  first();
  await between?.(game);
  second();
  expect(game.sent.filter(id => [DONATE, BUY, ASK].includes(id as never))).toHaveLength(sent);
});

test('a server that never answers blocks a request for ten seconds, and the player sees that something is under way', async () => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.silent.add(DONATE);
  const signs = [];
  for (const seconds of [0.3, 0.5, 8.7, 1]) {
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
  donate();
  expect(game.timesSent(DONATE)).toBe(2);
});

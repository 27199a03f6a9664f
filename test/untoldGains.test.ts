/*
 * Plays gains whose telling is disturbed by a lost line, a second device or an absence, and checks
 * whether PropModule tells them afterwards. Most tests bring about a gain, break the session with
 * cut, logInAgain or reconnect, and then watch which screens come. One test looks at the pushed
 * packets themselves instead.
 */
import { expect, test } from 'vitest';
import type { Player } from '#server/core/Player';
import { reachFloor } from '#server/features/tower';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { PacketID } from '#src/game/net/PacketID';
import { PlayedGame } from './playedGame';

const { MAIN } = mtowerConst.TOWER_ID;

interface Case {
  gain: string;
  /** By how many seconds the answer comes late. */
  late?: number;
  /** Seconds from the draw until the line is lost. */
  after: number;
  leave: (game: PlayedGame) => unknown;
  isTold: boolean;
}

/**
 * Only breaks the line; unlike logInAgain it leaves the return to the waits that follow.
 */
const cut = (game: PlayedGame) => game.server.cut(game.player);

/** Another device logs in, and after it this one again. */
async function logInAgain(game: PlayedGame): Promise<void> {
  game.server.kick('你的账号在别处登录了', game.player);
  await game.run(5);
  await game.tap('AlertModule.m_btnYes');
  await game.shown('LoginMainModule');
  await game.enter();
}

/**
 * Turning over the cards and opening another screen puts the draw behind the player, so the login
 * has nothing left to tell.
 */
async function goOnAndLogInAgain(game: PlayedGame): Promise<void> {
  await game.tap('全部翻开', 10);
  await game.open('RankMainModule');
  await game.run(4);
  await logInAgain(game);
}

// With late 2.5 and after 1, the line goes 1.5 seconds before the answer is due. With after 20 and
// no delay, the answer has long arrived, and only what the player did since decides.
test.each<Case>([
  { gain: 'whose answer was lost with the line', late: 2.5, after: 1, leave: cut, isTold: true },
  { gain: 'whose answer was lost to another device', late: 2.5, after: 1, leave: logInAgain, isTold: true },
  { gain: 'whose cards lay face down for long', after: 20, leave: logInAgain, isTold: true },
  { gain: 'that the player left behind', after: 20, leave: goOnAndLogInAgain, isTold: false },
])('a ten-draw $gain: told after the login: $isTold', async ({ late = 0, after, leave, isTold }) => {
  const game = await PlayedGame.as('veteran', stock);
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnRecruit');
  // Set only now, so that the login and the way to this button are not slowed down.
  game.server.trouble.late = late;
  await game.tap('招募十次', after);
  // Without this, the case that expects no telling would also pass if no draw had been sent.
  expect(game.sent).toContain(PacketID.WS_MSG_RECRUIT_ROLE);
  await leave(game);
  game.server.trouble.late = 0;
  game.wanted.length = 0;
  await game.opens('MainSceneModule');
  // Leaves time for PropModule to come up, or its absence would prove nothing.
  await game.run(3);
  expect(game.screens.includes('PropModule')).toBe(isTold);
});

test('what a fight brought is told, though another device ended it long after its begin', async () => {
  const game = await PlayedGame.as('veteran', player => reachFloor(player, MAIN, 18));
  await game.open('TowerUIModule', { towerId: MAIN });
  await game.tap('挑战');
  await game.tap('开战', 12);
  // The fight must still run here, or the other device would have nothing to end.
  expect(BattleLogic.instance.isFightIng).toBe(true);
  await logInAgain(game);
  await game.opens('PropModule');
});

test('what was on the screen when the line was lost is not told again', async () => {
  const game = await PlayedGame.as('veteran');
  game.player.give([{ itemId: ITEM_ID.INGOT, num: 60 }], mwinTypeConst.REWARD_TYPE_RECHARGE);
  // The gain has to be seen before the line goes; otherwise telling it again would be right.
  await game.shown('PropModule');
  await game.reconnect();
  expect(game.wanted).not.toContain('PropModule');
});

test('what came on a line that had been dead for long is told on the one that replaces it', async () => {
  const game = await PlayedGame.as('veteran');
  const { clock } = game.local;
  // Bound before the replacement below, which would otherwise call itself without end.
  const now = clock.now.bind(clock);
  let passed = 0;
  // Successive readings add 0, 1, 2 and so on.
  clock.now = () => now() + passed++; // as real time, it does not wait for the login
  game.player.give([{ itemId: ITEM_ID.INGOT, num: 60 }]);
  clock.advance(10);
  const device = await game.join(game.account);
  device.send(PacketID.WS_MSG_HEART_BEAT);
  const told = device.got(PacketID.WS_MSG_REWARD_PUSH);
  // The array must match in length too, so a second push of the same gain fails.
  expect(told).toMatchObject([{ itemlList: [{ itemId: ITEM_ID.INGOT, num: 60 }] }]);
});

test('what was delivered while the player was away is told at the login', async () => {
  const game = await PlayedGame.as('veteran');
  // Cut first, so that the gain finds no line to travel on.
  cut(game);
  game.player.give([{ itemId: ITEM_ID.INGOT, num: 60 }]);
  await game.opens('PropModule');
  expect(game.data.PropModule).toMatchObject({ list: [{ itemId: ITEM_ID.INGOT, num: 60 }] });
});

function stock(player: Player): void {
  player.give([{ itemId: ITEM_ID.XIAKE_POST, num: 10 }]);
}

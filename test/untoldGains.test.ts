import { expect, test } from 'vitest';
import type { Player } from '#server/core/Player';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import { PlayedGame } from './playedGame';

interface Case {
  gain: string;
  /** By how many seconds the answer comes late. */
  late?: number;
  /** Seconds from the draw until the line is lost. */
  after: number;
  leave: (game: PlayedGame) => unknown;
  isTold: boolean;
}

const cut = (game: PlayedGame) => game.server.cut(game.player);

/** Another device logs in, and after it this one again. */
async function logInAgain(game: PlayedGame): Promise<void> {
  game.server.kick('你的账号在别处登录了', game.player);
  await game.run(5);
  await game.tap('AlertModule.m_btnYes');
  await game.shown('LoginMainModule');
  await game.enter();
}

test.each<Case>([
  { gain: 'whose answer was lost with the line', late: 2.5, after: 1, leave: cut, isTold: true },
  { gain: 'whose answer was lost to another device', late: 2.5, after: 1, leave: logInAgain, isTold: true },
  { gain: 'that was on the screen for long', after: 8, leave: logInAgain, isTold: false },
])('a ten-draw $gain: told after the login: $isTold', async ({ late = 0, after, leave, isTold }) => {
  const game = await PlayedGame.as('veteran', stock);
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnRecruit');
  game.server.trouble.late = late;
  await game.tap('招募十次', after);
  expect(game.sent).toContain(PacketID.WS_MSG_RECRUIT_ROLE);
  await leave(game);
  game.server.trouble.late = 0;
  game.wanted.length = 0;
  await game.opens('MainSceneModule');
  await game.run(3);
  expect(game.screens.includes('PropModule')).toBe(isTold);
});

test('what was on the screen when the line was lost is not told again', async () => {
  const game = await PlayedGame.as('veteran');
  game.player.give([{ itemId: ITEM_ID.INGOT, num: 60 }], mwinTypeConst.REWARD_TYPE_RECHARGE);
  await game.shown('PropModule');
  await game.reconnect();
  expect(game.wanted).not.toContain('PropModule');
});

test('what was delivered while the player was away is told at the login', async () => {
  const game = await PlayedGame.as('veteran');
  cut(game);
  game.player.give([{ itemId: ITEM_ID.INGOT, num: 60 }]);
  await game.opens('PropModule');
  expect(game.data.PropModule).toMatchObject({ list: [{ itemId: ITEM_ID.INGOT, num: 60 }] });
});

function stock(player: Player): void {
  player.give([{ itemId: ITEM_ID.XIAKE_POST, num: 10 }]);
}

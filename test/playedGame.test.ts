/*
 * Checks the harness by playing it: taps, the shared clock, a guest beside the player, and the
 * collecting of faults. Each test starts its own game with `PlayedGame.as`, which closes the
 * running one first. What the server holds is then compared with what the client shows, sends or
 * throws.
 */
import { expect, test, vi } from 'vitest';
import { mtime } from '#src/framework';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { UI_EVENT } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { touchPoint } from '#test/touch';

test('taps wait for their target, find it by its caption, and drag the town to a far door', async () => {
  const game = await PlayedGame.as('newcomer');
  expect(game.screens).toEqual([ModuleName.MainSceneModule]);
  let answer = '';
  mpopupUtil.alert({ msg: '[b]喝茶[/b]吗', yes: '来一壶', yesFunc: () => (answer = 'yes') });
  await game.shown(ModuleName.AlertModule);
  expect(game.texts('AlertModule')).toContain('喝茶吗');
  // The alert covers the town, so this tap has to fail and leave the alert open for the next one.
  await expect(game.tap('MainSceneModule.m_bottom.m_btnPackage')).rejects.toThrow(/meets AlertModule/);
  await game.tap('来一壶');
  expect(answer).toBe('yes');

  const door = game.find('MainSceneModule.m_bg.m_layer1.m_btnAuction');
  const touched = vi.fn();
  door.on(UI_EVENT.TOUCH_END, touched);
  // No point of the door can be touched yet, so the tap below has to bring it into view by itself.
  expect(touchPoint(door)).toBeNull();
  await game.tap(door);
  expect(touched).toHaveBeenCalledOnce();
});

test('both sides keep one time, over a jump and a broken line', async () => {
  const game = await PlayedGame.as('newcomer');
  const before = game.server.clock.now();
  await game.skip(3 * 86400);
  expect(mtime.getTime()).toBeGreaterThan(before + 3 * 86400_000);
  // Client time and device time are checked separately, as one could jump while the other stayed
  // behind.
  for (const time of [mtime.getTime(), Date.now()]) expect(Math.abs(time - game.server.clock.now())).toBeLessThan(2000);
  await game.reconnect();
  // `as` emptied `sent` on arrival, so a login found here comes from the reconnect.
  expect(game.sent).toContain(PacketID.WS_MSG_LOGIN);
});

test('a second player is served beside the first, and hears refusals', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other', 'newcomer');
  expect(other.ask(PacketID.WS_MSG_PLAYER_ATTR).level).toBe(1);
  expect(muser.myData.attrInfo[GLOBAL_ID.USER_LEVEL]).toBeGreaterThan(1);
  game.server.trouble.refused.set(PacketID.WS_MSG_PLAYER_ATTR, '打烊了');
  expect(() => other.ask(PacketID.WS_MSG_PLAYER_ATTR)).toThrow('打烊了');
  // The list still holds just the first answer: a refusal throws and is not filed as one.
  expect(other.got(PacketID.WS_MSG_PLAYER_ATTR)).toHaveLength(1);
});

test('a fault of the client and an unanswered request are found', async () => {
  const game = await PlayedGame.as('newcomer');
  mpopupUtil.alert({
    msg: '?',
    yesFunc: () => {
      throw new Error('planted');
    },
  });
  await game.tap('AlertModule.m_btnYes');
  // `check` also takes the faults out, so the call at the end does not meet this one again.
  expect(() => PlayedGame.check()).toThrow('planted');
  GameProxy.sendMessage(PacketID.WS_MSG_KICK_OFF); // only ever pushed
  await game.run(0.1);
  // Closing moves the faults to a list outside the game, where `check` finds them although no game
  // is running.
  game.close();
  expect(() => PlayedGame.check()).toThrow(/no feature answers packet \d+ \(WS_MSG_KICK_OFF\)/);
});

/*
 * Plays the errand board from end to end, with a game client run against the server code in the
 * same process. Each test prepares a player's errands in the callback of PlayedGame.as, taps
 * through the screens and checks counts, texts and toasts. Some delay the server's answers through
 * trouble.late, to check what the board shows and allows while a reply is on its way.
 */
import { expect, test } from 'vitest';
import { markAffairDone } from '#server/base/affairs';
import { setLevel, setRoadNode } from '#server/base/character';
import { errands } from '#server/features/errands';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import type { ResInstanceUIGui } from '#src/gen/gui/World';
import { PlayedGame } from '#test/playedGame';
import { tapInStory, tapPlace, tapThrough } from '#test/story';
import { WorldResInstanceLogic } from '#src/game/features/world/WorldResInstanceLogic';
import { isAtEnd } from '#src/game/widgets/lists/isAtEnd';

const BOARD = 'WorldResourceInstanceModule';
const COIN = 3010001;
/**
 * Looks the board up anew at each call, so an assertion reads the screen as it is at that moment.
 */
const view = (game: PlayedGame) => game.find<ResInstanceUIGui>(BOARD);

test('an errand is played, another bought, and those done before are passed fast', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // Affair 50001 is pending twice, so an errand can't be told by its affair id alone; the
    // requests use its position in the list.
    errands.of(player).types[1] = {
      pending: [50001, 50004, 50002, 50001].map(affairId => ({ affairId, affairType: 0 })),
      bought: 2,
    };
  });
  // Taken before anything is played, so the checks below compare differences and don't depend on
  // what the veteran owns.
  const [coins, ingots] = [game.player.count(COIN), game.player.count(ITEM_ID.INGOT)];
  await game.open(BOARD);
  await game.tap(`${BOARD}.m_listEvent.0`);
  await tapThrough(game);
  expect([game.player.count(COIN) - coins, view(game).m_listEvent.numItems]).toEqual([6000, 3]);

  const panel = view(game).m_compQuickBattle;
  // The short wait stops while the results are still being shown. The next tap must not close the
  // panel, and one result is listed by then.
  await game.tap('托人代办', 0.4);
  await tapPlace(game, { x: 375, y: 200 }, 0);
  expect([panel.visible, panel.m_listResult.numItems]).toEqual([true, 1]);
  await game.run(0.5);
  expect(game.texts(`${BOARD}.m_compQuickBattle.m_listResult.0`)).toContain('掉了一地');
  await tapPlace(game, { x: 375, y: 200 });
  expect(game.screens).toContain('PropModule');
  await tapThrough(game);
  // The total since the start is 24,000, of which 6,000 came from the errand played by hand. The
  // fast pass thus added 18,000 and took two of the three errands left.
  expect([game.player.count(COIN) - coins, view(game).m_listEvent.numItems]).toEqual([24_000, 1]);

  await game.tap('再揽一件');
  // With two bought beforehand this is the third purchase. It costs 120 ingots, brings the list
  // from 1 to 2 and uses up the allowance, so the button is disabled.
  expect([ingots - game.player.count(ITEM_ID.INGOT), view(game).m_listEvent.numItems]).toEqual([120, 2]);
  expect([view(game).m_txtBuyCnt.text, view(game).m_btnBuy.touchable]).toEqual(['0/3', false]);
  // Moves the clock on by a day. The purchases are back at 3, and the list has grown from 2 to 3.
  await game.skip(24 * 3600);
  await game.run(1);
  expect([view(game).m_txtBuyCnt.text, view(game).m_listEvent.numItems]).toEqual(['3/3', 3]);
});

test('who has done a harder errand by hand may delegate the easier ones, but none that is harder still', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 15);
    setLevel(player, 20);
    // The harder errand done by hand is 50002. It covers 50001 and itself, so 50003 alone remains
    // after the fast pass.
    markAffairDone(player, 50002);
    errands.of(player).types[1] = {
      pending: [50001, 50003, 50002].map(affairId => ({ affairId, affairType: 0 })),
      bought: 0,
    };
  });
  await game.open(BOARD);
  await game.tap('托人代办', 2);
  expect(WorldResInstanceLogic.instance.getResInstanceInfoById(1).map(({ affairId }) => affairId)).toEqual([50003]);
  await tapPlace(game, { x: 375, y: 200 }, 1);
  await game.dismiss('PropModule');
  // With just the harder errand left, the second attempt passes nothing and gives a toast that
  // asks to do it by hand first.
  await game.tap('托人代办', 1);
  expect(game.toasts.at(-1)).toBe('这么难的活，先亲手办成一回，才能托人代办');
});

test('an errand that is bought comes into view below the others', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(BOARD);
  game.server.trouble.late = 0.3;
  for (const count of [4, 5]) {
    await game.tap('再揽一件', 2); // each costs more, so it takes a tap of its own
    const { m_listEvent } = view(game);
    // The delay means the new row appears some time after the tap, and the list has to be at its
    // end once it does. That is checked after each of the two purchases.
    expect([m_listEvent.numItems, isAtEnd(m_listEvent)]).toEqual([count, true]);
  }
});

test('the rewards of two types passed one after the other are both shown', async () => {
  const game = await PlayedGame.as('veteran', player => {
    for (const [missionType, affairId] of [
      [1, 50001],
      [2, 50005],
    ] as const)
      errands.of(player).types[missionType] = { pending: [{ affairId, affairType: 0 }], bought: 0 };
  });
  await game.open(BOARD);
  game.server.trouble.late = 0.3;
  // No time passes after this tap or the switch of type, so the second request leaves before the
  // first answer is back. Both rewards then have to queue: 6000 coins first, 3000 experience after
  // the taps that close the first popup.
  await game.tap('托人代办', 0);
  await game.tap(`${BOARD}.m_listToggle.1`, 0);
  await game.tap('托人代办', 2);
  expect(game.texts('PropModule')).toEqual(expect.arrayContaining(['6000', '铜币']));
  await tapPlace(game, { x: 375, y: 200 }, 1);
  await tapPlace(game, { x: 375, y: 200 }, 1);
  expect(game.texts('PropModule')).toEqual(expect.arrayContaining(['3000', '侠客经验']));
});

test('on a slow line a finished errand leaves the board with its result, not with the next list', async () => {
  const game = await PlayedGame.as('veteran', player => {
    errands.of(player).types[1] = { pending: [50001, 50004].map(affairId => ({ affairId, affairType: 0 })), bought: 0 };
  });
  await game.open(BOARD);
  game.server.trouble.late = 2.5;
  await game.tap(`${BOARD}.m_listEvent.0`);
  // Taps through the story until the reward appears and checks the list right away. The next list
  // is still 2.5 away at that point, so the count of 1 must come from the local removal in
  // onEventDone.
  while (!game.screens.includes('PropModule')) {
    await tapInStory(game);
    await game.run(0.4);
  }
  expect(view(game).m_listEvent.numItems).toBe(1);
});

test('on a slow line an errand that is being passed fast can not be played as well', async () => {
  const game = await PlayedGame.as('veteran', player => {
    errands.of(player).types[1] = { pending: [50001, 50004].map(affairId => ({ affairId, affairType: 0 })), bought: 0 };
  });
  await game.open(BOARD);
  game.server.trouble.late = 2.5;
  await game.tap('托人代办', 0.5);
  // The reply to the fast pass is still on its way when the first errand is tapped. The tap must
  // open no story: the board stays the top screen, and one errand is left after the answer.
  await game.tap(`${BOARD}.m_listEvent.0`);
  await game.run(2.5);
  expect([game.screens.at(-1), view(game).m_listEvent.numItems]).toEqual([BOARD, 1]);
});

test('a locked type and the locked fast pass say what opens them, and a type that opens is pushed', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 15);
    setLevel(player, 15);
  });
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnResInstance', 1);
  await game.tap(`${BOARD}.m_listToggle.3`);
  // Toggles count from 0, so this is type 4. The selection stays on the first type, and the toast
  // says what unlocks the other.
  expect([view(game).m_listToggle.selectedIndex, game.toasts.at(-1)]).toEqual([0, expect.stringContaining('解锁')]);
  await game.tap('托人代办', 2);
  expect(game.toasts.at(-1)).toContain('20级');
  // The refusal comes from the client itself: the toast names level 20, and no fast pass request
  // was sent.
  expect(game.sent).not.toContain(PacketID.WS_MSG_RESOURCE_MISSION_FAST_PASS);
  setRoadNode(game.player, 18);
  await game.tap('再揽一件');
  // resIsUnlock is true only for a type in the stored list, so the newly opened type must have
  // reached the client without the board being opened again.
  expect(WorldResInstanceLogic.instance.resIsUnlock(4)).toBe(true);
});

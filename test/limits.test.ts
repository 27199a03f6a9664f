/*
 * Brings a player to the limit of something he can raise, buy or use, and checks that the button
 * for it shows this. The first test wants a grey button whose text names the limit, the second a
 * button that no longer takes taps. The limits are set on the server before login, so the client
 * meets them as it would at the start of a session.
 */
import { expect, test } from 'vitest';
import { findHero, grownHero } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { restock } from '#server/base/shops';
import { tickets } from '#server/features/arena/tickets';
import { cloud } from '#server/features/cloudspace/run';
import { outfit } from '#server/features/equip/equip';
import { membership } from '#server/features/junto/records';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { muser } from '#src/game/player/UserData';
import type { UiObject } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const { REFRESH_SHOP } = mstoreConst.SHOP_TYPE;
const [HUB, BELL, ZHAN] = ['KnightDetailModule', 1020101, 1021304];

// In each row: the name, the arrangement, the hero whose screen is opened, the taps from there,
// the button and a part of its text. A hero of 0 means that the taps begin in the town.
test.each<[string, (player: Player) => unknown, number, string[], string, string]>([
  ['a hero at his last level', player => grownHero(player, BELL, 150), BELL, [], `${HUB}.m_btnUpgrade`, '已满级'],
  [
    'a piece at its last level',
    player => outfit(player, findHero(player, ZHAN)!, 5, 10, 0),
    ZHAN,
    [`${HUB}.m_equip1`, 'EquipDetailModule.m_upStrongBtn'],
    'EquipStrongModule.m_strongBtn',
    '已满级',
  ],
  [
    "the day's last duel ticket",
    player => (tickets.of(player).boughtToday = 10),
    0,
    ['MainSceneModule.m_bg.m_layer2.m_btnArena', 'ArenaMainModule.m_items.m_item0', 'CombatMainModule.m_btnPlus'],
    'BagDetailModule.m_playBtn',
    '已售罄',
  ],
])('%s leaves a grey button that says so', async (_, arrange, roleId, taps, button, title) => {
  const game = await PlayedGame.as('veteran', player => void arrange(player));
  // The screen wants the roleUId, which is looked up in the client's data after login; the cases
  // can therefore name only the role id.
  if (roleId) await game.open(HUB, { roleUId: muser.myData.getRoleInfoByRoleId(roleId)!.roleUId, noArrow: true });
  for (const target of taps) await game.tap(target, 1.5);
  // Both facts are compared at once, so a failure shows the colour and the text together.
  expect([game.find<UiObject>(button).grayed, game.texts(button).join()]).toEqual([
    true,
    expect.stringContaining(title),
  ]);
});

test.each<[string, (player: Player) => unknown, string, string]>([
  [
    "the day's last invitation",
    player => (membership.of(player).inviteTimes = 10),
    'JuntoInviteModule',
    'm_listPlayer.0.m_btnInvite',
  ],
  [
    "the round's last poison",
    player => (cloud.of(player).uses = { 3030402: 99 }),
    'CloudSpaceUsePoisonModule',
    'm_btnOk',
  ],
  ["the market's last refresh", useUpRefreshes, 'StoreMainModule', 'm_addStoreBtn'],
])('%s leaves a button that takes no taps', async (_, arrange, screen, button) => {
  const takesTaps = async (game: PlayedGame) => {
    await game.open(screen);
    await game.run(1);
    return game.find<UiObject>(`${screen}.${button}`).touchable;
  };
  // The control comes first: the button has to take taps for a veteran left as he is, or the
  // refusal in the second game would prove nothing.
  expect(await takesTaps(await PlayedGame.as('veteran'))).toBe(true);
  expect(await takesTaps(await PlayedGame.as('veteran', player => void arrange(player)))).toBe(false);
});

/**
 * A function declaration, because the table above already uses it while the module loads; a const
 * down here couldn't be read yet.
 */
function useUpRefreshes(player: Player): void {
  const { FreeRefreshTimes, RefreshTime } = tables.row('shop_type', 'ShopType', REFRESH_SHOP);
  // Uses up the free refreshes and the further ones together: with 2 free and 5 more, it restocks
  // 7 times.
  for (let i = 0; i < FreeRefreshTimes + RefreshTime; i++) restock(player, REFRESH_SHOP);
}

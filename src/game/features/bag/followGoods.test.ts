/*
 * Opens one screen after another, gives the player more of the item shown there, and expects the
 * text of that member to change without reopening. One table of screen, member and item drives the
 * whole test.
 */
import { expect, test } from 'vitest';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { RecruitCfg } from '#src/game/features/recruit/RecruitCfg';
import { PlayedGame } from '#test/playedGame';

const { SILVER, INGOT, BP_DAILY, LOW_TREASURE_MAP } = ITEM_ID;

test('what a screen shows of the bag and the wallet changes with them while it is open', async () => {
  const game = await PlayedGame.as('veteran');
  // The ticket's id comes from the recruit table, so the case follows the configured cost.
  const ticket = RecruitCfg.getSummonBaseCfg(2)!.Cast[0]![0];
  const shown: [screen: string, member: string, itemId: number][] = [
    [ModuleName.BagMainModule, 'm_top.m_gold', SILVER],
    [ModuleName.TowerGiftModule, 'm_btnSliver', SILVER],
    [ModuleName.KnightTrialMainModule, 'm_itemIngot', INGOT],
    [ModuleName.ArenaCombatMainModule, 'm_topItem.m_gold', SILVER],
    [ModuleName.StoreMainModule, 'm_top0', SILVER],
    [ModuleName.ActBPModule, 'm_txtBpScore', BP_DAILY],
    [ModuleName.WorldMazeTreasureModule, 'm_lowTreasureCard', LOW_TREASURE_MAP],
    [ModuleName.RecruitMainModule, 'm_onceLabel', ticket],
  ];
  for (const [screen, member, itemId] of shown) {
    await game.open(screen as 'BagMainModule');
    const before = game.texts(`${screen}.${member}`);
    // The amount is large so that shortened number texts change as well.
    game.player.give([{ itemId, num: 3_000_000 }]);
    await game.run(0.5);
    expect(game.texts(`${screen}.${member}`), screen).not.toEqual(before);
  }
});

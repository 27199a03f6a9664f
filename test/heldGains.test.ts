/*
 * Checks that gains which are already in the bag, but not yet shown, are shown exactly once after
 * the connection drops. Each case prepares the player and begins something whose showing takes
 * time, such as a spinning wheel, drawn cards or a fight. The shared body records what the server
 * gives from then on, cuts the line half a second later, and compares the popup's items with the
 * record.
 */
import { expect, test, vi } from 'vitest';
import { beat, enterFloor } from '#server/features/cloudspace/floors';
import { cloud } from '#server/features/cloudspace/run';
import { npcOf, placeOf } from '#server/features/npc/relations';
import { reachFloor } from '#server/features/tower';
import { stars } from '#server/features/wuji';
import { rewardGoods } from '#server/core/goods';
import type { Player } from '#server/core/Player';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mcloudSpaceConst } from '#src/game/features/cloudspace/CloudSpaceConst';
import { CloudSpaceLogic } from '#src/game/features/cloudspace/CloudSpaceLogic';
import { mcloudSpaceProto } from '#src/game/features/cloudspace/CloudSpaceProto';
import { mworldNpcProto } from '#src/game/features/npc/WorldNpcProto';
import type { RewardPopupData } from '#src/game/features/reward/RewardConst';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { PacketID } from '#src/game/net/PacketID';
import { PlayedGame } from './playedGame';
import { setCount } from './setCount';

const MONK = 1020101;
const CHEST = 3000730;
const { MAIN } = mtowerConst.TOWER_ID;

/**
 * Expects a screen with the challenge button to be open already, and returns as soon as the fight
 * is running, not when it is over.
 */
async function fight(game: PlayedGame): Promise<void> {
  await game.tap('挑战');
  await game.tap('开战');
  await game.until('the fight', () => BattleLogic.instance.isFightIng);
}

interface Case {
  what: string;
  arrange?: (player: Player) => unknown;
  /** Until the gains are in the bag, and their showing has begun. */
  begin: (game: PlayedGame) => Promise<unknown>;
}

test.each<Case>([
  {
    what: "a character's wheel",
    // The npc's data is requested first and given 0.1 seconds to arrive, before the wheel for him
    // is opened.
    async begin(game) {
      const { optId } = placeOf(npcOf(MONK));
      mworldNpcProto.getNpcInfoReq(MONK, optId);
      await game.run(0.1);
      await game.open('WorldTurntableModule', { npcId: MONK, optionId: optId });
      await game.tap('WorldTurntableModule.m_roratyBtn', 2);
    },
  },
  {
    what: 'the wheel above the clouds',
    // Beats every foe of the third floor on the server, so that no fight comes before the wheel.
    arrange(player) {
      enterFloor(player, 3);
      for (const foe of cloud.of(player).foes) beat(player, foe);
    },
    async begin(game) {
      await game.tap('MainSceneModule.m_bg.m_layer2.m_btnCloudSpace');
      const cells = Object.values(CloudSpaceLogic.instance.cloudSpaceGridMap);
      // The floor has to hold a turntable cell: without one, find returns undefined and reading
      // its id throws.
      mcloudSpaceProto.chooseGridEvtReq(cells.find(cell => cell.eventId === mcloudSpaceConst.AFFAIR_ID.TURNTABLE)!.id);
      await game.tap('CloudSpaceTurntableModule.m_roratyBtn', 1);
    },
  },
  {
    what: 'the cards of ten draws',
    // Ten posts in the bag for the ten draws.
    arrange: player => setCount(player, ITEM_ID.XIAKE_POST, 10),
    async begin(game) {
      await game.open('RecruitMainModule', { type: 2 });
      await game.tap('招募十次');
      await game.shown('RecruitResultModule');
    },
  },
  {
    what: 'the chest of a friend',
    // Nothing is played here: the goods are given and the packet is pushed by hand. Both have to
    // name the same chest, because the popup is compared with what was given.
    async begin({ player }) {
      player.give(rewardGoods(CHEST));
      player.push(PacketID.WS_MSG_WORLD_NPC_FAVOR_UP, { npcId: MONK, oFavLv: 1, nFavLv: 2, giftId: CHEST });
    },
  },
  {
    what: 'a fight in the tower',
    arrange: player => reachFloor(player, MAIN, 18),
    async begin(game) {
      await game.open('TowerUIModule', { towerId: MAIN });
      await fight(game);
    },
  },
  {
    what: 'a star challenge',
    // Resets the veteran's record in the stars, so that the case doesn't depend on how far he had
    // come.
    arrange: player => void Object.assign(stars.of(player), { met: {}, claimed: [], chapters: 1 }),
    async begin(game) {
      await game.tap('MainSceneModule.m_bg.m_layer1.m_btnWuji');
      await fight(game);
    },
  },
])('$what: the gains are told once, though the line is lost before they show', async ({ arrange, begin }) => {
  const game = await PlayedGame.as('veteran', arrange);
  // Set after login, so gifts made while arranging don't count. The spy still calls the real
  // method, whose return values are needed below.
  const given = vi.spyOn(game.player, 'give');
  await begin(game);
  await game.run(0.5);
  // Each call returned a list of goods. Calls that gave items 1 and 2, then 2 again, become 1, 2,
  // 2 here, and the set below makes 1 and 2 of them.
  const gains = given.mock.results.flatMap(({ value }) => value.map(({ itemId }: { itemId: number }) => itemId));
  // If the popup had come already, the lost line would prove nothing.
  expect(game.wanted).not.toContain('PropModule');
  await game.reconnect();
  await game.run(1);
  // None would mean that the gains went untold, two that they were told twice.
  expect(game.wanted.filter(name => name === 'PropModule')).toHaveLength(1);
  const { list } = game.data.PropModule as RewardPopupData;
  // Compares which items there are, not how many of each, nor their order.
  expect(new Set(list.map(({ itemId }) => itemId))).toEqual(new Set(gains));
});

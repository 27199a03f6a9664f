// The treasures that a player has activated.
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { PlayerState } from '../core/State';

export const treasures = new PlayerState('treasures', () => ({
  active: [] as { modelId: number; lv: number; star: number; awaken: number; challenges: number[]; power: number }[],
}));

export const isTreasureActive = (player: Player, treasureId: number): boolean =>
  treasures.of(player).active.some(one => one.modelId === treasureId);

/** Those that make the buildings of the first regions earn, and two that raise what they earn. */
const VETERAN_TREASURES = [1001, 1150, 1151, 1152, 1154, 1155, 1156, 1158];

export const feature: Feature = {
  answers: { [PacketID.WS_MSG_TREASURE_DETAIL]: player => ({ actInfos: treasures.of(player).active }) },
  veteran(player) {
    for (const modelId of VETERAN_TREASURES)
      treasures.of(player).active.push({ modelId, lv: 1, star: 0, awaken: 0, challenges: [], power: 0 });
  },
};

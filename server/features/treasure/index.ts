// Treasures: their growth, the pavilion and the draws.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mtreasureEquipConst } from '#src/game/features/treasure/TreasureEquipConst';
import type { Feature } from '../../core/Feature';
import { countDeed, PROGRESS } from '../../core/progress';
import { tables } from '../../core/Tables';
import { treasurePower, treasures, treasureShare } from './collection';
import { countDraws, drawAnswers } from './draws';
import { growthAnswers } from './growth';
import { pavilionAnswers, treasureGifts } from './pavilion';

const { TREASURE, EQUIP } = mtreasureEquipConst.DRAW_TYPE;

/** One before every step of growth. They also set the buildings of the first regions earning. */
const VETERAN_TREASURES: readonly [
  modelId: number,
  lv: number,
  star: number,
  awaken?: number,
  challenges?: number[],
][] = [
  [1001, 20, 4],
  [1150, 15, 3],
  [1151, 1, 0],
  [1152, 7, 1],
  [1154, 20, 4, 1],
  [1155, 25, 5, 1],
  [1156, 15, 2],
  [1003, 22, 4, 0, [3]],
  [1158, 5, 0],
  [1170, 3, 0],
  [1164, 15, 3, 0, [3]],
  [1174, 2, 0],
  [1165, 4, 0],
  [1168, 5, 1],
];
/** The fragments that a veteran holds of treasures still out of reach. */
const VETERAN_FRAGMENTS = {
  1004: 12,
  1157: 0,
  1161: 8,
  1173: 0,
  1002: 15,
  1177: 0,
  1178: 5,
  1169: 0,
  1167: 10,
  1182: 0,
};

/**
 * The answers of the three parts are merged into one table. With a packet in two of them the later
 * spread would win, so each packet must belong to one part.
 */
export const feature: Feature = {
  answers: { ...growthAnswers, ...pavilionAnswers, ...drawAnswers },
  heroShare: { source: 'TREASURE', of: treasureShare },
  // Every active treasure counts here, whatever weapon its base attributes are meant for.
  powerShare: player => treasures.of(player).active.reduce((sum, own) => sum + treasurePower(own), 0),
  veteran(player) {
    const own = treasures.of(player);
    for (const [modelId, lv, star, awaken = 0, challenges = []] of VETERAN_TREASURES) {
      // The list of challenges is copied, because a challenge won later is pushed onto it and
      // would otherwise change the constant shared by all players.
      own.active.push({ modelId, lv, star, awaken, challenges: [...challenges] });
      countDeed(player, PROGRESS.TREASURES_ACTIVATED);
      countDeed(player, PROGRESS.TREASURE_STAR_UPS, star);
      countDeed(player, PROGRESS.TREASURES_AWAKENED, awaken);
    }
    // Set directly, without the check of points that learning makes. The points to set against its
    // cost come from the challenges listed as won above.
    own.talentId = 1;
    for (const [treasureId, left] of Object.entries(VETERAN_FRAGMENTS)) {
      const itemId = tables.row('treasure_base', 'TreasureID', treasureId).ActivateItem;
      // Spends the surplus, so that `left` remain: of 60 held with 12 to keep, 48 go. The player
      // must hold at least `left`, or the number to spend would be negative.
      player.spend([{ itemId, num: player.count(itemId) - left }]);
    }
    // Counts the draws without rolling or paying. With 20 draws for each area, 86 cover the 80
    // that area 4 needs, but not the 100 of area 5.
    countDraws(player, TREASURE, 86);
    countDraws(player, EQUIP, 14);
    player.give([
      { itemId: ITEM_ID.TREASURE_DRAW_SCORE, num: 160 },
      { itemId: ITEM_ID.EQUIP_DRAW_SCORE, num: 40 },
    ]);
    // Changes the stored object in place. The values are numbers of tiers taken, so gift 301 goes
    // on with its third tier.
    Object.assign(treasureGifts.of(player).taken, { 101: 1, 102: 1, 301: 2 });
  },
};

/*
 * Lists gallery entries for treasures: the main screen with its pages, the pavilion, growth and
 * awakening, previews, and the draws. Most pictures open a module directly with data naming a
 * treasure, a page or an index, relying on what the player already owns. Only draws and talents
 * are walked through by steps, and a few entries change the player first. Module names are kept in
 * constants because they serve as entry names, steps and path beginnings alike.
 */
import { setRoadNode } from '#server/base/character';
import type { Player } from '#server/core/Player';
import { treasures } from '#server/features/treasure/collection';
import { picture } from '../GalleryEntry';

const MAIN = 'TreasureEquipMainModule';
const PAVILION = 'TreasurePavilionModule';
const DRAW = 'TreasureDrawMainModule';
const GROWTH = 'TreasureEquipUpgradeModule';
/**
 * Second in the list of areas, counting from zero. Tapping it leads from the list of pools into
 * one pool, which is why the draws all pass through it.
 */
const POOL = `${DRAW}.m_areas.m_listAreas.1`;

/**
 * Moves a newcomer on to road node 14. Entries spread it and add their own data; as const keeps
 * the player name a literal type.
 */
const beginner = { as: 'newcomer', arrange: (player: Player) => setRoadNode(player, 14) } as const;
/**
 * Both the level and the awakening pictures use one module, and awake decides between them.
 */
const growth = (treasureId: number, awake = false) => ({ data: { treasureId, awake } });

/**
 * Entries named after the same module differ by the words that follow, and data pages and indexes
 * count from zero, with the main screen's default page left out.
 */
export const entries = [
  picture(MAIN),
  picture(`${MAIN} tall`, { tall: true, data: { selectIndex: 1 } }),
  picture(`${MAIN} empty`, { ...beginner, data: { selectIndex: 3 } }),
  picture(`${MAIN} atlas`, { data: { showPage: 1, selectIndex: 2 } }),
  picture(`${MAIN} talents`, { data: { showPage: 2 } }),
  picture(`${MAIN} resonances`, { data: { showPage: 3 } }),
  picture(`${MAIN} challenges`, { data: { showPage: 4 } }),
  picture(`${MAIN} no challenges`, { ...beginner, data: { showPage: 4 } }),
  picture(PAVILION),
  picture(`${PAVILION} goods`, { tall: true, data: { shopType: 1, subPageIndex: 1 } }),
  picture(`${PAVILION} atlas`, { data: { showPage: 1, subPageIndex: 3 } }),
  picture(`${PAVILION} resonances by area`, { data: { showPage: 3, subPageIndex: 3 } }),
  picture(`${PAVILION} atlas tall`, { tall: true, data: { showPage: 1 } }),

  picture(`${GROWTH} lacking`, growth(1004)),
  picture(`${GROWTH} level`, growth(1003)),
  picture(`${GROWTH} star`, { ...growth(1156), tall: true }),
  picture(`${GROWTH} awakening`, growth(1001, true)),
  picture(`${GROWTH} awakened`, growth(1155, true)),
  picture(`${GROWTH} burst`, {
    // Opens the screen and presses upgrade itself, as the wait of 0.15 must start right after the
    // tap to catch the burst before it fades.
    async play(game) {
      await game.open(GROWTH, { treasureId: 1158, awake: false });
      await game.tap(`${GROWTH}.m_btnUpClass`);
    },
    wait: 0.15,
  }),
  picture('TreasureEquipUpSelectModule', { data: { itemNums: 10, itemQuality: 3, clickIndex: 0, type: 2 } }),
  picture('TreasureEquipUpSelectModule empty', { data: { itemNums: 5, itemQuality: 5, clickIndex: 0, type: 2 } }),
  picture('TreasureEquipDetailModule', { data: { treasureId: 1155 } }),
  picture('TreasureEquipDetailModule inactive', { data: { treasureId: 1153 } }),
  picture('TreasureActiveTipModule', { data: { treasureIds: [1153, 1160, 1180, 1171] } }),
  picture('TreasureEquipActivePreviewModule', { data: { treasureId: 1003, subPageIndex: 0 } }),
  picture('TreasureEquipActivePreviewModule awakened', { data: { treasureId: 1155, subPageIndex: 3 } }),
  picture('TreasurePreviewModule', { data: { treasureId: 1169 } }),
  picture('TreasurePreviewModule plain', { data: { treasureId: 1151 } }),
  picture('TreasureUpTipModule', { data: { data: ['攻击 +12', '生命 +120', '防御 +6'] }, wait: 0.1 }),

  picture('TreasureItemChallengeModule', { data: { treasureId: 1003 } }),
  picture('TreasureResonanceDetailModule', { data: { resonanceId: 4 } }),
  picture('TreasureResonanceDetailModule four', { data: { resonanceId: 10 } }),
  picture('TreasureTalentDetailModule', { steps: [MAIN, '天赋', '磨刀'] }),
  picture('TreasureTalentDetailModule full', {
    // Sets the talent reached on the server before the steps open the talent page, so the same
    // taps as in the entry above lead to a different state.
    arrange(player) {
      treasures.of(player).talentId = 7;
    },
    steps: [MAIN, '天赋', '磨刀'],
  }),

  picture(DRAW, { steps: [DRAW, POOL], wait: 3 }),
  picture(`${DRAW} pools`),
  picture(`${DRAW} beginner`, beginner),
  picture(`${DRAW} equipment`, { steps: [DRAW, POOL, '装备'], tall: true, wait: 3 }),
  picture(`${DRAW} drawing`, { steps: [DRAW, POOL, '玲珑', '琢十次'], wait: 0.7 }),
  picture('TreasureResultModule', { steps: [DRAW, POOL, '装备', '铸十次'], wait: 3 }),
  picture('TreasureResultModule one', { steps: [DRAW, POOL, '玲珑', '琢一次'], wait: 3 }),
  picture('TreasureDrawHelperModule', { data: { drawType: 3 } }),
  picture('TreasureDrawIntegrateModule', { data: { drawType: 1 } }),
  picture('TreasureDrawRewardPreviewModule', { data: { areaType: 1 } }),
];

/*
 * Builds the gallery entries for the cloud space, a run over floors with monsters, shops and a
 * hero roster. Most entries open the main screen and press one control on it, while at prepares a
 * floor on the server beforehand. Entries that begin with choosing heroes use startCycle instead.
 */
import type { Player } from '#server/core/Player';
import { startCycle } from '#server/features/cloudspace/index';
import { beat, enterFloor } from '#server/features/cloudspace/floors';
import { cloud } from '#server/features/cloudspace/run';
import { CloudSpaceLogic } from '#src/game/features/cloudspace/CloudSpaceLogic';
import { mcloudSpaceProto } from '#src/game/features/cloudspace/CloudSpaceProto';
import { DAY, type EntryOptions, picture } from '../GalleryEntry';

const FLOOR = 'CloudSpaceMainModule';
/**
 * control('btnBuff') gives the main screen followed by 'CloudSpaceMainModule.m_btnBuff'; a dotted
 * name reaches into a child, as GUARD does with map cell 8.
 */
const control = (name: string): string[] => [FLOOR, `${FLOOR}.m_${name}`];
const GUARD = control('mapList.8.m_monster');
/**
 * Opens the hero choice and lets it fill itself, which needs startCycle as the arrangement.
 */
const FILLED = ['CloudSpaceSelRoleModule', '一键上阵'];

/** On that floor with so many monsters beaten, one hero fallen and one wounded. */
const at = (floor: number, beaten: number) => (player: Player) => {
  // The floor is entered before foes is read, so the list belongs to that floor. The loop runs
  // over a slice, so beating a foe can't disturb it, and a count above the number of foes simply
  // beats them all. The first hero's health drops to 0 last, after the fights.
  enterFloor(player, floor);
  const { foes, roster } = cloud.of(player);
  for (const foe of foes.slice(0, beaten)) beat(player, foe);
  roster[0]!.health = 0;
};
const wheel: EntryOptions = {
  arrange: at(3, 5),
  steps: [FLOOR],
  // Sends the request for the grid with event 201 directly, instead of tapping it on the map. The
  // main screen is opened by the steps first, and the lookup throws when the floor has no such
  // grid, so the floor in arrange matters.
  play() {
    const grids = Object.values(CloudSpaceLogic.instance.cloudSpaceGridMap);
    mcloudSpaceProto.chooseGridEvtReq(grids.find(grid => grid.eventId === 201)!.id);
  },
};

export const entries = [
  picture('CloudSpaceSelRoleModule', { arrange: startCycle }),
  picture('CloudSpaceSelRoleModule filled', { arrange: startCycle, steps: FILLED, tall: true }),
  picture('CloudSpaceSDRewModule', { arrange: startCycle, steps: [...FILLED, '上云'] }),
  picture('CloudSpaceMainModule'),
  picture('CloudSpaceMainModule boss', { arrange: at(5, 4), tall: true }),
  picture('CloudSpaceMainModule portal', { arrange: at(9, 5), later: 6 * DAY }),
  picture('CloudSpaceMainModule fallen', {
    arrange: player => cloud.of(player).roster.forEach(walker => (walker.health = 0)),
  }),
  picture('CloudSpaceMainModule poison', {
    steps: control('deadlyPoisonBtn'),
    // Uses the poison from the dialog that the step has opened; the picture then falls 0.9 into
    // what follows.
    play: game => game.tap('CloudSpaceUsePoisonModule.m_btnOk'),
    wait: 0.9,
  }),
  picture('CloudSpacePreBModule', { arrange: at(6, 1), steps: GUARD }),
  picture('CloudSpaceReviveModule', {
    arrange: at(6, 1),
    steps: [...control('healthPotionBtn'), 'CloudSpaceReviveModule.m_myRole.1'],
  }),
  picture('CloudSpaceUsePoisonModule', { steps: control('deadlyPoisonBtn') }),
  picture('CloudSpaceUsePoisonModule empty', { arrange: at(3, 5), steps: control('deadlyPoisonBtn') }),
  picture('CloudSpaceBuyPoisonModule', { steps: [...control('deadlyPoisonBtn'), '购买'] }),
  picture('CloudSpaceBuffModule', { arrange: at(3, 4), steps: control('btnBuff') }),
  picture('CloudSpaceShopModule', {
    // Sets two purchases on shop entry 4, which must exist in the run. The void drops the value of
    // the assignment.
    arrange: player => void (cloud.of(player).shop[4]!.buyTimes = 2),
    steps: control('spaceShopBtn'),
  }),
  picture('CloudSpaceDisShopModule', { steps: [...control('businessmanBtn'), '确定'] }),
  picture('CloudSpaceTurntableModule', wheel),
  picture('CloudSpaceRewardModule', {
    // Marks reward 1 as claimed, so the preview shows claimed and unclaimed rewards together.
    arrange: player => void cloud.of(player).claimed.push(1),
    steps: control('rewardPreViewBtn'),
  }),
  picture('RankSingleListModule clouds', { steps: control('rankBtn') }),
  picture('SecretSpaceMainModule'),
  picture('SecretSpaceMainModule top', {
    steps: ['SecretSpaceMainModule'],
    // Pulls the view down by 800 to bring the upper part of the space into sight.
    play: game => game.drag({ x: 375, y: 300 }, { x: 375, y: 1100 }),
    tall: true,
  }),
];

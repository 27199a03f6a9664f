/*
 * Builds the gallery's pictures of the hero screens: roster, formations, levelling, breaking
 * through, awakening, bonds and biographies. `grown` prepares a hero and a full bag on the server,
 * and `inHub` opens the same hero's hub on the client and follows a list of taps. The two are
 * joined by the role id, so both must name a hero the player has by then. The lists of targets
 * grow out of each other, each one going a screen further.
 */
import { setLevel } from '#server/base/character';
import { grownHero, setStage } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { link } from '#server/features/knight/powerPass';
import { muser } from '#src/game/player/UserData';
import { type EntryOptions, picture } from '../GalleryEntry';

const [ZHAN, BELL, MONK, POISONER, BEAN, WATCHMAN] = [1021304, 1020101, 1020103, 1020801, 1020102, 1021201];
const ADEPT = 1020202;
const HUB = 'KnightDetailModule';
const STAGE = `${HUB}.m_btnStage`;
const PRESETS = ['KnightModule', '编队'];

/**
 * The client knows an owned hero by uid, not by role id. It throws for a hero not in the roster,
 * and must be called while an entry plays, not when the list is built.
 */
const uidOf = (roleId: number): string => muser.myData.getRoleInfoByRoleId(roleId)!.roleUId;

/** The hero stands at that level and stage, with the bag full of what heroes grow on. */
const grown = (roleId: number, level: number, stage?: number) => (player: Player) => {
  const hero = grownHero(player, roleId, level);
  // Without a stage, or with 0, the hero keeps the one `grownHero` left.
  if (stage) setStage(hero, stage);
  // Takes items of type 100 and those with ids from 3020000 to 3020099: 3020057 divided by 100 and
  // rounded down is 30200. Reading the table keeps the list in step with the game's data.
  const signs = tables.rows('item').filter(row => row.ItemType === 100 || Math.floor(row.ItemID / 100) === 30200);
  // Type 100 is asked first, so such an item comes 6 times and the others 90 times.
  player.give(signs.map(row => ({ itemId: row.ItemID, num: row.ItemType === 100 ? 6 : 90 })));
  // Far more than one step costs, so that no upgrade is refused for want of these.
  player.give([3010001, 3010007].map(itemId => ({ itemId, num: 900_000 })));
  player.give([3070001, 3020101].map(itemId => ({ itemId, num: 30 })));
};

/** Opens the hub on a hero, and taps on from there. */
const inHub = (roleId: number, taps: string[] = [], options: EntryOptions = {}): EntryOptions => ({
  ...options,
  // Placed after the spread to replace the caller's `play`, which is still run, but as the last
  // step, when the taps are done.
  async play(game) {
    await game.open(HUB, { roleUId: uidOf(roleId), noArrow: true });
    // One at a time, since a target may lie on the screen that the tap before it opened.
    for (const target of taps) await game.tap(target);
    await options.play?.(game);
  },
});

/**
 * Puts ids into the shape of table rows: `campArray(MONK)` gives one object with `RoleID` 1020103.
 */
const campArray = (...roleIds: number[]) => roleIds.map(RoleID => ({ RoleID }));
const UP = `${HUB}.m_btnUpgrade`;
/**
 * From here the lists build up: UP_STAGE reaches the preview, BREAK_THROUGH confirms it, and SIGNS
 * picks the fourth cost in it instead. A change to UP_STAGE moves both of the others.
 */
const UP_STAGE = [STAGE, `${HUB}.m_btnUpStage`];
const BREAK_THROUGH = [...UP_STAGE, 'KnightUpLayerPreviewModule.m_btnUp'];
const SIGNS = [...UP_STAGE, 'KnightUpLayerPreviewModule.m_breakCost.m_costList.3'];

/**
 * Pairs of entries often differ in one number that decides what is seen: level 19 or 29 for a
 * preview without or with a skill, and a wait of 0.2 or 4 for the light or the finished screen
 * after the same taps. Screens that need no particular hero skip `inHub` and use `steps` or
 * `data`.
 */
export const entries = [
  picture('KnightModule'),
  picture('KnightModule factions', { steps: ['KnightModule', '正道'], tall: true }),
  picture('KnightModule newcomer', { as: 'newcomer' }),
  picture('KnightModule newcomer tall', { as: 'newcomer', tall: true }),
  picture('KnightModule empty camp', { as: 'newcomer', steps: ['KnightModule', '邪道'] }),
  picture('KnightModule handbook', { data: { showPage: 'HANDBOOK' } }),
  picture('KnightFormationModule', { steps: PRESETS, arrange: player => setLevel(player, 22) }),
  picture('KnightFSRoleModule', { steps: [...PRESETS, 'KnightFormationModule.m_list.0'] }),
  picture('KnightFSRoleModule tall', { data: { fid: 2 }, tall: true }),
  picture('KnightFEditNameModule', { steps: [...PRESETS, '改名'] }),
  picture('KnightHandbookModule', { data: { roleId: POISONER, campArray: campArray(BELL, POISONER, MONK) } }),
  picture('KnightHandbookModule lesser', { data: { roleId: MONK, campArray: campArray(MONK) }, tall: true }),

  picture('KnightDetailModule', { steps: ['KnightModule', 'KnightModule.m_knight.m_list.1'], wait: 3 }),
  picture('KnightDetailModule tall', inHub(POISONER, [`${HUB}.m_faction`], { tall: true, wait: 3 })),
  picture('KnightDetailModule newcomer', inHub(ZHAN, [], { as: 'newcomer' })),
  picture('KnightDetailModule capped', inHub(MONK, [], { arrange: grown(MONK, 30, 30) })),
  picture(
    'KnightDetailModule linked',
    inHub(MONK, [], { arrange: player => link(player, grownHero(player, MONK, 5)) }),
  ),
  picture('KnightDetailModule stage', inHub(ZHAN, [STAGE])),
  picture('KnightDetailModule last level', inHub(BELL, [], { arrange: grown(BELL, 150) })),
  picture('KnightDetailModule top', inHub(BELL, [STAGE], { arrange: grown(BELL, 150) })),
  picture('KnightAttrModule', inHub(BELL, [`${HUB}.m_btnAttr`])),
  picture('KnightAttrUpModule', inHub(ZHAN, [UP], { as: 'newcomer', wait: 0 })),

  picture('KnightUpLevelPreviewModule', inHub(BELL, [UP], { arrange: grown(BELL, 19) })),
  picture('KnightUpLevelPreviewModule skill', inHub(BELL, [UP], { arrange: grown(BELL, 29) })),
  picture(
    'KnightUpLevelSuccModule',
    inHub(BELL, [UP, 'KnightUpLevelPreviewModule.m_btnYes'], { arrange: grown(BELL, 19) }),
  ),
  picture(
    'KnightUpLevelSuccModule skill',
    inHub(BELL, [UP, 'KnightUpLevelPreviewModule.m_btnYes'], { arrange: grown(BELL, 29) }),
  ),
  picture('KnightUpLayerPreviewModule', inHub(BELL, UP_STAGE)),
  picture('KnightUpLayerPreviewModule skills', inHub(MONK, UP_STAGE, { arrange: grown(MONK, 40) })),
  picture('KnightUpLayerPreviewModule five costs', inHub(BEAN, UP_STAGE, { arrange: grown(BEAN, 80) })),
  picture(
    'KnightUpLayerSelectHeroModule',
    inHub(BELL, [...SIGNS, 'KnightUpLayerSelectHeroModule.m_listItem.0.m_listHero.0'], { arrange: grown(BELL, 60) }),
  ),
  picture('KnightUpLayerSuccModule light', inHub(ZHAN, BREAK_THROUGH, { arrange: grown(ZHAN, 50), wait: 0.2 })),
  picture('KnightUpLayerSuccModule', inHub(ZHAN, BREAK_THROUGH, { arrange: grown(ZHAN, 50), wait: 4 })),
  picture(
    'KnightUpLayerSuccModule skill',
    inHub(ZHAN, BREAK_THROUGH, {
      arrange: grown(ZHAN, 60),
      // Runs after BREAK_THROUGH. The success screen needs its time before the tap that moves it
      // on to the skill; an earlier tap could fall into its opening.
      async play(game) {
        await game.run(4);
        await game.tap('KnightUpLayerSuccModule');
      },
      tall: true,
    }),
  ),
  picture('KnightAwakePreviewModule', inHub(BELL, UP_STAGE, { arrange: grown(BELL, 100) })),
  picture(
    'KnightAwakeSuccModule',
    inHub(BELL, [...UP_STAGE, 'KnightAwakePreviewModule.m_btnUp'], { arrange: grown(BELL, 100), wait: 4 }),
  ),

  picture('KnightPowerPassModule'),
  picture('KnightPowerPassModule empty', { as: 'newcomer' }),
  picture('KnightPowerPassSuccModule', inHub(MONK, [`${HUB}.m_btnPowerPass`, '确定'], { arrange: grown(MONK, 5) })),
  picture('KnightResetModule', inHub(ZHAN, [`${HUB}.m_btnReset`])),
  picture('KnightResetModule stages', inHub(ZHAN, [`${HUB}.m_btnReset`, 'KnightResetModule.m_checkBox'])),
  picture(
    'KnightResetSkillTreeModule',
    inHub(ADEPT, [], { play: game => game.open('KnightResetSkillTreeModule', { roleUId: uidOf(ADEPT) }) }),
  ),
  picture('KnightFetterModule', inHub(BELL, [`${HUB}.m_btnFetter`], { arrange: grown(WATCHMAN, 1) })),
  picture(
    'KnightFetterModule activated',
    inHub(BELL, [`${HUB}.m_btnFetter`, '激活'], { arrange: grown(WATCHMAN, 1), wait: 0.1 }),
  ),
  picture('KnightFetterModule comprehension', {
    // A function, so that `uidOf` runs only when the roster is there; the biographies below need
    // just a role id and pass plain objects.
    data: () => ({ roleId: 1020202, roleUId: uidOf(1020202) }),
    tall: true,
  }),
  picture('KnightIntroductionUIModule', { data: { roleId: POISONER } }),
  picture('KnightBiographyModule', { data: { roleId: ZHAN } }),
  picture('KnightBiographyModule short', { data: { roleId: MONK } }),
];

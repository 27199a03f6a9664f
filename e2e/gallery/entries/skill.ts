/*
 * Lists gallery entries for skill trees, skill training and breakthroughs, and for the meridians.
 * Most share one path: an arrange function changes the player's stored hero on the server side,
 * then play opens the hero's detail screen on its skill page and taps through a list of targets.
 * The tap lists build on each other, so a longer one only works if the shorter one it starts with
 * ends on the expected screen. Arranged state and taps belong together, because the buttons tapped
 * depend on the levels that were set.
 */
import { findHero, grownHero, setStage } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { openAcupoints } from '#server/features/meridians';
import { train } from '#server/features/skill/skill';
import { type Skill, storedTrees } from '#server/features/skill/trees';
import { talentGains } from '#src/game/features/knight/ownSkills';
import { muser } from '#src/game/player/UserData';
import { type EntryOptions, picture } from '../GalleryEntry';

/** The veteran has trained the first; the second has two trees, of which one is open. */
const [ADEPT, MONK, ZHAN] = [1020202, 1020103, 1021304];
/**
 * Both the screen that onTree opens and the first part of the tap paths on it, so the name must
 * stay that of the real module.
 */
const HUB = 'KnightDetailModule';
const [DETAIL, UPGRADE, BREAK, MERIDIANS] = [
  'SkillDetailModule',
  'SkillUpgradeModule',
  'SkillBreakModule',
  'MeridiansMainModule',
] as const;

/**
 * Looks in the client's data, unlike findHero, which takes the server's player. It therefore
 * belongs inside play or data functions, where the client has its heroes, and not at the top of
 * the module.
 */
const heroOf = (roleId: number) => muser.myData.getRoleInfoByRoleId(roleId)!;
/** The tree's grids in drawing order: top, left, fourth, fifth, right. */
const grid = (i: number) => `${HUB}.m_compSkillTree.0.m_skillCtx.m_moveComp.m_gridCtx.${i}`;

/**
 * Makes an arrange function that trains the first tree afresh to the given levels. The optional
 * change then adjusts the first trained skill only, with the server clock's time at hand for
 * deadlines.
 */
const trained = (levels: number[], change?: (first: Skill, now: number) => void) => (player: Player) => {
  const hero = findHero(player, ADEPT)!;
  // Empties the tree before training, so that the picture shows the given levels and not a mixture
  // with the veteran's earlier training.
  storedTrees(player, hero)[0]!.treeMap = {};
  const [first] = train(player, hero, levels);
  change?.(first!, player.game.clock.now());
};

/**
 * Opens the points first, then sets qi on what that returns. The void drops the assigned number,
 * so the function returns nothing.
 */
const opened = (count: number) => (player: Player) =>
  void (openAcupoints(player, findHero(player, ZHAN)!, count).qi = 2400);

/** Opens the hero's trees, and taps on from there. */
const onTree = (taps: string[], options: EntryOptions = {}, roleId = ADEPT): EntryOptions => ({
  ...options,
  // Stands after the spread options, so a play given in them would be replaced. The screen wants
  // the roleUId, which is looked up from the roleId only now.
  async play(game) {
    await game.open(HUB, { roleUId: heroOf(roleId).roleUId, noArrow: true, showPage: 'skill' });
    for (const target of taps) await game.tap(target);
  },
});

/**
 * Options come after the default arrange and may replace it. The hero is fixed to ZHAN because
 * opened prepares that one.
 */
const onMeridians = (count: number, taps: string[] = [], options: EntryOptions = {}) =>
  onTree(['经脉', ...taps], { arrange: opened(count), ...options }, ZHAN);

function spendPages(player: Player): void {
  // Asks for the full count of each of the six ids, 3064001 to 3064006 inclusive, to leave nothing
  // to choose from.
  for (let page = 3064001; page <= 3064006; page++) player.spend([{ itemId: page, num: player.count(page) }]);
}

/**
 * The first skill, at level 10, is still breaking through for another 3,000,000 milliseconds, that
 * is 50 minutes from the arranged time.
 */
const waiting = trained([10, 3], (skill, now) => void (skill.breakTime = now + 3_000_000));
const toUpgrade = [grid(0), `${DETAIL}.m_btnUpgrade`];
const toBreak = [grid(0), `${DETAIL}.m_btnBreak`];
/**
 * Taps the second grid twice with the hub's button in between. It must end with the detail screen
 * open, since the study entries go on with its study button.
 */
const toStudy = [grid(1), `${HUB}.m_btnSkill`, grid(1)];
/**
 * Gives enough experience beforehand that the success entry can press upgrade without first
 * tapping 一键选择.
 */
const mastered = trained([4], skill => void (skill.upgradeExp = 370));
/**
 * The first path opens the selection, the second picks from it. The empty entry uses the first
 * alone, as there is nothing left to pick.
 */
const PAGES = [`${BREAK}.m_breakCost.m_costList.1`, 'SkillBreakSelectModule.m_goodsList.0'];
const REBUILD = [`${MERIDIANS}.m_btnMeridiansPre`, `${MERIDIANS}.m_btnMeridiansReverse`];
const staged = (stage: number) => (player: Player) => setStage(grownHero(player, MONK, 30), stage);

export const entries = [
  picture(`${HUB} trees`, onTree([])),
  picture(`${HUB} trees waiting`, onTree([], { arrange: waiting, tall: true })),
  picture('SkillTreeDescModule', onTree([`${HUB}.m_compSkillTree.0.m_btnHelp`], { arrange: staged(40) }, MONK)),
  picture(DETAIL, onTree([grid(1)], { arrange: trained([3, 2]) })),
  picture(`${DETAIL} locked`, onTree([grid(2)], { arrange: trained([1]) })),
  picture(`${DETAIL} study`, onTree(toStudy, { arrange: trained([1]) })),
  picture(
    `${DETAIL} top`,
    onTree([grid(0)], { arrange: trained([25], skill => Object.assign(skill, { breakLvl: 6, isBreak: 0 })) }),
  ),
  picture('SkillStudyAnimaModule', onTree([...toStudy, `${DETAIL}.m_btnStudy`], { arrange: trained([1]), wait: 3 })),
  picture('SkillStudyResultModule', onTree([...toStudy, `${DETAIL}.m_btnStudy`], { arrange: trained([1]), wait: 8 })),
  picture(UPGRADE, onTree([...toUpgrade, '一键选择'], { arrange: trained([3]) })),
  picture(`${UPGRADE} full`, onTree(toUpgrade, { arrange: mastered })),
  picture(
    'SkillUpgradeSuccessModule',
    onTree([...toUpgrade, `${UPGRADE}.m_btnUpgrade`], { arrange: mastered, wait: 4.5 }),
  ),
  picture('SkillUpgradeSuccessModule preview', {
    data: () => ({
      skillUpInfo: { roleUId: heroOf(ZHAN).roleUId, skillId: 2011, oLv: 5, nLv: 6, breakLvl: 2 },
      isPreview: true,
    }),
  }),
  picture(BREAK, onTree(toBreak, { arrange: trained([10]) })),
  picture(`${BREAK} waiting`, onTree([grid(0)], { arrange: waiting, tall: true })),
  picture(
    `${BREAK} lost`,
    onTree([grid(0)], { arrange: trained([15], (skill, now) => void (skill.challengeTime = now + 500_000)) }),
  ),
  picture('SkillBreakSelectModule', onTree([...toBreak, ...PAGES], { arrange: trained([10]) })),
  picture(
    'SkillBreakSelectModule empty',
    onTree([...toBreak, PAGES[0]!], { arrange: player => (trained([10])(player), spendPages(player)) }),
  ),
  picture('SkillBreakTimeModule', onTree([grid(0), `${BREAK}.m_countTime`], { arrange: waiting })),
  picture('SkillBreakResultModule', onTree([grid(1), `${DETAIL}.m_btnBreak`, '完成突破'], { wait: 4.5 })),
  picture('SkillGeniusInfoModule', { data: () => ({ roleInfo: heroOf(ADEPT), skillIndex: 1 }) }),
  picture('SkillGeniusInfoModule genius', { data: () => ({ roleInfo: heroOf(ZHAN), skillIndex: 3 }) }),
  picture('SkillSlotUpSuccModule', { arrange: staged(40), data: () => ({ roleUId: heroOf(MONK).roleUId }) }),
  picture('SkillGeniusUpSuccModule', {
    // Both states have level 50 and differ only in breakLv, 40 against 50, so the gains shown come
    // from that step alone.
    data: () => ({ gains: talentGains(MONK, { level: 50, breakLv: 40 }, { level: 50, breakLv: 50 }) }),
  }),

  picture(MERIDIANS, onMeridians(5, ['行功'], { wait: 11 })),
  picture(`${MERIDIANS} new`, onMeridians(0, [], { tall: true })),
  picture(`${MERIDIANS} harvest`, onTree(['经脉'])),
  picture(`${MERIDIANS} help`, onMeridians(0, [`${MERIDIANS}.m_btnInfo`])),
  picture(`${MERIDIANS} last`, onMeridians(8)),
  picture('MeridiansBranchSelectModule', onMeridians(0, ['选择炼法'])),
  picture('MeridiansReBuildCfmModule', onMeridians(9, REBUILD)),
  picture(
    'MeridiansReBuildRetModule',
    onMeridians(9, [...REBUILD, 'MeridiansReBuildCfmModule.m_btnYes'], { wait: 4.5 }),
  ),
  picture('AcupointSurmountRetModule', onMeridians(8, [`${MERIDIANS}.m_btnAcupointSurmount`], { wait: 4.5 })),
  picture('AcupointMedicineModule', onMeridians(0, ['丹药'])),
  picture('AcupointMethodModule', onMeridians(0, ['点穴', 'AcupointMethodModule.m_listItem.0'])),
];

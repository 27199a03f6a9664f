/*
 * Lists gallery entries for reward pop-ups, item and skill previews, and the shared hero view with
 * the screens reached from it. Each entry joins a name with options: the data a screen gets, what
 * is arranged or played first, and how long to wait. Most goods and ids come from the game tables
 * inside data functions, so they are read when such a function is called, not on import. The
 * shared hero entries open their view in play instead and tap onward from it.
 */
import type { Player } from '#server/core/Player';
import { character } from '#server/base/character';
import { heroesOf, refreshHeroes } from '#server/base/heroes';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { tables } from '#server/core/Tables';
import { mmodule } from '#src/framework';
import { sharedHero, suitPiece } from '#test/samples/sharedHero';
import type { ServedGame } from '#test/ServedGame';
import { picture } from '../GalleryEntry';

/**
 * INGOT_NEW also bounds goods from below: only rows with a greater ItemID pass. The first i there
 * is the row's place in the whole item table (1, 6, 11 and so on), the second its place in the
 * result, so amounts cycle from 126000 and only the third item gets privile 1.
 */
const { SILVER, INGOT, INGOT_NEW, POPULARITY } = ITEM_ID;

/** So many different goods, of all kinds but heroes. */
const goods = (count: number) =>
  tables
    .rows('item')
    .filter((row, i) => row.ItemType !== ITEM_TYPE.ITEM_ROLE && row.ItemID > INGOT_NEW && i % 5 === 1)
    .slice(0, count)
    .map(({ ItemID }, i) => ({ itemId: ItemID, num: [126000, 300, 10, 1, 60][i % 5]!, privile: i === 2 ? 1 : 0 }));

/**
 * Takes the last matching row in table order and compares no strength. A LayerRuleID of 0 is
 * passed over, and a table without a match throws at SkillID.
 */
const bestSkill = () => tables.rows('skill_main').findLast(row => row.LayerRuleID && row.SkillType === 3)!.SkillID;
const withTitle = (player: Player) => void (character.of(player).title = 3);
const personal = (type: number, id: number) => ({ data: { personalItem: { type, id } } });

/** Opens the shared hero view and taps on from there. */
const heroThen = (...taps: string[]) => ({
  // The view must be up before the first tap, and each tap is awaited because a later target may
  // only appear through the one before. Targets are either a label such as 玲珑 or a dotted path
  // starting at a module name.
  async play(game: ServedGame) {
    mmodule.showGuiModule('ShareKnightModule', { info: sharedHero(game.player) });
    await game.shown('ShareKnightModule');
    for (const target of taps) await game.tap(target);
  },
});

export const entries = [
  picture('PropModule', { data: () => ({ list: goods(8) }), wait: 3 }),
  picture('PropModule one', { data: () => ({ list: goods(1) }), wait: 2 }),
  picture('PropModule ten', { data: () => ({ list: goods(10) }), wait: 1.2 }),
  picture('PropModule sixty', { data: () => ({ list: goods(60) }), wait: 5, tall: true }),
  picture('PropCollectAnimModule', {
    // The two currencies carry no num. They also shift the goods by two, so the item with privile
    // 1 stands fifth here.
    data: () => ({ list: [{ itemId: SILVER }, { itemId: INGOT }, ...goods(5)] }),
    wait: 0.7,
  }),
  picture('CompHangupRewardModule', {
    data: () => ({ list: [{ itemId: POPULARITY, num: 900 }, ...goods(6)], sunTime: 7_380_000 }),
    wait: 3,
  }),
  picture('PersonalPopModule', personal(5, 3)),
  picture('PersonalPopModule head', personal(1, 1)),
  picture('PersonalPopModule frame', personal(2, 3)),
  picture('PersonalPopModule bubble', personal(4, 2)),
  picture('PersonalPopModule title', personal(3, 1)),
  picture('FightPowerUpModule', {
    // Nothing here opens the screen by name: it is awaited as the result of the refresh. The
    // levels must therefore rise before refreshHeroes runs.
    async play(game) {
      for (const hero of heroesOf(game.player)) hero.level += 2;
      refreshHeroes(game.player);
      await game.shown('FightPowerUpModule');
    },
    wait: 1.3,
  }),
  picture('GoldColumnModule'),
  picture('RoleTitleShowModule', { arrange: withTitle }),
  picture('MoralTipModule', { arrange: withTitle }),
  picture('AlertPropCostModule', {
    data: {
      msg: '传功之后，这位侠客的等级会跟上长老。确定花费这些吗？',
      costPropArray: [
        { itemId: SILVER, num: 1 },
        { itemId: INGOT, num: 9e8 },
      ],
    },
  }),
  picture('ItemConvertModule', {
    as: 'newcomer',
    data: { totalCost: 5000, frmoItemType: INGOT_NEW, toItemType: INGOT },
  }),
  picture('PropItemPreviewModule', { data: { itemId: ITEM_ID.XIAKE_POST } }),
  picture('PropEquipPreviewModule', { data: () => ({ itemId: suitPiece().EquipID, equipInfo: { star: 3, slv: 5 } }) }),
  picture('PropEquipPreviewModule plain', { data: () => ({ itemId: tables.rows('equipment')[0]!.EquipID }) }),
  picture('PropSkillPreviewModule', { data: () => ({ skillId: bestSkill() }) }),
  picture('BoxPreviewModule', { data: () => ({ items: goods(3), select: true }) }),
  picture('BoxPreviewModule small', { data: () => ({ items: goods(8), size: { width: 460, height: 380 } }) }),
  picture('ShareKnightModule', heroThen()),
  picture('ShareKnightModule tall', { ...heroThen(), tall: true }),
  picture('ShareKnightModule jade', heroThen('玲珑')),
  picture('ShareKnightModule jade tall', {
    ...heroThen('玲珑', 'ShareKnightModule.m_compSoulJade.0.m_SoulJadeItem6'),
    tall: true,
  }),
  picture('ShareKnightModule tree', heroThen('武学')),
  picture('ShareKnightModule tree tall', { ...heroThen('武学'), tall: true }),
  picture('ShareEquipModule', heroThen('ShareKnightModule.m_equip1')),
  picture(
    'ShareSkillModule',
    heroThen('武学', 'ShareKnightModule.m_compSkillTree.0.m_skillCtx.m_moveComp.m_gridCtx.1'),
  ),
  picture('SharePropModule', { data: { info: { cfgId: ITEM_ID.XIAKE_POST } } }),
  picture('ShareAttrModule', { data: { info: { 501: 28600, 502: 4120, 503: 1980, 504: 760, 505: 212, 511: 1500 } } }),
  picture('ShareRecruitResultModule', {
    // Takes rows 0, 3, 6 and so on up to 27, so the table needs at least 28 rows to fill all ten
    // places.
    data: () => ({
      roleList: tables
        .rows('role')
        .filter((_, i) => i % 3 === 0)
        .slice(0, 10)
        .map(row => row.RoleID),
      oValue: 88,
    }),
  }),
];

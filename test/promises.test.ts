/*
 * Reads what a screen promises before an upgrade, confirms it, and compares the promise with what
 * the hero then has in the client's data. Two tests do so from tables of cases, for fight power
 * and for single attributes, each with a veteran given enough goods before the login. The test
 * between them opens no screen and sets the client's formula against the server's over the
 * promotion table.
 */
import { expect, test } from 'vitest';
import { exactPower, type Growth } from '#server/base/attributes';
import { grownHero, setStage } from '#server/base/heroes';
import { changeMoral } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { train } from '#server/features/skill/skill';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { dropTreasures } from '#test/dropTreasures';
import { PlayedGame } from '#test/playedGame';

const [BELL, MONK, SCHOLAR] = [1020101, 1020103, 1021303];
const HUB = 'KnightDetailModule';

/**
 * Looks the hero up anew on each call, so a call after the upgrade sees the new values. The hero
 * must be owned, as a missing one is not handled.
 */
const hero = (roleId: number) => muser.myData.getRoleInfoByRoleId(roleId)!;

/** `taps` lead to the figure, `confirm` upgrades. */
interface Step {
  /**
   * Runs before the login, after the materials are given.
   */
  arrange(player: Player): unknown;
  roleId: number;
  taps?: string[];
  figure: string;
  confirm: string[];
}

/**
 * Shared by two rows that end in the same upgrade. The first reads its figure on the hub and needs
 * both taps to confirm; the second opens the preview through `taps`, so only the last tap is left.
 */
const toNextStage = {
  arrange: (player: Player) => grownHero(player, MONK, 31), // a step that rounding touches
  roleId: MONK,
  confirm: [`${HUB}.m_btnUpStage`, 'KnightUpLayerPreviewModule.m_btnUp'],
};

test.each<[string, Step]>([
  ['the stage page', { ...toNextStage, figure: `${HUB}.m_fightTip2` }],
  [
    'the breakthrough',
    {
      ...toNextStage,
      taps: [`${HUB}.m_btnUpStage`],
      figure: 'KnightUpLayerPreviewModule.m_fightTip2',
      confirm: ['KnightUpLayerPreviewModule.m_btnUp'],
    },
  ],
  [
    'the awakening',
    {
      arrange: player => setStage(grownHero(player, BELL, 90), 72),
      roleId: BELL,
      taps: [`${HUB}.m_btnUpStage`],
      figure: 'KnightAwakePreviewModule.m_attrList.0',
      confirm: ['KnightAwakePreviewModule.m_btnUp'],
    },
  ],
])('%s promises the fight power that follows', async (_, { arrange, roleId, taps = [], figure, confirm }) => {
  const game = await PlayedGame.as('veteran', player => {
    const materials = tables.rows('item').filter(row => [5, ITEM_TYPE.HERO_SIGN].includes(row.ItemType));
    // 900,000 of each material and of silver, so that no step fails for want of goods.
    player.give([...materials.map(row => row.ItemID), ITEM_ID.SILVER].map(itemId => ({ itemId, num: 900_000 })));
    arrange(player);
  });
  // `fight` is taken out as a number here and keeps the old power for the comparison below.
  const { fight, roleUId } = hero(roleId);
  await game.open(HUB, { roleUId, noArrow: true, showPage: 'stage' });
  for (const target of taps) await game.tap(target);
  // Must be read before confirming, while the page still shows the step ahead.
  const promised = game.numberOn(figure);
  for (const target of confirm) await game.tap(target);
  // Rules out a figure that merely repeats the present power.
  expect(promised).toBeGreaterThan(fight);
  expect(hero(roleId).fight).toBe(promised);
});

test('every hero gains the fight power that the client works out', async () => {
  await PlayedGame.as('newcomer');
  // Tries three levels for each row of the table and keeps those that disagree, so a failure lists
  // the levels.
  const wrong = tables.rows('role_promote').flatMap(({ RoleID: roleId, LayerID: breakLv }) =>
    [2, 30, 67].filter(level => {
      const [from, to] = [1, level].map(at => ({ roleId, level: at, breakLv, potential: 0 })) as [Growth, Growth];
      // The difference is taken first and rounded once. From 1,050 to 1,200 it is 150, which gives
      // 1; rounding both ends first would give 12 - 10 = 2.
      const gained = Math.floor((exactPower(to) - exactPower(from)) / 100);
      return RoleCfg.getPowerGain(roleId, from, to) !== gained;
    }),
  );
  expect(wrong).toEqual([]);
});

const ATTRS = [501, 502, 503, 504, 505];
const TITLE = 'UserInfoModule.m_content_roleTitle';
const [TREE, LEVEL] = [`${HUB}.m_compSkillTree.0.m_skillCtx.m_moveComp.m_gridCtx`, 'SkillUpgradeModule'];

/** `now` and `next` are the values of two attributes, on the screen that `taps` lead to. */
interface Gain {
  roleId: number;
  screen: string;
  taps: string[];
  /**
   * `now` and `next` must name the attributes in the same order, as they are subtracted by
   * position.
   */
  now: string[];
  next: string[];
  confirm: string;
}

test.each<[string, Gain]>([
  [
    'the next level of a skill',
    {
      roleId: SCHOLAR,
      screen: HUB,
      taps: [
        `${HUB}.m_btnSkill`,
        `${TREE}.0`,
        'SkillDetailModule.m_btnUpgrade',
        `${LEVEL}.m_btnSelcetAll`,
        `${LEVEL}.m_btnUpSkillful`,
      ],
      now: [1, 2].map(row => `${LEVEL}.m_skillAttrUpList.${row}.m_attrBefore`),
      next: [1, 2].map(row => `${LEVEL}.m_skillAttrUpList.${row}.m_attrAfter`),
      confirm: `${LEVEL}.m_btnUpgrade`,
    },
  ],
  [
    'the next title',
    {
      roleId: BELL,
      screen: 'UserInfoModule',
      taps: [],
      now: [1, 2].map(i => `${TITLE}.m_addPro_${i}`),
      next: [1, 2].map(i => `${TITLE}.m_nextAddPro_${i}`),
      confirm: `${TITLE}.m_levelUpBtn`,
    },
  ],
])('%s adds what its screen promises', async (_, { roleId, screen, taps, now, next, confirm }) => {
  // One arrangement serves both rows: the scholar has to be grown before the skill can be trained
  // on him.
  const game = await PlayedGame.as('veteran', player => {
    dropTreasures(player);
    changeMoral(player, 900);
    train(player, grownHero(player, SCHOLAR, 90), [1]);
    player.give([ITEM_ID.SILVER, ITEM_ID.INGOT, 3060001].map(itemId => ({ itemId, num: 90_000 })));
  });
  const values = () => ATTRS.map(id => hero(roleId)[id]!);
  const before = values();
  await game.open(screen, { roleUId: hero(roleId).roleUId, noArrow: true, pageIndex: 2 });
  for (const target of taps) await game.tap(target);
  const shown = (path: string) => Number(/\d+/.exec(game.texts(path).join())![0]);
  // Worked out before confirming: 120 now and 150 next promise 30.
  const promised = next.map((path, i) => shown(path) - shown(now[i]!));
  await game.tap(confirm);
  // An attribute that did not change gives 0, which `|| []` turns into an empty list that
  // `flatMap` drops: 0, 30, 0, 12, 0 becomes 30, 12. An unpromised gain stays in and fails the
  // test.
  const gains = values().flatMap((value, i) => value - before[i]! || []);
  // The screen may list attributes in another order than `ATTRS`, so both sides are sorted.
  // Without the comparator numbers would sort as text, 120 before 30.
  expect(gains.sort((a, b) => a - b)).toEqual(promised.sort((a, b) => a - b));
});

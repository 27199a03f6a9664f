/*
 * Plays equipment and soul jade screens through the real client against a local server, and checks
 * that both sides agree. A test starts a PlayedGame, usually with a callback that alters the
 * player's stock or gear first, then opens the hub and taps by label or component path. Client
 * state is read through `worn`, `held`, `hero` and `inBag`, server state through `wornBy`,
 * `stacksOf` and `findHero`. Tests on slow lines set `server.trouble.late` just before the tap
 * whose answer is to be delayed. A few tests play nothing and check the rules of the loaded tables
 * instead.
 */
import { expect, test } from 'vitest';
import { attrsFrom } from '#server/base/attributes';
import { findHero, heroesOf, heroPower, setStage } from '#server/base/heroes';
import { saveTeams } from '#server/base/lineups';
import { type Equip, equipRow, freshPiece, rowsFor } from '#server/base/gear';
import { addPiece, stacksOf, takeFromStack } from '#server/base/stacks';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { outfit } from '#server/features/equip/equip';
import { grow } from '#server/features/equip/forge';
import { limitsOf, wornBy } from '#server/features/equip/worn';
import { mmodule } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { KnightEquipLogic } from '#src/game/features/equip/KnightEquipLogic';
import { mknightEquipProto } from '#src/game/features/equip/KnightEquipProto';
import { PacketID } from '#src/game/net/PacketID';
import type { CompBtnExt } from '#src/game/widgets/components/CompBtnExt';
import type { KnightEquipGridItemGui } from '#src/gen/gui/Knight';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { setCount } from '#test/setCount';
import { held, hero, openHub } from '#test/heroHub';
import { middleOf, tapAt } from '#test/touch';

/** The novice is at the first stage. */
const [ZHAN, BELL, NOVICE] = [1021304, 1020101, 1020103];
/**
 * IRON pays for star attempts, 4 at a time in these tests, and MARROW is counted in the cost of a
 * jade.
 */
const [IRON, MARROW] = [3020212, 3230001];
const { TRAVEL } = mcommonConst.FORMATION_FID;
const HUB = 'KnightDetailModule';
const STARS = 'EquipUpStarModule';
const worn = (roleId: number, slot: number) => KnightEquipLogic.instance.getEquipInSlot(hero(roleId).roleUId, slot);
const inBag = (type: number) => BagLogic.instance.goodListBack(type);

/** The ids of all pieces, wherever the server has them. */
const allPieces = (player: Player): string[] =>
  [
    ...stacksOf(player).flatMap(({ type, uuid }) => (type === ITEM_TYPE.EQUIP ? uuid : [])),
    ...heroesOf(player).flatMap(one => wornBy(player, one).map(piece => piece.equipUId)),
  ].sort();

/** The one-key mode is running on a star that takes 4 iron and 15000 silver, and never succeeds. */
async function starring(
  iron: number,
  silver: number,
  autoBuy = false,
  ingots = 0,
): Promise<[PlayedGame, () => number]> {
  // Stocks are set to exact numbers, so the attempts that a test can afford follow from its
  // arguments: 9 iron pay for two attempts at 4 each and leave 1.
  const game = await PlayedGame.as('veteran', player => {
    setCount(player, IRON, iron);
    setCount(player, ITEM_ID.SILVER, silver);
    setCount(player, ITEM_ID.INGOT, ingots);
  });
  // With chance fixed to false the star never rises, so the price per attempt stays the same and
  // the failures count the attempts.
  game.player.random.chance = () => false;
  await openHub(game, ZHAN, `${HUB}.m_equip1`, '升星', ...(autoBuy ? [`${STARS}.m_CheakBox`] : []));
  expect(game.texts(STARS)).toContain('每个20元宝'); // a single attempt buys without a question
  await game.tap('一键升星', 0);
  if (autoBuy) await game.tap('确定');
  // The button must already offer to stop, which proves that the mode is running before the test
  // goes on.
  expect(game.texts(`${STARS}.m_OnekeyStarBtn`)).toEqual(['停止升星']);
  // The second value is a function that looks the piece up on the server at each call, so a test
  // can follow the count while time passes.
  return [
    game,
    () => wornBy(game.player, findHero(game.player, ZHAN)!).find(piece => piece.equipId === 3325101)!.fails,
  ];
}

test('a piece is strengthened and starred as previewed, and goes through the bag to another hero unchanged', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // The hero starts at level 9 with no stars, so the one strengthening below must end at level
    // 10 and the one starring at star 1.
    outfit(player, findHero(player, ZHAN)!, 5, 9, 0);
    outfit(player, findHero(player, BELL)!, 2, 0, 0);
    // Only the second hero is put into a travelling team, which the red dot checks further down
    // depend on.
    saveTeams(player, TRAVEL, [[{ pos: 1, hero: findHero(player, BELL)! }]]);
  });
  // The sorted ids are taken before anything moves. Comparing them at the end shows a lost piece
  // as well as a doubled one, whether it is worn or in the bag.
  const pieces = allPieces(game.player);
  const silver = held(ITEM_ID.SILVER);
  await openHub(game, ZHAN, `${HUB}.m_equip3`, '强化', '一键选择');
  // The price and the promised value must be read before the tap, since they describe the step
  // that is still to come.
  const price = game.numberOn('EquipStrongModule.m_costGold');
  let promised = game.numberOn('EquipStrongModule.m_attrList.0');
  await game.tap('EquipStrongModule.m_strongBtn');
  expect(worn(ZHAN, 3)).toMatchObject({ sLv: 10, fight: promised });
  expect(held(ITEM_ID.SILVER)).toBe(silver - price);
  await game.dismiss('EquipStrongModule');

  for (const target of [`${HUB}.m_equip3`, '升星']) await game.tap(target);
  promised = game.numberOn(`${STARS}.m_zdtext2`);
  const rise = game.texts(`${STARS}.m_attrList`);
  await game.tap(`${STARS}.m_npStarBtn`);
  // The success screen lists three more texts ahead of the gains, so these are cut off before the
  // comparison with the preview.
  expect(game.texts('EquipUpStarSuccessModule.m_attrList').slice(3)).toEqual(rise);
  await game.dismiss('EquipUpStarSuccessModule');
  await game.dismiss(STARS);
  // The copy keeps the values of this moment, so later changes to the worn record cannot alter
  // what the other hero's piece is compared with.
  const shoes = { ...worn(ZHAN, 3)! };
  expect(shoes).toMatchObject({ star: 1, fight: promised });

  const { fight } = hero(ZHAN);
  // The resonance stands at 3 while slot 3 is filled and must fall to 0 once it is empty, so
  // taking a piece off has to recompute it.
  expect(KnightEquipLogic.instance.getRoleEquip(hero(ZHAN).roleUId)!.sLvReso).toBe(3);
  for (const target of [`${HUB}.m_equip3`, '替换', '卸下']) await game.tap(target);
  expect(game.screens).not.toContain('EquipPutonModule');
  // The hero must lose exactly the fight value of the piece, no more and no less.
  expect(hero(ZHAN).fight).toBe(fight - shoes.fight);
  expect(KnightEquipLogic.instance.getRoleEquip(hero(ZHAN).roleUId)!.sLvReso).toBe(0);

  // Only a hero who travels gets red dots.
  const shoesDot = () => game.find<KnightEquipGridItemGui>(`${HUB}.m_equip3`).m_redState.selectedPage;
  // The removed shoes now lie in the bag and the slot is empty, yet this hero is in no travelling
  // team. The same shoes light the dot for the other hero below.
  expect(shoesDot()).toBe('no');
  await game.dismiss(HUB);
  await openHub(game, BELL);
  expect(shoesDot()).toBe('yes');
  await game.tap('一键装备');
  // The whole record is compared, so level, star, fight value and id must all survive the way
  // through the bag.
  expect(worn(BELL, 3)).toEqual(shoes);
  // A second press finds nothing better than what is worn, and has to say so.
  await game.tap('一键装备');
  expect(game.toasts).toContain('当前没有可一键穿戴的装备');
  // After the reconnect the client must show the same piece again, so the change has to be kept by
  // the server as well.
  await game.reconnect();
  await openHub(game, BELL);
  expect(worn(BELL, 3)).toEqual(shoes);
  await game.tap('一键卸下');
  expect(allPieces(game.player)).toEqual(pieces);
  expect(inBag(ITEM_TYPE.EQUIP).filter(({ uuid }) => uuid === shoes.equipUId)).toHaveLength(1);
});

test('on a slow line, materials that another piece takes are no longer offered', async () => {
  const game = await PlayedGame.as('veteran', player => outfit(player, findHero(player, ZHAN)!, 5, 0, 0));
  await openHub(game, ZHAN, `${HUB}.m_equip3`, '强化', '一键选择');
  // The delay of 2.5 is shorter than the run of 3 below, so the reply arrives while the second
  // piece's screen is open.
  game.server.trouble.late = 2.5;
  await game.tap('EquipStrongModule.m_strongBtn', 0);
  // The first screen is closed with its request still under way. The second one therefore opens on
  // materials that the server is about to use up.
  mmodule.hideModule('EquipStrongModule');
  for (const target of [`${HUB}.m_equip2`, '强化']) await game.tap(target);
  const offered = () => game.texts('EquipStrongModule.m_costList.0');
  // Read before the reply, this still shows the old offer. The first entry of the list must differ
  // once the reply is in.
  const before = offered();
  await game.run(3);
  expect(offered()).not.toEqual(before);
});

test('every star adds to the attributes of its piece what its rate says', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  const wrong = tables.rows('equipment').flatMap(({ EquipID, OriginAttr }) =>
    rowsFor('equipment_star', EquipID).filter(({ Rate, StarAttr }) => {
      // A gain is the base value times the rate in percent, rounded: a base of 200 at a rate of 15
      // gives 30. Attribute 500 is left out here.
      const gains = OriginAttr.filter(([id]) => id !== 500).map(([id, , base]) => [
        id,
        Math.round((base! * Rate) / 100),
      ]);
      // The first entry of StarAttr is skipped to match. Comparing the JSON text makes the order
      // of the attributes count as well as their values.
      return JSON.stringify(gains) !== JSON.stringify(StarAttr.slice(1).map(([id, , value]) => [id, value]));
    }),
  );
  expect(wrong).toEqual([]);
});

test('one key wears the strongest pieces and jades, and nothing that asks for a higher stage lights a dot', async () => {
  const [PLAIN_SHOES, FINE_SHOES] = [3313300, 3325300];
  const game = await PlayedGame.as('veteran', player => {
    // The loop walks a copy of the stacks, because taking from a stack may change the list that is
    // being walked.
    for (const { type, uuid, num } of [...stacksOf(player)])
      if (type === ITEM_TYPE.EQUIP) takeFromStack(player, uuid, num);
    player.give([{ itemId: FINE_SHOES, num: 2 }]);
    // The plain shoes get a fight value of 900 through their upgrades, so a choice by fight value
    // must prefer them to the two fresh pieces with the higher id.
    addPiece(player, PLAIN_SHOES, { slv: '20', sExp: '0', star: '3', fight: '900', tExp: '0' });
  });
  await openHub(game, BELL, '一键装备');
  expect(worn(BELL, 3)!.equipId).toBe(PLAIN_SHOES);
  await game.tap(`${HUB}.m_btnSoulJade`);
  await game.tap('一键穿戴');
  // The bag is read after the jades were put on, so it holds what was left behind. Only ids ending
  // in 1 are compared with the first worn jade.
  const offered = inBag(ITEM_TYPE.SOUL_JADE).filter(({ itemId }) => itemId % 10 === 1);
  expect(hero(BELL).exquisiteList[0]!.fight).toBeGreaterThanOrEqual(
    Math.max(...offered.map(({ extData }) => Number(extData.fight))),
  );

  await game.dismiss('SoulJadeActiveModule');
  await openHub(game, NOVICE);
  // The novice's stage is too low for the fine shoes that are still in the bag, so the client must
  // not count them as wearable.
  expect(KnightEquipLogic.instance.hasEquipCanWearOrReplace(hero(NOVICE).roleUId, NOVICE, 3)).toBe(false);
});

test.each([
  ['强化', 'EquipStrongModule'],
  ['升星', STARS],
])('%s closes when a late reply takes its piece off', async (button, screen) => {
  const game = await PlayedGame.as('veteran');
  await openHub(game, ZHAN, `${HUB}.m_equip1`, '替换');
  // The reply that takes the piece off is held back, so the client still shows it as worn and lets
  // its strengthening or star screen open.
  game.server.trouble.late = 2;
  await game.tap('卸下');
  await game.dismiss('EquipPutonModule');
  for (const target of [`${HUB}.m_equip1`, button]) await game.tap(target);
  expect(game.screens).toContain(screen);
  await game.until('the reply', () => !worn(ZHAN, 1));
  // The screen gets a moment to close after the reply has emptied the slot.
  await game.run(1);
  expect(game.screens).not.toContain(screen);
});

test('a worn weapon evolves at the price of two others', async () => {
  const game = await PlayedGame.as('veteran');
  // The count covers worn and bagged pieces together. The evolved weapon stays one piece, so only
  // its two materials may be missing at the end.
  const count = allPieces(game.player).length;
  await openHub(game, ZHAN, `${HUB}.m_equip1`, '锻造');
  // The material slot is found as a neighbour of the confirm button, through the parent that both
  // share.
  await game.tap(game.find('TreasureMapEquipModule.m_btnYes').parent!.getChild('mergeItem_1')!);
  // Row 0 is tapped twice and rows 1 and 2 once, and the title must still end at two chosen of
  // two.
  for (const row of [0, 0, 1, 2]) await game.tap(`EquipUpSelectModule.m_costList.${row}`);
  expect(game.texts('EquipUpSelectModule.m_title')).toEqual(['(2/2)']);
  await game.tap('一键选择');
  game.server.trouble.late = 2;
  await game.tap('TreasureMapEquipModule.m_btnYes');
  // No other material can be chosen while the answer is under way.
  await game.tap(game.find('TreasureMapEquipModule.m_btnYes').parent!.getChild('mergeItem_1')!);
  expect(game.screens).not.toContain('EquipUpSelectModule');
  await game.shown('EquipUpStarSuccessModule');
  // The expected weapon is built with the server's own functions, so its fight value follows the
  // tables. Level 4 and star 2 are what the old weapon must hand on.
  const bought = freshPiece(3326101);
  grow(bought, { sLv: 4, star: 2 });
  expect(worn(ZHAN, 1)).toMatchObject({ equipId: 3326101, sLv: 4, star: 2, fight: bought.fight });
  expect(allPieces(game.player)).toHaveLength(count - 2);
});

test('the forge names grown pieces before it uses them up', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // Upgrades are written as text, the form in which a stack's extra data holds them. Every
    // bagged piece is altered, so whichever ones the selection takes count as grown.
    for (const stack of stacksOf(player))
      if (stack.type === ITEM_TYPE.EQUIP) Object.assign(stack.extData!, { star: '5', slv: '10' });
  });
  const count = allPieces(game.player).length;
  await openHub(game, ZHAN, `${HUB}.m_equip1`, '锻造');
  await game.tap(game.find('TreasureMapEquipModule.m_btnYes').parent!.getChild('mergeItem_1')!);
  await game.tap('一键选择');
  await game.tap('TreasureMapEquipModule.m_btnYes');
  // Two materials are used up, so two names must appear, each with its stars and level, and the
  // full stop right after the second rules out a longer list.
  expect(game.texts('AlertModule').join()).toMatch(/养过的装备：.+（5星 \+10）、.+（5星 \+10）。/);
  await game.tap('AlertModule.m_btnNo');
  // Declining must leave every piece in place, so nothing may be consumed before the answer.
  expect(allPieces(game.player)).toHaveLength(count);
});

test('a weapon keeps at the forge whatever its stars have brought', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  // Adds up the effects of a suit that are open at the given star. Rows with an evolution level
  // are left out, since those do not come from stars.
  const broughtBy = (star: number, { EffectSuit }: Equip) =>
    attrsFrom(
      tables
        .where('equipment_effect', 'EffectSuit', EffectSuit)
        .flatMap(row => (!row.EvolutionLv && row.StarLv <= star ? row.EffectAttr : [])),
    );
  const lost = tables
    .rows('equipment')
    .filter(equip => equip.EvolutionEquipID)
    .flatMap(equip =>
      Array.from({ length: limitsOf(equip).StarLvMax + 1 }, (_, star) => {
        const after = broughtBy(star, equipRow(equip.EvolutionEquipID));
        // An attribute that the evolved weapon lacks counts as 0, so losing it altogether is
        // reported just like a smaller value.
        const less = [...broughtBy(star, equip)].filter(([id, value]) => (after.get(id) ?? 0) < value);
        return less.map(([id]) => `${equip.EquipName} at ${star} stars: ${id}`);
      }).flat(),
    );
  expect(lost).toEqual([]);
});

test('an effect comes with a star, which it names, or with the forge: the sheet lists no other', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  expect(tables.rows('equipment_effect').filter(({ StarLv, EvolutionLv }) => !StarLv && !EvolutionLv)).toEqual([]);
  // The description must open with the numeral of its star: for StarLv 2 the index is 1, which
  // gives 二星.
  const nameless = tables
    .rows('equipment_effect')
    .filter(({ StarLv, Desc }) => StarLv && !Desc.startsWith(`${'一二三四五'[StarLv - 1]}星`));
  expect(nameless).toEqual([]);
});

test('a star or an evolution that is answered after its panel has closed shows its success', async () => {
  const game = await PlayedGame.as('veteran', player => outfit(player, findHero(player, ZHAN)!, 5, 9, 0));
  await openHub(game, ZHAN, `${HUB}.m_equip1`, '升星');
  // The delay stays in force for the rest of the test, so the evolution below is answered late as
  // well.
  game.server.trouble.late = 2;
  await game.tap(`${STARS}.m_npStarBtn`);
  await game.dismiss(STARS, 'EquipUpStarSuccessModule');

  for (const target of [`${HUB}.m_equip1`, '锻造']) await game.tap(target);
  await game.tap(game.find('TreasureMapEquipModule.m_btnYes').parent!.getChild('mergeItem_1')!);
  await game.tap('EquipUpSelectModule.m_allSelectBtn');
  await game.tap('TreasureMapEquipModule.m_btnYes');
  await game.dismiss('TreasureMapEquipModule', 'EquipUpStarSuccessModule');
  // The star gained through the first late answer must be carried over to the evolved weapon.
  expect(worn(ZHAN, 1)).toMatchObject({ equipId: 3326101, star: 1 });
});

test('a worn weapon that would grow beyond its wearer is not taken to the forge', async () => {
  const game = await PlayedGame.as('veteran', player => {
    const novice = findHero(player, NOVICE)!;
    // The stage is just enough for the gear put on next but not for the evolved weapon, so the
    // refusal comes from the wearer and not from missing materials.
    setStage(novice, 40);
    outfit(player, novice, 5, 0, 0);
  });
  await openHub(game, NOVICE, `${HUB}.m_equip1`, '锻造');
  // Both facts are compared in one go: the toast must be the only one shown, and the forge must
  // stay closed.
  expect([game.toasts, game.screens.includes('TreasureMapEquipModule')]).toEqual([
    ['侠客等阶不足，卸下再锻造吧'],
    false,
  ]);
});

test('a weapon in the bag evolves by taps alone, and is not offered as its own material', async () => {
  const [SWORD, NEXT_SWORD, GLOVES] = [3325102, 3326102, 3325101];
  const game = await PlayedGame.as('veteran', player => {
    // The bag is emptied of equipment first, so the row numbers and the final content depend only
    // on the three pieces given below.
    for (const { type, uuid, num } of [...stacksOf(player)])
      if (type === ITEM_TYPE.EQUIP) takeFromStack(player, uuid, num);
    player.give([{ itemId: SWORD, num: 1 }]);
    player.give([{ itemId: GLOVES, num: 2 }]);
  });
  for (const target of ['MainSceneModule.m_bottom.m_btnPackage', '装备']) await game.tap(target);
  // The sword is the third entry, behind the two gloves.
  await game.tap('BagMainModule.m_list_ItemInfo.2');
  await game.tap('BagEquipModule.m_sjBtn');
  await game.tap(game.find('TreasureMapEquipModule.m_btnYes').parent!.getChild('mergeItem_1')!);
  // Three pieces are in the bag but only two may be offered, since the sword itself is the one
  // being evolved.
  expect(game.find<UiList>('EquipUpSelectModule.m_costList').numItems).toBe(2);
  // One material is chosen by hand, and the one-key button has to fill the remaining place.
  for (const target of ['EquipUpSelectModule.m_costList.0', '一键选择', 'TreasureMapEquipModule.m_btnYes'])
    await game.tap(target);
  await game.shown('EquipUpStarSuccessModule');
  expect(inBag(ITEM_TYPE.EQUIP).map(({ itemId }) => itemId)).toEqual([NEXT_SWORD]);
});

// At 4 iron and 15000 silver an attempt, 9 iron allow two and 50000 silver three. In the last case
// 5 iron pay the first attempt and leave 1. Three more cost 60 of the 150 ingots, four more cost
// 80, and the 10 left buy nothing, so it also ends after three.
test.each([
  ['the material', [9, 900_000], 2],
  ['the silver', [99, 50_000], 3],
  ['the money for buying', [5, 900_000, true, 150], 3],
] as const)('the one-key mode stops when %s runs out', async (_, stock, attempts) => {
  // The cast only satisfies the type checker. The spread still passes all values at run time,
  // including the purchase flag and the ingots of the last case.
  const [game, fails] = await starring(...(stock as readonly [number, number]));
  await game.run(8);
  expect(fails()).toBe(attempts);
  expect(game.texts(`${STARS}.m_OnekeyStarBtn`)).toEqual(['一键升星']);
  // Each failure raises the shown chance by 5 from a base of 70, so two failures give 80% and
  // three give 85%.
  expect(game.texts(`${STARS}.m_cgtxt`)[0]).toContain(`${70 + 5 * attempts}%`);
});

test.each([
  ['the screen closes', (game: PlayedGame) => game.dismiss(STARS)],
  ['the line drops', (game: PlayedGame) => game.reconnect()],
])('the one-key mode stops when %s', async (_, end) => {
  const [game, fails] = await starring(99, 900_000);
  // The mode is cut off after the first failure has been counted, with stock left for many more
  // attempts.
  await game.until('a failure', () => fails() > 0);
  await end(game);
  // This is time enough for further attempts, so a count that still stands at 1 shows that the
  // mode has really ended.
  await game.run(5);
  expect(fails()).toBe(1);
  // Opening the screen again must show the one failure as 75% and must not resume the mode.
  await openHub(game, ZHAN, `${HUB}.m_equip1`, '升星');
  expect(game.texts(`${STARS}.m_cgtxt`)[0]).toContain('75%');
  expect(game.texts(`${STARS}.m_OnekeyStarBtn`)).toEqual(['一键升星']);
});

test.each([
  ['a star', [`${HUB}.m_equip1`, '升星'], `${STARS}.m_gridList`, '/4'],
  ['the forge', [`${HUB}.m_equip1`, '锻造'], 'TreasureMapEquipModule.m_costGold', '/20'],
  ['a jade', [`${HUB}.m_btnSoulJade`], `${HUB}.m_compSoulJade`, '/12'],
] as const)('the cost of %s counts what was bought since', async (_, taps, cost, need) => {
  const game = await PlayedGame.as('veteran', player => {
    // Both materials start at 1, below each of the three prices, so the first check can tell the
    // old count from the new.
    for (const itemId of [IRON, MARROW]) setCount(player, itemId, 1);
  });
  await openHub(game, ZHAN, ...taps);
  expect(game.texts(cost)).toContain(`1${need}`);
  // The 49 units arrive while the screen stays open, so it has to redraw itself and show 50
  // without another tap.
  game.player.give([IRON, MARROW].map(itemId => ({ itemId, num: 49 })));
  await game.run(0.5);
  expect(game.texts(cost)).toContain(`50${need}`);
});

// The two cases differ in silver alone, so a dot that looked only at the materials would fail the
// second one.
test.each([
  [9_000, 'yes'],
  [10, 'no'],
])('with %i silver the dot for strengthening says %s', async (silver, dot) => {
  const game = await PlayedGame.as('veteran', player => setCount(player, ITEM_ID.SILVER, silver));
  await openHub(game, ZHAN, `${HUB}.m_equip1`);
  expect(game.find<CompBtnExt>('EquipDetailModule.m_upStrongBtn').m_redState.selectedPage).toBe(dot);
});

test('a double tap on a star pays for one attempt', async () => {
  const game = await PlayedGame.as('veteran', player => setCount(player, IRON, 99));
  game.player.random.chance = () => false;
  await openHub(game, ZHAN, `${HUB}.m_equip1`, '升星');
  // The second tap follows at once, before the first attempt is settled. Of the 99 iron only 4 may
  // go, which leaves 95.
  await game.tap(`${STARS}.m_npStarBtn`, 0);
  await game.tap(`${STARS}.m_npStarBtn`);
  expect(held(IRON)).toBe(95);
});

test('taps that go on pay ingots for the material of one star, and then ask', async () => {
  const game = await PlayedGame.as('veteran', player => setCount(player, IRON, 0));
  // The first attempt succeeds, so the later taps fall on a piece whose next star has its own
  // price.
  game.player.random.chance = () => true;
  await openHub(game, ZHAN, `${HUB}.m_equip1`, '升星', `${STARS}.m_CheakBox`);
  await game.run(2);
  const ingots = held(ITEM_ID.INGOT);
  // The place is measured once and tapped again and again, so the taps hit whatever lies there by
  // then, including a screen that has opened on top.
  const place = middleOf(game.find(`${STARS}.m_npStarBtn`));
  for (let i = 0; i < 8; i++) {
    tapAt(place);
    await game.run(0.4);
  }
  // Four iron at 20 ingots each make 80. The purchase for the next star must wait for the question
  // instead of adding to that sum.
  expect(ingots - held(ITEM_ID.INGOT)).toBe(80);
  expect(game.screens).toContain('AlertPropCostModule');
});

test('the one-key mode does not pay twice while a reply is late', async () => {
  const [game, fails] = await starring(99, 900_000);
  game.server.trouble.late = 2;
  // The failures are counted on the server, so a second request sent before the first reply would
  // show up here as 2.
  await game.run(2.9);
  expect(fails()).toBe(1);
});

test('on a slow line the one-key mode goes on buying and trying, until it is refused', async () => {
  // The stock outlasts the test: 900000 silver cover 60 attempts and 5000 ingots cover 62, at 80
  // each. Only the refusal below can end the mode.
  const [game, fails] = await starring(0, 900_000, true, 5000);
  game.server.trouble.late = 4;
  await game.run(40);
  expect(fails()).toBeGreaterThan(2);
  expect(game.texts(`${STARS}.m_OnekeyStarBtn`)).toEqual(['停止升星']);
  // From here on the server answers each star request with this message, which must switch the
  // mode off.
  game.server.trouble.refused.set(PacketID.WS_MSG_EQUIP_UP_STAR, '炉子凉了');
  await game.run(20);
  expect(game.texts(`${STARS}.m_OnekeyStarBtn`)).toEqual(['一键升星']);
});

test('the server refuses what no screen would send, and changes nothing for it', async () => {
  const game = await PlayedGame.as('veteran');
  // The requests come from a second player on the same server, who sends packets directly and so
  // bypasses the checks of the screens.
  game.server.createPlayer('other', 'veteran');
  const other = await game.join('other');
  const player = game.server.players.get('other')!;
  const own = findHero(player, ZHAN)!;
  const { roleUId } = own;
  const { equipUId } = wornBy(player, own)[0]!;
  const uuid = (itemId: number) => stacksOf(player).find(stack => stack.itemId === itemId)!.uuid;
  const [shoes, stone, jade] = [uuid(3313300), uuid(3061001), uuid(3230701)];
  // Returns a function instead of sending at once, so the request goes out only when the
  // expectation below calls it and can catch the error.
  const feed =
    (...consumes: [string, number][]) =>
    () =>
      other.ask(PacketID.WS_MSG_EQUIP_STRENGTH, {
        roleUId,
        equipUId,
        consumes: consumes.map(([id, num]) => ({ equipUId: id, num })),
      });
  // The deep copy is essential: without it both states would hold the same live objects and would
  // be equal whatever had changed.
  const state = () =>
    structuredClone([stacksOf(player), wornBy(player, own), own, heroPower(player, own), player.count(ITEM_ID.SILVER)]);
  const before = state();
  // The cases include a piece or a jade named twice, a hero of the other player, a negative
  // number, a worn piece fed to itself, items of the wrong kind and a slot exchanged with itself.
  for (const ask of [
    () => other.ask(PacketID.WS_MSG_EQUIP_PUTON, { roleUId, equipUIds: [shoes, shoes] }),
    () => other.ask(PacketID.WS_MSG_EQUIP_PUTON, { roleUId, equipUIds: [shoes, uuid(3313102)] }),
    () => other.ask(PacketID.WS_MSG_EQUIP_PUTON, { roleUId: hero(ZHAN).roleUId, equipUIds: [shoes] }),
    feed([stone, 1], [stone, 1]),
    feed([stone, -1]),
    feed([stone, 1], [equipUId, 1]),
    feed([jade, 1]),
    () => other.ask(PacketID.WS_MSG_SOUL_JADE_DRESS_ON, { roleUId, putOnMap: { 1: jade, 2: jade } }),
    () => other.ask(PacketID.WS_MSG_SOUL_JADE_EXCHANGE, { roleUId, pos: 1, roleUIdSrc: roleUId, posSrc: 1 }),
    () => other.ask(PacketID.WS_MSG_SOUL_JADE_SMELT, { meltingList: [jade, jade, jade] }),
    () => other.ask(PacketID.WS_MSG_SOUL_JADE_SMELT, { meltingList: [jade, shoes] }),
    () => other.ask(PacketID.WS_MSG_SOUL_JADE_RESET_BAG, { resetList: [jade] }),
    () => other.ask(PacketID.WS_MSG_STOP_AUTOBUY, { itemId: IRON, num: -5 }),
  ])
    expect(ask).toThrow();
  // One comparison after all the requests is enough, since a change left by any of them would
  // still show.
  expect(state()).toEqual(before);
});

test('a hero whose stage falls hands back the pieces that ask for more', async () => {
  const game = await PlayedGame.as('veteran');
  await openHub(game, ZHAN);
  const pieces = allPieces(game.player);
  const { equipUId } = worn(ZHAN, 1)!;
  // The stage is lowered directly in the server's record, below what the worn weapon asks for.
  findHero(game.player, ZHAN)!.breakLv = 30;
  // The request names another hero, yet it must lead to the first hero's weapon being taken off on
  // the client too.
  mknightEquipProto.equipInfoReq(hero(BELL).roleUId);
  await game.until('the weapon to return', () => !worn(ZHAN, 1));
  expect(inBag(ITEM_TYPE.EQUIP).map(({ uuid }) => uuid)).toContain(equipUId);
  // The weapon has only moved to the bag, so the ids of all pieces stay the same.
  expect(allPieces(game.player)).toEqual(pieces);
});

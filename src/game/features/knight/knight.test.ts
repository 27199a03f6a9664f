/*
 * Plays the hero screens from end to end against the test server: levels, stages, awakening,
 * resets, fetters, red dots and the roster. A test usually shapes the server's player first, then
 * taps through the client and compares what a screen promised with what the hero record and the
 * bag hold afterwards. Promises, prices and stocks must therefore be read before the tap that
 * changes them. Several tests delay the server's replies to see that an answer lands on the right
 * hero or screen. The last test skips the screens and sends requests straight to the server.
 */
import { expect, test } from 'vitest';
import { ADEPT, findHero, grownHero, heroItem, refreshHero, setStage } from '#server/base/heroes';
import { tables } from '#server/core/Tables';
import { setAmount } from '#server/base/wallet';
import { outfit } from '#server/features/equip/equip';
import { link } from '#server/features/knight/powerPass';
import { train } from '#server/features/skill/skill';
import { vip } from '#server/features/vip';
import { mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import type { KnightDetailUIGui, KnightFetterItemGui, KnightSideBtnGui } from '#src/gen/gui/Knight';
import { dropTreasures } from '#test/dropTreasures';
import { hero, held, openHub, tapAway } from '#test/heroHub';
import { PlayedGame } from '#test/playedGame';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { KnightRPUtil } from '#src/game/features/knight/KnightRPUtil';

const [ZHAN, BELL, BEAN, MONK, WATCHMAN, PEDLAR] = [1021304, 1020101, 1020102, 1020103, 1021201, 1021301];
const HUB = 'KnightDetailModule';
const { QUALITY } = mcommonConst;
const LEVEL_UP = `${HUB}.m_btnUpgrade`;
const OPT = PacketID.WS_MSG_OPT_KNIGHT_INFO;
/**
 * Gives whole item rows rather than ids, so that each test picks its own number of every material.
 */
const materials = () => tables.rows('item').filter(row => [5, 100].includes(row.ItemType) || row.ItemID === 3070001);
const isRed = (game: PlayedGame, path: string) => game.find<KnightSideBtnGui>(path).m_redState.selectedPage === 'yes';

test('a hero grows through a break level, breakthroughs and an awakening, and a reset returns it all', async () => {
  const game = await PlayedGame.as('veteran', player => {
    findHero(player, BELL)!.level = 1;
    // A veteran's stock of materials is drawn by chance.
    player.give(materials().map(row => ({ itemId: row.ItemID, num: 200 })));
  });
  // Counts the bag afresh on each call and keeps a fixed order of pairs, so two calls can be
  // compared whole.
  const goods = () =>
    [ITEM_ID.SILVER, 3010007, ...materials().map(row => row.ItemID)].map(id => [id, held(id)] as const);
  // Ingots are kept apart from the goods because the reset itself costs ingots, while the goods
  // must come back in full.
  const [start, startFight, ingots] = [goods(), hero(BELL).fight, held(ITEM_ID.INGOT)];
  await openHub(game, BELL);

  // Eight taps lead from level 1 to 9. Level 10 is a break level, so the next tap opens a preview
  // instead of raising the hero at once.
  for (let level = 1; level < 9; level++) await game.tap(LEVEL_UP);
  expect(game.screens).toContain('KnightAttrUpModule');
  // The wait lets the panel of the earlier level-ups go away, or the check after the break could
  // find that old one.
  await game.run(2);
  await game.tap(LEVEL_UP);
  let promised = game.numberOn('KnightUpLevelPreviewModule.m_power2');
  await game.tap('KnightUpLevelPreviewModule.m_btnYes');
  expect(game.screens).not.toContain('KnightAttrUpModule');
  await game.shown('KnightUpLevelSuccModule');
  expect(hero(BELL)).toMatchObject({ level: 10, fight: promised });
  await tapAway(game, 'KnightUpLevelSuccModule');

  await game.tap(`${HUB}.m_btnStage`);
  // The hero starts at stage 70, so the two rounds end at 71 and 72. The first stage asks for 3
  // heroes, as the refusals in the last test show, so a fourth tap is one too many and brings the
  // toast.
  for (const breakLv of [71, 72]) {
    await game.tap(`${HUB}.m_btnUpStage`);
    promised = game.numberOn('KnightUpLayerPreviewModule.m_fightTip2');
    await game.tap('KnightUpLayerPreviewModule.m_breakCost.m_costList.3');
    for (let i = 0; i < 4; i++) await game.tap('KnightUpLayerSelectHeroModule.m_listItem.0.m_listHero.0');
    expect(game.toasts).toContain('已选择了足够的英雄签！');
    await game.tap('KnightUpLayerSelectHeroModule.m_sureBtn');
    await game.tap('KnightUpLayerPreviewModule.m_btnUp');
    await game.tap('KnightUpLayerSuccModule'); // too early
    expect(hero(BELL)).toMatchObject({ breakLv, fight: promised });
    await tapAway(game, 'KnightUpLayerSuccModule');
  }

  // The hub shows the power after the awakening before the preview is opened. It is read here,
  // since the hero record must match it at stage 80.
  promised = game.numberOn(`${HUB}.m_fightTip2`);
  await game.tap(`${HUB}.m_btnUpStage`);
  const preview = game.texts('KnightAwakePreviewModule.m_attrList');
  await game.tap('KnightAwakePreviewModule.m_btnUp');
  await game.run(4);
  // Compares the whole list in order, so the success screen has to repeat the preview line by
  // line.
  expect(game.texts('KnightAwakeSuccModule.m_attr.m_attr.m_attrList')).toEqual(preview);
  expect(hero(BELL)).toMatchObject({ breakLv: 80, fight: promised });
  await tapAway(game, 'KnightAwakeSuccModule');

  await game.reconnect();
  await openHub(game, BELL);
  await game.tap(`${HUB}.m_btnReset`);
  await game.tap('KnightResetModule.m_checkBox');
  const listed = game.texts('KnightResetModule.m_listItemReback');
  const price = game.numberOn('KnightResetModule.m_costNums');
  // What the reset owes is the shortfall against the start: 200 at first and 188 now gives 12. It
  // must be worked out before the confirm tap, which refills the bag. Silver is left out here and
  // counted as the one extra entry below.
  const owed = start.filter(([id, num]) => id !== ITEM_ID.SILVER && num > held(id)).map(([id, num]) => num - held(id));
  await game.tap('KnightResetModule.m_btnSure');
  expect(listed).toEqual(expect.arrayContaining(owed.map(num => mstring.numFormat(num))));
  // The check above accepts extra entries and ignores order, so the length is what rules out a
  // surplus item.
  expect(listed).toHaveLength(owed.length + 1); // and the coins
  expect(goods()).toEqual(start);
  expect(held(ITEM_ID.INGOT)).toBe(ingots - price);
  expect(hero(BELL)).toMatchObject({ level: 1, breakLv: 70, fight: startFight, consumeItems: [] });
});

test('holding the level button raises level after level up to the break, where a long press is a tap', async () => {
  const game = await PlayedGame.as('veteran', player => {
    findHero(player, BELL)!.level = 1;
    player.give(materials().map(row => ({ itemId: row.ItemID, num: 200 })));
  });
  await openHub(game, BELL);
  // Six seconds are enough to climb from 1 to 9, and the hold stops there because level 10 needs
  // the preview. The later press of 0.7 seconds starts at that edge and counts as a tap.
  await game.hold(LEVEL_UP, 6);
  expect(hero(BELL).level).toBe(9);
  expect(game.screens).not.toContain('KnightUpLevelPreviewModule');
  await game.run(3);
  await game.hold(LEVEL_UP, 0.7);
  expect(game.screens).toContain('KnightUpLevelPreviewModule');
});

test.each([
  { name: 'opens a skill tree', level: 30, isLinked: false },
  { name: "lifts a linked hero's cap", level: 5, isLinked: true },
])('a breakthrough that $name shows the hero before and after', async ({ level, isLinked }) => {
  const game = await PlayedGame.as('veteran', player => {
    const monk = grownHero(player, MONK, level);
    // The link brings the hero of level 5 up to his cap of 30, so both cases can break through.
    // Afterwards the linked one follows the elders to 40, while the other stays at 30.
    if (isLinked) link(player, monk);
    player.give(materials().map(row => ({ itemId: row.ItemID, num: 50 })));
  });
  // Both figures are copied before the breakthrough, because the success screen has to show them
  // as the old values.
  const { fight, hp } = hero(MONK);
  const SUCCESS = 'KnightUpLayerSuccModule';
  await game.open(HUB, { roleUId: hero(MONK).roleUId, showPage: 'stage' });
  await game.tap(`${HUB}.m_btnUpStage`);
  await game.tap('KnightUpLayerPreviewModule.m_btnUp');
  await game.run(4);
  // The last two texts of a row are the value before and the value after. For the first row that
  // is the level cap, 30 and then 40.
  const figures = (path: string) => game.texts(`${SUCCESS}.m_attr.${path}`).slice(-2).map(Number);
  expect(figures('m_attrList.0')).toEqual([30, 40]);
  expect(figures('m_attrList.1')).toEqual([hp, hero(MONK).hp]);
  expect(game.numberOn(`${SUCCESS}.m_attr.m_fightTip1`)).toBe(fight);
  expect(hero(MONK).level).toBe(isLinked ? 40 : 30);
  await game.tap(SUCCESS, 1);
  expect(game.screens).toContain('SkillSlotUpSuccModule');
});

test('a skill learnt at the third stage leads to the lesson on skills', async () => {
  const game = await PlayedGame.as('veteran', player => {
    grownHero(player, PEDLAR, 40);
    player.give(materials().map(row => ({ itemId: row.ItemID, num: 50 })));
  });
  await game.open(HUB, { roleUId: hero(PEDLAR).roleUId, showPage: 'stage' });
  await game.tap(`${HUB}.m_btnUpStage`);
  await game.tap('KnightUpLayerPreviewModule.m_btnUp');
  const [success, ...gains] = ['KnightUpLayerSuccModule', 'SkillSlotUpSuccModule', 'SkillGeniusUpSuccModule'];
  // The success screen is tapped twice before the two screens of gains take their turn. Four
  // seconds pass before each tap, as a tap that comes too early does not close a screen.
  for (const screen of [success!, success!, ...gains]) {
    await game.run(4);
    await game.tap(screen);
  }
  await game.tap('PlayTeachingSkillModule.m_btnKnow', 2);
  // The hub must be the sole screen left, so the lesson and the screens before it have all closed.
  expect(game.screens).toEqual([HUB]);
});

test.each([
  { what: 'break level', late: 0.3, level: 29, skills: ['等一等', '慢钟诀'], succ: ['KnightUpLevelSuccModule'] },
  { what: 'break level', late: 2.5, level: 29, skills: ['等一等', '慢钟诀'], succ: ['KnightUpLevelSuccModule'] },
  {
    what: 'stage',
    late: 0.3,
    stage: 62,
    skills: ['皮实', '记性好'],
    succ: ['KnightUpLayerSuccModule', 'SkillGeniusUpSuccModule'],
  },
])('a $what names every skill that it brings, before and after ($late s late)', async test => {
  // The rows without a stage raise a level and use the bell hero. The row with a stage gives no
  // level, so it falls back to 80.
  const { late, level = 80, stage, skills, succ } = test;
  const roleId = stage ? BEAN : BELL;
  const game = await PlayedGame.as('veteran', player => {
    const one = grownHero(player, roleId, level);
    if (stage) setStage(one, stage);
    player.give([...materials().map(row => row.ItemID), 3010007].map(itemId => ({ itemId, num: 200_000 })));
  });
  await openHub(game, roleId);
  // The delay is set after the hub has opened, so that it touches the request under test and not
  // the loading of the hub.
  game.server.trouble.late = late;
  const preview = stage ? 'KnightUpLayerPreviewModule' : 'KnightUpLevelPreviewModule';
  await game.tap(stage ? `${HUB}.m_btnStage` : LEVEL_UP);
  if (stage) {
    await game.tap(`${HUB}.m_btnUpStage`);
    await game.tap(`${preview}.m_breakCost.m_costList.4`);
    for (let i = 0; i < 2; i++) await game.tap('KnightUpLayerSelectHeroModule.m_listItem.0.m_listHero.0');
    await game.tap('KnightUpLayerSelectHeroModule.m_sureBtn');
  }
  expect(game.texts(preview)).toEqual(expect.arrayContaining(skills));
  await game.tap(`${preview}.${stage ? 'm_btnUp' : 'm_btnYes'}`, late);
  const named: string[] = [];
  for (const screen of succ) {
    await game.shown(screen);
    // One success screen can go through several steps, so it is tapped until it is gone and the
    // skill names are gathered on the way. The final check is exact: a skill that is missing,
    // named twice or out of order fails it.
    while (game.screens.includes(screen)) {
      await game.run(4);
      named.push(...game.texts(screen).filter(text => skills.includes(text)));
      await game.tap(screen);
    }
  }
  expect(named).toEqual(skills);
});

test('a stage tells of a learnt skill only where it opens a skill tree', () => {
  // A hero with n skill trees may speak of a learnt skill at the first n + 1 opening stages. With
  // two trees that means the first three rows of the slot table.
  const openings = tables.rows('skill_slot').map(({ LayerID }) => LayerID);
  const untrue = tables
    .rows('role')
    .filter(role =>
      role.SkillGatherDes.some(([stage]) => !openings.slice(0, 1 + role.SkillTree.length).includes(stage!)),
    );
  // Comparing names with an empty list makes a failure print the heroes whose text is wrong.
  expect(untrue.map(({ RoleName }) => RoleName)).toEqual([]);
});

test("late replies never show one hero's figures on another", async () => {
  const game = await PlayedGame.as('veteran', player => {
    const bell = Object.assign(grownHero(player, BELL, 59), { first: 1 });
    outfit(player, bell, 5, 10, 5); // the strongest, and so the first in the roster
  });
  await game.tap('MainSceneModule.m_bottom.m_btnKnight');
  await game.tap('KnightModule.m_knight.m_list.0');
  // Two taps on the next arrow lead from the first hero to the third, whose figures must stay on
  // the hub.
  const [first, , third] = KnightDetailLogic.instance.roleList;
  game.server.trouble.late = 2;
  await game.tap(LEVEL_UP);
  await game.tap('KnightUpLevelPreviewModule.m_btnYes');
  // No time passes between these taps, so the answer about the first hero is still on its way when
  // the third one is shown.
  await game.tap(`${HUB}.m_btnNext`, 0);
  await game.tap(`${HUB}.m_btnNext`, 0);
  const sheet = () =>
    ['m_nickname', 'm_lblLevel', 'm_listAttr', 'm_powerComp'].map(name => game.texts(`${HUB}.${name}`));
  const shown = sheet();
  await game.run(4);
  // The level did rise from 59 to 60. The late answer reaches its own hero, yet it neither changes
  // the visible sheet nor opens a success screen.
  expect(first).toMatchObject({ roleId: BELL, level: 60 });
  expect(sheet()).toEqual(shown);
  expect(game.numberOn(`${HUB}.m_powerComp`)).toBe(third!.fight);
  expect(game.screens).not.toContain('KnightUpLevelSuccModule');

  const CARD = 'KnightHandbookModule';
  // The card shows two dashes as long as the preview of its hero has not arrived.
  const power = () => game.texts(`${CARD}.m_powerComp`).at(-1);
  await game.open(CARD, { roleId: MONK, campArray: [MONK, 1020303, 1020203].map(RoleID => ({ RoleID })) });
  await game.until('the first preview', () => power() !== '--');
  await game.tap(`${CARD}.m_btnNext`, 1);
  expect(power()).toBe('--');
  // Replies take 2 seconds and the two taps take 1 and 1.3. After 2.3 seconds the middle hero's
  // preview has come in, but the card already shows the third hero and must keep its dashes for
  // one more second.
  await game.tap(`${CARD}.m_btnNext`, 1.3);
  expect(KnightDetailLogic.instance.getKnightMaxLevelPreviewInfo(1020303)).toBeDefined();
  expect(power()).toBe('--');
  await game.run(1);
  expect(Number(power())).toBe(KnightDetailLogic.instance.getKnightMaxLevelPreviewInfo(1020203)!.attrMap[500]);

  // The card shows the skill's highest level that this hero can reach.
  const level = game.numberOn(`${CARD}.m_levelSkill1.m_lblLevel`);
  await game.tap(`${CARD}.m_levelSkill1`, 1);
  const words = game.texts('SkillGeniusInfoModule.m_listSkillInfo');
  const count = (pattern: RegExp) => words.filter(word => pattern.test(word)).length;
  // Lines that are just a level are counted, less those that still have to be unlocked: five
  // levels with two locked give 3. The pattern takes a single digit, so it would miss a level of
  // 10 or more.
  expect(count(/^\d级$/) - count(/解锁/)).toBe(level);
});

test('the hub says nothing of equipment and skills that are still on their way', async () => {
  const game = await PlayedGame.as('veteran', player => outfit(player, grownHero(player, BEAN, 40), 3, 5, 3));
  game.server.trouble.late = 2;
  await openHub(game, BEAN);
  const view = game.find<KnightDetailUIGui>(HUB);
  for (const target of ['一键装备', `${HUB}.m_btnResonate`]) await game.tap(target);
  // Until the replies arrive, the slot stays invisible and both taps do nothing: no screen opens
  // and no toast claims that something is missing.
  expect([view.m_equip1.alpha, game.screens, game.toasts]).toEqual([0, [HUB], []]);
  await game.run(2);
  expect(view.m_equip1.alpha).toBe(1);
  await game.tap(`${HUB}.m_btnResonate`);
  expect(game.screens).toContain('EquipResonateModule');
});

test('a preview that was opened again before the answer goes with the level it was about', async () => {
  const game = await PlayedGame.as('veteran', player => void (findHero(player, BELL)!.level = 9));
  await openHub(game, BELL);
  game.server.trouble.late = 2.5;
  // The last tap opens the preview a second time while the answer to the first is still 2.5
  // seconds away. That answer must close it, since level 10 is then already reached.
  for (const target of [LEVEL_UP, 'KnightUpLevelPreviewModule.m_btnYes', LEVEL_UP]) await game.tap(target);
  expect(game.screens).toContain('KnightUpLevelPreviewModule');
  await game.shown('KnightUpLevelSuccModule');
  expect([hero(BELL).level, game.screens.includes('KnightUpLevelPreviewModule')]).toEqual([10, false]);
});

test('with the privilege one tap leads to the next break level, and a capped hero is sent to the stage page', async () => {
  const game = await PlayedGame.as('veteran', player => {
    vip.of(player).level = tables.rows('vip_upgrade').at(-1)!.Level;
    findHero(player, BELL)!.level = 12;
    grownHero(player, PEDLAR, 12);
    grownHero(player, MONK, 30);
  });
  await openHub(game, BELL);
  const silver = held(ITEM_ID.SILVER);
  // The price is read before the tap, as the hub moves on to another cost afterwards. It is then
  // compared with the silver that really left the purse.
  const price = game.texts(`${HUB}.m_listUpCost`).join();
  // From level 12 the next break is at 20, so the single tap goes to 19 and stops short of it.
  await game.tap('升至19级');
  expect(hero(BELL).level).toBe(19);
  expect(price).toContain(`/${mstring.numFormat(silver - held(ITEM_ID.SILVER))}`);
  // Level 15 teaches the first talents, which a hero of a high stage has had from the start.
  const TALENTS = 'SkillGeniusUpSuccModule';
  // Gives a talent screen time to appear, without which its absence would prove little.
  await game.run(2);
  expect(game.screens).not.toContain(TALENTS);
  await openHub(game, PEDLAR);
  await game.tap('升至19级');
  await game.shown(TALENTS);
  expect(game.texts(TALENTS)).toContain(tables.row('role_genius', 'RoleID', PEDLAR).Tele1Name);
  while (game.screens.includes(TALENTS)) await game.tap(TALENTS);
  await openHub(game, MONK);
  // At his cap of 30 the hero has no stage button. The skill button answers with the stage he
  // needs, and the button found by its text leads to the stage page.
  expect(game.find(`${HUB}.m_btnStage`).visible).toBe(false);
  await game.tap(`${HUB}.m_btnSkill`);
  expect(game.toasts).toContain('侠客进阶至珍品后开启');
  await game.tap('前往进阶');
  expect(game.find(`${HUB}.m_btnUpStage`).onStage).toBe(true);
});

test("a tap on the full-length hero of a small roster opens that hero's page", async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('KnightModule');
  await game.tap('KnightModule.m_knight.m_leadTouch');
  expect(game.screens).toContain('KnightDetailModule');
});

test('a hero who joins while the hero screen is open stands in the roster and the handbook', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('KnightModule');
  game.player.give([BELL, MONK].map(heroItem));
  await game.run(1);
  // A newcomer owns one hero, so two more make three. The handbook is then open when the fourth
  // joins, and its count has to follow without being opened again.
  expect(game.texts('KnightModule.m_knight.m_list')).toHaveLength(3);
  await game.tap('KnightModule.m_btnHandBook');
  game.player.give([heroItem(BEAN)]);
  await game.run(1);
  expect(game.texts('KnightModule.m_hasRoleNum').join()).toContain('4/');
});

test('silver that comes by a panel lights the dots of a hero who can now rise', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    Object.assign(findHero(player, ZHAN)!, { first: 1, historyBreakLv: 0 });
    setAmount(player, ITEM_ID.SILVER, 0);
  });
  const expectAsTheCoinsGo = async (...dots: string[]) => {
    // Zero comes before 50,000, so the dots must be seen dark and then lit. The second call starts
    // with the coins of the first, which also shows that lit dots go out.
    for (const num of [0, 50_000]) {
      setAmount(game.player, ITEM_ID.SILVER, num);
      await game.run(0.1);
      expect(dots.map(path => isRed(game, path))).toEqual(dots.map(() => num > 0));
    }
  };
  await expectAsTheCoinsGo('MainSceneModule.m_bottom.m_btnKnight');
  await game.open('KnightModule');
  await expectAsTheCoinsGo('KnightModule.m_btnKnight', 'KnightModule.m_knight.m_list.0');
});

test.each([
  { gained: 'no stage', breakLv: 70, price: 0 },
  { gained: 'a stage', breakLv: 71, price: 71 },
])('a reset of levels and stages costs $price more when the hero has gained $gained', async ({ breakLv, price }) => {
  const game = await PlayedGame.as('veteran', player => setStage(grownHero(player, BELL, 40), breakLv));
  await openHub(game, BELL);
  await game.tap(`${HUB}.m_btnReset`);
  const ingots = held(ITEM_ID.INGOT);
  // This is the price for the levels alone, read before the box adds the stages. A hero still at
  // stage 70 adds nothing, while one at 71 adds 71.
  const levelPrice = game.numberOn('KnightResetModule.m_costNums');
  await game.tap('KnightResetModule.m_checkBox');
  expect(game.numberOn('KnightResetModule.m_costNums')).toBe(levelPrice + price);
  await game.tap('KnightResetModule.m_btnSure');
  expect(hero(BELL)).toMatchObject({ level: 1, breakLv: 70 });
  expect(held(ITEM_ID.INGOT)).toBe(ingots - levelPrice - price);
});

test('after a reset the stage page and the figure above it tell the same fight power', async () => {
  const game = await PlayedGame.as('veteran');
  await openHub(game, ZHAN);
  // The stage page is opened before the reset dialog, so that both figures are already on show
  // when the power falls.
  for (const button of ['m_btnStage', 'm_btnReset']) await game.tap(`${HUB}.${button}`);
  const before = hero(ZHAN).fight;
  await game.tap('KnightResetModule.m_btnSure');
  const { fight } = hero(ZHAN);
  expect(fight).toBeLessThan(before);
  expect(['m_powerComp', 'm_fightTip1'].map(name => game.numberOn(`${HUB}.${name}`))).toEqual([fight, fight]);
});

test('a hero of the first level gives back his stages', async () => {
  // At level 1 there are no levels to return, so the stage alone must be enough for the reset to
  // go through. The check box is not touched here.
  const game = await PlayedGame.as('veteran', player => setStage(grownHero(player, MONK, 1), 40));
  await openHub(game, MONK);
  await game.tap(`${HUB}.m_btnReset`);
  await game.tap('KnightResetModule.m_btnSure');
  await game.shown('PropModule');
});

test('a new friend lights a fetter, and a biography pays once', async () => {
  const game = await PlayedGame.as('veteran', dropTreasures);
  const [FETTER, RECORD] = [`${HUB}.m_btnFetter`, `${HUB}.m_btnRecord`];
  await openHub(game, BELL);
  // The fetter is dark until the friend joins, while the biography is marked from the start.
  expect([isRed(game, FETTER), isRed(game, RECORD)]).toEqual([false, true]);
  game.player.give([heroItem(WATCHMAN)]);
  await game.run(0.5);
  expect(isRed(game, FETTER)).toBe(true);
  // Taken before the fetter is lit, so that the gain on the panel can be checked against the real
  // difference in fight power and 800 more health.
  const { hp, fight } = hero(BELL);
  await game.tap(FETTER);
  await game.tap('激活');
  expect(game.texts('ToastModule')).toContain('晚归的人已激活');
  expect(game.texts('KnightAttrUpModule')).toEqual(expect.arrayContaining([`+${hero(BELL).fight - fight}`, '+800']));
  expect([hero(BELL).hp, isRed(game, FETTER)]).toEqual([hp + 800, false]);

  const ingots = held(ITEM_ID.INGOT);
  // The biography is opened again after a second arrival, yet the ingots rise by 20 in total, so
  // the reward is not paid twice.
  for (let i = 0; i < 2; i++) {
    await game.arrive();
    await openHub(game, BELL);
    await game.tap(RECORD);
    await game.tap('翻阅传记');
  }
  expect([held(ITEM_ID.INGOT), isRed(game, RECORD)]).toEqual([ingots + 20, false]);
});

test("a breakthrough's preview follows the bag", async () => {
  const HERB = 3020001;
  const game = await PlayedGame.as('veteran', player => void grownHero(player, MONK, 30));
  const cost = () => game.texts('KnightUpLayerPreviewModule.m_breakCost.m_costList.0').at(-1);
  // Spends all but 6 herbs, whatever the veteran's stock was. The 4 given later fill the cost of
  // 10 while the preview stays open.
  game.player.spend([{ itemId: HERB, num: held(HERB) - 6 }]);
  await game.open(HUB, { roleUId: hero(MONK).roleUId, showPage: 'stage' });
  await game.tap(`${HUB}.m_btnUpStage`);
  expect(cost()).toBe('6/10');
  game.player.give([{ itemId: HERB, num: 4 }]);
  await game.run(0.5);
  expect(cost()).toBe('10/10');
});

test('a breakthrough offers to buy the tokens that the shop sells', async () => {
  const ABACUS = 3020037;
  const game = await PlayedGame.as('veteran', player => {
    setStage(grownHero(player, ZHAN, 50), 50);
    player.give(materials().map(row => ({ itemId: row.ItemID, num: 20 })));
  });
  // Leaves 3 tokens of the 8 that the stage costs, so the shop has to supply 5.
  game.player.spend([{ itemId: ABACUS, num: held(ABACUS) - 3 }]);
  await game.open(HUB, { roleUId: hero(ZHAN).roleUId, showPage: 'stage' });
  await game.tap(`${HUB}.m_btnUpStage`);
  await game.tap('KnightUpLayerPreviewModule.m_btnUp');
  await game.tap('购买', 1);
  // The purchase fills the bag to 8 but does not break through by itself. The stage stays at 50
  // until the button is tapped again.
  expect([held(ABACUS), hero(ZHAN).breakLv]).toEqual([8, 50]);
  await game.tap('KnightUpLayerPreviewModule.m_btnUp');
  expect([held(ABACUS), hero(ZHAN).breakLv]).toEqual([0, 51]);
});

test.each([
  { quality: QUALITY.BLUE, state: 'no' },
  { quality: QUALITY.YELLOW, state: 'can' },
])('the fetter for a weapon says which it wants: with quality $quality its page is $state', async given => {
  const game = await PlayedGame.as('veteran', player => {
    outfit(player, grownHero(player, BELL, 30), given.quality, 0, 0);
  });
  await openHub(game, BELL);
  await game.tap(`${HUB}.m_btnFetter`);
  const row = game.find<KnightFetterItemGui>('KnightFetterModule.m_fetterItemList.1');
  // The condition reads the same in both cases. Blue falls short of it, while yellow makes the
  // fetter ready to be lit.
  expect([row.m_conditionDes.text, row.m_achieveState.selectedPage]).toEqual(['戴极品以上:', given.state]);
});

test('a studied skill lights its fetter, and a reset of the trees puts it out', async () => {
  const game = await PlayedGame.as('veteran');
  const adept = findHero(game.player, ADEPT)!;
  await openHub(game, ADEPT);
  expect(isRed(game, `${HUB}.m_btnFetter`)).toBe(false);
  // The training changes the server's hero directly, so a refresh and half a second follow before
  // the client's dot is read.
  train(game.player, adept, [1, 1, 1, 1, 1]);
  refreshHero(game.player, adept);
  await game.run(0.5);
  expect(isRed(game, `${HUB}.m_btnFetter`)).toBe(true);
  await game.open('KnightResetSkillTreeModule', { roleUId: adept.roleUId });
  await game.tap('KnightResetSkillTreeModule.m_btnSure');
  expect(isRed(game, `${HUB}.m_btnFetter`)).toBe(false);
});

test('the arrows lead on from the hero who was tapped among those of the cloud space', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('CloudSpaceSelRoleModule');
  await game.tap('CloudSpaceSelRoleModule.m_dmblBtn');
  // Sorts a copy by fight power, strongest first, and leaves the client's own list in its order.
  const chosen = muser.myData.roleInfoList.toSorted((a, b) => b.fight - a.fight);
  await game.tap('CloudSpaceSelRoleModule.m_myRole.1');
  const shown = () => game.texts(`${HUB}.m_nickname`).join();
  // The second hero in the row was tapped, so the walk starts at index 1. Each name is checked
  // before the arrow moves on, which covers three heroes in a row.
  for (const { roleId } of chosen.slice(1, 4)) {
    expect(shown()).toContain(tables.row('role', 'RoleID', roleId).RoleName);
    await game.tap(`${HUB}.m_btnNext`);
  }
});

test.each([
  { level: 29, shown: [] },
  { level: 30, shown: ['m_btnUpgrade'] },
])('a lesser hero of level $level is marked only where the hub leads to his next stage', async ({ level, shown }) => {
  const game = await PlayedGame.as('newcomer', player => {
    grownHero(player, MONK, level);
    player.give([{ itemId: 3020001, num: 10 }]);
  });
  setAmount(game.player, ITEM_ID.SILVER, 3000);
  await game.run(0.5);
  await openHub(game, MONK);
  // A dot on a hidden button does not count as a mark, because the player cannot see it.
  const marked = ['m_btnKnight', 'm_btnStage', 'm_btnUpgrade'].filter(
    name => game.find(`${HUB}.${name}`).visible && isRed(game, `${HUB}.${name}`),
  );
  expect(marked).toEqual(shown);
  // The roster's own dot must agree with the hub: none at level 29, one at the cap of 30.
  expect(KnightRPUtil.checkKnightRoleRedPoint(hero(MONK).roleUId)).toBe(shown.length > 0);
});

test('the server refuses what no screen would ask, and takes nothing for it', async () => {
  const game = await PlayedGame.as('newcomer');
  const other = await game.join('other', 'newcomer');
  const { player } = other;
  player.give([BELL, MONK].map(heroItem));
  player.give(materials().map(row => ({ itemId: row.ItemID, num: 50 })));
  player.give([ITEM_ID.SILVER, 3010007].map(itemId => ({ itemId, num: 1_000_000 })));
  const { roleUId } = findHero(player, BELL)!;
  const capped = grownHero(player, MONK, 60).roleUId;
  // Builds a stage request with any choice of paid items. No items, silver or a wrong token must
  // each be refused, though the hero himself could advance.
  const stageUp = (...consumeItems: { cfgId: number; num: number }[]) => ({ roleUId, opt: 2, type: 1, consumeItems });
  const coins = player.count(ITEM_ID.SILVER);
  // Each case holds a packet, its fields and part of the refusal. The first uses a hero of the
  // other player, whom the asking one does not own.
  const cases = [
    [OPT, { roleUId: hero(ZHAN).roleUId, opt: 1, type: 1 }, '没有这位侠客'],
    [OPT, { roleUId: capped, opt: 1, type: 1 }, '等级上限'],
    [OPT, { roleUId: capped, opt: 2, type: 1 }, '最大品阶'],
    [OPT, { roleUId, opt: 1, type: 2 }, '特权'],
    [OPT, { roleUId, opt: 3, type: 1 }, '不是这样过的'],
    [OPT, stageUp(), '请选择3个'],
    [OPT, stageUp({ cfgId: ITEM_ID.SILVER, num: 3 }), '用不上'],
    [OPT, stageUp({ cfgId: 3170501, num: 3 }), '用不上'],
    [PacketID.WS_MSG_KNIGHT_RESET, { roleUId, type: 2 }, '无需散功'],
    [PacketID.WS_MSG_POWER_PASS_TO_ROLE, { roleUId, type: 0 }, '尚未解锁'],
    [PacketID.WS_MSG_KNIGHT_FETTER_ACTIVE, { roleUId, orderId: 1 }, '缘分还没到'],
    [PacketID.WS_MSG_SET_FORMATION, { fid: 5, name: '' }, '还没解锁'],
  ] as const;
  // The async wrapper turns an error thrown at once into a rejection, so both kinds of refusal are
  // caught alike.
  for (const [packet, fields, refusal] of cases)
    await expect(async () => other.ask(packet, fields as never)).rejects.toThrow(refusal);
  // Counted after the whole list, so a single case that took silver before refusing would show
  // here.
  expect(player.count(ITEM_ID.SILVER)).toBe(coins);
});

/*
 * Plays the treasure feature through its screens, with a client and a server in one process. Each
 * test starts a PlayedGame from a named profile, often adjusts the player in the setup callback,
 * then taps widgets by path or by caption. Times passed to tap and run let the game go on, so
 * replies and animations can finish before a check. Expectations read both sides: the client's
 * logic, screens and toasts, and the server's player. Some tests only compare tables, and the last
 * one sends requests straight to the server.
 */
import { expect, test, vi } from 'vitest';
import { setRoadNode } from '#server/base/character';
import { findHero } from '#server/base/heroes';
import { stacksOf } from '#server/base/stacks';
import { rewardGoods } from '#server/core/goods';
import { PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { findTreasure, incomeFactor, treasures } from '#server/features/treasure/collection';
import { profitsOf } from '#server/features/world/earnings';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { PacketID } from '#src/game/net/PacketID';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { TreasureEquipItemGui } from '#src/gen/gui/TreasureEquip';
import { enfeeble } from '#test/fights/enfeeble';
import { PlayedGame } from '#test/playedGame';
import { tapInStory, topScreen } from '#test/story';
import { TreasureEquipLogic } from '#src/game/features/treasure/TreasureEquipLogic';
import { mtreasureEquipProto } from '#src/game/features/treasure/TreasureEquipProto';
import { TreasureRedDotLogic } from '#src/game/features/treasure/TreasureRedDotLogic';
import { setCount } from '#test/setCount';
import { fragmentOf, isRed, tapBeside } from '#test/treasures';

const MAIN = 'TreasureEquipMainModule';
const GROWTH = 'TreasureEquipUpgradeModule';
const TRIUMPH = 'TreasureEquipActivePreviewModule';
const DRAW = 'TreasureDrawMainModule';
const RESULT = 'TreasureResultModule';
const TIP = 'TreasureActiveTipModule';
const TOWN_BUTTON = 'MainSceneModule.m_bottom.m_btnTreasure';
const TICKET = 3210001;
const CLOTH = 3210011;
/** 迟钟 fights with a staff, which the bell favours. */
const STAFF_HERO = 1020101;
const BELL = 1001;
/**
 * The client's copy of a treasure; findTreasure reads the server's.
 */
const record = (treasureId: number) => TreasureEquipLogic.instance.getTreasureEquipData(treasureId);
/**
 * The server's hero supplies the roleUId by which the client's record is found. It is looked up at
 * each call, so values before and after an action can be compared.
 */
const heroOnClient = (game: PlayedGame) =>
  muser.myData.getRoleInfoByRoleUId(findHero(game.player, STAFF_HERO)!.roleUId)!;

/** Fills each slot of generic fragments, presses the button, and closes the triumph. */
async function payAndPress(game: PlayedGame, slots: number[], button: string): Promise<void> {
  // With an empty list the button is pressed without any picks.
  for (const slot of slots) {
    await game.tap(`${GROWTH}.m_listNeeds.${slot}`);
    await game.tap('一键选择');
    // A second look changes nothing.
    await game.tap(`${GROWTH}.m_listNeeds.${slot}`);
    // Closing hands the picks over again, so the picker must have started from those made before.
    await tapBeside(game);
  }
  await game.tap(`${GROWTH}.${button}`);
  await game.shown(TRIUMPH);
  await tapBeside(game);
}

test('a newcomer draws fragments, is led to the shelf and activates a treasure, and a building starts to earn', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 14);
    player.give([{ itemId: ITEM_ID.SILVER, num: 50_000 }]);
  });
  // Given after the start, so the tickets have to reach the client while the game runs.
  game.player.give([{ itemId: TICKET, num: 100 }]);
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnSZThings');
  await game.tap(`${DRAW}.m_btnEquip`);
  expect(game.texts(`${DRAW}.m_lblTickets`)).toEqual(['100']);
  await game.tap('寻十次', 2.5);
  // Which draw completes a treasure is not known beforehand, so the loop draws until the tip
  // shows. Each round draws from the result screen and, if there is still no tip, again from the
  // draw screen; `left` ends it after nine rounds.
  for (let left = 9; left && !game.screens.includes(TIP); left--) {
    await game.tap('再寻十次', 2.5);
    await tapBeside(game);
    await game.run(0.5);
    if (!game.screens.includes(TIP)) await game.tap('寻十次', 2.5);
  }
  // The tip's own data tells which treasure was completed; the rest of the test follows that one.
  const [treasureId] = (game.data[TIP] as { treasureIds: number[] }).treasureIds;

  await game.tap('前往激活', 1);
  expect(topScreen(game)).toBe(MAIN);
  await game.tap(TreasureEquipLogic.instance.getTreasureCfgByFragmentId(fragmentOf(treasureId!))!.TreasureName);
  await game.tap(`${GROWTH}.m_btnActive`, 1);
  expect(record(treasureId!)).toMatchObject({ lv: 0, star: 0 });
  await game.tap('前往查看', 1);
  expect(game.screens).not.toContain(GROWTH);
  expect(progressOf(game.player, PROGRESS.TREASURES_ACTIVATED)).toBe(1);

  // Nobody looks at the building for two hours: it earns all the same.
  game.player.give([{ itemId: fragmentOf(1155), num: 20 }]);
  await game.shown(TIP);
  await tapBeside(game);
  await game.open(GROWTH, { treasureId: 1155, awake: false });
  await game.tap(`${GROWTH}.m_btnActive`);
  // Moves the server's clock by two hours, in milliseconds, without any action of the client.
  game.server.clock.forward(2 * 3_600_000);
  expect(profitsOf(game.player, 101)[0]!.itemNum).toBeGreaterThanOrEqual(1200);
});

test('a treasure grows to its awakening, completes a resonance, and shows in the attributes of a hero', async () => {
  const game = await PlayedGame.as('veteran', player => {
    const { active } = treasures.of(player);
    // Puts an awakened treasure in the bell's place, so the bell has no record and can be
    // activated below.
    active.splice(active.indexOf(findTreasure(player, BELL)!), 1, {
      modelId: 1153,
      lv: 20,
      star: 4,
      awaken: 1,
      challenges: [],
    });
    for (const itemId of [fragmentOf(BELL), CLOTH]) setCount(player, itemId, 200);
  });
  const hero = () => ({ hp: heroOnClient(game).hp, lifeBonus: heroOnClient(game).attr_531 ?? 0 });
  // Taken before the bell is activated, as the base for the gains in hp and lifeBonus checked
  // later.
  const before = hero();
  // The spy still calls through; it just collects the reports for the comparison at the end.
  const reported = vi.spyOn(mthinkUtil, 'treasure');
  await game.tap(TOWN_BUTTON);
  await game.tap('不响的铃');
  await payAndPress(game, [], 'm_btnActive');
  expect(hero().hp).toBeGreaterThanOrEqual(before.hp + 200);

  await game.tap(`${GROWTH}.m_btnUpLevel`, 1.5);
  expect(game.texts(`${GROWTH}.m_lblLevel`)).toEqual(['等级 1/5']);
  // Each round goes up to the next cap, 5, 10, 15 and 20, and then takes a star; the last two
  // stars also need fragments in slot 1. Together with the single level before, that makes five
  // level reports, since a quick rise is reported once however many levels it brings.
  for (const slots of [[], [], [1], [1]]) {
    await game.tap(`${GROWTH}.m_btnQuickUp`, 3);
    if (slots.length) {
      await game.tap(`${GROWTH}.m_btnUpClass`);
      expect(topScreen(game)).toBe('TreasureEquipUpSelectModule'); // the bag holds enough, none is picked yet
      // Closes the picker without a choice, so payAndPress still finds the slot empty.
      await tapBeside(game);
    }
    await payAndPress(game, slots, 'm_btnUpClass');
  }
  // Counted on the server right before the awakening, which must take exactly ten.
  const green = game.player.count(fragmentOf(1150));
  await payAndPress(game, [0], 'm_btnAwake');
  expect(record(BELL)).toMatchObject({ lv: 20, star: 4, awaken: 1 });
  expect(game.player.count(fragmentOf(1150))).toBe(green - 10);
  expect(hero().lifeBonus).toBe(before.lifeBonus + 200);
  // The first two stars take no picked fragments, and are not reported.
  expect(reported.mock.calls.filter(([, oper]) => oper === 'treasure_lv')).toHaveLength(5);
  // The ids and numbers are joined strings, followed by the level, star and awakening after the
  // reply: 4 fragments for the third star, 8 for the fourth and 10 for the awakening.
  expect(reported.mock.calls.filter(([, oper]) => oper !== 'treasure_lv')).toEqual([
    [String(BELL), 'grade_lv', '3091150', '4', 15, 3, 0],
    [String(BELL), 'grade_lv', '3091150', '8', 20, 4, 0],
    [String(BELL), 'wakeup_lv', '3091150', '10', 20, 4, 1],
  ]);

  await tapBeside(game);
  await game.tap(`${MAIN}.m_btnResonance`);
  expect(game.texts(`${MAIN}.m_listResonance.0`)).toEqual(expect.arrayContaining(['已激活', '照见']));
  await game.tap('照见');
  expect(game.texts('TreasureResonanceDetailModule')).toContain('已觉醒 2/2');

  // The awakening must survive a new connection, and loading the state again must not bring up the
  // tip.
  await game.reconnect();
  await game.run(1);
  expect(record(BELL)).toMatchObject({ awaken: 1 });
  expect(game.screens).not.toContain(TIP);
});

test('each treasure adds attributes from the first level to the last', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  // Level 0 counts as well, so 20 upgrade rows make 21 levels, and a treasure of that quality
  // needs at least 21 attribute rows.
  const levels = (quality: number) => tables.where('treasure_upgrade', 'Quality', quality).length + 1;
  const idle = tables
    .rows('treasure_base')
    .filter(row => tables.where('treasure_att', 'InspireType', row.InspireType).length < levels(row.Quality));
  // Comparing names instead of a count lets a failure tell which treasures fall short.
  expect(idle.map(row => row.TreasureName)).toEqual([]);
});

test('the bag with fragments of a quality offers those of every such treasure', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  const offered = rewardGoods(tables.row('item', 'ItemID', 3080150).Param2).map(({ itemId }) => itemId);
  const wanted = tables.where('treasure_base', 'Quality', 4).map(row => row.ActivateItem);
  // Sorted on both sides, so the order is free, but a missing, extra or doubled fragment fails.
  expect(offered.toSorted()).toEqual(wanted.toSorted());
});

test('a challenge pays the point that learns a talent', async () => {
  // `void` drops the value of the assignment, so the setup returns nothing.
  const game = await PlayedGame.as('veteran', player => void (treasures.of(player).talentId = 2));
  const CHALLENGES = 'TreasureItemChallengeModule';
  const learn = async () => {
    await game.tap(`${MAIN}.m_btnTalent`);
    await game.tap('补墙');
    await game.tap('学习');
  };
  const defence = heroOnClient(game).defence;
  await game.tap(TOWN_BUTTON);
  // The first attempt has to fail for want of a talent point; the same steps are repeated after
  // the challenge.
  await learn();
  expect(game.texts('ToastModule')).toContain('天赋点不足，去过一场试炼');
  await tapBeside(game);

  await game.tap(`${MAIN}.m_btnChallenge`);
  await game.tap(`${MAIN}.m_listChallenge.0.m_btnGo`);
  // The third entry must not open before the second is won, so the screen stays where it is.
  await game.tap(`${CHALLENGES}.m_list.2`);
  expect(topScreen(game)).toBe(CHALLENGES);
  await game.tap(`${CHALLENGES}.m_list.1`);
  // Taps through story and fight until the list of challenges is on top again. The limit of 80
  // keeps a stuck story from looping forever.
  for (let taps = 0; taps < 80 && topScreen(game) !== CHALLENGES; taps++) {
    if (BattleLogic.instance.isFightIng) BattleLogic.instance.setSkip(true);
    await tapInStory(game);
    await game.run(0.5);
  }
  expect(record(1003)!.challenges).toEqual([3, 4]);
  expect(game.texts(`${CHALLENGES}.m_richTip`)).toEqual(['已得天赋点 2/3']);
  await game.run(1);
  // Clears the reward and the challenge list away, so the talent button of the main screen can be
  // tapped again.
  for (const screen of ['PropModule', CHALLENGES]) mmodule.hideModule(screen);
  await game.run(0.5);
  expect(game.texts(`${MAIN}.m_listChallenge.0`)).toContain('回音海螺 (2/3)');

  await learn();
  expect(heroOnClient(game).defence).toBeGreaterThan(defence);
  expect(game.texts(`${MAIN}.m_btnTalent2.m_lblNum`)).toEqual(['1']);
});

test('one reward that completes several treasures tells of them once, and only where the shelf is open', async () => {
  // Sixty fragments each, enough to complete all four treasures in one reward.
  const some = [1150, 1151, 1155, 1156].map(id => ({ itemId: fragmentOf(id), num: 60 }));
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 14));
  game.player.give(some);
  await game.shown(TIP);
  expect(game.texts(TIP)).toContain('另有1件也凑齐了碎片，拼起来看看');
  await tapBeside(game);
  await game.run(2);
  // Once in all, not once for each of the four treasures.
  expect(game.wanted.filter(name => name === TIP)).toHaveLength(1);

  // The same reward without the road node: this player's shelf is not open yet, so no tip may be
  // asked for.
  const fresh = await PlayedGame.as('newcomer');
  fresh.player.give(some);
  await fresh.run(2);
  expect(fresh.wanted).not.toContain(TIP);
});

test('a treasure that is activated before the tip has its turn is not announced as waiting', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 14));
  // This reward opens PropModule, which is left open so that the tip has to wait behind it.
  game.player.give([{ itemId: ITEM_ID.SILVER, num: 50_000 }], mwinTypeConst.REWARD_BAG_TYPE);
  await game.shown('PropModule');
  game.player.give([1150, 1155].map(id => ({ itemId: fragmentOf(id), num: 60 })));
  await game.run(1);
  // Sent directly, as the open reward stands before the screens. It activates one of the two
  // treasures while the tip is still waiting.
  mtreasureEquipProto.activateTreasureReq(1155);
  await game.run(1);
  await game.dismiss('PropModule');
  await game.dismiss(TRIUMPH);
  await game.shown(TIP);
  // The tip must leave out 1155, although both treasures were complete when it fell due.
  expect(game.data[TIP]).toMatchObject({ treasureIds: [1150] });
});

test('a lost challenge stays open', async () => {
  const game = await PlayedGame.as('veteran');
  // Weakens the player's side, so the fight of the challenge below is lost.
  enfeeble(game.server);
  mtreasureEquipProto.treasureChallengeReq(1003, 4, 8000202, 1, '');
  await game.run(0.5);
  // Client and server must agree that nothing was added; a win would have given [3, 4], as in the
  // talent test.
  expect([record(1003)!.challenges, findTreasure(game.player, 1003)!.challenges]).toEqual([[3], [3]]);
});

test('red dots follow the bag, the wallet, and the fragments of other treasures', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 14);
    // Three stages side by side: one treasure below its last star, the bell ready for its
    // awakening, and one still at level 0.
    treasures
      .of(player)
      .active.push(
        { modelId: 1150, lv: 15, star: 3, awaken: 0, challenges: [] },
        { modelId: BELL, lv: 20, star: 4, awaken: 0, challenges: [] },
        { modelId: 1158, lv: 0, star: 0, awaken: 0, challenges: [] },
      );
  });
  // Sets a count on the server, gives the client a moment to hear of it, and returns the dots of
  // both areas in order.
  const after = async (itemId: number, num: number) => {
    setCount(game.player, itemId, num);
    await game.run(0.2);
    return [0, 1].map(area => isRed(game, `${MAIN}.m_btnArea${area}`));
  };
  expect(TreasureRedDotLogic.instance.hasRootDot()).toBe(false);
  await game.tap(TOWN_BUTTON);
  // The bell's awakening takes ten fragments of 1150, so nine must light nothing and the tenth
  // lights the first area.
  expect(await after(fragmentOf(1150), 9)).toEqual([false, false]);
  expect(await after(fragmentOf(1150), 10)).toEqual([true, false]);
  expect(game.find<TreasureEquipItemGui>(`${MAIN}.m_listTreasures.0.m_item1`).m_showReddot.selectedPage).toBe('yes');
  expect(await after(ITEM_ID.YU_CHEN, 500)).toEqual([true, true]);
  // Without the fragments the first area loses its dot, while YU_CHEN keeps the second one lit.
  expect(await after(fragmentOf(1150), 0)).toEqual([false, true]);
  // One lit area is enough for the button in town.
  expect(isRed(game, TOWN_BUTTON)).toBe(true);
  expect(await after(ITEM_ID.YU_CHEN, 4)).toEqual([false, false]);
});

test('levels that follow in a hurry are each told as what they brought', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(GROWTH, { treasureId: 1151, awake: false });
  game.server.trouble.late = 0.3;
  // No time passes after this tap, so the quick rise is pressed before the first reply has come.
  await game.tap(`${GROWTH}.m_btnUpLevel`, 0);
  await game.tap(`${GROWTH}.m_btnQuickUp`, 3);
  // The treasure goes from 1 to 2 and then from 2 to 5. Counted from the level of the last redraw,
  // the second toast would wrongly say 4.
  expect(game.toasts).toEqual(['没有门的钥匙提升了1级', '没有门的钥匙提升了3级']);
  expect(game.texts(`${GROWTH}.m_lblLevel`)).toEqual(['等级 5/5']);
});

test('what a treasure gains is celebrated also when its panel has closed, or shows another, before the answer', async () => {
  const game = await PlayedGame.as('veteran', player => {
    const { active } = treasures.of(player);
    active.splice(active.indexOf(findTreasure(player, BELL)!), 1);
    for (const itemId of [fragmentOf(BELL), CLOTH]) setCount(player, itemId, 200);
  });
  await game.tap(TOWN_BUTTON);
  // Holds the reply back long enough to leave the panel through m_topItem, whose handler also
  // hides it. With `next` the panel shows another treasure when the reply comes, so its own
  // handlers ignore the event and the triumph has to come from elsewhere.
  const pressAndLeave = async (button: string, next?: number) => {
    game.server.trouble.late = 2;
    await game.tap(`${GROWTH}.${button}`);
    await game.tap(`${GROWTH}.m_topItem`);
    if (next) await game.open(GROWTH, { treasureId: next, awake: false });
    await game.dismiss(TRIUMPH);
    if (next) await game.dismiss(GROWTH);
    await tapBeside(game);
    // Back to prompt replies, or the steps between two calls would be delayed as well.
    game.server.trouble.late = 0;
    await game.tap('不响的铃');
  };
  await game.tap('不响的铃');
  await pressAndLeave('m_btnActive');
  await game.tap(`${GROWTH}.m_btnQuickUp`, 5);
  await pressAndLeave('m_btnUpClass');
  expect(record(BELL)).toMatchObject({ lv: 5, star: 1 });
  await game.tap(`${GROWTH}.m_btnQuickUp`, 5);
  await pressAndLeave('m_btnUpClass', 1151);
  expect(record(BELL)).toMatchObject({ lv: 10, star: 2 });
});

test('a refusal or twenty seconds free the growth panel, and a new line frees the buttons of an unanswered draw', async () => {
  const game = await PlayedGame.as('veteran');
  // A refusal is an answer too: it ends the wait, so the tap beside closes the panel.
  game.server.trouble.refused.set(PacketID.WS_MSG_TREASURE_UP_LEVEL, '不行');
  await game.open(GROWTH, { treasureId: 1151, awake: false });
  await game.tap(`${GROWTH}.m_btnUpLevel`);
  await tapBeside(game);
  expect(game.screens).not.toContain(GROWTH);

  game.server.trouble.refused.clear();
  // Now no answer comes at all. The first tap beside must leave the panel open, and after twenty
  // seconds the same tap closes it.
  game.server.trouble.silent.add(PacketID.WS_MSG_TREASURE_UP_LEVEL);
  await game.open(GROWTH, { treasureId: 1151, awake: false });
  await game.tap(`${GROWTH}.m_btnUpLevel`);
  await tapBeside(game);
  expect(game.screens).toContain(GROWTH);
  await game.run(20);
  await tapBeside(game);
  expect(game.screens).not.toContain(GROWTH);

  game.server.trouble.silent.add(PacketID.WS_MSG_TREASURE_DRAW);
  await game.open(DRAW);
  await game.tap((game.find(DRAW).parent as CompUIBase).btnBack!);
  await game.tap('寻一次');
  // The second press meets a draw that is still unanswered, and gets a toast instead of another
  // request.
  await game.tap('寻一次');
  expect(game.texts('ToastModule')).toContain('手上的活还没完');
  game.server.trouble.silent.clear();
  // The new connection must drop the old wait; otherwise the draw below would be turned down as
  // well.
  await game.reconnect();
  await game.open(DRAW, { selectIndex: 2 });
  await game.tap('寻一次', 1);
  expect(game.screens).toContain(RESULT);
});

test('the server refuses what no screen would send, and takes nothing for it', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  const player = game.server.players.get('other')!;
  // Builds a cost from the stack that the player really holds, so a refusal comes from the count
  // or the kind and not from an unknown stack.
  const pick = (treasureId: number, count: number) => ({
    uid: stacksOf(player).find(({ itemId }) => itemId === fragmentOf(treasureId))!.uuid,
    count,
  });
  const awaken = (modelId: number, ...costInfos: ReturnType<typeof pick>[]) =>
    other.ask(PacketID.WS_MSG_TREASURE_AWAKE, { modelId, costInfos });
  const challenge = (star: number, dlgId: number) =>
    other.ask(PacketID.WS_MSG_TREASURE_CHALLENGE, { modelId: 1003, star, dlgId, option: 1, param: '' });
  // The whole bag as text, so any change of a stack, a count or the order would show.
  const bag = JSON.stringify(stacksOf(player));
  // Pairs of a request and a part of the expected message. Nine fragments fail for their number;
  // ten of 1151 have the right number but belong to a treasure that does not qualify.
  const cheats: [() => unknown, string][] = [
    [() => awaken(BELL, pick(1150, 9)), '数目'],
    [() => awaken(BELL, pick(1151, 10)), '满星珍宝'],
    [() => awaken(1154, pick(1150, 10)), '已经觉醒'],
    [() => other.ask(PacketID.WS_MSG_TREASURE_UP_STAR, { modelId: 1151, costInfos: [] }), '先升到'],
    [() => other.ask(PacketID.WS_MSG_TREASURE_ACTIVATE, { modelId: BELL }), '已经激活'],
    [() => other.ask(PacketID.WS_MSG_TREASURE_DRAW, { drawType: 2, type: 1, count: 1 }), '去不了'],
    [() => other.ask(PacketID.WS_MSG_TREASURE_ACT_TALENT, { talentId: 3 }), '一项一项'],
    [
      () => other.ask(PacketID.WS_MSG_TREASURE_DRAW_GIFT, { typeInfo: { shopType: 2, giftType: 1 }, giftId: 102 }),
      '还差',
    ],
    [() => challenge(3, 8000102), '已经过了'],
    [() => challenge(4, 8000203), '还没讲到'],
  ];
  // Each request is wrapped in a function, since expect has to call it to catch the error. toThrow
  // with a string accepts any message that contains it.
  for (const [cheat, refusal] of cheats) expect(cheat).toThrow(refusal);
  expect(JSON.stringify(stacksOf(player))).toBe(bag);
  // toBeCloseTo compares to two decimals by default, which absorbs the rounding of the factor.
  expect(incomeFactor(player, ITEM_ID.SILVER)).toBeCloseTo(1.18);
});

/*
 * Plays the skill screens against a running game server and checks both what the player sees and
 * what is stored. A test usually prepares the player's record in the callback of PlayedGame.as,
 * opens the tree page, taps controls by their path and then reads texts, toasts, screens or
 * records. The helpers at the top share the hero and item ids and the steps that recur. Some tests
 * delay the server's answers to catch panels that close or change in the meantime, and a few leave
 * the screens aside to check tables, fights or refusals directly.
 */
import { expect, test } from 'vitest';
import { missionSide, playerSide } from '#server/base/fights/sides';
import { ADEPT, findHero, grownHero, type Hero, heroesOf, setStage } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { train } from '#server/features/skill/skill';
import { setSkillLevel } from '#server/features/skill/training';
import { layerRow, storedTrees } from '#server/features/skill/trees';
import { mmodule, mtime } from '#src/framework';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { FIGHT_EVENT } from '#src/game/features/battle/FightConst';
import { mknightProto } from '#src/game/features/knight/KnightProto';
import { KnightSkillBreakUtil } from '#src/game/features/skill/KnightSkillBreakUtil';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { KnightSkillLogic } from '#src/game/features/skill/KnightSkillLogic';
import { KnightSkillRPUtil } from '#src/game/features/skill/KnightSkillRPUtil';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import type { KnightDetailUIGui, SkillTreeSkillItemGui } from '#src/gen/gui/Knight';
import { challengeMission, fight } from '#server/base/fights/fight';
import { globalGoods } from '#server/core/goods';
import { dropTreasures } from '#test/dropTreasures';
import { enfeeble } from '#test/fights/enfeeble';
import { PlayedGame } from '#test/playedGame';
import { setCount } from '#test/setCount';
import type { UiComponent } from '#src/uikit';

/** 言九's first tree holds the skills 2031 to 2035; the veteran has trained 应茯. */
const [HERO, MONK] = [1021303, 1020103];
const [FIRST, SECOND] = [2031, 2032];
const [SILVER, BOOK, TEA, PAGE] = [3010001, 3060001, 3062001, 3064003];
const [HUB, DETAIL, UPGRADE, BREAK] = [
  'KnightDetailModule',
  'SkillDetailModule',
  'SkillUpgradeModule',
  'SkillBreakModule',
] as const;
const PAGE_PATH = `${HUB}.m_compSkillTree.0`;
/**
 * A number at the end of a path picks a child by index. In the hero's first tree, grid 0 holds
 * FIRST and grid 1 holds SECOND.
 */
const GRIDS = `${PAGE_PATH}.m_skillCtx.m_moveComp.m_gridCtx`;

/**
 * Reads the client's user data, so it works only once a game has been started, and it is evaluated
 * anew for each call.
 */
const uid = (roleId = HERO) => muser.myData.getRoleInfoByRoleId(roleId)!.roleUId;
/**
 * Hands out the client's own record, not a copy; some tests write to it to put the screens into a
 * state.
 */
const skill = (skillId: number) => KnightSkillLogic.instance.getSkillInfo(uid(), skillId)!;
const openTrees = (game: PlayedGame, roleId = HERO) =>
  game.open(HUB, { roleUId: uid(roleId), noArrow: true, showPage: 'skill' });

/**
 * Stocks the player and trains the first skills of the hero's tree, one for each entry of levels:
 * [5, 1] gives FIRST level 5 and SECOND level 1. The trained server records are returned in that
 * order, so a test can change them before the client loads them.
 */
function rich(player: Player, levels: number[], heroLevel = 90) {
  dropTreasures(player);
  player.give([SILVER, BOOK, TEA, PAGE].map(itemId => ({ itemId, num: itemId === SILVER ? 900_000 : 200 })));
  return train(player, grownHero(player, HERO, heroLevel), levels);
}

/**
 * Waits for a success screen, lets it stand for 1.5 seconds, and checks that one tap closes it.
 */
async function tapAway(game: PlayedGame, screen: string): Promise<void> {
  await game.until(screen, () => game.screens.includes(screen));
  await game.run(1.5);
  await game.tap(screen);
  expect(game.screens).not.toContain(screen);
}

/**
 * Chooses the given number of pages and pays with them. The loop taps once more than that: with 2
 * pages the third tap must be turned away with the toast that the materials are full. The choice
 * survives leaving the selection by m_cancleBtn, as the break is then paid with it.
 */
async function payBreak(game: PlayedGame, pages: number): Promise<void> {
  await game.tap(`${BREAK}.m_breakCost.m_costList.1`);
  for (let i = 0; i <= pages; i++) await game.tap('SkillBreakSelectModule.m_goodsList.2');
  expect(game.toasts).toContain('材料已满');
  await game.tap('SkillBreakSelectModule.m_cancleBtn');
  await game.tap(`${BREAK}.m_btnBreak`);
}

/** Returns the skills that the hero used, as the fight's record tells. */
async function fightBreak(game: PlayedGame, result: string): Promise<number[]> {
  await game.tap(`${BREAK}.m_btnFightBreak`);
  const power = () => game.texts('BattleModule.m_battleTop.m_battlePowerSelf');
  const before = power();
  await game.tap('BattleModule.m_btnStartFight');
  await game.until('the fight', () => BattleLogic.instance.isFightIng);
  expect(power()).toEqual(before); // the win's reward would give the end away
  // Flattens the rounds of the first process into single events and keeps the skill uses whose
  // attacker is this hero; the first parameter of such an event is the skill's id.
  const used = BattleLogic.instance
    .fightInfo!.processList[0]!.roundList.flatMap(round => round.attackInfo.flatMap(action => action.fightEvents))
    .filter(({ evtId, attId }) => evtId === FIGHT_EVENT.USE_SKILL && attId === uid())
    .map(event => Number(event.paramList[0]));
  // Skipping comes after the record has been read, and the battle is left only when the result
  // screen has been up for a while.
  BattleLogic.instance.setSkip(true);
  await game.shown(result);
  await game.run(3);
  BattleLogic.instance.exitBattle();
  await game.run(1);
  return used;
}

test('a skill goes from its locked grid through study, levels and an item break into a fight, and a reset returns what it lists', async () => {
  // The hero starts with only FIRST at level 1, so grid 1 can be unlocked while grid 2 still waits
  // for the skill before it.
  const game = await PlayedGame.as('veteran', player => void rich(player, [1], 20));
  await openTrees(game);
  await game.tap(`${GRIDS}.2`);
  expect(game.texts(DETAIL)).toContain('前置功法升至略有心得解锁');
  await game.tap(`${DETAIL}.m_btnNotUnlock`);
  mmodule.hideModule(DETAIL);

  // The first tap unlocks the grid, which then reads as not yet learnt; it takes the second tap to
  // open the detail panel.
  await game.tap(`${GRIDS}.1`, 1);
  expect(game.texts(`${GRIDS}.1`)).toContain('(未习得)');
  await game.tap(`${GRIDS}.1`);
  await game.tap(`${DETAIL}.m_btnStudy`);
  // Filling the bar alone takes 3.5 seconds, so after 3 the animation must still be on top.
  // Another 3 seconds bring the result.
  await game.run(3);
  expect(game.screens.at(-1)).toBe('SkillStudyAnimaModule'); // the risen fight power waits for the result
  await game.run(3);
  await tapAway(game, 'SkillStudyResultModule');
  await game.tap(`${DETAIL}.m_btnUse`);
  expect(game.toasts).toContain('更换成功');

  const power = muser.myData.getRoleInfoByRoleId(HERO)!.fight;
  await game.tap(`${DETAIL}.m_btnUpgrade`);
  for (let level = 2; level <= 5; level++) {
    // Each level takes three taps: choose the books, turn them into mastery, then raise the level.
    // The loop runs from 2 to 5, where a break is due.
    for (const button of ['m_btnSelcetAll', 'm_btnUpSkillful', 'm_btnUpgrade']) await game.tap(`${UPGRADE}.${button}`);
    await tapAway(game, 'SkillUpgradeSuccessModule');
    expect(skill(SECOND).level).toBe(level);
  }
  await game.tap(`${UPGRADE}.m_btnBreak`);
  await payBreak(game, 2);
  await tapAway(game, 'SkillBreakResultModule');
  expect(skill(SECOND)).toMatchObject({ breakLvl: 2, isBreak: 0 });
  expect(muser.myData.getRoleInfoByRoleId(HERO)!.fight).toBeGreaterThan(power);

  // The server's record is moved straight to layer 4 and level 20, where the break is a fight. The
  // reconnect below makes the client load the changed record.
  const studied = storedTrees(game.player, findHero(game.player, HERO)!)[0]!.treeMap[SECOND]!;
  studied.breakLvl = 4;
  setSkillLevel(studied, 20);
  findHero(game.player, HERO)!.level = 1; // for a fight of some length
  await game.reconnect();
  await openTrees(game);
  await game.tap(`${GRIDS}.1`);
  await game.tap(`${DETAIL}.m_btnBreak`);
  const used = await fightBreak(game, 'BattleWinModule');
  // SECOND was put to use earlier, so it must show up in the fight in place of FIRST, which the
  // hero had before.
  expect(used).toContain(SECOND);
  expect(used).not.toContain(FIRST);
  mmodule.hideModule(DETAIL);

  // The list has to be read before the reset, which removes the levels it is computed from.
  const listed = KnightSkillLogic.instance.getAllSkillLevelCost(uid());
  const [price] = globalGoods(GLOBAL_ID.SKILL_TREE_RESET_COST);
  const held = () => listed.map(({ itemId }) => BagLogic.instance.getItemNumById(itemId));
  // The price of the reset is taken off where the returned item is also the one that pays. Holding
  // 100 with 30 listed and a price of 20, the player must end with 110.
  const expected = held().map(
    (num, i) => num + listed[i]!.num - (listed[i]!.itemId === price!.itemId ? price!.num : 0),
  );
  await game.tap(`${PAGE_PATH}.m_btnReset`);
  await game.tap('KnightResetSkillTreeModule.m_btnSure');
  expect(held()).toEqual(expected);
  // A reset also locks the grid again; it does not merely take the skill back to unstudied.
  expect(game.texts(`${GRIDS}.1`)).toContain('(未解锁)');
});

test('on a slow line, a skill that is put to use by three quick taps is told once', async () => {
  const game = await PlayedGame.as('veteran', player => void rich(player, [5, 1]));
  await openTrees(game);
  game.server.trouble.late = 2.5;
  await game.tap(`${GRIDS}.1`);
  // The first two taps do not wait, so all three fall before the first answer, which is 2.5
  // seconds late. The last one waits 6 seconds, long enough for a second answer to show up if a
  // second request had gone out.
  for (const settle of [0, 0, 6]) await game.tap(`${DETAIL}.m_btnUse`, settle);
  expect(game.toasts).toEqual(['更换成功']);
});

test('on a slow line, books that another skill takes are no longer offered', async () => {
  const game = await PlayedGame.as('veteran', player => {
    rich(player, [1, 1]);
    // With just two books, the first skill's choice uses up what the second skill's panel would
    // offer.
    setCount(player, BOOK, 2);
  });
  await openTrees(game);
  game.server.trouble.late = 2.5;
  for (const target of [`${GRIDS}.0`, `${DETAIL}.m_btnUpgrade`]) await game.tap(target);
  // No time passes after these taps, so the panel is closed and the other skill opened while the
  // request for the books is still unanswered.
  for (const button of ['m_btnSelcetAll', 'm_btnUpSkillful']) await game.tap(`${UPGRADE}.${button}`, 0);
  mmodule.hideModule(UPGRADE);
  for (const target of [`${GRIDS}.1`, `${DETAIL}.m_btnUpgrade`]) await game.tap(target);
  const first = () => game.texts(`${UPGRADE}.m_costComp.m_costList.0`);
  // The old count of 2 is expected at first, which proves that the panel was drawn before the
  // answer. After 3 more seconds the answer has arrived and the list must have followed it.
  expect(first()).toEqual(['2']);
  await game.run(3);
  expect(first()).not.toEqual(['2']);
});

test('what is learnt, raised or broken is told also when its panel has closed before the answer', async () => {
  const game = await PlayedGame.as('veteran', player => void rich(player, [5], 20));
  // Closes the panel with its request still under way, then expects the named success screens to
  // come up all the same and dismisses them.
  const leave = async (panel: string, ...successes: string[]) => {
    mmodule.hideModule(panel);
    await game.dismiss(...successes);
  };
  await openTrees(game);
  game.server.trouble.late = 2;
  for (const target of [`${GRIDS}.0`, `${DETAIL}.m_btnBreak`]) await game.tap(target);
  await payBreak(game, 2);
  await leave(BREAK, 'SkillBreakResultModule');

  // The answer takes 2 seconds, so 3 are allowed for the unlock before the next tap, which would
  // otherwise meet a grid that is still locked.
  await game.tap(`${GRIDS}.1`, 3);
  for (const target of [`${GRIDS}.1`, `${DETAIL}.m_btnStudy`]) await game.tap(target);
  await leave(DETAIL, 'SkillStudyAnimaModule', 'SkillStudyResultModule');

  for (const target of [`${GRIDS}.1`, `${DETAIL}.m_btnUpgrade`]) await game.tap(target);
  // Here too 3 seconds outlast the delay, so that of the upgrade steps only the last one is still
  // open when the panel closes.
  for (const button of ['m_btnSelcetAll', 'm_btnUpSkillful']) await game.tap(`${UPGRADE}.${button}`, 3);
  await game.tap(`${UPGRADE}.m_btnUpgrade`);
  await leave(UPGRADE, 'SkillUpgradeSuccessModule');
  expect(skill(SECOND).level).toBe(2);
});

test('a break whose layer has no row shows the skill, without costs and effects', async () => {
  const game = await PlayedGame.as('veteran', player => void rich(player, [1]));
  await openTrees(game);
  skill(FIRST).breakLvl = 99; // as a server with more layers than the client's tables sends it
  // The panel is opened directly with the ids that the detail panel would have handed on. The name
  // must still be drawn, although the lookup of the layer reports a fault.
  await game.open(BREAK, { roleUId: uid(), slotId: 2, treeId: 1, gridId: 1, skillId: FIRST });
  expect(game.takeFaults().join()).toContain('not find skill layer cfg!!!');
  expect(game.texts(`${BREAK}.m_skillName`)).toEqual([KnightSkillCfg.getSkillCfg(FIRST)!.SkillName]);
  expect(game.texts(`${BREAK}.m_breakEffect`)).toEqual([]);
  expect(game.texts(`${BREAK}.m_breakCost.m_costList`)).toEqual([]);
});

test('what was lacking counts as soon as it is in the bag', async () => {
  const game = await PlayedGame.as('veteran', player => {
    const [, mastered] = rich(player, [5, 1]);
    // With this much mastery SECOND lacks only the upgrade's items. All silver and all items of
    // type 8 are taken away too, so that the break of FIRST lacks both of its materials.
    mastered!.upgradeExp = 9999;
    const pages = tables.where('item', 'ItemType', 8).map(row => row.ItemID);
    player.spend([SILVER, ...pages].map(itemId => ({ itemId, num: player.count(itemId) })));
  });
  const give = async (itemId: number, num: number) => {
    game.player.give([{ itemId, num }]);
    await game.run(0.5);
  };
  await openTrees(game);
  await game.tap(`${GRIDS}.1`);
  await game.tap(`${DETAIL}.m_btnUpgrade`);
  // The count in has is taken before the gift, so the open panel must show one more afterwards,
  // without being opened again.
  const { itemId, has, need } = KnightSkillCfg.getSkillUpGradeCostItem(SECOND, 1)[0]!;
  await give(itemId, 1);
  expect(game.texts(`${UPGRADE}.m_listUpCost`)).toContain(`${has + 1}/${need}`);
  // The book arrives while the store covers the upgrade panel; once the store is gone, the panel
  // must show the new count.
  await game.open('StoreMainModule');
  await give(BOOK, 1);
  mmodule.hideModule('StoreMainModule');
  await game.run(0.5);
  expect(game.texts(`${UPGRADE}.m_costComp`)).toContain(String(game.player.count(BOOK)));
  mmodule.hideModule(UPGRADE);

  await game.tap(`${GRIDS}.0`);
  await game.tap(`${DETAIL}.m_btnBreak`);
  await give(PAGE, 2);
  expect(game.texts(`${BREAK}.m_breakEffect`).join()).toContain('+20');
  await game.tap(`${BREAK}.m_breakCost.m_costList.1`);
  for (let i = 0; i < 2; i++) await game.tap('SkillBreakSelectModule.m_goodsList.0');
  await game.tap('SkillBreakSelectModule.m_sureBtn');
  const dot = () => game.find<SkillTreeSkillItemGui>(`${GRIDS}.0`).m_ctrlRed.selectedPage;
  // Two pages are chosen, but the silver is still missing, so the dot stays off. The 2000 silver
  // given next must light it while the break panel remains open.
  expect(dot()).toBe('no');
  await give(SILVER, 2000);
  expect([KnightSkillBreakUtil.checkSkillCanBreak(uid(), FIRST), dot()]).toEqual([true, 'yes']);
  await game.tap(`${BREAK}.m_btnBreak`);
  expect(skill(FIRST).breakLvl).toBe(2);
});

// Each row gives the mastery held and the bar after each of three taps. From level 1 the next
// level needs 40 in all and the one after it 160: with 20 held, the choice adds 20, then 140. The
// third tap adds nothing and brings the toast that the mastery is full.
test.each([
  [20, ['20 + 20/40', '20 + 140/160', '20 + 140/160']],
  [0, ['0 + 40/40', '0 + 160/160', '0 + 160/160']],
])('with a mastery of %d the one-key choice goes on to the next level, and no further', async (mastery, bar) => {
  const game = await PlayedGame.as('veteran', player => {
    const [, second] = rich(player, [1, 1]);
    second!.upgradeExp = mastery;
  });
  await openTrees(game);
  await game.tap(`${GRIDS}.1`);
  await game.tap(`${DETAIL}.m_btnUpgrade`);
  for (const text of bar) {
    await game.tap(`${UPGRADE}.m_btnSelcetAll`);
    expect(game.texts(`${UPGRADE}.m_proText`)).toEqual([text]);
  }
  expect(game.toasts).toContain('升级熟练度已满');
  // One payment covers both levels, so the loop below raises the skill twice without choosing
  // books again.
  await game.tap(`${UPGRADE}.m_btnUpSkillful`);
  for (const level of [2, 3]) {
    await game.tap(`${UPGRADE}.m_btnUpgrade`);
    await tapAway(game, 'SkillUpgradeSuccessModule');
    expect(skill(SECOND)).toMatchObject({ level });
  }
});

test('a timed break counts down, is shortened, and ends while the player is away', async () => {
  const game = await PlayedGame.as('veteran', player => void rich(player, [10]));
  await openTrees(game);
  await game.tap(`${GRIDS}.0`);
  await game.tap(`${DETAIL}.m_btnBreak`);
  // This break, at level 10, takes four pages and then starts a timer instead of finishing at
  // once.
  await payBreak(game, 4);
  const { breakTime } = skill(FIRST);
  await game.tap(`${BREAK}.m_countTime`);
  await game.tap('SkillBreakTimeModule.m_btnUse');
  // One use takes 900,000 ms, a quarter of an hour, off the end time.
  expect(skill(FIRST).breakTime).toBe(breakTime - 900_000);

  // Another hero's details leave the countdown alone.
  await game.reconnect();
  mknightProto.kinghtDetailReq([uid(), uid(MONK)]);
  await game.run(1);
  await openTrees(game);
  const shown = game.texts(`${GRIDS}.0`);
  // Two seconds must change the text on the grid, which shows that the countdown is still running
  // after the other hero's details came in.
  await game.run(2);
  expect(game.texts(`${GRIDS}.0`)).not.toEqual(shown);

  // An hour is longer than what is left of the break. Its end must be noticed by the running
  // client, and again by one that has just connected.
  await game.skip(3600);
  await game.run(1);
  expect(game.texts(`${GRIDS}.0`)).toContain('(完成突破)');
  await game.reconnect();
  await openTrees(game);
  expect(game.texts(`${GRIDS}.0`)).toContain('(完成突破)');
  await game.tap(`${GRIDS}.0`);
  await game.tap(`${DETAIL}.m_btnBreak`);
  await game.tap(`${BREAK}.m_btnBreakDone`);
  expect(game.screens).toContain('SkillBreakResultModule');
  expect(skill(FIRST)).toMatchObject({ breakLvl: 3, breakTime: 0 });
});

test('a break that ends on a slow line is celebrated, though the next skill is up for one when the answer comes', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // The first skill's break has one second to go, so it is over by the time its panel has been
    // opened.
    rich(player, [10, 10])[0]!.breakTime = player.game.clock.now() + 1000;
  });
  await openTrees(game);
  const openBreak = async (grid: number) => {
    await game.tap(`${GRIDS}.${grid}`);
    await game.tap(`${DETAIL}.m_btnBreak`);
  };
  await openBreak(0);
  game.server.trouble.late = 2.5;
  // Only a tenth of a second passes here, so both panels are closed and the second skill's break
  // opened before the answer.
  await game.tap(`${BREAK}.m_btnBreakDone`, 0.1);
  for (const screen of [BREAK, DETAIL]) mmodule.hideModule(screen);
  await openBreak(1);
  // Still at layer 2, so the answer is not in yet; the result screen must therefore come up over
  // the other skill's panel.
  expect(skill(FIRST).breakLvl).toBe(2);
  await game.shown('SkillBreakResultModule');
});

// One tea takes off 900 seconds. From 1190 that leaves 290, which are free, at the cost of one
// tea. With 310 to go the time still has its price when the tea is tapped, but the 12 seconds
// before the alert is answered bring it below 298, and no tea is spent.
test.each([
  [1190, 1],
  [310, 0],
])(
  'the last minutes of a break with %i s to go are free: it takes %i tea, and the screen says so',
  async (left, used) => {
    const game = await PlayedGame.as('veteran', player => {
      rich(player, [10])[0]!.breakTime = player.game.clock.now() + left * 1000;
    });
    const tea = game.player.count(TEA);
    game.server.trouble.late = 0.3;
    await openTrees(game);
    await game.tap(`${GRIDS}.0`);
    // While a break is running, the tap on the grid leads straight to the break panel, so no
    // button of the detail panel is tapped in between.
    await game.tap(`${BREAK}.m_countTime`);
    await game.tap('SkillBreakTimeModule.m_btnUse', 12);
    if (!used) await game.tap('AlertModule.m_btnYes'); // asked while the rest still had its price
    expect(game.screens.at(-1)).toBe(BREAK);
    expect(game.texts(`${BREAK}.m_lblCdDesc`).join()).toContain('点一下时辰就成');
    // The tap on the countdown now finishes the break itself, without the panel for tea.
    await game.tap(`${BREAK}.m_countTime`, 1);
    expect(game.screens).toContain('SkillBreakResultModule');
    expect([skill(FIRST).breakLvl, game.player.count(TEA)]).toEqual([3, tea - used]);
  },
);

test('the end of a break lights the dot of the hub, too', async () => {
  const game = await PlayedGame.as('veteran', player => {
    const monk = Object.assign(findHero(player, MONK)!, { historyBreakLv: 40 });
    setStage(monk, 40);
    // The first break ends after 20 seconds and the other four after 50 minutes. With all five
    // skills busy the dot starts dark, and only the end of the first can light it.
    for (const [i, skill] of train(player, monk, [10, 10, 10, 10, 10]).entries())
      skill.breakTime = player.game.clock.now() + (i ? 3_000_000 : 20_000);
  });
  await openTrees(game, MONK);
  const dot = () => game.find<KnightDetailUIGui>(HUB).m_btnSkill.m_redState.selectedPage;
  expect(dot()).toBe('no');
  await game.run(20);
  expect(dot()).toBe('yes');
});

test('a lost break fight costs only a pause, and a won one raises the layer', async () => {
  const game = await PlayedGame.as('veteran', player => void rich(player, [20], 1));
  // Returns the function that undoes the weakening, so that the same break can be lost first and
  // won later.
  const recover = enfeeble(game.server);
  const silver = game.player.count(SILVER);
  await openTrees(game);
  await game.tap(`${GRIDS}.0`);
  await game.tap(`${DETAIL}.m_btnBreak`);
  await fightBreak(game, 'BattleFailModule');
  expect(game.texts(BREAK)).toContain('挑战失败，侠客调息修整中');
  // The silver is listed as a cost but has not been taken: a lost fight must leave the count as it
  // was.
  expect(game.texts(`${BREAK}.m_breakCost.m_costList.0`)).toEqual(['956万/32000']);
  expect(game.player.count(SILVER)).toBe(silver);

  // Just over ten minutes outlast the pause. Its end allows another try, but must not be shown as
  // a finished break, hence the check below.
  await game.skip(601);
  await game.run(2);
  expect(game.texts(`${GRIDS}.0`)).not.toContain('(完成突破)');
  recover();
  // The hero began at level 1; at 120 the second fight is won.
  grownHero(game.player, HERO, 120);
  await fightBreak(game, 'BattleWinModule');
  expect(skill(FIRST)).toMatchObject({ breakLvl: 5, isBreak: 0, challengeTime: 0 });
  // The 32,000 silver is paid with the win. The detail panel, which closed itself on the way to
  // the break, is open again afterwards.
  expect(game.player.count(SILVER)).toBe(silver - 32_000);
  expect(game.screens).toContain(DETAIL);
});

test('a break fight that the player cannot pay leads to what is lacking, not to a line-up', async () => {
  const game = await PlayedGame.as('veteran', player => {
    rich(player, [20]);
    // The skill is ready for its fight, but all silver is gone, so the button must open the
    // sources of the missing item on top of the break panel and not the battle screen.
    player.spend([{ itemId: SILVER, num: player.count(SILVER) }]);
  });
  await openTrees(game);
  await game.tap(`${GRIDS}.0`);
  await game.tap(`${DETAIL}.m_btnBreak`);
  await game.tap(`${BREAK}.m_btnFightBreak`);
  expect(game.screens.slice(-2)).toEqual([BREAK, 'BagItemSourceModule']);
});

test('a break without any fitting page names the places that have them', async () => {
  const game = await PlayedGame.as('veteran', player => {
    rich(player, [10]);
    // Clears the whole range of page ids, so that neither the button nor the selection finds
    // anything to offer.
    for (let page = 3064001; page <= 3064006; page++) setCount(player, page, 0);
  });
  await openTrees(game);
  await game.tap(`${GRIDS}.0`);
  await game.tap(`${DETAIL}.m_btnBreak`);
  await game.tap(`${BREAK}.m_btnBreak`);
  expect(game.toasts).toEqual(['行囊里没有合用的材料']);
  await game.tap(`${BREAK}.m_breakCost.m_costList.1`);
  expect(game.texts('SkillBreakSelectModule.m_emptyTip').join()).toContain('塔下小摊 ');
});

// Runs the server's fights directly, without screens. For layers 3 and 4 each hero with a skill
// tree is grown to level 60 or 80 and sent alone against the mission in that layer's row for
// FIRST.
test('every hero can win the break fights alone, healers and guards too', async () => {
  const { player } = await PlayedGame.as('veteran');
  const losers = [3, 4].flatMap(layer => {
    const { MissionID, RoleStar } = layerRow(FIRST, layer)!;
    const heroes = tables
      .rows('role')
      .flatMap(row => (row.SkillTree.length ? grownHero(player, row.RoleID, 20 * layer) : []));
    const wins = (hero: Hero, seed: number) =>
      fight(playerSide(player, [[{ pos: 2, hero }]]), missionSide(MissionID), { type: 2, seed }).won;
    return heroes
      .filter(hero => hero.breakLv >= RoleStar && ![1, 2, 3].some(seed => wins(hero, seed)))
      .map(hero => `${hero.roleId} at layer ${layer}`);
  });
  expect(losers).toEqual([]);
});

test('a won fight fills the mastery of the skills in use, and lists those that can now rise', async () => {
  const game = await PlayedGame.as('veteran');
  const hero = heroesOf(game.player).find(one => one.isBattle && one.roleId !== ADEPT)!;
  const [first] = train(game.player, hero, [1]);
  // Level 1 needs 40 mastery, so at 39 the skill is one point short and the next won fight must
  // tip it over.
  first!.upgradeExp = 39;
  const ups = () => challengeMission(game.player, 0, tables.rows('mission')[0]!.MissionID).info.skillUpList;
  expect(ups()).toEqual([{ roleUId: hero.roleUId, skillId: first!.skillId, oLv: 1, nLv: 2, breakLvl: 1 }]);
  // Each call fights the mission again. The skill could already rise before the second fight, so
  // it must not be reported twice.
  expect(ups()).toBeUndefined();
});

test('a higher stage brings its tree, marked new until its skill is looked at', async () => {
  const game = await PlayedGame.as('veteran', player => {
    Object.assign(findHero(player, MONK)!, { historyBreakLv: 30 });
    setStage(findHero(player, MONK)!, 30);
  });
  await game.open(HUB, { roleUId: uid(MONK), noArrow: true });
  expect(KnightSkillRPUtil.checkHasSkillTreeGridRP(uid(MONK))).toBe(false);
  // Raised on the server alone, the stage reaches the client with the detail request that follows.
  // Stage 30 gave no mark; 40 must give exactly one.
  setStage(findHero(game.player, MONK)!, 40);
  mknightProto.kinghtDetailReq(uid(MONK));
  await game.run(1);
  const isNew = () => Object.values(KnightSkillLogic.instance.getRoleSkill(uid(MONK)).skillNew);
  expect(isNew()).toEqual([true]);
  await game.tap(`${HUB}.m_btnSkill`);
  await game.tap(`${PAGE_PATH}.m_listSlot.1`);
  expect(game.toasts).toContain('侠客进阶至极品后开启');
  // Opening the detail panel clears the mark, as its binder does so whenever it updates.
  await game.tap(`${GRIDS}.0`);
  expect(isNew()).toEqual([false]);
});

test('the break state and the red dot follow a skill’s record', async () => {
  const game = await PlayedGame.as('veteran', player => void rich(player, [1]));
  await openTrees(game);
  const now = mtime.getTime();
  // Each case holds the changed fields, the expected break state and whether the dot is lit. The
  // pairs with now and now + 1 fix the boundary: a time equal to now has passed, one a millisecond
  // later has not. At level 25 and layer 6 the state is still 'can', yet the dot stays off because
  // nothing is left to gain.
  const cases = [
    [{ level: 3 }, 'can', true],
    [{ level: 25, breakLvl: 6, upgradeExp: 9999 }, 'can', false],
    [{ level: 5, isBreak: 1 }, 'can', true],
    [{ level: 10, breakLvl: 2, isBreak: 1, breakTime: now + 1, upgradeExp: 9999 }, 'cd', false],
    [{ level: 10, breakLvl: 2, isBreak: 2, breakTime: now }, 'done', true],
    [{ level: 15, breakLvl: 3, isBreak: 3, challengeTime: now + 1 }, 'cd', false],
    [{ level: 15, breakLvl: 3, isBreak: 3, challengeTime: now }, 'fight', true],
  ] as const;
  // A copy is needed because the loop writes into the live record. Assigning it before each case
  // undoes the fields that the case before had set.
  const fresh = { ...skill(FIRST) };
  for (const [record, state, isRed] of cases) {
    Object.assign(skill(FIRST), fresh, record);
    const answers = [
      KnightSkillBreakUtil.getBreakState(uid(), FIRST),
      KnightSkillRPUtil.checkKnightSkillRP(uid(), FIRST),
    ];
    expect(answers, JSON.stringify(record)).toEqual([state, isRed]);
  }
});

test('no skill lists an attribute to which it adds nothing', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  const empty = tables
    .rows('skill_upgrade')
    .filter(({ Property1, Property2 }) => !Property1.at(-1) || !Property2.at(-1))
    .map(({ RuleID, Level }) => [RuleID, Level]);
  expect(empty).toEqual([]);
});

test('every tree is drawn whole, and no grid lies on another', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // Heroes with a tree are grown to level 150 so that all their trees can be opened from the
    // tabs.
    for (const role of tables.rows('role').filter(row => row.SkillTree.length)) grownHero(player, role.RoleID, 150);
  });
  const seen = new Set<number>();
  for (const { RoleID, SkillTree } of tables.rows('role'))
    for (const [tab, treeId] of SkillTree.entries()) {
      // Heroes can share a tree, and drawing it once is enough.
      if (seen.has(treeId)) continue;
      seen.add(treeId);
      await openTrees(game, RoleID);
      await game.tap(`${PAGE_PATH}.m_listSlot.${tab}`, 0);
      const grids = game.find<UiComponent>(GRIDS).children as SkillTreeSkillItemGui[];
      // Two grids overlap when they are closer than one width across and also closer than one
      // height down. With a width of 100, grids at x 0 and 100 merely touch and pass.
      const overlap = grids.filter(a =>
        grids.some(b => a !== b && Math.abs(a.x - b.x) < a.width && Math.abs(a.y - b.y) < a.height),
      );
      // The tree's id is part of the comparison so that a failure names the tree; the number of
      // grids drawn must match the rows of the table.
      expect([treeId, grids.length, overlap.length]).toEqual([
        treeId,
        tables.where('skill_tree', 'SkillTreeID', treeId).length,
        0,
      ]);
    }
  // Fails if the table holds a tree that belongs to no hero, since such a tree would have gone
  // unchecked.
  expect(seen).toEqual(new Set(tables.rows('skill_tree').map(row => row.SkillTreeID)));
});

test('the server refuses what no screen would send', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  const { player } = other;
  const hero = grownHero(player, HERO, 90);
  rich(player, [5, 1]);
  // Builds a request body for the second player's hero, with the items given as pairs of id and
  // number.
  const at = (gridId: number, items: number[][] = []) => ({
    roleUId: hero.roleUId,
    treePos: 2,
    gridId,
    itemIdList: items.map(([itemId, itemNum]) => ({ itemId, itemNum })),
  });
  // Cloned, because a refused request that still changed the stored trees would change a mere
  // reference along with them.
  const before = structuredClone(storedTrees(player, hero));
  // Each case is a packet, its body and the refusal it must meet. FIRST stands at level 5, where a
  // break is due, so raising it is refused; two pages are what that break takes, so three are
  // wrong. The hero from uid() belongs to the first player and must be unknown to the second.
  const cases = [
    [PacketID.WS_MSG_KNIGHT_SKILL_UNLOCK_TREE_GRID, at(2034), '前置功法还不到火候'],
    [PacketID.WS_MSG_KNIGHT_SKILL_STUDY, at(2033), '这一招还没解锁'],
    [PacketID.WS_MSG_KNIGHT_SKILL_USE_TREE_SKILL, at(2011), '没有这一招'],
    [PacketID.WS_MSG_KNIGHT_SKILL_LEVEL_UP, { ...at(FIRST), roleUId: uid() }, '没有这位侠客'],
    [PacketID.WS_MSG_KNIGHT_SKILL_LEVEL_UP, at(FIRST), '请先前往突破'],
    [PacketID.WS_MSG_KNIGHT_SKILL_MASTERY, at(SECOND, [[BOOK, -1]]), '数目不对'],
    [PacketID.WS_MSG_KNIGHT_SKILL_MASTERY, at(SECOND, [[TEA, 1]]), '这个不是书'],
    [PacketID.WS_MSG_KNIGHT_SKILL_BREAK, at(FIRST, [[BOOK, 2]]), '突破的材料还没选够'],
    [PacketID.WS_MSG_KNIGHT_SKILL_BREAK, at(FIRST, [[PAGE, 3]]), '选的材料不对'],
    [PacketID.WS_MSG_KNIGHT_SKILL_BREAK_DONE, at(FIRST), '没有正在进行的突破'],
    [PacketID.WS_MSG_KNIGHT_SKILL_BREAK_FIGHT, at(FIRST), '现在不能这样突破'],
  ] as const;
  for (const [id, body, refusal] of cases) expect(() => other.ask(id, body)).toThrow(refusal);
  // A refusal must come before anything is written, so after all the cases the trees are the same
  // as at the start.
  expect(storedTrees(player, hero)).toEqual(before);
});

/*
 * Plays through what happens when a player gains something: reward lists, the idle popup, hero
 * cards, rising fight power, new looks and the dialogs about costs. Rewards come either straight
 * through `muiUtil.showReward` or as a server push, whose window type selects the way it is shown.
 * The tests move the game's time on with `game.run` and then read the open screens, so the waits
 * are part of what is tested. `closeRewards` and `giveAllKinds` serve the tests about rewards that
 * have to wait.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { refreshHeroes, heroesOf, heroItem, powerOf } from '#server/base/heroes';
import { levelOf } from '#server/base/character';
import { setAmount } from '#server/base/wallet';
import { tables } from '#server/core/Tables';
import { mmodule, mstring } from '#src/framework';
import type { CompFightPowerUpUIGui } from '#src/gen/gui/Common';
import type { UiButton, UiComponent, UiList, UiProgress } from '#src/uikit';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { muser } from '#src/game/player/UserData';
import { muiUtil } from '#src/game/shell/UIUtil';
import { showcaseFight, showFight } from '#test/fights/battleScenes';
import { PlayedGame } from '#test/playedGame';
import { FRAME } from '#test/GameControls';
import { middleOf, tapAt } from '#test/touch';
import type { RewardPopupData } from './RewardConst';

const { SILVER, INGOT, INGOT_NEW, POPULARITY, XIAKE_POST } = ITEM_ID;
/**
 * One window type for each way a push can be shown: in the queue, as a toast, in the idle popup or
 * at once.
 */
const WINDOW = {
  QUEUED: 1,
  TOAST: 12,
  IDLE: mwinTypeConst.REWARD_HANG_UP_TYPE,
  AT_ONCE: mwinTypeConst.REWARD_TYPE_GANG_PARTY_BOX,
};
const TOWN = 'MainSceneModule';

const nameOf = (itemId: number) => tables.row('item', 'ItemID', itemId).ItemName;
const silver = (num: number) => [{ itemId: SILVER, num }];
/**
 * A tap near the left edge, away from the content of a popup. It cuts an entrance short or closes
 * what is open, depending on when it comes.
 */
const tapBeside = () => tapAt({ x: 20, y: 1100 });
const cells = (game: PlayedGame) => game.find<UiList>('PropModule.m_list').children;
const names = (game: PlayedGame) => cells(game).flatMap((_, i) => game.texts(`PropModule.m_list.${i}.m_lblName`));

// The gift is given out of order and with two stacks of silver. The popup must sort it, yet keep
// both stacks as separate cells.
test('a gift is listed in order, previews its items, flies to the top bar and lets the opener go on', async () => {
  const game = await PlayedGame.as('veteran');
  const closed = vi.fn();
  muiUtil.showReward([{ itemId: XIAKE_POST, num: 2 }, { itemId: INGOT, num: 30 }, ...silver(5), ...silver(6)], closed);
  await game.until('the popup', () => mmodule.isModuleOpened('PropModule'));
  // This tap falls into the entrance and must not close the popup, as the names are still read
  // from it two seconds later.
  tapBeside();
  await game.run(2);
  expect(names(game)).toEqual([SILVER, SILVER, INGOT, XIAKE_POST].map(nameOf));

  await game.tap('PropModule.m_list.3');
  expect(game.texts('PropItemPreviewModule')).toContain(nameOf(XIAKE_POST));
  // Closes only the item preview, since the reward list is still needed for the next tap.
  tapBeside();
  await game.run(0.5);
  const [first, second] = cells(game).map(middleOf);
  // Hits the gap between two cells, which has to count as a tap beside them. The opener is called
  // only a little later, not within the tap itself.
  tapAt({ x: (first!.x + second!.x) / 2, y: first!.y });
  expect(closed).not.toHaveBeenCalled();
  await game.run(0.5);
  expect(closed).toHaveBeenCalledOnce();
  // Two bursts of 15 for each currency, however many stacks, and one item.
  expect(game.find<UiComponent>('PropCollectAnimModule.m_empty').numChildren).toBe(61);
  // The flying items must clear away by themselves and leave just the town.
  await game.run(3);
  expect(game.screens).toEqual([TOWN]);
});

/**
 * The amounts are 1, 2, 4, 8 and 16, so a sum tells which pushes were joined. A list of 9 can only
 * be 1 + 8, the two queued ones.
 */
const giveAllKinds = (game: PlayedGame) =>
  [WINDOW.QUEUED, WINDOW.IDLE, WINDOW.TOAST, WINDOW.QUEUED, WINDOW.AT_ONCE].forEach((windType, i) =>
    game.player.give(silver(2 ** i), windType),
  );

/**
 * Closes reward popups until a whole second passes without one, and returns each popup's name with
 * the count of its first item. The wait at the start of each round gives the next popup in the
 * queue time to open.
 */
async function closeRewards(game: PlayedGame): Promise<[string, number][]> {
  const seen: [string, number][] = [];
  for (;;) {
    await game.run(1);
    const up = game.screens.filter(name => name === 'PropModule' || name === 'CompHangupRewardModule');
    if (!up.length) return seen;
    for (const name of up) {
      seen.push([name, (game.data[name] as RewardPopupData).list[0]!.num]);
      mmodule.hideModule(name);
    }
  }
}

test('pushes of every kind during a fight are each shown once, those that wait in one list', async () => {
  const game = await PlayedGame.as('veteran');
  // Setting the flag is enough to hold the queue back, so no real fight is needed here.
  BattleLogic.instance.isFightIng = true;
  giveAllKinds(game);
  await game.run(1);
  // The toast does not wait for the end of the fight.
  expect(game.wanted.filter(name => name.includes('Toast'))).toHaveLength(1);
  BattleLogic.instance.isFightIng = false;
  // The fight ends with a screen that closes.
  await game.open('GoldColumnModule');
  mmodule.hideModule('GoldColumnModule');
  // The push shown at once comes first with 16, then the joined list with 9, then the idle popup
  // with 2. The toast's 4 appears in none of them.
  expect(await closeRewards(game)).toEqual([
    ['PropModule', 16],
    ['PropModule', 9],
    ['CompHangupRewardModule', 2],
  ]);
});

// The second tap comes one frame or two frames after the first or, on the slow line, 0.05 s after
// the delay has passed.
test.each([
  { late: 0, pause: FRAME },
  { late: 0, pause: 2 * FRAME },
  { late: 0.3, pause: 0.35 },
])(
  'a second tap on a box after $pause s, on a line $late s late, opens nothing over its reward',
  async ({ late, pause }) => {
    // The day score has to be high enough for the box at index 2 to be claimed.
    const game = await PlayedGame.as('veteran', player => setAmount(player, ITEM_ID.SCORE_DAY, 100));
    await game.open('TaskMainModule');
    game.server.trouble.late = late;
    // The position is read once, so the second tap lands on the same spot of the screen, whatever
    // covers the box by then.
    const box = middleOf(game.find('TaskMainModule.m_dayRewPro.m_listRew.2'));
    tapAt(box);
    await game.run(pause);
    tapAt(box);
    await game.run(1);
    expect(game.screens).toEqual(['TaskMainModule', 'PropModule']);
  },
);

test('what a guide step has asked for is shown before the guide goes on', async () => {
  // Registered before the spy is set, so the guide's state is restored even if an expectation
  // fails. Later tests use the same `GuideLogic` instance.
  onTestFinished(() => void vi.restoreAllMocks());
  const game = await PlayedGame.as('veteran');
  vi.spyOn(GuideLogic.instance, 'isGuideIng').mockReturnValue(true);
  giveAllKinds(game);
  // The same popups as after a fight, but here they must come while the guide is still running.
  expect(await closeRewards(game)).toEqual([
    ['PropModule', 16],
    ['PropModule', 9],
    ['CompHangupRewardModule', 2],
  ]);
});

// Runs a real fight, unlike the test above that only sets the flag, because the result screen has
// to hold the rewards back too.
test('rewards that arrive during a fight wait until the player has left its result', async () => {
  const game = await PlayedGame.as('veteran');
  const battle = showFight(showcaseFight(tables.rows('skill_main')[0]!.SkillID, false, 20));
  await game.shown('BattleModule');
  await game.run(2);
  game.player.give(silver(1), WINDOW.QUEUED);
  game.player.give(silver(2), WINDOW.IDLE);
  await game.run(2);
  battle.setSkip(true);
  await game.run(4);
  // The fight itself has been skipped by now, so only its result can still be holding the popup
  // back.
  expect(game.wanted).not.toContain('PropModule');
  // Leaves the result, after which the queued list opens. The idle popup follows only when that
  // list has been closed as well.
  tapBeside();
  await game.run(3);
  expect(names(game)).toEqual([nameOf(SILVER)]);
  tapBeside();
  await game.shown('CompHangupRewardModule');
});

// Covers both ways: with `isNotShowRole` set to 1 the list opens without a card, and without it
// `RecruitRoleModule` comes first.
test('a notable hero gets a card before the list, unless the opener has shown it', async () => {
  const game = await PlayedGame.as('veteran');
  // `ShowMark` 1 picks a hero who is notable enough for a card.
  const { RoleID: roleId } = tables.rows('role').find(row => row.ShowMark === 1)!;
  await game.open('PropModule', { list: [heroItem(roleId)], isNotShowRole: 1 });
  expect(game.data.RecruitRoleModule).toBeUndefined();
  expect(game.find('PropModule.m_lblRoleTips').visible).toBe(true);
  await game.arrive();

  muiUtil.showReward([heroItem(roleId)]);
  await game.opens('RecruitRoleModule');
  expect(game.data.RecruitRoleModule).toMatchObject({ roleId });
  await game.run(1);
  mmodule.hideModule('RecruitRoleModule');
  await game.run(2);
  // Once the card is gone, the hero's cell must stand at full size, so its entrance has run to the
  // end.
  expect(cells(game).map(cell => cell.scaleX)).toEqual([1]);
});

test('a list that arrives while a hero is being presented comes after him', async () => {
  const game = await PlayedGame.as('veteran');
  const { RoleID: roleId } = tables.rows('role').find(row => row.ShowMark === 1)!;
  muiUtil.showReward([heroItem(roleId)]);
  // Waits until the popup has its view while the hero's card is still to be closed. That is the
  // moment at which the second list must not replace the first.
  await game.until('the presentation', () => !!mmodule.getManager().getModule('PropModule')?.guiComp);
  muiUtil.showReward(silver(1));
  await game.run(1);
  mmodule.hideModule('RecruitRoleModule');
  await game.run(2);
  expect(game.find('PropModule.m_lblRoleTips').visible).toBe(true);
  tapBeside();
  await game.run(2);
  // Only silver is listed, so the second gain was not joined to the hero's list but got a popup of
  // its own.
  expect(names(game)).toEqual([nameOf(SILVER)]);
});

test('a list whose entrance a full screen cut short is whole when it is uncovered', async () => {
  const game = await PlayedGame.as('veteran');
  // Fifteen separate stacks make the entrance long enough to be still running after half a second.
  muiUtil.showReward(Array.from({ length: 15 }, () => silver(1)).flat());
  await game.run(0.5);
  await game.open('BagMainModule');
  await game.run(0.5);
  mmodule.hideModule('BagMainModule');
  await game.run(0.5);
  // A cell stuck in its entrance would have another scale, and a list left untouchable could not
  // be scrolled or previewed.
  expect(cells(game).map(cell => cell.scaleX)).toEqual(Array(15).fill(1));
  expect(game.find('PropModule.m_list').touchable).toBe(true);
});

test('the idle popup rolls its bar over into the new level, and the next one starts from there', async () => {
  const game = await PlayedGame.as('veteran');
  const level = levelOf(game.player);
  const needed = (at: number) => tables.row('faction_upgrade', 'Level', at).ExpNum;
  const texts = () => game.texts('CompHangupRewardModule');
  // Gives exactly what the current level needs. The level rises by one, and whatever was collected
  // before remains for the new bar.
  const list = game.player.give([{ itemId: POPULARITY, num: needed(level) }]);
  await game.run(0.2);
  // 90,000,000 ms are 25 hours, which must not be shown as one day and one hour.
  await game.open('CompHangupRewardModule', { list, sunTime: 90_000_000 });
  await game.run(4);
  expect(texts()).toEqual(expect.arrayContaining([`声望等级：${level + 1}`, '25小时00分钟']));
  expect(game.find<UiProgress>('CompHangupRewardModule.m_levelProgressBar').value).toBeCloseTo(
    (100 * game.player.count(POPULARITY)) / needed(level + 1),
  );
  await game.arrive();
  // The popup has to store the level it ended on, because the next one takes its starting level
  // from there.
  expect(muser.myData.attrOldInfo.level).toBe(level + 1);

  // This one comes as a push without an idle time, so the 25 hours of the popup before must be
  // gone.
  game.player.give(silver(1), WINDOW.IDLE);
  await game.shown('CompHangupRewardModule');
  expect(texts()).toContain(`声望等级：${level + 1}`);
  expect(texts()).not.toContain('25小时00分钟');
});

/** Its pieces hang on the effect. */
const powerOverlay = () => mmodule.getManager().getModule('FightPowerUpModule')!.guiComp as CompFightPowerUpUIGui;

// Goes through two rounds, so that an overlay which fails to open again or keeps its old numbers
// is noticed.
test('fight power counts up to its new value and the overlay goes, each time', async () => {
  const game = await PlayedGame.as('veteran');
  for (let round = 0; round < 2; round++) {
    const before = powerOf(game.player);
    for (const hero of heroesOf(game.player)) hero.level++;
    refreshHeroes(game.player);
    await game.shown('FightPowerUpModule');
    const { m_fightNum, m_addFightNum } = powerOverlay();
    // When the overlay appears, the count still stands at the old total and the gain is shown
    // beside it.
    expect([m_fightNum.text, m_addFightNum.text]).toEqual([
      String(before),
      mstring.numFormat(powerOf(game.player) - before),
    ]);
    // After 1.3 s the count must have arrived with its label still alive. Another 1.5 s later the
    // overlay must have closed itself.
    await game.run(1.3);
    expect([m_fightNum.text, m_fightNum.node.isValid]).toEqual([String(powerOf(game.player)), true]);
    await game.run(1.5);
    expect(game.screens).toEqual([TOWN]);
  }
});

test('a rise during the count has an overlay of its own, so that each total fits its rise', async () => {
  const game = await PlayedGame.as('veteran');
  // Totals in order, starting with the one before any rise. `powers[told]` is the total an overlay
  // must end on, and the difference to the entry before it is the gain it must show.
  const powers = [powerOf(game.player)];
  const rise = () => {
    heroesOf(game.player)[0]!.level++;
    refreshHeroes(game.player);
    powers.push(powerOf(game.player));
  };
  rise();
  for (const told of [1, 2]) {
    await game.shown('FightPowerUpModule');
    // The second rise happens while the first overlay is counting. It must neither change that
    // overlay's numbers nor get lost.
    if (told === 1) rise();
    await game.run(2);
    const { m_fightNum, m_addFightNum } = powerOverlay();
    expect([m_fightNum.text, m_addFightNum.text].map(Number)).toEqual([
      powers[told],
      powers[told]! - powers[told - 1]!,
    ]);
  }
});

test('a second new look replaces the first, and the button leads to where it is put on', async () => {
  const game = await PlayedGame.as('veteran');
  // Names the kinds of look that are visible at the moment. Exactly one may be, even though all of
  // them share one popup.
  const shown = () =>
    ['head', 'headBox', 'bubble', 'honoraryTitle', 'imageItem'].filter(
      name => game.find(`PersonalPopModule.m_${name}`).visible,
    );
  await game.open('PersonalPopModule', { personalItem: { type: 5, id: 3 } });
  // Opened again without closing it first, so the look of type 5 has to give way to the one of
  // type 2.
  await game.open('PersonalPopModule', { personalItem: { type: 2, id: 3 } });
  await game.run(0.5);
  expect(shown()).toEqual(['headBox']);
  await game.tap('去换上');
  // The button must carry type and id of the second look, not of the one it replaced.
  expect(game.data.SpecificSetModule).toMatchObject({ personalType: 2, tempId: 3 });
  expect(game.screens).not.toContain('PersonalPopModule');
});

test('a shortfall of ingots is converted before the purchase goes on; ticked, the dialog stays away for the day', async () => {
  const game = await PlayedGame.as('veteran', player => void player.give([{ itemId: INGOT_NEW, num: 1000 }]));
  const owned = game.player.count(INGOT);
  const bought = vi.fn();
  // Asks for a total of `more` ingots above what the player owned at the start, so `more` is the
  // shortfall to be converted.
  const convert = async (more: number) => {
    BagLogic.instance.itemConvert(INGOT_NEW, INGOT, owned + more, bought);
    await game.run(1);
  };
  // One more than the 1000 `INGOT_NEW` in stock. Confirming must lead to the mall, without any
  // purchase.
  await convert(1001);
  await game.tap('ItemConvertModule.m_btnOk');
  expect(game.wanted).toContain('ActivitySpecialMallModule');
  expect(bought).not.toHaveBeenCalled();
  await game.arrive();

  // The stock covers this one: 1000 - 380 leaves 620, and the purchase goes on once.
  await convert(380);
  expect(game.find<UiButton>('ItemConvertModule.m_checkBoxTip').selected).toBe(false);
  await game.tap('ItemConvertModule.m_checkBoxTip');
  await game.tap('ItemConvertModule.m_btnOk');
  expect([game.player.count(INGOT), game.player.count(INGOT_NEW), bought.mock.calls.length]).toEqual([
    owned + 380,
    620,
    1,
  ]);

  // The 620 left cover the 400 still missing. Since the box was ticked, no dialog opens and the
  // purchase goes on directly.
  await convert(400);
  expect([game.screens, bought.mock.calls.length]).toEqual([[TOWN], 2]);
});

test('the cost dialog answers only through its buttons', async () => {
  const game = await PlayedGame.as('veteran');
  const answers: string[] = [];
  const owned = game.player.count(SILVER);
  // The first cost is exactly what the player owns and the second is one more, so one can be paid
  // and the other cannot.
  const ask = () =>
    game.open('AlertPropCostModule', {
      msg: '传功？',
      costPropArray: [...silver(owned), ...silver(owned + 1)],
      yesFunc: () => answers.push('yes'),
      noFunc: () => answers.push('no'),
    });
  await ask();
  // Both rows show the amount owned, and only the colour tells whether it is enough.
  expect([0, 1].map(i => game.find(`AlertPropCostModule.m_listPropCost.${i}.m_content`).text)).toEqual([
    `<color=#FFFFFF>${owned}</c>`,
    `<color=#ff5555>${owned}</c>`,
  ]);
  // One more silver while the dialog is open must turn the second row white, so the rows follow
  // the stock.
  game.player.give(silver(1));
  await game.run(0.1);
  expect(game.find('AlertPropCostModule.m_listPropCost.1.m_content').text).toBe(`<color=#FFFFFF>${owned + 1}</c>`);
  await game.arrive();
  for (const button of ['取消', '确定']) {
    await ask();
    // The tap is followed straight away by another on the same spot, so a button that answered
    // twice would leave an extra entry in `answers`.
    await game.tap(button, 0);
    const { x, y } = game
      .find(`AlertPropCostModule.${button === '取消' ? 'm_cancelBtn' : 'm_compBtn'}`)
      .localToGlobal(20, 20);
    tapAt({ x, y });
    await game.run(0.5);
  }
  expect(answers).toEqual(['no', 'yes']);
});

// Moral 0 gets the same kind of text as a good one, while -5 gets the other. At title 8 there is
// no next step, so the last columns are two instead of three.
test.each([
  { title: 0, moral: 0, columns: ['●哪里缺人，哪里有你。', '跑腿的', '再往前走一步江湖上便叫你'] },
  { title: 0, moral: -5, columns: ['●闻着味就来了。', '蹭饭的', '再往前走一步江湖上便叫你'] },
  { title: 8, moral: 5, columns: ['记得所有人的人', '头衔已经到顶江湖上都叫你'] },
])('the moral tip at title $title and moral $moral', async ({ title, moral, columns }) => {
  const game = await PlayedGame.as('veteran');
  // Moral is kept among the attributes under its item id, next to the title.
  Object.assign(muser.myData.attrInfo, { title, [ITEM_ID.MORAL]: moral });
  await game.open('MoralTipModule');
  // Only the last entries are compared, as many as the case lists.
  expect(game.texts('MoralTipModule.m_contentList').slice(-columns.length)).toEqual(columns);
});

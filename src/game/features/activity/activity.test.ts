/*
 * Plays the offers of the shop and the hub against a test server within one process: a test starts
 * a game, taps through screens or sends requests, and compares what the client shows with what the
 * server holds. Server modules are imported next to client ones, so a test can arrange a player's
 * data, push a packet or settle an order itself. Countdowns, resets and closings come about by
 * moving the game's time with skip and run. The helper gain carries most purchases: it opens a
 * screen from the town, taps, agrees to the price and returns the change in one item's count.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { activitiesOf } from '#server/base/activities';
import { setLevel, setRoadNode } from '#server/base/character';
import { recharges } from '#server/base/recharges';
import { PLAIN_REWARD_WINDOW } from '#server/core/goods';
import { dailySpecial } from '#server/features/activity/dailySpecial';
import { firstCharge } from '#server/features/activity/firstCharge';
import { recruitLuck } from '#server/features/activity/monthCards';
import { orders, settleOrder } from '#server/features/activity/orders';
import { pushGifts } from '#server/features/activity/pushGifts';
import { chancesOf, drawHero, RARE } from '#server/features/recruit/pools';
import { mmodule } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ActivityGoldShopLogic } from '#src/game/features/activity/ActivityGoldShopLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { hubSlots } from '#src/game/features/activity/screens/hubSlots';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { mrecruitConst } from '#src/game/features/recruit/RecruitConst';
import { PacketID } from '#src/game/net/PacketID';
import { AndroidU8SDK } from '#src/game/platform/AndroidU8SDK';
import { Platform } from '#src/game/platform/Platform';
import { ReportType } from '#src/game/platform/PlatformConst';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type {
  ActivSpeciaItemGui,
  ActivityBannerItemGui,
  ActivityBannerUIGui,
  ActivitySaleTabGui,
} from '#src/gen/gui/Activity';
import type { UiList } from '#src/uikit';
import { NativeStandIn } from '#test/standIns/NativeStandIn';
import { PlayedGame } from '#test/playedGame';
import { textsOf } from '#test/touch';

/**
 * In seconds, as game.skip takes them, whereas HOUR_MS is in milliseconds like clock.now() and the
 * end times of the bags.
 */
const DAY = 86_400;
const HOUR_MS = 3_600_000;
const CARD = mbagConst.RECHARGE_CARD;
const HUB = 'ActivityEnterModule';
const [GOLD_SHOP, CYCLE, MALL] = ['ActivityGoldShopModule', 'ActCycleGiftModule', 'ActivitySpecialMallModule'];

/** Agrees to a price in money. */
const YES = 'ActivityAlertModule.m_btnYes';

const ingots = (game: PlayedGame) => game.player.count(ITEM_ID.INGOT);
/**
 * Spending the whole count leaves the veteran without a recharge card, so no purchase can be
 * settled with one.
 */
const withoutCards = () =>
  PlayedGame.as('veteran', player => player.spend([{ itemId: CARD, num: player.count(CARD) }]));

/** Opens a screen from the town, taps, agrees to what that costs, and tells how many of the item that brought. */
async function gain(game: PlayedGame, itemId: number, screen: string, ...taps: string[]): Promise<number> {
  await game.arrive();
  // Read after the arrival in the town and before the screen opens, so only what the screen and
  // its taps bring is measured.
  const before = game.player.count(itemId);
  await game.open(screen);
  for (const tap of taps) {
    // A leading dot marks a member of the opened screen; any other text, such as a button's
    // caption, is passed on as it stands.
    await game.tap(tap.startsWith('.') ? screen + tap : tap);
    // Free claims raise no question about a price, so it is answered only when it is really there.
    // Tapping YES without looking would break every claim that goes through gain.
    if (game.screens.includes('ActivityAlertModule')) await game.tap(YES);
  }
  // Negative when the taps cost more of the item than they bring.
  return game.player.count(itemId) - before;
}

// What a purchase brings in ingots: at first, again on that day, and after the reset.
test.each([
  ['an ingot pack', GOLD_SHOP, ['.m_listGoldItem.0'], [200, 110, 110]],
  ['a daily pack', CYCLE, ['凉茶', '购买'], [100, null, 100]],
  ['all daily specials', MALL, ['一键全买'], [1400, null, 1400]],
  ['a monthly card', 'ActivityMonthlyCardModule', ['.m_CardList.0.m_CompBtn'], [3000, 50, 50]],
  ['a sale box', MALL, ['.m_typeList.1', '.m_giftItem'], [10, null, 10]],
])('%s is had, and again after its reset', async (_, screen, taps, [first, second, next]) => {
  const game = await withoutCards();
  const buy = () => gain(game, ITEM_ID.INGOT, screen, ...taps);
  expect(await buy()).toBe(first);
  // A null in the table skips this step, for goods that are not bought twice on one day. The ingot
  // pack brings 200 at first, then 110, and 110 again after the reset, so the extra of the first
  // purchase does not return with the new day.
  if (second) expect(await buy()).toBe(second);
  await game.arrive();
  // A jump of a full day crosses the daily reset at whatever hour the game began.
  await game.skip(DAY);
  expect(await buy()).toBe(next);
});

test('a lifetime card that is had promises nothing but its days', async () => {
  const game = await withoutCards();
  const CARDS = 'ActivityMonthlyCardModule';
  // Counts the labels in card i that read exactly '立得', the promise of something on purchase.
  const bonuses = (i: number) => game.texts(`${CARDS}.m_CardList.${i}`).filter(text => text === '立得').length;
  await gain(game, ITEM_ID.INGOT, CARDS, '.m_CardList.0.m_CompBtn');
  expect([0, 1].map(bonuses)).toEqual([0, 2]);
  // Buying the same card again must not bring its promise back: card 0 stays at none, and card 1,
  // which was never bought, keeps its two.
  await gain(game, ITEM_ID.INGOT, CARDS, '.m_CardList.0.m_CompBtn');
  expect([0, 1].map(bonuses)).toEqual([0, 2]);
});

test('a first payment opens the first-charge and daily gifts; a fund pays only once it is bought', async () => {
  const game = await withoutCards();
  const FUND = 'ActivityFundModule';
  // Claiming before the purchase brings nothing but the toast checked next. The purchase itself
  // brings 0 ingots too, and only the claim after it pays the 200.
  expect(await gain(game, ITEM_ID.INGOT, FUND, '.m_activityList.0.m_btnGet')).toBe(0);
  expect(game.toasts).toContain('请先购买基金');
  expect(await gain(game, ITEM_ID.INGOT, FUND, '6元')).toBe(0);
  expect(await gain(game, ITEM_ID.INGOT, FUND, '.m_activityList.0.m_btnGet')).toBe(200);
  expect(ActivityGoldShopLogic.instance.getChargeData()).toBe(6);

  // The 6 paid for the fund is the only payment so far, and it is enough to open this gift and the
  // daily one.
  expect(await gain(game, ITEM_ID.INGOT, 'FirstChargeMainUIModule', '领取')).toBe(100);
  expect(await gain(game, 3061003, 'ActivityDailyRechargeModule', '领取')).toBe(3);
  await game.run(1);
  expect(game.texts('ActivityDailyRechargeModule.m_rechargeBtn')).toEqual(['已领取']);
  expect(await gain(game, 3010031, 'ActivityLoginModule', '.m_item0')).toBe(2);
  expect(await gain(game, ITEM_ID.INGOT, 'ActivityVQModule', '领取')).toBe(100);
  expect(await gain(game, ITEM_ID.INGOT, 'ActivityPrivilegeGiftModule', '3元')).toBe(300);

  await game.arrive();
  await game.skip(DAY);
  // The first-charge gift has a further part on the next day, had without another payment.
  expect(await gain(game, 3010031, 'FirstChargeMainUIModule', '领取')).toBe(1);
  // This pack is paid for in ingots, hence the loss of 30.
  expect(await gain(game, ITEM_ID.INGOT, CYCLE, '赶路干粮', '购买')).toBe(-30);
});

test('the daily gift, the login gift, weekly and monthly packs and a timed privilege come round again', async () => {
  const game = await withoutCards();
  // These helpers are functions, not values, so each call reads the state of that moment.
  const logic = () => ActivityLogic.instance;
  const hint = (type: number) => logic().getActivityInfoByBusinessId(type)?.hint;
  const freePacks = () => [8021, 8031].map(id => logic().offers.isRedDotByCycleActId(id));
  const travel = () => ActivityPrivilegeGiftLogic.instance.getPrivilegeGiftDataByPrivilegeId(3)?.status;
  // Both rounds check the same numbers. The second can only pass if the sixty days have reset
  // everything that the first used up.
  for (let round = 0; round < 2; round++) {
    expect([travel(), hint(1701), ...freePacks()]).toEqual([0, 0, true, true]);
    // Sent as bare requests, without opening a screen; the run below gives the replies time to
    // arrive.
    mactivityProto.activityToPayOrderReq(6031, 3);
    mactivityProto.payAcitityInfo(8021, 80201);
    mactivityProto.payAcitityInfo(8031, 80301);
    await game.run(1);
    // Paying for the privilege also lights the hint of the daily gift, which goes from 0 to 1 here
    // and back to 0 once that gift is claimed.
    expect([travel(), hint(1701), ...freePacks()]).toEqual([1, 1, false, false]);
    await gain(game, ITEM_ID.INGOT, 'ActivityDailyRechargeModule', '领取');
    expect(hint(1701)).toBe(0);
    expect(await gain(game, 3010031, 'ActivityLoginModule', '.m_item0')).toBe(2);
    await game.arrive();
    // Sixty days are longer than a week and a month, and also outlast the privilege, as the next
    // round's first check shows.
    await game.skip(60 * DAY);
    await game.run(2);
  }
});

test('the lifetime card makes rare heroes likelier', async () => {
  const game = await withoutCards();
  const { player } = game;
  const pool = mrecruitConst.RECRUIT_TYPE.RECRUIT_XK;
  const rare = chancesOf(pool).find(({ entry }) => entry.RoleQuality >= RARE)!;
  // Without a mock implementation the spy still calls the real pick and merely records its
  // arguments.
  const pick = vi.spyOn(player.random, 'pick');
  const weightWith = async (card: number) => {
    mactivityProto.activityToPayOrderReq(6011, card);
    // The card has to reach the server before recruitLuck reads the player.
    await game.run(1);
    drawHero(player.random, pool, { luck: recruitLuck(player) });
    // The second argument of the latest pick is a function that gives an entry's weight. Divided
    // by the entry's plain chance it yields the factor of the luck: 1 with card 1, about 1.1 with
    // card 3.
    return pick.mock.lastCall![1]!(rare) / rare.chance;
  };
  expect(await weightWith(1)).toBe(1);
  expect(await weightWith(3)).toBeCloseTo(1.1);
});

test('the mall keeps its page after a claim, and starts anew when a full screen has covered it', async () => {
  const game = await withoutCards();
  await gain(game, ITEM_ID.INGOT, MALL, '.m_typeList.1', '.m_giftItem');
  await game.run(1);
  // Closes whatever the claim opened above the mall. The slice begins one past the mall, so the
  // mall itself stays open with its page.
  for (const screen of game.screens.slice(game.screens.indexOf(MALL) + 1)) mmodule.hideModule(screen);
  await game.run(1);
  // The label tells the pages apart: '收摊' belongs to the sale page, '刷新时间' to the page on which
  // the mall starts.
  expect(game.texts(`${MALL}.m_uptime`).join()).toContain('收摊');
  await game.open(GOLD_SHOP);
  mmodule.hideModule(GOLD_SHOP);
  await game.run(1);
  expect(game.texts(`${MALL}.m_uptime`).join()).toContain('刷新时间');
});

test('whoever comes for ingots finds a page that still sells for money', async () => {
  const game = await withoutCards();
  // Index of the tab that is marked as selected, or -1 if none is.
  const shownPage = () =>
    game.find<UiList>(`${MALL}.m_typeList`).children.findIndex(tab => {
      return (tab as ActivSpeciaItemGui).m_isSelect.selectedPage === 'yes';
    });
  await game.open(MALL);
  // Buys out the first page, so that reopening the mall has to pass over it and lands on index 1.
  for (const tap of ['一键全买', YES]) await game.tap(tap);
  await game.dismiss('PropModule', 'VipTipsModule');
  mmodule.hideModule(MALL);
  await game.run(1);
  await game.open(MALL);
  expect(shownPage()).toBe(1);

  const sale = ActivityLogic.instance.getActivityInfoByBusinessId(1001)!;
  // Gift ids with the number of times each is bought: 3 + 3 + 2, eight orders in all. After them
  // the second page sells nothing more for money either, and the mall opens on index 2.
  for (const [giftId, times] of [
    [105, 3],
    [106, 3],
    [107, 2],
  ] as const) {
    for (let i = 0; i < times; i++) {
      ActivityLogic.instance.payOrder(sale.id, giftId, 1, '', true);
      // Each order gets a second to be settled before the next one is placed.
      await game.run(1);
    }
  }
  await game.dismiss('PropModule', 'VipTipsModule');
  mmodule.hideModule(MALL);
  await game.run(1);
  await game.open(MALL);
  expect(shownPage()).toBe(2);
});

test('all opening sales lie over the mall; the way back and each page lead back to it', async () => {
  const game = await PlayedGame.as('veteran');
  const SALES = 'ActGiftOpenServerModule';
  const mall = await game.open<CompUIBase>(MALL, { jump: true, index: 1 });
  // Two ways out of the sales are tried, the mall's back button and one of its tabs. Both belong
  // to the mall beneath, yet must close only what lies over it.
  for (const leave of [mall.btnBack!, `${MALL}.m_typeList.1`]) {
    await game.tap('逛全场');
    expect(game.screens.at(-1)).toBe(SALES);
    const names = [0, 1].map(i => game.find<ActivitySaleTabGui>(`${SALES}.m_listActivity.${i}`).m_saleName.src);
    // A set of two names shows that the rows are two different sales and not one listed twice.
    expect(new Set(names).size).toBe(2);
    await game.tap(leave);
    expect(game.screens.at(-1)).toBe(MALL);
  }
  // With no sales above it, the same back button now closes the mall itself.
  await game.tap(mall.btnBack!);
  expect(game.screens).not.toContain(MALL);
});

test('a day of all specials counts for the next reward while one waits', async () => {
  const game = await PlayedGame.as('veteran', player => {
    player.spend([{ itemId: CARD, num: player.count(CARD) }]);
    // Puts the server at seven full days, so a reward already waits when today's purchase is made.
    dailySpecial.of(player).fullDays = 7;
  });
  await game.open(MALL);
  const count = () => game.texts(`${MALL}.m_xjLabel`).join();
  for (const tap of ['一键全买', YES]) await game.tap(tap);
  await game.dismiss('PropModule', 'VipTipsModule');
  // Takes the waiting reward only after today's specials have been bought, which is the order that
  // could lose a day.
  await game.tap(`${MALL}.m_compItem`);
  await game.dismiss('PropModule');
  const atFirst = count();
  await game.skip(DAY);
  // On the day itself the label still reads 7/7. After the change of day it reads 1/7 and not 0/7,
  // so the day bought while the reward waited has been counted.
  expect([atFirst, count()]).toEqual(['日礼包全买7天(7/7)', '日礼包全买7天(1/7)']);
});

test('each opening sale has its box among all sales, and again on the next day', async () => {
  const game = await PlayedGame.as('veteran');
  const SALES = 'ActGiftOpenServerModule';
  await game.open(MALL);
  for (const tap of [`${MALL}.m_typeList.1`, '逛全场']) await game.tap(tap);
  for (const tab of [0, 1]) {
    await game.tap(`${SALES}.m_listActivity.${tab}`);
    await game.tap(`${SALES}.m_giftItem`);
    await game.dismiss('PropModule');
  }
  // Looks at the tab opened last, whose box was claimed a moment ago.
  const hasBox = () => game.find(`${SALES}.m_giftItem`).visible;
  const atFirst = hasBox();
  await game.skip(DAY);
  expect([atFirst, hasBox()]).toEqual([false, true]);
});

test('the tile of the periodic packs opens those that are due, and its buttons their own', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open(HUB);
  const opened = async (target: string) => {
    // Emptied in place, so that only the screens asked for by this tap are returned.
    game.wanted.length = 0;
    await game.tap(target);
    mmodule.hideModule(CYCLE);
    await game.run(1);
    // The data handed to the pack screen is added as text, so two openings can be compared by
    // target and by content.
    return [...game.wanted, JSON.stringify(game.data[CYCLE])];
  };
  const daily = await opened('每日');
  // One screen name plus the data text: the tap asked for exactly one screen.
  expect(daily).toHaveLength(2);
  expect(await opened(`${HUB}.m_listActivity.0`)).toEqual(daily);
  expect(await opened('每周')).not.toEqual(daily);
});

// The four screens keep their free box under the same member name, m_giftItem, so one body serves
// them all.
test.each(['ActivityPrivilegeGiftModule', 'ActivityMonthlyCardModule', 'ActivityFundModule', 'ActBPModule'])(
  'the free box of %s goes once it is claimed',
  async screen => {
    const game = await PlayedGame.as('veteran');
    await game.open(screen);
    await game.tap(`${screen}.m_giftItem`);
    await game.dismiss('PropModule');
    expect(game.find(`${screen}.m_giftItem`).visible).toBe(false);
  },
);

test('a bag is bought with recharge cards and leaves the list', async () => {
  const game = await PlayedGame.as('veteran', player => {
    player.give([{ itemId: CARD, num: 1 }]);
    // Maps a bag's id to its end time in milliseconds. Writing it on the server offers bag 101 for
    // one hour.
    pushGifts.of(player).until[101] = player.game.clock.now() + 3_600_000;
  });
  // The price is paid with the card that was given above, hence -1.
  expect(await gain(game, CARD, 'ActivityPushModule', '1元', '用卡')).toBe(-1);
  expect(ActivityLogic.instance.getAllPushGifts()).toEqual([]);
});

test.each<[string, number, ...string[]]>([
  [GOLD_SHOP, 100, '.m_listGoldItem.0', '直接付1元'],
  ['ActBPModule', 0, '.m_btnUnlockSenior', '6元购买'],
])('a purchase in %s with %i recharge cards is asked about once', async (screen, num, ...taps) => {
  const game = await PlayedGame.as('veteran', player => {
    player.spend([{ itemId: CARD, num: player.count(CARD) }]);
    if (num) player.give([{ itemId: CARD, num }]);
  });
  await game.open(screen);
  for (const tap of taps) await game.tap(tap.startsWith('.') ? screen + tap : tap);
  // The taps include no answer to a further question, so a single packet shows that the purchase
  // went through on them alone.
  expect(game.timesSent(PacketID.WS_MSG_GM)).toBe(1);
  // The choice to pay money must leave the cards untouched, even where a hundred of them are at
  // hand.
  expect(game.player.count(CARD)).toBe(num);
});

test('a bag leaves the hub once it is bought or runs out', async () => {
  const game = await PlayedGame.as('veteran', player => {
    player.spend([{ itemId: CARD, num: player.count(CARD) }]);
    const now = player.game.clock.now();
    // Bag 101 runs out within the test, after 30 seconds, while 103 lasts an hour and can leave
    // only by being bought.
    Object.assign(pushGifts.of(player).until, { 101: now + 30_000, 103: now + 3_600_000 });
    // All dots are lit already, so no change of theirs redraws the hub.
    Object.assign(recharges.of(player), { total: 100, today: 100 });
    firstCharge.of(player).tiers = Object.fromEntries([1, 2, 3].map(id => [id, { reachedAt: now, picked: [] }]));
  });
  await game.open(HUB);
  const [first, second] = [1, 2].map(i => `${HUB}.m_listActivity.${i}`) as [string, string];
  // Each of the two rows shows exactly one text, so the spread of both has length 2.
  expect([...game.texts(first), ...game.texts(second)]).toHaveLength(2);
  await game.tap(second);
  for (const caption of ['6元', '确定']) await game.tap(caption);
  await game.dismiss('PropModule', 'VipTipsModule');
  // The row of the bought bag no longer holds a countdown in seconds.
  expect([game.texts(second).join(), game.texts(`${HUB}.m_vip`)]).toEqual([expect.not.stringContaining('秒'), ['1']]);
  mmodule.hideModule('ActivityPushModule');
  // Read again after the purchase, so that a later difference can come only from the other bag's
  // running out.
  const bag = game.texts(first);
  await game.run(30);
  expect(game.texts(first)).not.toEqual(bag);
  // A bag that has ended must not linger with its countdown at zero.
  expect(game.texts(HUB)).not.toContain('00天00时00分00秒');
});

test('a row opens its own bag; where no bag was tapped, the one that ends last is shown', async () => {
  const game = await PlayedGame.as('veteran', player => {
    const now = player.game.clock.now();
    // The end times do not follow the ids, so sorting the rows by time would give another result
    // than the 5, 1, 3 expected below.
    Object.assign(pushGifts.of(player).until, { 101: now + 5 * HOUR_MS, 103: now + HOUR_MS, 202: now + 3 * HOUR_MS });
  });
  const shown = async (target: string) => {
    await game.tap(target);
    const [hours] = game.texts('ActivityPushModule.m_downcounLabel').join().split(':');
    mmodule.hideModule('ActivityPushModule');
    await game.run(1);
    // A little time has passed since the offer began, so a bag of five hours shows 04:59 and
    // something; adding one gives 5 again.
    return Number(hours) + 1;
  };
  await game.open(HUB);
  const rows = [];
  // One after another, since each call opens and closes the same screen.
  for (const i of [1, 2, 3]) rows.push(await shown(`${HUB}.m_listActivity.${i}`));
  expect(rows).toEqual([5, 1, 3]);
  mmodule.hideModule(HUB);
  await game.open('ActivityPushModule');
  // Opened without a row, the screen shows the bag of five hours, the longest of the three.
  expect(game.texts('ActivityPushModule.m_downcounLabel').join()).toMatch(/^04:59/);
});

test('bags begin to run when the player can get to them', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setLevel(player, 10);
    setRoadNode(player, 5);
  });
  const bags = () => ActivityLogic.instance.getAllPushGifts().map(({ giftInfo }) => giftInfo.giftBagId);
  const before = bags();
  // Moves the player from node 5 to 6 on the server, the one step that separates no bags from two.
  setRoadNode(game.player, 6);
  await game.open('MailModule');
  // The default sort compares as text, which is the right order here because both ids have three
  // digits.
  expect([before, bags().sort()]).toEqual([[], [101, 201]]);
});

test('a bag that runs out takes the question for its price with it', async () => {
  const game = await PlayedGame.as('veteran', player => {
    pushGifts.of(player).until[101] = player.game.clock.now() + 20_000;
  });
  await game.open('ActivityPushModule');
  // Leaves the question for the price open, so that the end of the bag finds two windows to close.
  await game.tap('1元');
  expect(game.screens).toContain('ActivityAlertModule');
  await game.run(20);
  expect(game.screens).toEqual(['MainSceneModule']);
});

test('an offer that ends before the player is back in the town is not announced, and holds up nothing', async () => {
  const game = await PlayedGame.as('veteran');
  const offer = (seconds: number) => {
    // Seconds become milliseconds here, the unit of the server's clock.
    const endTime = game.server.clock.now() + seconds * 1000;
    const actId = activitiesOf(game.player, 401)[0]!.id;
    game.player.push(PacketID.WS_MSG_ACTIVITY_PUSH_GIFT_UPDATE, { actId, giftBagInfos: [{ giftBagId: 101, endTime }] });
  };
  offer(100);
  await game.dismiss('ActivityPushModule');
  await game.open('BagMainModule');
  // Ends after 10 seconds, while the bag screen stays open for 20, so it is over before the town
  // is back.
  offer(10);
  await game.run(20);
  mmodule.hideModule('BagMainModule');
  await game.run(1);
  expect(game.screens).toEqual(['MainSceneModule']);
  // A fresh offer still opens, which shows that the expired one does not block those behind it.
  offer(100);
  await game.shown('ActivityPushModule');
});

test('the offers do not open a second time for a bag that the player has seen there', async () => {
  const game = await PlayedGame.as('veteran');
  const offer = (giftBagId: number) => {
    const endTime = game.server.clock.now() + 100_000;
    const actId = activitiesOf(game.player, 401)[0]!.id;
    game.player.push(PacketID.WS_MSG_ACTIVITY_PUSH_GIFT_UPDATE, { actId, giftBagInfos: [{ giftBagId, endTime }] });
  };
  game.player.give([{ itemId: ITEM_ID.INGOT, num: 5 }], PLAIN_REWARD_WINDOW);
  offer(101); // waits for its turn behind the reward
  await game.shown('PropModule');
  // Arrives while the reward window is still open, so both bags wait when the offers finally open.
  // Seeing them there once must settle both.
  offer(102);
  await game.dismiss('PropModule');
  await game.shown('ActivityPushModule');
  await game.dismiss('ActivityPushModule');
  // Leaving the town and coming back gives a leftover announcement its chance to open again.
  await game.open('BagMainModule');
  await game.dismiss('BagMainModule');
  await game.run(1);
  expect(game.screens).toEqual(['MainSceneModule']);
});

test('the banner of the bags tells how long one is offered, and goes with the last', async () => {
  const game = await PlayedGame.as('veteran', player => {
    player.spend([{ itemId: CARD, num: player.count(CARD) }]);
    pushGifts.of(player).until[101] = player.game.clock.now() + 3_600_000;
    Object.assign(recharges.of(player), { total: 100, today: 100 });
  });
  await game.open('ActivityBannerModule');
  await game.tap('ActivityBannerModule.m_btnOpen');
  const list = game.find<UiList>('ActivityBannerModule.m_actList');
  const count = list.numItems;
  // The row is found by its countdown: an offer of one hour shows 00:59 once a moment has passed.
  const row = list.children.find(child => textsOf(child)[0]!.startsWith('活动时间：00:59:')) as ActivityBannerItemGui;
  await game.tap(row.m_btnGo);
  for (const caption of ['1元', '确定']) await game.tap(caption);
  expect(list.numItems).toBe(count - 1);
});

test('a dot that changes leaves the banners on their tab', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('ActivityBannerModule');
  const { id, hint } = ActivityLogic.instance.getActivityBannerArray()[0]!.activityInfo;
  // Adding one makes sure that the new value of the dot differs from the one already shown.
  ActivityLogic.instance.updateActivityRedPoint({ id, hint: hint + 1 });
  expect(game.find<ActivityBannerUIGui>('ActivityBannerModule').m_pageState.selectedPage).toBe('daily');
});

test('a second tap while a payment is under way pays nothing more', async () => {
  const game = await withoutCards();
  await game.open(GOLD_SHOP);
  // Delays the replies, while the taps below are given only 0.2 each. The second pair of taps
  // therefore falls into the time in which the first payment is still open.
  game.server.trouble.late = 2.5;
  for (let i = 0; i < 2; i++) for (const tap of [`${GOLD_SHOP}.m_listGoldItem.0`, YES]) await game.tap(tap, 0.2);
  await game.shown('PropModule');
  // Read from the server, where a doubled payment would show even if the screen did not tell of
  // it.
  expect(recharges.of(game.player).total).toBe(1);
});

test('the login gifts close with their round', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('ActivityLoginModule');
  // Checks the limit from both sides: after nine days the screen is still open, after the tenth it
  // is gone.
  await game.skip(9 * DAY);
  expect(game.screens).toContain('ActivityLoginModule');
  await game.skip(DAY);
  expect(game.screens).not.toContain('ActivityLoginModule');
});

test('with a payment service: orders paid, cancelled, and paid while away are each reported once', async () => {
  const game = await withoutCards();
  // The payments of a game that has logged in go to the phone's adapter and its host.
  const host = new NativeStandIn('android');
  // Registered at once, so the host is closed even when an expectation fails midway.
  onTestFinished(() => host.close());
  host.put('/app/project.manifest', '{"version":"1.0.0","assets":{}}');
  host.put('/app/platformCfg.json', '{}');
  const phone = new AndroidU8SDK();
  // Platform's checks, payments and reports are passed on to the phone adapter, whose messages the
  // host records.
  vi.spyOn(Platform, 'checkFuncIsOpen').mockImplementation(name => phone.checkFuncIsOpen(name));
  vi.spyOn(Platform, 'pay').mockImplementation((order, product) => phone.pay(order, product as Row<'recharge_config'>));
  const report = vi.spyOn(Platform, 'platformReport').mockImplementation((...args) => phone.platformReport(...args));
  const pack = '.m_listGoldItem.0';
  // Three orders are placed but none is settled yet, so no ingots have come.
  expect(await gain(game, ITEM_ID.INGOT, GOLD_SHOP, pack, pack, pack)).toBe(0);
  const asked = host.said('pay').flatMap(arg => (arg as { orderId?: string }).orderId ?? []);
  expect(new Set(asked).size).toBe(3);
  // The order in the middle is never settled and plays the cancelled one.
  const [paid, , away] = asked as [string, string, string];
  const before = ingots(game);

  settleOrder(game.player, paid);
  await game.run(1);
  // Swallows what the server sends while the order is settled, as if the player were away. Sending
  // has to be restored before the reconnect, or the game would get no answer.
  const offline = vi.spyOn(game.server, 'send').mockReturnValue();
  settleOrder(game.player, away);
  offline.mockRestore();
  await game.reconnect();
  await game.run(1);
  // A second reconnect, to show that orders already reported are not reported again.
  await game.reconnect();

  expect(() => settleOrder(game.player, paid)).toThrow('没有这张订单');
  // Keeps the order ids of the payment reports only; other kinds of report become empty arrays and
  // vanish in the flattening.
  const reported = report.mock.calls.flatMap(([type, , order]) => (type === ReportType.PayMoney ? order?.orderID : []));
  expect(reported).toEqual([paid, away]);
  expect(host.said('reportPay')).toHaveLength(2);
  expect(game.timesSent(PacketID.WS_MSG_ACTIVITY_PAY_OVER_REPORT)).toBe(2);
  // 310 is 200 for the first ingot pack and 110 for the next. The total of 2 leaves out the
  // cancelled order.
  expect([ingots(game) - before, recharges.of(game.player).total]).toEqual([310, 2]);
  expect(orders.of(game.player).delivered).toEqual([]);
});

test('a pack that costs money is not had for nothing, nor one beyond its limit', async () => {
  const other = await (await PlayedGame.as('veteran')).join('other');
  // Asks the server directly, past the screens, so it is the server's own checks that refuse.
  const buy = async (giftId: number) => other.ask(PacketID.WS_MSG_ACTIVITY_CYCLE_PAY, { actId: 8011, giftId });
  await expect(buy(80105)).rejects.toThrow('要付钱');
  await expect(buy(80201)).rejects.toThrow('没有这份');
  // Although ask ends with 'no reply', this purchase goes through: the same request is turned down
  // as sold out right afterwards.
  await expect(buy(80101)).rejects.toThrow('no reply');
  await expect(buy(80101)).rejects.toThrow('卖完');
});

test("who comes back when the login gifts' round is nearly over is offered the next one whole", async () => {
  const game = await PlayedGame.as('newcomer');
  const away = game.server.createPlayer('away');
  const offered = () => activitiesOf(away).some(({ businessID }) => [501, 502].includes(businessID));
  const days: number[] = [];
  for (let day = 1; day <= 32; day++) {
    // Looks before the clock moves, so day 1 is the day on which the player was created.
    if (offered()) days.push(day);
    game.server.clock.forward(24 * 3600);
  }
  // Offered on days 1 to 4, 11 to 24 and 31 to 32. In the gaps, days 5 to 10 and 25 to 30, a
  // player who has been away is offered nothing.
  expect(days).toEqual([1, 2, 3, 4, ...Array.from({ length: 14 }, (_, i) => 11 + i), 31, 32]);
});

test('back in the town a waiting bag comes first, then the sprint, the login gift and the first charge', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('BagMainModule');
  await game.skip(DAY);
  setRoadNode(game.player, 6);
  mactivityProto.activityListReq();
  await game.run(1);
  // As long as the bag screen is open the announcements wait; closing it starts their sequence.
  mmodule.hideModule('BagMainModule');
  const seen: string[] = [];
  // Eight rounds for four windows leave room for pauses between them, and would also bring a fifth
  // window to light.
  for (let i = 0; i < 8; i++) {
    await game.run(1);
    const top = game.screens.at(-1)!;
    if (top === 'MainSceneModule') continue;
    seen.push(top);
    mmodule.hideModule(top);
  }
  expect(seen).toEqual([
    'ActivityPushModule',
    'ActivitySpurtTop3Module',
    'ActivityLoginModule',
    'FirstChargeMainUIModule',
  ]);
});

test('cycle gifts and mall pages between two other offers share a tile', () => {
  // The entries carry nothing but a business id, and the cast to never lets them pass as full
  // ones.
  const entries = [801, 601, 1002, 802, 901, 1001, 803].map(businessID => ({ activityInfo: { businessID } }) as never);
  const slots = hubSlots(entries).map(slot => slot.map(({ activityInfo }) => activityInfo.businessID).join());
  // Between 601 and 901 the given order 1002, 802 becomes 802, 1002, while those two keep their
  // places. Seven filled slots are followed by five empty ones, twelve in all.
  expect(slots).toEqual(['801', '601', '802', '1002', '901', '803', '1001', '', '', '', '', '']);
});

test("an offer that closes leaves the town's top row at once", async () => {
  const game = await PlayedGame.as('veteran');
  const FIRST_CHARGE_TYPE = 201;
  const entrances = () =>
    ['m_optionList', 'm_optionList2']
      .map(name => game.find<UiList>(`MainSceneModule.m_rightTop.${name}`))
      .reduce((sum, list) => sum + (list.visible ? list.numItems : 0), 0);
  const before = entrances();
  const { id } = ActivityLogic.instance.getActivityInfoByBusinessId(FIRST_CHARGE_TYPE)!;
  await game.open('FirstChargeMainUIModule');
  await game.open('ActivityLoginModule');
  game.player.push(PacketID.WS_MSG_ACTIVITY_CLOSE, { actId: id });
  await game.run(0.5);
  expect(game.screens).toEqual(['MainSceneModule', 'ActivityLoginModule']); // its own panel goes, another offer's stays
  expect(entrances()).toBe(before - 1);
});

/*
 * Plays activity offers through a PlayedGame signed in as a veteran or a newcomer and checks what
 * the player reads on screen. The tests move the clock with skip and run, tap nodes by caption or
 * path, and compare texts, selected pages or the module names gathered in game.wanted. Some reach
 * into the server side to delay its answers or to change a player's record before looking at the
 * client.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { pushActivities } from '#server/base/activities';
import { monthCards } from '#server/features/activity/monthCards';
import { mevent, mmodule } from '#src/framework';
import { mglobal } from '#src/game/config/GlobalData';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import type { ActivityLoginItemGui } from '#src/gen/gui/Activity';
import { PlayedGame } from '#test/playedGame';

const [MONTH_CARDS, REGISTRATION] = [601, 999];
/**
 * Lengths in seconds, so 8 * HOUR + 35 * MINUTE comes to 30900.
 */
const [MINUTE, HOUR, DAY] = [60, 3600, 86_400];

test('the first charge pays on six days', async () => {
  const game = await PlayedGame.as('veteran');
  const SCREEN = 'FirstChargeMainUIModule';
  mactivityProto.activityToPayOrderReq(6031, 3);
  await game.run(1);
  const captions = [];
  // Each round claims, notes the caption and moves on one day. The sixth round skips no time, so
  // the loop makes five day changes and ends on day six.
  for (let day = 1; day <= 6; day++) {
    await game.open(SCREEN);
    await game.tap('领取');
    if (day === 1) expect(game.texts('PropModule')).toContain('谢小楷英雄签'); // the hero has joined long ago
    // Read after the claim, so the caption tells what is left to do that day: come back tomorrow,
    // or everything taken.
    captions.push(game.texts(`${SCREEN}.m_goToCharge.m_btn`).join());
    await game.arrive();
    if (day < 6) await game.skip(DAY);
    await game.arrive();
  }
  expect(captions).toEqual([...Array<string>(5).fill('明日再领'), '已领取']);
});

test('on a slow line the first charge tells the gifts of each tier', async () => {
  const game = await PlayedGame.as('veteran');
  const SCREEN = 'FirstChargeMainUIModule';
  mactivityProto.activityToPayOrderReq(6031, 3);
  await game.run(1);
  await game.arrive();
  await game.open(SCREEN);
  // Set after the payment and the opening of the screen, so the delay falls on the claims and not
  // on the preparation.
  game.server.trouble.late = 2.5;
  await game.tap('领取');
  // The other hero is chosen and claimed with no run in between, so the screen has moved on from
  // the tier whose claim was tapped first.
  await game.tap(`${SCREEN}.m_hero2`);
  await game.tap('领取');
  // Four seconds outlast the delay of 2.5, which leaves time for an answer to come and the popup
  // to open.
  await game.run(4);
  expect(game.texts('PropModule')).toContain('100');
  // Closing the first popup keeps its texts out of the later look for '300'.
  mmodule.hideModule('PropModule');
  await game.run(3);
  await game.tap('领取');
  await game.run(4);
  expect(game.texts('PropModule')).toContain('300');
});

test('the login gifts name a hero who has joined already by the sign that comes instead', async () => {
  const game = await PlayedGame.as('veteran');
  await game.skip(DAY);
  await game.arrive();
  await game.open('ActivityLoginModule');
  const gift = 'ActivityLoginModule.m_item1';
  expect(game.texts(gift)).toContain('孟三校英雄签');
  await game.tap(gift);
  expect(game.texts('PropModule')).toContain('孟三校英雄签');
  // The popup goes before the next tap, which is meant for an item on the login screen beneath it.
  await game.dismiss('PropModule');
  await game.tap('ActivityLoginModule.m_item6.m_item.m_btnItem');
  // arrayContaining ignores order and further texts: one hero has to appear as a sign and another
  // by plain name in the same box.
  expect(game.texts('BagBoxDetailModule')).toEqual(expect.arrayContaining(['季长线英雄签', '沙重九']));
});

test.each([
  { business: 501, days: 1 },
  { business: 502, days: 12 },
])('the heroes who stand above the login gifts $business are among them', async ({ business, days }) => {
  const game = await PlayedGame.as('veteran');
  await game.skip(days * DAY);
  await game.arrive();
  // The activity has to be open after the skipped days; otherwise reading its batch below fails
  // the test.
  const activityInfo = ActivityLogic.instance.getActivityInfoByBusinessId(business)!;
  await game.open('ActivityLoginModule', { activityInfo });
  const gifts = ActivityCfg.getContloginCfg(activityInfo.batch)!.map(({ Content: [id] }) =>
    ItemCfg.getItemCfgById(id!)!,
  );
  // Descriptions are joined to the names, since a gift may mention its hero in the description
  // alone.
  const told = gifts.map(({ ItemName, UseDescribe }) => ItemName + UseDescribe).join();
  const heroes = [0, 1, 2].flatMap(i => game.texts(`ActivityLoginModule.m_nameLabel${i}`));
  // Comparing the unmatched names with an empty list makes a failure print the heroes that no gift
  // mentions.
  expect(heroes.filter(name => !told.includes(name))).toEqual([]);
  // Without this count the check above would also pass when the three labels gave no text at all.
  expect(heroes).toHaveLength(3);
});

test('on a late line the gifts that are due and the best guilds show at once', async () => {
  const game = await PlayedGame.as('veteran');
  mactivityProto.activityToPayOrderReq(6031, 3);
  await game.run(1);
  await game.arrive();
  game.server.trouble.late = 2.5;
  await game.open('FirstChargeMainUIModule');
  // No run follows the opening, so the claim caption has to be there without waiting out the 2.5
  // seconds.
  expect(game.texts('FirstChargeMainUIModule')).toContain('领取');
  await game.open('ActivityLoginModule');
  expect(game.find<ActivityLoginItemGui>('ActivityLoginModule.m_item0').m_uiType.selectedPage).toBe('canRecharge');
  await game.open('ActivityJuntoTopTenModule');
  // The digit after the caption must be 1 to 9, so a guild drawn with a strength of 0 fails.
  // toContainEqual is needed because toContain does not apply matchers such as stringMatching.
  expect(game.texts('ActivityJuntoTopTenModule.m_rank0')).toContainEqual(expect.stringMatching(/战力 [1-9]/));
});

test('there is a registration only where there is an address, or a gift to have', async () => {
  // Looks the list up afresh on each call, so the answer follows the address and the player of
  // that moment.
  const isOffered = () =>
    ActivityLogic.instance.getActivityOpenList().some(({ activityInfo }) => activityInfo.businessID === REGISTRATION);
  // The address is a global, so it is put back even when an expectation fails halfway.
  onTestFinished(() => void (mglobal.pellorUrl = ''));
  await PlayedGame.as('newcomer');
  const seen = [isOffered()];
  mglobal.pellorUrl = 'https://example.com';
  seen.push(isOffered());
  // Cleared before the veteran signs in, so the last true cannot come from the address and must
  // come from the player's own state.
  mglobal.pellorUrl = '';
  await PlayedGame.as('veteran');
  expect([...seen, isOffered()]).toEqual([false, true, true]);
});

test('a lapsed card is offered on the way back to the town', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('BagMainModule');
  // The lapse is written into the server's record first, and the push then carries it to the
  // client.
  monthCards.of(game.player).lapsed.push(1);
  pushActivities(game.player, MONTH_CARDS);
  await game.run(0.5);
  // Forgets what was asked for while the bag was open, so the match below must come from closing
  // it.
  game.wanted.length = 0;
  mmodule.hideModule('BagMainModule');
  await game.run(1);
  expect(game.wanted).toContain('ActivityMonthlyCardModule');
});

test('nobody is invited to what is locked, and no invitation is used up unseen', async () => {
  // Empties the record, reports the end of a fight and returns the invitations that this one exit
  // brought up.
  const calls = async (game: PlayedGame) => {
    game.wanted.length = 0;
    mevent.dispatchFEventWith(mbattleEvent.BATTLE_EVENT.FIGHT_EXIT, mbattleConst.FIGHT_TYPE.TOWER_MAIN);
    await game.run(1);
    return game.wanted.filter(name => name.endsWith('LimitTip'));
  };
  const newcomer = await PlayedGame.as('newcomer');
  await newcomer.skip(8 * HOUR + 35 * MINUTE);
  // The elements are evaluated from left to right, so invitations from the skipped hours are
  // collected before calls empties the record.
  expect([newcomer.wanted.filter(name => name.endsWith('LimitTip')), await calls(newcomer)]).toEqual([[], []]);

  const game = await PlayedGame.as('veteran');
  await game.skip(8 * HOUR + 35 * MINUTE);
  await game.arrive();
  // A running guide is simulated to hold the invitation back while everything else is ready for
  // it.
  const guiding = vi.spyOn(GuideLogic.instance, 'isGuideIng').mockReturnValue(true);
  expect(await calls(game)).toEqual([]);
  guiding.mockRestore();
  // The same exit now brings exactly one invitation, which shows that the attempt during the guide
  // did not use it up.
  expect(await calls(game)).toEqual(['WorldBossActLimitTip']);
});

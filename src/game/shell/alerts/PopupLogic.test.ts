/*
 * Checks the popup queue behind mpopupUtil.showPop: which popup comes first, what makes the queue
 * wait, and what must not block it. The first group runs in a bare shell world; the later tests
 * play a whole game against a local server, with fights, lost connections and slow lines. Most of
 * them ask for popups, let time pass, and then close what is up one by one, so that the order of
 * closing reveals the order of the queue.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { monthCards } from '#server/features/activity/monthCards';
import { mmodule, mtrace, type OpenData } from '#src/framework';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { muser } from '#src/game/player/UserData';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { uiTouch } from '#src/uikit';
import { FRAME } from '#test/GameControls';
import { openShell } from '#test/shellWorld';
import { PlayedGame } from '#test/playedGame';
import type { World } from '#test/world';

const { LOWER, ORDINARY, HEIGHT } = POPUP_ZINDEX;
const TIPS = [
  'WorldBossActLimitTip',
  'JuntoDinnerActLimitTip',
  'AuctionActLimitTip',
  'PeakActLimitTip',
  'TravelHangUpRwTip',
] as const;
/**
 * The name doubles as the message, and the third argument, the close callback, is left empty.
 * Without a zindex a popup ranks as ORDINARY.
 */
const pop = (name: (typeof TIPS)[number] | 'AlertModule', zindex?: number, check?: () => boolean) =>
  mpopupUtil.showPop(name, { msg: name }, null, zindex, check);
const shown = (names: readonly string[]) => names.filter(name => mmodule.isModuleShow(name));

/** Closes whatever popup is up, one after the other; gives them in their order. */
async function closeAll(run: (seconds: number) => Promise<void>, names: readonly string[]): Promise<string[]> {
  const seen: string[] = [];
  for (let left = names.length + 2; left; left--) {
    await run(0.5);
    const up = shown(names);
    if (!up.length) break;
    // Two popups at once would be a failure in themselves, whatever their order.
    expect(up).toHaveLength(1);
    seen.push(up[0]!);
    mmodule.hideModule(up[0]!);
  }
  return seen;
}

describe('in the game', () => {
  let world: World;
  beforeEach(async () => void (world = await openShell()));
  afterEach(() => world.close());
  const run = (seconds: number) => world.run(seconds);

  test('the most important first, then as they came; a later one passes those that wait, never the one that is up', async () => {
    pop('WorldBossActLimitTip');
    pop('JuntoDinnerActLimitTip');
    // Asked for third but shown first: nothing has opened yet, so the queue can still choose by
    // importance.
    pop('AuctionActLimitTip', HEIGHT);
    await run(0.5);
    pop('PeakActLimitTip', LOWER);
    // Ranks as high as the one on screen, but has to wait for it to close. It then passes the two
    // ordinary ones and the lower one that came before it.
    pop('TravelHangUpRwTip', HEIGHT);
    expect(await closeAll(run, TIPS)).toEqual([
      'AuctionActLimitTip',
      'TravelHangUpRwTip',
      'WorldBossActLimitTip',
      'JuntoDinnerActLimitTip',
      'PeakActLimitTip',
    ]);
  });

  test('taps reach what lies below while one that nobody asked for is loading', async () => {
    const [tip] = TIPS;
    const isOpening = () => mmodule.getManager().isModuleOpenIng(tip);
    pop(tip);
    // Steps frame by frame, since the opening phase is short and a longer step could jump over it.
    for (let i = 0; i < 30 && !isOpening(); i++) await run(FRAME);
    // null means that no interface object takes a touch at this point, so the loading popup has
    // put no blocker over the screen.
    expect([isOpening(), uiTouch.objectAt(375, 667)]).toEqual([true, null]);
    await run(0.5);
    expect(shown(TIPS)).toEqual([tip]);
  });

  test('one whose time is over, or whose check breaks, gives its turn to the next', async () => {
    // A check that returns false drops its popup silently, while one that throws is logged. That
    // is why a single fault is expected below.
    pop('WorldBossActLimitTip', HEIGHT, () => false);
    pop('JuntoDinnerActLimitTip', HEIGHT, () => {
      throw new Error('gone');
    });
    pop('AuctionActLimitTip');
    expect(await closeAll(run, TIPS)).toEqual(['AuctionActLimitTip']);
    expect(mtrace.takeFaults()).toHaveLength(1);
  });

  test('a screen that does not exist, or cannot be built, holds nobody up', async () => {
    mpopupUtil.showPop('NoSuchModule');
    // Ranks highest, so it fails before the others get their turn.
    mpopupUtil.showPop('CharacterSetModule', null, null, HEIGHT);
    pop('AuctionActLimitTip');
    await run(0.5);
    // Asked for after the failures have passed, to show that the queue also takes new popups and
    // has not merely finished the old ones.
    pop('PeakActLimitTip');
    expect(await closeAll(run, TIPS)).toEqual(['AuctionActLimitTip', 'PeakActLimitTip']);
  });

  test('what waits for the end of a fight comes as soon as a screen goes', async () => {
    await world.open('CommonTipsModule', { text: 'the fight' });
    BattleLogic.instance.isFightIng = true;
    pop('AuctionActLimitTip');
    await run(1);
    expect(shown(TIPS)).toEqual([]);
    // Setting the flag is a plain assignment; the hiding of a screen that follows is the event on
    // which the waiting popup is expected to come.
    BattleLogic.instance.isFightIng = false;
    mmodule.hideModule('CommonTipsModule');
    await run(1);
    expect(shown(TIPS)).toEqual(['AuctionActLimitTip']);
  });
});

test('ten popups that come during a fight, without a line and under a loading screen are each shown once, in their order', async () => {
  const game = await PlayedGame.start();
  const entered = async () => {
    await game.shown('FirstCartoonModule');
    await game.run(0.5);
  };
  await game.enter();
  await entered();

  const others: {
    [
      Name in 'AlertModule' | 'TipEmptyCloseModule' | 'CommonTipsModule' | 'CompHelperModule' | 'CommonHelperModule'
    ]: OpenData<Name>;
  } = {
    AlertModule: { msg: 'a' },
    TipEmptyCloseModule: { msg: 'b' },
    CommonTipsModule: { text: 'c' },
    CompHelperModule: { contentArr: ['d'] },
    CommonHelperModule: { content: 'e' },
  };
  const all = [...TIPS, ...Object.keys(others)];
  // Hands over a shallow copy, so that fields the popup code sets on its data do not end up in the
  // table above.
  const more = (name: keyof typeof others, zindex?: number) =>
    mpopupUtil.showPop<string>(name, { ...others[name] }, null, zindex);

  BattleLogic.instance.isFightIng = true;
  pop('WorldBossActLimitTip');
  more('AlertModule', LOWER);
  more('TipEmptyCloseModule', HEIGHT);
  pop('JuntoDinnerActLimitTip');
  await game.run(1);
  expect(shown(all)).toEqual([]);

  // Second phase: the connection drops, and three more popups arrive while the reconnect notice is
  // up.
  game.local.server.game.drop();
  await game.until('the reconnect', () => mmodule.isModuleShow('ReconnectTipModule'));
  pop('AuctionActLimitTip', HEIGHT);
  more('CommonTipsModule');
  more('CompHelperModule', LOWER);

  game.server.trouble.late = 0.5; // the loading screen stays for a while
  await game.until('the login', () => mmodule.isModuleShow('LoadingMainModule'));
  pop('PeakActLimitTip');
  more('CommonHelperModule', ORDINARY);
  pop('TravelHangUpRwTip', LOWER);
  await game.run(0.2);
  expect(shown(all)).toEqual([]);
  await entered();

  // One is up already when a full screen covers all; it and those behind it wait.
  mmodule.showGuiModule('RegisterModule');
  await game.run(0.5);
  expect(shown(all)).toEqual([]);
  mmodule.hideModule('RegisterModule');
  const seen = await closeAll(seconds => game.run(seconds), all);
  // First the two of rank HEIGHT, then the five ordinary ones, then the three of rank LOWER, and
  // within a rank in the order of the calls across all three phases. CommonHelperModule names
  // ORDINARY outright and still falls in line behind PeakActLimitTip, which names no rank.
  expect(seen).toEqual([
    'TipEmptyCloseModule',
    'AuctionActLimitTip',
    'WorldBossActLimitTip',
    'JuntoDinnerActLimitTip',
    'CommonTipsModule',
    'PeakActLimitTip',
    'CommonHelperModule',
    'AlertModule',
    'CompHelperModule',
    'TravelHangUpRwTip',
  ]);
  game.close();
});

test('a popup that has nothing to show, or is locked, lets the next one through', async () => {
  const game = await PlayedGame.as('veteran');
  const next = async (first: string) => {
    mpopupUtil.showPop(first);
    mpopupUtil.showPop('TipEmptyCloseModule', { msg: '?' });
    await game.dismiss('TipEmptyCloseModule');
  };
  // Done twice, so that a first failure that left the queue stuck would show in the second round.
  for (let i = 0; i < 2; i++) {
    await next('ActivityPushModule');
    expect(game.takeFaults().join()).toContain('礼包数据异常');
  }
  // The hook refuses this one module and lets the others through, which stands for a locked
  // feature.
  mmodule.getManager().setCanShowHook(name => name !== 'VipTipsModule');
  await next('VipTipsModule');
});

test('what greets the player does so once, also when the line breaks meanwhile', async () => {
  const game = await PlayedGame.start();
  game.server.createPlayer(game.account, 'veteran');
  // 9 * 60 + 5 is 545 minutes, that is 32700 seconds or 9 hours and 5 minutes.
  await game.skip((9 * 60 + 5) * 60); // the guild's auction is open, and much has come in meanwhile
  await game.enter();
  await game.shown('MainSceneModule');
  await game.run(1);
  game.wanted.length = 0;
  game.server.cut(game.player);
  await game.opens('MainSceneModule');
  const greetings: string[] = [];
  for (let quiet = 0; quiet < 3; quiet++) {
    await game.run(1);
    const top = game.screens.at(-1)!;
    if (top === 'MainSceneModule' || top === 'ToastModule') continue;
    // The loop's own step makes this 1, so after a greeting two quiet seconds in a row end the
    // loop; if none came at all it takes three.
    quiet = 0;
    greetings.push(top);
    mmodule.hideModule(top);
  }
  expect(greetings.length).toBeGreaterThan(1);
  // The Set drops repeats, so the lists are equal only if no greeting came twice, before or after
  // the cut.
  expect(greetings).toEqual([...new Set(greetings)]);
});

test('who has been greeted today is not greeted again on another device', async () => {
  const game = await PlayedGame.start();
  game.server.createPlayer(game.account, 'veteran');
  await game.skip(3600);
  await game.enter();
  await game.arrive();
  await game.open('JuntoMainModule');
  await game.dismiss('JuntoAnnounCementModule');
  const greetings = ['TravelHangUpRwTip', 'SwordNoticeMatchModule', 'ActivityLoginModule', 'JuntoAnnounCementModule'];
  expect(game.wanted).toEqual(expect.arrayContaining(greetings));
  await game.run(60);
  // An empty local storage stands for the other device: what was already shown today must then be
  // known from the server.
  muser.myData.localStorage!.clear(true);
  game.server.cut(game.player);
  // Emptied so that the last check sees just what is asked for after the reconnect.
  game.wanted.length = 0;
  await game.opens('MainSceneModule');
  await game.run(10);
  // The guild's announcement belongs to this screen, so the screen has to be opened again to prove
  // that it stays away.
  await game.open('JuntoMainModule');
  expect(greetings.filter(name => game.wanted.includes(name))).toEqual([]);
});

test.each([0, 2.5])(
  'who follows a greeting is greeted on once he is back in the town, on a line %s s late',
  async late => {
    const game = await PlayedGame.as('veteran');
    await game.skip(24 * 3600);
    monthCards.of(game.player).lapsed = [1];
    game.server.trouble.late = late;
    game.server.cut(game.player);
    await game.shown('TravelHangUpRwTip');
    await game.run(6);
    await game.tap('TravelHangUpRwTip.m_btnYes', 6);
    // The exact list shows that no further greeting has opened over the travel screens, though six
    // seconds have passed.
    expect(game.screens).toEqual(['TravelMainViewModule', 'TraveRewardModule']);
    mmodule.hideModule('TraveRewardModule');
    await game.run(1);
    mmodule.hideModule('TravelMainViewModule');

    const greetings: string[] = [];
    for (let i = 0; i < 5; i++) {
      await game.run(6);
      const top = game.screens.at(-1)!;
      greetings.push(top);
      // The town itself is left open. Seeing it in the last two of the five rounds shows that the
      // greetings have run out.
      if (top !== 'MainSceneModule') mmodule.hideModule(top);
    }
    expect(greetings).toEqual([
      'ActivityMonthlyCardModule',
      'SwordNoticeMatchModule',
      'ActivityLoginModule',
      'MainSceneModule',
      'MainSceneModule',
    ]);
  },
);

/*
 * Plays a new account through the client's own screens, from registration to the end of the third
 * chapter, with taps, typed text and skipped time. The main loop goes node by node: it taps until
 * the next node is reached or the player is held up, strengthens him or collects idle income, then
 * enters the town doors that have opened. Meanwhile the guide steps shown are gathered. At the end
 * these, the doors left over and the screens asked for are compared with the tables and with fixed
 * counts.
 */
import { expect, test } from 'vitest';
import { character, levelOf } from '#server/base/character';
import { heroesOf } from '#server/base/heroes';
import { PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { speedUpCounts } from '#server/features/travel/idle';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { UNLOCK_TYPE } from '#src/game/features/guide/UnlockConst';
import { PacketID } from '#src/game/net/PacketID';
import { isFunctionOpen } from '#server/base/functions';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import { enter, goToTown, grow, MAZE, NEW_NAME, shownStep, tapUntil, TOWN } from '#test/newcomer';
import { PlayedGame } from '#test/playedGame';
import { topScreen } from '#test/story';

const LEVEL_TIP = 'TravelTipModule';
const CHAPTER_END = 3;
/** The third chapter ends here. */
const LAST_NODE = 18;
/** Joins a righteous player there. */
const LAST_HERO = 1020401;
/** Lost fights at one node. */
const MOST_DEFEATS = 2;
/** From a node to the next, for whoever only collects the idle income and takes the free hang-ups. */
const MOST_HALF_DAYS = 3;
const TITLE_SHOP = 2106;
const HALF_DAY = 12 * 3600;

/** The town's buttons, each with its function and the screen behind it. */
const DOORS: [button: string, functionId: number, screen: string][] = [
  ['m_bg.m_layer1.m_btnMail', 2003, 'MailModule'],
  ['m_bottom.m_btnKnight', 2011, 'KnightModule'],
  ['m_bottom.m_btnPackage', 2012, 'BagMainModule'],
  ['m_btnStrate', 2013, 'StrateMainModule'],
  ['m_bg.m_layer1.m_btnRecruit', 2004, 'RecruitMainModule'],
  ['m_btnTask', 2001, 'TaskMainModule'],
  ['m_bg.m_layer1.m_btnShop', 2005, 'StoreMainModule'],
  ['m_bg.m_layer2.m_btnRank', 2008, 'RankMainModule'],
  ['m_bottom.m_btnWorld', 4001, 'WorldMainModule'],
  ['m_bottom.m_btnTreasure', 4030, 'TreasureEquipMainModule'],
  ['m_bg.m_layer2.m_btnArena', 2009, 'ArenaMainModule'],
  ['m_bg.m_layer3.m_btnSwordTomb', 4011, 'TowerUIModule'],
  ['m_bg.m_layer1.m_btnSZThings', 2102, 'TreasureDrawMainModule'],
  ['m_bg.m_layer1.m_btnResInstance', 4060, 'WorldResourceInstanceModule'],
  ['m_bottom.m_btnJunto', 2006, 'JuntoListModule'],
  ['m_bg.m_layer3.m_btnKnightTrial', 2007, 'KnightTrialMainModule'],
  ['m_bg.m_layer1.m_btnWuji', 2111, 'WujiMainModule'],
  ['m_bg.m_layer2.m_btnCloudSpace', 2113, 'CloudSpaceSelRoleModule'],
  ['m_bg.m_layer1.m_btTianji', 2106, 'StoreMainModule'],
  ['m_bg.m_layer1.m_btOfferReward', 2105, 'JuntoOfferRewardModule'],
  ['m_bg.m_layer1.m_btnAuction', 2110, 'AuctionMainModule'],
];

async function register(game: PlayedGame): Promise<void> {
  await game.tap('LoginMainModule.m_bottom.m_btnReg');
  game.type('RegisterModule.m_inputAccount', 'gast');
  for (const field of ['m_inputPwd', 'm_inputPwd1']) game.type(`RegisterModule.${field}`, '1');
  await game.tap('RegisterModule.m_btnReg');
  await game.logIn('gast');
  await game.dismiss('NoticeMainModule');
  await game.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  await game.tap('LoginEnterModule.m_bottom.m_btnEnter');
}

/** The title shop serves nobody without one. */
async function earnTitle(game: PlayedGame): Promise<void> {
  await goToTown(game);
  await game.tap((game.find(TOWN).parent as CompUIBase).compTop!.m_role.m_head);
  await game.tap('UserInfoModule.m_btnTitle');
  await game.tap('晋升');
}

/**
 * The level tip has to be on top when this starts, since the first tap goes to a button on it.
 */
async function speedUp(game: PlayedGame): Promise<void> {
  await game.tap(`${LEVEL_TIP}.m_toGuajiBtn`);
  await game.tap('SpeedUpModule.m_view.m_speedUpBtn');
}

/** As much as the chest holds. */
async function collectHalfDay(game: PlayedGame): Promise<void> {
  await game.skip(HALF_DAY);
  await game.tap(`${LEVEL_TIP}.m_toTraveRewardBtn`);
}

test('the first days by taps alone: the opening, every guide, three chapters, and each door as it opens', async () => {
  const game = await PlayedGame.start();
  // The guides have to be on before the account is registered, because the steps gathered below
  // include those of the opening.
  GuideLogic.isOff = false;
  await register(game);
  await game.shown('FirstCartoonModule');
  const { player } = game;
  // The node being played now; it passes `at` as soon as node `at` is done.
  const node = () => character.of(player).travelId;
  const steps = new Set<number>();
  const run = game.run.bind(game);
  // Replaces the game's own run, so that helpers which step frames through it also note the guide
  // step on show. The original is bound beforehand, or this would call itself. A step is sampled
  // only at the end of each stretch, so one that comes and goes within a stretch goes unnoticed.
  game.run = async seconds => {
    await run(seconds);
    steps.add(shownStep(game));
  };
  await tapUntil(game, () => game.screens.includes(MAZE));
  expect(game.find(`${MAZE}.m_closeBtn`).visible).toBe(false);

  // Holds the very tuples of DOORS, so deleting by reference works. Doors leave the set once
  // entered, and what remains at the end was never open.
  const shut = new Set(DOORS);
  // On these two screens more tapping doesn't help: the player has lost a fight, or his level is
  // too low to go on.
  const isHeldUp = () => ['BattleFailModule', LEVEL_TIP].includes(topScreen(game));
  for (let at = 1; at <= LAST_NODE; at++) {
    // Both counters start anew at each node. The loop has no condition of its own; it ends when
    // the node is passed or when a limit below is exceeded.
    for (let defeats = 0, halfDays = 0; ;) {
      await tapUntil(game, () => node() > at || isHeldUp());
      if (node() > at) break;
      // Here the node isn't passed, so the player is held up; if the level tip isn't on top, it
      // was a lost fight. At the tip a free speed-up goes before waiting half a day, and only the
      // waiting is counted.
      if (topScreen(game) !== LEVEL_TIP) {
        await grow(game);
        defeats++;
      } else if (speedUpCounts(player).freeNumber) await speedUp(game);
      else {
        await collectHalfDay(game);
        halfDays++;
      }
      // With a limit of 2 the third defeat at one node fails the test at once, and the message
      // tells where and at which level.
      expect(defeats, `lost fights at node ${at}, level ${levelOf(player)}`).toBeLessThanOrEqual(MOST_DEFEATS);
      expect(halfDays, `half days at node ${at}, level ${levelOf(player)}`).toBeLessThanOrEqual(MOST_HALF_DAYS);
    }
    if (at === 1) continue; // the town opens after the second node
    // Removing the current entry while a Set is iterated doesn't disturb the walk: the other doors
    // still get their turn.
    for (const door of shut) {
      const [button, functionId, screen] = door;
      if (!isFunctionOpen(player, functionId)) continue;
      if (functionId === TITLE_SHOP) await earnTitle(game);
      await enter(game, button, screen);
      shut.delete(door);
    }
    // The end of a chapter is a point where the heroes are strengthened without a defeat having
    // asked for it.
    if (tables.row('travel', 'TravelID', at).TravelType === CHAPTER_END) await grow(game);
  }
  // Passing the last node isn't enough: the hero joins in what follows it, so tapping goes on
  // until the server lists him.
  await tapUntil(game, () => heroesOf(player).some(hero => hero.roleId === LAST_HERO));
  await goToTown(game);

  expect([...shut]).toEqual([]);
  // A guide tied to the prestige level counts only if that level has been reached: one for level
  // 40 isn't expected of a player at 25. Guides with another condition are all expected by now.
  const due = tables
    .rows('functionguide')
    .filter(
      ({ UnlockCondition: [type], UnlockProgress: [level] }) =>
        type !== UNLOCK_TYPE.PRESTIGE_LEVEL || level! <= levelOf(player),
    )
    .flatMap(guide => guide.Script);
  // Comparing the missing steps with an empty list makes a failure name them.
  expect(due.filter(step => !steps.has(step))).toEqual([]);
  const times = (screen: string) => game.wanted.filter(name => name === screen).length;
  // Each room with an event on nodes 1 to 18 has to be counted exactly once, so both a skipped
  // event and one counted twice show up here.
  expect(progressOf(player, PROGRESS.ROAD_EVENTS)).toBe(
    tables.rows('maze_travel').filter(room => room.AffairID && room.TravelId <= LAST_NODE).length,
  );
  // Exact counts, so a screen asked for twice fails just as one that never came.
  expect(
    ['TravelTitleTipModule', 'TravelResultAniModule', 'TravelNextUnlockModule', 'BoxGameModule'].map(times),
  ).toEqual([3, 3, 3, 4]);
  expect(player.name).toBe(NEW_NAME);
  // The progress has to come from play, with no such packet sent to help it along.
  expect(game.sent).not.toContain(PacketID.WS_MSG_GM);
});

/*
 * Plays whole fights on the battle screen of a `PlayedGame` and compares what the cards hold and
 * show with the events that were fed in. Every test goes through `start`, which returns once the
 * logic reports a running fight; the test then lets game time pass until `isFightIng` turns false
 * or leaves the battle earlier. The `skipped` flag separates a fight that was played through from
 * one that was given up, since both reach an end. Most expected values follow from the hit points
 * that the events themselves state.
 */
import { describe, expect, test, vi } from 'vitest';
import { Random } from '#server/core/Random';
import { Emitter, engine, SceneNode } from '#src/engine';
import { mload, mmodule } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import type { BattleCardHurtTipGui } from '#src/gen/gui/Battle';
import type { FightEvent, FightSC, TeamFightProcess } from '#src/gen/messages';
import { Motion, UiSkeleton } from '#src/uikit';
import {
  fightEvent,
  FULL_HP,
  onBattle,
  receivedFight,
  scriptedFight,
  showcaseFight,
  showFight,
} from '#test/fights/battleScenes';
import { PlayedGame } from '#test/playedGame';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import type { BattleCardModel } from '#src/game/features/battle/playback/card/BattleCardModel';
import { playEffect, tableEffect } from '#src/game/features/battle/playback/effects';
import type { BattleModule } from '#src/game/features/battle/screens/BattleModule';

const { BATTLE_EVENT } = mbattleEvent;
const { USE_SKILL, DROP_BLOOD, DIE, ATTRIBUTE_CHANGE, EXTRA_DROP_BLOOD, DYING, WEAPON_BLOOD, GET_BUFF, REMOVE_BUFF } =
  mbattleConst.FIGHT_EVENT;

/** The first 40 seeds use every hero, skill, buff and event; set BATTLE_FIGHTS for a longer run. */
const FIGHTS = Number(process.env.BATTLE_FIGHTS ?? 40);
/**
 * Fights are batched because each batch is one test on one `PlayedGame`; a failure names the seed
 * in its message, not the batch.
 */
const FIGHTS_A_TEST = 10;
const SPEEDS = [1, 2, 6, 12, 24];
const PLAIN_BLOW = 101;
/** Its three hits show 20, 30 and 50 percent. */
const THREE_HITS = 10403;

/**
 * Looks the screen up anew on each call, so it must be open with its fight model built; the result
 * is never a copy kept from an earlier fight.
 */
const cards = (): BattleCardModel[] =>
  (mmodule.getModules().get(ModuleName.BattleModule) as BattleModule).binder!.oFightModel!.cards;
const cardOf = (roleUId: string) => cards().find(card => card.roleUId === roleUId)!;

/** Starts a fight that opens no result screen. */
async function start(game: PlayedGame, fight: FightSC) {
  const logic = showFight(fight, 0, { battleResultFunc() {} });
  // An object, not a plain boolean, so that the listener's later write reaches the test, and a
  // test can reset it before a replay.
  const seen = { skipped: false };
  onBattle(BATTLE_EVENT.FIGHT_SKIP, () => (seen.skipped = true));
  await game.until('the fight', () => logic.isFightIng);
  return { logic, seen, end: () => game.until('its end', () => !logic.isFightIng, 600) };
}

/** Each hero's hit points as the last event that tells them has it. */
function finalHp({ rolesA, rolesB, roleHeartList, roundList }: TeamFightProcess): Record<string, number> {
  // Starts from the hit points that the heroes enter with; events then overwrite them, so a hero
  // that no event touches keeps this value.
  const hp = Object.fromEntries([...rolesA, ...rolesB].map(role => [role.roleUId, role.hp]));
  // The index in `paramList` at which each kind of event states the hit points that remain, not
  // the change. A blow with the parameters -100, 0, 900 is read at index 2 and gives 900.
  const param = { [DROP_BLOOD]: 2, [ATTRIBUTE_CHANGE]: 2, [EXTRA_DROP_BLOOD]: 1, [WEAPON_BLOOD]: 1, [DYING]: 0 };
  const events = [
    ...roleHeartList.flatMap(heart => heart.roleHeartEvents),
    ...roundList.flatMap(round => round.attackInfo.flatMap(action => action.fightEvents)),
  ];
  for (const { attId, evtId, paramList } of events) {
    // An event that is not in the table looks up an undefined index, which becomes NaN. NaN is
    // neither truthy nor equal to 0, so the event leaves the hit points alone.
    const told = Number(paramList[param[evtId as keyof typeof param]]);
    // A death counts as 0 whatever its parameters say. A told 0 is accepted too, except from an
    // attribute change, where 0 means that no hit points are given; `commonHandlers` treats it
    // alike through `isSet`.
    if (evtId === DIE) hp[attId] = 0;
    else if (told || (told === 0 && evtId !== ATTRIBUTE_CHANGE)) hp[attId] = told;
  }
  return hp;
}

/** Changes speed and pauses by chance until the fight ends. With `skips`, it skips at some moment. */
async function fidget(game: PlayedGame, logic: BattleLogic, random: Random, skips: boolean): Promise<void> {
  for (let turn = 0; logic.isFightIng; turn++) {
    // Makes a fight that hangs fail here with a message instead of looping without end.
    expect(turn, 'the fight never ends').toBeLessThan(3000);
    logic.oAniModel!.setTimeScale(random.pick(SPEEDS));
    // Drawn again on each turn, so a pause lasts until a later turn draws false and cannot hold
    // the fight for good.
    logic.setPause(random.chance(0.1));
    await game.run(random.int(1, 15) / 30);
    // Without `skips` no number is drawn here, so the two modes take different courses from the
    // same seed.
    if (skips && random.chance(0.1)) logic.setSkip(true);
  }
}

test('a fight reads no file twice, and an effect that is given again does not vanish meanwhile', async () => {
  const game = await PlayedGame.as('veteran');
  const { read } = engine.assets;
  const files: string[] = [];
  // Wraps the reader to note each address that is asked for, and still hands the request on to the
  // real one.
  engine.assets.read = (url, fresh) => {
    files.push(url);
    return read(url, fresh);
  };
  // Files that an earlier fight left loaded would not be read again, and the list would miss them.
  // Releasing both bundles makes this fight load them afresh.
  for (const name of [BundleName.EffectAni, BundleName.Sound]) engine.assets.getBundle(name)?.releaseAll();
  const { logic, end } = await start(game, receivedFight(7));
  const { HitEffect } = KnightSkillCfg.getSkillCfg(PLAIN_BLOW)!;
  const holder = new UiSkeleton();
  // Looping matters: an effect that plays once would hide its holder by itself and blur the check.
  const give = () => playEffect(logic, holder, tableEffect(...HitEffect), { loop: true });
  give();
  await game.until('the effect', () => !!holder.figure);
  give();
  // Checked without letting any time pass. `playEffect` clears and hides the holder first, so this
  // holds only if the second load answers within the same call.
  expect([!!holder.figure, holder.visible]).toEqual([true, true]);
  holder.dispose();
  await end();
  // Guards the next check, which an empty list would pass without proving anything.
  expect(files.length).toBeGreaterThan(20);
  // Keeps the entries whose first occurrence lies earlier: from a, b, a it leaves the second a.
  expect(files.filter((file, i) => files.indexOf(file) < i)).toEqual([]);
});

/**
 * With 40 fights this gives the seeds 1, 11, 21 and 31. The count is rounded up to full batches,
 * so 45 would play 50.
 */
const firstSeeds = Array.from({ length: Math.ceil(FIGHTS / FIGHTS_A_TEST) }, (_, i) => 1 + i * FIGHTS_A_TEST);

test.each(firstSeeds)('random fights from seed %i end with the hit points of their record', async first => {
  const game = await PlayedGame.as('veteran');
  for (let seed = first; seed < first + FIGHTS_A_TEST; seed++) {
    const fight = receivedFight(seed);
    // Seeded like the fight, so that a failing seed repeats with the same speeds, pauses and
    // moment of skipping.
    const random = new Random({ seed });
    const { logic, seen } = await start(game, fight);
    // Every third is skipped somewhere and then replayed on the same screen.
    if (seed % 3 === 0) {
      await fidget(game, logic, random, true);
      logic.doPlayBack();
      // The skip of the first showing is intended; left set, it would fail the check on the
      // replay.
      seen.skipped = false;
    }
    // Holds the role objects of each bout themselves, not copies. They are read after the fight,
    // so they give the hit points at the end of their bout although they were gathered at its
    // start.
    const bouts: NonNullable<BattleCardModel['roleInfo']>[][] = [];
    onBattle(BATTLE_EVENT.PLAY_HEART_SKILLS, () => bouts.push(cards().flatMap(card => card.roleInfo ?? [])));
    await fidget(game, logic, random, false);

    expect(seen.skipped, `seed ${seed}`).toBe(false);
    const shown = bouts.map(roles => Object.fromEntries(roles.map(role => [role.roleUId, role.hp])));
    // Comparing the whole arrays also catches a bout that was left out or started twice.
    expect(shown, `seed ${seed}`).toEqual(fight.processList.map(finalHp));
    for (const { roleInfo: role, card } of cards()) {
      if (!role) continue;
      // With a precision of 0 the bar may be off by less than 0.5: for 1 of 3 hit points, 33
      // passes against 33.33.
      expect(card.m_progressHp.value, `seed ${seed}`).toBeCloseTo((100 * role.hp!) / role.hpMax!, 0);
      expect(card.layer4.m_iconDead.visible).toBe(role.hp === 0);
    }
    // The next seed has to start from the main scene, so the battle is left and that scene
    // awaited.
    logic.exitBattle();
    await game.shown(ModuleName.MainSceneModule);
  }
});

test('fifty fights leave no more nodes, motions or listeners than two', async () => {
  const game = await PlayedGame.as('veteran');
  const fight = receivedFight(3);
  const play = async (leaveAfter?: number) => {
    const { logic, end } = await start(game, fight);
    logic.oAniModel!.setTimeScale(12);
    await (leaveAfter ? game.run(leaveAfter) : end());
    logic.exitBattle();
    // Gives the closing screen time to let go of its objects before they are counted.
    await game.run(2);
    return { nodes: SceneNode.alive, motions: Motion.count, listeners: Emitter.handlers };
  };
  await play();
  // The baseline is the second fight, because the first also creates things that are meant to
  // stay, such as pooled objects.
  const afterTwo = await play();
  // Most are left in the middle, each at another moment.
  for (let i = 3; i < 50; i++) await play(i % 5 ? i / 10 : undefined);
  const afterFifty = await play();
  for (const [what, count] of Object.entries(afterFifty))
    expect(count, what).toBeLessThanOrEqual(afterTwo[what as keyof typeof afterTwo]);
});

test('numbers that follow each other on a card keep apart', async () => {
  const game = await PlayedGame.as('veteran');
  await start(game, receivedFight(7));
  const [card] = cards();
  const holder = card!.card.layer5.m_compTip;
  let least = Infinity;
  for (let frame = 0; frame < 90; frame++) {
    // The hits fall on frames 0, 3, 9, 24 and 51, so the gaps between them grow from close to
    // wide.
    if ([0, 0.1, 0.3, 0.8, 1.7].includes(frame / 30)) card!.eventDropBlood(-4280, false, () => {});
    await game.run(1 / 30);
    // The height is the sum of two parts: `makeRoom` moves the tip, while the text also has a
    // position of its own inside it. Numbers that have nearly faded out are ignored, as nobody has
    // to read them.
    const heights = (holder.children as BattleCardHurtTipGui[])
      .filter(tip => tip.m_attrValTip.alpha > 0.2)
      .map(tip => tip.y + tip.m_attrValTip.y)
      .sort((a, b) => a - b);
    heights.forEach((y, i) => i && (least = Math.min(least, y - heights[i - 1]!)));
  }
  // `CardTips` lays numbers out 46 apart; the lower bound leaves some slack. The check against
  // Infinity proves that two numbers were seen together at all.
  expect(least).toBeGreaterThan(36);
  expect(least).toBeLessThan(Infinity);
});

test('damage is split over the hits, and the totals show once', async () => {
  const game = await PlayedGame.as('veteran');
  const { logic } = await start(game, showcaseFight(THREE_HITS, false, 1));
  const totals = vi.fn();
  onBattle(BATTLE_EVENT.SHOW_ROUND_TOT_HURT, totals);
  const lost = new Set<number>();
  // Collects the lost hit points at each look. `add` returns the set, which is truthy, so the end
  // of the fight alone decides when to stop.
  await game.until('the end', () => lost.add(FULL_HP - cardOf('b2').roleInfo!.hp!) && !logic.isFightIng);
  // The shares of 20, 30 and 50 percent add up: 1824 is 20 percent of 9120, 4560 is 50 percent,
  // and the last hit completes the sum.
  expect([...lost]).toEqual([0, 1824, 4560, 9120]);
  expect(totals).toHaveBeenCalledOnce();
});

test('buff ticks move the bar at once, and the shield bar follows all shields', async () => {
  const game = await PlayedGame.as('veteran');
  const shield = Object.values(KnightSkillCfg.getSkillBuffCfg()!).find(row => row.BuffType === 10)!.BuffID;
  const gain = (uid: string, amount: number) => fightEvent(1, 'a1', GET_BUFF, uid, shield, 2, 1, amount, 'a2');
  // One shield of the full hit points is gained and removed, one of a quarter stays. The damage
  // names no skill at index 4 but a buff at index 5, so it is sorted as buff damage.
  const fight = scriptedFight(
    // Both at once: the second takes over the first one's name tip.
    [gain('1', FULL_HP), gain('2', FULL_HP / 4)],
    [fightEvent(1, 'a1', REMOVE_BUFF, '1', shield)],
    [fightEvent(1, 'a1', DROP_BLOOD, -FULL_HP / 2, 0, FULL_HP / 2, 0, 0, shield)],
    showcaseFight(PLAIN_BLOW).processList[0]!.roundList[0]!.attackInfo[0]!.fightEvents,
  );
  const { seen, end } = await start(game, fight);
  await end();
  const { layer4 } = cardOf('a1').card;
  expect(seen.skipped).toBe(false);
  // Half of the hit points are left, the remaining shield is a quarter of them, and one buff is
  // still listed.
  expect([layer4.m_progressHp.value, layer4.m_shieldPro.value, layer4.m_listBuff.numItems]).toEqual([50, 25, 1]);
});

test('a buff that is gone before its effect has loaded leaves none on the card', async () => {
  const game = await PlayedGame.as('veteran');
  const bleeding = 2;
  // Taken before the spy is set, so that the held loads can later go to the real function.
  const { loadSpine } = mload;
  const late: (() => void)[] = [];
  const loads = vi.spyOn(mload, 'loadSpine').mockImplementation((...args) => {
    if (args[1].includes('buff_xue')) late.push(() => loadSpine(...args));
    else loadSpine(...args);
  });
  const events = [
    fightEvent(1, 'a1', GET_BUFF, 1, bleeding, 2, 1, 0, 'a2'),
    fightEvent(2, 'a1', REMOVE_BUFF, 1, bleeding),
  ];
  const blow = showcaseFight(PLAIN_BLOW).processList[0]!.roundList[0]!.attackInfo[0]!.fightEvents;
  const { logic } = await start(game, scriptedFight(events, blow));
  const buffs = () => Object.keys(cardOf('a1').roleInfo!.buffUIdMap!).length;
  await game.until('the load', () => late.length > 0);
  await game.until('the end of the buff', () => !buffs());
  // The order is the point: the loads are answered only after the buff has been removed.
  for (const load of late) load();
  await game.run(0.2);
  loads.mockRestore();
  const { m_effectCtx } = cardOf('a1').card.layer4;
  // The fight must still be running, because `playEffect` would ignore a late answer after its end
  // anyway. The one holder in the container has to be hidden.
  expect([logic.isFightIng, m_effectCtx.children.map(({ visible }) => visible)]).toEqual([true, [false]]);
});

describe('a fight always reaches its result', () => {
  const blow = (skillId: number): FightEvent[] => [
    fightEvent(1, 'a1', USE_SKILL, skillId, 'b1', 'b1'),
    fightEvent(1, 'b1', DROP_BLOOD, -100, 0, FULL_HP - 100, 'a1', skillId, 0),
  ];
  const lost = () => FULL_HP - cardOf('b1').roleInfo!.hp!;

  // Columns: the name, the events, a part of the expected message, and whether the fight is given
  // up. An empty message means that none is looked for.
  test.each<[string, FightEvent[], string, boolean]>([
    ['an unknown skill', blow(999), 'not find skill cfg', true],
    ['damage without a source', [fightEvent(1, 'b1', DROP_BLOOD, -1, 0, 1, 0, 0, 0)], 'only by skill or buff', true],
    ['skill damage without a skill', blow(PLAIN_BLOW).slice(1), '_playEvtOneStep', true],
    ['weapon damage without a skill', [fightEvent(1, 'b1', WEAPON_BLOOD, -1, 1, 'a1', 101)], 'just weapon blood', true],
    ['an unknown buff', [fightEvent(1, 'b1', GET_BUFF, 1, 999, 1, 1, '', 'a1')], 'not find buff cfg get', false],
    ['a hero without a card', [fightEvent(1, 'nobody', DYING, 1)], 'can not find card', false],
    ['an unknown event', [fightEvent(1, 'b1', 99)], '', false],
    ['a gap in the steps', [fightEvent(2, 'b1', 99), fightEvent(5, 'b2', DYING, 1)], '', false],
  ])('with %s', async (_, events, fault, skips) => {
    const game = await PlayedGame.as('veteran');
    const { seen, end } = await start(game, scriptedFight(events, [], blow(PLAIN_BLOW)));
    await end();
    if (fault) expect(game.takeFaults().join()).toContain(fault);
    // Tells the two outcomes apart: a fight that is given up never reaches the closing blow, so b1
    // loses 0; otherwise the blow lands and takes 100.
    expect([seen.skipped, lost()]).toEqual([skips, skips ? 0 : 100]);
  });

  test.each<[string, number, object]>([
    ['a missing attack effect', PLAIN_BLOW, { AttackEffect: ['gone', 'play1'] }],
    ['a missing animation', PLAIN_BLOW, { AttackEffect: ['atk_quan', 'gone'] }],
    ['an attack without hits', PLAIN_BLOW, { AttackEffect: ['hit_quan', 'play1'] }],
    ['a missing full-screen effect', 10401, { AttackEffect: ['gone', 'play1', 'play2'] }],
    ['a cut-in without a row', 10401, { CartoonID: 999 }],
  ])('and deals its damage with %s', async (_, skillId, damaged) => {
    const game = await PlayedGame.as('veteran');
    // A copy, so the damaged fields do not stay in the shared table for later tests.
    const row = { ...KnightSkillCfg.getSkillCfg(skillId)!, ...damaged };
    const rows = vi.spyOn(KnightSkillCfg, 'getSkillCfg').mockReturnValue(row);
    const { seen, end } = await start(game, scriptedFight(blow(skillId), blow(skillId)));
    await end();
    rows.mockRestore();
    game.takeFaults();
    // Two blows still cost only 100, because both events state the same remaining hit points,
    // `FULL_HP - 100`.
    expect([seen.skipped, lost()]).toEqual([false, 100]);
  });

  test('with an unknown hero', async () => {
    const game = await PlayedGame.as('veteran');
    const fight = scriptedFight(blow(PLAIN_BLOW));
    fight.processList[0]!.rolesA[0]!.roleId = 999;
    fight.processList[0]!.rolesA[1]!.roleId = 0;
    const { seen, end } = await start(game, fight);
    await end();
    game.takeFaults();
    expect([seen.skipped, lost()]).toEqual([false, 100]);
  });

  test('when no load ever answers', async () => {
    const game = await PlayedGame.as('veteran');
    // Neither the success nor the failure callback is ever called, so an effect that waits for its
    // load cannot report its end.
    const loads = vi.spyOn(mload, 'loadSpine').mockImplementation(() => {});
    const fight = scriptedFight(blow(PLAIN_BLOW));
    // The list is spread before the push, so the one bout becomes two. Both must start although
    // nothing loads.
    fight.processList.push(...fight.processList);
    const { seen, end } = await start(game, fight);
    await game.run(20);
    expect(game.texts(ModuleName.BattleModule), 'both bouts').toEqual(expect.arrayContaining(['1', '2']));
    await end();
    loads.mockRestore();
    expect(game.takeFaults().join()).toContain('stalled');
    expect(seen.skipped).toBe(true);
  });

  test('after the tab was hidden for an hour', async () => {
    const game = await PlayedGame.as('veteran');
    const { seen, end } = await start(game, showcaseFight(10401));
    await game.run(4);
    // The jump comes in the middle of the fight, which must then neither be skipped nor lose any
    // of its damage.
    await game.skip(3600);
    await end();
    expect([seen.skipped, lost()]).toEqual([false, 28640]);
  });
});

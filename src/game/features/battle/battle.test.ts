/*
 * Plays fights in a running game and checks what the player would see, hear or be able to press.
 * Apart from the table of star targets, each test starts a game as a veteran or a newcomer, brings
 * about the state it needs, lets time pass with `run`, `until` or `shown`, and then reads screens,
 * texts or counters. The waiting is needed because a fight reaches its result through playback and
 * not within the call that starts it. `BattleLogic.instance` is fetched after the game has been
 * started.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { backButton, engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { mloginProto } from '#src/game/features/login/LoginProto';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import { PacketID } from '#src/game/net/PacketID';
import type { BattleCardsExt } from '#src/game/features/battle/playback/card/BattleCardsExt';
import { knowSpeeds, receivedFight, showcaseFight, showFight } from '#test/fights/battleScenes';
import { randomFight } from '#test/fights/randomFight';
import { PlayedGame } from '#test/playedGame';
import { type BattlePrepareData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { filterRoleListByLimit } from '#src/game/features/wuji/starRule';

const { FIGHT_TYPE, FIGHT_MODE } = mbattleConst;
const { TRAVEL_BATTAL_SKIP } = mlevelPriConst.LVEL_PRIVILEGE_TYPE;
const FIELD = 'BattleModule.m_center';
/** Rows of vip_privilege. */
const THIRD_SPEED = 201;
const TRAVEL_SKIP = 202;

/**
 * A fight that is handed over complete, so it needs no line-up screen first. Fields in `more`
 * replace the defaults, `fightInfo` included.
 */
const pushed = (more: Partial<BattlePrepareData> = {}): BattlePrepareData => ({
  fightType: FIGHT_TYPE.NORMAL,
  fightMode: FIGHT_MODE.SERVER_PUSH,
  fightInfo: showcaseFight(101, false, 30),
  ...more,
});

test('from the line-up through the fight and its result back to the town', async () => {
  const game = await PlayedGame.as('veteran');
  knowSpeeds();
  await game.open(ModuleName.BattleChoiceModule);
  game.type('BattleChoiceModule.m_inputLevel', '1');
  await game.tap('BattleChoiceModule.m_btnSend');
  await game.shown(ModuleName.BattleModule);
  await game.tap('BattleModule.m_btnUp');
  await game.tap('BattleModule.m_btnStartFight');
  expect(game.sent).toContain(PacketID.WS_MSG_FACTION_INFO_UPDATE);
  expect(game.texts('BattleModule.m_lblRound')).toEqual(['第1回合']);
  const field = game.find<BattleCardsExt>(FIELD);
  // Pins the order of the children: the moving component comes directly after the card at 55, so a
  // child added or shifted among the cards shows up here.
  const stacked = [field.m_e_card7_1, field.m_m_card7_4, field.m_compMove];
  expect(stacked.map(child => field.getChildIndex(child))).toEqual([0, 55, 56]);

  await game.until('victory', () => game.screens.includes(ModuleName.BattleWinModule), 120);
  BattleLogic.instance.exitBattle();
  await game.run(1);
  expect(game.screens).not.toContain(ModuleName.BattleModule);
  expect(game.screens).toContain(ModuleName.MainSceneModule);
});

test("the browser's back button does not seem to ask about the fight alone", async () => {
  const game = await PlayedGame.as('veteran');
  BattleLogic.instance.doBattle(pushed());
  await game.run(3);
  backButton.press();
  await game.run(1);
  // The texts ask whether to leave the whole game and offer to do so, which sets the question
  // apart from one about leaving the fight.
  expect(game.texts('AlertModule')).toEqual(expect.arrayContaining(['大侠要离开整个游戏吗？', '离开游戏']));
});

test('speed and skipping follow the privileges', async () => {
  const game = await PlayedGame.as('newcomer');
  const logic = BattleLogic.instance;
  knowSpeeds();
  // The last argument names the privilege that guards skipping in this fight; the row
  // `TRAVEL_SKIP`, granted further down, is what unlocks it.
  logic.doBattle(pushed(), null, TRAVEL_BATTAL_SKIP);
  await game.run(3);
  await game.tap(`${FIELD}.m_btnSkip`);
  await game.tap(`${FIELD}.m_btnSpeed`);
  await game.run(2);
  // Both refusals speak of unlocking, the skip button's first. The fight must still be going on at
  // the first speed level.
  expect(game.toasts).toEqual(['达到至尊2或购买特权可解锁', expect.stringContaining('解锁')]);
  expect([logic.isFightIng, logic.speedLevel]).toEqual([true, 1]);

  LevelPrivilegeLogic.instance.updateLevelPrivilege([THIRD_SPEED, TRAVEL_SKIP]);
  // With the third speed unlocked the button goes round: from 1 to 1.5, then 2, then back to 1.
  for (const speed of [1.5, 2, 1]) {
    await game.tap(`${FIELD}.m_btnSpeed`);
    expect(logic.speedMult).toBe(speed);
  }
  await game.tap(`${FIELD}.m_btnSkip`);
  expect(logic.isFightIng).toBe(false);
});

test('a new speed is pointed out once, and the fight goes on even if the pointer cannot be opened', async () => {
  const game = await PlayedGame.as('veteran');
  // The replacement does nothing, so no pointer opens and none reports back; the fight must reach
  // its result all the same.
  const pointer = vi.spyOn(muiUtil, 'showGuideView').mockImplementation(() => {});
  LevelPrivilegeLogic.instance.updateLevelPrivilege([THIRD_SPEED]);
  const logic = BattleLogic.instance;
  logic.doBattle(pushed({ fightInfo: showcaseFight(101) }));
  await game.shown(ModuleName.BattleWinModule);
  logic.doPlayBack();
  await game.until('the end of the replay', () => !logic.isFightIng);
  // The fight has been played twice by now, yet the list must hold exactly one call.
  expect(pointer.mock.calls).toMatchObject([[{ curPosId: 901, isTouchNext: true }]]);
  pointer.mockRestore();
});

test('on another device, a speed that the player fights at already is not pointed out', async () => {
  const game = await PlayedGame.as('veteran');
  const privileges = LevelPrivilegeLogic.instance;
  privileges.updateLevelPrivilege([THIRD_SPEED]);
  // `goOn` is called at once when there is nothing to point out, so a call to it means no.
  const isPointedOut = (): boolean => {
    const goOn = vi.fn();
    privileges.isUnlockBattalSpeed(game.find('MainSceneModule'), goOn);
    return !goOn.mock.calls.length;
  };
  mloginProto.settingOptReq(mcommonConst.PLAYER_SETTING_OPT.FIGHT_SPEED, 3);
  await game.run(0.5);
  // Kept before the setting changes, because the question is answered from the setting of the
  // moment.
  const atThird = isPointedOut();
  mloginProto.settingOptReq(mcommonConst.PLAYER_SETTING_OPT.FIGHT_SPEED, 2);
  await game.run(0.5);
  expect([atThird, isPointedOut()]).toEqual([false, true]);
});

/** The first random fight of one bout that ends so. */
function seedOf(won: boolean): number {
  let seed = 1;
  // Seeds divisible by 5 are passed over because this search wants a single bout; seed 5 serves
  // the table below as a fight of several. The loop ends when the wanted outcome turns up, trying
  // 1, 2, 3, 4, 6 and so on.
  while (seed % 5 === 0 || randomFight(seed).won !== won) seed++;
  return seed;
}

// A number in the last column is the seed itself, a boolean the outcome to search for. Seed 5
// reaches the shared screen by its number of bouts, seed 1 by the type of fight.
test.each([
  [FIGHT_TYPE.NORMAL, ModuleName.BattleMTResultModule, 5],
  [FIGHT_TYPE.SWORD_ATTACK, ModuleName.BattleMTResultModule, 1],
  [FIGHT_TYPE.NORMAL, ModuleName.BattleWinModule, true],
  [FIGHT_TYPE.NORMAL, ModuleName.BattleFailModule, false],
])('fight type %i, skipped during its start, ends on %s', async (fightType, screen, fight) => {
  const game = await PlayedGame.as('veteran');
  const logic = BattleLogic.instance;
  logic.doBattle(pushed({ fightType, fightInfo: receivedFight(typeof fight === 'number' ? fight : seedOf(fight)) }));
  await game.until('the fight', () => logic.isFightIng);
  logic.setSkip(true);
  await game.run(3);
  // The fight's screen stays beneath the result, and no start animation may be left over from the
  // skip.
  expect(game.screens.filter(name => /Battle|Animation/.test(name))).toEqual([ModuleName.BattleModule, screen]);
  // Skipping must still bring the label to the last round of the last bout.
  const rounds = logic.fightInfo!.processList.at(-1)!.roundList.length;
  expect(game.texts('BattleModule.m_lblRound')).toEqual([`第${rounds}回合`]);
});

test('the countdown starts the next fight', async () => {
  const game = await PlayedGame.as('veteran');
  const [nextFunc, battleEndFunc] = [vi.fn(), vi.fn()];
  const logic = BattleLogic.instance;
  logic.doBattle(pushed({ selAutoNext: true, nextFunc }), { battleEndFunc, battleResultFunc() {} });
  await game.until('the fight', () => logic.isFightIng);
  logic.setSkip(true);
  logic.oAutoNextModel!.startNextCountdown();
  // After 4.5 seconds one second is left and nothing has been called; one more second takes the
  // countdown past its end.
  await game.run(4.5);
  expect([logic.oAutoNextModel!.autoLeftSec, nextFunc.mock.calls.length]).toEqual([1, 0]);
  await game.run(1);
  expect(battleEndFunc.mock.calls).toEqual([[true]]);
  expect(nextFunc).toHaveBeenCalledOnce();
});

test('the countdown waits while something lies over the result; each fight has music, and what played before returns', async () => {
  const game = await PlayedGame.as('veteran');
  const { music } = AudioLogic.instance;
  const logic = BattleLogic.instance;
  const nextFunc = vi.fn();
  logic.doBattle(pushed({ selAutoNext: true, showAutoNext: true, nextFunc, missionId: 1 }), { battleEndFunc() {} });
  await game.until('the fight', () => logic.isFightIng);
  const inFight = AudioLogic.instance.music;
  expect(inFight).not.toBe(music);
  logic.setSkip(true);
  await game.shown(ModuleName.BattleWinModule);
  await game.open(ModuleName.BattleBuffInfoModule);
  // Longer than the countdown in the test above takes, so a countdown that did not wait would have
  // called `nextFunc`.
  await game.run(8);
  expect([nextFunc.mock.calls.length, AudioLogic.instance.music]).toEqual([0, '']);
  mmodule.hideModule(ModuleName.BattleBuffInfoModule);
  // With the cover gone the countdown could go on, so it is switched off before the replay.
  logic.oAutoNextModel!.setAutoNext(false);
  logic.doPlayBack();
  await game.run(1);
  expect(AudioLogic.instance.music).toBe(inFight);
  logic.exitBattle();
  // Checked without letting time pass: the earlier music must be back as soon as `exitBattle`
  // returns.
  expect(AudioLogic.instance.music).toBe(music);
});

test('a lost line ends the fight, and the next one plays', async () => {
  const game = await PlayedGame.as('veteran');
  showFight(showcaseFight(10401, false, 9));
  await game.run(4);
  await game.reconnect();
  expect(game.screens).not.toContain(ModuleName.BattleModule);
  showFight(showcaseFight(101));
  await game.shown(ModuleName.BattleWinModule);
});

test('a fight that arrives after the player has left is dropped, also when the next one is being prepared', async () => {
  const game = await PlayedGame.as('veteran');
  const logic = BattleLogic.instance;
  // No fight has been asked for at this point, so the data must not start one.
  logic.setFightInfo(showcaseFight(101));
  expect(logic.isFightIng).toBe(false);
  logic.doBattle({ fightType: FIGHT_TYPE.NORMAL, fightMode: FIGHT_MODE.EDITOR, missionId: 1 });
  await game.shown(ModuleName.BattleModule);
  // The battle screen is open now, but the fight has not been requested yet; an open screen alone
  // must not let the data in.
  logic.setFightInfo(showcaseFight(101));
  expect(logic.isFightIng).toBe(false);
  // The label of the button that starts the fight. The reply to this request is the one that must
  // be accepted.
  await game.tap('开战');
  await game.until('the fight that was asked for', () => logic.isFightIng);
});

test('the buff overview follows the fight and opens the details', async () => {
  const game = await PlayedGame.as('veteran');
  const logic = showFight(showcaseFight(101, false, 30));
  await game.run(3);
  await game.tap(`${FIELD}.m_btnBuff`);
  const row = 'BattleBuffInfoModule.m_attack.m_list.0';
  // The row has no buffs yet, so tapping it must not open the details.
  await game.tap(row);
  expect(game.screens).not.toContain(ModuleName.BattleBuffHeroInfoModule);
  // Both changes give one entry in the row, but the details list them apart. The expected texts
  // show how the numbers are read: 99 rounds as lasting to the end of the fight, 3 as three rounds
  // left, and the final 2 as two layers.
  logic.oTeamModel!.roleBuffChange('a1', '1', 1, 99, 2);
  logic.oTeamModel!.roleBuffChange('a1', '2', 1, 3, 1);
  expect(game.find<BattleCardsExt>(`${row}.m_list`).numChildren).toBe(1);
  await game.tap(row);
  expect(game.texts('BattleBuffHeroInfoModule.m_listBuff')).toEqual(
    expect.arrayContaining(['中毒 · 2层', '持续到战斗结束', '还剩3回合']),
  );
});

test.each([
  // type, compare, number, heroes of the first key, honest, met
  [1, 1, 2, 2, true, false],
  [1, 2, 2, 2, true, true],
  [1, 2, 2, 2, false, false],
  [2, 2, 2, 2, false, true],
  [1, 3, 2, 0, true, true],
  [1, 4, 1, 2, true, false],
  [1, 5, 0, 0, true, false],
  [3, 4, 2, 0, true, false],
])(
  'star target of type %i, comparison %i with %i, %i heroes, honest %s: %s',
  (type, Compare, num, count, honest, met) => {
    // Key 8 is part of the limit but has no group, so the cases also cover a missing one. Faction
    // and location get the same groups, which keeps the head count equal whichever the type looks
    // at.
    const groups = count ? { 7: Array.from({ length: count }) } : ({} as Record<number, unknown[]>);
    const limit = { TargetLimitType: type, TargetLimit: [7, 8], NumLimit: [num, num], Compare };
    expect(filterRoleListByLimit(limit, { faction: groups, location: groups }, honest)).toBe(met);
  },
);

test('a hero whose figure could not be loaded keeps the portrait on his card while he strikes', async () => {
  const game = await PlayedGame.as('veteran');
  const { read } = engine.assets;
  // Only the figures fail; other files still go through the real `read`, so the portraits can
  // load.
  engine.assets.read = (url, ...rest) =>
    url.includes('RoleAni/') ? Promise.reject(new Error('lost')) : read(url, ...rest);
  // Registered before the fight starts, so the real reader returns even if an expectation fails.
  onTestFinished(() => void (engine.assets.read = read));
  engine.assets.removeAll(); // what is loaded already needs no file
  showFight(showcaseFight(101, false, 30));
  await game.shown(ModuleName.BattleModule);
  const field = game.find<BattleCardsExt>(FIELD);
  // Gives the first place whose figure is visible in layer 4, or undefined, which keeps `until`
  // waiting for a blow.
  const striker = () => ([1, 2, 3, 4, 5, 6, 7] as const).find(n => field[`m_m_card${n}_4`].m_spineHero.visible);
  await game.until('a blow', striker, 90);
  expect(field[`m_m_card${striker()!}_2`].m_hasRole.selectedPage).toBe('yes');
  game.takeFaults();
});

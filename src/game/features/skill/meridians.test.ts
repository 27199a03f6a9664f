/*
 * Plays the meridian screens from taps through to the toasts, texts and server state that follow.
 * A test makes its own PlayedGame, whose callback prepares the player before any screen opens; the
 * taps then go through the client, and the checks read either the screen or the player. Tests
 * about slow answers set server.trouble.late only once the screen they need is open, so that
 * opening it is not held up too. Only the test of the order of acupoints needs no game, as it
 * calls nextAcupoint directly.
 */
import { expect, test } from 'vitest';
import { playerSide } from '#server/base/fights/sides';
import { findHero } from '#server/base/heroes';
import { tables } from '#server/core/Tables';
import { openAcupoints } from '#server/features/meridians';
import { mmodule } from '#src/framework';
import { PacketID } from '#src/game/net/PacketID';
import { ITEM_ID } from '#src/game/config/ItemId';
import { KnightMeridiansLogic } from '#src/game/features/skill/KnightMeridiansLogic';
import { nextAcupoint } from '#src/game/features/skill/MeridiansConst';
import { muser } from '#src/game/player/UserData';
import { PlayedGame } from '#test/playedGame';

const [ZHAN, BELL] = [1021304, 1020101];
const MAIN = 'MeridiansMainModule';

const hero = (roleId: number = ZHAN) => muser.myData.getRoleInfoByRoleId(roleId)!;
const qi = (game: PlayedGame) => Number(game.texts(`${MAIN}.m_lblCurMaxvp`)[0]);

/**
 * Without a roleId the default of hero applies, so ZHAN's screen opens.
 */
async function openMeridians(game: PlayedGame, roleId?: number): Promise<void> {
  await game.open('KnightDetailModule', { roleUId: hero(roleId).roleUId, noArrow: true, showPage: 'skill' });
  await game.tap('经脉');
}

test.each([
  ['forwards', 1, [1, 2, 3, 4, 5, -1]],
  ['backwards', 2, [4, 3, 2, 1, 5, -1]],
  ['without a direction', 0, [-1, -1, -1, -1, -1, -1]],
])('the order of acupoints %s', (_, status, order) => {
  // The index in the row stands for the number of acupoints already open, so six entries cover 0
  // to 5. Backwards, 0 open gives 4 and 4 open gives 5: the last acupoint stays last in both
  // directions. With all 5 open the result is -1.
  expect(order.map((_, activated) => nextAcupoint([1, 2, 3, 4, 5], status, activated))).toEqual(order);
});

test('a practice ends while the player is away, and its qi opens a meridian', async () => {
  const game = await PlayedGame.as(
    'veteran',
    player => void player.give([{ itemId: ITEM_ID.MERIDIANS_PELLET, num: 5 }]),
  );
  await openMeridians(game);
  await game.tap('选择炼法');
  await game.tap('MeridiansBranchSelectModule.m_btnReverse', 0);
  await game.tap('MeridiansBranchSelectModule.m_btnOrder');
  expect(game.timesSent(PacketID.WS_MSG_MERIDIANS_SET_DIR)).toBe(1);
  await game.tap('冲穴');
  expect(game.toasts).toContain('真气不足');
  await game.tap('行功');
  // Qi comes at 720 an hour, or one in 5 seconds, so 11 seconds show 2.
  await game.run(11);
  expect(game.texts(`${MAIN}.m_lblPracticePro`)).toEqual(['2']);

  // Nine hours pass, yet the gain is 5760, which is 8 hours at 720: the practice stops by itself
  // and its clock stands at zero.
  await game.skip(9 * 3600);
  await game.reconnect();
  await openMeridians(game);
  expect(game.texts(MAIN)).toEqual(expect.arrayContaining(['00:00:00', '5760']));
  await game.tap('收功');
  expect(game.toasts).toContain('真气+5760');
  await game.tap('丹药');
  await game.tap('AcupointMedicineModule.m_listItem.0');
  // The pellet adds 50 to the 5760 just collected.
  expect(qi(game)).toBe(5810);
  mmodule.hideModule('AcupointMedicineModule');

  // The number is taken before the first acupoint opens, to compare with the hero's attack
  // afterwards.
  const { attack } = hero();
  for (let i = 0; i < 8; i++) await game.tap('冲穴');
  expect(game.texts(`${MAIN}.m_lblCostMaxvp`)).toEqual(['800\n通络丸×1']);
  await game.tap(`${MAIN}.m_btnAcupointSurmount`, 1);
  expect(game.texts('AcupointSurmountRetModule')).toEqual(
    expect.arrayContaining(['手太阴经', '足厥阴经', '攻击加成1%，速度+1\n习得点穴“按一下”']),
  );
  await game.tap('AcupointSurmountRetModule');
  expect(game.texts(MAIN)).toEqual(expect.arrayContaining(['足厥阴经', '选择炼法']));
  // The whole meridian costs 3900 qi, the 800 of its last step included.
  expect(qi(game)).toBe(5810 - 3900);
  expect(hero().attack).toBeGreaterThan(attack);
  const side = playerSide(game.player, [[{ pos: 1, hero: findHero(game.player, ZHAN)! }]]);
  expect(side.teams[0]![0]!.techniques).toEqual([1]);
});

test.each([
  ['the last meridian of a set tells its bonus too', 3, 0, '诸脉皆通'],
  ['a meridian is celebrated, though its screen has closed before the answer', 1, 2.5, '足厥阴经'],
  ["a meridian is celebrated, though another hero's are open when the answer comes", 1, 2.5, '足厥阴经', BELL],
  ['the last meridian is celebrated, though its screen was opened again before the answer', 3, 2.5, '诸脉皆通', ZHAN],
] as const)('%s', async (_, count, late, next, then?: number) => {
  const game = await PlayedGame.as('veteran', player => {
    const zhan = findHero(player, ZHAN)!;
    const body = openAcupoints(player, zhan, 1);
    // True when the newest meridian is number count and lacks one acupoint, so that the next tap
    // in the test finishes it.
    const isAlmostOpen = () => {
      const { meridiansId, activeAcupoints } = body.meridians.at(-1)!;
      const ring = tables.row('meridian_main', 'MeridianID', meridiansId).MeridianAcupoint;
      return body.meridians.length === count && activeAcupoints.length === ring.length - 1;
    };
    // Acupoints are opened singly, as a larger step could jump over the state that ends the loop.
    while (!isAlmostOpen()) openAcupoints(player, zhan, 1);
    body.qi = 9999;
    player.give([{ itemId: ITEM_ID.MERIDIANS_PELLET, num: 5 }]);
  });
  await openMeridians(game);
  game.server.trouble.late = late;
  // Waits 0.3 seconds, far less than the 2.5 of a late answer, so the screen closes while the
  // request is still out.
  await game.tap(`${MAIN}.m_btnAcupointSurmount`, 0.3);
  if (late) await game.dismiss(MAIN);
  if (then) await openMeridians(game, then);
  await game.shown('AcupointSurmountRetModule');
  expect(game.texts('AcupointSurmountRetModule')).toEqual(
    expect.arrayContaining([next, expect.stringContaining('习得点穴')]),
  );
});

test('gathered qi is told on a slow line, though the screen has closed before the answers', async () => {
  const game = await PlayedGame.as('veteran');
  await openMeridians(game);
  await game.tap('行功');
  await game.skip(3600);
  await game.tap('丹药');
  // Set after the hour has passed and the pellets are open, so only the two answers under test
  // come late.
  game.server.trouble.late = 2.5;
  await game.tap('AcupointMedicineModule.m_listItem.0', 0);
  mmodule.hideModule('AcupointMedicineModule');
  await game.tap('收功', 0.2);
  await game.dismiss(MAIN);
  await game.run(4);
  expect(game.toasts).toEqual(expect.arrayContaining(['真气+50', '真气+720']));
});

test.each([0, 3.5])(
  'a rebuild switches the direction once, however often it is tapped on a line %s s late',
  async late => {
    const game = await PlayedGame.as('veteran', player => void openAcupoints(player, findHero(player, ZHAN)!, 9));
    const ingots = game.player.count(ITEM_ID.INGOT);
    await openMeridians(game);
    await game.tap(`${MAIN}.m_btnMeridiansPre`);
    await game.tap(`${MAIN}.m_btnMeridiansReverse`);
    game.server.trouble.late = late;
    await game.tap('MeridiansReBuildCfmModule.m_btnYes', 0);
    // The pauses add up to 3.2 seconds, so these taps fall before the answer that is 3.5 seconds
    // late.
    if (late) for (const pause of [0.5, 2.7]) await game.tap('MeridiansReBuildCfmModule.m_btnYes', pause);
    await game.shown('MeridiansReBuildRetModule');
    expect(KnightMeridiansLogic.instance.getMeridiansInfo(hero().roleUId, 1).status).toBe(4);
    // A second switch that was paid for would take 100.
    expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots - 50);
  },
);

/*
 * Plays the sword matches through the real screens against a test server and checks what the
 * player sees as well as what the server holds. Each test starts its own game as the `veteran`
 * player, and some first change that player's coins, heroes or teams in the setup callback. From
 * there they tap through the main screen, the opponent screen and the battle editor, or skip to
 * another phase of the season. Since time only moves forward within a game, the steps of a test
 * depend on their order.
 */
import { expect, test } from 'vitest';
import { heroesOf, setStage } from '#server/base/heroes';
import { saveTeams, teamsOf } from '#server/base/lineups';
import { setAmount } from '#server/base/wallet';
import { stageFight } from '#server/features/sword/matches';
import { entrant, groupById } from '#server/features/sword/season';
import { PlayedGame } from '#test/playedGame';
import { mlang, mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mknightProto } from '#src/game/features/knight/KnightProto';
import { PacketID } from '#src/game/net/PacketID';
import type { BattleADRecordItemGui } from '#src/gen/gui/Lobby';
import type { UiButton, UiList } from '#src/uikit';
import { SwordLogic } from '#src/game/features/sword/SwordLogic';
import { mswordUtil } from '#src/game/features/sword/SwordUtil';
import { close, findOpponent, leaveResult, lineup, page, skipTo, top } from '#test/swordSeason';

const [MAIN, VS, RECORDS, RESULT] = [
  'SwordMainModule',
  'SwordPreVSModule',
  'SwordADRecordModule',
  'BattleMTResultModule',
];
const { SWORD_ATTACK, SWORD_DEFEND } = FORMATION_FID;
const COIN = ITEM_ID.SWORD_COIN;

test('without a coin the match offers one; from the third fight on only the result shows', async () => {
  const game = await PlayedGame.as('veteran', player => {
    setAmount(player, COIN, 0);
    // With three fights behind him the player is expected to find the skip box ticked.
    // `checkShouldSetBattleSkip` ticks it when the count equals the configured minimum, and below
    // that clears it.
    entrant.of(player).battleCount = 3;
  });
  const ingots = game.player.count(ITEM_ID.INGOT);
  await game.open(MAIN);
  await game.tap(`${page()}.m_btnStartMatch`);
  await game.tap('购买');
  // Exactly one coin is bought, for 30 ingots.
  expect([game.player.count(COIN), ingots - game.player.count(ITEM_ID.INGOT)]).toEqual([1, 30]);
  await close(game, 'PropModule');
  await findOpponent(game);
  expect(game.find<UiButton>(`${VS}.m_checkBox`).selected).toBe(true);
  await game.tap(`${VS}.m_btnStartFight`);
  await game.shown(RESULT);
  // `BattleModule` must not even have been asked for: the fight is skipped, not shown and closed.
  expect(game.wanted).not.toContain('BattleModule');
  await leaveResult(game);
  expect(top(game)).toBe(MAIN);

  // Also from the battle editor, which then closes.
  setAmount(game.player, COIN, 1);
  await game.run(1);
  await findOpponent(game);
  await game.tap(`${VS}.m_btnChangeFid`);
  // Two taps lead from the first of the three teams to the last, where the fight is started.
  for (let i = 0; i < 2; i++) await game.tap('BattleModule.m_btnNextTeam');
  await game.tap('BattleModule.m_btnStartFight');
  await leaveResult(game);
  expect([top(game), game.screens.includes('BattleModule')]).toEqual([MAIN, false]);
});

test("the editor keeps to the group: its stage, five to a team, and the copies' power", async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  await game.tap(`${page()}.m_btnDefence`);
  // Adds up the power of the copies, not of the player's own heroes, because the copies are the
  // ones that fight.
  const power = lineup(game, SWORD_DEFEND)[0]!.reduce(
    (sum, id) => sum + SwordLogic.instance.getRoleInfoByRoleId(id)!.fight,
    0,
  );
  expect(game.texts('SwordFSRoleModule.m_fightPower')).toContain(mstring.numFormat(power));
  const heads = game.find<UiList>('SwordFSRoleModule.m_compHead.m_listHead');
  expect(heads.numItems).toBe(heroesOf(game.player).filter(hero => hero.breakLv >= 50).length);
  // Three teams of five use 15 heroes, so index 15 is the sixteenth head. Tapping it must be
  // turned down with the message that the team is full.
  await game.tap('SwordFSRoleModule.m_compHead.m_listHead.15');
  expect(game.toasts).toContain(mlang.text('BATTLE').QUEUE_FULL);
});

test.each([
  ['SwordFSRoleModule', [`${page()}.m_btnDefence`]],
  ['BattleModule.m_center', [`${page()}.m_btnStartMatch`, `${VS}.m_btnChangeFid`]],
])('one tap in %s lines up the strongest copies, at their levels', async (field, way) => {
  const game = await PlayedGame.as('veteran', player => {
    // Both line-ups start empty, so the cards found later can only come from the one tap.
    for (const fid of [SWORD_ATTACK, SWORD_DEFEND]) saveTeams(player, fid, [[], [], []], 3);
  });
  await game.open(MAIN);
  // The defence editor is one tap away, the attack editor two, through the opponent screen. The
  // last target is the caption of the button that fills the team.
  for (const target of [...way, '一键上阵']) await game.tap(target, 1);
  const best = heroesOf(game.player)
    .map(({ roleId }) => SwordLogic.instance.getRoleInfoByRoleId(roleId)!)
    .sort((a, b) => b.fight - a.fight)
    .slice(0, 5);
  const levels = [1, 2, 3, 4, 5].map(place => game.find(`${field}.m_m_card${place}_3.m_lblLevel`).text);
  // Both lists are sorted as text, since the places in a team need not follow power. Only the set
  // of levels is compared.
  expect(levels.sort()).toEqual(best.map(({ lv }) => `${lv}级`).sort());
});

test('a hero who is reset below the stage of a group leaves its line-up, and the sign-up shows the empty place', async () => {
  const game = await PlayedGame.as('veteran', player => {
    const teams = teamsOf(player, SWORD_ATTACK, 3, 3);
    const hero = heroesOf(player).find(({ breakLv }) => breakLv === 40)!;
    // Raises a hero of stage 40 to 50 and puts him first in the first team, so that the later
    // reset takes away a stage which the line-up needs.
    setStage(hero, 50);
    teams[0]![0]!.hero = hero;
    saveTeams(player, SWORD_ATTACK, teams, 3);
  });
  // The order matters: first past the end of the matches, then on to an opening time, when the
  // sign-up can be tapped.
  await skipTo(game, 'scoreMatchEndTime');
  await skipTo(game, 'actOpenTime');
  const { roleUId } = teamsOf(game.player, SWORD_ATTACK, 3, 3)[0]![0]!.hero;
  mknightProto.knightResetReq(roleUId, mknightConst.KNIGHT_RESET_TYPE.STAGE);
  await game.run(1);
  // Only the first team loses its hero, and nobody moves up to fill the gap.
  expect(lineup(game, SWORD_ATTACK).map(team => team.length)).toEqual([4, 5, 5]);
  await game.open(MAIN);
  await game.tap(`${page()}.m_listTeam.0.m_btnSign`);
  expect(game.texts('SwordSignModule.m_roleGroupList.0')).toHaveLength(4);
  await game.tap('SwordSignModule.m_btnSign');
  expect(game.toasts.at(-1)).toBe(mlang.text('SWORD').SIGN.TEAM_NOT_FULL);
});

test('teams saved in the editor outlast a refused fight', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  await findOpponent(game);
  await game.tap(`${VS}.m_btnChangeFid`);
  // Takes one hero out of the line-up, which leaves 14 of the 15.
  await game.tap('BattleModule.m_compHead.m_listHead.0');
  // Without a coin the fight that follows is refused, after the teams have been edited.
  setAmount(game.player, COIN, 0);
  for (let i = 0; i < 2; i++) await game.tap('BattleModule.m_btnNextTeam');
  await game.tap('BattleModule.m_btnStartFight');
  await game.tap('AlertModule.m_btnYes'); // a team is short
  const edited = lineup(game, SWORD_ATTACK);
  expect(edited.flat()).toHaveLength(14);
  setAmount(game.player, COIN, 1);
  await game.tap(`${VS}.m_btnStartFight`);
  await game.until('the fight', () => BattleLogic.instance.isFightIng);
  // The second start comes from the opponent screen and must fight with the edited teams, not fill
  // or restore them.
  expect(lineup(game, SWORD_ATTACK)).toEqual(edited);
});

test('a search without an answer ends, and a fight refused in the editor leaves a way out', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  // The server swallows the match request, so the search has to end by itself within the time run
  // below.
  game.server.trouble.silent.add(PacketID.WS_MSG_SWORD_FIGHT_MATCH);
  await game.tap(`${page()}.m_btnStartMatch`);
  await game.run(11);
  expect(top(game)).toBe(MAIN);

  // Only a new line lets the client ask again.
  game.server.trouble.silent.clear();
  await game.reconnect();
  await game.open(MAIN);
  await findOpponent(game);
  await game.tap(`${VS}.m_btnChangeFid`);
  // The matches close after the opponent was found, so the refusal meets a player who is already
  // in the editor.
  await skipTo(game, 'scoreMatchCloseTime');
  // Read before the attempt, to show that a refused fight costs nothing.
  const coins = game.player.count(COIN);
  for (let i = 0; i < 2; i++) await game.tap('BattleModule.m_btnNextTeam');
  await game.tap('BattleModule.m_btnStartFight');
  // The nights of the peak contest have left their popups.
  for (let i = 0; i < 4 && top(game) !== VS; i++) await close(game, top(game)!);
  await game.tap(`${VS}.m_btnLeave`);
  expect([game.screens.includes(VS), game.player.count(COIN)]).toEqual([false, coins]);
});

test('a lost defence can be avenged only while the matches are on', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // An empty defence makes the staged attack a sure loss, which is what gives the player
    // something to avenge.
    saveTeams(player, SWORD_DEFEND, [[], [], []], 3);
    stageFight(player.game.bots[0]!, player, groupById(3)!);
  });
  // Opens the window anew for each check, because a row's revenge button is set when the row is
  // drawn.
  const offersRevenge = async () => {
    await game.open(RECORDS);
    return game.find<BattleADRecordItemGui>(`${RECORDS}.m_list.0`).m_ctrlRevenge.selectedPage;
  };
  expect(await offersRevenge()).toBe('yes');
  await close(game, RECORDS);
  saveTeams(game.player, SWORD_DEFEND, [[], [], []], 3);
  await skipTo(game, 'scoreMatchCloseTime');
  expect(await offersRevenge()).toBe('no');
});

test("the day's revenges are free again at the reset", async () => {
  const game = await PlayedGame.as('veteran');
  // Five has to reach the daily limit from the config, or the first check would fail.
  SwordLogic.instance.setRevengeCount(5);
  expect(mswordUtil.checkHasRevengeCount()).toBe(false);
  // A full day passes exactly one daily reset, whatever the hour at which the game starts.
  await game.skip(24 * 3600);
  expect(mswordUtil.checkHasRevengeCount()).toBe(true);
});

/*
 * Plays the battle editor through a whole game with a server behind it: taps place heroes, Start
 * saves the line-up, and the fight that comes back is compared with the cards. The helpers open
 * the editor, empty it and sit through a fight with its replay. Most checks read the cards, the
 * toasts or the fight's process list, so they cover the path from a tap to the server and back.
 * The server's trouble settings delay, refuse or swallow answers to test the lock between Start
 * and the fight.
 */
import { expect, test, vi } from 'vitest';
import { challenge } from '#server/base/fights/fight';
import { missionSide, playerSide } from '#server/base/fights/sides';
import { heroPower, refreshHero } from '#server/base/heroes';
import { teamsOf } from '#server/base/lineups';
import { stars } from '#server/features/wuji';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { KnightFormationLogic } from '#src/game/features/knight/KnightFormationLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { PlayedGame } from '#test/playedGame';
import { finger, middleOf, tapAt } from '#test/touch';
import { type BattleCallbackData, type BattlePrepareData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { MissionCfg } from '#src/game/features/battle/MissionCfg';
import type { BattleModule } from '../BattleModule';

const { FIGHT_TYPE, FIGHT_MODE } = mbattleConst;
const SAVE = PacketID.WS_MSG_FACTION_INFO_UPDATE;
const MISSION_WITH_ASSISTANT = 100102;
const START = 'BattleModule.m_btnStartFight';
/**
 * Counts from 0 over the whole list, so with one assistant index 0 is the assistant and index 1
 * the first own hero.
 */
const head = (index: number) => `BattleModule.m_compHead.m_listHead.${index}`;
/**
 * The enemy has three teams but lists just 0 and 1, so in a fight type that allows hiding, team 2
 * is shown as unknown.
 */
const threeTeams = () => ({
  teamIdxList: [0, 1],
  teams: [1, 1, 1].map(id => MissionCfg.getMissionFormation(id)!.teams[0]!),
});

/**
 * The given data is spread last and so overrides the defaults, which are an ordinary fight in
 * mission 1.
 */
async function edit(game: PlayedGame, data: Partial<BattlePrepareData> = {}, callbacks: BattleCallbackData = {}) {
  BattleLogic.instance.doBattle(
    { fightType: FIGHT_TYPE.NORMAL, fightMode: FIGHT_MODE.EDITOR, missionId: 1, ...data },
    callbacks,
  );
  await game.shown(ModuleName.BattleModule);
  await game.run(1);
  const editor = (mmodule.getManager().getModule(ModuleName.BattleModule) as BattleModule).binder!.oEditorModel!;
  // A function, because the cards change with every tap. It gives one entry per place in order,
  // undefined where the place is empty.
  return { editor, cards: () => editor.getMCard().map(card => card.roleInfo?.roleUId) };
}

/** Start takes one tap a second. */
const start = (game: PlayedGame) => game.tap(START, 1.1);

/**
 * Removing everyone asks first, so the second tap answers the alert.
 */
async function clear(game: PlayedGame): Promise<void> {
  await game.tap('全部下阵');
  await game.tap('AlertModule.m_btnYes');
}

/** Result, statistics, replay, result again, and out. */
async function watchTwice(game: PlayedGame, result: string, recordButton: string): Promise<void> {
  // The first pass is the real fight and the second its replay, which the statistics screen
  // starts. The second pass stops at the result.
  for (const isReplay of [false, true]) {
    await game.until('the fight', () => BattleLogic.instance.isFightIng);
    await game.run(2);
    BattleLogic.instance.setSkip(true);
    await game.shown(result);
    await game.run(1);
    if (isReplay) break;
    await game.tap(`${result}.${recordButton}`);
    await game.tap('播放');
  }
  tapAt({ x: 720, y: 1300 });
  await game.run(1);
}

test('one team: edit, save, fight, result, statistics, replay and back', async () => {
  const game = await PlayedGame.as('veteran');
  const battleEndFunc = vi.fn();
  const { cards } = await edit(game, {}, { battleEndFunc });
  await clear(game);
  await start(game);
  expect(game.toasts.at(-1)).toContain('至少');
  // Tapped in reverse order, so the places follow the taps and not the order of the list.
  for (const index of [1, 0]) await game.tap(head(index));
  const placed = cards().slice(0, 2);
  await start(game);
  // Two heroes are enough to start, but free places with more heroes in the list raise an alert
  // first. Nothing may be saved before it is answered.
  expect(game.sent).not.toContain(SAVE);
  await game.tap('AlertModule.m_btnYes');
  expect(BattleLogic.instance.fightInfo!.processList[0]!.rolesA.map(role => role.roleUId)).toEqual(placed);
  await watchTwice(game, ModuleName.BattleWinModule, 'm_win.m_btnRecord');
  // One call for two viewings: the replay must not report the end of the fight again.
  expect(battleEndFunc.mock.calls).toEqual([[true, false]]);
  expect(game.screens.filter(name => name.startsWith('Battle'))).toEqual([]);
});

test('three teams: each needs heroes, a secret one stays unknown, and they fight in the order chosen', async () => {
  const game = await PlayedGame.as('veteran');
  const { player } = game;
  const type = FIGHT_TYPE.ARENA_DEFEND;
  // Builds the fight from the teams stored on the server, so the bouts later show what was really
  // saved and not just what the cards displayed.
  const battleReqFunc = () => {
    const foe = { ...missionSide(1), teams: [1, 1, 1].map(id => missionSide(id).teams[0]!) };
    const own = playerSide(player, teamsOf(player, FORMATION_FID.ARENA_DEFEND, 0, 3));
    player.push(PacketID.WS_MSG_FIGHT_INFO, challenge(player, own, foe, { type }).info);
  };
  const battleEndFunc = vi.fn();
  const { editor, cards } = await edit(
    game,
    { fightType: type, enemyTeams: threeTeams() },
    { battleReqFunc, battleEndFunc },
  );
  const isSecret = () => editor.getSideCards().ENEMY.every(({ card }) => card.layer1.m_hasRole.selectedPage === 'who');
  // Goes straight to the second team and leaves the first without heroes, which is what the Start
  // below must complain about.
  await game.tap('下一队');
  await game.tap('一键上阵');
  const second = cards();
  expect(isSecret()).toBe(false);
  await game.tap('下一队');
  await game.tap('一键上阵');
  const third = cards();
  expect(isSecret()).toBe(true);
  await start(game);
  await game.until('the toast of the empty team', () => game.toasts.some(toast => toast.includes('空着')));

  await game.tap('BattleModule.m_team.m_list.0');
  await game.tap('一键上阵');
  const first = cards();
  // The teams are items 0 to 2, and item 3 opens the screen for their order.
  await game.tap('BattleModule.m_team.m_list.3');
  await game.drag('BattleMFOrderModule.m_listFormation.0', 'BattleMFOrderModule.m_listFormation.1');
  await game.tap('BattleMFOrderModule.m_btnSure');
  // After the swap the old second team is the first one, and its heroes are on the cards.
  // Confirming the order must not start a fight.
  expect([cards(), BattleLogic.instance.isFightIng]).toEqual([second, false]);
  // Another team than the first is selected before Start, to show that the selection does not
  // affect the order of the bouts.
  await game.tap('BattleModule.m_team.m_list.2');
  await start(game);
  const bouts = BattleLogic.instance.fightInfo!.processList;
  expect(bouts.map(bout => bout.rolesA.map(role => role.roleUId))).toEqual([second, first, third]);
  await watchTwice(game, ModuleName.BattleMTResultModule, 'm_btnRecord');
  expect(battleEndFunc.mock.calls).toEqual([[true, false]]);
});

test('the top bar tells the power of the teams that meet, whichever was edited last', async () => {
  const game = await PlayedGame.as('veteran');
  const battleReqFunc = () => {
    const { player } = game;
    const foe = { ...missionSide(1), teams: [1, 1, 1].map(id => missionSide(id).teams[0]!) };
    const own = playerSide(player, teamsOf(player, FORMATION_FID.ARENA_DEFEND, 0, 3));
    player.push(PacketID.WS_MSG_FIGHT_INFO, challenge(player, own, foe, { type: FIGHT_TYPE.ARENA_DEFEND }).info);
  };
  await edit(game, { fightType: FIGHT_TYPE.ARENA_DEFEND, enemyTeams: threeTeams() }, { battleReqFunc });
  // Both powers are read as a pair, own side first, so a bout that mixes teams of different
  // numbers would show up.
  const powers = () =>
    ['m_battlePowerSelf', 'm_battlePowerArmy'].map(side => game.texts(`BattleModule.m_battleTop.${side}`).at(-1));
  const edited: unknown[] = [];
  for (const team of [0, 1, 2]) {
    await game.tap(`BattleModule.m_team.m_list.${team}`);
    await game.tap('一键上阵');
    edited.push(powers());
  }
  // The three pairs must differ, or the comparison at the end could pass with the wrong team's
  // power on the bar.
  expect(new Set(edited.map(String)).size).toBe(3);
  await start(game);
  const fought: unknown[] = [];
  for (const bout of [0, 1, 2]) {
    await game.until(`bout ${bout + 1}`, () => BattleLogic.instance.curTeamIdx === bout);
    await game.run(1);
    fought.push(powers());
    // Just the first bout has the guide's pointer to close.
    if (bout) continue;
    await game.shown(ModuleName.GuideMainModule); // the pointer at the speed, which any tap closes
    await game.run(1);
    tapAt({ x: 375, y: 300 });
  }
  expect(fought).toEqual(edited);
});

test('on a slow line the sign that something is under way comes with the start, not with the fight', async () => {
  const game = await PlayedGame.as('veteran');
  await edit(game);
  game.server.trouble.late = 2.5;
  await start(game);
  await game.run(0.5);
  // The tap takes 1.1 seconds and the run 0.5, so 1.6 have passed and the answer, 2.5 late, is
  // still out.
  expect(game.isWaiting).toBe(true);
});

// The last number is how long to wait before editing is possible again: a refusal unlocks at once,
// while silence unlocks after the 5 seconds allowed for the save.
test.each([
  ['refused', (game: PlayedGame) => game.server.trouble.refused.set(SAVE, '不行'), 0],
  ['unanswered', (game: PlayedGame) => game.server.trouble.silent.add(SAVE), 5],
])('after a save that is %s the line-up can be changed and sent again', async (_, trouble, seconds) => {
  const game = await PlayedGame.as('veteran');
  const battleReqFunc = vi.fn();
  const { cards } = await edit(game, {}, { battleReqFunc });
  trouble(game);
  await start(game);
  await game.run(seconds);
  game.server.trouble.refused.clear();
  game.server.trouble.silent.clear();
  // The line-up starts full with 7. The first tap on the head takes that hero off and leaves 6,
  // the second puts the hero back.
  for (const count of [6, 7]) {
    await game.tap(head(1), 0);
    expect(cards().filter(Boolean)).toHaveLength(count);
    await game.run(0.5);
  }
  // The second tap comes while the mode's answer is still out.
  await start(game);
  await start(game);
  // Counts over all three starts: the failed save must not reach the mode, and the last tap is
  // ignored because the mock sends no fight and the editor is still waiting.
  expect(battleReqFunc).toHaveBeenCalledOnce();
});

test('on a slow line nothing is unlocked, and nobody leaves, while the fight is being asked for', async () => {
  const game = await PlayedGame.as('veteran');
  await edit(game);
  const back = (mmodule.getManager().getModule(ModuleName.BattleModule) as BattleModule).btnBack!;
  expect(back.visible).toBe(true);
  game.server.trouble.late = 2.8;
  // Its refusal is about something else.
  GameProxy.sendMessage(PacketID.WS_MSG_STOP_PAY, { ShopID: -1, num: 1 });
  // The save is answered after 2.8 seconds and the fight after about 5.6. At 5.3 the save's limit
  // of 5 has passed, so the editor stays locked only because the saved line-up restarted the wait
  // with 10 seconds. The refused message was sent before Start, so it is not among the requests
  // whose refusal unlocks.
  await game.tap(START, 5.3);
  expect([back.visible, game.find('BattleModule.m_compHead').touchable, BattleLogic.instance.isFightIng]).toEqual([
    false,
    false,
    false,
  ]);
  await game.until('the fight', () => BattleLogic.instance.isFightIng);
});

test('an assistant heads the list, must be placed, fights where it was put and is not stored', async () => {
  const game = await PlayedGame.as('newcomer');
  const { cards } = await edit(game, { fightType: FIGHT_TYPE.NORMAL, missionId: MISSION_WITH_ASSISTANT });
  expect(game.texts(head(0))).toContain('助战');
  await game.hold(head(0));
  // A long press on an assistant opens nothing, so the battle is still the top screen.
  expect(game.screens.at(-1)).toBe(ModuleName.BattleModule);
  await game.tap(head(1));
  await start(game);
  await game.until('the reason, after the toast before', () => game.toasts.at(-1)!.includes('助战'), 2);
  // Its slot is 2, but the first free place is now the first.
  await game.tap(head(1));
  // The tap before took the own hero off, so the assistant gets the first place and the hero, put
  // back next, the second.
  await game.tap(head(0));
  await game.tap(head(1));
  const own = cards()[1];
  await start(game);
  const { rolesA } = BattleLogic.instance.fightInfo!.processList[0]!;
  const [assistant] = MissionCfg.getAssistantCfg(MISSION_WITH_ASSISTANT);
  // Sorted by place because the fight's order is not relied on. Places count from 1, so cards()[1]
  // is pos 2.
  expect(rolesA.sort((a, b) => a.pos - b.pos)).toMatchObject([
    { pos: 1, roleId: assistant!.roleId },
    { pos: 2, roleUId: own },
  ]);
  BattleLogic.instance.exitBattle();
  await game.arrive();
  // Opened afresh, the editor fills from the stored line-up, which must hold the own hero without
  // the assistant.
  expect((await edit(game, { missionId: MISSION_WITH_ASSISTANT })).cards().filter(Boolean)).toEqual([own]);
});

test('a preset closes its gaps, a second tap empties the cards, and any change ends its use', async () => {
  const game = await PlayedGame.as('veteran');
  const { editor, cards } = await edit(game);
  const row = 'BattleModule.m_listFormation.1';
  // The first empty card, counted from 0, and whether the row is marked as in use.
  const state = () => [cards().findIndex(id => !id), game.texts(row).includes('上阵中')];
  await game.tap('BattleModule.m_btnFormation');
  await game.tap(row);
  // Five heroes lie on cards 0 to 4 without a gap, so the first empty one is 5.
  expect(state()).toEqual([5, true]);
  await game.tap(row);
  expect(state()).toEqual([0, false]);
  await game.tap(row);
  // Tapping the fifth card removes its hero, which frees index 4 and ends the preset's use.
  await game.tap(editor.getMCard()[4]!.card.m_iconTouch);
  expect(state()).toEqual([4, false]);
});

// The number is how many of the preset's heroes may come. With 0 the preset is turned down before
// the cards are emptied, so they stay as they were and a toast tells why.
test.each([
  ['the factions that a tower admits', 2, (factions: number[]) => ({ limitFaction: factions.slice(0, 2) })],
  ['the heroes that may take part', 1, (_: number[], heroes: number[]) => ({ limitRoles: heroes.slice(1, 2) })],
  ['the number of places', 3, () => ({ maxRole: 3 })],
  ['a list that holds none of its heroes', 0, () => ({ limitRoles: [1] })],
])('a preset keeps to %s', async (_, count, limits) => {
  const game = await PlayedGame.as('veteran');
  // Row 1 of the list is preset 2, so the limits are made from the heroes of the very preset that
  // is tapped.
  const heroes = KnightFormationLogic.instance
    .getBattleFormationByFid(2)!
    .posMap.map(({ roleUId }) => muser.myData.getRoleInfoByRoleUId(roleUId)!.roleId);
  const { cards } = await edit(
    game,
    limits(
      heroes.map(id => RoleCfg.getRoleCfg(id)!.FactionID),
      heroes,
    ),
  );
  const before = cards();
  await game.tap('BattleModule.m_btnFormation');
  await game.tap('BattleModule.m_listFormation.1');
  if (count) expect(cards().filter(Boolean)).toHaveLength(count);
  else expect([cards(), game.toasts.at(-1)]).toEqual([before, '不可上阵!']);
});

test.each([
  'BattleModule.m_battleTop.m_battlePowerSelf',
  'FormationFSRoleModule.m_fightPower',
  'KnightFSRoleModule.m_fightPower',
])('%s follows a hero who grows meanwhile', async label => {
  const game = await PlayedGame.as('veteran');
  if (label.startsWith('Battle')) await edit(game);
  else if (label.startsWith('Formation'))
    await game.open(ModuleName.FormationFSRoleModule, { fid: FORMATION_FID.ARENA_DEFEND });
  else {
    await game.open(ModuleName.KnightFSRoleModule, { fid: 1 });
    await game.tap('一键上阵');
  }
  // The check needs this hero in the line-up of whichever screen is open, since the label has to
  // move by this hero's gain.
  const hero = teamsOf(game.player, FORMATION_FID.ARENA_DEFEND)[0]![0]!.hero;
  const [before, power] = [game.numberOn(label), heroPower(game.player, hero)];
  hero.level += 3;
  refreshHero(game.player, hero);
  await game.run(0.5);
  // Compares the growth and not the totals, so the other heroes' power does not matter.
  expect(game.numberOn(label) - before).toBe(heroPower(game.player, hero) - power);
});

test('one tap fills a star challenge with the heroes that its targets ask for', async () => {
  // Clears the targets met on level 102, so that they are all still open.
  const game = await PlayedGame.as('veteran', player => void (stars.of(player).met[102] = []));
  // This level asks for a defender, an attacker and a hero without a faction; the strongest three are not those.
  const { editor } = await edit(game, {
    fightType: FIGHT_TYPE.WUJI,
    maxRole: 3,
    subFid: 1,
    extData: { chapterId: 1, levelId: 102 },
  });
  await game.tap('一键上阵');
  const roles = editor.getMCard().flatMap(({ roleInfo }) => (roleInfo ? RoleCfg.getRoleCfg(roleInfo.roleId)! : []));
  const locations = roles.map(role => role.RoleLocation);
  expect(roles.map(role => role.FactionID)).toContain(13);
  // Empty cards were dropped above, so these are the first and the last hero placed.
  expect([locations[0], locations.at(-1)]).toEqual([101, 103]);
});

test('a hero who is still held when the screen goes is let go', async () => {
  const game = await PlayedGame.as('veteran');
  const { editor, cards } = await edit(game);
  const before = cards();
  // Pressed and held for half a second, so the screen is hidden while the finger is still down and
  // the release comes after it has gone.
  finger.down(middleOf(editor.getMCard()[0]!.card.m_iconTouch));
  await game.run(0.5);
  mmodule.hideModule(ModuleName.BattleModule);
  await game.run(1);
  finger.up();
  // The editor was fetched before the screen was hidden, so its cards can still be read here.
  expect(cards()).toEqual(before);
});

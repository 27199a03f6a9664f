/*
 * Lists the gallery pictures around a battle: editing the line-up, the win and fail results of
 * several modes, the statistics, the reports and the order of teams. Most results are not fought
 * out: a sample fight is built for the player and handed straight to the battle logic. Where a
 * mode's result needs more than the fight, a helper fills that mode's logic first. The line-up
 * pictures start a battle in editor mode, and only the tower pictures play a fight and skip to its
 * end.
 */
import { cardOf } from '#server/base/cards';
import { heroesOf } from '#server/base/heroes';
import { saveTeams, strongestTeams } from '#server/base/lineups';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import type { BattleADRecordModule } from '#src/game/bases/BattleADRecordModule';
import { ModuleName } from '#src/game/config/ModuleName';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { ArenaLogic } from '#src/game/features/arena/ArenaLogic';
import { type BattlePrepareData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { MissionCfg } from '#src/game/features/battle/MissionCfg';
import { WorldBossLogic } from '#src/game/features/worldboss/WorldBossLogic';
import { WujiLogic } from '#src/game/features/wuji/WujiLogic';
import { muser } from '#src/game/player/UserData';
import type { FightRecordInfo, FightSC } from '#src/gen/messages';
import { knowSpeeds, showFight } from '#test/fights/battleScenes';
import { duel, easyFight, unfinishedFight } from '#test/fights/sampleFights';
import type { ServedGame } from '#test/ServedGame';
import { type EntryOptions, picture } from '../GalleryEntry';

const { NORMAL, ARENA_COMBAT, WORLD_BOSS, WORLD_BOSS_SNATCH, WUJI, SWORD_ATTACK } = FIGHT_TYPE;
const ITEMS = [3010001, 3010002, 3010031, 3010054, 3070001, 3070003, 3080002];
/**
 * The amounts repeat after four items: with a count of 7 the fifth item has 12800 again, the sixth
 * 60 and the seventh 1. A count above 7 still gives seven, as there are no more items.
 */
const rewards = (count: number) =>
  ITEMS.slice(0, count).map((itemId, i) => ({ itemId, num: [12800, 60, 1, 5][i % 4]! }));

function richWin(player: Player, count: number): FightSC {
  // Takes up to four heroes; a player with fewer gets a shorter list, not empty places.
  const skillExpInfoList = heroesOf(player)
    .slice(0, 4)
    .map(({ roleUId }) => ({ roleUId, skiiExp: 24, skillIdList: [101, 102] }));
  return duel(player, [true], { rewardList: rewards(count), skillExpInfoList });
}

/** The result of a fight that was not played; then the taps. */
const result = (type: number, fight: (player: Player) => FightSC, ...taps: string[]): EntryOptions => ({
  // The fight is built when the picture is played, because the sample fights need the player of
  // the running game.
  async play(game) {
    // The fight is an argument here, so it is built before the result is shown. Whatever a fight
    // function puts into a mode's logic is therefore in place in time. The two scores are the same
    // for each type of fight.
    BattleLogic.instance.showBattleResult(type, fight(game.player), { addSocre: 18, targetAddSocre: -12 });
    await game.run(1);
    for (const target of taps) await game.tap(target);
  },
  wait: 2,
});

// These results are pictured without their modes' screens, so what the modes' replies leave in their logics is put there.
function arenaDuel(player: Player, won: boolean): FightSC {
  // Only the extra score depends on the outcome, 6 for a win and 0 for a loss. The gain of 24 and
  // the streak of 3 are also given to the lost duel.
  ArenaLogic.instance.setRankResult({ rankId: 4, curScore: 968, addScore: 24, extraSocre: won ? 6 : 0, winStreak: 3 });
  return duel(player, [won], { rewardList: rewards(2) });
}
function bossFight(player: Player): FightSC {
  const fightSC = easyFight(player, { rewardList: rewards(3) });
  // The logic and the result screen get the same fight object, so their rewards agree.
  WorldBossLogic.instance.setWorldBossBattleInfo({ harmTotal: 1286400, score: 643, fightSC });
  return fightSC;
}
function starFight(player: Player): FightSC {
  const fight = duel(player, [true], { rewardList: rewards(3) });
  // The reward list is read from the fight just built, which is why the duel comes first.
  WujiLogic.instance.updateBattleData(1, 102, [0, 2], fight.rewardList);
  return fight;
}

/** Statistics of a duel whose heroes carry some equipment. */
async function openRecord(game: ServedGame, wins: boolean[], selPage?: 'EQUIP'): Promise<void> {
  // One bout is made for each element of wins, so three values give the statistics of three bouts.
  const fight = duel(game.player, wins);
  const dataList = fight.fightRecordList;
  // Takes the last but one row of the equipment table for each of four slots. A slot with fewer
  // than two rows would give undefined here and fail when its EquipID is read below.
  const pieces = [1, 2, 3, 5].map(slot => tables.where('equipment', 'EquipPosition', slot).at(-2)!);
  // Only the first team of the first bout is equipped. The number of pieces varies with the
  // position: position 3 keeps four, position 1 three and position 2 two. The hero at position 2
  // thus wears the pieces of slots 3 and 5, at level 10, with 0 and 1 stars.
  for (const hero of dataList[0]!.teamKnightInfo[0]!.roleListInfo)
    hero.equipmentList = pieces
      .slice(hero.pos % 3)
      .map(({ EquipID }, i) => ({ equipId: EquipID, level: 8 + hero.pos, star: i }));
  // The equipment is set before this call, since the screen receives the same list. The fight
  // itself starts only if playFunc is called.
  await game.open(ModuleName.BattleRecordModule, { dataList, selPage, playFunc: () => showFight(fight) });
}

async function openReports(game: ServedGame): Promise<void> {
  // The screen is opened without data, and its binder is then filled by hand with reports made
  // from bots.
  const { binder } = await game.open<BattleADRecordModule>(ModuleName.BattleADRecordModule);
  const infos = game.player.game.bots.slice(0, 9).map((bot, i) => {
    // The name is taken out of the card because the report carries it as nickName.
    const { name, ...card } = cardOf(bot);
    // Outcomes alternate, with 2 for even places and 1 for odd ones, and the scores include a
    // loss, a gain and a zero. The ages grow ninefold, to show times of different size: 9 seconds
    // for the first, 81 for the second, about 12 minutes for the third and some twelve years for
    // the ninth.
    const info = {
      ...card,
      nickName: name,
      win: i % 2 ? 1 : 2,
      addSocre: [-12, 15, 0, 21][i % 4],
      time: Date.now() - 9 ** i * 9000,
    };
    // The object has only the fields collected above, so the cast has to pass it off as a full
    // record.
    return { info: info as unknown as FightRecordInfo };
  });
  // Object.assign returns the binder itself, so the item is set on it before the list is filled.
  Object.assign(binder!, { mRevengeItem: { itemId: marenaConst.TicketID, num: 1 } }).setRecList([{ type: 2, infos }]);
}

/**
 * Used both to save the teams and as the opening data of the screens, so the two name the same
 * formation.
 */
const threeTeams = { fid: FORMATION_FID.ARENA_DEFEND, teamCount: 3 };
const saveThreeTeams = (player: Player) => saveTeams(player, threeTeams.fid, strongestTeams(player, 3));

/** The battle screen while the line-up is edited; then the taps. */
const editor = (data: () => Partial<BattlePrepareData>, ...taps: string[]): EntryOptions => ({
  async play(game) {
    // Comes before the battle is started, as the battle screen opens from that call.
    knowSpeeds();
    // The given data is spread last and wins over the defaults: an empty object edits mission 1,
    // while { missionId: 100102 } changes only the mission. It is a function so that config is
    // read when the picture is played.
    BattleLogic.instance.doBattle({
      fightType: NORMAL,
      fightMode: mbattleConst.FIGHT_MODE.EDITOR,
      missionId: 1,
      ...data(),
    });
    // The taps aim at parts of the battle screen, so it must be up first.
    await game.shown(ModuleName.BattleModule);
    for (const target of taps) await game.tap(target);
  },
});

/**
 * Changes the fight type along with the enemy, so the editor opens for an arena defence instead of
 * the default fight.
 */
function secretTeams(): Partial<BattlePrepareData> {
  const [team] = MissionCfg.getMissionFormation(1)!.teams;
  // Three enemy teams, of which only the first has members, taken from mission 1. The other two
  // are empty with power 0, and the index list names team 0 alone.
  const enemyTeams = { teamIdxList: [0], teams: [team!, ...[1, 2].map(() => ({ infos: [], power: 0 }))] };
  return { fightType: FIGHT_TYPE.ARENA_DEFEND, enemyTeams };
}

async function winTowerFloor(game: ServedGame): Promise<void> {
  const battle = showFight(richWin(game.player, 3), 1);
  // Set before the fight is skipped, so the win screen finds the choice to go on to the next stage
  // already there.
  Object.assign(battle.prepareData!, { showAutoNext: true, selAutoNext: true });
  // Skipping waits until the fight is really running, and then a little longer.
  await game.until('the fight', () => battle.isFightIng);
  await game.run(3);
  battle.setSkip(true);
}

/**
 * Entries built by result or editor are spread first when they need more, such as another player
 * or a tall screen; what follows the spread adds to them or replaces their options.
 */
export const entries = [
  picture(
    'BattleModule presets',
    editor(() => ({}), 'BattleModule.m_btnFormation', 'BattleModule.m_listFormation.1'),
  ),
  picture('BattleModule locked presets', { ...editor(() => ({}), 'BattleModule.m_btnFormation'), as: 'newcomer' }),
  picture('BattleModule assistant', { ...editor(() => ({ missionId: 100102 }), '一键上阵'), as: 'newcomer' }),
  picture('BattleModule secret team', { ...editor(secretTeams, '下一队'), arrange: saveThreeTeams }),
  picture('BattleWinModule next stage', { play: winTowerFloor, wait: 2 }),
  picture('BattleWinModule replayed', {
    async play(game) {
      await winTowerFloor(game);
      // The win screen needs time to appear before its record button is tapped. The replay is then
      // started from the statistics and skipped, and the picture waits for the win screen to
      // return.
      await game.run(2);
      await game.tap('BattleWinModule.m_win.m_btnRecord');
      await game.tap('播放', 3);
      BattleLogic.instance.setSkip(true);
      await game.shown('BattleWinModule');
    },
    wait: 2,
  }),
  picture(
    'BattleWinModule',
    result(NORMAL, player => richWin(player, 4)),
  ),
  picture('BattleWinModule tall', { ...result(NORMAL, player => richWin(player, 7)), tall: true }),
  picture('BattleWinModule empty', result(NORMAL, easyFight)),
  picture(
    'BattleWinModule story',
    result(NORMAL, player => {
      // Runs while the fight is being built, so the events are set up before the result screen
      // opens.
      CommonEventLogic.instance.initEventData(true);
      return easyFight(player);
    }),
  ),
  picture(
    'BattleWinModule skills',
    result(NORMAL, player => richWin(player, 2), 'BattleWinModule.m_win.m_btnOpenList'),
  ),
  picture(
    'BattleWinModule arena',
    result(ARENA_COMBAT, player => arenaDuel(player, true)),
  ),
  picture(
    'BattleWinModule arena help',
    result(ARENA_COMBAT, player => arenaDuel(player, true), 'BattleWinModule.m_win.m_arenaResult.m_btnHelp'),
  ),
  picture('BattleWinModule boss', result(WORLD_BOSS, bossFight)),
  picture('BattleWinModule stars', result(WUJI, starFight)),
  picture(
    'BattleFailModule',
    result(NORMAL, player => duel(player, [false])),
  ),
  picture('BattleFailModule newcomer', { ...result(NORMAL, player => duel(player, [false])), as: 'newcomer' }),
  picture('BattleFailModule out of rounds', result(NORMAL, unfinishedFight)),
  picture('BattleFailModule tall', { ...result(NORMAL, player => duel(player, [false])), tall: true }),
  picture(
    'BattleFailModule arena',
    result(ARENA_COMBAT, player => arenaDuel(player, false)),
  ),
  picture(
    'BattleFailModule snatch',
    result(WORLD_BOSS_SNATCH, player => duel(player, [false])),
  ),
  picture(
    'BattleMTResultModule',
    result(SWORD_ATTACK, player => duel(player, [true, false, true])),
  ),
  picture(
    'BattleMTResultModule one bout',
    result(SWORD_ATTACK, player => duel(player, [true])),
  ),
  picture('BattleMTResultModule lost', { ...result(NORMAL, player => duel(player, [false, false])), tall: true }),
  // Only the frame: the view inside, with the way out, belongs to the peak contest.
  picture('BattleResultModule empty', {
    posed: true,
    play(game) {
      const fightInfo = easyFight(game.player);
      // The result screen is opened directly, with an empty reward list and a win stated by hand,
      // instead of through the battle logic.
      return game.open(ModuleName.BattleResultModule, { fightInfo, result: fightInfo.result, rewList: [], win: true });
    },
  }),
  picture('BattleRecordModule', { play: game => openRecord(game, [true]) }),
  picture('BattleRecordModule teams', { play: game => openRecord(game, [false, true, false]), tall: true }),
  picture('BattleRecordModule heroes', { play: game => openRecord(game, [true], 'EQUIP') }),
  picture('BattleADRecordModule', { play: openReports }),
  picture('BattleADRecordModule empty', { data: { type: 1 } }),
  picture('FormationFSRoleModule', { data: { fid: FORMATION_FID.ARENA_DEFEND } }),
  picture('FormationFSRoleModule teams', { arrange: saveThreeTeams, data: threeTeams, tall: true }),
  picture('BattleMFOrderModule', { arrange: saveThreeTeams, data: threeTeams }),
  picture('BattleQueueOrderModule'),
  picture('BattleFactionAdditionModule', {
    // The player's heroes are read when this function is called, not while the entries are built,
    // when there may be no player data yet. At most seven are taken.
    data: () => ({ data: muser.myData.roleInfoList.slice(0, 7).map(roleInfo => ({ roleInfo })) }),
  }),
  picture('BattlePosAdditionModule'),
];
